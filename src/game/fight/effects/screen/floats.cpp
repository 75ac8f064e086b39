#include "game/fight/effects/screen/floats.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr size_t MOST = 96;
constexpr double SEEN = 45;             // metres from the eye
constexpr double FADES = 0.35;          // the last seconds of its life
constexpr double WIDEST = 300;          // pixels
constexpr double NUMBER = 22, GROWN = 4, WORDS = 17;  // sizes; GROWN: how much larger a number is at first
constexpr double RIM = 3;
constexpr double LINE = 1.25;           // of a letter's size
constexpr double NEAR = 2.5, FAR = 9;   // metres from the own figure and his foe: what others do is written smaller
constexpr double SIZES[] = {1, 0.82, 0.65};  // few, for each letter is drawn anew for each

/// Where else it may stand, nearest first.
constexpr vec2 STEP{22, 16};
constexpr int STEPS = 6, FEW_STEPS = 2;  // FEW: for what others do
constexpr vec2 WAYS[] = {{0, -1}, {-1, -1}, {1, -1}, {-1, 0}, {1, 0}, {0, 1}};
constexpr int RISES = 9;                 // steps of a number: it rises before it goes aside
constexpr double AT_HIM = 1;             // metres over the ground: this number is the own figure's
constexpr float HALF_BODY = 30;          // pixels that it takes to either side

/// The names about a number of the own fight: it never stands nearer to another's than to that of whom it tells.
struct NamesAbout {
  std::optional<vec2> own;
  std::vector<vec2> others;

  NamesAbout(const Screen& screen, const vec3& at) {
    constexpr double SAME = 1.2, NEIGHBOURS = 12;  // metres
    const Mobs& mobs = screen.fight->mobs;
    const vec2 scale = screen.ui.size() / screen.view.size();
    const auto name = [&](const Mob& m) { return screen.view.project(m.at + vec3(0, m.label_height(), 0)); };
    const Mob* whose = nullptr;
    double least = SAME;
    mobs.each([&](const Mob& m) {
      const double away = level_distance(m.at, at);
      if (away >= least) return;
      least = away;
      whose = &m;
    });
    if (!whose) return;
    if (const auto place = name(*whose)) own = *place * scale;
    mobs.each([&](const Mob& m) {
      if (&m == whose || !m.last.alive || level_distance(m.at, at) > NEIGHBOURS) return;
      if (const auto place = name(m)) others.push_back(*place * scale);
    });
  }
  bool let(vec2 middle) const {
    return !own || std::all_of(others.begin(), others.end(), [&](vec2 other) { return distance(middle, *own) <= distance(middle, other); });
  }
};
}  // namespace

Floats::Channel Floats::channel_of(const FloatText& t) {
  if (t.channel == "reward") return REWARD;
  const size_t sign = t.text.starts_with('+') || t.text.starts_with('-');
  return t.text.size() > sign && t.text.find_first_not_of("0123456789", sign) == std::string::npos ? DAMAGE : STATUS;
}

void Floats::add(const FloatText& t) {
  const Channel c = channel_of(t);
  all.push_back({t.at, t.text, t.color, c, c == REWARD ? 1.8 : 1.2});
  if (all.size() > MOST) all.pop_front();
}

void Floats::step(double dt) {
  for (Float& f : all) f.age += dt;
  std::erase_if(all, [](const Float& f) { return f.age >= f.life; });
}

void Floats::warm(Screen& screen) {
  for (const double k : SIZES)
    for (double size = NUMBER; size <= NUMBER + GROWN; ++size)
      for (const double rim : {0.0, RIM}) screen.ui.letters.warm(BODY, size * k * screen.ui.zoom, rim * k * screen.ui.zoom, "0123456789+-");
}

void Floats::measure(Screen& screen, Float& f) {
  Canvas& canvas = screen.ui.canvas;
  const Mob* foe = screen.fight->picked.now();
  const double away = std::min<double>(distance(f.at, screen.drawn_at), foe ? distance(f.at, foe->at) : FAR);
  f.k = SIZES[whole(std::round(2 * smoothstep(NEAR, FAR, away)))];
  f.shown = f.channel == DAMAGE ? f.text : screen.ui.t(f.text);
  const double size = f.channel == DAMAGE ? NUMBER + GROWN : WORDS;
  Pen pen{.size = size};
  pen.width = std::min(WIDEST, canvas.width(f.shown, pen) + 1);
  f.width = pen.width;
  f.height = canvas.lines_height(f.shown, pen, size * LINE);
}

