#include "game/ui/maps/screen/view.h"

namespace {
constexpr double MARGIN = 4, RIM = 7, RIM_IN = 5;  // kept free at the frame; from the disc's edge to what waits there, and to what is seen
constexpr size_t MOST_WORDS = 128;
constexpr Color PLATE{0.02, 0.025, 0.03, 0.72};
}  // namespace

void MapView::begin(const Look& look) {
  now = look;
  taken.clear();
}

void MapView::draw_sheet(const Picture& picture) const {
  if (!picture) return;
  const maps::Sheet& sheet = *now.sheet;
  const vec2 grain = vec2(picture.part.w, picture.part.h);
  if (!big()) {
    const double reach = now.radius / now.scale;
    const vec2 from = vec2(sheet.part(now.centre - reach)) * grain, size = vec2(2 * reach / sheet.size()) * grain;
    ui.canvas.picture(picture.cut({from.x, from.y, size.x, size.y}),
                      {now.middle.x - now.radius, now.middle.y - now.radius, 2 * now.radius, 2 * now.radius}, {.radius = now.radius});
    return;
  }
  const vec2 low = at(sheet.low), high = at(sheet.high);
  const Rect seen = common(now.frame, {low.x, low.y, high.x - low.x, high.y - low.y});
  ui.canvas.box({low.x, low.y, high.x - low.x, high.y - low.y}, {.fill = black(0.5), .shadow = 24, .drop = 0, .shade = black(0.9)});
  const vec2 from = vec2(sheet.part(world({seen.x, seen.y}))) * grain, to = vec2(sheet.part(world({seen.right(), seen.bottom()}))) * grain;
  ui.canvas.picture(picture.cut({from.x, from.y, to.x - from.x, to.y - from.y}), seen);
}

bool MapView::sees(vec2 p) const { return big() ? now.frame.in(MARGIN).holds(p) : glm::distance(p, now.middle) < now.radius - RIM_IN; }
std::optional<vec2> MapView::rim(vec2 p) const {
  if (big()) return {};
  return now.middle + normal(p - now.middle) * float(now.radius - RIM);
}

// ---- words

bool MapView::free(const Rect& r) const {
  for (const vec2 corner : {vec2(r.x, r.y), vec2(r.right(), r.y), vec2(r.x, r.bottom()), vec2(r.right(), r.bottom())}) if (!sees(corner)) return false;
  return std::none_of(taken.begin(), taken.end(), [&](const Rect& t) { return r.x < t.right() && t.x < r.right() && r.y < t.bottom() && t.y < r.bottom(); });
}

MapView::Word& MapView::word(std::string_view text, double size) {
  auto w = std::find_if(words.begin(), words.end(), [&](const Word& w) { return w.text == text && w.size == size; });
  if (w != words.end() && w->unit == ui.canvas.unit() && w->english == ui.L.on) return *w;
  if (w == words.end()) {
    if (words.size() == MOST_WORDS) words.clear();
    w = words.insert(words.end(), Word{.text = std::string(text), .size = size});
  }
  w->shown = ui.t(text);
  w->unit = ui.canvas.unit(), w->english = ui.L.on;
  w->width = ui.canvas.width(w->shown, {.size = size});
  return *w;
}

void MapView::label(dvec2 place, std::string_view text, double size, Color color, vec2 by) {
  const vec2 p = at(place) + by;
  if (!sees(p)) return;
  Word& w = word(text, size);
  const Rect first(p.x - (w.width + 8) / 2, p.y - size / 2 - 3, w.width + 8, size + 6);
  const auto write = [&](vec2 aside, double apart = 0) {
    const Rect plate = first.moved(aside.x * first.w, aside.y * (size + 7));
    if (!free(plate.in(-apart))) return false;
    w.aside = aside;
    take(plate);
    ui.canvas.box(plate, {.fill = PLATE, .edge = color.faded(0.35), .line = 1, .radius = 3});
    ui.canvas.text({plate.x + 4, plate.y + 3 + 0.87 * size}, w.shown, {.size = size, .color = color});
    return true;
  };
  const bool was_aside = !big() && w.aside != vec2(0);
  if (write(vec2(0), was_aside ? 5 : 0) || (was_aside && write(w.aside))) return;  // it doesn't tremble between two places
  for (const float far : {0.6f, 1.1f}) {
    if (far > 1 && first.w > 60) return;  // one would look for the place elsewhere
    for (const float rows : {0.f, 1.f, -1.f, 2.f, -2.f})
      for (const float columns : {0.f, far, -far}) if (write({columns, rows})) return;
  }
}

void MapView::sign(vec2 p, std::string_view sign, double size, Color color, double down) const {
  ui.canvas.text({p.x - 12, p.y + down}, sign, {.size = size, .color = color, .rim = 1.5, .align = CENTRE, .width = 24});
}
void MapView::beacon(dvec2 place, std::string_view text, double size, Color color) const {
  const vec2 p = at(place);
  if (sees(p)) sign(p, text, size, color, 0.4 * size);
  else if (const auto edge = rim(p)) sign(*edge, text, size, color, 0.4 * size);
}

// ---- shapes

void MapView::square(vec2 p, double side, Color fill, Color edge) const {
  ui.canvas.box({p.x - side / 2 - 1, p.y - side / 2 - 1, side + 2, side + 2}, {.fill = black(0.55), .radius = 2});
  ui.canvas.box({p.x - side / 2, p.y - side / 2, side, side}, {.fill = fill, .edge = edge, .line = edge.a > 0 ? 1.2 : 0, .radius = 1});
}

void MapView::line(std::span<const dvec2> way, Color color, double width) const {
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const vec2 from = at(way[i]), to = at(way[i + 1]);
    if (sees(from) && sees(to)) ui.canvas.line(from, to, width, color);
  }
}
void MapView::circle(dvec2 middle, double metres, Color color, double width) const {
  std::array<dvec2, 49> way;
  for (size_t i = 0; i < way.size(); ++i) way[i] = middle + dvec2(std::cos(TAU * double(i) / 48), std::sin(TAU * double(i) / 48)) * metres;
  line(way, color, width);
}

void MapView::pin(vec2 tip, Color color, double s) const {
  const float k = float(s);
  const vec2 foot[] = {tip, tip + vec2(-4.5f, -7) * k, tip + vec2(4.5f, -7) * k};
  ui.canvas.disc(tip - vec2(0, 9 * k), 6.7 * s, black(0.5));
  ui.canvas.polygon(foot, color);
  ui.canvas.disc(tip - vec2(0, 9 * k), 5.5 * s, color);
  ui.canvas.disc(tip - vec2(0, 9 * k), 2.2 * s, {0.05, 0.05, 0.05});
}
