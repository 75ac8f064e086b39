#include "game/ui/camera/screen/rig.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "game/land/district/place.h"
#include "game/land/ground/world.h"
#include "game/land/places/closed.h"

namespace {
constexpr double CAMERA_RADIUS = 0.18, MARGIN = 0.02;
constexpr Layers KEEPS_OUT = WORLD | LIDS | CAMERA;
constexpr double OFF_WALLS = 0.9;                  // metres, where it stays between walls
constexpr double GLIDE = 30;                       // how fast it goes to another place: nearly there after 0.15 s
constexpr double SHAKES = 22;                      // places a second
constexpr double LOWEST = -1.25, HIGHEST = -0.08;  // of the pitch
constexpr double NEAREST = 3.5;                    // metres

/// Whoever hasn't turned it up or down sees the skyline where there is one.
double unchosen(const Ground& ground, const vec3& at, double pitch) {
  constexpr double USUAL = -0.42, AMONG_TOWERS = -0.2;
  const bool towers = district::in_reach(at.x, at.z) || (ground.lands.ready && Lands::cyber(at.x, at.z) > 0.5);
  return pitch == (towers ? USUAL : AMONG_TOWERS) ? (towers ? AMONG_TOWERS : USUAL) : pitch;
}

/// Of who hugs a wall it looks at the side that is free, so that it needn't stand right over his head.
vec3 off_the_walls(const Ground& ground, const Closed& room, const vec3& at) {
  dvec3 p(at);
  for (const dvec3& way : {dvec3(1, 0, 0), {-1, 0, 0}, {0, 0, 1}, {0, 0, -1}}) p -= way * (OFF_WALLS - free_way(ground, room, dvec3(at), way * OFF_WALLS, 0));
  return vec3(p);
}
/// How far the eye gets from whom it follows. The tower's walls open to it before it would come too near.
double free_for_eye(const Ground& ground, const Closed& room, const dvec3& from, const dvec3& way) {
  constexpr double NEAR = 5;
  const double free = free_way(ground, room, from, way, CAMERA_RADIUS + 0.1);
  return room.kind == Closed::TOWER ? std::max(free, std::min(NEAR, length(way))) : free;
}
/// With a wall at his back it climbs until he is seen whole, in place of showing nothing but his cloak.
dvec3 over_him(const Ground& ground, const Closed& room, dvec3 focus, dvec3 off) {
  constexpr double CLOSE = 3.6, STEP = 0.04;  // metres, radians
  const double whole = length(off), flat = std::hypot(off.x, off.z), wanted = std::min(CLOSE, whole);
  if (flat < 0.01) return off;
  dvec3 best = off;
  double most = 0;
  for (double up = std::asin(off.y / whole); up < 1.55 && most < wanted - 0.01; up += STEP) {
    const dvec3 way(off.x / flat * std::cos(up), std::sin(up), off.z / flat * std::cos(up));
    const double free = free_for_eye(ground, room, focus, way * wanted);
    if (free > most) most = free, best = way * whole;
  }
  return best;
}
/// There it looks through no wall that stays shut: it comes nearer at once, and goes back slowly from where it `was`. Columns open before whom it follows.
dvec3 within_walls(const Ground& ground, const Closed& room, dvec3 focus, dvec3 off, double was, double dt) {
  const double whole = length(off), free = free_for_eye(ground, room, focus, off), far = free < was ? free : free + (was - free) * std::exp(-4 * dt);
  return whole > far ? off * (far / whole) : off;
}
}  // namespace

void CameraRig::turn(dvec2 by) {
  yaw -= 0.006 * sens * by.x;
  pitch = clamp(pitch - 0.005 * sens * by.y, LOWEST, HIGHEST);
}

bool CameraRig::hear(const Event& e, const Window& window) {
  if (e.kind == Event::MOVE && window.held(RIGHT_BUTTON)) {
    turn(dvec2(e.by) / window.density());  // as far on every screen
    turning = true;
    return true;
  }
  if (e.kind != Event::WHEEL) return false;
  dist = clamp(dist - 0.8 * e.by.y, NEAREST, 22);
  return true;
}

void CameraRig::hold_pointer(Window& window) {
  turning &= window.held(RIGHT_BUTTON);
  if (turning != holds_pointer) window.capture(holds_pointer = turning);
}

