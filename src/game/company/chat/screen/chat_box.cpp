#include "game/company/chat/screen/chat_box.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/words.h"
#include "game/company/chat/messages.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch SAY{"--say=hello@12;/w Ana hi@14", "writes in the chat, each line at its second"};
constexpr size_t MOST_LINES = 8;
constexpr double STAYS = 25, FADES = 5, READ = 8;  // seconds
constexpr double UNREAD_ROWS = 7;        // a long message and two short answers
constexpr double PAUSE = 1, OLD = 30;    // seconds: after a line was heard, since a server passes over who is faster; after which one is left unsaid
constexpr double STEP = 18, LETTERS = 13, BRIEF = 166;  // BRIEF: a column of orders without explanations
constexpr double FURTHER = 14;  // to the right begin a line's further rows: nobody writes one that looks like another's line
constexpr Color SPOKEN{0.85, 0.95, 1}, WHISPERED{0.95, 0.75, 1};
constexpr const char *HEARD = "« ", *SAID = "» ", *TAG = " · ";
const std::vector<s_commands::Row> OWN = {{"r", "mesaj", "îi răspunzi celui care ți-a șoptit ultimul"},
                                          {"ignora", "NUME", "nu-i mai vezi mesajele și invitațiile"},
                                          {"neignora", "NUME", "îl vezi din nou"}};

/// The name alone: without whom he speaks for, and what he looks for.
std::string_view speaker(std::string_view who) {
  who = who.substr(0, who.find(TAG));
  if (who.starts_with('[') && who.find("] ") != who.npos) who.remove_prefix(who.find("] ") + 2);
  return trim(who);
}
}  // namespace

ChatBox::ChatBox(Screen& s) : screen(s) {
  for (const Value& name : s.settings.get("ignore", "names").list()) ignored.push_back(name.text());
  s.test->carry_out(SAY, 0, [this](const std::string& text) { send(text); });
  const bool told = s.main.args.has("--autotest");
  s.main.calls.on<s_chat>([this, told](Peer, const s_chat& m) {
    if (ignores(m.who)) return;
    if (told) say("CHAT-IN %s: %s", m.who, m.text);
    add(m.who, m.text);
  });
  s.main.calls.on<s_whisper>([this, told](Peer, const s_whisper& m) {
    if (!m.out && ignores(m.who)) return;
    if (told) say("WHISPER %s %s: %s", m.out ? "to" : "from", m.who, m.text);
    if (!m.out) last_whisper = m.who;
    add((m.out ? SAID : HEARD) + m.who, m.text);
  });
  s.main.calls.on<s_commands>([this](Peer, const s_commands& m) {
    commands = OWN;
    commands.insert(commands.end(), m.rows.begin(), m.rows.end());
  });
  s.wants.add(Screen::CHAT, [this](const Event& e) {
    if (!screen.player || e.kind != Event::KEY || !e.down || e.repeat || (e.key != KEY_ENTER && e.key != KEY_PAD_ENTER)) return false;
    write(typed);
    return true;
  });
  s.wants.add(Screen::PROGRAM, [this](const Event& e) {  // the next channel
    if (e.kind != Event::KEY || e.key != KEY_F9 || !e.down || e.repeat || !screen.player) return false;
    if (!screen.connection.on_the_way()) send("/ch");
    return true;
  });
  s.main.calls.on<s_chat_heard>([this](Peer, const s_chat_heard& m) {
    std::erase_if(unheard, [&](const Said& s) { return s.number <= m.number; });
    heard_at = screen.main.clock;
  });
  s.steps[Screen::BEFORE_BODIES].add(Screen::SPEECH, [this](double) { speak(); });
  s.ui.layers.add(UI::HUD, [this] { if (screen.player) draw(); });
  s.ui.layers.add(UI::BETWEEN, [this] { if (screen.player && seeks_order()) draw_commands(); });  // over what a small window has in the same place
}

void ChatBox::add(std::string who, std::string text) {
  lines.push_back({std::move(who), std::move(text)});
  if (lines.size() > MOST_LINES) lines.pop_front();
}

// ---- what he writes

void ChatBox::write(std::string text) {
  typed = std::move(text);
  open = true;
  was_focused = false;
  screen.ui.focus_line(typed);
}

