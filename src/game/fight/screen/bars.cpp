#include "game/fight/screen/bars.h"
#include "engine/base/text.h"
#include "game/fight/elements/elements.h"

namespace {
constexpr double NEAR = 7, AWAY = 14;  // metres at which somebody becomes the foe, and ends to be it
constexpr Color LIFE{0.74, 0.17, 0.14}, LOST{0.95, 0.8, 0.6, 0.55}, GROUND{0.03, 0.026, 0.022, 0.78};

void bar(UI& ui, const Rect& r, double full, double trail, Color color) {
  ui.canvas.box(r, {.fill = GROUND, .edge = UI::GOLD_DEEP, .line = 1, .radius = 3});
  const auto part = [&](double x) { return Rect(r.x + 1, r.y + 1, (r.w - 2) * clamp(x, 0, 1), r.h - 2); };
  if (trail > full + 0.002) ui.canvas.box(part(trail), {.fill = LOST, .radius = 2});
  if (full > 0) ui.canvas.box(part(full), {.fill = color * 1.2, .lower = color * 0.75, .radius = 2});
}
}  // namespace

void FightBars::step(const Player& me, const vec3& at, const Mob* picked, double dt) {
  if (picked && foe != picked->number) {
    foe = picked->number;
    foe_life = share(picked->last.hp, picked->last.max_hp);
  }
  const Mob* m = mobs.find(foe);
  if (!m || !m->shown() || !m->last.alive || (!picked && distance(m->at, at) > AWAY) || me.dead) {
    m = me.dead ? nullptr : mobs.nearest(at, NEAR);
    if (m && m->number != foe) foe_life = share(m->last.hp, m->last.max_hp);
    foe = m ? m->number : -1;
  }
  shown = toward(shown, m ? 1 : 0, 4 * dt);
  if (m) foe_life += (share(m->last.hp, m->last.max_hp) - foe_life) * std::min(1.0, 4 * dt);
}

void FightBars::draw(UI& ui) {
  places = {OWN};
  if (const Mob* m = mobs.find(foe); m && shown > 0) foe_plate(ui, *m);
}

void FightBars::foe_plate(UI& ui, const Mob& foe) {
  const auto faded = ui.canvas.faded(shown);
  const double width = std::min(320.0, double(ui.size().x) - 40);
  const bool beside = ui.size().x > width + 2 * (OWN.right() + 12);  // else it stands under his own plate
  const Rect r((ui.size().x - width) / 2, beside ? 18 : OWN.bottom() + 10, width, 40);
  places.push_back(r);
  const Color name = foe.row().rank == Kind::CHIEF ? UI::RED : foe.row().rank == Kind::STRONG ? UI::GOLD : UI::TEXT;
  ui.text_raw({r.x, r.y + 13}, fill("%s · %d", ui.t(foe.row().name), foe.last.level), UI::NORMAL, name, CENTRE, r.w);
  bar(ui, {r.x, r.y + 21, r.w, 12}, share(foe.last.hp, foe.last.max_hp), foe_life, LIFE);
}
