// Ada's hologram in the village, while the Academy's open day lasts.
#pragma once
#include "engine/draw/figure.h"
#include "game/academy/openday/openday.h"
#include "game/hub/screen/known.h"

class Ada {
 public:
  explicit Ada(Screen& screen);

 private:
  bool here(const vec3& at) const { return day && day->live && openday::near(at); }
  void step(double dt);
  bool appear();                         // false until her figure has been read
  bool talk(const Player& me);

  Screen& s;
  Known<s_openday> day;
  std::unique_ptr<draw::Figure> figure;
  draw::Piece light, grains;
  double greeted = -1e9;                 // on the hub's clock
};
