// Server: who carries a character, and who follows him.
#pragma once
#include <string>
#include <vector>
#include "engine/base/contains.h"
#include "engine/base/value.h"
#include "game/fight/effects/show.h"
#include "game/people/player/mounts.h"

// What he keeps of them, in his pockets. Mounts and pets that he won follow from his goals.
struct MountsBought {  // by their keys, in the order in which he bought them; also those that only a newer program knows
  std::vector<std::string> keys;
  static MountsBought clean(const Value& from);
  Value written() const;
  bool has(std::string_view key) const { return contains(keys, key); }
};
struct MountPick {  // the one he wants to ride; empty: the fastest
  std::string key;
  static MountPick clean(const Value& from) { return {from.text()}; }
  Value written() const { return key; }
};
struct Pet {  // the one that follows him
  std::string key;
  static Pet clean(const Value& from);
  Value written() const { return key; }
};

struct Dismounted {
  Peer who = NOBODY;
  vec3 at{0};
  static constexpr Fx fx{"sub", "dismount"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); }
};

namespace companions {
/// Answers what players ask of their mounts and pets.
void serve(Main& main);
std::vector<const PetRow*> pets_of(const Player& p);  // that he has won
/// All that he may ride: won, then bought.
std::vector<const MountRow*> mounts_of(const Player& p);
/// He mounts, or gets off when he rides. Gives why he can't, or nothing.
std::string get_on(Player& p);
}  // namespace companions
