// What a player's request costs the server, with the report of all that he owns which follows it.
#include <cstdio>
#include "../tests/support/direct.h"
#include "../tests/support/folder.h"
#include "engine/base/clock.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/requests/requests.h"

int main() {
  Folder folder;
  Main server{{"--server"}, folder.path};
  server.build();
  auto* peers = new Direct;
  server.serve(std::unique_ptr<Peers>(peers));
  server.calls.admit = nullptr;
  const auto screen = peers->link();
  Calls calls(TO_SCREEN);
  calls.through(screen.get());
  server.deliver();
  Player& p = server.players.join(std::make_unique<Player>(server, Role::SERVER, screen->me()));
  p.bag.inv.assign(INV_SIZE, "s85_straja_mag_weapon+5*2#h120.a9.X1~fopx2");

  constexpr int COUNT = 20'000;
  i64 answering = 0, reporting = 0;
  for (int i = 0; i < COUNT; ++i) {
    calls.send(SERVER, c_item{"hide", 1});
    calls.flush();
    const i64 start = microseconds();
    server.deliver();
    const i64 answered = microseconds();
    server.services.need<BagReports>().send();
    server.calls.flush();
    answering += answered - start;
    reporting += microseconds() - answered;
    for (Peers::Event e; screen->next(e);) {}
  }
  std::printf("a request %.2f us, its report %.2f us\n", double(answering) / COUNT, double(reporting) / COUNT);
}
