#include "game/trials/calendar/screen/calendar_window.h"
#include "engine/base/switches.h"
#include "game/ui/lang/amounts.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--calwin", "the calendar stays open"};
constexpr double ANEW = 10;              // seconds between two questions while it is open
constexpr double WIDTH = 560, ROW = 46, LINE = 15;
constexpr size_t FEASTS_TOLD = 3;
constexpr Color ACADEMY{0.45, 0.9, 1}, INN{1, 0.8, 0.4};
}  // namespace

CalendarWindow::CalendarWindow(Screen& s) : s(s), folk(s.main.args) {
  s.main.calls.on<s_cal>([this](Peer, const s_cal& m) {
    events = m.list;
    skew = m.server_now - double(unix_seconds());
  });
  s.windows->add({
      .name = "calendar",
      .action = "calendar",
      .title = "Calendarul satului",
      .size = {s.windows->width(WIDTH), 470},
      .draw = [this](Room& room) { draw(room); },
      .opened = [this] { ask(); },
      .fills = true,
  });
  if (s.main.args.has("--calwin"))
    s.steps[Screen::AFTER_CAMERA].add([&s](double) { if (s.player && s.main.clock > 12 && !s.windows->is_open("calendar")) s.windows->open("calendar"); });
}

void CalendarWindow::ask() {
  asked = s.main.clock;
  s.main.calls.send(SERVER, c_cal{});
}

std::vector<CalendarWindow::Line> CalendarWindow::lines() const {
  std::vector<Line> all;
  const i64 now = folk.now();
  const auto add = [&](std::string icon, std::string name, std::string where, Color color, i64 start, i64 end) {
    const bool live = start <= now;
    all.push_back({std::move(icon), std::move(name), std::move(where), color, live, double((live ? end : start) - now)});
  };
  for (const FeastTime& f : next_feasts(now, FEASTS_TOLD)) add(f.feast.icon, f.feast.name, f.feast.about, f.feast.color, f.start, f.end);
  const OpenHours day = open_hours(now);
  add("⌂", "Ziua porților deschise", "Academia, în sat", ACADEMY, day.start, day.end);
  all.push_back({"🏆", "Se încheie turneul hanului", "la han, table și remi", INN, false, double(tournament_ends(tournament_week(now)) - now)});

  const double server_now = double(unix_seconds()) + skew;
  for (const CalendarEntry& e : events) {
    if (e.live && e.end > 0 && e.end < server_now) continue;
    all.push_back({
        e.icon,
        e.name,
        e.place.empty() ? s.ui.t(e.land) : s.ui.t(e.place) + "  ·  " + s.ui.t(e.land),
        e.color,
        e.live,
        e.live && e.end <= 0 ? -1 : std::max(0.0, (e.live ? e.end : e.at) - server_now),
    });
  }
  std::stable_sort(all.begin(), all.end(), [](const Line& a, const Line& b) { return a.live != b.live ? a.live : !a.live && a.left < b.left; });
  return all;
}

void CalendarWindow::draw(Room& room) {
  if (s.main.clock - asked > ANEW) ask();
  UI& ui = s.ui;
  const std::vector<Line> all = lines();
  const i64 now = folk.now();
  const Season& season = SEASONS[season_on(now)];
  const Rect foot = room.bottom(24);
  ui.canvas.text({foot.x, foot.y + 16}, ui.t(season.name) + ": " + ui.t(season.brings), {.size = 13, .color = season.color});
  ui.text({foot.x, foot.y + 16}, phrase("încă %s", ui.t(amounts::span(season_ends(now) - now))), 13, UI::MUTED, RIGHT, foot.w);
  ui.scroll(room, "events", [&](Room& list) {
    for (size_t i = 0; i < all.size(); ++i) {
      if (!i || all[i].live != all[i - 1].live) {
        const Rect head = list.top(22);
        ui.heading({head.x, head.y + 15}, all[i].live ? "Acum" : "Urmează", 15, all[i].live ? UI::GOLD : UI::MUTED);
      }
      row(list, all[i]);
    }
  });
}

void CalendarWindow::row(Room& list, const Line& line) const {
  UI& ui = s.ui;
  const std::string time = line.left < 0 ? "" : ui.t(amounts::span(whole(line.left))), told = ui.t(line.where);
  const Pen when{.size = 15, .color = line.live ? line.color : UI::GOLD, .align = RIGHT, .width = list.w - 14};
  const double free = list.w - 60 - ui.canvas.width(time, when) - 14;
  const Pen where{.size = 12, .color = UI::MUTED, .width = free};
  const Rect r = list.top(ROW - LINE + ui.canvas.lines_height(told, where, LINE));
  ui.row(r, line.color.faded(0.5), line.live);
  ui.canvas.text({r.x, r.y + 30}, line.icon, {.size = 20, .color = line.color, .align = CENTRE, .width = 44});
  ui.canvas.text({r.x, r.y + 28}, time, when);
  ui.canvas.text({r.x + 48, r.y + 20}, ui.canvas.shortened(ui.t(line.name), {.size = 15}, free), {.size = 15});
  ui.canvas.lines({r.x + 48, r.y + 37}, told, where, LINE);
}
