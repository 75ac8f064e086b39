// A fight for a camp, shown again in place of the Hotarnic's pages: what bands did to others' camps, and raiders to one's own.
#pragma once
#include "game/camps/bands/replay.h"
#include "game/camps/camp/screen/camp_stage.h"
#include "game/people/player/screen/figure.h"

class Screen;

class ReplayView {
 public:
  explicit ReplayView(Screen& screen);

 private:
  struct Unit { dvec3 at{0}; double facing = 0, fell = -9; bool runs = false; };  // x, z and life in per cent; fell: at which moment of the window
  void load(const Replay& replay);
  void leave();
  void draw(Room& room);
  void play();                            // brings everybody to this moment
  void stand(size_t i);
  void stand_raider(const Unit& u, const Replay::Unit& who, const Replay::Event* blow);
  void follow();
  void draw_side(Room& room);
  void draw_events() const;
  void draw_bars() const;
  i64 standing(i64 side) const;           // without the Heart
  const Replay::Event* blow_of(i64 unit) const;  // the one that he strikes right now
  bool raid() const { return replay->kind == "raid"; }

  Screen& screen;
  UI& ui;
  CampStage stage;
  std::unique_ptr<PlayerFigure> raider;
  std::optional<Replay> replay;
  std::vector<Unit> units;
  double t = 0, speed = 4, waited = 0;    // seconds of the fight; how fast it goes; seconds until it began
};
