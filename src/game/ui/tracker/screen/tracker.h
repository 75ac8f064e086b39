// What the player is after right now, in a few lines under the minimap. It knows none of it: who gives him something to do tells it.
//
//   screen.tracker->tell.add(Tracker::CONTRACT, [this](Tracker::Lines& lines) {
//     if (contract) lines.push_back({"◇", phrase("Contract: %s  %d / %d", contract->name, done, contract->count), {0.4, 1, 0.75}});
//   });
#pragma once
#include "engine/base/joined.h"
#include "engine/canvas/seldom.h"

class Screen;

class Tracker {
 public:
  explicit Tracker(Screen& screen);

  struct Line {
    std::string_view mark;  // a sign, or none
    std::string text;       // Romanian
    Color color;
    double gauge = -1;      // 0 to 1: a bar under the text
  };
  using Lines = std::vector<Line>;
  /// In this order they are asked and shown. Each hears what the others have said before: an expedition takes that away and says only
  /// what counts in it, a raid (last) leaves nothing.
  enum Turn { ALERT, CHRONICLE, PROLOGUE, TASK, CONTRACT, WANTED, BLACKOUT, ROUTE, RIFT, WAR, FORT, SAGA, TREASURE, TITAN, CARDS, EXPEDITION, FOOD, RAID };
  Joined<std::function<void(Lines&)>> tell;

 private:
  void draw(const Rect& place);
  void draw_gauge(vec2 at, const Line& line) const;
  Screen& screen;
  Lines lines;
  std::vector<Rect> written;  // where they stand
  Seldom part{1.0 / 20};
};
