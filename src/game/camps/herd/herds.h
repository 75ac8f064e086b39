// Server: what players do with their herds and camps. Whatever changes a herd brings the camp's file up to it, so that attackers meet it
// as it is now.
#pragma once
#include "engine/base/clock.h"
#include "engine/net/calls.h"
#include "game/camps/camp/camp.h"
#include "game/hub/realm/cabinet.h"

struct s_hotar {  // his camp as it stands, for the windows of whoever keeps it
  std::vector<Piece> layout;
  bool published = false;
  i64 waits = 0, full = 0, level = 1, power = 0, spent = 0, count = 0, shield = 0, now = 0;  // waits: kreds in its vault
  static constexpr Wire wire{"s_hotar", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("layout", m.layout, 60); f("published", m.published); f("waits", m.waits); f("full", m.full); f("level", m.level); f("power", m.power); f("spent", m.spent);
    f("count", m.count); f("shield", m.shield); f("now", m.now);
  }
};
struct c_camp {  // how he wants it
  std::vector<Piece> layout;
  static constexpr Wire wire{"c_camp", TO_SERVER, RELIABLE, rate(2, 4)};
  static void fields(auto& m, auto&& f) { f("layout", m.layout, 60); }
};

class Herds {
 public:
  explicit Herds(Main& main);
  void add(Player& p, Caught one);                   // gives it its number
  Cabinet<Camp> camps;
  std::function<i64()> now = unix_seconds;
  Tasks tasks;

 private:
  std::string release(Player& p, i64 id);
  std::string set_duty(Player& p, i64 id, i64 duty);
  std::string buy_scroll(Player& p);
  std::string gear(Player& p, bool puts, i64 n);
  bool begin(Player& p);                             // the first time: some jellies. True: a camp of them is due
  std::string changed(Player& p, std::string text);  // the herd did: saves it, and his camp follows
  static Task<> merge(Herds& of, Ref<Player> p, i64 id);
  static Task<> set_camp(Herds& of, Ref<Player> p, std::vector<Piece> layout);
  static Task<> empty_vault(Herds& of, Ref<Player> p);
  static Task<> show(Herds& of, Ref<Player> p, bool write);
  Main& main;
};
