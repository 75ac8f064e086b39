#include "game/academy/cards/screen/decryptor.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/sound/made.h"
#include "game/academy/cards/cards.h"
#include "game/academy/cards/screen/cards_view.h"
#include "game/hub/screen/screen.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--dectest --decpick=2 --decanswer=pixel42",
                    "Root's device opens (--decopen=8), takes that card, and gets this answer (--dechint: a hint before)"};
constexpr double TO_SLOT = 0.55, INTO_IT = 0.4, OUT_OF_IT = 0.35, TO_DESK = 0.5;  // seconds of a card's way
constexpr double TELLS_WAY = 3.2, PATIENCE = 8, BLINKS = 1.2, GONE = 2;
constexpr double REQUESTS = 3, A_SECOND = 0.38;                                   // that the server takes at once, and then
constexpr const char* WORD = "Răspunsul: un cuvânt urmat de un număr (de exemplu pixel42).";
constexpr const char* USER = "Răspunsul: numele contului.";
constexpr const char* ADDRESS = "Răspunsul: adresa IP.";

struct PuzzleKind { const char *key, *asks, *hint, *form = WORD; };
constexpr PuzzleKind KINDS[] = {
    {"b64", "Mesaj codat în Base64:",
     "Base64 folosește litere, cifre, + și /, și se termină des cu =. Un decodor Base64 îl citește."},
    {"rot13", "Fiecare literă a fost mutată cu 13 poziții (ROT13):",
     "Fiecare literă e înlocuită cu cea aflată la 13 poziții mai încolo în alfabet: a↔n, b↔o, c↔p. Aplică ROT13 încă o dată."},
    {"hex", "Octeți în hexazecimal:",
     "Fiecare pereche de cifre e un caracter ASCII: 70 = p, 69 = i, 78 = x."},
    {"rev", "Mesajul a fost scris de la coadă la cap:",
     "Citește-l de la dreapta la stânga."},
    {"b64x2", "Arată a Base64. Dar nu e codat o singură dată:",
     "Decodează din Base64, apoi decodează încă o dată rezultatul."},
    {"caesar", "Cifru Caesar. Cheia e un număr mai mic decât 10:",
     "Încearcă pe rând deplasările înapoi, de la 1 la 9: doar una dă un cuvânt cu sens, urmat de un număr."},
    {"bin", "Octeți în binar, câte 8 biți:",
     "Fiecare grup de 8 biți e un caracter ASCII: 01110000 = 112 = p."},
    {"log_user", "Jurnalul de autentificări din noaptea asta. Ce cont a fost spart?",
     "Caută contul cu mai multe FAIL la rând, de la aceeași adresă din afară, urmate de un OK.", USER},
    {"xor", "Fiecare octet a trecut prin XOR cu cheia dată:",
     "XOR e propria lui inversă: fă XOR între fiecare octet și cheie, iar rezultatele sunt coduri ASCII."},
    {"chain", "Trei straturi: Base64, ROT13 și text inversat. Ultimul pus e deasupra.",
     "Scoate-le în ordinea inversă: întâi Base64, apoi ROT13, apoi întoarce textul."},
    {"log_ip", "Jurnalul firewall-ului. De pe ce adresă IP a fost scanată rețeaua?",
     "O scanare lovește multe porturi diferite în câteva secunde, de la aceeași adresă.", ADDRESS},
};
const PuzzleKind& kind_of(std::string_view key) {
  static constexpr PuzzleKind UNKNOWN{"", "?", ""};
  for (const PuzzleKind& k : KINDS) if (key == k.key) return k;
  return UNKNOWN;
}
const char* compass(double degrees) {
  constexpr const char* WAYS[] = {"nord", "nord-est", "est", "sud-est", "sud", "sud-vest", "vest", "nord-vest"};
  return WAYS[int(modulo(std::floor(degrees / 45 + 0.5), 8))];
}
}  // namespace

