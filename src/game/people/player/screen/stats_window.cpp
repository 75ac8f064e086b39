#include "game/people/player/screen/stats_window.h"
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/requests/requests.h"
#include "game/ui/screen/asks.h"

namespace {
const Switch SWITCH{"--statwin --statclick=9@0;12@4", "the window of the marks is open; presses a mark's +1 (0 to 3), +5 (10 to 13), the reset (4)"};
constexpr double WIDTH = 560, ROW = 66, NARROW = 420, LINE = 19;  // LINE: what a row tells stands under all of it where it is narrow
constexpr int MARKS = int(std::size(growth::MARKS));

constexpr struct {
  Color color;
  const char* point;  // what one more gives
} LOOKS[MARKS] = {
    {{1.0, 0.56, 0.42}, "un punct: +1.5 la lovitură, +0.6% la finaluri"},
    {{0.52, 0.9, 0.5}, "un punct: +1.5% viață, parare +0.003 s"},
    {{0.5, 0.82, 1.0}, "un punct: sclipire +1% (până la +60%), eschivă +0.25% (până la 15%)"},
    {{0.78, 0.62, 1.0}, "un punct: pauze −0.4% (până la −20%), skill-uri +0.5%, energie +1%"},
};

i64 percent(double part) { return std::llround(part * 100); }

std::string gives_now(const UI& ui, const Player& me, int mark) {
  const Growth& g = me.growth;
  switch (mark) {
    case 0: return phrase("+%d la fiecare lovitură și tragere · finaluri ×%.2f", i64(g.harm()), g.final_k());
    case 1: return phrase("viață ×%.2f (%s) · parare %.2f s", g.vit_k(), ui.L.grouped(me.max_hp), g.parry_window());
    case 2: return phrase("sclipirea cu %d%% mai lungă · eschivă %.1f%%", percent(g.timing_k() - 1), g.dodge_chance() * 100);
    default: return phrase("pauze −%d%% · skill-uri +%d%% · energie +%d%%", percent(1 - g.int_cd_k()), percent(g.int_pow_k() - 1), percent(g.regen_k() - 1));
  }
}
}  // namespace

StatsWindow::StatsWindow(Screen& s)
    : screen(s), pane(s.windows->add({.name = "stats", .action = "stats", .size = {WIDTH, 430}, .draw = [this](Room& room) { draw(room); }})) {
  const auto name_it = [this] {
    title = phrase("Status - %s, nivel %d", find_class(screen.player->klass)->name, screen.player->level);
    pane.title = title;
  };
  pane.opened = name_it;
  pane.draw = [this, name_it](Room& room) {
    name_it();
    draw(room);
  };
  add_trials();
}

void StatsWindow::ask(const char* what, i64 n) { screen.main.calls.send(SERVER, c_item{what, n}); }

bool StatsWindow::draw_mark(const Rect& r, int mark) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const growth::Mark& row = growth::MARKS[mark];
  const i64 value = me.growth.*row.value;
  const Color color = LOOKS[mark].color;
  const bool can = me.growth.marks_left(me.level) > 0 && value < Growth::MARK_MAX;
  const auto scope = ui.in(row.key);

  ui.canvas.box(r, {.fill = color.faded(0.1), .lower = color.faded(0.03), .edge = color.faded(0.35), .line = 1, .radius = 6});
  ui.canvas.text({r.x + 14, r.y + 25}, ui.t(row.name), {.face = TITLE, .size = 17, .color = color.toward(WHITE, 0.2)});
  const Rect five(r.right() - 58, r.y + 13, 48, 34), one(five.x - 54, five.y, 48, 34);
  const double wide = one.x - r.x - 28;
  ui.canvas.text({r.x + 14, r.y + 25}, phrase("%d", value), {.face = STRONG, .size = 19, .color = value ? WHITE : UI::MUTED, .align = RIGHT, .width = wide});
  const bool narrow = r.w < NARROW;
  const double low = narrow ? LINE : 0;
  ui.text({r.x + 14, r.y + 43 + low}, gives_now(ui, me, mark), UI::SMALL, UI::TEXT.faded(0.9));
  const Rect full(r.x + 14, r.y + 51 + low, narrow ? r.w - 28 : wide, 5);
  ui.canvas.box(full, {.fill = color.faded(0.16), .radius = 2.5});
  if (value) ui.canvas.box({full.x, full.y, full.w * double(value) / double(Growth::MARK_MAX), full.h}, {.fill = color.faded(0.9), .radius = 2.5});

  for (const auto& [place, points] : {std::pair(one, 1), std::pair(five, 5)})  // the server tells why it can't be
    if (asks(ui, place, phrase("+%d", points), can, {.style = &Theme::main, .name = phrase("%s +%d", row.key, points)})) ask("stat", mark * 1000 + points);
  return ui.area(r, "mark", PASSES).over;  // last, so that its buttons belong to it
}

