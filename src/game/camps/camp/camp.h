// A player's camp: a plot of 40 m with monsters of his herd, walls and snares about a Heart; from level 40 on three more as the gates of
// a fortress. Its file is changed by whoever attacks it, on whichever program, and by its owner: `Cabinet<Camp>`. What it owes his herd
// are sums that only grow; see Caught. What an attacker does to it comes by `Reports`.
#pragma once
#include <array>
#include "game/camps/herd/herd.h"
#include "game/land/places/raid/plots.h"

class Player;

struct Piece {
  std::string what;                   // "m" a monster, "w" a wall, "c" a snare, "d" decor
  i64 id = 0;                         // the monster's
  double x = 0, z = 0;                // metres from the plot's middle; one comes in at z -18.5, the Heart stands at 14
  i64 turn = 0, style = 0, sort = 0;  // quarters; of a wall: 0 palisade, 1 neon; of decor
  bool operator==(const Piece&) const = default;
  static void fields(auto& r, auto&& f) {
    f("t", r.what, 1); f("id", r.id); f("x", r.x, -1000, 1000); f("z", r.z, -1000, 1000); f("r", r.turn, 0, 3); f("s", r.style, 0, 1); f("v", r.sort, 0, 7);
  }
};
using Layout = std::vector<Piece>;
constexpr int LAYOUT_MOST = 60;       // pieces that are looked at

struct Guard {                        // one of the herd where it stands; its duty is the one with which it fights
  Caught who;
  double x = 0, z = 0;
  static void fields(auto& r, auto&& f) { Caught::who(r.who, f); f("wh", r.who.scratched, 16); f("x", r.x); f("z", r.z); }
};
struct Owned {                        // what of its owner a camp hangs on
  std::string key, label, address;
  i64 level = 1;
  Herd herd;
  static Owned by(const Player& p);
};

struct CampAttack {                   // a line of a camp's log
  std::string who;
  bool broke = false;
  i64 loot = 0, t = 0;                // kreds; Unix seconds
  bool band = false;
  i64 replay = 0;                     // its number; 0: none
  std::string said() const;           // to the camp's owner
  static void fields(auto& r, auto&& f) { f("who", r.who, 40); f("broke", r.broke); f("loot", r.loot); f("t", r.t); f("band", r.band); f("rp", r.replay); }
};
struct FortressAttack {               // of a fortress's: by gates, as far as he came
  std::string who;
  bool broke = false;
  i64 t = 0;
  std::vector<bool> gates;            // broken
  std::vector<i64> replays;
  std::string said() const;
  static void fields(auto& r, auto&& f) { f("who", r.who, 40); f("broke", r.broke); f("t", r.t); f("gates", r.gates, 3); f("rps", r.replays, 3); }
};

struct Fortress {
  static constexpr i64 LEVEL = 40;
  static constexpr size_t GATES = 3;
  std::array<Layout, GATES> gates;
  bool published = false, open = false;  // open: its owner may change it
  i64 shield = 0;
  std::vector<FortressAttack> log;
  std::array<std::vector<Guard>, GATES> mobs;  // as they stood at the last refresh
  i64 level = 1, power = 0;
  static void fields(auto& r, auto&& f) {
    f("gates", r.gates, LAYOUT_MOST); f("published", r.published); f("shield", r.shield); f("log", r.log, 10);
    f("mobs", r.mobs, LAYOUT_MOST); f("level", r.level); f("power", r.power); f("open", r.open);
  }
};

/// An attack that left something to the camp.
struct Gain {
  std::string how, by;                // of a sort, see Camp::Often; the attacker's account
  i64 t = 0;
  static void fields(auto& r, auto&& f) { f("how", r.how, 8); f("by", r.by, 40); f("t", r.t); }
};

/// What an attacker's last report did here, so that none counts twice.
struct Receipt {
  i64 n = 0, t = 0, gave = 0;
  static void fields(auto& r, auto&& f) { f("n", r.n); f("t", r.t); f("gave", r.gave); }
};

struct Camp {
  std::string owner, key;
  Layout layout;
  bool published = false;
  i64 vault = 0, held = 0;            // tribute, and what failed attacks left: both wait for him
  i64 paid = 0;                       // all that he ever took, so that he gets each sum once
  i64 t = 0, shield = 0;              // Unix seconds: when the tribute was counted; until when nobody may attack
  std::vector<CampAttack> log;        // the newest first
  std::string ip = "?";
  std::vector<Guard> mobs;            // as they stood at the last refresh
  i64 level = 1, power = 0;
  std::map<std::string, std::map<std::string, i64>> wear;  // by monster and slot: all that was ever worn off there
  std::map<std::string, i64> xp;      // by monster: all points that it ever earned there
  std::map<std::string, i64> band_from;  // by attacker: when his failed band last paid
  std::vector<Gain> gained;           // within the last REPEAT
  i64 rp_n = 0;                       // the last replay's number
  std::optional<Fortress> fort;
  std::map<std::string, Receipt> reports;  // by attacker
  static void fields(auto& r, auto&& f) {
    f("owner", r.owner, 40); f("key", r.key, 40); f("layout", r.layout, LAYOUT_MOST); f("published", r.published);
    f("vault", r.vault, 0, INT64_MAX); f("held", r.held, 0, INT64_MAX); f("paid", r.paid); f("t", r.t);
    f("shield", r.shield); f("log", r.log, 10); f("ip", r.ip, 60); f("mobs", r.mobs, LAYOUT_MOST); f("level", r.level);
    f("power", r.power); f("wear", r.wear); f("xp", r.xp); f("band_from", r.band_from, MOST_FOES); f("rp_n", r.rp_n);
    f("fort", r.fort); f("reports", r.reports, MOST_FOES); f("gained", r.gained, 200);
  }

