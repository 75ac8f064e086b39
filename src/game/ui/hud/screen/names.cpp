#include "game/ui/hud/screen/names.h"
#include <algorithm>
#include "engine/base/text.h"
#include "game/fight/duties/duties.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/screen/tokens.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/roster.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr double PLAYERS_SEEN = 60, PEOPLE_SEEN = 40, MONSTERS_SEEN = 45;  // metres from the eye
constexpr double PLAYER_HEIGHT = 2.15;                                     // of a name over the feet, metres
constexpr vec2 BAR{76, 6};
constexpr double WIDEST = 300;
constexpr double ARMS_LENGTH = 5, FRIENDS_NEAR = 15;                       // metres
constexpr float ASTRAY = 70;                                               // units: a name so far from its owner seems to be another's
constexpr size_t MOST_KNOWN = 512;
constexpr double FADE_IN = 6;                                              // how much of it in a second
constexpr Color PLAYER{0.7, 0.9, 1}, PLAYER_LIFE{0.28, 0.78, 0.3}, PERSON{0.6, 1, 0.6}, PROTECTOR{1, 0.83, 0.45}, TALK{1, 1, 0.7};
constexpr Color WANTED{1, 0.82, 0.3}, MONSTER_LIFE{0.88, 0.14, 0.11};

/// What matters more has its place first; of equals, who is nearer.
enum Weight { VILLAGER = 180, SOME_MONSTER = 200, SOME_PLAYER = 250, IN_TALK = 350, SOME_CHIEF = 400, FRIEND = 600, PICKED = 1000 };

/// What one does with somebody of the village: the word after the key.
constexpr std::pair<const char*, const char*> SERVICES[] = {
    {"shop", "cumpără / vinde"}, {"smith", "nicovala"}, {"enchant", "descântece"}, {"quest", "sarcina"}, {"dungeon", "unde e cripta"}, {"contract", "contracte"},
};
const char* service(const Person& p) {
  for (const auto& [role, word] : SERVICES) if (p.is(role)) return word;
  return "vorbește";
}

Color color_of_gap(i64 levels) {
  if (levels >= 6) return {1, 0.35, 0.3};
  if (levels >= 3) return {1, 0.6, 0.35};
  if (levels <= -6) return {0.65, 0.65, 0.65};
  return {1, 0.82, 0.6};
}
Rect bar_under(vec2 anchor) { return {anchor.x - BAR.x / 2, anchor.y, BAR.x, BAR.y}; }
Duty duty_of(const Mob& m) { return duties::of(m.entry.tags["duty"].text()); }
u64 number(const void* who) { return u64(reinterpret_cast<std::uintptr_t>(who)); }
size_t made_of(std::string_view name, i64 level, bool english, bool marked = false) {
  return std::hash<std::string_view>()(name) ^ (size_t(level) << 8 | size_t(marked) << 1 | size_t(english)) * 0x9E3779B97F4A7C15;
}
}  // namespace

Names::Names(Screen& s) : screen(s), players_only(s.main.args.has("--namesonly")) {}

void Names::draw() {
  ++frame;
  if (known.size() > MOST_KNOWN) std::erase_if(known, [this](const auto& k) { return k.second.frame < frame - 1; });
  labels.clear();
  gather();
  std::sort(labels.begin(), labels.end(), [](const Label& a, const Label& b) { return a.weight != b.weight ? a.weight > b.weight : a.distance < b.distance; });
  const Rect own = own_figure();
  screen.hud->take(own);
  for (Label& l : labels) {
    const vec2 over = l.anchor;
    const bool found = l.weight == PICKED || (l.person && l.weight == IN_TALK) ? give_way(l) : place(l);
    if (!found && (l.weight == PICKED || !step_aside(l, own))) continue;
    if (glm::distance(over, l.anchor) > ASTRAY) {
      const bool key = l.person ? l.weight == IN_TALK : !l.mob && !l.player && words[l.word].key;
      if (!key) continue;
      l.strays = true;
    }
    screen.hud->take(l.place);
    draw(l);
  }
  words.clear();
}

void Names::say(Word w) {
  if (w.key && std::any_of(words.begin(), words.end(), [](const Word& other) { return other.key; })) return;
  words.push_back(std::move(w));
}

// ---- what there is to say

template <class Caption> Names::Known& Names::know(u64 who, size_t made_of, double size, Caption caption) {
  Known& k = known[who];
  if (k.made_of == made_of && !k.caption.empty()) return k;
  k.made_of = made_of;
  k.caption = caption();
  k.width = std::clamp(screen.ui.canvas.width(k.caption, {.size = size}), double(BAR.x), WIDEST);
  return k;
}

