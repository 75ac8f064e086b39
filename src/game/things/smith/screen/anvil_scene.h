// The thing on a smith's anvil, and the sight of it from near while he works.
#pragma once
#include <string>
#include "engine/draw/view.h"
#include "game/things/items/screen/item_prop.h"

class Screen;
class Smithy;
struct Person;

class AnvilScene {
 public:
  AnvilScene(Screen& screen, const Smithy& smithy) : screen(screen), smithy(smithy) {}

  void lay(const Person* smith, const std::string& id);  // nobody, or no thing: the anvil is free
  void approach(const Person& smith);  // the eye comes close, and the player stands in nobody's way
  void leave();
  void look() const;                   // once the camera has its place behind the player
  void strike() { flash = 1; }
  /// `works`: the iron is in the fire.
  void step(bool works, double dt);
  void warm(double h) { heat = h; }

 private:
  Screen& screen;
  const Smithy& smithy;
  const Person *on = nullptr, *seen = nullptr;  // whose anvil bears the thing; whom the eye is close to
  std::string id;
  ItemProp prop;
  draw::Material hot;
  draw::Piece light;
  draw::Camera eye;
  double heat = 0, flash = 0, shine = 0;
};
