#include "game/things/counters/screen/charm_table.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/fight/elements/elements.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/people/villagers/screen/villagers.h"
#include "game/things/bag/moves.h"
#include "game/things/effects.h"
#include "game/things/items/locks.h"
#include "game/things/items/materials.h"
#include "game/things/screen/things_view.h"
#include "game/things/smith/anvil.h"
#include "game/things/smith/screen/smithy.h"
#include "game/ui/screen/asks.h"

namespace {
const Switch SWITCH{"--enchtest", "beside an enchantress: binds, throws again and keeps the bonuses of what he wears"};
constexpr double SIDE = 344, LOW = 338;  // how wide it is; how high on a phone that lies
constexpr double SPIN = 0.9;             // seconds until a thrown row stops
constexpr Color RED{0.86, 0.16, 0.14}, PALE_RED{1, 0.6, 0.5}, FLASH{1, 0.35, 0.3};

std::string value_of(const UI& ui, const BonusKind& kind, i64 value) { return phrase("%s%d%s", kind.before, value, ui.t(kind.after)); }
Bonuses read(const Value& from) {
  Bonuses all;
  for (auto& [letter, value] : from.map()) if (letter.size() == 1 && items::bonus_kind(letter[0])) all.emplace_back(letter[0], value.whole());
  return all;
}
i64 row_of(const Bonuses& bonuses, char letter) {
  const auto at = std::find_if(bonuses.begin(), bonuses.end(), [&](auto& b) { return b.first == letter; });
  return at == bonuses.end() ? -1 : at - bonuses.begin();
}
/// A small button with a sign, and words under it where there are any.
bool pressed(UI& ui, const Rect& r, std::string_view name, std::string_view sign, std::string_view words = {}, bool lit = false) {
  const Touch t = ui.area(ui.fingers() ? r.in(-8, -2) : r, name);  // small signs, and larger fingers
  ui.boxed(r, RED.faded(t.over || lit ? 0.3 : 0.1), t.over || lit ? PALE_RED : UI::GOLD_DIM);
  const double middle = r.y + r.h / 2;
  const std::string first = ui.t(words.empty() ? sign : words);
  const double size = words.empty() ? 14 : std::min(11.0, 11 * (r.w - 8) / ui.canvas.width(first, {.size = 11}));
  ui.text_raw({r.x, words.empty() ? middle + 5 : middle - 3}, first, size, UI::TEXT, CENTRE, r.w);
  if (!words.empty()) ui.text_raw({r.x, middle + 13}, sign, 13, UI::GOLD.toward(WHITE, 0.3), CENTRE, r.w);
  return t.clicked;
}
/// A ring of letters turns on her table.
Task<> glow(Vfx& fx, vec3 at) {
  constexpr double LIFE = 1.6;
  LitGround table{at, 0.6f, {}};
  table.heights.fill(at.y);
  for (double t = 0; t < LIFE;) {
    const double seen = smoothstep(0, 0.12, t / LIFE) * (1 - smoothstep(0.4, 1, t / LIFE));
    fx.lights.sign(Sign::CIRCLE, table, Color(2.2, 0.2, 0.14).faded(seen), 0.6 + 0.4 * smoothstep(0, 0.3, t / LIFE), 0.75 * fx.clock, 1);
    const double dt = co_await next_step();
    t += dt;
  }
}
/// Her table, where she and the player are near enough.
std::optional<vec3> table_of(std::string_view who, Screen& screen, double reach) {
  for (const Person& p : PEOPLE)
    if (p.id == who && level_distance(screen.player->position(), p.at) < reach) return vec3(workplace(p, screen.main.world).prop);
  return {};
}
}  // namespace

