#include "game/ui/camera/screen/rig.h"
#include "engine/base/random.h"
#include "game/land/ground/world.h"

namespace {
constexpr double CAMERA_RADIUS = 0.18, MARGIN = 0.02;
constexpr Layers KEEPS_OUT = WORLD | LIDS | CAMERA;
constexpr double LOWEST = -1.25, HIGHEST = -0.08;  // of the pitch
}  // namespace

bool CameraRig::hear(const Event& e, const Window& window) {
  if (e.kind == Event::MOVE && window.held(RIGHT_BUTTON)) {
    yaw -= 0.006 * sens * e.by.x;
    pitch = clamp(pitch - 0.005 * sens * e.by.y, LOWEST, HIGHEST);
    return true;
  }
  if (e.kind != Event::WHEEL) return false;
  dist = clamp(dist - 0.8 * e.by.y, 3.5, 22);
  return true;
}

dvec3 CameraRig::orbit(double e) const { return dvec3(std::sin(yaw) * std::cos(e), -std::sin(e), std::cos(yaw) * std::cos(e)) * dist; }

bool CameraRig::clear(dvec3 p) const { return world.solids.overlap(p, CAMERA_RADIUS + MARGIN, KEEPS_OUT).empty(); }

/// Outdoors the camera climbs over what is in its way; in the tunnel it comes closer along its line.
dvec3 CameraRig::usable(dvec3 off) const {
  const dvec3 focus = at;
  const double radius = length(off);
  if (world.ground.lands.ready && Lands::in_tunnel(focus.x, focus.z)) {
    if (radius < 0.01) return off;
    const Hit hit = world.solids.sweep(focus, focus + off, CAMERA_RADIUS + MARGIN, KEEPS_OUT);
    return hit ? off * std::max(0.0, hit.distance / radius - 0.02 / radius) : off;
  }
  if (clear(focus + off)) return off;
  const double direction = std::atan2(off.x, off.z), elevation = -std::asin(clamp(off.y / std::max(radius, 0.001), -1, 1));
  for (int i = 1; i <= 14; ++i) {
    const double e = std::max(-1.55, elevation - 0.1 * i);
    const dvec3 higher = dvec3(std::sin(direction) * std::cos(e), -std::sin(e), std::cos(direction) * std::cos(e)) * radius;
    if (clear(focus + higher)) return higher;
  }
  for (int i = 1; i <= 64; ++i) if (const dvec3 up = off + dvec3(0, i, 0); clear(focus + up)) return up;
  return off;
}

void CameraRig::frame(const std::optional<vec3>& target, double turn, double dt) {
  yaw += 1.8 * turn * dt;
  if (target) at += (*target + vec3(0, focus_h, 0) - at) * std::min(1.0, 10 * dt);
  shake = std::max(0.0, shake - 0.6 * dt);
  const dvec3 off = orbit(pitch), want = target ? usable(off) : off;
  cur_off += (want - cur_off) * std::min(1.0, (length(want) < length(cur_off) ? 14 : 4) * dt);
  if (target) cur_off = usable(cur_off);

  const dvec3 focus = at;
  dvec3 eye = focus + cur_off;
  if (shake > 0) {
    static Random random(fresh_seed());
    for (int i = 0; i < 3; ++i) eye[i] += random.real(-0.5, 0.5) * shake;
  }
  if (!Lands::in_tunnel(eye.x, eye.z)) {
    const double low = eye.y;
    eye.y = std::max({eye.y, world.ground.height_at(eye.x, eye.z) + 0.7, WATER_Y + 0.45});
    if (target && eye.y != low) eye = focus + usable(eye - focus);
  }
  if (length(eye - focus) < 0.01) return;
  camera.at = eye;
  camera.to = focus;
  if (target && dt > 0) measure(eye, *target, dt);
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
