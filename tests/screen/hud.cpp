// What lies over the world, as a player handles it: sizes and keys that he chooses, and fingers in place of keys.
#include "game/ui/hud/screen/hud.h"
#include <gtest/gtest.h>
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

TEST(Hud, KeepsWhatThePlayerChose) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  p.key(KEY_ESCAPE);
  ASSERT_TRUE(p.sees("slider"));
  p.press("slider");  // the last one: how fast the camera turns
  const double speed = p.screen->rig.sens;
  EXPECT_NEAR(speed, 1.4, 0.1);

  ASSERT_TRUE(p.press("Taste"));
  ASSERT_TRUE(p.press("key"));  // the last one that is shown
  const auto before = [&] {
    std::vector<Key> all;
    for (const Keys::Action& a : Keys::ACTIONS) all.push_back(p.screen->keys.code(a.key));
    return all;
  };
  const std::vector<Key> old = before();
  p.key(KEY_ESCAPE);
  EXPECT_TRUE(p.screen->windows->is_open("settings")) << "it only ends the wait for a key";
  EXPECT_EQ(before(), old);
  p.key(p.screen->keys.code("bag"));
  EXPECT_FALSE(p.screen->windows->is_open("bag")) << "behind the settings nothing happens";
  p.press("key");
  p.key(KEY_HOME);
  const std::vector<Key> now = before();
  EXPECT_EQ(std::count(now.begin(), now.end(), KEY_HOME), 1);
  p.screen->hud->set_size(1.3);
  p.screen->settings.set("screen", "hud", 1.3);
  p.key(KEY_ESCAPE);
  EXPECT_FALSE(p.screen->windows->is_open("settings"));
  p.screen->settings.save();

  p.start({"--login=Ana:parola1"});
  ASSERT_TRUE(p.in_world());
  EXPECT_EQ(before(), now);
  EXPECT_EQ(p.screen->hud->size(), 1.3);
  EXPECT_EQ(p.screen->rig.sens, speed);
}

TEST(Hud, AClickOnTheBarDrinksAPotionAndStrikesNobody) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  p.frame(30);
  Player& he = *p.server.players.begin();
  he.hp = 100;
  const i64 before = he.bag.pots["hp"], clicks = p.screen->clicks;
  ASSERT_TRUE(p.press("pot1"));
  EXPECT_TRUE(p.until([&] { return he.bag.pots["hp"] == before - 1; }, 2));
  EXPECT_EQ(p.screen->clicks, clicks);
}

