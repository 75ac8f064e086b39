#include "game/hub/screen/screen.h"
#include <zstd.h>
#include "engine/base/clock.h"
#include "engine/base/crumbs.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/profile.h"
#include "game/company/screen/company_view.h"
#include "game/door/screen/entry.h"
#include "game/door/screen/load_screen.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/screen/fray.h"
#include "game/fight/screen/sight.h"
#include "game/hub/messages.h"
#include "game/hub/regions/screen/crossing.h"
#include "game/hub/measure/screen/timetable.h"
#include "game/hub/pace.h"
#include "game/hub/performance/screen/frame_watch.h"
#include "game/hub/screen/rooms.h"
#include "game/hub/screen/selftest.h"
#include "game/hub/site.h"
#include "game/people/villagers/screen/anvil.h"
#include "game/people/villagers/screen/villagers.h"
#include "game/people/companions/screen/companions.h"
#include "game/people/player/screen/body.h"
#include "game/people/player/screen/seen.h"
#include "game/land/scenery/screen/quality.h"
#include "game/land/scenery/screen/shadow_watch.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/hub/snapshots/messages.h"
#include "game/things/screen/things_view.h"
#include "game/ui/camera/screen/selftest.h"
#include "game/ui/combos/screen/combos.h"
#include "game/ui/hud/screen/fight_words.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/hud/screen/own_state.h"
#include "game/ui/keys/screen/key_help.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/settings/screen/settings.h"
#include "game/ui/touch/screen/touch.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCHES[] = {
    {"--lodnoworld --noprewarm", "the world has no simpler forms; letters are painted when they are needed"},
    {"--lodnochars --nobake", "characters have no simpler forms; no forms are made for shadows alone"},
    {"--night", "it is night, whatever the server says"},
};
}  // namespace

/// A tap on a key or button lasts so long however short it was: a slow machine looks at them more seldom.
constexpr double SHORTEST = 0.12;
constexpr Key NO_KEY = Key(0x7fff);  // that no keyboard has

Screen::Screen(const Arguments& args, std::filesystem::path data, Window& w, ProgramFiles files)
    : main(args, std::move(data), std::move(files)),
      window(w),
      settings(main.data, "settings.cfg"),
      keys(window, settings),
      ui(w, main.files, settings, main.args),
      art(main.files),
      scene(art),
      view(art, int(w.size().x), int(w.size().y)),
      rig(main.world, view.camera),
      connection(main),
      notices(main),
      windows(std::make_unique<Windows>(ui, keys)),
      interaction(*this),
      sound(main.files),
      music(*this) {
  ui.layers.add(UI::LOADING, [this] { if (loading) loading->draw(); });
  if constexpr (!IN_BROWSER) {  // there the door comes first
    loading = std::make_unique<LoadScreen>(ui);
    loading->bar = false;
    loading->say("Pregătesc lumea...", "o clipă: se încarcă valea, jungla și Cybercity");
    for (int i = 0; i < 2; ++i) {
      ui.frame(0.4);
      window.show_picture();
    }
    if (const double ms = args.has("--noprewarm") ? 0 : ui.prewarm_fonts(); args.has("--prof")) say("PREWARM fonts %.1f ms", ms);
  }
  art.forms.people = !args.has("--lodnochars");
  art.forms.world = !args.has("--lodnoworld");
  if (args.has("--nofirlod")) art.forms.alone = "assets/world/fir_*::near";
  if (args.has("--nobake")) art.forms.shadows = {};
  ui.layers.add(UI::WINDOWS, [this] { if (player) windows->draw(); });
  wants.add(WINDOWS, [this](const Event& e) { return player && windows->press(e); });
  quit_window = std::make_unique<QuitWindow>(*this);
  entry = std::make_unique<Entry>(*this);
  if constexpr (IN_BROWSER) tasks.run(fetch_world());
  else if (main.build()) {
    make_world();
    entry->crossing->begin();
    connection.begin();
  } else quit();  // a tool that wanted no more
}
Screen::~Screen() = default;

void Screen::choose_quality() {
  const auto sees = [this](const Preset& p) {
    if (scenery) scenery->set(p);
  };
  picture = std::make_unique<PictureQuality>(view, scene, settings, main.args, PictureQuality::Build{.light = ui.light()}, sees);
  picture->phone_safe = ui.phone() && settings.get("phone", "safe").flag();
  crumb("quality");
  picture->load_quality();
}

