// What the eye must see of the own fight through boughs and roofs.
#pragma once

class Screen;

/// How much wider than for the own figure alone they open, so that his foe and whoever strikes him are seen, too.
double opening_for_fight(const Screen& screen);
