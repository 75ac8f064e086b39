// The thing on an enchantress's table: it floats there, wound with red threads that race while she works.
#pragma once
#include <array>
#include <string>
#include "game/things/items/screen/item_prop.h"

class Screen;
struct Person;

class CharmScene {
 public:
  explicit CharmScene(Screen& screen) : screen(screen) {}
  void lay(const Person* who, const std::string& id);  // nobody, or no thing: the table is free
  void step(bool works, double dt);
  /// The picture moves to where the window leaves room, and the camera comes beside him: so what floats there is seen. `free`: that
  /// part of the screen's width, on its left.
  void look(double free, double dt);

 private:
  Screen& screen;
  const Person* on = nullptr;  // whose table bears it
  std::string id;
  vec3 at{0};
  ItemProp prop;
  std::array<draw::Piece, 3> threads;
  draw::Piece motes;
  draw::Material red{"plain unlit shadowless"};
  double turned = 0, wound = 0;
  struct { double k = 0, room = 0, turn = 0, nearer = 0; } aside;  // k: how far it has come, 0 to 1
};
