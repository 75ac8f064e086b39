#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/bag/screen/bag_window.h"
#include "game/things/items/materials.h"
#include "game/things/items/screen/needs.h"
#include "game/things/screen/things_view.h"
#include "game/things/smith/ascend.h"
#include "game/things/smith/screen/anvil_window.h"
#include "game/ui/screen/asks.h"

namespace {
constexpr Color FIRE{1, 0.5, 0.15}, WARNS{1, 0.72, 0.4}, SOFT = UI::MUTED.toward(WHITE, 0.2);
constexpr double SLOT = 96, LOW_SLOT = 60;

bool low(const UI& ui) { return ui.window.size().y / ui.zoom < 500; }

void centred(UI& ui, Room& room, double high, std::string_view words, double size, Color color) {
  const Rect r = room.top(high);
  const double wide = ui.canvas.width(ui.t(words), {.size = size});
  ui.text({r.x, r.y + high - 5}, words, size * std::min(1.0, r.w / wide), color, CENTRE, r.w);
}
}  // namespace

void AnvilWindow::draw_panel(const Rect& all) {
  UI& ui = screen.ui;
  const auto scope = ui.in("anvil");
  if (const i64 let_go = bag.let_go_on(all); let_go >= 0) put(let_go);
  Room room(Rect(all.x + 18, all.y + 10, all.w - 36, all.h - 42), 0);
  const double slot = low(ui) ? LOW_SLOT : SLOT - cramped;  // what it costs and the buttons come first
  const Rect r = room.top(slot + 12);
  draw_slot({std::round(r.x + (r.w - slot) / 2), r.y, slot, slot});
  if (id.empty()) return draw_help(room);

  const ItemView& item = screen.things->looks.of(ui, id).item;
  const i64 long_name = i64(length(ui.t(item.name)));
  centred(ui, room, 20, item.name, long_name > 38 ? 12 : long_name > 32 ? 14 : 16, items::RARITY[item.rare].toward(WHITE, 0.2));
  if (items::step(id) < items::STEP_MAX) draw_step(room);
  else if (items::class_set(id)) draw_form(room);
  else draw_evolution(room);
}

void AnvilWindow::draw_slot(const Rect& r) {
  UI& ui = screen.ui;
  Canvas& canvas = ui.canvas;
  const double pulse = 0.5 + 0.5 * std::sin(3 * ui.seconds);
  {
    const auto lit = canvas.lit();
    canvas.glow(r.middle(), 104, FIRE.faded(0.1 + 0.07 * pulse));
  }
  const Touch t = ui.area(r, "slot");
  item_cell(screen, r, id, {.over = t.over || screen.windows->above(r.in(-20))});
  if (id.empty()) {
    const Rect inner = r.in(14);
    for (double at = 0; at < inner.w; at += 13) {
      const double dash = std::min(7.0, inner.w - at);
      for (const float y : {inner.y, inner.bottom() - 1}) canvas.fill({inner.x + at, y, dash, 1.5}, UI::GOLD.faded(0.4));
      for (const float x : {inner.x, inner.right() - 1}) canvas.fill({x, inner.y + at, 1.5, dash}, UI::GOLD.faded(0.4));
    }
    return;
  }
  if (t.over) bag.tell_thing(id);
  if (ui.button({r.right() + 10, r.y, 26, 26}, "✕", {.name = "take away"}) || t.second) id.clear();
}

void AnvilWindow::draw_help(Room& room) {
  UI& ui = screen.ui;
  centred(ui, room, 22, "Trage aici un obiect din inventar", 15, UI::TEXT);
  centred(ui, room, 18, "sau dă click pe el în inventar", 12, UI::MUTED);
  room.skip(22);
  ui.heading({room.x, room.top(24).y + 15}, "Cum se bate fierul", 16);
  ui.divider({room.x, room.top(12).y}, room.w);
  const char* how = ui.window.has_touch() ? "Atinge ecranul când ciocanul lovește." : "Click sau Spațiu când ciocanul lovește.";
  const char* lines[] = {"Fierarul lovește de 5 ori.", how, "Lovitură perfectă: +1% șansă. Aproape: +0,5%."};
  for (const char* line : lines) ui.text({room.x, room.top(20).y + 13}, "· " + ui.t(line), 13, SOFT);
  ui.text({room.x, room.top(20).y + 13}, "· " + ui.t("Toate 5 perfecte: +5% la plusare."), 13, UI::GOLD.toward(WHITE, 0.2));
}

/// On a low screen the buttons follow what stands over them, in place of the panel's end, to which one would have to scroll.
/// Elsewhere the thing's slot leaves them what they lack.
void AnvilWindow::keep_near(Room& room, double buttons) {
  cramped = std::clamp(cramped + buttons + 4 - room.h, 0.0, SLOT - LOW_SLOT / 2);
  if (low(screen.ui)) room.h = std::min(room.h, float(buttons + 6));
}
bool AnvilWindow::main_button(Room& room, std::string_view words, bool can) {
  return asks(screen.ui, room.bottom(40), words, can, {.style = &Theme::main}) && state == PLACE && !bag.waits();
}

