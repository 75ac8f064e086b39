// A guild, as its members' screens know it.
#pragma once
#include <cmath>
#include "engine/net/calls.h"

struct c_guild {
  /// info; create "name|TAG"; invite name; accept, refuse; kick, promote and a character's key; split; leave; tp and a fort
  std::string what, arg;
  static constexpr Wire wire{"c_guild", TO_SERVER, RELIABLE, rate(4, 8)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("arg", m.arg, 60); }
};
struct s_guild {
  struct Member {
    std::string key, name;
    i64 rank = 0, level = 1;
    std::string klass;
    bool online = false;
    static void fields(auto& r, auto&& f) {
      f("key", r.key, 40); f("name", r.name, 40); f("rank", r.rank, 0, 2); f("lvl", r.level, 1, 1000);
      f("klass", r.klass, 40); f("online", r.online);
    }
  };
  struct Fort {              // of the land's, in their order
    std::string tag;         // of who holds it; empty: nobody
    vec3 color{0.3f};
    bool own = false;
    static void fields(auto& r, auto&& f) { f("tag", r.tag, 12); f("color", r.color); f("own", r.own); }
  };
  struct War {
    std::string name, tag;   // theirs; empty: there is none
    i64 own = 0, theirs = 0, goal = 0;
    double seconds = 0;
    /// How it stands; `age`: seconds since it was told.
    std::string line(double age = 0) const {
      const double minutes = std::ceil(std::max(0.0, seconds - age) / 60);
      return phrase("Război cu [%s]: %d - %d (primul la %d) · %d min", tag, own, theirs, goal, minutes);
    }
    static void fields(auto& r, auto&& f) {
      f("name", r.name, 40); f("tag", r.tag, 12); f("own", r.own); f("theirs", r.theirs); f("goal", r.goal); f("secs", r.seconds);
    }
  };
  i64 id = 0;                // 0: he has none
  std::string name, tag;
  vec3 color{0.8f};
  i64 bank = 0, rank = 0;
  std::vector<Member> members;
  std::vector<Fort> forts;
  War war;
  std::string me;            // his own row's key: an account's characters have one name
  std::string asked;         // whose guild has invited him; empty: none
  static constexpr Wire wire{"s_guild", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("id", m.id); f("name", m.name, 40); f("tag", m.tag, 12); f("color", m.color); f("bank", m.bank);
    f("rank", m.rank, 0, 2); f("members", m.members, 200); f("forts", m.forts, 20); f("war", m.war); f("me", m.me, 40);
    f("asked", m.asked, 40);
  }
};
struct s_guild_tags {        // of those who play on this program
  struct Row {
    i64 peer = 0;
    std::string tag;
    vec3 color{0.8f};
    static void fields(auto& r, auto&& f) { f("peer", r.peer); f("tag", r.tag, 12); f("color", r.color); }
  };
  std::vector<Row> rows;
  static constexpr Wire wire{"s_guild_tags", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("rows", m.rows, 1000); }
};
