// Effects of fights: whoever bears one may leave at any moment of it, and nothing of it stays behind.
#include <gtest/gtest.h>
#include "engine/base/clock.h"
#include "game/fight/screen/fight_view.h"
#include "game/people/player/screen/body.h"
#include "game/people/player/screen/seen.h"
#include "support/every_effect.h"
#include "support/home.h"

namespace {
constexpr Peer HIM = 77;

Player& arrive(Screen& s, vec3 at) {
  Player& he = s.main.players.join(std::make_unique<Player>(s.main, Role::PUPPET, HIM));
  he.put(at);
  s.bodies.add(std::make_unique<PlayerBody>(he, s.scene, Placing::EACH_FRAME));
  Reported& r = he.pockets.of<Reported>();
  r.last.position = at, r.last.anim = "sk_flurry", r.arrived = seconds_now() + 1000;
  r.equip["weapon"] = "w_iron";
  return he;
}

void all_effects(const Effects& e, vec3 at) {
  for (const auto tell : EVERY_EFFECT) tell({e, HIM, at, at + vec3(3, 0, 2)});
}
}  // namespace

TEST(Effects, EndWithTheirBearerAtEveryMoment) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  Screen& s = *p.screen;
  Vfx& fx = s.fight->vfx;
  ASSERT_TRUE(p.until([&] { return s.scene.art.soon("assets/wolf.glb") && s.bodies.of(s.player)->figure(); }));
  const vec3 at = p.server.world.ground.on_ground(s.drawn_at + vec3(2, 0, 2));

  s.fight->mobs.clear();  // and the server tells nothing more: beasts in the water would go on making rings
  const auto frame = [&](int count, double length = 1 / 60.0) { while (count-- > 0) s.frame(length, 0); };
  const auto wait = [&](double seconds) { frame(int(10 * seconds), 0.1); };  // when nobody is looking closely
  const auto seen = [&](Player& he) { draw::Figure* f = s.bodies.of(&he)->figure(); return f && f->thing.shown(); };
  const auto dressed = [&](Player& he) {
    for (int i = 0; i < 2000 && !seen(he); ++i) {
      frame(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return seen(he);
  };
  wait(3.5);
  EXPECT_EQ(fx.tasks.size(), 0);

  i64 things = 0;  // once everything was there, later rounds take nothing more
  for (const int moment : {0, 1, 2, 3, 5, 8, 12, 17, 23, 30, 38, 47, 60, 80, 110}) {
    Player& he = arrive(s, at);
    ASSERT_TRUE(dressed(he));
    all_effects(s.fight->effects, at);
    frame(moment);
    s.main.players.let_go(he);
    frame(5);
    wait(4);
    EXPECT_EQ(fx.tasks.size(), 0) << "he left at frame " << moment;
    if (moment == 60) things = s.scene.things();
  }
  EXPECT_LE(s.scene.things(), things + 5);  // a burst more or less waits to serve again

  Player& he = arrive(s, at);  // who stays is seen again, whatever befalls him meanwhile
  Reported& r = he.pockets.of<Reported>();
  ASSERT_TRUE(dressed(he));
  const struct { const char* what; std::function<void()> befalls; } turns[] = {
      {"nothing", [] {}},
      {"dressed anew", [&] { r.equip = {{"weapon", "w_knight"}, {"armour", "a_chain"}}; }},
      {"mounted", [&] { r.last.mount = 1; }},
      {"dead", [&] { r.last.mount = 0, r.last.state = PlayerRecord::DEAD, r.last.anim = "death"; }},
  };
  for (const auto& [what, befalls] : turns) {
    r.last.anim = "sk_flurry";
    all_effects(s.fight->effects, at);
    frame(10);
    EXPECT_FALSE(seen(he)) << "his feathers fly";
    befalls();
    r.arrived += 1;  // another report
    frame(20);
    if (!(r.last.state & PlayerRecord::DEAD)) r.last.anim = "idle";
    s.fight->effects.play(LightGathered{HIM, 0});  // it would circle him until he spends it
    wait(7);
    EXPECT_TRUE(seen(he)) << what;
    EXPECT_EQ(fx.tasks.size(), 0) << what;
  }
}
