#include "game/people/player/motion.h"
#include "game/land/district/place.h"
#include "game/land/ground/world.h"
#include "game/land/passage/road.h"
#include "game/land/places/closed.h"

namespace {
constexpr double DEEP = WATER_Y - Motion::SWIM_DEPTH;
constexpr double ROAD_HALF = 42;  // how far from the road's middle one may stray

/// Who has just stepped off a land where he was free is put back onto it, not thrown far into the next one.
bool led_back(dvec3& at, auto&& is_free) {
  for (double reach : {0.5, 1.0, 2.0})
    for (int i = 0; i < 8; ++i) {
      const vec3 step = facing_of(i * TAU / 8) * reach;
      if (!is_free(at.x + step.x, at.z + step.z)) continue;
      at.x += step.x;
      at.z += step.z;
      return true;
    }
  return false;
}
}  // namespace

Begun walk(World& world, Motion& m, dvec2 direction, bool jump, const Gait& gait, double dt) {
  Begun begun;
  auto begin = [&](const char* anim, double rate) { begun = {anim, rate}; };
  dvec3& at = m.body.position;
  dvec3& v = m.body.velocity;
  const double ground = world.ground.height_at(at.x, at.z), wish = length(direction);
  const bool swam = m.swimming;
  m.swimming = ground < DEEP && at.y < WATER_Y - Motion::FLOAT + 0.35;
  for (double* t : {&m.jump_cd, &m.took_off, &m.landed, &m.dive_t, &m.rise_t}) *t = std::max(0.0, *t - dt);

  if (m.swimming && !swam) {
    m.leaving = false;
    if (m.air_t < 0.2) { m.dive_t = 0.5; begin("dive", 1.2); }  // he walked in; who fell from a height sinks first
  } else if (swam && !m.swimming) m.leaving = true;

  double speed = Motion::SPEED;
  if (m.swimming) {
    v.y = clamp((WATER_Y - Motion::FLOAT - at.y) * 5, -3, 3);
    speed = Motion::SWIM_SPEED;
    m.air_t = 0;
    if (wish > 0.1) {  // a bank ahead that can be climbed
      const double bank = world.ground.height_at(at.x + 1.1 * direction.x, at.z + 1.1 * direction.y);
      if (bank > DEEP && bank < WATER_Y + 2.2) v.y = clamp((bank + 0.4 - at.y) * 6, 0, 7);
    }
  } else if (m.body.on_floor) {
    if (m.leaving) {
      m.leaving = false;
      m.rise_t = 0.55;
      begin("rise", 1);
    }
    if (m.air_t > 0.28 && wish < 0.01) m.landed = 0.42;
    m.air_t = 0;
    if (jump && m.jump_cd == 0 && m.rise_t == 0) {
      v.y = Motion::JUMP_V;
      m.jump_cd = 0.45;
      m.took_off = 0.22;
      begin("jump", 1.6);
    }
  } else m.air_t += dt;

  if (!m.swimming && ground < WATER_Y && at.y < WATER_Y - 0.45) speed *= 0.62;  // wading
  if (m.rise_t > 0) speed *= 0.45;
  if (m.landed > 0 && !m.swimming) speed *= 0.55;
  if (gait.night_walker) speed *= 1.15;
  if (gait.chilled) speed *= 0.6;
  if (gait.blocking) speed *= Motion::BLOCK_SPEED;
  speed *= gait.factor;
  speed *= 1 + gait.bonus;

  v.x = direction.x * speed;
  v.z = direction.y * speed;
  world.solids.slide(m.body, dt);
  return begun;
}

void drift(World& world, Motion& m, double dt) { world.solids.slide(m.body, dt); }

