#include "game/camps/camp/screen/editor.h"
#include "engine/sound/made.h"
#include "game/fight/monster/screen/tokens.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"
#include "game/ui/windows/screen/service.h"

namespace {
constexpr const char *WINDOW = "camp", *HOTARNIC = "hotarnic", *HIS[] = {"hotar"};
constexpr Color SOFT = UI::MUTED.toward(WHITE, 0.2), HEART{1, 0.45, 0.38};
constexpr double SIDE = 300;

struct Building { const char *name, *sign; Color color; Piece piece; };
const Building BUILDINGS[] = {
    {"Palisadă", "▥", {0.86, 0.64, 0.4}, {.what = "w"}},
    {"Barieră neon", "▤", {0.4, 0.92, 1}, {.what = "w", .style = 1}},
    {"Capcană", "◎", {0.8, 0.52, 1}, {.what = "c"}},
    {"Felinar", "✦", {1, 0.78, 0.4}, {.what = "d", .sort = 0}},
    {"Lampă neon", "✦", {0.4, 0.92, 1}, {.what = "d", .sort = 1}},
    {"Mangal", "✦", {1, 0.55, 0.3}, {.what = "d", .sort = 2}},
    {"Bolovan", "◆", {0.75, 0.74, 0.7}, {.what = "d", .sort = 3}},
    {"Buturugă", "◆", {0.7, 0.52, 0.34}, {.what = "d", .sort = 4}},
    {"Ladă", "◆", {0.5, 0.72, 0.74}, {.what = "d", .sort = 5}},
    {"Piatră de hotar", "◆", {0.95, 0.9, 0.82}, {.what = "d", .sort = 6}},
    {"Ferigă", "◆", {0.5, 0.78, 0.38}, {.what = "d", .sort = 7}},
};
/// What to do now; `holds`: he has chosen something to put.
const char* hint(bool fingers, bool holds) {
  if (fingers) return holds ? "Atinge terenul ca să-l pui. Atinge ce ai pus ca să-l alegi sau să-l muți." : "Alege ceva din listă, apoi atinge terenul.";
  return holds ? "Apasă pe teren ca să-l pui. Apasă pe ce ai pus ca să-l alegi sau să-l muți." : "Alege ceva din dreapta, apoi apasă pe teren.";
}
dvec2 place_of(const Piece& p) { return {p.x, p.z}; }
bool neon(const Piece& p) { return (p.what == "w" && p.style == 1) || (p.what == "d" && p.sort == 1); }

// What is heard when something is put there.
double knock(double t) { return 0.55 * std::sin(TAU * 210 * t) * std::exp(-38 * t) + 0.3 * std::sin(TAU * 640 * t) * std::exp(-70 * t); }
double chord(double t) {
  double all = 0;
  for (const double tone : {392.0, 493.9, 587.3}) all += 0.11 * std::sin(TAU * tone * t);
  return all * std::min(1.0, 90 * t) * std::exp(-7 * t);
}
bool turns(const Piece& p) { return p.what == "w" || p.what == "d"; }
}  // namespace

CampEditor::CampEditor(Screen& s, const Known<s_hotar>& c)
    : screen(s), ui(s.ui), camp(c), stage(s.ui, s.art),
      pane(s.windows->add({
          .name = WINDOW,
          .title = "Tabăra ta",
          .size = {1080, 640},
          .accent = {1.0, 0.78, 0.3},
          .draw = [this](Room& room) { draw(room); },
          .opened = [this] { if (!camp) screen.main.calls.send(SERVER, c_item{"hotar", 0}); },
          .shut = [this] { returns = true; },
          .fills = true,
      })) {
  wood = made_sound(s.sound, 0.16, knock), light = made_sound(s.sound, 0.6, chord);
  pane.stays = [this] { return who_serves(screen, HIS) != nullptr; };
  stage.sight.far = 48;
  stage.sight.middle = {0, 0, -1.5f};
  s.steps[Screen::AFTER_BODIES].add([this](double) {
    if (!std::exchange(returns, false) || screen.windows->is_open(WINDOW)) return;
    stage.clear();
    if (who_serves(screen, HIS)) screen.windows->open(HOTARNIC);
  });
}

void CampEditor::open(i64 of_gate) {
  gate = of_gate;
  title = gate < 0 ? "Tabăra ta" : phrase("Cetatea ta: poarta %d", gate + 1);
  pane.title = title;
  tool.reset();
  changed = false;
  news = 0;
  screen.windows->shut(HOTARNIC);
  screen.windows->open(WINDOW);
}

