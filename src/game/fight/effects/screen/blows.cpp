// A blow that lands, is parried or caught, and the warrior's skills: weight.
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/blades.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/skills/effects.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"

namespace {
constexpr double OWN_REACH = 3.5;  // metres
constexpr Color PALE{0.6, 0.8, 1}, STEEL{0.5, 0.8, 1};

/// Bolts that run out over the ground from a place.
void bolts(Vfx& fx, vec3 at, int count, double reach, double from, double loose, Color color, double life) {
  for (int i = 0; i < count; ++i) {
    const double a = TAU * i / count + fx.random.real(0, loose);
    fx.lightning(at + vec3(0, float(from), 0), fx.ground(at + facing_of(a) * reach) + vec3(0, 0.15f, 0), color, life);
  }
}

void slam(Stage& on, vec3 at, int s) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(at);
  const double k = 1 + 0.25 * s;
  const Color c = on.color_at(g, Stage::step_color(s)), lite = on.color_at(g, PALE);
  fx.flash(g + vec3(0, 0.5f, 0), 1.6 * k, c.toward(lite, 0.4), 0.16 + 0.04 * s, 5 + 2 * s);
  fx.ring(g, 7 * k, c * (1 / (1 + 0.5 * s)), 0.45 + 0.1 * s);
  fx.ring(g, 3.8 * k, lite * (1 / (1 + 0.6 * s)), 0.3);
  fx.dust(g, 18 + 8 * s, 2.6 * k, {0.5, 0.5, 0.5, 0.35});
  fx.streaks(g + vec3(0, 0.2f, 0), lite, 30 + 14 * s, 11 + 2 * s, true);
  on.sound(g, "hit", 0, 0.55 - 0.03 * s);
  if (s >= 1) {
    fx.ring(g, 10 * k, c * 0.4, 0.75);
    fx.embers(g, 14 * s, 1.1, c);
  }
  if (s >= 2) {
    fx.crack(g, 2.2 + 0.5 * s, 2.2);
    fx.pillar(g, 0.6 + 0.15 * s, 5 + 1.5 * s, c, 0.55);
  }
  if (s < 3) return;
  fx.sigil(g, 3.6, c, 1.6, 3);
  bolts(fx, g, 4, 3.8, 0.3, 0.6, c, 0.3);
}

Task<> shake_again(Stage& on, vec3 at, int s) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(at);
  const Color c = on.color_at(g, Stage::step_color(s));
  fx.flash(g + vec3(0, 0.4f, 0), 1.8, c, 0.2, 5);
  for (int j = 0; j < 3; ++j) {
    fx.ring(g, 6 + 3 * j, c * (0.9 - 0.2 * j), 0.4 + 0.12 * j);
    co_await after(0.07);
  }
  fx.dust(g, 26, 4, {0.45, 0.48, 0.55, 0.35});
  fx.streaks(g + vec3(0, 0.2f, 0), c, 36, 13, true);
  bolts(fx, g, 6, 4.6, 0.2, 0.5, c, 0.28);
}

void arrive(Stage& on, const DashEnded& d) {
  if (d.step < 1) return;
  Vfx& fx = on.fx;
  const int s = int(d.step);
  const vec3 g = fx.ground(d.at), at = g + facing_of(d.facing) * 0.8f;
  const Color c = on.color_at(g, Color(1, 0.48, 0.12).toward(Stage::step_color(s), 0.15));
  fx.flash(at + vec3(0, 1, 0), 1.4 + 0.3 * s, c, 0.18, 3.5 + s);
  fx.streaks(at + vec3(0, 0.9f, 0), c, 16 + 8 * s, 9);
  if (s >= 2) {
    fx.ring(g, 7 + s, c, 0.45);
    fx.dust(g, 16, 2.8, {0.5, 0.5, 0.55, 0.35});
  }
  if (s < 3) return;
  fx.crack(at, 2.4, 1.4);
  fx.embers(at, 30, 1.6, {1, 0.5, 0.12});
  fx.streaks(at + vec3(0, 0.5f, 0), {1, 0.75, 0.35}, 24, 11, true);
}

