#include "game/camps/herd/screen/herd_window.h"
#include "game/camps/herd/gear.h"
#include "game/fight/monster/screen/portraits.h"
#include "game/fight/monster/screen/tokens.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/items/screen/item_cell.h"
#include "game/things/items/screen/needs.h"
#include "game/things/requests/requests.h"
#include "game/ui/screen/asks.h"
#include "game/ui/windows/screen/service.h"

namespace {
constexpr const char* WINDOW = "hotarnic";
constexpr Color SOFT = UI::MUTED.toward(WHITE, 0.2);

void badge(UI& ui, vec2 at, std::string_view words, Color color) {
  const double wide = ui.canvas.width(words, {.face = STRONG, .size = 11}) + 8;
  ui.canvas.box({at.x, at.y, wide, 15}, {.fill = black(0.75), .edge = color.faded(0.5), .line = 1, .radius = 4});
  ui.canvas.text({at.x + 4, at.y + 11.5}, words, {.face = STRONG, .size = 11, .color = color, .shadow = 0});
}
tokens::Beast token(const Caught& c) { return {&kind_of(c.kind), c.level, c.stars, c.duty(), c.awake() || c.role.empty() ? 0 : herd::WAKES[int(c.duty())], c.strong > 0}; }
}  // namespace

HerdWindow::HerdWindow(Screen& s) : camp(s), screen(s) {
  auto& pane = s.windows->add({.name = WINDOW, .title = "Hotarnicul Gheorghe", .size = {760, 590}, .accent = {1.0, 0.78, 0.3}, .opened = [this] { ask("hotar", 0); }, .fills = true});
  serve(s, pane, {"hotar"});
  s.windows->page(WINDOW, 0, {.draw = [this](Room& r) {
    screen.ui.heading({r.x, r.y + 30}, "Hotarnicii", 22);
    r.skip(48);
    screen.ui.paragraph(r, "Prinzi monștri cu Pecetea de hotar, îți faci din ei o tabără și ataci taberele altora.", {.size = 14});
    screen.ui.paragraph(r, phrase("Se deschide la nivelul %d.", Herd::LEVEL), {.size = 14, .color = SOFT});
  }, .whole = [this] { return screen.player->level < Herd::LEVEL; }});
  s.windows->page(WINDOW, 10, {.words = "Ocolul tău", .draw = [this](Room& r) { draw(r); }, .more = [this] { return phrase("%d/%d", herd().all.size(), Herd::MOST); }});
}
const Herd& HerdWindow::herd() const { return screen.player->pockets.of<Herd>(); }
std::set<i64> HerdWindow::busy() const {
  if (!camp) return {};
  std::set<i64> all = camps::busy(camp->camp.layout);
  for (const Layout& gate : camp->fort.layouts) all.merge(camps::busy(gate));
  return all;
}
void HerdWindow::ask(const char* what, i64 n) const { screen.main.calls.send(SERVER, c_item{what, n}); }

void HerdWindow::draw(Room& room) {
  const Caught* one = herd().find(shown);
  if (!one) shown = 0;
  if (herd().all.empty()) return draw_empty(room);
  const auto page = [&](Room& r) {
    if (one) return draw_one(r, *one);
    screen.ui.cards(r, std::ssize(herd().all), 224, screen.ui.fingers() ? 171 : 152, [&](const Rect& card, i64 i) { draw_card(card, herd().all[size_t(i)]); });
  };
  screen.ui.scroll(room, one ? "one" : "herd", page);
}

void HerdWindow::draw_empty(Room& room) const {
  screen.ui.heading({room.x, room.y + 26}, "Ocolul tău e gol", 19);
  room.skip(40);
  for (const char* line : {"1.  Cumpără o Pecete de hotar de la negustor.", "2.  Click dreapta pe un monstru (pe telefon: apasă lung) și pune pecetea din fișa lui.",
                           "3.  Doboară-l cât ține pecetea (60 de secunde). Uneori rămâne prins și vine în Ocolul tău."})
    screen.ui.paragraph(room, line, {.size = 14});
  screen.ui.paragraph(room, "Căpeteniile nu se pot prinde. Pecetea costă mai mult la monștrii de nivel mare.", {.size = 13, .color = SOFT});
}

