#include "game/ui/touch/screen/touch.h"
#include "engine/base/log.h"
#include "engine/base/profile.h"
#include "engine/base/switches.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/skills/skills.h"
#include "game/hub/screen/screen.h"
#include "game/people/companions/companions.h"
#include "game/people/player/progression.h"
#include "game/things/items/screen/goods_art.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/hud/screen/own_state.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--touchemu --touchmenu", "the mouse as a finger; a tap in the menu"};
constexpr double STICK = 92, DEAD = 0.12;            // its reach in HUD units; the part of it in which nothing moves
constexpr double SLACK = 8;                          // round a button
constexpr double SHORTEST = 0.15, RESTS = 0.45;      // seconds: of a press; after which a finger asks who is there
constexpr double STILL = 14, STICK_STILL = 10;       // pixels and units by which it may slip meanwhile
constexpr double PINCH = 0.03;                       // metres for a pixel
constexpr double TOGETHER = 0.2, PAIR = 170;         // seconds and units: so soon and so near come two fingers of one hand
constexpr double TRIAL_AT = 9;                       // seconds
constexpr double GAP = 12, SIDE = 24, HEAD = 74, TILE = 150;  // of the menu; a tile's greatest height
size_t columns(double width) { return width < 500 ? 3 : 4; }  // of tiles, on a panel

struct Arc {
  double away, from, step, radius;  // of its buttons from the middle; degrees, from the right downward; of each button
};
struct Wheel {       // and all that stands around it
  float corner;      // of the screen, to the middle of the attack button
  double attack;
  Arc inner, outer, shield, jump;
  vec2 quick;        // the first of the quick row
  double quick_step, quick_radius;
  vec2 small;        // the first of the small ones, from the lower right corner; over a phone's stick, from the lower left one
  double small_step, small_radius;
  vec2 stick;        // where it is shown while no finger steers, from the lower left corner
  double stick_radius;
};
constexpr Wheel WHEELS[] = {
    {150, 66, {145, 172, 31, 36}, {238, 178, 19, 33}, {140, 300, 0, 34}, {140, 141, 0, 36}, {54, 140}, 94, 38, {404, 56}, 80, 33, {170, 170}, 92},
    {86, 46, {112, 179, 29, 26}, {170, 172, 19.5, 26}, {112, 295, 0, 26}, {112, 150, 0, 26}, {42, 119}, 64, 28, {300, 40}, 56, 26, {112, 112}, 86},
    {86, 46, {112, 179, 29, 26}, {170, 205, 19.5, 26}, {112, 295, 0, 26}, {112, 150, 0, 26}, {42, 119}, 64, 28, {34, 192}, 58, 26, {80, 84}, 64},
};
constexpr double LABEL = 10;  // it hangs so far below its button

vec2 around(vec2 middle, double radius, double degrees) { return middle + vec2(std::cos(degrees * PI / 180), std::sin(degrees * PI / 180)) * float(radius); }
}  // namespace

TouchControls::TouchControls(Screen& s) : screen(s) {
  s.window.mouse_is_finger |= s.main.args.has("--touchemu");
  s.ui.early.add([this](const Event& e) {
    if (e.kind == Event::FOCUS && !e.down) let_go();
    if (e.kind == Event::FINGER) hear(e);
    return false;
  });
  s.steps[Screen::BEFORE_BODIES].add([this](double dt) { step(dt); });
  s.ui.layers.add(UI::HUD, [this] { if (shown()) draw(); });
  s.ui.layers.add(UI::WINDOWS, [this] { if (open) draw_menu(); });
  if (s.main.args.has("--touchmenu")) tasks.run(tap_the_menu());
}

// ---- fingers

bool TouchControls::shown() const { return screen.player && !screen.ui.writing() && !screen.windows->is_open("settings"); }

void TouchControls::hear(const Event& e) {
  const auto known = std::find_if(fingers.begin(), fingers.end(), [&](const Finger& f) { return f.number == e.finger; });
  if (e.down && e.repeat) {
    if (known != fingers.end()) move(*known, e.at);
    return;
  }
  if (known != fingers.end()) {
    const Finger gone = *known;
    fingers.erase(known);
    lift(gone);
  }
  if (e.down && shown()) down(e.finger, e.at);
}

