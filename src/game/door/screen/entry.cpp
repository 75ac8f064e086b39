#include "game/door/screen/entry.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/page/page.h"
#include "game/door/accounts/accounts.h"
#include "game/door/refusals.h"
#include "game/door/updates/successor.h"
#include "game/hub/regions/screen/crossing.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/hub/site.h"

namespace {
const Switch SWITCHES[] = {
    {"--login=name:password", "logs in by itself; with --register makes the account first (--race= --class= --slot=)"},
    {"--form=name:password", "fills in the door's form; --chooser stays where one chooses a character, --chooseclass=mag begins a new one there"},
    {"--noauto --remember", "he isn't logged in by himself; he will be"},
    {"--previewat=x,z", "where the character stands whom one chooses"},
};
}  // namespace

static constexpr double CLOSE = 3.9;  // metres from the eye to the hero whom one chooses
static constexpr double AGAIN = 2;    // seconds between two attempts of who seems to be in the game already
static constexpr i64 ATTEMPTS = 8;

/// `--form=name:password`, for trials: the form is filled in after three seconds.
static Task<> fill_in(Screen& s, std::string given) {
  const auto parts = split(given, ':');
  if (parts.size() != 2) co_return;
  while (s.main.clock < 3 || !s.test || !s.entry->login) co_await next_step();
  s.entry->login->fill_in(std::string(parts[0]), std::string(parts[1]));
  co_await after(0.2);
  if (!s.test->hands.press("Intră în joc")) TrialHands::tap(s.window, KEY_ENTER);  // in a low window it lies further down
}

/// An installed program that no update can replace: he is told where the new one is.
Task<> Entry::tell_of_old_program() {
  if constexpr (IN_BROWSER) co_return;
  else if (!successor::installed_is_old(screen.main.files)) co_return;
  co_await after(12);
  const std::string site = site_of(screen.main.args, screen.main.files, screen.connection.address);
  if (site.empty() || std::exchange(told_of_program, true)) co_return;
  if (ON_PHONE)
    screen.notices.show(phrase("Ai o versiune veche a aplicației. Descarcă APK-ul nou de pe %s/descarca și instalează-l peste ea (nu pierzi nimic).", site));
  else
    screen.notices.show(phrase("Ai o versiune veche a programului de pornire. Descarcă instalatorul nou de pe %s/descarca (păstrează jocul descărcat).", site));
}

Entry::Entry(Screen& s) : crossing(std::make_unique<Crossing>(s)), screen(s), saved(s.main.data), terms(s.ui) {
  if (const auto at = s.main.args.reals("--previewat="); at.size() == 2) preview_at = {float(at[0]), 0, float(at[1])};
  hear();
  s.ui.layers.add(UI::DOOR, [this] { draw(); });
  s.ui.layers.add(UI::DOOR, [this] { terms.draw(); });
  s.wants.add(Screen::PROGRAM, [this](const Event& e) {  // F10: another character
    if (e.kind != Event::KEY || e.key != KEY_F10 || !e.down || e.repeat || !screen.player) return false;
    screen.main.calls.send(SERVER, c_back{});
    return true;
  });
  log_in_by_itself();
  if (!by_itself) open_login();
  if (const std::string given = s.main.args.text("--form="); !given.empty()) tasks.run(fill_in(s, given));
}

Entry::~Entry() = default;

/// `--login=name:password`, for trials; with `--register` the account is made first, with an address that nobody else has.
void Entry::log_in_by_itself() {
  const Arguments& args = screen.main.args;
  const std::string given = args.text("--login=");
  const auto parts = split(given, ':');
  if (parts.size() != 2) return;
  by_itself = {std::string(parts[0]), std::string(parts[1]), args.has("--register"), args.text("--race=", "om"), args.text("--class=", "razboinic"), {}};
  if (by_itself->create) by_itself->email = lower(parts[0]) + "@selftest.example";
  ask_in(*by_itself);
}

