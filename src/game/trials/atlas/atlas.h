// How a character has fared in the crypt, the tower and the expeditions: victories, best times, four awards for each, and the
// materials that these bring, which wait until he takes them. A run counts stage by stage, by the token with which it began.
#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/base/value.h"

class Main;
class Player;

struct Adventure {
  const char *id, *name;
  i64 seconds;         // the time to beat
  i64 steps;           // of a run
  const char* material;
  Color color;
};
inline constexpr Adventure ADVENTURES[] = {  // the order of the wire
    {"crypt", "Cripta", 300, 3, "esenta", {0.55, 0.75, 1}},
    {"tower", "Turnul Demonilor", 1800, 20, "cristal", {1, 0.4, 0.3}},
    {"subnet", "Subrețeaua", 600, 3, "cip", {0.2, 0.85, 1}},
    {"factory", "Fabrica Autonomă", 420, 3, "otel_neon", {1, 0.64, 0.25}},
    {"strigoi", "Cetatea Strigoilor", 480, 3, "argint_viu", {0.85, 0.3, 0.45}},
    {"iele", "Sanctuarul Ielelor", 480, 3, "roua", {0.65, 0.85, 0.55}},
    {"solomonari", "Școala Solomonarilor", 540, 3, "esenta", {0.6, 0.65, 1}},
    {"temple", "Templul Sigiliului", 420, 3, "cip", {0.35, 0.85, 0.65}},
};
struct Award {
  const char *key, *name;
  i64 pays;
};
inline constexpr Award AWARDS[] = {
    {"first", "Prima victorie", 3},
    {"flawless", "Fără cădere", 5},
    {"swift", "Contra cronometru", 5},
    {"veteran", "Cinci victorii", 10},
};

struct Atlas {
  struct Active {      // the run under way; without a token there is none
    std::string token;
    double started = 0;  // on the hub's clock
    i64 deaths = 0, step = 0;
    static void fields(auto& r, auto&& f) {
      f("token", r.token, 32);
      f("started", r.started);
      f("deaths", r.deaths, 0, 1'000'000);
      f("step", r.step, 0, 20);
    }
  };
  struct Row {
    i64 clears = 0;
    double best = 0;   // seconds; 0: none yet
    i64 misses = 0;    // victories in a row without the expedition's own thing
    std::vector<std::string> awards;
    i64 pending = 0;   // materials that wait
    Active active;
    static void fields(auto& r, auto&& f) {
      f("clears", r.clears, 0, 1'000'000);
      f("best", r.best, 0, 1e9);
      f("exclusive_misses", r.misses, 0, 7);
      f("awards", r.awards, 4, 16);
      f("pending", r.pending, 0, 23);
      f("active", r.active);
    }
    bool has(std::string_view award) const;
    /// True: that was the last stage.
    bool step(const Adventure& of, std::string_view token, i64 index, double now);
  };
  std::map<std::string, Row> rows;  // by the adventures' ids
  static Atlas clean(const Value& v);
  static bool knows(const Map::Row& entry);
  Value written() const;
  const Row& of(std::string_view id) const;  // an empty one when there is none
};

namespace atlas {
const Adventure* find(std::string_view id);  // null: there is none
std::string token();  // a fresh one for a run
// Server. Bots keep no atlas.
void start(Player& p, std::string_view id, const std::string& token);
void step(Player& p, std::string_view id, std::string_view token, i64 index);  // from 1 on
/// What finishing an activity adds to its own pay.
std::map<std::string, i64> extra(std::string_view id, i64 level);
void serve(Main& main);
}  // namespace atlas
