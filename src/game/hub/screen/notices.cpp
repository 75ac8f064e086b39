#include "game/hub/screen/notices.h"
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/screen/screen.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"
#include "game/things/screen/things_view.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/windows/screen/windows.h"

constexpr i64 MOST_NEWS = 2;               // that wait: older ones are none any more
constexpr double MOMENT = 1;               // seconds in which nobody reads a line
constexpr size_t MOST_TOGETHER = 3;        // notes of one moment: the last one shows at once, the others after it
constexpr double SILENCE = 2;              // seconds after which a silent server is told of
constexpr double STALE = 25;               // seconds behind others, after which a line is of no use any more
constexpr double READ = 3;                 // seconds after which a line that something covers needn't come again
constexpr double NEAR = 12;                // metres: a foe there is not to be covered
constexpr double WIDE = 600, SLIM = 240;   // HUD units: SLIM where there is room only between others
constexpr double QUIET = 420;              // the same, of words about the silence

constexpr double SMALLEST = 11;            // letters

static double lasts(std::string_view words) { return 4 + 0.04 * double(length(words)); }

/// "Fulger: încă 7 s." as it is so many seconds later; nothing once they are over.
static std::string as_now(const std::string& text, double later) {
  constexpr std::string_view BEFORE = "încă ", AFTER = " s.";
  const size_t found = text.rfind(BEFORE), from = found + BEFORE.size();
  if (found == text.npos || !text.ends_with(AFTER)) return text;
  const size_t end = text.find_first_not_of("0123456789", from);
  if (end == from || end + AFTER.size() != text.size()) return text;
  const i64 seconds = to_whole(std::string_view(text).substr(from, end - from)) - whole(later);
  return seconds > 0 ? text.substr(0, from) + std::to_string(seconds) + std::string(AFTER) : "";
}

/// Who plays here attacks somebody's camp, and has no time for news.
static bool raids(const Main& main) {
  for (const Player& p : main.players) if (p.role == Role::LOCAL && copy_at(dvec3(p.position())).kind == Closed::RAID) return true;
  return false;
}

Notices::Notices(Main& main) {
  const bool told = main.args.has("--autotest");
  main.calls.on<s_note>([this, told, &main, last = -MOMENT, together = size_t(0)](Peer, const s_note& m) mutable {
    if (told) say("NOTE " + clean(m.text));
    last_said = m.text;
    if (m.text == known) return known.clear();
    if (m.calm) return mention(m.text);
    if (m.light && !light && left > 0) return;
    together = main.clock - std::exchange(last, main.clock) < MOMENT ? together + 1 : 0;
    const bool unread = together > 0 && together < MOST_TOGETHER && !waits && !light && kind == LINE;
    if (unread && notice != m.text)  // the one that shows comes again, before the news
      news.insert(news.begin() + std::ptrdiff_t(std::min(together - 1, news.size())), {notice});
    show(m.text);
    light = m.light;
  });
  main.calls.on<s_wnote>([this, &main](Peer, const s_wnote& m) {
    if (m.urgent) return show(m.text);
    if (!deaf.first() && !raids(main)) add(m.text);
  });
}
void Notices::show(std::string text) { put(std::move(text), LINE); }
void Notices::reword(std::string text) {
  const Kind as = std::exchange(kind, LINE);
  put(std::move(text), as);
}
void Notices::put(std::string text, Kind as) {
  if (waits && left > 0) return news.push_back({std::move(text), as});
  if (kind != LINE && !text.empty()) put_off();
  notice = std::move(text);
  kind = as;
  torn.clear();
  aside = crowds = light = false;
  for (Band* b : {&wide, &slim, &strip, &last}) b->ground = {};
  left = notice.empty() ? 0 : lasts(notice);
}
void Notices::mention(std::string text) {
  if (left <= 1 && !busy) return put(std::move(text), CALM);
  news.push_back({std::move(text), CALM});
}
void Notices::add(std::string text) {
  if (left <= 1 && !busy) return put(std::move(text), NEWS);
  news.push_back({std::move(text), NEWS, {}, busy});
  const auto old = [](const Waiting& w) { return w.kind == NEWS && !w.kept; };
  if (std::count_if(news.begin(), news.end(), old) > MOST_NEWS) news.erase(std::find_if(news.begin(), news.end(), old));
}
void Notices::put_off() {
  if (2 * left > lasts(notice)) {
    if (!torn.empty()) std::erase_if(news, [this](const Waiting& w) { return w.whole == torn; });
    news.push_front({torn.empty() ? notice : torn, kind, {}, busy});
  }
  left = 0;
}

