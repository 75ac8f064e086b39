#include "game/land/scenery/screen/tunnel.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/scenery/screen/land.h"
#include "game/land/scenery/screen/slope.h"

using namespace draw;

static i64 number(double at) { return cell(at + Ground::HALF, Ground::CELL); }
static double place(i64 at) { return double(at) * Ground::CELL - Ground::HALF; }

static void close_crypt(Mountain& m, const Ground& ground) {
  for (i64 j = number(-80); j <= number(80); ++j)
    for (i64 i = number(-275); i <= number(-185); ++i) {
      if (ground.crypt.cut_here(place(i), place(j))) m.heights[size_t(j * Ground::GRID + i)] = float(ground.shape_height(place(i), place(j), true));
      const dvec3 a = ground.crypt.local({place(i), 0, place(j)}), b = ground.crypt.local({place(i + 1), 0, place(j + 1)});
      if (b.z < CryptShape::MOUTH_Z + 0.5 && a.z > CryptShape::MOUTH_Z + 0.5 && std::abs(a.x + b.x) / 2 < CryptShape::DOOR + 1) m.mouths.insert({i, j});
    }
}

Mountain over_caves(const Ground& ground) {
  Mountain m{ground.heights};
  close_crypt(m, ground);
  const dvec2 low = min(Lands::TUNNEL_A, Lands::TUNNEL_B) - 12., high = max(Lands::TUNNEL_A, Lands::TUNNEL_B) + 12.;
  for (i64 j = number(low.y); j <= number(high.y); ++j)
    for (i64 i = number(low.x); i <= number(high.x); ++i) {
      m.heights[size_t(j * Ground::GRID + i)] = float(ground.shape_height(place(i), place(j), true));
      int inside = 0, near = 0;
      for (const i64 corner : {0, 1, 2, 3}) {
        const double x = place(i + corner % 2), z = place(j + corner / 2), along = Lands::along_tunnel(x, z);
        inside += along > 0 && along < Lands::tunnel_length();
        near += on_segment({x, z}, Lands::TUNNEL_A, Lands::TUNNEL_B).distance < Lands::TUNNEL_W + 1.5;
      }
      if (inside % 4 && near) m.mouths.insert({i, j});
    }
  return m;
}

namespace {
/// A cave's mouth: the middle of its sill, the way out, half its width, its height, the rock's height over it and how steeply that
/// falls to the sides.
struct Mouth { dvec3 sill; dvec2 out; int half, door, high; double fall; };
}  // namespace

static Mesh rock_face(const Mouth& mouth) {
  constexpr int WIDE = 12;
  const dvec3 out(mouth.out.x, 0, mouth.out.y), right(-out.z, 0, out.x);
  Mesh m;
  Random random(58);
  const auto hole = [&](int x, int y) { return std::abs(x) <= mouth.half && y <= mouth.door; };
  for (int y = -1; y <= mouth.high; ++y)
    for (int x = -WIDE; x <= WIDE; ++x) {
      const double stands = random.real(), aside = random.real(-0.3, 0.3), up = random.real(-0.3, 0.3);
      const bool rim = hole(x, y);  // the door's own edges stay straight
      const double brow = 1.7 * std::max(smoothstep(4, 7, std::abs(x)), smoothstep(8, 10, y));  // before the ragged edge of the ground's squares
      const double back = 5 * smoothstep(9, WIDE, std::abs(x)) + 6 * smoothstep(mouth.high - 4, mouth.high, y) - brow;
      const double high = (y + (rim ? 0 : up)) * (1 - mouth.fall * std::max(0, std::abs(x) - 4));
      const double ahead = 0.75 - back + (rim ? 0 : 0.9 * stands);
      const dvec3 at = mouth.sill + right * (x + (rim ? 0 : aside)) + dvec3(0, high, 0) + out * ahead;
      m.add(vec3(at), vec3(out), {12, float(0.7 + 0.3 * stands)}, {0, 0, 0});
    }
  const auto number = [](int x, int y) { return u32((y + 1) * (2 * WIDE + 1) + x + WIDE); };
  for (int y = -1; y < mouth.high; ++y)
    for (int x = -WIDE; x < WIDE; ++x)
      if (!(hole(x, y) && hole(x + 1, y + 1))) m.quad(number(x, y), number(x, y + 1), number(x + 1, y + 1), number(x + 1, y));
  m.find_normals();
  return m;
}

Mesh mouth_faces(const Ground& ground) {
  const dvec2 way = normalize(Lands::TUNNEL_B - Lands::TUNNEL_A);
  Mesh m = rock_face({ground.crypt.world(0, 0, CryptShape::MOUTH_Z), {1, 0}, int(CryptShape::DOOR), int(CryptShape::H), 17, 0});
  m.join(rock_face({dvec3(Lands::TUNNEL_A.x, ground.lands.tunnel_floor(0), Lands::TUNNEL_A.y) + dvec3(way.x, 0, way.y) * 0.9, -way, 4, 8, 15, 0.045}));
  return m;
}

