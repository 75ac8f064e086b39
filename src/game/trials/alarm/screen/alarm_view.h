// District 77's alarm on a screen: what the tracker tells of it, and the quarters' lights that redden.
#pragma once
#include "game/hub/screen/known.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/trials/alarm/alarm.h"
#include "game/ui/tracker/screen/tracker.h"

class AlarmView {
 public:
  explicit AlarmView(Screen& screen);
  /// For somebody who stands there. `age`: seconds since it was told; `highest`: he always hears of the quarter with the highest alarm.
  static void tell(const s_d77alert& alert, double age, const vec3& at, bool highest, Tracker::Lines& lines);

 private:
  District::Alarm lights(const s_d77alert& now, size_t quarter) const;
  Known<s_d77alert> alert;
};
