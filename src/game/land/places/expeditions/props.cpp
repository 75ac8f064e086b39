#include "game/land/places/expeditions/props.h"

namespace {
using Rooms = const Expedition::Room (&)[3];
using Props = std::vector<Prop>;
constexpr double SIDES[] = {-1, 1}, BACK = PI, EAST = PI / 2;

double middle(Rooms rooms, int corridor) { return (rooms[corridor].east() + rooms[corridor + 1].west()) / 2; }

/// What each room has: where its fight begins, and what makes it easier.
struct Fixtures {
  const char *console, *device, *chest, *exit;
  dvec3 console_scale, device_scale, chest_scale, exit_scale;
  dvec3 exit_block;
  double exit_x;        // from the west wall
  bool rod = false;     // its device stands five metres tall
};
constexpr Fixtures FIXTURES[] = {
    {"sn_terminal", "sn_terminal", "sn_crate", "sn_entrance", dvec3(1), dvec3(1), dvec3(1), dvec3(0.6), {2.7, 3.5, 3.9}, 0.7},
    {"fa_valve", "fa_coolant", "fa_chest", "fa_entry", {1.1, 0.9, 1}, dvec3(0.65), dvec3(1), dvec3(0.6), {0.7, 3, 3.7}, 0.7},
    {"sg_seal", "sg_seal", "sg_chest", "sg_gate", dvec3(1), dvec3(0.85), dvec3(0.8), {0.33, 0.5, 0.33}, {1.2, 6, 3.8}, 0.5},
    {"ie_altar", "ie_altar", "ie_chest", "ie_gateway", dvec3(1), dvec3(0.85), {0.86, 0.9, 0.8}, dvec3(0.7), {2, 4.7, 4.7}, 0.4},
    {"so_lectern", "so_rod", "so_chest", "so_gateway", dvec3(1), dvec3(1), dvec3(1), {0.7, 0.8, 0.7}, {1.2, 4.8, 4.6}, 0.4, true},
    {"te_altar", nullptr, "te_chest", "te_gate", dvec3(1), dvec3(1), dvec3(1), {0.7, 0.8, 0.7}, {2, 6.5, 4.9}, 0.2},
};

void furnish_subnet(Rooms rooms, Props& all) {
  all.push_back({"sn_carriage", {2, 0, 13}, {13, 4, 3.6}});
  for (const double x : {-9, 0, 9}) all.push_back({"sn_crate", {x, 0, -14}, {1.8, 1.3, 1.4}});
  for (const double x : {51, 61}) for (const double z : {-10, 10}) all.push_back({"sn_biopod", {x, 0, z}, {2, 4.5, 2}, z > 0 ? BACK : 0});
  for (const double x : {46, 56, 65}) {
    all.push_back({"sn_biopod", {x, 0, 16}, {2, 4.5, 2}, BACK});
    all.push_back({"sn_server", {x, 0, -16}, {3.1, 4.1, 2.2}});
  }
  all.push_back({"sn_reactor", {132, 0, 12}, {3.8, 7, 7}, -EAST});
  for (const double x : {110, 120}) all.push_back({"sn_reactor", {x, 0, -20}, {3.15, 3.1, 2.5}, 0, {0.45, 0.45, 0.65}});
  for (const double x : {103, 115, 127}) for (const double z : {-17, 17}) all.push_back({"sn_server", {x, 0, z}, {3.1, 4.1, 2.2}, z > 0 ? BACK : 0});
  for (const auto& r : rooms)  // they carry the ceiling's beams
    for (const double end : SIDES)
      for (const double side : SIDES) {
        const dvec3 at(r.x + end * (r.half_width - 3), 0, side * (r.half_depth - 1));
        all.push_back({"sn_wall", at, {0.7, 7.9, 1.6}, EAST, {0.2, 1.8, 1.4}});
      }
}

void furnish_factory(Rooms, Props& all) {
  all.push_back({"fa_press", {7, 0, -15}, {4, 5, 3}});
  all.push_back({"fa_crane", {18, 0, 13}, {3, 4, 3}});
  all.push_back({"fa_belt", {-5, 0, -16}, {8, 3.1, 2.5}, EAST});
  all.push_back({"fa_belt", {12, 0, 16}, {5.6, 2.17, 1.75}, EAST, dvec3(0.7)});
  for (const double x : {-16, -4, 8, 20}) all.push_back({"fa_tank", {x, 0, 17}, {1.65, 2.8, 1.65}, BACK, {0.55, 0.7, 0.55}});
  all.push_back({"fa_furnace", {64, 0, -17}, {5, 5, 4}});
  all.push_back({"fa_tank", {75, 0, 17}, {3, 4, 3}, BACK});
  for (const double x : {49, 58, 68}) all.push_back({"fa_coolant", {x, 0, 18}, {2.1, 3.15, 1.4}, BACK, {0.7, 0.9, 0.7}});
  for (const double x : {50, 72}) all.push_back({"fa_furnace", {x, 0, -18}, {2.5, 3.5, 2}, 0, {0.5, 0.7, 0.5}});
  all.push_back({"fa_press", {139, 0, -20}, {4, 5, 3}});
  all.push_back({"fa_crane", {151, 0, 18}, {3.75, 5, 3.75}, BACK, dvec3(1.25)});
  for (const double x : {114, 124, 134, 144}) all.push_back({"fa_tank", {x, 0, 22}, {1.95, 3.2, 1.95}, BACK, {0.65, 0.8, 0.65}});
  for (const double x : {112, 123}) all.push_back({"fa_wall", {x, 0, -22}, {8.4, 9, 0.5}, 0, {1.4, 1.5, 1}});
}

void furnish_citadel(Rooms rooms, Props& all) {
  const auto arcade = [&](double x, double z, double tall, double wide = 1) {
    all.push_back({"sg_arcade", {x, 0, z}, {1.5 * wide, 4.5 * tall, 1.5 * wide}, 0, {wide, tall, wide}});
  };
  all.push_back({"sg_well", {8, 0, -17}, {4, 5, 4}});
  for (const double x : {-18, 18}) arcade(x, 17, 1);
  for (const double x : {-18, -9, 0, 9, 18}) arcade(x, 21, 1.65);
  for (const double x : {61, 70, 79, 88}) for (const double z : {-16, 16}) all.push_back({"sg_sarcophagus", {x, 0, z}, {3.8, 1.5, 1.6}, EAST});
  all.push_back({"sg_throne", {155, 0, 0}, {3, 4, 2}, EAST, dvec3(1.1)});
  for (const double x : {119, 132, 146}) for (const double z : {-20, 20}) arcade(x, z, 1.8);
  for (const auto& r : rooms)
    for (const double side : SIDES) {
      for (const double dx : {-12, 12}) all.push_back({"sg_brazier", {r.x + dx, 0, side * (r.half_depth - 4)}, {0.78, 0.975, 0.78}, 0, dvec3(0.65)});
      if (r.open) continue;
      for (const double dx : {-18, -9, 0, 9, 18}) arcade(r.x + dx, side * (r.half_depth - 2), 1.9);
      for (const double dx : {-14, 14}) arcade(r.x + dx, side * 16, 1.48);
    }
  for (int i = 0; i < 2; ++i) for (const double side : SIDES) arcade(middle(rooms, i), 3.8 * side, 1.8, 0.65);
}

void furnish_sanctuary(Rooms rooms, Props& all) {
  all.push_back({"ie_spring", {10, 0, -17}, {4, 2.4, 4}});
  all.push_back({"ie_tree", {168, 0, 0}, {6, 12, 6}, 0, dvec3(1.1)});
  for (const auto& r : rooms) {
    const int wide = int(r.half_width), deep = int(r.half_depth);
    const auto at_end = [&](double side, double z) {
      const dvec3 at(r.x + side * (wide + 0.8), -0.3, z);
      all.push_back({"ie_cliff", at, {3, 12, 8.75}, side * EAST, {1.25, z == 0 ? 1.2 : 1.15, 1}});
    };
    for (const double side : SIDES) {
      for (i64 dx = 3 - wide; dx < wide; dx += 6) {
        const dvec3 at(r.x + double(dx), -0.3, side * (deep + 0.8));
        const double tall = 1.12 + 0.05 * double(modulo(dx, i64(3)));
        all.push_back({"ie_cliff", at, {8.75, 12, 3}, modulo(dx, i64(4)) < 2 ? BACK : 0, {1.25, tall, 1}});
      }
      for (int z = 8; z <= deep; z += 6) at_end(side, z), at_end(side, -z);
    }
    if (&r != &rooms[1]) at_end(&r == &rooms[0] ? -1 : 1, 0);
  }
  for (const double side : SIDES) {
    for (const double dx : {-16, 1, 16}) {
      all.push_back({"ie_stalactite", {rooms[1].x + dx, 0, 19 * side}, {2.2, 4.5, 2.2}, dx > 0 ? BACK : 0, {1.1, 0.9, 1.1}});
    }
    for (const double dx : {-15, 0, 15}) {
      all.push_back({"ie_stalactite", {rooms[1].x + dx, 4.5, 17 * side}, {2.8, 5.5, 2.8}, 0, {1.4, 1.1, 1.4}, true});
    }
    for (int i = 0; i < 2; ++i) {
      const double end = rooms[i + 1].x - rooms[i + 1].half_width;
      for (double x = rooms[i].x + rooms[i].half_width + 2; x < end; x += 5) {
        all.push_back({"ie_cliff", {x, 0, 5.5 * side}, {2.4, 10, 4.9}, side * EAST, {0.7, 1, 0.8}});
      }
    }
  }
}

void furnish_school(Rooms rooms, Props& all) {
  const auto column = [&](double x, double z, double wide = 1, double tall = 1) {
    all.push_back({"so_column", {x, 0, z}, {1.6 * wide, 8 * tall, 1.6 * wide}, 0, {wide, tall, wide}});
  };
  all.push_back({"so_basin", {8, 0, -17}, {4, 3, 4}});
  all.push_back({"so_orrery", {174, 0, 15}, {4, 6, 4}});
  all.push_back({"so_basin", {174, 0, -17}, {4.4, 3.3, 4.4}, 0, dvec3(1.1)});
  for (const auto& r : rooms)
    for (const double side : SIDES)
      for (const double dx : {-18, -6, 6, 18}) {
        column(r.x + dx, side * (r.half_depth - 2));
        if (!r.open) all.push_back({"so_library", {r.x + dx, 0, side * (r.half_depth - 0.8)}, {6, 6.3, 1.5}, side > 0 ? BACK : 0, {1, 0.9, 1}});
      }
  for (const double side : SIDES) {
    all.push_back({"so_lectern", {rooms[1].x + 8, 0, 16 * side}, {1.8, 1.8, 1.62}, EAST, dvec3(0.9)});
    for (int i = 0; i < 2; ++i) column(middle(rooms, i), 3.7 * side, 0.7, 1.2);
  }
}

void furnish_temple(Rooms rooms, Props& all) {
  for (const auto& r : rooms) {
    const bool yard = r.open;
    for (int i = 0; i < 3; ++i) all.push_back({(const char*[]){"te_sun", "te_leaf", "te_moon"}[i], {r.x - 8 + 8 * i, 0, 11}, {1.8, 2.5, 1.5}, BACK});
    for (const double side : SIDES) {
      for (const double dx : {-16, -5, 6, 17}) {
        all.push_back({"te_column", {r.x + dx, 0, side * (r.half_depth - 2)}, {1.8, yard ? 5.5 : 9.35, 1.8}, 0, {1, yard ? 1 : 1.7, 1}});
        if (yard) all.push_back({"te_root", {r.x + dx, 0, side * (r.half_depth + 0.1)}, {7.8, 8.4, 2}, side > 0 ? BACK : 0, {1.3, 1.4, 0.8}});
      }
      if (&r != &rooms[1]) continue;
      for (const double dx : {-15, 0, 15}) {
        all.push_back({"te_root", {r.x + dx, 0, side * (r.half_depth - 1)}, {7.2, 8.7, 1.25}, side > 0 ? BACK : 0, {1.2, 1.45, 0.5}});
      }
    }
  }
  const double end = rooms[2].x + rooms[2].half_width - 0.6;
  all.push_back({"te_gate", {end, 0, 0}, {2.5, 9.2, 7.7}, -EAST, {1.1, 1.15, 1}});
  for (const double side : SIDES) all.push_back({"te_root", {end, 0, 15 * side}, {1.5, 9.3, 7.8}, -EAST, {1.3, 1.55, 0.6}});
  for (int i = 0; i < 2; ++i) {  // an arch over each corridor, on two feet
    all.push_back({"te_root", {middle(rooms, i), 0, 0}, dvec3(0), EAST, {1.4, 1.6, 1}});
    for (const double side : SIDES) all.push_back({nullptr, {middle(rooms, i), 0, 3.55 * side}, {2.5, 9.6, 1.3}});
  }
}
}  // namespace

