// Server: who waits for the arena, in whichever land he plays. The leading program has the ring and keeps the row. All programs know it:
// they tell who of theirs is free, and send him over when he is called. Afterwards he goes back to where he was.
#pragma once
#include "game/company/duels/arena.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"

/// Where somebody stood who was called from another land; it goes with him until he is back.
struct CalledFrom {
  std::optional<vec3> at;
  i64 channel = 0;
  static void fields(auto& r, auto&& f) { f("at", r.at); f("ch", r.channel); }
};

class ArenaRow {
 public:
  using Sides = std::array<std::vector<Player*>, 2>;
  struct Ring {                                  // as Duels has it
    std::function<bool(const Player&)> free;     // for a fight
    std::function<bool()> taken;
    std::function<void(const Sides&)> begins;    // all of them are here
  };
  ArenaRow(Main& main, Ring ring);
  void sign_up(const Player& p, i64 size);       // fighters on each side
  void sign_off(const Player& p);
  /// Back to the land from which he was called. False: he was here.
  static bool send_back(Player& p);

 private:
  struct One {
    std::string key;
    i64 size = 1;
    bool free = true;                            // who isn't keeps his place
    static void fields(auto& r, auto&& f) { f("key", r.key, 40); f("size", r.size, 1, 3); f("free", r.free); }
  };
  struct Table {
    std::vector<One> waiting;                    // the longest first
    std::vector<std::string> called;
    static void fields(auto& r, auto&& f) { f("waiting", r.waiting, 10'000); f("called", r.called, 6); }
  };
  void step();
  void send_over();                              // who plays here and is called

  // ---- on the leading program
  std::string answer(const Fellow& who, const std::string& what, i64 size);
  void call();
  void gather();
  void forget(const std::string& key);
  One* find(std::string_view key);
  i64 of_size(i64 size) const;                   // who waits for such a fight
  bool can_meet(i64 size) const;                 // enough of them, and not all of one group
  void changed();

  Main& main;
  Realm& realm;
  const Ring ring;
  Table table;
  std::array<std::vector<std::string>, 2> sides; // of those who are called
  double until = 0;                              // on the hub's clock: they have so long to come
};
