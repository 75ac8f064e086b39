// What lies over the world while one plays. The HUD knows no other feature: whoever has something to show there adds himself.
//
// A panel of one's own is a layer. It lays out by `places()` and tells what it covers, so that names and numbers keep off it:
//
//   ui.layers.add(UI::HUD, [this] {
//     if (!screen.player) return;
//     const auto held = screen.hud->scaled();    // HUD units from here on, for ui.size() too
//     const Rect r = screen.hud->places().minimap;
//     ...
//     screen.hud->take(r);
//   });
#pragma once
#include "engine/canvas/taken.h"
#include "game/ui/hud/screen/names.h"
#include "game/ui/hud/screen/places.h"

class Screen;

class Hud {
 public:
  explicit Hud(Screen& screen);

  // ---- size
  static constexpr double SIZES[] = {0.8, 0.9, 1, 1.15, 1.3, 1.5};
  double largest() const;           // that may be chosen here
  void set_size(double size);
  double size() const { return chosen; }
  /// Makes HUD units hold until the result ends. They never grow so large that the window is too small for the HUD.
  [[nodiscard]] Canvas::Held scaled() const;
  HudPlaces places() const;         // in HUD units

  // ---- what is written where, in this frame; rectangles in the units that hold now
  void take(const Rect& r) { taken.add(pixels(r)); }
  bool free(const Rect& r, double apart = 0) const { return taken.free(pixels(r), apart); }

 private:
  Rect pixels(const Rect& r) const;
  double scale() const;
  Screen& screen;
  Taken taken;
  double chosen = 1;
  Names names;
};