Decryptor::Decryptor(Screen& s) : screen(s), ui(s.ui), display(s.ui) {
  s.main.calls.on<s_card>([this](Peer, const s_card& m) { hear(m); });
  s.windows->add({
      .name = "decryptor",
      .size = Windows::WHOLE,
      .draw = [this](Room& room) { draw(room); },
      .opened = [this] { open(); },
      .shut = [this] { enter(CLOSED); },
      .alone = true,
      .stays = [this] { return screen.player && !screen.player->dead; },
  });
  s.steps[Screen::AFTER_BODIES].add([this](double dt) { tasks.step(dt); });
  const Arguments& args = s.main.args;
  const double opens = args.has("--decopen") ? 8 : args.real("--decopen=", -1);
  if (opens >= 0) tasks.run(trial(opens));
  if (args.has("--dectest")) tried = 0;
}

void Decryptor::sounds() {
  if (whir) return;
  const auto fades = [](double t, double whole) { return std::exp(-5 * t / whole); };
  Random hiss(5);
  whir = made_sound(screen.sound, 0.5, [&](double t) {
    const double motor = std::sin(TAU * (180 + 260 * t) * t);
    return 0.22 * std::sin(PI * t / 0.5) * (hiss.real(-1, 1) * 0.5 + 0.5 * motor);
  });
  clunk = made_sound(screen.sound, 0.22, [&](double t) {
    return fades(t, 0.22) * (0.6 * std::sin(TAU * 95 * t) + 0.25 * hiss.real(-1, 1) * fades(t, 0.04));
  });
  wrong = made_sound(screen.sound, 0.42, [&](double t) {  // a buzzer, three times
    const double buzz = std::sin(TAU * 92 * t) > 0 ? 1 : -1, on = std::fmod(t, 0.14) < 0.1 ? 1 : 0.15;
    return 0.3 * fades(t, 0.7) * buzz * on;
  });
  right = made_sound(screen.sound, 0.9, [&](double t) {
    constexpr double NOTES[] = {523.25, 659.25, 783.99, 1046.5};
    const int n = std::min(3, int(t / 0.09));
    return 0.22 * fades(t - 0.09 * n, 0.9) * (std::sin(TAU * NOTES[n] * t) + 0.3 * std::sin(TAU * 2 * NOTES[n] * t));
  });
}

// ---- states

void Decryptor::open() {
  if (!device) device = std::make_unique<Device>(ui, screen.art);
  sounds();
  clock = near = power = shaken = 0;
  lay_out();
}
void Decryptor::enter(State next) {
  state = next;
  t = 0;
  if (next == CLOSED || next == EJECT) due.reset();
}
void Decryptor::lay_out() {
  const auto& own = screen.features.need<CardsView>().own;
  device->lay_out(own ? own->tiers : std::vector<i64>());
  slot = hovered = -1;
  hint.clear();
  answer.clear();
  display.idle(own ? own->tiers.size() : 0);
  enter(PICK);
}
void Decryptor::insert(int card) {
  slot = card;
  hint.clear();
  answer.clear();
  enter(INSERT);
  screen.sound.play(whir, {.db = -6});
}
void Decryptor::eject() {
  display.idle(screen.features.need<CardsView>().held());
  enter(EJECT);
  screen.sound.play(whir, {.db = -8, .pitch = 0.8});
}

/// What would come too soon waits: the server says nothing to it.
void Decryptor::ask(const char* what, std::string text) { due = c_card{what, slot, std::move(text)}; }

void Decryptor::step(double dt) {
  try_out();
  t += dt;
  clock += dt;
  asked += dt;
  power = std::min(1.0, power + 1.8 * dt);
  shaken = std::max(0.0, shaken - 1.6 * dt);
  near = clamp(near + (is_close() ? 1.4 : -1.4) * dt, 0, 1);
  allowed = std::min(REQUESTS, allowed + A_SECOND * dt);
  if (due && allowed >= 1) {
    screen.main.calls.send(SERVER, *std::exchange(due, std::nullopt));
    allowed -= 1;
    asked = 0;
  }
  if (state == INSERT && t > TO_SLOT + INTO_IT) {
    screen.sound.play(clunk);
    display.read();
    enter(WAIT);
    ask("open");
  } else if (state == WAIT && !due && asked > PATIENCE) eject();
  else if (state == FAR && t > TELLS_WAY) eject();
  else if (state == EJECT && t > OUT_OF_IT + TO_DESK) {
    slot = -1;
    enter(PICK);
  }
  move_cards();
}

