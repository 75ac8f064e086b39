// The whole land with its villagers, built once for all tests of a program.
#pragma once
#include "engine/files/program.h"
#include "game/land/ground/world.h"
#include "game/people/villagers/roster.h"

inline World& world() {
  static World* w = [] {
    auto* made = new World;
    build_world(*made, ProgramFiles());
    add_people(*made);
    return made;
  }();
  return *w;
}
