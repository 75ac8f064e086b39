#include "game/fight/effects/screen/moments.h"
#include "engine/base/clock.h"
#include "game/fight/effects/blows.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/seen.h"

namespace {
constexpr double NEAR = 12;        // metres from which a jolt in the ground is felt
constexpr double HELD_REACH = 4.5;  // metres before him in which a hit stop holds monsters, too

struct Look {
  const char* what;
  Color color;
  bool orb = false;  // flies as light with a tail
};
constexpr Look LOOKS[] = {  // of missiles, spells and bursts
    {"poison", {0.35, 0.95, 0.3}, true}, {"frost", {0.65, 0.88, 1}, true}, {"fire", {1, 0.42, 0.16}, true}, {"slam", {0.95, 0.35, 0.28}}, {"knife", {0.85, 0.85, 0.9}},
    {"bone", {0.9, 0.88, 0.8}}, {"rock", {0.6, 0.55, 0.5}}, {"arrow", {0.75, 0.88, 1}}, {"arrow_big", {0.55, 0.8, 1}}, {"arcane", {0.55, 0.65, 1}, true},
    {"holy", {0.85, 0.95, 1}, true}, {"shadow", {0.55, 0.4, 0.95}, true}, {"venom_vial", {0.62, 0.45, 1}, true}, {"cd", {0.6, 0.9, 1}}, {"virus", {0.55, 1, 0.45}, true},
    {"glitch", {0.78, 0.38, 1}, true}, {"packet", {0.3, 0.95, 1}, true}, {"laser", {1, 0.25, 0.45}}, {"emp", {0.35, 0.9, 1}, true}, {"call", {1, 0.66, 0.22}},
    {"snare", {0.78, 0.48, 1}}, {"curse", {1, 0.28, 0.42}}, {"r_fo", {1, 0.4, 0.08}, true}, {"r_gh", {0.5, 0.86, 1}, true}, {"r_fu", {1, 0.88, 0.35}, true},
    {"r_sa", {0.95, 0.07, 0.15}, true}, {"arrow_fo", {1, 0.45, 0.12}}, {"arrow_gh", {0.55, 0.88, 1}}, {"arrow_fu", {1, 0.9, 0.4}}, {"arrow_sa", {0.95, 0.1, 0.18}},
};
Look look_of(std::string_view what, Color otherwise) {
  for (const Look& l : LOOKS) if (what == l.what) return l;
  return {"", otherwise};
}

/// A thing thrown, an arrow, a bolt: turned along its flight unless it tumbles.
draw::Piece body_of(Vfx& fx, const std::string& what, const Look& look, vec3 from) {
  const auto bar = fx.shape("bar", [](draw::Art& art) { return art.shape(draw::box()); });
  const bool arrow = what.starts_with("arrow"), bright = arrow || what == "laser";
  const draw::Material plain("plain", {{"matter", vec4(0.35f, what == "knife" ? 0.6f : 0.f, 0.5f, 0)}}), light("plain unlit");
  draw::Piece p = fx.scene.add(bar, bright ? light : plain, from);
  p.tint(Vfx::linear(look.color) * (what == "laser" ? 2.5 : what == "arrow" ? 0.9 : arrow ? 1.6 : 1));
  if (what == "rock") p.scale(vec3(0.22f, 0.2f, 0.22f));
  else if (what == "laser") p.scale(vec3(0.05f, 0.05f, 1.1f));
  else if (arrow) p.scale(vec3(0.025f, 0.025f, what == "arrow" ? 0.8f : 1.1f));
  else if (what == "cd") p.scale(vec3(0.26f, 0.012f, 0.26f));
  else p.scale(vec3(0.05f, 0.05f, 0.42f));
  return p;
}

Task<> fly(Vfx& fx, Missile m) {
  const Look look = look_of(m.what, {});
  const Color light = Vfx::linear(look.color);
  const vec3 way = normal(m.to - m.from);
  const double seconds = std::max(0.05, m.flight);
  const double yaw = facing(way), pitch = -std::asin(clamp(way.y, -1, 1));
  const quat along = glm::angleAxis(float(yaw), vec3(0, 1, 0)) * glm::angleAxis(float(pitch), vec3(1, 0, 0));
  const bool straight = m.what.starts_with("arrow") || m.what == "laser", disc = m.what == "cd";

  draw::Piece body = look.orb ? fx.scene.add(m.from) : body_of(fx, m.what, look, m.from);
  draw::Thing tail;
  if (look.orb) {
    const double size = m.what == "fire" ? 0.8 : 0.55;
    fx.scene.let_out({.material = fx.spark, .count = 1, .life = seconds, .speed = 0, .size = size * (1 + 0.3 * double(m.step)), .color = light * 2, .follows = true}, vec3(0), body);
    tail = fx.scene.let_out({.material = fx.spark, .count = 30 + 25 * int(m.step), .life = 0.35 + 0.12 * double(m.step), .stream = true, .spread = 180, .speed = {0, 0.6}, .size = 0.16,
                             .sizes = {1, 0}, .color = light * 2}, vec3(0), body);
    body.lamp(vec3(0), light * 2, 4);
  } else if (m.what == "laser") body.lamp(vec3(0), light * 1.5, 3);

  for (double t = 0; t < seconds;) {
    const double part = t / seconds;
    body.place(m.from + (m.to - m.from) * float(part));
    if (disc) body.turn(glm::angleAxis(0.15f, vec3(1, 0, 0)) * glm::angleAxis(float(40 * t), vec3(0, 1, 0)));
    else if (!look.orb) body.turn(straight ? along : along * glm::angleAxis(float(12 * part), vec3(1, 0, 0)));
    const double dt = co_await next_step();
    t += dt;
  }
  if (look.orb || disc) {
    fx.flash(m.to, 1 + 0.35 * double(m.step), look.color, 0.18, 2);
    fx.streaks(m.to, look.color, 8 + 8 * int(m.step), 4);
  } else fx.streaks(m.to, look.color, 5, 3);
}

void burst(Vfx& fx, const Burst& b) {
  const Look look = look_of(b.what, {1, 0.3, 0.3});
  const vec3 at = fx.ground(b.at);
  const int step = int(b.step);
  fx.flash(at + vec3(0, 0.7f, 0), b.radius * 1.4, look.color, 0.28 + 0.04 * step, 3 + 0.8 * step);
  fx.streaks(at + vec3(0, 0.3f, 0), look.color, 14 + 12 * step, 6 + 1.5 * step, true);
  for (int k = 0; k <= step; ++k) fx.ring(at + vec3(0, 0.08f, 0), 2 * b.radius * (1.1 + 0.35 * k), look.color * (0.9 - 0.2 * k), 0.5 + 0.12 * k);
  if (b.what == "slam") fx.dust(at, 16, b.radius * 0.6);
  if (step >= 2) fx.embers(at, 20, 1, look.color);
}
}  // namespace

