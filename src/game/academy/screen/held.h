// How the player holds his screen: the Academy's windows arrange themselves by it.
#pragma once
#include "game/ui/screen/ui.h"

inline bool upright(const UI& ui) { return ui.size().x < ui.size().y; }
inline bool lying(const UI& ui) { return ui.fingers() && !upright(ui); }  // a phone
