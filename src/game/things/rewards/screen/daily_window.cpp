#include "game/things/rewards/screen/daily_window.h"
#include "engine/base/switches.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/screen/fray.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/items/materials.h"
#include "game/things/items/screen/goods_art.h"
#include "game/things/items/screen/item_cell.h"

namespace {
const Switch SWITCH{"--keepdaily --nodaily", "the window of the daily gift stays, which else isn't shown with --autotest; never shows it"};
constexpr double STAYS = 20, RISES = 0.45;  // seconds
constexpr double DAY = 176, GAP = 8;        // the height of a day's card
constexpr Color LIFE{1, 0.5, 0.45}, ENERGY{0.5, 0.75, 1}, PALE{0.75, 0.85, 1};
}  // namespace

DailyWindow::DailyWindow(Screen& s)
    : screen(s), pane(s.windows->add({.name = "daily", .title = "Darul zilei", .draw = [this](Room& room) { draw(room); }, .first = true})) {
  const Arguments& args = s.main.args;
  const bool stays = args.has("--keepdaily");
  const bool hidden = args.has("--nodaily") || (args.has("--autotest") && !stays);
  s.main.calls.on<s_daily>([this, hidden](Peer, const s_daily& m) {
    told = m;
    due = !hidden && told.days.size() == gifts::DAYS;
  });
  s.quit_window->reasons.add(QuitWindow::GIFT, [this]() -> std::optional<QuitWindow::Reason> {
    if (told.days.empty()) return {};
    return QuitWindow::Reason{phrase("Mâine te așteaptă ziua %d din 7 a darului zilnic.", told.day % gifts::DAYS + 1)};
  });
  s.steps[Screen::BEFORE_BODIES].add(Screen::GIFT, [this, stays](double) {
    const bool calm = quiet();
    if (due && screen.player && (stays || calm)) open();
    if (!stays && screen.windows->is_open("daily") && screen.ui.seconds > opened_at + STAYS) screen.windows->shut("daily");
  });
  s.ui.early.add([this](const Event& e) {  // nobody asked for it: the mouse still turns the camera
    return e.kind == Event::MOVE && screen.windows->is_open("daily") && screen.rig.hear(e, screen.window);
  });
}

/// It greets who comes in. A newcomer first sees his hero, the village and his first reward; then, and when a day ends while one plays,
/// it waits until he stands still and has nothing else to look at.
bool DailyWindow::quiet() {
  constexpr double FAR = 15, GREETS = 5;  // metres, seconds
  const double now = screen.ui.seconds;
  if (!screen.player) {
    came_at = now;
    busy_at = moved_at = -QUIET;
    return false;
  }
  const Wish& wish = screen.wish;
  if (length(wish.direction) > 0.01 || wish.attack || wish.shield || screen.window.held(RIGHT_BUTTON) || screen.features.need<Fray>().lately()) moved_at = now;
  bool busy = screen.player->level < 2 || screen.notices.deaf.first() || screen.ui.writing();
  if (now > came_at + GREETS) {
    screen.windows->each_place([&](const Rect&) { busy = true; });
    busy |= bool(screen.fight->mobs.nearest(screen.drawn_at, FAR));
  }
  if (busy) busy_at = now;
  return now - busy_at >= QUIET && now - moved_at >= RESTS;
}

void DailyWindow::open() {
  due = false;
  opened_at = screen.ui.seconds;
  const bool narrow = screen.ui.size().x < 700;
  columns = narrow ? 4 : gifts::DAYS;
  pane.size = narrow ? vec2(440, 580) : vec2(760, 350);
  screen.windows->open("daily");
}

std::vector<DailyWindow::Line> DailyWindow::lines(const Gift& gift) const {
  const UI& ui = screen.ui;
  std::vector<Line> all;
  if (gift.kreds) all.push_back({ui.t(phrase("%d kreds", gift.kreds)), UI::GOLD});
  for (const auto& [key, name, color] : {std::tuple("hp", "poțiuni de viață", LIFE), std::tuple("en", "poțiuni de energie", ENERGY)})
    if (const auto n = gift.pots.find(key); n != gift.pots.end()) all.push_back({phrase("%d× %s", n->second, ui.t(name)), color});
  for (auto& [key, n] : gift.mats) {
    const MaterialRow* row = items::material(key);
    all.push_back({phrase("%d× %s", n, ui.t(items::material_name(key))), row ? row->color : PALE});
  }
  return all;
}

