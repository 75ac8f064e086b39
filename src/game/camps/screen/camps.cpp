#include "game/camps/bands/screen/bands_page.h"
#include "game/camps/bands/screen/replay_view.h"
#include "game/camps/camp/screen/camp_page.h"
#include "game/camps/camp/screen/editor.h"
#include "game/camps/camp/screen/fortress_page.h"
#include "game/camps/herd/screen/herd_window.h"
#include "game/camps/herd/screen/seal_view.h"
#include "game/camps/raid/screen/raid_view.h"
#include "game/camps/targets/screen/attack_page.h"
#include "game/hub/screen/rooms.h"
#include "game/hub/screen/screen.h"

void add_camps(Screen& s) {
  HerdWindow& herd = s.features.make<HerdWindow>(s);
  s.features.make<SealView>(s);
  CampEditor& editor = s.features.make<CampEditor>(s, herd.camp);
  s.features.make<CampPage>(s, herd.camp, editor);
  s.features.make<AttackPage>(s, herd.camp);
  s.features.make<BandsPage>(s, herd.camp);
  s.features.make<FortressPage>(s, herd.camp, editor);
  s.features.make<ReplayView>(s);
  s.features.make<RaidView>(s);
}
