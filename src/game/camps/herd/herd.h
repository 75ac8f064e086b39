// The herd: monsters that a player has caught, and what becomes of them. Both roles.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>
#include "engine/base/value.h"
#include "game/fight/duties/duties.h"
#include "game/fight/monster/kinds.h"
#include "game/things/items/bag.h"

struct Caught {
  i64 id = 0;                               // its number among his: none is given twice
  std::string kind;
  i64 level = 1;
  std::string role;                         // a duty's key; it sleeps until the stars wake it
  i64 stars = 1, strong = 0;                // strong: 1 for an elite
  std::map<std::string, std::string> worn;  // things by their slots
  std::map<std::string, i64> left;          // of their durability; one that isn't there is whole
  i64 rests = 0;                            // until then, in Unix seconds
  i64 points = 0;                           // toward its next level
  i64 taught = 0;                           // how much it has had of all the points that its camp ever gathered for it
  std::map<std::string, i64> scratched;     // the same for what its things suffered there
  std::map<std::string, std::string> aside;  // things that only a newer program knows: they wait for one

  static void who(auto& r, auto&& f) {
    f("id", r.id, 0, INT64_MAX);
    f("k", r.kind, 40);
    f("l", r.level, 1, 120);
    f("d", r.role, 20);
    f("s", r.stars, 1, 5);
    f("r", r.strong, 0, 1);
    f("eq", r.worn, 16, 200);
    f("du", r.left, 16, 0, DURA_MAX);
    f("rest", r.rests);
  }
  static void fields(auto& r, auto&& f) {
    who(r, f);
    f("x", r.points, 0, 999);
    f("xh", r.taught);
    f("wh", r.scratched, 16);
    f("aside", r.aside, 16, 200);
  }

  std::string name() const { return kind_of(kind).name; }
  Duty duty() const { return duties::of(role); }
  bool awake() const;
  i64 wakes() const;                        // the stars that its duty still sleeps for; 0: it is awake, or has none
  double star_factor() const { return 1 + 0.12 * double(stars - 1); }  // of its life and harm
  Caught fighting() const;                  // as it fights: without a duty that sleeps
  /// Levels that so many points bring it, never above `most`: what it can't use waits, one level's worth.
  i64 grow(i64 more, i64 most);
};

struct Herd {
  static constexpr i64 LEVEL = 25, STARS = 5;
  static constexpr size_t MOST = 30;
  std::vector<Caught> all;
  List aside;                         // rows of kinds that only a newer program knows, as they came

  static Herd clean(const Value& from);
  Value written() const;
  Caught* find(i64 id);
  const Caught* find(i64 id) const { return const_cast<Herd*>(this)->find(id); }
  bool owns(i64 id) const;            // also one that is set aside
  bool full() const { return all.size() + aside.size() >= MOST; }
  i64 like(const Caught& one) const;  // others of its kind
  /// The two that a merge into `one` would use up, or none. `busy`: those who stand in a camp or at a gate.
  std::vector<i64> fodder(const Caught& one, const std::set<i64>& busy) const;
};

namespace herd {
constexpr i64 WAKES[] = {1, 2, 3, 3, 4};  // stars, by duty
constexpr i64 SCROLL = 25'000;            // kreds
constexpr i64 need(i64 level) { return 4 + std::max<i64>(1, level) / 10; }  // points for the next level
/// What a seal costs, and why this kind takes none; empty: it does.
constexpr i64 seal_cost(i64 level) { return 800 * std::max<i64>(1, level); }
std::string unsealable(const Kind& kind);
}  // namespace herd