CharmTable::CharmTable(Screen& s, BagWindow& b) : screen(s), bag(b), scene(s) {
  bag.counters["enchant"] = {.side = SIDE,
                             .draw_side = [this](const Rect& all) { draw(all); },
                             .put = [this](i64 where) { put(where); },
                             .title = "Masa descântecelor",
                             .help = "Trage un obiect pe masa descântecelor (sau click pe el): acolo îi legi și îi schimbi bonusurile.",
                             .edge = RED};
  s.main.calls.on<s_ench>([this](Peer, const s_ench& m) { hear(m); });
  s.steps[Screen::AFTER_CAMERA].add(Screen::CHARMS, [this](double dt) {
    if (screen.player) follow();
    const auto window = screen.player ? screen.windows->place("bag") : std::nullopt;
    scene.look(window ? window->x / screen.ui.size().x : 0, dt);
    scene.step(works(0.4 + 0.05 * double(spinning.size())), dt);
  });
  s.fight->effects.on<Enchanted>([&s](const Enchanted& e) {
    const auto at = s.player ? table_of(e.who, s, 40) : std::nullopt;
    if (!at) return;
    s.fight->vfx.run(glow(s.fight->vfx, *at + vec3(0, 0.93f, 0)));
    s.fight->vfx.embers(*at + vec3(0, 0.9f, 0), 18, 1.4, Color(1, 0.35, 0.25));
  });
  if (s.main.args.has("--enchtest")) add_trial();
}

// ---- the thing on the table

void CharmTable::put(i64 where) {
  if (offered) return screen.notices.show("Alege întâi: păstrezi descântecele noi sau pe cele vechi.");
  if (!items::known(bag.at(where))) return screen.notices.show("Baba Floarea descântă doar arme și echipament.");
  place = where;
  id = bag.at(where);
  spinning.clear();
  element = -1;
  elements = false;
}

void CharmTable::follow() {
  const bool here = screen.windows->is_open("bag") && bag.serving() == "enchant";
  const Person* who = here ? enchantress() : nullptr;
  if (who) drop_in_world(*who);
  if (offered && !here) answer(false);
  if (place >= 0 && !offered && bag.at(place) != id) place = bag.find(id);
  scene.lay(who, place < 0 ? "" : id);
}

const Person* CharmTable::enchantress() const {
  const Person* who = person_near(screen.player->position(), 3.5);
  return who && who->is("enchant") ? who : nullptr;
}

void CharmTable::drop_in_world(const Person& who) {
  const vec3 feet = screen.main.world.ground.on_ground({float(who.at.x), 0, float(who.at.y)}, 0);
  const vec3 table = vec3(workplace(who, screen.main.world).prop);
  if (const i64 let_go = bag.let_go_at({feet + vec3(0, 1, 0), table + vec3(0, 0.55f, 0)}); let_go >= 0) put(let_go);
}

void CharmTable::hear(const s_ench& m) {
  place = m.data["n"].whole();
  id = m.data["id"].text();
  offered = m.kind == "offer";
  answered_at = screen.ui.seconds;
  spinning.clear();
  if (const Person* who = screen.player ? enchantress() : nullptr) {
    Smithy(screen).sound(m.kind == "kept" ? "charm_keep" : "charm", vec3(workplace(*who, screen.main.world).prop) + vec3(0, 0.9f, 0));
    if (Enchantress* her = screen.villagers->at_work<Enchantress>(who->id)) her->bless();
  }
  if (m.kind == "added" && !m.data["kind"].text().empty()) spinning = {row_of(items::bonuses(id), m.data["kind"].text()[0])};
  if (!offered) return;
  offer = {read(m.data["old"]), read(m.data["new"]), m.data["row"].whole()};
  if (offer.row >= 0) spinning = {offer.row};
  else for (i64 i = 0; i < std::ssize(offer.fresh); ++i) spinning.push_back(i);
}

/// Thrown together they stop one after another.
bool CharmTable::spins(i64 row) const {
  const double more = spinning.size() > 1 ? 0.18 * double(row) : 0;
  return contains(spinning, row) && screen.ui.seconds - answered_at < SPIN + more;
}
bool CharmTable::works(double longer) const { return !spinning.empty() && screen.ui.seconds - answered_at < SPIN + 0.2 * double(spinning.size()) + longer; }
/// What flashes over a row when it has just stopped.
double CharmTable::flash(i64 row) const {
  constexpr double FADES = 0.4;
  if (spins(row) || !contains(spinning, row)) return 0;
  const double since = screen.ui.seconds - answered_at - SPIN - (spinning.size() > 1 ? 0.18 * double(row) : 0);
  return 0.35 * std::max(0.0, 1 - since / FADES);
}

