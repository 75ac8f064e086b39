#include "game/things/bag/screen/bag_window.h"
#include "engine/base/contains.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/moves.h"
#include "game/things/counters/merchant.h"
#include "game/things/items/locks.h"
#include "game/things/items/materials.h"
#include "game/things/items/sets.h"
#include "game/things/screen/things_view.h"
#include "game/things/smith/forge.h"

namespace {
constexpr double WIDTH = 568, TALL_WIDTH = 408, HEIGHT = 478, CELL = 62, STEP = 65, TOP = 56, WORN = 84;  // WORN: the height of a row of what is worn
constexpr i64 COLUMNS = 6, PAGES = INV_SIZE / INV_PAGE_SIZE, ROWS = 12;                  // ROWS: of materials on a page
constexpr double PAGE_ROW = 322, STATS = 394, SIDE_HIGH = 444;  // the last: of a counter's side that stands above
constexpr double LONG = 0.55, TURNS = 0.45;                                               // seconds: a long press; until a page turns
constexpr double ANSWERED = 2;                                                            // seconds, after which no answer is awaited any more
constexpr double OFFER = 54;                                                              // the height of the buttons on a card
constexpr double TWICE = 0.4;                                                             // seconds: a double click wears a thing once

Rect eye_rect(const Rect& cell) { return {cell.right() - 20, cell.y + 2, 18, 14}; }

void eye(Canvas& canvas, const Rect& r, bool open) {
  const Color color = open ? UI::BLUE : UI::MUTED;
  const vec2 m = r.middle();
  canvas.box(r, {.fill = black(0.6), .radius = 3});
  const vec2 lids[] = {m + vec2(-6, 0), m + vec2(-3, -3.2f), m + vec2(0, -4), m + vec2(3, -3.2f), m + vec2(6, 0), m + vec2(3, 3.2f), m + vec2(0, 4), m + vec2(-3, 3.2f)};
  canvas.path(lids, 1.2, color, true);
  canvas.disc(m, 1.8, color);
  if (!open) canvas.line(m + vec2(-7, 4), m + vec2(7, -4), 1.6, UI::RED);
}
}  // namespace

Rect BagWindow::worn_rect(i64 slot) const {
  if (tall) return {pack() + double(slot) * STEP, TOP, CELL, CELL};
  return {16 + double(slot % 2) * 66, TOP + double(slot / 2) * WORN, CELL, CELL};
}
Rect BagWindow::pack_rect(i64 place) const {
  const i64 k = place % i64(INV_PAGE_SIZE);
  return {pack() + double(k % COLUMNS) * STEP, TOP + lower() + double(k / COLUMNS) * STEP, CELL, CELL};
}
double BagWindow::width() const { return tall ? TALL_WIDTH : WIDTH; }
double BagWindow::pack() const { return tall ? 9 : 169; }
double BagWindow::lower() const { return tall ? WORN : 0; }

BagWindow::BagWindow(Screen& s)
    : screen(s), pane(s.windows->add({.name = "bag", .action = "bag", .title = "Echipament", .size = {WIDTH, HEIGHT}, .stands = RIGHT})) {
  pane.draw = [this](Room&) { draw({0, 0, pane.size.x, pane.size.y}); };
  pane.head = [this](const Rect& beam) { draw_head(beam); };
  pane.opened = [this] {
    const Person* who = person_near(screen.player->position());
    const bool trades = screen.windows->is_open("market");  // there a counter would lie over the prices
    if (who && mode.empty() && !trades && counters.contains(who->role)) stand_at(who->role);
  };
  pane.shut = [this] { stand_at(""); };
  for (const char* role : {"shop", "smith", "enchant"}) s.interaction.with(role, [this, role](const Person&) { serve(role); });
  s.steps[Screen::AFTER_BODIES].add(Screen::NEAR, [this](double) { if (screen.player) follow_person(); });
}

