#include "game/land/scenery/screen/fields.h"
#include "engine/draw/model.h"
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
  return pieces;
}
