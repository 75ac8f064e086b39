#include "game/hub/main.h"
#include "game/hub/rooms.h"
#include "game/tales/captain/captain.h"
#include "game/tales/missions/missions.h"

void keep_tales(Main& main) {
  main.kept.keep<CaptainWork>("quest", Audience::OWNER);
  main.kept.keep<CaptainAccepted>("quest_accepted", Audience::OWNER);
}

void serve_tales(Main& main) {
  main.services.make<Missions>(main);
  captain::serve(main);
}