void BagWindow::serve(std::string_view role) {
  stand_at(counters.contains(role) ? counters.find(role)->first : "");
  screen.windows->open("bag");
}
void BagWindow::stand_at(std::string_view role) {
  if (mode == role) return;
  mode = role;
  armed = -1;
  clear_armed_at = -9;  // what was to be sold must not be thrown away by the second click
}
const BagWindow::Counter* BagWindow::counter() const {
  const auto found = counters.find(mode);
  return mode.empty() || found == counters.end() ? nullptr : &found->second;
}
void BagWindow::follow_person() {
  const Person* who = mode.empty() ? nullptr : person_near(screen.player->position());
  if (!who || !who->is(mode)) stand_at("");
  const Counter* c = counter();
  const vec2 all = screen.ui.size();
  tall = screen.ui.fingers() && all.x < WIDTH;
  const vec2 own(width(), HEIGHT + lower() + (c ? c->foot : 0));
  const vec2 beside = own + vec2(c ? c->side : 0, 0), above = own + vec2(0, SIDE_HIGH);
  const auto fits = [&](vec2 size) { return std::min(all.x / size.x, all.y / size.y); };
  under = c && c->side > 0 && fits(above) > fits(beside);
  pane.size = under ? above : beside;
  title = c ? replaced(c->title, "%s", who->name) : "Echipament";
  pane.title = title;
}

vec2 BagWindow::begins() const {
  const Counter* c = counter();
  return under ? vec2(0, SIDE_HIGH) : vec2(c ? c->side : 0, 0);
}

// ---- what is seen, and what is asked for

const std::string& BagWindow::at(i64 place) const {
  const auto guess = guesses.find(place);
  return guess == guesses.end() ? bag::at(*screen.player, place) : guess->second;
}
i64 BagWindow::find(std::string_view id) const {
  for (i64 slot = i64(SLOTS.size()); slot-- > 0;) if (at(bag::WORN + slot) == id) return bag::WORN + slot;
  for (i64 place = i64(INV_SIZE); place-- > 0;) if (at(place) == id) return place;
  return -1;
}
i64 BagWindow::let_go_on(const Rect& r) const {
  const auto* thing = screen.windows->dropped(r);
  return thing && (thing->kind == "bag" || thing->kind == "worn") ? thing->place : -1;
}
i64 BagWindow::let_go_at(std::initializer_list<vec3> points) const {
  constexpr float NEAR = 90;  // units of the screen
  for (const vec3& point : points) {
    const auto seen = screen.view.project(point);
    if (!seen) continue;
    const vec2 m = *seen * (screen.ui.size() / screen.view.size());
    if (const i64 let_go = let_go_on({m.x - NEAR, m.y - NEAR, 2 * NEAR, 2 * NEAR}); let_go >= 0) return let_go;
  }
  return -1;
}
void BagWindow::guess(i64 place, std::string id) {
  guesses[place] = std::move(id);
  guessed_at = screen.ui.seconds;
}
void BagWindow::ask(std::string what, i64 n) {
  screen.main.calls.send(SERVER, c_item{std::move(what), n});
  asked_at = screen.ui.seconds;
}
bool BagWindow::waits() const { return screen.ui.seconds - asked_at < ANSWERED || unheard(); }
bool BagWindow::unheard() const { return screen.connection.unheard(screen.ui.seconds - asked_at); }

void BagWindow::wear(i64 place) {
  if (place == worn_from && screen.ui.seconds - worn_at < TWICE) return;
  worn_from = place;
  worn_at = screen.ui.seconds;
  const std::string id = at(place);
  const ItemRow* item = items::row(id);
  if (item && item->level <= screen.player->level && items::fits(*item, screen.player->klass)) {
    guess(place, at(bag::WORN + item->slot));
    guess(bag::WORN + item->slot, id);
  }
  ask("equip", place);
}
void BagWindow::take_off(i64 slot) {
  i64 free = 0;
  while (free < i64(INV_SIZE) && !at(free).empty()) ++free;
  if (const std::string worn = at(bag::WORN + slot); !worn.empty() && free < i64(INV_SIZE)) {
    guess(free, worn);
    guess(bag::WORN + slot, {});
  }
  ask("unequip", slot);
}
void BagWindow::move(i64 from, i64 to) {
  const std::string thing = at(from), other = at(to);
  if (thing.empty() || from == to) return;
  screen.main.calls.send(SERVER, c_inv_move{from, to, thing, other});
  guess(from, other);
  guess(to, thing);
}

void BagWindow::lay(const Windows::Thing& thing, i64 place) {
  chosen = -1;
  const bool to_wear = place >= bag::WORN;
  if (at(thing.place) != thing.id) return;
  if (thing.kind == "bag") to_wear ? wear(thing.place) : move(thing.place, place);
  else if (thing.kind == "worn" && !to_wear) take_off(thing.place - bag::WORN);
}

void BagWindow::choose(i64 place) {
  if (chosen < 0) {
    if (at(place).empty()) return;
    chosen = place;
    chosen_id = at(place);
    return;
  }
  if (at(chosen) == chosen_id) move(chosen, place);
  chosen = -1;
}

