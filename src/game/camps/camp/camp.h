// A player's camp: a plot of 40 m with monsters of his herd, walls and snares about a Heart. Its file is changed by whoever attacks it,
// on whichever program, and by its owner: `Cabinet<Camp>`. What it owes his herd are sums that only grow; see Caught.
#pragma once
#include "game/camps/herd/herd.h"

class Player;

struct Piece {
  std::string what;                   // "m" a monster, "w" a wall, "c" a snare, "d" decor
  i64 id = 0;                         // the monster's
  double x = 0, z = 0;                // metres from the plot's middle
  i64 turn = 0, style = 0, sort = 0;  // quarters; of a wall; of decor
  bool operator==(const Piece&) const = default;
  static void fields(auto& r, auto&& f) {
    f("t", r.what, 1); f("id", r.id); f("x", r.x, -1000, 1000); f("z", r.z, -1000, 1000); f("r", r.turn, 0, 3); f("s", r.style, 0, 1); f("v", r.sort, 0, 7);
  }
};
struct Guard {                        // one of the herd where it stands; its duty is the one with which it fights
  Caught who;
  double x = 0, z = 0;
  static void fields(auto& r, auto&& f) { Caught::who(r.who, f); f("x", r.x); f("z", r.z); }
};
struct Owned {                        // what of its owner a camp hangs on
  std::string key, label, address;
  i64 level = 1;
  Herd herd;
  static Owned by(const Player& p);
};

struct Camp {
  std::string owner, key;
  std::vector<Piece> layout;
  bool published = false;
  i64 vault = 0, held = 0;            // tribute, and what failed attacks left: both wait for him
  i64 paid = 0;                       // all that he ever took, so that he gets each sum once
  i64 t = 0, shield = 0;              // Unix seconds: when the tribute was counted; until when nobody may attack
  std::string ip = "?";
  std::vector<Guard> mobs;            // as they stood at the last refresh
  i64 level = 1, power = 0;
  std::map<std::string, std::map<std::string, i64>> wear;  // by monster and slot: all that was ever worn off there
  std::map<std::string, i64> xp;      // by monster: all points that it ever earned there
  static void fields(auto& r, auto&& f) {
    f("owner", r.owner, 40); f("key", r.key, 40); f("layout", r.layout, 60); f("published", r.published); f("vault", r.vault, 0, INT64_MAX); f("held", r.held, 0, INT64_MAX);
    f("paid", r.paid); f("t", r.t); f("shield", r.shield); f("ip", r.ip, 60); f("mobs", r.mobs, 60); f("level", r.level); f("power", r.power); f("wear", r.wear); f("xp", r.xp);
  }

  static constexpr i64 LEAST = 4;     // monsters of a camp that others may attack
  std::string set(const Owned& by, const std::vector<Piece>& wish, i64 now);  // what he is told
  void refresh(const Owned& by, i64 now);
  void count_tribute(i64 now);
  i64 take_vault(i64 had);            // all that he ever took, with what waited until now; `had`: what he knows of
  void earned(i64 points) { for (const Guard& g : mobs) xp[std::to_string(g.who.id)] += points; }  // by a defence
};

namespace camps {
constexpr i64 budget(i64 level) { return 40 + 10 * std::max<i64>(1, level); }
i64 cost(const Caught& c);            // as it fights
i64 pay(i64 level, i64 power);        // kreds for breaking a camp
inline i64 tribute_full(i64 level, i64 power) { return nearest(0.1 * double(pay(level, power))); }
std::vector<Guard> guards(const std::vector<Piece>& layout, const Herd& herd);
i64 spent(const std::vector<Guard>& mobs);
std::set<i64> busy(const std::vector<Piece>& layout);  // the monsters in it
struct Clean { std::vector<Piece> layout; std::string why; };  // why: the last thing that found no place
Clean clean(const std::vector<Piece>& raw, const Herd& herd, i64 level);
/// His herd takes what it hasn't had yet. True when anything changed; `grown`: those with new levels.
bool hand_over(const Camp& from, Herd& to, i64 level, std::string& grown);
}  // namespace camps
