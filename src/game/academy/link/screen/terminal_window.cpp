#include "game/academy/link/screen/terminal_window.h"
#include "engine/base/log.h"
#include "game/academy/cards/screen/cards_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/land/district/place.h"
#include "game/people/player/player.h"
#include "game/ui/neon/screen/neon.h"

namespace {
const Switch SWITCH{"--ctftest=open@8,flag:web-1:V77UL{x}@12",
                    "at a terminal: open, branch:1, pick:, flag:, start:, openurl: a challenge, link:, unlink, dump, each at its second"};
using Terminal = AcademyTerminal;
constexpr double REACH = 9, TALKS = 3;       // metres from a terminal: it stays open; one may use it
constexpr Color GOOD{0.45, 1, 0.6}, BAD{1, 0.5, 0.5}, WEEK{1, 0.82, 0.35}, LOST{1, 0.45, 0.5}, SOFT = UI::NEON_MUTED.toward(WHITE, 0.25);
constexpr std::pair<const char*, const char*> PLACES[] = {
    {"vale", "Vale"}, {"basm", "Nouă Hotare"}, {"jungla", "Jungla"}, {"cyber", "Cybercity"}, {"terminal", "Districtul 77"}};

const char* place_name(std::string_view key) {
  for (const auto& [known, name] : PLACES) if (key == known) return name;
  return "aici";
}
int bars(i64 signal) { return signal >= academy::FULL_SIGNAL ? 4 : signal >= academy::AWAY_TIER ? 2 : 1; }
Color tone_color(Terminal::Tone tone) { return tone == Terminal::GOOD ? GOOD : tone == Terminal::BAD ? BAD : UI::NEON_TEXT; }
std::string dots(double clock) { return std::string(size_t(1 + int(3 * clock) % 3), '.'); }
}  // namespace

AcademyWindow::AcademyWindow(Screen& s)
    : screen(s), ui(s.ui), terminal(s.main.calls),
      pane(s.windows->add({
          .name = "academy",
          .size = {860, 580},
          .accent = UI::NEON,
          .draw = [this](Room& room) { draw(room); },
          .opened = [this] { if (terminal.state == Terminal::IDLE) terminal.open(Terminal::POCKET, 0); },
          .neon = true,
          .stays = [this] { return stays(); },
      })) {
  terminal.site = s.main.files.read_json("servers.json")["academy"].text();
  const bool tried = !s.main.args.text("--ctftest=").empty();
  terminal.opens = [tried](const std::string& url) { tried ? say("ACADEMY would open %s", url) : Window::open_page(url); };
  terminal.copies = [this](const std::string& url) { screen.window.clipboard(url); };
  pane.head = [this](const Rect& r) {
    if (!terminal.away()) return ui.upright() ? void() : ui.neon_weave({r.right() - 110, r.y + r.h / 2 - 9, 96, 18}, UI::NEON);
    if (!ui.upright()) ui.text({r.right() - 112, r.y + r.h / 2 + 4}, "SEMNAL", 11, SOFT);
    const int lit = bars(terminal.now.signal);
    const bool flickers = lit < 4 && std::fmod(std::floor(12 * ui.seconds) * 0.618, 1) < 0.18;
    neon::signal(ui.canvas, {r.right() - 50, r.y + r.h / 2 + 9}, lit - flickers, terminal.now.relay ? WEEK : UI::NEON);
  };
  s.interaction.at_places.add(Interaction::ACADEMY, [this](const Player& me) {
    const int at = district::near_terminal(me.position(), TALKS);
    if (at >= 0) open_at(at);
    return at >= 0;
  });
  if (tried) tasks.run(trial(s.main.args.text("--ctftest=")));
  s.steps[Screen::AFTER_BODIES].add([this](double dt) { tasks.step(dt); });
}