void CharmTable::pay(const char* what, i64 n) {
  if (!works() && !bag.waits()) bag.ask(what, n);
}
void CharmTable::answer(bool fresh) {
  bag.ask("ench_keep", fresh);
  offered = false;
}
void CharmTable::pick(size_t which) {
  const Bonuses bonuses = items::bonuses(id);
  const bool fits = std::ssize(bonuses) < items::slots(id) || row_of(bonuses, items::EL_KEYS[which]) >= 0;
  element = fits ? -1 : int(which);
  if (fits) pay("el_thread", (place * 16 + enchantress::NO_ROW) * 16 + i64(which));
}
void CharmTable::throw_again(i64 row) {
  if (aim == 0) pay("rebonus_one", place * 8 + row);
  else pay("rebonus_fam", (place * 8 + row) * 4 + aim);
}

/// `--enchtest`: somebody beside an enchantress has what he wears charmed, step by step.
void CharmTable::add_trial() {
  struct Step { const char* name; std::function<void()> does; };
  const auto asks = [this](const char* what, i64 n) { return [=, this] { pay(what, n); }; };
  const std::vector<Step> steps{{"open", [this] { screen.test->hands.tap("talk"); }},
                                {"put", [this] { put(bag::WORN); }},
                                {"bonus", asks("bonus", bag::WORN)},
                                {"bonus", asks("bonus", bag::WORN)},
                                {"rebonus", asks("rebonus", bag::WORN)},
                                {"keep_new", [this] { answer(true); }},
                                {"one", asks("rebonus_one", bag::WORN * 8)},
                                {"keep_old", [this] { answer(false); }},
                                {"done", [] {}}};
  screen.steps[Screen::AFTER_BODIES].add(Screen::TRIALS, [this, steps, next = size_t(0)](double) mutable {
    constexpr double BEGINS = 12, EACH = 2.5;  // seconds of the program's life
    if (next == steps.size() || screen.main.clock < BEGINS + EACH * double(next) || !screen.player || !enchantress()) return;
    const Step& step = steps[next++];
    step.does();
    say("AUTOTEST ench %s id=%s", step.name, id);
  });
}

// ---- drawing

void CharmTable::draw(const Rect& all) {
  UI& ui = screen.ui;
  const auto scope = ui.in("charms");
  if (const i64 let_go = bag.let_go_on(all); let_go >= 0) put(let_go);
  const bool low = ui.lying();  // a phone that lies: its buttons stay in sight
  Room room(Rect(all.x + 16, all.y + 8, all.w - 32, low ? LOW : all.h - 40), 5);
  const Rect stone = room.top(low ? 78 : 96);
  draw_stone(Rect(stone.middle().x, stone.middle().y, 0, 0).in(low ? -32 : -40));
  const auto held = [&](const char* material) { return phrase("%s %d", ui.t(items::material_name(material)), screen.player->bag.held(material)); };
  const Color soft = UI::MUTED.toward(WHITE, 0.15);
  if (low) ui.canvas.lines({room.x, stone.y + 30}, held("sange") + "\n" + held("cristal"), {.size = 11, .color = soft, .width = 96}, 16);
  else ui.text_raw({room.x, room.bottom(16).y + 12}, held("sange") + "   ·   " + held("cristal"), 12, soft, CENTRE, room.w);
  if (place < 0) return draw_empty(room);

  const ItemView& item = screen.things->looks.of(ui, id).item;
  const Element* waits = element >= 0 ? ::element(items::EL_KEYS[size_t(element)]) : nullptr;
  const std::string title = ui.t(waits ? "Alege firul pe care îl înlocuiești" : item.name);
  const double letters = std::min(15.0, 15 * room.w / ui.canvas.width(title, {.size = 15}));
  ui.text_raw({room.x, room.top(17).y + 13}, title, letters, waits ? waits->color : items::RARITY[item.rare].toward(WHITE, 0.2), CENTRE, room.w);
  if (offered) return draw_offer(room);
  draw_buttons(room);
  elements ? draw_elements(room) : draw_rows(room);
}

