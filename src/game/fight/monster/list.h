// Which monsters there are, told once to each who comes in. A monster's number is its place in the list, the same on the server
// and on every screen; snapshots and requests name it by that.
#pragma once
#include "engine/net/calls.h"

struct Kind;

struct MobEntry {
  std::string kind;
  vec3 home{0};          // where it was made
  i64 level = 1;
  bool dormant = false;
  Map tags{};            // what makes this one special: elite, duty, camp
  static void fields(auto& m, auto&& f) { f("kind", m.kind, 40); f("home", m.home); f("level", m.level, 0, 1000); f("dormant", m.dormant); f("tags", m.tags, 20); }
};
/// What one is called, Romanian: some have a name of their own.
std::string title_of(const Kind& kind, const Map& tags);
constexpr i64 MOST_MOBS = 10000;

struct s_mobs {  // a part of the list
  std::vector<MobEntry> list;
  i64 offset = 0, total = -1;  // below 0: this is all
  static constexpr Wire wire{"s_mobs", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("list", m.list, MOST_MOBS); f("offset", m.offset, 0, MOST_MOBS); f("total", m.total, -1, MOST_MOBS); }
};
struct s_mob_add {  // one more, for everybody
  std::vector<MobEntry> list;
  static constexpr Wire wire{"s_mob_add", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("list", m.list, MOST_MOBS); }
};

struct s_ghost {  // this one has another look from now on
  i64 number = 0;
  Map look{};
  static constexpr Wire wire{"s_ghost", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("i", m.number, 0, MOST_MOBS); f("look", m.look, 20); }
};

/// The list in parts that fit a datagram each; an empty one is told, too.
std::vector<s_mobs> in_parts(const std::vector<MobEntry>& all);

/// A screen's side: gathers the parts.
class MobsArriving {
 public:
  /// The whole list once its last part is there. A part out of its order is passed over; one at 0 begins anew.
  std::optional<std::vector<MobEntry>> take(const s_mobs& part);

 private:
  std::vector<MobEntry> so_far;
};
