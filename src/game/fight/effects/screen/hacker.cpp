// The hacker, class and subclass: viruses, nodes, drones, lag, monsters that change sides. All of it is made of voxels.
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/passing.h"
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/lasting.h"
#include "game/fight/effects/screen/voxels.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/fight/skills/effects.h"
#include "game/hub/screen/screen.h"
#include "game/land/scenery/screen/place.h"

namespace {
using namespace voxels;
const vec3 UP(0, 1, 0);
mat4 box_at(const mat4& from, vec3 at, vec3 size, double turn = 0, double lean = 0) {
  return from * placed(at, turn) * glm::rotate(mat4(1), float(lean), vec3(1, 0, 0)) * glm::scale(mat4(1), size);
}
const Mob* living(const Stage& on, i64 number) {
  const Mob* m = on.mobs.find(number);
  return m && m->is_alive() && m->shown() ? m : nullptr;
}

// ---- what clings to monsters
struct Virus { double until = 1e9; i64 layers = 0; };

Task<> infect(Stage& on, i64 monster, std::shared_ptr<Virus> virus) {
  Vfx& fx = on.fx;
  std::array<vec3, 8> at{};
  i64 shown = 0;
  const Color light = Vfx::linear(VIOLET) * 1.5;
  for (double t = 0; fx.clock < virus->until;) {
    const Mob* m = living(on, monster);
    if (!m) break;
    const double wide = 0.75 * std::max(1.0, 0.7 * m->size);
    fx.lights.sign(Sign::CIRCLE, fx.lights.lay(m->at, 1.05 * wide / 0.75), light.faded(smoothstep(0, 0.2, t)), 0.9, 0.8 * fx.clock, 2);
    shown = std::min(virus->layers, i64(at.size()));
    for (i64 i = 0; i < shown; ++i) {
      const double a = 2.2 * fx.clock + TAU * double(i) / double(shown);
      at[size_t(i)] = m->over(1.1) + vec3(std::cos(a) * wide, 0.15 * std::sin(3 * fx.clock + double(i)), std::sin(a) * wide);
      cube(fx, at[size_t(i)], 0.15, glm::angleAxis(float(modulo(2 * fx.clock + double(i), TAU)), normal(vec3(0.5f, 1, 0.3f))), VIOLET, CYAN);
    }
    const double dt = co_await next_step();
    t += dt;
  }
  for (i64 i = 0; i < shown; ++i) burst(fx, at[size_t(i)], 2, VIOLET, 0.09);
}

Task<> expose(Stage& on, i64 monster, std::shared_ptr<Until> mark) {
  Vfx& fx = on.fx;
  struct Code { vec3 at; double born = -1; float size = 0; };
  std::array<Code, 5> rain;
  size_t next = 0;
  double due = 0;
  for (double t = 0; fx.clock < mark->until;) {
    const Mob* m = living(on, monster);
    if (!m) co_return;
    const double wide = 1.15 * std::max(1.0, 0.7 * m->size);
    fx.lights.sign(Sign::CIRCLE, fx.lights.lay(m->at, 1.1 * wide), Vfx::linear(RED).faded(smoothstep(0, 0.2, t)) * 1.5, 0.9, -0.9 * fx.clock, 2);
    if (t >= due) {
      due = t + 0.12;
      const double x = fx.random.real(-0.45, 0.45), y = fx.random.real(0.9, 2), z = fx.random.real(-0.45, 0.45);
      rain[next++ % rain.size()] = {vec3(float(x), float(y), float(z)), t, float(fx.random.real(0.05, 0.1))};
    }
    for (const Code& c : rain) {
      const double x = (t - c.born) / 0.5;
      if (c.born >= 0 && x < 1) cube(fx, m->at + c.at * std::max(1.0, 0.7 * m->size) - UP * (0.8 * x), c.size * (1 - x), {1, 0, 0, 0}, RED, {1, 0.6, 0.3});
    }
    const double dt = co_await next_step();
    t += dt;
  }
}

/// A monster that fights for somebody else wears another colour, which flickers.
Task<> turn_coat(Stage& on, Ref<DrawnBody> who, i64 monster, std::shared_ptr<Until> mark, double seconds) {
  Vfx& fx = on.fx;
  const Mob* m = living(on, monster);
  if (!m) co_return;
  const double size = std::max(1.0, m->size);
  if (who) {
    const vec3 from = who->at + vec3(0, 1.4f, 0) + on.ahead(*who) * 0.5f;
    for (const double width : {0.1, 0.2}) fx.beam(from, m->over(1), width < 0.15 ? CYAN : VIOLET, width, 0.5);
  }
  tear(fx, m->over(1), VIOLET, 0.6, 1.2 * size);
  draw::Thing body = m->shape->thing();
  const draw::Material& coat = fx.worn("hacked");
  body.overlay(3, coat);
  double torn = 0.35;
  for (double t = 0; t < seconds && fx.clock < mark->until;) {
    m = living(on, monster);
    if (!m || !body) break;
    if (t >= torn) {
      torn = t + 0.9;
      tear(fx, m->over(1), CYAN, 0.2, 0.7 * size);
    }
    fx.lights.lamp(m->over(1), Vfx::linear(VIOLET) * 1.5, 3 * size);
    const double dt = co_await next_step();
    t += dt;
  }
  body.overlay(3, {});
}

// ---- the thrown node
struct Node { double until = 0; vec3 at{0}; };

Task<> run_node(Stage& on, std::shared_ptr<Node> node, int step) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(node->at);
  const double radius = 1.6 + 0.2 * step, turned = fx.random.real(0, TAU);
  const LitGround ground = fx.lights.lay(g, 1.1 * radius);
  const Color light = Vfx::linear(VIOLET.toward(CYAN, 0.3));
  burst(fx, g + UP * 0.6f, 10, CYAN, 0.12);
  for (double t = 0; fx.clock < node->until;) {
    const double up = smoothstep(0, 0.25, t);
    const mat4 at = placed(g, turned) * glm::scale(mat4(1), vec3(1, float(std::max(0.01, up)), 1));
    cube(fx, box_at(at, {0, 0.06f, 0}, {0.7f, 0.12f, 0.7f}), {0.12, 0.1, 0.2}, VIOLET);
    cube(fx, box_at(at, {0, 0.45f, 0}, {0.26f, 0.7f, 0.2f}), {0.12, 0.1, 0.2}, VIOLET);
    cube(fx, box_at(at, {0, 0.92f, 0.06f}, {0.74f, 0.46f, 0.09f}, 0, -0.25), {0.1, 0.35, 0.45}, CYAN);
    for (int i = 0; i < 3 + step; ++i) {  // what it sends goes up from it
      const double x = modulo(0.9 * t + double(i) / (3 + step), 1.0), a = 2.4 * i + t;
      cube(fx, g + vec3(std::cos(a) * 0.3, 1.2 + 1.1 * x, std::sin(a) * 0.3), 0.11 * (1 - x), glm::angleAxis(float(3 * t), UP), VIOLET, CYAN);
    }
    fx.lights.sign(Sign::CIRCLE, ground, light.faded(up) * 1.5, 0.9, (0.5 + 0.25 * step) * fx.clock, std::max(1, step));
    fx.lights.lamp(g + UP * 1.3f, light * (1.6 + 1.2 * std::sin(7 * fx.clock)), 5);
    const double dt = co_await next_step();
    t += dt;
  }
}

