// Where an outfit ends, for what is worn on it or grows out of it.
#pragma once
#include <array>
#include <string>
#include "engine/base/numbers.h"

class ProgramFiles;

struct Clothes {
  vec3 back{0, 1.36f, -0.16f};            // behind his shoulder blades
  vec3 shoulder{-0.21f, 1.52f, -0.04f};   // the top of the right one
  std::array<float, 3> breast{0.18f, 0.18f, 0.18f};  // how far it stands out: in the middle, at his heart, across from it

  /// As art/figures.py measured it; a bare body's for an unknown one.
  static const Clothes& of(const ProgramFiles& files, const std::string& outfit);
};