void TouchControls::down(u8 number, vec2 pixel) {
  const vec2 at = units(pixel);
  Finger f{.number = number, .role = Finger::NONE, .action = {}, .from = pixel, .at = pixel, .since = screen.ui.seconds};
  const auto press = [&](const std::string& action) {
    f.role = Finger::BUTTON;
    f.action = action;
    hold(action, true);
  };
  const auto held = screen.hud->scaled();
  const vec2 size = screen.ui.size();

  if (open) {
    open = false;
    const std::vector<Tile> all = tiles();
    const Rect panel = menu_panel();
    for (size_t i = 0; i < all.size(); ++i) if (tile(panel, i, all.size()).holds(at)) press(all[i].action);
    open = f.role == Finger::NONE && panel.holds(at) && !cross(panel).holds(at);
    screen.window.no_pointer(number);
  } else if (!screen.ui.on_window(pixel)) {
    const Button* nearest = nullptr;
    const std::vector<Button> all = buttons();
    const auto away = [&](const Button& b) { return glm::distance(b.at, at); };
    for (const Button& b : all) if (away(b) < b.radius + SLACK && (!nearest || away(b) < away(*nearest))) nearest = &b;
    const auto steering = std::find_if(fingers.begin(), fingers.end(), [this](const Finger& o) { return steers(o); });
    const bool steered = steering != fingers.end();
    if (nearest) press(nearest->action);
    else if (steered && f.since < steering->since + TOGETHER && still(*steering) && glm::distance(units(steering->at), at) < PAIR) {
      steering->role = f.role = Finger::CAMERA;  // two fingers of one hand come closer or go away, wherever the first came down
    } else if (!steered && at.x < 0.42 * size.x && at.y > 0.38 * size.y) f.role = Finger::STICK;
    else f.role = Finger::CAMERA;
    if (f.role != Finger::CAMERA) screen.window.no_pointer(number);
  }
  fingers.push_back(std::move(f));
}

void TouchControls::move(Finger& f, vec2 pixel) {
  const vec2 before = std::exchange(f.at, pixel);
  if (f.role == Finger::STICK) {
    const vec2 way = (units(f.at) - units(f.from)) / float(STICK);
    const float far = length(way);
    screen.keys.stick = far <= DEAD ? vec2(0) : far > 1 ? way / far : way;
  }
  if (f.role != Finger::CAMERA) return;
  std::vector<Finger*> turning;
  for (Finger& o : fingers) if (o.role == Finger::CAMERA) turning.push_back(&o);
  const float density = float(screen.window.density());
  if (turning.size() < 2) return screen.rig.turn(dvec2((pixel - before) / density));
  if (&f != turning[0] && &f != turning[1]) return;
  const vec2 other = (&f == turning[0] ? turning[1] : turning[0])->at;
  screen.rig.dist = clamp(screen.rig.dist - PINCH * (glm::distance(pixel, other) - glm::distance(before, other)) / density, 3.5, 22);
}

void TouchControls::lift(const Finger& f) {
  if (f.role == Finger::STICK) screen.keys.stick = vec2(0);
  if (!f.asked && still(f)) screen.windows->shut_all();  // a tap beside them
  if (f.role != Finger::BUTTON || holds(f.action)) return;
  const double early = f.since + SHORTEST - screen.ui.seconds;
  if (early > 0) tasks.run(release(f.action, early));  // a short tap still is a press
  else hold(f.action, false);
}

Task<> TouchControls::release(std::string action, double seconds) {
  co_await after(seconds);
  if (!holds(action)) hold(action, false);
}

/// Some finger is on its button: two may be, or one that came back at once.
bool TouchControls::holds(const std::string& action) const {
  return std::any_of(fingers.begin(), fingers.end(), [&](const Finger& f) { return f.role == Finger::BUTTON && f.action == action; });
}

void TouchControls::hold(const std::string& action, bool down) {
  if (action == "menu") {
    open ^= down;
    return;
  }
  const Key key = action == "esc" ? KEY_ESCAPE : action == "chat" ? KEY_ENTER : screen.keys.code(action);
  const bool before = std::exchange(screen.keys.held[action], down);
  if (before) screen.window.put_key(key, false);
  if (down) screen.window.put_key(key, true);
}

void TouchControls::let_go() {
  for (const auto& [action, down] : screen.keys.held) if (down) hold(action, false);
  fingers.clear();
  screen.keys.stick = vec2(0);
  open = false;
}

/// It has stayed where it came down in the world.
bool TouchControls::still(const Finger& f) const {
  if (f.role == Finger::CAMERA) return glm::distance(f.from, f.at) < STILL * screen.window.density();
  return steers(f) && glm::distance(units(f.from), units(f.at)) < STICK_STILL;
}