void Decryptor::move_cards() {
  for (int i = 0; i < int(device->count()); ++i) {
    if (i != slot) {
      device->rest(size_t(i), i == hovered, clock);
      continue;
    }
    double way = 2;
    if (state == INSERT) way = t < TO_SLOT ? t / TO_SLOT : 1 + (t - TO_SLOT) / INTO_IT;
    if (state == EJECT) way = t < OUT_OF_IT ? 2 - t / OUT_OF_IT : 1 - (t - OUT_OF_IT) / TO_DESK;
    device->fly(size_t(i), clamp(way, 0, 2));
    const bool used = state == SOLVED && (t > GONE || (t > BLINKS && std::fmod(8 * t, 1) >= 0.5));
    used ? device->hide(size_t(i)) : device->show(size_t(i));
  }
}

// ---- what the server says

void Decryptor::hear(const s_card& m) {
  if (screen.main.args.has("--dectest")) say("AUTOTEST dectest: server said %s %s", m.what, m.what == "ok" ? m.text : m.kind);
  if (m.what == "pick") return screen.windows->open("decryptor");
  if (state == CLOSED) return;
  if (m.what == "nodev") {
    screen.windows->shut("decryptor");
    return screen.features.need<CardsView>().open_decryptor();
  }
  if (m.idx != slot || (state != WAIT && state != PUZZLE)) return;  // it is about another card, or came too late
  if (m.what == "far") show_way(m);
  else if (m.what == "puzzle") show_puzzle(m);
  else if (m.what == "hint") hint = kind_of(m.kind).hint;
  else if (m.what == "nohint") hint = "Indiciul costă o Cheie criptografică: n-ai niciuna.";
  else if (m.what == "wait") display.flash("AȘTEAPTĂ...", CrtDisplay::AMBER);
  else if (m.what == "bad") {
    display.flash("ACCES REFUZAT", CrtDisplay::RED);
    shaken = 1;
    screen.sound.play(wrong);
  } else if (m.what == "ok") {
    display.text({ui.t("ACCES PERMIS"), "", ui.t("Mesajul se deschide."), "", ui.t(m.text)}, CrtDisplay::GREEN);
    enter(SOLVED);
    screen.sound.play(right);
  }
}
void Decryptor::show_puzzle(const s_card& m) {
  const PuzzleKind& kind = kind_of(m.kind);
  const cards::Tier& tier = cards::TIERS[m.tier];
  std::vector<std::string> lines{replaced(ui.t("CARTELĂ %s · DECRIPTATĂ"), "%s", upper(ui.t(tier.name))), "", ui.t(kind.asks), ""};
  const size_t from = lines.size();
  for (const std::string_view line : split(m.text, '\n')) lines.emplace_back(line);
  const size_t until = lines.size();
  lines.insert(lines.end(), {"", ui.t(kind.form)});
  display.text(std::move(lines), tier.color, from, until);
  enter(PUZZLE);
  if (!ui.fingers()) ui.focus_line(answer);
}
void Decryptor::show_way(const s_card& m) {
  std::vector<std::string> lines{"SEMNAL INSUFICIENT", ""};
  if (m.inside) {
    const std::string way = phrase("> %d m spre %s", m.metres, compass(m.bearing));
    lines.insert(lines.end(), {"Cheia de decriptare e legată de", "sigiliul Vostrel.", "",
                               "Mergi în piața Porții Kernel", "și stai pe sigiliu.", "", way});
  } else {
    lines.insert(lines.end(), {"Ești în afara Districtului 77.", "", "Intră prin pixelul mort din Cybercity", "sau pe jos, peste Magistrală,",
                               "apoi mergi pe sigiliul Vostrel", "din piața Porții Kernel."});
  }
  for (std::string& line : lines) line = ui.t(line);
  display.text(std::move(lines), CrtDisplay::AMBER);
  enter(FAR);
}