void burst_node(Stage& on, const NodeBurst& b) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(b.at);
  fx.flash(g + UP, 2.4, CYAN, 0.3, 6);
  fx.ring(g, 2 * b.radius, VIOLET, 0.55);
  fx.ring(g, 1.4 * b.radius, CYAN, 0.4);
  grid(fx, g, b.radius, VIOLET, 0.7);
  burst(fx, g + UP * 0.8f, 24 + 6 * int(b.step), CYAN, 0.16);
  for (int k = 0; k < 6; ++k) {
    const vec3 end = g + facing_of(TAU * k / 6 + fx.random.real(0, 0.4)) * b.radius + UP * 0.2f;
    fx.lightning(g + UP, end, VIOLET.toward(CYAN, fx.random.real()), 0.3);
  }
  on.jolt(g, 0.25, 14);
}

// ---- drones
struct Drones { double until = 0; std::array<vec3, 3> at; };

void show_drone(Vfx& fx, vec3 at, double facing, double spin) {
  const mat4 body = placed(at, facing);
  cube(fx, box_at(body, vec3(0), {0.24f, 0.13f, 0.3f}), {0.12, 0.1, 0.2}, VIOLET);
  cube(fx, box_at(body, {0, -0.02f, 0.17f}, {0.09f, 0.07f, 0.06f}), CYAN, CYAN);
  for (const float side : {-0.26f, 0.26f}) {
    cube(fx, box_at(body, {0.5f * side, 0.04f, 0}, {0.26f, 0.025f, 0.05f}), {0.12, 0.1, 0.2}, VIOLET);
    cube(fx, box_at(body, {side, 0.1f, 0}, {0.34f, 0.012f, 0.035f}, spin), {0.2, 0.5, 0.6}, CYAN);
  }
  fx.lights.lamp(at, Vfx::linear(VIOLET.toward(CYAN, 0.4)) * 1.2, 2.5);
}

