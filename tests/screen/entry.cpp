// The whole way into the game and back, by hand, with a server behind it.
#include "game/door/screen/entry.h"
#include <gtest/gtest.h>
#include "game/door/accounts/accounts.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"
#include "support/version.h"

TEST(Entry, ComesInLeavesReturnsByTicketAndDeletes) {
  Home p;
  const auto door = [&]() -> Entry& { return *p.screen->entry; };
  const auto fill_in = [&](std::string_view text, Key then = KEY_ENTER) {
    p.write(text);
    p.key(then);
  };
  const auto saved = [&] { return SavedAccounts(p.screen->main.data); };
  ASSERT_TRUE(p.sees("Nu ai cont?  Creează unul"));
  p.press("Nu ai cont?  Creează unul");
  fill_in("Ileana");
  fill_in("ileana@deal.ro");
  fill_in("dorul meu", KEY_TAB);
  fill_in("dorul meu");
  p.press("vanator");
  p.press("consent");
  p.press("Creează contul");
  ASSERT_TRUE(p.in_world()) << "a new account goes straight into the world";
  EXPECT_FALSE(door().shown());
  EXPECT_EQ(p.screen->player->klass, "vanator");
  EXPECT_EQ(p.screen->rig.dist, 9) << "the camera stands behind him";
  ASSERT_TRUE(p.until([&] { return saved().auto_name() == "Ileana"; }));

  p.key(KEY_F10);
  ASSERT_TRUE(p.sees("place 2")) << "back to his characters";
  EXPECT_FALSE(p.screen->player);
  p.press("place 2");
  p.press("class");
  p.press("Mag");
  p.press("Creează și intră");
  ASSERT_TRUE(p.in_world());
  EXPECT_EQ(p.screen->player->klass, "mag");

  const Player* before = p.screen->player.get();
  p.peers->drop(p.server.linked_peers().front());
  p.frame(180);
  EXPECT_TRUE(p.screen->player && !door().shown()) << "the line broke: he waits in the world";
  int asked = 0;
  p.screen->windows->add({.name = "news", .opened = [&] { ++asked; }});
  p.screen->windows->open("news");
  p.link();
  ASSERT_TRUE(p.until([&] { return p.screen->player && p.screen->player.get() != before && !p.screen->connection.on_the_way(); }));
  EXPECT_EQ(p.screen->player->klass, "mag") << "the one whom he played";
  EXPECT_EQ(asked, 2) << "the first time nobody heard it";
  p.screen->windows->shut("news");

  p.start();  // the next day: the ticket opens the door by itself
  ASSERT_TRUE(p.sees("place 2"));
  p.press("place 2");
  p.press("Șterge");
  fill_in("alta parolă");
  ASSERT_TRUE(p.until([&] { return p.ui->find("Șterge-l") || (p.press("Șterge"), false); })) << "refused, and he may try again";
  EXPECT_TRUE(p.server.accounts->has_character("ileana", 1));
  fill_in("dorul meu");
  EXPECT_TRUE(p.until([&] { return !p.server.accounts->has_character("ileana", 1); }));
  ASSERT_TRUE(p.until([&] { return door().login || (p.press("Alt cont"), false); })) << "as soon as the server has answered";
  EXPECT_EQ(saved().auto_name(), "") << "nobody enters by himself any more";
}

TEST(Entry, WhoseProgramFellComesInOnceTheServerHasNoticed) {
  Home p;
  auto fallen = p.peers->link();
  Calls calls{TO_SCREEN};
  calls.through(fallen.get());
  calls.send(SERVER, c_consent{TERMS_VERSION});
  calls.send(SERVER, c_login{"Ileana", "dorul meu", true, OWN_VERSION, "ileana@deal.ro"});
  calls.flush();
  ASSERT_TRUE(p.until([&] { return p.server.people() == 1; }));
  p.screen->entry->login->fill_in("Ileana", "dorul meu");
  p.press("Intră în joc");
  p.until([] { return false; }, 5);
  EXPECT_FALSE(p.screen->entry->chooser);
  fallen.reset();
  EXPECT_TRUE(p.sees("place 2")) << "nobody pressed anything";
}