void Names::gather() {
  for (const Player& p : screen.main.players) if (&p != screen.player.get()) player(p);
  if (players_only) return;
  for (const Person& p : PEOPLE) person(p);
  screen.fight->mobs.each([this](const Mob& m) { monster(m); });
  screen.hud->words(*screen.player);
  for (size_t n = 0; n < words.size(); ++n) word(n);
}

void Names::add(Label l) {
  if (l.known->frame == frame - 1) l.distance *= 0.85;  // two who stand alike don't take turns
  labels.push_back(l);
}

void Names::player(const Player& p) {
  DrawnBody* body = screen.bodies.of(&p);
  if (!body || !body->figure() || !body->figure()->thing.shown()) return;
  const auto anchor = seen(body->at + vec3(0, PLAYER_HEIGHT, 0), PLAYERS_SEEN);
  if (!anchor) return;
  Label l{.player = &p, .anchor = *anchor, .weight = screen.hud->friends.first(p) ? FRIEND : SOME_PLAYER, .distance = distance(body->at, screen.drawn_at)};
  l.known = &know(number(&p), made_of(p.label, p.level, screen.ui.L.on), l.size, [&] { return phrase("%s  %s", p.label, screen.ui.t(phrase("Nv. %d", p.level))); });
  l.color = screen.hud->colors.first(p).value_or(PLAYER);
  const double width = l.known->width + 8;
  l.place = {anchor->x - width / 2, anchor->y - 22, width, 30};
  add(l);
}

void Names::person(const Person& p) {
  const vec3 eye = screen.view.camera.at;
  if (level_distance(eye, p.at) > PEOPLE_SEEN) return;
  const vec3 feet(p.at.x, screen.main.world.ground.land_at(p.at.x, p.at.y), p.at.y);
  auto anchor = seen(feet + vec3(0, p.label_height, 0), PEOPLE_SEEN);
  if (!anchor) return;
  const vec2 window = screen.ui.size();
  const bool protector = p.is("victoria");
  if (protector) {  // she is tall: her name stays in the picture
    if (anchor->x < 150 || anchor->x > window.x - 150) return;
    anchor->y = std::clamp(anchor->y, 40.0f, window.y - 40);
  }
  const double away = level_distance(screen.drawn_at, p.at);
  const bool talks = away <= TALK_RANGE && screen.interaction.knows(p.role);
  Label l{.person = &p, .anchor = *anchor, .color = protector ? PROTECTOR : PERSON, .size = 15, .weight = talks ? IN_TALK : VILLAGER, .distance = away};
  l.known = &know(number(&p), made_of(p.name, 0, screen.ui.L.on), l.size, [&] { return screen.ui.t(p.name); });
  const double width = (talks ? std::max(l.known->width, 140.0) : l.known->width) + 8;
  l.place = {anchor->x - width / 2, anchor->y - 23, width, talks ? 39.0 : 20.0};
  add(l);
}

void Names::monster(const Mob& m) {
  if (!m.last.alive) return;
  const bool wanted = m.last.marks & Monster::WANTED;
  constexpr double CROWN = 0.8;  // metres that it needs under the name
  const auto anchor = seen(m.at + vec3(0, m.label_height() + (wanted ? CROWN : 0), 0), MONSTERS_SEEN);
  if (!anchor || screen.main.fights->walled_off(m.at, screen.drawn_at)) return;
  const Kind& kind = m.row();
  const bool picked = &m == screen.fight->picked.now();
  const std::string title = m.title();
  Label l{.mob = &m, .anchor = *anchor, .size = kind.rank == Kind::ORDINARY ? 14.0 : 15.0, .distance = distance(m.at, screen.drawn_at)};
  l.known = &know(number(&m), made_of(title, m.last.level, screen.ui.L.on, wanted), l.size, [&] {
    const char* mark = wanted ? "♚ " : kind.rank == Kind::CHIEF ? "♛ " : kind.rank == Kind::STRONG ? "★ " : "";
    return phrase("%s%s%s  %s", mark, wanted ? screen.ui.t("CĂUTAT:") + " " : "", screen.ui.t(title), screen.ui.t(phrase("Nv. %d", m.last.level)));
  });
  l.color = wanted ? WANTED : color_of_gap(m.last.level - screen.player->level);
  l.weight = picked ? PICKED : wanted || kind.rank == Kind::CHIEF ? SOME_CHIEF : SOME_MONSTER + 10 * kind.rank;
  const double width = l.known->width + 8, above = picked ? 42 : 23;
  l.place = {anchor->x - width / 2, anchor->y - above, width, above + 8 + (duty_of(m) != Duty::NONE ? 17 : 0) + (*kind.elements ? 13 : 0)};
  add(l);
}

