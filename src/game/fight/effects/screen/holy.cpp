// The protector: glass that wards, light that gathers and is spent, the cross, the beam, the hammer, chains of gold.
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/passing.h"
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/lasting.h"
#include "game/fight/fighter.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/fight/skills/effects.h"
#include "game/land/scenery/screen/place.h"

namespace {
// Vfx effects take these colours as they are. What goes straight to fx.lights is passed through
// Vfx::linear first, so a new glow or ribbon needs that step too.
constexpr Color HOLY{0.75, 0.9, 1}, CORE{1, 0.98, 0.92}, GOLD{1, 0.82, 0.5};
constexpr int LIGHTS = draw::Material::LIGHTS;
const vec3 UP(0, 1, 0);

vec3 curve(vec3 from, vec3 over, vec3 to, double x) { return glm::mix(glm::mix(from, over, float(x)), glm::mix(over, to, float(x)), float(x)); }

// ---- the ward: a dome of stained glass
constexpr vec3 DOME{1.4f, 2.15f, 1.4f};
// Shared by the report handlers, which move until and write blows, and by stand_ward, which reads
// both on each frame.
struct Ward {
  double until = 0;
  // crack sets w to 1 and stand_ward takes off 0.12 a second, so a mark fades out after about 8.3
  // seconds unless a newer blow takes its slot.
  std::array<vec4, 6> blows{};  // from where, seen from its middle, and how fresh: 1 to 0
  // Counts on without end and is taken modulo six, so the seventh blow lands in slot 0 again.
  size_t next = 0;
};

struct Shard { vec3 at, speed, axis; Color color; };
// Takes the feet by value, so the shards go on falling when the body they came from is gone.
Task<> fall_apart(Vfx& fx, vec3 feet) {
  constexpr double LIFE = 1.2;
  constexpr Color GLASS[] = {{0.1, 0.3, 1}, {0.5, 0.78, 1}, {1, 0.62, 0.2}, {0.8, 0.1, 0.16}, {0.35, 0.55, 1}};
  Batch& shards = fx.lights.batch("shards of glass", [](draw::Art& art) {
    return art.shape(draw::prism(vec3(0.14f, 0.18f, 0.01f)), draw::Material("plain blended unlit shadowless", {}, LIGHTS - 1));
  });
  Passing<Shard> all(fx.light ? 28 : 60);
  for (Shard& s : all) {
    const double a = fx.random.real(0, TAU), up = fx.random.real(0.1, 1), speed = fx.random.real(1, 2.6), spin = fx.random.real(0, TAU);
    // The level part shrinks as the height grows, 0.8 at a height of 0.6, so the points follow a
    // round dome before DOME stretches it. Heights begin at 0.1, so no shard starts at the very
    // foot.
    const vec3 out = facing_of(a) * std::sqrt(1 - up * up) + UP * up;
    s = {feet + out * DOME, vec3(out.x, 0.4f, out.z) * speed, normal(facing_of(spin) + UP * 0.4f), GLASS[size_t(fx.random.whole(0, 4))]};
  }
  double dt = 0;
  for (double t = 0; t < LIFE; t += dt) {
    for (size_t i = 0; i < all.size(); ++i) {
      Shard& s = all[i];
      const float floor = fx.ground(s.at).y + 0.03f;
      // Tested before the shard moves. One that sinks below the floor is lifted onto it a frame
      // later, and from then on its speed is no longer applied, so it stays.
      const bool lies = s.at.y <= floor;
      if (lies) s.at.y = floor;
      else s.speed.y -= float(9 * dt), s.at += s.speed * dt;
      // In the air a shard spins at 9 radians a second. Lying, it keeps a fixed angle taken from
      // its index, so that the heap is still but not uniform.
      const quat turned = glm::angleAxis(float(lies ? double(i) : 9 * t + double(i)), s.axis);
      // Full strength until 0.4 seconds before the end: 0.8 up to t 0.8, then 0.4 at t 1.0 and
      // nothing at 1.2.
      shards.add(draw::Copy(s.at, 1, turned, Vfx::linear(s.color).faded(0.8 * clamp((LIFE - t) / 0.4, 0, 1))), 0.2);
    }
    dt = co_await next_step();
  }
}

// Draws the dome until the ward runs out or its bearer dies, then plays the break. The handler may
// push ward->until further while this runs, so it has to be read anew on each frame.
Task<> stand_ward(Stage& on, Ref<DrawnBody> who, std::shared_ptr<Ward> ward, int step) {
  constexpr double BUILDS = 0.45, BREAKS = 0.35;
  Vfx& fx = on.fx;
  Batch& domes = fx.lights.batch("glass", [](draw::Art& art) {
    return art.shape(draw::sphere(1, 2, 48, 24), draw::Material("glass", {}, LIGHTS - 1));
  });
  const vec3 size = DOME * (1 + 0.04 * step);
  // Negative while the ward stands, afterwards the value of t at which it broke.
  double broken = -1, dt = 0;
  for (double t = 0; who && (broken < 0 || t < broken + BREAKS); t += dt) {
    // The test on broken lets this happen once: later frames must neither restart the break nor
    // throw a second load of shards.
    if (broken < 0 && (fx.clock > ward->until || !who->who || !who->who->alive())) {
      broken = t;
      fx.run(fall_apart(fx, who->at));
    }
    for (vec4& b : ward->blows) b.w = std::max(0.f, b.w - float(0.12 * dt));
    draw::Table& table = fx.scene.art.table;
    // The blows reach the material through a table that is lent anew for each frame. The start of
    // the lent part travels in the copy below; when it is zero the copying is skipped.
    const int blows = table.lend(int(ward->blows.size()));
    if (blows) std::copy(ward->blows.begin(), ward->blows.end(), table.lent(blows));
    // Runs slightly past 1, to 1.02, as the building does too. The two are independent, so a ward
    // that breaks while it is still building goes on building as it goes.
    const double gone = broken < 0 ? 0 : 1.02 * (t - broken) / BREAKS;
    const mat4 over = glm::translate(mat4(1), who->at + vec3(0, 0.02f, 0)) * glm::scale(mat4(1), size);
    domes.add(draw::Copy(over, {}, vec4(float(std::min(1.0, t / BUILDS) * 1.02), float(gone), float(blows), 0)), size.y);
    dt = co_await next_step();
  }
}

// Stands in for the dome when there is no body to put it on or the ward has no duration. Higher
// steps add to it: a dome from step 1, a sigil from step 3.
void plain_ward(Vfx& fx, vec3 at, int s) {
  constexpr Color C{0.62, 0.82, 1};
  fx.flash(at + UP, 2.2 * (1 + 0.15 * s), C, 0.35, 2 + s);
  fx.ring(at, 2, C, 0.8);
  if (s >= 1) fx.dome(at, 1.4 + 0.15 * s, Stage::step_color(s).toward(C, 0.4), 0.9 + 0.2 * s);
  if (s >= 3) fx.sigil(at, 2.4, C, 1.5, 3);
}

void crack(Vfx& fx, const DrawnBody& who, Ward& ward, vec3 from) {
  vec3 way = from - who.at;
  // The height is fixed whatever the attacker's own, so a near blow strikes high and a far one
  // low: from 1 away the direction rises 0.67, from 3 away 0.29. It also keeps the vector from
  // being zero when from is the bearer's own place.
  way.y = 0.9f;
  way = normal(way);
  ward.blows[ward.next++ % ward.blows.size()] = vec4(normal(way / DOME), 1);  // the oldest goes first
  const vec3 at = who.at + way * DOME;
  fx.flash(at, 0.6, {1, 0.95, 0.8}, 0.15, 1);
  fx.streaks(at, {0.7, 0.85, 1}, 6, 3, true);
}

// ---- gathered light
struct Gathered { double until = 0; i64 orbs = 0; };

void orb(Vfx& fx, vec3 at, double size) {
  fx.lights.glow(at, size, Vfx::linear(HOLY) * 1.5);
  fx.lights.glow(at, 0.4 * size, Vfx::linear(CORE) * 2.4);
}

// Lives as long as the gathered light does. New counts arrive through the shared record, so a
// change needs no second coroutine.
Task<> circle_him(Stage& on, Ref<DrawnBody> who, std::shared_ptr<Gathered> light) {
  Vfx& fx = on.fx;
  std::array<vec3, 4> orbs;
  i64 shown = 0;
  while (who && fx.clock < light->until) {
    const vec3 middle = who->at + vec3(0, 1.15f, 0);
    // Runs only for orbs that are new since the last frame. They start at the chest and glide out
    // from there; those already circling keep their places.
    for (; shown < light->orbs; ++shown) {
      orbs[size_t(shown)] = middle;
      fx.flash(middle, 1, HOLY, 0.25, 1.5);
    }
    // After growth this changes nothing. It matters when the count has dropped: the last orbs are
    // then no longer drawn.
    shown = light->orbs;
    const double dt = co_await next_step();
    // The body may have gone during the wait, and the loop's own test came before it.
    if (!who) co_return;
    for (i64 i = 0; i < shown; ++i) {
      // Spaces the orbs evenly over the circle, a quarter turn apart when there are four. When the
      // count changes they get new goals and drift there.
      const double a = 1.8 * fx.clock + TAU * double(i) / double(shown);
      vec3& at = orbs[size_t(i)];
      const vec3 aside(std::cos(a) * 0.78, 0.25 * std::sin(2.6 * fx.clock + 1.7 * double(i)), std::sin(a) * 0.78);
      // Covers a share of the remaining way, 0.15 at 60 frames a second. The limit of 1 stops a
      // long frame from throwing the orb past its goal.
      at += (who->at + vec3(0, 1.15f, 0) + aside - at) * std::min(1.0, 9 * dt);
      orb(fx, at, 0.36 + 0.08 * std::sin(6 * fx.clock + double(i)));
    }
    fx.lights.lamp(who->at + vec3(0, 1.15f, 0), Vfx::linear(HOLY) * (0.5 * double(shown)), 4);
  }
}

// Six orbs leave 0.03 seconds apart and fly 0.28 each, so the first arrives at 0.28 and the last
// at 0.43, where the loop ends. The impact comes at 0.3, just behind the first.
Task<> spend(Stage& on, vec3 from, vec3 at, double damage) {
  constexpr double LANDS = 0.3, FLIGHT = 0.28;
  Vfx& fx = on.fx;
  struct Flown { vec3 from, over; };
  std::array<Flown, 6> orbs;
  const vec3 to = at + UP;
  for (Flown& f : orbs) {
    const double x = fx.random.real(-1, 1), y = fx.random.real(), z = fx.random.real(-1, 1);
    f.from = from + vec3(float(0.4 * x), float(0.6 * y - 0.2), float(0.4 * z));
    // The bend has the opposite sign to the start in x, so an orb that begins on one side swings
    // over to the other. The height lifts the path above the straight line.
    f.over = (from + to) * 0.5f + vec3(float(-1.2 * x), float(1 + 0.8 * y), float(1.2 * z));
  }
  bool landed = false;
  for (double t = 0; t < FLIGHT + 0.15;) {
    for (size_t i = 0; i < orbs.size(); ++i) {
      // Negative until this orb's turn has come; it is then held at 0 and waits, glowing, at its
      // start.
      const double x = (t - 0.03 * double(i)) / FLIGHT;
      if (x < 1) orb(fx, curve(orbs[i].from, orbs[i].over, to, std::max(0.0, x)), 0.38);
    }
    if (t >= LANDS && !std::exchange(landed, true)) {
      // The size of the impact follows the damage: 4000 gives 1, anything below 2400 gives 0.6 and
      // anything above 6400 gives 1.6.
      const double k = clamp(damage / 4000, 0.6, 1.6);
      const vec3 g = fx.ground(at);
      fx.pillar(g, 0.9 * k, 9, CORE.toward(HOLY, 0.4), 0.7);
      fx.flash(g + vec3(0, 1.1f, 0), 3 * k, CORE, 0.35, 7);
      fx.ring(g, 8 * k, HOLY, 0.6);
      fx.streaks(g + vec3(0, 0.8f, 0), CORE, 18, 8, true);
      fx.sigil(g, 1.8 * k, HOLY, 0.9, 2);
      on.jolt(g, 0.3, 16);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}

// ---- the beam, a burn at a time
vec3 hand(const Stage& on, const DrawnBody& who) { return who.at + vec3(0, 1.35f, 0) + on.ahead(who) * 0.5f; }

// One short stretch of the beam; each HolyBeam report starts another. Both ends are worked out on
// every frame so that the light follows the hand and the ally. If the ally goes it falls back to
// end, and if the caster goes it stops.
Task<> burn(Stage& on, Ref<DrawnBody> who, Ref<DrawnBody> ally, vec3 end, int step) {
  constexpr double LIFE = 0.34;
  Vfx& fx = on.fx;
  std::array<vec3, 33> line, strand;
  for (double t = 0; who && t < LIFE;) {
    const double pulse = 1 - t / LIFE;
    const vec3 a = hand(on, *who), b = ally ? ally->at + vec3(0, 1.15f, 0) : end + vec3(0, 1.25f, 0), way = normal(b - a);
    // The tiny push along x matters when the beam points straight up or down: the cross product is
    // then zero and would have no direction to normalise. side and up span the plane that the
    // strands wind in.
    const vec3 side = normal(glm::cross(way, UP) + vec3(1e-4f, 0, 0)), up = glm::cross(side, way);
    const double length = distance(a, b);
    for (size_t i = 0; i < line.size(); ++i) line[i] = glm::mix(a, b, float(i) / float(line.size() - 1));
    fx.lights.ribbon(line, 0.65 + 0.08 * step, Vfx::linear(HOLY) * (0.6 + 0.4 * pulse));
    fx.lights.ribbon(line, 0.16 + 0.03 * step, Vfx::linear(CORE) * (1.3 + 0.5 * pulse));
    // Two strands, half a turn apart, wind round the same line.
    for (const double half : {0.0, PI}) {
      for (size_t i = 0; i < line.size(); ++i) {
        // Winds 2.6 radians per unit of length, so long and short beams look equally tight: 10
        // units make about four turns. Taking off the clock makes the winding run from the hand
        // towards the far end.
        const double turn = 2.6 * length * double(i) / double(line.size() - 1) - 9 * fx.clock + half;
        strand[i] = line[i] + (side * std::cos(turn) + up * std::sin(turn)) * (0.2 + 0.03 * step);
      }
      fx.lights.ribbon(strand, 0.09, Vfx::linear(GOLD) * 1.5);
    }
    fx.lights.lamp((a + b) * 0.5f, Vfx::linear(HOLY) * 1.6, 0.4 * length + 2);
    fx.lights.glow(b, 0.9 * (0.9 + 0.25 * std::sin(40 * fx.clock)), Vfx::linear(CORE) * 1.6, 0.6);
    fx.lights.glow(a, 0.6, Vfx::linear(HOLY) * 1.6);
    const double dt = co_await next_step();
    t += dt;
  }
}

void beam(Stage& on, const HolyBeam& h) {
  Vfx& fx = on.fx;
  DrawnBody* who = on.body(h.who);
  if (!who) return;
  // A negative ally means none was meant. One without a body also gives null here, and the beam is
  // then drawn as one without an ally.
  DrawnBody* ally = h.ally >= 0 ? on.body(h.ally) : nullptr;
  vec3 end = h.to;
  if (!ally && !h.struck.empty()) {  // a little beyond the farthest foe
    // Measured level, so a foe on higher ground doesn't count as farther for its height alone.
    const auto nearer = [&](vec3 a, vec3 b) { return level_distance(a, who->at) < level_distance(b, who->at); };
    const vec3 last = *std::max_element(h.struck.begin(), h.struck.end(), nearer);
    end = last + normal((last - who->at) * vec3(1, 0, 1)) * 0.9f;
  }
  for (const vec3 at : h.struck) {
    fx.flash(at + UP, 1.1, CORE, 0.2, 1.5);
    fx.streaks(at + UP, HOLY, 6, 5, true);
  }
  if (ally) fx.embers(ally->at, 10, 0.9, HOLY.toward({0.6, 1, 0.7}, 0.4));
  // Only the first burn lays the sigil, and it lasts through the others: for ten burns 3.4
  // seconds.
  if (h.burn == 0) fx.sigil(who->at, 1.1 + 0.15 * double(h.step), HOLY, 0.3 * double(h.burns) + 0.4, std::max(1, int(h.step)));
  fx.run(burn(on, who, ally, end, int(h.step)));
}

// ---- the cross
draw::Mesh shard_mesh() {
  draw::Mesh m = draw::cone(0, 0.16, 1.35, 4);
  // The lower point is moved by half of both heights, 0.675 + 0.375 = 1.05, so that the two cones
  // meet at their wide ends.
  m.join(draw::cone(0.16, 0, 0.75, 4), glm::translate(mat4(1), vec3(0, -1.05f, 0)));
  return m;
}
struct Spike { vec3 at, out; float after, size, turn; };

// Plans all spikes first and then plays them by time. Each has its own delay, so the four arms
// seem to run outwards from the middle.
Task<> punish(Stage& on, vec3 at, double facing, double reach, int step) {
  constexpr double LIFE = 1.2, RUNS = 0.38;
  Vfx& fx = on.fx;
  Batch& shards = fx.lights.batch("shards of light", [](draw::Art& art) { return art.shape(shard_mesh(), draw::Material("halo", {}, LIGHTS)); });
  const LitGround ground = fx.lights.lay(at, reach);
  Passing<Spike> spikes;
  const int along = 4 + step;
  spikes.reserve(size_t(4 * along));
  for (int k = 0; k < 4; ++k)
    for (int i = 0; i < along; ++i) {
      const vec3 way = facing_of(facing + k * PI / 2);
      // x is the share of the arm: with four spikes 0.15, 0.4, 0.65 and 0.9. None stands right in
      // the centre, where the arms would crowd each other, and those farther out are smaller.
      const double x = (i + 0.6) / along, aside = fx.random.real(-0.25, 0.25), size = (1 - 0.35 * x + 0.1 * step) * fx.random.real(0.8, 1.15);
      const vec3 foot = fx.ground(at + way * (x * reach) + vec3(way.z, 0, -way.x) * aside);
      // The delay grows with x, from about 0.09 seconds at 0.15 to 0.33 at 0.9, in step with the
      // sign that spreads on the ground in 0.38.
      spikes.push_back({foot, way, float(0.04 + 0.32 * x), float(size), float(fx.random.real(0, TAU))});
    }
  // One flag for each spike, so that its dust is thrown once, on the first frame it shows.
  Passing<u8> out(spikes.size());
  for (double t = 0; t < LIFE;) {
    fx.lights.sign(Sign::CROSS, ground, Vfx::linear(HOLY).faded(1 - smoothstep(0.68, LIFE, t)), 1 - sqr(1 - std::min(1.0, t / RUNS)), facing);
    for (size_t i = 0; i < spikes.size(); ++i) {
      const Spike& s = spikes[i];
      // A spike shoots up in 0.07 seconds, stands until 0.4 and is gone at 0.75. Delays stay below
      // 0.36, so the last one is gone before LIFE ends; lengthening either time means lengthening
      // LIFE.
      const double age = t - s.after, up = clamp(age / 0.07, 0, 1), thin = 1 - clamp((age - 0.4) / 0.35, 0, 1);
      if (age < 0 || thin <= 0) continue;
      if (!out[i]) {
        out[i] = true;
        fx.dust(s.at, 4, 0.6, {0.6, 0.58, 0.55, 0.4}, 0.6);
      }
      // Overshoots by up to 15 percent at age 0.1 and settles back by 0.2.
      const double high = s.size * smoothstep(0, 1, up) * (1 + 0.15 * std::sin(PI * clamp(age / 0.2, 0, 1)));
      // The axis lies across the arm, and turning about it tips the point outwards.
      const quat lean = glm::angleAxis(0.3f, normal(vec3(s.out.z, 0, -s.out.x)));
      const double thick = std::max(0.05, thin);
      // Read from right to left: scale, own turn, lean, place. The turn must come before the lean,
      // or its random angle would send the spikes leaning every way.
      const mat4 now = glm::translate(mat4(1), s.at) * glm::mat4_cast(lean) * glm::rotate(mat4(1), s.turn, UP) *
                       glm::scale(mat4(1), vec3(float(0.8 * s.size * thick), float(high), float(0.6 * s.size * thick)));
      const Color light = Vfx::linear(HOLY).toward(Vfx::linear(GOLD), 0.35) * 1.5 * thin;
      // Lifted by 0.6 in the shape's own measure, so the lift grows with the spike. The wide waist
      // comes to lie just under the foot, with the lower point in the ground.
      shards.add(draw::Copy(now * glm::translate(mat4(1), vec3(0, 0.6f, 0)), light, vec4(0.35f, 0, 0, 0)), 2);
      fx.lights.glow(s.at + UP * 0.3f, 0.7 * s.size, Vfx::linear(GOLD) * (0.9 * thin));
    }
    fx.lights.lamp(at + UP, Vfx::linear(HOLY) * (4 * (1 - t / LIFE)), reach + 2);
    const double dt = co_await next_step();
    t += dt;
  }
}
Task<> flare_up(Vfx& fx, vec3 at, double after_seconds) {
  co_await after(after_seconds);
  fx.flash(at, 1.6, CORE, 0.25, 2.5);
}
void cross(Stage& on, const HolyCross& c) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(c.at);
  fx.flash(g + vec3(0, 0.7f, 0), 2.2, CORE, 0.3, 6);
  fx.sigil(g, 1.8 + 0.2 * double(c.step), HOLY, 1.1, std::max(2, int(c.step)));
  fx.crack(g, 2, 1.2);
  fx.ring(g, 5.6, HOLY, 0.45);
  fx.streaks(g + vec3(0, 0.4f, 0), CORE, 14, 6, true);
  on.jolt(g, 0.35, 16);
  fx.run(punish(on, g, c.facing, c.reach, int(c.step)));
  // The flares keep pace with the arms: a foe at half the reach lights up after 0.25 seconds, one
  // at or beyond its end after 0.4. The minimum of 1 keeps a reach of zero from dividing.
  for (const vec3 at : c.struck) fx.run(flare_up(fx, at + UP, 0.1 + 0.3 * clamp(level_distance(at, g) / std::max(1.0, c.reach), 0, 1)));
}

// ---- the hammer; its place is the face that strikes
draw::Mesh hammer_mesh() {
  constexpr Color DIM{0.16, 0.18, 0.24}, SOFT{0.5, 0.52, 0.58};
  draw::Mesh m;
  const auto at = [](double x, double y, double z) { return glm::translate(mat4(1), vec3(float(x), float(y), float(z))); };
  const auto block = [&](double x, double wide, double high) {  // dark faces between edges of light
    m.join(draw::box(vec3(float(wide), float(high), float(high))), at(x, 0.55, 0), DIM);
    const double h = high / 2;
    for (const double y : {-h, h})
      for (const double z : {-h, h}) m.join(draw::box(vec3(float(wide), 0.05f, 0.05f)), at(x, 0.55 + y, z));
    for (const double end : {x - wide / 2, x + wide / 2})
      for (const double side : {-h, h}) {
        m.join(draw::box(vec3(0.05f, float(high), 0.05f)), at(end, 0.55, side));
        m.join(draw::box(vec3(0.05f, 0.05f, float(high))), at(end, 0.55 + side, 0));
      }
  };
  block(0, 1.3, 0.86);
  // These heads are 1.1 high round a middle at 0.55, so their lower faces lie at y 0. That is the
  // point that hammer() brings down to the ground; changing the height means changing the middle
  // too.
  for (const double side : {-0.88, 0.88}) block(side, 0.44, 1.1);
  for (const float side : {-1.f, 1.f}) {  // a sun on each cheek
    // Turned a quarter so that the ring lies flat against the cheek, 0.03 outside the face of the
    // block, which ends at 0.43.
    const mat4 cheek = at(0, 0.55, 0.46 * side) * glm::rotate(mat4(1), float(PI / 2), vec3(1, 0, 0));
    m.join(draw::torus(0.15, 0.2, 20, 4), cheek);
    for (int i = 0; i < 8; ++i) m.join(draw::box(vec3(0.035f, 0.02f, 0.12f)), cheek * glm::rotate(mat4(1), float(TAU * i / 8), UP) * at(0, 0, 0.29));
  }
  m.join(draw::cone(0.08, 0.1, 3, 10), at(0, 2.5, 0), SOFT);
  for (const double y : {1.1, 1.9, 2.7, 3.5}) m.join(draw::torus(0.08, 0.15, 16, 6), at(0, y, 0));
  m.join(draw::cone(0, 0.14, 0.36, 6), at(0, 4.2, 0));
  return m;
}
// seconds is the time until the strike; the fading comes on top of it.
Task<> hammer(Stage& on, vec3 at, double seconds, int step) {
  constexpr double FADES = 0.5;
  Vfx& fx = on.fx;
  Batch& hammers = fx.lights.batch("hammer", [](draw::Art& art) { return art.shape(hammer_mesh(), draw::Material("halo", {}, LIGHTS)); });
  const Color c = Stage::step_color(std::max(1, step)).toward(HOLY, 0.5);
  const vec3 g = fx.ground(at);
  const double turned = fx.random.real(0, TAU);
  // Keeps the division below from zero and negative times, which a short hop could otherwise
  // bring.
  seconds = std::max(0.15, seconds);
  bool landed = false;
  for (double t = 0; t < seconds + FADES;) {
    const double x = std::min(1.0, t / seconds), seen = smoothstep(0, 0.15, t) * (1 - clamp((t - seconds) / FADES, 0, 1));
    // Falls ever faster from a height of 9: halfway through the time it is still at 6.75.
    const vec3 now = g + vec3(0, float(9 * (1 - x * x)), 0);
    // Leans by 0.4 radians at first and comes upright exactly at the strike, so the face meets the
    // ground flat.
    const mat4 leans = placed(now, turned) * glm::rotate(mat4(1), float(0.4 * (1 - x)), vec3(0, 0, 1));
    hammers.add(draw::Copy(leans, Vfx::linear(c) * (1.2 * seen), vec4(0.7f, 0, 0, 0)), 5);
    fx.lights.lamp(now + UP, Vfx::linear(c) * (3 * seen), 7);
    if (t >= seconds && !std::exchange(landed, true)) {
      fx.flash(g + vec3(0, 0.6f, 0), 2.4, c, 0.3, 5);
      fx.ring(g, 9 + 0.8 * step, c, 0.6);
      fx.crack(g, 2.6, 1.2);
      fx.streaks(g + vec3(0, 0.4f, 0), c, 16, 7, true);
      fx.dust(g, 10, 1.6);
      on.jolt(g, 0.35, 14);
      on.sound(g, "hit", -2, 0.55);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}
Task<> arc(Vfx& fx, vec3 from, vec3 to) {
  std::array<vec3, 13> way;
  // The middle point is 3.7 up but only pulls at the curve: on level ground the arc's top is at
  // 2.45.
  for (size_t i = 0; i < way.size(); ++i) way[i] = curve(from + UP * 1.2f, (from + to) * 0.5f + UP * 3.7f, to + UP * 1.2f, double(i) / 12);
  for (double t = 0; t < 0.45;) {
    fx.lights.ribbon(way, 0.45, Vfx::linear(HOLY).toward(Vfx::linear(CORE), 0.5) * (1.5 * (1 - t / 0.45)));
    const double dt = co_await next_step();
    t += dt;
  }
}

// ---- chains of gold
draw::Mesh link_mesh() {  // long along y
  draw::Mesh m = draw::torus(0.055, 0.095, 16, 8);
  // Swapping y and z stands the ring upright, and the factor stretches it along y, the way in
  // which hold() lays each link.
  for (draw::Corner& c : m.corners) c.place = vec3(c.place.x, c.place.z * 1.7f, c.place.y);
  // Swapping two axes mirrors the shape and turns its triangles inside out. Exchanging two corners
  // of each turns them back, and this must come before the normals are found.
  for (size_t i = 0; i + 2 < m.triangles.size(); i += 3) std::swap(m.triangles[i], m.triangles[i + 1]);
  m.find_normals();
  return m;
}
Task<> hold(Stage& on, Ref<DrawnBody> who, vec3 foe, double seconds) {
  constexpr double SHOOTS = 0.16, LINK = 0.24;
  constexpr size_t MOST = 160;
  Vfx& fx = on.fx;
  Batch& links = fx.lights.batch("links", [](draw::Art& art) {
    return art.shape(link_mesh(), draw::Material("plain", {{"tint", Color(1, 0.72, 0.3)}, {"matter", vec4(0.2f, 1, 0.5f, 0)}}));
  });
  // Keeps the number and not the pointer, since the monster may be gone by a later frame; it is
  // looked up again each time.
  const Mob* near = on.mobs.nearest(foe, 1.6);
  const i64 held = near ? near->number : -1;
  Passing<vec3> points;
  points.reserve(MOST + 1);
  for (double t = 0; who && t < seconds;) {
    const Mob* m = on.mobs.find(held);
    const vec3 a = who->at + vec3(0, 1.25f, 0) + on.ahead(*who) * 0.45f, b = (m && m->is_alive() ? m->at : foe) + UP;
    const vec3 tip = glm::mix(a, b, float(std::min(1.0, t / SHOOTS)));
    // One link for each 0.24 of chain, so 6 units give 25. Beyond 160 links, about 38 units, they
    // are spread wider instead. On the first frame the tip is still at the hand and the count is
    // 0.
    const size_t count = std::min(MOST, size_t(distance(a, tip) / LINK));
    const double sag = t > SHOOTS ? 0.18 : 0, rattle = 0.03 * std::sin(30 * t) * (1 - clamp((t - SHOOTS) / 0.3, 0, 1));
    points.clear();
    for (size_t i = 0; i <= count; ++i) {
      const double x = double(i) / double(std::max<size_t>(1, count));
      // The chain hangs deepest halfway, by 0.18, and not at all at its ends. The rattle dies away
      // within 0.3 seconds of the chain arriving.
      points.push_back(glm::mix(a, tip, float(x)) + UP * (-4 * sag * x * (1 - x) + rattle * std::sin(9 * x)));
    }
    for (size_t i = 0; i < count; ++i) {
      const vec3 y = normal(points[i + 1] - points[i]), x = normal(glm::cross(y, UP) + vec3(1e-4f, 0, 0)), z = glm::cross(x, y);
      // Every other link is turned a quarter about its length, as in a real chain. The minus on x
      // keeps the axes right-handed; without it those links would be mirrored.
      mat4 at(i % 2 ? vec4(z, 0) : vec4(x, 0), vec4(y, 0), i % 2 ? vec4(-x, 0) : vec4(z, 0), vec4((points[i] + points[i + 1]) * 0.5f, 1));
      links.add(draw::Copy(at, Color(1, 1, 1)), 0.2);
    }
    std::array<vec3, 17> glow;
    // Takes 17 points from however many there are. The index runs from 0 to count, so with fewer
    // than 16 links some points repeat but none lies outside.
    for (size_t i = 0; i < glow.size(); ++i) glow[i] = points[i * count / (glow.size() - 1)];
    fx.lights.ribbon(glow, 0.5, Vfx::linear(GOLD) * (0.22 + 0.1 * std::sin(12 * t)));
    fx.lights.lamp(tip, Vfx::linear(GOLD) * 1.5, 3);
    const double dt = co_await next_step();
    t += dt;
  }
  for (size_t i = 0; i < points.size(); i += 4) fx.flash(points[i], 0.45, HOLY, 0.2);
  // No points exist if the loop never ran, because the body was gone or the time was zero.
  // Otherwise these are the ones drawn last.
  if (!points.empty()) fx.embers(points[points.size() / 2] - UP, 14, 0.8, HOLY);
}

// ---- holy ground, and the last light
Task<> sanctuary(Stage& on, vec3 at, double seconds, int step) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(at);
  const double radius = 6 + 0.5 * step;
  fx.sigil(g, radius, HOLY, seconds, std::max(2, step));
  fx.pillar(g, 0.3 * radius, 6, HOLY, 0.9);
  // A new wave every 0.8 seconds as long as t is below seconds: a time of 3 gives four, at 0, 0.8,
  // 1.6 and 2.4.
  for (double t = 0; t < seconds; t += 0.8) {
    fx.ring(g, 2 * radius, HOLY * 0.8, 0.7);
    fx.embers(g, 12, 1.2, HOLY);
    for (int i = 0; i < 3 + step; ++i) {  // thin light that stands on the ring
      const double a = fx.random.real(0, TAU), far = radius * fx.random.real(0.55, 0.95);
      fx.pillar(g + facing_of(a) * far, 0.12, 2.4 + 0.5 * step, HOLY.toward(GOLD, 0.3), 0.9);
    }
    co_await after(0.8);
  }
}
Task<> last_light(Stage& on, Ref<DrawnBody> who, double seconds) {
  if (!who) co_return;
  on.fx.pillar(who->at, 1.2, 7, HOLY, 0.8);
  // The figure is asked for again after each wait, since the body may have lost it or be gone by
  // then.
  for (double t = 0; Stage::figure(who) && t < seconds; t += 0.35) {
    on.fx.after_image(*who->figure(), 1.35, 0.5, 0.75, HOLY);
    on.fx.embers(who->at, 4, 1, HOLY);
    co_await after(0.35);
  }
}
}  // namespace

// Registers the handlers. They hold the tables by shared pointer because they are called after
// this function has returned; on must live as long as they do.
void draw_protector(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  const auto wards = std::make_shared<Lasting<Ward>>();
  hear.on<Warded>([&, wards](const Warded& w) {
    DrawnBody* who = on.body(w.who);
    if (!who || w.seconds <= 0) return plain_ward(fx, w.at, int(w.step));
    fx.flash(w.at + UP, 1.4, {1, 0.9, 0.7}, 0.25, 1.5);
    const double until = fx.clock + w.seconds;
    // A standing ward is only prolonged and keeps the size of the step it was raised with. Once
    // its time is over this would be in vain, since stand_ward doesn't look at until again after
    // the break has begun.
    if (const auto stands = wards->find(w.who); stands && stands->until > fx.clock) stands->until = until;  // else it breaks already
    else fx.run(stand_ward(on, who, wards->begin(w.who, {until}), int(w.step)));
  });
  hear.on<WardHit>([&, wards](const WardHit& h) {
    const auto ward = wards->find(h.who);
    if (const DrawnBody* who = on.body(h.who); who && ward) crack(fx, *who, *ward, h.from);
  });
  const auto gathered = std::make_shared<Lasting<Gathered>>();
  hear.on<LightGathered>([&, gathered](const LightGathered& g) {
    if (g.quarters <= 0) return gathered->end(g.who);
    // Only the count is changed here; circle_him picks it up on its next frame. A new record gets
    // an end of 1e9, so that time doesn't limit it.
    if (const auto light = gathered->find(g.who)) light->orbs = g.quarters;
    else if (DrawnBody* who = on.body(g.who)) fx.run(circle_him(on, who, gathered->begin(g.who, {1e9, g.quarters})));
  });
  hear.on<LightReleased>([&](const LightReleased& r) {
    const DrawnBody* who = on.body(r.who);
    // With no body to start from, the light comes from 3 units above the place it strikes.
    fx.run(spend(on, who ? hand(on, *who) : r.at + UP * 3.f, r.at, double(r.damage)));
  });
  hear.on<HolyBeam>([&](const HolyBeam& b) { beam(on, b); });
  hear.on<HolyCross>([&](const HolyCross& c) { cross(on, c); });
  hear.on<HammerFalls>([&](const HammerFalls& h) { fx.run(hammer(on, h.at, h.seconds, int(h.step))); });
  hear.on<HammerHops>([&](const HammerHops& h) {
    fx.run(arc(fx, h.from, h.to));
    fx.run(hammer(on, h.to, h.seconds - 0.05, int(h.step)));
  });
  hear.on<Chained>([&](const Chained& c) {
    DrawnBody* who = on.body(c.who);
    if (!who) return;
    for (const vec3 at : c.held) {
      fx.sigil(at, 1.2, HOLY, c.seconds, std::max(1, int(c.step)));
      fx.run(hold(on, who, at, c.seconds));
    }
  });
  hear.on<SanctuaryLaid>([&](const SanctuaryLaid& s) { fx.run(sanctuary(on, s.at, s.seconds, int(s.step))); });
  hear.on<Saved>([&](const Saved& s) { if (DrawnBody* who = on.body(s.who); who && who->figure()) fx.run(last_light(on, who, s.seconds)); });
}
