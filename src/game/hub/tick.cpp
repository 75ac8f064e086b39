// The server's tick: what happens in which physics step, in order.
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/profile.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/hub/regions/hops.h"
#include "game/hub/regions/resume.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/fight/monster/monster.h"
#include "game/operator/admin/admin.h"
#include "game/operator/bots/bots.h"
#include "game/people/player/player.h"
#include "game/people/player/simulation.h"
#include "game/hub/snapshots/intake.h"
#include "game/hub/snapshots/sender.h"
#include "game/things/bag/report.h"

void Main::step(double dt) {
  if (!is_server || ended) return;
  late_tick_watch();
  ++tick;
  const auto every = [this](i64 ticks, i64 rest = 0) { return tick % ticks == rest; };

  characters->save_some();                                       // everybody once in 1800 ticks
  if (every(1800)) bots->save();
  Spine& spine = services.need<Spine>();
  if (every(30) && spine.own == regions::MAIN && data.exists("stop")) {
    data.remove("stop");
    services.need<Resume>().stop();
  }
  if (every(3600)) services.need<Resume>().expire();
  services.need<Resume>().tasks.step(dt);
  {
    const Timed timed("regions");
    spine.step(dt);
  }
  if (ended) return;
  tasks.step(dt);
  accounts->tasks.step(dt);
  characters->tasks.step(dt);
  door->tasks.step(dt);
  for (const bool browser : {false, true}) door->make_room(browser);
  services.need<Hops>().tasks.step(dt);
  if (every(10, 5)) services.need<Hops>().check();
  services.need<Admin>().step(dt);
  if (every(30)) let_go_of_silent(*this);
  bots->think(dt);
  for (Player& p : players) {
    simulate(p, dt);
    p.tasks.step(dt);
  }
  {
    const Timed timed("mobs");
    for (Monster& m : monsters) m.step(dt);
  }
  services.need<Rounds>().steps(dt);
  services.need<BagReports>().send();
  if (every(2) && people()) {
    const Timed timed("snaps");
    snapshots->send();
  }
  if (every(120)) door->auth_watch();
  if (every(600)) status_line();
  end_turn();
}

void Main::frame(double dt) {
  clock += dt;
  calls.flush();
}

void Main::late_tick_watch() {
  const i64 now = microseconds();
  const double gap = tick_was ? double(now - tick_was) / 1000 : 0;
  tick_was = now;
  if (gap <= 45) return;
  ++hitches;
  hitch_worst = std::max(hitch_worst, gap);
  if (gap > 150) say("SERVER t=%.1f HITCH %.0f ms between two ticks", clock, gap);
}

void Main::status_line() {
  std::string tail;
  for (const Player& p : players)
    tail += phrase(" [%s lvl %d hp %d kills %d at (%.1f, %.1f, %.1f)]", p.label, p.level, p.hp, p.kills, p.position().x, p.position().y, p.position().z);
  if (hitches) tail += phrase("  late_ticks=%d worst=%.0fms", hitches, hitch_worst);
  if (snapshots->net_peers) {
    tail += phrase("  net=%.0fkB/s/screen", double(snapshots->net_bytes) / 10 / 1024 / double(snapshots->net_peers));
    tail += phrase("  sent=%.0fkB/s", double(snapshots->net_z) / 10 / 1024 / double(snapshots->net_peers));
  }
  snapshots->net_bytes = snapshots->net_z = 0;
  const int here = people();
  i64 alive = 0;
  for (const Monster& m : monsters) alive += m.alive();
  const Spine& spine = services.need<Spine>();
  const i64 elsewhere = spine.leader ? spine.leader->elsewhere() : 0;
  const std::string place = spine.leader ? phrase(" (here %d, in the other regions %d)", here, elsewhere) : spine.split() ? " region=" + spine.own : "";
  say("SERVER t=%.0f people=%d bots=%d mobs_alive=%d%s%s", clock, here + elsewhere, int(players.size()) - here, alive, place, tail);
  hitches = 0;
  hitch_worst = 0;
}
