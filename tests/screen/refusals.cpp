// What can go wrong on the way into the game: the player is told, and always comes back to something that he can press.
#include <gtest/gtest.h>
#include "game/door/accounts/accounts.h"
#include "game/door/door.h"
#include "game/door/messages.h"
#include "game/door/screen/entry.h"
#include "support/home.h"

namespace {
struct Clerk {  // changes accounts behind the player's back
  Home& home;
  Tasks tasks;
  Task<> older_terms() { co_await home.server.accounts->set_consent("ana", 1); }
  Task<> other_password() { co_await home.server.accounts->set_password("ana", "altă parolă"); }
  void run(Task<> task) {
    tasks.run(std::move(task));
    home.until([&] { return tasks.step(0.1), tasks.size() == 0; });
  }
};
}  // namespace

TEST(Refusals, LeadBackToTheDoorWithTheirReason) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  Clerk clerk{p, {}};
  const auto login = [&]() -> Login* { return p.screen->entry->login.get(); };
  const auto chooser = [&]() -> Chooser* { return p.screen->entry->chooser.get(); };

  clerk.run(clerk.older_terms());
  p.start();  // asked before the link is there: sent once it is
  p.write("ana");
  p.key(KEY_ENTER);
  p.write("parola1");
  p.key(KEY_ENTER);
  ASSERT_TRUE(p.sees("Refuz (ies din joc)"));
  p.press("Refuz (ies din joc)");
  ASSERT_TRUE(p.until([&] { return login() != nullptr; })) << "who refuses the terms is shown the door";
  EXPECT_EQ(p.server.accounts->consent_of("ana"), 1);

  p.frame(60 * 3);
  p.link();
  p.frame(3);  // the screen looks for the server anew
  p.write("parola1");
  p.key(KEY_ENTER);
  ASSERT_TRUE(p.sees("Am cel puțin 16 ani și accept"));
  p.press("Am cel puțin 16 ani și accept");
  ASSERT_TRUE(p.until([&] { return p.server.accounts->consent_of("ana") == TERMS_VERSION; }));
  const auto enters = [&] {  // whoever sees nothing happen presses again
    for (int tries = 0; tries < 3 && p.ui->find("Intră în joc"); ++tries) {
      p.press("Intră în joc");
      if (p.in_world()) return true;
    }
    return false;
  };
  const auto saved = [&] { return SavedAccounts(p.screen->main.data); };
  ASSERT_TRUE(p.until([&] { return saved().auto_name() == "Ana"; }));

  p.server.calls.admit = [](Peer, const Wire& wire, size_t) { return std::string_view(wire.name) != "c_pick"; };
  p.press("Intră în joc");
  p.frame(60);
  EXPECT_TRUE(chooser());
  p.press("place 2");
  EXPECT_FALSE(p.ui->find("Creează și intră")) << "he waits for the answer";
  p.frame(60 * 8);  // and not longer than that
  p.press("place 2");
  EXPECT_TRUE(p.ui->find("Creează și intră"));
  p.server.calls.admit = nullptr;

  clerk.run(clerk.other_password());
  ASSERT_TRUE(p.until([&] { return login() != nullptr; })) << "a new password puts out everybody";
  p.start();
  ASSERT_TRUE(p.until([&] { return saved().token_of("ana").empty(); })) << "its old ticket is forgotten";
  p.frame(3);
  p.write("altă parolă");
  p.key(KEY_ENTER);
  ASSERT_TRUE(p.sees("Intră în joc"));
  ASSERT_TRUE(p.until([&] { return chooser() != nullptr; }));
  ASSERT_TRUE(enters());
  ASSERT_TRUE(p.until([&] { return !saved().token_of("ana").empty(); })) << "he stays logged in";

  p.server.door->show_out(p.screen->player->id, "Ai fost scos.");
  ASSERT_TRUE(p.until([&] { return login() != nullptr; }));
  EXPECT_EQ(p.screen->connection.status, "Ai fost scos.") << "not that the line broke";
  p.start();
  ASSERT_TRUE(p.sees("Intră în joc"));
  ASSERT_TRUE(enters());

  p.peers->drop(p.screen->player->id);  // the line breaks, and his password is changed before it is back
  clerk.run(clerk.other_password());
  p.frame(60 * 3);
  EXPECT_TRUE(p.screen->player);
  p.link();
  ASSERT_TRUE(p.until([&] { return login() != nullptr; }));
  EXPECT_FALSE(p.screen->player);
}
