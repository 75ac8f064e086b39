// Contracts of Brokerul Zero in Cybercity: so many monsters of one kind, for experience, kreds, microchips and CDs. One at a time.
#pragma once
#include <string>
#include <vector>
#include "engine/base/record.h"

class Main;
class Player;

struct Contract {  // as his file keeps it; without a kind there is none under way
  struct Target {
    std::string kind;
    i64 count = 0, got = 0;
    static void fields(auto& r, auto&& f) { f("k", r.kind, 40); f("n", r.count, 0, 1000); f("got", r.got, 0, 1000); }
  };
  i64 version = 0;           // 2: taken from the board, its experience is fixed
  std::string kind;          // of the next target
  i64 count = 0, got = 0;    // of all targets
  std::vector<Target> targets;
  double until = 0, since = 0;  // seconds_now(); in files and messages seconds from then
  bool untimed = false;      // older ones had a deadline
  i64 number = 0;            // how many were finished or given up before
  std::vector<std::string> cycle;
  std::string last;
  i64 xp = 0, reward_level = 0;
  static Contract clean(const Value& from);
  static bool knows(const Map::Row& entry);
  Value written() const;
  bool held() const { return !kind.empty(); }
  bool done() const { return held() && got >= count; }
};

namespace contracts {
constexpr i64 FROM = 25;  // level
constexpr const char* NAME = "Brokerul Zero";

struct Row {
  const char* kind;
  i64 count, level;
};
/// The board of a level: the three highest that it unlocks.
std::vector<Row> available(i64 level);
i64 new_reward(i64 level, const Row& row);

struct Pay {
  i64 xp = 0, kreds = 0, chips = 0, cds = 0;
};
/// `clean`: a timed one, finished in less than half of its time.
Pay pay_of(const Contract& c, i64 level, bool clean);
std::string progress(const Contract& c);
/// For the tracker; empty when none is under way.
std::string line(const Contract& c);

void serve(Main& main);  // server
}  // namespace contracts
