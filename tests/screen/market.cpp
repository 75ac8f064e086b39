// The market's window beside the bag: what a player does there reaches the server's board and comes back.
#include <gtest/gtest.h>
#include "engine/base/plain.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/stats.h"
#include "game/things/market/messages.h"
#include "game/things/screen/things_view.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

TEST(MarketWindow, AThingIsPutUpAndTakenBack) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  Player& she = *home.server.players.begin();
  she.bag.inv[0] = "w_broad+2";
  tell_bag(she);
  ASSERT_TRUE(home.until([&] { return home.screen->player->bag.inv[0] == "w_broad+2"; }));
  Windows& windows = *home.screen->windows;
  windows.open("bag");
  windows.open("market");
  home.frame(5);
  const auto at = [&](const char* window, vec2 p) { return (vec2(windows.place(window)->x, windows.place(window)->y) + p) * home.ui->zoom; };
  const auto put_up = [&] {
    home.move(at("bag", {200, 90}));
    home.frame(1);
    for (const bool down : {true, false}) home.button(at("bag", {200, 90}), down, RIGHT_BUTTON);
    home.frame(2);
  };
  put_up();
  EXPECT_EQ(she.bag.inv[0], "w_broad+2") << "without a price it is neither sold nor dropped";
  home.press(at("market", {90, 68}));
  home.write("9500");
  put_up();
  EXPECT_TRUE(home.until([&] { return she.bag.inv[0].empty(); }));
  home.frame(30);
  windows.open("bag");
  home.frame(2);
  home.press(at("market", {300, 158}));
  home.frame(30);
  EXPECT_TRUE(she.bag.inv[0].empty()) << "the bag lay over the prices";
  home.press(at("market", {300, 116}));  // looks for something else
  home.write("lăuta");
  home.frame(30);
  home.press(at("market", {300, 158}));
  home.frame(30);
  EXPECT_TRUE(she.bag.inv[0].empty());
  home.press(at("market", {300, 116}));
  for (int i = 0; i < 5; ++i) home.key(KEY_BACKSPACE);
  home.write(plain(items::get_item("w_broad").name).substr(0, 4));
  home.frame(30);
  home.press(at("market", {300, 158}));
  EXPECT_TRUE(home.until([&] { return home.screen->player->bag.inv[0] == "w_broad+2"; })) << "her own row takes it back";
}

TEST(MarketWindow, ADoubleClickMeansOneThing) {
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Player& she = *home.server.players.begin();
  auto& inv = she.bag.inv;
  for (const i64 place : {0, 1}) {
    inv[size_t(place)] = "w_broad";
    home.screen->main.calls.send(SERVER, c_market{.what = "put", .n = place, .price = 100});
    ASSERT_TRUE(home.until([&] { return inv[size_t(place)].empty(); }));
    home.server.data.wait();  // she has one trade under way at a time
    home.frame(30);
  }
  Windows& windows = *home.screen->windows;
  windows.open("market");
  ASSERT_TRUE(home.sees("row"));
  home.frame(30);
  const vec2 row = (vec2(windows.place("market")->x, windows.place("market")->y) + vec2(300, 158)) * home.ui->zoom;
  home.move(row);
  for (const u8 clicks : {1, 2}) {
    for (const bool down : {true, false}) home.window->put({.kind = Event::BUTTON, .down = down, .clicks = clicks, .at = row});
    home.frame(30);
  }
  const auto has = [&] { return std::count(inv.begin(), inv.end(), "w_broad"); };
  home.until([&] { return has() > 0; });
  home.frame(30);
  EXPECT_EQ(has(), 1) << "the next one had come under the pointer";
}

TEST(MarketWindow, NoCounterLiesOverItsPrices) {
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Player& she = *home.server.players.begin();
  she.put(home.server.world.ground.on_ground({12, 0, 8}, 0.1));  // by the merchant
  ASSERT_TRUE(home.until([&] { return glm::distance(home.screen->player->position(), she.position()) < 0.5f; }));
  Windows& windows = *home.screen->windows;
  const BagWindow& bag = home.screen->things->bag;
  home.screen->interaction.use();
  home.frame(3);
  ASSERT_EQ(bag.serving(), "shop");
  windows.shut("bag");
  windows.open("market");
  home.frame(5);
  const Rect market = *windows.place("market");
  home.press((vec2(market.x, market.y) + vec2(90, 68)) * home.ui->zoom);
  home.write("75");
  home.frame(5);
  ASSERT_TRUE(windows.is_open("bag"));
  EXPECT_LE(windows.place("market")->right(), windows.place("bag")->x);
  home.screen->interaction.use();
  home.frame(3);
  EXPECT_EQ(bag.serving(), "shop") << "he is asked for his wares";
}
