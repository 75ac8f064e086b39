#include "game/land/city/screen/city.h"
#include "engine/base/log.h"
#include "engine/base/profile.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "engine/draw/particles.h"

using namespace draw;
using namespace forms;

static const vec3 MIDDLE(Lands::CYBER.x, Lands::CYBER_Y, Lands::CYBER.y);

City::City(Work& work, Scene& scene, const Ground& ground)
    : scene(scene), ground(ground), towers(city::towers(city::read_book(scene.art.files))), props(city::furniture(towers)) {
  const auto rock = [&](const char* name, const char* what, int kind) {
    return scene.art.picture(phrase("assets/world/textures/%s_%s.jpg", name, what), kind);
  };
  const auto wall = [&](Color tint, vec4 matter) {
    return Material("plain", {{"color", rock("plaster", "diff", COLOUR | REPEATS)},
                              {"bumps", rock("plaster", "nor", REPEATS)},
                              {"tint", tint},
                              {"matter", matter},
                              {"spread", vec4(0, 0, 0.3f, 0.3f)}});
  };
  looks["line"] = Material("neon", {{"glow", vec3(1.7f)}});
  const PicturePtr signs = scene.art.picture("assets/cyber/ads/signs.jpg", COLOUR);
  looks["signs"] = Material("neon", {{"glow", vec3(1.5f)}, {"light", signs}});
  looks["steel"] = Material("plain", {{"tint", light(0x14161c)}, {"matter", vec4(0.35f, 0.85f, 0.5f, 0)}});
  looks["concrete"] = wall({0.20, 0.21, 0.26}, {0.55f, 0.1f, 0.5f, 0});
  looks["plate"] = wall({0.10, 0.13, 0.20}, {0.40f, 0.6f, 0.5f, 0});
  looks["street"] = Material("wet_street", {{"color", rock("rocky_trail", "diff", COLOUR | REPEATS)}, {"bumps", rock("rocky_trail", "nor", REPEATS)}});
  for (const auto part : {&City::raise_towers, &City::hang_screens, &City::raise_podiums, &City::hew_windows,
                          &City::lay_streets, &City::let_out_steam, &City::light_plaza, &City::send_cars}) {
    work.then([this, part] { (this->*part)(); });
  }
  work.then([this] { say("STATIC cyber { \"sources\": %d, \"batches\": %d }", towers.size() + props.size(), pieces.size()); });
}

void City::put(const Heap& heap) {
  pieces.push_back(scene.add(heap.shape(scene.art, looks)));
  pieces.back().range(0, SEEN, 20);
}

void City::lamp(vec3 at, Color light, double reach) { lamps.push_back({scene.lamp(at, light, reach), light, reach}); }

