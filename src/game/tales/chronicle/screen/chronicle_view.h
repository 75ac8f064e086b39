// The far lands' stories on a screen: a line of the tracker, the way, the sign on the ground, the talk with their people.
#pragma once

class Screen;

void add_chronicle(Screen& screen);
