#include "game/company/friends/screen/friends_view.h"
#include "game/company/chat/screen/chat_box.h"
#include "game/company/groups/messages.h"
#include "game/company/screen/name_line.h"

FriendsView::FriendsView(Screen& s, ChatBox& chat) : screen(s), chat(chat), friends(s) {}

void FriendsView::draw(Room& room) {
  UI& ui = screen.ui;
  const auto scope = ui.in("friends");
  room.skip(8);
  ui.heading({room.x, room.y + 14}, "Prieteni", 16);
  room.skip(24);
  const size_t count = friends ? friends->rows.size() : 0;
  if (!count) ui.paragraph(room, "Lista ta e goală. Scrie un nume, și afli când intră în joc.", {.size = UI::SMALL, .color = UI::MUTED}, 17);
  const auto row = [&](const Rect& r, const s_friends::Row& f) {
    const auto his = ui.in(f.name);
    ui.row(r);
    ui.canvas.box({r.x + 10, r.y + r.h / 2 - 4, 8, 8}, {.fill = f.online ? UI::GREEN : Color(0.35, 0.33, 0.3), .radius = 4});
    Room buttons(r.in(4, 3), 4);
    if (ui.sure(buttons.right(26), "×", "?", {.tip = "Scoate din listă"})) screen.main.calls.send(SERVER, c_social{"del", f.name});
    if (f.online && ui.button(buttons.right(60), "Grupă")) screen.main.calls.send(SERVER, c_group{"invite", f.name});
    if (f.online && ui.button(buttons.right(74), "Șoptește")) chat.write(phrase("/w %s ", f.name));
    const Pen pen{.size = UI::NORMAL, .color = f.online ? UI::TEXT : UI::MUTED}, small{.size = UI::TINY + 1, .color = UI::MUTED};
    const double width = buttons.right() - r.x - 26;
    ui.canvas.text({r.x + 26, r.y + (f.where.empty() ? 21 : 16)}, ui.canvas.shortened(f.name, pen, width), pen);
    if (!f.where.empty()) ui.canvas.text({r.x + 26, r.y + 28}, ui.canvas.shortened(ui.t(f.where), small, width), small);
  };
  const size_t shown = std::min<size_t>(count, 6);
  if (shown) ui.scroll(room.top(double(shown) * 36), "list", [&](Room& all) {
    all.gap = 4;
    for (const auto& f : friends->rows) row(all.top(32), f);
  });
  Room line(room.top(36));
  std::string whom = name_line(screen, line, name, "Adaugă", 110);
  if (!whom.empty()) screen.main.calls.send(SERVER, c_social{"add_character", std::move(whom)});
}