void CampEditor::take_news() {
  if (!camp || changed || news == camp.told()) return;
  news = camp.told();
  saved_at = -9;
  const Layout& kept = gate < 0 ? camp->camp.layout : camp->fort.layouts[size_t(gate)];
  if (kept != layout) picked = -1;
  layout = kept;
  elsewhere.clear();
  for (i64 i = 0; gate >= 0 && i < i64(Fortress::GATES); ++i) if (i != gate) elsewhere.merge(camps::busy(camp->fort.layouts[size_t(i)]));
}

const Herd& CampEditor::herd() const { return screen.player->pockets.of<Herd>(); }
i64 CampEditor::count(std::string_view what) const { return std::count_if(layout.begin(), layout.end(), [&](const Piece& p) { return p.what == what; }); }
i64 CampEditor::spent() const { return camps::spent(camps::guards(layout, herd())); }
i64 CampEditor::budget() const { return camps::budget(screen.player->level); }

// ---- what he does

void CampEditor::choose(const Piece& p) {
  tool = tool == p ? std::nullopt : std::optional(p);
  picked = -1;
}

void CampEditor::put(dvec2 at) {
  if (!camps::free(tool->what, at)) return screen.notices.show("Lângă Inimă și la intrare trebuie să rămână loc liber.");
  const i64 most = camps::most(tool->what);
  if (count(tool->what) >= most) return screen.notices.show(phrase("Ai pus prea multe de un fel (cel mult %d).", most));
  if (tool->what == "m") {
    const Caught* c = herd().find(tool->id);
    if (!c) return tool.reset();
    if (spent() + camps::cost(c->fighting()) > budget()) return screen.notices.show("Nu mai ajunge puterea taberei.");
  }
  layout.push_back(*tool);
  layout.back().x = at.x, layout.back().z = at.y;
  picked = std::ssize(layout) - 1;
  changed = true;
  screen.sound.play(neon(*tool) ? light : wood, {.pitch = 1 + 0.02 * double(layout.size() % 5)});
  if (tool->what == "m") tool.reset();  // there is only one of it
}

void CampEditor::save() {
  screen.main.calls.send(SERVER, c_camp{layout, gate});
  changed = false;
  saved_at = ui.seconds;
}

i64 CampEditor::piece_at(vec2 at) const {
  i64 best = -1;
  double least = INFINITY;
  for (size_t i = 0; i < layout.size(); ++i) {
    const double reach = (layout[i].what == "w" ? 26 : 16) + (ui.fingers() ? 8 : 0);
    for (const double height : {0.0, 1.0}) {  // by its feet or by its body
      const auto p = stage.seen(place_of(layout[i]), height);
      const double far = p ? double(length(*p - at)) : INFINITY;
      if (far < reach && far < least) least = far, best = i64(i);
    }
  }
  return best;
}

void CampEditor::hear(const Touch& t) {
  const auto under = stage.spot(t.at);
  if (t.pressed) {
    const i64 hit = tool && tool->what == "m" ? -1 : piece_at(t.at);
    grabbed = hit >= 0;
    if (grabbed) picked = hit;
    pressed_at = t.at;
    dragged = 0;
  }
  if (t.down) dragged = std::max(dragged, t.spread != 1 ? INFINITY : double(length(t.at - pressed_at)));
  constexpr double STILL = 5;
  if (t.down && grabbed && under && dragged > STILL && picked >= 0) {
    Piece& p = layout[size_t(picked)];
    const dvec2 to = camps::on_grid(*under);
    if (to != place_of(p) && camps::free(p.what, to)) {
      p.x = to.x, p.z = to.y;
      changed = true;
    }
  }
  const bool moved = t.released ? std::exchange(grabbed, false) : grabbed;
  if (!t.clicked || moved || dragged > 2 * STILL) return;
  if (tool && under) put(camps::on_grid(*under));
  else picked = -1;
}

// ---- what he sees

void CampEditor::draw(Room& room) {
  take_news();
  if (!camp) return ui.text({room.x, room.y + 20}, "Se încarcă…", 14, UI::MUTED);
  const bool upright = room.h > room.w, low = !upright && room.h < 420;  // low: the buttons lie on the picture
  draw_plot(upright ? room.top(0.42 * room.h) : room.left(room.w - SIDE - room.gap), low);
  draw_side(room, !low);
}