void BagWindow::hold(i64 place) {
  held = place;
  held_id = at(place);
}

void BagWindow::click(i64 place, const Touch& t, const Rect& r) {
  const std::string& id = at(place);
  const bool worn = place >= bag::WORN;
  if (!id.empty() && !clearing && pressed_for >= LONG) return t.from_finger ? hold(place) : toggle_lock(place);
  if (clearing && !worn) return id.empty() ? void() : mark(place);
  if (!id.empty() && lock_place(r).holds(t.at) && bag::locks(*screen.player).locked(id)) return toggle_lock(place);
  if (moving) {
    if (!worn) choose(place);
    return;
  }
  if (const Counter* c = counter(); c && c->put) return c->put(place);
  if (!worn) return wear(place);
  const i64 slot = place - bag::WORN;
  if (slot > 0 && eye_rect(r).holds(t.at)) ask("hide", slot);
  else take_off(slot);
}

// ---- drawing

std::string BagWindow::used() const {
  const auto& inv = screen.player->bag.inv;
  return phrase("%d / %d", std::count_if(inv.begin(), inv.end(), [](const std::string& id) { return !id.empty(); }), INV_SIZE);
}

void BagWindow::draw_head(const Rect& beam) {
  const vec2 own = begins();
  const auto moved = screen.ui.canvas.moved(own);
  if (!under) draw_own_head(beam.right() - own.x);
}

void BagWindow::draw_own_head(double right) {
  UI& ui = screen.ui;
  const Counter* c = counter();
  if (begins() != vec2(0)) ui.heading({18, 33}, "Echipament", UI::HEAD, UI::GOLD.toward(WHITE, 0.25));
  if (!tall && (!c || c->side > 0 || c->title == Counter().title))
    ui.heading({pack(), 33}, materials ? "Materiale" : "Inventar", UI::HEAD, UI::GOLD.toward(WHITE, 0.25));
  if (mode != "smith") ui.text_raw({0, 32}, used(), 13, UI::TEXT, RIGHT, right - 8);
  if (materials || (!mode.empty() && mode != "shop")) return;
  const Rect clears(tall ? 186.0 : 304.0, 14, 96, 24);
  const char* words = clearing ? "Anulează" : "Golește";
  if (ui.button(clears, words, {.style = clearing ? &Theme::danger : &Theme::button, .name = "clear"})) clearing ? stop_clearing() : start_clearing();
}

void BagWindow::draw(const Rect& all) {
  UI& ui = screen.ui;
  const Counter* c = counter();
  if (ui.seconds - guessed_at > ANSWERED) guesses.clear();
  pointed = {};
  ui.weave({6, all.h - 24, all.w - 12, 18});
  if (c && c->side > 0 && !under) ui.canvas.line({c->side, TOP}, {c->side, all.h - 40}, 1, c->edge.faded(0.45), c->edge.faded(0.1));
  if (c && c->draw_side) c->draw_side(under ? Rect((width() - c->side) / 2, TOP - 6, c->side, SIDE_HIGH - 10) : Rect(0, TOP - 6, c->side, all.h - TOP));
  const auto moved = ui.canvas.moved(begins());
  if (under) draw_own_head(width() - 2);
  if (!tall) ui.canvas.line({pack() - 13, TOP + 6}, {pack() - 13, TOP + 250}, 1, UI::GOLD.faded(0.28), UI::GOLD.faded(0.04));
  draw_worn();
  materials ? draw_materials() : draw_pack();
  draw_pages();
  const double stats = STATS + lower();
  draw_stats(stats);
  if (c && c->draw_foot) c->draw_foot({0, stats + 8, width(), c->foot});
  const double foot = stats + (c ? c->foot : 0);
  if (clearing) draw_clearing({8, foot + 1, width() - 16, 60});
  else draw_told(foot);
}

