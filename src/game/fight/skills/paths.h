// The two paths of each class: what they are, what they make of a chain's end, and their two skills.
#pragma once
#include <span>
#include "game/people/player/classes.h"

/// What some paths' skills do to blows and life elsewhere in a fight; their help texts read it here.
constexpr double BASTION_PASSES = 0.15;  // of a blow from ahead
constexpr double FRENZY_QUICKER = 0.3, FRENZY_HARDER = 0.4, FRENZY_DRAINS = 0.02;  // harder below half his life; of his life a second
constexpr double ASH_RISES = 0.3, SAVED_HEALS = 0.15;  // of his life
constexpr double DRONES_HELP = 0.25;  // a node's arcs, harder by

struct PathRow {
  const char *key, *klass, *name;
  const char* about;
  const char* combo;  // what it adds to final blows and moves
  SkillRow skills[2];
};
extern const std::span<const PathRow> PATHS;
const PathRow* find_path(std::string_view key);  // null for none
