// A feast on a screen: what it offers where one stands, how far one has come, and where its boar or its cross is.
#pragma once
#include "game/hub/screen/known.h"
#include "game/tales/feasts/screen/feast_scene.h"

class FeastView {
 public:
  explicit FeastView(Screen& screen);

 private:
  void keep_by_itself();              // --feastplay

  Screen& screen;
  Known<s_feast> feast;
  FeastScene scene;
  std::optional<feasts::Offer> here;  // looked for some times a second
  std::optional<dvec2> next;          // where the guide leads
  i64 deeds = 0;                      // his own
  double looked = -1, pressed = -1;
};