void BagWindow::draw_cell(const Rect& r, i64 place) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const bool worn = place >= bag::WORN;
  const std::string id = at(place);
  const Touch t = ui.area(r, phrase("place %d", place), SIDEWAYS);
  CellLook look{.over = t.over, .own = true, .to_wear = true};
  if (worn) {
    const std::string slot = SLOTS[size_t(place - bag::WORN)];
    look.hidden = contains(me.bag.hidden, slot);
    if (const auto left = me.bag.dura.find(slot); left != me.bag.dura.end()) look.durability = left->second;
  }
  item_cell(screen, r, id, look);
  if (t.over || held == place) tell_thing(id, {}, true);
  if (worn && place > bag::WORN && !id.empty()) eye(ui.canvas, eye_rect(r), !look.hidden);

  if (t.pressed) pressed_for = 0;
  else if (t.down) pressed_for += ui.step_time;  // a slow picture after it was let go doesn't count
  const bool carried = !id.empty() && screen.windows->carry(t, {worn ? "worn" : "bag", place, id}, [&s = screen, id](const Rect& at) { item_cell(s, at, id); });
  if (const auto* thing = screen.windows->dropped(r)) lay(*thing, place);
  if (t.over && !id.empty() && !ui.writing() && ui.key(Key('L'), true)) toggle_lock(place);
  if (t.clicked && !carried) click(place, t, r);
  if (t.second && !worn && !clearing && !id.empty() && !second_clicks.first(place)) {
    const Counter* c = counter();
    if (!c) drop(place);
    else if (c->second) c->second(place);
  }
}

void BagWindow::draw_worn() {
  for (i64 i = 0; i < i64(SLOTS.size()); ++i) {
    const Rect r = worn_rect(i);
    draw_cell(r, bag::WORN + i);
    screen.ui.text({r.x, r.bottom() + 13}, SLOT_NAMES[i], 11, UI::MUTED, CENTRE, r.w);
  }
}

void BagWindow::draw_pack() {
  for (i64 place = page * i64(INV_PAGE_SIZE); place < (page + 1) * i64(INV_PAGE_SIZE); ++place) {
    const Rect r = pack_rect(place);
    draw_cell(r, place);
    draw_marks(r, place);
  }
}

void BagWindow::draw_materials() {
  UI& ui = screen.ui;
  for (i64 i = 0; i < ROWS && material_page * ROWS + i < i64(items::MATS.size()); ++i) {
    const MaterialRow& m = items::MATS[size_t(material_page * ROWS + i)];
    const Rect r(pack(), TOP + lower() + 21 * double(i), 374, 20);
    const Touch t = ui.area(r, m.key);
    const i64 held = screen.player->bag.held(m.key);
    const bool leads = ways.size() && !forge::sources(m.key).empty();
    ui.row(r, UI::GOLD_DIM, t.over && leads);
    if (t.over && leads) ui.tip("Click: drum către o sursă de material. Dropul nu este garantat la fiecare monstru.");
    ui.text({r.x + 10, r.y + 15}, m.name, 13, held ? m.color : m.color.faded(0.5));
    ui.text_raw({r.x, r.y + 15}, ui.L.grouped(held), 13, held ? UI::TEXT : UI::MUTED, RIGHT, r.w - 10);
    if (t.clicked && ways.first(m.key)) screen.windows->shut("bag");
  }
}

void BagWindow::draw_pages() {
  UI& ui = screen.ui;
  const i64 count = materials ? (i64(items::MATS.size()) + ROWS - 1) / ROWS : PAGES;
  i64& shown = materials ? material_page : page;
  const double y = PAGE_ROW + lower();
  const double width = std::min(38.0, (180 - 5 * double(count - 1)) / double(count));
  i64 under = -1;
  for (i64 i = 0; i < count; ++i) {
    const Rect r(pack() + double(i) * (width + 5), y, width, 26);
    if (ui.button(r, std::to_string(i + 1), {.down = i == shown, .name = phrase("page %d", i + 1)})) shown = i;
    if (!materials && screen.windows->above(r)) under = i;
  }
  if (under != page_under) page_since = ui.seconds;
  page_under = under;
  if (under >= 0 && ui.seconds - page_since > TURNS) page = under;
  if (!materials && ui.button({pack() + 192, y, 100, 26}, moving ? "Încheie" : "Mută", {.down = moving, .name = "move"})) {
    moving = !moving;
    chosen = -1;
  }
  if (!ui.button({pack() + 297, y, 84, 26}, materials ? "Obiecte" : "Materiale", {.name = "materials"})) return;
  materials = !materials;
  chosen = -1;
}