dvec3 CameraRig::orbit(double e) const { return dvec3(std::sin(yaw) * std::cos(e), -std::sin(e), std::cos(yaw) * std::cos(e)) * dist; }

/// For who is outdoors: the ground doesn't open before the eye, nor the mountain over a cave, nor the tower's wall.
bool CameraRig::clear(dvec3 p) const {
  if (above_ground(p).y > p.y || (world.ground.tower.ready && world.ground.tower.inside(p))) return false;
  return world.solids.overlap(p, CAMERA_RADIUS + MARGIN, LIDS).empty();
}

/// Along its line, before whatever is in its way.
dvec3 CameraRig::nearer(dvec3 off) const {
  const double radius = length(off);
  if (radius < 0.01) return off;
  const Hit hit = world.solids.sweep(at, dvec3(at) + off, CAMERA_RADIUS + MARGIN, KEEPS_OUT);
  return hit ? off * std::max(0.0, hit.distance / radius - 0.02 / radius) : off;
}

/// Outdoors houses, trees and rocks open before the eye. Where the ground or the tower is in its way it comes nearer, and climbs only
/// where that would be too near; in the tunnel it comes nearer along its line.
dvec3 CameraRig::usable(dvec3 off) const {
  constexpr double PACE = 1, STEP = 0.04;  // metres, radians
  const dvec3 focus = at;
  const double whole = length(off), flat = std::hypot(off.x, off.z), least = std::min(NEAREST, whole);
  if (world.ground.lands.ready && Lands::in_tunnel(focus.x, focus.z)) return nearer(off);
  if (flat < 0.01) return off;
  for (double up = std::asin(off.y / whole); up < 1.55; up += STEP) {
    const dvec3 way(off.x / flat * std::cos(up), std::sin(up), off.z / flat * std::cos(up));
    if (!clear(focus + way * least)) continue;
    double far = least, shut = least;
    while (far == shut && far < whole) if (clear(focus + way * (shut = std::min(whole, far + PACE)))) far = shut;
    for (double half = (shut - far) / 2; half > 0.01; half /= 2) if (clear(focus + way * (far + half))) far += half;
    return way * far;
  }
  return off;
}

dvec3 CameraRig::above_ground(dvec3 eye) const {
  if (!Lands::in_tunnel(eye.x, eye.z)) eye.y = std::max({eye.y, world.ground.height_at(eye.x, eye.z) + 0.7, WATER_Y + 0.45});
  return eye;
}

/// What is in its way moves the camera from the free place to another one. It doesn't jump there: a spring draws it, without swinging.
dvec3 CameraRig::glided(dvec3 free, dvec3 place, double dt) {
  const dvec3 goal = place - free;
  if (Lands::in_tunnel(place.x, place.z)) aside = goal, aside_speed = dvec3(0);  // through no rock
  const dvec3 apart = aside - goal, push = aside_speed + apart * GLIDE;
  const double left = std::exp(-GLIDE * dt);
  aside = goal + (apart + push * dt) * left;
  aside_speed = (aside_speed - push * (GLIDE * dt)) * left;
  return free + aside;
}

void CameraRig::settle() {
  cur_off = orbit(pitch);
  aside = aside_speed = dvec3(0);
}

bool CameraRig::stands() {
  const std::optional<Stand> now = stand ? stand() : std::nullopt;
  if (!now) return false;
  camera.angle = now->angle;
  at = now->to;
  camera.at = now->at;
  camera.to = now->to;
  return true;
}

/// Slowly round him. Where something would hide him it climbs; what is in its way brings it nearer.
void CameraRig::fly(dvec3 him, double dt) {
  constexpr double ROOM = 0.35;  // metres that what it looks at keeps from walls, though it comes after him
  yaw += flight->turns * dt;
  shake = 0;
  dvec3 focus = mix(dvec3(at), him, std::min(1.0, flight->follows * dt));
  if (const Hit wall = world.solids.sweep(him, focus, ROOM, WORLD | LIDS)) focus = him + (focus - him) * (wall.distance / length(focus - him));
  at = focus;
  double rise = pitch;
  for (int i = 0; i < 8 && world.solids.ray(focus, focus + orbit(rise), WORLD | LIDS); ++i) rise -= 0.12;
  if (flies_at == 0) flies_at = pitch;
  flies_at += (std::max(rise, LOWEST) - flies_at) * std::min(1.0, 1.5 * dt);
  const dvec3 want = nearer(orbit(flies_at));
  cur_off = nearer(cur_off + (want - cur_off) * std::min(1.0, (length(want) < length(cur_off) ? 2 : 1.5) * dt));
  if (length(cur_off) < 0.01) return;
  const dvec3 eye = above_ground(focus + cur_off);
  camera.at = eye;
  camera.to = focus;
  if (dt > 0) measure(eye, him - dvec3(0, focus_h, 0), dt);
}