void CampEditor::draw_plot(const Rect& r, bool with_changes) {
  const bool drags = grabbed && dragged > 0;
  if (!drags || ui.seconds - laid_at > 0.1) stage.lay(layout), laid_at = ui.seconds;
  for (const Piece& p : layout) {
    const Caught* c = p.what == "m" ? herd().find(p.id) : nullptr;
    if (c) stage.stand({.number = c->id, .kind = kind_of(c->kind), .level = c->level, .strong = c->strong > 0, .at = place_of(p)});
  }
  stage.stand_heart();
  const Touch t = stage.show(r);
  hear(t);
  {
    const auto clip = ui.canvas.within(r);
    draw_marks(t, r);
  }
  ui.canvas.box(r, {.edge = UI::GOLD.faded(0.5), .line = 1, .radius = 3});
  const double key = ui.fingers() ? 44 : 34;
  double& turn = stage.sight.turn;
  const double before = turn;
  if (ui.button({r.x + 8, r.y + 8, key, key}, "⟲")) turn += PI / 4;
  if (ui.button({r.right() - 8 - key, r.y + 8, key, key}, "⟳")) turn -= PI / 4;
  if (turn != before) stage.sight.changed();
  if (with_changes) draw_changes({{r.x + 8, r.bottom() - 52, 220, 44}});
}

void CampEditor::tag(vec2 at, std::string_view words, Color color) {
  const Pen pen{.face = STRONG, .size = 12, .color = color.toward(WHITE, 0.4), .shadow = 0};
  const double wide = ui.canvas.width(words, pen) + 14;
  ui.canvas.box({at.x - wide / 2, at.y - 10, wide, 19}, {.fill = black(0.7), .edge = color.faded(0.7), .line = 1, .radius = 9});
  ui.canvas.text({at.x - wide / 2 + 7, at.y + 4}, words, pen);
}

void CampEditor::draw_marks(const Touch& t, const Rect& r) {
  const Piece* held = tool ? &*tool : picked >= 0 ? &layout[size_t(picked)] : nullptr;
  const double clear = held && held->what == "w" ? camps::WALL_CLEAR : camps::CLEAR;
  stage.ring(raid::HEART, clear, HEART.faded(0.9));
  stage.ring(raid::ENTRY, camps::CLEAR, UI::BLUE.faded(0.8));
  if (const auto at = stage.seen(raid::HEART, 4.6)) tag(*at, ui.t("Inima"), HEART);
  if (const auto at = stage.seen(raid::ENTRY, 0.5)) tag(*at, "▲ " + ui.t("intrarea"), UI::BLUE);

  const std::set<i64> stay = camps::busy(camps::clean(layout, herd(), screen.player->level).layout);
  const i64 hit = t.over && !t.down && !ui.fingers() ? piece_at(t.at) : -1, under = hit >= 0 ? hit : picked;  // whose name is told
  for (size_t i = 0; i < layout.size(); ++i) {
    const Piece& p = layout[i];
    const dvec2 at = place_of(p);
    const Caught* c = p.what == "m" ? herd().find(p.id) : nullptr;
    if (i64(i) == picked) {
      if (p.what == "w") stage.outline(at, p.turn, {raid::WALL.x, 1.2}, WHITE, 3);
      else stage.ring(at, p.what == "d" ? 1 : 1.4, WHITE, 3);
    }
    if (!c) continue;
    const Duty duty = c->fighting().duty();
    const Color color = !stay.contains(c->id) ? UI::RED : duty == Duty::NONE ? UI::GOLD : duties::row(duty).color;
    stage.ring(at, 0.9, color.faded(0.9));
    if (const auto over = stage.seen(at, 2.7); over && i64(i) != under) tag(*over, std::to_string(c->level), color);
  }

  const auto spot = t.over && !t.down && tool ? stage.spot(t.at) : std::nullopt;
  if (spot) {
    const dvec2 at = camps::on_grid(*spot);
    const Color color = camps::free(tool->what, at) ? UI::GREEN : UI::RED;
    if (tool->what == "w") stage.outline(at, tool->turn, {raid::WALL.x, 0.6}, color, 2.5);
    else stage.ring(at, 1, color, 2.5);
  }
  const Caught* c = under >= 0 ? herd().find(layout[size_t(under)].id) : nullptr;
  if (!c || layout[size_t(under)].what != "m") return;
  std::string words = ui.t(c->name()) + "  ·  " + ui.t(phrase("Nv. %d", c->level));
  if (c->stars > 1) words += "  ·  ";
  for (i64 i = 0; c->stars > 1 && i < c->stars; ++i) words += "★";
  if (const Duty duty = c->fighting().duty(); duty != Duty::NONE) words += "  ·  " + ui.t(duties::title(duty, kind_of(c->kind)));
  const double half = ui.canvas.width(words, {.face = STRONG, .size = 12}) / 2 + 10;
  const vec2 over = stage.seen(place_of(layout[size_t(under)]), 2.7).value_or(t.at);
  tag({clamp(over.x, r.x + half, r.right() - half), std::max<double>(over.y, r.y + 14)}, words, UI::GOLD);
}

