#pragma once
#include "game/people/player/screen/prediction.h"

class Screen;

/// Self-test with --hunt=kind: goes to the nearest of that kind (or "any") and strikes until it falls.
void hunt(Screen& screen, const std::string& kind, Wish& wish);