void Screen::make_world() {
  crumb("batch");
  if (!scenery) scenery = std::make_unique<Scenery>(scene, main.world);
  scenery->translate = [this](std::string_view words) { return ui.t(words); };
  crumb("built");
  villagers = std::make_unique<Villagers>(scene, main.world);
  crumb("screen");
  choose_quality();
  crumb("camera");
  shadow_watch = std::make_unique<ShadowWatch>(*picture);
  test = std::make_unique<SelfTest>(*this);
  hud = std::make_unique<Hud>(*this);
  add_key_help(*this);
  fight = std::make_unique<FightView>(*this);
  things = std::make_unique<ThingsView>(*this);
  guide = std::make_unique<Guide>(*this);
  company = std::make_unique<CompanyView>(*this);
  companions = std::make_unique<Companions>(*this);
  watch_anvils(*this);
  add_own_state(*this);
  add_fight_words(*this);
  maps = std::make_unique<Maps>(*this);
  tracker = std::make_unique<Tracker>(*this);
  add_way_marks(*this);
  add_guide_trials(*this);
  add_camera_trials(*this);
  add_window_trials(*this);
  add_people(*this);
  add_things(*this);
  add_tales(*this);
  add_company(*this);
  add_trials(*this);
  add_camps(*this);
  add_academy(*this);
  features.make<FrameWatch>(*this);
  add_measurements(*this);
  add_combos(*this);  // after the cards of the first steps, which stay where they are while one strikes
  add_settings(*this);
  add_touch_controls(*this);
  ui.layers.add(UI::BETWEEN, [this] { if (player) notices.place(*this); });
  ui.layers.add(UI::WINDOWS, [this] { if (player) notices.draw(*this); });
  forgets.add([this] {
    fight->mobs.clear();  // another program counts its own from 0
    things->clear();
  });
  hear_snapshots();
  const bool own_night = main.args.has("--night");
  if (own_night) main.day_shift = 2016;
  main.calls.on<s_time>([=, this](Peer, const s_time& m) { if (!own_night) main.day_shift = m.server_clock - main.clock; });
  connection.lost = [this] {
    forget_world();
    entry->lost();
  };
  loading.reset();
}

// ---- what the server tells

void Screen::hear_snapshots() {
  auto hear = [this](const Bytes& report) {
    const Heard heard = read_report(report.data(), report.size());
    for (const PlayerRecord& r : heard.players) know(r);
    for (const MobRecord& r : heard.mobs) fight->mobs.know(r);
  };
  main.calls.on<s_snap>([hear](Peer, const s_snap& m) { hear(m.bytes); });
  main.calls.on<s_snapz>([hear](Peer, const s_snapz& m) {
    Bytes report(size_t(m.size));
    const size_t n = ZSTD_decompress(report.data(), report.size(), m.z.data(), m.z.size());
    if (!ZSTD_isError(n) && n == report.size()) hear(report);
  });
  main.calls.on<s_left>([this](Peer, const s_left& m) {
    if (Player* p = main.player(m.id)) main.players.let_go(*p);
  });
}

void Screen::know(const PlayerRecord& r) {
  Player* p = main.player(r.id);
  if (!p) {
    p = &main.players.join(std::make_unique<Player>(main, r.own ? Role::LOCAL : Role::PUPPET, r.id));
    p->put(r.position);
    bodies.add(std::make_unique<PlayerBody>(*p, scene, placing(main.args)));
    if (r.own) come_in(*p, r);
  }
  apply_state(*p, r, main.clock);
}

void Screen::come_in(Player& p, const PlayerRecord& r) {
  if (Player* before = player) {  // another server program had him until now
    p.motion.facing = before->motion.facing;
    p.slot = before->slot;
    main.players.let_go(*before);
  } else {
    rig.at = r.position + vec3(0, float(rig.focus_h), 0);
    rig.yaw = r.facing + PI;  // he is seen from behind
    rig.settle();
    test->place_camera();
  }
  player = p;
  prediction = {};
  clicks = 0;
  connection.status.clear();
  if (connection.returns()) windows->ask_anew();
  entry->crossing->arrived();
}

void Screen::forget_world() {
  windows->shut_all();
  notices.show("");  // it was said to the one whom he played
  for (Player& p : main.players) main.players.let_go(p);
  main.players.end_turn();
  forgets();
}

