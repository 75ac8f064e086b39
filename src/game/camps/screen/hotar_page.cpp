#include "game/camps/screen/hotar_page.h"
#include "game/things/requests/requests.h"
#include "game/ui/lang/amounts.h"
#include "game/ui/windows/screen/windows.h"

void HotarPage::ask(const char* what, i64 n) const { screen.main.calls.send(SERVER, c_item{what, n}); }
void HotarPage::raid(i64 n) const {
  ask("hotar", n);
  screen.windows->shut("hotarnic");
}

bool HotarPage::known(const Room& room) const {
  if (!camp) ui.text({room.x, room.y + 20}, "Se încarcă…", 14, UI::MUTED);
  return bool(camp);
}
void HotarPage::draw_state(Room& room, std::string_view words, bool open) const {
  const Color color = open ? UI::GREEN : AMBER;
  ui.diamond({room.x + 6, room.y + 10}, 5, color);
  Room line(room);
  line.x += 18, line.w -= 18;
  ui.paragraph(line, words, {.size = 14, .color = color});
  room.skip(line.y - room.y);
}

Room HotarPage::draw_attack(Room& room, const std::string& words, bool broke, i64 at, double buttons) const {
  const bool narrow = room.w - buttons < 320;  // how long ago stands below, then
  const Color color = broke ? UI::RED : UI::GREEN;
  const std::string text = ui.t(words), ago = ui.t(amounts::ago(now() - at));
  const Pen small{.size = 12, .color = UI::MUTED};
  Pen pen{.size = 13};
  const double free = room.w - buttons - 20 - (narrow ? 0 : ui.canvas.width(ago, small) + 12);
  const bool two = narrow && ui.canvas.width(text, pen) > free;
  const Rect r = room.top((ui.fingers() ? 48 : narrow ? 40 : 32) + (two ? 14 : 0));
  ui.row(r, color);
  ui.canvas.fill({r.x + 1, r.y + 4, 3, r.h - 8}, color);
  const double y = r.middle().y;
  pen.width = free;
  ui.canvas.lines({r.x + 12, y + (two ? -11 : narrow ? -3 : 5)}, text, pen, 15, narrow ? 2 : 1);
  if (narrow) ui.canvas.text({r.x + 12, y + (two ? 21 : 15)}, ago, small);
  else ui.text_raw({r.x, y + 5}, ago, 12, UI::MUTED, RIGHT, r.w - buttons - 12);
  const double key = std::min<double>(r.h - 6, 44);
  return Room({r.right() - buttons, y - key / 2, buttons - 4, key}, 4);
}

void HotarPage::draw_new_list(const Rect& r, double next, i64 request) const {
  const i64 left = whole(std::ceil(next - camp.age()));
  if (ui.button(r, left > 0 ? phrase("Listă nouă în %d:%02d", left / 60, left % 60) : "Listă nouă", {.off = left > 0, .name = "list"})) ask("hotar", request);
}
