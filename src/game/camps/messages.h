// What the Hotarnic's window and the camp's editor speak with the server. A screen asks with the words of c_item:
//
//   hotar 0 how all stands · 1 empties the vault · 2 new camps to attack · 30 a scroll for a duty · 41 new fortresses    each is answered by s_hotar
//   hotar 10 + i attacks a camp of his list · 20 tries his own · 40 his own fortress · 50 + i a fortress of the list · raid_leave    by s_raid
//   ocol_free, ocol_merge id · ocol_put id * 1000 + place · ocol_take id * 10 + slot · ocol_duty id * 10 + duty
//   band_claim id · band_replay id, raid_replay n    by s_band_replay
//
// and by c_camp and c_band.
#pragma once
#include "engine/net/calls.h"
#include "game/camps/bands/replay.h"
#include "game/camps/camp/camp.h"

/// A camp that he may attack.
struct CampChoice {
  std::string key, owner;               // whose; one that the game made has a name of its own
  i64 level = 1, count = 0;             // count: of its monsters
  std::string elements;                 // their letters
  std::vector<std::string> kinds;       // at most 6, the strongest first
  i64 pay = 0;
  bool game = false;
  static void fields(auto& r, auto&& f) {
    f("key", r.key, 40);
    f("owner", r.owner, 40);
    f("level", r.level);
    f("n", r.count);
    f("els", r.elements, 8);
    f("kinds", r.kinds, 6, 40);
    f("pay", r.pay);
    f("game", r.game);
  }
};
struct FortressChoice {
  std::string key, owner;
  i64 level = 1, pay = 0;
  bool game = false;
  static void fields(auto& r, auto&& f) {
    f("key", r.key, 40);
    f("owner", r.owner, 40);
    f("level", r.level);
    f("pay", r.pay);
    f("game", r.game);
  }
};

/// Monsters that he sent against a camp. The fight is over when they leave; he hears of it when they arrive.
struct Band {
  static constexpr i64 MOST = 10, MARCH = 900, REST = 10800;  // monsters; seconds: until they arrive, and from then on
  static constexpr double PAY = 0.1;    // of what breaking that camp pays
  i64 id = 0;
  std::string key, title;               // the camp's; as he is told of it: "tabăra lui Dan"
  i64 start = 0, end = 0;               // Unix seconds
  bool won = false;
  i64 pay = 0;
  std::vector<i64> band;                // monsters by their numbers
  i64 level = 1;                        // the camp's
  bool taken = false;                   // he has had what it brought
  static void fields(auto& r, auto&& f) {
    f("id", r.id);
    f("key", r.key, 40);
    f("title", r.title, 80);
    f("start", r.start);
    f("end", r.end);
    f("won", r.won);
    f("pay", r.pay);
    f("band", r.band, 10);
    f("level", r.level);
    f("taken", r.taken);
  }
};

struct s_hotar {
  struct Own {                          // his camp
    Layout layout;
    bool published = false;
    i64 vault = 0, held = 0, shield = 0;  // kreds that wait; seconds
    std::vector<CampAttack> log;
    i64 level = 1, power = 0, budget = 0, spent = 0, full = 0, count = 0;  // full: kreds of a whole tribute
    static void fields(auto& r, auto&& f) {
      f("layout", r.layout, LAYOUT_MOST);
      f("published", r.published);
      f("vault", r.vault);
      f("held", r.held);
      f("shield", r.shield);
      f("log", r.log, 10);
      f("level", r.level);
      f("power", r.power);
      f("budget", r.budget);
      f("spent", r.spent);
      f("full", r.full);
      f("n", r.count);
    }
  };
  struct Gate {
    i64 count = 0, power = 0, spent = 0, level = 1;
    static void fields(auto& r, auto&& f) { f("n", r.count); f("power", r.power); f("spent", r.spent); f("level", r.level); }
  };
  struct Fort {                         // his fortress
    bool open = false;                  // he may change it
    std::array<Gate, Fortress::GATES> gates;
    std::array<Layout, Fortress::GATES> layouts;
    bool published = false;
    i64 shield = 0;                     // seconds
    std::vector<FortressAttack> log;
    std::vector<FortressChoice> choices;
    double next = 0;                    // seconds until he may ask for others
    i64 budget = 0;                     // of each gate
    static void fields(auto& r, auto&& f) {
      f("open", r.open);
      f("gates", r.gates);
      f("layouts", r.layouts, LAYOUT_MOST);
      f("published", r.published);
      f("shield", r.shield);
      f("log", r.log, 10);
      f("choices", r.choices, 3);
      f("next", r.next);
      f("budget", r.budget);
    }
  };
  Own camp;
  std::vector<CampChoice> choices;
  double next = 0;
  std::vector<Band> bands;              // the newest first
  i64 now = 0;                          // Unix seconds, by the server's clock
  Fort fort;
  static constexpr Wire wire{"s_hotar", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("camp", m.camp);
    f("choices", m.choices, 3);
    f("next", m.next);
    f("bands", m.bands, 10);
    f("now", m.now);
    f("fort", m.fort);
  }
};
struct c_camp {                         // how he wants his camp
  Layout layout;
  i64 gate = -1;                        // 0 to 2: one of his fortress
  static constexpr Wire wire{"c_camp", TO_SERVER, RELIABLE, rate(15, 25), "c_item"};
  static void fields(auto& m, auto&& f) { f("layout", m.layout, LAYOUT_MOST); f("gate", m.gate); }
};
struct c_band {                         // sends monsters against a camp of his list
  std::vector<i64> ids;
  i64 choice = 0;
  static constexpr Wire wire{"c_band", TO_SERVER, RELIABLE, rate(15, 25), "c_item"};
  static void fields(auto& m, auto&& f) { f("ids", m.ids, Band::MOST); f("choice", m.choice); }
};
struct s_band_replay {
  Replay replay;
  static constexpr Wire wire{"s_band_replay", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("replay", m.replay); }
};
