// A part of the picture that is reckoned only so often, and shown as it was in between: for what changes a few times a second.
#pragma once
#include "engine/canvas/canvas.h"

class Seldom {
 public:
  explicit Seldom(double seconds) : wait(seconds) {}
  /// `place`: where it stands; elsewhere, or at another size, it is drawn anew. `draw` uses no large picture.
  template <class F> void show(Canvas& canvas, const Rect& place, double now, F draw) {
    const Rect at = canvas.on_screen(place);
    if (at == last_at && now >= last && now - last < wait && canvas.again(kept)) return;
    last_at = at, last = now;
    const size_t first = canvas.count();
    draw();
    canvas.keep(kept, first);
  }
  bool due(double now) const { return now < last || now - last >= wait; }
  void renew() { last = -1e9; }  // at the next frame

 private:
  Canvas::Kept kept;
  Rect last_at{};
  double wait, last = -1e9;
};
