#include "game/door/screen/login.h"
#include "engine/base/switches.h"
#include "game/door/accounts/accounts.h"
#include "game/door/messages.h"
#include "game/people/player/classes.h"

namespace {
const Switch SWITCH{"--newacc --newpath --readterms", "at the door: a new account, its second step, the terms"};
}  // namespace

using Front = FrontStyle;
static constexpr double FIELD = 42;
static bool lies_flat(vec2 screen) { return screen.y < 500 && screen.x > 640; }  // a phone on its side
/// By species.
static constexpr std::array<const char*, RACES.size()> BRINGS = {
    "La fel de puternic ziua și noaptea.",
    "Noaptea merge cu 15% mai iute și lovește cu 10% mai tare.",
    "La fel de puternic ziua și noaptea, cu înfățișare de orc.",
};

Login::Login(UI& ui, Store& files, const Arguments& arguments)
    : saved(files), ui(ui), files(files), style(ui), backdrop(ui), reader(ui), rows(saved.list()) {
  const SettingsFile kept(files, "login.cfg");
  user = kept.get("login", "user").text();
  known = !user.empty() || !rows.empty();
  remembers = kept.get("login", "remember").flag(true);
  if (arguments.has("--newacc")) mode = ACCOUNT;
  if (arguments.has("--newpath")) mode = PATH;
  if (arguments.has("--readterms")) reader.open("terms");
  if (mode != PATH && !ui.keyboard_covers) ui.focus_line(user.empty() ? user : password);  // a phone first shows all of it
}

void Login::go(Mode to) {
  mode = to;
  message.clear();
  if (mode == ACCOUNT) ui.focus_line(user.empty() ? user : email);
  if (mode == PATH) ui.no_focus();
}

void Login::next_step() {
  const std::string name(trim(user));
  const auto stop = [&](const char* why, std::string& line) {
    say(why);
    ui.focus_line(line);
  };
  if (!Accounts::name_ok(name)) return stop("Numele: 3-16 caractere, doar litere, cifre și _.", user);
  if (!Accounts::email_ok(trim(email))) return stop("Introdu o adresă de email validă.", email);
  if (length(password) < 6) return stop("Parola: între 6 și 64 de caractere.", password);
  if (password != again) return stop("Parolele nu se potrivesc.", again);
  go(PATH);
}

void Login::send(bool create) {
  if (waiting) return;
  const std::string name(trim(user)), address(trim(email));
  if (!create && password.empty() && !saved.token_of(name).empty()) return enter_saved(name);
  if (name.empty() || password.empty()) return say("Scrie contul și parola.");
  if (create && !consent) return say("Bifează că ai cel puțin 16 ani și că accepți termenii.");
  const auto back = [&](const char* why, std::string& line) {
    go(ACCOUNT);
    say(why);
    ui.focus_line(line);
  };
  if (create && !Accounts::email_ok(address)) return back("Introdu o adresă de email validă.", email);
  if (create && password != again) return back("Parolele nu se potrivesc.", again);
  busy(true);
  say("Un moment...");
  SettingsFile kept(files, "login.cfg");
  kept.set("login", "user", remembers || create ? name : "");
  kept.set("login", "remember", remembers);
  kept.save();
  if (asked) asked({name, password, create, RACES[race].key, CLASSES[klass].key, create ? address : ""});
}

void Login::fill_in(const std::string& name, const std::string& word) {
  go(LOGIN);
  user = name;
  password = word;
}

void Login::enter_saved(const std::string& name) {
  if (waiting) return;
  const std::string token = saved.token_of(name);
  if (token.empty()) return void(rows = saved.list());
  user = name;
  busy(true);
  say(phrase("Intri ca %s...", name));
  if (asked) asked({name, Accounts::TOKEN_MARK + token, false, RACES[race].key, CLASSES[klass].key, ""});
}

void Login::saved_failed(const std::string& name, const std::string& why) {
  if (why == TICKET_REFUSED) saved.remove(name);
  rows = saved.list();
  go(LOGIN);
  user = name;
  password.clear();
  if (!ui.keyboard_covers) ui.focus_line(password);
  busy(false);
  say(why);
}

// ---- what is seen

