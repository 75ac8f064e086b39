// Victoria's window beside her statues, the sign on the ground, the way to it, and the line of Wisdom among one's marks.
#pragma once

class Screen;

void add_victoria(Screen& screen);
