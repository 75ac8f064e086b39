#include "game/ui/tracker/screen/tracker.h"
#include "game/hub/screen/screen.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double SIGN = 22, STEP = 16, LEAST = 18;      // the column of signs; from line to line; a row's least height
constexpr double GAUGE = 200, GAUGE_ROOM = 9;
constexpr int CELLS = 10;
}  // namespace

Tracker::Tracker(Screen& s) : screen(s) {
  s.ui.layers.add(UI::HUD, [this] {
    if (!screen.player) return;
    const auto held = screen.hud->scaled();
    const HudPlaces places = screen.hud->places();
    const Rect& place = places.tracker;
    if (place.w <= 0 || (places.hands == HudPlaces::UPRIGHT && screen.ui.writing())) return;  // chat stands there then
    part.show(screen.ui.canvas, place, screen.main.clock, [&] { draw(place); });
    for (const Rect& r : written) screen.hud->take(r);
  });
}

void Tracker::draw(const Rect& place) {
  lines.clear();
  written.clear();
  tell(lines);
  const auto hands = screen.hud->places().hands;
  const bool learns = hands == HudPlaces::FLAT && screen.notices.deaf.first();  // there a newcomer reads his first steps
  const bool covered = learns || (hands == HudPlaces::UPRIGHT && screen.notices.crowded());
  if (lines.empty() || covered) return;
  UI& ui = screen.ui;
  struct Row { std::string text; double y, height; };
  static thread_local std::vector<Row> rows;
  rows.clear();
  Pen pen{.size = screen.hud->readable(UI::SMALL), .rim = 1.5, .align = RIGHT, .width = place.w - SIGN};
  const double step = pen.size * STEP / UI::SMALL;
  double y = place.y;
  for (const Line& line : lines) {
    std::string text = ui.t(line.text);
    const double height = std::max(LEAST, ui.canvas.lines_height(text, pen, step) + 2) + (line.gauge >= 0 ? GAUGE_ROOM : 0);
    if (y + height > place.bottom() && !rows.empty()) break;  // one is always shown
    rows.push_back({std::move(text), y, height});
    y += height;
  }
  const Rect ground(place.x - 40, place.y - 8, place.w + 48, y - place.y + 16);
  ui.shade_right(ground, 0.4);
  if (ground.right() < ui.size().x) ui.shade_right({ground.right() + 30, ground.y, -30, ground.h}, 0.4);  // no window's edge ends it
  for (size_t i = 0; i < rows.size(); ++i) {
    const Line& line = lines[i];
    const Row& row = rows[i];
    pen.color = line.color;
    ui.canvas.lines({place.x, row.y + pen.size}, row.text, pen, step);
    const double wide = SIGN + std::max(line.gauge >= 0 ? GAUGE : 0, std::min(pen.width, ui.canvas.width(row.text, pen)));
    written.push_back({place.right() - wide, row.y, wide, row.height});
    ui.canvas.text({place.right() - 18, row.y + pen.size}, line.mark, {.size = pen.size, .color = line.color, .rim = 1.5, .align = CENTRE, .width = 14});
    if (line.gauge >= 0) draw_gauge({place.right() - SIGN - GAUGE, row.y + row.height - 10}, line);
  }
}

/// Ten cells; the last three beat when it is nearly full.
void Tracker::draw_gauge(vec2 at, const Line& line) const {
  const double wide = (GAUGE - 2 * (CELLS - 1)) / CELLS;
  for (int i = 0; i < CELLS; ++i) {
    const double beat = line.gauge >= 0.8 && i >= CELLS - 3 ? 0.55 + 0.45 * std::sin(7 * screen.main.clock) : 1;
    const Rect cell(at.x + i * (wide + 2), at.y, wide, 5);
    screen.ui.canvas.fill(cell, black(0.55));
    screen.ui.canvas.fill({cell.x, cell.y, cell.w * clamp(line.gauge * CELLS - i, 0, 1), cell.h}, line.color.faded(0.92 * beat));
  }
}
