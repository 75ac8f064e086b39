// What the timetable measures at its times, and tells in lines of its own.
#pragma once
#include "engine/base/turns.h"

class Screen;

void tell_zones(Screen& screen);         // where the world's named places lie
void tell_profile(Screen& screen);       // what a frame cost since the last time
void tell_physics(Screen& screen);       // bodies that it moves, and what they touch
void tell_memory(Screen& screen);
// By the sources that put things into the world.
void tell_parts(Screen& screen);         // how many things each has
void kill_parts(Screen& screen);         // those that --kill= names are no longer drawn, and have no turn in the frames
void tell_census(Screen& screen);        // how many of them move
void tell_particles(Screen& screen);
void tell_effects(Screen& screen);       // particles, lights, words, effects
void tell_draw_census(Screen& screen);   // what there is to draw round the camera
// Round the own figure.
void tell_nearest(Screen& screen);
void tell_own_pieces(Screen& screen);
void tell_arrivals(Screen& screen);      // from now on, each model that comes into the world
void tell_smiths(Screen& screen);        // how they hold their hammers
Task<> flip_shadows(Screen& screen);     // whole forms throw the shadows from now on
// These leave things out of some pictures: in turns, or each would measure the other.
Task<> prim_census(Screen& screen, std::shared_ptr<Turns> turns);    // what each part of the world costs
Task<> shadow_census(Screen& screen, std::shared_ptr<Turns> turns);  // what each kind of thing's shadow costs
Task<> dress_test(Screen& screen);       // what figures cost as they appear and change clothes
// The world from straight above, as --orthomap= asks.
void orthomap_frame(Screen& screen);
void clear_for_map(Screen& screen);      // what doesn't belong on a map, as often as something new may have come