  static constexpr i64 MOST_FOES = 1'000'000;
  static constexpr i64 LEAST = 4;     // monsters of a camp, or a gate, that others may attack
  static constexpr i64 REPEAT = 20 * 3600;  // seconds until the same attacker counts again for money
  static constexpr i64 SHIELD = 4 * 3600;   // after a raid that broke it
  /// Seconds for which one still holds. None holds longer than a new one: the machine's clock was ahead when it was given.
  static i64 shield_left(i64 until, i64 now) { return until > now + SHIELD ? 0 : std::max<i64>(0, until - now); }

  // ---- by its owner; texts are what he is told
  std::string set(const Owned& by, const Layout& wish, i64 now);
  std::string set_gate(const Owned& by, i64 gate, const Layout& wish, i64 now);
  /// Brings it up to his herd and to this moment. True: some of his monsters found no room any more.
  bool refresh(const Owned& by, i64 now);
  void count_tribute(i64 now);
  i64 open_level(bool fortress) const;  // of a camp or fortress that others may attack; 0: they may not
  /// He has broken his own Heart: others may attack it. False: it has too few monsters.
  bool publish(bool fortress);
  i64 take_vault(i64 had);            // all that he ever took, with what waited until now; `had`: what he knows of

  // ---- by attackers
  enum { WON = 3, LOST = 1, HELD = 2, BROKE = 1 };  // points: a band's monsters get the first two, defenders the others
  void earned(const std::vector<Guard>& by, i64 points) { for (const Guard& g : by) xp[std::to_string(g.who.id)] += points; }
  /// How many attacks of a sort may leave it something within REPEAT: of one account, and of all. Friends who lose for its sake, alone or
  /// in turns, would make kreds and levels out of nothing.
  struct Often { const char* how; i64 of_one, of_all; };
  static constexpr Often RAIDS{"raid", 2, 20}, FORTRESS_RAIDS{"fort", 1, 10};
  bool gains(const Often& how, std::string_view attacker, i64 now);  // by one more; attacker: his key
  enum { WEAR_BROKE = 10, WEAR_HELD = 3 };
  void wear_down(const std::vector<Guard>& all, i64 points);
  /// The durability left of what a guard wears, with what its owner's herd hasn't been told yet.
  i64 left(const Guard& g, const std::string& slot) const;
  /// Puts it before the others; gives the replays that nobody can see any more.
  std::vector<i64> note(CampAttack a);
  std::vector<i64> note(FortressAttack a);

 private:
  void weigh(const Owned& by);
};

namespace camps {
constexpr i64 budget(i64 level) { return 40 + 10 * std::max<i64>(1, level); }
i64 cost(const Caught& fighting);
i64 spent(const std::vector<Guard>& mobs);
i64 power(const std::vector<Guard>& mobs);  // what they cost, and their gear
i64 level_of(const std::vector<Guard>& mobs);
i64 pay(i64 level, i64 power);        // kreds for breaking a camp
constexpr double GAME_PAY = 0.8;      // of it for one that the game made
inline i64 paid(i64 kreds, bool game) { return game ? whole(double(kreds) * GAME_PAY) : kreds; }
inline i64 tribute_full(i64 level, i64 power) { return nearest(0.1 * double(pay(level, power))); }
inline i64 fortress_pay(i64 level, i64 power) { return nearest(3.0 * double(pay(level, power / 3))); }
std::vector<Guard> guards(const Layout& layout, const Herd& herd);
std::set<i64> busy(const Layout& layout);  // the monsters in it
std::set<i64> busy(const Camp& camp);      // also those at the gates

// ---- the plot
i64 most(std::string_view what);              // pieces of a sort
dvec2 on_grid(dvec2 at);                      // where one comes to stand that is put there
constexpr double CLEAR = 3, WALL_CLEAR = 4;   // metres that stay free round the Heart and the entry; of walls, round the Heart
bool free(std::string_view what, dvec2 at);   // neither at the Heart nor at the entry
std::vector<Built> walls(const Layout& layout, dvec3 origin = dvec3(0));  // what is solid
struct Clean { Layout layout; std::string why; };  // why: the last thing that found no place
Clean clean(const Layout& raw, const Herd& herd, i64 level);
/// His herd takes what it hasn't had yet. True when anything changed; `grown`: those with new levels.
bool hand_over(const Camp& from, Herd& to, i64 level, std::string& grown);
}  // namespace camps