vec2 Floats::drift(const Float& f) {
  const float age = float(f.age);
  if (f.channel == DAMAGE) return {f.text.starts_with('-') ? -42 : 38, -36 * age};
  return f.channel == REWARD ? vec2(115, -48 - 28 * age) : vec2(0, -58 - 30 * age);
}

void Floats::draw(Screen& screen) {
  const vec2 window = screen.ui.size();
  const double above = std::min(154.0, 0.22 * window.y), below = std::min(146.0, 0.2 * window.y);
  const Rect area(12, above, window.x - 24, window.y - above - below);
  for (Float& f : all) if (f.width == 0) measure(screen, f);
  for (const bool own : {true, false})  // what others do takes the places that are left
    for (Float& f : all) if ((f.k == SIZES[0]) == own) draw(screen, f, area);
}

void Floats::draw(Screen& screen, Float& f, const Rect& area) {  // older ones keep their places
  UI& ui = screen.ui;
  const vec2 window = ui.size(), scale = window / screen.view.size();
  const bool his = f.text.starts_with('-') && level_distance(f.at, screen.drawn_at) < AT_HIM;
  if (his) f.at.x = screen.drawn_at.x, f.at.z = screen.drawn_at.z;  // it goes with him
  const auto pixel = screen.view.project(f.at);
  if (!pixel || distance(f.at, screen.view.camera.at) > SEEN) return;
  const vec2 anchor = *pixel * scale;
  if (!Rect(0, 0, window.x, window.y).holds(anchor)) return;
  const double size = f.channel == DAMAGE ? NUMBER + std::floor(GROWN * std::max(0.0, 1 - 7 * f.age)) : WORDS;
  const vec2 room = vec2(float(f.width) + 8, float(f.height) + 4) * float(f.k), wish = anchor + drift(f) * float(f.k) - room / 2.f;

  std::optional<Rect> place;
  const auto try_at = [&](vec2 offset) {
    const Rect r(wish.x + offset.x, wish.y + offset.y, room.x, room.y);
    if (r.x < area.x || r.y < area.y || r.right() > area.right() || r.bottom() > area.bottom() || !screen.hud->free(r, 3)) return;
    place = r;
    f.offset = offset;
  };
  const bool near = f.k == SIZES[0];
  if (near && f.channel == DAMAGE) {
    if (his) {  // beside his own body, from the head down: farther off it would be his foe's
      const float beside = HALF_BODY + room.x / 2 + 4, middle = drift(f).x * float(f.k);
      if (f.offset != vec2(0)) try_at(f.offset);
      for (int step = 0; step <= RISES; ++step)
        for (const float side : {-beside, beside}) if (!place) try_at({side - middle, STEP.y * float(step)});
    } else {
      const NamesAbout names(screen, f.at);
      const auto try_by_name = [&](vec2 offset) { if (!place && names.let(wish + offset + room / 2.f)) try_at(offset); };
      try_by_name(f.offset);
      for (const int side : {0, -1, 1, -2, 2})
        for (int step = 0; step <= RISES; ++step) try_by_name(STEP * vec2(side, -step));
    }
  } else {
    try_at(f.offset);
    if (!place) try_at(vec2(0));
    for (int step = 1; step <= (near ? STEPS : FEW_STEPS) && !place; ++step)
      for (const vec2 way : WAYS) if (!place) try_at(way * STEP * float(step));
  }
  if (!place) return;
  screen.hud->take(*place);

  const auto faded = ui.canvas.faded(std::min(1.0, (f.life - f.age) / FADES));
  const auto held = ui.canvas.scaled({place->x, place->y}, f.k);
  ui.canvas.lines({4, 2 + size}, f.shown, {.size = size, .color = f.color, .shadow = 0, .rim = RIM, .align = CENTRE, .width = f.width}, size * LINE);
}
