// What powers show: who struck a fallen one, marks on both maps, a monster's strength on its card.
#pragma once
#include "game/academy/powers/messages.h"
#include "game/hub/screen/known.h"

class MapView;
struct Mob;

class PowerView {
 public:
  explicit PowerView(Screen& screen);

 private:
  bool works(std::string_view power) const;
  void share_pin() const;
  std::string strength(const Mob& m);

  void mark(MapView& map) const;
  void mark_treasure(MapView& map) const;
  void mark_elites(MapView& map) const;
  void mark_group(MapView& map) const;
  void mark_killer(MapView& map, const s_power_mark& m, double left) const;

  double report_clear() const;
  void place_report();
  void draw_report() const;

  Screen& screen;
  UI& ui;
  Known<s_powers> powers;
  Known<s_power_group> group;
  Known<s_power_report> report;
  struct Mark {
    s_power_mark what;
    double until;                                    // on the hub's clock
    std::string whose;                               // he plays another character later
  };
  std::map<std::string, Mark> marks;
  s_power_hits hits;                                 // of the kind that he asked about last
  double asked_at = -100;
  Rect report_at;                                    // in this frame, in HUD units; without a width it isn't shown
};
