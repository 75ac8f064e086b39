// What a place sounds like by itself: fires, drops, a chain. Each begins anew some time after its end; of one sound the nearest two are
// heard at once.
//
//   voices.all = {{"assets/crypt/drop_0.ogg", at, 6, {.close = 4, .reach = 26}}};
//   each frame in which somebody is there: voices.step(dt);
#pragma once
#include "engine/base/random.h"
#include "engine/sound/sound.h"

struct PlaceVoice {
  std::string clip;
  vec3 at;
  double pause;            // seconds, half as long to half as long again; 0: none
  Shot how;
  double waits = 0;        // seconds
  Sound::Voice now = 0;
};

class PlaceVoices {
 public:
  explicit PlaceVoices(Sound& sound) : sound(sound) {}
  std::vector<PlaceVoice> all;
  void step(double dt);

 private:
  Sound& sound;
  Random random{fresh_seed()};
};