// ---- what one sees and does

const char* Decryptor::subtitle() const {
  switch (state) {
    case PICK: return device->count() ? "Alege o cartelă: intră în dispozitiv." : "N-ai nicio cartelă. Programele Districtului le pierd uneori.";
    case INSERT: case WAIT: return "Se citește cartela...";
    case FAR: return "Cheia e legată de sigiliul Vostrel.";
    case PUZZLE: return "Scrie ce ai descifrat.";
    case SOLVED: return "Cartela e folosită. Mesajul rămâne până alegi altă cartelă sau închizi.";
    default: return "";
  }
}

void Decryptor::draw(const Rect& all) {
  const auto worn = ui.wearing(neon_theme(UI::NEON));
  step(ui.step_time);
  ui.canvas.fill(all, {0.008, 0.010, 0.016});
  const Color light = shaken > 0 ? CrtDisplay::RED : slot >= 0 ? cards::TIERS[device->tier(size_t(slot))].color : CrtDisplay::CYAN;
  const bool moves = state != PUZZLE || display.moves(clock) || t < 4;
  const Touch touch = device->draw(all, near, shaken, light, power, clock, [this](Canvas& canvas) { display.draw(canvas, clock); }, moves);
  hovered = state == PICK ? device->under(touch.at) : -1;
  if (state == PICK && touch.pressed && hovered >= 0) insert(hovered);
  if (state == PUZZLE) {
    const double before = touch.down ? -2.2 * touch.by.y : 0;
    display.scroll(before - 40 * touch.wheel);
  }
  words(all);
  controls(all);
}

void Decryptor::words(const Rect& all) {
  const bool phone = ui.upright();
  const double foot = ui.lying() ? 90 : 230;
  ui.canvas.fade({0, 0, all.w, 120}, black(0.85 * (1 - near)), black(0));
  ui.canvas.fade({0, all.h - foot, all.w, foot}, black(0), black(0.95 * near));
  {
    const auto gone = ui.canvas.faded(1 - near);  // the display needs no title
    const Pen title{.face = STRONG, .size = phone ? 20.0 : 24.0, .color = WHITE, .shadow = 0, .rim = 4, .rim_color = UI::NEON.faded(0.25),
                    .align = CENTRE, .width = all.w, .spacing = 0.6};
    ui.canvas.text({0, phone ? 74.0 : 44.0}, ui.t("Dispozitivul lui Root"), title);
    ui.canvas.lines({20, phone ? 98.0 : 68.0}, ui.t(subtitle()), {.size = 14, .color = UI::NEON_TEXT, .align = CENTRE, .width = all.w - 40}, 19, 2);
  }
  if (hovered < 0 || state != PICK) return;
  const cards::Tier& tier = cards::TIERS[device->tier(size_t(hovered))];
  const vec2 at = device->over(size_t(hovered));
  const Pen name{.face = STRONG, .size = 15, .color = tier.color, .rim = 2.5, .align = CENTRE, .width = 200};
  ui.canvas.text({at.x - 100, at.y - 24}, ui.t(phrase("Cartelă %s", tier.name)), name);
}

void Decryptor::send() {
  const std::string typed(trim(answer));
  if (state == PUZZLE && !typed.empty()) ask("answer", typed);
}
void Decryptor::answer_line(Room& in, double wide) {
  const Rect button = in.right(wide);
  const bool empty = trim(answer).empty();
  const Written w = ui.line(in, answer, {.hint = "răspunsul tău", .most = 64, .style = &Theme::code});
  if (ui.button(button, "Trimite", {.style = &Theme::main, .off = empty}) || w.entered) send();
}

