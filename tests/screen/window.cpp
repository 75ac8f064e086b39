// The window without a display: made-up events take the road of real ones.
#include "engine/window/window.h"
#include <gtest/gtest.h>
#include <SDL.h>
#include <thread>

static std::unique_ptr<Window> open_offscreen() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  auto window = Window::open({"test", 320, 200});
  while (window && window->next()) {}
  return window;
}

TEST(Window, KeysAreHeldFromTheirEventOn) {
  const auto window = open_offscreen();
  ASSERT_TRUE(window);
  EXPECT_EQ(window->size(), vec2(320, 200));
  window->put_key(Key('W'), true);
  window->put_key(Key('W'), false);
  EXPECT_FALSE(window->held(Key('W')));
  EXPECT_TRUE(window->next()->down);
  EXPECT_TRUE(window->held(Key('W')));
  window->next();
  EXPECT_FALSE(window->held(Key('W')));
  EXPECT_FALSE(window->next());

  window->put_text("aș");
  std::string written;
  std::vector<Key> keys;
  while (auto e = window->next()) {
    written += e->text;
    if (e->kind == Event::KEY && e->down) keys.push_back(e->key);
  }
  EXPECT_EQ(written, "aș");
  EXPECT_EQ(keys, (std::vector<Key>{Key('A'), Key(U'Ș')}));
  EXPECT_EQ(key_name(Key('W')) + key_name(KEY_F4) + key_name(Key(U'Ș')), "WF4Ș");

  window->put_key(KEY_SHIFT, true);
  window->put({.kind = Event::FOCUS});
  while (window->next()) {}
  EXPECT_FALSE(window->held(KEY_SHIFT)) << "its release went to another window";
}

TEST(Window, KeysWithoutLatinLettersAreThoseOfTheirPlace) {
  const auto window = open_offscreen();
  ASSERT_TRUE(window);
  const auto pressed = [&](SDL_Scancode place, SDL_Keycode name) {
    SDL_Event e{};
    e.type = SDL_KEYDOWN;
    e.key.keysym = {place, name, 0, 0};
    SDL_PushEvent(&e);
    const auto heard = window->next();
    return heard ? heard->key : KEY_NONE;
  };
  EXPECT_EQ(pressed(SDL_SCANCODE_W, 0x446), Key('W')) << "ц: he walks";
  EXPECT_EQ(pressed(SDL_SCANCODE_V, 0x43C), Key('V')) << "м: with Ctrl he pastes";
  EXPECT_EQ(pressed(SDL_SCANCODE_I, 0x131), Key('I')) << "ı: on Turkish keyboards it is the key with an I on it";
  EXPECT_EQ(pressed(SDL_SCANCODE_W, SDLK_z), Key('Z')) << "a French keyboard names its own letters";
  EXPECT_EQ(pressed(SDL_SCANCODE_SEMICOLON, 0x219), Key(U'Ș'));
}

TEST(Window, FirstFingerIsAlsoThePointer) {
  const auto window = open_offscreen();
  ASSERT_TRUE(window);
  const auto kinds = [&] {
    std::string all;
    while (auto e = window->next()) all += e->kind == Event::FINGER ? "finger " : e->from_finger ? "twin " : "mouse ";
    return all;
  };
  window->put({.kind = Event::FINGER, .down = true, .finger = 0, .at = {10, 20}});
  window->put({.kind = Event::FINGER, .down = true, .finger = 1, .at = {90, 20}});
  EXPECT_EQ(kinds(), "finger twin finger ");
  EXPECT_EQ(window->pointer(), vec2(10, 20));
  EXPECT_TRUE(window->held(LEFT_BUTTON));
  window->put({.kind = Event::FINGER, .finger = 0, .at = {10, 20}});
  EXPECT_EQ(kinds(), "finger twin ");
  EXPECT_FALSE(window->held(LEFT_BUTTON));

  window->put({.kind = Event::FINGER, .finger = 1, .at = {90, 20}});
  window->put({.kind = Event::FINGER, .down = true, .finger = 0, .at = {10, 20}});
  while (auto e = window->next()) if (e->kind == Event::FINGER && e->down) window->no_pointer(0);  // it steers
  window->put({.kind = Event::FINGER, .down = true, .finger = 1, .at = {90, 20}});
  EXPECT_EQ(kinds(), "finger twin ") << "the next one is the pointer";
  EXPECT_EQ(window->pointer(), vec2(90, 20));
  for (const u8 finger : {0, 1}) window->put({.kind = Event::FINGER, .finger = finger, .at = {10, 20}});
  EXPECT_EQ(kinds(), "finger finger twin ");

  window->put({.kind = Event::FINGER, .down = true, .finger = 0, .at = {10, 20}});
  EXPECT_EQ(kinds(), "finger twin ");
  std::this_thread::sleep_for(std::chrono::milliseconds(650));  // a thumb that holds the phone
  window->put({.kind = Event::FINGER, .down = true, .finger = 1, .at = {90, 20}});
  EXPECT_EQ(kinds(), "twin finger twin ") << "it keeps no other finger from pressing";
  EXPECT_EQ(window->pointer(), vec2(90, 20));
  for (const u8 finger : {0, 1}) window->put({.kind = Event::FINGER, .finger = finger, .at = {10, 20}});
  EXPECT_EQ(kinds(), "finger finger twin ");

  window->mouse_is_finger = true;  // the mouse stands in: one press, one drag, one release
  window->put({.kind = Event::MOVE, .at = {4, 4}});
  window->put({.kind = Event::BUTTON, .down = true, .at = {5, 5}});
  window->put({.kind = Event::MOVE, .at = {6, 6}});
  window->put({.kind = Event::BUTTON, .at = {6, 6}});
  EXPECT_EQ(kinds(), "mouse finger twin finger twin finger twin ");
  EXPECT_TRUE(window->has_touch());
}
