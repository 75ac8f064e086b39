// The timber bridge over the river, worn by feet and wheels, mossy where nobody steps.
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/log.h"
#include "engine/draw/shape.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/land.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

// The picture shows seven boards side by side: where each begins and how wide it is, and where its two pieces meet.
struct Board { float left, wide, joint; };
constexpr Board BOARDS[] = {
    {0.012f, 0.125f, 0.11f}, {0.165f, 0.12f, 0.955f}, {0.31f, 0.12f, 0.675f}, {0.462f, 0.08f, 0.195f},
    {0.572f, 0.12f, 0.67f}, {0.72f, 0.125f, 0.99f}, {0.878f, 0.11f, 0.21f}};

/// A box with its edges taken off, sawn from one board: its grain runs the long way.
static Mesh timber(vec3 size, double cut, const Board& board) {
  const int length = size.x > std::max(size.y, size.z) ? 0 : size.y > size.z ? 1 : 2;
  const float tiles = size[length] > 5 ? size[length] / 2.2f : 0.9f;  // short ones are of one piece
  return forms::chamfered(size, cut, [&](Mesh& m, vec3 at, vec3 out, int axis) {
    const int across = axis == (length + 1) % 3 ? (length + 2) % 3 : (length + 1) % 3;
    m.add(at, out, {board.left + board.wide * (at[across] / size[across] + 0.5f), board.joint + 0.04f + tiles * (at[length] / size[length] + 0.5f)});
  });
}

Pieces build_bridge(Scene& scene, const World& world) {
  Pieces pieces;
  Art& art = scene.art;
  const std::string planks = "assets/world/textures/old_planks_02";
  const Material wood("plain", {{"color", art.picture(planks + "_diff.jpg")},
                                {"bumps", art.picture(planks + "_nor.jpg", REPEATS)},
                                {"matter_map", art.picture(planks + "_arm.jpg", REPEATS)},
                                {"tint", Color(0.62, 0.56, 0.5) * 1.2},
                                {"matter", vec4(1, 0, 0.5f, 0)}});
  constexpr Color SILVER(0.90, 0.92, 0.95), OAK(0.68, 0.66, 0.62), DAMP(0.36, 0.38, 0.34), MOSS(0.34, 0.46, 0.16);
  Mesh m;
  Random age(9);
  int boxes = 0;
  const auto add = [&](vec3 size, vec3 at, Color worn) {
    const double tone = age.real(0.66, 1.1), moss = age.real();
    m.join(timber(size, 0.025, BOARDS[age.whole(0, 6)]), glm::translate(mat4(1), at), (worn * tone).toward(MOSS, moss > 0.6 ? moss - 0.4 : 0));
    ++boxes;
  };
  Random random(3);
  for (int n = 0; n < 40; ++n) {
    const double wider = random.real(-0.12, 0.12), aside = random.real(-0.04, 0.04);
    add({4.3 + wider, 0.09, 0.46}, {aside, -0.045, -9.75 + 0.5 * n}, SILVER);
  }
  for (const double x : {-1.7, 0.0, 1.7}) add({0.28, 0.32, 20}, {x, -0.25, 0}, DAMP);
  for (const double z : {-6.0, 0.0, 6.0}) {
    add({4.6, 0.3, 0.3}, {0, -0.55, z}, DAMP);
    for (const double x : {-1.9, 1.9}) add({0.3, 3.2, 0.3}, {x, -1.9, z}, DAMP);
  }
  for (const double x : {-2.12, 2.12}) {
    for (int n = 0; n < 9; ++n) add({0.16, 1.15, 0.16}, {x, 0.55, -9.6 + 2.4 * n}, OAK);
    add({0.12, 0.14, 19.6}, {x, 1.08, 0}, SILVER);
    add({0.1, 0.12, 19.6}, {x, 0.6, 0}, OAK);
  }
  say("STATIC bridge { \"sources\": %d, \"batches\": 1 }", boxes);
  pieces.push_back(scene.add(art.shape(std::move(m), wood, "bridge")));
  pieces.back().place(placed(world.village.bridge.middle, world.village.bridge.yaw, 1));
  return pieces;
}
