// What something costs: each thing with how much one has and how much is asked, red where that isn't enough.
//
//   const bool can = price(screen, room, {.kreds = 25000, .mats = {{"sange", 2}, {"cristal", 1}}});
//   if (asks(ui, room.top(40), "Descântă", can, {.style = &Theme::main})) ...
#pragma once
#include "game/things/items/price.h"
#include "game/ui/screen/ui.h"

class Screen;

/// One row: its words, and at the right how much there is of it. They give whether it is enough.
bool need(UI& ui, const Rect& r, std::string_view what, i64 has, i64 asked, double size = 13);
/// Its kreds and, under them, its materials.
bool price(Screen& screen, Room& room, const Price& all);
/// Materials alone, in two columns when there are many.
bool needs(Screen& screen, Room& room, const items::Counts& all);
