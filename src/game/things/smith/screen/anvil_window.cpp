#include "game/things/smith/screen/anvil_window.h"
#include "engine/base/log.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/screen/bag_window.h"
#include "game/things/smith/ascend.h"
#include "game/things/smith/screen/motes.h"

namespace {
constexpr double ANSWERS = 2.5, GIVEN_UP = 8;   // seconds: a server that says no stays silent; one that is gone, too
constexpr double SEEN = 0.6, SHOWN = 5;         // a result can't be missed, and closes by itself
constexpr double DEAF = 1.5;                    // so long after that
constexpr double RITUAL_BLOWS[] = {1.5, 2.6, 3.7};
constexpr double RITUAL_ENDS = double(ascend::RITUAL_MS) + 60;
constexpr const char* VIEW = "anvil";
}  // namespace

AnvilWindow::AnvilWindow(Screen& s, BagWindow& b) : screen(s), bag(b), smithy(s), scene(s, smithy) {
  BagWindow::Counter& c = bag.counters["smith"];
  c.side = 344;
  c.title = "Nicovala";
  c.edge = {1, 0.5, 0.15};
  c.draw_side = [this](const Rect& all) { draw_panel(all); };
  c.put = [this](i64 where) { put(where); };
  s.windows->add({.name = VIEW, .size = Windows::WHOLE, .draw = [this](Room&) { draw_view(); }, .shut = [this] { clear(); }, .alone = true});
  s.main.calls.on<s_anvil>([this](Peer, const s_anvil& m) { hear(m); });
  s.ui.early.add([this](const Event& e) { return hear(e); });
  s.ui.layers.add(UI::UNDER, [this] {  // the HUD draws into nothing until the view's turn has come
    if (at_work()) covers.reset(new Canvas::Held(screen.ui.canvas.within({})));
  });
  s.steps[Screen::AFTER_CAMERA].add(Screen::FIRST, [this](double) { scene.look(); });
  s.steps[Screen::AFTER_BODIES].add(Screen::MOVERS, [this](double dt) { frame(dt); });
}

double AnvilWindow::now() const { return (screen.main.clock - began) * 1000; }

const Person* AnvilWindow::smith() const {
  if (at_work()) return blows.smith;
  const Person* who = screen.player ? person_near(screen.player->position(), 3) : nullptr;
  return who && who->is("smith") ? who : nullptr;
}

void AnvilWindow::put(i64 where) {
  if (at_work()) return;
  if (!items::known(bag.at(where))) return screen.notices.show("Pe nicovală se pun arme și echipament.");
  place = where;
  id = bag.at(where);
  state = PLACE;
}

void AnvilWindow::begin() {
  if (id.empty() || state != PLACE) return;
  state = ASKED;
  since = screen.main.clock;
  bag.ask(bag.protects ? "anvil_begin" : "anvil_begin_risk", place);
}

// ---- what the server says

void AnvilWindow::hear(const s_anvil& m) {
  if (m.kind == "go") start(m.data, GAME);
  else if (m.kind == "ascend_go") start(m.data, RITUAL);
  else if (m.kind == "done") end(m.data);
}

void AnvilWindow::start(const Map& told, State as) {
  screen.windows->shut_all();
  state = as;
  session = {told["sid"].whole(), told["chance"].whole(), told["form"].whole()};
  place = told["n"].whole();
  id = told["id"].text();
  began = since = screen.main.clock;
  blows = {.smith = Smithy::person(told["smith"].text()), .beats = {}, .sparks = as == GAME ? 1 : 0.9};
  anvil::Beats beats{};
  for (size_t i = 0; i < std::min(beats.size(), told["beats"].list().size()); ++i) beats[i] = told["beats"].list()[i].whole();
  rhythm = HammerGame(beats);
  if (as == GAME) for (const i64 beat : beats) blows.beats.push_back(began + double(beat) / 1000);
  else for (const double beat : RITUAL_BLOWS) blows.beats.push_back(began + beat);
  screen.windows->open(VIEW);
  if (blows.smith) scene.approach(*blows.smith);
}

