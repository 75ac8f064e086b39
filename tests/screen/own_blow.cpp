// Over any line the own blow begins with the click and strikes when the server's is seen to strike; a refused one ends by itself.
#include <gtest/gtest.h>
#include <deque>
#include "game/fight/melee/melee.h"
#include "game/people/player/screen/prediction.h"
#include "game/people/player/screen/seen.h"
#include "game/fight/skills/skills.h"
#include "support/meadow.h"

namespace {
/// A character on a server, and how his own screen shows him over a line.
struct Duel : Meadow {
  const double lag;                      // there and back, seconds
  Player& there;
  Player here{main, Role::LOCAL, 77};
  Prediction prediction;
  std::deque<std::pair<double, Wish>> wishes;
  std::deque<std::pair<double, PlayerRecord>> reports;

  Duel(double lag, const char* klass) : lag(lag), there(fighter(klass)) {
    here.set_class(klass);
    here.bag = there.bag;
    here.put(there.position());
    tick({});
  }
  Reported& shown() { return here.pockets.of<Reported>(); }
  void tick(const Wish& wish) {
    const double now = main.clock;
    wishes.push_back({now + lag / 2, wish});
    for (; !wishes.empty() && wishes.front().first <= now; wishes.pop_front()) {
      const Wish& w = wishes.front().second;
      there.in.clicks += w.attack && !there.in.attack;
      there.in.attack = w.attack;
      there.in.direction = w.direction;
    }
    step();
    if (main.tick % 2 == 0)
      reports.push_back({now + lag / 2, {
          .own = true,
          .position = there.position(),
          .facing = there.motion.facing,
          .anim = there.current,
          .rate = there.anim_rate,
          .seq = there.anim_seq,
          .hp = there.hp,
          .max_hp = there.max_hp,
          .level = 1,
          .state = u8(there.melee->attacking ? PlayerRecord::ATTACKING : 0),
          .name = "Ana",
          .race = "om",
          .klass = there.klass,
      }});
    for (; !reports.empty() && reports.front().first <= now; reports.pop_front()) apply_state(here, reports.front().second, now);
    prediction.step(here, wish, now, lag + 0.035, STEP);
  }
};
}  // namespace

TEST(OwnBlow, BeginsWithTheClickAndStrikesWithTheServers) {
  for (const double lag : {0.0, 0.06, 0.12, 0.25})
    for (const bool shoots : {false, true}) {
      SCOPED_TRACE(phrase("%.2f %s", lag, shoots ? "bow" : "sword"));
      Duel duel(lag, shoots ? "vanator" : "razboinic");
      Monster& foe = duel.monster("orc", {0, 0, shoots ? 8.f : 2.f});
      foe.max_hp = foe.hp = 1'000'000;
      foe.conditions.put(Condition::ROOTED, 1000);
      foe.dmg_k = 0;
      for (int i = 0; i < 60; ++i) duel.tick({});
      const double clicked = duel.main.clock;
      const std::string before = duel.shown().anim;
      double clip = -1, struck = -1, rate = 0;  // where the clip is that he shows; where it was when the server's strike was seen
      i64 number = 0, begun = 0;
      std::optional<double> strikes;            // as it is seen here
      for (int i = 0; i < 60 && struck < 0; ++i) {
        const double now = duel.main.clock, since = now - clicked;
        duel.tick({.attack = since < 0.1 || (since > 0.16 && since < 0.22), .foe = foe.position()});  // hasty: a second click changes nothing
        const Reported& r = duel.shown();
        if (i == 0) EXPECT_NE(r.anim, before) << "he answers at once";
        if (r.seq != number && r.anim != before && r.anim != "idle" && r.anim != "guard") ++begun, clip = 0, number = r.seq;
        clip += r.rate * duel.STEP;
        const bool done = shoots ? duel.there.skills->shots.gone : foe.hp < foe.max_hp;
        if (done && !strikes) strikes = now + lag / 2;
        if (strikes && struck < 0 && now >= *strikes) struck = clip, rate = r.rate;
      }
      EXPECT_EQ(begun, 1) << "the server's word goes on with it";
      const ShotRow& bow = find_class("vanator")->shot;
      EXPECT_NEAR(struck, shoots ? bow.release * bow.rate : 0.43, 0.08 * rate);
    }
}

TEST(OwnBlow, EndsWhenTheServerRefusesIt) {
  Duel duel(0.12, "razboinic");
  for (int i = 0; i < 60; ++i) duel.tick({});
  duel.there.conditions.put(Condition::STUNNED, 0.4);  // nobody knows it here yet
  duel.tick({.attack = true});
  EXPECT_EQ(duel.shown().anim, "slash");
  for (int i = 0; i < 24; ++i) duel.tick({});
  EXPECT_EQ(duel.shown().anim, "hit");
  for (int i = 0; i < 60; ++i) duel.tick({});
  const vec3 from = duel.here.position();
  for (int i = 0; i < 30; ++i) duel.tick({.direction = {0, 1}});
  EXPECT_GT(duel.here.position().z - from.z, 2) << "he goes on by himself";
}

TEST(OwnBlow, StopsARunnerWhereTheServerStopsHim) {
  for (const double lag : {0.0, 0.25}) {
    Duel duel(lag, "razboinic");
    for (int i = 0; i < 60; ++i) duel.tick({});
    for (int i = 0; i < 90; ++i) duel.tick({.direction = {0, 1}});
    const vec3 clicked = duel.here.position();
    double back = 0, was = clicked.z;
    for (int i = 0; i < 50; ++i) {
      duel.tick({.direction = {0, 1}, .attack = i < 6});
      back = std::max(back, was - duel.here.position().z);
      was = duel.here.position().z;
    }
    EXPECT_LT(back, 0.03) << "he isn't torn back";
    EXPECT_NEAR(duel.here.position().z, clicked.z, 0.5);
  }
}
