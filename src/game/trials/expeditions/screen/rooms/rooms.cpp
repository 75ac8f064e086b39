#include "game/trials/expeditions/screen/rooms/rooms.h"
#include "game/land/places/closed.h"
#include "game/land/scenery/screen/quality.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/trials/expeditions/screen/rooms/interior.h"

namespace {
class ExpeditionRooms {
 public:
  explicit ExpeditionRooms(Screen& screen) : s(screen) {
    s.scenery->light->rooms.add(0, [this](const vec3& at) { return air(at); });
    s.steps[Screen::AFTER_CAMERA].add(10, [this](double dt) { step(dt); });
  }

 private:
  int copy(const vec3& at) const {
    const Closed in = copy_at(dvec3(at));
    return in.kind == Closed::EXPEDITION && std::abs(at.y - subnet::FLOOR) < 15 ? in.copy : -1;
  }

  /// Its theme tells it, so it is made here, before its first picture.
  const draw::Air* air(const vec3& at) {
    const int slot = copy(at);
    if (slot < 0) return nullptr;
    const int expedition = slot / subnet::SLOTS;
    if (!here || here->expedition != expedition) here.reset(), here.emplace(s, expedition);
    return &here->airs[here->room_at(at.x - subnet::origin(slot).x)];
  }

  void step(double dt) {
    const int slot = copy(s.player ? s.drawn_at : s.rig.at);
    shown = here && slot >= 0 && slot / subnet::SLOTS == here->expedition;
    if (here) here->show(shown);
    if (!shown) return;
    here->stand_in(slot);
    here->step(dt);
  }

  Screen& s;
  std::optional<Interior> here;
  bool shown = false;
};
}  // namespace

void add_expedition_rooms(Screen& screen) { screen.features.make<ExpeditionRooms>(screen); }
