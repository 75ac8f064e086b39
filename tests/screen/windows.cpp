// Windows as a player handles them: by key, by finger, and dragging things between them.
#include "game/ui/windows/screen/windows.h"
#include <gtest/gtest.h>
#include "game/people/player/player.h"
#include "game/ui/diorama/screen/diorama.h"
#include "game/ui/windows/screen/service.h"
#include "support/home.h"

TEST(Windows, OpenByKeyStandInOrderAndPassThingsOn) {
  Person p(800, 600);
  const Keys keys(*p.window, p.settings);
  Windows windows(*p.ui, keys);
  std::string heard;
  const auto cell = [&](Room& room, i64 place) {  // one thing in each window, which takes what is dropped on it
    const Rect r = room.top(60);
    const Touch t = p.ui->area(r, "thing", HOLDS);
    const bool moves = windows.carry(t, {"bag", place}, [](const Rect&) {});
    if (t.clicked && !moves) heard += phrase(" worn %d", place);
    if (const auto* thing = windows.dropped(r)) heard += phrase(" %d to %d", thing->place, place);
  };
  windows.add({
      .name = "bag",
      .action = "bag",
      .title = "Inventar",
      .size = {380, 300},
      .stands = LEFT,
      .draw = [&](Room& r) { cell(r, 1); },
      .shut = [&] { heard += " shut"; },
  });
  windows.add({
      .name = "market",
      .action = "market",
      .title = "Piața",
      .size = {380, 300},
      .stands = RIGHT,
      .draw = [&](Room& r) { cell(r, 2); },
      .opened = [&] { heard += " opened"; },
  });
  windows.add({.name = "map", .size = {2000, 1000}, .draw = [](Room&) {}});
  p.ui->layers.add(UI::WINDOWS, [&] { windows.draw(); });
  const auto told = [&] { return std::exchange(heard, {}); };
  const auto press = [&](Key key) {
    p.world.clear();
    p.key(key);
    for (const Event& e : p.world) windows.press(e);
    p.frame(2);
  };

  press(keys.code("bag"));
  press(keys.code("market"));
  ASSERT_TRUE(windows.is_open("bag") && windows.is_open("market"));
  const vec2 from = windows.place("bag")->middle() - vec2(0, 60), to = windows.place("market")->middle() - vec2(0, 60);
  p.press(from);
  EXPECT_EQ(told(), " opened worn 1");
  const auto drag = [&](vec2 end) {
    p.move(from);
    p.button(from, true);
    p.frame(2);
    p.move(end);
    p.frame(2);
    p.button(end, false);
    p.frame(3);
  };
  drag(to);
  EXPECT_EQ(told(), " 1 to 2");
  p.move(from);
  p.button(from, true);
  p.window->put({.kind = Event::MOVE, .at = to, .by = to - from});
  p.button(to, false);
  p.frame(3);
  EXPECT_EQ(told(), " 1 to 2") << "also within one frame of a slow machine";
  drag(from + vec2(20, 0));
  EXPECT_EQ(told(), " 1 to 1") << "brought back, it isn't worn";
  drag({400, 590});
  EXPECT_EQ(told(), "") << "nobody was there";

  windows.open("map");
  const Rect map = *windows.place("map");
  EXPECT_TRUE(map.x >= 0 && map.y >= 0 && map.right() <= 800 && map.bottom() <= 600) << "it grows smaller rather than stand outside";
  p.frame(2);
  drag(to);
  EXPECT_EQ(told(), "") << "the map lies over both";
  press(KEY_ESCAPE);
  EXPECT_FALSE(windows.is_open("bag") || windows.is_open("market") || windows.is_open("map"));
  EXPECT_EQ(told(), " shut");
  press(KEY_ESCAPE);
  EXPECT_EQ(p.world.size(), 2u) << "now it is the game's";
}

TEST(Windows, AreReadableOnAPhoneAndScroll) {
  Person p(390, 500, {"--lang=ro", "--touch"});
  const Keys keys(*p.window, p.settings);
  Windows windows(*p.ui, keys);
  bool pressed = false, carried = false;
  Windows::Pane& pane = windows.add({.name = "book", .title = "Cartea", .size = {560, 300}, .draw = {}});
  pane.draw = [&](Room& room) {
    const double from = room.y;
    const Touch thing = p.ui->area(room.top(60), "thing", SIDEWAYS);
    carried |= windows.carry(thing, {"bag", 1}, [](const Rect&) {});
    for (int i = 0; i < 20; ++i) p.ui->text({room.x, room.top(32).y + 20}, "rând", UI::NORMAL);
    pressed |= p.ui->button(room.top(40), "Gata");
    pane.size = {windows.width(560), room.y - from + 68};
  };
  p.ui->layers.add(UI::WINDOWS, [&] { windows.draw(); });
  windows.open("book");
  p.frame(4);
  const Rect at = *windows.place("book");
  EXPECT_TRUE(at.x >= 0 && at.y >= 0 && at.right() <= 390 && at.bottom() <= 500);
  ASSERT_FALSE(p.ui->find("Gata")) << "it stands further down";
  const vec2 thing = p.ui->find("thing")->middle();
  p.drag(thing, thing + vec2(60, 10));
  EXPECT_TRUE(std::exchange(carried, false)) << "a thing goes with a finger that doesn't scroll";
  p.drag(thing, thing - vec2(10, 60));
  EXPECT_FALSE(carried);
  for (int i = 0; i < 3; ++i) p.drag(at.middle() + vec2(0, 150), at.middle() - vec2(0, 150));
  p.frame(60);
  ASSERT_TRUE(p.ui->find("Gata"));
  EXPECT_GT(p.ui->find("Gata")->h, 37) << "nothing grew small";
  const vec2 tap = p.ui->find("Gata")->middle();
  p.finger(tap, true);
  p.finger(tap, false);
  p.frame(2);
  EXPECT_TRUE(pressed);
}