void Notices::frame(bool hidden, bool fights, double dt) {
  busy = fights;
  if (hidden && !waits && lasts(notice) - left >= READ) left = 0;  // what comes meanwhile isn't kept waiting by it
  waits = hidden;
  if (waits) return;
  left = std::max(0.0, left - std::min(dt, 0.25));  // a long turn shows nothing that could be read
  if (busy && kind != LINE) put_off();
  const auto held = [this](const Waiting& w) { return busy && w.kind != LINE; };
  for (Waiting& w : news) {
    if (held(w)) w.kept = true;
    else w.seconds += dt;
  }
  std::erase_if(news, [](const Waiting& w) { return w.seconds > STALE && w.kind != CALM && !w.kept; });
  while (left <= 0) {
    const auto next = std::find_if_not(news.begin(), news.end(), held);
    if (next == news.end()) return;
    const Waiting w = std::move(*next);
    news.erase(next);
    if (overtaken.first(w.whole.empty() ? w.text : w.whole)) continue;
    put(w.text, w.kind);
    torn = w.whole;
  }
}

void Notices::Band::lay_out(UI& ui, std::string text, double free) {
  if (text == words && free == room && ui.canvas.size() == window) return;
  words = std::move(text);
  room = free;
  window = ui.canvas.size();
  Pen pen{.size = letters, .width = free - 48};
  const double height = ui.canvas.lines_height(words, pen, step());
  pen.width = std::min(pen.width, std::ceil(ui.canvas.width(words, pen)) + 1);
  while (pen.width > 120 && height > step() * 1.5) {  // lines of like length: no last word stands alone
    pen.width -= 12;
    if (ui.canvas.lines_height(words, pen, step()) <= height) continue;
    pen.width += 12;
    break;
  }
  size = {pen.width + 32, height + 2 * above};
}
void Notices::Band::lay_within(UI& ui, const std::string& text, vec2 space, double largest) {
  if (text == words && space.x == room && ui.canvas.size() == window) return;
  for (letters = largest; letters >= SMALLEST; --letters) {
    words.clear();
    lay_out(ui, text, space.x);
    if (size.y <= space.y) return;
  }
  letters = SMALLEST;
}
void Notices::Band::draw(UI& ui, Color ink, Color edge) const {
  ui.canvas.box(ground, {.fill = fill, .edge = edge.faded(0.6), .line = 1, .radius = 6, .shadow = 10, .shade = black(0.35)});
  const vec2 first(ground.x + 16, ground.y + (ground.h - size.y) / 2 + above + letters);  // the left end of its baseline
  ui.canvas.lines(first, words, {.size = letters, .color = ink, .align = CENTRE, .width = ground.w - 32}, step());
}

void Notices::place(Screen& screen) {
  UI& ui = screen.ui;
  const bool window = screen.windows->beam().has_value();
  const Rect pixels = ui.canvas.on_screen(screen.windows->over());
  const auto held = screen.hud->scaled();
  const vec2 from = ui.canvas.from_screen({pixels.x, pixels.y}), to = ui.canvas.from_screen({pixels.right(), pixels.bottom()});
  const HudPlaces& places = screen.hud->places();
  if (const double silence = screen.connection.silence(); silence > SILENCE) {
    const Rect& free = places.free;
    quiet.lay_out(ui, ui.t(phrase("Serverul nu răspunde de %d s. Mai aștept...", whole(silence))), std::min<double>(free.w, QUIET));
    quiet.ground = screen.hud->fit(quiet.size, free, {0.5, 0}, quiet.ground).value_or(quiet.around({free.middle().x, free.y + quiet.size.y / 2}));
    screen.hud->take(quiet.ground);
  }
  if (left <= 0 || waits) return;
  if (!torn.empty() && !window) {  // what covered the world is gone: he reads it as one
    std::erase_if(news, [this](const Waiting& w) { return w.whole == torn; });
    reword(std::string(torn));
  }
  const std::string words = as_now(notice, lasts(notice) - left);
  if (words.empty()) return void(left = 0);
  aside |= places.hands != HudPlaces::ROOMY || screen.fight->mobs.nearest(screen.drawn_at, NEAR) || screen.things->looks.shows_card(ui);
  find_room(screen, ui.t(words), window ? Rect(from.x, from.y, to.x - from.x, to.y - from.y) : Rect());
  screen.hud->take(shown->ground.in(-6));
}

