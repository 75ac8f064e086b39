#include "game/hub/screen/screen.h"
#include "game/things/items/stats.h"
#include "game/things/screen/things_view.h"
#include "game/things/smith/ascend.h"
#include "game/things/smith/screen/anvil_window.h"

namespace {
constexpr double RING = 44, WIDER = 150, APPROACHES = 0.95, LEAVES = 0.2;  // the closing ring: units, seconds
constexpr double WORD_SHOWS = 0.75;
constexpr double BOX = 52, BOX_STEP = 64, BOXES_LOW = 150;
constexpr Color WARM{1, 0.82, 0.4};
constexpr struct { const char *word, *mark; Color ink, edge; double size; } GRADES[] = {
    {"Ratat", "✕", {0.6, 0.6, 0.62}, {0.45, 0.45, 0.47}, 20}, {"Bine", "✓", {0.95, 0.95, 0.85}, {0.9, 0.9, 0.85}, 20}, {"Perfect!", "★", {1, 0.82, 0.3}, {1, 0.8, 0.3}, 26}};

std::string points(double bonus) { return bonus == std::floor(bonus) ? phrase("%d", bonus) : phrase("%.1f", bonus); }

/// Over the world, in one line as wide as the screen allows.
void over_world(UI& ui, double y, std::string_view words, double size, Color color, Face face = BODY) {
  const double all = ui.size().x, wide = ui.canvas.width(ui.t(words), {.face = face, .size = size});
  ui.text({0, y}, words, Pen{.face = face, .size = size * std::min(1.0, (all - 24) / wide), .color = color, .rim = 2, .align = CENTRE, .width = all});
}
}  // namespace

void AnvilWindow::draw_view() {
  covers.reset();
  const vec2 all = screen.ui.size();
  if (state == RESULT) draw_result(all);
  else if (session.form) draw_ritual(all);
  else if (at_work()) draw_game(all);
}

// ---- the rhythm game

void AnvilWindow::draw_game(vec2 all) {
  UI& ui = screen.ui;
  ui.vignette(all, 0.55);
  vec2 at(all.x / 2, 0.55f * all.y);
  if (const auto seen = blows.smith ? screen.view.project(smithy.anvil(*blows.smith)) : std::nullopt) at = *seen * (all / screen.view.size());
  draw_ring(at);
  over_world(ui, 64, "Bate fierul cât e cald", 30, UI::GOLD, TITLE);
  const char* how = ui.window.has_touch() ? "Atinge ecranul exact când ciocanul atinge nicovala" : "Click sau Spațiu exact când ciocanul atinge nicovala";
  over_world(ui, 90, how, 14, UI::TEXT);
  const double wide = BOX_STEP * (anvil::STRIKES - 1) + BOX;
  const Rect boxes((all.x - wide) / 2, all.y - (all.y < 500 ? BOX + 44 : BOXES_LOW), wide, BOX);
  draw_boxes(boxes);
  const double bonus = rhythm.bonus();
  const std::string more = bonus > 0 ? phrase("   +%s%%", points(bonus)) : "";
  over_world(ui, boxes.bottom() + 30, phrase("Șansă %d%%", session.chance) + more, 18, bonus > 0 ? UI::GOLD : UI::TEXT, STRONG);
  if (state == WAIT) over_world(ui, boxes.y - 20, "Fierarul cercetează lucrul…", 16, UI::TEXT);
}

void AnvilWindow::draw_ring(vec2 at) {
  Canvas& canvas = screen.ui.canvas;
  const auto ring = [&](double radius, double width, Color color) { canvas.arc(at, radius, width, 0, TAU, color); };
  ring(RING, 3, WARM.faded(0.9));
  ring(RING - 7, 1, WARM.faded(0.25));
  const size_t next = rhythm.next();
  const double left = next < anvil::STRIKES ? (double(rhythm.beats[next]) - now()) / 1000 : APPROACHES;
  if (state == GAME && left < APPROACHES && left >= -LEAVES) {
    const double f = clamp(left / APPROACHES, 0, 1);
    ring(RING + WIDER * f, 4 - 2 * f, Color(1, 0.6, 0.2, 1 - 0.6 * f));
  }
  for (const HammerGame::Judged& judged : rhythm.judged) {
    const double age = (now() - judged.at) / 1000;
    if (judged.grade < 0 || age > WORD_SHOWS) continue;
    const auto& grade = GRADES[judged.grade];
    const Pen pen{.face = TITLE, .size = grade.size, .color = grade.ink.faded(1 - age / WORD_SHOWS), .rim = 2, .align = CENTRE, .width = 200};
    screen.ui.text({at.x - 100, at.y - RING - 24 - 40 * age}, grade.word, pen);
  }
}