void CharmTable::draw_stone(const Rect& r) {
  UI& ui = screen.ui;
  Canvas& canvas = ui.canvas;
  const vec2 m = r.middle();
  const double pulse = 0.5 + 0.5 * std::sin(2.8 * ui.seconds), turns = works() ? 6 : 1.5;
  canvas.glow(m, 74, RED.faded(0.16 + 0.12 * pulse));
  std::vector<vec2> thread;
  for (int i = 0; i < 72; ++i) {
    const double a = i * PI / 36, far = r.w * 0.675 + 1.6 * std::sin(9 * a + turns * ui.seconds);
    thread.push_back(m + vec2(far * std::cos(a), far * std::sin(a)));
  }
  canvas.path(thread, 2, RED.toward(WHITE, 0.15), true);
  canvas.disc(m + vec2(5, -r.w * 0.675), 3.5, RED.toward(WHITE, 0.25));
  const bool waits = place < 0 && screen.windows->above(r.in(-20));
  item_cell(screen, r, place < 0 ? "" : id, {.over = waits});
  if (place < 0 || offered) return;
  if (pressed(ui, {r.right() + 32, r.y - 2, 24, 24}, "take away", "✕")) {
    place = -1;
    element = -1;
    elements = false;
    return;
  }
  const i64 threads = screen.player->bag.held("fir_element");
  if (!threads || element >= 0) return;
  const Rect spool(r.right() + 32, r.bottom() - 38, 84, 38);
  if (pressed(ui, spool, "thread", phrase("×%d", threads), "Fir de element", elements)) elements = !elements;
}

void CharmTable::draw_empty(Room& room) {
  UI& ui = screen.ui;
  ui.text({room.x, room.top(20).y + 15}, "Trage aici lucrul de descântat", 15, UI::TEXT, CENTRE, room.w);
  ui.text({room.x, room.top(16).y + 12}, "sau dă click pe el în inventar", 12, UI::MUTED, CENTRE, room.w);
  room.skip(10);
  ui.heading({room.x, room.top(20).y + 15}, "Ce face", 15, PALE_RED);
  static constexpr const char* DOES[] = {
      "Leagă până la 4 descântece (bonusuri), 5 cu locul plătit.",
      "Le schimbă pe toate, sau doar pe unul.",
      "Vezi ce iese, apoi alegi:",
      "păstrezi noile sau rămâi la cele vechi.",
  };
  for (const char* line : DOES) ui.text({room.x, room.top(15).y + 12}, "· " + ui.t(line), 11, UI::MUTED.toward(WHITE, 0.2));
}