/// As much as there is room for: what is longer follows.
std::string Notices::begin(UI& ui, const std::string& words, vec2 space) {
  const Pen pen{.size = SMALLEST, .width = space.x - 48};
  const double step = SMALLEST * 1.375, most = space.y - 2 * strip.above;
  size_t end = words.size();
  while (end != words.npos && ui.canvas.lines_height(words.substr(0, end), pen, step) > most) end = words.rfind(' ', end - 1);
  if (end == words.npos || end == words.size()) return words;
  if (lasts(notice) - left >= READ) {  // it was read before a window came
    left = 0;
    return {};
  }
  const size_t pause = words.find_last_of(".,;:", end - 1);
  if (pause != words.npos && 2 * pause > end && words[pause + 1] == ' ') end = pause + 1;  // not in the middle of a phrase
  const std::string whole = torn.empty() ? words : torn;
  news.push_front({.text = words.substr(end + 1), .kind = kind, .whole = whole});
  reword(words.substr(0, end));
  torn = whole;
  return notice;
}

void Notices::find_room(Screen& screen, const std::string& words, const Rect& over) {
  UI& ui = screen.ui;
  const HudPlaces& places = screen.hud->places();
  const bool phone = places.hands != HudPlaces::ROOMY;
  const double letters = phone ? 14 : 16;
  const double down = raids(screen.main) ? 1 : aside ? 0 : 0.9;  // in a camp its monsters stand ahead, right under the banner
  // On a narrow screen there may be room beside what stands at the top.
  const Rect& free = places.free;
  const Rect within = phone ? free : Rect(free.x, free.x, free.w, free.bottom() - free.x);
  for (Band* b : {&wide, &slim}) {
    shown = b;
    b->letters = letters;
    b->lay_out(ui, words, b == &wide ? std::min<double>(free.w, WIDE) : SLIM);
    const auto found = screen.hud->fit(b->size, within, {0.5, down}, b->ground);
    b->ground = found.value_or(Rect());
    if (found) return;
  }
  if (over.w > 0) {
    shown = &strip;
    strip.lay_within(ui, begin(ui, words, {over.w, over.h}), {over.w, over.h}, 14);
    strip.ground = strip.around(over.middle());
    return;
  }
  shown = &last;
  crowds = true;
  const float under = places.own.bottom() + 6;
  const Rect room(places.chat.x, under, places.chat.w, places.chat.bottom() - under);  // it covers what others said before
  last.lay_within(ui, words, {room.w, room.h}, letters);
  last.ground = last.around({room.middle().x, room.bottom() - last.size.y / 2});
}

void Notices::draw(Screen& screen) {
  UI& ui = screen.ui;
  const auto held = screen.hud->scaled();
  if (screen.connection.silence() > SILENCE) quiet.draw(ui, UI::RED.toward(WHITE, 0.6), UI::RED);
  if (left <= 0 || waits) return;
  if (ui.fingers() && ui.area(shown->ground, "notice", PASSES).pressed) left = std::min(left, 0.5);  // read: on a phone it may cover much
  const auto faded = ui.canvas.faded(std::min(1.0, left / 0.5));
  shown->draw(ui, UI::GOLD.toward(WHITE, 0.45), UI::GOLD);
}
