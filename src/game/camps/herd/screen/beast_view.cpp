#include "game/camps/herd/screen/beast_view.h"
#include "engine/base/words.h"
#include "engine/draw/model.h"
#include "game/camps/herd/gear.h"
#include "game/fight/monster/screen/portraits.h"
#include "game/fight/monster/screen/tokens.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/items/screen/item_cell.h"
#include "game/things/requests/requests.h"
#include "game/ui/screen/asks.h"

namespace {
constexpr Color SOFT = UI::MUTED.toward(WHITE, 0.2);
constexpr double CELL = 48;

/// One of the three that become one; null: it is missing.
void draw_third(UI& ui, const Rect& r, const Caught* c, bool lit) {
  ui.row(r, lit ? UI::GOLD : UI::GOLD_DIM, lit);
  if (!c) return ui.text({r.x, r.middle().y + 4}, "lipsește", 12, UI::MUTED, CENTRE, r.w);
  const double face = std::min<double>(46, r.w - 16);
  portraits::draw(ui, ui.files, {r.middle().x - face / 2, r.y + 7, face, face}, c->kind, UI::GOLD_DIM, {.round = true});
  const Pen name{.size = 11.5, .align = CENTRE, .width = r.w - 8};
  ui.canvas.text({r.x + 4, r.y + face + 21}, ui.canvas.shortened(ui.t(c->name()), name, r.w - 8), name);
  tokens::stars(ui.canvas, {r.middle().x - 20, r.y + face + 31}, c->stars, 4);
  ui.text({r.x, r.y + face + 50}, phrase("Nv. %d", c->level), 11, SOFT, CENTRE, r.w);
  if (c->duty() != Duty::NONE) ui.diamond({r.right() - 10, r.y + 11}, 4, duties::row(c->duty()).color);
}
}  // namespace

std::string BeastView::level_of(UI& ui, const Caught& c) {
  return ui.t(phrase("Nv. %d", c.level)) + (c.strong ? "  ·  " + ui.t("elită") : "");
}

BeastView::BeastView(Screen& s) : screen(s), stage(s.art), art(stage.scene) {
  stage.scene.air = portraits::studio();
  stage.tilt = 0.2, stage.angle = 30;
  stage.turns_by_hand = true;
  const draw::Material cobble("plain", {
      {"color", s.art.picture("assets/world/textures/cobble_diff.jpg")},
      {"spread", vec4(0, 0, 2, 2)},
      {"tint", Color(0.5, 0.46, 0.42)},
      {"matter", vec4(0.95f, 0, 0.5f, 0)},
  });
  stone = stage.scene.add(s.art.shape(draw::cone(1, 1.08, 1, 48)), cobble);
}
void BeastView::ask(const char* what, i64 n) const { screen.main.calls.send(SERVER, c_item{what, n}); }

void BeastView::open(const Caught& c) {
  shown = c.id;
  side = 0;
  duty = -1;
  turned = 0.5;
  stage.turn = 0;
  figure.reset();
  stage.changed();
}

bool BeastView::draw(Room& room, const Caught& c, const std::set<i64>& busy) {
  constexpr double BESIDE = 560, SELF = 250;  // width from which it stands beside what may become of it
  if (c.id != shown) open(c);
  UI& ui = screen.ui;
  const bool back = ui.button(room.top(ui.fingers() ? 44 : 24), "← Înapoi la Ocol", {.style = &Theme::link, .align = LEFT});
  const auto rest = [&](Room& r) {
    ui.tabs(r, side, {{"Echipament"}, {"Stele"}, {"Rol"}});
    side == 0 ? draw_bag(r, c) : side == 1 ? draw_stars(r, c, busy) : draw_duties(r, c);
  };
  if (room.w < BESIDE) {
    draw_self(room, c);
    rest(room);
    return back;
  }
  Room self(room, 6), other(room);
  self.w = SELF;
  other.skip(0);
  other.left(SELF + 6);
  draw_self(self, c);
  rest(other);
  room.skip(std::max(self.y, other.y) - room.y);
  return back;
}

