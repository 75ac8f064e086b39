// The people of the villages: who stands where and what for. They never move, and are the same on every program.
#pragma once
#include <optional>
#include <span>
#include "engine/base/numbers.h"

struct World;

struct Person {
  const char *id, *name;
  const char* look;              // an outfit; "statue": drawn with the village
  dvec2 at;                      // x, z
  double face;                   // degrees; 0 looks along +z
  const char* role;              // the service that he gives
  std::optional<Color> sigil{};  // turns on the ground under him
  double label_height = 2.15;    // of his name

  bool is(std::string_view r) const { return r == role; }
  dvec3 ahead() const { return {std::sin(face * PI / 180), 0, std::cos(face * PI / 180)}; }
  dvec3 right() const { const dvec3 a = ahead(); return {-a.z, 0, a.x}; }
};
extern const std::span<const Person> PEOPLE;
constexpr double TALK_RANGE = 4.5;  // metres

const Person& person(std::string_view id);
/// Who is nearest within talking range and this much more; null when nobody is.
const Person* person_near(dvec3 at, double extra = 0);

/// Where a smith's anvil or an enchantress's table stands, and the shed behind her.
struct Workplace {
  dvec3 prop{0}, shed{0};
  double prop_turn = 0, shed_turn = 0;  // facings
  bool anvil = false, table = false;
};
constexpr double ANVIL_SCALE = 1.14, SHED_SCALE = 1.12;
Workplace workplace(const Person& p, const World& world);

/// What players run into: the same on servers and screens.
void add_people(World& world);
