#include "game/trials/meteors/screen/meteor_view.h"
#include "engine/base/contains.h"
#include "game/fight/effects/screen/stage.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/known.h"
#include "game/land/district/place.h"
#include "game/land/places/closed.h"
#include "game/trials/meteors/meteors.h"
#include "game/trials/screen/draped.h"
#include "engine/sound/made.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"

namespace {
constexpr Color EARTH{0.42, 0.36, 0.28, 0.8};
constexpr double TAIL = 60, SMOKE = 150; // metres
constexpr double SOUNDS = 3;             // seconds before it lands
constexpr int POINTS = 48;
constexpr double AFAR = 1e6;             // metres: phones leave out small things long before that
constexpr double COLUMN = 130, COLUMN_SEEN = 1100, COLUMN_RISES = 7;  // metres; seconds until it stands

class MeteorView {
 public:
  explicit MeteorView(Screen& s) : s(s), here(s, [this](const s_meteor* now) { change(now); }) {
    for (const char* look : {"falling_star", "scorch", "neon_rock", "smoke_trail", "smoke_column"}) s.art.looks.warm(draw::Material(look));
    s.maps->marks.add(Maps::EVENTS, [this](MapView& map) { if (here && map.shows(maps::sheet_of(here->at.x, here->at.z))) mark(map); });
    s.guide->goals.add(Guide::EVENTS, [this](Guide::Goals& goals) {
      if (here) goals.push_back({.id = "meteor", .name = "Meteorit neon", .at = at(), .arrived = 5});
    });
    s.fight->mobs.sheens.add(Mobs::METEOR, [this](const Mob& m) -> std::optional<Color> {
      if (here && contains(here->beasts, m.number)) return first().faded(0.5);
      return {};
    });
    comes = made_sound(s.sound, SOUNDS, [](double t) {  // it rises as it nears
      const double k = t / SOUNDS, turns = TAU * (140 * t + 60 * t * t * t);
      return (0.5 * std::sin(turns) + 0.3 * std::sin(2.01 * turns) * std::sin(37 * t)) * k * k * std::min(1.0, 12 * (1 - k));
    });
    s.steps[Screen::AFTER_CAMERA].add([this](double) {
      if (here && !here->stands && streak) fall();
      if (column) smoulder();
    });
  }

 private:
  dvec2 at() const { return {here->at.x, here->at.z}; }
  const Color& first() const { return meteors::SORTS[here->sort].colors[0]; }
  const Color& second() const { return meteors::SORTS[here->sort].colors[1]; }

  void change(const s_meteor* now) {
    const i64 before = std::exchange(number, now ? now->number : 0);
    const bool fell = before == number && streak;
    if (before != number || (now && now->stands)) streak = {};
    if (before != number) burnt = {}, column = {}, fumes = {};
    if (!now) return;
    if (!now->stands) begin_fall();
    else if (!burnt) {
      if (fell) strike();
      burnt = s.scene.add(s.art.shape(draped(s.main.world.ground, now->at, 12), draw::Material("scorch", {{"tint", linear(first(), 2)}})), {}, now->at);
      column = s.scene.add(s.art.quad(), draw::Material("smoke_column", {{"tint", linear(first(), 0.45)}}));
      column.range(0, AFAR);
      fumes = draw::Piece(s.scene.let_out(smouldering(!fell), now->at + vec3(0, 2, 0)));
      struck = fell ? s.main.clock : -COLUMN_RISES;
    }
  }
  /// A comet; letters have one of dots, which nobody finds on a map.
  void mark(MapView& map) const {
    const vec2 place = map.at(at());
    const std::optional<vec2> head = map.sees(place) ? place : map.rim(place);
    if (!head) return;
    const double k = map.size(1.25, 1);
    Canvas& canvas = map.ui.canvas;
    for (const vec2 tail : {vec2(4, -11), vec2(11, -4), vec2(11, -11)}) canvas.line(*head, *head + tail * float(k), 4 * k, black(0.8), black(0));
    for (const vec2 tail : {vec2(4, -11), vec2(11, -4), vec2(11, -11)}) canvas.line(*head, *head + tail * float(k), 2 * k, first(), second().faded(0.2));
    canvas.disc(*head, 4.5 * k, black(0.8));
    canvas.disc(*head, 3.5 * k, first());
    canvas.disc(*head, 1.5 * k, Color(1, 1, 1));
  }
  static vec4 linear(const Color& c, double strength) {
    const Color l = Vfx::linear(c);
    return {l.r, l.g, l.b, float(strength)};
  }

