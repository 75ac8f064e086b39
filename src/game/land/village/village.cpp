#include "game/land/village/village.h"
#include "engine/base/exact.h"
#include "engine/files/program.h"
#include "game/land/ground/ground.h"
#include "game/land/ground/layers.h"
#include "game/land/ground/zones.h"

namespace {
constexpr double TO_SQUARE = INFINITY;  // turned toward the middle of the village
struct Place { const char* model; double x, z, degrees; };
constexpr Place VILLAGE[] = {
    {"v_inn", 0, -18.5, TO_SQUARE},      {"v_house_a", -18, -7, TO_SQUARE}, {"v_house_b", 17.5, -9, TO_SQUARE}, {"v_smithy", -15.5, 12.5, TO_SQUARE},
    {"v_store", 16, 11.5, TO_SQUARE},    {"v_well", 0, -3, 20},             {"v_statue", -2, 3.5, 0},           {"v_stall_a", -7.5, 2.5, 80},
    {"v_stall_b", 7, -11, -30},          {"v_stall_a", 9.5, 2, -75},        {"v_cart", 10.5, 7, 40},            {"v_cart", -9.5, -12, 200},
    {"v_lantern", 3.5, 9, 0},            {"v_lantern", -3.5, 9, 0},         {"v_lantern", 6, -5.5, 0},          {"v_lantern", -6, -5.5, 0},
    {"v_lantern", 12.5, 2.5, 0},         {"v_lantern", -12.5, 2, 0},
};
constexpr Place RUINS[] = {{"w_tower", -78, -58, 150}, {"w_wall", -68.5, -50, 60}, {"w_wall", -87, -66, 200}, {"w_pillar", -72, -68, 20}};

struct CragPlace { double x, z, size, degrees; int kind; };
constexpr CragPlace CRAGS[] = {
    {-54, -128, 9, 20, 1},  {-16, -162, 11, 200, 2}, {-42, -172, 8, 100, 1}, {-62, -152, 7, 310, 2}, {-93, -47, 7, 40, 2},  {-66, -77, 6, 250, 1},
    {-122, 2, 9, 0, 1},     {-88, -2, 7, 170, 2},    {-120, 88, 10, 90, 1},  {-92, 92, 7, 220, 2},   {38, -106, 6, 30, 1},  {74, -74, 7, 140, 2},
    {66, 72, 6, 280, 1},    {102, 126, 7, 60, 2},    {-46, 54, 6, 0, 1},     {140, -60, 9, 120, 2},
};

double radians(double degrees) { return degrees * (PI / 180); }

/// Pieces of fence in a ring, with a gap wherever a road goes out.
std::vector<VillagePiece> fence(double piece_length) {
  std::vector<VillagePiece> pieces;
  const int count = int(TAU * FENCE_R / piece_length);
  for (int i = 0; i < count; ++i) {
    const double angle = i * TAU / count;
    bool open = i % 9 == 4;
    for (const Zone& zone : ZONES) open |= std::abs(turn_to(angle, exact::atan2(zone.centre.y, zone.centre.x))) < 0.3;
    if (open) continue;
    const dvec2 at = dvec2(exact::cos(angle), exact::sin(angle)) * FENCE_R;
    pieces.push_back({"v_fence", {at.x, 0, at.y}, exact::atan2(at.x, at.y)});
  }
  return pieces;
}
}  // namespace

void build_village(Village& village, Solids& solids, const Ground& ground, const ProgramFiles& files, bool screen) {
  const Value book = files.read_json("assets/village/village.json");
  const auto add = [&](const Place& p) {
    village.pieces.push_back({p.model, {p.x, 0, p.z}, p.degrees == TO_SQUARE ? exact::atan2(-p.x, -p.z) : radians(p.degrees)});
  };
  for (const Place& p : VILLAGE) add(p);
  for (const VillagePiece& p : fence(2 * book["v_fence"]["half_x"].real(1.8))) village.pieces.push_back(p);
  for (const Place& p : RUINS) add(p);

  for (VillagePiece& p : village.pieces) {
    p.foot.y = std::max(0.0, ground.height_at(p.foot.x, p.foot.z) - 0.25);
    const std::string_view model = p.model;
    const Value& size = book[model];
    const double width = 2 * size["half_x"].real(1), depth = 2 * size["half_z"].real(1), height = size["height"].real(2);
    const bool small = model == "v_lantern" || model == "v_fence" || model == "w_wall" || model == "w_pillar", tower = model == "w_tower";
    const double shrink = small || model == "v_statue" ? 1 : tower ? 0.5 : 0.86;
    const dquat turn = upright(p.yaw);
    const auto box = [&](double w, double h, double d, Layers layer) { return solids.add_box(p.foot + dvec3(0, h / 2, 0), turn, {w, h, d}, layer); };
    box(width * shrink, std::min(4.0, height), model == "w_wall" ? 0.01 : std::max(0.3, depth * shrink), WORLD);
    if (screen && (!small || model == "v_lantern")) box(tower ? width / 2 : width, height, tower ? depth / 2 : depth, CAMERA);
  }
}

void build_bridge_and_crags(Village& village, Solids& solids, const Ground& ground) {
  const auto [middle, yaw] = village.bridge = Village::bridge_place();
  const dquat turn = upright(yaw);
  solids.add_box(middle - dvec3(0, 0.25, 0), turn, {4.4, 0.5, 20}, WORLD);
  for (int side : {-1, 1}) solids.add_box(middle + turn * dvec3(2.15 * side, 0.55, 0), turn, {0.2, 1.1, 20}, WORLD);

  for (const CragPlace& c : CRAGS) {
    const double y = ground.height_at(c.x, c.z);
    solids.add_cylinder({c.x, y + 0.3 * c.size, c.z}, 0.36 * c.size, 0.7 * c.size, WORLD);
    village.crags.push_back({{c.x, y - 0.06 * c.size, c.z}, c.size, radians(c.degrees), c.kind});
  }
}

Bridge Village::bridge_place() {
  const dvec2 road = ZONES[1].centre;  // to "Pajiștea lupilor"
  const double yaw = exact::atan2(road.x, road.y);
  for (size_t i = 0; i + 1 < std::size(RIVER); ++i) {
    const dvec2 a = RIVER[i], way = RIVER[i + 1] - a;
    const double turn = road.x * way.y - road.y * way.x;
    if (turn == 0) continue;
    const double t = (a.x * way.y - a.y * way.x) / turn, along = (a.x * road.y - a.y * road.x) / turn;  // on the road; on the river
    if (t >= 0 && t <= 1 && along >= 0 && along <= 1) return {{road.x * t, BRIDGE_Y, road.y * t}, yaw};
  }
  return {{50, BRIDGE_Y, 22}, yaw};
}

std::optional<double> Village::deck(double x, double z) {
  static const Bridge bridge = bridge_place();
  const dvec3 local = conjugate(upright(bridge.yaw)) * dvec3(x - bridge.middle.x, 0, z - bridge.middle.z);
  if (std::abs(local.x) < 1.7 && std::abs(local.z) < 10) return BRIDGE_Y;
  return {};
}

vec3 Village::spawn(const Ground& ground, int place) {
  const int slot = std::max(0, place) % SPAWNS;
  return ground.on_ground({2 + 1.5 * (slot % 3), 0, 4 + 1.5 * (slot / 3)}, 0.3);
}
