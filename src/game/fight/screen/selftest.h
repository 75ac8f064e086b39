// For trials: a character who hunts, shows his skills and makes a trailer of them. `--help` lists the switches.
#pragma once

class Screen;

void add_fight_trials(Screen& screen);
