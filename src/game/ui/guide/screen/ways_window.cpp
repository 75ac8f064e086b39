// The list of all that he can be led to, and what is seen of the way beside the arrows.
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr Color WAY{0.45, 0.8, 1, 0.95}, LINE{0.45, 0.75, 1};
constexpr int FAR_LANDS = 40;  // the level from which the Nine Marches are worth more
}  // namespace

void Guide::row(Room& room, const Goal& g) {
  UI& ui = screen.ui;
  const bool followed = !aside && g.id == chosen;
  const std::string title = ui.t(g.title.empty() ? g.name : g.title);
  std::string first = ui.t(g.state.empty() ? "Eveniment în lume · traseu spre țintă" : g.state);
  if (!g.giver.empty()) first += " · " + ui.t(phrase("NPC: %s", g.giver));
  const Pen pen{.size = UI::SMALL, .color = UI::TEXT.faded(0.85), .width = room.w - 24};
  std::vector<std::string> lines{first};
  for (const std::string& line : {g.where, g.about}) if (!line.empty()) lines.push_back(ui.t(line));
  const Pen head{.size = UI::NORMAL + 1, .color = followed ? LINE : UI::GOLD.toward(WHITE, 0.3), .width = pen.width};
  const std::string name = (followed ? "✓ " : "") + title;
  const double named = ui.canvas.lines_height(name, head, 19);
  double high = 15 + named;
  for (const std::string& line : lines) high += ui.canvas.lines_height(line, pen, 17);
  const Rect r = room.top(high);
  const Touch t = ui.area(r, g.id, FOCUS);
  ui.row(r, followed ? LINE : UI::GOLD_DIM, followed || t.over);
  ui.canvas.lines({r.x + 12, r.y + 21}, name, head, 19);
  double y = r.y + 20 + named;
  for (const std::string& line : lines) {
    ui.canvas.lines({r.x + 12, y}, line, pen, 17);
    y += ui.canvas.lines_height(line, pen, 17);
  }
  if (!t.clicked) return;
  follow(g.id);
  screen.windows->shut("guide");
}

void Guide::draw(Room& room) {
  UI& ui = screen.ui;
  const Pen small{.size = UI::SMALL, .color = UI::MUTED.toward(WHITE, 0.15)};
  ui.paragraph(room, ui.fingers() ? "Vezi cine oferă misiunea și ce ai de făcut. Alege un rând pentru traseu; Vorbește deschide dialogul lângă NPC."
                                  : "Vezi cine oferă misiunea și ce ai de făcut. Alege un rând pentru traseu; G deschide dialogul lângă NPC.", small, 17);
  if (screen.player->level < FAR_LANDS)
    ui.paragraph(room, "Pentru experiență: Brokerul Zero în Cybercity de la nivelul 25; Sânziana în Nouă Hotare de la 40.", small, 17);
  if (goal) {
    if (ui.button(room.bottom(40), "Oprește ghidarea")) {
      follow({});
      return screen.windows->shut("guide");
    }
  }
  Goals all;
  goals(all);
  const std::string_view first = screen.player->level >= FAR_LANDS ? "chronicle:ro" : "chronicle:cy";
  std::stable_partition(all.begin(), all.end(), [&](const Goal& g) { return g.id == first; });
  std::stable_partition(all.begin(), all.end(), [](const Goal& g) { return !g.later; });
  ui.scroll(room, "ways", [&](Room& list) {
    for (const Goal& g : all) row(list, g);
    if (all.empty()) ui.paragraph(list, "Acum nu te așteaptă nimeni. Pune un semn pe hartă și te duc acolo.", {.size = UI::NORMAL, .color = UI::TEXT}, 20);
  });
}

void add_way_marks(Screen& s) {
  s.tracker->tell.add(Tracker::ROUTE, [&s](Tracker::Lines& lines) {
    const std::string name = s.guide->leads_to();
    if (!name.empty()) lines.push_back({"➜", s.ui.fingers() ? phrase("Drum: %s", name) : phrase("Drum: %s  (%s)", name, s.keys.name_of("guide")), LINE});
  });
  s.maps->marks.add(Maps::ROUTE, [&s](MapView& map) { map.line(s.guide->way(), WAY, 2.5); });
  s.guide->goals.add(Guide::PIN, [&s](Guide::Goals& goals) {
    if (s.maps->pin) goals.push_back({.id = "pin", .name = "Semnul tău de pe hartă", .at = s.maps->pin, .arrived = 3, .state = "Locul ales de tine"});
  });
}
