// Which part of a sheet the world map shows: it zooms about a point and never leaves the sheet.
#pragma once
#include "engine/canvas/canvas.h"
#include "game/ui/maps/sheets.h"

struct MapSight {
  static constexpr double MOST = 9, FIRST = 2.2;  // magnifications over the whole sheet

  const maps::Sheet* sheet = &maps::VALLEY;
  Rect frame{};
  dvec2 centre{0};       // of the world, in the frame's middle
  double zoom = FIRST;

  double scale() const { return std::min(frame.w / sheet->size().x, frame.h / sheet->size().y) * zoom; }  // units a metre
  dvec2 world(vec2 at) const { return centre + dvec2(at - frame.middle()) / scale(); }
  void keep_on_sheet() {
    zoom = clamp(zoom, 1, MOST);
    const dvec2 half = min(dvec2(frame.w, frame.h) / (2 * scale()), sheet->size() * 0.5);
    centre = glm::clamp(centre, sheet->low + half, sheet->high - half);
  }
  void drag(vec2 by) {
    centre -= dvec2(by) / scale();
    keep_on_sheet();
  }
  /// What lies under a point stays there, unless the sheet ends.
  void zoom_at(vec2 at, double by) {
    const dvec2 held = world(at);
    zoom *= by;
    keep_on_sheet();
    centre += held - world(at);
    keep_on_sheet();
  }
};
