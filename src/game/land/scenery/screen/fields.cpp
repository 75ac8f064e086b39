#include "game/land/scenery/screen/fields.h"
#include "engine/draw/model.h"
#include "game/land/ground/zones.h"
#include "game/land/scenery/screen/slope.h"

using namespace draw;

const Field* Field::at(dvec2 p) {
  if (length(p) > 105 || length(p) < 25) return nullptr;
  for (const Field& f : FIELDS)
    if (const dvec2 l = f.local(p); std::abs(l.x) < LENGTH / 2 && std::abs(l.y) < WIDTH / 2) return &f;
  return nullptr;
}

/// Hay as it was raked together: a low bank as long as the field.
static Mesh windrows(const Ground& g, const Field& f) {
  constexpr int SIDES = 4;
  Mesh m;
  Random random(91);
  for (double across = -4.4; across < 5; across += 2.2) {
    u32 before = 0;
    for (double along = -13.6; along <= 13.6; along += 0.8) {
      const double high = random.real(0.20, 0.38), wide = random.real(0.42, 0.66), off = random.real(-0.12, 0.12);
      const u32 first = u32(m.corners.size());
      for (int i = 0; i <= SIDES; ++i) {
        const double a = PI * i / SIDES;
        const dvec2 p = f.world({along, across + off + wide * std::cos(a)});
          const double y = g.land_at(p.x, p.y) - 0.03 + high * std::sin(a);
          const Color light = Color(1, 1, 1) * random.real(0.8, 1.1);
          m.add({p.x, y, p.y}, {0, 1, 0}, {float(along * 0.8), float(i) * 0.4f}, light, i % SIDES ? 1 : 0.5);
      }
      if (before || first) for (u32 i = 0; along > -13.5 && i < SIDES; ++i) m.quad(before + i, first + i, first + i + 1, before + i + 1);
      before = first;
    }
  }
  m.find_normals();
  return m;
}

/// Bushes on both sides of two of the village's roads.
static void plant_hedges(Scene& scene, const Ground& g, Pieces& to) {
  std::vector<Copy> bushes;
  Random random(92);
  for (const int zone : {2, 6}) {
    const dvec2 way = normalize(ZONES[zone].centre), side(-way.y, way.x);
    for (const double aside : {-4.6, 4.6})
      for (double along = 31; along < 76; along += 0.95) {
        const double size = random.real(0.85, 1.2), turn = random.real(0, TAU), light = random.real(0.85, 1.1), off = random.real(-0.25, 0.25);
        const bool gap = std::sin(along * 0.33 + aside) > 0.86;
        const dvec2 p = way * along + side * (aside + off);
        if (gap || Field::at(p) || Ground::water_distance(p.x, p.y) < 6 || Ground::road_distance(p.x, p.y) < 3.6) continue;
        bushes.push_back(Copy(placed({p.x, g.land_at(p.x, p.y) - 0.06, p.y}, turn, size), Color(light, light, light), vec4(float(turn), 0, 0, 1)));
      }
  }
  for (Piece& p : by_square(scene, scene.art.model("assets/world/under.glb")->shape("hazel"), bushes, 120)) {
    p.range(0, 70, 10);
    p.shadow(Shadow::NONE);
    to.push_back(std::move(p));
  }
}

Pieces till_fields(Scene& scene, const World& world) {
  const Ground& g = world.ground;
  Pieces pieces;
  std::vector<Copy> heads;
  Random random(90);
  for (const Field& f : FIELDS) {
    if (f.crop == Field::CABBAGE)
      for (double across = -5; across < 5.5; across += 1.25)
        for (double along = -13.4; along < 14; along += 2.25) {
          const double light = random.real(0.85, 1.1), off = random.real(-0.08, 0.08);
          heads.push_back(Copy(on_slope(g, f.world({along, across + off}), -f.way, 1), Color(light, light, light)));
        }
    if (f.crop != Field::HAY) continue;
    const std::string straw = "assets/world/textures/straw_";
    const Material hay("plain", {{"color", scene.art.picture(straw + "diff.jpg")},
                                 {"bumps", scene.art.picture(straw + "nor.jpg", REPEATS)},
                                 {"tint", Color(0.80, 0.78, 0.50)},
                                 {"matter", vec4(0.95f, 0, 0.5f, 0.1f)}});
    pieces.push_back(scene.add(scene.art.shape(windrows(g, f), hay, "hay")));
    pieces.back().range(0, 75, 10);
  }
  for (Piece& p : by_square(scene, scene.art.model("assets/village/garden.glb")->shape("cabbages"), heads, 60)) {
    p.range(0, 55, 8);
    p.shadow(Shadow::NONE);
    pieces.push_back(std::move(p));
  }
  plant_hedges(scene, g, pieces);
  return pieces;
}
