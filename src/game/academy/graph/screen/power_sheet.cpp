/*
 * Paints the panel of powers and sends what is pressed on it to the server. On a draw the server's
 * answer is handed down to the head, the branches with their chips, and the foot, and none of them
 * changes it. What passes between them is the picked power: a pressed chip sets it, and the foot
 * then tells of it and offers its button. The static functions turn the answer into words and keep
 * no state.
 */
#include "game/academy/graph/screen/power_sheet.h"
#include "engine/base/contains.h"
#include "engine/base/words.h"
#include "game/academy/powers/rules.h"
#include "game/hub/screen/screen.h"
#include "game/ui/windows/screen/windows.h"

namespace {
using graph::Power, graph::BRANCHES;
// Indexed by the level itself, so 1 to 3 need no shift; nothing above 3 may be looked up here.
constexpr const char* ROMAN[] = {"", "I", "II", "III"};
constexpr Color SOFT = UI::NEON_MUTED.toward(WHITE, 0.25), AMBER{1, 0.76, 0.4};
// A block of 106 is 26 for the branch's heading line, 70 for its chips and 10 of air below them.
constexpr double BLOCK = 106, CHIP = 70, NARROWEST = 330;

bool holds(const std::vector<std::string>& powers, const Power& p) { return contains(powers, std::string_view(p.key)); }
bool is_open(const s_graph::Powers& now, const Power& p) { return now.levels.lv[size_t(p.branch)] >= p.level; }
// The power must be active; being merely chosen does not bring the jump.
bool may_jump(const s_graph::Powers& now) { return now.in_d77 && contains(now.active, "net3"); }
Color color_of(const Power& p) { return BRANCHES[p.branch].color; }

/// Whether he may choose now, and where.
std::pair<std::string, Color> advice(const s_graph::Powers& now) {
  // The level comes first: below it, standing at a terminal would not help either.
  if (!now.lv_ok) return {phrase("Puterile pornesc de la nivelul %d. Ce rezolvi până atunci se socotește și te așteaptă.", powers::LEVEL), AMBER};
  if (now.at_term) return {"Ești la un terminal al Academiei: poți schimba puterile.", UI::GREEN};
  return {"Puterile se schimbă la un terminal al Academiei, în piața Districtului 77.", SOFT};
}
}  // namespace

PowerSheet::PowerSheet(Screen& s) : screen(s), ui(s.ui) {}

PowerSheet::Action PowerSheet::action(const s_graph::Powers& now, const Power& p) {
  constexpr const char* ELSEWHERE = "Doar la un terminal al Academiei.";
  const bool open = is_open(now, p), works = holds(now.active, p), full = std::ssize(now.active) >= now.levels.slots;
  // Chosen but not active: it can still be taken out at a terminal, whatever the level or the
  // branch says, so this leaves before those checks.
  if (!works && holds(now.chosen, p)) return {"Scoate din slot", now.at_term, now.at_term ? "" : ELSEWHERE, "uneq"};
  // Full slots stop only a new power. With 3 slots and 3 active, a fourth cannot go in, but each
  // of the three can come out if the other conditions hold.
  Action a{
      .words = works ? "Scoate din slot" : open ? "Pune în slot" : "Blocată",
      .can = open && now.at_term && now.lv_ok && (works || !full),
      .why_not = "",
      .verb = works ? "uneq" : "eq",
  };
  // The first obstacle that applies is the one told. The four tests mirror those of can, so the
  // reason stays empty exactly when can is true; change them together.
  if (!now.lv_ok) a.why_not = phrase("De la nivelul %d al personajului.", powers::LEVEL);
  else if (!open) a.why_not = phrase("Deblochează nivelul %s al ramurii.", ROMAN[p.level]);
  else if (!now.at_term) a.why_not = ELSEWHERE;
  else if (!works && full) a.why_not = "Sloturile sunt pline: scoate întâi o putere.";
  return a;
}
std::string PowerSheet::state(const s_graph::Powers& now, const Power& p) {
  if (holds(now.active, p)) return "✓ în slot";
  // Levels count from 1 and the percentages from 0.
  if (!is_open(now, p)) return phrase("la %d%%", graph::LEVEL_PCT[p.level - 1]);
  // Open, yet above the base level, means that only a fresh flag holds it open. With base 1 and
  // level 2 now, a power of level 2 says so, while one of level 1 shows its numeral.
  return p.level > now.levels.base[size_t(p.branch)] ? "prin steag proaspăt" : phrase("nivel %s", ROMAN[p.level]);
}
std::string PowerSheet::status(i64 solved, i64 listed, i64 level) {
  // Zero has its own words in both halves, as "0 / 0" and an empty numeral would tell nothing.
  return phrase("%s  ·  %s", listed ? phrase("%d / %d probe", solved, listed) : "fără probe încă", level ? phrase("nivel %s", ROMAN[level]) : "fără nivel");
}
// Seconds as minutes and two digits: 125 gives 2:05.
std::string PowerSheet::jump(i64 left) { return left <= 0 ? "Salt de rețea" : phrase("Salt peste %d:%02d", left / 60, left % 60); }