void City::lay_streets() {
  Heap heap;
  const auto flat = [](double x, double z) { return vec3(x, Lands::CYBER_Y, z); };
  Mesh& street = heap.meshes["street"];
  const auto strip = [&](double from, double to, double z, double deep) {
    const u32 a = street.add(flat(from, z), {0, 1, 0}, {0, 0});
    street.add(flat(from, z + deep + 0.01), {0, 1, 0}, {0, 0});
    street.add(flat(to, z + deep + 0.01), {0, 1, 0}, {0, 0});
    street.add(flat(to, z), {0, 1, 0}, {0, 0});
    street.quad(a, a + 1, a + 2, a + 3);
  };
  constexpr double CELL = 1;
  for (double z = Lands::CYBER.y - city::PAVED; z < Lands::CYBER.y + city::PAVED; z += CELL) {
    double from = NAN;
    for (double x = Lands::CYBER.x - city::PAVED; x <= Lands::CYBER.x + city::PAVED; x += CELL) {
      const bool paved = city::paved({x + CELL / 2, z + CELL / 2});
      if (paved && std::isnan(from)) from = x;
      if (!paved && !std::isnan(from)) strip(from, x, z, CELL), from = NAN;
    }
  }

  constexpr double PAVEMENT = 3.2, CROSSING = 5, FLAGS = 17.5;  // metres of the old way's flags before the tunnel
  const dvec2 flags_end = Lands::TUNNEL_B + normalize(Lands::TUNNEL_B - Lands::TUNNEL_A) * FLAGS;
  for (int line = -6; line <= 6; ++line)
    for (const bool north : {false, true})
      for (double along = -112; along <= 108; along += 4) {
        const double aside = (line + 0.5) * city::STREET;
        if (std::abs(modulo(along, city::STREET) - city::STREET / 2) < CROSSING) continue;
        const dvec2 p = Lands::CYBER + (north ? dvec2(aside, along) : dvec2(along, aside));
        if (length(p - Lands::CYBER) > city::REACH || length(p - Lands::CYBER) < city::PLAZA + 1) continue;
        if (city::blocked(towers, p, PAVEMENT + 0.2) || !city::paved(p)) continue;
        if (on_segment(p, Lands::TUNNEL_B, flags_end).distance < Lands::TUNNEL_W + 2) continue;
        const vec3 size = north ? vec3(0.14f, 0.02f, 1.6f) : vec3(1.6f, 0.02f, 0.14f);
        heap.add("line", box(size), at(flat(p.x, p.y) + vec3(0, 0.01f, 0)), Color(0.85, 0.85, 0.95) * 0.32);
      }
  for (const city::Tower& t : towers) {
    const dvec2 half = t.half + PAVEMENT;
    heap.add("concrete", box(vec3(2 * half.x, 0.16f, 2 * half.y)), at(flat(t.at.x, t.at.y) - vec3(0, 0.05f, 0)), {1.2, 1.2, 1.3});
    for (int side = 0; side < 4; ++side) {  // its kerb, but for what lies on a neighbour's pavement
      const bool east = side < 2;
      const double sign = side % 2 ? 1 : -1, wide = east ? half.y : half.x;
      const int lengths = std::max(1, int(wide));
      for (int i = 0; i < lengths; ++i) {
        const double along = wide * (2 * (i + 0.5) / lengths - 1), piece = 2 * wide / lengths;
        const dvec2 p = t.at + (east ? dvec2(sign * half.x, along) : dvec2(along, sign * half.y));
        const auto covers = [&](const city::Tower& o) {
          return &o != &t && std::abs(p.x - o.at.x) < o.half.x + PAVEMENT && std::abs(p.y - o.at.y) < o.half.y + PAVEMENT;
        };
        if (std::any_of(towers.begin(), towers.end(), covers)) continue;
        const vec3 size = east ? vec3(0.06f, 0.05f, piece) : vec3(piece, 0.05f, 0.06f);
        heap.add("line", box(size), at(flat(p.x, p.y) + vec3(0, 0.03f, 0)), light(0x2de2ff, 0.5));
      }
    }
  }
  put(heap);
  pieces.back().shadow(Shadow::NONE);

  std::vector<Built> rows = props;
  std::erase_if(rows, [](const Built& b) { return b.form == std::string_view("terminal"); });
  const auto shape_of = [&](std::string_view form) {
    return scene.art.model("assets/cyber/" + std::string(form) + ".glb")->shape(std::string(form));
  };
  for (Piece& p : show_built(scene, rows, shape_of)) {
    p.range(0, 160, 12);
    pieces.push_back(std::move(p));
  }
  for (const Built& b : rows) {
    const vec3 foot(b.foot);
    if (b.form == std::string_view("cp_lamp")) lamp(foot + vec3(0, 4.6f, 0), Color(0.75, 0.45, 1) * 24, 15);
    if (b.form != std::string_view("cp_food")) continue;
    lamp(foot + vec3(0, 2.2f, 0), Color(1, 0.5, 0.25) * 8, 8);
    pieces.push_back(Piece(scene.let_out({.material = Material("puff"), .count = 9, .life = 4, .vary = 0.3, .stream = true, .settled = true,
                                          .from = Spray::BOX, .extent = {0.6f, 0.02f, 0.3f}, .spread = 10,
                                          .speed = {0.5, 0.8}, .swirl = 0.2,
                                          .size = {0.35, 0.6}, .sizes = {0.5, 1.4, 2.6},
                                          .color = {0.85, 0.70, 0.95, 0.22}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 0.4}, {1, 1, 1, 0}},
                                          .angle = {0, 360}, .spin = {-20, 20}}, foot + vec3(0, 1.5f, 0))));
  }
}

