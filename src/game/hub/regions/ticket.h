// With what a character comes in without a login.
#pragma once
#include <optional>
#include <vector>
#include "engine/base/record.h"
#include "game/people/player/character_file.h"

/// Where his program stands with him, in his pockets.
struct Border {
  std::optional<vec3> here_at;  // his last place on that program's own land
  i64 want_chan = 0;            // the channel that was chosen for him; 0: the one he is on
  double told_at = -99;         // when he last heard that his way isn't open yet, on the hub's clock
  double stays_until = -99;     // on the hub's clock: the disk refused him, so he can't go
  double switched_at = 0;       // his last change of the channel, in Unix seconds
  double travelled_at = -1000;  // his last way to an outpost, on the hub's clock
};

/// What no file keeps of him, and what goes on when he stands elsewhere.
struct Carried {
  double energy = 100, pot_cd = 0, hurt_ago = 100, ch_t = 0;  // seconds; the last is the Unix time of his last change of the channel
  i64 hp = 1;
  std::vector<double> cds;                          // of his skills, seconds
  std::vector<std::vector<double>> conditions;      // seconds and power of each, in their order
  std::string mount;
  double travel_ago = 1000;                         // seconds since his last way to an outpost
  static void fields(auto& r, auto&& f) {
    f("energy", r.energy, 0, 1000); f("pot_cd", r.pot_cd, 0, 1000); f("hurt_ago", r.hurt_ago, 0, 1e9);
    f("hp", r.hp, 1, INT64_MAX); f("cds", r.cds, 9, 0, 10000); f("conditions", r.conditions, 100, 2);
    f("mount", r.mount, 40); f("ch_t", r.ch_t); f("travel_ago", r.travel_ago, 0, 1e9);
  }

  static Carried of(const Player& p);
  void put_on(Player& p) const;
};

struct Ticket {
  std::string token;  // names it; nobody can guess it
  std::string kind;   // "walk": over a border; "chars": back to his characters; "resume": after a restart
  std::string dest;   // the program that takes it
  std::string acc, auth_revision, label, klass;  // the account's key, and its revision at his login
  i64 slot = 0, level = 1;
  vec3 pos{0}, back{0};  // where he is to stand; where he may when that program doesn't answer
  i64 world_layout = WORLD_LAYOUT;
  i64 t = 0;          // when it was written, in Unix seconds
  Carried extra;
  Map record{};       // his file as it is now: nobody need wait for a disk. None after a restart
  static void fields(auto& r, auto&& f) {
    f("token", r.token, 24); f("kind", r.kind, 10); f("dest", r.dest, 20);
    f("acc", r.acc, 40); f("auth_revision", r.auth_revision, 64); f("label", r.label, 40);
    f("klass", r.klass, 20); f("slot", r.slot, 0, 3); f("level", r.level);
    f("pos", r.pos); f("world_layout", r.world_layout); f("back", r.back); f("t", r.t);
    f("extra", r.extra); f("record", r.record);
  }

  std::string key() const { return phrase("%s#%d", acc, slot); }  // of the character
  /// For a living one at his place, for a dead one in the village.
  static Ticket of(const Player& p, std::string kind, std::string dest);
};
