// What the rune and the chip on a character's weapon do when he strikes: something small now and then with plain blows, and, where
// both are there, one of his skills transformed.
#pragma once
#include <vector>
#include "game/fight/fighter.h"

namespace hybrids {
/// What a missile, a trap or a node takes along from when it is let go to when it strikes.
struct Carried {
  enum What : u8 { NOTHING, RUNES, HYBRID } what = NOTHING;
  i64 use = 0;            // which use of the skill it comes from
  const char* form = "";
  int step = 0;
};
struct Struck {
  Ref<Fighter> who;
  i64 damage;
};

/// His attacks that a hybrid can transform, by their slots.
std::vector<int> open_slots(const Player& p);
/// The one that the weapon in his hand transforms; -1: none.
int chosen(const Player& p);
/// Whether the skill under way is that one.
bool live(const Player& p);
/// The rune of the weapon in his hand while that skill is under way, else nothing.
std::string_view element(const Player& p);
Carried carried(const Player& p);
/// What a missile or a burst of his looks like: in his rune's element while the transformed skill is under way.
std::string look(const Player& p, const std::string& plain);

// Server.
void plain_blow(Player& p, const Ref<Fighter>& whom, i64 damage);
/// The transformed skill struck: now, or by what it had let go.
void skill_struck(Player& p, const std::vector<Struck>& all, const vec3& at, double radius, const Carried& by);
void skill_struck(Player& p, const std::vector<Struck>& all, const vec3& at, double radius);  // nothing for other skills
void show_skin(Player& p, const vec3& at, int cut = 0);
void run(Player& p, double dt);  // what follows later
}  // namespace hybrids
