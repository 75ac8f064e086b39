#include "game/land/scenery/screen/halls.h"
#include "engine/base/contains.h"
#include "game/land/places/tower/keep.h"
#include "game/land/scenery/screen/masonry.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

namespace {

constexpr double HALF = TowerShape::HALF, RISE = TowerShape::FLOOR_HEIGHT;
constexpr int FLOORS = TowerShape::FLOORS;

/// A flat piece of a solid's skin, counterclockwise from outside.
struct Face {
  std::vector<dvec3> points;
  dvec3 normal() const { return glm::normalize(glm::cross(points[1] - points[0], points[2] - points[0])); }
  dvec3 middle() const {
    dvec3 sum(0);
    for (const dvec3& p : points) sum += p;
    return sum / double(points.size());
  }
};

/// Faces of what stands round an upright axis: a pillar, a spire.
std::vector<Face> turned(dvec3 foot, double height, double below, double above, int sides, double turn = 0) {
  std::vector<Face> faces;
  Face top, bottom;
  const auto at = [&](int i, double r, double y) { return foot + dvec3(r * std::sin(turn + TAU * i / sides), y, r * std::cos(turn + TAU * i / sides)); };
  for (int i = 0; i < sides; ++i) {
    faces.push_back({{at(i, below, 0), at(i + 1, below, 0), at(i + 1, above, height)}});
    if (above > 0.01) faces.back().points.push_back(at(i, above, height));
    top.points.push_back(at(i, above, height));
    bottom.points.push_back(at(sides - i, below, 0));
  }
  faces.push_back(bottom);  // roofs stand out over their walls
  if (above > 0.01) faces.push_back(top);
  return faces;
}

/// Faces of a convex thing with corners at -1 and 1 of its axes.
std::vector<Face> hull(dvec3 centre, const dvec3 (&axis)[3], bool wedge = false) {
  const auto at = [&](int x, int y, int z) { return centre + axis[0] * double(x) + axis[1] * double(y) + axis[2] * double(z); };
  std::vector<Face> faces = {{{at(-1, -1, -1), at(1, -1, -1), at(1, -1, 1), at(-1, -1, 1)}}, {{at(1, -1, 1), at(1, -1, -1), at(1, 1, -1), at(1, 1, 1)}}};
  if (wedge) {
    faces.push_back({{at(-1, -1, 1), at(1, 1, 1), at(1, 1, -1), at(-1, -1, -1)}});
    faces.push_back({{at(-1, -1, 1), at(1, -1, 1), at(1, 1, 1)}});
    faces.push_back({{at(1, -1, -1), at(-1, -1, -1), at(1, 1, -1)}});
    return faces;
  }
  faces.push_back({{at(-1, 1, -1), at(-1, 1, 1), at(1, 1, 1), at(1, 1, -1)}});
  faces.push_back({{at(-1, -1, -1), at(-1, -1, 1), at(-1, 1, 1), at(-1, 1, -1)}});
  faces.push_back({{at(-1, -1, 1), at(1, -1, 1), at(1, 1, 1), at(-1, 1, 1)}});
  faces.push_back({{at(1, -1, -1), at(-1, -1, -1), at(-1, 1, -1), at(1, 1, -1)}});
  return faces;
}
std::vector<Face> block(dvec3 centre, dvec3 size) { return hull(centre, {{size.x / 2, 0, 0}, {0, size.y / 2, 0}, {0, 0, size.z / 2}}); }

/// A solid's faces in a frame that `local` leads to.
template <class F> std::vector<Face> skin(const Part& p, F local) {
  const dvec3 middle = local(p.centre);
  if (p.kind == Part::CYLINDER) return turned(middle - dvec3(0, p.half.y, 0), 2 * p.half.y, p.half.x, p.half.x, 14);
  if (p.kind != Part::BOX && p.kind != Part::WEDGE) return {};
  dvec3 axis[3];
  for (int i = 0; i < 3; ++i) axis[i] = (local(p.centre + p.axis[i]) - middle) * p.half[i];
  return hull(middle, axis, p.kind == Part::WEDGE);
}

/// With metres on it for uv. `metres`: how many of them a picture covers.
void add(Mesh& m, const Face& face, double metres = 1, Color tint = {}) {
  const dvec3 n = face.normal(), along = std::abs(n.y) > 0.7 ? dvec3(1, 0, 0) : glm::normalize(glm::cross(dvec3(0, 1, 0), n));
  const u32 first = u32(m.corners.size());
  for (const dvec3& p : face.points) m.add(vec3(p), vec3(n), vec2(float(dot(p, along) / metres), float((std::abs(n.y) > 0.7 ? p.z : p.y) / metres)), tint);
  for (u32 i = 2; i < u32(face.points.size()); ++i) m.triangle(first, first + i - 1, first + i);
}
void add(Mesh& m, const std::vector<Face>& faces) { for (const Face& f : faces) add(m, f); }

/// The part of an upright face between two heights.
Face between(const Face& face, double low, double high) {
  Face cut = face;
  for (dvec3& p : cut.points) p.y = clamp(p.y, low, high);
  return cut;
}

/// A passage round a floor's room: the eye sees it where it stands in the outer wall.
void add_passage(Mesh& m, int floor) {
  const double low = floor * RISE, high = low + RISE, wide = HALF + 4.9;
  for (const dvec2 out : {dvec2(0, 1), {1, 0}, {-1, 0}, {0, -1}}) {
    if (floor == 0 && out.y < 0) continue;  // the gate
    const auto at = [&](double along, double y, double far) { return dvec3(along * out.y + far * out.x, y, far * out.y - along * out.x); };
    add(m, Face{{at(-HALF, low, HALF), at(-wide, low, wide), at(wide, low, wide), at(HALF, low, HALF)}});
    add(m, Face{{at(-wide, low, wide), at(-wide, high, wide), at(wide, high, wide), at(wide, low, wide)}});
  }
}

/// All that slants, in a tower of upright things.
bool of_ramp(const Part& p) {
  const auto slants = [](const dvec3& a) { return std::abs(a.y) > 0.05 && std::abs(a.y) < 0.95; };
  return p.kind == Part::WEDGE || (p.kind == Part::BOX && std::any_of(std::begin(p.axis), std::end(p.axis), slants));
}

bool has_model(const dvec3& at, const Part& p) {
  const bool in_room = std::max(std::abs(at.x), std::abs(at.z)) < HALF;
  const bool obelisk = at.z < -30;
  return obelisk || (in_room && p.kind == Part::CYLINDER) || distance(at, tower_seats::ALTAR) < 0.1 || distance(at, tower_seats::THRONE) < 0.1;
}

}  // namespace

