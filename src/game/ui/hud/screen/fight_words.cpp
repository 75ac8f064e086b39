#include "game/ui/hud/screen/fight_words.h"
#include "engine/base/text.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/seen.h"

namespace {
constexpr i64 COMBO_SHOWN = 3, COMBO_MOST = 20;  // strikes; percent that they add at most

void draw_combo(Screen& screen, i64 combo) {
  UI& ui = screen.ui;
  double y = 122;
  for (const Rect& r : screen.fight->bars.places) if (r.bottom() > 90) y = r.bottom() + 30;  // in a small window the foe's bar is there
  screen.fight->bars.places.push_back({ui.size().x / 2 - 110, y - 28, 220, 56});  // names keep off it
  ui.heading({0, y}, fill("Combo ×%d", combo), 30, UI::GOLD, CENTRE, ui.size().x);
  ui.text({0, y + 20}, fill("+%d%% la lovituri", std::min(COMBO_MOST, combo)), UI::NORMAL, UI::TEXT, CENTRE, ui.size().x);
}

void draw_fallen(UI& ui) {
  const vec2 size = ui.size();
  const double y = size.y * 0.45;
  ui.canvas.fill({0, 0, size.x, size.y}, {0.25, 0.02, 0.02, 0.35});
  ui.vignette(size, 0.75);
  ui.heading({0, y}, "Ai căzut", 46, UI::RED.toward(WHITE, 0.25), CENTRE, size.x);
  ui.divider({size.x / 2 - 160, y + 20}, 320, UI::RED);
  ui.text({0, y + 48}, "Te ridici în sat...", 18, UI::TEXT, CENTRE, size.x);
}
}  // namespace

void add_fight_words(Screen& screen) {
  screen.ui.layers.add(UI::HUD, [&screen] {
    Player* me = screen.player;
    if (!me) return;
    if (const i64 combo = me->pockets.of<Reported>().last.combo; combo >= COMBO_SHOWN) draw_combo(screen, combo);
    if (me->dead) draw_fallen(screen.ui);
  });
}
