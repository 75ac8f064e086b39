#include "game/trials/atlas/screen/atlas_page.h"
#include "game/hub/screen/screen.h"
#include "game/people/goals/screen/goals_window.h"
#include "game/people/player/player.h"
#include "game/things/items/materials.h"
#include "game/things/requests/requests.h"
#include "game/trials/atlas/atlas.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr Color SOFT = UI::MUTED.toward(WHITE, 0.2);
constexpr const char* ABOUT =
    "Opt drumuri independente. Parcurge fiecare expediție de la început până la victorie. Recompensele intră la materiale, fără loc în inventar.";
std::string clock_text(double seconds) { return seconds > 0 ? phrase("%d:%02d", whole(seconds) / 60, whole(seconds) % 60) : "-"; }

void card(Screen& screen, const Rect& r, i64 n, const Atlas::Row& row, double key) {
  UI& ui = screen.ui;
  const Adventure& a = ADVENTURES[n];
  const std::string_view material = items::material_name(a.material);
  ui.row(r, a.color, row.pending > 0);
  const double left = r.x + 14, wide = r.w - 28;
  ui.canvas.text({left, r.y + 23}, ui.t(a.name), {.face = STRONG, .size = 15, .color = a.color.toward(WHITE, 0.25)});
  for (int i = 0; i < 4; ++i) ui.diamond({r.right() - 72 + 18.0 * i, r.y + 18}, 5, i < std::ssize(row.awards) ? UI::GOLD : white(0.14));
  ui.text({left, r.y + 42}, phrase("Victorii: %d · Distincții: %d / 4", row.clears, std::ssize(row.awards)), UI::SMALL, SOFT);
  ui.text({left, r.y + 59}, phrase("Record: %s · Țintă: %s", clock_text(row.best), clock_text(double(a.seconds))), UI::SMALL, SOFT);
  double y = r.y + 78;
  for (const Award& award : AWARDS) {
    const bool won = row.has(award.key);
    const std::string words = phrase("%s %s · +%d %s", won ? "✓" : "○", ui.t(award.name), award.pays, ui.t(material));
    ui.canvas.text({left, y}, words, {.size = UI::SMALL, .color = won ? UI::GOLD : UI::MUTED});
    y += 16;
  }
  const Rect button(left, r.bottom() - key - 8, wide, key);
  if (!row.pending) {
    ui.text({button.x, button.y + 0.5 * key + 4}, "Nicio recompensă în așteptare", UI::SMALL, UI::MUTED);
    return;
  }
  const std::string take = phrase("Ridică %d %s", row.pending, material);
  if (ui.button(button, take, {.style = &Theme::main, .name = a.name})) screen.main.calls.send(SERVER, c_item{"expedition_claim", n});
}
}  // namespace

void add_atlas(Screen& s) {
  s.windows->page("goals", GoalsWindow::EXPEDITIONS, {.words = "Expediții", .draw = [&s](Room& room) {
    const Atlas* atlas = s.player->pockets.find<Atlas>();
    const double key = s.ui.fingers() ? 44 : 30;
    const auto draw_card = [&](const Rect& r, i64 n) { card(s, r, n, atlas ? atlas->of(ADVENTURES[n].id) : Atlas::Row(), key); };
    s.ui.scroll(room, "atlas", [&](Room& in) {
      s.ui.paragraph(in, ABOUT, {.size = UI::SMALL, .color = SOFT}, 18);
      s.ui.cards(in, std::ssize(ADVENTURES), 400, 146 + key, draw_card);
    });
  }});
}
