#include "game/trials/expeditions/screen/rooms/rooms.h"
#include "game/land/places/closed.h"
#include "game/land/scenery/screen/quality.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/trials/expeditions/screen/rooms/interior.h"

namespace {
class ExpeditionRooms {
 public:
  explicit ExpeditionRooms(Screen& screen) : s(screen) {
    s.scenery->light->rooms.add([this](const vec3& at) { return air(at); });
    s.steps[Screen::AFTER_CAMERA].add([this](double dt) { step(dt); });
  }

 private:
  int copy(const vec3& at) const {
    const Closed in = copy_at(dvec3(at));
    return in.kind == Closed::EXPEDITION && std::abs(at.y - expeditions::FLOOR) < 15 ? in.copy : -1;
  }

  /// Its theme tells it, so it is made here, before its first picture.
  const draw::Air* air(const vec3& at) {
    const int slot = copy(at);
    if (slot < 0) return nullptr;
    const int expedition = slot / expeditions::SLOTS;
    if (!here || here->expedition != expedition) here.reset(), here.emplace(s, expedition);
    return &here->airs[here->room_at(at.x - expeditions::origin(slot).x)];
  }

  /// The entrances outside the Marches, once somebody comes near.
  void open_up(const vec3& eye) {
    for (int i = 0; i < int(std::size(EXPEDITIONS)); ++i) {
      const vec3 entry(EXPEDITIONS[i].entry);
      if (distance(entry, eye) > NEAR) continue;
      Entrance& e = entrances[size_t(i)];
      if (!e.models) {
        e.place = s.scene.add(entry);
        e.models.emplace(s.art, e.place, s.ui.light(), NEAR);
        for (const Prop& p : entrance(i)) e.models->put(p);
        if (EXPEDITIONS[i].id == std::string_view("factory")) build_hall(e.place);
      }
      e.models->step();
    }
  }

  /// Behind the factory's shutter.
  void build_hall(draw::Thing place) {
    const auto picture = [&](const char* what, int kind) { return s.art.picture(phrase("assets/world/textures/plaster_%s.jpg", what), kind); };
    const draw::Material plate("plain", {{"color", picture("diff", draw::COLOUR | draw::REPEATS)},
                                         {"bumps", picture("nor", draw::REPEATS)},
                                         {"tint", Color(0.30, 0.23, 0.17)},
                                         {"matter", vec4(0.6f, 0.3f, 0.5f, 0)},
                                         {"spread", vec4(0, 0, 0.25f, 0.25f)}});
    place.add(s.art.shape(forms::block({18, 10, 10}, 0.15), plate, "factory")).place(vec3(0, 0, -8));
    place.lamp({0, 5, -1}, Color(1, 0.7, 0.35) * 40, 18);
  }

  void step(double dt) {
    open_up(s.view.camera.at);
    const int slot = copy(s.player ? s.drawn_at : s.rig.at);
    shown = here && slot >= 0 && slot / expeditions::SLOTS == here->expedition;
    if (here) here->show(shown);
    if (!shown) return;
    here->stand_in(slot);
    here->step(dt);
  }

  Screen& s;
  static constexpr double NEAR = 170;  // metres
  struct Entrance { draw::Piece place; std::optional<Arrivals> models; };
  std::array<Entrance, std::size(EXPEDITIONS)> entrances;
  std::optional<Interior> here;
  bool shown = false;
};
}  // namespace

void add_expedition_rooms(Screen& screen) { screen.features.make<ExpeditionRooms>(screen); }