bool keep_in(const World& world, Motion& m, const Gait& gait) {
  dvec3& at = m.body.position;
  dvec3& v = m.body.velocity;
  auto put = [&](double x, double y, double z) { at = {x, y, z}; v = dvec3(0); };
  auto pull = [&](double x, double z) {
    if (std::hypot(x - at.x, z - at.z) > 1) at.y = std::max(at.y, world.ground.height_at(x, z) + 0.1);  // so far, it may end inside a hill
    at.x = x;
    at.z = z;
  };
  bool turned_away = false;

  if (passage::near(at.x, at.z, 100)) {
    if (gait.level < passage::LEVEL && at.x > passage::GATE.x - 1.2) {
      at.x = passage::GATE.x - 1.2;
      at.z = passage::GATE.z;
      v.x = std::min(v.x, 0.0);
      turned_away = true;
    }
    if (at.x > 180) {
      if (at.x > 208 && at.x < 320) {
        const passage::Projection road = passage::projection({at.x, at.z});
        if (road.distance > ROAD_HALF + 1) at.x = at.x < 264 ? 208 : 320;  // he comes from the hills beside one of its ends
        else if (road.distance > ROAD_HALF) {
          const dvec2 back = road.at + (dvec2(at.x, at.z) - road.at) * (ROAD_HALF / road.distance);
          at.x = back.x, at.z = back.y;
        }
      }
      return turned_away;
    }
  }
  if (copy_at(at)) return turned_away;

  using namespace district;
  if (in_reach(at.x, at.z) || in_void(at.x, at.z)) {
    const bool over_chasm = at.x < CUT_X + 6;
    const double half = over_chasm ? BRIDGE_W - 0.6 : BRIDGE_W + 12, beyond = std::abs(at.z - BRIDGE_Z) - half, past_gate = at.x - (BRIDGE_B - 4);
    if (district::contains(at.x, at.z) && past_gate < beyond) at.x -= past_gate + 0.01;  // he comes along the square's edge, not by the bridge
    else at.z = clamp(at.z, BRIDGE_Z - half, BRIDGE_Z + half);
    if (over_chasm && at.y < FLOOR_Y - 10) put(at.x, FLOOR_Y + 0.4, at.z);
    return turned_away;
  }
  if (district::contains(at.x, at.z)) {
    if (at.y < FLOOR_Y - 8) put(-760, FLOOR_Y + 0.4, -342);
    const bool before_bridge = std::abs(at.z - BRIDGE_Z) < BRIDGE_W + 14;
    at.x = clamp(at.x, CENTER.x - HALF + 26, before_bridge ? CENTER.x + HALF + 1 : CENTER.x + HALF - 26);
    at.z = clamp(at.z, CENTER.y - HALF + 26, CENTER.y + HALF - 26);
    return turned_away;
  }
  if (Marches::contains(at.x, at.z)) {
    if (at.x < Marches::CENTER.x - 531 && led_back(at, [](double x, double z) { return passage::near(x, z, 100); })) return turned_away;
    pull(clamp(at.x, Marches::CENTER.x - 530, Marches::CENTER.x + 530), clamp(at.z, Marches::CENTER.y - 530, Marches::CENTER.y + 530));
    return turned_away;
  }
  if (world.ground.crypt.in_cave(at.x, at.z) || world.ground.lands.open_ground(at.x, at.z)) return turned_away;
  if (const double far = std::hypot(at.x, at.z); far > EDGE) {
    if (led_back(at, [&](double x, double z) { return world.ground.lands.open_ground(x, z) || Marches::contains(x, z); })) return turned_away;
    pull(at.x * EDGE / far, at.z * EDGE / far);
  }
  return turned_away;
}

Begun gait_shown(const Motion& m, bool goes) {
  if (m.dive_t > 0 || m.rise_t > 0) return {};
  if (m.swimming) return {goes ? "swim" : "swim_idle", 1};
  if (m.took_off > 0) return {};
  if (m.air_t > 0.18) return {"fall", 1};
  if (m.landed > 0) return {"land", 2.4};
  if (goes) return {"run", 1.35};
  return {};
}