Task<> swarm(Stage& on, Ref<DrawnBody> who, i64 peer, std::shared_ptr<Drones> drones, std::shared_ptr<Lasting<Node>> nodes) {
  Vfx& fx = on.fx;
  if (!who) co_return;  // he may have left since he called them
  drones->at.fill(who->at + UP * 1.5f);
  burst(fx, who->at + UP * 1.4f, 15, CYAN, 0.09);
  while (who && fx.clock < drones->until) {
    const auto node = nodes->find(peer);
    const vec3 home = node && node->until > fx.clock ? node->at : who->at;
    for (size_t i = 0; i < 3; ++i) {
      const double a = 1.6 * fx.clock + TAU * double(i) / 3;
      show_drone(fx, drones->at[i], -a, 25 * fx.clock);
    }
    const double dt = co_await next_step();
    for (size_t i = 0; i < 3; ++i) {
      const double a = 1.6 * fx.clock + TAU * double(i) / 3;
      const vec3 goal = home + vec3(std::cos(a) * 1.6, 2.3 + 0.2 * std::sin(3 * fx.clock + double(i)), std::sin(a) * 1.6);
      drones->at[i] += (goal - drones->at[i]) * (1 - std::exp(-7.7 * dt));
    }
  }
  for (const vec3 at : drones->at) burst(fx, at, 4, VIOLET, 0.08);
}

// ---- traffic
struct Packet { vec3 from, to; float waits, flies, size; bool cyan; };