void StatsWindow::draw(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const Person* near = person_near(me.position());
  const bool smith = near && near->is("smith");
  std::string help = smith ? "Fierarul Toma ți le dă înapoi pe toate." : "Resetarea: la Fierarul Toma, în sat.";
  const bool narrow = room.w < NARROW;
  for (int mark = 0; mark < MARKS; ++mark)
    if (draw_mark(room.top(narrow ? ROW + LINE : ROW), mark)) help = LOOKS[mark].point;

  more.each([&](const auto& row) { if (std::string said = row(room); !said.empty()) help = std::move(said); });

  room.skip(4);
  const Rect foot = room.top(36);
  const i64 left = me.growth.marks_left(me.level);
  const std::string points = ui.t(phrase("Puncte de status: %d", left));
  const Pen pen{.face = STRONG, .size = 16, .color = left ? UI::GOLD.toward(WHITE, 0.35) : UI::MUTED};
  const double end = ui.canvas.text({foot.x + 4, foot.y + 23}, points, pen);
  ui.text({end + 10, foot.y + 23}, phrase("(%d la fiecare nivel)", Growth::MARKS_PER_LEVEL), UI::SMALL, UI::MUTED);
  const Rect reset = narrow ? room.top(36) : Rect(foot.right() - 220, foot.y, 220, foot.h);
  const bool can = smith && left < (me.level - 1) * Growth::MARKS_PER_LEVEL && me.kreds >= growth::reset_price(me.level);
  if (asks(ui, reset, phrase("Resetează (%d kreds)", growth::reset_price(me.level)), can, {.name = "reset"})) ask("stat_reset", 0);
  const Pen pale{.size = UI::SMALL, .color = UI::TEXT.faded(0.85), .width = room.w - 8};
  ui.canvas.lines({room.x + 4, room.y + 12}, ui.t(help), pale, 16, 2);
  pane.size = {screen.windows->width(WIDTH), room.y + (narrow ? 50 : 34)};
}

// ---- trials

/// Presses buttons at their seconds: 0 to 3 a mark's +1, 10 to 13 its +5, 4 the reset, 14 wisdom's +5.
static Task<> press_at(Screen& s, double when, i64 button) {
  co_await TrialHands::playing(s, when);
  co_await TrialHands::open(s, "stats");
  const i64 mark = button % 10;
  if (!s.player) co_return;
  const Player& me = *s.player;
  const std::string name = mark < MARKS  ? phrase("%s +%d", growth::MARKS[mark].key, button < 10 ? 1 : 5)
                           : button < 10 ? "reset"
                                         : "wisdom +5";
  const std::string at = TrialHands::told(s.test->hands.press(name));
  Map marks;
  for (const growth::Mark& m : growth::MARKS) marks.add(m.key, me.growth.*m.value);
  say("STATCLICK %d at %s: st=%s left=%d hp=%d kreds=%d", button, at, to_json(marks), me.growth.marks_left(me.level), me.max_hp, me.kreds);
}

void StatsWindow::add_trials() {
  const Arguments& args = screen.main.args;
  const auto keep_open = [this](double) { if (screen.player && !screen.windows->is_open("stats")) screen.windows->open("stats"); };
  if (args.has("--statwin")) screen.steps[Screen::AFTER_BODIES].add(Screen::TRIALS, keep_open);
  const std::string clicks = args.text("--statclick=");
  for (const std::string_view click : split(std::string_view(clicks), ';'))
    if (const auto parts = split(click, '@'); parts.size() == 2) screen.tasks.run(press_at(screen, to_real(parts[0]), whole(to_real(parts[1]))));
}
