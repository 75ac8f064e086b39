// Foes against a player in the real game, step by step: how each winds up, strikes, is struck and dies. A sheet for each kind, from
// its front above, from its side below.
//
//   tools_screen_duel folder kind,kind,... [--slope=0.4] [--size=300x300]      --slope: on ground that rises so much a metre
#include "../../tests/support/home.h"
#include "engine/base/log.h"
#include "game/fight/monster/clips.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/spawns.h"
#include "game/fight/screen/fight_view.h"
#include "pictures.h"

/// Level ground on a road, where no grass hides the feet; or a meadow that rises by `slope` to the east.
static vec3 meadow(const World& world, double slope) {
  const Ground& g = world.ground;
  for (double far = 40; far < 600; far += 3)
    for (double a = 0; a < TAU; a += 0.02) {
      const double x = far * std::cos(a), z = far * std::sin(a);
      const auto rise = [&](double dx, double dz) { return (g.land_at(x + dx, z + dz) - g.land_at(x - dx, z - dz)) / 6; };
      if (g.wooded(x, z) > 0.3 || g.water_distance(x, z) < 14 ||
          (!slope && (g.road_distance(x, z) > 1.2 || g.road_distance(x + 3, z) > 1.6)))
        continue;
      if (std::abs(rise(3, 0) - slope) < 0.06 && std::abs(rise(0, 3)) < 0.1)
        return say("at %.0f, %.0f", x, z), g.on_ground({float(x), 0, float(z)}, 0);
    }
  say("no road rises so");
  return g.on_ground({-34, 0, 20}, 0);
}

int main(int count, char** words) {
  if (count < 3) return say("duel folder kind,kind"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  Home home({"--login=Ana:parola12", "--register"}, series.width, series.height);
  if (!home.in_world()) return say("he didn't come in"), 1;
  Screen& s = *home.screen;
  s.hud_shown = false;
  s.scene.dry = true;
  Player& he = *home.server.players.begin();
  he.level = 90;
  he.recount();
  const vec3 place = meadow(home.server.world, args.real("--slope=", 0));

  for (const std::string_view key : split(std::string_view(words[2]), ',')) {
    const Kind& kind = kind_of(key);
    const bool far = kind.ai == Kind::RANGED || kind.ai == Kind::CASTER || kind.caster_boss;
    const Spawn spawn{
        .kind = &kind, .at = home.server.world.ground.on_ground(place + vec3(far ? kind.range + 1.5 : 5, 0, 0)), .level = 20};
    Monster& m = home.server.monsters.join(std::make_unique<Monster>(home.server, spawn, i64(home.server.monsters.size())));
    home.server.calls.send(he.id, s_mob_add{{m.entry()}});
    he.put(place);
    std::vector<Pixels> rows[2];
    const auto picture = [&] {
      const Mob* seen = s.fight->mobs.find(m.number);
      if (!seen || !seen->shown()) return;
      const double of_man = kind.look.shape == Kind::QUAD ? 0.8 : kind.look.height > 0 ? kind.look.height / 2 : 1;
      const double tall = std::max(1.3, 2.1 * of_man * m.size), front = -PI / 2 + 0.7;
      s.scene.dry = false;
      for (int side = 0; side < 2; ++side) {
        s.view.camera.to = seen->at + vec3(0, float(0.45 * tall), 0);
        s.view.camera.at = s.view.camera.to + facing_of(front + side * 1.1) * float(1.25 * tall) + vec3(0, float(0.25 * tall), 0);
        s.view.camera.angle = 60;
        s.view.draw(s.scene);
        rows[side].push_back(s.view.pixels());
      }
      s.scene.dry = true;
    };
    const auto wait = [&](double seconds) {
      for (double t = 0; t < seconds - 1e-6; t += 1 / 60.0) {
        s.art.step(3);
        he.hp = he.max_hp, he.dead = false;
        home.turn();
      }
    };
    const auto wait_for = [&](auto happened) {
      for (int i = 0; i < 400 && !happened(); ++i) wait(1 / 60.0);
    };
    m.hp = m.max_hp = 1'000'000;
    wait_for([&] {
      const Mob* seen = s.fight->mobs.find(m.number);
      return seen && seen->shown();
    });
    wait(0.3);
    m.aggro(&he);
    m.special_cd = 100;
    wait_for([&] { return m.state == Monster::State::CHASE && length(m.motion.body.velocity) > 1; });
    wait(0.15);
    picture();
    wait_for([&] { return m.state == Monster::State::ATTACK && m.attack; });
    const AttackTimes times = attack_times(kind, m.attack->move, clip_length(kind, m.attack->move), m.attack_rate);
    for (const double part : {0.35, 0.75}) {
      wait(std::max(0.0, part * times.lands - m.t));
      picture();
    }
    wait_for([&] { return m.struck; });
    picture();
    wait(0.12);
    picture();
    wait(std::max(0.0, times.ends - m.t) * 0.6);
    picture();
    wait(0.5);
    m.take_damage(9, &he);
    wait(0.1);
    picture();
    m.fall(he);
    double at = 0;
    for (const double t : {0.3, 0.7, 1.2, 2.5}) {
      wait(t - std::exchange(at, t));
      picture();
    }
    if (rows[0].empty()) {
      say("%s isn't drawn", key);
      continue;
    }
    const int columns = int(rows[0].size());
    rows[0].insert(rows[0].end(), rows[1].begin(), rows[1].end());
    write_whole((series.folder / (std::string(key) + ".jpg")).string(), write_jpeg(side_by_side(rows[0], columns), 85));
    say("%s: lands after %.2f s, ends after %.2f s", key, times.lands, times.ends);
    m.home = home.server.world.ground.on_ground(place - vec3(0, 0, 90));  // where it returns to life
    m.put(m.home);
    wait(0.1);
  }
}