// ---- how it looks

void PowerSheet::draw(const Rect& r, const s_graph::Powers& now) {
  const bool narrow = r.w < 500;
  ui.area(r, "sheet");
  ui.canvas.box(r, {
      .fill = {0.022, 0.028, 0.05, 0.97},
      .edge = UI::NEON.faded(0.7),
      .line = 1,
      .radius = 4,
      .shadow = 20,
      .halo = 12,
      .shine = UI::NEON.faded(0.12),
  });
  Room in(r.in(narrow ? 12 : 20, 14), 10);
  head(in.top(narrow ? 56 : 42), now);
  // Head and foot take their strips before the scroll gets the rest. On a narrow sheet the foot
  // stacks its button under the words, hence the taller strip when there is one.
  Room below(in.bottom(!narrow ? 60 : picked || may_jump(now) ? 126 : 80), 6);
  ui.scroll(in, "powers", [&](Room& room) {
    const bool two = room.w >= 2 * NARROWEST + 8;  // three branches on each side
    ui.cards(room, graph::BRANCH_COUNT, NARROWEST, BLOCK, [&](const Rect& c, i64 i) {
      // Cards are filled row by row, but the branches should read down each column: i from 0 to 5
      // becomes 0, 3, 1, 4, 2, 5. This holds for six branches only.
      const int number = int(two ? i % 2 * 3 + i / 2 : i);
      branch({c.x, c.y, c.w - (two ? 6.0 : 0.0), c.h}, now, number);
    });
  });
  foot(below, now);
}

void PowerSheet::head(const Rect& r, const s_graph::Powers& now) {
  const i64 slots = now.levels.slots, works = std::ssize(now.active);
  const double apart = slots > 5 ? 17 : 22;
  const std::string count = ui.t(phrase("Sloturi %d / %d", works, slots)), title = ui.t("Puterile Academiei");
  Pen head{.face = STRONG, .size = 19, .color = WHITE, .shadow = 0};
  // The title gives way to the diamonds and the count: it shrinks to the width they leave, and
  // never grows past 19.
  head.size *= std::min(1.0, (r.w - apart * double(slots) - ui.canvas.width(count, {.size = 13}) - 16) / ui.canvas.width(title, head));
  ui.canvas.text({r.x, r.y + 18}, title, head);
  for (i64 i = 0; i < slots; ++i) ui.diamond({r.right() - 8 - apart * double(slots - 1 - i), r.y + 12}, 0.36 * apart, i < works ? UI::NEON : white(0.15));
  ui.text_raw({r.x, r.y + 17}, count, 13, UI::NEON_TEXT, RIGHT, r.w - apart * double(slots) - 4);
  const auto [words, color] = advice(now);
  ui.canvas.lines({r.x, r.y + 36}, ui.t(words), {.size = 12, .color = color, .shadow = 0, .width = r.w}, 15, 2);
}

void PowerSheet::branch(const Rect& r, const s_graph::Powers& now, int number) {
  const academy::Branch& b = BRANCHES[number];
  const auto own = ui.in(number);
  const size_t i = size_t(number);
  ui.canvas.fill({r.x, r.y, 3, r.h - 8}, b.color);
  // What comes back is used as the x where the name ends; the status starts 8 after it.
  const double name = ui.canvas.text({r.x + 12, r.y + 14}, upper(ui.t(b.name)), {.face = STRONG, .size = 13, .color = b.color, .shadow = 0, .spacing = 1});
  double right = r.right();
  if (now.levels.fresh[i]) {
    const std::string words = ui.t("steag proaspăt +1");
    const Pen pen{.size = 10, .color = b.color.toward(WHITE, 0.4), .shadow = 0};
    const double wide = ui.canvas.width(words, pen) + 12;
    // The badge eats into the line from the right, so the status below gets only what remains.
    right -= wide;
    ui.canvas.box({right, r.y + 2, wide, 16}, {.fill = b.color.faded(0.14), .edge = b.color.faded(0.6), .line = 1, .radius = 8});
    ui.canvas.text({right + 6, r.y + 13.5}, words, pen);
    right -= 8;
  }
  const std::string status = ui.t(PowerSheet::status(now.levels.sol[i], now.levels.tot[i], now.levels.lv[i]));
  // Shrinks to fit: a status 120 wide in a room of 90 goes from 12 to 9.
  const double room = right - name - 8, size = std::min(12.0, 12 * room / ui.canvas.width(status, {.size = 12}));
  ui.text_raw({name + 8, r.y + 14}, status, size, SOFT, RIGHT, room);
  // POWERS must keep three entries for each branch, in the order of BRANCHES: branch 2 has 6, 7
  // and 8.
  for (int k = 0; k < 3; ++k) chip(cell({r.x + 12, r.y + 26, r.w - 12, CHIP}, 3, CHIP, k, 6), now, graph::POWERS[3 * number + k]);
}

