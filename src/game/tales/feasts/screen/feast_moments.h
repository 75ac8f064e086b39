// What one sees and hears of each deed of a feast: water flies, an egg cracks, a wreath sails to its roof.
#pragma once
#include "game/tales/feasts/offers.h"
#include "game/tales/feasts/screen/feast_sounds.h"

class Screen;

class FeastMoments {
 public:
  /// `roof`: where on its roof a wreath stays, by the door at which one throws it.
  FeastMoments(Screen& screen, FeastSounds& sounds, std::function<vec3(const vec3& door)> roof);

 private:
  void show(const FeastDeed& d);
  /// A thing of the feasts' model sails from place to place in an arc.
  static Task<> sail(FeastMoments& m, std::string thing, double size, std::vector<vec3> by, std::function<void()> lands);
  static Task<> pour(FeastMoments& m, vec3 from, vec3 to);

  Screen& s;
  FeastSounds& sounds;
  const std::function<vec3(const vec3&)> roof;
  struct Greeting { vec3 at{0}; const char* text; double from, until; };  // on the hub's clock
  std::vector<Greeting> greetings;       // of those who knock eggs

 public:
  Tasks tasks;
};
