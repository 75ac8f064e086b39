#include <cfloat>
#include <limits>
#include "engine/physics/mover.h"

static_assert(std::numeric_limits<double>::is_iec559 && FLT_EVAL_METHOD == 0);
#if defined(__FAST_MATH__) || GLM_CONFIG_SIMD == GLM_ENABLE
#error "The result would depend on the build"
#endif

namespace {
constexpr double GAP = 0.001;                      // a body keeps this far from everything,
constexpr double TOUCH = 0.0005;                   // and is stopped by what would come nearer than this
constexpr double SNAP = 0.6;                       // a walking body follows the floor this far down
constexpr double FLOOR = 0.64278760968653932632;   // cos 50°: a steeper floor is a wall
constexpr double LEAP = 10;                        // however fast, no body goes further in a step
constexpr int TRIES = 8;                           // things met in a step
constexpr dvec3 UP(0, 1, 0);

double level_speed(dvec3 v) { return std::sqrt(sqr(v.x) + sqr(v.z)); }

/// The velocity nearest to v that runs into none of the planes.
dvec3 along(dvec3 v, const dvec3* planes, int count) {
  const double slack = -PARALLEL * length(v);
  const auto free = [&](dvec3 w) { return std::all_of(planes, planes + count, [&](dvec3 n) { return dot(w, n) >= slack; }); };
  if (free(v)) return v;
  for (int i = 0; i < count; ++i) {
    const dvec3 w = v - planes[i] * dot(v, planes[i]);
    if (dot(v, planes[i]) < 0 && free(w)) return w;
  }
  dvec3 best(0);
  for (int i = 0; i < count; ++i)
    for (int j = 0; j < i; ++j) {
      const dvec3 crease = cross(planes[i], planes[j]);
      const double length2 = dot(crease, crease);
      if (length2 < sqr(PARALLEL)) continue;
      const dvec3 w = crease * (dot(v, crease) / length2);
      if (dot(w, w) > dot(best, best) && free(w)) best = w;
    }
  return best;
}
}  // namespace

Mover::Stop Mover::sweep(dvec3 foot, dvec3 way) {
  double soonest = 1;
  for (int i = 0; i < 3; ++i)
    if (way[i] != 0) soonest = std::min(soonest, std::max(0.0, ((way[i] > 0 ? high[i] : low[i]) - foot[i]) / way[i]));

  Stop stop{soonest};
  const double parallel = 2 * PARALLEL * glm::length(way);
  for (Neighbour& other : around) {
    double t = 0;
    bool measured = false;
    for (int i = 0;; ++i) {
      const double left = at_least(other, foot + way * t) - touch;
      const double approach = -dot(other.normal, way);
      if (left > TINY && i < 50) {
        if (approach <= 0) break;
        t += left / approach;  // no touch before that
        if (t >= soonest) break;
      } else if (measured) {
        if (approach > parallel) {
          soonest = t;
          stop = {std::max(0.0, t - (gap - touch) / approach), other.part, other.normal};
        }
        break;
      }
      measure(other, foot + way * t);
      measured = true;
    }
  }
  return stop;
}

/// Pushes the core out of what it is too near to; a little at a time, so that it can't come out on the wrong side. Returns
/// whether it had to.
bool Mover::settle(dvec3& foot) {
  double least = touch - TOUCH / 2;
  dvec3 normal(0);
  for (Neighbour& other : around) {
    if (at_least(other, foot) >= least) continue;
    const double apart = measure(other, foot);
    if (apart < least) { least = apart; normal = other.normal; }
  }
  foot += normal * std::min(gap - least, gap / 4);
  return normal != dvec3(0);
}

/// Whether the core stands here: what it touches leaves it no way down that is steeper than a floor. So it may also stand
/// between two steep things.
bool Mover::stands(dvec3 foot, dvec3& floor) {
  const double reach = gap + GAP;
  size_t touching = 0;  // they go to the front, where the next sweep finds first what will stop it
  for (size_t i = 0; i < around.size(); ++i)
    if (at_least(around[i], foot) < reach && measure(around[i], foot) < reach) std::swap(around[touching++], around[i]);
  dvec3 planes[TRIES], fall = -UP;
  for (int count = 0; count < TRIES;) {
    double worst = -PARALLEL;
    for (size_t i = 0; i < touching; ++i)
      if (dot(fall, around[i].normal) < worst) {
        worst = dot(fall, around[i].normal);
        planes[count] = around[i].normal;
      }
    if (worst == -PARALLEL) break;
    fall = along(-UP, planes, ++count);
  }
  const dvec3 up = UP + fall;
  if (up.y < sqr(FLOOR)) return false;
  floor = normalize(up);
  return true;
}

/// Moves through the air. Returns true when it has landed, with what is left of the time.
bool Mover::fly(dvec3& foot, dvec3& velocity, double& time, dvec3& floor, dvec3& wall) {
  dvec3 planes[TRIES], upright[TRIES];
  int count = 0;
  for (int i = 0; i < TRIES && velocity != dvec3(0); ++i) {
    const dvec3 way = velocity * time;
    const Stop stop = sweep(foot, way);
    foot += way * stop.t;
    time *= 1 - stop.t;
    if (!stop.part) return false;
    if (stop.normal.y >= FLOOR) { floor = stop.normal; return true; }
    if (velocity.y <= 0 && stands(foot, floor)) return true;
    planes[count] = wall = stop.normal;
    // A wall that leans back must not turn speed into height.
    const dvec3 level(wall.x, 0, wall.z);
    upright[count++] = wall.y > 0 ? normalize(level) : dvec3(0);
    const dvec3 slow = along(dvec3(velocity.x, 0, velocity.z), upright, count);
    velocity = along(dvec3(slow.x, velocity.y, slow.z), planes, count);
  }
  return false;
}

