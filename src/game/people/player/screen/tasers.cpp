#include "game/people/player/screen/tasers.h"
#include "engine/base/text.h"
#include "engine/draw/art.h"

namespace {
using glm::rotate, glm::scale, glm::translate;

constexpr Color LIGHT[] = {{0.3, 0.9, 1.0},   {1.0, 0.3, 0.8},  {0.8, 0.6, 1.0}, {0.15, 1.0, 0.82}, {0.35, 0.65, 1.0}, {0.2, 1.0, 0.5},
                           {0.75, 0.3, 1.0}, {0.3, 0.95, 1.0}, {0.2, 1.0, 0.7}, {1.0, 0.15, 0.3},  {1.0, 0.75, 0.2}};  // by pair

mat4 at(float x, float y, float z) { return translate(mat4(1), vec3(x, y, z)); }
mat4 about(vec3 axis, double angle) { return rotate(mat4(1), float(angle), axis); }
constexpr vec3 X{1, 0, 0}, Y{0, 1, 0}, Z{0, 0, 1};

/// What stands out round the cuff tells a class set from afar: a square gate, torn blades, a sun's round halo; larger the higher its level.
/// round: how many corners rings have, of what is seen from near.
void add_sign(const ItemView& weapon, int side, double round, draw::Mesh& shell, draw::Mesh& light) {
  const double size = (weapon.level >= 85 ? 1.3 : weapon.level >= 65 ? 1.15 : 1) * (weapon.form > 1 ? 1.15 : 1);
  for (int row = 0; row < (weapon.form > 2 ? 2 : 1); ++row) {
    const double r = size * (1 - 0.25 * row);
    const mat4 here = at(0, 0.14f + 0.08f * float(row), 0);
    if (weapon.gear_set.starts_with("straja")) {
      const mat4 square = here * about(Y, PI / 4);
      shell.join(draw::torus(0.092 * r, 0.140 * r, 4, 4), square);
      light.join(draw::torus(0.136 * r, 0.150 * r, 4, 4), square);
    } else if (weapon.gear_set.starts_with("prapad")) {
      for (int i = -1; i < 2; ++i) {
        const mat4 blade = here * about(Y, side * PI / 2 + i * 0.9) * at(0, -0.02f, 0.055f) * about(X, 0.75) * scale(mat4(1), vec3(0.45f, 1, 1));
        shell.join(draw::cone(0.001, 0.042, 0.23 * r, 4), blade * at(0, float(0.115 * r), 0));
        light.join(draw::cone(0.001, 0.012, 0.13 * r, 4), blade * at(0, float(0.21 * r), 0));
      }
    } else if (weapon.gear_set.starts_with("legamant")) {
      light.join(draw::torus(0.122 * r, 0.137 * r, int(28 * round), int(6 * round)), here);
      for (int i = 0; i < 8; ++i) {
        const mat4 spike = here * about(Y, TAU * i / 8) * at(0, 0, float(0.095 * r)) * about(X, PI / 2);
        shell.join(draw::cone(0.004, 0.013, 0.085 * r, 4), spike);
      }
    }
  }
}

/// Armour over the glove that he wears: his fingers stay free. Knuckles look down, their backs away from him.
draw::ShapePtr make_glove(draw::Art& art, const ItemView& weapon, int side, double round) {
  draw::Mesh shell, light;
  const float out = float(side);
  shell.join(draw::cone(0.072, 0.060, 0.11, int(10 * round)), at(0, 0.12f, 0));
  shell.join(draw::box({0.030f, 0.120f, 0.100f}), at(out * 0.046f, -0.005f, 0));
  shell.join(draw::box({0.030f, 0.085f, 0.072f}), at(out * 0.060f, 0.005f, 0));
  shell.join(draw::box({0.056f, 0.036f, 0.116f}), at(out * 0.040f, -0.060f, 0));
  for (const float y : {0.17f, 0.07f}) light.join(draw::torus(0.060, 0.078, int(18 * round), int(6 * round)), at(0, y, 0));
  for (int i = 0; i < 4; ++i)
    light.join(draw::sphere(0.015, 0.030, int(8 * round), int(5 * round)), at(out * 0.050f, -0.078f, (float(i) - 1.5f) * 0.029f));
  light.join(draw::box({0.008f, 0.060f, 0.012f}), at(out * 0.074f, 0.005f, 0));
  add_sign(weapon, side, round, shell, light);
  const int pair = std::clamp(weapon.taser, 0, 10);
  const Color metal = pair == 3 ? Color(0.26, 0.105, 0.045) : pair == 4 ? Color(0.12, 0.18, 0.3) : Color(0.06, 0.06, 0.08);
  const Color c = LIGHT[pair];
  const draw::Material dark = art.alike("plain", {{"tint", metal}, {"matter", vec4(0.45f, 0.7f, 0, 0)}});
  const draw::Material lit = art.alike("taser", {{"tint", vec4(float(c.r), float(c.g), float(c.b), float(pair))}});
  return art.joined({{art.shape(std::move(shell), dark)}, {art.shape(std::move(light), lit)}});
}
draw::ShapePtr make_spark(draw::Art& art) {
  return art.shape(draw::box({0.006f, 0.006f, 0.09f}), draw::Material("plain unlit", {{"tint", Color(0.85, 0.95, 1.0) * 1.6}}));
}
}  // namespace

Tasers::Tasers(draw::Figure& figure, const ItemView& weapon) {
  draw::Art& art = figure.thing.scene()->art;
  for (int i = 0; i < 2; ++i) {
    const int side = i ? 1 : -1, bone = figure.model->skeleton.bone(i ? "hand_L" : "hand_R");
    if (bone < 0) return;
    const vec3 wrist(figure.model->skeleton.places[size_t(bone)][3]);
    hands[i] = figure.held(i ? "hand_L" : "hand_R", {}, translate(mat4(1), wrist + vec3(-0.015f * float(side), -0.075f, 0.002f)));
    const std::string name = phrase("taser%d %s %d %d", weapon.taser, weapon.gear_set, weapon.form, i);
    hands[i].add(art.once(name, [&](draw::Art& a) {
      return a.levels({{make_glove(a, weapon, side, 1), 12}, {make_glove(a, weapon, side, 0.6), 60}});
    }));
    for (int k = 0; k < 3; ++k) {
      draw::Thing& spark = sparks[3 * i + k].thing = hands[i].add(art.once("taser spark", make_spark));
      spark.shadow(draw::Shadow::NONE);
      spark.show(false);
    }
  }
}

void Tasers::step(bool striking, double dt) {
  for (auto& [spark, lit] : sparks) {
    const bool was = std::exchange(lit, random.real() < (lit ? 0.5 : dt * (striking ? 14 : 2.5)));
    if (lit != was) spark.show(lit);
    if (!lit || was) continue;
    const double x = random.real(-0.06, 0.06), y = random.real(-0.08, 0), z = random.real(0.07, 0.11);
    const double a = random.real(-0.6, 0.6), b = random.real(0, TAU), c = random.real(-0.6, 0.6);
    spark.place(at(float(x), float(y), float(z)) * about(Y, b) * about(X, a) * about(Z, c));
  }
}