Halls::Halls(Scene& scene, const World& world) : scene(scene), world(world) {
  raise_tower();
  crown_tower();
  step(vec3(0));
}

Piece Halls::stand(Mesh mesh, const Material& look, const mat4& frame) {
  Piece p = scene.add(scene.art.shape(std::move(mesh), look, "halls", false));
  p.place(frame);
  return p;
}

mat4 tower_frame(const TowerShape& t) {
  return {vec4(vec3(TowerShape::AX), 0), vec4(0, 1, 0, 0), vec4(vec3(TowerShape::AZ), 0), vec4(vec3(t.world(0, 0, 0)), 1)};
}

void Halls::raise_tower() {
  const TowerShape& tower = world.ground.tower;
  Mesh shell;
  std::vector<Mesh> rooms(FLOORS + 1), slopes(FLOORS);
  const std::vector<Solid>& shut = world.gates.find("tower")->second;
  world.solids.each(WORLD, [&](const Part& p) {
    if (!tower.near(p.centre.x, p.centre.z, 0)) return;
    if (contains(shut, p.thing) || has_model(tower.local(p.centre), p)) return;  // others draw these
    for (const Face& face : skin(p, [&](dvec3 v) { return tower.local(v); })) {
      const dvec3 n = face.normal(), before = face.middle() + n * 0.1;
      if (std::max(std::abs(before.x), std::abs(before.z)) > HALF || before.y < -0.5) {
        if (n.y > -0.5) add(shell, face);
        continue;
      }
      const auto floor = [](double y) { return size_t(clamp(std::floor((y + 0.05) / RISE), 0, FLOORS)); };
      double low = INFINITY, high = -INFINITY;
      for (const dvec3& q : face.points) low = std::min(low, q.y), high = std::max(high, q.y);
      if (std::abs(n.y) < 0.1 && high - low < 0.6) continue;  // a floor's slabs lie side by side
      if (of_ramp(p)) add(slopes[floor(tower.local(p.centre).y)], face);
      else if (high - low <= RISE + 1) add(rooms[floor(before.y)], face);
      else for (size_t f = floor(low); f <= floor(high); ++f) add(rooms[f], between(face, double(f) * RISE, std::min(high, double(f + 1) * RISE)));
    }
  });
  const mat4 frame = tower_frame(tower);
  const Material stone = masonry(scene.art, {0.50, 0.46, 0.50}, {2.2, 1.1, 0.85, 0});
  outside.push_back(stand(std::move(shell), masonry(scene.art, {0.62, 0.57, 0.60}, {3.2, 1.6, 0.85, 0}), frame));
  const Material walls = masonry(scene.art, {0.50, 0.46, 0.50}, {2.2, 1.1, 0.85, 0}, "masonry shadowless");  // so they open only from behind
  for (int f = 0; f < FLOORS; ++f) {
    add_passage(rooms[size_t(f)], f);
    floors.push_back(stand(std::move(rooms[size_t(f)]), walls, frame));
  }
  floors.push_back(stand(std::move(rooms[FLOORS]), stone, frame));
  for (Mesh& m : slopes) ramps.push_back(stand(std::move(m), stone, frame));
}