// ---- itself

void BeastView::stand(const Rect& r, const Caught& c) {
  constexpr double ROUND = 12;  // seconds for a turn
  const Kind& kind = kind_of(c.kind);
  const MobArt::Who who{.kind = kind, .level = c.level, .number = c.id, .elite = c.strong > 0};
  if (!figure && art.ready(who)) figure = art.make(who), stage.changed();
  if (!figure) return portraits::draw(screen.ui, screen.ui.files, {r.middle().x - r.h / 2, r.y, r.h, r.h}, c.kind, UI::GOLD_DIM);
  if (!screen.ui.light()) turned += screen.ui.step_time * TAU / ROUND;
  figure->thing().place(vec3(0));
  figure->thing().turn(turned);
  figure->pose({name_of(kind.gait.idle)}, screen.ui.step_time);
  const draw::Box box = figure->thing().box();
  if (!box.empty()) {
    const vec3 size = box.size();
    const double high = std::max({double(size.y), 0.62 * std::max(size.x, size.z), 0.6}), thick = 0.07 * high;
    stage.middle = {0, box.low.y + 0.4f * size.y, 0};
    stage.far = high * 1.28 / (2 * std::tan(stage.angle * PI / 360));
    stone.place({0, box.low.y - float(thick / 2), 0});
    stone.scale({0.42 * high, thick, 0.42 * high});
    stage.nearest = stage.farthest = stage.far;
  }
  stage.show(screen.ui, r);
}

void BeastView::draw_self(Room& room, const Caught& c) {
  UI& ui = screen.ui;
  const Kind& kind = kind_of(c.kind);
  const Color edge = c.strong ? UI::BLUE : UI::GOLD_DIM;
  const Rect picture = room.top(150);
  ui.canvas.box(picture, {.fill = black(0.35), .edge = edge, .line = 1, .radius = 6});
  stand(picture.in(2), c);

  const Pen name{.face = STRONG, .size = 15, .color = c.strong ? UI::BLUE.toward(WHITE, 0.2) : UI::TEXT};
  const Rect title = room.top(34);
  ui.canvas.text({title.x, title.y + 13}, ui.canvas.shortened(ui.t(kind.name), name, title.w), name);
  ui.text_raw({title.x, title.y + 30}, level_of(ui, c), 12, SOFT);
  tokens::stars(ui.canvas, {title.right() - 62, title.y + 26}, c.stars);

  const i64 need = herd::need(c.level);
  const bool grown = c.level >= screen.player->level;
  const std::string grows = grown ? "crește doar până la nivelul tău" : phrase("experiență %d / %d", c.points, need);
  ui.bar(room.top(16), double(c.points) / double(need), grown ? UI::GOLD_DEEP : UI::GOLD_DIM, grows, 11);
  const Rect signs = room.top(16);
  const double end = tokens::elements(ui, {signs.x, signs.y + 12}, kind.elements);
  tokens::duty(ui, {end, signs.y}, c.duty(), kind, c.wakes());

  std::vector<std::string> gives;
  for (const std::string& part : beast_gear::Worn(c).summary(c.level)) gives.push_back(ui.t(part));
  if (gives.empty()) ui.text({room.x, room.top(14).y + 11}, "Nu poartă nimic încă.", 12, UI::MUTED);
  for (size_t i = 0; i < gives.size(); i += 2) {
    const auto two = std::span(gives).subspan(i, std::min<size_t>(2, gives.size() - i));
    ui.text_raw({room.x, room.top(14).y + 11}, joined(two, " · "), 12, UI::GREEN);
  }
  draw_worn(room, c);
}

