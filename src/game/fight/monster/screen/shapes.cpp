// Monsters without a model of their own kind of bones: the game draws them from plain shapes and moves them by formula.
#include "engine/base/random.h"
#include "engine/base/record.h"
#include "game/fight/monster/screen/figure.h"

namespace {
using draw::Material, draw::Mesh;

mat4 at(vec3 place, quat turn = {1, 0, 0, 0}) { return glm::translate(mat4(1), place) * glm::mat4_cast(turn); }
quat about(vec3 axis, double angle) { return glm::angleAxis(float(angle), axis); }
constexpr vec3 X{1, 0, 0}, Y{0, 1, 0};

Material metal() { return Material("plain", {{"tint", Color(0.045, 0.045, 0.06)}, {"matter", vec4(0.42f, 0.6f, 0.5f, 0)}}); }
Material painted() { return Material("plain", {{"tint", Color(0.050, 0.036, 0.10)}, {"matter", vec4(0.55f, 0.1f, 0.5f, 0)}}); }
Material shining(Color c) { return Material("plain unlit", {{"tint", c}}); }
constexpr Color EYE{3, 0.14, 0.35}, VIOLET{1.1, 0.32, 2}, RED_LIGHT{1.4, 0.42, 0.63};

/// Several meshes as one shape.
draw::ShapePtr joined(draw::Art& art, std::vector<draw::Shape::Part> parts) {
  std::vector<draw::Shape::Level> levels(1);
  levels[0].parts = std::move(parts);
  return art.shape(std::move(levels));
}

class ShapeFigure : public MobFigure {
 public:
  explicit ShapeFigure(MobArt& art) : root(art.scene.add()) { root.alive(); }
  draw::Thing thing() override { return root; }

 protected:
  draw::Piece root;
  double clock = 0;
};

/// A drop of living water: it looks ahead with what it swallowed, draws itself together on the ground before it leaps, and trembles
/// after.
class Slime : public ShapeFigure {
 public:
  Slime(MobArt& art, const MobArt::Who& who, const draw::ModelPtr& own) : ShapeFigure(art), clock_rate(0.92 + 0.16 * Random(u64(who.number)).real()) {
    light = who.kind.look.color.as_light();
    body = root.add();
    jelly = body.add(art.shape("jelly", [](draw::Art& a) { return a.shape(drop(), Material("jelly")); }));
    core = body.add(art.shape("jelly core", inside));
    core.tint(light * 0.05);
    body.add(art.shape("jelly shade", [](draw::Art& a) { return a.shape(draw::sphere(0.46, 0.70, 12, 8), Material("plain")); })).shadow(draw::Shadow::ONLY);
    if (own) body.add(own).place(vec3(0, -0.38f, 0));
    root.scale(0.75 + 0.025 * double(who.level));
    move_to(0, 0, 0);
  }

  void pose(const MobPose& p, double dt) override {
    if (dt <= 0) return;
    const bool goes = p.move == "walk" || p.move == "run", strikes = p.move == "lunge" || p.move == "bite";
    if (p.seq != seq || !strikes) struck = 0;
    seq = p.seq;
    struck += strikes ? dt * p.rate : 0;
    clock += dt * clock_rate * (goes ? 1.6 : 1);
    const double hop = modulo(2.6 * clock, 1);
    double high = 1 + 0.06 * std::sin(3 * clock), wide = 1 - 0.03 * std::sin(3 * clock), lift = 0, lean = 0.04 * std::sin(1.3 * clock);
    if (goes) {
      high = 1 + 0.22 * std::sin(TAU * hop);
      wide = 1 / std::sqrt(high);
      lift = hop < 0.6 ? 0.35 * std::sin(PI * hop) : 0;
      lean = 0.22 * std::cos(TAU * hop);
    } else if (strikes)
      high = 0.7, wide = 1.25, lift = struck > LANDS - 0.11 && struck < LANDS + 0.2 ? 0.15 : 0, lean = -0.35;
    else if (p.move == "hit") high = 0.8, wide = 1.15, lean = -0.4;
    else if (p.move == "death") high = 0.18, wide = 1.6, lean = 0;
    size = {nearer(size.x, wide, 12 * dt), nearer(size.y, high, 12 * dt)};
    rises = nearer(rises, 0.38 * size.y + lift, 12 * dt);
    leans = nearer(leans, lean, 10 * dt);
    const double leap = strikes ? smoothstep(LANDS - 0.11, LANDS, struck) * smoothstep(LANDS + 0.35, LANDS + 0.05, struck) : 0;
    jelly.tint(light.toward({1, 0.75, 0.15}, strikes ? 0.5 * smoothstep(0, LANDS - 0.08, struck) * smoothstep(LANDS + 0.2, LANDS, struck) : 0));
    move_to(0.5 * leap, 0.5 * leap, p.alive ? 0.012 * std::sin(23 * clock) * (goes || strikes || p.move == "hit") : 0);
  }

