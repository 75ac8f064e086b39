// What a raid brings its raider, and what it does to the camp. Nothing here knows a plot: RaidPlot fights it out, Raids settles it.
#pragma once
#include "game/camps/targets/game_camps.h"
#include "game/things/items/price.h"

/// Whom somebody raids: a camp, or a fortress, whose gates are three camps that are met one after another.
struct RaidTarget {
  std::string key, owner;
  bool game = false, fort = false;
  bool proof = false;               // it is his own: once he has broken it others may attack it
  bool pays = true;                 // else it counts for nobody
  i64 level = 1, power = 0;
  std::vector<CampTarget> camps;
  Camp record;                      // a player's own, with what its things have suffered meanwhile

  static RaidTarget of(CampTarget c);
  static RaidTarget of(FortressTarget f);
  static RaidTarget own(Camp c, bool fort);  // for a proof
  std::string title() const;
  i64 pay() const;                  // kreds for breaking it
  i64 monsters() const;             // of all its camps
  std::string book_key() const { return fort ? "fort:" + key : key; }  // in the raider's book of wins
  double seconds() const { return fort ? 240 : 300; }                  // for each camp
  i64 need() const { return fort ? 2 : 1; }                            // of its camps that are to be broken
  /// Whether he has won, once that is certain. `broken`: the camps that are over.
  std::optional<bool> decided(const std::vector<bool>& broken) const;
};

/// A raid that counted, as the camp's file and the raider hear of it.
struct RaidReport {
  std::string who, title;           // the raider's name; what he raided
  bool fort = false, won = false;
  i64 level = 1, pay = 0, monsters = 0;
  bool seal = false, scroll = false;  // prizes
  std::vector<bool> gates;          // broken, as far as he came
  i64 fights = 0;                   // under this number those wait that were recorded; 0: none
  static void fields(auto& r, auto&& f) {
    f("who", r.who, 40); f("title", r.title, 80); f("fort", r.fort); f("won", r.won); f("level", r.level); f("pay", r.pay);
    f("n", r.monsters); f("seal", r.seal); f("scroll", r.scroll); f("gates", r.gates, 3);
    f("fights", r.fights, 0, INT64_MAX);
  }
  void draw_prizes(double seals, double scrolls);  // 0 to 1
  Reward reward(i64 loot) const;    // loot: kreds out of the vault
  std::string said() const;         // to who has won
};

namespace raid {
/// Whether a win pays him: not twice within a day, nor in his own house. `won`: his book, when he last broke whose camp.
bool pays(const Map& won, const std::string& key, i64 now, std::string_view address, std::string_view camps_address);
void remember(Map& won, const std::string& key, i64 now);
/// Its vault, shield, monsters and their things. Gives what was taken out of the vault.
i64 suffer(Camp& camp, const RaidReport& r, const std::vector<Guard>& who, i64 now);
/// A camp's last shield-bearer, who covers all others; -1: it has none.
i64 bearer(const std::vector<Guard>& all);
/// What one who lost is told. `why`: "fell" "time" "left" "gone".
std::string lost(const RaidTarget& t, std::string_view why);
}  // namespace raid
