#include "game/fight/screen/fight_view.h"
#include "game/fight/effects/screen/blades.h"
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/preview.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/screen/portraits.h"
#include "game/fight/screen/fencer.h"
#include "game/fight/screen/fray.h"
#include "game/fight/screen/selftest.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/land/scenery/screen/quality.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/people/player/classes.h"
#include "game/people/player/screen/seen.h"
#include "game/people/villagers/screen/villagers.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch SWITCH{"--portraits=folder", "paints a small picture of every kind of monster; PORTRAITS_ONLY=wolf,boar: of these"};
}  // namespace

FightView::FightView(Screen& s)
    : mobs(s.main, s.scene, s.ui.light()),
      effects(s.main.calls),
      vfx(s.scene, s.main.world, s.ui.light()),
      stage(std::make_unique<Stage>(s, effects, mobs, vfx)),
      blades(std::make_unique<Blades>(*stage)),
      preview(std::make_unique<EffectPreview>(*stage)),
      fencer(std::make_unique<Fencer>(s, effects)),
      sounds(s.sound, s.ui.phone()),
      bars(mobs, *s.main.fights),
      picked(s, mobs),
      card(s, mobs, picked),
      skills(s),
      book(s, skills),
      stats(s),
      screen(s) {
  constexpr void (*DRAWN[])(Stage&) = {
      draw_felt, draw_blows, draw_missiles, draw_spells, draw_skill_starts,
      draw_warrior, draw_assassin, draw_hunter, draw_mage, draw_protector, draw_hacker,
      draw_rewind, draw_subclasses, draw_duties, draw_runes};
  for (const auto draw : DRAWN) draw(*stage);
  preview_runes(*preview);
  s.steps[Screen::AFTER_BODIES].add(Screen::FIGHT, [&](double dt) {
    vfx.light = s.ui.light() || s.picture->quality == 0;  // effects are thinned out before anything else
    mobs.frame(s.view, dt);
    surround(dt);
    blades->step(dt);
    vfx.step(dt);
    floats.step(dt);
  });
  Floats::warm(s);
  s.features.make<Fray>(s);
  add_fight_trials(s);
  if (const std::string folder = s.main.args.text("--portraits="); !folder.empty()) {
    painter = std::make_unique<PortraitPainter>(s.art, folder);
    s.steps[Screen::AFTER_CAMERA].add(Screen::TRIALS, [this, &s](double) { if (s.player && s.main.clock > 4) painter->frame(); });
  }
  s.hud->top.add(Hud::CHIEF, [&](Room& room) { if (const Mob* chief = bars.chief(s.drawn_at, picked.now())) bars.draw(s.ui, room, *chief); });
  s.ui.layers.add(UI::WORDS, [&] { if (s.player) floats.draw(s); });
}

FightView::~FightView() = default;

std::optional<vec3> FightView::foe(const Player& me) {
  constexpr double ARM = 4;  // metres within which he turns to whom he strikes
  const ShotRow& shot = find_class(me.klass)->shot;
  double reach = shot.anim ? shot.reach : ARM;
  const auto walled_off = [&](const Mob& m) { return screen.main.fights->walled_off(m.at, me.position()); };
  const Mob* found = picked.now();
  if (found && walled_off(*found)) found = nullptr;
  if (found && distance(found->at, me.position()) < reach) return found->at;
  if (found && shot.anim) return {};  // he shoots at nobody else
  std::optional<vec3> nearest;
  const auto look = [&](const vec3& at) {
    if (const double far = distance(at, me.position()); far < reach) reach = far, nearest = at;
  };
  mobs.each([&](const Mob& m) { if (m.last.alive && distance(m.at, me.position()) < reach && !walled_off(m)) look(m.at); });
  std::vector<Player*> enemies;
  screen.main.fights->enemies(me, enemies);
  for (const Player* p : enemies) if (p->alive()) look(p->position());
  return nearest;
}

/// How dark the spots under bodies are: in closed places no sun throws their shadows, between sun and moon and in the lightest pictures
/// nothing does.
double FightView::shades() const {
  constexpr double UNDER_THE_SKY = 0.65;  // light comes from everywhere there
  const vec3& sun = screen.scene.air.sun_light;
  const double no_sun = smoothstep(0.2, 0, std::max({sun.x, sun.y, sun.z}));
  return std::max(UNDER_THE_SKY * (screen.view.quality().shadow_reach > 1 ? no_sun : 1), screen.scenery->light->closed() * no_sun);
}

void FightView::surround(double dt) {
  constexpr double SEEN = 80;  // metres: what is farther leaves no rings
  constexpr double CRY_BEATS = 0.9, HIDDEN = 0.72, HIDDEN_SELF = 0.5;  // he must still find himself
  vfx.lights.dark = shades();
  const auto wades = [&](Wading& w, const vec3& at, double facing, bool swims) {
    if (const double big = wade(vfx, w, at, facing, swims, dt)) sounds.play_at(at, "splash", to_db(0.2 + 0.8 * big));
  };
  screen.villagers->each([&](const vec3& at) { if (distance(at, screen.view.camera.at) < SEEN) vfx.lights.shade(at, 2.1); });
  const auto sometimes = [&](double a_second) { return vfx.random.real() < a_second * dt; };
  screen.bodies.each([&](DrawnBody& who) {
    Player* p = who.who->player();
    if (!p || !who.figure()) return;
    const Reported& r = p->pockets.of<Reported>();
    const u8 state = r.last.state, skills = r.last.skills;
    wades(p->pockets.of<Wading>(), who.at, p->motion.facing, r.anim == "swim");
    const double hidden = !(skills & PlayerRecord::STEALTHY) ? 0 : p->role == Role::LOCAL ? HIDDEN_SELF : HIDDEN;
    who.figure()->thing.fade(hidden);
    if (distance(who.at, screen.view.camera.at) > SEEN) return;
    if (hidden < HIDDEN) vfx.lights.shade(who.at, 2.1 * who.size);  // it would give him away
    if (state & PlayerRecord::BUFFED && modulo(vfx.clock, CRY_BEATS) < dt) {
      vfx.ring(who.at, 2.2, {0.35, 0.65, 1}, CRY_BEATS);
      vfx.embers(who.at, 7, 1.3);
    }
    if (skills & PlayerRecord::WARDED && sometimes(3)) vfx.ring(who.at, 1, {1, 0.95, 0.7, 0.6}, 0.5);
    if (skills & PlayerRecord::VENOMOUS && sometimes(5)) vfx.ring(who.at, 0.8, {0.45, 1, 0.4, 0.5}, 0.4);
  });
  mobs.each([&](const Mob& m) {
    if (!m.last.alive || distance(m.at, screen.view.camera.at) > SEEN) return;
    vfx.lights.shade(m.at, 2.3 * m.size);
    if (m.at.y < WATER_Y) wades(wading[m.number], m.at, m.facing, false);
    else if (!wading.empty()) wading.erase(m.number);
    if (m.last.marks & Monster::ROOTED && sometimes(4)) vfx.ring(m.at + vec3(0, 0.18f, 0), 0.9, {0.8, 0.8, 0.85, 0.7}, 0.4);
    if (m.last.enraged && sometimes(6)) vfx.ring(m.at + vec3(0, 0.18f, 0), 1.2 * m.size, {1, 0.3, 0.25, 0.6}, 0.5);
  });
}
