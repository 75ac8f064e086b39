/*
 * Answers what effects ask about a character: his drawn body, his facing, and the step or rune
 * colour that still marks him. It also passes on camera shakes and sounds with a place, and poses
 * figures of light. Marks lie in the players' pockets and run out against the effects' clock, so
 * nobody has to clear them.
 */
#include "game/fight/effects/screen/stage.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"

Stage::Stage(Screen& s, Effects& reports, Mobs& mobs, Vfx& fx) : fx(fx), reports(reports), mobs(mobs), screen(s), tasks(fx.tasks) {}

DrawnBody* Stage::body(Peer who) const {
  const Player* p = screen.main.player(who);
  return p ? screen.bodies.of(p) : nullptr;
}
double Stage::facing(const DrawnBody& who) const { return who.who ? who.who->motion.facing : 0; }
SkillMark& Stage::mark(const DrawnBody& who) const { return who.who->pockets.of<SkillMark>(); }
int Stage::step_of(const DrawnBody& who) const {
  const SkillMark* m = who.who ? who.who->pockets.find<SkillMark>() : nullptr;
  return m && m->step_until > fx.clock ? m->step : 0;
}

Color Stage::step_color(int step) {
  constexpr Color COLORS[] = {{0.3, 0.55, 1}, {0.28, 0.66, 1}, {0.3, 0.78, 1}, {0.36, 0.48, 1}};
  return COLORS[std::clamp(step, 0, 3)];
}
Color Stage::color_at(vec3 at, Color plain) const {
  // The first marked bearer within 6 decides, in the order of the players, even if another stands
  // nearer.
  for (const Player& p : screen.main.players) {
    const SkillMark* m = p.pockets.find<SkillMark>();
    if (m && m->rune_until > fx.clock && level_distance(p.position(), at) < 6) return m->rune;
  }
  return plain;
}
void Stage::jolt(vec3 at, double amount, double reach) const {
  // The larger shake wins; many jolts at once don't add up.
  if (screen.player && distance(screen.drawn_at, at) < reach) screen.rig.shake = std::max(screen.rig.shake, amount);
}
void Stage::sound(vec3 at, const char* name, double db, double deep) const { screen.fight->sounds.play_at(at, name, db, deep); }

void Spectre::play(const std::string& clip, double rate, double blend, bool loop) {
  bones->play(clip, blend, loop, !loop);
  bones->rate = rate;
}
void Spectre::show(const draw::Figure& dressed, const mat4& at, Color light, double dt) {
  bones->thing.place(at);  // far away they move more seldom
  // The bones move on before the image takes their pose, or it would show the last frame's.
  bones->advance(dt);
  image->take(dressed, *bones);
  image->thing.place(at);
  image->light(light);
}
