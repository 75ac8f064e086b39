// The Merry Cemetery. Whoever falls to a monster has a cross there, and on it a rhyme about how it happened. The leading program keeps the
// book; the others ask it, and tell it who fell.
#pragma once
#include <array>
#include <deque>
#include "engine/base/shared.h"
#include "game/hub/realm/book.h"
#include "game/land/places/cemetery/plot.h"

class Fighter;

struct Epitaph {
  std::string group;                     // of epitaphs.h
  i64 verse = 0;
  std::string kind, place;               // who felled him, and where
  i64 level = 1, foe = 1;                // his own, and the monster's
  static void fields(auto& r, auto&& f) {
    f("g", r.group, 16); f("v", r.verse, 0, 1000); f("k", r.kind, 40); f("p", r.place, 60);
    f("l", r.level, 0, 1000); f("m", r.foe, 0, 1000);
  }
};
struct Cross {
  static constexpr size_t ROWS = 12;     // the oldest goes first
  static constexpr i64 LAST_DAY = i64(1) << 40;  // unix seconds
  std::string name, klass;
  Shared<std::vector<Epitaph>> rows;     // the newest last
  i64 at = 0, common = 0;                // unix seconds: of the newest, and of the newest for a common monster
  i64 stands = -1;                       // at which place; -1: only in the book
  static void fields(auto& r, auto&& f) {
    f("name", r.name, 40); f("c", r.klass, 40); f("rows", r.rows, ROWS); f("at", r.at, 0, LAST_DAY);
    f("common", r.common, 0, LAST_DAY); f("stands", r.stands, -1, cemetery::PLACES - 1);
  }
};

/// What one sees of a cross before one reads it.
struct CrossSeen {
  std::string key, name, klass;
  i64 count = 0;
  Epitaph last;
  i64 order = 0;                         // its place
  i64 at = 0;
  static void fields(auto& r, auto&& f) {
    f("key", r.key, 64); f("name", r.name, 40); f("c", r.klass, 40); f("n", r.count, 0, i64(Cross::ROWS));
    f("last", r.last); f("order", r.order, 0, cemetery::PLACES - 1); f("at", r.at, 0, Cross::LAST_DAY);
  }
};
struct s_cem_all {
  std::vector<CrossSeen> list;
  static constexpr Wire wire{"s_cem_all", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("list", m.list, cemetery::PLACES); }
};
struct s_cem_grave {
  CrossSeen cross;
  static constexpr Wire wire{"s_cem_grave", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("s", m.cross); }
};
struct s_cem_new {                       // the same, to whom it belongs
  CrossSeen cross;
  static constexpr Wire wire{"s_cem_new", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("s", m.cross); }
};
struct c_cem {                           // the lines of a cross, which anybody may read, each in his turn
  static constexpr size_t KEY = 64;
  std::string key;
  static constexpr Wire wire{"c_cem", TO_SERVER, RELIABLE, rate(1e6, 1e6)};
  static void fields(auto& m, auto&& f) { f("key", m.key); }
};
struct s_cem_rows {
  std::string key;
  std::vector<Epitaph> rows;
  static constexpr Wire wire{"s_cem_rows", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("key", m.key, c_cem::KEY); f("rows", m.rows, Cross::ROWS); }
};

/// Server.
class Cemetery {
 public:
  explicit Cemetery(Main& main);

 private:
  void fell(Player& p, Fighter* by);
  void answer(const Fellow& who, const std::string& what, const std::string& arg);
  void record(const Fellow& who, Epitaph row, bool common);
  void ask(Peer reader, std::string key);
  void answer_readers();
  i64 place_for(const std::string& key);
  CrossSeen seen(const std::string& key) const;
  s_cem_all all() const;
  s_cem_rows rows(const std::string& key) const;

  Main& main;
  Realm& realm;
  Book<std::map<std::string, Cross>> book;             // by the characters' keys
  std::array<std::string, cemetery::PLACES> standing;  // whose cross is where
  std::map<Peer, std::deque<std::string>> readers;     // which crosses they still wait for
};
