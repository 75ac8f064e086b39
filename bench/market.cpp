// What a player waits for who looks at a market of 100,000 things, and what a sale there takes of a tick.
#include <algorithm>
#include <cstdio>
#include <fstream>
#include "../tests/support/direct.h"
#include "../tests/support/folder.h"
#include "engine/base/clock.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"
#include "game/things/items/catalogue.h"
#include "game/things/market/market.h"

int main(int count, char** words) {
  const i64 all = count > 1 ? to_whole(words[1]) : 100'000;
  const Folder folder;
  {
    std::ofstream board(folder.path / "market.json"), accounts(folder.path / "accounts.json");
    board << R"({"listings": [)";
    const auto& things = items::list();
    for (i64 i = 0; i < all; ++i)
      board << phrase(R"(%s{"n": %d, "item": "%s+%d#h120.a9", "price": %d, "acc": "p%d", "who": "P%d"})", i ? ", " : "", i + 1,
                      things[size_t(i) % things.size()].id, i % 10, 1 + i * 37 % 99999, i / 8 + 100, i / 8 + 100);
    board << phrase(R"(], "earned": {}, "next": %d})", all + 1);
    accounts << "{";
    for (i64 i = 0; i <= all / 8; ++i)
      accounts << phrase(R"(%s"p%d": {"name": "P%d", "email": "p%d@sat.ro", "salt": "", "hash": "", "rounds": 1000})",
                         i ? ", " : "", i + 100, i + 100, i + 100);
    accounts << "}";
  }
  Main server({"--server", "--nomobs"}, folder.path);
  server.build();
  auto* peers = new Direct;
  if (const std::string why = server.serve(std::unique_ptr<Peers>(peers)); !why.empty()) return std::puts(why.c_str()), 1;
  const Market& market = server.services.need<Market>();
  const Fellow him{.key = "p100#0", .account = "p100"};
  std::vector<i64> few, half;
  for (i64 i = 1; i <= std::ssize(items::list()); ++i) (i % 50 ? half : few).push_back(i);
  const struct { const char* what; Shelf shelf; } CASES[] = {{"the newest", {}}, {"the oldest", {{}, all - 120}}, {"of a few kinds", {few}}, {"of nearly all kinds, the oldest", {half, all / 2}}};
  for (const auto& c : CASES) {
    std::vector<double> took;
    s_market seen;
    for (int i = 0; i < 200; ++i) {
      const double since = seconds_now();
      seen = market.view(him, c.shelf);
      took.push_back(1000 * (seconds_now() - since));
    }
    std::sort(took.begin(), took.end());
    std::printf("%-32s %6lld things, %3zu told: %.3f ms, at worst %.3f ms\n", c.what, static_cast<long long>(seen.count), seen.rows.size(), took[took.size() / 2], took.back());
  }

  const auto screen = peers->link();
  server.deliver();
  auto made = std::make_unique<Player>(server, Role::SERVER, screen->me());
  made->account = made->label = "p100";
  Player& buyer = server.players.join(std::move(made));
  buyer.kreds = 100'000;
  Calls calls{TO_SERVER};
  calls.through(screen.get());
  calls.send(SERVER, c_market{"buy", all});
  calls.flush();
  const double since = seconds_now();
  server.deliver();
  std::printf("he buys one of them%s: the tick takes %.1f ms\n", buyer.kreds < 100'000 ? "" : " not", 1000 * (seconds_now() - since));
}
