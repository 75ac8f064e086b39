#include "game/ui/hud/screen/names.h"
#include <algorithm>
#include "engine/base/text.h"
#include "game/fight/duties/duties.h"
#include "game/fight/elements/elements.h"
#include "game/fight/monster/monster.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/roster.h"

namespace {
constexpr double PLAYERS_SEEN = 60, PEOPLE_SEEN = 40, MONSTERS_SEEN = 45;  // metres from the eye
constexpr double PLAYER_HEIGHT = 2.15;                                     // of a name over the feet, metres
constexpr vec2 BAR{76, 6};
constexpr Color PLAYER{0.7, 0.9, 1}, PLAYER_LIFE{0.28, 0.78, 0.3}, PERSON{0.6, 1, 0.6}, PROTECTOR{1, 0.83, 0.45};
constexpr Color WANTED{1, 0.82, 0.3}, MONSTER_LIFE{0.88, 0.14, 0.11};

Color color_of_gap(i64 levels) {
  if (levels >= 6) return {1, 0.35, 0.3};
  if (levels >= 3) return {1, 0.6, 0.35};
  if (levels <= -6) return {0.65, 0.65, 0.65};
  return {1, 0.82, 0.6};
}
bool overlap(const Rect& a, const Rect& b) { return a.x < b.right() && b.x < a.right() && a.y < b.bottom() && b.y < a.bottom(); }
bool free_of(const std::vector<Rect>& taken, const Rect& r) {
  return std::none_of(taken.begin(), taken.end(), [&](const Rect& t) { return overlap(r, t); });
}
Rect bar_under(vec2 anchor) { return {anchor.x - BAR.x / 2, anchor.y, BAR.x, BAR.y}; }
Duty duty_of(const Mob& m) { return duties::of(m.entry.tags["duty"].text()); }
}  // namespace

Names::Names(Screen& s) : screen(s) {
  s.ui.layers.add(UI::WORDS, [this] { if (screen.player) draw(); });
}

void Names::draw() {
  taken = screen.fight->bars.places;
  for (const Player& p : screen.main.players) if (&p != screen.player.get()) player(p);
  for (const Person& p : PEOPLE) person(p);
  monsters();
  screen.fight->floats.names = taken;
}

std::optional<vec2> Names::seen(const vec3& at, double reach) const {
  if (distance(at, screen.view.camera.at) > reach) return {};
  const auto pixel = screen.view.project(at);
  if (!pixel) return {};
  return *pixel * (screen.ui.size() / screen.view.size());
}

void Names::line(vec2 middle, std::string_view text, double size, Color color) const {
  constexpr double WIDTH = 600;
  screen.ui.canvas.text({middle.x - WIDTH / 2, middle.y}, text, {.size = size, .color = color, .shadow = 0, .rim = 2.5, .align = CENTRE, .width = WIDTH});
}

void Names::player(const Player& p) {
  const DrawnBody* body = screen.bodies.of(&p);
  if (!body) return;
  const auto anchor = seen(body->at + vec3(0, PLAYER_HEIGHT, 0), PLAYERS_SEEN);
  if (!anchor) return;
  // Not built yet. Guild, faction, rank and titles over the name; the colours of one's group and of foes.
  line(*anchor - vec2(0, 8), fill("%s  %s", p.label, screen.ui.t(fill("Nv. %d", p.level))), 14, PLAYER);
  screen.ui.bar(bar_under(*anchor), FightBars::share(p.hp, p.max_hp), PLAYER_LIFE);
  taken.push_back({anchor->x - 120, anchor->y - 44, 240, 54});
}

void Names::person(const Person& p) {
  const vec3 eye = screen.view.camera.at;
  if (length(p.at - dvec2(eye.x, eye.z)) > PEOPLE_SEEN) return;
  const vec3 feet(p.at.x, screen.main.world.ground.land_at(p.at.x, p.at.y), p.at.y);
  auto anchor = seen(feet + vec3(0, p.label_height, 0), PEOPLE_SEEN);
  if (!anchor) return;
  const vec2 window = screen.ui.size();
  const bool protector = p.is("victoria");
  if (protector) {  // she is tall: her name stays in the picture
    if (anchor->x < 150 || anchor->x > window.x - 150) return;
    anchor->y = std::clamp(anchor->y, 40.0f, window.y - 40);
  }
  if (!free_of(screen.fight->bars.places, {anchor->x - 60, anchor->y - 20, 120, 30})) return;
  line(*anchor - vec2(0, 8), screen.ui.t(p.name), 15, protector ? PROTECTOR : PERSON);
  // Not built yet. What the talk key does here, under the name of who is near.
  taken.push_back({anchor->x - 150, anchor->y - 30, 300, 48});
}

// ---- monsters