void CameraRig::frame(const std::optional<vec3>& target, double turn, double dt) {
  yaw += 1.8 * turn * dt;
  if (target) pitch = unchosen(world.ground, at, pitch);
  camera.angle = angle;
  if (stands()) return;
  if (flight && target) return fly(dvec3(*target) + dvec3(0, focus_h, 0), dt);
  const Ground& ground = world.ground;
  const auto room = [&](const vec3& p) { return ground.crypt.ready && ground.tower.ready ? closed_at(ground, dvec3(p)) : Closed(); };
  if (target) {
    const vec3 him = *target + vec3(0, focus_h, 0);
    const Closed his = room(him);
    at += ((keeps_eye_in(his) ? off_the_walls(ground, his, him) : him) - at) * std::min(1.0, 10 * dt);
  }
  shake = std::max(0.0, shake - 0.6 * dt);
  const Closed here = room(at);
  const bool walled = target && keeps_eye_in(here);
  const dvec3 focus = at, off = walled ? over_him(ground, here, focus, orbit(pitch)) : orbit(pitch);
  cur_off += (off - cur_off) * std::min(1.0, (length(off) < length(cur_off) ? 14 : 4) * dt);
  dvec3 eye = walled ? focus + within_walls(ground, here, focus, cur_off, length(dvec3(camera.at) - focus), dt) : focus + cur_off;
  if (walled) aside = aside_speed = dvec3(0);
  else if (target) eye = above_ground(glided(eye, focus + usable(cur_off), dt));
  else eye = above_ground(eye);
  if (shake > 0) {
    // From one random place to the next, as often at any frame rate: a new one in each frame would be a buzz that makes people sick.
    const double t = SHAKES * seconds_now();
    for (int i = 0; i < 3; ++i) {
      const auto place = [&](double number) { return Random(u64(number) * 3 + u64(i)).real(-0.5, 0.5); };
      eye[i] += mix(place(std::floor(t)), place(std::floor(t) + 1), smoothstep(0, 1, t - std::floor(t))) * shake;
    }
    eye = walled ? focus + within_walls(ground, here, focus, eye - focus, INFINITY, 0) : above_ground(eye);
  }
  if (length(eye - focus) < 0.01) return;
  look(eye, focus);
  if (target && dt > 0) measure(eye, *target, dt);
}

/// With a wall at his back it stands nearly over him. Then it looks ahead of him, and wider: he still sees where he goes.
void CameraRig::look(dvec3 eye, dvec3 focus) {
  constexpr double STEEPEST = 1.3, WIDER = 15;  // radians; degrees for each metre ahead
  const double level = std::hypot(eye.x - focus.x, eye.z - focus.z), ahead = std::max(0.0, (eye.y - focus.y) / std::tan(std::max(STEEPEST, -pitch)) - level);
  camera.at = eye;
  camera.to = focus - dvec3(std::sin(yaw), 0, std::cos(yaw)) * ahead;
  camera.angle += WIDER * ahead;
}

void CameraRig::measure(dvec3 eye, dvec3 him, double dt) {
  const dvec3 apart = him - eye, eye_speed = (eye - last.eye) / dt, apart_speed = (apart - last.apart) / dt;
  const double pace = std::hypot(last.eye_speed.x, last.eye_speed.z);
  if (last.known && pace > 2) {
    judder.camera += length(eye_speed - last.eye_speed) / pace;
    judder.him += length(apart_speed - last.apart_speed) / pace;
    ++judder.n;
  }
  last = {eye, apart, eye_speed, apart_speed, true};
}
