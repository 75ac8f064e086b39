#include "game/ui/hud/screen/own_state.h"
#include "engine/base/text.h"
#include "engine/canvas/seldom.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/progression.h"
#include "game/people/player/screen/seen.h"
#include "game/things/items/screen/goods_art.h"
#include "game/things/requests/requests.h"
#include "game/things/wardrobe/cosmetics.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr Color LIFE{0.74, 0.17, 0.14}, ENERGY{0.24, 0.5, 0.86}, NAME{1, 0.9, 0.62};
constexpr Color EMPTY{0.4, 0.38, 0.34};
constexpr Color POISON{0.6, 0.95, 0.4}, FROST{0.65, 0.88, 1};
constexpr double POTION = 44, POTION_STEP = 52;

class OwnState {
 public:
  explicit OwnState(Screen& screen) : screen(screen) {}
  void draw();
  void warn();  // over windows

 private:
  void draw_plate(const Rect& plate) const;
  void draw_conditions(const Rect& line) const;
  void draw_medallion(vec2 middle) const;
  static Rect potion(const Rect& row, i64 which);  // 0: of life, 1: of energy
  void draw_supplies(const Rect& row) const;
  void draw_potion(const Rect& r, const char* action, const char* kind, Color color) const;
  void draw_experience(const Rect& r) const;
  double experience() const;  // the part of what his level takes

  Screen& screen;
  Seldom state{1.0 / 20}, supplies{1.0 / 20};
  double life = 1, pain = 0;  // the part he had in the last frame; how much its loss still shows, 0 to 1
  i64 hp = 0;                 // the same as a number: better armour only makes the part smaller
};

void OwnState::draw() {
  const auto held = screen.hud->scaled();
  const HudPlaces places = screen.hud->places();
  const double now = screen.main.clock;
  screen.hud->take(places.own);
  state.show(screen.ui.canvas, places.own, now, [&] { draw_plate(places.own); });
  draw_conditions(places.conditions);
  const Rect row = screen.fight->skills.ground();
  if (screen.ui.fingers() || row.w <= 0) return;
  screen.hud->take({row.x, row.y, row.w, screen.ui.size().y - row.y});
  supplies.show(screen.ui.canvas, row, now, [&] { draw_supplies(row); });
  for (const i64 which : {0, 1})
    if (screen.ui.area(potion(row, which), which ? "pot2" : "pot1").pressed) screen.main.calls.send(SERVER, c_item{"potion", which});
}

Rect OwnState::potion(const Rect& row, i64 which) {
  return {row.right() - SkillBar::MARGIN - POTION_STEP * double(2 - which), row.y + SkillBar::MARGIN, POTION, POTION};
}

/// While a window is open nobody looks at his plate: the edge of the screen tells that he loses life, or has little left.
void OwnState::warn() {
  constexpr double LITTLE = 0.35, FADES = 1.2, WIDE = 0.05;  // parts of his life and of the screen; seconds
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const double now = FightBars::share(me.hp, me.max_hp);
  if (me.hp < hp && now < life - 0.005) pain = std::min(1.0, pain + 0.35 + 3 * (life - now));
  life = now;
  hp = me.hp;
  pain = std::max(0.0, pain - ui.step_time / FADES);
  if (me.dead || !screen.windows->beam()) return;
  const double little = now < LITTLE ? 0.45 + 0.2 * std::sin(5 * ui.seconds) : 0, a = 0.6 * std::max(pain, little);
  if (a < 0.02) return;
  const vec2 s = ui.size();
  const double wide = WIDE * std::max(s.x, s.y);
  const Color red = LIFE.faded(a), none = LIFE.faded(0);
  ui.canvas.fade({0, 0, s.x, wide}, red, none);
  ui.canvas.fade({0, s.y - wide, s.x, wide}, none, red);
  ui.canvas.fade({0, 0, wide, s.y}, red, none, none, red);
  ui.canvas.fade({s.x - wide, 0, wide, s.y}, none, red, red, none);
}

/// At the skills' right end, and below them.
void OwnState::draw_supplies(const Rect& row) const {
  draw_potion(potion(row, 0), "pot1", "hp", goods_art::RED);
  draw_potion(potion(row, 1), "pot2", "en", goods_art::BLUE);
  draw_experience({row.x, screen.ui.size().y - 15, row.w, 10});
}

double OwnState::experience() const { return FightBars::share(screen.player->xp, progression::threshold(screen.player->level)); }

