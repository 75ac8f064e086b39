#include "game/hub/screen/notices.h"
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/screen/screen.h"
#include "game/things/screen/things_view.h"
#include "game/ui/hud/screen/hud.h"

constexpr size_t MOST_NEWS = 2;            // that wait: older ones are none any more
constexpr double SILENCE = 2;              // seconds after which a silent server is told of
constexpr double NEAR = 12;                // metres: a foe there is not to be covered
constexpr double WIDE = 600, SLIM = 240;   // HUD units: SLIM where there is room only between others

Notices::Notices(Main& main) {
  const bool told = main.args.has("--autotest");
  main.calls.on<s_note>([this, told](Peer, const s_note& m) {
    if (told) say("NOTE " + clean(m.text));
    show(m.text);
  });
  main.calls.on<s_wnote>([this](Peer, const s_wnote& m) { add(m.text); });
}
void Notices::show(std::string text) {
  if (waits && left > 0) return news.push_back(std::move(text));
  notice = std::move(text);
  aside = false;
  for (Band* b : {&wide, &slim, &last}) b->ground = {};
  left = 4 + 0.04 * double(length(notice));
}
void Notices::add(std::string text) {
  if (left <= 1) return show(std::move(text));
  news.push_back(std::move(text));
  if (news.size() > MOST_NEWS) news.pop_front();
}

void Notices::frame(bool hidden, double dt) {
  waits = hidden;
  if (waits) return;
  left = std::max(0.0, left - std::min(dt, 0.25));  // a long turn shows nothing that could be read
  if (left > 0 || news.empty()) return;
  show(std::move(news.front()));
  news.pop_front();
}

void Notices::Band::lay_out(UI& ui, std::string text, double free) {
  if (text == words && free == room) return;
  words = std::move(text);
  room = free;
  Pen pen{.size = letters, .width = free - 48};
  const double height = ui.canvas.lines_height(words, pen, step());
  pen.width = std::min(pen.width, std::ceil(ui.canvas.width(words, pen)) + 1);
  while (pen.width > 120 && height > step() * 1.5) {  // lines of like length: no last word stands alone
    pen.width -= 12;
    if (ui.canvas.lines_height(words, pen, step()) <= height) continue;
    pen.width += 12;
    break;
  }
  size = {pen.width + 32, height + 16};
}
void Notices::Band::draw(UI& ui, Color ink, Color edge) const {
  ui.canvas.box(ground, {.fill = black(0.72), .edge = edge.faded(0.6), .line = 1, .radius = 6, .shadow = 10, .shade = black(0.35)});
  ui.canvas.lines({ground.x + 16, ground.y + 8 + letters}, words, {.size = letters, .color = ink, .align = CENTRE, .width = ground.w - 32}, step());
}

void Notices::place(Screen& screen) {
  UI& ui = screen.ui;
  const auto held = screen.hud->scaled();
  const HudPlaces& places = screen.hud->places();
  const Rect &free = places.free, &chat = places.chat;
  const bool phone = places.hands != HudPlaces::ROOMY;
  if (const double silence = screen.connection.silence(); silence > SILENCE) {
    quiet.lay_out(ui, ui.t(phrase("Serverul nu răspunde de %d s. Mai aștept...", whole(silence))), free.w);
    quiet.ground = quiet.around({free.middle().x, free.y + quiet.size.y / 2});
    screen.hud->take(quiet.ground);
  }
  if (left <= 0 || waits) return;
  aside |= phone || screen.fight->mobs.nearest(screen.drawn_at, NEAR) || screen.things->looks.shows_card(ui);
  const std::string words = ui.t(notice);
  for (Band* b : {&wide, &slim, &last}) {
    shown = b;
    b->letters = phone ? 14 : 16;
    b->lay_out(ui, words, b == &wide ? std::min<double>(free.w, WIDE) : b == &slim ? SLIM : chat.w);
    const auto found = screen.hud->fit(b->size, free, {0.5, aside ? 0 : 0.9}, b->ground);
    b->ground = found.value_or(b->around({chat.middle().x, chat.bottom() - b->size.y / 2}));
    if (found) break;
  }
  screen.hud->take(shown->ground.in(-6));
}

void Notices::draw(Screen& screen) const {
  UI& ui = screen.ui;
  const auto held = screen.hud->scaled();
  if (screen.connection.silence() > SILENCE) quiet.draw(ui, UI::RED.toward(WHITE, 0.6), UI::RED);
  if (left <= 0 || waits) return;
  const auto faded = ui.canvas.faded(std::min(1.0, left / 0.5));
  shown->draw(ui, UI::GOLD.toward(WHITE, 0.45), UI::GOLD);
}
