#include "game/hub/screen/selftest.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/window/pixels.h"
#include "game/door/screen/entry.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/seen.h"

namespace {
const Switch SWITCHES[] = {
    {"--autotest", "the character plays by itself, pictures are reported and the program ends"},
    {"--times=1,3.5", "when, in seconds"},
    {"--shots=folder", "where pictures are written"},
    {"--clicks=2@400,300;3!f10", "input, each at its second, in pixels, by the signs below"},
    {"--burst=8 --hintshots=3", "pictures of the first skill that he uses; of what the screen says may follow his blows"},
    {"--goto=x,z;x,z", "the way that he walks; --loop back and forth, --hop jumping, --holdatk striking"},
    {"--goat=seconds", "when he sets out, on the server's clock"},
    {"--talk --act=11,14", "he talks, or uses what is there, at second 11 or these"},
    {"--watch", "the camera follows the first other player; --watch=wolf: the nearest wolf"},
    {"--yaw= --pitch= --dist= --focus=", "how the camera begins: radians, metres, metres over his feet"},
    {"--look=x,z,distance,yaw,pitch,height", "without a character: the camera looks at that spot; x and z will do"},
    {"--nohud", "only the world is drawn"},
};

Event button(vec2 at, Button which, bool down) { return {.kind = Event::BUTTON, .down = down, .button = which, .at = at}; }
Event moved(vec2 at, vec2 by = vec2(0)) { return {.kind = Event::MOVE, .at = at, .by = by}; }
Event finger(vec2 at, vec2 by, bool down, bool drags, u8 number = 0) {
  return {.kind = Event::FINGER, .down = down, .repeat = drags, .finger = number, .at = at, .by = by};
}

// ---- the signs of --clicks=

struct Given {  // what stands behind a sign
  std::string text;
  double n[4];
  vec2 a, b;
};
void drag(Window& w, const Given& g) {
  w.put(moved(g.a));
  w.put(button(g.a, LEFT_BUTTON, true));
  for (int i = 1; i <= 10; ++i) w.put(moved(g.a + (g.b - g.a) * (i / 10.0), (g.b - g.a) / 10.0));
}
void wheel(Window& w, const Given& g) {
  Event e = moved(g.a, {0, split(g.text, ',').size() > 2 ? 1.f : -1.f});
  e.kind = Event::WHEEL;
  w.put(e);
}
void stroke(Window& w, const Given& g) {
  w.put(finger(g.a, vec2(0), true, false));
  for (int i = 1; i <= 12; ++i) w.put(finger(g.a + (g.b - g.a) * (i / 12.0), (g.b - g.a) / 12.0, true, true));
  w.put(finger(g.b, vec2(0), false, false));
}
void spread(Window& w, const Given& g) {
  const auto place = [&](u8 f, double apart) { return g.a + vec2((f ? 0.5f : -0.5f) * float(apart), 0); };
  for (int i = 0; i <= 8; ++i)
    for (u8 f = 0; f < 2; ++f) w.put(finger(place(f, glm::mix(g.n[2], g.n[3], i / 8.0)), vec2(0), true, i > 0, f));
  for (u8 f = 0; f < 2; ++f) w.put(finger(place(f, g.n[3]), vec2(0), false, false, f));
}
void press_key(Window& w, std::string_view name) {
  for (int k = 1; k < KEY_PAD_9 + 1; k = k == 127 ? int(KEY_F1) : k + 1)
    if (lower(key_name(Key(k))) == lower(name)) return TrialHands::tap(w, Key(k));
}

/// An entry is cut at the first of these, in their order, that stands in it.
constexpr struct { const char *form, *what; void (*act)(Window&, const Given&); } SIGNS[] = {
    {"@x,y", "presses the left button", [](Window& w, const Given& g) { TrialHands::click(w, g.a); }},
    {"#text", "types", [](Window& w, const Given& g) { w.put_text(g.text); }},
    {"!key", "presses a key: f10, enter, a; hidehud leaves out the interface", [](Window& w, const Given& g) { press_key(w, g.text); }},
    {"~x,y", "taps with a finger", [](Window& w, const Given& g) { w.put(finger(g.a, vec2(0), true, false)), w.put(finger(g.a, vec2(0), false, false)); }},
    {"^x,y,from,to", "spreads two fingers", spread},
    {">x,y", "moves the pointer", [](Window& w, const Given& g) { TrialHands::point(w, g.a); }},
    {"%x,y", "presses the right button", [](Window& w, const Given& g) { TrialHands::click(w, g.a, RIGHT_BUTTON); }},
    {"=x,y,x,y", "drags with the left button, which stays down", drag},
    {"]x,y", "lets the left button go", [](Window& w, const Given& g) { w.put(button(g.a, LEFT_BUTTON, false)); }},
    {"$x,y[,1]", "turns the wheel down; up with a third number", wheel},
    {"|x,y,x,y", "strokes with a finger", stroke},
};
const bool TOLD = [] { for (const auto& s : SIGNS) Switch(s.form, s.what); return true; }();
Task<> steps_of(Screen& s, std::vector<std::pair<std::string, double>> steps, std::function<void(const std::string&)> does) {
  for (const auto& [text, at] : steps) {
    co_await TrialHands::playing(s, at);
    does(text);
  }
}
Task<> talk_at(Screen& s, std::vector<double> times) {
  for (const double at : times) {
    co_await TrialHands::playing(s, at);
    s.test->hands.tap("talk");
  }
}
}  // namespace

