// What the eye must see through boughs, walls and roofs.
#pragma once

class Screen;

/// How much wider than for the own figure alone they open: so that his foe and whoever strikes him are seen, too, and as wide as the
/// picture where the eye itself stands within them.
double opening(const Screen& screen);
