#include "game/hub/regions/programs.h"
#include <algorithm>
#include "engine/base/text.h"
#include "game/land/places/raid/plots.h"
#include "game/land/district/place.h"
#include "game/land/ground/ground.h"
#include "game/land/passage/road.h"
#include "game/land/places/expeditions/expeditions.h"

namespace regions {
namespace {
constexpr const char* NAMES[COUNT] = {"Vale", "Jungla", "Cybercity", "Nouă Hotare", "Districtul 77"};
constexpr i64 PORTS[2][COUNT] = {{0, 4, 5, 9, 11}, {6, 7, 8, 10, 12}};  // of the first two channels
enum { VALE, JUNGLA, CYBER, BASM, TERMINAL };

int number(std::string_view region) { return int(std::find(KEYS, KEYS + COUNT, region) - KEYS); }  // COUNT: none
size_t digits_at(std::string_view program) { return program.find_last_not_of("0123456789") + 1; }

/// The Valley's two passages: whoever is far enough along one has left it.
constexpr struct { int to; dvec2 from, until; double reach; } PASSAGES[] = {
    {JUNGLA, Lands::GORGE_A, Lands::GORGE_B, Lands::GORGE_W + 8}, {CYBER, Lands::TUNNEL_A, Lands::TUNNEL_B, Lands::TUNNEL_W + 6}};
}  // namespace

std::string lock_file(std::string_view program) { return program == MAIN ? "server.lock" : phrase("server_%s.lock", program); }
std::string prog(std::string_view region, i64 channel) { return std::string(region) + (channel > 1 ? std::to_string(channel) : ""); }
std::string land_of(std::string_view program) { return std::string(program.substr(0, digits_at(program))); }
i64 chan_of(std::string_view program) { return std::max<i64>(1, to_whole(program.substr(digits_at(program)))); }
std::string land_name(std::string_view program) {
  const int r = number(land_of(program));
  return r == COUNT ? std::string(program) : NAMES[r];
}
std::string name_of(std::string_view program) {
  return number(land_of(program)) == COUNT ? std::string(program) : phrase("%s CH%d", land_name(program), chan_of(program));
}

i64 offset_of(std::string_view program) {
  const int r = number(land_of(program));
  const i64 c = chan_of(program);
  if (r == COUNT) return 0;
  if (c <= 2) return PORTS[c - 1][r];
  return r == BASM ? 60 + c : r == TERMINAL ? 70 + c : 20 + 3 * (c - 3) + r;
}

Channels::Channels(std::string_view given) {
  const auto read = [](std::string_view text) { return std::clamp<i64>(to_whole(text), 1, MOST_CHANNELS); };
  if (given.empty()) return;
  if (given.find(':') == given.npos) std::fill(counts, counts + COUNT, read(given));
  else
    for (const std::string_view pair : split(given, ',')) {
      const size_t colon = std::min(pair.find(':'), pair.size());
      const int r = number(trim(pair.substr(0, colon)));
      if (r < COUNT) counts[r] = read(pair.substr(std::min(colon + 1, pair.size())));
    }
}
i64 Channels::operator[](std::string_view region) const {
  const int r = number(region);
  return r == COUNT ? 1 : counts[r];
}
std::string Channels::text() const {
  std::string all;
  for (int r = 0; r < COUNT; ++r) all += phrase("%s%s:%d", r ? "," : "", KEYS[r], counts[r]);
  return all;
}
std::vector<std::string> Channels::programs() const {
  std::vector<std::string> all;
  for (i64 c = 1; c <= MOST_CHANNELS; ++c)
    for (int r = 0; r < COUNT; ++r) if (c <= counts[r]) all.push_back(prog(KEYS[r], c));
  return all;
}

std::string region_of(const Ground& ground, const vec3& place, std::string_view now) {
  const double x = place.x, z = place.z;
  const dvec2 p(x, z);
  /// Past a border, which lies further on for who comes than for who is there.
  const auto past = [now](double along, double there, double coming, int r) { return along > (now == KEYS[r] ? there : coming); };
  if (district::contains(x, z)) return KEYS[TERMINAL];
  if (district::on_bridge(x, z) || district::in_void(x, z)) return KEYS[past(-x, -district::SWAP_X - 6, -district::SWAP_X + 6, TERMINAL) ? TERMINAL : CYBER];
  if (const int copy = expeditions::footprint(x, z); copy >= 0) return EXPEDITIONS[copy / expeditions::SLOTS].region;
  if (x > raid::X0 - raid::STEP) return MAIN;
  if (passage::near(x, z, 110)) return KEYS[past(x, 300, 316, BASM) ? BASM : VALE];
  if (Marches::contains(x, z)) return KEYS[BASM];
  if (ground.crypt.in_cave(x, z) || ground.tower.inside(place)) return MAIN;
  for (const auto& way : PASSAGES)
    if (const OnSegment on = on_segment(p, way.from, way.until); on.distance < way.reach) return KEYS[past(on.t, 0.44, 0.56, way.to) ? way.to : VALE];
  if (length(p) < (now.empty() || now == MAIN ? 266 : 258)) return MAIN;
  return KEYS[length(p - Lands::JUNGLE) < length(p - Lands::CYBER) ? JUNGLA : CYBER];
}
}  // namespace regions