void AnvilWindow::draw_chance(const Rect& r, i64 chance) {
  UI& ui = screen.ui;
  ui.canvas.box(r, {.fill = black(0.55), .edge = UI::GOLD_DEEP, .line = 1, .radius = 4});
  const Rect bar = r.in(2);
  const double filled = bar.w * double(chance) / 100, more = std::min(0.05 * bar.w, bar.w - filled);
  ui.canvas.box({bar.x, bar.y, filled, bar.h}, {.fill = {0.85, 0.55, 0.18, 0.7}, .lower = {0.6, 0.34, 0.08, 0.7}, .radius = 3});
  ui.canvas.fill({bar.x + filled, bar.y, more, bar.h}, Color(1, 0.85, 0.35, 0.36 + 0.2 * std::sin(6 * ui.seconds)));
  const std::string words = ui.t(phrase("Șansă %d%%  ·  ciocanul: până la +5%%", chance));
  ui.canvas.text({r.x, r.y + r.h / 2 + 5}, words, {.face = STRONG, .size = 13, .color = {1, 0.96, 0.88}, .rim = 1.2, .align = CENTRE, .width = r.w});
}

void AnvilWindow::draw_step(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const i64 step = items::step(id);
  const forge::Quote q = forge::quote(me, id, bag.protects);
  ui.heading({room.x, room.top(30).y + 23}, phrase("+%d  →  +%d", step, step + 1), 24, UI::GOLD.toward(WHITE, 0.25), CENTRE, room.w);
  room.skip(2);
  draw_chance(room.top(28), q.chance);
  room.skip(6);
  const bool can = price(screen, room, q.price());
  room.skip(7);
  const bool falls = q.risk && !q.guarded;
  ui.text({room.x, room.top(18).y + 13}, falls ? "Eșec: −1 treaptă (minim +6)" : "Eșec: treapta se păstrează", 13, falls ? WARNS : UI::GREEN);
  if (q.fails) ui.text({room.x, room.top(17).y + 12}, phrase("Eșecuri la treapta asta: %d/%d (la %d, următoarea reușește)", q.fails, q.pity, q.pity), 11, SOFT);

  keep_near(room, step < 6 ? 64 : 92);
  const bool direct = ui.button(room.bottom(24), "sau rafinează direct, fără ciocan", {.style = &Theme::link});
  if (main_button(room, "Bate fierul", can)) begin();
  else if (direct && state == PLACE && !bag.waits()) bag.ask(bag.protects ? "refine" : "refine_risk", place);
  if (step < 6) return;
  room.bottom(4);
  ui.check(room.bottom(24), phrase("Folosește protecția (%d)", me.bag.held("forge_guard")), bag.protects);
}

void AnvilWindow::draw_evolution(Room& room) {
  const i64 stage = items::evo(id);
  UI& ui = screen.ui;
  room.skip(10);
  if (stage >= items::EVO_MAX) return centred(ui, room, 24, "Legendar: mai sus nu se poate.", 15, items::EVO_COL[items::EVO_MAX].toward(WHITE, 0.3));
  centred(ui, room, 28, phrase("La +9 lucrul evoluează: %s", items::EVO_NAMES[stage + 1]), 16, items::EVO_COL[stage + 1].toward(WHITE, 0.3));
  room.skip(8);
  const bool can = price(screen, room, items::evo_price(id));
  room.skip(10);
  ui.text({room.x, room.top(18).y + 13}, phrase("Șansă %d%%", items::EVO_NEED[stage].chance), 14, UI::GREEN);
  keep_near(room, 40);
  if (main_button(room, "Evoluează", can)) bag.ask("refine", place);
}

void AnvilWindow::draw_form(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const i64 form = items::evo(id);
  room.skip(4);
  if (form >= items::EVO_MAX) {
    const Color color = ascend::FORM_COL[form];
    centred(ui, room, 26, "Forma Legendară: cea mai înaltă.", 16, color);
    room.skip(10);
    centred(ui, room, 20, "Setul întreg Legendar trezește puterea clasei:", 13, SOFT);
    for (const ascend::Power& power : ascend::POWERS)
    if (power.klass == me.klass)
      ui.paragraph(room, ui.t(power.name) + ": " + ui.t(power.about), {.size = 14, .color = UI::TEXT, .align = CENTRE, .width = room.w}, 19);
    return;
  }
  const char* next = items::EVO_NAMES[form + 1];
  centred(ui, room, 26, phrase("→ Forma %s", next), 18, ascend::FORM_COL[form + 1]);
  room.skip(2);
  const Price asked = ascend::price(id);
  const bool grown = need(ui, room.top(20), "Nivel", me.level, ascend::LEVEL[form]), has = needs(screen, room, asked.mats);
  const bool can = price(screen, room, {.kreds = asked.kreds}) && has && grown;
  room.skip(6);
  ui.text({room.x, room.top(18).y + 13}, phrase("Șansă %d%% · reușită: forma nouă, de la +0", ascend::CHANCE[form]), 13, UI::GREEN);
  ui.text({room.x, room.top(20).y + 13}, "Eșec: piesa rămâne, la +8", 13, WARNS);

  constexpr std::string_view LATER[][4] = {{"cenusa_turn", "esenta"}, {"cod_viu", "cenusa_turn", "esenta"}, {"cod_viu", "cenusa_turn", "esenta", "inima_zd"}};
  std::string names;
  for (const std::string_view material : LATER[form]) if (!material.empty()) names += (names.empty() ? "" : ", ") + ui.t(items::material_name(material));
  if (form == 2) names += " " + ui.t("(ea doar de la +6)");
  const std::string asks_later = replaced(ui.t("Apoi, fiecare plusare în forma nouă cere și: %s"), "%s", names);
  ui.canvas.lines({room.x, room.y + 12}, asks_later, {.size = 11, .color = UI::MUTED, .width = room.w}, 14, 3);
  if (main_button(room, phrase("Ritualul formei %s", next), can)) bag.ask("refine", place);
}