void ChatBox::send(std::string_view line) {
  if (trim(line).empty() || trim(line) == "/" || own_order(trim(line))) return;  // "/" alone only lists the orders
  unheard.push_back({std::string(line), ++said, screen.main.clock});
  speak();
}
/// Whoever is on his way from one program to another is heard by neither: the next one is told what the last one missed.
void ChatBox::speak() {
  const double now = screen.main.clock;
  const Player* me = screen.player;
  std::erase_if(unheard, [&](const Said& s) { return !me || s.at + OLD < now; });
  if (!me || screen.connection.on_the_way()) return;
  if (unheard.empty() || unheard.front().as == me->id || now - heard_at < PAUSE) return;
  Said& next = unheard.front();
  next.as = me->id;
  screen.main.calls.send(SERVER, c_chat{next.text, next.number});
}

bool ChatBox::own_order(std::string_view line) {
  const size_t blank = std::min(line.find(' '), line.size());
  const std::string word = lower(line.substr(0, blank));
  const std::string_view rest = trim(line.substr(blank)), name = rest.substr(0, rest.find(' '));
  if (word == "/r") {
    if (last_whisper.empty()) screen.notices.show("Nu ți-a scris nimeni încă.");
    else if (!rest.empty()) send(phrase("/w %s %s", last_whisper, rest));
  } else if (word == "/ignora" && name.empty()) {
    screen.notices.show(phrase("Ignori: %s", ignored.empty() ? "pe nimeni" : joined(ignored)));
  } else if (word == "/ignora") {
    ignore(name, true);
    screen.notices.show(phrase("Îl ignori pe %s: nu-i mai vezi mesajele și invitațiile.", name));
  } else if (word == "/neignora") {
    if (name.empty()) return true;
    ignore(name, false);
    screen.notices.show(phrase("Nu-l mai ignori pe %s.", name));
  } else return false;
  return true;
}

bool ChatBox::ignores(std::string_view who) const { return contains(ignored, lower(speaker(who))); }
void ChatBox::ignore(std::string_view name, bool on) {
  std::erase(ignored, lower(name));
  if (on) ignored.push_back(lower(name));
  screen.settings.set("ignore", "names", to_value(ignored));
  screen.settings.save();
}

// ---- how it looks

void ChatBox::draw() {
  for (Line& l : lines) l.age += screen.ui.step_time;
  const auto held = screen.hud->scaled();
  const HudPlaces places = screen.hud->places();
  const Rect& line = places.writing;
  const bool over = line.y < places.chat.y;  // fingers write at the top
  if (open) draw_input(line);
  const bool hangs = open && over;
  if (!seeks_order()) draw_lines(hangs ? Rect(line.x, line.bottom() + 6, line.w, 3 * STEP) : places.chat, hangs);
}

void ChatBox::draw_input(const Rect& r) {
  UI& ui = screen.ui;
  screen.hud->take(r);
  const Written w = ui.line(r, typed, {.hint = "scrie și apasă Enter (Esc: renunți)", .most = 160});
  const bool focused = ui.focused(typed), left = was_focused && !focused;  // he pressed elsewhere: what he has written waits
  was_focused = focused;
  if (!w.entered && !w.escaped && !left) return;
  open = false;
  if (left) return;
  ui.no_focus();
  const std::string line = std::exchange(typed, {});
  if (w.entered) send(line);
}