/// What stands too high for anybody to run into.
void Halls::crown_tower() {
  const TowerShape& tower = world.ground.tower;
  const mat4 frame = tower_frame(tower);
  Mesh walls, dark, trim;
  const auto ring = [](Mesh& m, double half, double deep, double y, double tall) {  // round a square
    for (const double side : {-1.0, 1.0}) {
      add(m, block({side * (half - deep / 2), y + tall / 2, 0}, {deep, tall, 2 * half}));
      add(m, block({0, y + tall / 2, side * (half - deep / 2)}, {2 * half - 2 * deep, tall, deep}));
    }
  };
  ring(walls, 15, 2, 24, 32);
  constexpr struct { double y, half, tall; } CORNICES[] = {
      {24, 18.2, 1.6}, {17, 17.5, 0.7}, {56, 16.2, 1.4}, {78, 14.2, 1}, {104, 14.2, 1}, {130, 14.6, 1.6}};
  for (const auto& c : CORNICES) ring(trim, c.half, c.half - HALF - 0.5, c.y, c.tall);
  for (int face = 0; face < 4; ++face) {
    const double a = face * PI / 2, s = std::round(std::sin(a)), c = std::round(std::cos(a));
    const auto at = [&](double along, double y, double out) { return dvec3(along * c + out * s, y, out * c - along * s); };
    for (const double along : {-9.0, -3.0, 3.0, 9.0}) add(trim, block(at(along, 93, 13.35), s != 0 ? dvec3(0.7, 74, 1) : dvec3(1, 74, 0.7)));
    add(walls, turned(at(13.4, 56, 13.4), 86, 1.7, 1.5, 10));
    add(dark, turned(at(13.4, 142, 13.4), 14, 2, 0, 10));
    // Over each corner's foot a tower of its own.
    add(walls, turned(at(17.5, 24, 17.5), 46, 4.6, 4.6, 14));
    for (const double y : {24.0, 40.0, 56.0, 70.0}) add(trim, turned(at(17.5, y, 17.5), 1.2, 5.6, 5.2, 14));
    add(dark, turned(at(17.5, 71, 17.5), 22, 5.9, 0.4, 14));
    add(trim, turned(at(17.5, 91, 17.5), 10, 0.5, 0, 6));
    if (face == 2) continue;  // the gate's side has no piers
    for (const double along : {-7.0, 7.0}) {
      add(dark, turned(at(along, 25.9, 31), 10, 2.4, 0, 8));
      const dvec3 from = at(along, 22, 30), to = at(along, 45, 15), way = (to - from) / 2., side = at(1, 0, 0) * 0.8;
      const dvec3 over = glm::cross(side, way);
      const double up = dot(over, dvec3(0, 1, 0)) > 0 ? 1.1 : -1.1;
      add(dark, hull((from + to) / 2., {way, glm::normalize(over) * up, glm::normalize(glm::cross(way, dvec3(0, 1, 0))) * 0.8}));
    }
  }
  for (int i = 0; i < 8; ++i) {  // horns round the roof
    const double a = PI / 8 + i * PI / 4;
    const auto spine = [&](double t) {
      const double far = 12.6 + 6 * std::sin(0.85 * PI * t) - 4.5 * t * t;
      return dvec3(std::sin(a), 0, std::cos(a)) * far + dvec3(0, FLOORS * RISE + 0.5 + 24 * t, 0);
    };
    for (int k = 0; k < 7; ++k) {
      const dvec3 from = spine(k / 7.0), to = spine((k + 1) / 7.0), out(std::sin(a), 0, std::cos(a)), side(out.z, 0, -out.x);
      const auto corner = [&](dvec3 at, double t, int j) {
        return at + (out * std::cos(j * TAU / 6) + side * std::sin(j * TAU / 6)) * (1.5 - 1.42 * t);
      };
      const double t0 = k / 7.0, t1 = (k + 1) / 7.0;
      for (int j = 0; j < 6; ++j) add(trim, Face{{corner(from, t0, j), corner(from, t0, j + 1), corner(to, t1, j + 1), corner(to, t1, j)}});
    }
  }
  outside.push_back(stand(std::move(walls), masonry(scene.art, {0.62, 0.57, 0.60}, {3.2, 1.6, 0.85, 0}), frame));
  outside.push_back(stand(std::move(dark), masonry(scene.art, {0.34, 0.31, 0.36}, {1.2, 0.6, 0.85, 0}), frame));
  outside.push_back(stand(std::move(trim), masonry(scene.art, {0.66, 0.52, 0.40}, {0.9, 0.45, 0.9, 0}), frame));

  glow = Material("plain unlit shadowless");
  Mesh pane;  // two lights under pointed arches
  for (const double x : {-0.5, 0.5})
    for (const auto& [low, high] : {std::pair(0.0, 0.52), {0.56, 0.78}}) {
      Face f{{{x - 0.42, low, 0}, {x + 0.42, low, 0}, {x + 0.42, high, 0}, {x - 0.42, high, 0}}};
      if (low > 0) f.points.insert(f.points.begin() + 3, {{x + 0.28, 0.90, 0}, {x, 1, 0}, {x - 0.28, 0.90, 0}});
      add(pane, f, 1, Color(1, 1, 1) * (low > 0 ? 0.55 : 1));
    }
  std::vector<Copy> windows;
  const auto row = [&](double out, double y, double wide, double tall, std::initializer_list<double> along) {
    for (int face = 0; face < 4; ++face)
      for (const double a : along) {
        const quat turn = glm::angleAxis(float(face * PI / 2), vec3(0, 1, 0));
        mat4 m = glm::mat4_cast(turn);
        m[0] *= float(wide / 2), m[1] *= float(tall);
        m[3] = vec4(turn * vec3(float(a), float(y), float(out)), 1);
        windows.push_back(Copy(frame * m));
      }
  };
  for (const double y : {5.2, 14.2}) row(17.06, y, 2.2, 5.6, {-7.5, 7.5});
  for (const double y : {28.0, 38.5, 49.0}) row(15.06, y, 2.0, 5, {-9, 0, 9});
  for (int floor = 9; floor < FLOORS; ++floor) row(13.08, floor * RISE + 1.2, 1.6, 4, {-6, 0, 6});
  outside.push_back(scene.add(scene.art.shape(std::move(pane), glow, "windows")));
  outside.back().copies(windows);
}

