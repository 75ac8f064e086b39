#include "game/fight/monster/screen/card.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/words.h"
#include "game/fight/elements/elements.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/materials.h"
#include "game/things/items/screen/item_cell.h"
#include "game/things/runes/engraver.h"
#include "game/things/runes/runes.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch SWITCH{"--mobinfo=12,20 --mobinfolog", "asks about the nearest monster; prints what it may leave"};
constexpr double SHOWN = 9, FADES = 0.6, FRESH = 8;  // seconds; asked again before that, it only stays longer
constexpr double REACH = 60;                         // metres
constexpr double STILL = 6, QUICK = 0.4;             // pixels and seconds between which a press of the right button is a click
constexpr double HIGH = 150;                         // as it mostly is
constexpr double CELL = 34, APART = 6, CHIP = 18;

Color danger(i64 above) {  // levels above the player's
  return above >= 6 ? Color{1, 0.42, 0.36} : above >= 3 ? Color{1, 0.66, 0.4} : above <= -6 ? Color{0.72, 0.72, 0.72} : Color{1, 0.86, 0.62};
}
std::string percent(double chance) { return chance >= 0.995 ? "100%" : chance < 0.01 ? "<1%" : phrase("%d%%", std::llround(chance * 100)); }
/// "Runa Lunii", or the family with the short names of all that are in it.
std::string named(const std::vector<const runes::Engraving*>& any) {
  if (any.size() == 1) return any[0]->name;
  std::vector<std::string> names;
  for (const runes::Engraving* sign : any) names.push_back(sign->short_name);
  return any[0]->chip() ? phrase("Un cip: %s", joined(names)) : phrase("O rună: %s", joined(names));
}
}  // namespace

MonsterCard::MonsterCard(Screen& s, Mobs& mobs, const PickedFoe& picked) : screen(s), mobs(mobs), picked(picked) {
  s.wants.add(Screen::MONSTERS, [this](const Event& e) {
    if (screen.player && e.kind == Event::BUTTON && e.button == RIGHT_BUTTON) hear(e);
    return false;  // the same button turns the camera
  });
  s.steps[Screen::AFTER_BODIES].add(Screen::NEAR, [this](double dt) { step(dt); });
  s.hud->top.add(Hud::MONSTER, [this](Room& room) { if (clear > 0 && now() && screen.hud->fits_top(room, HIGH)) draw(room); });
  add_trials();
}

void MonsterCard::hear(const Event& e) {
  if (e.down) {
    pressed_at = e.at;
    pressed = screen.ui.seconds;
  } else if (glm::distance(pressed_at, e.at) < STILL * screen.window.density() && screen.ui.seconds - pressed < QUICK) show(picked.under(e.at));
}

void MonsterCard::show(const Mob* m) {
  if (m && m->number == number && since < FRESH) {
    since = 0;
    return;
  }
  number = m ? m->number : -1;
  since = clear = 0;
  if (!m) return;
  const i64 from = microseconds();
  const Ground& ground = screen.main.world.ground;
  odds = {};
  if (!copy_at(dvec3(m->at)))  // in expeditions and raids none leaves anything
    odds = LootOdds::of(m->row().key, m->last.level, m->row().rank, screen.player->klass,
                        {ground.tower.inside(dvec3(m->last.position)), engraver::old_ground(ground, m->last.position), mobs.neon.first(*m)});
  if (!screen.main.args.has("--mobinfolog")) return;
  std::string all;
  for (const auto& [row, chance] : odds.materials) all += phrase(" %s %.4f", row->key, chance);
  say("MOBINFO %s level %d: things %.3f x%d,%s (%d us)", m->row().key, m->last.level, odds.any_thing, odds.draws, all, microseconds() - from);
}

const Mob* MonsterCard::now() const { return number < 0 ? nullptr : mobs.find(number); }

void MonsterCard::step(double dt) {
  if (number < 0) return;
  since += dt;
  const Mob* m = now();
  const bool stays = m && m->is_alive() && screen.player && distance(m->at, screen.drawn_at) <= REACH && since < SHOWN;
  clear = clamp(clear + (stays ? 5 : -3) * dt, 0, 1);
  if (!m || (!stays && clear == 0)) show(nullptr);
}

// ---- what it shows

void MonsterCard::draw(Room& below) {
  UI& ui = screen.ui;
  const Mob& m = *now();
  const double width = std::min(double(below.w), clamp(ui.size().x - 660, 380, 600));
  const double high = ui.height_of(width - 28, [&](Room& room) { write(room, m); }) + 14;
  const Rect place = below.top(high);
  const Rect all(place.middle().x - width / 2, place.y - (1 - clear) * 8, width, high);
  const auto faded = ui.canvas.faded(clear * clamp((SHOWN - since) / FADES, 0, 1));
  const Color color = danger(m.last.level - screen.player->level);
  ui.canvas.box(all, {.fill = UI::TOP.faded(0.9), .lower = UI::BOTTOM.faded(0.92), .edge = color.faded(0.55), .line = 1, .radius = 9, .shadow = 12});
  ui.canvas.fade({all.x + 8, all.y + 1, all.w - 16, 16}, color.faded(0.16), color.faded(0));
  Room room(all.in(14, 8));
  write(room, m);
}