void HerdWindow::draw_card(const Rect& r, const Caught& c) {
  UI& ui = screen.ui;
  const Kind& kind = kind_of(c.kind);
  const double key = ui.fingers() ? 44 : 25;
  const Color edge = c.strong ? UI::BLUE : UI::GOLD_DIM;
  const bool over = ui.area(r, "card", PASSES).over;
  ui.row(r, over ? UI::GOLD : edge, over);
  const Rect face(r.x + 8, r.y + 8, 68, 68);
  portraits::draw(ui, ui.files, face, c.kind, edge);
  if (!c.worn.empty()) badge(ui, {face.x + 3, face.bottom() - 17}, phrase("%d/6", c.worn.size()), UI::TEXT);
  if (c.stars < Herd::STARS && !herd().fodder(c, busy()).empty()) badge(ui, {face.right() - 27, face.y + 3}, "+★", UI::GREEN);
  const double left = face.right() + 10, wide = r.right() - 8 - left;
  ui.canvas.lines({left, r.y + 20}, ui.t(kind.name), {.face = STRONG, .size = 13, .color = c.strong ? UI::BLUE.toward(WHITE, 0.2) : UI::TEXT, .width = wide}, 15, 2);
  ui.text({left, r.y + 51}, ui.t(phrase("Nv. %d", c.level)) + (c.strong ? "  ·  " + ui.t("elită") : ""), 12, SOFT);
  tokens::stars(ui.canvas, {left + 6, r.y + 66}, c.stars);
  tokens::elements(ui, {r.x + 10, r.y + 94}, kind.elements, {.size = 11});
  tokens::duty(ui, {r.x + 9, r.y + 101}, c.duty(), kind, token(c).wakes);
  Room foot({r.x + 8, r.bottom() - key - 7, r.w - 16, key}, 6);
  if (ui.button(foot.left((foot.w - 6) / 2), "Detalii")) shown = c.id, side = 0, duty = -1;
  if (ui.sure(foot, "Eliberează", "Sigur?", {.style = &Theme::link})) ask("ocol_free", c.id);
}

// ---- one of them

void HerdWindow::draw_one(Room& room, const Caught& c) {
  UI& ui = screen.ui;
  const i64 need = herd::need(c.level);
  const bool grown = c.level >= screen.player->level;
  if (ui.button(room.top(ui.fingers() ? 44 : 28).in(0, 0), "← Înapoi la Ocol", {.style = &Theme::link, .align = LEFT})) shown = 0;
  tokens::line(ui, room.top(46), token(c), true);
  ui.bar(room.top(18), double(c.points) / double(need), grown ? UI::GOLD_DEEP : UI::GOLD_DIM, grown ? "crește doar până la nivelul tău" : phrase("experiență %d / %d", c.points, need), 11);
  ui.tabs(room, side, {{"Echipament"}, {"Stele"}, {"Rol"}});
  side == 0 ? draw_gear(room, c) : side == 1 ? draw_merge(room, c) : draw_duties(room, c);
}

void HerdWindow::draw_gear(Room& room, const Caught& c) {
  UI& ui = screen.ui;
  constexpr double CELL = 48;
  Room worn(room.top(CELL + 16), 10);
  for (i64 i = 0; i < std::ssize(beast_gear::SLOTS); ++i) {
    const auto own = ui.in(i);
    const Rect r = worn.left(CELL), cell(r.x, r.y, CELL, CELL);
    const auto at = c.worn.find(beast_gear::SLOTS[i]);
    const std::string id = at == c.worn.end() ? "" : at->second;
    const Touch t = ui.area(cell, "worn");
    item_cell(screen, cell, id, {.label = beast_gear::NAMES[i], .durability = beast_gear::left(c, beast_gear::SLOTS[i]), .over = t.over});
    if (t.over) item_tip(screen, id);
    if (t.clicked && !id.empty()) ask("ocol_take", c.id * 10 + i);
  }
  ui.paragraph(room, "Apasă pe un obiect purtat ca să-l iei înapoi. Cele tocite se repară întâi la fierar.", {.size = 12, .color = SOFT});
  std::vector<i64> places;
  for (size_t i = 0; i < INV_SIZE; ++i) if (!screen.player->bag.inv[i].empty()) places.push_back(i64(i));
  if (places.empty()) return ui.paragraph(room, "Nu ai arme sau echipament în inventar.", {.size = 13, .color = SOFT});
  const int across = std::max(1, int((room.w + 6) / (CELL + 6)));
  const Rect all = room.top((CELL + 6) * double((std::ssize(places) + across - 1) / across));
  for (size_t i = 0; i < places.size(); ++i) {
    const auto own = ui.in(places[i]);
    const Rect r(all.x + (CELL + 6) * double(int(i) % across), all.y + (CELL + 6) * double(int(i) / across), CELL, CELL);
    const std::string& id = screen.player->bag.inv[size_t(places[i])];
    const Touch t = ui.area(r, "thing");
    item_cell(screen, r, id, {.over = t.over, .own = true});
    if (t.over) item_tip(screen, id);
    if (t.clicked) ask("ocol_put", c.id * 1000 + places[i]);
  }
}

