// The window of what an account wears beside gear: colours, lights, ornaments. The mirror shows what one points at before one buys it; what
// is owned and worn is what the server last told.
#pragma once
#include "game/hub/screen/known.h"
#include "game/things/wardrobe/cosmetics.h"
#include "game/things/wardrobe/messages.h"
#include "game/things/wardrobe/screen/looking_glass.h"
#include "game/ui/windows/screen/windows.h"

class WardrobeWindow {
 public:
  explicit WardrobeWindow(Screen& screen);

 private:
  void draw(Room& room);
  void draw_head(const Rect& r) const;
  void draw_mirror(const Rect& r);
  void draw_cards(Room& room);
  void draw_card(const Rect& r, const Cosmetic& c);
  void draw_state(const Rect& foot, const Cosmetic& c, bool over) const;
  void durod(vec2 middle, double size) const;
  i64 price(const Cosmetic& c) const;
  bool owns(const Cosmetic& c) const;
  bool wears(const Cosmetic& c) const;
  i64 cheapest() const;                      // of what he could still buy
  void ask(const char* what, std::string_view kind = {}, std::string_view id = {});

  Screen& screen;
  UI& ui;
  Windows::Pane& pane;
  Known<s_ward> has;
  LookingGlass mirror;
  int kind = 0;                              // the tab, of cosmetics::KINDS
  const Cosmetic *pointed = nullptr, *tried = nullptr;  // in this frame; since then
  double asked_at = -9;
};
