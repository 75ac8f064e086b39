// The tasks of the far lands' chronicles, in their order. Files hold their numbers: new ones go to an end.
#pragma once
#include <span>
#include <string_view>
#include "engine/base/numbers.h"

struct Chapter {
  enum Kind { TALK, VISIT, BEACON, KILL } kind;
  const char* title;
  dvec2 at;                // the person, the place to reach, the stone, or the middle of the hunting ground
  i64 level;
  std::string_view who;    // a person's id, or the monsters' kind
  i64 count;               // of monsters
  const char* text;
  bool chief = false;
  const char* gift = "";   // the family of a weapon
};
extern const std::span<const Chapter> MARCHES_STORY, CITY_STORY, CITY_ENTRY;
