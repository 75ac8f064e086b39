#include "game/land/lands/lands.h"
#include "engine/base/log.h"
#include "game/land/ground/ground.h"
#include "game/land/places/expeditions/expeditions.h"

static const dvec2 TUNNEL = normalize(Lands::TUNNEL_B - Lands::TUNNEL_A);

void Lands::set_up(const Ground& ground) {
  const dvec2 before = TUNNEL_A - TUNNEL * 16.;
  tunnel_start = ground.shape_height(before.x, before.y);
  gorge_start = ground.shape_height(GORGE_A.x, GORGE_A.y);
  ready = true;
  say("LANDS gorge from %.1f, tunnel from %.1f", gorge_start, tunnel_start);
}

double Lands::jungle(double x, double z) const { return 1 - smoothstep(0.75, 1, length(dvec2(x, z) - JUNGLE) / JUNGLE_R + mountains(2 * x, 2 * z) * 0.15); }
double Lands::cyber(double x, double z) { return 1 - smoothstep(0.8, 1, length(dvec2(x, z) - CYBER) / CYBER_R); }
bool Lands::near_pass(double x, double z, double margin) {
  return on_segment({x, z}, GORGE_A, GORGE_B).distance < margin || on_segment({x, z}, TUNNEL_A, TUNNEL_B).distance < margin;
}
double Lands::along_tunnel(double x, double z) { return dot(dvec2(x, z) - TUNNEL_A, TUNNEL); }
bool Lands::in_tunnel(double x, double z) {
  const double along = along_tunnel(x, z);
  return along >= 0 && along <= tunnel_length() && on_segment({x, z}, TUNNEL_A, TUNNEL_B).distance < TUNNEL_W + 1;
}
bool Lands::open_ground(double x, double z) const {
  return jungle(x, z) > 0.3 || cyber(x, z) > 0.3 || on_segment({x, z}, GORGE_A, GORGE_B).distance < GORGE_W + 4 || in_tunnel(x, z);
}

double Lands::shape(double x, double z, double h, bool uncut) const {
  const dvec2 p(x, z);
  const double r = length(p);
  if (!ready || (r < 230 && !near_pass(x, z))) return h;

  if (r > 262 || h <= -999) {  // the second ring climbs on toward the world's rim; its basins are sunk into it
    double outer = 62 + 34 * mountains(x, z) + 16 * std::abs(mountains(2.7 * x + 90, 2.7 * z)) + std::max(0.0, r - 470) * 1.4;
    if (const double k = jungle(x, z); k > 0) {
      double low = JUNGLE_Y + 2.5 * mountains(3 * x, 3 * z) + 2 * std::abs(mountains(1.3 * x + 40, 1.3 * z));
      low = mix(WATER_Y - 2.2, low, smoothstep(2.5, 16, river_distance(x, z)));
      for (const Expedition& e : EXPEDITIONS)  // a level yard before its entrance
        if (e.region == std::string_view("jungla")) low = mix(e.entry.y, low, smoothstep(8, 18, length(p - dvec2(e.entry.x, e.entry.z))));
      outer = mix(outer, low, k);
    }
    outer = mix(outer, CYBER_Y, cyber(x, z));
    h = h <= -999 ? outer : mix(h, outer, smoothstep(262, 300, r));
  }

  if (const auto [away, t] = on_segment(p, GORGE_A, GORGE_B); t > 0 || away < 30) {
    double open = 1 - smoothstep(GORGE_W, 17, away);
    if (t == 1) open *= 1 - smoothstep(0, 25, length(p - GORGE_B));
    h = mix(h, mix(gorge_start, JUNGLE_Y + 1, t), open);
  }

  if (const auto [away, t] = on_segment(p, TUNNEL_A, TUNNEL_B); away < TUNNEL_W + 20) {
    const double floor = tunnel_floor(t), along = along_tunnel(x, z);
    if (along > 0 && along < tunnel_length()) {
      h = std::max(h, floor + TUNNEL_H + 5 - std::max(0.0, away - TUNNEL_W - 3) * 0.6);
      if (away < TUNNEL_W + 3 && !uncut) h = floor - 0.6;
    } else {  // the way to a mouth is level with it
      const double mouth = std::min(length(p - TUNNEL_A), length(p - TUNNEL_B));
      h = mix(h, floor, (1 - smoothstep(TUNNEL_W + 1, TUNNEL_W + 9, away)) * (1 - smoothstep(4, 18, mouth)));
    }
  }
  return h;
}
