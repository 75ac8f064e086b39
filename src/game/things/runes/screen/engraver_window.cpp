#include "game/things/runes/screen/engraver_window.h"
#include "game/fight/hybrids/hybrids.h"
#include "game/fight/skills/skills.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/items/screen/item_cell.h"
#include "game/things/items/screen/needs.h"
#include "game/things/requests/requests.h"
#include "game/things/runes/engraver.h"
#include "game/things/runes/runes.h"
#include "game/things/screen/things_view.h"
#include "game/ui/screen/asks.h"
#include "game/ui/windows/screen/service.h"

namespace {
constexpr const char *RUNES[] = {"fo", "gh", "fu", "sa", "lu", "so"}, *CHIPS[] = {"px", "gl", "la", "vi"};
constexpr Color WARM{0.95, 0.72, 0.4}, COLD{0.45, 0.95, 1}, SOFT = UI::MUTED.toward(WHITE, 0.2);
/// A rune is cut in stone, a chip set in glass.
void emblem(Canvas& c, vec2 m, double r, const runes::Engraving& e, bool lit) {
  const Color color = e.color * (lit ? 1 : 0.45);
  const auto line = [&](double ax, double ay, double bx, double by, double w = 0.13) { c.line(m + vec2(ax, ay) * r, m + vec2(bx, by) * r, w * r, color); };
  const auto ray = [&](double angle, double from, double to, double w = 0.13) {
    const double x = std::cos(angle), y = std::sin(angle);
    line(from * x, from * y, to * x, to * y, w);
  };
  const std::string_view key = e.key;
  if (lit) {
    const auto light = c.lit();
    c.glow(m, 1.7 * r, e.color.faded(0.22));
  }
  if (e.chip()) {
    for (int i = 0; i < 4; ++i) {  // its legs
      const double along = -0.5 + 0.33 * i;
      for (const double side : {-1.0, 1.0}) {
        line(side * 0.86, along, side * 1.06, along, 0.07);
        line(along, side * 0.86, along, side * 1.06, 0.07);
      }
    }
    c.box({m.x - 0.86 * r, m.y - 0.86 * r, 1.72 * r, 1.72 * r}, {.fill = {0.04, 0.05, 0.06}, .edge = color, .line = 1.5, .radius = 3});
    const auto block = [&](double x, double y, double w, double h, Color k) { c.fill({m.x + x * r, m.y + y * r, w * r, h * r}, k); };
    if (key == runes::PIXEL) {
      block(-0.4, -0.4, 0.34, 0.34, color);
      block(-0.4, 0.04, 0.34, 0.34, color);
      block(0.04, 0.04, 0.34, 0.34, color);
    } else if (key == runes::GLITCH) {
      block(-0.5, -0.45, 0.8, 0.14, color);
      block(-0.3, -0.18, 0.8, 0.14, color);
      block(-0.5, 0.09, 0.7, 0.14, lit ? Color(1, 0.3, 0.7) : color);
      block(-0.2, 0.36, 0.7, 0.14, color);
    } else if (key == runes::LASER) {
      c.disc(m - vec2(0.38 * r, 0), 0.14 * r, color);
      line(-0.3, 0, 0.6, 0);
      line(-0.3, 0, 0.52, -0.36, 0.07);
      line(-0.3, 0, 0.52, 0.36, 0.07);
    } else {
      c.arc(m, 0.26 * r, 0.12 * r, 0, TAU, color);
      for (int i = 0; i < 6; ++i) ray(i * PI / 3, 0.32, 0.58, 0.08);
    }
    return;
  }
  c.disc(m, r, {0.05, 0.045, 0.04});
  c.arc(m, r, 1.4, 0, TAU, color.faded(0.8));
  if (key == runes::FIRE) line(0, -0.6, 0, 0.55), line(0, 0.12, -0.42, -0.36), line(0, 0.12, 0.42, -0.36), line(-0.28, 0.56, 0.28, 0.56);
  else if (key == runes::ICE) for (int i = 0; i < 3; ++i) ray(i * PI / 3, -0.6, 0.6);
  else if (key == runes::STORM) line(0.3, -0.62, -0.22, 0), line(-0.22, 0, 0.24, 0), line(0.24, 0, -0.28, 0.62);
  else if (key == runes::BLOOD) line(0, -0.6, -0.36, 0.1), line(-0.36, 0.1, 0, 0.42), line(0, 0.42, 0.36, 0.1), line(0.36, 0.1, 0, -0.6), line(-0.3, 0.62, 0.3, 0.62);
  else if (key == runes::MOON) {
    c.arc(m + vec2(0.1 * r, 0), 0.52 * r, 0.13 * r, 0.75, TAU - 1.5, color);
    c.arc(m + vec2(0.3 * r, 0), 0.34 * r, 0.1 * r, 1.2, TAU - 2.4, color);
  } else {
    c.arc(m, 0.24 * r, 0.12 * r, 0, TAU, color);
    for (int i = 0; i < 8; ++i) ray(i * PI / 4, 0.38, 0.64, 0.09);
  }
}
}  // namespace

