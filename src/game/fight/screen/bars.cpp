#include "game/fight/screen/bars.h"
#include "engine/base/text.h"
#include "game/fight/fights.h"

namespace {
constexpr double NEAR = 35;  // metres
constexpr Color LIFE{0.78, 0.1, 0.1}, RAGE{0.95, 0.35, 0.05}, NAME{1, 0.62, 0.5};
}  // namespace

const Mob* FightBars::chief(const vec3& at, const Mob* picked) const {
  const Mob* found = nullptr;
  double nearest = NEAR;
  mobs.each([&](const Mob& m) {
    const double away = distance(m.at, at);
    if (!m.last.alive || m.row().rank != Kind::CHIEF || away > NEAR || (found && found == picked)) return;
    if ((&m != picked && away > nearest) || fights.walled_off(m.at, at)) return;
    found = &m;
    nearest = away;
  });
  return found;
}

void FightBars::draw(UI& ui, Room& room, const Mob& chief) {
  const Rect all = room.top(46);
  part.show(ui.canvas, all, ui.seconds, [&] { draw_life(ui, all, chief); });
}

void FightBars::draw_life(UI& ui, const Rect& all, const Mob& chief) {
  const double width = std::min(520.0, all.w - 24.0);
  const Rect bar(all.x + (all.w - width) / 2, all.y + 27, width, 15);
  const double half = width / 2 + 40;
  ui.canvas.fade({bar.middle().x - half, all.y, half, 50}, black(0), black(0.35), black(0.35), black(0));
  ui.canvas.fade({bar.middle().x, all.y, half, 50}, black(0.35), black(0), black(0), black(0.35));

  const bool furious = chief.last.enraged;
  const std::string title = phrase("♛  %s   %s%s", ui.t(chief.title()), ui.t(phrase("Nv. %d", chief.last.level)), furious ? "   - " + ui.t("FURIE") : "");
  const double size = ui.fitting(title, all.w, 16, 11);
  ui.canvas.text({all.x, all.y + 18}, title, {.face = TITLE, .size = size, .color = NAME, .rim = 2, .align = CENTRE, .width = all.w});
  const std::string life = phrase("%s / %s", ui.L.grouped(chief.last.hp), ui.L.grouped(chief.last.max_hp));
  ui.bar(bar, share(chief.last.hp, chief.last.max_hp), furious ? RAGE : LIFE, life, 11);
}