void CharmTable::draw_rows(Room& room) {
  UI& ui = screen.ui;
  const Bonuses bonuses = items::bonuses(id);
  const i64 slots = items::slots(id);
  room.gap = 3;
  for (i64 row = 0; row < slots; ++row) {
    const Rect r = room.top(25);
    const bool full = row < std::ssize(bonuses);
    const Color edge = full && element >= 0 ? ::element(items::EL_KEYS[size_t(element)])->color : full ? RED : UI::GOLD_DIM;
    const auto scope = ui.in(row);
    const Touch t = ui.area({r.x, r.y, r.w - (element >= 0 ? 0 : 30), r.h}, "row");
    ui.row(r, edge, element >= 0 && full && t.over);
    if (const double fresh = flash(row); fresh > 0) ui.canvas.box(r, {.fill = FLASH.faded(fresh), .radius = 5});
    ui.canvas.line({r.x + 8, r.y + 5}, {r.x + 8, r.bottom() - 5}, 2, full ? RED : UI::MUTED.faded(0.5));
    if (!full) {
      ui.text({r.x + 18, r.y + 17}, row < items::BONUS_MAX ? "loc liber" : "al cincilea loc, liber", 12, UI::MUTED);
      continue;
    }
    const auto& [letter, value] = bonuses[size_t(row)];
    const BonusKind& kind = *items::bonus_kind(letter);
    if (spins(row)) {
      const size_t shown = size_t(18 * (ui.seconds - answered_at) + 3 * double(row)) % items::BONUS.size();
      ui.text({r.x + 18, r.y + 17}, items::BONUS[shown].name, 13, Color(1, 0.7, 0.6, 0.8));
      continue;
    }
    const double x = ui.canvas.text({r.x + 18, r.y + 17}, ui.t(kind.name), {.size = 13});
    ui.text({x + 7, r.y + 17}, value_of(ui, kind, value), 13, UI::GOLD.toward(WHITE, 0.35));
    if (has_perk(*screen.player, "rev2")) {
      const auto [least, most] = items::bonus_range(letter, items::level(id));
      ui.text({r.x, r.y + 17}, phrase("%d - %d", least, most), 11, UI::BLUE, RIGHT, r.w - 36);
    }
    if (element >= 0) {
      if (!t.clicked) continue;
      pay("el_thread", (place * 16 + row) * 16 + element);
      element = -1;
    } else if (pressed(ui, {r.right() - 27, r.y + 2, 24, 21}, "again", "↻")) throw_again(row);
  }
  if (!bonuses.empty()) draw_prices(room.top(22));
}

void CharmTable::draw_prices(const Rect& r) {
  constexpr const char* AIMS[] = {"țintă: oricare", "țintă: elemente Vale", "țintă: elemente Cyber"};
  UI& ui = screen.ui;
  const items::RebonusCost one = anvil::one_cost(has_perk(*screen.player, "rev3"));
  const i64 times = aim ? 2 : 1;
  ui.text({r.x, r.y + 16}, phrase("↻ un fir: %d sânge, %d cristal", one.sange * times, one.cristal * times), 11, UI::MUTED.toward(WHITE, 0.15));
  const Rect box(r.right() - 136, r.y, 136, 22);
  if (pressed(ui, box, "aim", "", {}, aim != 0)) aim = (aim + 1) % 3;
  ui.text_raw({box.x, box.y + 15}, ui.t(AIMS[aim]) + "  ▸", 11, UI::TEXT, CENTRE, box.w);
}

void CharmTable::draw_elements(const Rect& r) {
  UI& ui = screen.ui;
  ui.canvas.box({r.x, r.y, r.w, 118}, {.fill = {0.07, 0.025, 0.025, 0.96}, .edge = RED.faded(0.5), .line = 1, .radius = 6});
  if (ui.area(r, "none of them").clicked) elements = false;
  ui.text({r.x, r.y + 19}, "Contra cărui element?", 14, PALE_RED, CENTRE, r.w);
  for (size_t i = 0; i < items::EL_KEYS.size(); ++i) {
    const Element& e = *::element(items::EL_KEYS[i]);
    const Rect box = cell({r.x + 8, r.y + 28, r.w - 16, 64}, 4, 28, int(i), 6);
    const Touch t = ui.area(box, e.name);
    ui.boxed(box, e.color.faded(t.over ? 0.25 : 0.1), e.color.faded(0.7));
    ui.text({box.x, box.y + 19}, e.name, 12, e.color, CENTRE, box.w);
    if (!t.clicked) continue;
    pick(i);
    elements = false;
  }
  ui.text({r.x, r.y + 111}, "rândul de sus: Vale și Hotare · rândul de jos: Cybercity", 10, UI::MUTED, CENTRE, r.w);
}

