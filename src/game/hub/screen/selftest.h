// The program plays itself: switches walk a way, press keys, take pictures and print what happened.
#pragma once
#include "game/people/player/screen/prediction.h"

class Screen;

class SelfTest {
 public:
  explicit SelfTest(Screen& screen);

  /// Gives the wish of the own body instead of the keys; false when a person plays.
  bool pilot(Wish& wish);
  /// For trials the camera begins as the switches say.
  void place_camera() const;
  /// With --watch the camera follows the first other player.
  const Player* watched() const;
  void before_camera(double dt);
  void after_picture(double dt);

 private:
  void click(const std::string& entry);
  void picture(double at);

  Screen& screen;
  const bool automatic;
  std::vector<double> shots;         // clock times, taken in their order
  std::string folder;                // for pictures; none are written without
  std::vector<std::string> clicks;   // scripted input
  std::vector<dvec2> route, whole_route;
  bool loop = false, hop = false, watches = false, ends = false;
  dvec3 progress_at{0};
  double progress_t = 0, side_until = 0;
  int side_n = 0;
  i64 pictures = 0;
  double pictures_t = 0;
};