void Login::draw() {
  const auto worn = ui.wearing(ENTRY);
  ui.veil(CLEAR);  // the world behind it hears nothing
  const vec2 s = ui.size();
  const bool flat = lies_flat(s), wide = flat || s.x >= 880;
  const double side = wide ? std::min(380.0, s.y * 0.52) : s.y < 500 ? 112 : 150;
  const vec2 sign = wide ? vec2(0.27 * s.x, 0.40 * s.y) : vec2(side / 2 + 2, side / 2);
  backdrop.seal_at = sign / s, backdrop.seal_size = (wide ? 1.12 : 0.96) * side;  // in a corner its rings stay whole, too
  backdrop.draw();
  style.logo({sign.x - side / 2, sign.y - side / 2, side, side});
  if (wide) {
    const double all = 0.54 * s.x, y = sign.y + side * 0.33;
    style.name({0, y + 80}, 58, CENTRE, all);
    if (flat && !message.empty()) {  // the form is higher than such a screen, and its end isn't seen
      Room beside({24, y + 98, all - 48, 40}, 0);
      ui.paragraph(beside, message, {.size = 14, .color = waiting ? Front::TEXT : Front::RED, .align = CENTRE}, 20);
    } else style.capitals({0, y + 116}, "POVEȘTI VECHI. PUTERI NOI.", Front::CYAN, 13, CENTRE, all);
    if (!flat) style.text({0, y + 142}, "Din inima Văii până în lumina Cybercity.", 15, Front::MUTED, CENTRE, all);
  } else if (s.x >= 360) style.name({side + 6, side / 2 + 10}, 30);

  // The form stands in the middle of its part of the screen, and scrolls when it is higher.
  const double margin = wide && !flat ? 34 : 24, top = flat ? 8 : wide ? 40 : side - 4, foot = flat ? 8 : 44;
  const Rect part(wide ? 0.54 * s.x : 0, top, wide ? 0.46 * s.x : s.x, s.y - top - foot);
  const double width = flat ? part.w - 24.0 : wide ? std::max(400.0, std::min(430.0, part.w - 40.0)) : s.x - 40;
  const double height = ui.height_of(width - 2 * margin, [&](Room& room) { form(room); }) + 2 * margin;
  const char* name = mode == LOGIN ? "login" : mode == ACCOUNT ? "account" : "path";
  const bool may_scroll = mode == PATH || (mode == ACCOUNT && !ui.keyboard_covers);  // a line that one types in matters more
  if (scrolls > 0 && --scrolls == 0 && may_scroll) ui.scroll_to(name, 1e4);
  ui.scroll(part, name, [&](Room& room) {
    room.gap = 0;
    const double above = wide ? std::max(4.0, std::round((part.h - height) / 2)) : 0, left = std::round(part.x + (part.w - width) / 2);
    const Rect panel(left, room.y + above, width, height);
    style.glass(panel);
    Room inside(panel.in(margin), 0);
    form(inside);
    room.skip(above + height + (wide ? 4 : 24));
  });

  const double small = s.x < 700 ? 11 : 13, edge = s.x < 700 ? 16 : 24;
  const Rect tongue(flat ? 8 : s.x - 150, 12, 132, 36);
  const char* tongues = ui.L.on ? "EN  ·  Română" : "RO  ·  English";
  if (ui.button(tongue, tongues, {.style = &Theme::link, .raw = true, .align = flat ? LEFT : RIGHT})) ui.L.choose(ui.L.on ? "ro" : "en", true);
  const std::string keys = ui.fingers() ? "" : ui.t("Enter: continuă · Tab: câmpul următor");
  Pen line{.size = small, .color = Front::MUTED.faded(0.8), .shadow = 0};
  ui.canvas.text({edge, s.y - 20}, keys, line);
  const double free = (flat ? part.x : s.x) - 2 * edge - (keys.empty() ? 0 : 12 + ui.canvas.width(keys, line));
  line.align = RIGHT, line.width = (flat ? part.x : s.x) - edge;
  if (free > 40) ui.canvas.text({0, s.y - 20}, ui.canvas.shortened(ui.t(network), line, free), line);
  reader.draw();
}

void Login::heading(Room& r, double size) {
  static constexpr const char* KICKER[] = {"CONTUL TĂU", "CONT NOU  ·  PASUL 1 DIN 2", "CONT NOU  ·  PASUL 2 DIN 2"};
  static constexpr const char* TITLES[] = {"Bine ai revenit", "Începe aventura", "Alege-ți calea"};
  const char* title = mode == LOGIN && !known ? "Bine ai venit" : TITLES[mode];
  style.capitals({r.x, r.y + 10}, KICKER[mode], Front::CYAN, 12);
  style.title({r.x, r.y + 46}, title, ui.fitting(ui.t(title), r.w, size, 18));
  if (mode == PATH) return r.skip(68);
  const char* about = known ? "Povestea ta continuă aici." : "Intră în cont sau creează unul nou.";
  if (mode == ACCOUNT) about = "Numele, emailul și parola contului tău.";
  const double whole = ui.canvas.width(ui.t(about), {.size = 15}), fits = std::min(1.0, (r.w - 4) / whole);
  style.text({r.x, r.y + 70}, about, 15 * fits, Front::MUTED);
  style.rule({r.x, r.y + 86}, r.w);
  r.skip(106);
}

