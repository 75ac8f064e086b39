// The player as he would look, turned by hand: what he points at in the wardrobe he already wears here.
#pragma once
#include "game/people/player/screen/figure.h"
#include "game/ui/diorama/screen/diorama.h"

class Screen;
struct Cosmetic;

class LookingGlass {
 public:
  explicit LookingGlass(Screen& screen);
  /// `cosmetics`: what he wears there; `tried`: of it, what he wants to see; none: all of himself.
  void show(const Rect& r, u32 cosmetics, const Cosmetic* tried);

 private:
  void stand_beside(const Cosmetic& tried);  // a companion or a mount in its colour

  Screen& screen;
  Diorama room;
  std::unique_ptr<PlayerFigure> self;
  std::unique_ptr<draw::Figure> beast;
  std::string beast_of;                      // the cosmetic that it wears
  const Cosmetic* turned_to = nullptr;
};