  void begin_fall() {
    if (streak) return;
    const vec3 seen_from = s.player ? s.drawn_at : here->at + vec3(0, 0, 50), way = (seen_from - here->at) * vec3(1, 0, 1);
    const vec3 u = length(way) < 0.1 ? vec3(0, 0, 1) : normal(way), aside(-u.z, 0, u.x);
    from = here->at + aside * 170.f - u * 210.f + vec3(0, 75, 0);
    for (float k = 0.2f; k <= 1; k += 0.1f) {  // over the mountains, as he sees them
      const vec3 way = glm::mix(seen_from, from, k);
      from.y = std::min(280.f, std::max(from.y, seen_from.y + (float(s.main.world.ground.height_at(way.x, way.z)) + 12 - seen_from.y) / k));
    }
    streak = s.scene.add();
    halo = streak.add(s.art.quad(), draw::Material("falling_star", {{"tint", linear(first(), 8)}}));
    core = streak.add(s.art.once("meteor head", [](draw::Art& a) {
      return a.shape(draw::sphere(1.2, 2.4), draw::Material("plain unlit unfogged shadowless", {{"tint", Color(5, 4.6, 6)}}));
    }));
    smoke = streak.add(s.art.once("meteor smoke", [](draw::Art& a) { return a.shape(draw::ribbon(POINTS), draw::Material("smoke_trail")); }));
    const auto ribbon = s.art.once("meteor tail", [](draw::Art& a) { return a.shape(draw::ribbon(POINTS)); });
    tail = streak.add(ribbon, draw::Material("strip unfogged", {{"tint", Color(4, 4, 4)}}));
    for (draw::Thing* t : {&halo, &core, &smoke, &tail}) t->range(0, AFAR);
  }
  void fall() {
    const double left = here->seconds - here.age(), k = clamp(1 - left / meteors::FALLS, 0, 1);
    if (left <= SOUNDS && heard != number) s.sound.play_at(here->at, comes, {.close = 25, .reach = 90});
    if (left <= SOUNDS) heard = number;
    const vec3 to = here->at + vec3(0, 1, 0), head = glm::mix(from, to, float(k * k)), back = normal(from - to);
    const double far = distance(head, here->at), whole_size = clamp((far - 60) / 80, 0, 1), bright = clamp(far / 40, 0, 1);
    const vec3& eye = s.view.camera.at;
    const bool seen = !district::contains(eye.x, eye.z);
    halo.show(seen && whole_size > 0), core.show(seen && whole_size > 0), tail.show(seen), smoke.show(seen);
    halo.place(head), core.place(head);
    halo.scale(14 * whole_size * (0.92 + 0.08 * std::sin(41 * s.main.clock))), core.scale(whole_size);
    draw_smoke(head, back);
    draw_tail(head, back, bright);
  }
  void draw_smoke(const vec3& head, const vec3& back) {
    std::array<draw::StripPoint, POINTS> points;
    const double trail = std::min<double>(SMOKE, distance(from, head));
    for (int i = 0; i < POINTS; ++i) {
      const double u = i / (POINTS - 1.0);
      const vec3 place = head + back * float(trail * u) + vec3(0, float(16 * u * u), 0);
      const Color soot(0.035, 0.028, 0.05, 0.85 * (1 - u) * std::min(1.0, 12 * u + 0.3));
      points[size_t(i)] = {place, 2.5 + 6 * u, soot};
    }
    smoke.strip(points);
  }
  /// White at the head, then in the stone's first colour, and the second at its end.
  void draw_tail(const vec3& head, const vec3& back, double bright) {
    std::array<draw::StripPoint, POINTS> points;
    const Color near = Vfx::linear(first()), away = Vfx::linear(second());
    for (int i = 0; i < POINTS; ++i) {
      const double u = i / (POINTS - 1.0), ripple = 1 + 0.12 * std::sin(17 * u - 23 * s.main.clock);
      const Color burns = Color(1, 1, 1).toward(near, std::min(1.0, 5 * u)).toward(away, u) * bright;
      points[size_t(i)] = {head + back * float(TAIL * u), (2.4 - 2.1 * u) * ripple, burns.faded(1 - u)};
    }
    tail.strip(points);
  }

