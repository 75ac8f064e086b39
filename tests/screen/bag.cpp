// The bag's window: what each click asks of the server, at any size, and what it keeps from being lost.
#include <gtest/gtest.h>
#include "game/fight/elements/elements.h"
#include "game/people/mutations/mutations.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/counters/merchant.h"
#include "game/things/items/locks.h"
#include "game/things/screen/things_view.h"
#include "support/home.h"

namespace {
/// Stands between a screen and its server, and notes what the screen asks.
struct Ears : Peers {
  Calls calls{TO_SERVER};
  std::string heard;
  Ears() {
    calls.on<c_item>([this](Peer, const c_item& m) { heard += phrase("%s %d;", m.what, m.n); });
    calls.on<c_inv_move>([this](Peer, const c_inv_move& m) { heard += phrase("move %d %d %s %s;", m.source, m.target, m.expected_source, m.expected_target); });
    calls.on<c_bulk>([this](Peer, const c_bulk& m) {
      heard += m.what;
      for (size_t i = 0; i < m.places.size(); ++i) heard += phrase(" %d=%s", m.places[i], m.ids[i]);
      heard += ";";
    });
  }
  bool next(Event&) override { return false; }
  void send(Peer to, Mode, const Bytes& data) override { calls.take(to, data); }
  void flush() override {}
  void drop(Peer, bool) override {}
  About about(Peer) const override { return {}; }
  Peer me() const override { return 1; }
};

struct Shopper : Home {
  Ears ears;
  Player& there;

  explicit Shopper(int width, int height) : Home({"--login=Ana:parola1", "--register"}, width, height), there(come()) {}
  Player& come() {
    if (!in_world()) throw std::runtime_error("not in the world");
    return *server.players.begin();
  }
  /// What he has from now on; then only the ears hear him.
  void own(std::map<i64, std::string> things) {
    there.level = 30;
    for (auto& [place, id] : things) bag::put(there, place, id);
    tell_bag(there);
    EXPECT_TRUE(until([&] { return bag::at(*screen->player, things.rbegin()->first) == things.rbegin()->second && screen->player->level == 30; }));
    frame(5);
    screen->main.calls.through(&ears);
  }
  void stand(vec3 at) {
    there.motion.body.position = server.world.ground.on_ground(at);
    EXPECT_TRUE(until([&] { return glm::distance(screen->player->position(), there.position()) < 0.5f; }));
  }
  BagWindow& bag_window() { return screen->things->bag; }
  /// A point of the bag's own frame, in pixels of the window.
  vec2 pixel(vec2 at) {
    const Rect r = *screen->windows->place("bag");
    const auto counter = bag_window().counters.find(bag_window().serving());
    const double side = counter == bag_window().counters.end() ? 0 : counter->second.side;
    const double scale = r.w / (568 + side);
    return vec2(r.x + (at.x + side) * scale, r.y + at.y * scale) * ui->zoom;
  }
  std::string told() {
    screen->main.calls.flush();
    return std::exchange(ears.heard, {});
  }
  std::string click(vec2 at, Button which = LEFT_BUTTON) {
    const vec2 p = pixel(at);
    move(p);
    frame(1);
    button(p, true, which);
    button(p, false, which);
    frame(2);
    return told();
  }
  std::string drag(vec2 from, vec2 to, int wait = 2) {
    move(pixel(from));
    frame(1);
    button(pixel(from), true);
    frame(1);
    move(pixel(to));
    frame(wait);
    return {};
  }
  std::string let_go(vec2 at) {
    move(pixel(at));
    frame(1);
    button(pixel(at), false);
    frame(3);
    return told();
  }
};

vec2 cell(int place) { return {200.f + 65 * float(place % 6), 90.f + 65 * float(place / 6)}; }
vec2 worn(int slot) { return {45.f + 66 * float(slot % 2), 90.f + 84 * float(slot / 2)}; }
const vec2 EYE = {45 + 66 + 18, 65}, LOCK_0{179, 66}, PAGE_2{231, 335}, MOVE{410, 335}, CLEAR_OUT{352, 26}, GO{150, 430}, COUNTER{-160, 400};
}  // namespace

