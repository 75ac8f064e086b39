// The player's side of the rhythm game: which blow each of his clicks answers. In milliseconds of the game's own clock.
#pragma once
#include "game/things/smith/anvil.h"

class HammerGame {
 public:
  static constexpr double ENDS = 410;     // after the last blow
  struct Judged { int grade = -1; double at = 0; };  // -1: still open

  explicit HammerGame(const anvil::Beats& beats = {}) : beats(beats) { offsets.fill(anvil::MISS); }

  void click(double now);                 // answers the next open blow; much too early it counts for none
  void pass(double now);                  // what nobody answered in time is missed
  size_t next() const;                    // the first open blow; STRIKES when none is left
  double bonus() const { return anvil::bonus(offsets); }
  bool over(double now) const { return now > double(beats.back()) + ENDS; }

  anvil::Beats beats;
  anvil::Offsets offsets;
  std::array<Judged, anvil::STRIKES> judged{};
};
