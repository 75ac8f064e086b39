#include "engine/base/switches.h"
#include "engine/canvas/plane.h"
#include "game/hub/screen/screen.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--openmap", "the map is open"};
constexpr double PIN_REACH = 14, STEP = 1.4, FIRST = 2.2;  // how near a click takes the pin away; how much a button enlarges; at first
constexpr Color BAR{1, 0.95, 0.85}, GROUND{0.06, 0.07, 0.06};

class WorldMap {
 public:
  WorldMap(Screen& screen, Maps& maps) : screen(screen), maps(maps), ui(screen.ui), view(ui) {}
  void open();
  void draw();

 private:
  void draw_buttons();
  void draw_scale() const;
  bool button(const Rect& r, const char* sign) const;
  dvec2 own() const { return {screen.drawn_at.x, screen.drawn_at.z}; }

  Screen& screen;
  Maps& maps;
  UI& ui;
  MapView view;
  const maps::Sheet* sheet = &maps::VALLEY;
  Plane sight;
};

void WorldMap::open() {
  sheet = &maps::sheet_of(own().x, own().y);
  sight = {.low = sheet->low, .high = sheet->high, .frame = sight.frame, .centre = own(), .zoom = FIRST};
}

void WorldMap::draw() {
  const vec2 all = ui.size();
  const double across = std::max(18.0, 0.04 * all.x), down = std::max(56.0, 0.08 * all.y);
  sight.frame = {across, down, all.x - 2 * across, all.y - 2 * down + 26};
  sight.keep_inside();
  const Rect& s = sight.frame;
  ui.canvas.fill({0, 0, all.x, all.y}, {0.01, 0.012, 0.015, 0.78});
  ui.panel(s.in(-10));
  ui.canvas.fill(s, GROUND);
  const Touch t = ui.area({0, 0, all.x, all.y}, "sheet", HOLDS);
  if (sight.hear(t)) maps.toggle_pin(sight.place(t.at), PIN_REACH / sight.scale());

  view.begin({.sheet = sheet, .centre = sight.centre, .middle = s.middle(), .scale = sight.scale(), .frame = s});
  {
    const auto clip = ui.canvas.within(s);
    view.draw_sheet(maps.picture(*sheet));
    view.take({s.right() - 48, s.y + 10, 48, 116});  // the buttons
    view.take({s.x + 10, s.bottom() - 40, 100 * sight.scale() + 16, 40});  // the scale
    maps.mark(view);
  }
  const double title = ui.canvas.width(ui.t(sheet->title), {.face = TITLE, .size = 22});
  ui.heading({s.x, s.y - 22}, sheet->title, 22 * std::min(1.0, (s.w - 100) / title), {1, 0.9, 0.7}, CENTRE, s.w);
  const std::string legend = ui.t(
      phrase("trage: mută   ·   rotița / + −: mărește   ·   clic: pune un semn (clic pe semn: îl iei)   ·   %s / Esc: închide",
             screen.keys.name_of("map")));
  const double size = clamp(UI::SMALL * (s.w + 20) / ui.canvas.width(legend, {.size = UI::SMALL}), 7, UI::SMALL);
  ui.text_raw({s.x, s.bottom() + 26}, legend, size, {0.85, 0.8, 0.68, 0.8}, CENTRE, s.w);
  draw_scale();
  draw_buttons();
}

bool WorldMap::button(const Rect& r, const char* sign) const {
  const Touch t = ui.area(r, sign);
  ui.canvas.box(r, {.fill = {0.05, 0.05, 0.04, t.down ? 1.0 : 0.85}, .edge = t.over ? UI::GOLD : UI::GOLD_DIM, .line = 1.5, .radius = 5});
  const Color ink = t.over ? UI::GOLD.toward(WHITE, 0.4) : UI::GOLD;
  ui.canvas.text({r.x, r.y + r.h / 2 + 7}, sign, {.face = TITLE, .size = 18, .color = ink, .align = CENTRE, .width = r.w});
  return t.clicked;
}

void WorldMap::draw_buttons() {
  const Rect& s = sight.frame;
  if (button({s.right() - 40, s.y - 46, 34, 34}, "✕")) screen.windows->shut("map");
  if (button({s.right() - 44, s.y + 14, 32, 32}, "+")) sight.zoom_at(s.middle(), STEP);
  if (button({s.right() - 44, s.y + 52, 32, 32}, "−")) sight.zoom_at(s.middle(), 1 / STEP);
  if (button({s.right() - 44, s.y + 90, 32, 32}, "◎")) sight.centre = own();
}

void WorldMap::draw_scale() const {
  const vec2 from(sight.frame.x + 18, sight.frame.bottom() - 18), to = from + vec2(100 * sight.scale(), 0);
  for (const auto& [width, color] : {std::pair(4.0, black(0.45)), {2.0, BAR}}) {
    ui.canvas.line(from, to, width, color);
    for (const vec2& end : {from, to}) ui.canvas.line(end - vec2(0, 5), end + vec2(0, 5), width, color);
  }
  ui.canvas.text({from.x, from.y - 8}, "100 m", {.size = 11, .color = BAR, .rim = 2, .align = CENTRE, .width = to.x - from.x});
}

/// For a trial: a pin at a known place, and the map open.
Task<> show_for_trial(Screen& screen) {
  while (!screen.player) co_await next_step();
  co_await after(4);
  if (!screen.player) co_return;
  const vec3 at = screen.player->position();
  screen.maps->pin = dvec2(at.x + 60, at.z - 40);
  screen.windows->open("map");
}
}  // namespace

void add_world_map(Screen& screen, Maps& maps) {
  const auto map = std::make_shared<WorldMap>(screen, maps);
  screen.windows->add({.name = "map", .action = "map", .size = Windows::WHOLE, .draw = [map](Room&) { map->draw(); }, .opened = [map] { map->open(); },
                       .stays = [&screen] { return screen.player && !screen.player->dead; }});
  if (screen.main.args.has("--openmap")) screen.tasks.run(show_for_trial(screen));
}