TEST(Bag, EachClickAsksForWhatLiesUnderIt) {
  for (const auto& [width, height] : {std::pair(1280, 720), std::pair(380, 600)}) {
    Shopper p(width, height);
    p.own({{0, "w_great+9"}, {1, "h_horn"}, {2, "h_leather"}, {7, "s_wood"}, {30, "w_broad"}, {bag::WORN, "w_iron"}, {bag::WORN + 1, "s_iron"}});
    p.screen->windows->open("bag");
    p.frame(3);
    const double scale = p.screen->windows->place("bag")->w / 568;
    EXPECT_EQ(scale < 0.7, width < 500) << scale;
    const auto again = [&] { p.bag_window().told(); };  // as if the server had said no

    EXPECT_EQ(p.click(cell(1)), "equip 1;");
    EXPECT_EQ(p.bag_window().at(bag::WORN + 2), "h_horn") << "seen at once";
    again();
    EXPECT_EQ(p.bag_window().at(1), "h_horn") << "and back";
    EXPECT_EQ(p.click(cell(1)), "") << "a double click doesn't take it off again";
    EXPECT_EQ(p.click(LOCK_0), "lock 0;") << "on the padlock";
    EXPECT_EQ(p.click(worn(1)), "unequip 1;");
    again();
    EXPECT_EQ(p.click(EYE), "hide 1;");
    EXPECT_EQ(p.click(worn(4)), "unequip 4;") << "an empty place, too";

    EXPECT_EQ(p.click(cell(2), RIGHT_BUTTON), "drop 2;");
    again();
    EXPECT_EQ(p.click(cell(1), RIGHT_BUTTON), "") << "it is dear";
    EXPECT_EQ(p.click(cell(1), RIGHT_BUTTON), "drop 1;");
    again();

    p.click(MOVE);
    EXPECT_EQ(p.click(cell(3)), "") << "nothing there to move";
    EXPECT_EQ(p.click(cell(7)), "");
    EXPECT_EQ(p.click(worn(1)), "") << "only places of the bag";
    p.click(PAGE_2);
    EXPECT_EQ(p.click(cell(6)), "move 7 30 s_wood w_broad;");
    again();
    p.click(MOVE);
    EXPECT_EQ(p.click(cell(6)), "equip 30;");
  }
}

TEST(Bag, ALongPressLocksButNoShortOneWhileTheGameStutters) {
  Shopper p(1280, 720);
  p.own({{0, "w_great"}, {1, "h_leather"}});
  p.screen->windows->open("bag");
  p.frame(3);
  const auto press = [&](int place, int frames, double last) {
    p.move(p.pixel(cell(place)));
    p.frame(1);
    p.button(p.pixel(cell(place)), true);
    p.frame(frames);
    p.button(p.pixel(cell(place)), false);
    p.screen->deliver();
    p.screen->frame(last, 0);
    p.frame(2);
    return p.told();
  };
  EXPECT_EQ(press(1, 2, 0.8), "equip 1;");
  EXPECT_EQ(press(0, 40, 0.02), "lock 0;");
}

TEST(Bag, AFingerThatRestsReadsTheCardAndChoosesThere) {
  Shopper p(1280, 720);
  p.own({{0, "w_great"}, {1, "h_leather"}});
  p.screen->windows->open("bag");
  p.frame(3);
  const auto rest_on = [&](int place) {
    p.finger(p.pixel(cell(place)), true);
    p.frame(40);
    p.finger(p.pixel(cell(place)), false);
    p.frame(20);
    return p.told();
  };
  EXPECT_EQ(rest_on(1), "") << "he only looked";
  EXPECT_TRUE(p.press("let go"));
  EXPECT_EQ(p.told(), "drop 1;");
  p.frame(2);
  EXPECT_FALSE(p.ui->find("lock")) << "the card went with it";
  rest_on(0);
  EXPECT_TRUE(p.press("let go"));
  EXPECT_EQ(p.told(), "") << "it is dear";
  EXPECT_TRUE(p.press("lock"));
  EXPECT_EQ(p.told(), "lock 0;");
}

