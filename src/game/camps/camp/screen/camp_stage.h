// A camp in a window, to be looked at from all sides: its plot, and whoever stands there in this frame.
//
//   stage.lay(layout);                                                     // walls, snares and decor; its monsters are told one by one:
//   stage.stand({.number = c.id, .kind = kind_of(c.kind), .at = {p.x, p.z}});
//   const Touch t = stage.show(room.left(400));                            // whoever wasn't told since the last time is gone
//   if (t.over) if (const auto spot = stage.spot(t.at)) ring(*spot, 1, UI::GOLD);
#pragma once
#include "game/camps/camp/screen/camp_art.h"
#include "game/fight/monster/screen/figure.h"
#include "game/ui/diorama/screen/diorama.h"

class CampStage {
 public:
  static constexpr i64 HEART = -1;  // its number
  struct Who {
    i64 number = 0;                 // the same from frame to frame
    const Kind& kind;
    i64 level = 1;
    bool strong = false;            // of a rarer sort
    dvec2 at{0};                    // on the plot
    double facing = PI;             // toward those who come in
    MobPose pose{.move = ""};       // without a move it stands in its own way
  };

  explicit CampStage(UI& ui, draw::Art& art);
  void lay(const Layout& layout);
  void clear();                     // nobody looks at it any more
  void stand(const Who& who);
  void stand_heart() { stand({.number = HEART, .kind = kind_of("hot_heart"), .at = raid::HEART}); }
  Touch show(const Rect& r);
  bool complete() const { return !missing; }  // whoever stood there last is drawn

  std::optional<dvec2> spot(vec2 at) const;   // of the plot, under a place in the window
  std::optional<vec2> seen(dvec2 at, double height = 0) const { return sight.seen({float(at.x), float(height), float(at.y)}); }
  /// Lies on the ground there.
  void ring(dvec2 at, double radius, Color color, double width = 2) const;
  void outline(dvec2 at, i64 quarters, dvec2 size, Color color, double width = 2) const;

  Diorama sight;

 private:
  void trace(std::span<const dvec2> points, Color color, double width) const;
  struct Figure { const Kind* kind; std::unique_ptr<MobFigure> body; bool told; dvec2 at; };
  UI& ui;
  MobArt art;
  Layout shown;
  std::optional<CampArt> plot;
  std::map<i64, Figure> figures;
  bool missing = true;
};