void CharmTable::draw_buttons(Room& room) {
  UI& ui = screen.ui;
  const Bonuses bonuses = items::bonuses(id);
  const std::string blood = ui.t("sânge"), crystal = ui.t("cristal");
  const Bag& b = screen.player->bag;
  const auto button = [&](const Rect& r, const char* words, const std::string& price, bool can) {
    const bool pressed = asks(ui, r, words, can, {.align = LEFT});
    ui.text_raw({r.x, r.y + 22}, price, 12, UI::GOLD.toward(WHITE, 0.3), RIGHT, r.w - 12);
    return pressed;
  };
  const Rect all = room.bottom(34), one = room.bottom(34);  // each keeps its place: whoever clicks again means the same one
  if (!bonuses.empty()) {
    const auto& cost = items::REBONUS_COST;
    const std::string price = phrase("%d %s · %d %s", cost.sange, blood, cost.cristal, crystal);
    const bool can = b.held("sange") >= cost.sange && b.held("cristal") >= cost.cristal;
    if (button(all, "Descântă-le pe toate", price, can)) pay("rebonus", place);
  }
  if (std::ssize(bonuses) < items::slots(id)) {
    if (button(one, "Leagă un descântec nou", phrase("%d %s", items::BONUS_COST, blood), b.held("sange") >= items::BONUS_COST)) pay("bonus", place);
  } else if (!items::has_slot5(id)) {
    const i64 price = items::SLOT5_KREDS * std::max<i64>(1, items::level(id));
    const char* opens = ui.armed(id) ? "Încă un click: deschide" : "Deschide locul 5";
    const bool pressed = button(one, opens, ui.t(phrase("%d kreds", price)), screen.player->kreds >= price);
    if (ui.twice(id, pressed && !works())) pay("bonus_slot", place);  // it is dear, and stands where a bonus was bound just now
  }
}

void CharmTable::draw_offer(Room& room) {
  UI& ui = screen.ui;
  const bool still = !works();
  const Rect stays = room.bottom(34), keeps = room.bottom(34);
  if (still && ui.button(stays, "Rămân la cele vechi")) answer(false);
  else if (still && ui.button(keeps, "Păstrează descântecele noi", {.style = &Theme::main})) answer(true);
  if (!still) ui.text({keeps.x, keeps.bottom() + 4}, "Baba Floarea descântă…", 14, PALE_RED, CENTRE, keeps.w);
  const Rect heads = room.top(14);
  ui.text({heads.x, heads.y + 11}, "Acum", 12, UI::MUTED);
  ui.text({heads.x + heads.w / 2 + 4, heads.y + 11}, "Descântecul nou", 12, PALE_RED);
  room.gap = 3;
  for (size_t row = 0; row < offer.fresh.size(); ++row) draw_offered(room.top(31), row);
}

void CharmTable::draw_offered(const Rect& r, size_t row) {
  UI& ui = screen.ui;
  const bool thrown = offer.row < 0 || offer.row == i64(row);
  const auto bonus = [&](const Rect& at, const std::pair<char, i64>& b, Color color, const char* change) {
    const BonusKind& kind = *items::bonus_kind(b.first);
    ui.text({at.x + 8, at.y + 12}, kind.name, 10, UI::MUTED.toward(WHITE, 0.1));
    ui.text_raw({at.x + 8, at.y + 26}, value_of(ui, kind, b.second) + change, 13, color);
  };
  const double half = (r.w - 8) / 2;
  const Rect left(r.x, r.y, half, r.h), right(r.x + half + 8, r.y, half, r.h);
  ui.row(left, UI::GOLD_DIM);
  ui.row(right, thrown ? RED : UI::GOLD_DIM, thrown);
  if (const double fresh = flash(i64(row)); fresh > 0) ui.canvas.box(right, {.fill = FLASH.faded(fresh), .radius = 5});
  const auto& now = offer.fresh[row];
  if (row < offer.old.size()) bonus(left, offer.old[row], thrown ? UI::TEXT : UI::MUTED, "");
  if (spins(i64(row))) {
    const size_t shown = size_t(18 * (ui.seconds - answered_at) + 3 * double(row)) % items::BONUS.size();
    ui.text({right.x + 8, right.y + 20}, items::BONUS[shown].name, 12, Color(1, 0.7, 0.6, 0.8));
    return;
  }
  const i64 by = row < offer.old.size() && offer.old[row].first == now.first ? now.second - offer.old[row].second : 0;
  bonus(right, now, by > 0 ? UI::GREEN : by < 0 ? PALE_RED : UI::TEXT, by > 0 ? " ▲" : by < 0 ? " ▼" : "");
}
