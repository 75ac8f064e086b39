// Many equal things, gathered by squares of land.
#pragma once
#include <map>
#include "engine/draw/scene.h"

/// Upright, turned and of that size.
inline mat4 placed(dvec3 at, double turn, double size = 1) {
  mat4 m = glm::mat4_cast(glm::angleAxis(float(turn), vec3(0, 1, 0))) * float(size);
  m[3] = vec4(vec3(at), 1);
  return m;
}

using Square = std::pair<i64, i64>;
/// Stands them in the scene, those of each square together.
inline std::vector<draw::Piece> by_square(draw::Scene& scene, const draw::ShapePtr& shape, const std::vector<draw::Copy>& all, double side,
                                          const draw::Material& look = {}, const char* maker = __builtin_FILE()) {
  std::map<Square, std::vector<draw::Copy>> squares;
  for (const draw::Copy& c : all) squares[{cell(c.at().x, side), cell(c.at().z, side)}].push_back(c);
  std::vector<draw::Piece> pieces;
  for (const auto& [square, copies] : squares) {
    pieces.push_back(scene.add(shape, look, vec3(0), maker));
    pieces.back().copies(copies);
  }
  return pieces;
}