void TouchControls::ask_who(Finger& f) {
  if (f.asked || !still(f) || screen.ui.seconds < f.since + RESTS) return;
  f.asked = true;
  for (const bool down : {true, false}) screen.window.put({.kind = Event::BUTTON, .down = down, .button = RIGHT_BUTTON, .at = f.from});
  screen.window.put({.kind = Event::MOVE, .at = vec2(-1e6f)});  // no pointer stays there, or a window that opens over it would show a card
}

void TouchControls::step(double dt) {
  tasks.step(dt);
  screen.view.camera.rise = screen.player ? screen.hud->places().rise : 0;
  screen.rig.angle = screen.player && screen.hud->places().hands == HudPlaces::UPRIGHT ? 70 : 55;  // an upright phone would show little but his back
  screen.windows->covered = open;
  if (!shown()) return let_go();
  for (Finger& f : fingers) ask_who(f);
}

// ---- what lies where

vec2 TouchControls::units(vec2 pixel) const {
  const auto held = screen.hud->scaled();
  return screen.ui.canvas.from_screen(pixel);
}

std::vector<TouchControls::Button> TouchControls::buttons() const {
  const HudPlaces places = screen.hud->places();
  const auto held = screen.hud->scaled();
  const Wheel& wheel = WHEELS[places.hands];
  const vec2 size = screen.ui.size(), c = size - wheel.corner;
  std::vector<Button> all;
  double x = wheel.quick.x;
  for (const Tile& t : {Tile{"bag", "Inventar"}, {"skills", "Abilități"}, {"menu", "Meniu"}}) {
    all.push_back({t.action, t.label, {x, wheel.quick.y}, wheel.quick_radius, Button::NAMED});
    x += wheel.quick_step;
  }
  all.push_back({"attack", "⚔", c, wheel.attack, Button::SIGN});
  for (int slot = 0; slot < Growth::SLOTS; ++slot) {
    if (!screen.player->skills->row(slot)) continue;
    const bool inner = slot < 4;
    const Arc& arc = inner ? wheel.inner : wheel.outer;
    all.push_back({"sk" + std::to_string(slot + 1), "", around(c, arc.away, arc.from + arc.step * (inner ? slot : slot - 4)), arc.radius, Button::SKILL});
  }
  all.push_back({"shield", "🛡", around(c, wheel.shield.away, wheel.shield.from), wheel.shield.radius, Button::SIGN});
  all.push_back({"jump", "⤒", around(c, wheel.jump.away, wheel.jump.from), wheel.jump.radius, Button::SIGN});
  constexpr Tile SMALL[] = {{"talk", "Vorbește"}, {"pot1", "Viață"}, {"pot2", "Energie"}, {"take", "Ia"}, {"mount", "Cal"}, {"guide", "Drum"}};
  int i = 0;
  for (const Tile& t : SMALL) {
    if (!screen.keys.works(t.action)) continue;
    if (t.action == std::string_view("mount") && companions::mounts_of(*screen.player).empty()) continue;
    vec2 at(size.x - wheel.small.x - i * wheel.small_step, size.y - wheel.small.y);
    if (places.hands == HudPlaces::UPRIGHT)  // in pairs, over the stick
      at = {wheel.small.x + i % 2 * wheel.small_step, size.y - wheel.small.y - i / 2 * (wheel.small_step + LABEL)};
    all.push_back({t.action, t.label, at, wheel.small_radius, Button::NAMED});
    ++i;
  }
  return all;
}

std::vector<TouchControls::Tile> TouchControls::tiles() const {
  static constexpr Tile ALL[] = {
      {"bag", "Inventar"}, {"skills", "Abilități"}, {"stats", "Status"}, {"group", "Grup"}, {"guild", "Ghildă"},
      {"goals", "Scopuri"}, {"market", "Piață"}, {"sub", "Subclasă"}, {"faction", "Facțiune"}, {"map", "Hartă"},
      {"chat", "Chat"}, {"graph", "Graful Academiei"}, {"esc", "Setări"},
  };
  std::vector<Tile> there;
  for (const Tile& t : ALL) {
    const std::string_view action = t.action;
    if (screen.windows->opens(action) || action == "chat" || action == "esc") there.push_back(t);
  }
  return there;
}

Rect TouchControls::menu_panel() const {
  const auto held = screen.hud->scaled();
  const vec2 size = screen.ui.size();
  const double width = std::min(820.0, size.x - (size.x < 500 ? 16.0 : 60.0)), rows = std::ceil(double(tiles().size()) / double(columns(width)));
  const double height = std::min({600.0, size.y - 30.0, HEAD + SIDE - GAP + rows * (TILE + GAP)});
  return {(size.x - width) / 2, (size.y - height) / 2, width, height};
}