Written Login::field(Room& r, std::string_view label, std::string& text, const LineOptions& options) {
  style.capitals({r.x, r.y + 10}, label);
  r.skip(18);
  const Written written = ui.line(r.top(FIELD), text, options);
  if (written.changed && !waiting) message.clear();  // it may be mended now
  r.skip(14);
  return written;
}

void Login::saved_rows(Room& r) {
  if (rows.empty()) return;
  style.capitals({r.x, r.y + 10}, "CONTURI SALVATE");
  r.skip(18);
  for (const SavedAccounts::Saved& account : rows) {
    const auto scope = ui.in(account.name);
    const Rect row = r.top(FIELD);
    r.skip(8);
    if (ui.button({row.x, row.y, row.w - 48, row.h}, "▶   " + account.name, {.raw = true, .tip = "Intră fără parolă", .align = LEFT})) {
      enter_saved(account.name);
      return;
    }
    if (!ui.button({row.right() - 40, row.y, 40, row.h}, "×", {.raw = true, .tip = "Uită contul pe acest dispozitiv"})) continue;
    if (forget) forget(account.name, account.token);
    saved.remove(account.name);
    rows = saved.list();
    return;
  }
  r.skip(12);
}

void Login::fields(Room& r) {
  const bool create = mode == ACCOUNT;
  if (!create) saved_rows(r);
  const char* head = !create && !rows.empty() ? "SAU ALT CONT" : "CONT";
  const bool named = field(r, head, user, {.hint = "3-16: litere, cifre, _", .most = 16, .kind = "username"}).entered;
  if (named) ui.focus_line(create ? email : password);
  if (create && field(r, "EMAIL", email, {.hint = "ileana@exemplu.ro", .most = 254, .kind = "email"}).entered) ui.focus_line(password);

  const double y = r.y + 18;
  const Pen link = ENTRY.link.pen;
  const std::string_view toggle = shows ? "Ascunde" : "Arată";
  const double wide = std::ceil(ui.canvas.width(ui.t(toggle), link)) + 16;
  const char* kind = create ? "new-password" : "current-password";
  bool entered = field(r, "PAROLĂ", password, {.hint = "cel puțin 6 caractere", .most = 64, .hidden = !shows, .kind = kind, .right = wide}).entered;
  if (create && entered && again.empty()) {
    ui.focus_line(again);
    entered = false;
  }
  if (create) entered |= field(r, "PAROLA DIN NOU", again, {.most = 64, .hidden = !shows, .kind = "new-password again"}).entered;
  // After the lines, so that Tab leads from the password to its repetition.
  if (ui.button({r.x + r.w - wide - 6, y + 5, wide, FIELD - 10}, toggle, {.style = &Theme::link, .tip = "Arată sau ascunde parola"})) shows = !shows;
  if (!create) {
    r.skip(2);
    ui.check(r.top(20), r.w > 330 ? "Ține-mă minte (intru singur data viitoare)" : "Ține-mă minte", remembers);
    r.skip(22);
  } else r.skip(8);
  const bool pressed = ui.button(r.top(48), create ? "Continuă  →" : waiting ? "Un moment..." : "Intră în joc", {.style = &Theme::main, .off = waiting});
  if ((pressed || entered) && create && !waiting) next_step();
  else if ((pressed || entered) && !create) send(false);
}

