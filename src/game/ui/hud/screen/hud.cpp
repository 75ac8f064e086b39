#include "game/ui/hud/screen/hud.h"
#include "engine/base/profile.h"
#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/skills/subclasses.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/land/scenery/screen/quality.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--hudk=1.3", "the size of the HUD"};
constexpr Color POINTS{0.08, 0.14, 0.26, 0.85};
constexpr double SIZES[] = {0.8, 0.9, 1, 1.15, 1.3, 1.5}, LARGEST_ON_PHONE = 1.15;

std::string points(i64 n, const char* of, const std::string& key) { return phrase("+%d %s de %s - apasă %s", n, n == 1 ? "punct" : "puncte", of, key); }
}  // namespace

Hud::Hud(Screen& s) : screen(s), names(s), now(s.window.size(), s.ui.fingers()) {
  const double kept = s.settings.get("screen", "hud").real(s.ui.phone() ? 1.15 : 1);
  set_size(s.main.args.real("--hudk=", kept));
  s.ui.layers.add(UI::UNDER, [this] { begin(); });
  s.ui.layers.add(UI::HUD, [this] {
    if (!screen.player) return;
    screen.ui.vignette(screen.ui.size(), 0.22);
    const auto held = scaled();
    draw_top();
    if (!screen.ui.fingers()) draw_picture_line();
  });
  s.ui.layers.add(UI::BETWEEN, [this] {
    if (!screen.player) return;
    bool window = false;
    screen.windows->each_place([&](const Rect& r) { take(r), window = true; });
    const auto held = scaled();
    if (!window || !screen.ui.fingers()) draw_points();  // a phone's window leaves room for what the server says alone
  });
  s.test->reports.add(SelfTest::HUD, [this](double) {
    const i64 frames = std::exchange(timed, 0);
    const double ms = double(std::exchange(spent, 0)) / 1000;
    return frames ? phrase("hud_draw_ms=%.2f (%d frames)", ms / double(frames), frames) : "";
  });
  s.ui.layers.add(UI::WORDS, [this] { if (screen.player) names.draw(); });
}

// ---- size

std::vector<double> Hud::sizes() const {
  constexpr double ALIKE = 0.05;
  std::vector<double> all;
  for (const double size : SIZES)
    if (size <= (screen.ui.phone() ? LARGEST_ON_PHONE : 9) && (all.empty() || all.back() < roomy() - ALIKE)) all.push_back(size);
  return all;
}
void Hud::set_size(double size) { chosen = clamp(size, SIZES[0], screen.ui.phone() ? LARGEST_ON_PHONE : std::end(SIZES)[-1]); }

double Hud::roomy() const {
  const vec2 window = screen.window.size() / float(screen.ui.zoom), most = window / HudPlaces::least(window, screen.ui.fingers());
  return std::min(most.x, most.y);
}
double Hud::scale() const { return std::min(chosen, roomy()); }
Canvas::Held Hud::scaled() const { return screen.ui.canvas.scaled({0, 0}, scale() * screen.ui.zoom / screen.ui.canvas.unit()); }
Rect Hud::pixels(const Rect& r) const { return screen.ui.canvas.on_screen(r); }

// ---- what it shows itself

void Hud::drawn() {
  const i64 now_spent = microseconds() - from;
  Profile::add("draw_hud", now_spent);
  spent += now_spent;
  ++timed;
}

void Hud::begin() {
  const Timed places("hud");
  from = microseconds();
  taken.begin(screen.window.size());
  now = HudPlaces(screen.window.size() / float(screen.ui.zoom * scale()), screen.ui.fingers());
  ++pictures;
  if (screen.ui.seconds < second + 1) return;
  fps = int(std::lround(pictures / (screen.ui.seconds - second)));
  second = screen.ui.seconds;
  pictures = 0;
}

void Hud::draw_top() {
  Room room(now.top, 8);
  const Rect all = room;
  draw_banner(room);
  top(room);
  if (room.y > all.y) take({all.x, all.y, all.w, room.y - all.y});
  now.below(room.y);
}

bool Hud::fits_top(const Room& room, double height) const {
  return now.hands == HudPlaces::ROOMY || room.y == now.top.y || room.y + height < now.top.bottom();
}

