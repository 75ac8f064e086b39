#include "game/trials/screen/place_voices.h"
#include <algorithm>

void PlaceVoices::step(double dt) {
  constexpr i64 AT_ONCE = 2;
  constexpr double BETWEEN = 2;  // seconds from one to the next of its kind: together they would sound like one
  std::sort(all.begin(), all.end(), [ear = sound.listener()](const PlaceVoice& a, const PlaceVoice& b) { return distance(a.at, ear) < distance(b.at, ear); });
  for (PlaceVoice& v : all) {
    if (sound.playing(v.now) || (v.waits -= dt) > 0) continue;
    if (std::count_if(all.begin(), all.end(), [&](const PlaceVoice& o) { return o.clip == v.clip && sound.playing(o.now); }) >= AT_ONCE) continue;
    v.now = sound.play_at(v.at, sound.load(v.clip), v.how);
    if (v.now) for (PlaceVoice& o : all) if (o.clip == v.clip) o.waits = std::max(o.waits, BETWEEN);
    v.waits = v.pause * random.real(0.5, 1.5);
  }
}
