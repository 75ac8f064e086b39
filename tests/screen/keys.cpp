#include "game/ui/keys/screen/keys.h"
#include <gtest/gtest.h>
#include "support/folder.h"

TEST(Keys, SwapKeepAndComeBack) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  const auto window = Window::open({"test", 64, 64});
  Folder folder;
  Store store(folder.path);
  SettingsFile settings(store, "settings.cfg");
  settings.set("keys", "jump", i64('J'));
  settings.set("keys", "dance", i64('X'));
  Keys keys(*window, settings);
  EXPECT_EQ(keys.name_of("jump") + keys.name_of("faction") + keys.name_of("shield"), "JF4Shift");
  EXPECT_EQ(keys.code("dance"), KEY_NONE);
  EXPECT_FALSE(keys.works("up"));
  EXPECT_FALSE(keys.down("up"));
  EXPECT_TRUE(keys.works("up")) << "somebody waits for it now";
  EXPECT_EQ(keys.bind("bag", Key('W')), "„mers înainte” trece pe I.");
  EXPECT_EQ(keys.bind("bag", KEY_F2), "Tasta aceea e păstrată pentru chat / grafică / canal / personaj / ecran.");
  for (const Key none : {KEY_ESCAPE, KEY_NONE}) EXPECT_EQ(keys.bind("bag", none), "");
  window->put_key(Key('I'), true);
  while (window->next()) {}
  EXPECT_TRUE(keys.down("up"));
  EXPECT_FALSE(keys.down("bag"));
  keys.held["bag"] = true;
  EXPECT_TRUE(keys.down("bag"));

  SettingsFile again(store, "settings.cfg");
  EXPECT_EQ(again.get("keys", "bag").whole(), 'W');
  EXPECT_EQ(again.get("keys", "dance").whole(), 'X') << "what it doesn't know stays";
  keys.reset();
  EXPECT_EQ(keys.name_of("jump"), "Space");
}