void PowerSheet::chip(const Rect& r, const s_graph::Powers& now, const Power& p) {
  const Color color = color_of(p);
  const bool open = is_open(now, p), works = holds(now.active, p), waits = !works && holds(now.chosen, p);
  const Touch t = ui.area(r, p.key);
  // Keeps the address of the entry in POWERS, not a copy, so the comparisons below find the same
  // chip on later draws.
  if (t.clicked) picked = &p;
  const Color fill = works ? color.faded(0.22) : waits ? color.faded(0.08) : white(t.over ? 0.06 : 0.025);
  const Color edge = picked == &p ? WHITE : open ? color.faded(works ? 1 : 0.5) : white(0.13);
  ui.canvas.box(r, {.fill = fill, .edge = edge, .line = picked == &p ? 2.0 : 1.0, .radius = 3});
  const std::string name = ui.t(p.name);
  Pen pen{.face = STRONG, .size = 12, .color = open ? WHITE : UI::NEON_MUTED, .shadow = 0, .align = CENTRE, .width = r.w - 10};
  // Starting from the full width keeps the ratio at 1 or less. A word needing 100 where 80 is free
  // brings size 12 down to 9.6.
  double longest = pen.width;  // a word is never broken
  for (const std::string_view word : split(name, ' ')) longest = std::max<double>(longest, ui.canvas.width(word, pen) + 1);
  pen.size *= pen.width / longest;
  ui.canvas.lines({r.x + 5, r.y + 21}, name, pen, 15, 2);
  const std::string state = ui.t(PowerSheet::state(now, p));
  ui.text_raw({r.x, r.bottom() - 9}, state, 11 * std::min(1.0, (r.w - 8) / ui.canvas.width(state, {.size = 11})), works ? color : UI::NEON_MUTED, CENTRE, r.w);
}

void PowerSheet::foot(Room& room, const s_graph::Powers& now) {
  // The jump and the picked power share one place for their button, so the jump is offered only
  // while nothing is picked.
  const bool narrow = room.w < 500, jumps = !picked && may_jump(now);
  Room side(narrow ? room.bottom(picked || jumps ? 60 : 0) : room.right(210), 0);
  Room words(room, 0);
  Pen small{.size = 12, .color = UI::NEON_TEXT, .shadow = 0, .width = words.w};
  if (!picked) {
    const std::string parts[] = {
        ui.t(ui.fingers() ? "Atinge o putere ca să vezi ce face." : "Alege o putere ca să vezi ce face."),
        ui.t("Nivelul ramurii vine din câte probe ale ei ai rezolvat acum; probele noi îl scad până le rezolvi."),
        ui.t(phrase("Un steag proaspăt, o probă rezolvată în ultimele %d zile, urcă ramura cu un nivel cât timp ține.", graph::FRESH_DAYS)),
    };
    ui.paragraph(words, joined(parts, "  "), small, 16);
    // Time left changes only the label and the style; a press is sent either way, and then the
    // graph's window shuts.
    if (jumps && ui.button(side.top(42), jump(now.jump_left), {.style = now.jump_left > 0 ? &Theme::button : &Theme::main, .name = "jump"})) {
      screen.main.calls.send(SERVER, c_power{"jump", {}});
      screen.windows->shut("graph");
    }
    // Below this, picked is known to be set.
    return;
  }
  const Power& p = *picked;
  ui.canvas.text({words.x, words.y + 15}, ui.t(p.name), {.face = STRONG, .size = 15, .color = color_of(p), .shadow = 0});
  ui.canvas.lines({words.x, words.y + 34}, ui.t(p.does), small, 16, 2);
  const Action a = action(now, p);
  // The style alone follows can; a press goes to the server even when the button looks dim.
  if (ui.button(side.top(42), a.words, {.style = a.can ? &Theme::main : &Theme::button, .name = "act"})) screen.main.calls.send(SERVER, c_power{a.verb, p.key});
  if (!a.why_not.empty()) ui.text({side.x, side.y + 13}, a.why_not, 11, SOFT, CENTRE, side.w);
}
