// The four sounds of fights and water, made by the program itself.
#pragma once
#include <map>
#include "engine/base/random.h"
#include "engine/sound/sound.h"

class FightSounds {
 public:
  explicit FightSounds(Sound& sound);
  /// "swing", "hit", "hurt" or "splash", never twice at quite the same pitch.
  void play(const std::string& name);

 private:
  Sound& sound;
  std::map<std::string, Clip> clips;
  Random random{fresh_seed()};
};