Task<> flood(Stage& on, Flooded f) {
  Vfx& fx = on.fx;
  const vec3 ahead = facing_of(f.facing), side(ahead.z, 0, -ahead.x), hands = f.at + vec3(0, 1.15f, 0) + ahead * 0.5f;
  Passing<Packet> packets(size_t(90 + 14 * f.step) / (fx.light ? 2 : 1));
  for (Packet& p : packets) {
    const double aside = fx.random.real(-0.8, 0.8), far = f.reach * fx.random.real(0.55, 1);
    const double high = fx.random.real(0.3, 1.6), from = fx.random.real(-0.3, 0.3);
    const double waits = fx.random.real(0, 0.18), flies = fx.random.real(0.28, 0.5), size = fx.random.real(0.1, 0.24);
    const vec3 lands = fx.ground(f.at + facing_of(f.facing + aside) * far) + UP * float(high);
    p = {hands + side * from, lands, float(waits), float(flies), float(size), fx.random.real() < 0.55};
  }
  fx.flash(hands, 1.1, CYAN, 0.2, 2);
  bool arrived = false;
  for (double t = 0; t < 0.9;) {
    for (const Packet& p : packets) {
      const double x = clamp((t - p.waits) / p.flies, 0, 1), left = 1 - clamp((t - p.waits - p.flies) / 0.18, 0, 1), eased = 1 - sqr(1 - x);
      if (t < p.waits || left <= 0) continue;
      const quat turned = glm::angleAxis(float(6 * eased * (p.cyan ? 1 : -1)), normal(vec3(1, 0.6f, 0.2f)));
      cube(fx, glm::mix(p.from, p.to, float(eased)), p.size * left, turned, p.cyan ? CYAN : VIOLET, p.cyan ? VIOLET : CYAN);
    }
    const double front = f.reach * (1 - sqr(1 - std::min(1.0, t / 0.36))), seen = 1 - clamp((t - 0.2) / 0.45, 0, 1);
    std::array<vec3, 17> arc;  // waves that run ahead of them
    for (const double behind : {0.0, 0.12, 0.26, 0.42}) {
      for (size_t i = 0; i < arc.size(); ++i) {
        const vec3 way = facing_of(f.facing + mix(-0.8, 0.8, double(i) / 16));
        arc[i] = fx.ground(f.at + way * std::max(0.3, front * (1 - behind))) + UP * 0.35f;
      }
      fx.lights.ribbon(arc, 0.4 - 0.4 * behind, Vfx::linear(CYAN.toward(VIOLET, 2 * behind)) * (1.6 * seen * (1 - behind)));
    }
    fx.lights.lamp(f.at + ahead * front + UP, Vfx::linear(CYAN) * (3 * seen), 7);
    if (t > 0.18 && !std::exchange(arrived, true)) for (const vec3 at : f.struck) tear(fx, at + UP, CYAN, 0.35);
    const double dt = co_await next_step();
    t += dt;
  }
}

void leap(Stage& on, const ChainLeaps& c) {
  Vfx& fx = on.fx;
  vec3 from = c.from + UP * 1.2f;
  for (const vec3 to : c.to) {
    const vec3 at = to + UP;
    fx.lightning(from, at, VIOLET.toward(CYAN, fx.random.real(0, 0.5)), 0.3);
    fx.flash(at, 1.3, VIOLET, 0.25, 3);
    burst(fx, at, 10 + 3 * int(c.step), VIOLET, 0.13);
    tear(fx, at, VIOLET, 0.35);
    from = at;
  }
}

// ---- what he holds in his hands as long as his move lasts
void hold_screen(Stage& on, DrawnBody& who) {
  const Player* p = who.who->player();
  const draw::Figure* his = p ? who.figure() : nullptr;
  if (!his || !his->thing.shown()) return;
  const std::string move = his->playing();
  const bool phone = move == "hk_phone";
  if (!phone && move != "hk_laptop" && move != "hk_flood") return;
  const double seen = smoothstep(0, 0.12, his->position()) * smoothstep(0, 0.15, his->length(move) - his->position());
  if (seen < 0.01) return;
  const vec3 held = phone ? his->at("hand_L") + on.ahead(who) * 0.06f : his->at("chest") - UP * 0.2f + on.ahead(who) * 0.42f;
  const mat4 at = placed(held, on.facing(who), seen);
  Vfx& fx = on.fx;
  if (phone) cube(fx, box_at(at, {0, 0.06f, 0}, {0.09f, 0.17f, 0.02f}), {0.2, 0.8, 0.9}, CYAN);
  else {
    cube(fx, box_at(at, vec3(0), {0.42f, 0.025f, 0.28f}), {0.12, 0.1, 0.2}, VIOLET);
    cube(fx, box_at(at, {0, 0.13f, 0.15f}, {0.42f, 0.27f, 0.02f}, 0, 0.25), {0.2, 0.8, 0.9}, CYAN);
  }
  fx.lights.lamp(vec3(at[3]) + UP * 0.15f, Vfx::linear(CYAN) * seen, 1.8);
}

