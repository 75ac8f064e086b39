// The journal's page of expeditions: victories, times, awards, and what waits to be taken.
#pragma once

class Screen;

void add_atlas(Screen& screen);