void Hud::draw_banner(Room& room) {
  const std::optional<Banner> banner = banners.first();
  if (!banner) return;
  constexpr double EDGE = 8, STEP = 16;
  UI& ui = screen.ui;
  const double width = std::min(double(room.w), clamp(ui.size().x - 720, 380, 760)), inner = width - 2 * EDGE;
  const Pen pen{.size = 13, .color = UI::TEXT, .align = CENTRE, .width = inner};
  const std::string line = ui.t(banner->line);
  const double title = ui.canvas.width(ui.t(banner->title), {.face = TITLE, .size = 16});
  const Rect row = room.top(38 + std::max(STEP, ui.canvas.lines_height(line, pen, STEP)));
  const Rect plate(row.x + (row.w - width) / 2, row.y, width, row.h);
  ui.glass(plate, UI::BLUE, 0.5);
  ui.heading({plate.x, plate.y + 23}, banner->title, 16 * std::min(1.0, inner / std::max(1.0, title)), UI::BLUE.toward(WHITE, 0.4), CENTRE, width);
  ui.canvas.lines({plate.x + EDGE, plate.y + 43}, line, pen, STEP);
}

std::optional<Rect> Hud::fit(vec2 size, const Rect& within, vec2 wish, const Rect& was) const {
  constexpr float ACROSS = 24, DOWN = 12;  // from one try to the next
  const vec2 most = vec2(within.w, within.h) - size, first = most * wish;
  const Rect him = names.own_figure();
  const auto outward = [](float first, float most, float step, auto&& fits) {
    for (float by = 0; by <= most; by += step)
      for (const float at : {first + by, first - by}) if (at >= 0 && at <= most && fits(at)) return true;
    return false;
  };
  Rect r(0, 0, size.x, size.y);
  const bool found = outward(first.x, most.x, ACROSS, [&](float x) {
    return outward(first.y, most.y, DOWN, [&](float y) {
      r.x = within.x + x, r.y = within.y + y;
      return (r == was || !overlap(r, him)) && free(r);
    });
  });
  return found ? std::optional(r) : std::nullopt;
}

void Hud::draw_points() {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const i64 skills = me.growth.skills_left(me.level), marks = me.growth.marks_left(me.level);
  const bool path = me.level >= PATH_LEVEL && me.growth.path.empty(), craft = me.level >= SUB_LEVEL && !path && me.growth.subclass.empty();
  if ((skills <= 0 && marks <= 0 && !path && !craft) || screen.notices.crowded() || screen.notices.deaf.first() || (ui.fingers() && ui.writing())) return;
  std::string text;
  double width = 0;
  const auto add = [&](const std::string& more) {  // as much as there is room for
    const std::string both = text.empty() ? more : text + "   ·   " + more;
    const double wide = ui.canvas.width(both, {.size = 13}) + 30;
    if (!text.empty() && wide > now.points.w) return;
    text = both, width = wide;
  };
  if (path) add(ui.t(phrase("alege-ți drumul - apasă %s", screen.keys.name_of("skills"))));
  if (craft) add(ui.t(phrase("alege-ți subclasa - apasă %s", screen.keys.name_of("sub"))));
  if (skills > 0) add(ui.t(points(skills, "skill", screen.keys.name_of("skills"))));
  if (marks > 0) add(ui.t(points(marks, "status", screen.keys.name_of("stats"))));
  const auto box = fit({width, 24}, now.points, {0.5, now.hands == HudPlaces::ROOMY ? 1 : 0}, points_at);
  points_at = box.value_or(Rect());
  if (!box) return;
  ui.canvas.box(*box, {.fill = POINTS, .edge = UI::BLUE.faded(0.4), .line = 1, .radius = 12});
  ui.text_raw({box->x, box->y + 16.5}, text, 13, UI::BLUE.toward(WHITE, 0.4), CENTRE, width);
  take(*box);
}

void Hud::draw_picture_line() {
  UI& ui = screen.ui;
  const vec2 size = ui.size();
  picture_line.show(ui.canvas, {0, 0, size.x, size.y}, ui.seconds, [&] {
    const Pen faint{.size = 11, .color = UI::TEXT.faded(0.45), .rim = 1.5};
    const std::string line = ui.t(phrase("Grafică: %s (F2)   ·   %d cadre/s", screen.picture->preset().name, fps));
    const double x = size.x - 12 - ui.canvas.width(line, faint);
    if (x > screen.fight->skills.ground().right() + 8) ui.canvas.text({x, size.y - 9}, line, faint);
  });
}
