// Who had a part in something, as the news name them: "Ana, Ion".
#pragma once
#include "engine/base/words.h"
#include "game/people/player/player.h"

inline std::string names_of(const std::vector<Player*>& all, std::string_view between = ", ") {
  std::vector<std::string_view> names;
  for (const Player* p : all) names.push_back(p->label);
  return joined(names, between);
}
