// The land beyond the Valley's mountains: a second, higher ring with two basins in it, the jungle and Cybercity, and the gorge
// and the tunnel that lead there.
#pragma once
#include "engine/base/noise.h"
#include "game/land/ground/segments.h"

class Ground;
class Solids;

class Lands {
 public:
  static constexpr dvec2 JUNGLE{195, 338}, CYBER{-140, -372};
  static constexpr double JUNGLE_R = 118, JUNGLE_Y = 3, CYBER_R = 210, CYBER_Y = 16;
  static constexpr dvec2 GORGE_A{98, 168}, GORGE_B{152, 262}, TUNNEL_A{-70, -190}, TUNNEL_B{-110, -295};  // Valley side first
  static constexpr double GORGE_W = 8, TUNNEL_W = 3.5, TUNNEL_H = 7;  // half widths; from the tunnel's floor to its vault
  static constexpr int CYBER_LEVEL = 20;  // from which the tunnel lets a player through
  static constexpr dvec2 RIVER[] = {{110, 300}, {160, 330}, {200, 316}, {240, 352}, {268, 400}, {300, 420}};  // in the jungle

  void set_up(const Ground& ground);  // takes the heights at which gorge and tunnel leave the Valley
  bool ready = false;
  double tunnel_start = 0, gorge_start = 0;

  /// The height here; h is the Valley's so far, -1000 where there is none. Uncut, the mountain stays whole over the tunnel.
  double shape(double x, double z, double h, bool uncut = false) const;
  double jungle(double x, double z) const;  // how much of the basin is here, 0 to 1
  static double cyber(double x, double z);
  static double river_distance(double x, double z) { return distance_to_line({x, z}, RIVER); }
  static bool near_pass(double x, double z, double margin = 40);  // the gorge or the tunnel

  static bool in_tunnel(double x, double z);
  static double along_tunnel(double x, double z);  // metres from its Valley mouth
  static double tunnel_length() { return length(TUNNEL_B - TUNNEL_A); }
  double tunnel_floor(double t) const { return mix(tunnel_start, CYBER_Y, t); }
  double tunnel_height(double x, double z) const { return tunnel_floor(on_segment({x, z}, TUNNEL_A, TUNNEL_B).t); }
  /// One may walk here beyond the Valley.
  bool open_ground(double x, double z) const;

 private:
  Noise mountains{31, 0.006, 3};
};

/// One solid piece of the tunnel. Its own x axis leads from the Valley to Cybercity.
struct TunnelPiece {
  enum Kind { FLOOR, WALL, VAULT } kind;
  dvec3 centre, size;
  dquat turn;
};
std::vector<TunnelPiece> tunnel_pieces(const Ground& ground);
/// The mountain over the tunnel, where the land is cut open for it.
std::vector<dvec3> tunnel_lid(const Ground& ground);
void build_tunnel(Solids& solids, const Ground& ground);
