// The four subclasses: a second craft that a character of any class may take once he has a path.
#pragma once
#include <span>
#include "game/people/player/classes.h"

struct SubclassRow {
  const char *key, *name, *about;
  Color color;          // of its card
  bool locked;          // until one of the account's characters has seen Cybercity
  SkillRow skills[3];
};
constexpr double PACT_HARM = 0.2, PACT_HEALS = 0.15;  // shares of each blow under a reaper's pact: harder by; back to him
struct KnowsHackers { bool yes = false; };           // on the own screen, in his pockets: the account has seen Cybercity
constexpr int SUB_LEVEL = 20;                      // from which they are open
extern const std::span<const SubclassRow> SUBS;    // by their numbers in requests
const SubclassRow* find_subclass(std::string_view key);  // null for none
