// Smooth hills out of nothing: the same on every machine.
#pragma once
#include "engine/base/numbers.h"

/// Smooth simplex noise, summed in octaves of double frequency and half height. About -1 to 1.
class Noise {
 public:
  constexpr Noise() = default;
  constexpr Noise(u32 seed, double frequency, int octaves) : seed(seed), frequency(frequency), octaves(octaves) {}
  double operator()(double x, double z) const;

 private:
  u32 seed = 0;
  double frequency = 0.01;
  int octaves = 5;
};