void AcademyWindow::open_at(int at) {
  detail = linking = false;
  terminal.open(Terminal::AT_TERMINAL, at + 1);
  screen.windows->open("academy");
}
void AcademyWindow::open_away(Terminal::Mode mode) {
  detail = linking = false;
  terminal.open(mode, 0);
  screen.windows->open("academy");
}
bool AcademyWindow::stays() const {
  if (!screen.player) return false;
  const vec3 at = screen.player->position();
  if (terminal.mode == Terminal::AT_TERMINAL) return district::near_terminal(at, REACH) >= 0;
  return terminal.mode == Terminal::POCKET || screen.features.need<CardsView>().has_pocket() || (at_holo && at_holo(at));
}
std::string AcademyWindow::title() const {
  const std::string tab = upper(ui.t(Terminal::branch_name(terminal.branch)));
  if (ui.upright()) return phrase("> %s // %s", upper(ui.t("Academia")), tab);
  if (terminal.mode == Terminal::POCKET) return phrase("> %s // %s", ui.t("TERMINAL DE BUZUNAR"), tab);
  if (terminal.mode == Terminal::OPEN_DAY) return phrase("> %s // %s", upper(ui.t("Academia")), ui.t("ZIUA PORȚILOR DESCHISE"));
  return phrase("> VOSTREL // %s // %s", upper(ui.t("Academia")), tab);
}

void AcademyWindow::draw(Room& room) {
  terminal.step(ui.step_time);
  const bool phone = ui.upright();
  pane.size = {screen.windows->width(860), ui.fingers() ? std::min(phone ? 790.f : 580.f, screen.windows->largest().y) : 580.f};
  shown_title = title() + (std::fmod(terminal.clock, 1) < 0.55 ? "_" : "");
  pane.title = shown_title;
  neon::scan(ui, {1, 1, pane.size.x - 2, pane.size.y - 2}, UI::NEON);
  if (terminal.state != Terminal::READY) return waiting(room);
  const bool low = ui.lying();  // a phone that lies has no room for rank and account but on a page of their own
  std::vector<Tab> tabs;
  for (int i = 0; i < Terminal::BRANCHES; ++i) tabs.push_back({Terminal::branch_name(i), std::to_string(terminal.counts[size_t(i)])});
  if (low) tabs.push_back({"Cont"});
  int chosen = low && linking ? Terminal::BRANCHES : terminal.branch;
  if (ui.tabs(room, chosen, tabs)) {
    linking = chosen == Terminal::BRANCHES;
    detail = false, page = 0;
    if (!linking) terminal.turn_to(chosen);
  }
  if (phone && linking) {
    if (ui.button(room.top(44), "‹ Înapoi la probe")) linking = false;
    return account(room);
  }
  if (phone && detail) return about(room);
  if (phone) {
    foot(room.bottom(116));
    return list(room);
  }
  if (!low) foot(room.bottom(76));
  else if (linking) return foot(room.top(92));
  list(Room(room.left(room.w * 0.45)));
  about(room);
}

void AcademyWindow::waiting(Room& room) {
  const double middle = room.y + room.h / 2 - 40;
  if (terminal.state != Terminal::FAILED) {
    neon::prompt(ui, {room.x + 14, middle}, "> " + ui.t("conectare la Vostrel") + dots(terminal.clock), 17, UI::NEON);
    return;
  }
  Room in(Rect(room.x + 14, middle - 20, room.w - 28, 200));
  ui.paragraph(in, "> " + ui.t(terminal.message(terminal.error)), {.face = MONO, .size = 16, .color = BAD, .shadow = 0}, 24);
  in.skip(8);
  if (ui.button(Room(in.top(ui.fingers() ? 44 : 38)).left(240), "Încearcă din nou", {.style = &Theme::main})) terminal.refresh();
}

// ---- the list

void AcademyWindow::list(Room room) {
  const auto rows = terminal.rows();
  if (terminal.away()) {
    const char* reaches = terminal.now.relay                          ? "Releul zilei porților: ajung treptele 1-2."
                          : terminal.now.signal >= academy::AWAY_TIER ? "Semnal mai puternic aici: ajung treptele 1-2."
                                                                      : "Semnal slab aici: ajung doar probele de treapta 1.";
    const Rect note = room.bottom(18);
    ui.text({note.x + 2, note.y + 13}, reaches, 12, terminal.now.relay ? WEEK : SOFT);
  }
  if (rows.empty()) return ui.text({room.x + 10, room.y + 26}, "Nicio probă în ramura asta, încă.", 14, SOFT);
  ui.pages(room, "challenges", page, std::ssize(rows), ui.fingers() ? 48 : 33, [&](const Rect& r, i64 i) { row(r, *rows[size_t(i)], int(i)); });
}