void Login::path(Room& r) {
  style.capitals({r.x, r.y + 10}, "SPECIA");
  r.skip(18);
  Room species(r.top(FIELD));
  r.skip(6);
  double words[RACES.size()], all = 0;  // each as wide as its name needs, and an equal part of the rest
  for (size_t i = 0; i < RACES.size(); ++i) all += words[i] = ui.canvas.width(ui.t(RACES[i].name), ENTRY.button.pen);
  const double spare = (species.w - 8.0 * (RACES.size() - 1) - all) / double(RACES.size());
  for (size_t i = 0; i < RACES.size(); ++i)
    if (ui.button(species.left(words[i] + spare), RACES[i].name, {.down = i == race})) race = i;
  ui.paragraph(r, BRINGS[race], {.size = 13, .color = Front::MUTED, .shadow = 0}, 18);
  r.skip(8);

  style.capitals({r.x, r.y + 10}, "CLASA");
  r.skip(18);
  const bool low = ui.size().y < 760;
  const double high = clamp(std::round(r.w * 0.2), low ? 70 : 104, low ? 100 : 144);  // wide cards are high enough for a face
  const Rect cards = r.top(2 * high + 8);
  r.skip(12);
  for (size_t i = 0; i < CLASSES.size(); ++i) {
    const ClassRow& c = CLASSES[i];
    const bool locked = std::string_view(c.key) == "hacker";
    const Rect card = cell(cards, 3, high, int(i));
    if (ui.button(card, {}, {.off = locked, .down = i == klass, .tip = locked ? HACKER_LOCKED : "", .name = c.key})) klass = i;
    const std::string picture = phrase("ui/frontend/classes/%s_%s.jpg", c.key, RACES[race].key);
    const double light = locked ? 0.35 : i == klass ? 1 : 0.62;
    const double line = i == klass ? 2 : 1;
    if (ui.files.exists(picture)) {
      const Picture p = ui.canvas.load(ui.files, picture);
      const Rect in(card.x + line, card.y + line, card.w - 2 * line, card.h - 2 * line - 14);  // the name doesn't cover his chin
      const double part = std::min<double>(p.part.h, p.part.w * in.h / in.w), top = clamp((0.58 * p.part.h - part) / 3, 0, 0.1 * p.part.h);
      ui.canvas.picture(p.cut({0, top, p.part.w, part}), in, {.color = Color(light, light, light), .radius = 11});
    }
    const Rect foot(card.x + line, card.bottom() - 26, card.w - 2 * line, 26 - line);
    ui.canvas.box(foot, {.fill = Front::INK.faded(0.55), .lower = Front::INK.faded(0.9), .radius = 11});
    const Color ink = i == klass ? Front::GOLD_HI : Front::TEXT.faded(locked ? 0.5 : 0.85);
    ui.canvas.text({card.x, card.bottom() - 9}, ui.t(c.name), {.face = STRONG, .size = 13, .color = ink, .align = CENTRE, .width = card.w});
    if (locked) style.text({card.x, card.y + 22}, "🔒  CYBERCITY", 10, Front::CYAN.faded(0.8), CENTRE, card.w, true);
  }
  r.gap = 12;
  ui.paragraph(r, ui.t(CLASSES[klass].name) + "  -  " + ui.t(CLASSES[klass].about), {.size = 14, .color = Front::TEXT, .shadow = 0}, 20);
  r.skip(2);
  Room line(r, 10);
  if (ui.check({line.x, line.y, 26, 22}, "", consent, {.name = "consent"})) message.clear();  // it may have asked for this
  line.x += 32, line.w -= 32, line.gap = 0;
  const std::string link = ui.rich(line,
                                   "Am cel puțin 16 ani și accept [url=terms][color=#f8dda5]Termenii de utilizare[/color][/url] "
                                   "și [url=privacy][color=#f8dda5]Politica de confidențialitate[/color][/url].",
                                   {.size = 14, .color = Front::MUTED, .shadow = 0}, 22);
  if (!link.empty()) reader.open(link);
  r.gap = 0;
  r.skip(line.y - r.y + 12);
  const bool pressed = ui.button(r.top(48), "Creează contul", {.style = &Theme::main, .off = waiting || !consent});
  const bool entered = ui.key(KEY_ENTER, true), by_pad = ui.key(KEY_PAD_ENTER, true);
  if (pressed || entered || by_pad) send(true);
}

void Login::form(Room& r) {
  const Mode shown = mode;  // a press changes it from the next frame on
  heading(r, r.w > 330 ? 30 : 26);
  if (shown == PATH) path(r);
  else fields(r);
  Pen pen{.size = 14, .color = waiting ? Front::MUTED : Front::RED, .shadow = 0, .align = CENTRE};
  for (const std::string& text : {lies_flat(ui.size()) ? "" : message, trouble}) {
    if (text.empty()) continue;
    r.skip(14);
    ui.paragraph(r, text, pen, 20);
    pen.color = Front::RED;
  }
  r.skip(10);
  static constexpr const char* LINK[] = {"Nu ai cont?  Creează unul", "Am deja cont  ·  Intră", "←  Înapoi"};
  static constexpr Mode TO[] = {ACCOUNT, LOGIN, ACCOUNT};
  const bool newcomer = shown == LOGIN && !known;  // for him this is the way in
  if (ui.button(r.top(newcomer ? 42 : 36), LINK[shown], {.style = newcomer ? &Theme::button : &Theme::link, .off = waiting})) go(TO[shown]);
  if (shown != LOGIN) return;
  r.skip(newcomer || r.w <= 330 ? 4 : -4);
  const Rect help = r.top(32);
  const Rect forgot(help.x, help.y, help.w * 0.42, help.h), confirms(help.x + help.w * 0.42, help.y, help.w * 0.58, help.h);
  if (ui.button(forgot, "Ai uitat parola?", {.style = &Theme::link, .align = LEFT}) && account_help) account_help("/cont/recuperare");
  if (ui.button(confirms, "Confirmarea emailului", {.style = &Theme::link, .align = RIGHT}) && account_help) account_help("/cont/confirmare");
}
