// A glitch zone on a screen: a wall of pixels round it, firs and ground in blocks, cubes in the air, the city's implants on its beasts.
#pragma once

class Screen;
void add_glitch(Screen& s);
