#include "game/tales/missions/screen/offers.h"
#include <deque>
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/hunts/hunts.h"
#include "game/tales/missions/missions.h"
#include "game/things/requests/requests.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr double MARGIN = 24, HEAD = 60, BUTTON = 44;

class Offers {
 public:
  explicit Offers(Screen& s) : screen(s) {
    s.main.calls.on<s_mission_offer>([this](Peer, const s_mission_offer& m) {
      if (m.offer.key.starts_with("huntpick:") && screen.player && hunts::too_early(*screen.player)) return;
      std::erase_if(queue, [&](const Offer& o) {
        const bool older_board = o.board && o.of() == m.offer.of() && o.board != m.offer.board;
        return o.key == m.offer.key || older_board;
      });
      // What somebody asks of him comes before what he may do at any time.
      const auto first_board = std::find_if(queue.begin(), queue.end(), [](const Offer& o) { return o.board; });
      queue.insert(m.offer.board ? queue.end() : first_board, m.offer);
      due = true;
    });
    s.steps[Screen::BEFORE_BODIES].add([this](double) { if (due && !queue.empty() && !busy()) open(); });
  }
  void draw(const Room& all);
  void postpone() { while (!queue.empty()) answer("mission_later"); }

 private:
  /// He writes, or looks at what has nothing to do with it.
  bool busy() const { return screen.ui.writing() || screen.windows->is_open("daily") || screen.windows->is_open("settings"); }
  void open() {
    due = false;
    screen.windows->open("mission");
    focus();
  }
  /// The first one, or all that stand on its board; `taken`: which of them he wants.
  void answer(const char* word, i64 taken = -1) {
    const i64 board = queue.front().board;
    do {
      screen.main.calls.send(SERVER, c_item{queue.front().id == taken ? "mission_accept" : word, queue.front().id});
      queue.pop_front();
    } while (board && !queue.empty() && queue.front().board == board);
    if (!queue.empty()) focus();
  }
  /// What Enter does: never giving something up.
  void focus() {
    const bool later = queue.front().board || queue.front().key.find("cancel:") != std::string::npos;
    screen.ui.focus(later ? "Amân" : "Accept");
  }
  void words(Room& room) const;
  i64 rows(Room& room) const;  // of a board; gives the one that was pressed, or -1
  Screen& screen;
  std::deque<Offer> queue;
  bool due = false;            // one has come that he hasn't seen
};

i64 Offers::rows(Room& room) const {
  UI& ui = screen.ui;
  i64 taken = -1;
  room.gap = 0;
  ui.paragraph(room, queue.front().about, {.size = UI::SMALL, .color = UI::MUTED}, 18);
  for (const Offer& o : queue) {
    if (o.board != queue.front().board) break;
    room.skip(14);
    const std::string title = ui.t(o.title);
    const bool narrow = room.w < 340 && length(title) > 18;  // a long name alone, rather than cut off
    if (ui.button(room.top(BUTTON), narrow ? title : phrase("Acceptă: %s", title), {.style = &Theme::main})) taken = o.id;
    room.skip(6);
    ui.paragraph(room, o.body, {.size = UI::SMALL, .color = UI::TEXT}, 18);
  }
  return taken;
}

void Offers::words(Room& room) const {
  UI& ui = screen.ui;
  room.gap = 0;
  ui.paragraph(room, "Acceptă când ești pregătit. Poți reveni mai târziu la același personaj.", {.size = UI::SMALL, .color = UI::MUTED}, 18);
  room.skip(14);
  const Pen title{.face = TITLE, .size = 20, .color = UI::GOLD.toward(WHITE, 0.3), .width = room.w};
  room.skip(ui.canvas.lines({room.x, room.y + 18}, ui.t(queue.front().title), title, 26) + 8);
  ui.paragraph(room, queue.front().body, {.size = 16, .color = UI::TEXT}, 23);
}

void Offers::draw(const Room& all) {
  const Player* me = screen.player;
  const Person* near = me && !me->dead ? person_near(me->position(), Requests::REACH) : nullptr;
  if (queue.empty() || !near || queue.front().npc != near->id) return screen.windows->shut("mission");  // who walks away comes back later
  UI& ui = screen.ui;
  ui.veil(black(0.45));
  const double wide = std::min(640.0, all.w - 32.0), inside = wide - 2 * MARGIN;
  i64 taken = -1;
  const bool board = queue.front().board;
  const auto show = [&](Room& r) {
    if (!board) return words(r);
    if (const i64 pressed = rows(r); pressed >= 0) taken = pressed;
  };
  const double high = std::clamp(HEAD + ui.height_of(inside, show) + 20 + BUTTON + MARGIN, 290.0, std::max(290.0, all.h - 40.0));
  const Rect card(std::round((all.w - wide) / 2), std::round((all.h - high) / 2), wide, high);
  ui.panel(card, UI::GOLD, board ? queue.front().heading : "Misiune disponibilă");
  const auto own = ui.in(queue.front().id);  // the next card begins at its top, without this one's bar
  ui.scroll({card.x + MARGIN, card.y + HEAD, inside, high - HEAD - 20 - BUTTON - MARGIN}, "offer", show);
  const double half = (inside - 12) / 2;
  const Rect button(card.x + MARGIN, card.bottom() - MARGIN - BUTTON, half, BUTTON);
  if (ui.button(button.moved(half + 12, 0), "Amân") || taken >= 0) answer("mission_later", taken);
  else if (!board && ui.button(button, "Accept", {.style = &Theme::main})) {
    screen.notices.knows(queue.front().body);
    answer("mission_accept");
  }
}
}  // namespace

void add_offers(Screen& s) {
  const auto offers = std::make_shared<Offers>(s);
  s.windows->add({
      .name = "mission",
      .size = Windows::WHOLE,
      .draw = [offers](Room& room) { offers->draw(room); },
      .shut = [offers] { offers->postpone(); },
      .alone = true,
  });
}
