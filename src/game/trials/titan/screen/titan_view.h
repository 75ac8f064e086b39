// The Titan on a screen: a line of the tracker, a mark on both maps, a way for the guide. His steps shake the ground far away, and a ring
// shows whom his next blow reaches.
#pragma once

class Screen;
void add_titan(Screen& s);