/// Flags of the old way, sunk in the turf before the Valley's mouth; fewer and fewer lead down into the meadow.
static std::vector<Copy> flags(const Ground& g) {
  const dvec2 way = normalize(Lands::TUNNEL_B - Lands::TUNNEL_A), side(-way.y, way.x);
  Random random(87);
  std::vector<Copy> all;
  for (double along = -0.6; along > -38; along -= 1.15)
    for (double aside = -2.8; aside < 3; aside += 1.3) {
      const double turn = random.real(0, TAU), size = random.real(0.8, 1.15), chance = random.real();
      const dvec2 p = Lands::TUNNEL_A + way * (along + random.real(-0.2, 0.2)) + side * (aside + random.real(-0.25, 0.25));
      const bool paved = along < -7.5 && along > -16.5;
      if (paved || chance > 1.1 - std::abs(aside) * 0.2 + std::min(0.0, along + 16) * 0.05) continue;
      all.push_back(Copy(on_slope(g, p, turn, size)));
    }
  return all;
}

/// Drawn where its solid pieces stand: hewn rock, a band of dressed stone between two lengths, a lamp over every other one.
Pieces place_tunnel(Scene& scene, const World& world) {
  const Lands& lands = world.ground.lands;
  const ModelPtr inside = scene.art.model("assets/world/tunnel.glb");
  const dvec2 way = normalize(Lands::TUNNEL_B - Lands::TUNNEL_A);
  const double length = Lands::tunnel_length();
  std::map<std::string, std::vector<Copy>> copies;
  Pieces pieces;

  int lengths = 0;
  for (const TunnelPiece& p : tunnel_pieces(world.ground)) {
    if (p.kind != TunnelPiece::FLOOR) continue;
    const dvec3 ahead = p.turn * dvec3(1, 0, 0), foot = p.centre + dvec3(0, 0.5, 0);
    const double slope = ahead.y / std::hypot(ahead.x, ahead.z), along = Lands::along_tunnel(foot.x, foot.z);
    const auto add = [&](const char* name, dvec3 at) {  // sheared, not tilted: walls stand upright
      mat4 m = placed(at, std::atan2(-way.y, way.x), 1);
      m[0].y = float(slope);
      // Day comes in at the mouths and is soon gone.
      const auto day = [&](double metres) { return float(std::exp(-std::max(0.0, std::min(metres, length - metres)) / 9)); };
      copies[name].push_back(Copy(m, {}, vec4(day(along - 3), day(along + 3), 0, 0)));
    };
    if (along < 0 || along > length) {
      add("way", foot);
      continue;
    }
    add(lengths % 2 ? "b" : "a", foot);
    if (lengths) add("rib", foot);
    if (lengths % 2 == 0) {
      const bool cyan = lengths % 4 == 0;
      add(cyan ? "lamp_cyan" : "lamp_violet", foot + dvec3(0, 5.8, 0));
      pieces.push_back(scene.lamp(vec3(foot) + vec3(0, 5.4f, 0), (cyan ? Color(0.4, 0.95, 1.0) : Color(0.85, 0.45, 1.0)) * 16, 14));
    }
    ++lengths;
  }
  copies["flag"] = flags(world.ground);
  size_t joined = 0;
  for (const auto& [name, places] : copies) {
    joined += places.size();
    pieces.push_back(scene.add(inside->shape(name)));
    pieces.back().copies(places);
    pieces.back().range(0, name == "a" || name == "b" ? 800 : 260, 20);  // its mouth is seen from the whole Valley
  }
  say("STATIC lands { \"pieces\": %d, \"batches\": %d, \"hidden\": %d, \"far\": 0 }", joined, copies.size(), joined);
  for (const bool valley : {true, false}) {
    const dvec2 at = valley ? Lands::TUNNEL_A : Lands::TUNNEL_B, out = valley ? -way : way;
    pieces.push_back(scene.add(scene.art.model(valley ? "assets/world/tunnel_valley.glb" : "assets/world/tunnel_city.glb")));
    pieces.back().place(placed({at.x, lands.tunnel_floor(valley ? 0 : 1), at.y}, std::atan2(out.x, out.y), 1));
  }
  // The ground throws no shadow; this does, on whoever walks inside.
  const dvec2 middle = (Lands::TUNNEL_A + Lands::TUNNEL_B) / 2.;
  mat4 dark = placed({middle.x, lands.tunnel_floor(0.5) + Lands::TUNNEL_H / 2, middle.y}, std::atan2(-way.y, way.x), 1);
  dark[0].y = float((lands.tunnel_floor(1) - lands.tunnel_floor(0)) / length);
  pieces.push_back(scene.add(scene.art.shape(box(vec3(length, Lands::TUNNEL_H + 1.5, 2 * Lands::TUNNEL_W + 1.5)))));
  pieces.back().place(dark);
  pieces.back().shadow(Shadow::ONLY);
  return pieces;
}
