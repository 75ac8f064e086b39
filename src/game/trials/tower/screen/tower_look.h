// What the demon tower is to the eye beside its walls: a ring of fire over the Valley, the forecourt once one comes near, and whatever
// furnishes the floor on which one stands.
#pragma once
#include <optional>
#include "engine/draw/figure.h"
#include "game/land/scenery/screen/land.h"

class Screen;

class TowerLook {
 public:
  explicit TowerLook(Screen& screen);

 private:
  void step();
  void crown();
  void hang_chains();
  void lay_forecourt();
  bool raise_demons();                       // true once they stand
  void furnish();
  void place_models();                       // those that are here
  void move_to(int floor);
  draw::Thing put(draw::Mesh mesh, const draw::Material& look, const mat4& at = mat4(1));  // in the tower's frame

  Screen& s;
  const TowerShape& tower;
  const mat4 frame;
  Pieces outside;                            // halo first
  Pieces forecourt;
  std::vector<std::unique_ptr<draw::Figure>> demons;

  // One kit serves all floors: it goes with the player.
  draw::Piece room, dark;                    // `dark` lies round a floor, where its walls open to the eye
  draw::Thing pillars, whole, broken, lights, cage, altar, throne, veil, veil_light, circle, panes, banners, flames, bowls, marks;
  std::vector<draw::Thing> lamps, runes, columns, inlays;
  draw::Material flame, weave;
  std::vector<draw::Air> airs;
  static constexpr int NOWHERE = -2;        // not placed yet; -1: he is outside
  int floor = NOWHERE;
  bool furnished = false;
};
