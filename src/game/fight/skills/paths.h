// The two paths of each class: what they are, what they make of a chain's end, and their two skills.
#pragma once
#include <span>
#include "game/people/player/classes.h"

struct PathRow {
  const char *key, *klass, *name;
  const char* about;
  const char* combo;  // what it adds to final blows and moves
  SkillRow skills[2];
};
extern const std::span<const PathRow> PATHS;
const PathRow* find_path(std::string_view key);  // null for none