std::vector<Prop> props(int expedition) {
  constexpr void (*FURNISH[])(Rooms, Props&) = {furnish_subnet, furnish_factory, furnish_citadel, furnish_sanctuary, furnish_school, furnish_temple};
  Rooms rooms = EXPEDITIONS[expedition].rooms;
  const Fixtures& f = FIXTURES[expedition];
  Props all;
  for (const auto& r : rooms) {
    all.push_back({f.console, {r.x - 12, 0, -11}, {2, 1.8, 1.1}, 0, f.console_scale});
    all.push_back({f.device, {r.x - 8, 0, 11}, f.rod ? dvec3(2, 5, 2) : dvec3(2, 1.8, 1.1), BACK, f.device_scale});
  }
  all.push_back({f.chest, {rooms[2].x + 14, 0, 0}, {1.8, 1.3, 1.4}, 0, f.chest_scale});
  all.push_back({f.exit, {rooms[0].west() + f.exit_x, 0, 0}, f.exit_block, EAST, f.exit_scale});
  FURNISH[expedition](rooms, all);
  return all;
}

std::vector<Prop> entrance(int expedition) {
  const std::string_view id = EXPEDITIONS[expedition].id;
  if (id == "subnet") return {{"sn_entrance", {0, -1, -3}, dvec3(0)}, {nullptr, {0, -1, -2.3}, {6.6, 5.8, 3.1}}};
  if (id == "temple") {
    Props all{{"te_gate", {0, 0, -3.3}, {7, 6, 2.5}}};
    for (const double side : SIDES) all.push_back({"te_column", {5.2 * side, 0, -3}, {1.8, 5.5, 1.8}});
    return all;
  }
  if (id != "factory") return {};
  Props all{{nullptr, {0, 0, -8}, {18, 10, 10}}, {"fa_entry", {0, 0, -3}, dvec3(0)}};
  for (const double side : SIDES) {
    all.push_back({"fa_wall", {6 * side, 0, -2.94}, dvec3(0), 0, {1, 1.65, 1}});
    all.push_back({"fa_wall", {9.05 * side, 0, -7.5}, dvec3(0), side * EAST, {1, 1.65, 1}});
    all.push_back({"fa_tank", {6 * side, 10, -9}, dvec3(0), 0, {0.8, 1.6, 0.8}});
  }
  return all;
}
