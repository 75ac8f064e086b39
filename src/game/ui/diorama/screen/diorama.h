// A live picture of a small world of its own, in a window: a camp, a device on its desk, a figure that one turns.
//
//   Diorama camp{screen.art};                                   // fill camp.scene as any other
//   const Touch t = camp.show(ui, room.top(400));               // wheel and fingers come nearer, the second button turns it
//   if (t.clicked) if (const auto place = camp.ground(t.at)) put_there(*place);
#pragma once
#include "engine/draw/view.h"
#include "game/ui/screen/ui.h"

class Diorama {
 public:
  explicit Diorama(draw::Art& art);

  draw::Scene scene;
  vec3 middle{0};                         // at what one looks
  double turn = 0, tilt = 0.8, far = 30;  // radians, the second one above the ground; metres
  double nearest = 10, farthest = 70, angle = 36;
  bool turns_by_hand = false;             // the first button and a finger turn it, too: where there is nothing to press

  /// Draws it there and hears what the hands on it do.
  Touch show(UI& ui, const Rect& r);
  /// What a phone draws stands still until this is said, or somebody turns it.
  void changed() { fresh = STILL_FRESH; }

  // Between its world and the place where it was shown last.
  std::optional<vec3> ground(vec2 at, double height = 0) const;
  std::optional<vec2> seen(vec3 at) const;

 private:
  static constexpr int STILL_FRESH = 12;  // pictures: what was asked for has then come
  void aim();

  draw::Art& art;
  std::unique_ptr<draw::View> view;       // once it is shown
  Rect place{};
  int fresh = STILL_FRESH;
};
