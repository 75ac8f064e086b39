#include "game/ui/diorama/screen/diorama.h"

namespace {
constexpr double TURNS = 0.008, LOWEST = 0.15, HIGHEST = 1.45, WHEEL = 0.9;  // radians a unit; of the tilt; of the distance, a notch
const draw::Quality FINE{.samples = 4, .shadow_steps = 1, .shadow_reach = 80};
const draw::Quality LIGHT{.samples = 1, .shadow_steps = 1, .shadow_size = 1024, .glow = false, .shadow_reach = 80};
}  // namespace

Diorama::Diorama(draw::Art& art) : scene(art), art(art) {
  scene.air = draw::evening();
  scene.air.fog_thick = 0;
}

void Diorama::aim() {
  const vec3 way(std::sin(turn) * std::cos(tilt), std::sin(tilt), std::cos(turn) * std::cos(tilt));
  view->camera.to = middle;
  view->camera.at = middle + way * far;
  view->camera.angle = angle;
  view->camera.near = 0.04 * far, view->camera.far = 20 * far;  // so that what lies on the ground doesn't flicker
}

Touch Diorama::show(UI& ui, const Rect& r) {
  const Touch t = ui.area(r, "diorama", HOLDS);
  const vec2 by = turns_by_hand ? t.turned + t.by : t.turned;
  if (by != vec2(0) || t.wheel != 0 || t.spread != 1) changed();
  turn -= by.x * TURNS;
  tilt = clamp(tilt + by.y * TURNS, LOWEST, HIGHEST);
  far = clamp(far * std::pow(WHEEL, t.wheel) / t.spread, nearest, farthest);

  const Rect pixels = ui.canvas.on_screen(r);
  const int w = std::max(1, int(pixels.w)), h = std::max(1, int(pixels.h));
  if (!view) view = std::make_unique<draw::View>(art, w, h, ui.light() ? LIGHT : FINE, true);
  if (view->size() != vec2(w, h)) view->resize(w, h), changed();
  place = r;
  aim();
  scene.step(ui.step_time);
  scene.watched = view->camera.at;
  if (!ui.canvas.silent && !ui.canvas.dry && (!ui.light() || fresh-- > 0)) view->draw(scene);
  fresh = std::max(fresh, 0);
  ui.canvas.picture({view->picture(), {0, double(h), double(w), -double(h)}}, r);
  return t;
}

std::optional<vec3> Diorama::ground(vec2 at, double height) const {
  if (!view || !place.holds(at)) return {};
  const vec3 eye = view->camera.at, way = view->way((at - vec2(place.x, place.y)) * view->size() / vec2(place.w, place.h));
  const double down = (height - eye.y) / way.y;
  if (!(down > 0)) return {};
  return eye + way * down;
}
std::optional<vec2> Diorama::seen(vec3 at) const {
  const auto pixel = view ? view->project(at) : std::nullopt;
  if (!pixel) return {};
  return vec2(place.x, place.y) + *pixel * vec2(place.w, place.h) / view->size();
}