 private:
  static constexpr double LANDS = 0.35;  // seconds from the start of its blow

  static Mesh drop() {
    Mesh m = draw::sphere(0.5, 0.8, 28, 16);
    for (draw::Corner& c : m.corners)
      c.place.y = std::max(c.place.y, c.place.y * 0.25f - 0.24f) - 0.045f;  // it sits on the ground
    return m;
  }
  /// Its core, two eyes, and what it drank.
  static draw::ShapePtr inside(draw::Art& art) {
    Mesh dark, glint;
    dark.join(draw::sphere(0.16, 0.3, 14, 10), at({0, -0.04f, -0.06f}));
    for (const float side : {-1.f, 1.f}) {
      dark.join(draw::sphere(0.058, 0.17, 12, 8), at({0.155f * side, 0.09f, 0.425f}, about(X, -0.25)));
      glint.join(draw::sphere(0.020, 0.04, 8, 6), at({0.155f * side + 0.018f, 0.135f, 0.472f}));
    }
    for (const vec3 seed : {vec3(0.24f, 0.12f, -0.12f), vec3(-0.27f, -0.05f, 0.02f), vec3(-0.12f, 0.22f, -0.16f), vec3(0.16f, -0.16f, 0.20f)}) {
      dark.join(draw::sphere(0.026, 0.052, 8, 6), at(seed));
    }
    return joined(art, {{std::move(dark), Material("plain")}, {std::move(glint), shining(Color(40, 20, 40))}});
  }
  /// forward: how far it has leapt, and how much longer that made it.
  void move_to(double forward, double longer, double shakes) {
    mat4 m(1);
    m[0][0] = float(size.x);
    m[1] = vec4(float(shakes), float(size.y), float(leans + longer) * 0.5f, 0);
    m[2][2] = float(size.x + 0.4 * longer);
    m[3] = vec4(0, float(rises), float(forward), 1);
    body.place(m);
  }

  draw::Thing body, jelly, core;
  Color light;
  const double clock_rate;  // not all of them hop together
  dvec2 size{1, 1};         // wide, high
  double rises = 0.38, leans = 0, struck = 0;
  i64 seq = -1;
};

/// Cybercity's drones and turrets: a head that looks, a light that dies with them.
class Machine : public ShapeFigure {
 public:
  Machine(MobArt& art, const MobArt::Who& who) : ShapeFigure(art), flies(who.kind.look.shape == Kind::DRONE) {
    if (!flies) root.add(art.shape("turret base", turret_base));
    head = root.add(art.shape(flies ? "drone" : "turret", flies ? drone : turret), {}, vec3(0, flies ? 0 : 1.25f, 0));
    lamp = root.lamp(vec3(0, flies ? 0.3f : 1.4f, 0.3f), RED_LIGHT, 5);
    if (flies)
      for (const int x : {-1, 1})
        for (const int z : {-1, 1}) rotors.push_back(head.add(art.shape("rotor", rotor), {}, vec3(0.42f * float(x), 0.1f, 0.42f * float(z))));
    root.scale(who.kind.look.scale);
  }

  void pose(const MobPose& p, double dt) override {
    if (dt <= 0) return;
    const bool off = p.offline || !p.alive;
    light = nearer(light, off ? 0 : 1, 4 * dt);
    lamp.light(RED_LIGHT * light, 5);
    if (flies) {
      clock += off ? 0 : dt;
      for (draw::Thing& r : rotors) r.turn(45 * clock);
      sunk = nearer(sunk, off ? 0.12 : 0, 5 * dt);
      pitch = nearer(pitch, off ? 0.5 : p.move == "run" || p.move == "walk" ? 0.25 : 0, 4 * dt);
      head.place(vec3(0, float(sunk), 0));
    } else {
      const bool shoots = p.move == "throw";
      back = nearer(back, shoots ? -0.12 : 0, (shoots ? 30 : 5) * dt);
      pitch = nearer(pitch, off ? 0.6 : 0, 3 * dt);
      head.place(vec3(0, 1.25f, float(back)));
    }
    head.turn(about(X, pitch));
  }

