#pragma once
#include "engine/net/calls.h"

struct c_power {  // "eq", "uneq" and a power; "jump"; "hits" and a kind of monster; "pin" and "x,z", or nothing when he took it away
  std::string what, arg;
  static constexpr Wire wire{"c_power", TO_SERVER, RELIABLE, rate(1, 4)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 8); f("arg", m.arg, 32); }
};
struct s_powers {  // those that work for him
  std::vector<std::string> active;
  static constexpr Wire wire{"s_powers", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("active", m.active, 18, 8); }
};
struct s_power_report {  // who struck him before he fell, the worst first
  struct Row {
    std::string by;
    i64 blows = 0;
    std::string word;  // for most of them, as "mușcături"
    i64 damage = 0;
    static void fields(auto& r, auto&& f) { f("by", r.by, 60); f("n", r.blows); f("word", r.word, 20); f("dmg", r.damage); }
    bool operator==(const Row&) const = default;
  };
  std::vector<Row> rows;
  i64 total = 0, life = 1;  // all harm that he took, also from others; his whole life
  static constexpr Wire wire{"s_power_report", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("rows", m.rows, 4); f("total", m.total); f("hp", m.life, 1, INT64_MAX); }
};
struct s_power_mark {  // on his maps
  std::string key;     // "killer", or "pin:" and whose it is
  vec2 at{0};
  std::string who;
  double seconds = 0;  // 0 takes it away
  static constexpr Wire wire{"s_power_mark", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("key", m.key, 60); f("at", m.at); f("who", m.who, 60); f("secs", m.seconds, 0, 900); }
};
struct s_power_hits {  // how hard a kind has struck him so far
  std::string kind;
  i64 average = 0, blows = 0;
  static constexpr Wire wire{"s_power_hits", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("kind", m.kind, 40); f("avg", m.average); f("n", m.blows); }
};
struct s_power_group {  // where the others of his group are
  struct Member {
    std::string name;
    vec2 at{0};
    static void fields(auto& r, auto&& f) { f("name", r.name, 40); f("at", r.at); }
  };
  std::vector<Member> members;
  static constexpr Wire wire{"s_power_group", TO_SCREEN, UNRELIABLE};
  static void fields(auto& m, auto&& f) { f("members", m.members, 5); }
};
