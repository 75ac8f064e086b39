#include "game/hub/measure/screen/timetable.h"
#include "game/hub/screen/screen.h"

namespace {
bool holds(const Arguments& args, std::string_view given) {
  for (const std::string_view word : split(given, ' ')) {
    const bool absent = word.starts_with('!');
    const std::string_view flag = word.substr(absent);
    if ((flag.ends_with('=') ? !args.text(flag).empty() : args.has(flag)) == absent) return false;
  }
  return true;
}
}  // namespace

Timetable::Timetable(Screen& s) : screen(s) {
  s.steps[Screen::AFTER_CAMERA].add(Screen::LAST, [this](double dt) { step(dt); });
}

void Timetable::add(Measurement m) {
  if (holds(screen.main.args, m.given)) rows.push_back(std::move(m));
}

void Timetable::step(double dt) {
  const double now = screen.main.clock;
  for (Measurement& m : rows) {
    if (now < m.at || now > m.until || (m.player && !screen.player)) continue;
    m.at = m.every > 0 ? std::max(m.at + m.every, now) : 1e18;
    m.run(dt);
  }
}