SelfTest::SelfTest(Screen& s)
    : hands(s),
      screen(s),
      automatic(s.main.args.has("--autotest")),
      hint_shots(s.main.args.whole("--hintshots=")),
      burst(s.main.args.whole("--burst=")) {
  const Arguments& args = s.main.args;
  if (automatic) shots = {1, 3.5, 6, 9, 13, 18};
  if (const auto times = args.reals("--times="); !times.empty()) shots = times;
  ends = !shots.empty();
  folder = args.text("--shots=");
  for (const std::string& a : args.all) {
    if (!a.starts_with("--clicks=")) continue;
    for (const std::string_view entry : split(std::string_view(a).substr(9), ';')) clicks.emplace_back(entry);
  }
  const std::string way = args.text("--goto=");
  for (const std::string_view leg : split(way, ';')) if (const auto n = reals(leg); n.size() == 2) route.push_back({n[0], n[1]});
  whole_route = route;
  loop = args.has("--loop");
  hop = args.has("--hop");
  strikes = args.has("--holdatk");
  sets_out_at = args.real("--goat=", -1e18);
  s.hud_shown = !args.has("--nohud");
  look = args.reals("--look=");
  if (look.size() < 2) look.clear();
  if (args.has("--talk")) s.tasks.run(talk_at(s, {11}));
  if (const std::string times = args.text("--act="); !times.empty()) s.tasks.run(talk_at(s, reals(times)));
  reports.add(JUDDER, [this](double) { return judder(); });
  reports.add(PULLS, [this](double) { return pulls(); });
  watches = args.has("--watch");
  watched_kind = args.text("--watch=");
}

void SelfTest::carry_out(const Switch& given_by, double since, std::function<void(const std::string&)> does) {
  const Arguments& args = screen.main.args;
  const std::string name(given_by.name()), given = args.text(name + "=");
  std::vector<std::pair<std::string, double>> steps;
  if (given.empty() && args.has(name)) steps.emplace_back("", since);
  if (!given.empty())
    for (const std::string_view step : split(std::string_view(given), ';')) {
      const size_t at = step.rfind('@');
      steps.emplace_back(step.substr(0, at), at == step.npos ? since : to_real(step.substr(at + 1)));
    }
  if (!steps.empty()) screen.tasks.run(steps_of(screen, std::move(steps), std::move(does)));
}