void AcademyWindow::row(const Rect& r, const Challenge& c, int number) {
  const auto scope = ui.in(c.slug);
  const Touch t = ui.area(r, "row");
  if (t.clicked) terminal.pick(c.slug), detail = true;
  const bool week = terminal.is_spot(c), lost = !c.locked.empty(), now = terminal.slug == c.slug && !ui.upright();
  const Color light = week ? WEEK : lost ? LOST : UI::NEON, ink = lost ? Color(0.55, 0.6, 0.66) : c.solved ? UI::NEON_MUTED : week ? WEEK : UI::NEON_TEXT;
  const Color fill = lost ? black(0.3) : now ? UI::NEON.faded(0.16) : t.over ? UI::NEON.faded(0.08) : white(0.025);
  const Color edge = week ? WEEK.faded(0.5) : now ? light.faded(0.6) : CLEAR;
  ui.canvas.box(r, {.fill = fill, .edge = edge, .line = 1, .radius = 3});
  if (now) ui.canvas.fill({r.x, r.y + 3, 3, r.h - 6}, light);
  const double y = r.y + r.h / 2 + 5;
  ui.text_raw({r.x + 10, y}, lost ? "⌁" : c.solved ? "✓" : week ? "★" : "·", 14, c.solved ? GOOD : ink);
  const Pen pen{.size = 14, .color = ink, .shadow = 0};
  const double told = c.locked == "world" ? 96 : 76;  // for the words at its end
  const std::string name = ui.canvas.shortened(ui.t(c.name), pen, r.w - 84 - told);
  if (lost) {
    neon::ghosts(ui.canvas, {r.x + 32, y}, neon::eaten(name, 0.12, terminal.clock, number), pen, terminal.clock, number);
    neon::streaks(ui.canvas, r, terminal.clock, number);
  } else ui.canvas.text({r.x + 32, y}, name, pen);
  neon::steps(ui.canvas, {r.right() - 46 - told, r.y + r.h / 2 - 4, 46, 8}, std::max(1, int(c.tier)), 5, light);
  ui.text({r.x, y}, c.locked == "world" ? "în District" : lost ? "fără semnal" : phrase("%d p", c.points), lost ? 11 : 13, lost ? LOST : SOFT, RIGHT, r.w - 10);
}

// ---- the picked one

void AcademyWindow::about(Room room) {
  if (ui.upright() && ui.button(room.top(44), "‹ Înapoi la probe")) detail = false;
  ui.canvas.box(Rect(room), {.fill = UI::NEON.faded(0.045), .edge = UI::NEON.faded(0.28), .line = 1, .radius = 3});
  const Challenge* c = terminal.picked();
  if (!c) return;
  const bool low = ui.lying();
  Room in(Rect(room).in(low ? 14 : 18, low ? 8 : 14), low ? 4 : 8);
  if (!c->locked.empty()) return locked(in, *c);
  const Pen head{.face = STRONG, .size = 20, .color = WHITE, .shadow = 0, .rim = 3, .rim_color = UI::NEON.faded(0.25)};
  ui.canvas.text({in.x, in.top(24).y + 19}, ui.canvas.shortened(ui.t(c->name), head, in.w), head);
  ui.text({in.x, in.top(16).y + 12}, phrase("%s  ·  treapta %d  ·  %d puncte", upper(c->category), c->tier, c->points), 12, SOFT);
  if (!low) {
    const Rect by = in.top(16);
    const double end = ui.canvas.text({by.x, by.y + 12}, ui.t(phrase("rezolvată de %d", c->solves)), {.size = 12, .color = SOFT, .shadow = 0});
    if (c->solved) ui.text({end + 10, by.y + 12}, "✓ ai rezolvat-o", 12, GOOD);
  }
  if (terminal.is_spot(*c) && !low) {
    const std::string text = "★ " + ui.t("Proba săptămânii: rezolv-o cât sunt porțile deschise și porți o săptămână titlul „Oaspete al Academiei”.");
    const Pen pen{.size = 12, .color = WEEK, .shadow = 0, .width = in.w - 20};
    const Rect note = in.top(ui.upright() ? 58 : 42);
    ui.canvas.box(note, {.fill = WEEK.faded(0.08), .edge = WEEK.faded(0.4), .line = 1, .radius = 3});
    ui.canvas.lines({note.x + 10, note.y + 17}, text, pen, 16, 3);
  }
  if (c->game_verified) {
    in.skip(8);
    ui.paragraph(in, "Proba asta se rezolvă aici, în joc.", {.size = 15, .color = WHITE, .shadow = 0}, 21);
    return ui.paragraph(in, "Indiciile sunt în lumea Districtului: zidurile, ecranele, oamenii.", {.size = 14, .color = UI::NEON_TEXT, .shadow = 0}, 20);
  }
  send(in);
  target(in, *c);
}

