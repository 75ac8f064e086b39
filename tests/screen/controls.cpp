// Controls under a person's hands.
#include <GLES3/gl3.h>
#include <gtest/gtest.h>
#include <GLES3/gl3.h>
#include "support/person.h"

TEST(Controls, WhatIsWrittenInOneGoReachesTheRightLines) {
  Person p;
  std::string name, word;
  Written name_line;
  int entered = 0;
  p.ui->layers.add(0, [&] {
    name_line = p.ui->line({10, 10, 200, 36}, name, {.most = 5});
    p.ui->line({10, 60, 200, 36}, word, {.hidden = true});
    if (name_line.entered) p.ui->focus_line(word);
    if (p.ui->button({10, 110, 200, 36}, "Intră")) ++entered;
  });
  p.frame();
  p.write("nimeni");
  EXPECT_EQ(name, "") << "no line has the keyboard";
  // All of this lies waiting before a single frame, as on a slow machine.
  const vec2 at = p.ui->find_line(name)->middle(), button = p.ui->find("Intră")->middle();
  p.button(at, true);
  p.button(at, false);
  p.window->put_text("Țepeș-Vodă");
  p.window->put_key(KEY_ENTER, true);
  p.window->put_key(KEY_ENTER, false);
  p.window->put_text("dor");
  p.button(button, true);
  p.button(button, false);
  p.frame(6);
  EXPECT_EQ(name, "Țepeș") << "at most five characters";
  EXPECT_EQ(word, "dor");
  EXPECT_EQ(entered, 1);

  p.ui->no_focus();
  p.window->put_key(Key('W'), true);  // he walks, and a form comes up
  p.frame();
  p.ui->focus_line(word);
  p.frame();
  p.window->put({.down = true, .repeat = true, .key = Key('W')});
  p.window->put({.kind = Event::TEXT, .text = "w"});
  p.frame(2);
  EXPECT_EQ(word, "dor");
  p.write("ul");
  EXPECT_EQ(word, "dorul");
}

TEST(Controls, TextLinesEdit) {
  Person p;
  std::string text = "fata moșului", secret = "parola";
  p.ui->layers.add(0, [&] {
    p.ui->line({10, 10, 120, 36}, text);
    p.ui->line({10, 60, 120, 36}, secret, {.hidden = true});
  });
  p.frame();
  p.press_line(text);
  p.key(KEY_END);
  p.key(KEY_LEFT, KEY_SHIFT);
  p.key(KEY_LEFT, KEY_SHIFT);
  p.key(KEY_LEFT, KEY_SHIFT);
  p.key(Key('X'), KEY_CTRL);
  EXPECT_EQ(text, "fata moșu");
  p.key(KEY_BACKSPACE);
  p.key(KEY_BACKSPACE);
  EXPECT_EQ(text, "fata mo") << "a letter of two bytes goes whole";
  p.key(KEY_HOME);
  p.key(KEY_DELETE, KEY_CTRL);
  EXPECT_EQ(text, "mo");
  p.key(Key('V'), KEY_CTRL);
  EXPECT_EQ(text, "luimo");
  p.key(Key('A'), KEY_CTRL);
  p.write("x");
  EXPECT_EQ(text, "x");
  for (const Key k : {KEY_CTRL, KEY_ALT, Key('A')}) p.window->put_key(k, true);  // AltGr and A, as Windows tells of them
  p.window->put({.kind = Event::TEXT, .text = "ă"});
  for (const Key k : {Key('A'), KEY_ALT, KEY_CTRL}) p.window->put_key(k, false);
  p.frame(2);
  EXPECT_EQ(text, "xă");
  p.key(Key('Z'), KEY_CTRL);
  EXPECT_EQ(text, "luimo") << "who replaced all by mistake has it back";
  p.key(Key('Z'), KEY_CTRL);
  EXPECT_EQ(text, "xă");
  p.key(Key('A'), KEY_CTRL);
  p.key(KEY_DELETE, KEY_SHIFT);
  EXPECT_EQ(text, "");
  p.key(KEY_INSERT, KEY_SHIFT);
  p.key(KEY_INSERT, KEY_SHIFT);
  EXPECT_EQ(text, "xăxă");
  p.window->clipboard("lui");
  p.key(KEY_TAB);
  EXPECT_TRUE(p.ui->focused(secret));
  p.key(Key('C'), KEY_CTRL);
  EXPECT_EQ(p.window->clipboard(), "lui") << "a password is never copied";
  p.window->clipboard("parola12\r\n");
  p.key(Key('V'), KEY_CTRL);
  EXPECT_EQ(secret, "parola12") << "nor does the end of its line belong to it";
}

