// What the runes and chips of weapons do. A rune gives the matter, a chip the way: pixels fall, a glitch repeats, a laser carries it
// along, a virus hands it on. So each hybrid has a look of its own.
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/matter.h"
#include "game/fight/effects/screen/voxels.h"
#include "game/fight/hybrids/effects.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/hub/screen/screen.h"
#include "game/things/runes/runes.h"

namespace {
using matter::Element;
using voxels::CYAN, voxels::LIME, voxels::MAGENTA, voxels::VIOLET;
const vec3 UP(0, 1, 0);
Color color_of(std::string_view key) {
  const runes::Engraving* e = runes::find(key);
  return e ? e->color : CYAN;
}
vec3 scattered(Vfx& fx, double wide) {
  const double x = fx.random.real(-wide, wide), z = fx.random.real(-wide, wide);
  return vec3(float(x), 0, float(z));
}

// ---- blood that goes to who drew it
Task<> drink(Stage& on, Ref<DrawnBody> who, vec3 from) {
  constexpr double FLIGHT = 0.42;
  Vfx& fx = on.fx;
  struct Drop { vec3 from, lift; };
  std::array<Drop, 6> all;
  for (Drop& d : all) {
    const double high = fx.random.real(-0.2, 0.3), lift = fx.random.real(0.5, 1.1);
    d = {from + scattered(fx, 0.25) + UP * high, scattered(fx, 0.6) + UP * lift};
  }
  bool arrived = false;
  for (double t = 0; who && t < FLIGHT + 0.2;) {
    const vec3 to = who->at + UP * 1.15f;
    for (size_t i = 0; i < all.size(); ++i) {
      const double head = (t - 0.04 * double(i)) / FLIGHT;
      const vec3 over = (all[i].from + to) * 0.5f + all[i].lift;
      std::array<vec3, 7> thread;  // that it draws behind it
      for (size_t k = 0; k < thread.size(); ++k) {
        const auto x = float(clamp(head - 0.05 * double(k), 0, 1));
        thread[k] = glm::mix(glm::mix(all[i].from, over, x), glm::mix(over, to, x), x);
      }
      if (head <= 0 || head >= 1.3) continue;
      fx.lights.ribbon(thread, 0.11, Vfx::linear(matter::color(matter::BLOOD)));
      if (head < 1) matter::piece(fx, matter::BLOOD, thread[0], 0.42, double(i));
    }
    if (t >= FLIGHT && !std::exchange(arrived, true)) fx.flash(to, 0.6, {0.95, 0.1, 0.13}, 0.16, 0.8);
    const double dt = co_await next_step();
    t += dt;
  }
}

// ---- pixels that fall
struct Cube {
  vec3 from, to;
  float at, falls, size;  // seconds
  bool landed = false;
};
constexpr size_t MOST_CUBES = 28;
using Cubes = std::array<Cube, MOST_CUBES>;

Task<> pour(Stage& on, Element e, Cubes all, size_t count, double bursts) {
  Vfx& fx = on.fx;
  const Color c = matter::color(e);
  double lasts = 0;
  for (size_t i = 0; i < count; ++i) lasts = std::max(lasts, double(all[i].at + all[i].falls));
  for (double t = 0; t < lasts + 0.05;) {
    for (size_t i = 0; i < count; ++i) {
      Cube& k = all[i];
      const double x = (t - k.at) / k.falls;
      if (x <= 0 || k.landed) continue;
      if (x < 1) {
        const quat turn = glm::angleAxis(float(7 * x + double(i)), normal(vec3(std::sin(2.0 * double(i)), 0.7f, std::cos(3.0 * double(i)))));
        const vec3 at = glm::mix(k.from, k.to, float(x * x));
        voxels::cube(fx, at, k.size, turn, c, i % 2 ? MAGENTA : CYAN);
        for (const double behind : {0.03, 0.07, 0.12}) {  // what it is made of streams behind it
          const double was = std::max(0.0, x - behind);
          matter::piece(fx, e, glm::mix(k.from, k.to, float(was * was)) + UP * (0.5 * k.size), k.size * (1.15 - 4 * behind), double(i) + 20 * behind, 0.9);
        }
        continue;
      }
      k.landed = true;
      fx.flash(k.to, 0.9 + 0.9 * k.size, c, 0.16, 2);
      voxels::burst(fx, k.to, bursts > 0 ? 7 : 4, c, 0.3 * k.size, MAGENTA);
      if (bursts <= 0) continue;
      fx.ring(k.to, 1.5, c * 0.7, 0.35);
      matter::burst(fx, e, k.to, bursts);
      if (e == matter::ICE) matter::spike(fx, k.to, 0.6);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}

void rain(Stage& on, const PixelRain& r) {
  Vfx& fx = on.fx;
  const Element e = matter::element(r.element);
  const size_t count = std::min({r.spots.size(), r.times.size(), MOST_CUBES});
  Cubes all;
  double radius = 1.8, last = 0;
  for (size_t i = 0; i < count; ++i) {
    const double size = 0.42 + 0.04 * double(r.step), falls = 0.32;
    radius = std::max(radius, level_distance(r.spots[i], r.at));
    last = std::max(last, r.times[i]);
    const vec3 to = r.spots[i] + UP * (0.5 * size);
    all[i] = {to + scattered(fx, 1.5) + UP * 9.f, to, float(std::max(0.01, r.times[i] - falls)), float(falls), float(size)};
  }
  voxels::grid(fx, r.at, radius + 0.8, matter::color(e), last + 0.5, 1);
  fx.run(pour(on, e, all, count, 0.4));
}

void meteor(Stage& on, const RuneMeteor& m) {
  Vfx& fx = on.fx;
  const Element e = matter::element(m.element);
  const int step = int(m.step);
  if (m.chip != "px") return draw_missile(on, "r_" + m.element, m.at + vec3(-6, 22, -4), m.at + vec3(0, 0.5f, 0), m.seconds, step);
  Cubes all;
  const size_t count = std::min(size_t(16 + 4 * step), MOST_CUBES);
  for (size_t i = 0; i < count; ++i) {  // a column that pours until the spell lands
    const double begins = 0.55 * m.seconds * double(i) / double(count);
    const double early = fx.random.real(0, 0.12);
    const double far = 0.4 + 2.4 * fx.random.real();
    const double size = fx.random.real(0.22, 0.48) * (1 + 0.12 * step);
    const double high = fx.random.real(15, 19);
    const vec3 to = fx.ground(m.at + scattered(fx, 1) * far) + UP * (0.5 * size);
    all[i] = {to + scattered(fx, 1.8) + UP * high, to, float(begins), float(std::max(0.15, m.seconds - begins - early)), float(size)};
  }
  voxels::grid(fx, m.at, 3.6 + 0.3 * step, matter::color(e), m.seconds + 0.6, 1);
  fx.run(pour(on, e, all, count, 0));
}

// ---- a glitch says it twice
void echo(Stage& on, const GlitchEcho& g) {
  Vfx& fx = on.fx;
  const Element e = matter::element(g.element);
  const Color c = matter::color(e);
  const vec3 at = fx.ground(g.at), side = on.screen.view.camera.right();
  const double r = std::max(g.radius, 1.6);
  fx.flash(at + UP * 0.8f, 1.2 * r, c, 0.25, 2.5);
  fx.ring(at + side * 0.3f, 2.2 * r, {1, 0.1, 0.3}, 0.45);
  fx.ring(at, 2.2 * r, c, 0.45);
  fx.ring(at - side * 0.3f, 2.2 * r, {0.1, 0.9, 1}, 0.45);
  voxels::grid(fx, at, r, c, 0.5, 2);
  for (const vec3 chest : g.struck) {
    voxels::tear(fx, chest, c, 0.35);
    matter::burst(fx, e, chest, 0.5);
  }
}

// ---- a laser carries it along
Task<> lance(Stage& on, Element e, vec3 from, vec3 to, double width, double life) {
  Vfx& fx = on.fx;
  const double far = distance(from, to);
  const vec3 way = normal(to - from), side = normal(glm::cross(way, UP) + vec3(1e-4f, 0, 0)), up = glm::cross(side, way);
  const int count = std::clamp(int(far / (fx.light ? 1.1 : 0.6)), 1, 30);
  std::array<vec3, 33> line;
  for (double t = 0; t < life;) {
    const double x = t / life, seen = 1 - smoothstep(0.3, 1, x), reach = far * std::min(1.0, 6 * x + 0.15);
    for (const double half : {0.0, PI}) {  // its chip: two threads of lime round it
      for (size_t i = 0; i < line.size(); ++i) {
        const double u = double(i) / double(line.size() - 1), turn = 1.3 * far * u - 16 * t + half;
        line[i] = from + way * (reach * u) + (side * std::cos(turn) + up * std::sin(turn)) * (0.75 * width);
      }
      fx.lights.ribbon(line, 0.05, Vfx::linear(LIME) * (1.6 * std::max(0.0, 1 - 2 * x)));
    }
    for (int i = 0; i < count; ++i) {
      const double u = (i + 0.5) / count, a = 2.4 * i, off = width * (0.5 + 1.6 * x);
      if (u * far > reach) continue;
      const double falls = e == matter::BLOOD ? 4.5 * t * t : e == matter::FIRE ? -0.9 * t : 0;
      const vec3 at = from + way * (u * far) + (side * std::cos(a) + up * std::sin(a)) * off - UP * falls;
      matter::piece(fx, e, at, (e == matter::FIRE ? 0.75 : 0.5) * (0.8 + width), a, seen);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}
void beams(Stage& on, const LaserBeams& b) {
  Vfx& fx = on.fx;
  const Element e = matter::element(b.element);
  const Color c = matter::color(e);
  const double width = 0.3 + 0.05 * double(b.step);
  for (const vec3 to : b.to) {
    voxels::laser(fx, b.from, to, c, 0.5 * width, 0.34);
    fx.run(lance(on, e, b.from, to, width, 0.5));
  }
  fx.flash(b.from, 1.4, c, 0.2, 3);
}

// ---- a virus hands it on
Task<> sicken(Stage& on, i64 monster, Element e, vec3 at, double seconds) {
  Vfx& fx = on.fx;
  std::array<vec3, 25> strand;
  const Color violet = Vfx::linear(VIOLET) * 1.5;
  for (double t = 0; t < seconds + 0.3;) {
    double size = 1;
    if (monster >= 0) {
      const Mob* m = on.mobs.find(monster);
      if (m && m->shown()) at = m->at, size = std::max(1.0, 0.8 * m->size);
      if (!m || !m->shown() || !m->is_alive()) seconds = std::min(seconds, t);  // it ends with who bears it
    }
    const double seen = smoothstep(0, 0.2, t) * (1 - smoothstep(seconds, seconds + 0.3, t)), wide = 0.7 * size;
    fx.lights.sign(Sign::CIRCLE, fx.lights.lay(at, size), violet.faded(0.55 * seen), 0.9, 0.7 * fx.clock, 2);
    for (size_t i = 0; i < strand.size(); ++i) {  // it winds up round him
      const double u = double(i) / double(strand.size() - 1), a = 5.5 * u - 2.6 * fx.clock;
      strand[i] = at + vec3(std::cos(a) * wide, (0.15 + 1.7 * u) * size, std::sin(a) * wide);
    }
    fx.lights.ribbon(strand, 0.11, violet * seen);
    for (size_t i = 0; i < 6; ++i) {  // and what it spreads climbs along it
      const double u = modulo(0.45 * fx.clock + double(i) / 6, 1.0), a = 5.5 * u - 2.6 * fx.clock;
      const vec3 on_strand = at + vec3(std::cos(a) * wide, (0.15 + 1.7 * u) * size, std::sin(a) * wide);
      matter::piece(fx, e, on_strand, 0.5 * size, double(i), seen * smoothstep(0, 0.15, u) * (1 - smoothstep(0.8, 1, u)));
    }
    const double dt = co_await next_step();
    t += dt;
  }
}

// ---- the skill itself
Task<> strike_ahead(Stage& on, vec3 g, double facing, int count) {
  Vfx& fx = on.fx;
  const Color c = matter::color(matter::STORM);
  for (int i = 0; i < count; ++i) {
    const double way = facing + fx.random.real(-1.1, 1.1), far = fx.random.real(0.8, 2.8);
    const vec3 at = fx.ground(g + facing_of(way) * far);
    fx.lightning(at + scattered(fx, 1) + UP * 7.f, at, c, 0.25);
    for (int k = 0; k < 3; ++k) fx.lightning(at, fx.ground(at + facing_of(way + TAU * k / 3) * 1.1f) + UP * 0.08f, c, 0.22);
    fx.flash(at + UP * 0.3f, 1.2, c, 0.14, 2.5);
    co_await after(0.05);
  }
}

void smash(Stage& on, Element e, vec3 at, double facing, int s) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(at);
  fx.ring(g, 3.2 + 0.3 * s, matter::color(e) * 0.8, 0.5);
  if (e == matter::MOON || e == matter::SUN) matter::celestial(fx, e, at + facing_of(facing) * 1.5f, 1.3);
  if (e == matter::FIRE) {
    matter::blaze(fx, g, 24 + 2 * s, 0.7, 0.6, 1.8);
    matter::burst(fx, e, g + UP * 0.5f, 0.9 + 0.1 * s);
  }
  if (e == matter::ICE) {
    for (int j = 0; j < 7 + s; ++j) {
      const double way = facing + mix(-1, 1, double(j) / (6 + s)), far = fx.random.real(1, 2.6);
      matter::spike(fx, g + facing_of(way) * far, fx.random.real(0.7, 1.3) * (1 + 0.1 * s), 0.03 * far);
    }
    fx.let_out({.material = fx.flame, .count = 14, .life = 0.9, .vary = 0.3,
                .from = draw::Spray::RING, .extent = {0.8f, 2.4f, 0.2f}, .spread = 180,
                .speed = {0.8, 1.8}, .slowing = 2, .size = {0.6, 1.1}, .sizes = {0.5, 1.5},
                .color = {0.30, 0.72, 1.15, 0.18}, .colors = {{}, {1, 1, 1, 0}}, .angle = {0, 360}}, g + UP * 0.3f);
  }
  if (e == matter::STORM) fx.run(strike_ahead(on, g, facing, 4 + s));
  if (e == matter::BLOOD) {
    matter::gush(fx, g, 9 + s, 2.8 + 0.2 * s);
    matter::drops(fx, g + UP * 0.4f, 30 + 3 * s, 6.5, 1.2);
    fx.crescent(g + UP * 0.5f, facing, 3.5, matter::color(e), 2.2);
  }
}

void cleave(Stage& on, Element e, vec3 at, double facing, int s, bool second) {
  Vfx& fx = on.fx;
  const vec3 f = facing_of(facing), mid = at + f * 2.f + UP;
  fx.crescent(at + UP, facing, 6 + s, matter::color(e), 2 + 0.2 * s, second);
  if (e == matter::MOON || e == matter::SUN) matter::celestial(fx, e, mid, 0.9);
  for (int i = -2; i <= 2; ++i) {
    const vec3 way = facing_of(facing + 0.38 * i);
    if (e == matter::FIRE) matter::blaze(fx, at + way * 2.2f + UP * (0.7 + (second ? -0.12 : 0.12) * i), 4, 0.45, 0.3);
    if (e == matter::ICE) matter::shards(fx, at + way * 1.8f + UP, 4, 0.3, 11, way * 2.f);
  }
  if (e == matter::STORM) for (const double turn : {-0.35, 0.0, 0.35}) fx.lightning(at + UP, at + facing_of(facing + turn) * 5.f + UP, matter::color(e), 0.22);
  if (e == matter::BLOOD) {
    matter::gush(fx, at + f * 0.8f + UP * 0.6f, 7, 1.3, f * 2.6f);
    for (int i = -2; i <= 2; ++i) matter::drops(fx, at + facing_of(facing + 0.38 * i) * 2.2f + UP, 5, 3);
  }
}

/// What a charge leaves behind it.
void trail(Stage& on, Element e, vec3 at, double facing, double back) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(at), from = g - facing_of(facing) * back;
  const int places = back > 1 ? 6 : 2;
  for (int j = 0; j < places; ++j) {
    const vec3 p = fx.ground(glm::mix(from, g, float(j) / float(places - 1)));
    if (e == matter::FIRE) matter::blaze(fx, p, 5, 0.5 + 0.05 * j, 0.35);
    if (e == matter::ICE) matter::spike(fx, p + scattered(fx, 0.3), fx.random.real(0.4, 0.7), 0.03 * j);
    if (e == matter::BLOOD) matter::drops(fx, p + UP * 0.6f, 4, 2.2);
  }
  if (e == matter::STORM) for (const double high : {0.5, 0.9, 1.3}) fx.lightning(from + UP * high, g + UP * high, matter::color(e), 0.32);
  matter::burst(fx, e, g + UP * 0.6f, 1);
  fx.ring(g, 2.4, matter::color(e) * 0.8, 0.4);
}

void skin(Stage& on, const RuneSkin& r) {
  const Element e = matter::element(r.element);
  const int s = int(r.step);
  if (r.form == "smash") smash(on, e, r.at, r.facing, s);
  if (r.form == "cleave") cleave(on, e, r.at, r.facing, s, r.cut % 2 == 0);
  if (r.form == "dash" || r.form == "slide") trail(on, e, r.at, r.facing, r.form == "dash" ? 4 : 0.5);
  if (r.form != "trap") return;
  on.fx.sigil(r.at, 1.3, matter::color(e), 2, 2);
  matter::burst(on.fx, e, on.fx.ground(r.at) + UP * 0.3f, 0.6);
}

/// What a missile sheds, and its mark where it lands.
Task<> shed(Stage& on, Element e, vec3 from, vec3 to, double seconds) {
  Vfx& fx = on.fx;
  const vec3 back = normal(from - to);
  double next = 0;
  for (double t = 0; t < seconds;) {
    if (t >= next) {
      next = t + 0.05;
      const vec3 at = glm::mix(from, to, float(t / seconds));
      const double arc = fx.random.real(), aside = fx.random.real(-0.6, 0.6);
      if (e == matter::FIRE) matter::blaze(fx, at - UP * 0.3f, 2, 0.3, 0.05);
      if (e == matter::ICE) matter::shards(fx, at, 3, 0.26, 3, back);
      if (e == matter::STORM && arc < 0.5) fx.lightning(at, at + scattered(fx, 0.6) + UP * aside, matter::color(e), 0.09);
      if (e == matter::BLOOD) matter::drops(fx, at, 1, 0.6, 0);
    }
    const double dt = co_await next_step();
    t += dt;
  }
  matter::burst(fx, e, to, 0.6);
}
}  // namespace

void draw_rune_missile(Stage& on, std::string_view what, vec3 from, vec3 to, double seconds) {
  if (!what.starts_with("r_") && !what.starts_with("arrow_")) return;
  if (const Element e = matter::element(what.substr(what.size() - 2))) on.fx.run(shed(on, e, from, to, seconds));
}

void draw_runes(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  hear.on<RuneSeed>([&](const RuneSeed& r) {
    const Color c = color_of(r.element);
    fx.streaks(r.at, c, 7, 1.5, true);
    fx.sigil(r.at, 0.4, c, 0.55, 0);
  });

  // ---- plain blows
  hear.on<RuneStrikes>([&](const RuneStrikes& r) {
    const Element e = matter::element(r.element);
    if (e != matter::STORM && e != matter::BLOOD) matter::burst(fx, e, r.at, e == matter::MOON || e == matter::SUN ? 0.8 : 0.7);
  });
  hear.on<StormLeaps>([&](const StormLeaps& s) {
    const Color c = matter::color(matter::STORM);
    fx.lightning(s.from, s.to, c, 0.24);
    fx.lightning(s.from, s.to, {1, 1, 1}, 0.12);
    fx.flash(s.to, 0.8, c, 0.14, 2);
    fx.streaks(s.to, c, 8, 4);
  });
  hear.on<BloodDrunk>([&](const BloodDrunk& b) { if (DrawnBody* who = on.body(b.who)) fx.run(drink(on, who, b.at)); });
  hear.on<PixelsPop>([&](const PixelsPop& p) { voxels::burst(fx, p.at, 10, color_of(p.element), 0.12, MAGENTA); });
  hear.on<BlowEchoes>([&](const BlowEchoes& b) { voxels::tear(fx, b.at, color_of(b.element), 0.32); });
  hear.on<LaserPierces>([&](const LaserPierces& l) { voxels::laser(fx, l.from, l.to, LIME, 0.1, 0.24); });
  hear.on<VirusLeaps>([&](const VirusLeaps& v) {
    if (distance(v.from, v.to) > 0.1) voxels::tendril(fx, v.from, v.to, VIOLET, 0.45);
    fx.flash(v.from, 0.6, VIOLET, 0.16, 1.2);
  });

  // ---- transformed skills
  hear.on<PixelRain>([&](const PixelRain& r) { rain(on, r); });
  hear.on<RuneMeteor>([&](const RuneMeteor& m) { meteor(on, m); });
  hear.on<GlitchMark>([&](const GlitchMark& g) {
    const Color c = color_of(g.element);
    voxels::grid(fx, g.at, std::max(g.radius, 2.0), c, 0.7, 2);
    voxels::tear(fx, g.at + UP * 0.8f, c, 0.4);
  });
  hear.on<GlitchEcho>([&](const GlitchEcho& g) { echo(on, g); });
  hear.on<LaserBeams>([&](const LaserBeams& b) { beams(on, b); });
  hear.on<PlagueMark>([&](const PlagueMark& p) {
    const Mob* m = on.mobs.nearest(p.at, 1.2);
    fx.run(sicken(on, m ? m->number : -1, matter::element(p.element), p.at, p.seconds));
  });
  hear.on<PlagueLeaps>([&](const PlagueLeaps& p) {
    voxels::tendril(fx, p.from, p.to, VIOLET, 0.55);
    matter::burst(fx, matter::element(p.element), p.to, 0.6);
  });
  hear.on<RuneSkin>([&](const RuneSkin& r) { skin(on, r); });
}
