// The six classes and three species. Their order is part of the wire format.
#pragma once
#include <array>
#include <span>
#include <string_view>
#include "engine/base/numbers.h"

/// A skill of a class, a path or a subclass.
struct SkillRow {
  const char *name, *kind;
  double cost, cd, rate;  // energy; seconds of pause at level 1; speed of the animation
  const char* anim;
  double at;  // seconds after the start at which it acts
  const char* tip;  // with places for the row's own numbers: see help_of()
  double mult = 0, speed = 0, burst = 0, radius = 0, seconds = 0, hold = 0, dist = 0, part = 0, delay = 0, reach = 0, aim = 0;  // aim: metres to its target, at most
  const char *fx = "", *status = "";
  bool shield = false;  // needs one worn
};

/// The ordinary attack of a class that shoots.
struct ShotRow {
  const char* anim;
  double rate, release, length, reach;
  const char* missile;
};

struct ClassRow {
  const char *key, *name, *start_weapon;
  bool shield;
  int life;     // at level 1
  double harm;  // factor on skills, shots and missiles
  const char* about;
  ShotRow shot{};  // no animation: he fights with the melee chain of his weapon
  struct Path { const char *key, *name; } paths[2];
};
extern const std::array<ClassRow, 6> CLASSES;

struct SpeciesRow {
  const char *key, *name, *outfit;  // an outfit of its own, or none
};
constexpr std::array<SpeciesRow, 3> RACES{{{"om", "Om", ""}, {"noapte", "Umblător-de-noapte", "nw"}, {"orc", "Orc", "orc"}}};

const ClassRow* find_class(std::string_view key);  // null when there is no such class
const SpeciesRow* find_race(std::string_view key);
std::span<const SkillRow> skills_of(const ClassRow& c);
constexpr int PATH_LEVEL = 10;
