#include "game/door/screen/quit_window.h"
#include "engine/base/log.h"
#include "game/door/messages.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/people/player/progression.h"

namespace {
const Switch SWITCH{"--quittest=20", "he wants to leave the game at that second, and says yes three seconds later"};
constexpr double MARGIN = 24, BUTTON = 44;
constexpr struct { const char *title, *subtitle, *stay, *go; } WORDS[] = {
    {},
    {"Ieși din joc?", "Personajul tău rămâne salvat exact aici.", "Rămân", "Da, ies"},
    {"Ieși din joc", "Personajul tău e salvat. Pe curând!", "Rămân în joc", ""},
    {"Ieșirea s-a oprit", "În luptă nu poți ieși: mai întâi scapă de ea.", "Rămân", "Încearcă din nou"},
};
constexpr Key WORKS_BUTTONS[] = {KEY_ESCAPE, KEY_ENTER, KEY_PAD_ENTER, KEY_SPACE, KEY_TAB, KEY_LEFT, KEY_RIGHT};
}  // namespace

QuitWindow::QuitWindow(Screen& s) : screen(s), tries_at(s.main.args.real("--quittest=", INFINITY)) {
  s.main.calls.on<s_leave_stop>([this](Peer, const s_leave_stop& m) {
    if (mode != COUNT) return;
    say("SCREEN leaving stopped: %s", clean(m.why));
    stopped_by = m.why;
    show(STOPPED);
  });
  reasons.add(LEVEL, [&s]() -> std::optional<Reason> {
    const i64 level = s.player->level;
    const double part = std::clamp(double(s.player->xp) / double(std::max<i64>(1, progression::threshold(level))), 0.0, 0.999);
    if (part < 0.5) return {};
    return Reason{phrase("Nivelul %d e la %d%%: încă puțin până la %d.", level, whole(100 * part), level + 1), part};
  });
  s.steps[Screen::AFTER_CAMERA].add([this](double dt) { step(dt); });
  s.ui.layers.add(UI::ASKING, [this] { if (mode) draw(); });
  s.ui.early.add(UI::QUESTION, [this](const Event& e) {
    return holds_keys() && e.kind == Event::KEY && e.down && std::find(std::begin(WORKS_BUTTONS), std::end(WORKS_BUTTONS), e.key) == std::end(WORKS_BUTTONS);
  });
}

void QuitWindow::ask() {
  if (!screen.player || !screen.connection.linked() || screen.main.args.has("--autotest")) return screen.quit();
  if (mode != COUNT) question();
}

void QuitWindow::question() {
  constexpr const char* BANNER = "ui/frontend/quit_banner.jpg";
  if (!banner && screen.main.files.exists(BANNER)) banner = screen.ui.canvas.load(screen.main.files, BANNER);
  rows.clear();
  reasons.each([&](const auto& reason) { if (auto row = reason(); row && rows.size() < REASONS) rows.push_back(std::move(*row)); });
  say("SCREEN quit asked: %d lines", rows.size());
  show(ASK);
}

void QuitWindow::show(Mode to) {
  if (!mode) opened = screen.ui.seconds;
  mode = to, chosen = 0;
  if (holds_keys()) screen.ui.focus(WORDS[mode].stay);
  else screen.ui.no_focus();
}

void QuitWindow::count() {
  if (!screen.player) return screen.quit();  // the link broke meanwhile: nobody is left in the world
  say("SCREEN leaving: the count starts");
  left = LEAVE_S, number = 0;
  told_of = nullptr;
  show(COUNT);
}
void QuitWindow::stay() {
  if (mode == COUNT) screen.main.calls.send(SERVER, c_leave{false});
  show(CLOSED);
}

/// `--quittest=seconds`, for trials: he stands still, is asked, and says yes.
void QuitWindow::try_out() {
  constexpr double THINKS = 3;  // seconds
  if (screen.main.clock < tries_at || !screen.player) return;
  if (mode == CLOSED) {
    screen.test->pilots.add(SelfTest::STILL, [](Wish&) { return true; });
    question();
  } else if (mode == ASK && screen.main.clock >= tries_at + THINKS) {
    tries_at = INFINITY;
    screen.test->hands.press(WORDS[ASK].go);
  }
}

void QuitWindow::step(double dt) {
  try_out();
  if (holds_keys() && !screen.player) show(CLOSED);  // the link broke: the door is there again
  if (mode == STOPPED && screen.player && screen.player->dead) show(CLOSED);  // that fight is over
  if (mode != COUNT) return;
  if (Player* me = screen.player; me && told_of != me) {  // also the next program, when he walks over a border meanwhile
    told_of = *me;
    screen.main.calls.send(SERVER, c_leave{true});
  }
  left = std::max(0.0, left - dt);
  if (left > 0) return;
  say("SCREEN leaving: 0, the game shuts");
  screen.quit();
}

// ---- what is seen

