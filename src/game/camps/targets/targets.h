// Server: whom a player may attack. The published camps and fortresses of others near his level, and for the rest those that the game
// makes. Workers look through all files, so that no tick waits however many there are: a list of them is renewed at most once a minute,
// and of a file only what has changed is read again. What it offers is read from the file itself.
#pragma once
#include "engine/base/clock.h"
#include "engine/base/turns.h"
#include "game/camps/messages.h"
#include "game/camps/targets/game_camps.h"
#include "game/hub/realm/cabinet.h"

class Targets {
 public:
  struct Attacker {
    std::string key, address;  // address: camps from there aren't offered; empty: none is left out
    i64 level = 1;
    static Attacker by(const Player& p);
  };
  /// Whether he is offered somebody's camp; level 0: nobody is.
  static bool offered(const Attacker& who, const std::string& key, const std::string& address, i64 level, i64 shield, i64 now);

  Targets(Main& main, const Cabinet<Camp>& camps);
  static Task<std::vector<CampChoice>> camps(Targets& of, Attacker who);
  static Task<std::vector<FortressChoice>> fortresses(Targets& of, Attacker who);
  /// What stands behind a key of a list; none: nobody may attack it any more. Whether it has a shield is for him to ask.
  static Task<std::optional<CampTarget>> camp(Targets& of, std::string key);
  static Task<std::optional<FortressTarget>> fortress(Targets& of, std::string key);
  const GameCamps game;
  std::function<i64()> now = unix_seconds;
  Tasks& tasks;  // the hub's

 private:
  struct Row {
    std::string file;             // its path
    u64 stamp = 0;
    std::string key{}, ip{};
    i64 level = 0, fortress = 0;  // 0: it isn't published
    i64 shield = 0, fortress_shield = 0;
  };
  using Index = std::vector<Row>;  // in the order of their files
  static Task<std::shared_ptr<const Index>> index(Targets& of);
  /// Three that he may attack, by chance, as they stand now; fewer when there are no more.
  static Task<std::vector<Camp>> some(Targets& of, Attacker who, bool fortresses);
  Main& main;
  const Cabinet<Camp>& files;
  std::shared_ptr<const Index> known = std::make_shared<Index>();
  double known_at = -INFINITY;     // on the hub's clock
  Turns renewing;
};
