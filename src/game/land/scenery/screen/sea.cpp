#include "game/land/scenery/screen/sea.h"
#include "engine/base/random.h"
#include "engine/draw/model.h"
#include "game/land/marches/land.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

namespace {
enum Kind { REED, BULRUSH, LILY, STONES, BRANCH, KINDS };
struct Row { const char* name; double seen, least, most; bool soft; };  // metres; sizes; whether it has a simple form for afar
constexpr Row ROWS[KINDS] = {
    {"reed", 170, 0.8, 1.25, true}, {"bulrush", 120, 0.8, 1.2, true}, {"lily", 90, 0.9, 1.7, false},
    {"stones", 80, 0.4, 1.1, false}, {"branch", 90, 0.8, 1.3, false}};

/// Where the land between two points goes under water.
dvec2 waterline(const Marches& land, dvec2 dry, dvec2 wet) {
  for (int i = 0; i < 9; ++i) {
    const dvec2 middle = (dry + wet) / 2.0;
    (land.height(middle.x, middle.y) > WATER_Y ? dry : wet) = middle;
  }
  return dry;
}

/// Reeds stand in beds with open water between them, lilies before them.
std::optional<Kind> grown(double depth, double bed, double chance, double pick) {
  if (depth > -0.15 && depth < 1.0 && chance < 1.3 * bed) return pick < 0.75 ? REED : BULRUSH;
  if (depth > 0.7 && depth < 2.2 && chance < 0.35 * smoothstep(-0.25, 0.1, bed)) return LILY;
  if (depth > -1.6 && depth < 0.3 && bed < 0 && chance < 0.13) return pick < 0.12 ? BRANCH : STONES;
  return {};
}
}  // namespace

Pieces grow_reeds(Scene& scene, const Marches& land, std::span<const Built> landings) {
  constexpr int TRIES = 15'000;
  Random random(941112);
  std::vector<Copy> copies[KINDS];
  for (int n = 0; n < TRIES; ++n) {
    const double along = random.real(), off = random.real(-9, 14), chance = random.real(), pick = random.real();
    const double size = random.real(), turn = random.real(0, TAU), light = random.real(0.55, 0.85);
    const bool north = n % 4 == 0;  // the shore of the bay under the hills; else the long one
    const dvec2 dry = Marches::CENTER + (north ? dvec2(mix(345, 480, along), -40) : dvec2(285, mix(25, 470, along))), out = north ? dvec2(0, 1) : dvec2(1, 0);
    const dvec2 p = waterline(land, dry, dry + out * 120.0) + out * off;
    const auto beside = [&](const Built& b) { return length(max(abs(p - dvec2(b.foot.x, b.foot.z)) - dvec2(b.size.x, b.size.z) / 2.0, dvec2(0))) < 1.6; };
    if (std::any_of(landings.begin(), landings.end(), beside)) continue;
    const double depth = WATER_Y - land.height(p.x, p.y), bed = 2.6 * (noise_at(vec2(p) * 0.011f).y - 0.47);
    const std::optional<Kind> kind = grown(depth, bed, chance, pick);
    if (!kind) continue;
    const double foot = *kind == LILY ? WATER_Y : WATER_Y - depth - (*kind == STONES ? 0.12 : 0);  // on a slope they would hang in the air
    copies[*kind].push_back(Copy(placed({p.x, foot, p.y}, turn, mix(ROWS[*kind].least, ROWS[*kind].most, size)), Color(light, light, light)));
  }

  Pieces all;
  const ModelPtr model = scene.art.model("assets/world/shore.glb");
  const Material still("leaf", {{"wind", vec4(0.03f, 2, 0, 0)}, {"lift", 0.5}});
  for (int kind = 0; kind < KINDS; ++kind) {
    const Row& row = ROWS[kind];
    ShapePtr shape = model->shape(row.name);
    if (row.soft) shape = scene.art.levels({{shape, 0.3 * row.seen}, {model->shape(std::string(row.name) + "_far"), row.seen}});
    for (Piece& p : by_square(scene, shape, copies[kind], 90, row.soft ? still : Material())) {
      p.shadow(Shadow::NONE);
      all.push_back(std::move(p));
    }
  }
  return all;
}

Pieces lay_planks(Scene& scene, std::span<const Built> landings) {
  Random random(941113);
  forms::Heap heap;
  for (const Built& b : landings) {
    if (b.form != std::string_view("landing")) continue;
    const vec3 from(b.foot + dvec3(-b.size.x / 2, b.size.y, 0));
    const float wide = float(b.size.z), run = float(b.size.x);
    constexpr float BOARD = 0.34f;
    for (float x = BOARD / 2; x < run; x += BOARD) {
      const double light = random.real(0.7, 1.15), askew = random.real(-0.02, 0.02), longer = random.real(-0.06, 0.1);
      const mat4 lies = forms::at(from + vec3(x, -0.07f, 0), askew);
      heap.add("planks", forms::block({BOARD - 0.04f, 0.07f, wide + float(longer)}, 0.015), lies, Color(light, light, light));
    }
    for (const float side : {-1.f, 1.f}) {
      const vec3 beam = from + vec3(run / 2, -0.24f, side * (wide / 2 - 0.2f));
      heap.add("planks", forms::block({run, 0.16f, 0.14f}, 0.02), forms::at(beam), Color(0.7, 0.7, 0.7));
      for (float x = 2; x < run; x += 3.4f) {
        const float up = float(random.real(0.35, 0.6)), down = 4;
        const Mesh post = forms::turned({{0.11f, 0}, {0.10f, down + up}, {0.01f, down + up + 0.03f}}, 7);
        heap.add("planks", post, forms::at(from + vec3(x, -down, side * (wide / 2 + 0.06f))), Color(0.6, 0.62, 0.62));
      }
    }
  }
  const auto picture = [&](const char* what, int kind) { return scene.art.picture(std::string("assets/world/textures/wood_") + what + ".jpg", kind); };
  Pieces all;
  const Material grey("barked", {{"color", picture("diff", COLOUR | REPEATS)},
                                 {"bumps", picture("nor", REPEATS)},
                                 {"tint", Color(0.80, 0.76, 0.70)},
                                 {"lie", vec4(1.6f, 1, 0.85f, 0.15f)}});
  all.push_back(scene.add(heap.shape(scene.art, {{"planks", grey}}, "landings")));
  return all;
}