void AnvilWindow::end(const Map& told) {
  const bool none = told["none"].flag(), ok = told["ok"].flag();
  const std::string text = told["text"].text(), after = told["after"].text();
  std::string hits;
  for (const Value& hit : told["hits"].list()) hits += (hits.empty() ? "" : ", ") + std::to_string(hit.whole());
  say("AUTOTEST anvil done ok=%s bonus=%.1f hits=[%s] after=%s", ok ? "true" : "false", told["bonus"].real(), hits, after);
  if (!after.empty()) id = after;
  if (!none) screen.notices.show(text);
  if (!at_work()) return;
  result = told;
  state = RESULT;
  since = screen.main.clock;
  if (!blows.smith) return;
  const vec3 at = smithy.anvil(*blows.smith);
  smithy.sparks(at, ok ? 1.4 : 0.45);
  scene.warm(0.5);
  if (!none) smithy.sound(ok ? "quench" : "fail", at);
}

void AnvilWindow::report(const List& offsets) {
  screen.main.calls.send(SERVER, c_anvil{session.sid, offsets});
  state = WAIT;
  since = screen.main.clock;
}

// ---- what the player does

/// While the smith works every key and press is for him.
bool AnvilWindow::hear(const Event& e) {
  if (screen.main.clock < deaf_until && e.down && (e.kind == Event::BUTTON || e.kind == Event::FINGER)) return true;
  if (!at_work() || screen.quit_window->holds_keys() || e.kind == Event::SIZE || e.kind == Event::FOCUS || e.kind == Event::CLOSE) return false;
  if (!e.down || e.repeat || e.from_finger) return true;
  const bool struck = (e.kind == Event::BUTTON && e.button == LEFT_BUTTON) || (e.kind == Event::KEY && e.key == KEY_SPACE) || e.kind == Event::FINGER;
  if (state == GAME && struck) rhythm.click(now());
  if (state == RESULT && (struck || e.kind == Event::BUTTON || e.kind == Event::KEY) && screen.main.clock - since > SEEN) close();
  return true;
}

void AnvilWindow::close() {
  screen.windows->shut(VIEW);
  if (const Person* who = person_near(screen.player->position()); who && who->is("smith")) bag.serve("smith");
}
void AnvilWindow::clear() {
  state = PLACE;
  scene.leave();
}

// ---- each frame

void AnvilWindow::frame(double dt) {
  if (!screen.player) id.clear();  // he is gone, and his bag with him
  if (at_work()) work();
  if (state == ASKED && screen.main.clock - since > ANSWERS) state = PLACE;
  if (state == PLACE && !id.empty()) follow();
  const bool seen = at_work() || (screen.windows->is_open("bag") && bag.serving() == "smith");
  const Person* who = seen ? smith() : nullptr;
  if (who) drop_in_world(*who);
  scene.lay(who, id);
  scene.step(state == GAME || state == RITUAL || state == WAIT, dt);
}

void AnvilWindow::work() {
  if (!screen.player || !screen.player->alive()) return screen.windows->shut(VIEW);
  if (blows.smith && smithy.hammer(blows)) {
    scene.strike();
    screen.rig.shake = std::max(screen.rig.shake, 0.12);
  }
  const double age = screen.main.clock - since;
  if (state == GAME) {
    if (plays) plays();
    rhythm.pass(now());
    if (rhythm.over(now())) report(to_value(std::vector<i64>(rhythm.offsets.begin(), rhythm.offsets.end())).list());
  }
  if (state == RITUAL && now() > RITUAL_ENDS) report({});
  if (state == WAIT && age > GIVEN_UP) {
    screen.notices.show("Fierarul n-a mai răspuns. Uită-te în inventar cum a rămas lucrul.");
    close();
  }
  if (state == RESULT && age > SHOWN) {
    close();
    deaf_until = screen.main.clock + DEAF;  // a press that was meant for the result buys nothing
  }
  if (session.form && blows.smith && state != RESULT)
    draw_motes(screen.fight->vfx, smithy.anvil(*blows.smith) + vec3(0, 0.03f, 0), now(), ascend::FORM_COL[session.form]);
}

/// A thing let go over him or his anvil lies there, too.
void AnvilWindow::drop_in_world(const Person& who) {
  const vec3 top = smithy.anvil(who);
  if (const i64 let_go = bag.let_go_at({vec3(float(who.at.x), top.y, float(who.at.y)), top - vec3(0, 0.22f, 0)}); let_go >= 0) put(let_go);
}

void AnvilWindow::follow() {
  const std::string there = bag.at(place);
  if (there == id) return;
  const i64 moved = bag.find(id);
  if (moved < 0 && items::base(there) == items::base(id)) id = there;  // refined without the hammer
  else if (place = moved; place < 0) id.clear();
}
