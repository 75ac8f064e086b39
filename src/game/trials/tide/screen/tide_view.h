// The neon tide on a screen: rifts stand in the air, the beasts about them shine, and the sky takes their colour.
#pragma once

class Screen;
void add_tide(Screen& s);