void QuitWindow::draw() {
  UI& ui = screen.ui;
  const auto valley = ui.wearing(VALLEY);
  const double age = ui.seconds - opened, here = smoothstep(0, 0.22, age);
  const vec2 s = ui.size();
  const Color accent = mode == STOPPED ? UI::RED : UI::GOLD;
  ui.veil(black(0.62 * here));
  const auto faded = ui.canvas.faded(smoothstep(0, 0.18, age));

  const double wide = std::min(580.0, s.x - 24.0), inside = wide - 2 * MARGIN;
  const double content = ui.height_of(inside, [this](Room& r) { body(r); }), rest = 92 + content + 20 + BUTTON + MARGIN, most = s.y - 16.0;
  const double strip = banner ? std::clamp(most - rest, 64.0, std::clamp(wide / 3, 120.0, 192.0)) : 0;  // lower where the window is low
  const double head = strip + 92, high = std::min(strip + rest, most);
  const Rect all(std::round((s.x - wide) / 2), std::round((s.y - high) / 2 + 14 * (1 - here)), wide, high);
  ui.panel(all, accent);
  if (banner) draw_banner({all.x + 3, all.y + 3, all.w - 6, strip - 3});
  const Rect card(all.x, all.y + strip, all.w, all.h - strip);
  ui.heading({card.x, card.y + 44}, WORDS[mode].title, 25, accent.toward(WHITE, 0.2), CENTRE, wide);
  ui.text({card.x + 12, card.y + 66}, WORDS[mode].subtitle, UI::NORMAL, UI::MUTED.toward(WHITE, 0.2), CENTRE, wide - 24);
  ui.divider({card.x + MARGIN, card.y + 80}, inside, accent);
  ui.scroll({card.x + MARGIN, all.y + head, inside, high - head - 20 - BUTTON - MARGIN}, "quit", [this](Room& r) {
    r.gap = 0;
    body(r);
  });
  buttons({card.x + MARGIN, card.bottom() - MARGIN - BUTTON, inside, BUTTON});
}

/// The middle of the picture, as much as there is room for.
void QuitWindow::draw_banner(const Rect& r) {
  const double scale = std::max(r.w / banner.part.w, r.h / banner.part.h), w = r.w / scale, h = r.h / scale;
  const Picture middle = banner.cut({(banner.part.w - w) / 2, (banner.part.h - h) / 2, w, h});
  screen.ui.canvas.picture(middle, r, {.color = mode == STOPPED ? Color(1, 0.5, 0.45) : WHITE, .radius = 4});
}

void QuitWindow::body(Room& r) {
  UI& ui = screen.ui;
  const Pen plain{.size = UI::NORMAL, .color = UI::TEXT};
  Pen middle = plain;
  middle.align = CENTRE;
  r.skip(8);
  if (mode == COUNT) {
    clock(r.top(std::min(120.0, 0.22 * ui.size().y)));
    r.skip(14);
    ui.paragraph(r, "Nu ataca și nu te lăsa lovit: o lovitură oprește ieșirea.", middle, 20);
    return;
  }
  if (mode == STOPPED) {
    const Rect sign = r.top(44);
    ui.canvas.text({sign.x, sign.y + 34}, "⚠", {.size = 38, .color = UI::RED, .align = CENTRE, .width = sign.w});
    r.skip(8);
    middle.size = 16;
    ui.paragraph(r, stopped_by, middle, 22);
    return;
  }
  ui.text({r.x, r.y + 12}, "Ești aproape de", UI::SMALL, UI::MUTED);
  r.skip(22);
  std::vector<Reason> shown = rows;
  if (shown.empty()) shown.push_back({"Nimic neterminat. Ai lăsat totul în ordine."});
  for (const Reason& reason : shown) {
    Room words(Rect(r.x + 42, r.y + 10, r.w - 54, 1000), 0);
    const double text = ui.height_of(words.w, [&](Room& m) { ui.paragraph(m, reason.text, plain, 19); });
    const double high = std::max(40.0, text + 20 + (reason.part >= 0 ? 12 : 0));
    const Rect row = r.top(high);
    ui.row(row, reason.color);
    const vec2 ring(row.x + 21, row.y + high / 2);
    ui.canvas.arc(ring, 9, 1.5, 0, TAU, reason.color.faded(0.8));
    ui.diamond(ring, 4, reason.color);
    ui.paragraph(words, reason.text, plain, 19);
    if (reason.part >= 0) ui.bar({row.x + 42, row.bottom() - 13, row.w - 54, 4}, reason.part, reason.color);
    r.skip(8);
  }
}

/// What is left of the count: an arc that shortens, and the seconds in its middle.
void QuitWindow::clock(const Rect& r) {
  UI& ui = screen.ui;
  const int now = int(std::ceil(left));
  if (now != number) number = now, number_since = ui.seconds;
  const vec2 m = r.middle();
  const double radius = r.h / 2 - 6, span = TAU * left / LEAVE_S, from = -PI / 2;
  ui.canvas.arc(m, radius, 5, 0, TAU, UI::GOLD_DEEP.faded(0.6));
  ui.canvas.arc(m, radius, 5, from, span, UI::GOLD, UI::GOLD.toward(WHITE, 0.4));
  const vec2 tip = m + vec2(std::cos(from + span), std::sin(from + span)) * radius;
  ui.canvas.glow(tip, 14, UI::GOLD.faded(0.6));
  ui.canvas.disc(tip, 4, WHITE);
  const double size = 46 * (1 + 0.1 * (1 - smoothstep(0, 0.35, ui.seconds - number_since)));
  ui.heading({r.x, m.y + 0.35 * size}, std::to_string(now), size, UI::GOLD.toward(WHITE, 0.3), CENTRE, r.w);
}

void QuitWindow::buttons(const Rect& r) {
  UI& ui = screen.ui;
  const auto& words = WORDS[mode];
  const bool two = *words.go;
  const double wide = two ? (r.w - 12) / 2 : std::min(240.0, double(r.w));
  if (two && (ui.key(KEY_LEFT) || ui.key(KEY_RIGHT))) {
    chosen = !chosen;
    ui.focus(chosen ? words.go : words.stay);
  }
  const bool go = two && ui.button({r.x + wide + 12, r.y, wide, r.h}, words.go);
  const bool stays = ui.button({two ? r.x : r.x + (r.w - wide) / 2, r.y, wide, r.h}, words.stay, {.style = &Theme::main});
  if (stays || ui.key(KEY_ESCAPE)) stay();
  else if (go) count();
}
