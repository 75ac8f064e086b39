// Subclasses: the reaper's scythe, totems, the guardian, the rift, spirits that circle.
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/lasting.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/fight/skills/effects.h"
#include "game/land/scenery/screen/place.h"

namespace {
constexpr Color SOUL{0.45, 0.72, 1};
constexpr int LIGHTS = draw::Material::LIGHTS;
const vec3 UP(0, 1, 0);
// Step 0 takes the colour of step 1, then goes `part` of the way to SOUL.
Color soul(i64 step, double part) { return Stage::step_color(std::max(1, int(step))).toward(SOUL, part); }

// ---- the reaper
/// A scythe of light: its handle at 0, the blade swept along +x and back, brightest where it cuts.
draw::Mesh scythe_mesh() {
  draw::Mesh m;
  m.join(draw::cone(0.03, 0.04, 2.6, 8), mat4(1), Color(0.5, 0.5, 0.5));
  for (const float at : {-0.45f, 0.3f}) m.join(draw::torus(0.03, 0.07, 12, 6), glm::translate(mat4(1), vec3(0, at, 0)));
  constexpr int STEPS = 18;
  // Each row is a place across the blade, from its back at 0 to its edge at 1, and the light
  // there: lit along the back, dark just below it, full from 0.94 on.
  constexpr struct { double down, light; } ROWS[] = {{0, 0.7}, {0.12, 0.12}, {0.72, 0.3}, {0.94, 1}, {1, 1}};
  for (int i = 0; i <= STEPS; ++i) {
    // The blade is about 0.32 deep at the handle, swells, and runs out to 0.01 at the tip, where
    // the sine is 0; the 0.01 keeps the last section from shrinking to a single point.
    const double x = double(i) / STEPS, deep = 0.36 * std::sin(PI * std::pow(0.25 + 0.75 * x, 0.8)) + 0.01;
    const vec3 back(float(1.7 * x), float(1.28 - 0.75 * x * x), 0);
    for (const auto& [down, light] : ROWS) m.add(back - UP * float(down * deep), {0, 0, 1}, {x, down}, Color(1, 1, 1) * light);
    // `n` is the first corner of the section just added, `before` that of the one before it. For
    // the first section `before` would point into the handle's rings, so `i &&` in the loop leaves
    // it without quads.
    const u32 n = u32(m.corners.size() - std::size(ROWS)), before = n - u32(std::size(ROWS));
    for (u32 r = 1; i && r < std::size(ROWS); ++r) m.quad(before + r - 1, before + r, n + r, n + r - 1);
  }
  return m;
}
// The sweep in `mow` and the scythe on the back in `pact` both draw from this batch, so a change
// to the mesh shows in both.
Batch& scythes(Vfx& fx) {
  return fx.lights.batch("scythe", [](draw::Art& art) { return art.shape(scythe_mesh(), draw::Material("halo two_sided", {}, LIGHTS)); });
}
Task<> mow(Stage& on, Ref<DrawnBody> who, double radius, Color c) {
  constexpr double LIFE = 0.55;
  Vfx& fx = on.fx;
  std::array<vec3, 25> edge;
  // The body can go while the task waits, so `who` is asked again after each step, and the places
  // are taken from where he stands now.
  for (double t = 0; who && t < LIFE;) {
    const double x = t / LIFE;
    // The swing starts a quarter turn to one side of his facing and covers 1.15 rounds, fast at
    // first: after half the time three quarters of it are done, about 0.86 of a round.
    const double turn = on.facing(*who) - PI / 2 + 1.15 * TAU * (1 - sqr(1 - x));
    const double seen = smoothstep(0, 0.06, t) * (1 - smoothstep(0.7, 1, x));
    const vec3 middle = who->at + UP;
    // Read from the right: the mesh is shrunk, laid flat, turned to the swing and carried out to
    // half the radius. Its handle, 2.6 * 0.34 = 0.88 of the radius long, then reaches from 0.06 to
    // 0.94 of it, with the blade at the outer end.
    const mat4 at = glm::translate(mat4(1), middle + facing_of(turn) * (0.5 * radius)) * glm::rotate(mat4(1), float(turn), UP) *
                    glm::rotate(mat4(1), float(PI / 2), vec3(1, 0, 0)) * glm::scale(mat4(1), vec3(float(0.34 * radius)));
    scythes(fx).add(draw::Copy(at, Vfx::linear(c) * (3.2 * seen), vec4(0.8f, 0, 0, 0)), radius);
    for (const double inside : {0.96, 0.84, 0.7}) {  // the air that it cuts
      // Point 0 is at the blade and the last one 2.6 radians behind it, so the ribbon trails the
      // swing.
      for (size_t i = 0; i < edge.size(); ++i) edge[i] = middle + facing_of(turn - 2.6 * double(i) / 24) * (inside * radius);
      fx.lights.ribbon(edge, 0.5 * inside, Vfx::linear(c) * (1.5 * seen * inside * inside));
    }
    fx.lights.lamp(middle + facing_of(turn) * (0.6 * radius), Vfx::linear(c) * (3 * seen), radius);
    const double dt = co_await next_step();
    t += dt;
  }
}

/// A bone of light from one joint to the next; of length 1 it is as thick as a finger's.
void bone(Vfx& fx, vec3 from, vec3 to, Color light) {
  Batch& bones = fx.lights.batch("bone", [](draw::Art& art) {
    draw::Mesh m = draw::cone(0.1, 0.13, 0.9, 7, false);
    for (const float end : {-0.45f, 0.42f}) m.join(draw::sphere(0.17, 0.26, 10, 6), glm::translate(mat4(1), vec3(0, end, 0)));
    return art.shape(m, draw::Material("halo", {}, LIGHTS));
  });
  // The two joints must differ, or `way` has no direction. The slanted constant lies along none of
  // the main axes, so a bone that stands upright or lies level along one still gets a sideways
  // axis.
  const vec3 way = to - from, y = normal(way), x = normal(glm::cross(y, vec3(0.31f, 0.2f, 0.93f))), z = glm::cross(x, y);
  // Thickness shrinks more slowly than length, so short bones look stout: length 1 gives 0.58,
  // length 0.2 gives 0.18.
  const float size = length(way), thick = 0.5f * size + 0.08f;
  // The columns are the axes of the bone: the middle one is the whole `way`, so the mesh, about 1
  // long, spans from joint to joint, while the other two carry only the thickness.
  bones.add(draw::Copy(mat4(vec4(x * thick, 0), vec4(way, 0), vec4(z * thick, 0), vec4((from + to) * 0.5f, 1)), light, vec4(0.45f, 0, 0, 0)), size);
}

/// A large bony hand that reaches out along `way`, its palm down; `closed` from 0 to 1.
void hand(Vfx& fx, vec3 wrist, vec3 way, double closed, Color light) {
  // `way` must not point straight up or down, since the cross product with UP would have no
  // length. `pull` keeps to this by tilting a level direction.
  const vec3 side = normal(glm::cross(way, UP)), down = glm::cross(way, side);
  const auto finger = [&](vec3 from, vec3 knuckle, vec3 along, std::initializer_list<double> joints, double bends) {
    bone(fx, from, knuckle, light);
    double turned = 0.15;
    for (const double joint : joints) {
      // The bend adds up from joint to joint, which curls the finger. An open one stands at 0.27,
      // 0.39 and 0.51 radians from straight, a closed one at 0.9, 1.65 and 2.4.
      turned += bends;
      const vec3 tip = knuckle + (along * std::cos(turned) + down * std::sin(turned)) * joint;
      bone(fx, knuckle, tip, light);
      knuckle = tip;
    }
  };
  for (int f = 0; f < 4; ++f) {
    // `aside` runs from -1.5 to 1.5, so the two middle fingers get 0.98 of the full length and the
    // outer two 0.84.
    const double aside = f - 1.5, long_one = 1 - 0.07 * sqr(aside);
    const vec3 root = wrist + side * (0.06 * aside), knuckle = wrist + way * (0.5 * long_one) + side * (0.17 * aside);
    // The fingers are spread while the hand is open; at `closed` = 1 the sideways part is gone and
    // they lie parallel.
    const vec3 points = normal(way + side * (0.22 * aside * (1 - closed)));
    finger(root, knuckle, points, {0.36 * long_one, 0.26 * long_one, 0.2 * long_one}, mix(0.12, 0.75, closed));
  }
  // The thumb: it sets out from beside the wrist, has two joints instead of three and turns
  // inwards as the hand closes.
  finger(wrist - side * 0.1f, wrist - side * 0.32f + way * 0.22f, normal(way - side * float(1 - 0.8 * closed)), {0.3, 0.24}, mix(0.1, 0.7, closed));
}

/// It comes down on somebody, closes and drags him before the reaper.
Task<> pull(Stage& on, Ref<DrawnBody> who, vec3 from, Color c) {
  constexpr double LIFE = 0.75;
  Vfx& fx = on.fx;
  std::array<vec3, 13> arm;
  for (double t = 0; who && t < LIFE;) {
    const double x = t / LIFE, seen = smoothstep(0, 0.08, x) * (1 - smoothstep(0.75, 1, x)), closes = smoothstep(0.02, 0.25, x);
    // Only the level part of the direction counts. The tiny z keeps it from being zero when the
    // victim stood right where the reaper is.
    const vec3 me = who->at + vec3(0, 1.2f, 0), out = normal((from - who->at) * vec3(1, 0, 1) + vec3(0, 0, 1e-3f));
    // What is held slides from `from` to 1.6 before the reaper between 15% and 70% of the time,
    // while the hand sinks by 0.45 as it closes. Only the hand and arm are drawn here; the victim
    // himself isn't moved.
    const vec3 held = glm::mix(from, who->at + out * 1.6f, float(smoothstep(0.15, 0.7, x))), wrist = held - out * 0.75f + UP * float(1.75 - 0.45 * closes);
    const vec3 way = normal(out - UP * 0.35f), side = normal(glm::cross(way, UP));
    const Color light = Vfx::linear(c) * (2.6 * seen);
    hand(fx, wrist, way, closes, light);
    for (const float which : {-0.07f, 0.07f}) bone(fx, wrist - way * 0.9f + side * which, wrist + side * which, light);
    for (size_t i = 0; i < arm.size(); ++i) {
      const double u = double(i) / 12;
      // The waving is multiplied by a sine that is 0 at both ends, so the arm stays fixed to his
      // chest and to the wrist however it sways between them.
      arm[i] = glm::mix(me, wrist - way * 0.5f, float(u)) + (side * std::sin(7 * u + 12 * t) + UP * std::cos(5 * u + 10 * t)) * (0.14 * std::sin(PI * u));
    }
    fx.lights.ribbon(arm, 0.45, Vfx::linear(c) * (0.9 * seen));
    fx.lights.glow(wrist + way * 0.5f, 1.7, Vfx::linear(c) * (0.35 * seen));
    const double dt = co_await next_step();
    t += dt;
  }
}

/// Death stands behind him for a moment, as large as two men, and leaves its scythe on his back.
Task<> loom(Stage& on, Ref<DrawnBody> who, Color c) {
  constexpr double LIFE = 1.6;
  const draw::Figure* his = Stage::figure(who);
  if (!his) co_return;
  Spectre death(on.fx, his->model);
  death.play("se_pact", 0.7);
  // `show` moves the clip on by the time of the last wait, so `dt` has to outlive the round; the
  // first frame shows the clip at its start.
  double dt = 0;
  // The figure is fetched anew in each round, because the pointer may no longer hold after the
  // wait. When there is none, the loop ends.
  for (double t = 0; t < LIFE && (his = Stage::figure(who)); t += dt) {
    const double seen = smoothstep(0, 0.3, t) * (1 - smoothstep(0.9, LIFE, t)), size = mix(1.7, 2.3, smoothstep(0, 0.7, t));
    const vec3 at = who->at - on.ahead(*who) * 1.1f;
    const mat4 stands = placed(at, on.facing(*who), size);
    death.show(*his, stands, Vfx::linear(c) * (2.4 * seen), dt);
    on.fx.lights.glow(at + UP * 3.f, 3.4, Vfx::linear(c) * (0.3 * seen));
    dt = co_await next_step();
  }
}
Task<> pact(Stage& on, Ref<DrawnBody> who, double seconds) {
  constexpr Color C{0.25, 0.4, 0.95}, PALE{0.42, 0.62, 1};
  Vfx& fx = on.fx;
  if (!who) co_return;
  fx.pillar(who->at, 1, 5, C, 0.7);
  fx.run(loom(on, who, PALE));
  double beat = 0;
  for (double t = 0; Stage::figure(who) && t < seconds;) {
    if (t >= beat) {
      // Adding to `beat`, not setting it from `t`, keeps the average pace at 0.4 s whatever the
      // frames' lengths.
      beat += 0.4;
      fx.after_image(*who->figure(), 1.25, 0.55, 1.4, C);
      fx.embers(who->at, 3, 0.9, C);
    }
    // The scythe on his back appears between 0.5 and 1 s, while the figure of `loom` still stands
    // behind him, and fades in the last 0.4 s of the pact.
    const double seen = smoothstep(0.5, 1, t) * (1 - smoothstep(seconds - 0.4, seconds, t));
    const vec3 back = who->at - on.ahead(*who) * 0.42f + UP * float(1.35 + 0.05 * std::sin(2.2 * t));
    const mat4 at = placed(back, on.facing(*who), 0.72) * glm::rotate(mat4(1), 0.55f, vec3(0, 0, 1));
    scythes(fx).add(draw::Copy(at, Vfx::linear(PALE) * (seen * (2 + 0.4 * std::sin(5 * t))), vec4(0.7f, 0, 0, 0)), 2);
    const double dt = co_await next_step();
    t += dt;
  }
}

// ---- totems: a carved post whose rings and eyes glow
draw::Mesh totem_wood() {
  draw::Mesh m;
  constexpr Color WOOD{0.09, 0.05, 0.03}, DARK{0.045, 0.028, 0.02};
  const auto at = [](double x, double y, double z) { return glm::translate(mat4(1), vec3(float(x), float(y), float(z))); };
  for (int k = 0; k < 3; ++k) m.join(draw::cone(0.26 - 0.04 * k, 0.3 - 0.04 * k, 0.7, 8), at(0, 0.35 + 0.72 * k, 0), k % 2 ? DARK : WOOD);
  m.join(draw::box(vec3(0.9f, 0.42f, 0.16f)), at(0, 2.35, 0), WOOD);
  m.join(draw::box(vec3(0.12f, 0.24f, 0.14f)), at(0, 2.3, 0.12), DARK);
  for (const float side : {-1.f, 1.f}) {
    m.join(draw::cone(0, 0.09, 0.5, 6), at(0.42 * side, 2.72, 0) * glm::rotate(mat4(1), -0.45f * side, vec3(0, 0, 1)), DARK);  // horns
    m.join(draw::box(vec3(0.3f, 0.05f, 0.05f)), at(0.2 * side, 2.48, 0.09) * glm::rotate(mat4(1), 0.3f * side, vec3(0, 0, 1)), DARK);
  }
  return m;
}
// Heights and radii follow `totem_wood`: the rings lie at 0.68, 1.4 and 2.12, just under the tops
// of its three drums at 0.7, 1.42 and 2.14. Whoever changes one mesh must change the other.
draw::Mesh totem_glow() {
  draw::Mesh m;
  for (int k = 0; k < 3; ++k) m.join(draw::torus(0.26 - 0.04 * k, 0.33 - 0.04 * k, 24, 6), glm::translate(mat4(1), vec3(0, 0.68f + 0.72f * float(k), 0)));
  for (const float side : {-0.17f, 0.17f}) m.join(draw::sphere(0.065, 0.13, 10, 8), glm::translate(mat4(1), vec3(side, 2.4f, 0.09f)));
  return m;
}
struct TotemLook { Color color; double reach; };
TotemLook totem_look(std::string_view what) {
  if (what == "war") return {{0.6, 0.8, 1}, 8};
  if (what == "bind") return {{0.3, 0.45, 1}, 7};
  if (what == "life") return {{0.4, 1, 0.75}, 8};
  // A name not listed still gets a totem, in the plain soul colour with a reach of 7.
  return {SOUL, 7};
}
// The report is taken by value, since the task runs on for `totem.seconds` after the handler that
// received it has returned.
Task<> stand_totem(Stage& on, TotemSet totem) {
  Vfx& fx = on.fx;
  Batch& wood = fx.lights.batch("totem", [](draw::Art& art) { return art.shape(totem_wood(), draw::Material("plain", {{"matter", vec4(0.9f, 0, 0.5f, 0)}})); });
  Batch& glow = fx.lights.batch("totem's light", [](draw::Art& art) { return art.shape(totem_glow(), draw::Material("halo", {}, LIGHTS)); });
  const auto [color, plain_reach] = totem_look(totem.what);
  // For example, "war" at step 2 reaches 8 + 1 = 9.
  const double reach = plain_reach + 0.5 * double(totem.step);
  vec3 g = fx.ground(totem.at);
  if (totem.at.y > g.y + 1) g = totem.at;  // a floor above the land
  fx.dust(g, 12, 1.2);
  fx.sigil(g, reach, color * 0.4, totem.seconds, std::max(1, int(totem.step)));
  double beat = 0;
  for (double t = 0; t < totem.seconds;) {
    // It rises out of the ground within 0.2 s. The height starts at 0.01 instead of 0, which would
    // leave a matrix that can't be inverted.
    const mat4 at = glm::translate(mat4(1), g) * glm::scale(mat4(1), vec3(1, float(std::max(0.01, std::min(1.0, 5 * t))), 1));
    wood.add(draw::Copy(at), 3);
    glow.add(draw::Copy(at, Vfx::linear(color) * (0.8 + 0.25 * std::sin(4 * t)), vec4(1, 0, 0, 0)), 3);
    fx.lights.glow(g + UP * 2.4f, 1.1, Vfx::linear(color) * 0.5);
    fx.lights.lamp(g + UP * 2.f, Vfx::linear(color) * 2, 5);
    if (t >= beat) {
      beat += 1;
      fx.ring(g, 2 * reach, color * 0.7, 0.8);
      fx.embers(g + UP * 1.5f, 6, 1, color);
    }
    const double dt = co_await next_step();
    t += dt;
  }
  fx.dust(g, 10, 1);
}

// ---- the guardian: a warrior of light who fights beside him
struct Guardian { double until = 0, hit_at = -100; vec3 prey{0}; bool shown = true; };
vec3 beside(const Stage& on, const DrawnBody& who, double behind) {
  const vec3 f = on.ahead(who);
  // To one side, at a right angle to his facing: who looks along +z has the guardian at -x.
  return who.at + vec3(-f.z, 0, f.x) * 1.6f - f * behind;
}
Task<> guard(Stage& on, Ref<DrawnBody> who, std::shared_ptr<Guardian> spirit, Color c) {
  Vfx& fx = on.fx;
  const draw::Figure* his = Stage::figure(who);
  if (!his) co_return;
  Spectre ghost(fx, his->model);
  vec3 at = fx.ground(beside(on, *who, 0));
  double facing = on.facing(*who), dt = 0;
  std::string clip;
  fx.pillar(at, 0.8, 4, c, 0.6);
  // The end is read from `spirit` in each round, not fixed at the start, so a later call that
  // moves `until` prolongs this ghost.
  for (double t = 0; fx.clock < spirit->until; t += dt) {
    his = Stage::figure(who);
    if (!his) break;
    const bool strikes = fx.clock - spirit->hit_at < 0.6;
    vec3 goal = beside(on, *who, 0.5);
    // For 0.6 s after a blow the goal is a spot 1.1 from the prey, on the side that the ghost
    // comes from, so it stops before the prey and not inside it.
    if (strikes) goal = spirit->prey + normal((at - spirit->prey) * vec3(1, 0, 1)) * 1.1f;
    const vec3 way = (goal - at) * vec3(1, 0, 1), to_prey = spirit->prey - at;
    const double far = length(way);
    // The share of the way is capped at 1, so it can't overshoot in a long frame. When striking
    // from 2 away, a frame of 1/60 s covers 20 / 60 = 0.33. The test for 0.25 also keeps `far` = 0
    // out of the division.
    if (far > 0.25) at += way * std::min(1.0, (strikes ? 20 : 8) * dt / far);
    // On the move it looks where it goes; once there, at the prey during a blow and otherwise
    // where its master looks.
    const vec3 look = far > 0.25 ? way : strikes ? to_prey : on.ahead(*who);
    facing += turn_to(facing, std::atan2(look.x, look.z)) * std::min(1.0, 10 * dt);
    at.y = std::abs(who->at.y - fx.ground(at).y) > 3 ? who->at.y : fx.ground(at).y;  // a floor above the land
    // At 1.3 from the goal a striking ghost already slashes, while one that merely follows still
    // runs.
    const char* now = strikes && far < 1.5 ? "slash" : far > 1.2 ? "run" : "guard";
    if (clip != now) ghost.play(clip = now, strikes ? 1.4 : 1, 0.12, clip != "slash");
    // The blow is drawn 0.3 s after the report, once. The exchange has to come last: it uses up
    // the flag, which must not happen before the time has come.
    if (strikes && fx.clock - spirit->hit_at > 0.3 && !std::exchange(spirit->shown, true)) {
      fx.flash(spirit->prey + UP, 1, c, 0.2, 1.2);
      fx.crescent(at + UP * 1.1f, facing, 1.6, c, 1);
    }
    const mat4 stands = placed(at, facing, 1.15);
    const double seen = smoothstep(0, 0.4, t) * (0.8 + 0.2 * std::sin(4 * t));
    ghost.show(*his, stands, (Vfx::linear(c) * 1.5).faded(seen), dt);
    fx.lights.lamp(at + UP, Vfx::linear(c), 3.5);
    dt = co_await next_step();
  }
  fx.pillar(at, 0.6, 3, c, 0.4);
}

// ---- the rift, and spirits that circle
Task<> open_rift(Stage& on, vec3 at, double seconds, int step) {
  Vfx& fx = on.fx;
  Batch& rings = fx.lights.batch("rift", [](draw::Art& art) { return art.shape(draw::torus(0.75, 1.25, 40, 10), draw::Material("halo", {}, LIGHTS)); });
  const Color c = Stage::step_color(std::max(1, step)).toward({0.55, 0.6, 1}, 0.5);
  const vec3 foot = fx.ground(at), g = foot + UP * 1.4f;
  fx.sigil(foot, 6 + 0.4 * step, c * 0.6, seconds, std::max(1, step));
  std::array<vec3, 13> stream;
  for (double t = 0; t < seconds;) {
    const double size = 0.6 + 0.6 * std::min(1.0, 3 * t), ends = 1 - smoothstep(seconds - 0.1, seconds, t);
    for (int k = 0; k < 3; ++k) {
      // Three rings, one inside the other at 1, 0.78 and 0.56 of the size, each tilted by a
      // further 0.35 radians; the middle one turns the other way, and more slowly.
      const mat4 m = glm::translate(mat4(1), g) * glm::rotate(mat4(1), float(6 * t * (k % 2 ? -0.7 : 1) + 1.1 * k), UP) *
                     glm::rotate(mat4(1), float(PI / 2 - 0.35 * k), vec3(1, 0, 0)) *
                     glm::scale(mat4(1), vec3(float(size * (1 - 0.22 * k))));
      rings.add(draw::Copy(m, Vfx::linear(c) * (ends * (1.5 + 0.4 * std::sin(18 * t + k))), vec4(0.2f, 0, 0, 0)), 1.6);
    }
    fx.lights.glow(g, 1.3 * size, Vfx::linear({0.85, 0.9, 1}) * (1.6 * ends), 0.4);
    for (int k = 0; k < 7 + step; ++k) {  // whatever lies about is drawn in, in a spiral
      const double turn = TAU * k / (7 + step) - 2.6 * t;
      for (size_t i = 0; i < stream.size(); ++i) {
        // `u` runs from 0 to 1 every 1.1 s, shifted by 0.37 for each stream so that they don't
        // pulse together. The ribbon reaches 0.22 ahead of it, and the clamp holds its front in
        // the middle of the rift once it arrives.
        const double u = modulo(0.9 * t + 0.37 * k, 1.0), x = clamp(u + 0.22 * double(i) / 12, 0, 1), far = (5 + 0.3 * step) * sqr(1 - x);
        stream[i] = glm::mix(foot + UP * 0.3f, g, float(x)) + facing_of(turn + 2.2 * x) * far;
      }
      fx.lights.ribbon(stream, 0.18, Vfx::linear(c) * (1.3 * ends));
    }
    fx.lights.lamp(g, Vfx::linear(c) * (4 * ends), 8);
    const double dt = co_await next_step();
    t += dt;
  }
}
Task<> circle(Stage& on, Ref<DrawnBody> who, double seconds, Color c) {
  Vfx& fx = on.fx;
  constexpr int TAIL = 26;
  for (double t = 0; who && t < seconds;) {
    const double seen = std::min(1.0, 3 * t) * std::min(1.0, 2 * (seconds - t));
    for (int k = 0; k < 5; ++k) {
      // The place is reckoned from the time alone, so the tail needs no memory: it is the same
      // path, asked for earlier moments. All of it hangs on where he is now and moves along with
      // him.
      const auto was = [&](double ago) {
        const double then = t - ago, a = -3.2 * then + TAU * k / 5, r = 2.6 + 0.4 * std::sin(2 * then + k);
        return who->at + vec3(std::cos(a) * r, 1.1 + 0.3 * std::sin(4 * then + k), std::sin(a) * r);
      };
      // 25 glows, 0.017 s apart, make a tail of about 0.43 s; with five spirits that is 125 glows
      // in each frame.
      for (int i = 1; i < TAIL; ++i) {  // it thins out behind them, like a comet's
        const double left = 1 - double(i) / TAIL;
        fx.lights.glow(was(0.017 * i), 0.2 + 0.5 * left, Vfx::linear(c) * (0.8 * seen * left * left));
      }
      const vec3 head = was(0);
      fx.lights.glow(head, 0.75, Vfx::linear(c) * (2 * seen));
      fx.lights.glow(head, 0.28, Color(1.8, 1.9, 2) * seen);
      fx.lights.lamp(head, Vfx::linear(c) * (0.8 * seen), 2.5);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}
}  // namespace

void draw_subclasses(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  hear.on<Scythed>([&](const Scythed& s) {
    DrawnBody* who = on.body(s.who);
    if (!who) return;
    const Color c = soul(s.step, 0.4);
    fx.run(mow(on, who, s.radius, c));
    fx.ring(who->at, 2 * s.radius, c, 0.5);
    fx.flash(who->at + UP, 0.5 * s.radius, c, 0.25, 2.5);
    // Step 2 gives four crescents at 0, 90, 180 and 270 degrees from his facing. At step 0 the
    // loop doesn't run, so nothing is divided by 0.
    for (int k = 0; k < 2 * int(s.step); ++k) fx.crescent(who->at + UP, on.facing(*who) + PI * k / double(s.step), 0.8 * s.radius, c, 1.2, k % 2);
  });
  hear.on<Harvested>([&](const Harvested& h) {
    DrawnBody* who = on.body(h.who);
    if (!who) return;
    const Color c = soul(h.step, 0.4);
    for (const vec3 at : h.from) {
      fx.run(pull(on, who, at, c));
      fx.embers(at, 10, 0.8, c);
      fx.flash(at + UP * 0.9f, 1, c, 0.2, 1);
    }
    fx.ring(who->at, 18, c, 0.45);
  });
  hear.on<PactMade>([&](const PactMade& p) { if (DrawnBody* who = on.body(p.who); who && who->figure()) fx.run(pact(on, who, p.seconds)); });
  hear.on<TotemSet>([&](const TotemSet& t) { fx.run(stand_totem(on, t)); });

  // The handlers hold copies of this pointer, which keep the list alive after this function has
  // returned.
  const auto guardians = std::make_shared<Lasting<Guardian>>();
  hear.on<GuardianCalled>([&, guardians](const GuardianCalled& g) {
    const double until = fx.clock + g.seconds;
    // A call while the guardian still stands only moves its end; a second `guard` task would draw
    // two ghosts.
    if (const auto spirit = guardians->find(g.who); spirit && spirit->until > fx.clock) spirit->until = until;
    else if (DrawnBody* who = on.body(g.who)) fx.run(guard(on, who, guardians->begin(g.who, {until}), soul(g.step, 0.5)));
  });
  hear.on<GuardianStrikes>([&, guardians](const GuardianStrikes& g) {
    // Clearing `shown` arms the drawing of one blow in `guard`. A strike by someone without a
    // guardian here is passed over.
    if (const auto spirit = guardians->find(g.who)) spirit->prey = g.at, spirit->hit_at = fx.clock, spirit->shown = false;
  });
  hear.on<GuardianGoes>([guardians](const GuardianGoes& g) { guardians->end(g.who); });

  hear.on<RiftOpens>([&](const RiftOpens& r) { fx.run(open_rift(on, r.at, r.seconds, int(r.step))); });
  hear.on<SpiritsCircle>([&](const SpiritsCircle& s) { if (DrawnBody* who = on.body(s.who)) fx.run(circle(on, who, s.seconds, soul(s.step, 0.4))); });
}
