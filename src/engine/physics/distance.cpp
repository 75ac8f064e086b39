#include <limits>
#include "engine/physics/mover.h"

namespace {
constexpr double NEVER = std::numeric_limits<double>::infinity();

dvec3 way_from_triangle(const Part& part, dvec3 d) {
  // The points of the triangle are s u + t v with s, t >= 0 and s + t <= 1.
  const dvec3 u = part.axis[0], v = part.axis[1];
  const double uu = part.half.x, uv = part.half.y, vv = part.half.z;
  const double du = dot(d, u), dv = dot(d, v);
  const double area = uu * vv - uv * uv, s = vv * du - uv * dv, t = uu * dv - uv * du;
  if (s >= 0 && t >= 0 && s + t <= area) return d - u * (s / area) - v * (t / area);

  // Outside of one or two edges. The nearest point is on one of those.
  dvec3 nearest = d;
  double least = NEVER;
  const auto edge = [&](double along_u, double along_v) {
    const dvec3 way = d - u * along_u - v * along_v;
    if (dot(way, way) < least) { least = dot(way, way); nearest = way; }
  };
  if (s < 0) edge(0, clamp(dv / vv, 0, 1));
  if (t < 0) edge(clamp(du / uu, 0, 1), 0);
  if (s + t > area) {
    const double along = clamp((dv - du + uu - uv) / (uu - 2 * uv + vv), 0, 1);
    edge(1 - along, along);
  }
  return nearest;
}

/// From the nearest point of a part to p, or zero inside. Of a capsule only the axis counts.
dvec3 way_from(const Part& part, dvec3 p) {
  const dvec3 d = p - part.centre, half = part.half;
  switch (part.kind) {
    case Part::BOX:
    case Part::WEDGE: {
      const dvec3 at(dot(d, part.axis[0]), dot(d, part.axis[1]), dot(d, part.axis[2]));
      dvec3 nearest = glm::clamp(at, -half, half);
      if (part.kind == Part::WEDGE && at.y * half.x > at.x * half.y) {  // above the slope
        const double along = clamp((at.x * half.x + at.y * half.y) / (sqr(half.x) + sqr(half.y)), -1, 1);
        nearest.x = half.x * along;
        nearest.y = half.y * along;
      }
      const dvec3 way = at - nearest;
      return part.axis[0] * way.x + part.axis[1] * way.y + part.axis[2] * way.z;
    }
    case Part::CYLINDER: {
      const double off = std::sqrt(sqr(d.x) + sqr(d.z));  // from the axis
      const double out = off > half.x ? (off - half.x) / off : 0;
      return dvec3(d.x * out, d.y - clamp(d.y, -half.y, half.y), d.z * out);
    }
    case Part::CAPSULE: {
      const double length2 = dot(part.axis[0], part.axis[0]);
      const double along = length2 > 0 ? clamp(dot(d, part.axis[0]) / length2, 0, 1) : 0;
      return d - part.axis[0] * along;
    }
    case Part::TRIANGLE:
    case Part::GROUND: break;
  }
  return way_from_triangle(part, d);
}

/// For a core that pierces a part, so that there is no nearest point: the shortest way out through one of its faces. Returns
/// how far that is, below zero.
double way_out(const Part& part, dvec3 foot, double length, dvec3& normal) {
  const dvec3 d = foot - part.centre, half = part.half;
  double least = NEVER;
  const auto face = [&](dvec3 n, double height) {
    const double depth = height - dot(n, d) - std::min(0.0, n.y * length);
    if (depth < least) { least = depth; normal = n; }
  };
  switch (part.kind) {
    case Part::WEDGE:
      face(normalize(part.axis[1] * half.x - part.axis[0] * half.y), 0);
      [[fallthrough]];
    case Part::BOX:
      for (int i = 0; i < 3; ++i) {
        face(part.axis[i], half[i]);
        face(-part.axis[i], half[i]);
      }
      break;
    case Part::CYLINDER: {
      const double off = std::sqrt(sqr(d.x) + sqr(d.z));
      face(off > 0 ? dvec3(d.x / off, 0, d.z / off) : dvec3(1, 0, 0), half.x);
      face({0, 1, 0}, half.y);
      face({0, -1, 0}, half.y);
      break;
    }
    case Part::CAPSULE: {
      const dvec3 side(part.axis[0].z, 0, -part.axis[0].x);
      face(dot(side, side) > 0 ? normalize(side) : dvec3(1, 0, 0), 0);
      break;
    }
    case Part::TRIANGLE:
    case Part::GROUND: {
      const dvec3 n = normalize(cross(part.axis[1], part.axis[0]));
      face(n, 0);
      face(-n, 0);
      break;
    }
  }
  return -least;
}
}  // namespace

double distance(const Part& part, dvec3 foot, double length, dvec3& normal) {
  if (part.kind == Part::GROUND) {  // who sticks in it is lifted out, never pushed through
    const dvec3 d = foot - part.centre, u = part.axis[0], v = part.axis[1];
    const double s = d.x / u.x, t = d.z / v.z, under = s * u.y + t * v.y - d.y;
    if (under > 0 && under < length && s >= 0 && t >= 0 && s + t <= 1) {
      normal = normalize(dvec3(-u.y / u.x, 1, -v.y / v.z));
      return -under * normal.y;
    }
  }
  // The core is nearest where the nearest point of the part is level with it: further down that point is above, further up below.
  dvec3 way = way_from(part, foot);
  if (way.y < -TINY && length > 0) {
    double low = 0, high = length, last = 0, last_y = way.y, at = length;
    way = way_from(part, foot + dvec3(0, at, 0));
    const bool between = way.y > 0;
    // way.y rises with the height in a few straight pieces. Aim by the last two points.
    for (int i = 0; between && i < 60 && std::abs(way.y) > 1e-10; ++i) {
      double next = at - way.y * (at - last) / (way.y - last_y);
      if (!(next > low && next < high)) next = (low + high) / 2;
      last = at;
      last_y = way.y;
      at = next;
      way = way_from(part, foot + dvec3(0, at, 0));
      (way.y < 0 ? low : high) = at;
    }
  }
  const double apart = glm::length(way);
  if (apart < 1e-9) return way_out(part, foot, length, normal) - part.round;
  normal = way / apart;
  return apart - part.round;
}
