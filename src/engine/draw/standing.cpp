#include "engine/draw/standing.h"
#include "engine/base/text.h"
#include "engine/draw/particles.h"
#include "engine/draw/scene_parts.h"

namespace draw {

std::string maker_name(const char* source) {
  std::vector<std::string_view> way = split(source ? source : "", '/');
  std::erase(way, "screen");
  const std::string_view file = way.back().substr(0, way.back().find('.'));
  return way.size() > 1 ? std::string(way[way.size() - 2]) + "/" + std::string(file) : std::string(file);
}

Thing Thing::on() const { return *this ? home->thing(home->nodes[number].parent) : Thing(); }
std::string Thing::maker() const { return *this ? maker_name(home->nodes[number].maker) : ""; }

std::vector<Standing> Scene::standing() {
  settle();
  std::vector<Standing> all;
  for (u32 i = 0; i < nodes.size(); ++i) {
    const Node& n = nodes[i];
    if (!n.used || !n.shape || forms_of[i] < 0) continue;
    Standing s{
        .thing = thing(i),
        .on = thing(n.parent),
        .maker = maker_name(n.maker),
        .shape = n.shape,
        .copies = n.crowd ? n.crowd->shown : 0,
        .shown = bool(flags[i] & SEEN),
        .until = until[i],
    };
    for (const int part : forms[size_t(forms_of[i])].levels[0].parts) {
      s.worn.push_back(parts[size_t(part)].surface.material);
      s.casts |= !(parts[size_t(part)].traits & (ADDED | BLENDED | SHADOWLESS)) && !(flags[i] & NO_SHADOW);
    }
    for (i64 p = i; p >= 0; p = nodes[size_t(p)].parent) s.alive |= nodes[size_t(p)].alive, s.root = thing(p);
    s.middle = {x[i], y[i], z[i]};
    s.from = n.from, s.bias = n.simple ? SIMPLE : 1;
    all.push_back(std::move(s));
  }
  return all;
}

std::map<std::string, Made> Scene::made() const {
  std::unordered_map<const char*, Made> all;
  for (const Node& n : nodes) {
    if (!n.used) continue;
    Made& m = all[n.maker];
    ++m.things;
    m.moved += n.moved_in == frames;
    m.posed += n.posed_in == frames;
  }
  std::map<std::string, Made> named;  // one source may have several texts for its name
  for (const auto& [maker, m] : all) {
    Made& to = named[maker_name(maker)];
    to = {to.things + m.things, to.moved + m.moved, to.posed + m.posed};
  }
  return named;
}

std::vector<Spraying> Scene::sprays() const {
  std::vector<Spraying> all;
  for (const auto& e : emitters) if (e->place) all.push_back({maker_name(nodes[e->place.number].maker), e->place.at(), e->most(), e->emits()});
  return all;
}

std::string lodtiers_path(const Shape& mesh) {
  constexpr std::string_view FILE = ".glb";
  if (const size_t end = mesh.name.find(FILE); end != std::string::npos) return mesh.name.substr(0, end + FILE.size());
  return mesh.kept.empty() ? "" : lodtiers_path(*mesh.kept[0]);
}

}  // namespace draw