 private:
  /// A four-sided block, narrower above or below: half widths.
  static void hull(Mesh& m, vec3 middle, double top, double bottom, double high, vec3 size = vec3(1)) {
    m.join(draw::cone(top * 1.4142, bottom * 1.4142, high, 4), at(middle, about(Y, PI / 4)) * glm::scale(mat4(1), size));
  }
  static draw::ShapePtr drone(draw::Art& art) {
    Mesh body, plates, eye;
    hull(body, {0, 0.045f, 0}, 0.17, 0.275, 0.11);
    hull(body, {0, -0.055f, 0}, 0.275, 0.15, 0.09);
    hull(plates, {0, 0.115f, -0.03f}, 0.06, 0.13, 0.05);
    for (const float x : {-1.f, 1.f}) {
      plates.join(draw::box({0.05f, 0.05f, 0.40f}), at({0.20f * x, -0.11f, 0.10f}, about(X, 0.06)));  // its guns
      body.join(draw::cone(0.006, 0.012, 0.34, 5), at({0.10f * x, 0.27f, -0.16f}, about(X, -0.35)));
      for (const float z : {-1.f, 1.f}) {
        body.join(draw::box({0.06f, 0.05f, 0.36f}), at({0.3f * x, 0.05f, 0.3f * z}, about(Y, std::atan2(x, z))));
        plates.join(draw::torus(0.185, 0.205, 20, 5), at({0.42f * x, 0.10f, 0.42f * z}));
        body.join(draw::cone(0.035, 0.05, 0.10, 8), at({0.42f * x, 0.07f, 0.42f * z}));
      }
    }
    body.join(draw::torus(0.075, 0.115, 20, 6), at({0, -0.02f, 0.255f}, about(X, PI / 2)));
    eye.join(draw::sphere(0.08, 0.16, 16, 10), at({0, -0.02f, 0.25f}));
    return joined(art, {{std::move(body), metal()}, {std::move(plates), painted()}, {std::move(eye), shining(EYE)}});
  }
  static draw::ShapePtr rotor(draw::Art& art) { return art.shape(draw::cone(0.17, 0.17, 0.015, 16), shining(VIOLET * 0.6)); }
  static draw::ShapePtr turret_base(draw::Art& art) {
    Mesh base, plates, ring;
    base.join(draw::cone(0.35, 0.6, 1, 8), at({0, 0.5f, 0}));
    base.join(draw::cone(0.62, 0.70, 0.12, 8), at({0, 0.06f, 0}));
    for (int i = 0; i < 4; ++i) {
      const quat way = about(Y, PI / 8 + i * PI / 2);
      plates.join(draw::box({0.26f, 0.66f, 0.05f}), at(way * vec3(0, 0.46f, 0.50f), way * about(X, -0.24)));
    }
    ring.join(draw::torus(0.42, 0.5, 32, 8), at({0, 0.9f, 0}));
    return joined(art, {{std::move(base), metal()}, {std::move(plates), painted()}, {std::move(ring), shining(VIOLET)}});
  }
  static draw::ShapePtr turret(draw::Art& art) {
    Mesh body, plates, slit;
    hull(body, {0, 0.06f, 0}, 0.20, 0.30, 0.28);
    hull(body, {0, -0.14f, 0}, 0.30, 0.22, 0.12);
    for (const float x : {-0.14f, 0.14f}) {
      body.join(draw::cone(0.05, 0.06, 0.7, 12), at({x, 0, 0.55f}, about(X, PI / 2)));
      (x < 0 ? plates : body).join(draw::cone(0.085, 0.085, 0.14, 10), at({x, 0, 0.86f}, about(X, PI / 2)));  // the other one is burnt
      plates.join(draw::box({0.05f, 0.26f, 0.42f}), at({2.35f * x, 0, -0.02f}, about({0, 0, 1}, x > 0 ? 0.2 : -0.2)));
    }
    body.join(draw::cone(0.01, 0.02, 0.5, 5), at({-0.16f, 0.40f, -0.16f}));
    slit.join(draw::box({0.34f, 0.07f, 0.05f}), at({0, 0.08f, 0.262f}, about(X, -0.33)));
    return joined(art, {{std::move(body), metal()}, {std::move(plates), painted()}, {std::move(slit), shining(EYE)}});
  }