void Entry::hear() {
  Calls& calls = screen.main.calls;
  screen.main.came.add([this](Peer) {
    told += waiting;
    if (login && waiting) login->say("Un moment...");  // what it said of a missing link is no longer true
  });
  calls.on<s_login>([this](Peer, const s_login& m) { answered(m); });
  calls.on<s_chars>([this](Peer, const s_chars& m) { characters(m.list, m.hacker); });
  calls.on<s_chars_note>([this](Peer, const s_chars_note& m) {
    say("SCREEN chooser: %s", clean(m.text));
    if (chooser) {
      chooser->say(m.text, m.text == CHARACTER_DELETED);
      chooser->busy(false);
    } else if (screen.connection.on_the_way()) {  // he can't come back as the one whom he played
      crossing->refused();
      screen.connection.close(m.text);
    }
  });
  calls.on<s_token>([this](Peer, const s_token& m) { saved.put(m.user, m.token); });
  calls.on<s_terms>([this](Peer, const s_terms& m) {
    const auto answer = [this, v = m.v](bool yes) { screen.main.calls.send(SERVER, c_terms{v, yes}); };
    if (screen.main.args.has("--autotest")) answer(true);
    else terms.ask(answer);
  });
}

// ---- the form

void Entry::open_login() {
  if (login) return;
  told_of_program = false;
  door_view();
  login = std::make_unique<Login>(screen.ui, screen.main.data, screen.main.args);
  login->asked = [this](const Login::Asked& a) { ask_in(a); };
  login->forget = [this](const std::string& user, const std::string& token) {
    if (screen.connection.linked()) screen.main.calls.send(SERVER, c_forget{user, token});
  };
  login->account_help = [this](const std::string& path) {
    screen.open_site(path);
    login->say("Pagina se deschide în browser. Dacă nu răspunde, scrie-i celui care ține serverul.");
  };
  if (const std::string name = saved.auto_name(); std::exchange(first, false) && !name.empty() && !screen.main.args.has("--noauto")) login->enter_saved(name);
}

void Entry::ask_in(const Login::Asked& a) {
  const std::string_view mark = Accounts::TOKEN_MARK;
  const bool ticket = std::string_view(a.password).starts_with(mark);
  slot = a.create ? 0 : -1, picks_again = false;
  typed_user = a.user, token_try = ticket ? a.user : "", typed_password = IN_BROWSER && !ticket ? a.password : "";
  remember_next = !ticket && (login ? login->remember() : screen.main.args.has("--remember"));
  waiting = true;
  made = a.create;
  const bool again = a.create && last.create && a.user == last.user && a.password == last.password;
  told = (again ? told : 0) + screen.connection.linked();
  is_his = false;
  last = a;
  const bool no_world = screen.connection.attempt == 0;  // a browser links once the world is here
  if (!screen.connection.linked() && login) login->say(no_world ? "Aștept lumea..." : "Încă nu sunt legat la server; intru de îndată ce răspunde.");
  screen.connection.ask_in({a.user, a.password, a.create, screen.connection.my_version(), a.email}, a.race, a.klass);
  tasks.run(patience(++attempt));
}
/// A program that fell leaves a link behind, and the server needs some seconds to notice.
Task<> Entry::once_more(i64 then) {
  co_await after(AGAIN);
  if (attempt == then && !screen.connection.on_the_way()) ask_in(Login::Asked(last));
}
bool Entry::may_return() const { return !saved.token_of(returns_as()).empty(); }
void Entry::ask_in_again() {
  const std::string name = returns_as(), ticket = Accounts::TOKEN_MARK + saved.token_of(name);
  const i64 played = slot;
  screen.connection.ticket = ticket;  // who has one in hand is on his way, and his world waits for him
  ask_in({name, ticket, false, "om", "razboinic", ""});
  slot = played, picks_again = true;
}
Task<> Entry::patience(i64 then) {
  for (double asked = 0; asked < 8;) {
    const double dt = co_await next_step();
    if (screen.connection.attempt > 0) asked += std::min(dt, 0.5);  // a browser makes the world ready first, and long turns are our own silence
  }
  if (attempt != then || !waiting || !login) co_return;
  waiting = false;
  screen.connection.ask_no_more();
  login->say("Serverul nu a răspuns. Mai încearcă o dată.");
  login->busy(false);
}

// ---- what the server answers

void Entry::remember() {
  if constexpr (IN_BROWSER) page::came_in(typed_user, std::exchange(typed_password, {}));
  if (std::exchange(remember_next, false)) screen.main.calls.send(SERVER, c_remember{});
}

