#include "engine/base/log.h"
#include "engine/base/profile.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/measure/screen/judder.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/measure/screen/timetable.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr double EACH_FRAME = Measurement::EACH_FRAME;
constexpr double SEEN_WELL = 45;  // metres

/// How evenly others move on this screen.
struct OthersMove {
  Judder players, monsters;

  void watch(Screen& s, double dt) {
    players.next_frame(), monsters.next_frame();
    for (const Player& p : s.main.players)
      if (const DrawnBody* body = s.bodies.of(&p); body && p.role == Role::PUPPET) players.see(p.id, body->at, dt);
    s.fight->mobs.each([&](const Mob& m) {
      if (m.shape->thing().shown() && distance(m.at, s.view.camera.at) < SEEN_WELL) monsters.see(m.number, m.at, dt);
    });
  }
  void tell() const {
    const Judder::Told p = players.told(), m = monsters.told();
    say("PLJUDDER moving_frames=%d jerks25=%d median_dev=%.3f p90_dev=%.3f", p.moving, p.jerks, p.median, p.p90);
    say("MOBJUDDER mobs=%d moving_frames=%d jerks25=%d median_dev=%.3f p90_dev=%.3f", m.figures, m.moving, m.jerks, m.median, m.p90);
  }
};
}  // namespace

void add_measurements(Screen& s) {
  Profile::on |= s.main.args.has("--prof");
  Timetable& table = s.features.make<Timetable>(s);
  const auto others = std::make_shared<OthersMove>();
  for (Measurement& m : std::vector<Measurement>{
           {.at = 2, .given = "--zones", .run = [&s](double) { tell_zones(s); }},
           {.every = EACH_FRAME, .given = "--prof --hidemobs", .run = [&s](double) { s.fight->mobs.left_out = true; }},
           {.every = EACH_FRAME, .given = "--hideme", .player = true, .run = [&s](double) { if (DrawnBody* me = s.bodies.of(s.player)) me->thing().show(false); }},
           {.at = 12, .given = "--prof", .run = [](double) { Profile::report(); }},
           {.at = 17.5, .every = 15, .given = "--prof", .run = [&s](double) { tell_profile(s); }},
           {.at = 14, .every = EACH_FRAME, .until = 30, .given = "--mobjudder", .run = [&s, others](double dt) { others->watch(s, dt); }},
           {.at = 30, .given = "--mobjudder", .run = [others](double) { others->tell(); }},
       })
    table.add(std::move(m));
}