Task<> cry(Stage& on, vec3 at, int s) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(at);
  const Color c = Stage::step_color(s);
  Ref<DrawnBody> crier;
  for (Player& p : on.screen.main.players) if (distance(p.position(), at) < 0.6) crier = on.screen.bodies.of(&p);
  if (s >= 2) fx.pillar(g, 1.3 + 0.2 * s, 7 + 2 * s, c, 0.9);
  if (s >= 3) fx.sigil(g, 4.2, c, 2, 3);
  for (int j = 0; crier && j < 3 + s; ++j) {
    if (draw::Figure* f = crier->figure()) fx.after_image(*f, 1.35 + 0.25 * j, 0.55 + 0.12 * j, 1, c);
    co_await after(0.07);
  }
  fx.ring(g, 10 + 3 * s, c, 0.7);
  if (s >= 1) fx.ring(g, 6, {0.7, 0.88, 1}, 0.5);
  fx.embers(g, 34 + 18 * s, 1.5 + 0.3 * s);
  for (int j = 0; s >= 3 && j < 5; ++j) fx.lightning(g + vec3(0, 2.4f, 0), fx.ground(g + facing_of(TAU * j / 5) * 3.f) + vec3(0, 0.1f, 0), c, 0.35);
}
}  // namespace

void draw_blows(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  hear.on<Sparks>([&](const Sparks& s) {
    const Color color = s.heavy ? Color(0.75, 0.88, 1) : Color(0.95, 0.25, 0.18);
    fx.let_out({.material = fx.spark, .count = s.heavy ? 26 : 16, .life = 0.38, .vary = 0.3, .spread = 75,
                .speed = {2.5, s.heavy ? 6.5 : 5.0}, .pull = {0, -14, 0}, .size = {0.04, 0.1}, .sizes = {1, 0.4},
                .color = Vfx::linear(color) * 2}, s.at);
    fx.flash(s.at, s.heavy ? 1 : 0.7, PALE, 0.11, s.heavy ? 3 : 1.5);
    fx.streaks(s.at, {0.55, 0.8, 1}, s.heavy ? 22 : 12, s.heavy ? 9 : 6.5);
    if (distance(s.at, on.screen.drawn_at) > OWN_REACH) on.sound(s.at, "hit", -5, s.heavy ? 0.85 : 1);  // his own blows he is told
  });
  hear.on<Parried>([&](const Parried& p) {
    fx.flash(p.at, 0.9, {0.6, 0.85, 1}, 0.18, 3);
    fx.streaks(p.at, STEEL, 18, 7);
  });
  hear.on<Blocked>([&](const Blocked& b) { fx.streaks(b.at, {0.55, 0.75, 1}, 6, 4); });
  hear.on<Cue>([&](const Cue& c) {
    DrawnBody* who = on.body(c.who);
    if (!who) return;
    const std::string& klass = who->who->player()->klass;
    const auto blade = klass == "vanator" || klass == "mag" || klass == "ocrotitor" ? std::nullopt : on.screen.fight->blades->edge(*who);
    if (blade) fx.flash(glm::mix(blade->base, blade->tip, 0.7f), 0.35, {0.6, 0.9, 1}, 0.14, 1.5);
    else fx.flash(who->at + vec3(0, 1.35f, 0) + on.ahead(*who) * 0.45f, 0.4, {0.6, 0.9, 1}, 0.16, 1.8);
  });
  hear.on<FinalBlow>([&](const FinalBlow& f) {
    DrawnBody* who = on.body(f.who);
    if (!who) return;
    for (int k = 0; who->figure() && k < 3; ++k) fx.after_image(*who->figure(), 1 + 0.08 * k, 0.3 + 0.08 * k, 0.9 - 0.2 * k);
    fx.flash(f.at, 1.2, {0.6, 0.85, 1}, 0.22, 4);
    fx.streaks(f.at, STEEL, 22, 8);
  });
  hear.on<GuardBroken>([&](const GuardBroken& g) {
    fx.ring(fx.ground(g.at), 2.6 * g.size, {0.45, 0.75, 1}, 0.6);
    for (const float up : {0.f, 0.5f}) fx.streaks(g.at + vec3(0, up, 0), {0.75, 0.88, 1}, 26, 6.5);
    on.jolt(g.at, 0.25);
  });
  hear.on<Slam>([&](const Slam& s) { slam(on, s.at, int(s.step)); });
  hear.on<Aftershock>([&](const Aftershock& a) { fx.run(shake_again(on, a.at, int(a.step))); });
  hear.on<Crescent>([&](const Crescent& c) {
    if (c.step < 1) return;  // a plain cut shows by its streak alone
    const vec3 at = c.at + vec3(0, 1.1f, 0);
    fx.crescent(at, c.facing, c.step == 1 ? 3 : 7.5, on.color_at(at, Stage::step_color(int(c.step))), 1.2 + 0.25 * double(c.step), c.cut == 2);
  });
  hear.on<DashEnded>([&](const DashEnded& d) { arrive(on, d); });
  hear.on<Cry>([&](const Cry& c) { fx.run(cry(on, c.at, int(c.step))); });
}