EngraverWindow::EngraverWindow(Screen& s)
    : screen(s), ui(s.ui),
      pane(s.windows->add({
          .name = "runes",
          .title = "Gravorul Aurel - runele armelor",
          .size = {720, 492},
          .accent = WARM,
          .draw = [this](Room& room) { draw(room); },
      })) {
  serve(s, pane, {"runes", "netrunner"});
  pane.opened = [this] {
    const Person* who = who_serves(screen, ROLES);
    role = who ? who->role : ROLES[0];
    const char* name = who ? who->name : "Gravorul Aurel";
    title = ui.fingers() && !ui.lying() ? name : phrase("%s - runele armelor", name);
    pane.title = title;
    pane.accent = role == ROLES[0] ? WARM : COLD;
  };
}
const std::string& EngraverWindow::id() const { return screen.player->bag.worn("weapon"); }
void EngraverWindow::ask(const char* word, i64 n) const { screen.main.calls.send(SERVER, c_item{word, n}); }

void EngraverWindow::draw(Room& room) {
  const double from = room.y;
  if (ui.lying()) {  // what one chooses and what it costs stand side by side, in sight at once
    Room both(room.top(262));
    Room left(both.left(both.w * 0.5));
    signs(left);
    chosen(both);
    Room below(room.top(262));
    Room weapon_at(below.left(below.w * 0.5));
    weapon(weapon_at);
    hybrid(below);
  } else if (ui.fingers()) {
    weapon(room);
    signs(room);
    chosen(room.top(228));
    hybrid(room);
  } else {
    Room left(room.left(264));
    ui.canvas.line({room.x - 5, room.y}, {room.x - 5, room.bottom()}, 1, WARM.faded(0.3), WARM.faded(0.05));
    room.left(6);
    weapon(left);
    left.skip(2);
    hybrid(left);
    signs(room);
    return chosen(room);
  }
  pane.size = {screen.windows->width(720), room.y - from + 68};
}

void EngraverWindow::weapon(Room& room) {
  const Rect r = room.top(92), cell(r.x, r.y, 84, 84);
  if (id().empty()) return ui.text({r.x, r.y + 40}, "Nu ții nicio armă în mână.", 14, UI::MUTED);
  const runes::Engraved on = runes::of(id());
  item_cell(screen, cell, id());
  const ItemView& item = screen.things->looks.of(ui, id()).item;
  const Pen named{.face = STRONG, .size = 13, .color = items::RARITY[item.rare].toward(WHITE, 0.3), .width = r.w - 96};
  ui.canvas.lines({cell.right() + 12, r.y + 15}, ui.t(item.name), named, 16, 2);
  const auto place = [&](double x, const char* what, std::string_view key, i64 needs, Color color) {
    const runes::Engraving* sign = runes::find(key);
    const vec2 m(x + 16, r.bottom() - 26);
    if (sign) emblem(ui.canvas, m, 15, *sign, true);
    else ui.canvas.arc(m, 15, 1.5, 0, TAU, color.faded(0.4));
    const std::string empty = items::step(id()) >= needs ? "gol" : phrase("de la +%d", needs);
    ui.text({x + 38, m.y - 2}, what, 11, UI::MUTED);
    ui.text({x + 38, m.y + 12}, sign ? sign->short_name : empty, 12, sign ? sign->color.toward(WHITE, 0.3) : color);
  };
  place(cell.right() + 10, "Rună", on.rune, engraver::RUNE_STEP, WARM);
  place(cell.right() + 98, "Cip", on.chip, engraver::CHIP_STEP, COLD);
}

void EngraverWindow::signs(Room& room) {
  const auto row = [&](const char* title, const char* from, Color color, std::span<const char* const> keys) {
    const Rect head = room.top(16);
    ui.canvas.text({head.x, head.y + 13}, ui.t(title), {.face = STRONG, .size = 13, .color = color});
    ui.text({head.x, head.y + 13}, from, 11, UI::MUTED, RIGHT, head.w);
    const Rect place = room.top(74);
    for (size_t i = 0; i < keys.size(); ++i) {
      const runes::Engraving& sign = *runes::find(keys[i]);
      const Rect r = ::cell(place, 6, 74, int(i), 4);
      const i64 has = screen.player->bag.held(sign.material);
      const Touch t = ui.area(r, sign.name);
      if (t.clicked) picked = sign.key;
      const bool now = picked == sign.key;
      const Color fill = now ? sign.color.faded(0.18) : white(t.over ? 0.07 : 0.03);
      ui.canvas.box(r, {.fill = fill, .edge = now ? sign.color : white(0.08), .line = now ? 2.0 : 1.0, .radius = 6});
      emblem(ui.canvas, {r.middle().x, r.y + 27}, 18, sign, has > 0);
      ui.text({r.x, r.bottom() - 9}, sign.short_name, 12, has ? sign.color.toward(WHITE, 0.35) : UI::MUTED, CENTRE, r.w);
      if (has) ui.canvas.text({r.x, r.y + 15}, std::to_string(has), {.face = STRONG, .size = 11, .rim = 1.5, .align = RIGHT, .width = r.w - 6});
    }
  };
  row("Rune", "de la +5 · Luna și Soarele de la nivelul 40", WARM, RUNES);
  row("Cipuri neon", "de la +9", COLD, CHIPS);
}