/// Warm air out of the ground, and the last drops of the rain.
void City::let_out_steam() {
  for (int x = -3; x < 3; ++x)
    for (int z = -3; z < 3; ++z) {
      const double aside = dice.real(-2, 2), chance = dice.real();
      const dvec2 p = Lands::CYBER + (dvec2(x, z) + 0.5) * city::STREET + aside;
      if (chance > 0.45 || city::blocked(towers, p, 1.5) || !city::paved(p)) continue;
      pieces.push_back(Piece(scene.let_out({.material = Material("puff"), .count = 12, .life = 6, .vary = 0.3, .stream = true, .settled = true,
                                            .from = Spray::BOX, .extent = {0.5f, 0.02f, 0.5f}, .spread = 12,
                                            .speed = {0.6, 1.0}, .pull = {0.05f, 0, 0.03f}, .swirl = 0.2,
                                            .size = {0.7, 1.1}, .sizes = {0.5, 1.8, 3.4},
                                            .color = {0.55, 0.42, 0.80, 0.20}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 0.45}, {1, 1, 1, 0}},
                                            .angle = {0, 360}, .spin = {-14, 14}}, vec3(p.x, Lands::CYBER_Y, p.y))));
    }
  rain = Piece(scene.let_out({.material = Material("spark along"), .count = 150, .life = 0.9, .vary = 0.2, .stream = true,
                              .from = Spray::BOX, .extent = {13, 1, 13}, .way = {0.06f, -1, 0.03f}, .speed = {10, 13},
                              .size = {0.016, 0.026}, .color = Color(0.55, 0.50, 0.95), .stretch = 22}, MIDDLE));
}

/// A shirt's hem laid round the plaza in light: a star at the Terminal's foot, diamonds between two lines.
static Mesh plaza_hem() {
  Mesh m;
  const auto diamond = [&](double way, double far, double along, double across, Color c) {  // between its own line and its heart the street shows
    const vec3 out(std::sin(way), 0, std::cos(way)), aside(out.z, 0, -out.x), middle = out * float(far) + vec3(0, 0.03f, 0);
    const vec3 corners[] = {out * float(along), aside * float(across), out * float(-along), aside * float(-across)};
    const auto point = [&](int i, float size) { return m.add(middle + corners[i % 4] * size, {0, 1, 0}, {0, 0}, c); };
    for (int i = 0; i < 4; ++i) {
      const u32 first = point(i, 1);
      point(i + 1, 1), point(i + 1, 0.78f), point(i, 0.78f);
      m.quad(first, first + 1, first + 2, first + 3);
    }
    const u32 heart = point(0, 0.42f);
    point(1, 0.42f), point(2, 0.42f), point(3, 0.42f);
    m.quad(heart, heart + 1, heart + 2, heart + 3);
  };
  const auto ring = [&](double radius, double wide, Color c) { m.join(turned({{float(radius), 0.03f}, {float(radius - wide), 0.03f}}, 72, c, false)); };
  const Color cyan = light(0x2de2ff), violet = light(0xa04bff, 0.8), red = light(0xff2f45, 0.8);
  ring(city::PLAZA, 0.4, cyan * 0.8), ring(15.2, 0.12, cyan * 0.8), ring(6.4, 0.12, violet);
  constexpr int DIAMONDS = 44;
  for (int i = 0; i < DIAMONDS; ++i) {
    diamond(TAU * i / DIAMONDS, 16.4, 0.85, 0.62, i % 4 ? violet : red);
    diamond(TAU * (i + 0.5) / DIAMONDS, 16.4, 0.22, 0.22, cyan);
  }
  for (int i = 0; i < 8; ++i) diamond(TAU * i / 8, 4.0, 2.1, 0.62, i % 2 ? violet : cyan * 0.8f);
  return m;
}

