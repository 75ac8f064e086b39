#include "game/trials/alarm/screen/alarm_view.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"

using district::SECTORS, district::WARDENS;

namespace {
constexpr Color OUT{1, 0.42, 0.38}, HOT{1, 0.3, 0.26};

Color color_of(int quarter, double alarm) { return SECTORS[quarter].color.toward(HOT, clamp((alarm - 40) / 60, 0, 1)); }
}  // namespace

AlarmView::AlarmView(Screen& s) : alert(s) {
  s.steps[Screen::AFTER_CAMERA].add([this, &s](double) {
    if (!s.scenery || !s.scenery->district) return;
    for (size_t i = 0; i < std::size(SECTORS); ++i) s.scenery->district->alarms[i] = alert ? lights(*alert, i) : District::Alarm();
  });
  s.tracker->tell.add(Tracker::ALERT, [this, &s](Tracker::Lines& lines) {
    if (s.player && alert) tell(*alert, alert.age(), s.player->position(), has_perk(*s.player, "osint2"), lines);
  });
}

District::Alarm AlarmView::lights(const s_d77alert& now, size_t quarter) const {
  const auto warden = now.wardens.find(i64(quarter));
  if (warden == now.wardens.end()) return {double(now.alarm[quarter]) / 100};
  return {1, warden->second > alert.age()};
}

void AlarmView::tell(const s_d77alert& now, double age, const vec3& at, bool highest, Tracker::Lines& lines) {
  if (!district::contains(at.x, at.z)) return;
  for (const auto& [i, seconds] : now.wardens) {
    const int left = int(seconds - age);
    if (i < 0 || i >= std::ssize(SECTORS) || seconds <= age) continue;
    lines.push_back({"♛", phrase("%s e afară, în %s (%d:%02d)", WARDENS[i], SECTORS[i].name, left / 60, left % 60), OUT});
  }
  const auto say = [&](const char* mark, std::string text, int i) {
    lines.push_back({mark, std::move(text), color_of(i, double(now.alarm[size_t(i)])), double(now.alarm[size_t(i)]) / 100});
  };
  const int here = district::sector_at(at.x, at.z);
  if (here >= 0 && !now.wardens.contains(here)) say("⚠", phrase("Alertă în %s: %d%%", SECTORS[here].name, now.alarm[size_t(here)]), here);
  if (!highest) return;
  int worst = -1;
  for (int i = 0; i < std::ssize(SECTORS); ++i)
    if (i != here && !now.wardens.contains(i) && now.alarm[size_t(i)] > (worst < 0 ? 0 : now.alarm[size_t(worst)])) worst = i;
  if (worst >= 0) say("⌖", phrase("Cea mai mare alertă: %s %d%%", SECTORS[worst].name, now.alarm[size_t(worst)]), worst);
}
