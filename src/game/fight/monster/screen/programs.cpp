// District 77's programs, made of black glass and light. Each looks along +z and stands on the ground, in any size: its kind tells how
// tall it is.
#include "engine/base/random.h"
#include "game/fight/monster/screen/figure.h"

namespace {
using draw::Mesh;
constexpr vec3 X{1, 0, 0}, Y{0, 1, 0}, Z{0, 0, 1};

quat about(vec3 axis, double degrees) { return glm::angleAxis(float(degrees * PI / 180), axis); }
void put(Mesh& m, const Mesh& part, vec3 at, quat turn = {1, 0, 0, 0}, vec3 size = vec3(1)) {
  m.join(part, glm::translate(mat4(1), at) * glm::mat4_cast(turn) * glm::scale(mat4(1), size));
}
/// A limb from one place to another, thicker at its start.
void limb(Mesh& m, vec3 from, vec3 to, double start, double end, int sides = 5) {
  const vec3 way = to - from, y = normal(way), axis = glm::cross(Y, y);
  const quat turn = length(axis) < 1e-4f ? quat(1, 0, 0, 0) : glm::angleAxis(float(std::acos(clamp(y.y, -1, 1))), normal(axis));
  put(m, draw::cone(end, start, length(way), sides), (from + to) * 0.5f, turn);
}
void limb(Mesh& m, std::initializer_list<vec3> way, double start, double end, int sides = 5) {
  const double steps = double(way.size() - 1);
  const auto thick = [&](size_t i) { return start + (end - start) * double(i) / steps; };
  for (size_t i = 1; i < way.size(); ++i) limb(m, way.begin()[i - 1], way.begin()[i], thick(i - 1), thick(i), sides);
}

struct Form {
  Mesh body, light, leg;  // leg: from its joint down
};

/// An arch of ever smaller copies of itself; its tail is a newer head.
Form worm() {
  Form f;
  constexpr int COPIES = 11;
  for (int i = 0; i < COPIES; ++i) {
    const double part = double(i) / (COPIES - 1), a = -10 + 205 * part, r = a * PI / 180, size = 0.46 - 0.30 * part;
    const vec3 at(float(0.06 * std::sin(6 * part)), float(0.30 + 0.95 * std::sin(r)), float(0.85 * std::cos(r)));
    const quat turn = about(X, -a) * about(Z, 8 * (i % 3 - 1));
    put(f.body, draw::box(), at, turn, vec3(float(size)));
    put(f.light, draw::box({1.03f, 0.05f, 1.03f}), at + turn * vec3(0, float(size * 0.5), 0), turn, vec3(float(size)));
    if (i > 0 && i < COPIES - 1) continue;
    for (const float aside : {-0.22f, 0.22f}) {
      const vec3 eye = at + turn * (vec3(aside, 0.12f, 0.5f) * float(size));
      put(f.light, draw::box({0.22f, 0.10f, 0.06f}), eye, turn, vec3(float(size)));
    }
  }
  return f;
}

/// One of a stolen herd: a star on loose threads, each node with the same crack.
Form botnet() {
  Form f;
  put(f.body, draw::sphere(0.24, 0.48, 6, 4), {0, 0.55f, 0});
  put(f.light, draw::sphere(0.13, 0.10, 10, 6), {0, 0.57f, 0.19f});
  for (int i = 0; i < 7; ++i) {
    const double a = i * TAU / 7 + 0.3, up = 0.22 * std::sin(2.2 * i);
    const vec3 node(float(0.52 * std::sin(a)), float(0.55 + 0.46 * std::cos(a)), float(up));
    limb(f.light, {{0, 0.55f, 0}, vec3(0, 0.52f, float(up)) * 0.5f + node * 0.5f - vec3(0, 0.05f, 0), node}, 0.010, 0.007, 4);
    put(f.body, draw::sphere(0.095, 0.22, 4, 2), node, about(Z, -a * 180 / PI));
    put(f.light, draw::box({0.012f, 0.15f, 0.16f}), node, about(Z, 24 - a * 180 / PI));
  }
  return f;
}

/// It hides below everything: roots that wear such a friendly mask.
Form rootkit() {
  Form f;
  limb(f.body, {{0, 0.62f, -0.05f}, {0.03f, 1.05f, -0.02f}, {-0.02f, 1.55f, 0}}, 0.20, 0.11, 7);
  Random random(7);
  for (int i = 0; i < 9; ++i) {
    const double a = i * TAU / 9 + 0.2;
    const vec3 out(float(std::sin(a)), 0, float(std::cos(a)));
    const float far = float(random.real(0.62, 0.85)), knee = float(random.real(0.50, 0.72));
    limb(f.body, {vec3(0, 0.72f, -0.05f), out * 0.34f + vec3(0, knee, 0), out * (far * 0.85f) + vec3(0, 0.16f, 0), out * far}, 0.085, 0.012);
    limb(f.light, {out * 0.35f + vec3(0, knee + 0.075f, 0), out * (far * 0.86f) + vec3(0, 0.21f, 0)}, 0.008, 0.004, 4);
    const double up = 1.25 + 0.05 * i;
    limb(f.body, {vec3(0, float(up), 0), out * 0.26f + vec3(0, float(up + 0.22), -0.05f), out * 0.20f + vec3(0, float(up + 0.50), -0.1f)}, 0.045, 0.006);
  }
  put(f.body, draw::sphere(0.27, 0.66, 14, 10), {0, 1.42f, 0.17f}, about(X, -6), {1, 1, 0.42f});
  for (const float side : {-1.f, 1.f})
    for (int i = -2; i <= 2; ++i) {  // eyes that smile
      const float x = 0.105f * side + 0.024f * float(i);
      put(f.light, draw::box({0.026f, 0.022f, 0.02f}), {x, 1.50f - 0.006f * float(i * i), 0.285f}, about(Z, -14.0 * i));
    }
  for (int i = -4; i <= 4; ++i) {
    const vec3 at(0.034f * float(i), 1.27f + 0.0065f * float(i * i), 0.278f - 0.002f * float(i * i));
    put(f.light, draw::box({0.036f, 0.024f, 0.02f}), at, about(Z, 11.0 * i));
  }
  return f;
}

/// The phishing siren: a gown like a fish's tail, a lure before her, and a login form for a face.
Form siren() {
  Form f;
  limb(f.body, {{0, 0.22f, -0.18f}, {0, 0.55f, -0.10f}, {0, 1.05f, 0}, {0, 1.45f, 0.02f}}, 0.06, 0.20, 9);
  limb(f.body, {{0, 1.42f, 0.02f}, {0, 1.72f, 0}}, 0.20, 0.07, 9);
  for (const float side : {-1.f, 1.f}) {
    put(f.body, draw::cone(0, 0.26, 0.62, 3), {0.26f * side, 0.14f, -0.24f}, about(Z, 62.0 * side), {1, 1, 0.16f});  // the tail's fins
    put(f.light, draw::box({0.50f, 0.012f, 0.012f}), {0.27f * side, 0.15f, -0.20f}, about(Z, -28.0 * side));
    limb(f.body, {{0.17f * side, 1.55f, 0.01f}, {0.38f * side, 1.26f, 0.12f}, {0.30f * side, 1.10f, 0.42f}}, 0.05, 0.02);
  }
  put(f.body, draw::box({0.36f, 0.46f, 0.05f}), {0, 1.96f, 0.03f});
  put(f.light, draw::box({0.38f, 0.02f, 0.06f}), {0, 2.19f, 0.03f});
  for (const float y : {2.07f, 1.96f}) put(f.light, draw::box({0.26f, 0.016f, 0.02f}), {0, y, 0.06f});
  put(f.light, draw::box({0.13f, 0.055f, 0.02f}), {0, 1.83f, 0.06f});
  for (int i = 0; i < 5; ++i) {
    const vec3 at(0, 1.38f - 0.19f * float(i), 0.01f - 0.025f * float(i));
    put(f.light, draw::torus(0.205 - 0.022 * i, 0.213 - 0.022 * i, 20, 4), at, {1, 0, 0, 0}, {1, 0.5f, 1});
  }
  limb(f.body, {{0, 1.72f, -0.05f}, {0, 2.35f, -0.16f}, {0, 2.62f, 0.18f}, {0, 2.48f, 0.50f}, {0, 2.30f, 0.56f}}, 0.028, 0.008);
  put(f.light, draw::sphere(0.075, 0.15, 12, 8), {0, 2.24f, 0.56f});
  return f;
}

/// The garbage collector: a hunched bin on two legs, bits of old things stick out of it.
Form collector() {
  Form f;
  const quat bent = about(X, 24);
  const vec3 middle(0, 1.42f, 0.05f);
  put(f.body, draw::cone(0.72, 0.50, 1.15, 8), middle, bent, {1, 1, 0.82f});
  put(f.light, draw::torus(0.70, 0.745, 8, 4), middle + bent * vec3(0, 0.57f, 0), bent * about(Y, 22.5), {1, 1, 0.82f});
  put(f.body, draw::cone(0.30, 0.76, 0.16, 8), middle + bent * vec3(0, 0.86f, -0.42f), bent * about(X, -38), {1, 1, 0.82f});  // its lid
  for (const float x : {-0.22f, 0.22f})
    put(f.light, draw::box({0.20f, 0.055f, 0.04f}), middle + bent * vec3(x, 0.20f, 0.535f), bent * about(Z, x > 0 ? 12 : -12));
  put(f.light, draw::box({0.60f, 0.035f, 0.04f}), middle + bent * vec3(0, -0.10f, 0.50f), bent);
  Random random(77);
  for (int i = 0; i < 9; ++i) {
    const vec3 at(float(random.real(-0.42, 0.42)), float(random.real(0.58, 0.80)), float(random.real(-0.22, 0.38)));
    const vec3 size(float(random.real(0.10, 0.26)), float(random.real(0.16, 0.50)), float(random.real(0.03, 0.16)));
    put(f.body, draw::box(size), middle + bent * at, bent * about(Z, random.real(-40, 40)) * about(X, random.real(-30, 30)));
  }
  for (const float side : {-1.f, 1.f}) {
    limb(f.body, {{0.66f * side, 1.72f, 0.15f}, {1.02f * side, 1.25f, 0.25f}, {0.92f * side, 0.62f, 0.55f}}, 0.16, 0.13, 6);
    put(f.body, draw::box({0.34f, 0.30f, 0.42f}), {0.92f * side, 0.46f, 0.62f}, about(X, 18));
    put(f.light, draw::box({0.36f, 0.03f, 0.44f}), {0.92f * side, 0.55f, 0.60f}, about(X, 18));
  }
  limb(f.leg, {{0, 0, 0}, {0.05f, -0.42f, 0.12f}, {0.02f, -0.80f, -0.04f}}, 0.17, 0.11, 6);
  put(f.leg, draw::box({0.32f, 0.14f, 0.52f}), {0.02f, -0.86f, 0.08f});
  return f;
}

/// The warden of a quarter: a key as tall as a tower, with two wings.
Form warden() {
  Form f;
  put(f.body, draw::box({0.34f, 2.55f, 0.30f}), {0, 1.40f, 0});
  put(f.body, draw::torus(0.30, 0.62, 8, 6), {0, 3.20f, 0}, about(X, 90) * about(Y, 22.5), {1, 0.8f, 1});  // the key's bow
  put(f.light, draw::torus(0.27, 0.305, 24, 4), {0, 3.20f, 0}, about(X, 90));
  put(f.light, draw::sphere(0.10, 0.20, 12, 8), {0, 3.20f, 0});
  for (const float side : {-1.f, 1.f}) {
    put(f.light, draw::box({0.02f, 2.40f, 0.32f}), {0.172f * side, 1.42f, 0});
    for (int i = 0; i < 4; ++i) {
      const float y = 2.55f - 0.30f * float(i), long_ = 1.15f - 0.20f * float(i);
      put(f.body, draw::box({long_, 0.20f, 0.06f}), {(0.24f + long_ / 2) * side, y + 0.16f * long_, -0.10f}, about(Z, (20.0 - 7 * i) * side));
      put(f.light, draw::box({long_, 0.018f, 0.07f}), {(0.24f + long_ / 2) * side, y + 0.16f * long_ - 0.11f, -0.10f}, about(Z, (20.0 - 7 * i) * side));
    }
  }
  for (const auto& [y, wide] : {std::pair(0.28f, 0.62f), {0.62f, 0.40f}, {0.92f, 0.56f}})  // its bit
    put(f.body, draw::box({wide, 0.20f, 0.24f}), {0.17f + wide / 2, y, 0});
  put(f.light, draw::box({0.36f, 0.02f, 0.32f}), {0, 0.13f, 0});
  return f;
}

constexpr struct { const char* model; Form (*make)(); } FORMS[] = {
    {"m77_worm", worm}, {"m77_botnet", botnet}, {"m77_rootkit", rootkit}, {"m77_siren", siren}, {"m77_gc_rig", collector}, {"m77_warden", warden}};
}  // namespace

ProgramForm program_form(MobArt& art, const std::string& model) {
  ProgramForm made;
  for (const auto& form : FORMS) {
    if (model != form.model) continue;
    const auto shape = [&](const char* part, Mesh Form::*mesh, const char* look) {
      return art.shape(model + part, [&](draw::Art& a) {
        Mesh m = form.make().*mesh;
        return m.triangles.empty() ? draw::ShapePtr() : a.shape(std::move(m), draw::Material(look), model + part);
      });
    };
    made = {shape(" body", &Form::body, "plain"), shape(" light", &Form::light, "plain unlit"), shape(" leg", &Form::leg, "plain")};
  }
  return made;
}