/// The one light that never goes out.
void City::light_plaza() {
  const Material always("plain unlit shadowless", {{"tint", Color(1.7, 1.7, 1.7)}});
  looks["always"] = always;
  Heap heap;
  heap.add("always", plaza_hem());
  heap.add("steel", block({1.6, 7, 1.6}, 0.08));
  for (int i = 0; i < 4; ++i) heap.add("always", box({0.05f, 6.6f, 0.05f}), at(vec3(0), i * PI / 2) * at({0.79f, 3.5f, 0.79f}), light(0xa04bff, 0.9));
  put(heap);
  pieces.back().place(MIDDLE);
  struct Beam { double top, foot, strength; };
  for (const Beam& b : {Beam{1.6, 1.6, 0.75}, {4.2, 2.6, 0.12}}) {
    pieces.push_back(scene.add(scene.art.shape(cone(b.top, b.foot, 60, 32, false)), Material("light_beam"), MIDDLE + vec3(0, 30, 0)));
    pieces.back().tint(Color(0.52, 0.16, 1) * b.strength);
    pieces.back().set({"height", 60.0}), pieces.back().set({"rest_of", 0.25});
  }
  const ShapePtr ring = scene.art.shape(turned({{2.2f, 0}, {2.4f, 0}, {2.4f, 0.12f}, {2.2f, 0.12f}, {2.2f, 0}}, 40, light(0xa04bff), false), always);
  for (Piece& r : rings) r = scene.add(ring, {}, MIDDLE);
  pieces.push_back(scene.lamp(MIDDLE + vec3(0, 5, 0), Color(0.75, 0.4, 1) * 60, 24));
  skyline = scene.add(scene.art.shape(turned({{250, 0}, {250, 120}}, 64, {}, false)), Material("city_skyline"), MIDDLE - vec3(0, 2, 0));
}

void City::send_cars() {
  struct Lane { double radius, up, way; };
  const ModelPtr model = scene.art.model("assets/cyber/cp_car.glb");
  for (const Lane& lane : {Lane{38, 30, 1}, {56, 42, -1}, {78, 55, 1}, {64, 24, -1}})
    for (int i = 0; i < 5; ++i) {
      const double radius = lane.radius + dice.real(-3, 3), up = lane.up + dice.real(-2, 2), angle = dice.real(0, TAU), speed = lane.way * dice.real(0.18, 0.3);
      cars.push_back({scene.add(model), radius, up, angle, speed});
      cars.back().piece.lamp({0, -0.6f, 0}, Color(0.4, 0.9, 1) * 6, 6);
    }
}

void City::drive(double dt) {
  for (Car& c : cars) {
    c.angle += c.speed * dt;
    const vec3 at = MIDDLE + vec3(std::cos(c.angle) * c.radius, c.up + 0.6 * std::sin(3 * c.angle), std::sin(c.angle) * c.radius);
    c.piece.place(at);
    c.piece.turn(-c.angle + (c.speed < 0 ? PI : 0));
    double away = 1e9;  // from the nearest wall: they leave this world before it and come back behind it
    for (const city::Tower& t : towers) {
      if (Lands::CYBER_Y + t.height + 2 <= at.y) continue;
      away = std::min(away, length(max(abs(dvec2(at.x, at.z) - t.at) - t.half, dvec2(0))));
    }
    c.piece.fade(1 - smoothstep(2.5, 5.5, away));
  }
}

/// Darkness falls at once; light takes its time.
void City::dim(double dt, bool power) {
  const double wanted = power ? 0 : 1;
  if (dark == wanted) return;
  dark = toward(dark, wanted, (power ? 0.6 : 3) * dt);
  const double left = 1 - 0.93 * dark;
  scene.art.looks.share("city", vec4(float(left - 1), 0, 0, 0));
  for (Lamp& l : lamps) l.piece.light(l.light * left, l.reach);
}

void City::step(vec3 eye, double dt, bool power) {
  const Timed timed("cyber");
  dim(dt, power);
  skyline.show(length(dvec2(eye.x, eye.z) - Lands::CYBER) < 0.8 * Lands::CYBER_R && !Lands::in_tunnel(eye.x, eye.z));  // it would stand in the Valley, too
  if (distance(eye, MIDDLE) > 260) return;
  seconds += dt;
  drive(dt);
  rain.show(!Lands::in_tunnel(eye.x, eye.z) && distance(eye, MIDDLE) < city::REACH);
  rain.place(eye + vec3(0, 8, 0));
  constexpr double TAKES[] = {2.0, 2.4, 2.8};  // seconds up, and as many down
  for (size_t i = 0; i < rings.size(); ++i) {
    const double up = 0.5 - 0.5 * std::cos(PI * (seconds / TAKES[i] + 0.3 * double(i)));
    rings[i].place(MIDDLE + vec3(0, mix(0.8, 6.5, up), 0));
  }
}
