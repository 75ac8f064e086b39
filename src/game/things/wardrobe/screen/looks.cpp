#include "game/things/wardrobe/screen/looks.h"
#include "engine/base/text.h"
#include "engine/draw/art.h"
#include "engine/files/program.h"

namespace {
/// Where each hangs on the figure at rest; turned about the upright after it was tilted about his side.
struct Ornament { const char *model, *bone; vec3 at; double size = 1, turned = 0, tilted = 0; };
constexpr Ornament ORNAMENTS[] = {
    {},
    {"ex_back_sun", "chest", {0, 1.35f, -0.34f}},
    {"ex_back_circuit", "chest", {0, 1.35f, -0.34f}},
    {"fe_garlic", "pelvis", {0.24f, 0.52f, 0.02f}, 0.9, 0.5},
    {"fe_tusk", "pelvis", {0.27f, 0.5f, 0.06f}, 1.35, PI / 2, 0.5},
    {"fe_capra", "chest", {0, 1.08f, -0.24f}, 0.95, PI},
    {"fe_cross", "chest", {0, 1.15f, 0.2f}, 0.7},
    {"sp_snowdrop", "chest", {0.12f, 1.3f, 0.2f}, 0.75, 0, 0.3},
    {"sp_martisor", "chest", {-0.12f, 1.33f, 0.21f}},
    {"sp_egg", "pelvis", {-0.24f, 0.66f, 0.12f}, 2.2, 0, 0.3},
    {"sp_leafwreath", "head", {0, 1.74f, 0}, 1, 0, 0.12},
    {"sp_pelin", "pelvis", {-0.27f, 0.6f, 0.06f}, 1.1, 0, 0.25},
    {"sp_flowerwreath", "head", {0, 1.74f, 0}, 1, 0, 0.12},
    {"su_brand", "pelvis", {0.27f, 0.6f, 0}, 0.95, 0.35, 1.25},
};
constexpr const char* RELICS[] = {nullptr, "co97_sun", "co97_moon", "co97_wolf", "co97_egg", "co97_horn", "co97_lantern", "co97_book",
                                  "co97_compass", "co97_key", "co97_core", "co97_prism", "co97_hourglass", "fe_star"};

/// Three have room among the first bits, the others stand at the end.
int ornament_of(u32 bits) {
  const int n = int(bits >> 14 & 3), late = int(bits >> 26 & 15);
  return n ? n : late && late + 3 < int(std::size(ORNAMENTS)) ? late + 3 : 0;
}
int relic_of(u32 bits) {
  const int n = int(bits >> 16 & 15);
  return n < int(std::size(RELICS)) ? n : 0;
}
std::string ornament_file(int n) { return n ? phrase("assets/items/%s.glb", ORNAMENTS[n].model) : ""; }
std::string relic_file(int n) { return n ? phrase("assets/cosmetics/%s.glb", RELICS[n]) : ""; }
}  // namespace

bool Finery::here(draw::Art& art, u32 cosmetics) {
  bool all = true;
  for (const std::string& file : {ornament_file(ornament_of(cosmetics)), relic_file(relic_of(cosmetics))})
    if (!file.empty() && art.files.exists(file)) all &= bool(art.soon(file));
  return all;
}

void Finery::wear(draw::Figure& figure, u32 cosmetics) {
  draw::Art& art = figure.thing.scene()->art;
  if (const int n = ornament_of(cosmetics); std::exchange(ornament, n) != n) {
    ornament_thing.remove();
    const Ornament& o = ORNAMENTS[n];
    if (n && art.files.exists(ornament_file(n))) {
      const mat4 turned = glm::rotate(mat4(1), float(o.turned), vec3(0, 1, 0)) * glm::rotate(mat4(1), float(o.tilted), vec3(1, 0, 0));
      ornament_thing = figure.held(o.bone, {}, glm::translate(mat4(1), o.at) * glm::scale(turned, vec3(float(o.size))));
      ornament_thing.add(art.model(ornament_file(n)));
    }
  }
  if (const int n = relic_of(cosmetics); std::exchange(relic, n) != n) {
    relic_thing.remove();
    if (n && art.files.exists(relic_file(n))) {
      relic_thing = figure.thing.add(art.model(relic_file(n)));
      relic_thing.shadow(draw::Shadow::NONE);
      relic_thing.range(0, 70, 10);
    }
  }
}

void Finery::step(double dt) {
  time += dt;
  relic_thing.place(vec3(0.82f, float(1.65 + 0.07 * std::sin(1.7 * time)), 0));
  relic_thing.turn(0.38 * time);
}