/// Moves along the floor. Its slope changes the height and never the level speed.
void Mover::walk(dvec3& foot, dvec3& velocity, double time, dvec3 floor, dvec3& wall) {
  const dvec3 wish = velocity = dvec3(velocity.x, 0, velocity.z);
  dvec3 planes[TRIES], upright[TRIES];
  int count = 0;
  for (int i = 0; i < TRIES && velocity != dvec3(0); ++i) {
    const dvec3 way = dvec3(velocity.x, -dot(velocity, floor) / floor.y, velocity.z) * time;
    const Stop stop = sweep(foot, way);
    foot += way * stop.t;
    time *= 1 - stop.t;
    if (!stop.part) return;
    if (stop.normal.y >= FLOOR) floor = stop.normal;
    else planes[count++] = wall = stop.normal;
    // Which level directions run into a wall depends on the floor that carries the body there.
    for (int j = 0; j < count; ++j) {
      const dvec3 level = planes[j] - floor * (planes[j].y / floor.y);
      upright[j] = dot(level, level) > 0 ? normalize(level) : dvec3(0);
    }
    velocity = along(wish, upright, count);
  }
}

/// Lets the core down on the floor below. Leaves it and returns false if there is none near enough.
bool Mover::drop(dvec3& foot, dvec3 velocity, dvec3& floor) {
  dvec3 down = foot, edge = foot;
  bool leaving = false;
  for (int i = 0; i < 2; ++i) {
    const dvec3 fall(0, foot.y - SNAP - down.y, 0);
    const Stop stop = sweep(down, fall);
    if (!stop.part) return false;
    down += fall * stop.t;
    if (stands(down, floor)) {
      foot = leaving ? edge : down;
      return true;
    }
    // Too far out on an edge to stand. The round bottom slips off it, or rolls if it walks that way.
    edge = down;
    leaving = dot(velocity, stop.normal) > 0;
    const dvec3 level(stop.normal.x, 0, stop.normal.z);
    const double lean = glm::length(level);
    const dvec3 slip = level * (gap * (1 - lean) / lean);
    down += slip * sweep(down, slip).t;
  }
  return false;
}

void Solids::step(Body& body, double dt) const {
  thread_local Mover mover;
  mover.length = std::max(0.0, body.height - 2 * body.radius);
  mover.touch = body.radius + TOUCH;
  mover.gap = body.radius + GAP;

  dvec3 foot = body.position + dvec3(0, body.radius, 0);
  const double reach = std::min(LEAP, length(body.velocity) * dt) + body.radius / 4;
  const double climb = 1.2 * reach;  // on the steepest floor
  for (int i = 0; i < TRIES; ++i) {
    mover.look(*this, foot - dvec3(reach, climb + SNAP, reach), foot + dvec3(reach, climb, reach), body.meets, {&body.self, 1});
    if (!mover.settle(foot)) break;
  }

  dvec3 floor = UP;
  bool walking = body.on_floor && body.velocity.y <= 0;
  if (walking) mover.stands(foot, floor);
  else {
    const double fall = body.velocity.y, height = foot.y;
    double left = dt;
    walking = mover.fly(foot, body.velocity, left, floor, body.wall);
    // Down a steep slope he gathers speed. Callers set the level part anew each step, so all of it is kept in the fall.
    if (!walking && fall < 0 && body.wall.y > 0) body.velocity.y = clamp((foot.y - height) / dt / (1 - sqr(body.wall.y)), fall, 0);
    dt = left;
  }
  if (walking) {
    mover.walk(foot, body.velocity, dt, floor, body.wall);
    walking = mover.drop(foot, body.velocity, floor);
  }
  body.on_floor = walking;
  body.floor = walking ? floor : dvec3(0);
  body.position = foot - dvec3(0, body.radius, 0);
}

void Solids::slide(Body& body, double dt) {
  if (body.on_floor && body.velocity.y > 0 && body.floor.y > 0) {  // uphill a jump starts with the climb, or it would hardly leave the slope
    const double climb = -(body.velocity.x * body.floor.x + body.velocity.z * body.floor.z) / body.floor.y;
    body.velocity.y += clamp(climb, 0, body.velocity.y / 2);
  }
  // A fast walker takes several steps, or it would fly over what a slow one runs into.
  const int steps = body.on_floor ? 1 + int(std::min(15.0, level_speed(body.velocity) * dt / (body.radius / 2))) : 1;
  const dvec3 wish = body.velocity;
  body.wall = dvec3(0);
  for (int i = 0; i < steps; ++i) {
    if (body.on_floor) body.velocity = dvec3(wish.x, body.velocity.y, wish.z);  // the wall that took some of its speed may have ended
    step(body, dt / steps);
  }
  if (body.self != Solid::NONE) bring(body);
}