void SelfTest::place_camera() const {
  CameraRig& rig = screen.rig;
  if (automatic) {
    rig.yaw = 2.6;
    rig.dist = 7;
  }
  for (const auto& [name, value] : {std::pair("--yaw=", &rig.yaw), {"--dist=", &rig.dist}, {"--pitch=", &rig.pitch}, {"--focus=", &rig.focus_h}})
    if (!screen.main.args.text(name).empty()) *value = screen.main.args.real(name);
}

bool SelfTest::pilot(Wish& wish) {
  if (!automatic) return false;
  if (!pilots.first(wish)) {
    if (route.empty()) return struck = false;  // what --clicks presses
    walk(wish);
  }
  screen.clicks += wish.attack && !struck;
  struck = wish.attack;
  return true;
}

void SelfTest::walk(Wish& wish) {
  Player* p = screen.player;
  if (!p || route.empty() || screen.main.clock + screen.main.day_shift < sets_out_at) return;
  const dvec3 at = p->motion.body.position;
  const double now = screen.main.clock;
  dvec2 way = route.front() - dvec2(at.x, at.z);
  if (length(way) < 1.5) {
    route.erase(route.begin());
    if (route.empty() && loop && whole_route.size() > 1) {
      std::reverse(whole_route.begin(), whole_route.end());
      route.assign(whole_route.begin() + 1, whole_route.end());
    }
    return;
  }
  way /= length(way);
  if (now > progress_t + 0.6) {
    if (length(at - progress_at) < 0.4 && progress_t > 0) side_until = now + (++side_n % 4 < 3 && side_n % 4 > 0 ? 0.7 : 1.6);
    progress_at = at;
    progress_t = now;
  }
  wish.direction = now < side_until ? dvec2(way.y, -way.x) * (side_n % 2 ? 1.0 : -1.0) : way;
  wish.jump = hop && modulo(now, 1.6) < 0.2;
  wish.attack = strikes;
}

const DrawnBody* SelfTest::watched() {
  if (!watched_kind.empty()) {
    if (!followed) followed = screen.fight->mobs.nearest(screen.drawn_at, 80, watched_kind == "any" ? "" : watched_kind);
    return followed;
  }
  if (!watches) return nullptr;
  for (const Player& p : screen.main.players) if (p.role == Role::PUPPET) return screen.bodies.of(&p);
  return nullptr;
}

void SelfTest::before_camera(double dt) {
  if (!look.empty() && !screen.player) look_around(dt);
  if (screen.player && route.empty()) drivers.first();
  hands.frame();
  if (clicks.empty()) return;
  const std::string entry = clicks.front();
  const auto sign = std::find_if(std::begin(SIGNS), std::end(SIGNS), [&](const auto& s) { return entry.find(s.form[0], 1) != entry.npos; });
  if (sign == std::end(SIGNS)) return;
  const size_t at = entry.find(sign->form[0], 1);
  if (screen.main.clock < to_real(entry.substr(0, at))) return;
  clicks.erase(clicks.begin());
  say("TESTINPUT t=%.1f %s", screen.main.clock, entry);
  Given g{entry.substr(at + 1), {}, {}, {}};
  if (g.text == "hidehud") screen.hud_shown = false;
  const std::vector<double> n = reals(g.text);
  std::copy_n(n.begin(), std::min<size_t>(n.size(), 4), g.n);
  g.a = {float(g.n[0]), float(g.n[1])};
  g.b = {float(g.n[2]), float(g.n[3])};
  sign->act(screen.window, g);
}

void SelfTest::look_around(double dt) const {
  CameraRig& rig = screen.rig;
  screen.entry->login.reset();
  const auto given = [this](size_t i, double otherwise) { return i < look.size() ? look[i] : otherwise; };
  rig.dist = given(2, 9);
  rig.yaw = look.size() > 3 ? look[3] : rig.yaw + 0.07 * dt;
  rig.pitch = given(4, -0.3);
  rig.at = screen.main.world.ground.on_ground({look[0], 0, look[1]}, given(5, 1.4));
  rig.settle();
}