void AcademyWindow::target(Room& in, const Challenge&) {
  using Target = Terminal::Target;
  const Target* t = terminal.target();
  const Target::Status status = t ? t->status : Target::OFF;
  const bool low = ui.lying();
  const double high = ui.fingers() ? 40 : 34;
  const Color light = status == Target::RUNNING ? GOOD : status == Target::STARTING ? WEEK : UI::NEON_MUTED;
  std::string state = ui.t(status == Target::RUNNING ? "rulează" : status == Target::STARTING ? "se pornește" : "oprită");
  if (status == Target::RUNNING && !t->host.empty()) state += "  ·  " + t->host;
  if (status == Target::STARTING) state += phrase("%s (%d)", dots(terminal.clock), terminal.clock - t->since);
  in.skip(low ? 0 : 4);
  const Rect line = in.top(18);
  ui.canvas.disc({line.x + 6, line.y + 8}, 5, light);
  if (status != Target::OFF) {
    const auto lit = ui.canvas.lit();
    ui.canvas.glow({line.x + 6, line.y + 8}, 16, light.faded(0.35 + 0.2 * std::sin(3 * ui.seconds)));
  }
  ui.canvas.text({line.x + 20, line.y + 13}, ui.t("Ținta:") + " " + state, {.face = MONO, .size = 13, .color = light.toward(WHITE, 0.15), .shadow = 0});
  const char* more = status == Target::RUNNING    ? "Unelte: browser, curl, proxy web, Python."
                     : status == Target::STARTING ? "Durează câteva secunde. Nu închide terminalul."
                                                  : "E comună tuturor jucătorilor. Se oprește singură când nu o mai folosește nimeni.";
  if (!low) ui.paragraph(in, more, {.size = 12, .color = SOFT, .shadow = 0}, 16);
  if (status == Target::RUNNING) {
    Room two(in.top(high));
    if (ui.button(two.left((two.w - two.gap) / 2), "Deschide")) terminal.start("open");
    if (ui.button(two, "Copiază adresa")) terminal.start("copy");
  } else if (status == Target::OFF) {
    const auto style = trim(terminal.flag).empty() ? &Theme::main : &Theme::button;  // who has a flag wants to send it
    if (ui.button(in.top(high), "Pornește ținta", {.style = style})) terminal.start();
  }
  if (!low) in.skip(2);
  tell(in, terminal.said, low ? 1 : 3);
}

/// At the panel's foot, so that the flag's line never moves.
void AcademyWindow::send(Room& in) {
  const bool empty = trim(terminal.flag).empty();
  Rect button, line;
  if (ui.lying()) {
    Room both(in.bottom(44));
    button = both.right(150), line = both;
  } else {
    button = in.bottom(ui.fingers() ? 44 : 40), line = in.bottom(ui.fingers() ? 44 : 38);
    const Rect head = in.bottom(14);
    ui.text({head.x, head.y + 12}, "Steagul găsit:", 13, UI::NEON_TEXT);
  }
  const Written w = ui.line(line, terminal.flag, {.hint = "V77UL{...}", .most = 160, .style = &Theme::code});
  if (ui.button(button, "Trimite steagul", {.style = empty ? &Theme::button : &Theme::main, .off = empty}) || w.entered) terminal.send_flag();
}

void AcademyWindow::tell(Room& in, const Terminal::Said& said, int lines) {
  if (said.text.empty()) return;
  const Pen pen{.size = 13, .color = tone_color(said.tone), .shadow = 0, .width = in.w};
  double y = in.y + 13;
  for (const std::string_view part : split(said.text, '\n')) y += ui.canvas.lines({in.x, y}, ui.t(part), pen, 17, lines);
}