void MonsterCard::write(Room& room, const Mob& m) {
  constexpr const char* SIGNS[] = {"", "★  ", "♛  "};  // by rank
  UI& ui = screen.ui;
  const Kind& kind = m.row();
  room.gap = 0;
  const Rect head = room.top(40);
  const Color color = danger(m.last.level - screen.player->level);
  ui.canvas.text({head.x, head.y + 17}, SIGNS[kind.rank] + ui.t(m.title()), {.face = TITLE, .size = 17, .color = color, .align = CENTRE, .width = head.w});
  const std::string more = known.first(m);
  const bool leaves = !odds.things.empty() || !odds.materials.empty();
  const std::string below = !more.empty() ? more : leaves ? phrase("Nv. %d   ·   poate lăsa", m.last.level) : phrase("Nv. %d", m.last.level);
  ui.text({head.x, head.y + 33}, below, 11, UI::MUTED.toward(WHITE, 0.2), CENTRE, head.w);
  if (*kind.elements) write_elements(room.top(20), kind.elements, m.last.level);
  if (!odds.things.empty()) draw_things(room.top(CELL + 10));
  write_materials(room);
  foot(room, m);
}

void MonsterCard::write_elements(const Rect& r, std::string_view letters, i64 level) {
  UI& ui = screen.ui;
  const double lands = element_factor(letters, level, [this](char e) { return screen.player->gear.bonus(e); });
  std::vector<std::pair<std::string, Color>> pieces;
  for (const char letter : letters) if (const Element* e = element(letter)) pieces.emplace_back("◆ " + ui.t(e->name) + "   ", e->color);
  const Color how = lands > 1.005 ? Color{0.55, 1, 0.6} : lands < 0.995 ? Color{1, 0.62, 0.5} : UI::TEXT;
  pieces.emplace_back("·   " + ui.t(phrase("loviturile tale: %d%%", std::llround(lands * 100))), how);
  double width = 0;
  for (auto& [text, color] : pieces) width += ui.canvas.width(text, {.size = UI::SMALL});
  double x = r.middle().x - width / 2;
  for (auto& [text, color] : pieces) x = ui.canvas.text({x, r.y + 13}, text, {.size = UI::SMALL, .color = color});
}

void MonsterCard::draw_things(const Rect& r) {
  UI& ui = screen.ui;
  const std::string words = ui.t("Echipament") + "  " + (odds.draws > 1 ? ui.t(phrase("până la %d obiecte", odds.draws)) : percent(odds.any_thing));
  const Pen pen{.size = UI::SMALL};
  const double text = ui.canvas.width(words, pen) + 12, count = double(odds.things.size());
  const double size = std::min<double>(CELL, (r.w - text + APART) / count - APART), cells = count * (size + APART) - APART;
  double x = r.middle().x - (text + cells) / 2;
  ui.canvas.text({x, r.y + 26}, words, pen);
  x += text;
  for (const ItemRow* thing : odds.things) {
    const Rect cell(x, r.y + 4 + (CELL - size) / 2, size, size);
    const bool over = ui.area(cell, thing->id, PASSES).over;
    item_cell(screen, cell, thing->id, {.over = over});
    if (over) item_tip(screen, thing->id);
    x += size + APART;
  }
}

void MonsterCard::write_materials(Room& room) {
  UI& ui = screen.ui;
  const Pen pen{.size = 11};
  struct Chip { std::string text; Color color; double width; };
  std::vector<std::vector<Chip>> lines(1);
  double used = 0;
  const auto add = [&](const std::string& words, Color color, double chance) {
    Chip chip{ui.t(words) + "  " + percent(chance), color, 0};
    chip.width = ui.canvas.width(chip.text, pen) + 22;
    if (!lines.back().empty() && used + chip.width > room.w) {
      lines.emplace_back();
      used = 0;
    }
    used += chip.width + APART;
    lines.back().push_back(std::move(chip));
  };
  for (const auto& [row, chance] : odds.materials) add(row->name, row->color, chance);
  for (const auto& [any, chance] : odds.signs) add(named(any), any[0]->color, chance);
  for (const auto& line : lines) {
    const Rect r = room.top(CHIP + 4);
    double width = -APART;
    for (const Chip& c : line) width += c.width + APART;
    double x = r.middle().x - width / 2;
    for (const Chip& c : line) {
      const Rect pill(x, r.y + 2, c.width, CHIP);
      ui.canvas.box(pill, {.fill = white(0.05), .edge = c.color.faded(0.35), .line = 1, .radius = CHIP / 2});
      ui.canvas.disc({pill.x + 10, pill.middle().y}, 3, c.color);
      ui.canvas.text({pill.x + 17, pill.y + 13}, c.text, pen);
      x += c.width + APART;
    }
  }
}

// ---- trials

/// Asks about the nearest monster in the picture by a real click.
static Task<> click_nearest(Screen& s, double when) {
  while (!s.player || s.main.clock < when) co_await next_step();
  const Mob* nearest = nullptr;
  std::optional<vec2> at;
  double reach = 30;
  const Rect picture(0, 0, s.view.size().x, s.view.size().y);
  s.fight->mobs.each([&](const Mob& m) {
    const double far = distance(m.at, s.drawn_at);
    if (!m.last.alive || far >= reach) return;
    const auto seen = s.view.project(m.over(0.6));
    if (!seen || !picture.holds(*seen) || s.ui.on_window(*seen)) return;
    reach = far;
    nearest = &m;
    at = seen;
  });
  if (!nearest) {
    say("AUTOTEST mobinfo test: nobody in sight");
    co_return;
  }
  say("AUTOTEST mobinfo test: %s at (%.0f, %.0f)", nearest->row().key, at->x, at->y);
  for (const bool down : {true, false}) s.window.put({.kind = Event::BUTTON, .down = down, .button = RIGHT_BUTTON, .at = *at});
}

void MonsterCard::add_trials() {
  const std::string times = screen.main.args.text("--mobinfo=");
  for (const std::string_view t : split(std::string_view(times), ',')) if (!t.empty()) screen.tasks.run(click_nearest(screen, to_real(t)));
}