void OwnState::draw_plate(const Rect& plate) const {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  ui.glass(plate);
  draw_medallion({48, 49});

  const double left = 84, width = plate.right() - 10 - left;
  const Reported* told = me.pockets.find<Reported>();
  const u32 worn = told ? told->last.cosmetics : 0;
  const Color bought = cosmetics::name_color(worn), color = bought.a > 0 ? bought : NAME;
  const Pen name{.face = TITLE, .size = UI::NORMAL, .color = color, .lower = color * 0.82};
  const Pen small{.size = UI::TINY, .color = UI::MUTED.toward(WHITE, 0.25), .rim = 1.5, .align = RIGHT, .width = width};
  const double room = left + width - ui.canvas.text({left, 30}, worn & cosmetics::PATRON ? me.label + "  ◆" : me.label, name) - 8;
  const ClassRow* klass = find_class(me.klass);
  const SpeciesRow* race = find_race(me.race);
  const std::string what = ui.t(klass ? klass->name : ""), whole = phrase("%s · %s", what, ui.t(race ? race->name : ""));
  const bool fits = ui.canvas.width(whole, small) <= room;
  ui.canvas.text({left, 30}, ui.canvas.shortened(fits ? whole : what, small, room), small);

  ui.bar({left, 37, width, 14}, FightBars::share(me.hp, me.max_hp), LIFE, phrase("%s / %s", ui.L.grouped(me.hp), ui.L.grouped(me.max_hp)), 11);
  ui.bar({left, 57, width, 6}, me.energy / 100, ENERGY);
  Pen line = small;
  line.size = 11;
  const std::string others = phrase("☺ %d", screen.main.players.size()), deeds = phrase("⚔ %s   ", ui.L.grouped(me.kills)) + others;
  line.color = UI::GOLD;
  line.align = LEFT;
  const double taken = ui.canvas.text({left, 78}, phrase("◈ %s", ui.L.grouped(me.kreds)), line) - left + 8;
  line.color = small.color;
  line.align = RIGHT;
  ui.canvas.text({left, 78}, taken + ui.canvas.width(deeds, line) <= width ? deeds : others, line);
}

void OwnState::draw_conditions(const Rect& line) const {
  const u8 state = screen.player->pockets.of<Reported>().last.state;
  Pen pen{.face = STRONG, .size = screen.hud->readable(13), .shadow = 0, .rim = 2};
  double x = line.x;
  for (const auto& [bit, text, color] : {std::tuple(PlayerRecord::POISONED, "☠ otrăvit", POISON), {PlayerRecord::CHILLED, "❄ înghețat", FROST}}) {
    if (!(state & bit)) continue;
    pen.color = color;
    x = screen.ui.canvas.text({x, line.y + 14}, screen.ui.t(text), pen) + 14;
  }
  if (x > line.x) screen.hud->take({line.x, line.y, x - line.x, line.h});
}

void OwnState::draw_medallion(vec2 m) const {
  UI& ui = screen.ui;
  ui.canvas.box({m.x - 25, m.y - 25, 50, 50}, {
      .fill = {0.12, 0.1, 0.08, 0.95},
      .lower = {0.03, 0.026, 0.022, 0.95},
      .edge = UI::GOLD_DIM,
      .line = 1,
      .radius = 25,
  });
  ui.canvas.arc(m, 28, 4, 0, TAU, black(0.6));
  if (experience() > 0) ui.canvas.arc(m, 28, 4, -PI / 2, TAU * experience(), EXPERIENCE.toward(WHITE, 0.2));
  ui.heading({m.x - 25, m.y + 7}, std::to_string(screen.player->level), 20, UI::GOLD, CENTRE, 50);
}

void OwnState::draw_potion(const Rect& r, const char* action, const char* kind, Color color) const {
  UI& ui = screen.ui;
  const auto pots = screen.player->bag.pots.find(kind);
  const i64 count = pots == screen.player->bag.pots.end() ? 0 : pots->second;
  ui.slot(r, count > 0 ? color : EMPTY, count > 0);
  goods_art::flask(ui.canvas, r.middle(), count > 0 ? color : EMPTY, 0.7);
  ui.key_cap({r.x - 4, r.y - 6}, screen.keys.name_of(action), UI::TINY);
  ui.text_raw({r.x, r.bottom() - 5}, std::to_string(count), UI::SMALL, WHITE, RIGHT, r.w - 5);
}

void OwnState::draw_experience(const Rect& r) const {
  const Player& me = *screen.player;
  const std::string label = phrase("exp %d / %d  ·  %.1f%%", me.xp, progression::threshold(me.level), 100 * experience());
  screen.ui.bar(r, experience(), EXPERIENCE, label, 9, 10);
}
}  // namespace

void add_own_state(Screen& screen) {
  const auto state = std::make_shared<OwnState>(screen);
  screen.ui.layers.add(UI::HUD, [&screen, state] { if (screen.player) state->draw(); });
  screen.ui.layers.add(UI::WINDOWS, [&screen, state] { if (screen.player) state->warn(); });
}
