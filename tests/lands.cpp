// The tunnel to Cybercity lets nobody pass who is too young for it, and who arrives unlocks the Hacker once.
#include <gtest/gtest.h>
#include <thread>
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/tunnel_guard.h"
#include "game/people/player/player.h"
#include "support/folder.h"

TEST(Lands, TunnelOpensAtItsLevel) {
  Folder folder;
  Main main({"--server"}, folder.path);
  main.world.ground.lands.tunnel_start = 8;
  main.accounts = &main.services.make<Accounts>(main.data, main.workers);
  main.characters = &main.services.make<Characters>(main);
  main.services.make<Realm>(main);
  keep_unlocks(main);
  Player& p = main.players.join(std::make_unique<Player>(main, Role::SERVER, -1));
  const dvec2 way = normalize(Lands::TUNNEL_B - Lands::TUNNEL_A);
  const auto after_a_look = [&](double along, i64 level) {  // how far along he is then
    const dvec2 at = Lands::TUNNEL_A + way * along;
    p.level = level;
    p.put({at.x, 9, at.y});
    watch_tunnel(main);
    return Lands::along_tunnel(p.position().x, p.position().z);
  };
  EXPECT_NEAR(after_a_look(11.9, 19), 11.9, 1e-3);
  EXPECT_NEAR(after_a_look(12.1, 19), 9, 1e-3);
  EXPECT_NEAR(after_a_look(111, 19), 111, 1e-3);
  EXPECT_NEAR(after_a_look(50, 20), 50, 1e-3);

  const auto arrives = [&](std::string account) {
    p.account = std::move(account);
    p.pockets = {};
    p.put({Lands::CYBER.x, 16, Lands::CYBER.y});
    watch_tunnel(main);
    for (int i = 0; i < 20'000 && main.tasks.size(); ++i) { main.tasks.step(0.01); std::this_thread::sleep_for(std::chrono::milliseconds(1)); }
  };
  int news = 0;
  LogListener listen([&](std::string_view line, bool) { news += line.find("reached Cybercity") != line.npos; });
  arrives("");
  EXPECT_EQ(news, 0);
  arrives("ana");
  arrives("ana");
  EXPECT_EQ(news, 1);
  EXPECT_TRUE(main.accounts->unlocked("ana", "hacker"));
}