TEST(Controls, AFingerDragsTheListAndPressesNothing) {
  Person p(400, 700);
  std::vector<int> pressed(40);
  double volume = 0;
  p.ui->layers.add(0, [&] {
    p.ui->scroll({20, 100, 360, 400}, "list", [&](Room& room) {
      p.ui->slider(room.top(32), volume, 0, 100);
      for (size_t i = 0; i < pressed.size(); ++i) if (p.ui->button(room.top(32), "rând " + std::to_string(i))) ++pressed[i];
    });
  });
  p.frame(2);
  const float before = p.ui->find("rând 5")->y;
  p.drag(p.ui->find("rând 5")->middle(), p.ui->find("rând 1")->middle());
  EXPECT_LT(p.ui->find("rând 6")->y, before - 60);
  EXPECT_EQ(std::count(pressed.begin(), pressed.end(), 0), 40);
  p.frame(40);
  const vec2 tap = p.ui->find("rând 9")->middle();
  p.finger(tap, true);
  p.finger(tap, false);
  p.frame(2);
  EXPECT_EQ(pressed[9], 1);
  p.window->put({.kind = Event::WHEEL, .at = tap, .by = {0, 50}});
  p.frame(2);
  const Rect slider = *p.ui->find("slider");
  p.drag(slider.middle(), slider.middle() + vec2(100, 60));
  EXPECT_GT(volume, 70) << "a slider keeps its drag";
  ASSERT_TRUE(p.ui->find("slider"));
  const double loud = volume;
  p.drag(slider.middle(), slider.middle() - vec2(0, 90));
  EXPECT_EQ(volume, loud) << "a drag along the list only begins there";
  EXPECT_FALSE(p.ui->find("slider")) << "it moves the list";
}

TEST(Controls, WhatOneWritesInStaysInSightWhenThePhoneIsTurned) {
  Person p(400, 800, {"--lang=ro", "--phone"});
  std::string word;
  p.ui->layers.add(0, [&] {
    p.ui->scroll({0, 0, p.ui->size().x, p.ui->size().y}, "form", [&](Room& room) {
      room.skip(500);
      p.ui->line(room.top(40), word);
      room.skip(100);
    });
  });
  p.frame();
  p.press_line(word);
  p.window->resize(800, 400);
  p.frame(4);
  ASSERT_TRUE(p.ui->find_line(word));
  EXPECT_LT(p.ui->find_line(word)->bottom(), 200) << "over the keyboard";
}

TEST(Letters, LeaveNothingOfAnEarlierAtlas) {
  Person p;
  Letters& letters = p.ui->letters;
  letters.warm(TITLE, 90, 0, "ULMARO, povești vechi, puteri noi");
  letters.send();
  p.ui->read_letters();
  letters.send();  // the atlas begins anew
  letters.warm(TITLE, 30, 0, "ULMARO");
  letters.send();
  u32 frame = 0;
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, letters.atlas, 0);
  Letters::Cut& cut = letters.cut(TITLE, 30);
  letters.walk(cut, "ULMARO", 0, [&](Letters::Letter& letter, float) {
    const Letters::Spot& s = letters.spot(cut, letter, 0);
    std::vector<u8> row(size_t(s.w) * 4);
    for (const int y : {s.y - 1, s.y + s.h, s.y + s.h + 1}) {
      glReadPixels(s.x, y, s.w, 1, GL_RGBA, GL_UNSIGNED_BYTE, row.data());
      for (size_t i = 0; i < row.size(); i += 4) ASSERT_EQ(row[i], 0) << "beside " << char(letter.code);
    }
  });
  glDeleteFramebuffers(1, &frame);
}

