#include "game/company/screen/invitations.h"
#include "game/company/chat/screen/chat_box.h"
#include "game/hub/screen/screen.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/windows/screen/windows.h"

constexpr double WAITS = 30;  // seconds

Invitations::Invitations(Screen& s, const ChatBox& chat) : screen(s), chat(chat) {
  s.hud->top.add(Hud::INVITATION, [this](Room& room) { if (answer) place = room.top(96); });
  s.ui.layers.add(UI::ASKING, [this] { if (answer && screen.player) draw(); });
}
void Invitations::ask(std::string name, const char* question, std::function<void(bool)> then) {
  if (chat.ignores(name)) return;
  from = std::move(name);
  words = question;
  answer = std::move(then);
  until = screen.main.clock + WAITS;
}
void Invitations::take_back(const char* question) { if (words == question) answer = nullptr; }

void Invitations::draw() {
  if (screen.main.clock > until) {
    answer = nullptr;
    return;
  }
  UI& ui = screen.ui;
  if (const auto beam = ui.fingers() ? screen.windows->beam() : std::nullopt) return draw_over(*beam);
  const auto held = screen.hud->scaled();
  const double width = std::min(400.0, double(place.w));
  const Rect all(place.middle().x - width / 2, place.y, width, place.h);
  ui.panel(all);
  Room room(all.in(16), 10);
  ui.text_raw({room.x, room.y + 12}, replaced(ui.t(words), "%s", from), UI::NORMAL, UI::TEXT, CENTRE, room.w);  // a name is never translated
  Room row(room.bottom(36));
  buttons(row);
}

/// A phone's window has no other place than its title: all that he may want to touch stays free.
void Invitations::draw_over(const Rect& beam) {
  UI& ui = screen.ui;
  ui.canvas.box(beam, {.fill = {0.05, 0.04, 0.03, 0.97}, .edge = UI::GOLD.faded(0.6), .line = 1, .radius = 6});
  Room row(beam.in(4), 4);
  const Rect text = row.left(std::round(row.w * 0.34));
  ui.canvas.lines({text.x + 4, text.y + 12}, replaced(ui.t(words), "%s", from), {.size = 11, .color = UI::TEXT, .width = text.w - 4}, 14, 2);
  buttons(row);
}

void Invitations::buttons(Room& row) {
  const bool off = screen.connection.on_the_way();
  const bool yes = screen.ui.button(row.left(row.w / 2 - 4), "Acceptă", {.style = &Theme::main, .off = off});
  const bool no = screen.ui.button(row, "Refuză", {.off = off});
  if (yes || no) std::exchange(answer, nullptr)(yes);
}