void AcademyWindow::locked(Room& in, const Challenge& c) {
  const double clock = terminal.clock;
  const bool world = c.locked == "world";
  neon::snow(ui.canvas, in, clock);
  const char* head = world ? "ACCES DOAR ÎN DISTRICT" : "SEMNAL INSUFICIENT";
  neon::ghosts(ui.canvas, {in.x, in.top(30).y + 24}, ui.t(head), {.face = STRONG, .size = 21, .color = LOST, .shadow = 0}, clock, 3);
  const Pen pen{.size = 16, .color = UI::NEON_TEXT, .shadow = 0};
  neon::ghosts(ui.canvas, {in.x, in.top(24).y + 16}, neon::eaten(ui.canvas.shortened(ui.t(c.name), pen, in.w), 0.1, clock, 5), pen, clock, 5);
  ui.text({in.x, in.top(18).y + 12}, phrase("%s  ·  treapta %d", upper(c.category), c.tier), 12, SOFT);
  in.skip(6);
  const Rect meters = in.top(26);
  neon::signal(ui.canvas, {meters.x, meters.bottom()}, terminal.now.signal >= academy::AWAY_TIER ? 2 : 1, UI::NEON);
  ui.text({meters.x + 32, meters.bottom()}, "aici", 12, SOFT);
  neon::signal(ui.canvas, {meters.x + 100, meters.bottom()}, world || c.tier > academy::AWAY_TIER ? 4 : 2, LOST);
  ui.text({meters.x + 132, meters.bottom()}, "cere", 12, SOFT);
  in.skip(8);
  std::string why;
  if (world) {
    why = "Proba asta nu trece prin semnal: se rezolvă în lumea Districtului 77, printre zidurile și ecranele lui. Te așteaptă acolo, de la nivelul 40.";
  } else if (c.tier <= academy::AWAY_TIER) {
    why = phrase("Semnalul Districtului 77 ajunge slab până în %s: doar treapta 1. "
                 "Cybercity prinde și treapta 2; toate se deschid la terminalele din District.", place_name(terminal.now.place));
  } else {
    why = phrase("Treapta %d nu trece de zidurile Districtului 77. Se deschide doar la terminalele lui, de la nivelul 40.", c.tier);
  }
  ui.paragraph(in, why, {.size = 14, .color = UI::NEON_TEXT, .shadow = 0}, 20);
}

// ---- rank and account

void AcademyWindow::foot(const Rect& r) {
  ui.canvas.fill({r.x, r.y + 2, r.w, 1}, UI::NEON.faded(0.25));
  Room room(Rect(r.x, r.y + 10, r.w, r.h - 10));
  if (ui.upright()) {
    rank(room.top(46));
    Room two(room.top(44));
    const bool account = ui.button(two.left((two.w - two.gap) / 2), "Cont Vostrel");
    if (account) linking = true;
    graph_button(two);
    return;
  }
  Room left(room.left(room.w * 0.45));
  graph_button(Room(left).right(150).in(0, 12));
  left.w -= 162;
  rank(left);
  account(room);
}

void AcademyWindow::graph_button(const Rect& r) {
  if (!ui.button(r, "◆ Graful Academiei")) return;
  screen.windows->shut("academy");
  screen.windows->open("graph");
}

void AcademyWindow::rank(const Rect& r) {
  const s_ctf_catalog::Profile& p = terminal.now.profile;
  const academy::Rank rank = academy::rank_of(p.points, p.solved);
  if (rank.index < 0) {
    ui.text({r.x, r.y + 15}, "Rangul Academiei", 14, WHITE);
    ui.canvas.lines({r.x, r.y + 33}, ui.t("Rezolvă o probă ca să-l primești."), {.size = 12, .color = SOFT, .shadow = 0, .width = r.w}, 15, 2);
    return;
  }
  const double end = ui.canvas.text({r.x, r.y + 15}, ui.t("Rangul Academiei:") + " ", {.size = 12, .color = SOFT, .shadow = 0});
  ui.text({end + 2, r.y + 15}, rank.name, 15, WHITE);
  const double share = rank.next < 0 ? 1 : double(p.points - rank.from) / double(rank.next - rank.from);
  neon::steps(ui.canvas, {r.x, r.y + 23, r.w, 7}, int(std::floor(share * 20)), 20, UI::NEON);
  ui.text({r.x, r.y + 46}, rank.next < 0 ? phrase("%d puncte", p.points) : phrase("%d puncte  ·  următorul rang la %d", p.points, rank.next), 12, SOFT);
}