void DailyWindow::draw(Room& room) {
  UI& ui = screen.ui;
  ui.paragraph(room, "Intră în fiecare zi: a șaptea zi aduce darul cel mare. O zi pierdută și șirul o ia de la capăt.",
               {.size = 13, .color = UI::MUTED.toward(WHITE, 0.2), .align = CENTRE});
  room.skip(6);
  const int rows = (gifts::DAYS + columns - 1) / columns;
  const Rect cards = room.top(rows * DAY + (rows - 1) * GAP);
  const double width = (cards.w - (columns - 1) * GAP) / columns;
  for (int i = 0; i < gifts::DAYS; ++i) {
    const int in_row = std::min(columns, gifts::DAYS - i / columns * columns);
    const double left = cards.x + (cards.w - in_row * (width + GAP) + GAP) / 2;
    draw_day({left + i % columns * (width + GAP), cards.y + i / columns * (DAY + GAP), width, DAY}, i + 1);
  }
  std::string won;
  for (const Line& l : lines(told.days[size_t(told.day - 1)])) won += (won.empty() ? " " : ", ") + l.text;
  const std::string summary = ui.t("Ai primit:") + won;
  const Pen pen{.face = STRONG, .size = 14, .color = UI::GOLD.toward(WHITE, 0.35), .align = CENTRE, .width = room.w};
  room.skip(6);
  const double high = ui.canvas.lines_height(summary, pen, 18);
  ui.canvas.lines({room.x, room.top(high).y + 13}, summary, pen, 18);
  const Rect end(room.x, room.y, room.w, room.h);
  Room foot(end, 0);
  const std::string invites = ui.t("Invită un prieten: scrie /invita în chat pentru linkul tău.") + "   ·   " + ui.t("clic sau Esc: închide");
  ui.paragraph(foot, invites, {.size = 12, .color = UI::MUTED, .align = CENTRE});
  if (ui.area(end, "end").clicked) screen.windows->shut("daily");
}

void DailyWindow::draw_first(const Gift& gift, vec2 at, double clear) {
  Canvas& canvas = screen.ui.canvas;
  const auto faded = canvas.faded(clear);
  if (gift.kreds) goods_art::coins(canvas, at);
  else if (gift.pots.contains("hp")) goods_art::flask(canvas, at, LIFE);
  else if (!gift.pots.empty()) goods_art::flask(canvas, at, ENERGY);
  else if (gift.mats.empty()) return;
  else if (const std::string& key = gift.mats.begin()->first; key == "carte") goods_art::book(canvas, at);
  else if (const MaterialRow* row = items::material(key)) goods_art::gem(canvas, at, row->color);
}

void DailyWindow::draw_day(const Rect& place, int day) {
  UI& ui = screen.ui;
  const double open = ui.seconds - opened_at, x = clamp(open / RISES, 0, 1);
  const bool today = day == told.day, had = day < told.day, great = day == gifts::DAYS;
  const Rect r = today ? place.moved(0, 4 - 10 * (1 - std::pow(1 - x, 3))) : place;
  const Color edge = today ? UI::GOLD : had ? UI::GREEN.faded(0.55) : great ? UI::GOLD.faded(0.6) : UI::GOLD_DIM.faded(0.6);
  const double pulse = 0.5 + 0.5 * std::sin(3 * open);
  ui.canvas.box(r, {
      .fill = today ? Color{0.34, 0.23, 0.08, 0.95} : white(0.045),
      .lower = today ? Color{0.17, 0.11, 0.04, 0.95} : white(0.02),
      .edge = edge,
      .line = today ? 2.0 : 1.0,
      .radius = 7,
      .halo = today ? 6 + 6 * pulse : 0,
      .shine = UI::GOLD.faded(0.25 + 0.2 * pulse),
  });
  const Color ink = today || great ? UI::GOLD : UI::TEXT.faded(0.85);
  ui.canvas.text({r.x, r.y + 21}, phrase("%s %d", ui.t("Ziua"), day), {.face = TITLE, .size = 14, .color = ink, .align = CENTRE, .width = r.w});

  double y = r.y + 42;
  const std::vector<Line> all = lines(told.days[size_t(day - 1)]);
  for (size_t i = 0; i < std::min<size_t>(4, all.size()); ++i) {
    const Color color = today || had ? all[i].color : all[i].color * 0.65;
    y += ui.canvas.lines({r.x + 5, y}, all[i].text, {.size = 12, .color = color, .align = CENTRE, .width = r.w - 10}, 14, 3) + 3;
  }
  const double room = r.bottom() - 26 - (y - 12);
  if (room > 52) draw_first(told.days[size_t(day - 1)], {r.middle().x, r.bottom() - 26 - room / 2}, today || had ? 1 : 0.65);
  const char* state = had ? "✔" : today ? "Primit!" : day == told.day + 1 ? "mâine" : "";
  ui.text({r.x, r.bottom() - 9}, state, UI::SMALL, had ? UI::GREEN : today ? UI::GOLD.toward(WHITE, 0.3) : UI::MUTED, CENTRE, r.w);
}