void HerdWindow::draw_merge(Room& room, const Caught& c) {
  UI& ui = screen.ui;
  if (c.stars >= Herd::STARS) return ui.heading({room.x, room.y + 26}, "Are toate cele 5 stele", 18);
  ui.paragraph(room, "Trei de același fel devin unul, cu o stea în plus. Fiecare stea: +12% viață și daune.", {.size = 13});
  const std::vector<i64> two = herd().fodder(c, busy());
  Caught result = c;
  ++result.stars;
  for (const i64 id : two) {
    tokens::line(ui, room.top(42), token(*herd().find(id)));
    result.level = std::max(result.level, herd().find(id)->level);
  }
  if (two.empty()) {
    const i64 like = herd().like(c);
    ui.paragraph(room, like == 0 ? "Nu mai ai niciunul de același fel. Îți trebuie doi liberi:" : like == 1 ? "Ai unul de același fel. Îți trebuie doi liberi:" : phrase("Ai %d de același fel. Îți trebuie doi liberi:", like), {.size = 13, .color = SOFT});
    return ui.paragraph(room, "să nu fie în tabără și să nu poarte nimic.", {.size = 13, .color = SOFT});
  }
  ui.text({room.x, room.top(16).y + 13}, !c.awake() && result.awake() ? "+12% viață și daune · și i se trezește rolul" : "+12% viață și daune", 13, UI::GREEN);
  tokens::line(ui, room.top(46), token(result), true);
  if (ui.sure(room.top(44), "Contopește", "Sigur? Cei doi pleacă", {.style = &Theme::main})) ask("ocol_merge", c.id);
}

void HerdWindow::draw_duties(Room& room, const Caught& c) {
  UI& ui = screen.ui;
  const Kind& kind = kind_of(c.kind);
  if (duty < 0) duty = std::max(0, int(c.duty()));
  for (int i = 0; i < int(std::size(DUTIES)); ++i) {
    const Rect r = room.top(ui.fingers() ? 44 : 30);
    const auto own = ui.in(i);
    const Touch t = ui.area(r, "duty");
    if (t.clicked) duty = i;
    ui.row(r, DUTIES[i].color, duty == i);
    ui.text({r.x + 14, r.middle().y + 5}, std::string(duties::title(Duty(i), kind)), 14, duty == i ? DUTIES[i].color : UI::TEXT);
    if (int(c.duty()) == i) ui.text({r.x, r.middle().y + 5}, "acum", 12, SOFT, RIGHT, r.w - 100);
    tokens::stars(ui.canvas, {r.right() - 78, r.middle().y}, herd::WAKES[i]);
  }
  ui.paragraph(room, DUTIES[duty].tip, {.size = 13, .color = SOFT});
  const bool has = needs(screen, room, {{"sul_rol", 1}});
  Room foot(room.top(44), 8);
  if (asks(ui, foot.left((foot.w - 8) / 2), "Schimbă rolul", has && duty != int(c.duty()), {.style = &Theme::main})) ask("ocol_duty", c.id * 10 + duty);
  if (asks(ui, foot, phrase("Cumpără un sul · %d kreds", herd::SCROLL), screen.player->yang >= herd::SCROLL, {.name = "scroll"})) ask("hotar", 30);
}
