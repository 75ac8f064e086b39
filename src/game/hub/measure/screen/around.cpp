// What stands round the own figure, piece by piece.
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/hub/measure/screen/census.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

namespace {
using draw::Standing;
constexpr size_t NEAREST = 12;
constexpr double WITHIN = 1.2, MIDDLE = 0.8, LARGEST = 6;  // metres

std::string point(const vec3& p) { return phrase("(%.2f, %.2f, %.2f)", p.x, p.y, p.z); }
std::string mesh_of(const Standing& s) {
  const std::string file = draw::lodtiers_path(*s.shape);
  return file.empty() ? s.shape->name : file;
}
/// Looks with the words that make them clear.
std::string worn(const Standing& s) {
  std::string all;
  for (const draw::Material& m : s.worn) {
    const std::vector<std::string_view> words = split(std::string_view(m.look()), ' ');
    const auto is = [&](std::string_view word) { return contains(words, word); };
    all += phrase("%s%s/%s", all.empty() ? "" : ",", words[0], is("added") ? "added" : is("blended") ? "blended" : is("cut") ? "cut" : "solid");
  }
  return all.empty() ? "-" : all;
}
/// All but the sky.
std::vector<Standing> shown(Screen& screen) {
  std::vector<Standing> all = screen.scene.standing();
  std::erase_if(all, [](const Standing& s) { return !s.shown || s.maker == "sky"; });
  return all;
}
}  // namespace

void tell_nearest(Screen& screen) {
  const draw::Thing mine = screen.bodies.of(screen.player)->thing();
  std::vector<std::pair<double, std::string>> found;
  for (const Standing& s : shown(screen)) {
    if (s.root == mine) continue;
    found.emplace_back(distance(s.middle, screen.drawn_at), phrase("%s %s parent=%s mats=%s", kind_of(s), mesh_of(s), cut(s.maker, 20), worn(s)));
  }
  std::sort(found.begin(), found.end());
  for (size_t i = 0; i < std::min(NEAREST, found.size()); ++i) say("NEAR %.0fm %s", found[i].first, found[i].second);
}

void tell_own_pieces(Screen& screen) {
  const draw::Thing mine = screen.bodies.of(screen.player)->thing();
  for (const Standing& s : shown(screen)) {
    const vec3 size = s.thing.box().size();
    if (distance(s.middle, screen.drawn_at + vec3(0, float(MIDDLE), 0)) > WITHIN || glm::length(size) >= LARGEST) continue;
    const std::string way = s.maker + "/" + s.shape->name;
    say("DUMPME %s mine=%s c=%s s=%s mesh=%s", way.size() > 90 ? way.substr(way.size() - 90) : way, s.root == mine ? "true" : "false",
        point(s.middle - screen.drawn_at), point(size), mesh_of(s));
  }
}
