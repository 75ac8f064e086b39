// The four sounds of fights and water, made by the program itself.
#pragma once
#include <array>
#include <map>
#include "engine/base/random.h"
#include "engine/sound/sound.h"

class FightSounds {
 public:
  /// A phone's speaker plays next to nothing below 300 Hz: `small` makes heavy sounds rough, so that their overtones are heard.
  FightSounds(Sound& sound, bool small);
  /// "swing", "hit", "hurt" or "splash", never twice at quite the same pitch. The seventh at once cuts off the first.
  void play(const std::string& name);
  /// The same, from where it happens. `deep`: 1 as it is, below it a heavier thing. Where many fight, what is louder drowns it.
  void play_at(vec3 at, const std::string& name, double db = 0, double deep = 1);

 private:
  struct Heard { double at, loud; };  // seconds, decibels
  Sound& sound;
  std::array<Sound::Voice, 6> own{};
  size_t next = 0;         // of them
  std::vector<Heard> lately;  // of those that come from somewhere
  std::map<std::string, Clip> clips;
  Random random{fresh_seed()};
};