void AcademyWindow::account(Room room) {
  const s_ctf_catalog::Profile& p = terminal.now.profile;
  const bool phone = ui.upright(), wide = !phone;
  const double high = ui.fingers() ? 44 : 30;
  const Pen soft{.size = 12, .color = SOFT, .shadow = 0, .width = room.w};
  if (p.claimed) {
    ui.canvas.text({room.x, room.y + 15}, ui.t("Cont Vostrel:") + " " + p.display_name, {.size = 13, .color = WHITE, .shadow = 0});
    Room at = room;
    at.skip(phone ? 26 : 0);
    if (ui.sure(wide ? Room(Rect(room.x, room.y, room.w, high)).right(110) : at.top(high), "Dezleagă", "Sigur?")) terminal.unlink();
    if (terminal.account_said.text.empty()) {
      const double line = (phone ? at.y + 8 : room.y + 18) + 15;
      ui.canvas.lines({room.x, line}, ui.t("Rezolvările tale apar și în clasamentul Vostrel."), soft, 15, 2);
      return;
    }
    at.y = phone ? at.y + 8 : room.y + 22;
    return tell(at, terminal.account_said, 2);
  }
  ui.text({room.x, room.y + 15}, "Opțional: leagă un cont Vostrel", 13, UI::NEON_TEXT);
  const std::string where = terminal.site.empty() ? "" : phrase("Codul: %s → Setări → Integrări", terminal.site);
  if (terminal.account_said.text.empty()) ui.canvas.lines({room.x, room.y + 31}, ui.t(where), soft, 15, 1);
  Room at = room;
  at.skip(phone ? 42 : 38);
  Room line(at.top(high));
  const Rect button = line.right(130);
  const Written w = ui.line(line, terminal.code, {.hint = "UL-XXXX-XXXX", .most = 20, .style = &Theme::code});
  if (ui.button(button, "Leagă contul", {.off = trim(terminal.code).empty()}) || w.entered) terminal.link();
  if (!phone) at.y = room.y + 18;
  tell(at, terminal.account_said, 1);
}

// ---- for trials

/// By hand, and Enter.
Task<> AcademyWindow::write(std::string text, std::string Terminal::*of) {
  std::string& line = terminal.*of;
  line.clear();
  co_await after(0.2);
  if (const auto place = ui.find_line(line)) TrialHands::click(screen.window, place->middle());
  co_await after(0.1);
  screen.window.put_text(text);
  co_await after(0.1);
  TrialHands::tap(screen.window, KEY_ENTER);
}

/// "open@8,pick:web-1@9,flag:web-1:V77UL{x}@11"
Task<> AcademyWindow::trial(std::string steps) {
  while (!screen.player) co_await next_step();
  const std::string all = steps;
  for (const std::string_view one : split(all, ',')) {
    const size_t at = one.rfind('@');
    const std::string step(one.substr(0, at));
    const double when = at == one.npos ? 0 : to_real(one.substr(at + 1));
    while (screen.main.clock < when) co_await next_step();
    say("CTFTEST t=%.1f %s", screen.main.clock, step);
    const size_t colon = std::min(step.find(':'), step.size());
    const std::string what = step.substr(0, colon), arg = colon < step.size() ? step.substr(colon + 1) : "";
    const size_t second = std::min(arg.find(':'), arg.size());
    const std::string key = arg.substr(0, second), text = second < arg.size() ? arg.substr(second + 1) : "";
    if (what == "open") {
      const int near = district::near_terminal(screen.player->position(), REACH);
      near >= 0 ? open_at(near) : open_away(Terminal::POCKET);
    } else if (what == "branch") terminal.turn_to(int(to_whole(arg)));
    else if (what == "pick") terminal.pick(key), detail = true;
    else if (what == "flag") {
      terminal.pick(key), detail = true;
      co_await write(text, &Terminal::flag);
    } else if (what == "link") {
      linking = ui.upright();
      co_await write(arg, &Terminal::code);
    } else if (what == "unlink") terminal.unlink();
    else if (what == "start") {
      terminal.pick(key), detail = true;
      co_await after(0.2);
      screen.test->hands.press("Pornește ținta");
    }
    else if (what == "openurl") terminal.pick(key), terminal.start("open");
    else if (what == "raw") screen.main.calls.send(SERVER, c_ctf{"solve", key + "|" + text});
    else if (what == "dump") {
      say("ACADEMY field='%s' focus=%s typing=%s", terminal.flag, ui.focused(terminal.flag) ? "true" : "false", ui.writing() ? "true" : "false");
      say("ACADEMY state=%d error='%s' challenges=%d picked='%s' said='%s' account='%s' points=%d",
          int(terminal.state), terminal.error, terminal.now.challenges.size(), terminal.slug,
          terminal.said.text, terminal.account_said.text, terminal.now.profile.points);
    }
  }
}