// ---- what there is to put

void CampEditor::draw_changes(Room two) {
  const double half = (two.w - two.gap) / 2;
  if (ui.button(two.left(half), "Rotește", {.off = picked < 0 || !turns(layout[size_t(picked)])})) {
    i64& turn = layout[size_t(picked)].turn;
    turn = (turn + 1) % 4;
    changed = true;
  }
  if (!ui.button(two, "Șterge", {.off = picked < 0})) return;
  layout.erase(layout.begin() + long(std::exchange(picked, -1)));
  changed = true;
}

void CampEditor::draw_side(Room& room, bool with_changes) {
  const i64 used = spent(), most = budget();
  ui.bar(room.top(22), double(used) / double(std::max<i64>(1, most)), used > most ? UI::RED : Color(0.85, 0.62, 0.25), phrase("Buget %d / %d", used, most), 13);
  const std::string saves = gate < 0 ? "Salvează tabăra" : "Salvează poarta";
  if (ui.button(room.bottom(44), saves + (changed ? "  •" : ""), {.style = &Theme::main, .off = ui.seconds - saved_at < 2, .name = "save"})) save();
  ui.tabs(room, page, {{"Monștri", phrase("%d/%d", count("m"), camps::most("m"))}, {"Construcții"}});
  if (with_changes) {
    draw_changes(room.bottom(ui.fingers() ? 44 : 30));
    const Rect words = room.bottom(32);
    ui.canvas.lines({words.x, words.y + 12}, ui.t(hint(ui.fingers(), tool.has_value())), {.size = 12, .color = SOFT, .width = words.w}, 15, 2);
  }
  ui.scroll(room, page ? "buildings" : "herd", [this](Room& r) {
    r.gap = 4;
    page ? draw_buildings(r) : draw_herd(r);
  });
}

void CampEditor::draw_herd(Room& room) {
  const std::set<i64> here = camps::busy(layout);
  const i64 left = budget() - spent();
  bool any = false;
  for (const Caught& raw : herd().all) {
    if (here.contains(raw.id) || elsewhere.contains(raw.id)) continue;
    any = true;
    const auto own = ui.in(raw.id);
    const Caught c = raw.fighting();
    const Piece piece{.what = "m", .id = c.id};
    const i64 cost = camps::cost(c);
    const Rect r = room.top(46);
    const Touch t = ui.area(r, "beast");
    tokens::line(ui, r, {&kind_of(c.kind), c.level, c.stars, c.duty(), 0, c.strong > 0}, tool == piece || t.over, 44);
    ui.text_raw({r.x, r.y + 21}, std::to_string(cost), 15, cost > left ? UI::RED : UI::GOLD.toward(WHITE, 0.3), RIGHT, r.w - 10);
    ui.text({r.x, r.y + 35}, "buget", 10, UI::MUTED, RIGHT, r.w - 10);
    if (t.clicked) choose(piece);
  }
  if (any) return;
  const char* why = herd().all.empty() ? "Ocolul e gol: prinde monștri cu Pecetea de hotar."
                    : gate < 0         ? "Toți sunt în tabără."
                                       : "Toți sunt puși în porțile cetății.";
  ui.paragraph(room, why, {.size = 13, .color = SOFT});
}

void CampEditor::draw_buildings(Room& room) {
  for (const Building& b : BUILDINGS) {
    const Rect r = room.top(ui.fingers() ? 46 : 36);
    const i64 has = count(b.piece.what), most = camps::most(b.piece.what);
    const Touch t = ui.area(r, b.name);
    const double y = r.middle().y + 5;
    ui.row(r, b.color, tool == b.piece || t.over);
    ui.text_raw({r.x + 8, y + 2}, b.sign, 20, b.color, CENTRE, 34);
    ui.text({r.x + 52, y}, b.name, 14);
    ui.text_raw({r.x, y}, phrase("%d / %d", has, most), 13, has < most ? SOFT : UI::RED, RIGHT, r.w - 12);
    if (t.clicked) choose(b.piece);
  }
}
