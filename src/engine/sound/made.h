// Sounds that the program makes by itself.
#pragma once
#include "engine/sound/sound.h"

/// `wave`: the sample, from -1 to 1, at so many seconds.
inline Clip made_sound(Sound& sound, double seconds, auto wave) {
  constexpr int RATE = 22050;
  std::vector<std::int16_t> samples(size_t(seconds * RATE));
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = std::int16_t(clamp(wave(double(i) / RATE), -1, 1) * 32000);
  return sound.make(samples, RATE);
}
