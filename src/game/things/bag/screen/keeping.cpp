// What keeps good things from being lost by a slip: locks, a second click, and clearing out only what was marked.
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/screen/bag_window.h"
#include "game/things/counters/merchant.h"
#include "game/things/items/locks.h"
#include "game/things/screen/things_view.h"

namespace {
constexpr Color GOES{0.9, 0.2, 0.15};
constexpr const char* LOCKED = "%s are lacăt: L (sau click pe lacăt) ca să-l scoți.";
}  // namespace

// ---- locks and the second click

void BagWindow::toggle_lock(i64 place) {
  if (!items::known(at(place))) return;
  bag::locks(*screen.player).toggle(at(place));
  ask("lock", place);
  marked.erase(place);
}

void BagWindow::offer(const Rect& foot) {
  if (held < 0) return;
  UI& ui = screen.ui;
  const i64 place = held;
  const Counter* c = counter();
  const bool drops = place < bag::WORN && (!c || c->second);
  const auto scope = ui.in("offer");
  const bool beside = ui.area({0, 0, ui.size().x, ui.size().y}, "beside it").pressed;
  if (beside || clearing || at(place) != held_id || !screen.windows->is_open("bag")) return void(held = -1);
  if (foot.w <= 0) return;
  Room room(foot.in(14, 8), 8);
  room.h -= 4;
  const double half = (room.w - 8) / 2;
  const bool locked = bag::locks(*screen.player).locked(held_id), again = armed == place && ui.seconds - armed_at < items::ARM_S;
  if (ui.button(room.left(drops ? half : room.w), locked ? "Scoate lacătul" : "Pune lacăt", {.name = "lock"})) {
    toggle_lock(place);
    held = -1;
  }
  const char* words = c ? "Vinde" : again ? "Încă o dată" : "Aruncă";
  if (!drops || !ui.button(room.left(half), words, {.style = &Theme::danger, .name = "let go"})) return;
  if (!c) return drop(place);
  c->second(place);
  held = -1;
}

bool BagWindow::refuses(i64 place) {
  const std::string& id = at(place);
  if (!bag::locks(*screen.player).locked(id)) return false;
  held = -1;  // on a phone its card would keep him from reading why
  screen.notices.show(phrase(LOCKED, items::get_item(id).name));
  return true;
}

void BagWindow::drop(i64 place) {
  if (refuses(place)) return;
  const double now = screen.ui.seconds;
  if (items::valuable(at(place)) && (armed != place || now - armed_at >= items::ARM_S)) {
    armed = place;
    armed_at = now;
    return held == place ? void() : screen.notices.show("Valoros: click dreapta încă o dată ca să-l arunci.");
  }
  armed = -1;
  ask("drop", place);
  guess(place, {});
}

void BagWindow::draw_marks(const Rect& r, i64 place) {
  UI& ui = screen.ui;
  Canvas& canvas = ui.canvas;
  if (chosen == place) canvas.box(r.in(-2), {.edge = {0.3, 0.9, 1}, .line = 2, .radius = 7});
  if (armed == place && ui.seconds - armed_at < items::ARM_S) {
    const double pulse = 0.5 + 0.5 * std::sin(10 * ui.seconds);
    canvas.box(r, {.fill = {0.9, 0.15, 0.1, 0.25 + 0.2 * pulse}, .edge = GOES, .line = 2, .radius = 6});
    ui.text({r.x, r.y + r.h / 2 + 4}, "încă o dată", 11, WHITE, CENTRE, r.w);
  }
  if (!clearing || at(place).empty()) return;
  if (!marked.contains(place)) return canvas.box(r, {.fill = black(0.35), .radius = 6});
  canvas.box(r, {.fill = GOES.faded(0.35), .edge = GOES, .line = 2, .radius = 6});
  canvas.text({r.x, r.y + 16}, "✕", {.face = STRONG, .size = 14, .color = WHITE, .rim = 1.5, .align = RIGHT, .width = r.w - 6});
}

// ---- clearing out

void BagWindow::start_clearing() {
  const Player& me = *screen.player;
  clearing = true;
  moving = false;
  chosen = -1;
  clear_armed_at = -9;
  marked.clear();
  for (i64 place = 0; place < i64(INV_SIZE); ++place)
    if (items::junk(bag::locks(*screen.player), at(place), me.level, me.klass)) marked[place] = at(place);
}

void BagWindow::mark(i64 place) {
  const std::string& id = at(place);
  clear_armed_at = -9;
  if (marked.erase(place)) return;
  if (bag::locks(*screen.player).locked(id)) return screen.notices.show("Are lacăt: nu se poate marca.");
  if (items::valuable(id)) return screen.notices.show("E valoros: nu se golește cu restul (aruncă-l separat, cu dublu click dreapta).");
  marked[place] = id;
}

void BagWindow::clear_marked() {
  const double now = screen.ui.seconds;
  if (now - clear_armed_at >= items::ARM_S) {
    clear_armed_at = now;
    return;
  }
  c_bulk what{mode == "shop" ? "sell" : "destroy"};
  for (auto& [place, id] : marked) {
    what.places.push_back(place);
    what.ids.push_back(id);
    guess(place, {});
  }
  screen.main.calls.send(SERVER, what);
  stop_clearing();
}

void BagWindow::stop_clearing() {
  clearing = false;
  marked.clear();
  clear_armed_at = -9;
}

void BagWindow::draw_clearing(const Rect& bar) {
  UI& ui = screen.ui;
  std::erase_if(marked, [&](const auto& m) { return at(m.first) != m.second; });
  const bool sells = mode == "shop", armed_now = ui.seconds - clear_armed_at < items::ARM_S;
  const i64 count = i64(marked.size());
  i64 worth = 0;
  for (auto& [place, id] : marked) worth += merchant::pays(*screen.player, id);
  ui.area(bar, "bar");
  ui.canvas.box(bar, {.fill = {0.13, 0.03, 0.025, 0.98}, .edge = GOES.faded(0.6), .line = 1, .radius = 6});
  ui.text({bar.x + 12, bar.y + 16}, "Marcate ✕ pleacă · click pe un obiect: îl marchezi sau îl scoți · valoroasele și cele cu lacăt rămân", 11, UI::TEXT);
  const std::string words = armed_now ? (sells ? phrase("Confirmă: vinde %d obiecte", count) : phrase("Confirmă: aruncă %d obiecte", count))
                            : sells   ? phrase("Vinde marcate (%d) · %d kreds", count, worth)
                                      : phrase("Aruncă marcate (%d)", count);
  const ButtonOptions clears{.style = armed_now ? &Theme::danger : &Theme::button, .off = !count, .name = "clear marked"};
  if (ui.button({bar.x + 8, bar.y + 25, 300, 30}, words, clears) && !ui.hasty()) clear_marked();
  if (ui.button({bar.x + 318, bar.y + 25, 120, 30}, "Anulează", {.name = "keep all"})) stop_clearing();
}