void Decryptor::controls(const Rect& all) {
  const bool phone = ui.upright(), low = ui.lying(), touch = ui.fingers();
  const Rect close(all.w - (touch ? 52.0 : 136.0), 8, touch ? 44.0 : 120.0, 44);
  if (ui.button(close, touch ? "✕" : "Închide", {.name = "close"})) return screen.windows->shut("decryptor");
  if (state != PUZZLE && state != FAR && state != SOLVED) return;
  const double wide = std::min(600.0, all.w - 24.0), high = low ? 46 : phone && state == PUZZLE ? 154 : 100;
  Room in({(all.w - wide) / 2, all.h - high - 8, wide, high}, 8);
  if (!low) ui.canvas.lines({20, in.y - 10.0}, ui.t(subtitle()), {.size = 13, .color = UI::NEON_TEXT, .align = CENTRE, .width = all.w - 40}, 17, 1);
  if (state == FAR) {
    if (!ui.button(low ? Rect(in) : in.top(46), "Arată-mi drumul", {.style = &Theme::main})) return;
    screen.guide->lead({.name = "Sigiliul Vostrel", .at = cards::SEAL});
    return screen.windows->shut("decryptor");
  }
  if (state == SOLVED) {
    if (screen.features.need<CardsView>().held() && ui.button(low ? Rect(in) : in.top(46), "Altă cartelă", {.style = &Theme::main})) lay_out();
    return;
  }
  if (!hint.empty()) {
    const double beside = all.w / 2 - 0.35 * all.h - 30;  // left of the display, where there is room
    const bool side = beside > 200;
    const double across = side ? std::min(beside, 320.0) : low ? std::min(wide, all.w - 200.0) : wide;
    const Pen pen{.size = 14, .color = UI::NEON_TEXT, .shadow = 0, .width = across - 24};
    const double tall = ui.canvas.lines_height(ui.t(hint), pen, 19) + 18;
    const Rect box(side ? 14 : (all.w - wide) / 2, side ? all.h * 0.32 : low ? 8 : in.y - tall - 30, across, tall);
    ui.canvas.box(box, {.fill = {0.01, 0.03, 0.04, 0.94}, .edge = UI::NEON.faded(0.6), .line = 1, .radius = 4});
    ui.canvas.lines({box.x + 12, box.y + 21}, ui.t(hint), pen, 19);
  }
  Room first(low ? Rect(in) : in.top(46));
  answer_line(first, phone ? 110 : 160);
  const Rect buy = low     ? Rect(all.w - 162, 66, 154, 44)
                   : phone ? in.top(44)
                           : Room(in).left(300);
  const Rect out = low     ? Rect(all.w - 162, 118, 154, 44)
                   : phone ? in.top(44)
                           : Rect(in.x + 308, in.y, wide - 308, 44);
  if (ui.button({buy.x, buy.y, buy.w, 44}, low ? "Indiciu · 1 Cheie" : "Indiciu · 1 Cheie criptografică", {.name = "hint"})) ask("hint");
  if (ui.button(out, "Scoate cartela", {.style = &Theme::link})) eject();
}

// ---- for trials

Task<> Decryptor::trial(double opens) {
  while (!screen.player || screen.main.clock < opens) co_await next_step();
  screen.features.need<CardsView>().open_decryptor();
}
/// With --dectest, each step at its second after the device was opened.
void Decryptor::try_out() {
  constexpr double STEPS[] = {1.5, 3.5, 7.5};
  const Arguments& args = screen.main.args;
  if (tried >= int(std::size(STEPS)) || clock < STEPS[tried] || (tried > 0 && state != PUZZLE)) return;
  const int now = tried++;
  if (now == 0 && !device->count()) {
    say("AUTOTEST dectest: no cards");
    tried = int(std::size(STEPS));
  } else if (now == 0) {
    insert(int(std::clamp<i64>(args.whole("--decpick="), 0, i64(device->count()) - 1)));
    say("AUTOTEST dectest: card %d inserted (tier %d)", slot, device->tier(size_t(slot)));
  } else if (now == 1 && args.has("--dechint")) {
    ask("hint");
    say("AUTOTEST dectest: hint asked");
  } else if (now == 2 && !args.text("--decanswer=").empty()) {
    answer = args.text("--decanswer=");
    send();
    say("AUTOTEST dectest: answered %s", answer);
  }
}
