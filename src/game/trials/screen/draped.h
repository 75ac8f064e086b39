// A square that lies on the land, a hand over it, for what glows on the ground there.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"

inline draw::Mesh draped(const Ground& ground, const vec3& at, double side) {
  draw::Mesh m = draw::plane(vec2(float(side)), 14, 14);
  for (draw::Corner& c : m.corners) c.place.y = float(ground.height_at(at.x + c.place.x, at.z + c.place.z) - at.y + 0.12);
  return m;
}
