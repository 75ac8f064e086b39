// A meadow before the village, without a link: whom a test puts there fights as on a server.
#pragma once
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/spawns.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"
#include "game/people/player/simulation.h"
#include "support/folder.h"

struct Meadow {
  static constexpr vec3 HERE{-40, 0, 40};
  static constexpr double STEP = 1 / 60.0;
  Folder folder;
  Main main{{"--server", "--folk=2027-10-05T12:00"}, folder.path};  // in autumn a kill brings what it is worth
  Meadow() { main.build(); }

  vec3 at(vec3 off) const { return main.world.ground.on_ground(HERE + off); }
  Monster& monster(std::string_view kind, vec3 off, i64 level = 1) {
    const Spawn spawn{.kind = &kind_of(kind), .at = at(off), .level = int(level)};
    return main.monsters.join(std::make_unique<Monster>(main, spawn, i64(main.monsters.size())));
  }
  Player& fighter(const char* klass = "razboinic", vec3 off = vec3(0)) {
    Player& p = main.players.join(std::make_unique<Player>(main, Role::SERVER, -1 - i64(main.players.size())));
    p.set_class(klass);
    p.bag.equip["weapon"] = find_class(klass)->start_weapon;
    p.recount();
    p.hp = p.max_hp;
    p.put(at(off));
    return p;
  }
  void step() {
    ++main.tick;
    main.clock += STEP;
    main.tasks.step(STEP);
    for (Player& p : main.players) {
      simulate(p, STEP);
      p.tasks.step(STEP);
    }
    for (Monster& m : main.monsters) m.step(STEP);
    main.services.need<Rounds>().steps(STEP);
  }
  void run(double seconds, auto each) {
    for (int i = 0; i < seconds * 60; ++i) {
      each();
      step();
    }
  }
  void run(double seconds) { run(seconds, [] {}); }
};
