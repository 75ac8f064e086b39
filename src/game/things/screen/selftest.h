// What the command line lets a player do with his things, for trials.
#pragma once

class Screen;

void add_bag_trials(Screen& screen);      // he buys, lets things evolve, and finds out what the bag keeps him from losing
void add_smith_trials(Screen& screen);    // the rhythm game, rituals, steps without a hammer
void add_request_trials(Screen& screen);  // mounts, pets, jobs, meals, and any other word with its number
