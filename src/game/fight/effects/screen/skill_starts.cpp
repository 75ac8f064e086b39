// The start of a skill: who begins one is marked with its step, and from the second step on the ground and the air round him answer.
#include "game/fight/effects/screen/families.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"
#include "game/people/player/classes.h"
#include "game/people/player/player.h"
#include "game/things/runes/runes.h"

namespace {
constexpr double MARKED = 1.4, TINTED = 1.6;  // seconds

bool moves_him(const Player& p, const SkillRow* skill, int slot) {
  for (const char* kind : {"leap", "behind", "roll", "blink"}) if (skill && std::string_view(skill->kind) == kind) return true;
  return p.klass == "razboinic" && slot == 2;
}

/// The number of a class's emblem on the people's sheet (art/lib/people/emblems.py).
int emblem_of(std::string_view klass) {
  constexpr std::pair<std::string_view, int> EMBLEMS[] = {{"vanator", 6}, {"mag", 7}, {"ocrotitor", 8}, {"asasin", 9}, {"hacker", 28}};
  for (const auto& [name, number] : EMBLEMS) if (name == klass) return number;
  return 0;
}

/// His class's sign under his feet, its head to where he looks.
Task<> show_emblem(Vfx& fx, LitGround on, Color light, double life, int emblem, double facing) {
  for (double t = 0; t < life;) {
    fx.lights.sign(Sign::EMBLEM, on, light.faded(std::min({1.0, t / 0.12, 2 * (1 - t / life)})), emblem, facing);
    const double dt = co_await next_step();
    t += dt;
  }
}

void begin(Stage& on, DrawnBody& who, const SkillBegun& b) {
  Vfx& fx = on.fx;
  const Player& p = *who.who->player();
  const int step = int(b.step), slot = int(b.slot);
  SkillMark& mark = on.mark(who);
  mark.step = step, mark.step_until = fx.clock + MARKED;
  if (p.klass == "razboinic" && slot == 2) draw_forge_dash(on, who, step);
  if (const runes::Engraving* rune = runes::find(b.rune)) {
    mark.rune = rune->color, mark.rune_until = fx.clock + TINTED;
    fx.sigil(who.at, 1.6, rune->color, 1, std::max(1, step));
  }
  if (!step) return;
  const Color c = on.color_at(who.at, Stage::step_color(step));
  fx.sigil(who.at, 1.3 + 0.35 * step, c * 0.45, 1.1 + 0.2 * step, step);  // paler than what the skill itself draws
  fx.run(show_emblem(fx, fx.lights.lay(who.at, 1.15), Vfx::linear(c) * 0.5, 0.9 + 0.15 * step, emblem_of(p.klass), on.facing(who)));
  if (step >= 2) {
    fx.embers(who.at, 18 + 10 * step, 1.2, c);
    fx.flash(who.at + vec3(0, 1.2f, 0), 1, c, 0.2, 2);
  }
  const SkillRow* skill = p.skills->row(slot);
  if (step < 3 || moves_him(p, skill, slot)) return;
  draw_twin(on, who, c, skill ? skill->anim : "");
  for (int i = 0; i < 3; ++i) {
    const vec3 way = facing_of(fx.random.real(0, TAU));
    fx.lightning(who.at + way * 0.4f + vec3(0, 0.1f, 0), who.at + way * 2.2f + vec3(0, 0.05f, 0), c, 0.3);
  }
}
}  // namespace

void draw_skill_starts(Stage& on) {
  on.reports.on<SkillBegun>([&](const SkillBegun& b) { if (DrawnBody* who = on.body(b.who)) begin(on, *who, b); });
}
