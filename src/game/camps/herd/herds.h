// Server: what players do with their herds and camps. Whatever changes a herd brings the camp's file up to it, so that attackers meet it
// as it is now; and before a thing changes hands his herd has had what its defences brought and cost.
//
//   herds.change(p, [id](Player& p, const Camp& camp) { ... return care::Said{"Ai eliberat Lup.", true}; });   // one after another
#pragma once
#include "engine/base/clock.h"
#include "engine/base/turns.h"
#include "game/camps/camp/reports.h"
#include "game/camps/herd/care.h"
#include "game/camps/messages.h"
#include "game/camps/targets/targets.h"
#include "game/things/requests/requests.h"

/// In a player's pockets while he is in the world: whom he was offered, and when. Whoever attacks one of them takes it off.
struct AttackLists {
  std::vector<CampChoice> camps;
  std::vector<FortressChoice> fortresses;
  double camps_at = -1e9, fortresses_at = -1e9;  // on the hub's clock
  static constexpr double AGE = 600;             // seconds until he may ask for another
};

class Herds {
 public:
  using Change = std::function<care::Said(Player& p, const Camp& camp)>;  // camp: his own, as it stands; without a key he has none yet

  explicit Herds(Main& main);
  /// For what is asked at the Hotarnic's.
  static Requests::Near beside(int turn = 0) { return {{"hotar"}, "", 2.5, turn}; }
  void add(Player& p, Caught one);                   // gives it its number
  /// In his turn, unless he is in a raid; afterwards he is saved, and file and windows follow.
  void change(Player& p, Change how);

  // For what waits and has his turn already: `const auto mine = co_await Herds::turn(*p);`
  static Turns::Wait turn(Player& p);
  static bool raids(const Player& p);                // he is in a live raid
  static Task<Camp> fresh(Herds& of, Ref<Player> p);  // his camp as it is now; his herd has had what was owed to it
  static Task<> write(Herds& of, Ref<Player> p);     // his camp's file follows his herd, if there is one
  static Task<> show(Herds& of, Ref<Player> p);      // his windows

  Cabinet<Camp> camps;
  Targets targets;
  Reports reports;
  std::function<i64()> now = unix_seconds;
  Tasks tasks;

 private:
  static Task<> do_change(Herds& of, Ref<Player> p, Change how);
  static Task<> request(Herds& of, Ref<Player> p, i64 n);
  static Task<> catch_up(Herds& of, Ref<Player> p);
  static Task<> mend(Herds& of, Ref<Player> p);
  static Task<> set_camp(Herds& of, Ref<Player> p, c_camp wish);
  static Task<> empty_vault(Herds& of, Ref<Player> p);
  static Task<> begin(Herds& of, Ref<Player> p);     // his first monsters, and a camp of them
  static Task<> first_gates(Herds& of, Ref<Player> p);
  static Task<> make_lists(Herds& of, Ref<Player> p);
  void send(const Player& p, const Camp& camp) const;
  Main& main;
};
