/*
 * Turns the places where figures are seen into speeds, and compares each speed with the mean of
 * the five around it. next_frame() has to be called once before the sightings of a frame, since
 * see() knows a gap by the frame's number. told() only reads what was gathered, and gives zeros
 * when nobody moved long enough.
 */
#include "game/hub/measure/screen/judder.h"
#include <algorithm>
#include <numeric>

namespace {
constexpr double WALKS = 0.8, STANDS = 0.3;  // metres a second
constexpr double JERK = 0.25;
}  // namespace

void Judder::see(i64 who, const vec3& at, double dt) {
  const auto [known, fresh] = tracks.try_emplace(who, Track{at, frame});
  Track& t = known->second;
  // A new row keeps the leap from the old place from counting as a speed.
  if (fresh || t.frame != frame - 1) t.speeds.emplace_back();
  else t.speeds.back().push_back(distance(at, t.at) / std::max(dt, 0.0001));
  t.at = at, t.frame = frame;
}

Judder::Told Judder::told() const {
  Told told;
  std::vector<double> strays;
  for (const auto& [who, track] : tracks) {
    told.figures += std::any_of(track.speeds.begin(), track.speeds.end(), [](const auto& s) { return !s.empty(); });
    for (const std::vector<double>& speeds : track.speeds)
      for (size_t i = 2; i + 2 < speeds.size(); ++i) {
        // Speeds of 1, 1, 2, 1, 1 have a pace of 1.2, so the middle one strays by 0.8 / 1.2 =
        // 0.67, a jerk.
        const double pace = std::accumulate(&speeds[i - 2], &speeds[i + 3], 0.0) / 5;
        // Both ends of the five must be moving, or each start and stop would count as a jerk.
        if (pace > WALKS && speeds[i - 2] > STANDS && speeds[i + 2] > STANDS) strays.push_back(std::abs(speeds[i] - pace) / pace);
      }
  }
  if (strays.empty()) return told;
  std::sort(strays.begin(), strays.end());
  told.moving = i64(strays.size());
  told.jerks = strays.end() - std::upper_bound(strays.begin(), strays.end(), JERK);
  told.median = strays[strays.size() / 2];
  told.p90 = strays[size_t(double(strays.size()) * 0.9)];
  return told;
}