void BagWindow::draw_stats(double y) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const SetStats set = items::set_stats(me.bag.equip, me.klass, me.bag.dura);
  i64 attack = set.atk, defence = set.def;
  for (auto& [slot, id] : me.bag.equip) {
    const ItemView& item = screen.things->looks.of(ui, id).item;
    attack += item.atk;
    defence += item.def;
  }
  ui.canvas.fill({7, y - 38, width() - 14, 1}, UI::GOLD.faded(0.22));
  std::string sets;
  for (auto& [family, worn] : items::set_counts(me.bag.equip, me.klass, me.bag.dura))
    for (const GearSet& s : items::GEAR_SETS) if (s.family == family) sets += phrase("%s%s %d/5", sets.empty() ? "" : " · ", ui.t(s.name), worn);
  ui.text_raw({18, y - 25}, sets, 11, UI::GREEN);
  double x = 18;
  const auto sum = [&](const char* what, const std::string& much) {
    x = ui.canvas.text({x, y - 8}, ui.t(what), {.size = 13, .color = UI::MUTED.toward(WHITE, 0.1)}) + 6;
    x = ui.canvas.text({x, y - 8}, much, {.face = STRONG, .size = 14, .color = UI::GOLD.toward(WHITE, 0.35)}) + 18;
  };
  sum("Atac", phrase("+%d", attack));
  sum("Apărare", phrase("+%d", defence));
  if (mode != "smith") sum("Viață", ui.L.grouped(me.max_hp));
  else sum("Inventar", used());  // his title takes the place where it stands else
  ui.text({0, tall ? y - 25 : y - 8}, phrase("%d kreds", me.kreds), UI::NORMAL, UI::GOLD.toward(WHITE, 0.3), RIGHT, width() - 18);
}

// ---- the foot

void BagWindow::tell_thing(std::string_view id, std::string_view price, bool own) {
  const ItemView& item = screen.things->looks.of(screen.ui, id).item;
  if (id.empty() || !item) return;
  const Counter* c = counter();
  if (!screen.windows->on_its_way()) {
    const std::string more = c && c->more ? c->more(id) : "";
    item_tip(screen, id, {.price = price, .own = own, .more = more, .foot = own && held >= 0 ? OFFER : 0});
  }
  if (c && c->tell) return c->tell(id);
  std::string text = items::gives(item);
  if (text.empty()) text = SLOT_NAMES[item.slot];
  const bool too_high = item.level > screen.player->level;
  const std::string worth = !price.empty()   ? std::string(price)
                            : mode == "shop" ? phrase("vinzi cu %d kreds", merchant::pays(*screen.player, id))
                                             : phrase("%d kreds", items::price(id));
  tell({item.name, std::move(text), phrase("%s   Nivel %d   ·   %s", SLOT_NAMES[item.slot], item.level, worth),
        items::RARITY[item.rare].toward(WHITE, 0.2), too_high ? Color{1, 0.5, 0.45} : UI::TEXT});
}

/// What he holds for the smith.
std::string BagWindow::upgrades() const {
  UI& ui = screen.ui;
  std::string all;
  for (const std::string_view key : items::UPGRADE_MATS) {
    const i64 held = screen.player->bag.held(key);
    if (held) all += phrase("%s%s %s", all.empty() ? " " : "  ·  ", ui.t(items::material_name(key)), ui.L.grouped(held));
  }
  if (!all.empty()) return ui.t("Materiale:") + all;
  return ui.t("Materiale: niciunul încă (le lasă monștrii: fier, colți, lemn, mâl, os, gheață, cristale, sânge, microcipuri)");
}

void BagWindow::draw_told(double y) {
  constexpr const char* HELP = "Trage între sloturi sau apasă Mută. Click: echipează. Click dreapta: aruncă (valoroasele: de două ori). L: lacăt.";
  UI& ui = screen.ui;
  const double width = this->width() - 36;
  const Pen small{.size = 11, .color = UI::MUTED.toward(WHITE, 0.1), .width = width};
  const Counter* c = counter();
  if (pointed.name.empty()) {
    ui.canvas.lines({18, y + 14}, ui.t(c && !c->help.empty() ? c->help : HELP), small, 16, 2);
    const Pen line{.size = 11, .color = UI::GOLD.toward(WHITE, 0.3)};
    std::string held = upgrades();
    if (ui.canvas.width(held, line) > width) held = held.substr(0, held.find(" ("));  // without what monsters leave
    ui.canvas.text({18, y + 48}, ui.canvas.shortened(held, line, width), line);
  } else {
    const Pen text{.size = 13, .color = pointed.text_color}, more{.size = 11, .color = pointed.more_color};
    ui.text({18, y + 14}, pointed.name, 15, pointed.color);
    ui.canvas.text({18, y + 32}, ui.canvas.shortened(ui.t(pointed.text), text, width), text);
    ui.canvas.text({18, y + 48}, ui.canvas.shortened(ui.t(pointed.more), more, width), more);
  }
}
