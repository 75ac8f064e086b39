#include "game/academy/powers/screen/power_view.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/things/life/treasure.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/maps/screen/maps.h"

namespace {
constexpr double REPORT_S = 14, GROUP_S = 6, ASK_S = 2;  // seconds for which a report and the group's places are shown; how often hits are asked for
constexpr double ELITE_M = 80, TREASURE_R = 14;          // metres
constexpr Color GOLD{1, 0.82, 0.35}, ALLY{0.4, 1, 0.62}, PIN{0.45, 0.9, 1}, KILLER{1, 0.32, 0.3}, REPORT{1, 0.42, 0.36};
constexpr double WIDE = 340, NARROW = 270, HEAD = 62, ROW = 40, FOOT = 10;  // of the report; between two hands

/// Above its mark, which stays free of words.
void label(MapView& map, dvec2 place, std::string_view text, Color color, double up, const Rect& mark) {
  map.take(mark);
  map.label(place, text, 11, color, {0, up});
}
}  // namespace

PowerView::PowerView(Screen& s)
    : screen(s),
      ui(s.ui),
      powers(s),
      group(s, [this](const s_power_group* now) {
        if (now && screen.main.args.has("--powerlog")) say("AUTOTEST powers group %s", to_json(to_value(now->members)));
      }),
      report(s, [this](const s_power_report* now) { if (now) screen.fight->card.shut(); }) {
  s.main.services.need<Perks>().granted.add([this](const Player& p, std::string_view perk) { return &p == screen.player && works(perk); });
  s.main.calls.on<s_power_mark>([this](Peer, const s_power_mark& m) {
    if (m.seconds <= 0) marks.erase(m.key);
    else if (screen.player) marks[m.key] = {m, screen.main.clock + m.seconds, screen.player->label};
  });
  s.main.calls.on<s_power_hits>([this](Peer, const s_power_hits& m) { if (m.kind == hits.kind) hits = m; });
  s.maps->marks.add(Maps::POWERS, [this](MapView& map) { mark(map); });
  s.maps->pinned.add([this] { if (works("net2")) share_pin(); });
  s.fight->card.known.add([this](const Mob& m) { return works("for2") ? strength(m) : std::string(); });
  s.ui.layers.add(UI::BETWEEN, [this] { place_report(); });
  s.ui.layers.add(UI::WORDS, [this] { if (report_at.w > 0) draw_report(); });  // over the veil of his fall
}

bool PowerView::works(std::string_view power) const { return powers && contains(powers->active, power); }

void PowerView::share_pin() const {
  const auto& pin = screen.maps->pin;
  screen.main.calls.send(SERVER, c_power{"pin", pin ? phrase("%.1f,%.1f", pin->x, pin->y) : ""});
}
std::string PowerView::strength(const Mob& m) {
  const std::string kind = m.row().key;
  if (kind != hits.kind || screen.main.clock - asked_at >= ASK_S) {
    if (kind != hits.kind) hits = {kind};
    asked_at = screen.main.clock;
    screen.main.calls.send(SERVER, c_power{"hits", kind});
  }
  return hits.blows ? phrase("Nv. %d   ·   %d viață   ·   te lovește ~%d (din %d lovituri)", m.last.level, m.last.max_hp, hits.average, hits.blows)
                     : phrase("Nv. %d   ·   %d viață   ·   încă nu te-a lovit", m.last.level, m.last.max_hp);
}

// ---- on the maps

void PowerView::mark(MapView& map) const {
  if (works("osint3")) mark_treasure(map);
  if (works("osint1")) mark_elites(map);
  if (works("net1") && group && group.age() < GROUP_S) mark_group(map);
  for (const auto& [key, mark] : marks) {
    const double left = mark.until - screen.main.clock;
    if (left <= 0 || mark.whose != screen.player->label) continue;
    if (key == "killer") {
      mark_killer(map, mark.what, left);
      continue;
    }
    const dvec2 place(mark.what.at);
    const vec2 at = map.at(place);
    if (map.sees(at)) map.pin(at, PIN, map.size(1, 0.8));
    else if (const auto edge = map.rim(at)) map.pin(*edge, PIN, 0.7);
    if (map.big()) label(map, place, mark.what.who, PIN, -26, {at.x - 7, at.y - 16, 14, 17});
  }
}