void Names::word(size_t n) {
  const Word& w = words[n];
  const auto anchor = seen(w.at, w.reach);
  if (!anchor) return;
  Label l{.word = n, .anchor = *anchor, .color = w.color, .size = w.size, .weight = w.weight, .distance = distance(w.at, screen.drawn_at)};
  const size_t text = made_of(w.text, whole(w.size), screen.ui.L.on);
  l.known = &know(text, text, w.size, [&] { return screen.ui.t(w.text); });
  l.place = {anchor->x - l.known->width / 2 - 4, anchor->y - w.size, l.known->width + 8, w.size * 1.4};
  add(l);
}

std::optional<vec2> Names::seen(const vec3& at, double reach) const {
  if (distance(at, screen.view.camera.at) > reach) return {};
  if (const TowerShape& tower = screen.main.world.ground.tower; tower.inside(dvec3(screen.drawn_at))) {  // nothing is read through its floors
    const double up = at.y - tower.floor_y(tower.floor_of(dvec3(screen.drawn_at)));
    if (up < -0.5 || up > TowerShape::FLOOR_HEIGHT + 1) return {};
  }
  const auto pixel = screen.view.project(at);
  if (!pixel) return {};
  const vec2 window = screen.ui.size(), place = *pixel * (window / screen.view.size());
  if (place.x < 0 || place.y < 0 || place.x > window.x || place.y > window.y) return {};
  return place;
}

// ---- where it finds a place

Rect Names::own_figure() const {
  const vec2 scale = screen.ui.size() / screen.view.size();
  const auto feet = screen.view.project(screen.drawn_at), head = screen.view.project(screen.drawn_at + vec3(0, 2, 0));
  if (!feet || !head) return {};
  const float top = std::min(head->y, feet->y) * scale.y;
  return {head->x * scale.x - 30, top, 60, std::max(head->y, feet->y) * scale.y + 8 - top};
}

bool Names::step_aside(Label& l, const Rect& own) const {
  const bool matters = l.mob || l.player || l.weight == IN_TALK || !l.person;  // what lies at his feet, too, or its key would never be read
  if (!matters || l.distance > (l.weight == FRIEND ? FRIENDS_NEAR : ARMS_LENGTH)) return false;
  const Label wish = l;
  const auto fits = [&](vec2 by) {
    l.anchor = wish.anchor + by;
    l.place = wish.place.moved(by.x, by.y);
    return place(l);
  };
  constexpr int ROWS = 5;  // a phone's panels leave room only lower down
  if (l.player) {
    const float half = wish.place.w / 2, over = -wish.place.h - 4;
    for (const vec2 by : {vec2(0, over), vec2(-half, 0), vec2(half, 0), vec2(-half, over), vec2(half, over)}) if (fits(by)) return true;
    for (int down = 1; down <= ROWS; ++down)
      for (const float aside : {0.f, half, -half}) if (fits({aside, float(down) * 12})) return true;
    return false;
  }
  const double middle = own.middle().x, side = wish.anchor.x < middle ? -1 : 1;
  const auto beside = [&](double which) { return float(middle + which * (own.w + wish.place.w + 6) / 2 - wish.anchor.x); };
  const float row = wish.place.h + 4;
  for (const vec2 by : {vec2(0, -row), vec2(beside(side), 0), vec2(beside(side), -row)}) if (fits(by)) return true;
  if (l.mob) return false;
  for (int down = 1; down <= ROWS; ++down)
    for (const double which : {side, -side}) if (fits({beside(which), row * float(down)})) return true;
  const float under = own.bottom() + 4 - wish.place.y;
  return fits({float(middle) - wish.anchor.x, under}) || fits({screen.ui.size().x - 10 - wish.place.right(), under});
}

/// The picked foe, and whom one talks with, has his name as near as panels and the own figure let it, and it doesn't tremble between two places.
bool Names::give_way(Label& l) const {
  constexpr int STEPS = 3;
  constexpr float STEP = 16;
  const Label wish = l;
  vec2& aside = l.known->aside;
  const auto free_at = [&](vec2 by, double apart) {
    l.anchor = wish.anchor + by;
    l.place = wish.place.moved(by.x, by.y);
    if (!place(l, apart)) return false;
    aside = by;
    return true;
  };
  if (free_at(vec2(0), aside == vec2(0) ? 2 : STEP) || free_at(aside, 2)) return true;
  for (int step = 1; step <= STEPS; ++step)
    for (const vec2 way : {vec2(0, -1), {-1, 0}, {1, 0}, {-1, 1}, {1, 1}, {0, 1}}) if (free_at(way * (STEP * float(step)), 2)) return true;
  l = wish;
  return false;  // a foe has the ring at his feet
}