/// Cubes that leave a foe one after another and go to him.
Task<> drain(Stage& on, Ref<DrawnBody> who, vec3 from) {
  constexpr double FLIES = 0.7;
  if (!who) co_return;
  Vfx& fx = on.fx;
  struct Byte { float waits, high, size; };
  std::array<Byte, 14> all;
  for (Byte& b : all) {
    const double waits = fx.random.real(0, 0.4), high = fx.random.real(-0.3, 0.3);
    b = {float(waits), float(high), float(fx.random.real(0.07, 0.13))};
  }
  tear(fx, from, VIOLET, 0.5);
  fx.beam(from, who->at + UP + on.ahead(*who) * 0.4f, CYAN, 0.06, 0.6);
  for (double t = 0; who && t < FLIES + 0.4;) {
    const vec3 to = who->at + UP + on.ahead(*who) * 0.4f;
    for (size_t i = 0; i < all.size(); ++i) {
      const double x = (t - all[i].waits) / FLIES;
      if (x <= 0 || x >= 1) continue;
      const vec3 at = glm::mix(from, to, float(x)) + UP * (0.6 * std::sin(PI * x) + all[i].high * (1 - x));
      cube(fx, at, all[i].size, glm::angleAxis(float(5 * t + double(i)), UP), i % 3 ? CYAN : VIOLET, i % 3 ? VIOLET : CYAN);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}
Task<> intercept(Vfx& fx, std::vector<vec3> at, double seconds) {
  for (double t = 0; t < seconds; t += 0.3) {
    for (const vec3 p : at) tear(fx, p + UP, VIOLET, 0.35, 0.9);
    co_await after(0.3);
  }
}
}  // namespace

void draw_hacker(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  on.screen.steps[Screen::AFTER_BODIES].add(Screen::EFFECTS, [&on](double) { on.screen.bodies.each([&](DrawnBody& who) { hold_screen(on, who); }); });

  const auto viruses = std::make_shared<Lasting<Virus>>();
  hear.on<VirusShown>([&, viruses](const VirusShown& v) {
    if (v.layers <= 0) return viruses->end(v.monster);
    const Mob* m = living(on, v.monster);
    if (!m) return;
    auto virus = viruses->find(v.monster);
    if (!virus) {
      virus = viruses->begin(v.monster, {});
      fx.run(infect(on, v.monster, virus));
      tear(fx, m->over(1), VIOLET, 0.3);
    }
    if (v.layers > virus->layers) fx.flash(m->over(1), 0.6, VIOLET, 0.18, 1);
    virus->layers = v.layers;
  });
  hear.on<VirusSpread>([&](const VirusSpread& s) { for (const vec3 to : s.to) tendril(fx, s.from + UP, to + UP, VIOLET, 0.55); });

  const auto exploits = std::make_shared<Lasting<>>();
  hear.on<Exploited>([&, exploits](const Exploited& e) {
    if (e.seconds <= 0) return exploits->end(e.monster);
    const Mob* m = living(on, e.monster);
    if (!m) return;
    if (const auto mark = exploits->find(e.monster)) {
      mark->until = fx.clock + e.seconds;
      return;
    }
    fx.run(expose(on, e.monster, exploits->begin(e.monster, {fx.clock + e.seconds})));
    tear(fx, m->over(1.2), RED, 0.4);
    fx.flash(m->over(1.2), 0.9, RED, 0.2, 2);
  });
  hear.on<BackdoorShut>([&, exploits](const BackdoorShut& b) {
    exploits->end(b.monster);
    burst(fx, b.at + UP * 1.1f, 14, RED, 0.13);
    tear(fx, b.at + UP * 1.1f, RED, 0.5);
    fx.ring(b.at, 8, RED, 0.45);
    fx.flash(b.at + UP * 1.2f, 2.2, RED, 0.3, 3);
  });

  const auto nodes = std::make_shared<Lasting<Node>>();
  hear.on<NodeSet>([&, nodes](const NodeSet& n) { fx.run(run_node(on, nodes->begin(n.who, {fx.clock + n.seconds + 0.5, n.at}), int(n.step))); });
  hear.on<NodeArcs>([&](const NodeArcs& a) {
    vec3 from = a.at + UP;
    for (const vec3 at : a.struck) {
      fx.lightning(from, at + UP, VIOLET.toward(CYAN, fx.random.real(0, 0.4)), 0.28);
      from = at + UP;
    }
  });
  hear.on<NodeBurst>([&, nodes](const NodeBurst& b) {
    nodes->end(b.who);
    burst_node(on, b);
  });

  const auto swarms = std::make_shared<Lasting<Drones>>();
  hear.on<DronesCalled>([&, swarms, nodes](const DronesCalled& d) {
    if (DrawnBody* who = on.body(d.who)) fx.run(swarm(on, who, d.who, swarms->begin(d.who, {fx.clock + d.seconds + 0.3, {}}), nodes));
  });
  hear.on<DroneShoots>([&, swarms](const DroneShoots& d) {
    const auto drones = swarms->find(d.who);
    if (drones && d.drone >= 0 && d.drone < 3) laser(fx, drones->at[size_t(d.drone)], d.at + UP, CYAN, 0.07, 0.18);
  });
  hear.on<DronesGo>([swarms](const DronesGo& d) { swarms->end(d.who); });

  hear.on<Flooded>([&](const Flooded& f) { fx.run(flood(on, f)); });
  hear.on<ChainLeaps>([&](const ChainLeaps& c) { leap(on, c); });
  hear.on<LagLaid>([&](const LagLaid& l) {
    fx.sigil(l.at, l.radius, CYAN, l.seconds, std::max(1, int(l.step)));
    grid(fx, l.at, l.radius, CYAN, l.seconds);
  });
  hear.on<LagSnaps>([&](const LagSnaps& l) {
    for (const SnappedBack& s : l.moves) {
      tear(fx, s.from + UP, CYAN, 0.25);
      fx.beam(s.from + UP, s.to + UP, CYAN.toward(VIOLET, 0.4), 0.06, 0.25);
      tear(fx, s.to + UP, VIOLET, 0.3);
    }
  });

  const auto turned = std::make_shared<Lasting<>>();
  hear.on<MonsterTurned>([&, turned](const MonsterTurned& t) {
    DrawnBody* who = on.body(t.who);
    if (!who) return;
    if (on.mobs.find(t.monster)) fx.run(turn_coat(on, who, t.monster, turned->begin(t.monster, {fx.clock + t.seconds}), t.seconds));
  });
  hear.on<Freed>([turned](const Freed& f) { turned->end(f.monster); });
  hear.on<LifeDrained>([&](const LifeDrained& l) {
    DrawnBody* who = on.body(l.who);
    if (!who) return;
    for (const vec3 at : l.from) fx.run(drain(on, who, at + UP));
  });
  hear.on<Intercepted>([&](const Intercepted& i) {
    fx.sigil(i.at, 4.5 + 0.3 * double(i.step), VIOLET * 0.8, 0.8, std::max(1, int(i.step)));
    grid(fx, i.at, 4.5 + 0.3 * double(i.step), VIOLET, std::max(0.6, i.seconds));
    for (const vec3 at : i.struck) fx.beam(at + UP * 4.f, at + UP * 0.1f, CYAN, 0.25, 0.3);
    fx.run(intercept(fx, i.struck, i.seconds));
  });
}
