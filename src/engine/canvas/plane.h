// A sheet that is larger than the place where it is seen: a map, a graph. It is dragged, and grows about what lies under the pointer.
//
//   if (sheet.hear(ui.area(sheet.frame, "sheet", HOLDS))) choose(sheet.under(at, count, 20, [&](i64 i) { return places[i]; }));
#pragma once
#include "engine/canvas/controls.h"

struct Plane {
  dvec2 low{-1}, high{1};  // its corners
  Rect frame{};            // where it is seen
  dvec2 centre{0};         // of it, in the frame's middle
  double zoom = 1;         // over the whole sheet
  double most = 9;
  double went = 0;         // how far it was moved since it was pressed

  dvec2 size() const { return high - low; }
  double scale() const { return std::min(frame.w / size().x, frame.h / size().y) * zoom; }
  vec2 at(dvec2 place) const { return frame.middle() + vec2((place - centre) * scale()); }
  dvec2 place(vec2 at) const { return centre + dvec2(at - frame.middle()) / scale(); }

  void keep_inside() {
    zoom = clamp(zoom, 1, most);
    const dvec2 half = min(dvec2(frame.w, frame.h) / (2 * scale()), size() * 0.5);
    centre = glm::clamp(centre, low + half, high - half);
  }
  void drag(vec2 by) {
    centre -= dvec2(by) / scale();
    keep_inside();
  }
  /// What lies under a point stays there, unless the sheet ends.
  void zoom_at(vec2 at, double by) {
    const dvec2 held = place(at);
    zoom *= by;
    keep_inside();
    centre += held - place(at);
    keep_inside();
  }
  /// Does what the hands on it ask for; true when it was pressed without being moved.
  bool hear(const Touch& t) {
    constexpr double WHEEL = 1.2, STILL = 6;
    if (t.wheel != 0) zoom_at(t.at, std::pow(WHEEL, t.wheel));
    if (t.spread != 1) zoom_at(t.at, t.spread);
    if (t.pressed) went = 0;
    if (t.spread != 1) went = STILL;  // two fingers press nothing
    went += length(t.by);
    if (t.by != vec2(0)) drag(t.by);
    return t.clicked && went < STILL && frame.holds(t.at);
  }
  /// Which of its things lies under a point, the nearest one; -1: none so near.
  template <class Where> i64 under(vec2 point, i64 count, double reach, const Where& where) const {
    i64 found = -1;
    for (i64 i = 0; i < count; ++i)
      if (const double away = length(at(where(i)) - point); away < reach) found = i, reach = away;
    return found;
  }
};