TEST(Controls, AFingerThatJustMissesASmallControlMeansIt) {
  Person p(400, 400);
  std::string pressed;
  p.ui->layers.add(0, [&] {
    p.ui->panel({50, 50, 300, 300});
    for (const auto& [name, x] : {std::pair("a", 100), {"b", 140}}) if (p.ui->button({double(x), 200, 30, 24}, name)) pressed += name;
  });
  p.frame(2);
  const auto tap = [&](vec2 at) {
    p.finger(at, true);
    p.finger(at, false);
    p.frame(2);
    return std::exchange(pressed, {});
  };
  EXPECT_EQ(tap({110, 192}), "a");
  EXPECT_EQ(tap({137, 230}), "b") << "the nearer one";
  EXPECT_EQ(tap({141, 210}), "b") << "what was hit is meant";
  EXPECT_EQ(tap({110, 180}), "");
  p.press(vec2(110, 192));
  EXPECT_EQ(pressed, "") << "a mouse hits what it shows";
}

TEST(Controls, TheWorldHearsOnlyWhatNoWindowWants) {
  Person p;
  int clicks = 0, escaped = 0;
  std::string line;
  p.ui->layers.add(5, [&] {
    p.ui->panel({100, 100, 400, 300});
    p.ui->line({120, 120, 200, 30}, line);
    if (p.ui->key(KEY_ESCAPE)) ++escaped;
  });
  p.ui->layers.add(3, [&] { if (p.ui->button({450, 200, 100, 40}, "dedesubt")) ++clicks; });
  p.frame();
  const auto heard = [&](Event::Kind kind) { return std::count_if(p.world.begin(), p.world.end(), [&](const Event& e) { return e.kind == kind; }); };
  p.world.clear();
  p.press({480, 220});
  EXPECT_EQ(clicks, 0) << "the panel lies over this part of the button";
  EXPECT_EQ(heard(Event::BUTTON), 0);
  p.press({530, 220});
  EXPECT_EQ(clicks, 1);
  p.press({50, 50});
  EXPECT_EQ(heard(Event::BUTTON), 2);

  // A drag that began in the world stays there, also over a window.
  p.world.clear();
  p.button({50, 50}, true, RIGHT_BUTTON);
  p.move({300, 300});
  p.button({300, 300}, false, RIGHT_BUTTON);
  p.frame(3);
  EXPECT_EQ(p.world.size(), 3u);

  p.world.clear();
  p.key(KEY_ESCAPE);
  p.key(Key('I'));
  EXPECT_EQ(escaped, 1);
  EXPECT_EQ(heard(Event::KEY), 3) << "the letter, and the release of Escape";
  p.press_line(line);
  p.world.clear();
  p.write("ini");
  EXPECT_EQ(line, "ini");
  EXPECT_EQ(p.world.size(), 0u) << "letters are for the line";
}

TEST(Controls, ListsOpenOverEverythingAndScaledWindowsHearTheirPlaces) {
  Person p;
  int chosen = 0;
  bool under = false;
  static constexpr std::string_view WAYS[] = {"pe jos", "călare", "cu căruța"};
  p.ui->layers.add(0, [&] {
    const auto larger = p.ui->canvas.scaled({100, 50}, 1.5);
    p.ui->choice({10, 10, 200, 30}, chosen, WAYS);
    under |= p.ui->button({10, 44, 200, 80}, "sub listă");
  });
  p.frame();
  EXPECT_EQ(*p.ui->find("pe jos"), Rect(115, 65, 300, 45));
  p.press("pe jos");
  p.press("călare");
  EXPECT_EQ(chosen, 1);
  EXPECT_FALSE(under);
  p.press("călare");
  p.press({600, 400});
  EXPECT_TRUE(p.press("sub listă"));
  EXPECT_TRUE(under) << "a press beside the list closed it";
  p.ui->focus("călare");
  p.frame();
  p.key(KEY_ENTER);
  p.key(KEY_DOWN);
  p.key(KEY_ENTER);
  EXPECT_EQ(chosen, 2) << "by keyboard alone";
}