void BeastView::draw_worn(Room& room, const Caught& c) {
  UI& ui = screen.ui;
  const int across = room.w >= 6 * (CELL + 8) ? 6 : 3;
  const double wide = room.w / across;
  const Rect all = room.top((CELL + 6) * 6 / across);
  for (i64 i = 0; i < std::ssize(beast_gear::SLOTS); ++i) {
    const auto own = ui.in(i);
    const char* slot = beast_gear::SLOTS[i];
    const Rect cell(all.x + wide * double(int(i) % across) + (wide - CELL) / 2, all.y + (CELL + 6) * double(int(i) / across), CELL, CELL);
    const auto at = c.worn.find(slot);
    const std::string id = at == c.worn.end() ? "" : at->second;
    const Touch t = ui.area(cell, "worn");
    item_cell(screen, cell, id, {.label = SLOT_NAMES[slot_number(slot)], .durability = beast_gear::left(c, slot), .over = t.over});
    if (t.over) item_tip(screen, id);
    if (t.clicked && !id.empty()) ask("ocol_take", c.id * 10 + i);
  }
  ui.paragraph(room, "Apasă pe un obiect purtat ca să-l iei înapoi. Cele tocite se repară întâi la fierar.", {.size = 11.5, .color = SOFT});
}

// ---- what may become of it