  /// What one sees of its smoke beside the stone.
  draw::Spray smouldering(bool for_long) const {
    return {.material = s.fight->vfx.puff, .count = 16, .life = 5, .vary = 0.3, .stream = true, .settled = for_long,
            .from = draw::Spray::BALL, .extent = vec3(0.8f), .spread = 12, .speed = {1, 1.8}, .pull = {0.1f, 0, 0.05f}, .swirl = 0.15,
            .size = {0.9, 1.5}, .sizes = {0.6, 1.8, 3.2},
            .color = Color(0.07, 0.065, 0.075, 0.5).toward(Vfx::linear(first()), 0.12), .colors = {{1, 1, 1, 0}, {}, {1, 1, 1, 0}},
            .angle = {0, 360}, .spin = {-20, 20}};
  }
  /// Its smoke stands as long as the stone does, for whoever looks up. Where the picture ends before that it stands nearer, and is as much
  /// smaller.
  void smoulder() {
    const vec3& eye = s.view.camera.at;
    const vec3 way = here->at - eye;
    const double far = length(way), k = std::min(1.0, 0.8 * s.view.camera.far / std::max(far, 1.0));
    column.show(far < COLUMN_SEEN && !district::contains(eye.x, eye.z) && !copy_at(dvec3(eye)));
    column.place(eye + (way + vec3(0, float(COLUMN / 2), 0)) * float(k));
    column.scale(vec3(0.4f, 1, 1) * float(COLUMN * k));
    column.set({"risen", std::min(1.0, 0.12 + 0.88 * (s.main.clock - struck) / COLUMN_RISES)});
  }

  void strike() const {
    const Stage& on = *s.fight->stage;
    Vfx& fx = on.fx;
    const vec3 g = fx.ground(here->at);
    const Color& c = first();
    fx.ring(g, 9, c.faded(0.8), 0.9);
    fx.ring(g, 10, c * 0.7, 0.7);
    if (s.player) s.rig.shake = std::max(s.rig.shake, 0.3 * (1 - distance(s.drawn_at, g) / 22));
    fx.dust(g, 40, 6, EARTH, 1.6);
    fx.streaks(g + vec3(0, 0.3f, 0), c * 1.6, 44, 11, true);
    fx.pillar(g, 1.2, 9, c * 0.8, 0.6);
    fx.embers(g, 24, 1.6, c);
    fx.flash(g + vec3(0, 2, 0), 3, c.toward({1, 1, 1}, 0.3), 0.5, 6);
    const double far = clamp(distance(s.view.camera.at, g) / 60, 0.15, 1);  // by day one sees it over the trees; it blinds nobody who stands there
    fx.flash(g + vec3(0, 6, 0), 34 * far, c.toward({1, 1, 1}, 0.6) * (5 * far), 0.7, 1);
    fx.pillar(g, 3, 70, c * 1.5, 1.4);
    fx.dust(g + vec3(0, 1, 0), 30, 3.5, {0.10, 0.085, 0.07, 0.9}, 2.6);
    on.sound(g, "hit", 10, 0.35);
  }

  Screen& s;
  Clip comes;
  i64 number = 0, heard = 0;             // the last one whose fall was heard
  vec3 from{0};
  draw::Piece streak, burnt, column, fumes;
  double struck = 0;                     // on the hub's clock
  draw::Thing halo, core, tail, smoke;
  Known<s_meteor> here;
};
}  // namespace

void add_meteors(Screen& s) { s.features.make<MeteorView>(s); }