void SelfTest::after_picture(double dt) {
  if (ends && !IN_BROWSER) drawn_pixels(1, 1);  // without a display nothing else waits until the picture is done, and they would pile up
  ++pictures;
  pictures_t += dt;
  picture_hint();
  if (shots.empty() || screen.main.clock < shots.front()) return;
  const double at = shots.front();
  shots.erase(shots.begin());
  picture(at);
  if (shots.empty() && ends) screen.quit();
}

void SelfTest::skill_began() {
  constexpr double CALM = 12, FIRST = 0.02, EACH = 0.08;  // seconds
  if (screen.main.clock < CALM) return;
  for (i64 k = 0; k < burst; ++k) shots.push_back(screen.main.clock + FIRST + EACH * double(k));
  burst = 0;
  std::sort(shots.begin(), shots.end());
}

void SelfTest::picture_hint() {
  if (hint_shots <= 0 || folder.empty() || !hint) return;
  const std::string now = hint();
  if (now == last_hint) return;
  last_hint = now;
  if (now.empty()) return;
  --hint_shots;
  save_picture(phrase("hint_%06.2f.png", screen.main.clock));
  say("AUTOTEST hint t=%.2f %s", screen.main.clock, now);
}

void SelfTest::save_picture(const std::string& file) const {
  if (folder.empty()) return;
  const vec2 size = screen.window.size();
  const std::string name = folder + "/" + file;
  if (!write_whole(name, write_png(drawn_pixels(int(size.x), int(size.y))))) say_error("%s can't be written", name);
}

std::string SelfTest::judder() const {
  const CameraRig::Judder j = std::exchange(screen.rig.judder, {});
  if (!j.n) return {};
  const double n = double(j.n);
  return phrase("judder cam=%.3f him=%.3f (%d pictures, fps cap %d)", j.camera / n, j.him / n, j.n, screen.main.args.whole("--fpscap=", 60));
}
std::string SelfTest::pulls() const {
  const Prediction::Pulls& p = screen.prediction.pulls;
  const Mob* foe = screen.fight->picked.now();
  return phrase("pulled_back=%d worst_gap=%.2f target=%s backs=%d back_m=%.2f mount=%s", p.snaps, p.worst_gap,
                foe ? std::to_string(foe->number) : "-", p.backs, p.back_m, screen.player->mount);
}

void SelfTest::picture(double at) {
  save_picture(phrase("shot_%05.2f.png", at));
  Player* p = screen.player;
  if (!p) {
    say("AUTOTEST t=%.1f no warrior yet: %s", at, screen.connection.status);
    return;
  }
  const Motion& m = p->motion;
  const int fps = pictures_t > 0 ? int(double(pictures) / pictures_t) : 0;
  pictures = 0, pictures_t = 0;
  say("AUTOTEST t=%.1f fps=%d swim=%s floor=%s players=%d hp=%d/%d level=%d xp=%d kills=%d mobs_alive=%d pos=(%.1f, %.1f, %.1f) anim=%s", at, fps,
      m.swimming ? "true" : "false", m.body.on_floor ? "true" : "false", screen.main.players.size(),
      p->hp, p->max_hp, p->level, p->xp, p->kills, screen.fight->mobs.alive(),
      m.body.position.x, m.body.position.y, m.body.position.z, p->pockets.of<Reported>().anim);
  reports.each([at](const auto& line) { if (const std::string text = line(at); !text.empty()) say("AUTOTEST t=%.1f %s", at, text); });
  const auto& drawn = screen.view.spent;
  say("AUTOTEST t=%.1f drew %d things in %d calls, %d thousand triangles, %d thousand of them for shadows", at,
      drawn.things, drawn.draws, drawn.triangles / 1000, drawn.shadow_triangles / 1000);
  say("LODTIERS given=%d", screen.art.tiered());
}