TEST(Touch, LetsGoOfEverythingThatIsHidden) {
  Home p({"--login=Ana:parola1", "--register", "--touch"}, 1200, 560);
  ASSERT_TRUE(p.in_world());
  p.frame(5);
  const Keys& keys = p.screen->keys;
  const auto put = [&](u8 finger, vec2 at, bool down, bool moves = false) {
    p.window->put({.kind = Event::FINGER, .down = down, .repeat = moves, .finger = finger, .at = at});
    p.frame(2);
  };
  const vec2 attack = p.window->size() - 150.f, stick(200, 400);
  const auto walks_and_strikes = [&] {
    put(0, stick, true);
    put(0, stick + vec2(0, -80), true, true);
    p.frame(40);
    put(1, attack, true);
    return keys.down("attack") && keys.stick.y < -0.5;
  };
  const auto rests = [&] { return !keys.down("attack") && keys.stick == vec2(0); };

  const dvec3 from = p.screen->player->motion.body.position;
  ASSERT_TRUE(walks_and_strikes());
  EXPECT_GT(length(p.screen->player->motion.body.position - from), 0.5);
  p.window->put({.kind = Event::FOCUS, .down = false});
  p.frame(3);
  EXPECT_TRUE(rests()) << "the game isn't looked at any more";
  put(0, stick, false);
  put(1, attack, false);

  ASSERT_TRUE(walks_and_strikes());
  p.screen->windows->open("settings");
  p.frame(3);
  EXPECT_TRUE(rests()) << "the controls are hidden";
  p.screen->windows->shut("settings");
  put(0, stick, false);
  put(1, attack, false);

  put(1, attack, true);
  put(1, attack, false);
  EXPECT_TRUE(keys.down("attack")) << "a short tap still is a press";
  p.frame(12);
  EXPECT_TRUE(rests());

  put(1, attack, true);
  put(1, attack, false);
  put(1, attack, true);
  p.frame(20);
  EXPECT_TRUE(keys.down("attack")) << "the first tap's end doesn't end the second press";
  put(1, attack, false);
  p.frame(12);

  put(0, stick, true);
  put(0, stick + vec2(0, -80), true, true);
  p.screen->windows->open("skills");
  p.frame(4);
  const vec2 close = p.ui->find("close")->middle();
  put(1, close, true);
  put(1, close, false);
  EXPECT_FALSE(p.screen->windows->is_open("skills")) << "the other hand works the windows";
  EXPECT_LT(keys.stick.y, -0.5) << "and he walks on";
  put(0, stick, false);

  const double yaw = p.screen->rig.yaw;
  const vec2 world(600, 200);
  put(0, world, true);
  put(0, world + vec2(60, 0), true, true);
  put(0, world + vec2(60, 0), false);
  EXPECT_LT(p.screen->rig.yaw, yaw) << "a finger on the world turns the camera";

  const vec2 middle(560, 300), apart(90, 0);  // the left one comes down where one steers, too
  const double far = p.screen->rig.dist;
  for (const u8 finger : {0, 1}) put(finger, middle + apart * (finger ? 0.5f : -1.f), true);
  for (const u8 finger : {0, 1}) put(finger, middle + apart * (finger ? 2.f : -3.f), true, true);
  EXPECT_LT(p.screen->rig.dist, far) << "two fingers come closer";
  EXPECT_EQ(keys.stick, vec2(0));
  for (const u8 finger : {0, 1}) put(finger, middle, false);
}

TEST(HudPlaces, LieApartInEveryWindow) {
  for (const bool touch : {false, true})
    for (int w = 380; w <= 2000; w += 20)
      for (int h = 380; h <= 1200; h += 20) {
        const vec2 least = HudPlaces::least({w, h}, touch) + vec2(0, !touch ? 100 : w <= h ? 60 : 0);  // in lower ones the last lines may touch
        if (w < least.x || h < least.y) continue;
        for (const double high : {0, 54, 108}) {  // of a banner, and of a chief's life under it
          HudPlaces p({w, h}, touch);
          p.top.h = float(high);
          p.below(p.top.bottom());
          const std::pair<const char*, Rect> all[] = {{"own", p.own}, {"conditions", p.conditions}, {"group", p.group}, {"top", p.top}, {"minimap", p.minimap},
                                                      {"tracker", p.tracker}, {"chat", p.chat}, {"skills", touch ? Rect() : p.skills}};
          for (const auto& a : all)
            for (const auto& b : all) {
              const Rect both = common(a.second, b.second);
              EXPECT_TRUE(&a >= &b || both.w <= 0 || both.h <= 0)
                  << a.first << " lies on " << b.first << " in " << w << "x" << h << (touch ? " with fingers" : "") << ", the top " << high << " high";
            }
        }
      }
}

TEST(Taken, TouchingIsNoOverlap) {
  Taken taken;
  taken.begin({1280, 720});
  taken.add({100, 100, 200, 50});
  EXPECT_TRUE(taken.free({300, 100, 50, 50}));
  EXPECT_FALSE(taken.free({300, 100, 50, 50}, 2));
  EXPECT_FALSE(taken.free({0, 0, 1280, 720}));
  EXPECT_TRUE(taken.free({-500, -500, 100, 100})) << "outside there is nobody";
  taken.begin({1280, 720});
  EXPECT_TRUE(taken.free({100, 100, 200, 50}));
}
