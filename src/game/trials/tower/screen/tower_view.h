// What goes on in the demon tower, on a screen: its veils, the relics that are looked for, the banner, the lift.
#pragma once
#include "game/hub/screen/known.h"
#include "game/trials/screen/place_voices.h"
#include "game/trials/tower/tower.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/maps/screen/maps.h"

class TowerView {
 public:
  explicit TowerView(Screen& screen);

 private:
  void show(const s_tower* now);
  std::optional<Banner> banner() const;
  Maps::Plan plan(const Rect& box) const;
  void turn_relics();
  void let_hear(double dt);

  Screen& screen;
  draw::ShapePtr gem;
  std::vector<draw::Piece> relics;
  PlaceVoices voices;
  int heard_on = -1;  // the floor of which these are
  Known<s_tower> known;
};

/// For trials: --tower climbs it floor by floor, --lift takes the lift first.
void add_tower_trials(Screen& screen, const Known<s_tower>& run);
