// How weapons are swung. Moments are in a chain's own time, which runs quicker than the clock.
#pragma once
#include <span>
#include <string_view>

struct Bag;

constexpr double ATTACK_RATE = 1.25;  // a chain's time against the clock
constexpr double HACKERS_ARM = 4;     // metres within which a hacker strikes with his gloves

struct BladeStyle {
  struct Blow {
    const char* anim;
    double hit, chain, end;        // when it strikes, when the next may follow, when it is over
    double harm, reach = 0, arc = 0, knock = 9;  // reach and arc: more than the usual
  };
  const char* key;
  double rate, timing;             // its pace; how wide the windows of timed clicks are
  std::span<const Blow> blows;
};
/// Of the weapon that he wears; an unknown one, and none, is swung like a plain sword.
const BladeStyle& blade_style(const Bag& bag);
