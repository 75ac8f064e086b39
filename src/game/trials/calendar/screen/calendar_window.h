// The village's calendar: what happens now in all lands and what comes next, with feasts, season, open day and the inn's tournament.
#pragma once
#include "game/hub/screen/screen.h"
#include "game/land/year/folk.h"
#include "game/trials/calendar/calendar.h"

class CalendarWindow {
 public:
  explicit CalendarWindow(Screen& screen);

 private:
  struct Line {
    std::string icon, name, where;
    Color color;
    bool live;
    double left;                         // seconds until it ends or begins; below 0: nobody knows
  };
  void ask();
  std::vector<Line> lines() const;       // what is on first, then what comes soonest
  void draw(Room& room);
  void row(Room& list, const Line& line) const;

  Screen& s;
  const Folk folk;
  std::vector<CalendarEntry> events;
  double skew = 0;                       // the server's seconds minus ours
  double asked = -1e9;                   // on the hub's clock
};
