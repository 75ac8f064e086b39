#include "game/trials/blackout/screen/blackout_view.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/people/player/player.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"

constexpr Color SPARK{0.75, 0.6, 1};

BlackoutView::BlackoutView(Screen& s) : blackout(s) {
  s.steps[Screen::AFTER_CAMERA].add([this, &s](double) { if (s.scenery) s.scenery->city_power = left() <= 0; });
  s.tracker->tell.add(Tracker::BLACKOUT, [this, &s](Tracker::Lines& lines) {
    if (left() <= 0 || !s.player || s.player->level < Lands::CYBER_LEVEL) return;
    lines.push_back({"⚡", phrase("Pană de curent în Cybercity (%d s)", int(std::ceil(left()))), SPARK});
  });
  s.maps->marks.add(Maps::EVENTS, [this](MapView& map) { if (left() > 0) map.beacon(Lands::CYBER, "⚡", 16, SPARK); });
}