std::optional<Names::Label> Names::label(const Mob& m) const {
  if (!m.last.alive) return {};
  const auto anchor = seen(m.at + vec3(0, m.label_height(), 0), MONSTERS_SEEN);
  const vec2 window = screen.ui.size();
  if (!anchor || !Rect(0, 0, window.x, window.y).holds(*anchor)) return {};

  const Kind& kind = m.row();
  const bool wanted = m.last.marks & Monster::WANTED;
  const char* mark = wanted ? "♚ " : kind.rank == Kind::CHIEF ? "♛ " : kind.rank == Kind::STRONG ? "★ " : "";
  const std::string before = wanted ? screen.ui.t("CĂUTAT:") + " " : "";
  Label l{.mob = &m, .anchor = *anchor, .caption = fill("%s%s%s  %s", mark, before, screen.ui.t(kind.name), screen.ui.t(fill("Nv. %d", m.last.level)))};
  l.color = wanted ? WANTED : color_of_gap(m.last.level - screen.player->level);
  l.size = kind.rank == Kind::ORDINARY ? 14 : 15;
  const double width = std::clamp(screen.ui.canvas.width(l.caption, {.size = l.size}), 76.0, 300.0) + 8;
  const double height = 46 + (duty_of(m) != Duty::NONE ? 14 : 0) + (*kind.elements ? 13 : 0);
  l.place = {anchor->x - width / 2, anchor->y - 40, width, height};
  l.priority = (&m == screen.fight->picked.now() ? 100 : 0) + 10 * kind.rank;
  l.distance = distance(m.at, screen.drawn_at);
  return l;
}

void Names::monsters() {
  std::vector<Label> labels;
  screen.fight->mobs.each([&](const Mob& m) { if (auto l = label(m)) labels.push_back(std::move(*l)); });
  std::stable_sort(labels.begin(), labels.end(), [](const Label& a, const Label& b) { return a.priority != b.priority ? a.priority > b.priority : a.distance < b.distance; });

  const auto feet = seen(screen.drawn_at, 1000), head = seen(screen.drawn_at + vec3(0, 2, 0), 1000);
  if (feet && head) {  // nothing is written over the own figure
    const float top = std::min(head->y, feet->y);
    taken.push_back({head->x - 30, top, 60, std::max(head->y, feet->y) + 8 - top});
  }
  const vec2 window = screen.ui.size();
  const Rect area(8, 8, window.x - 16, window.y - 150);
  for (const Label& l : labels) {
    const Rect& r = l.place;
    const bool inside = r.x >= area.x && r.y >= area.y && r.right() <= area.right() && r.bottom() <= area.bottom();
    if (!inside || !free_of(taken, r.in(-2))) continue;
    taken.push_back(r);
    draw(l);
  }
}

void Names::draw(const Label& l) const {
  if (l.mob == screen.fight->picked.now()) {
    const vec2 tip = l.anchor - vec2(0, 30);
    screen.ui.canvas.polygon(std::array{tip, tip + vec2(-8, -10), tip + vec2(8, -10)}, PickedFoe::PALE);
  }
  line(l.anchor - vec2(0, 8), l.caption, l.size, l.color);
  screen.ui.bar(bar_under(l.anchor), FightBars::share(l.mob->last.hp, l.mob->last.max_hp), MONSTER_LIFE);
  elements(l);
  duty(l);
}

void Names::elements(const Label& l) const {
  constexpr double SIZE = 10, GAP = 8;
  struct Item { std::string text; Color color; double width; };
  std::vector<Item> row;
  double width = -GAP;
  for (const char letter : std::string_view(l.mob->row().elements)) {
    const Element* e = element(letter);
    if (!e) continue;
    const std::string text = "◆ " + screen.ui.t(e->name);
    row.push_back({text, e->color, screen.ui.canvas.width(text, {.size = SIZE})});
    width += row.back().width + GAP;
  }
  double x = l.anchor.x - width / 2;
  for (const Item& i : row) {
    screen.ui.canvas.text({x, l.anchor.y + 18}, i.text, {.size = SIZE, .color = i.color, .shadow = 0, .rim = 2});
    x += i.width + GAP;
  }
}

void Names::duty(const Label& l) const {
  const Duty d = duty_of(*l.mob);
  if (d == Duty::NONE) return;
  UI& ui = screen.ui;
  const Color color = duties::row(d).color;
  const std::string title = upper(ui.t(duties::title(d, l.mob->row())));
  const double width = std::max(76.0, ui.canvas.width(title, {.size = 11})) + 22;
  const Rect pill(l.anchor.x - width / 2, l.anchor.y + (*l.mob->row().elements ? 23 : 9), width, 15);
  ui.canvas.box(pill, {.fill = black(0.72), .edge = color, .line = 1, .radius = 7.5});
  ui.diamond({pill.x + 9, pill.middle().y}, 3, color);
  ui.text_raw({pill.x + 12, pill.y + 11.5}, title, 11, color, CENTRE, pill.w - 16);
}