void Screen::open_site(const std::string& path) {
  const std::string site = site_of(main.args, main.files, connection.address);
  Window::open_page((site.empty() ? phrase("http://%s:8090", connection.address) : site) + path);
}

// ---- the own body

void Screen::step(double dt) {
  const Timed timed("main_phys");
  ++stepped;
  if (Player* p = player; p && !connection.on_the_way()) {
    wish = {};
    if (!test->pilot(wish)) read_keys();
    wish.foe = fight->foe(*p);
    jump_left -= dt;
    strike_left -= dt;
    if (main.has_room(SERVER)) main.calls.send(SERVER, c_input{wish.direction.x, wish.direction.y, wish.attack, wish.jump, wish.shield, clicks});
    prediction.step(*p, wish, main.clock, connection.lag() * speed_of_game(main.args), dt);
  }
  bodies.step(dt);
}

void Screen::read_keys() {
  if (ui.writing() || quit_window->holds_keys() || windows->holds_keys() || windows->is_open("settings")) return;
  auto held = [this](const char* action, Key arrow) { return keys.down(action) || window.held(arrow) ? 1.0 : 0.0; };
  double ahead = held("up", KEY_UP) - held("down", KEY_DOWN), right = held("right", KEY_RIGHT) - held("left", KEY_LEFT);
  const bool stick = length(dvec2(keys.stick)) > 0.01;
  if (stick) ahead = -keys.stick.y, right = keys.stick.x;
  wish.jump = keys.down("jump") || jump_left > 0;
  wish.shield = keys.down("shield");
  wish.attack = keys.down("attack") || strike_left > 0 || (window.held(LEFT_BUTTON) && !ui.fingers() && !press_taken && !ui.on_window(window.pointer()));
  // "W + click" within a chain of blows is toward his foe, also where that one stands before the camera.
  const bool chains = wish.attack && !stick && steers_chains(player->klass) && player->pockets.of<Reported>().last.state & PlayerRecord::ATTACKING;
  const double yaw = chains ? player->motion.facing + PI : rig.yaw;
  const dvec2 way = dvec2(-std::sin(yaw), -std::cos(yaw)) * ahead + dvec2(std::cos(yaw), -std::sin(yaw)) * right;
  wish.direction = length(way) > 1 ? way / length(way) : way;
}

void Screen::press(const Event& e) {
  if (e.key == keys.code("jump")) jump_left = SHORTEST;
  if (e.key == KEY_F2) {
    picture->set_quality((picture->quality + 1) % 3);
    if (!windows->hold_notices()) notices.show(phrase("Calitatea graficii: %s", picture->preset().name));  // later it may be another one
  }
  if (e.key == KEY_ESCAPE && player) windows->open("settings");
}

// ---- the frame

/// Three quarters of a day are light.
static double hour_of_day(const Main& main) {
  constexpr double DUSK = 0.73, DAWN = 0.97;
  const double t = main.day_part();
  return t < DUSK ? 6 + t / DUSK * 14 : t < DAWN ? 20 + (t - DUSK) / (DAWN - DUSK) * 9 : 5 + (t - DAWN) / (1 - DAWN);
}

void Screen::deliver() {
  main.deliver();
  ui.listen([this](const Event& e) {
    const bool taken = wants.first(e);
    if (e.kind == Event::BUTTON && e.button == LEFT_BUTTON && e.down) press_taken = taken;
    if (taken) return;
    if (e.kind == Event::CLOSE || (e.kind == Event::KEY && e.key == KEY_BACK && e.down)) quit_window->ask();
    if (e.kind == Event::SIZE) {
      view.resize(int(window.size().x), int(window.size().y));
      ui.fit();
    }
    if (!test) return;
    const bool key = e.kind == Event::KEY && e.down && !e.repeat;
    if ((e.kind == Event::BUTTON && e.button == LEFT_BUTTON && e.down && !ui.fingers()) || (key && e.key == keys.code("attack"))) {
      ++clicks;
      strike_left = SHORTEST;
    }
    if (key) press(e);
    rig.hear(e, window);
  });
  rig.hold_pointer(window);
}