void draw_moments(Effects& on, FightView& fight, Screen& screen) {
  Vfx& fx = fight.vfx;
  CameraRig& rig = screen.rig;
  const auto jolt = [&](vec3 at, double amount) { if (screen.player && distance(screen.drawn_at, at) < NEAR) rig.shake = std::max(rig.shake, amount); };
  const auto mob_at = [&](i64 number) {
    const Mob* m = fight.mobs.find(number);
    return m && m->shown() ? std::optional(m->at) : std::nullopt;
  };

  // ---- what is felt
  on.on<FloatText>([&](const FloatText& t) { fight.floats.add(t); });
  on.on<PlaySound>([&](const PlaySound& s) { fight.sounds.play(s.name); });
  on.on<Shake>([&](const Shake& s) { rig.shake = std::max(rig.shake, s.amount); });
  on.on<HitStop>([&](const HitStop& s) {
    Player* me = screen.player;
    if (!me) return;
    const double until = seconds_now() + s.seconds;
    double& held = me->pockets.of<Reported>().held_until;
    held = std::max(held, until);
    fight.mobs.each([&](Mob& m) {
      const vec3 way = (m.at - screen.drawn_at) * vec3(1, 0, 1);
      const double far = length(way);
      if (far < HELD_REACH && (far < 1.2 || glm::dot(facing_of(me->motion.facing), way / float(far)) > 0.2)) m.held_until = std::max(m.held_until, until);
    });
  });

  // ---- blows
  on.on<Sparks>([&](const Sparks& s) {
    const Color color = s.heavy ? Color(0.75, 0.88, 1) : Color(0.95, 0.25, 0.18);
    fx.streaks(s.at, color, s.heavy ? 14 : 9, s.heavy ? 6.5 : 5);
    fx.flash(s.at, s.heavy ? 0.9 : 0.6, color, 0.12, s.heavy ? 0.8 : 0);
  });
  on.on<Blocked>([&](const Blocked& b) {
    fx.streaks(b.at, {1, 0.85, 0.5}, 10, 4);
    fx.flash(b.at, 0.7, {0.9, 0.85, 0.7}, 0.12);
  });
  on.on<Parried>([&](const Parried& p) {
    fx.streaks(p.at, {0.6, 0.85, 1}, 18, 6);
    fx.flash(p.at, 1.5, {0.6, 0.85, 1}, 0.2, 2);
    fx.ring(p.at - vec3(0, 0.9f, 0), 2.4, {0.6, 0.85, 1}, 0.4);
  });
  on.on<FinalBlow>([&, jolt](const FinalBlow& f) {
    fx.flash(f.at, 2, {0.6, 0.85, 1}, 0.22, 2.5);
    fx.streaks(f.at, {0.6, 0.85, 1}, 22, 8);
    fx.ring(fx.ground(f.at) + vec3(0, 0.08f, 0), 3.6, {0.6, 0.85, 1}, 0.45);
    jolt(f.at, 0.25);
  });
  on.on<GuardBroken>([&, jolt](const GuardBroken& g) {
    fx.ring(fx.ground(g.at) + vec3(0, 0.08f, 0), 2.6 * g.size, {0.45, 0.75, 1}, 0.6);
    for (const float up : {0.f, 0.5f}) fx.streaks(g.at + vec3(0, up, 0), {0.75, 0.88, 1}, 14, 6.5);
    jolt(g.at, 0.25);
  });
  on.on<Shattered>([&](const Shattered& s) {
    fx.streaks(s.at + vec3(0, 0.9 * s.size, 0), {0.65, 0.88, 1}, 26, 6);
    fx.flash(s.at + vec3(0, 0.9 * s.size, 0), 1.6 * s.size, {0.65, 0.88, 1}, 0.2, 1.5);
  });

  // ---- missiles and spells
  on.on<Missile>([&](const Missile& m) { fx.tasks.run(fly(fx, m)); });
  on.on<Telegraph>([&](const Telegraph& t) { fx.warn(t.at, t.radius, look_of(t.what, {1, 0.3, 0.3}).color, t.seconds); });
  on.on<Burst>([&, jolt](const Burst& b) {
    burst(fx, b);
    jolt(b.at, 0.18 + 0.05 * double(b.step));
  });
  on.on<Slam>([&, jolt](const Slam& s) {
    burst(fx, {s.at, 3, "slam", s.step});
    jolt(s.at, 0.3);
  });
  on.on<Healed>([&](const Healed& h) {
    fx.flash(h.at + vec3(0, 1, 0), 1.6, {0.6, 1, 0.7}, 0.3, 2);
    fx.embers(h.at, 26 + 14 * int(h.step), 1 + 0.2 * double(h.step), {0.55, 0.95, 0.8});
    fx.ring(h.at + vec3(0, 0.08f, 0), 1.6, {0.6, 1, 0.7}, 0.6);
  });

  // ---- monsters
  on.on<Ring>([&](const Ring& r) { fx.ring(r.at + vec3(0, 0.08f, 0), r.size, r.color, r.life); });
  on.on<ChargeBegun>([&, mob_at](const ChargeBegun& c) {
    const auto at = mob_at(c.monster);
    if (!at) return;
    fx.ring(*at + vec3(0, 0.18f, 0), 1.6, {1, 0.35, 0.3, 0.8}, 0.55);
    fx.dust(*at, 6, 0.6);
  });
  on.on<Summoned>([&](const Summoned& s) {
    fx.dust(fx.ground(s.at), 12, 1.6);
    fx.flash(fx.ground(s.at) + vec3(0, 0.8f, 0), 1.4, {0.8, 0.3, 0.3}, 0.3, 1.5);
  });
}