TEST(Windows, HavePagesOfSeveralFeatures) {
  Person p(390, 700, {"--lang=ro", "--touch"});
  const Keys keys(*p.window, p.settings);
  Windows windows(*p.ui, keys);
  bool replays = false;
  const auto shows = [&](const char* words) { return [&, words](Room& r) { p.ui->button(r.bottom(44), words); }; };
  windows.page("herd", 20, {.words = "Tabăra", .draw = shows("Salvează")});  // made before the window, as it may be
  windows.add({.name = "herd", .title = "Hotarnicul", .size = {760, 590}, .fills = true});
  windows.page("herd", 10, {.words = "Ocolul", .draw = shows("Eliberează")});
  windows.page("herd", 0, {.draw = shows("Sari la final"), .whole = [&] { return replays; }});
  p.ui->layers.add(UI::WINDOWS, [&] { windows.draw(); });
  windows.open("herd");
  p.frame(4);
  const auto button = p.ui->find("Eliberează");
  ASSERT_TRUE(button) << "the first page, whoever joined first";
  EXPECT_GT(button->bottom(), 660) << "it fills a phone, and its foot is in sight";
  p.press("Tabăra");
  p.frame(2);
  EXPECT_TRUE(p.ui->find("Salvează") && !p.ui->find("Eliberează"));
  replays = true;
  p.frame(2);
  EXPECT_TRUE(p.ui->find("Sari la final") && !p.ui->find("Ocolul") && !p.ui->find("Salvează"));
  replays = false;
  p.frame(2);
  EXPECT_TRUE(p.ui->find("Salvează"));
}

TEST(Windows, OfSomebodyShutWhenOneWalksAway) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  Windows& windows = *p.screen->windows;
  serve(*p.screen, windows.add({.name = "runes", .title = "Gravorul", .draw = [](Room&) {}}), {"smith"});
  const auto stand = [&](float x, float z) {
    Player& there = *p.server.players.begin();
    there.put(p.server.world.ground.on_ground({x, 0, z}));
    p.until([&] { return distance(p.screen->player->position(), there.position()) < 0.3f; });
    p.frame(3);
  };
  stand(-11, 7.8f);  // before Toma's anvil
  p.key(p.screen->keys.code("talk"));
  EXPECT_TRUE(windows.is_open("runes"));
  stand(-9.5f, 4.6f);
  EXPECT_TRUE(windows.is_open("runes")) << "a step back is no leaving";
  stand(-30, 30);
  EXPECT_FALSE(windows.is_open("runes"));
}

TEST(Dioramas, KnowWhereTheyArePressedAndTurnUnderTheSecondButton) {
  Person p(800, 600);
  draw::Art art(p.files);
  Diorama camp(art);
  p.ui->layers.add(0, [&] { camp.show(*p.ui, {100, 50, 600, 400}); });
  p.frame(2);
  const auto there_and_back = [&] {
    for (const vec3 at : {vec3(0), {5, 0, -3}, {-4, 0, 6}}) {
      const auto seen = camp.seen(at);
      ASSERT_TRUE(seen);
      EXPECT_LT(distance(*camp.ground(*seen), at), 0.01);
    }
  };
  there_and_back();
  const double before = camp.turn, far = camp.far;
  const vec2 middle(400, 250);
  p.move(middle);
  p.button(middle, true, RIGHT_BUTTON);
  p.window->put({.kind = Event::MOVE, .at = middle + vec2(100, 0), .by = {100, 0}});
  p.button(middle + vec2(100, 0), false, RIGHT_BUTTON);
  p.window->put({.kind = Event::WHEEL, .at = middle, .by = {0, 1}});
  p.frame(2);
  EXPECT_NE(camp.turn, before);
  EXPECT_LT(camp.far, far);
  there_and_back();
  EXPECT_FALSE(camp.ground({20, 20})) << "beside it lies nothing";
}
