// A smith's work for the player at his anvil: the hammer lands on its beats, sparks fly, the anvil rings.
#pragma once
#include <string>
#include <vector>
#include "engine/base/numbers.h"

class Screen;
struct Person;

/// Blows on one anvil, on the hub's clock.
struct Hammering {
  const Person* smith = nullptr;
  std::vector<double> beats;      // seconds
  double sparks = 1;
  size_t swung = 0, struck = 0;   // how many of them have begun, and landed
};

class Smithy {
 public:
  explicit Smithy(Screen& screen) : screen(screen) {}

  static const Person* person(std::string_view id);  // null when there is no such smith
  /// Goes on with what is due by now; true when a blow has landed.
  bool hammer(Hammering& work) const;
  void sparks(vec3 at, double strength) const;
  /// "anvil", "quench" or "fail", or what is heard at an enchantress's: "charm", "charm_keep".
  void sound(std::string_view kind, vec3 at) const;
  vec3 anvil(const Person& smith) const;  // a hair over the middle of its face

 private:
  Screen& screen;
};