void EngraverWindow::chosen(const Rect& all) {
  const runes::Engraving& sign = *runes::find(picked);
  const runes::Engraved on = runes::of(id());
  const bool there = on.rune == sign.key || on.chip == sign.key;
  const std::string_view becomes = sign.chip() ? runes::hybrid_name(on.rune, sign.key) : runes::hybrid_name(sign.key, on.chip);
  ui.canvas.box(all, {.fill = sign.color.faded(0.09), .lower = black(0.25), .edge = sign.color.faded(0.45), .line = 1, .radius = 7});
  Room in(all.in(14, 10), 4);
  ui.heading({in.x, in.top(22).y + 17}, sign.name, 17, sign.color.toward(WHITE, 0.35));
  ui.paragraph(in, sign.plain, {.size = 13, .color = UI::TEXT}, 18);
  if (!becomes.empty() && !there) {
    const char* other = runes::find(sign.chip() ? on.rune : on.chip)->name;
    ui.paragraph(in, phrase("Cu %s de pe armă devine hibridul „%s”.", other, std::string(becomes)),
                 {.size = UI::SMALL, .color = UI::GOLD.toward(WHITE, 0.3)}, 16);
  }
  if (engraver::discount(*screen.player, role) < 1)
    ui.paragraph(in, "Facțiunea ta: gravura e cu 20% mai ieftină aici.", {.size = UI::SMALL, .color = pane.accent}, 16);
  const Rect button = in.bottom(42);
  in.y = button.y - 46;
  const i64 number = std::find(std::begin(engraver::SIGNS), std::end(engraver::SIGNS), picked) - std::begin(engraver::SIGNS);
  const bool grown = !engraver::is_far(sign.key) || screen.player->level >= engraver::FAR_LEVEL;
  const bool strong = items::step(id()) >= (sign.chip() ? engraver::CHIP_STEP : engraver::RUNE_STEP) && grown;
  const bool has = needs(screen, in, {{sign.material, 1}});
  const i64 cost = id().empty() ? 0 : engraver::engrave_cost(*screen.player, role);
  const bool can = price(screen, in, {.kreds = cost}) && has && strong && !id().empty();
  if (there) ui.text({button.x, button.y + 27}, "E gravată pe armă", 15, UI::GREEN, CENTRE, button.w);
  else if (asks(ui, button, "Gravează", can, {.style = &Theme::main})) ask("rune", number);
}

void EngraverWindow::hybrid(Room& room) {
  const runes::Engraved on = runes::of(id());
  const std::string_view name = runes::hybrid_name(on.rune, on.chip);
  const double key = ui.fingers() ? 44 : 30;
  const Rect all = room.top(132 + 3 * (key + 5));
  if (name.empty()) {
    ui.row(all, UI::GOLD_DIM);
    Room in(all.in(14, 12), 6);
    ui.heading({in.x, in.top(24).y + 17}, "Hibridul", 17);
    return ui.paragraph(in,
                        "O rună și un cip pe aceeași armă se unesc într-un hibrid (24 de combinații): runa dă elementul, cipul comportamentul, "
                        "iar împreună transformă un skill de atac al clasei tale, pe care îl alegi aici.",
                        {.size = 13, .color = SOFT}, 18);
  }
  const Color a = runes::find(on.rune)->color, b = runes::find(on.chip)->color, mid = a.toward(b, 0.5);
  ui.canvas.box(all, {.fill = black(0.35), .edge = mid.faded(0.6), .line = 1, .radius = 7});
  ui.canvas.fade({all.x + 1, all.y + 2, all.w - 2, 74}, a.faded(0.30), b.faded(0.30), b.faded(0), a.faded(0));
  Room in(all.in(12, 10), 5);
  ui.text({in.x, in.top(12).y + 9}, "Hibridul armei tale", 11, SOFT, CENTRE, in.w);
  ui.heading({in.x, in.top(24).y + 19}, name, 19, mid.toward(WHITE, 0.5), CENTRE, in.w);
  ui.paragraph(in, runes::does(on.rune, on.chip), {.size = UI::SMALL, .color = UI::TEXT, .align = CENTRE, .width = in.w}, 16);
  const int now = hybrids::chosen(*screen.player);
  for (const int slot : hybrids::open_slots(*screen.player)) {
    const char* skill = screen.player->skills->row(slot)->name;
    if (ui.button(in.top(key), (slot == now ? "✦ " : "") + ui.t(skill), {.raw = true, .down = slot == now, .name = skill})) ask("rune_pick", slot);
  }
  const i64 cost = engraver::pick_cost(*screen.player, role);
  const std::string moves = on.skill < 0 ? "prima alegere e gratuită" : phrase("mutarea pe alt skill: %d kreds", cost);
  ui.text({in.x, all.bottom() - 10}, moves, 11, SOFT, CENTRE, in.w);
}