void Entry::answered(const s_login& m) {
  say("SCREEN login: %s", m.ok ? std::string("in") : clean(m.why));
  if (!m.ok && screen.connection.on_the_way() && crossing->goes_on(m.why)) return;
  const bool put_out = screen.player && !screen.connection.on_the_way();
  if (!m.ok && (put_out || screen.connection.on_the_way())) {
    crossing->refused();
    lost();
    if (login && !token_try.empty()) login->saved_failed(std::exchange(token_try, {}), m.why);
    else if (login) login->say(m.why);
    if (put_out || screen.connection.port != screen.connection.main_port) screen.connection.close(m.why);  // only the main program takes logins
    return;
  }
  waiting = false;
  screen.connection.ask_no_more();
  if (m.why == NAME_TAKEN && last.create && told > 1) {
    Login::Asked own = last;
    own.create = false;
    ask_in(own);
    is_his = true;
    return;
  }
  if (m.ok) {
    if (by_itself) by_itself->create = false;  // when the link breaks, he comes back
    remember();
    if (login || chooser || !screen.player) play_view();  // who comes over from another program keeps his view
    login.reset();
    chooser.reset();
    screen.connection.status = "Aștept lumea...";
    tasks.run(tell_of_old_program());
  } else if (m.why == ALREADY_IN && ++refusals < ATTEMPTS) {
    token_try.clear();
    if (login) {
      login->say("Contul acesta este deja în joc. Mai încerc...");
      login->busy(false);
    }
    tasks.run(once_more(attempt));
    return;
  } else if (login && !token_try.empty()) login->saved_failed(std::exchange(token_try, {}), m.why);
  else if (login) {
    login->say(is_his ? NAME_TAKEN : m.why);
    login->busy(false);
  }
  refusals = 0, last = {}, is_his = false;
}

void Entry::characters(const List& list, bool hacker) {
  std::string places;
  for (const Value& place : list) {
    const std::string who = place.map().empty() ? "-" : phrase("%s %d", clean(place["class"].text()), place["level"].whole());
    places += (places.empty() ? "" : ", ") + who;
  }
  say("SCREEN characters: %s", places);
  waiting = false;
  refusals = 0, last = {}, is_his = false;
  screen.connection.ask_no_more();
  remember();
  if (!token_try.empty()) saved.touch(std::exchange(token_try, {}));
  if (std::exchange(picks_again, false) && choose_again(list)) return;
  crossing->arrived();
  if (screen.player) screen.forget_world();
  login.reset();
  const bool opens = !chooser;
  if (opens) {
    Calls& calls = screen.main.calls;
    chooser = std::make_unique<Chooser>(screen.ui, Folk(screen.main.args));
    chooser->pick = [this](i64 place) { pick(place); };
    chooser->make = [this](i64 place, const std::string& race, const std::string& klass) { make(place, race, klass); };
    chooser->remove = [&calls](i64 place, const std::string& password) { calls.send(SERVER, c_delchar{place, password}); };
    chooser->leave = [this] { leaves = true; };  // it goes once it has been drawn
    chooser->preview = [this](const BodyLook& l) { preview(l); };
  }
  chooser->show_list(typed_user, list, hacker);
  if (const std::string klass = screen.main.args.text("--chooseclass="); !klass.empty()) chooser->plan(klass);
  if (opens) screen.rig.settle();
  choose_by_itself(list);
}

/// For trials: a login from the command line also chooses its character.
void Entry::choose_by_itself(const List& list) {
  const Arguments& a = screen.main.args;
  if (!by_itself || a.has("--chooser")) return;
  const i64 place = std::clamp<i64>(a.whole("--slot="), 0, 3);
  if (size_t(place) < list.size() && !list[size_t(place)].map().empty()) pick(place, place == slot);
  else make(place, a.text("--race=", "om"), a.text("--class=", "razboinic"));
}

void Entry::pick(i64 place, bool again) {
  made = false;
  screen.main.calls.send(SERVER, c_pick{slot = place, again});
}
void Entry::make(i64 place, const std::string& race, const std::string& klass) {
  made = true;
  screen.main.calls.send(SERVER, c_newchar{slot = place, race, klass});
}