/// `hangs`: under the line in which he writes.
void ChatBox::draw_lines(Rect room, bool hangs) {
  Canvas& canvas = screen.ui.canvas;
  const Pen pen{.size = screen.hud->readable(LETTERS), .rim = 1.5, .width = room.w - 12 - FURTHER};
  const double step = pen.size * STEP / LETTERS;
  const auto covered = [&] { return !hangs && !screen.hud->free({room.x, room.bottom() - float(step), room.w, float(step)}); };
  while (room.h > 2 * step && covered()) room.h -= 6;        // over a newcomer's keys
  for (int up = 0; up < 20 && covered(); ++up) room.y -= 6;  // over his card, too, which fills a phone's place for them
  const auto clear = [this](const Line& l) { return open ? 1 : clamp(1 - (l.age - STAYS) / FADES, 0, 1); };
  size_t first = lines.size();
  double height = 0;
  for (; first > 0 && clear(lines[first - 1]) > 0; --first) {
    Line& l = lines[first - 1];
    if (l.width != pen.width || l.letters != pen.size || l.english != screen.ui.L.on) {
      l.width = pen.width, l.letters = pen.size, l.english = screen.ui.L.on;
      l.shown = words(l);
      l.height = canvas.lines_height(l.shown, pen, step);
    }
    const bool unread = l.age < READ && height + l.height <= UNREAD_ROWS * step;  // however long it is, and whoever speaks after him
    if (height > 0 && height + l.height > room.h && !unread) break;
    height += l.height;
  }
  if (first == lines.size()) return;
  if (hangs) room.h = std::max(room.h, float(height));
  const Rect ground(room.x, room.bottom() - height - 8, room.w, height + 12);
  canvas.fade(ground, black(0), black(0.38 * clear(lines.back())));
  screen.hud->take(ground);
  double y = room.bottom() - height;
  for (size_t i = first; i < lines.size(); ++i) {
    const Line& l = lines[i];
    const auto faded = canvas.faded(clear(l));
    Pen one = pen;
    one.color = l.who.starts_with(HEARD) || l.who.starts_with(SAID) ? WHISPERED : SPOKEN;
    vec2 at(room.x + 6, y + pen.size);
    canvas.wrap(l.shown, one, [&](std::string_view part) {
      canvas.text(at, part, one);
      at = {room.x + 6 + FURTHER, at.y + step};
    });
    y += l.height;
  }
}
/// What players wrote stays as it is; only what somebody looks for is the game's word.
std::string ChatBox::words(const Line& l) const {
  const size_t tag = l.who.find(TAG);
  const std::string who = tag == l.who.npos ? l.who : l.who.substr(0, tag) + TAG + screen.ui.t(l.who.substr(tag + std::string_view(TAG).size()));
  return who + ": " + l.text;
}

void ChatBox::draw_commands() {
  UI& ui = screen.ui;
  const auto held = screen.hud->scaled();
  const HudPlaces places = screen.hud->places();
  const bool from_top = places.writing.y < places.chat.y;
  const Rect& column = from_top ? places.writing : places.chat;
  const float top = from_top ? column.bottom() + 6 : places.own.bottom() + 16;
  const float foot = from_top ? std::max(top + 3 * float(STEP), ui.size().y / 2) : column.bottom();  // a phone's keyboard stands there
  const Rect room(column.x, top, column.w, foot - top);
  const std::string_view line = std::string_view(typed).substr(1);
  const size_t blank = line.find(' ');
  const std::string word = lower(line.substr(0, blank));
  std::vector<const s_commands::Row*> fitting;
  for (const s_commands::Row& c : commands)
    if (blank == line.npos ? c.word.starts_with(word) : c.word == word) fitting.push_back(&c);
  const size_t most = size_t(room.h / STEP);  // under each other
  const bool brief = from_top && fitting.size() > most;  // a phone on its side has few rows: all orders come before what each does
  const float wide = brief ? BRIEF : room.w;
  const size_t columns = std::min((fitting.size() + most - 1) / most, size_t((ui.size().x - room.x) / wide));  // administrators have many
  fitting.resize(std::min(fitting.size(), most * columns));
  if (fitting.empty()) return;
  const size_t rows = (fitting.size() + columns - 1) / columns;
  const double height = double(rows) * STEP + 12;
  const Rect ground(room.x, from_top ? room.y : room.bottom() - height, wide * double(columns), height);
  ui.boxed(ground, {0.03, 0.025, 0.02, 0.96}, UI::GOLD_DIM);
  screen.hud->take(ground);
  for (size_t i = 0; i < fitting.size(); ++i) {
    const s_commands::Row& c = *fitting[i];
    const double x = ground.x + wide * double(i / rows), y = ground.y + 6 + LETTERS + STEP * double(i % rows);
    const double end = ui.canvas.text({x + 10, y}, "/" + c.word, {.size = LETTERS, .color = UI::GOLD});
    const Pen form{.size = LETTERS, .color = UI::TEXT};
    const double after = ui.canvas.text({end + 6, y}, ui.canvas.shortened(ui.t(c.form), form, x + wide - end - 12), form);
    if (brief) continue;
    const Pen does{.size = UI::SMALL, .color = UI::MUTED};
    ui.canvas.text({after + 12, y}, ui.canvas.shortened(ui.t(c.does), does, x + room.w - after - 22), does);
  }
}
