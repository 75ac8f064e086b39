// Each room's own list of what its features show: a new one is a line there.
#pragma once

class Screen;

void add_people(Screen& screen);
void add_things(Screen& screen);
void add_tales(Screen& screen);
void add_company(Screen& screen);
void add_trials(Screen& screen);
void add_camps(Screen& screen);
void add_academy(Screen& screen);
