#include "engine/base/exact.h"
#include "engine/physics/solids.h"
#include "game/land/ground/ground.h"
#include "game/land/ground/layers.h"

std::vector<TunnelPiece> tunnel_pieces(const Ground& ground) {
  const Lands& lands = ground.lands;
  const dvec2 way = normalize(Lands::TUNNEL_B - Lands::TUNNEL_A);
  const dquat along = upright(exact::atan2(-way.y, way.x));
  const double width = 2 * Lands::TUNNEL_W + 2, length = Lands::tunnel_length();
  const auto at = [&](double metres, double y) { const dvec2 p = Lands::TUNNEL_A + way * metres; return dvec3(p.x, y, p.y); };
  std::vector<TunnelPiece> pieces;

  /// A slab from one place of the way to another, a metre thick, its middle `over` the line between them.
  const auto slab = [&](TunnelPiece::Kind kind, double from, double y0, double to, double y1, double over, bool full) {
    const double rise = exact::atan2(y1 - y0, to - from);
    const dquat tilt(exact::cos(rise / 2), 0, 0, exact::sin(rise / 2));
    pieces.push_back({kind, at((from + to) / 2, (y0 + y1) / 2 + over), {(to - from) / (full ? exact::cos(rise) : 1) + 0.3, 1, width}, along * tilt});
  };
  const dvec3 valley = at(-16, 0), city = at(length + 16, 0);
  slab(TunnelPiece::FLOOR, -16, ground.shape_height(valley.x, valley.z), 0, lands.tunnel_floor(0), -0.5, true);
  slab(TunnelPiece::FLOOR, length, lands.tunnel_floor(1), length + 16, ground.shape_height(city.x, city.z), -0.5, true);

  const int count = int(std::ceil(length / 6));
  for (int i = 0; i < count; ++i) {
    const double from = length * i / count, to = length * (i + 1) / count;
    const double y0 = lands.tunnel_floor(double(i) / count), y1 = lands.tunnel_floor((i + 1.0) / count);
    slab(TunnelPiece::FLOOR, from, y0, to, y1, -0.5, true);
    slab(TunnelPiece::VAULT, from, y0, to, y1, Lands::TUNNEL_H + 0.5, false);
    for (int side : {-1, 1}) {
      constexpr double thick = 4;  // as wide as the cut in the land, or one could fall in beside the tunnel
      const double off = side * (Lands::TUNNEL_W + thick / 2);
      const dvec3 middle = at((from + to) / 2, (y0 + y1) / 2) + dvec3(-way.y * off, Lands::TUNNEL_H / 2, way.x * off);
      pieces.push_back({TunnelPiece::WALL, middle, {to - from + 0.3, Lands::TUNNEL_H, thick}, along});
    }
  }
  return pieces;
}

std::vector<dvec3> tunnel_lid(const Ground& ground) {
  const dvec2 low = min(Lands::TUNNEL_A, Lands::TUNNEL_B) - 20., high = max(Lands::TUNNEL_A, Lands::TUNNEL_B) + 20.;
  const auto within = [](double x, double z) {
    const double along = Lands::along_tunnel(x, z);
    return along > 1.5 && along < Lands::tunnel_length() - 1.5;
  };
  const auto beside = [](double x, double z) { return on_segment({x, z}, Lands::TUNNEL_A, Lands::TUNNEL_B).distance < Lands::TUNNEL_W + 3; };
  return ground.lid(low, high, within, beside);
}

void build_tunnel(Solids& solids, const Ground& ground) {
  for (const TunnelPiece& p : tunnel_pieces(ground)) solids.add_box(p.centre, p.turn, p.size, WORLD);
  solids.add_mesh(tunnel_lid(ground), WORLD | LIDS);  // one may walk over the tunnel
}
