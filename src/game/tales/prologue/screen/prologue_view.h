// The first story on a screen: the sign on the ground, its line of the tracker, and what Aurel offers.
#pragma once

class Screen;

void add_prologue(Screen& screen);
