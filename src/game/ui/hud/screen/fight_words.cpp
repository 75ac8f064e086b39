#include "game/ui/hud/screen/fight_words.h"
#include "engine/base/text.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/wounds/felled.h"
#include "game/hub/screen/screen.h"
#include "game/land/district/place.h"
#include "game/land/marches/land.h"
#include "game/land/places/closed.h"
#include "game/people/player/screen/seen.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr i64 COMBO_SHOWN = 3, COMBO_MOST = 20;  // strikes; percent that they add at most
constexpr double COMBO_HIGH = 52;

void draw_combo(UI& ui, Room& room, i64 combo) {
  const Rect r = room.top(COMBO_HIGH);
  ui.heading({r.x, r.y + 30}, phrase("Combo ×%d", combo), 30, UI::GOLD, CENTRE, r.w);
  ui.text({r.x, r.y + 48}, phrase("+%d%% la lovituri", std::min(COMBO_MOST, combo)), UI::NORMAL, UI::TEXT, CENTRE, r.w);
}

std::string felled_by(const Felled& f) {
  if (f.by.empty()) return {};
  return f.player ? phrase("Te-a doborât jucătorul %s.", f.by) : phrase("Te-a doborât %s.", f.by);
}

/// The foot of the fallen one's first words: an upright phone's notices need the room below.
double fallen_at(const vec2& size) { return size.y * (size.y > size.x ? 0.36 : 0.45); }
/// All of them.
Rect fallen_place(const vec2& size) {
  const double width = std::min<double>(size.x, 440);
  return {(size.x - width) / 2, fallen_at(size) - 40, width, 126};
}

const char* rises_at(const dvec3& at) {
  if (copy_at(at).kind == Closed::EXPEDITION) return "Te ridici la intrarea în sală...";
  if (district::contains(at.x, at.z)) return "Te ridici la Poarta Kernel...";
  if (Marches::contains(at.x, at.z)) return "Te ridici la intrarea în Nouă Hotare...";
  return "Te ridici în sat...";
}

void draw_fallen(UI& ui, Player& me) {
  const vec2 size = ui.size();
  const double y = fallen_at(size);
  ui.canvas.fill({0, 0, size.x, size.y}, {0.25, 0.02, 0.02, 0.35});
  ui.vignette(size, 0.75);
  ui.heading({0, y}, "Ai căzut", std::min(46.0, size.x / 11.0), UI::RED.toward(WHITE, 0.25), CENTRE, size.x);
  ui.divider({size.x / 2 - 160, y + 20}, 320, UI::RED);
  double line = y + 48;
  if (const std::string by = felled_by(me.pockets.of<Felled>()); !by.empty()) {
    ui.text({0, line}, by, 18, UI::TEXT, CENTRE, size.x);
    line += 28;
  }
  ui.text({0, line}, rises_at(dvec3(me.position())), 18, UI::TEXT, CENTRE, size.x);
}
}  // namespace

void add_fight_words(Screen& screen) {
  screen.hud->top.add(Hud::STRIKES, [&screen](Room& room) {
    const i64 combo = screen.player->pockets.of<Reported>().last.combo;
    if (combo >= COMBO_SHOWN && screen.hud->fits_top(room, COMBO_HIGH)) draw_combo(screen.ui, room, combo);
  });
  screen.fight->effects.on<Felled>([&screen](const Felled& f) { if (screen.player) screen.player->pockets.of<Felled>() = f; });
  screen.ui.layers.add(UI::BETWEEN, [&screen] {  // no notice covers them
    if (screen.player && screen.player->dead) screen.hud->take(fallen_place(screen.ui.size()));
  });
  screen.ui.layers.add(UI::WORDS, [&screen] {
    if (screen.player && screen.player->dead) draw_fallen(screen.ui, *screen.player);
    screen.hud->drawn();
  });
}