TEST(Bag, ThingsAreDraggedAcrossPagesAndClearedOut) {
  Shopper p(1280, 720);
  p.own({{0, "w_great"}, {1, "h_leather"}, {2, "w_dagger"}, {3, "w_dagger+4"}, {25, "s_wood"}, {40, "b_leather"}});
  p.screen->windows->open("bag");
  p.frame(3);
  p.drag(cell(0), PAGE_2, 40);
  EXPECT_EQ(p.let_go(cell(1)), "move 0 25 w_great s_wood;");
  p.bag_window().told();
  p.drag(cell(1), {-300, 100});
  EXPECT_EQ(p.let_go({-300, 100}), "") << "into the world";
  p.drag(cell(1), worn(0));
  EXPECT_EQ(p.let_go(worn(0)), "equip 25;") << "the shield finds its own place";
  p.drag(worn(1), cell(3));
  EXPECT_EQ(p.let_go(cell(3)), "unequip 1;");
  p.bag_window().told();

  p.click(CLEAR_OUT);
  p.click(cell(1));  // page 2: the shield stays
  EXPECT_EQ(p.click(GO), "") << "asks once more";
  EXPECT_EQ(p.click(GO), "destroy 1=h_leather 2=w_dagger 40=b_leather;");
}

TEST(Bag, WhoClicksAgainInATunnelAsksForNothingMore) {
  Shopper p(1280, 720);
  for (const auto& family : mutations::FAMILIES) p.there.bag.mats[family.gene] = 99;
  p.own({{0, "w_iron"}});
  for (const auto& [at, does, asked] : {std::tuple(vec3(12, 0, 8), "", "buy 100;"), {vec3(-9, 0, -5), "Grefează", "mutate 3;"}}) {
    p.stand(at);
    p.screen->interaction.use();
    p.frame(70);
    const auto click = [&, does = std::string_view(does)] { return does.empty() ? p.click({-290, 100}) : (p.press(does), p.told()); };
    p.peers->room_each = 1'000'000;
    EXPECT_EQ(click(), asked);
    p.frame(90);
    EXPECT_EQ(click(), "");
    p.peers->room_each = 1;
    p.frame(10);
    EXPECT_EQ(click(), asked) << "he is heard again";
    p.screen->windows->shut_all();
  }
}

TEST(Bag, TheMerchantAsksBeforeHeBuysWhatIsDear) {
  Shopper p(1280, 720);
  p.stand({12, 0, 8});
  p.own({{0, "w_great+7"}, {1, "h_leather"}, {2, "w_broad+9"}, {3, "s_wood"}});
  p.screen->interaction.use();
  p.frame(3);
  ASSERT_EQ(p.bag_window().serving(), "shop");
  SaleCard& card = p.screen->things->merchant.card;

  EXPECT_EQ(p.click({-290, 100}), "buy 100;") << "a potion";
  for (const char* asked : {"", "buy_mount 0;"}) {
    EXPECT_TRUE(p.press("mwolf_w"));
    EXPECT_EQ(p.told(), asked) << "it is dear";
  }
  for (const auto& [ware, asked] : {std::pair("w_broad", "buy 0;"), {"mwolf_w", ""}}) {
    const vec2 at = p.ui->find(ware)->middle();
    for (const u8 clicks : {1, 2}) for (const bool down : {true, false}) p.window->put({.kind = Event::BUTTON, .down = down, .clicks = clicks, .at = at});
    p.frame(3);
    EXPECT_EQ(p.told(), asked) << "a double click buys one sword, and hasn't read what a mount costs";
  }
  EXPECT_EQ(p.click(cell(2), RIGHT_BUTTON), "") << "locked";
  EXPECT_FALSE(card.is_open());
  EXPECT_EQ(p.click(cell(1), RIGHT_BUTTON), "");
  p.key(KEY_ESCAPE);
  EXPECT_FALSE(card.is_open());
  EXPECT_TRUE(p.screen->windows->is_open("bag")) << "only the card";
  p.click(cell(1), RIGHT_BUTTON);
  for (const Key key : {KEY_TAB, KEY_TAB, KEY_ENTER}) p.key(key);
  EXPECT_FALSE(card.is_open());
  EXPECT_EQ(p.told(), "") << "the keyboard was on the button that keeps it";
  card.set_asking(false);
  EXPECT_EQ(p.click(cell(1), RIGHT_BUTTON), "sell 1;");
  p.drag(cell(0), COUNTER);
  EXPECT_EQ(p.let_go(COUNTER), "");
  ASSERT_TRUE(card.is_open()) << "the sword is dear";
  p.press("Vinde");
  EXPECT_EQ(p.told(), "sell 0;");

  p.bag_window().told();
  p.click(CLEAR_OUT);
  EXPECT_EQ(p.click(GO), "") << "to be sold";
  p.drag(cell(0), COUNTER);
  p.let_go(COUNTER);
  p.stand({40, 0, 40});  // he drifts away
  EXPECT_TRUE(p.until([&] { return !card.is_open(); }));
  EXPECT_EQ(p.told(), "") << "and keeps his sword";
  EXPECT_EQ(p.click(GO), "") << "and what he wanted to sell isn't thrown away";
  EXPECT_EQ(p.click(GO), "destroy 1=h_leather 3=s_wood;");
}

