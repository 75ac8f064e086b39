#include "game/hub/screen/rooms.h"
#include "game/tales/captain/screen/captain_view.h"
#include "game/tales/cemetery/screen/cemetery_view.h"
#include "game/tales/chronicle/screen/chronicle_view.h"
#include "game/tales/contracts/screen/contract_view.h"
#include "game/tales/gate/gate.h"
#include "game/tales/missions/screen/offers.h"
#include "game/tales/pixel/pixel.h"
#include "game/tales/prologue/screen/prologue_view.h"
#include "game/tales/saga/screen/saga_view.h"
#include "game/tales/tutorial/screen/pupil.h"
#include "game/tales/tutorial/screen/tutorial.h"
#include "game/tales/victoria/screen/victoria_view.h"
#include "game/tales/feasts/screen/feast_view.h"

void add_tales(Screen& screen) {
  add_offers(screen);
  add_captain(screen);
  add_prologue(screen);
  add_contracts(screen);
  add_saga(screen);
  add_chronicle(screen);
  gate::show(screen);
  pixel::show(screen);
  add_victoria(screen);
  screen.features.make<CemeteryView>(screen);
  add_tutorial(screen);
  add_pupil(screen);
  screen.features.make<FeastView>(screen);
}