void BeastView::draw_bag(Room& room, const Caught& c) {
  UI& ui = screen.ui;
  std::vector<i64> places;
  for (size_t i = 0; i < INV_SIZE; ++i) if (items::known(screen.player->bag.inv[i])) places.push_back(i64(i));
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

void BeastView::draw_stars(Room& room, const Caught& c, const std::set<i64>& busy) {
  UI& ui = screen.ui;
  const Herd& herd = screen.player->pockets.of<Herd>();
  ui.paragraph(room, "Trei de același fel devin unul, cu o stea în plus.", {.size = 13});
  ui.paragraph(room, "Fiecare stea: +12% viață și daune. Cel mult 5 stele.", {.size = 12, .color = SOFT});
  if (c.stars >= Herd::STARS) {
    tokens::stars(ui.canvas, {room.x + 12, room.top(24).y + 12}, Herd::STARS, 9);
    return ui.heading({room.x, room.top(26).y + 20}, "Are toate cele 5 stele", 18);
  }
  const std::vector<i64> two = herd.fodder(c, busy);
  const bool found = two.size() == 2;
  Caught result = c;
  ++result.stars;
  for (const i64 id : two) result.level = std::max(result.level, herd.find(id)->level);

  constexpr double PLUS = 18;
  const Rect three = room.top(112);
  const double wide = (three.w - 2 * PLUS) / 3;
  for (int i = 0; i < 3; ++i) {
    const Rect r(three.x + (wide + PLUS) * i, three.y, wide, three.h);
    draw_third(ui, r, i == 0 ? &c : found ? herd.find(two[size_t(i) - 1]) : nullptr, i == 0);
    if (i) ui.text_raw({r.x - PLUS, r.middle().y + 6}, "+", 18, found ? UI::GOLD : UI::MUTED, CENTRE, PLUS);
  }
  ui.text_raw({three.x, room.top(14).y + 12}, "▼", 12, found ? UI::GOLD : UI::MUTED, CENTRE, three.w);
  const Rect box = room.top(62);
  ui.row(box, found ? UI::GOLD : UI::GOLD_DIM, found);
  const Pen name{.face = STRONG, .size = 13, .color = found ? UI::TEXT : UI::MUTED, .align = CENTRE, .width = box.w};
  ui.canvas.text({box.x, box.y + 19}, ui.t(c.name()) + "  ·  " + ui.t(phrase("Nv. %d", result.level)), name);
  tokens::stars(ui.canvas, {box.middle().x - 27, box.y + 32}, result.stars);
  std::string gains = ui.t("+12% viață și daune");
  if (!c.awake() && result.awake()) gains += "  ·  " + ui.t("și i se trezește rolul");
  ui.text_raw({box.x, box.y + 53}, gains, 12, found ? UI::GREEN : UI::MUTED, CENTRE, box.w);
  const Rect does = room.top(ui.fingers() ? 44 : 34);
  const bool merges = found ? ui.sure(does, "Contopește", "Sigur? Cei doi pleacă", {.style = &Theme::main})
                            : ui.button(does, "Contopește", {.style = &Theme::main, .off = true});
  if (merges) ask("ocol_merge", c.id);
  if (found) {
    ui.paragraph(room, "Se folosesc întâi cei fără rol, cu mai puține stele.", {.size = 12, .color = SOFT});
    return ui.paragraph(room, "Păstrează echipamentul, rolul și locul din tabără.", {.size = 12, .color = SOFT});
  }
  const i64 like = herd.like(c);
  const std::string has = like == 0   ? "Nu mai ai niciunul de același fel. Îți trebuie doi liberi:"
                          : like == 1 ? "Ai unul de același fel. Îți trebuie doi liberi:"
                                      : phrase("Ai %d de același fel. Îți trebuie doi liberi:", like);
  ui.paragraph(room, has, {.size = 12, .color = SOFT});
  ui.paragraph(room, "să nu fie în tabără și să nu poarte nimic.", {.size = 12, .color = SOFT});
}

void BeastView::draw_duties(Room& room, const Caught& c) {
  UI& ui = screen.ui;
  const Kind& kind = kind_of(c.kind);
  const std::string own(duties::title(c.duty(), kind));
  const std::string now = c.role.empty() ? "Acum nu are niciun rol."
                          : c.awake()    ? phrase("Acum: %s, activ.", own)
                                         : phrase("Acum: %s, se trezește la %d stele.", own, c.wakes());
  ui.text({room.x, room.top(16).y + 13}, now, 13);
  if (duty < 0) duty = std::max(0, int(c.duty()));
  for (int i = 0; i < int(std::size(DUTIES)); ++i) {
    const Rect r = room.top(ui.fingers() ? 44 : 30);
    const auto one = ui.in(i);
    const Touch t = ui.area(r, "duty");
    if (t.clicked) duty = i;
    ui.row(r, duty == i || t.over ? DUTIES[i].color : UI::GOLD_DIM, duty == i);
    ui.text({r.x + 14, r.middle().y + 5}, std::string(duties::title(Duty(i), kind)), 14, duty == i ? DUTIES[i].color : UI::TEXT);
    if (int(c.duty()) == i) ui.text({r.x, r.middle().y + 5}, "acum", 12, SOFT, RIGHT, r.w - 100);
    tokens::stars(ui.canvas, {r.right() - 78, r.middle().y}, herd::WAKES[i]);
  }
  ui.paragraph(room, DUTIES[duty].tip, {.size = 13, .color = SOFT});
  const i64 scrolls = screen.player->bag.held("sul_rol");
  const std::string has = scrolls == 0   ? "Nu ai niciun sul de rol."
                          : scrolls == 1 ? "Ai un sul de rol."
                          : scrolls < 20 ? phrase("Ai %d suluri de rol.", scrolls)
                                         : phrase("Ai %d de suluri de rol.", scrolls);
  ui.text({room.x, room.top(16).y + 13}, has, 13);
  Room foot(room.top(ui.fingers() ? 44 : 34), 8);
  const bool same = !scrolls || duty == int(c.duty());
  if (ui.button(foot.left((foot.w - 8) / 2), "Schimbă rolul", {.style = &Theme::main, .off = same})) ask("ocol_duty", c.id * 10 + duty);
  if (asks(ui, foot, "Cumpără un sul", screen.player->kreds >= herd::SCROLL, {.name = "scroll"})) ask("hotar", 30);
  ui.text({room.x, room.top(14).y + 10}, phrase("%d kreds", herd::SCROLL), 12, UI::MUTED, CENTRE, 1.5 * room.w + 4);
}
