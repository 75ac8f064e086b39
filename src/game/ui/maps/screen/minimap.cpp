#include "engine/base/profile.h"
#include "engine/canvas/seldom.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr double REACH = 150;                                // metres from the middle of the disc to its edge
constexpr double LARGEST = 84, RIM = 8;                      // of its radius; round it
constexpr double SMALLEST = 9;                               // letters
constexpr vec2 MIDDLE{130, 94};                              // in its corner of the HUD
constexpr Rect PLAN{22, 0, 196, 184};
constexpr Color NAME{1, 0.9, 0.7}, NIGHT{0.7, 0.8, 1}, DAY{1, 0.95, 0.8};

class Minimap {
 public:
  Minimap(Screen& screen, Maps& maps) : screen(screen), maps(maps), ui(screen.ui), view(ui) {}
  void draw();

 private:
  void draw_ground(vec2 middle);
  void draw_marks(vec2 middle);
  void draw_rim(vec2 middle) const;
  void draw_words(const Rect& place) const;
  Maps::Line daytime() const;
  bool small() const { return radius < LARGEST; }  // in a phone's corner

  Screen& screen;
  Maps& maps;
  UI& ui;
  MapView view;
  double radius = LARGEST;
  Maps::Plan plan;
  Seldom marks{1.0 / 15}, words{0.5};  // the land moves with every step
};

void Minimap::draw() {
  std::optional<Timed> chooses(std::in_place, "minimap");
  const auto held = screen.hud->scaled();
  const Rect place = screen.hud->places().minimap;
  radius = std::min(LARGEST, place.w / 2 - RIM);
  const vec2 middle = vec2(place.x, place.y) + (small() ? vec2(place.w / 2) : MIDDLE);
  const auto ask = [&] { return maps.plans.first(small() ? Rect(place.x, place.y, place.w, place.w) : PLAN.moved(place.x, place.y)); };
  if (marks.due(screen.main.clock)) {
    ui.canvas.silent = true;
    plan = ask();
    ui.canvas.silent = false;
  }
  chooses.reset();
  const Timed timed("draw_minimap");
  if (!plan) draw_ground(middle);
  marks.show(ui.canvas, place, screen.main.clock, [&] { plan ? static_cast<void>(ask()) : draw_marks(middle); });
  words.show(ui.canvas, place, screen.main.clock, [&] { draw_words(place); });
  const Rect face(middle.x - radius - 6, middle.y - radius - 6, 2 * radius + 12, 2 * radius + 12);
  if ((!plan || plan.opens_map) && ui.area(face, "minimap").pressed) screen.windows->open("map");
  screen.hud->take(place);
}

void Minimap::draw_ground(vec2 m) {
  const dvec2 own(screen.drawn_at.x, screen.drawn_at.z);
  view.begin({.sheet = &maps::sheet_of(own.x, own.y), .centre = own, .middle = m, .scale = radius / REACH, .radius = radius});
  ui.canvas.disc(m + vec2(2, 3), radius + 7, black(0.35));
  ui.canvas.disc(m, radius + 1, {0.06, 0.07, 0.06});
  view.draw_sheet(maps.picture(*view.look().sheet));
}

void Minimap::draw_marks(vec2 m) {
  for (int k = 0; k < 6; ++k) ui.canvas.arc(m, radius - 1.5 * k, 1.6, 0, TAU, black(0.16 - 0.025 * k));
  maps.mark(view);
  draw_rim(m);
  if (maps.pin) {
    const i64 metres = whole(length(*maps.pin - view.look().centre));
    const Pen pen{.size = 10, .color = {1, 0.85, 0.35}, .rim = 2, .align = RIGHT, .width = 2 * radius};
    ui.canvas.text({m.x - radius, m.y + radius + 3}, phrase("⚲ %d m", metres), pen);
  }
  if (screen.ui.fingers()) return;
  const double cap = ui.key_cap({m.x - 88, m.y + 74}, screen.keys.name_of("map"), 10);
  ui.canvas.text({m.x - radius + cap - 1, m.y + radius + 3}, ui.t("harta"), {.size = 9, .color = {0.85, 0.8, 0.68, 0.75}, .rim = 2});
}

void Minimap::draw_rim(vec2 m) const {
  ui.canvas.arc(m, radius + 4, 6, 0, TAU, {0.05, 0.04, 0.03, 0.85});
  ui.canvas.arc(m, radius + 7, 1.4, 0, TAU, UI::GOLD.faded(0.9));
  ui.canvas.arc(m, radius + 1, 1.2, 0, TAU, UI::GOLD.faded(0.6));
  for (const vec2 way : {vec2(0, -1), vec2(1, 0), vec2(0, 1), vec2(-1, 0)}) {
    const bool north = way.y < 0;
    ui.diamond(m + way * (radius + 4), north ? 3.5 : 2.5, north ? UI::GOLD : UI::GOLD_DIM);
  }
  ui.heading({m.x - 20, m.y - radius + 14}, "N", 10, {1, 0.92, 0.7}, CENTRE, 40);
}

// ---- the words under it

Maps::Line Minimap::daytime() const {
  const bool night = screen.night() > 0.5;
  std::string text = ui.t(night ? "☾ noapte" : "☀ zi");
  if (screen.main.night() > 0.5 && screen.player->race == "noapte" && !small()) text += "  " + ui.t("+15% iuțeală");
  if (maps.channel > 0) text += phrase("   ·   CH%d", maps.channel) + (ui.fingers() ? "" : " (F9)");
  return {text, night ? NIGHT : DAY, 11};
}

/// On a phone there is room for two lines: where he is, and when.
void Minimap::draw_words(const Rect& place) const {
  double y = place.y + (small() ? place.w + 10 : 202);
  const auto write = [&](const std::string& text, Face face, double size, Color color) {
    ui.canvas.text({place.x, y}, text, {.face = face, .size = size, .color = color, .rim = 2, .align = CENTRE, .width = place.w});
    y += face == TITLE ? 16 : small() ? 13 : 15;
  };
  const std::string name = ui.t(plan ? plan.name : maps::place_name(screen.main.world.ground, screen.player->position()));
  const Face face = small() ? BODY : TITLE;
  const auto fitting = [&](const std::string& text, Face in, double most) {
    return clamp(std::floor(most * place.w / std::max<double>(place.w, ui.canvas.width(text, {.face = in, .size = most}))), SMALLEST, most);
  };
  const Pen smallest{.face = face, .size = SMALLEST};
  const std::string level = name.substr(std::min(name.rfind(" ("), name.size()));  // it stays whole
  const std::string land = name.substr(0, name.size() - level.size());
  write(ui.canvas.shortened(land, smallest, place.w - ui.canvas.width(level, smallest)) + level, face, fitting(name, face, 12), NAME);
  if (plan.below) {
    const std::string below = ui.t(plan.below.text);
    return write(below, BODY, fitting(below, BODY, 11), plan.below.color);
  }
  const Maps::Line day = daytime();
  write(day.text, BODY, day.size, day.color);
  if (small()) return;
  maps.lines.each([&](const auto& line) { if (const Maps::Line l = line()) write(ui.t(l.text), BODY, l.size, l.color); });
}
}  // namespace

void add_minimap(Screen& screen, Maps& maps) {
  screen.ui.layers.add(UI::HUD, [&screen, map = std::make_shared<Minimap>(screen, maps)] { if (screen.player) map->draw(); });
}
