#include "game/fight/screen/fight_view.h"
#include "game/fight/effects/screen/moments.h"
#include "game/fight/screen/pilot.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"

FightView::FightView(Screen& s) : mobs(s.main, s.scene, s.ui.light()), effects(s.main.calls), vfx(s.scene, s.main.world, s.ui.light()), sounds(s.sound), bars(mobs) {
  draw_moments(effects, *this, s);
  s.steps[Screen::AFTER_BODIES].add(10, [&](double dt) {
    mobs.frame(s.view, dt);
    vfx.step(dt);
    floats.step(dt);
    if (s.player) bars.step(*s.player, s.drawn_at, dt);
  });
  if (const std::string prey = s.main.args.text("--hunt="); !prey.empty())
    s.test->pilots.add(10, [&s, prey](Wish& wish) {
      if (!s.player || s.test->on_its_way()) return false;
      hunt(s, prey, wish);
      return true;
    });
  s.ui.layers.add(UI::HUD, [&] {
    if (!s.player) return;
    bars.draw(s.ui, *s.player);
    std::vector<Rect> taken = bars.places;
    const auto feet = s.view.project(s.drawn_at), head = s.view.project(s.drawn_at + vec3(0, 2, 0));
    if (feet && head) {  // nothing is written over the own figure
      const vec2 scale = s.ui.size() / s.view.size(), top = *head * scale;
      taken.push_back({top.x - 28, top.y, 56, feet->y * scale.y - top.y + 8});
    }
    floats.draw(s.ui, s.view, std::move(taken));
  });
}
