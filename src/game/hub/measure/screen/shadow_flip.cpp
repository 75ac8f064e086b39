// The sun's shadows with and without their simpler forms.
#include <set>
#include "engine/base/log.h"
#include "engine/draw/standing.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr double NEAR = 25, SETTLED = 0.5;  // metres; seconds

/// Whether a form has an inside everywhere: each edge leads once to and once fro. Corners at one place are one.
bool closed(const draw::Shape& shape, const draw::SimplerForms& forms) {
  std::map<std::array<float, 3>, int> places;
  std::vector<int> corners;
  for (const draw::Shape::Part& p : shape.levels[0].parts)
    for (const draw::Corner& c : p.mesh.corners) corners.push_back(places.try_emplace({c.place.x, c.place.y, c.place.z}, int(places.size())).first->second);
  std::vector<const draw::Mesh*> whole;
  for (const draw::Shape::Part& p : shape.levels[0].parts) whole.push_back(&p.mesh);
  const auto shipped = forms.shadows.of(shape.name, {corners.size()});
  const draw::Tiers made = shipped ? (*shipped)[0] : draw::shadow_forms(whole);
  if (made.empty()) return false;
  std::map<std::pair<int, int>, int> edges;
  const std::vector<u32>& t = made[0].triangles;
  for (size_t i = 0; i + 2 < t.size(); i += 3)
    for (size_t k = 0; k < 3; ++k) {
      const int a = corners[t[i + k]], b = corners[t[i + (k + 1) % 3]];
      edges[std::minmax(a, b)] += a < b ? 1 : -1;
    }
  return std::all_of(edges.begin(), edges.end(), [](const auto& e) { return e.second == 0; });
}
}  // namespace

Task<> flip_shadows(Screen& screen) {
  i64 twins = 0;
  std::map<const draw::Shape*, bool> known;
  for (const draw::Standing& s : screen.scene.standing()) {
    if (!s.shown || !s.casts || s.shape->shades.empty()) continue;
    ++twins;
    const std::optional<vec2> pixel = screen.view.project(s.middle);
    const vec2 size = screen.view.size();
    const bool in_view = pixel && pixel->x >= 0 && pixel->y >= 0 && pixel->x < size.x && pixel->y < size.y;
    if (!in_view && distance(s.middle, screen.view.camera.at) > NEAR) continue;
    const auto [form, fresh] = known.try_emplace(s.shape.get());
    if (fresh) form->second = closed(*s.shape, screen.art.forms);
    say("SHADOWSEEN %s closed=%s at (%.1f, %.1f, %.1f) screen %s", s.shape->name, form->second ? "true" : "false", s.middle.x, s.middle.y, s.middle.z,
        pixel ? phrase("(%.0f, %.0f)", pixel->x, pixel->y) : "behind");
  }
  say("SHADOWFLIP t=%.2f twins=%d shadow_prims_before=%d", screen.main.clock, twins, screen.view.spent.shadow_triangles);
  draw::Quality q = screen.view.quality();
  q.light_shadows = false;
  screen.view.set(q);
  co_await after(SETTLED);
  say("SHADOWFLIP after shadow_prims=%d", screen.view.spent.shadow_triangles);
}
