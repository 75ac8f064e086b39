// The whole way into the game and back, with a server behind it: by hand, on the player's real screen.
#include "game/door/screen/entry.h"
#include <gtest/gtest.h>
#include "game/accounts/accounts.h"
#include "game/hub/screen/screen.h"
#include "support/direct.h"
#include "support/folder.h"

struct Journey {
  Folder server_folder, own_folder;
  Direct* peers = new Direct;
  Main server{Arguments{"--server"}, server_folder.path};
  std::unique_ptr<Window> window;
  std::unique_ptr<Screen> screen;

  Journey() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    server.build();
    EXPECT_EQ(server.serve(std::unique_ptr<Peers>(peers)), "");
    window = Window::open({"test", 1024, 720});
    open();
  }
  void open() {
    screen.reset();
    screen = std::make_unique<Screen>(Arguments{"--lang=ro", "--quality=0", "--connect=127.0.0.1", "--port=9"}, own_folder.path, *window);
    screen->ui.canvas.dry = screen->scene.dry = true;
    screen->main.link(peers->link());
    turn(3);
  }
  void turn(int count = 1) {
    for (; count > 0; --count) {
      server.deliver(), server.step(1 / 60.0), server.frame(1 / 60.0);
      screen->main.deliver(), screen->step(1 / 60.0), screen->frame(1 / 60.0, 0);
    }
  }
  /// Until something holds, for as long as a password's sum may take.
  bool until(const std::function<bool()>& holds) {
    for (int i = 0; i < 3000 && !holds(); ++i) turn();
    return holds();
  }
  bool press(std::string_view words) {
    const auto at = screen->ui.find(words);
    if (!at) return false;
    window->put({.kind = Event::MOVE, .at = at->middle()});
    for (const bool down : {true, false}) window->put({.kind = Event::BUTTON, .down = down, .at = at->middle()});
    turn(3);
    return true;
  }
  void write(std::string_view text, Key then = KEY_ENTER) {
    window->put_text(text);
    window->put_key(then, true), window->put_key(then, false);
    turn(4);
  }
  bool shows(std::string_view words) const { return screen->ui.find(words).has_value(); }
  Entry& door() { return *screen->entry; }
};

TEST(Entry, ComesInLeavesReturnsByTicketAndDeletes) {
  Journey j;
  ASSERT_TRUE(j.press("Nu ai cont?  Creează unul"));
  j.write("Ileana"), j.write("ileana@deal.ro"), j.write("dorul meu", KEY_TAB), j.write("", KEY_TAB), j.write("dorul meu");
  j.press("vanator"), j.press("consent");
  ASSERT_TRUE(j.press("Creează contul"));
  ASSERT_TRUE(j.until([&] { return j.screen->player.get(); })) << "a new account goes straight into the world";
  EXPECT_FALSE(j.door().shown());
  EXPECT_EQ(j.screen->player->klass, "vanator");
  ASSERT_TRUE(j.until([&] { return !SavedAccounts(j.screen->main.data).auto_name().empty(); }));

  j.window->put_key(KEY_F10, true), j.window->put_key(KEY_F10, false);
  ASSERT_TRUE(j.until([&] { return j.door().chooser != nullptr; })) << "back to his characters";
  EXPECT_FALSE(j.screen->player);
  j.turn(3);
  ASSERT_TRUE(j.press("place 2"));
  EXPECT_TRUE(j.shows("Creează și intră"));
  j.press("class"), j.press("Mag");
  ASSERT_TRUE(j.press("Creează și intră"));
  ASSERT_TRUE(j.until([&] { return j.screen->player.get(); }));
  EXPECT_EQ(j.screen->player->klass, "mag");

  j.open();  // the next day: the ticket opens the door by itself
  ASSERT_TRUE(j.until([&] { return j.door().chooser != nullptr; }));
  j.turn(3);
  j.press("place 2");
  j.press("Șterge"), j.write("alta parolă");
  ASSERT_TRUE(j.until([&] { return j.shows("Șterge-l") || (j.press("Șterge"), false); })) << "refused, and he may try again";
  EXPECT_TRUE(j.server.accounts->has_character("ileana", 1));
  j.write("dorul meu");
  EXPECT_TRUE(j.until([&] { return !j.server.accounts->has_character("ileana", 1); }));
  j.turn(10);
  j.press("Alt cont");
  ASSERT_TRUE(j.until([&] { return j.door().login != nullptr; }));
  EXPECT_EQ(SavedAccounts(j.screen->main.data).auto_name(), "") << "nobody enters by himself any more";
}
