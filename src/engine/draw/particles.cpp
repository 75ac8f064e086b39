/*
 * Moves sprays of particles on the processor and hands them over for drawing as one lent run of
 * copies. Each frame's step() ages and moves the grains, drops the dead, lets new ones be born and
 * ends in show(), which writes a Copy for each grain into the shared table. A spray that follows
 * its place keeps its grains in that place's own space, so birth(), step() and show() must agree
 * on `follows`. Scene::let_out() prefers a spare emitter, restarted by begin(), to a new one.
 */
#include "engine/draw/particles.h"
#include <algorithm>

namespace draw {

static double draw_from(Random& r, const Range& range) { return r.real(range.low, range.high); }

/// A direction within an angle of another.
static vec3 near_way(Random& r, vec3 way, double degrees) {
  // Drawing the cosine evenly, not the angle, spreads directions evenly over the cap instead of
  // crowding them at its middle. 60 degrees draws from 0.5 to 1, 180 from -1 to 1, the whole
  // sphere.
  const double least = std::cos(std::min(degrees, 180.0) * PI / 180), up = r.real(least, 1);
  const double side = std::sqrt(std::max(0.0, 1 - up * up)), turn = r.real(0, TAU);
  const vec3 y = normal(way) == vec3(0) ? vec3(0, 1, 0) : normal(way);
  const vec3 other = std::abs(y.y) < 0.9f ? vec3(0, 1, 0) : vec3(1, 0, 0);  // any that isn't along it
  const vec3 x = normal(glm::cross(other, y)), z = glm::cross(x, y);
  return y * up + x * (side * std::cos(turn)) + z * (side * std::sin(turn));
}

Emitter::Emitter(Scene& scene, const Spray& s, Thing place) : scene(scene), random(fresh_seed()) {
  // Must exist before begin(), which may already run step() and show(). begin() changes neither
  // shape nor material, so a reused emitter keeps those it was made with.
  drawn = scene.make(-1, s.shape ? s.shape : scene.art.quad(), s.material, "particles");
  drawn.shadow(Shadow::NONE);
  begin(s, place);
}

void Emitter::begin(const Spray& s, Thing at) {
  place = at, spray = s;
  born = due = time = 0;
  stopped = ended = false;
  grains.clear();
  size_t room = 64;  // few sizes, so that it serves many
  while (room < size_t(std::max(0, spray.count))) room *= 2;
  grains.reserve(room);
  // Runs two lifetimes ahead, 60 steps of a thirtieth each, so that a settled spray is in full
  // flow when first seen.
  for (int i = 0; spray.settled && i < 60; ++i) step(spray.life / 30);
}
Emitter::~Emitter() { drawn.remove(); }

void Emitter::birth(Grain& g, double before) {
  vec3 from = spray.aside;
  switch (spray.from) {
    case Spray::POINT: break;
    // The cube root spreads grains evenly through the volume: a draw of 0.5 lands at 0.79 of the
    // radius, inside which lies half the ball.
    case Spray::BALL: from += near_way(random, {0, 1, 0}, 180) * (spray.extent.x * std::cbrt(random.real())); break;
    case Spray::BOX: for (int i = 0; i < 3; ++i) from[i] += float(random.real(-1, 1)) * spray.extent[i]; break;
    case Spray::RING: {
      const double turn = random.real(0, TAU), far = random.real(spray.extent.x, spray.extent.y);
      from += vec3(far * std::sin(turn), random.real(0, spray.extent.z), far * std::cos(turn));
    }
  }
  vec3 way = near_way(random, spray.way, spray.spread);
  if (spray.flat > 0) way = normal(vec3(way.x, way.y * float(1 - spray.flat), way.z));
  // A following spray gets the identity here because show() applies the place later; using it in
  // both would move the grains twice.
  const mat4 at = spray.follows ? mat4(1) : place.whole();
  g.speed = mat3(at) * way * draw_from(random, spray.speed);
  // The grain was born `before` seconds ago within this frame and has flown since. Without this,
  // those of one frame would sit together in clumps.
  g.at = vec3(at * vec4(from, 1)) + g.speed * before;
  g.age = float(before);
  g.life = float(spray.life * (1 - spray.vary * random.real()));
  g.size = float(draw_from(random, spray.size));
  g.angle = float(draw_from(random, spray.angle) * PI / 180);
  g.spin = float(draw_from(random, spray.spin) * PI / 180);
  g.slowing = float(draw_from(random, spray.slowing));
  g.seed = float(random.real(0, 100));
  g.tint = spray.color;
  if (spray.hue > 0)
    g.tint = {g.tint.r * (1 + spray.hue * random.real(-1, 1)),
              g.tint.g * (1 + spray.hue * random.real(-1, 1)),
              g.tint.b * (1 + spray.hue * random.real(-1, 1)),
              g.tint.a};
}

void Emitter::step(double dt) {
  if (!place) return;
  const vec3 home = place.at();
  // Time stands still as well, so the spray goes on where it stopped. A burst runs on even far
  // away, unless the scene is calm afar, and so comes to its end.
  const bool far = (spray.stream || scene.calm_afar) && glm::distance(home, scene.watched) > 100;  // nobody sees it: it holds still
  if (far || !place.shown()) return drawn.show(false);
  drawn.show(true);
  time += dt;
  const vec3 centre = spray.follows ? vec3(0) : home;
  for (Grain& g : grains) {
    g.age += float(dt);
    const float speed = glm::length(g.speed);
    // Takes off a fixed amount per second and stops at zero, so a grain never flies backwards:
    // speed 3 with slowing 10 over 0.5 seconds gives 0.
    if (g.slowing > 0 && speed > 0) g.speed *= std::max(0.f, speed - g.slowing * float(dt)) / speed;
    g.speed += spray.pull * dt;
    g.at += g.speed * dt;
    g.angle += g.spin * float(dt);
    if (spray.swirl > 0)
      g.at += vec3(std::sin(g.at.y * 5 + g.seed), 0.3 * std::sin(g.seed + time * 2), std::sin(g.at.y * 4 + g.seed * 3)) * (spray.swirl * dt);
    // Counted in turns per second about the upright axis: 0.25 makes a quarter turn each second.
    // Only the position turns, not the speed.
    if (spray.orbit != 0) {
      const double a = spray.orbit * TAU * dt, c = std::cos(a), s = std::sin(a);
      const vec3 d = g.at - centre;
      g.at = centre + vec3(d.x * c + d.z * s, d.y, d.z * c - d.x * s);
    }
  }
  std::erase_if(grains, [](const Grain& g) { return g.age >= g.life; });
  // A stream divides by the mean life to keep about `count` alive: 100 grains, life 2, vary 0.5
  // give 100 / 1.5, some 67 a second. A burst spreads its count over its share of the life.
  const double rate = spray.count / (spray.stream ? spray.life * (1 - spray.vary / 2) : std::max(1e-4, spray.over * spray.life));
  due += rate * dt;
  // A burst without duration gets everything at once, and no burst gives more than `count` in all.
  if (!spray.stream && (spray.over <= 0 || born + due > spray.count)) due = spray.count - born;
  const double before = std::min(dt, spray.life * (1 - spray.vary));  // nobody is older at birth than he may get, however long the frame was
  for (int room = spray.count - int(grains.size()); due >= 1 && room > 0 && !stopped; --due, --room) {
    ++born;
    birth(grains.emplace_back(), spray.over > 0 || spray.stream ? random.real(0, before) : 0);
  }
  // Births that found no room aren't saved up, or they would all burst out later.
  due = std::min(due, 1.0);
  // A stream ends only once stopped, a burst also when its count is used up, and both wait for the
  // last grain to die.
  if (grains.empty() && (stopped || (!spray.stream && born >= spray.count))) {
    ended = true;
    place.remove();
    return;
  }
  show();
}

/// How far what stands there has opened, before whom the eye follows.
static float opened(const Scene& scene, const vec3& at) {
  float most = 0;
  for (const Scene::Whole& w : scene.wholes) {
    // Besides looking for the largest, this saves the costly inverse for those that couldn't
    // change the result.
    if (w.open <= most) continue;
    const vec3 p = glm::abs(vec3(glm::inverse(w.cube) * vec4(at, 1)));
    if (std::max({p.x, p.y, p.z}) < 1) most = w.open;
  }
  return most;
}

void Emitter::show() {
  Table& table = scene.art.table;
  // Each Copy takes five entries of the table. A `first` of 0 means nothing was lent, and nothing
  // is drawn.
  const int first = grains.empty() ? 0 : table.lend(int(grains.size()) * 5);
  if (!first) return drawn.lent(0, 0, vec3(0), 0);
  const u32 traits = scene.art.looks.traits(scene.art.looks.wear(spray.material));
  const mat4 at = spray.follows ? place.whole() : mat4(1);
  const float left = spray.settled ? 1 - opened(scene, place.at()) : 1;  // a house's smoke goes with it
  Copy* to = reinterpret_cast<Copy*>(table.lent(first));
  Box b;
  float largest = 0;
  for (const Grain& g : grains) {
    const double t = g.age / g.life;
    const float size = g.size * float(spray.sizes.at(t));
    const vec3 middle = spray.follows ? vec3(at * vec4(g.at, 1)) : g.at;
    Copy& c = *to++;
    if (traits & ALONG) {  // the second axis lies along its flight
      // For a following spray the speed is in the place's own space and has to be turned into the
      // world first.
      const vec3 flight = mat3(at) * g.speed, long_way = normal(flight) * (size * float(1 + spray.stretch));
      c.x = {size, long_way.x, 0, middle.x}, c.y = {0, long_way.y, 0, middle.y}, c.z = {0, long_way.z, size, middle.z};
    } else if (traits & SPECK) {  // turned in the picture
      const float s = size * std::sin(g.angle), k = size * std::cos(g.angle);
      c.x = {k, -s, 0, middle.x}, c.y = {s, k, 0, middle.y}, c.z = {0, 0, size, middle.z};
    } else {
      // The axis comes from the seed, so each grain tumbles about the same one in every frame.
      c = Copy(middle, size, glm::angleAxis(g.angle, normal(vec3(std::sin(g.seed), std::cos(g.seed * 2), std::sin(g.seed * 3)) + vec3(0, 0.01f, 0))));
    }
    c.color = vec4(g.tint) * vec4(spray.colors.at(t));
    c.color.a *= left;
    c.own = spray.own;
    b.add(middle);
    largest = std::max(largest, size * float(1 + spray.stretch));
  }
  // The box holds only the middles, so the largest grain is added to its half diagonal: middles 6
  // by 8 apart and grains of 0.5 give 5 + 0.5 = 5.5.
  drawn.lent(first, grains.size(), b.middle(), glm::length(b.size()) / 2 + largest);
}

Thing Scene::let_out(const Spray& spray, vec3 at, Thing on, const char* maker) {
  Thing place = make(on ? i64(on.number) : -1, nullptr, {}, maker);
  place.place(at);
  const auto spare = std::find_if(spare_emitters.begin(), spare_emitters.end(), [&](const auto& e) { return e->suits(spray); });
  if (spare == spare_emitters.end()) {
    emitters.push_back(std::make_unique<Emitter>(*this, spray, place));
    return place;
  }
  (*spare)->begin(spray, place);
  // The move leaves an empty slot among the spares; swapping it with the last one and dropping
  // that closes the gap without shifting the rest.
  emitters.push_back(std::move(*spare));
  std::swap(*spare, spare_emitters.back());
  spare_emitters.pop_back();
  return place;
}
void Scene::stop(Thing spray) {
  for (auto& e : emitters) if (e->place == spray) e->stop();
}

}  // namespace draw
