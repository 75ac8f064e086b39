// The guardians of the Nine Marches' four forts leave the same to everybody who had a part in their fall.
#pragma once
#include <string_view>
#include "game/things/items/price.h"

class Main;

struct Landmark {
  const char *guardian, *name;  // the guardian's kind, the fort
  dvec2 at;
  items::Counts leaves;
  static const Landmark* of(std::string_view kind);  // null when it guards none
};
void serve_landmarks(Main& main);  // server