Rect TouchControls::cross(const Rect& panel) { return {panel.right() - 50, panel.y, 50, 48}; }

Rect TouchControls::tile(const Rect& panel, size_t number, size_t count) const {
  const size_t across = columns(panel.w), rows = (count + across - 1) / across;
  const double width = (panel.w - 2 * SIDE - GAP * double(across - 1)) / double(across);
  const double height = std::min(TILE, (panel.h - HEAD - SIDE - GAP * double(rows - 1)) / double(rows));
  return {panel.x + SIDE + double(number % across) * (width + GAP), panel.y + HEAD + double(number / across) * (height + GAP), width, height};
}

// ---- how it looks

void TouchControls::draw() {
  const Timed timed("draw_touch");
  const auto held = screen.hud->scaled();
  const vec2 size = screen.ui.size();
  draw_stick();
  const Player& me = *screen.player;
  const double part = FightBars::share(me.xp, progression::threshold(me.level));
  screen.ui.canvas.fill({0, size.y - 5, size.x, 5}, black(0.5));
  screen.ui.canvas.fill({0, size.y - 5, size.x * part, 5}, EXPERIENCE);
  for (const Button& b : buttons()) draw_button(b);
}

void TouchControls::draw_stick() {
  Canvas& canvas = screen.ui.canvas;
  const auto f = std::find_if(fingers.begin(), fingers.end(), [this](const Finger& o) { return steers(o); });
  if (f == fingers.end()) {
    const Wheel& wheel = WHEELS[screen.hud->places().hands];
    const vec2 m(wheel.stick.x, screen.ui.size().y - wheel.stick.y);
    canvas.arc(m, wheel.stick_radius, 2, 0, TAU, white(0.14));
    canvas.disc(m, 34, white(0.08));
    return;
  }
  const vec2 m = units(f->from), way = units(f->at) - m;
  const float far = length(way);
  canvas.disc(m, STICK, black(0.3));
  canvas.arc(m, STICK, 2.5, 0, TAU, white(0.4));
  canvas.disc(m + (far > STICK ? way * float(STICK / far) : way), 38, white(0.45));
}

const Picture& TouchControls::icon(const std::string& action) {
  Picture& icon = icons[action];
  const std::string file = "ui/icons/mi_" + action + ".png";
  if (!icon && screen.main.files.exists(file)) icon = screen.ui.canvas.load(screen.main.files, file);
  return icon;
}

void TouchControls::badge(vec2 middle, std::string_view text, Color edge) {
  UI& ui = screen.ui;
  const double width = std::max(22.0, ui.canvas.width(text, {.face = STRONG, .size = 12}) + 10);
  const Rect r(middle.x - width / 2, middle.y - 11, width, 22);
  ui.canvas.box(r, {.fill = {0.07, 0.055, 0.04, 0.95}, .edge = edge, .line = 1, .radius = 8});
  ui.canvas.text({r.x, r.y + 15.5}, text, {.face = STRONG, .size = 12, .align = CENTRE, .width = width});
}