void Screen::frame(double dt, double fraction) {
  std::optional<Timed> timed(std::in_place, "main_proc");
  main.clock += dt;
  const bool only_door = !test;  // also while the world is made: its first picture takes long enough by itself
  tasks.step(dt);
  if (only_door) {
    entry->step(dt);
    if (picture && warming) {  // a browser's, of what it has of the land
      art.begin_frame(dt);
      prepare_picture();
    }
    ui.frame(dt);
    window.show_picture();
    return;
  }
  connection.step(dt);
  main.tasks.step(dt);
  fps += (1 / std::max(dt, 0.001) - fps) * 0.05;
  const bool reads = ui.fingers() && things->looks.shows_card(ui);  // a phone has no room beside a thing's card
  const bool falls = ui.fingers() && player && player->dead;  // nor beside who struck him down and where he rises
  notices.frame(windows->hold_notices() || reads, falls || features.need<Fray>().takes_his_eyes(), dt);
  report_corrections();
  if (const int pace = shadow_watch->frame(dt, player && window.focused() && settings.get("picture", "shadow_auto").whole(1) == 1, most_frames))
    notices.mention(phrase("Umbra soarelui e acum mai ușoară, ca jocul să meargă mai fluent (%d cadre/s).  F2: grafica", pace));
  art.begin_frame(dt);
  art.step(clamp(90 * dt, 1.5, 25));
  test->before_camera(dt);
  steps[BEFORE_BODIES](dt);

  bodies.frame(dt, fraction);
  const DrawnBody *own = bodies.of(player), *followed = test->watched() ? test->watched() : own;
  if (own) drawn_at = own->at;
  steps[AFTER_BODIES](dt);
  rig.frame(followed ? std::optional(followed->at) : std::nullopt, ui.writing() ? 0 : keys.down("cam_l") - keys.down("cam_r"), dt);
  if (player && !in_world) {
    in_world = true;
    picture->phone_reach();
    wants.first(Event{.kind = Event::KEY, .down = true, .key = NO_KEY});  // whoever waits for a key compares this one: `keys.works` knows him now
  }
  scenery->light->step({hour_of_day(main), night(), rig.at, player ? drawn_at : rig.at, view.camera.at}, dt);
  scenery->step(rig.at, dt);
  entry->step(dt);
  if (player || !IN_BROWSER) villagers->frame(view, dt);  // there their clothes would hold up the way in
  steps[AFTER_CAMERA](dt);
  scene.watched = view.camera.at;
  scene.followed = player && things->anvil.at_work() ? view.camera.at : followed ? followed->at + vec3(0, 1, 0) : rig.at;
  scenery->houses->step(view.camera.at, dt);
  sound.listen(view.camera.at, view.camera.ahead());
  music.frame(dt);
  sound.step(dt);
  scene.step(dt);

  main.players.end_turn();
  main.calls.flush();
  timed.reset();  // what drawing takes is told apart
  if (!window.shown()) return;
  if (!entry->covers_world()) {
    art.looks.most_made = IN_BROWSER && !player ? 4 : 1 << 30;
    scene.followed_size = std::clamp(scene.followed_size, 1.0f, 10.0f);  // other sizes were for programs in the making
    scene.followed_size += float(((player ? opening(*this) : 1) - scene.followed_size) * (1 - std::exp(-8 * dt)));
    draw::ChipClock& chip = features.need<FrameWatch>().chip;
    chip.begin();
    view.draw(scene);
    chip.end();
    if (!scene.dry) view.show();
  } else if (warming > 1 || (warming && entry->login)) prepare_picture();  // nobody who has come in waits for what can wait
  if (hud_shown) ui.frame(dt);
  test->after_picture(dt);
  window.show_picture();
}

/// A part of what the world's picture needs, while the door's window still covers it.
void Screen::prepare_picture() {
  art.looks.most_made = IN_BROWSER ? 4 : 2;  // browsers build them side by side
  scene.followed_size = warming > 1 ? 0 : 1000;
  view.prepare(scene);
  warming = art.looks.made > 0 ? 2 : art.looks.made_ahead > 0 ? 1 : std::max(0, warming - 1);
}

/// Every ten seconds, when the server had to bring the own figure back.
void Screen::report_corrections() {
  if (!player || main.args.has("--autotest") || seconds_now() < report_at) return;
  report_at = seconds_now() + 10;
  const Prediction::Pulls p = std::exchange(prediction.pulls, {});
  if (p.backs > 0 || p.snaps > 0 || p.worst_gap > 1)
    main.calls.send(SERVER, c_diag{p.backs, p.back_m, p.worst_gap, p.snaps, whole(connection.lag() * 1000), whole(fps), !player->mount.empty()});
}
