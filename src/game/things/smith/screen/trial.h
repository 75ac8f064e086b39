// A player's hands at the anvil, for trials: `--forgetest=` plays the rhythm game, `--ascendtest` asks for a ritual.
#pragma once

class AnvilWindow;
class BagWindow;
class Screen;

void add_smith_trials(Screen& screen, BagWindow& bag, AnvilWindow& anvil);