void TouchControls::draw_button(const Button& b) {
  UI& ui = screen.ui;
  Canvas& canvas = ui.canvas;
  const Player& me = *screen.player;
  const bool down = b.action == "menu" ? open : screen.keys.held[b.action];
  const bool quick = b.action == "bag" || b.action == "skills" || b.action == "menu", golden = quick || b.action == "attack";
  const Color ring = golden ? UI::GOLD : UI::BLUE;
  const Rect all(b.at.x - b.radius, b.at.y - b.radius, 2 * b.radius, 2 * b.radius);
  canvas.box(all, {
      .fill = {0.05, 0.045, 0.04, down ? 0.85 : 0.5},
      .edge = ring.faded(down ? 1 : 0.6),
      .line = quick ? 2.5 : 1.5,
      .radius = b.radius,
      .shadow = 8,
      .shade = black(0.4),
  });
  screen.hud->take(all);

  const bool potion = b.action == "pot1" || b.action == "pot2";
  if (b.kind == Button::SKILL) {
    const int slot = b.action[2] - '1';
    const double left = screen.fight->skills.waits(slot);
    if (const Picture& p = screen.fight->skills.icon(slot)) canvas.picture(p, all.in(b.radius * 0.14), {.radius = b.radius, .grey = left > 0 ? 0.8 : 0});
    if (left > 0) {
      canvas.disc(b.at, b.radius - 2, black(0.55));
      ui.text_raw({all.x, b.at.y + 8}, std::to_string(whole(std::ceil(left))), 22, WHITE, CENTRE, all.w);
    } else canvas.text(b.at + vec2(0.35f, 0.85f) * float(b.radius), std::to_string(slot + 1), {.face = STRONG, .size = 12, .color = WHITE, .rim = 2});
  } else if (potion) {
    const bool life = b.action == "pot1";
    const auto pots = me.bag.pots.find(life ? "hp" : "en");
    const i64 count = pots == me.bag.pots.end() ? 0 : pots->second;
    goods_art::flask(canvas, b.at, (life ? goods_art::RED : goods_art::BLUE).faded(count > 0 ? 1 : 0.35), 0.7);
    badge({all.right() - 8, all.y + 8}, std::to_string(count), count > 0 ? UI::GOLD : UI::RED);
  } else if (b.action == "menu") {
    for (const double y : {-11.0, 0.0, 11.0}) canvas.box({b.at.x - 16, b.at.y + y - 2, 32, 4}, {.fill = UI::GOLD, .radius = 2});
  } else if (const Picture& p = icon(b.action)) {
    canvas.picture(p, all.in(b.radius * 0.3));
  } else {
    ui.text_raw({all.x, b.at.y + b.radius * 0.25}, b.label, b.radius * 0.7, WHITE, CENTRE, all.w);
  }

  if (b.kind == Button::NAMED) {
    const std::string name = ui.t(b.label);
    const double width = canvas.width(name, {.size = 12}) + 8;
    const Rect r(b.at.x - width / 2, all.bottom() - 8, width, 16);
    canvas.box(r, {.fill = black(0.7), .radius = 4});
    ui.text_raw({r.x, r.y + 12}, name, 12, UI::TEXT, CENTRE, width);
  }
  const i64 points = b.action == "skills" ? me.growth.skills_left(me.level) : 0;
  if (points > 0) badge({all.right() - 6, all.y + 8}, phrase("+%d", points), UI::GOLD);
}

void TouchControls::draw_menu() {
  UI& ui = screen.ui;
  const auto held = screen.hud->scaled();
  const vec2 size = ui.size();
  ui.canvas.fill({0, 0, size.x, size.y}, black(0.55));
  const Rect panel = menu_panel();
  ui.panel(panel, UI::GOLD, "Meniu");
  const Rect out = cross(panel);
  ui.text({panel.x + 18, panel.y + 32}, "atinge în afară: închide", UI::SMALL, UI::MUTED.toward(WHITE, 0.15), RIGHT, out.x - panel.x - 18);
  ui.text_raw({out.x, out.y + 33}, "✕", 22, UI::TEXT, CENTRE, out.w);
  const std::vector<Tile> all = tiles();
  for (size_t i = 0; i < all.size(); ++i) {
    const Rect r = tile(panel, i, all.size());
    const std::string action = all[i].action;
    ui.slot(r, UI::GOLD_DIM, screen.keys.held[action]);
    const double side = std::min(r.h - 34, r.w - 20);
    if (const Picture& p = icon(action)) ui.canvas.picture(p, {r.x + (r.w - side) / 2, r.y + 8, side, side});
    const double wide = ui.canvas.width(ui.t(all[i].label), {.size = 14});
    ui.text({r.x, r.bottom() - 9}, all[i].label, 14 * std::min(1.0, (r.w - 8) / wide), UI::TEXT, CENTRE, r.w);
    if (const i64 points = screen.player->growth.skills_left(screen.player->level); action == "skills" && points > 0)
      badge({r.right() - 16, r.y + 14}, phrase("+%d", points), UI::GOLD);
  }
}

Task<> TouchControls::tap_the_menu() {
  co_await after(TRIAL_AT);
  open = true;
  co_await after(2.5);
  vec2 at;
  {
    const auto held = screen.hud->scaled();
    at = screen.ui.canvas.on_screen(tile(menu_panel(), 0, tiles().size())).middle();
  }
  for (const bool down : {true, false}) {
    screen.window.put({.kind = Event::FINGER, .down = down, .finger = 5, .at = at});
    co_await after(0.2);
  }
  say("AUTOTEST touch menu tapped Inventar: bag %s", screen.windows->is_open("bag") ? "true" : "false");
}

void add_touch_controls(Screen& screen) {
  if (!screen.ui.fingers()) return;
  screen.ui.layers.add(UI::HUD, [touch = std::make_shared<TouchControls>(screen)] {});
}