void AnvilWindow::draw_boxes(const Rect& r) {
  UI& ui = screen.ui;
  for (size_t i = 0; i < anvil::STRIKES; ++i) {
    const int judged = rhythm.judged[i].grade;
    const Rect box(r.x + BOX_STEP * double(i), r.y, BOX, BOX);
    const Color edge = judged < 0 ? UI::GOLD_DIM : GRADES[judged].edge;
    ui.canvas.box(box, {
        .fill = black(0.6),
        .lower = black(0.75),
        .edge = edge,
        .line = i == rhythm.next() ? 2.0 : 1.0,
        .radius = 6,
        .halo = judged == 2 ? 12.0 : 0,
        .shine = WARM.faded(0.4),
    });
    ui.canvas.text({box.x, box.y + 35}, judged < 0 ? "·" : GRADES[judged].mark, {.face = STRONG, .size = 24, .color = edge, .align = CENTRE, .width = box.w});
  }
}

// ---- the ritual

void AnvilWindow::draw_ritual(vec2 all) {
  UI& ui = screen.ui;
  const Color color = ascend::FORM_COL[session.form];
  ui.vignette(all, 0.6);
  over_world(ui, 64, phrase("Ritualul formei: %s", items::EVO_NAMES[session.form]), 30, color.toward(WHITE, 0.2), TITLE);
  over_world(ui, 90, phrase("Fierarul topește esențele în piesă · șansă %d%% · la eșec rămâne +8", session.chance), 14, UI::TEXT);
  const double wide = std::min(400.0, all.x - 48.0);
  const Rect bar((all.x - wide) / 2, all.y - 120, wide, 12);
  ui.bar(bar, now() / double(ascend::RITUAL_MS), color.faded(0.85));
  if (state == WAIT) over_world(ui, bar.y - 20, "Fierarul cercetează lucrul…", 16, UI::TEXT);
}

// ---- what came of it

void AnvilWindow::draw_result(vec2 all) {
  constexpr double WIDE = 460, HIGH = 220, ICON = 96;
  UI& ui = screen.ui;
  Canvas& canvas = ui.canvas;
  const double age = screen.main.clock - since, seen = std::min(1.0, age / 0.35);
  const bool ok = result["ok"].flag(), none = result["none"].flag(), ritual = result["ascend"].flag();
  canvas.fill({0, 0, all.x, all.y}, black(0.35 * seen));
  const auto faded = canvas.faded(seen);
  const double wide = std::min(WIDE, all.x - 24.0);
  const Rect card((all.x - wide) / 2, all.y / 2 - 120, wide, HIGH), icon(card.x + 24, card.y + 40, ICON, ICON);
  ui.panel(card, ok ? UI::GOLD : Color(0.6, 0.6, 0.65));
  const vec2 middle = icon.middle();
  if (ok) {
    const auto inside = canvas.within(card.in(4));
    const auto lit = canvas.lit();
    for (int i = 0; i < 12; ++i) {
      const double a = 0.6 * age + i * TAU / 12, far = 66 + 14 * std::sin(5 * age + i);
      canvas.line(middle, middle + vec2(std::cos(a), std::sin(a)) * far, 3, Color(1, 0.8, 0.3, 0.35), Color(1, 0.8, 0.3, 0), 2);
    }
  }
  canvas.glow(middle, 70, ok ? Color(1, 0.75, 0.42, 0.3) : Color(0.75, 0.75, 0.8, 0.16));
  item_cell(screen, icon, id);

  const double x = icon.right() + 24, room = card.right() - 20 - x;
  const auto line = [&](double y, std::string_view words, Pen pen) {
    pen.size *= std::min(1.0, room / canvas.width(ui.t(words), pen));
    ui.text({x, card.y + y}, words, pen);
  };
  const std::string head = none ? "Oprit" : ok && ritual ? phrase("Forma %s!", items::EVO_NAMES[result["form"].whole() & 3]) : ok ? "Reușit!" : "Nu a ținut";
  line(72, head, {.face = TITLE, .size = 32, .color = ok ? UI::GOLD.toward(WHITE, 0.2) : Color(0.8, 0.8, 0.84)});
  const ItemView& item = screen.things->looks.of(ui, id).item;
  line(100, item.name, {.size = 16, .color = items::RARITY[item.rare].toward(WHITE, 0.2)});

  std::string said;
  const double bonus = result["bonus"].real();
  if (bonus > 0) said = ui.t(phrase("Ciocanul: +%s%% șansă", points(bonus)));
  if (!ok) said += (said.empty() ? "" : "   ·   ") + ui.t(result["down"].flag() ? "treapta a scăzut" : "treapta s-a păstrat");
  if (ritual) said = ui.t(ok ? "Începe iar de la +0, mai puternic" : "A rămas la +8, în forma de acum");
  if (none) said = ui.t(result["text"].text());
  canvas.lines({x, card.y + 126}, said, {.size = 14, .color = UI::TEXT, .width = room}, 18, 3);
  if (age > 0.6) ui.text({card.x, card.bottom() - 16}, "click pentru a continua", 12, UI::MUTED, CENTRE, card.w);
}
