// What is there to draw round the camera: by kinds of monsters, villagers, still pieces, and by who put them into the world.
#include <set>
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/measure/screen/census.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

namespace {
using draw::Standing;
constexpr double STILL = 300, REACH = 400;  // metres from the camera
constexpr i64 HEAVY = 5000;                 // triangles
constexpr size_t ROWS = 25;

std::string name_of(const Standing& s) {
  const std::string file = mesh_file(*s.shape);
  return !file.empty() ? file : !s.shape->name.empty() ? s.shape->name : kind_of(s);
}
double far(const Screen& screen, const Standing& s) { return distance(s.middle, screen.view.camera.at); }
std::string told(const std::map<std::string, i64>& counts) {
  Map map;
  for (const auto& [name, count] : counts) map.add(name, count);
  return to_json(map);
}

void tell_monsters(Screen& screen, const std::vector<Standing>& all) {
  struct Sort { i64 count = 0, pieces = 0; double farthest = 0; };
  std::map<std::string, Sort> kinds;
  screen.fight->mobs.each([&](const Mob& m) {
    const draw::Thing body = m.shape->thing();
    if (!body.shown()) return;
    Sort& kind = kinds[m.row().key];
    ++kind.count;
    kind.farthest = std::max(kind.farthest, double(distance(m.at, screen.view.camera.at)));
    for (const Standing& s : all) {
      if (!s.shown || !(s.root == body)) continue;
      ++kind.pieces;
      for (const draw::Surface& surface : s.shape->levels[0].surfaces)
        if (surface.count / 3 > HEAVY) say("MOBPIECE %s %s %d", m.row().key, name_of(s), surface.count / 3);
    }
  });
  for (const auto& [key, kind] : kinds) say("MOBCENSUS %-12s n=%d geo=%d farthest=%.0fm", key, kind.count, kind.pieces, kind.farthest);
}

void tell_villagers(Screen& screen, const std::vector<Standing>& all) {
  std::vector<draw::Thing> people;
  i64 pieces = 0;
  for (const Standing& s : all) {
    if (!s.alive || s.maker != "villagers/villagers") continue;
    if (!contains(people, s.root)) people.push_back(s.root);
    pieces += s.shown;
  }
  say("NPCCENSUS npcs=%d geo=%d players=%d", people.size(), pieces, screen.main.players.size());
}

void tell_still(Screen& screen, const std::vector<Standing>& all) {
  std::map<std::string, i64> near, sorts;
  for (const Standing& s : all) {
    if (s.alive) continue;
    if (s.shown && far(screen, s) < STILL) ++near[phrase("%s:%s/%s", kind_of(s), name_of(s), cut(s.maker, 14))];
    ++sorts[phrase("%s:%s/%d vr=%.0f sh=%s", kind_of(s), mesh_file(*s.shape).empty() ? "made" : "model", s.shape->levels[0].surfaces.size(),
                   s.until < 1e8 ? s.until : 0, s.casts ? "on" : "off")];
  }
  std::vector<std::pair<i64, std::string>> most;
  for (const auto& [key, count] : near) most.emplace_back(-count, key);
  std::sort(most.begin(), most.end());
  for (size_t i = 0; i < std::min(ROWS, most.size()); ++i) say("STATICCENSUS %-50s %d", most[i].second, -most[i].first);
  say("SBCENSUS %s", told(sorts));
}

void tell_makers(Screen& screen, const std::vector<Standing>& all) {
  struct Part {
    i64 pieces = 0, surfaces = 0, crowds = 0, casts = 0;
    std::set<const draw::Shape*> meshes{};
    std::vector<draw::Material> materials{};
  };
  std::map<std::string, Part> parts;
  std::map<std::string, i64> city;
  for (const Standing& s : all) {
    if (!s.shown || far(screen, s) >= std::min(s.until, REACH)) continue;
    Part& p = parts[s.maker];
    ++p.pieces;
    p.surfaces += i64(s.worn.size());
    p.crowds += s.copies > 0;
    p.casts += s.casts;
    p.meshes.insert(s.shape.get());
    for (const draw::Material& m : s.worn) {
      if (!contains(p.materials, m)) p.materials.push_back(m);
      if (s.maker.starts_with("city/")) ++city[m.look()];
    }
  }
  say("CYBERMATS %s", told(city));
  for (const auto& [maker, p] : parts)
    if (p.pieces > 20)
      say("DRAWCENSUS %-22s geo_in_400m=%d surfaces=%d distinct_meshes=%d distinct_mats=%d multimesh=%d shadow=%d",
          maker, p.pieces, p.surfaces, p.meshes.size(), p.materials.size(), p.crowds, p.casts);
}
}  // namespace

void tell_draw_census(Screen& screen) {
  const std::vector<Standing> all = screen.scene.standing();
  tell_monsters(screen, all);
  tell_villagers(screen, all);
  tell_still(screen, all);
  tell_makers(screen, all);
}
