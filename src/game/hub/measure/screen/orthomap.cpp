// The world from straight above, for pictures of the land: ground, woods, houses, water and the city, and nothing else.
#include <cstdlib>
#include "engine/draw/standing.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"
#include "game/land/scenery/screen/scenery.h"

namespace {
constexpr double REACH = 2000;  // metres of the sun's shadows

struct Asked { vec3 at; double size, height; };
std::optional<Asked> asked(const Screen& screen) {
  const std::vector<double> n = screen.main.args.reals("--orthomap=");
  if (n.size() < 3) return {};
  return Asked{vec3(float(n[0]), 0, float(n[1])), std::max(1.0, n[2]), n.size() > 3 ? std::max(1.0, n[3]) : 420};
}
/// Words, and light that lies on the land.
bool is_sign(Screen& screen, const draw::Standing& s) {
  return std::any_of(s.worn.begin(), s.worn.end(), [&](const draw::Material& m) {
    const u32 traits = screen.art.looks.traits(screen.art.looks.wear(m));
    const bool shines = traits & draw::ADDED || (traits & draw::BLENDED && traits & draw::UNLIT);
    return m.look().starts_with("letters") || (shines && m.look() != "water");
  });
}
}  // namespace

void orthomap_frame(Screen& screen) {
  const auto map = asked(screen);
  if (!map) return;
  draw::Camera& camera = screen.view.camera;
  camera = {.at = map->at + vec3(0, float(map->height), 0), .to = map->at, .up = {0, 0, -1}, .near = 1, .far = 4000, .width = map->size};
  camera.angle = 2 * std::atan(map->size / 2 / map->height) * 180 / PI;  // the sun's shadows are laid out by it
  screen.scenery->light->hour(12);  // the Valley's noon, wherever the character stands
  draw::Air& air = screen.scene.air;
  air.sun_way = normal(vec3(-1, 0.9f, -1));
  const char* exposure = std::getenv("OM_EXPOSURE");
  air.exposure = exposure ? float(to_real(exposure)) : 0.9f;
  air.fog_thick = air.mist = air.shafts = 0;
}

void clear_for_map(Screen& screen) {
  if (!asked(screen)) return;
  draw::Quality q = screen.view.quality();
  if (q.levels || q.shadow_reach != REACH) {
    q.levels = false, q.shadow_reach = REACH, q.share = 2;  // leaves are smaller than a pixel
    screen.view.set(q);
  }
  screen.scenery->all_near = true;
  screen.fight->mobs.left_out = true;
  for (draw::Standing& s : screen.scene.standing()) {
    const bool stand_in = s.from > 0;  // for what is seen whole now
    if (stand_in || s.alive || is_sign(screen, s) || s.maker == "particles") s.thing.leave_out(draw::LeftOut::ALL);
    else if (s.until < 1e9) s.thing.range(0, 1e9);
  }
}