/// After a broken link: the one whom he played, or the only one. False when he must choose himself.
bool Entry::choose_again(const List& list) {
  const auto lives = [&](i64 place) { return place >= 0 && size_t(place) < list.size() && !list[size_t(place)].map().empty(); };
  if (slot < 0 && std::count_if(list.begin(), list.end(), [](const Value& v) { return !v.map().empty(); }) == 1)
    while (!lives(slot)) ++slot;
  if (!screen.player || !lives(slot)) return false;
  pick(slot, true);
  return true;
}

void Entry::to_door() {
  saved.set_auto("");
  chooser.reset();
  play_view();
  screen.connection.close("Alege contul.");
}

void Entry::lost() {
  chooser.reset();
  terms.close();
  play_view();
  if (!by_itself) return open_login();
  const i64 played = slot;
  ask_in(*by_itself);
  slot = played;  // who comes back as the same one is told nothing twice
}

// ---- the chosen one, in the world

void Entry::preview(const BodyLook& wanted) {
  CameraRig& rig = screen.rig;
  const vec3 feet = screen.main.world.ground.on_ground(preview_at, 0);
  look = wanted;  // the figure keeps the old one until the new one is loaded
  rig.yaw = 0, rig.pitch = -0.07, rig.dist = CLOSE;
  rig.at = feet + vec3(0, 1, 0);
}
/// The figure goes, and the camera is the player's again.
void Entry::play_view() {
  figure.reset();
  key_light = {}, rim_light = {};
  const Arguments& a = screen.main.args;
  const auto given = [&](const char* name, double otherwise) { return a.text(name).empty() ? otherwise : a.real(name); };
  screen.view.camera.shift = screen.view.camera.rise = 0;
  screen.rig.dist = given("--dist=", 9);
  screen.rig.pitch = given("--pitch=", -0.42);
}
void Entry::door_view() {
  screen.rig.dist = 34, screen.rig.pitch = -0.3;
  screen.rig.at = {0, 1.4f, 2};
}

void Entry::step(double dt) {
  tasks.step(dt);
  crossing->step(dt);
  if (std::exchange(leaves, false)) to_door();
  if (login) {
    login->network = screen.connection.status;
    login->trouble = screen.connection.trouble;
    screen.rig.yaw += 0.02 * dt;  // slowly round the village
  }
  if (!chooser) return;
  const Rect panel = chooser->panel();  // he stands in the middle of what it leaves free, beside it or above
  const vec2 size = screen.ui.size();
  const bool above = panel.x <= 150 && panel.y > 180;
  screen.view.camera.shift = panel.x > 150 ? 2 * chooser->hero() / size.x - 1 : 0;
  screen.view.camera.rise = above ? 1 - (panel.y + 84) / size.y : 0;
  screen.rig.dist = above ? 7.8 : CLOSE;
  if (!figure) {
    const draw::ModelPtr body = screen.art.soon("assets/warrior.glb");
    if (!body) return;
    figure = std::make_unique<PlayerFigure>(screen.scene, body);
    key_light = screen.scene.lamp({}, Color(0.72, 0.86, 1.0) * 2.4, 5);
    rim_light = screen.scene.lamp({}, Color(0.65, 0.42, 1.0) * 2.0, 4);
  }
  const double facing = 0.45 * std::sin(0.45 * screen.main.clock);
  const vec3 feet = screen.main.world.ground.on_ground(preview_at, 0);
  const auto beside = [&](vec3 p) { return feet + vec3(glm::rotate(mat4(1), float(facing), vec3(0, 1, 0)) * vec4(p, 0)); };
  key_light.place(beside({0.8f, 2.0f, 2.2f}));
  rim_light.place(beside({-1.5f, 1.7f, -1.0f}));
  figure->dress(look);
  figure->pose(feet, facing, "idle", 1, 0, dt);
}

bool Entry::covers_world() const { return login || (IN_BROWSER && !chooser && !screen.player); }

void Entry::draw() {
  if (login) login->draw();
  else if (chooser) chooser->draw();
  else if (!screen.player) {
    UI& ui = screen.ui;
    const Pen pen{.face = TITLE, .size = 22, .rim = 2, .align = CENTRE, .width = ui.size().x - 24};
    ui.canvas.lines({12, ui.size().y * 0.6}, ui.t(screen.connection.status), pen, 28);
  }
}