TEST(Controls, LettersStandAloneWhenTheirAtlasBeganAnew) {
  Person p;
  Canvas& canvas = p.ui->canvas;
  canvas.dry = false;
  const auto drawn = [&](double size) {
    glClear(GL_COLOR_BUFFER_BIT);
    canvas.begin({640, 480});
    canvas.text({20, 400}, "HUM", {.face = TITLE, .size = size});
    canvas.end();
    return drawn_pixels(640, 480).rgba;
  };
  const auto before = drawn(20);
  for (double size = 100; canvas.letters.age < 2; size += 0.25) drawn(size);  // large ones stand first in the second
  EXPECT_EQ(drawn(20), before) << "something of what stood there shows below them";
}

TEST(Controls, PagesTurnInEveryWayAndPressNothing) {
  Person p(400, 300, {"--lang=ro", "--touch"});
  int tab = 0;
  i64 page = 0, pressed = -1;
  p.ui->layers.add(0, [&] {
    Room room(Rect(10, 10, 380, 280));
    p.ui->tabs(room, tab, {{"Ocol", "12/30"}, {"Tabăra"}, {"Cete"}});
    p.ui->pages(room, "rows", page, 20, 40, [&](const Rect& r, i64 i) { if (p.ui->area(r, phrase("row %d", i)).clicked) pressed = i; });
  });
  p.frame(2);
  EXPECT_TRUE(p.press("Cete"));
  EXPECT_EQ(tab, 2);
  const vec2 second = p.ui->find("row 1")->middle();
  p.press(second);
  EXPECT_EQ(std::exchange(pressed, -1), 1);
  p.drag(second + vec2(0, 70), second - vec2(0, 20));
  p.frame(30);
  EXPECT_EQ(page, 1) << "the finger took the page along";
  EXPECT_EQ(pressed, -1);
  EXPECT_FALSE(p.ui->find("row 1"));
  p.window->put({.kind = Event::WHEEL, .at = second, .by = {0, -1}});
  p.frame(2);
  EXPECT_EQ(page, 2);
  p.press("back");
  EXPECT_EQ(page, 1);
  for (int i = 0; i < 20; ++i) p.press("on");
  EXPECT_TRUE(p.ui->find("row 19")) << "the last one ends there";
}

TEST(Controls, WhatCantBeUndoneIsAskedTwice) {
  Person p;
  int freed = 0;
  p.ui->layers.add(0, [&] {
    for (int i = 0; i < 2; ++i) {
      const auto own = p.ui->in(i);
      freed += p.ui->sure({10, 10 + 50.0 * i, 200, 36}, "Eliberează", "Sigur?");
    }
  });
  p.frame();
  const vec2 first(60, 28), second(60, 78);
  p.press(first);
  p.press(second);
  EXPECT_EQ(freed, 0) << "each wants its own second press";
  p.press(second);
  EXPECT_EQ(freed, 1);
  p.press(first);
  p.frame(5 * 60);
  p.press(first);
  EXPECT_EQ(freed, 1) << "too late";
  for (const bool down : {true, false}) p.window->put({.kind = Event::BUTTON, .down = down, .clicks = 2, .at = first});
  p.frame(2);
  EXPECT_EQ(freed, 1) << "a double click hasn't read the question";
  p.press(first);
  EXPECT_EQ(freed, 2);
}
