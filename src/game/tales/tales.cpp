#include "game/hub/main.h"
#include "game/hub/rooms.h"
#include "game/tales/captain/captain.h"
#include "game/tales/cemetery/cemetery.h"
#include "game/tales/chronicle/chronicle.h"
#include "game/tales/contracts/contracts.h"
#include "game/tales/feasts/feasts.h"
#include "game/tales/gate/gate.h"
#include "game/tales/hunts/hunts.h"
#include "game/tales/missions/missions.h"
#include "game/tales/pixel/pixel.h"
#include "game/tales/prologue/prologue.h"
#include "game/tales/saga/saga.h"
#include "game/tales/victoria/victoria.h"

void keep_tales(Main& main) {
  main.kept.keep<CaptainWork>("quest", Audience::OWNER);
  main.kept.keep<CaptainAccepted>("quest_accepted", Audience::OWNER);
  main.kept.keep<Prologue>("prologue", Audience::OWNER);
  main.kept.keep<Chronicle>("chronicle", Audience::OWNER);
  main.kept.keep<Contract>("contract", Audience::OWNER);
  main.kept.keep<Saga>("saga", Audience::OWNER);
  main.kept.keep<Covenant>("victoria", Audience::OWNER);
  saga::join(main);
}

void serve_tales(Main& main) {
  main.services.make<Missions>(main);
  captain::serve(main);
  prologue::serve(main);
  hunts::serve(main);
  contracts::serve(main);
  saga::serve(main);
  chronicle::serve(main);
  gate::serve(main);
  pixel::serve(main);
  victoria::serve(main);
  main.services.make<Cemetery>(main);
  main.services.make<Feasts>(main);
}
