#include "game/camps/bands/screen/bands_page.h"
#include "game/camps/bands/screen/replay_view.h"
#include "game/camps/camp/screen/camp_page.h"
#include "game/camps/herd/screen/herd_window.h"
#include "game/camps/herd/screen/seal_view.h"
#include "game/hub/screen/rooms.h"
#include "game/hub/screen/screen.h"

void add_camps(Screen& s) {
  HerdWindow& herd = s.features.make<HerdWindow>(s);
  s.features.make<SealView>(s);
  s.features.make<CampPage>(s, herd.camp);
  s.features.make<BandsPage>(s, herd.camp);
  s.features.make<ReplayView>(s);
}
