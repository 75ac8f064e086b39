// What the timetable measures at its times, and tells in lines of its own.
#pragma once
class Screen;

void tell_zones(Screen& screen);    // where the world's named places lie
void tell_profile(Screen& screen);  // what a frame cost since the last time