bool Names::place(const Label& l, double apart) const {
  const vec2 window = screen.ui.size();
  const Rect area = Rect(0, 0, window.x, window.y).in(8), &r = l.place;
  return r.x >= area.x && r.y >= area.y && r.right() <= area.right() && r.bottom() <= area.bottom() && screen.hud->free(r, apart);
}

// ---- how it looks

void Names::line(vec2 middle, std::string_view text, double size, Color color) const {
  constexpr double WIDTH = 600;
  screen.ui.canvas.text({middle.x - WIDTH / 2, middle.y}, text, {.size = size, .color = color, .shadow = 0, .rim = 2.5, .align = CENTRE, .width = WIDTH});
}

void Names::draw(const Label& l) {
  Known& k = *l.known;
  const bool fresh = k.frame != frame - 1 && l.weight < PICKED;
  k.shown = std::min(1.0, (fresh ? 0 : k.shown) + FADE_IN * screen.ui.step_time);
  k.frame = frame;
  const auto faded = screen.ui.canvas.faded(l.weight >= PICKED ? 1 : k.shown * mix(1, 0.6, smoothstep(20, 45, l.distance)));

  if (l.mob && l.weight == PICKED) {
    const vec2 tip = l.anchor - vec2(0, 30);
    screen.ui.canvas.polygon(std::array{tip, tip + vec2(-8, -10), tip + vec2(8, -10)}, PickedFoe::PALE);
  }
  const bool above = l.mob || l.player || l.person;
  std::string does;  // with whom he talks
  if (l.person && l.weight == IN_TALK) {
    const char* custom = screen.hud->customs.first(*l.person);
    const bool elsewhere = std::any_of(words.begin(), words.end(), [](const Word& w) { return w.key; });  // the key does that first
    if (custom || !elsewhere) does = screen.ui.t(phrase("G - %s", custom ? custom : service(*l.person)));
  }
  if (l.strays && l.person && does.empty()) return;  // a name alone, so far away, seems to be another's
  line(above ? l.anchor - vec2(0, 8) : l.anchor, k.caption, l.size, l.color);
  if (!does.empty()) {  // it may be longer than the name, for which there was room
    const float half = float(screen.ui.canvas.width(does, {.size = 13})) / 2 + 8;
    line({std::max(half, std::min(l.anchor.x, screen.ui.size().x - half)), l.anchor.y + 12}, does, 13, TALK);
  }
  if (l.player) {
    screen.ui.bar(bar_under(l.anchor), FightBars::share(l.player->hp, l.player->max_hp), PLAYER_LIFE);
    gems(l);
    tags(l);
  }
  if (l.mob) {
    screen.ui.bar(bar_under(l.anchor), FightBars::share(l.mob->last.hp, l.mob->last.max_hp), MONSTER_LIFE);
    const Kind& kind = l.mob->row();
    tokens::elements(screen.ui, l.anchor + vec2(0, 18), kind.elements, {.size = 10, .shadow = 0, .rim = 2, .align = CENTRE});
    tokens::duty(screen.ui, l.anchor + vec2(0, *kind.elements ? 23 : 9), duty_of(*l.mob), kind, 0, CENTRE);
  }
}

void Names::gems(const Label& l) const {
  constexpr double HALF = 4, APART = 9;
  screen.hud->gems.each([&](const auto& gem) {
    const std::optional<Gem> g = gem(*l.player);
    if (!g) return;
    const vec2 at = l.anchor + vec2((l.known->width / 2 + APART) * (g->left ? -1 : 1), -13);
    screen.ui.diamond(at, HALF, g->color);
  });
}

void Names::tags(const Label& l) {
  double up = 24;
  screen.hud->tags.each([&](const auto& tag) {
    const std::optional<Tag> t = tag(*l.player);
    if (!t) return;
    const Rect place(l.anchor.x - l.known->width / 2, l.anchor.y - up - t->size, l.known->width, t->size + 2);
    if (!screen.hud->free(place)) return;
    screen.hud->take(place);
    line(l.anchor - vec2(0, up), t->text, t->size, t->color);
    up += t->size + 3;
  });
}