void PowerView::mark_treasure(MapView& map) const {
  const Treasure& treasure = screen.player->pockets.of<Treasure>();
  if (!treasure) return;
  constexpr int ARCS = 24;
  const dvec2 middle(treasure.x, treasure.z);
  const double t = screen.main.clock;
  const Color color = GOLD.faded(0.85 + 0.15 * std::sin(3 * t));
  const auto corner = [&](int i) { return middle + dvec2(std::cos(i * TAU / ARCS + 0.15 * t), std::sin(i * TAU / ARCS + 0.15 * t)) * TREASURE_R; };
  for (int i = 0; i < ARCS; i += 2) map.line(std::array{corner(i), corner(i + 1)}, color, 2);
  const vec2 at = map.at(middle);
  if (const auto edge = map.rim(at); edge && !map.sees(at)) map.sign(*edge, "⌖", 15, color, 6);
  if (map.big()) map.label(middle, "comoara", 11, GOLD, {0, -8 - TREASURE_R * map.look().scale});
}
void PowerView::mark_elites(MapView& map) const {
  screen.fight->mobs.each([&](const Mob& m) {
    const vec2 at = map.at(dvec2(m.at.x, m.at.z));
    if (!m.is_alive() || m.row().rank != Kind::STRONG || level_distance(m.at, screen.drawn_at) > ELITE_M || !map.sees(at)) return;
    ui.canvas.disc(at, 5, {0.05, 0.04, 0.02, 0.85});
    map.sign(at, "★", 11, GOLD, 4);
  });
}
void PowerView::mark_group(MapView& map) const {
  for (const auto& [name, place] : group->members) {
    const vec2 at = map.at(dvec2(place));
    const bool seen = map.sees(at);
    const auto edge = map.rim(at);
    if (!seen && !edge) continue;
    ui.canvas.disc(seen ? at : *edge, seen ? 4.6 : 4, {0.02, 0.1, 0.06});
    ui.canvas.disc(seen ? at : *edge, seen ? 3.4 : 2.8, ALLY);
    if (map.big()) label(map, dvec2(place), name, ALLY, -14, {at.x - 5, at.y - 5, 10, 10});
  }
}
void PowerView::mark_killer(MapView& map, const s_power_mark& m, double left) const {
  const double beat = std::sin(4 * screen.main.clock);
  const dvec2 place(m.at);
  if (map.sees(place)) ui.canvas.disc(map.at(place), 8.5, black(0.55));
  map.beacon(place, "☠", map.sees(place) ? 15 : 13, KILLER.faded(0.75 + 0.25 * beat));
  if (!map.sees(place)) return;
  const vec2 at = map.at(place);
  ui.canvas.arc(at, 9 + 2 * beat, 1.5, 0, TAU, KILLER.faded(0.6));
  const std::string words = phrase("%s · %d:%02d", m.who, whole(left) / 60, whole(left) % 60);
  if (map.big()) label(map, place, words, KILLER.toward(WHITE, 0.3), -22, {at.x - 11, at.y - 11, 22, 22});
}

// ---- after a death

double PowerView::report_clear() const {
  const double age = report ? report.age() : REPORT_S;
  return std::min(1.0, 3 * age) * std::min(1.0, 1.5 * (REPORT_S - age));
}
/// Beside the words about his fall; where there is no room, once he has risen, before him: he is in no danger there.
void PowerView::place_report() {
  report_at = {};
  if (!screen.player || report_clear() <= 0) return;
  const auto scaled = screen.hud->scaled();
  const vec2 size = ui.size(), panel(screen.hud->places().hands == HudPlaces::FLAT ? NARROW : WIDE, HEAD + ROW * double(report->rows.size()) + FOOT);
  const double high = 0.24 * size.y;
  if (!ui.fingers()) report_at = screen.hud->fit(panel, {8, 8, size.x - 16, size.y - 16}, {0.5, high / (size.y - panel.y)}).value_or(Rect());
  if (!screen.player->dead)
    for (Rect r((size.x - panel.x) / 2, high, panel.x, panel.y); report_at.w == 0 && r.bottom() < size.y; r.y += 8) if (screen.hud->free(r)) report_at = r;
  if (report_at.w > 0) screen.hud->take(report_at);
}
void PowerView::draw_report() const {
  const double clear = report_clear();
  const auto scaled = screen.hud->scaled();
  const auto faded = ui.canvas.faded(clear);
  const Rect r = report_at.moved(0, 10 * (clear - 1));
  ui.glass(r, REPORT, 0.85);
  ui.canvas.fade({r.x + 2, r.y + 2, r.w - 4, 30}, REPORT.faded(0.16), REPORT.faded(0));
  ui.heading({r.x, r.y + 26}, "Raport de incident", 18, REPORT.toward(WHITE, 0.35), CENTRE, r.w);
  const std::string all = ui.t(phrase("ultimele 12 secunde  ·  %d daune primite  ·  viața ta: %d", report->total, report->life));
  ui.text_raw({r.x, r.y + 46}, all, std::min(11.0, 11 * (r.w - 16) / ui.canvas.width(all, {.size = 11})), UI::TEXT.faded(0.85), CENTRE, r.w);
  double y = r.y + HEAD;
  for (const auto& [by, blows, word, damage] : report->rows) {
    const Rect row(r.x + 14, y, r.w - 28, 34);
    const double part = double(damage) / double(std::max<i64>(1, report->total));
    ui.canvas.box(row, {.fill = white(0.05), .radius = 3});
    ui.canvas.fill({row.x, row.bottom() - 3, row.w * part, 3}, REPORT);
    ui.text({row.x + 9, row.y + 14}, by, 13);
    ui.text_raw({row.x + 9, row.y + 27}, phrase("%d %s", blows, ui.t(word)), 11, UI::MUTED.toward(WHITE, 0.2));
    ui.text_raw({row.x, row.y + 20}, ui.L.grouped(damage), 15, REPORT.toward(WHITE, 0.4), RIGHT, row.w - 10);
    y += ROW;
  }
}
