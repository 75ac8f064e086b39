// What a hacker leaves at work after the skill that made it: his node, his drones, fields of lag; and where he was in the last
// seconds.
#pragma once
#include <array>
#include <span>
#include <vector>
#include "game/fight/hybrids/hybrids.h"

class Player;

struct Devices {
  struct Was {
    double clock;
    vec3 at;
    i64 hp = 0;
  };
  struct Node {
    vec3 at{0};
    double left = 0, next = 0;  // seconds; the next arc
    double reach = 8, power = 1;
    int tier = 0;
    hybrids::Carried carried{};
  };
  struct Drones {
    double left = 0, mult = 0;  // mult: of a shot
    std::array<double, 3> next{};
    std::array<i64, 3> shots{};
  };
  struct Followed {
    Ref<Fighter> who;
    std::vector<Was> steps;
  };
  struct LagField {
    vec3 at;
    double radius, left;
    double next = 1, record_in = 0;
    i64 harm;
    std::vector<Followed> foes{};
  };
  Node node;
  Drones drones;
  std::vector<LagField> lag;
  std::vector<Was> past;  // oldest first
  double record_in = 0;
};

// Server.
namespace devices {
void run(Player& me, double dt);
void burst_node(Player& me);
/// The infected monster nearest to a place, but none of those; null for nobody.
Monster* infected_near(Main& main, const vec3& at, double reach, std::span<const Ref<Monster>> but = {});
}  // namespace devices