TEST(Bag, AThumbThatLiesOnAThingMovesItNowhere) {
  Shopper p(1280, 720);
  p.own({{1, "h_leather"}});
  p.screen->windows->open("bag");
  p.frame(3);
  const auto finger = [&](u8 number, int place, bool down) {
    p.window->put({.kind = Event::FINGER, .down = down, .finger = number, .at = p.pixel(cell(place))});
    p.frame(2);
  };
  finger(0, 1, true);
  std::this_thread::sleep_for(std::chrono::milliseconds(650));
  for (const bool down : {true, false}) finger(1, 3, down);
  EXPECT_EQ(p.told(), "equip 3;") << "what the other finger pressed, and nothing else";
}

TEST(Bag, AClickTooManyPaysOnce) {
  Shopper p(1280, 720);
  p.own({{0, "w_great+7"}});
  constexpr struct { vec3 at; const char *button, *asked; } CASES[] = {{{6, 0, 12}, "Leagă un descântec nou", "bonus 0;"}, {{-11, 0, 7.8f}, "sau rafinează direct, fără ciocan", "refine 0;"}};
  for (const auto& c : CASES) {
    p.stand(c.at);
    p.screen->interaction.use();
    p.frame(3);
    p.click(cell(0));  // onto the table, or the anvil
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(p.press(c.button)) << c.button;
    EXPECT_EQ(p.told(), c.asked);
    p.bag_window().told();
    p.press(c.button);
    EXPECT_EQ(p.told(), c.asked) << "once it was answered";
    p.bag_window().told();
  }
}

TEST(Bag, TheTableOfCharmsAsksForTheRowThatWasMeant) {
  Shopper p(1280, 720);
  p.there.bag.mats = {{"fir_element", 9}, {"sange", 99}, {"cristal", 99}};
  const std::string full = items::with_bonuses("w_great", {{'h', 80}, {'a', 5}, {'c', 3}, {'N', 9}});
  p.own({{3, full}, {9, full + "+1"}});
  p.stand({6, 0, 12});
  p.screen->interaction.use();
  p.frame(3);
  p.click(cell(3));
  const vec2 below(0, 28 * float(p.ui->zoom));  // from row to row
  const auto first = [&](std::string_view name) { return p.ui->find(name).value_or(Rect()).middle() - below * 3.f; };  // the last of four is found
  const vec2 line = first("row"), again = first("again");
  constexpr struct { const char *what, *steps, *asked; } CASES[] = {
      {"while an element waits the button of a row is part of it", "thread;element 7;row 1;row 1", "el_thread 791;rebonus_one 25;"},
      {"another thing ends the wait", "thread;element 4;put 9;line 0", ""},
      {"among one family", "row 2;aim;row 2;aim;row 0;aim", "rebonus_one 26;rebonus_fam 105;rebonus_fam 98;"},
      {"a full thing waits for a row", "thread;element 4;line 2", "el_thread 804;"},
      {"any press shuts the elements", "thread;line 0;line 0;row 0", "rebonus_one 24;"},
      {"an empty table", "clear;all;add", ""}};
  for (const auto& c : CASES) {
    SCOPED_TRACE(c.what);
    p.click(cell(3));
    std::string asked;
    for (const std::string_view step : split(std::string_view(c.steps), ';')) {
      const auto word = split(step, ' ');
      const i64 n = word.size() > 1 ? to_whole(word[1]) : 0;
      if (word[0] == "line") p.press(line + below * float(n));
      else if (word[0] == "row") p.press(again + below * float(n));
      else if (word[0] == "put") p.click(cell(int(n)));
      else if (word[0] == "element") p.press(element(items::EL_KEYS[size_t(n)])->name);
      else
        for (const auto& [name, button] : {std::pair("clear", "take away"), {"thread", "thread"}, {"aim", "aim"}, {"all", "Descântă-le pe toate"},
                                           {"add", "Leagă un descântec nou"}})
          if (word[0] == name) p.press(button);
      asked += p.told();
      p.bag_window().told();
    }
    EXPECT_EQ(asked, c.asked);
  }
}
