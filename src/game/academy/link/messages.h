// What a player's screen asks of the Academy, and what it is told.
#pragma once
#include "engine/net/calls.h"
#include "game/academy/link/challenges.h"

struct c_ctf {
  std::string what;  // open, refresh: the list; solve, link, unlink, start
  std::string arg;
  static constexpr Wire wire{"c_ctf", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("arg", m.arg, 1000); }
};

struct s_ctf_catalog {
  struct Profile {
    i64 points = 0, solved = 0;
    bool claimed = false;          // linked with an account of the platform
    std::string display_name{};    // that one's name
    static void fields(auto& r, auto&& f) { f("pts", r.points); f("solved", r.solved); f("claimed", r.claimed); f("display_name", r.display_name, 80); }
  };
  std::vector<Challenge> challenges;
  Profile profile;
  std::string branch;              // as it was asked with; empty when the server sends news by itself
  bool away = false;               // from the terminals: the signal decides then
  i64 signal = 0;
  std::string place;               // the region's key
  bool relay = false;              // he stands at the open day's hologram
  std::string spot;                // the challenge of the week, while its day lasts
  i64 spot_n = 0;                  // how many have solved it
  static constexpr Wire wire{"s_ctf_catalog", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("challenges", m.challenges, 200); f("profile", m.profile); f("branch", m.branch, 260); f("away", m.away);
    f("signal", m.signal, 0, 5); f("place", m.place, 16); f("relay", m.relay); f("spot", m.spot, 80); f("spot_n", m.spot_n);
  }
};
/// There is no list: why.
struct s_ctf_error {
  std::string code;
  static constexpr Wire wire{"s_ctf_error", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("code", m.code, 40); }
};
struct s_ctf_solve {
  std::string challenge;
  bool correct = false;
  i64 points = 0;
  bool first_blood = false, already_solved = false;
  std::string code;                // why it wasn't even tried
  static constexpr Wire wire{"s_ctf_solve", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("challenge", m.challenge, 80); f("correct", m.correct); f("points", m.points); f("first_blood", m.first_blood);
    f("already_solved", m.already_solved); f("code", m.code, 40);
  }
};
struct s_ctf_link {
  bool ok = false;
  std::string display_name;
  i64 claimed_solves = 0;          // moved to the platform's account
  std::string code;
  static constexpr Wire wire{"s_ctf_link", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("ok", m.ok); f("display_name", m.display_name, 80); f("claimed_solves", m.claimed_solves); f("code", m.code, 40); }
};
struct s_ctf_unlink {
  bool ok = false;
  std::string code;
  static constexpr Wire wire{"s_ctf_unlink", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("ok", m.ok); f("code", m.code, 40); }
};
/// Of a challenge's target.
struct s_ctf_start {
  std::string challenge, status;   // running, starting, error
  std::optional<std::string> url;  // good for once
  std::string code;
  static constexpr Wire wire{"s_ctf_start", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("challenge", m.challenge, 80); f("status", m.status, 16); f("url", m.url, 2000); f("code", m.code, 40); }
};

/// The ranks over people's heads: those that are new, or all for who comes in.
struct s_ranks {
  std::map<i64, std::string> labels;  // by their peers
  static constexpr Wire wire{"s_ranks", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("d", m.labels, 4096, 64); }
};
