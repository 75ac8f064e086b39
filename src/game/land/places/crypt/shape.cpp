#include "game/land/places/crypt/shape.h"
#include "engine/base/log.h"
#include "game/land/ground/ground.h"

void CryptShape::set_up(const Ground& ground) {
  const dvec3 before = world(0, 0, MOUTH_Z - 5);
  floor = ground.shape_height(before.x, before.z);
  ready = true;
  const dvec3 mouth = world(0, 0, MOUTH_Z);
  say("CRYPT floor at %.2f, mouth at %s", floor, phrase("(%.1f, %.1f, %.1f)", mouth.x, mouth.y, mouth.z));
}

double CryptShape::outside(double x, double z, double grow) {
  double least = INFINITY;
  for (const Floor& f : FLOORS) {
    const dvec2 out(std::max({0.0, f.x0 - grow - x, x - f.x1 - grow}), std::max({0.0, f.z0 - grow - z, z - f.z1 - grow}));
    least = std::min(least, length(out));
  }
  return least;
}

bool CryptShape::near(double x, double z, double margin) const {
  if (x < -275 || x > -175 || z < -75 || z > 75) return false;
  const dvec3 l = local({x, 0, z});
  return l.z >= MOUTH_Z - margin - 4 && outside(l.x, l.z, 1) <= margin;
}
bool CryptShape::in_cave(double x, double z) const { return local({x, 0, z}).z >= MOUTH_Z && level_here(x, z); }
bool CryptShape::level_here(double x, double z) const {
  if (x < -265 || x > -195 || z < -60 || z > 62) return false;
  const dvec3 l = local({x, 0, z});
  return l.z < MOUTH_Z ? l.z > MOUTH_Z - 3 && std::abs(l.x) <= DOOR + 0.5 : outside(l.x, l.z, 1) <= 0;
}
bool CryptShape::cut_here(double x, double z) const {
  const dvec3 l = local({x, 0, z});
  return l.z >= MOUTH_Z && outside(l.x, l.z, 1) <= CUT;
}
bool CryptShape::in_hall(double x, double z, int hall) const {
  const dvec3 l = local({x, 0, z});
  const Hall& h = HALLS[hall];
  return std::abs(l.x - h.centre) < h.half_length && std::abs(l.z) < h.half_width;
}

double CryptShape::shape(double x, double z, double h, bool uncut) const {
  if (!ready || x < -290 || x > -170 || z < -95 || z > 95) return h;
  const dvec3 l = local({x, 0, z});
  const double away = outside(l.x, l.z, 1), before = MOUTH_Z - l.z;
  // The mountain over the cave, a face of rock over the mouth,
  h = std::max(h, floor + 15 - std::max(0.0, away - CUT) * 0.7 - std::max(0.0, before) * 3.5);
  // a level apron before it,
  if (before > -0.5) h = mix(h, floor, (1 - smoothstep(3.5, 8, std::abs(l.x))) * (1 - smoothstep(8, 14, before)));
  // and the room for the cave itself.
  if (!uncut && before <= 0 && away <= CUT) h = floor - 0.6 * smoothstep(MOUTH_Z, MOUTH_Z + 3, l.z);
  return h;
}