/// The eye is behind the ramp along the wall, or over it, and he in the room. It has to come well away to see the ramp again.
bool Halls::behind_ramp(int floor, vec3 chest) const {
  if (floor < 0 || floor >= FLOORS) return false;
  const TowerRamp ramp = TowerRamp::of(floor);
  const auto from_ramp = [&](vec3 at) {
    const dvec3 p = world.ground.tower.local(dvec3(at));
    return dot(dvec2(p.x, p.z) - ramp.from, ramp.inward);
  };
  return from_ramp(chest) > (open ? 1.7 : 2.0) && from_ramp(scene.watched) < (open ? 1.5 : 0.8);
}

void Halls::step(vec3 chest) {
  if (const double now = scene.art.looks.shared("hour").x; now != lit) {
    lit = now;
    glow.set({"tint", Color(0.62, 0.055, 0.015) * (0.4 + 0.6 * lit)});
  }
  const TowerShape& tower = world.ground.tower;
  const int now = tower.inside(chest) ? tower.floor_of(dvec3(chest) - dvec3(0, 1.3, 0)) : -1;
  const bool gives_way = behind_ramp(now, chest);
  if (now == shown && gives_way == open) return;
  open = gives_way;
  for (Piece& p : outside) p.show(now < 0 || now == FLOORS);
  for (int f = 0; f <= FLOORS; ++f) {
    const bool from_outside = f == 0 || f == FLOORS, from_within = f == now || f == now - 1;  // the one below shows through its holes
    floors[size_t(f)].show(now < 0 ? from_outside : from_within);
  }
  for (int f = 0; f < FLOORS; ++f) ramps[size_t(f)].show(now < 0 ? f == 0 : f == now - 1 || (f == now && !open));
  shown = now;
}