  const bool flies;
  draw::Thing head, lamp;
  std::vector<draw::Thing> rotors;
  double light = 1, pitch = 0, back = 0, sunk = 0;
};

/// The stone that feeds the tower's demons: a spike with thorns at its foot, and one rune that never cools.
class Totem : public ShapeFigure {
 public:
  explicit Totem(MobArt& art) : ShapeFigure(art) {
    root.add(art.shape("totem", [](draw::Art& a) {
      Mesh stone, rune;
      stone.join(draw::cone(0.02, 0.46, 2.9, 4), at({0, 1.45f, 0}));
      stone.join(draw::cone(0.50, 0.62, 0.3, 4), at({0, 0.15f, 0}));
      for (int i = 0; i < 4; ++i) {
        const quat way = about(Y, i * PI / 2);
        stone.join(draw::cone(0, 0.13, 1.0, 4), at(way * vec3(0, 0.62f, 0.55f), way * about(X, 0.5)));
        stone.join(draw::cone(0, 0.07, 0.55, 4), at(way * vec3(0, 1.72f, 0.30f), way * about(X, 0.9)));
      }
      for (int i = 0; i < 4; ++i) {
        const mat4 face = at({0, 0, 0}, about(Y, PI / 4 + i * PI / 2)) * at({0, 1.30f, 0.190f}, about(X, -0.107));
        const auto stroke = [&](vec2 middle, double length, double turned) {
          rune.join(draw::box({0.035f, float(length), 0.03f}), face * at({middle.x, middle.y, 0}, about({0, 0, 1}, turned)));
        };
        stroke({0, 0}, 0.56, 0);
        stroke({0.055f, 0.13f}, 0.19, 0.9);
        stroke({-0.055f, 0.13f}, 0.19, -0.9);
        stroke({0.055f, -0.11f}, 0.19, -0.9);
        stroke({-0.055f, -0.11f}, 0.19, 0.9);
      }
      const Material dark("plain", {{"tint", Color(0.035, 0.018, 0.024)}, {"matter", vec4(0.35f, 0, 0.5f, 0)}});
      return joined(a, {{std::move(stone), dark}, {std::move(rune), shining({2.6, 0.35, 0.55})}});
    }));
    root.lamp(vec3(0, 1.9f, 0), {2, 0.6, 0.8}, 6);
  }
  void pose(const MobPose&, double) override {}
};

/// Neon from the sky: a black stone in whose cracks two colours fight. Its look tells which of four it is, its colours, and the seed by
/// which all screens grow the same crystals on it.
class Meteor : public ShapeFigure {
 public:
  Meteor(MobArt& art, const MobArt::Who& who, const draw::ModelPtr& rocks) : ShapeFigure(art) {
    Color colors[] = {{0.85, 0.25, 1}, {0.2, 0.95, 1}};
    i64 form = 0, seed = 0;
    if (const List& look = who.tags ? (*who.tags)["meteor_look"].list() : List(); look.size() > 2 && look[1].list().size() > 1) {
      form = look[0].whole();
      for (const size_t i : {0, 1}) from_value(look[1].list()[i], colors[i]);
      seed = look[2].whole();
    }
    for (Color& c : colors) c = c.as_light();
    constexpr const char* FORMS[] = {"fist", "tooth", "loaf", "egg"};
    const auto neon = [](Color one, double strength, Color two, double others) {
      return draw::Material("neon_rock", {{"one", vec4(vec3(vec4(one)), float(strength))}, {"two", vec4(vec3(vec4(two)), float(others))}});
    };
    const draw::ShapePtr rock = rocks->shape(FORMS[std::clamp<i64>(form, 0, 3)]);
    root.add(rock, neon(colors[0], 3, colors[1], 2.5));
    const double top = rock->box.high.y, wide = rock->box.size().x;
    const auto crystal = art.shape("crystal", [](draw::Art& a) { return a.shape(draw::cone(0, 1, 1, 6)); });
    Random random{u64(seed)};
    const draw::Material lit[] = {neon(colors[0], 9, colors[1], 9), neon(colors[1], 9, colors[0], 9)};
    const i64 count = random.whole(6, 9);
    for (i64 j = 0; j < count; ++j) {
      const double thick = random.real(0.08, 0.17), high = random.real(0.5, 1.25);
      const double a = random.real(0, TAU);
      const double far = random.real(0.15, 0.5) * wide / 2;
      const double up = random.real(0.62, 0.95) * top;
      const vec3 way = normal(vec3(float(std::cos(a)), 1.6f, float(std::sin(a))));  // they lean out over the heads of who strikes
      const vec3 foot(float(far * std::cos(a)), float(up), float(far * std::sin(a)));
      draw::Thing spike = root.add(crystal, lit[j % 2], foot + way * float(high / 3));
      spike.turn(glm::angleAxis(std::acos(way.y), normal(vec3(way.z, 0, -way.x))));
      spike.scale(vec3(float(thick), float(high), float(thick)));
    }
    root.lamp(vec3(0, float(0.8 * top), 0), colors[0] * 8, 9);
  }
  void pose(const MobPose&, double) override {}
};

/// A knot of broken pictures: two halves that don't fit, and pixels that circle them.
class GlitchCore : public ShapeFigure {
 public:
  explicit GlitchCore(MobArt& art, double size) : ShapeFigure(art) {
    const auto splinter = art.shape("splinter", [](draw::Art& a) {
      Mesh m;
      m.join(draw::cone(0, 0.17, 0.62, 5), at({0, 0.31f, 0}));
      m.join(draw::cone(0.17, 0.04, 0.30, 5), at({0, -0.15f, 0}));
      return a.shape(std::move(m), Material("plain", {{"tint", Color(0.02, 0.018, 0.03)}, {"matter", vec4(0.15f, 0.4f, 0.5f, 0)}}));
    });
    for (const int side : {-1, 1}) {
      halves[side > 0] = root.add(splinter, {}, vec3(0.07f * float(side), float(0.47 + 0.04 * side), 0) * float(size));
      halves[side > 0].scale(vec3(0.62f, 1, 1) * float(size));
      halves[side > 0].overlay(2, Material("rim", {{"tint", side > 0 ? CYAN : MAGENTA}, {"lines", 0.8}}));
    }
    pixels = root.add(vec3(0, 0.95f, 0));
    const auto pixel = art.shape("pixel", [](draw::Art& a) { return a.shape(draw::box(vec3(0.28f)), Material("plain unlit shadowless")); });
    for (int i = 0; i < 10; ++i) {
      const double a = TAU * i / 10;
      const vec3 at(float(1.4 * std::cos(a)), float(0.5 * std::sin(1.7 * i)), float(1.4 * std::sin(a)));
      pixels.add(pixel, {}, at).tint((i % 2 ? CYAN : MAGENTA) * 2);
    }
    root.lamp(vec3(0, 0.6f, 0), {2.5, 0.25, 1.8}, 9);
  }
  void pose(const MobPose& p, double dt) override {
    clock += dt;
    pixels.turn(0.9 * clock);
    pixels.show(p.alive);
    const double apart = 0.16 + 0.05 * std::sin(2.1 * clock) + (modulo(clock, 1.7) < 0.07 ? 0.2 : 0);  // it twitches
    for (const int side : {-1, 1}) halves[side > 0].turn(glm::angleAxis(float(side * apart), vec3(0, 0, 1)));
  }

 private:
  static constexpr Color MAGENTA{1, 0.04, 0.6}, CYAN{0.02, 0.84, 1};
  draw::Thing halves[2], pixels;
};
}  // namespace

std::unique_ptr<MobFigure> make_shape_figure(MobArt& art, const MobArt::Who& who, const draw::ModelPtr& own) {
  switch (who.kind.look.shape) {
    case Kind::SLIME: return std::make_unique<Slime>(art, who, own);
    case Kind::DRONE:
    case Kind::TURRET: return std::make_unique<Machine>(art, who);
    case Kind::TOTEM: return std::make_unique<Totem>(art);
    case Kind::METEOR: return std::make_unique<Meteor>(art, who, own);
    case Kind::GLITCH_CORE: return std::make_unique<GlitchCore>(art, who.kind.look.scale);
    default: return {};
  }
}
