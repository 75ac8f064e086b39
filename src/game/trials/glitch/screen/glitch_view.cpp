#include "game/trials/glitch/screen/glitch_view.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/known.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/trials/glitch/glitch.h"
#include "game/trials/screen/pixels.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"

namespace {
using pixels::MAGENTA, pixels::CYAN;
constexpr double HIGH = 34, DEEP = 23;   // metres: the wall, and of it under the ground of the middle
constexpr double FADES = 2.5;            // seconds
constexpr int BITS = 45, SIDES = 96;

draw::Mesh wall_of(double radius) {
  draw::Mesh m;
  for (int i = 0; i <= SIDES; ++i) {
    const double way = TAU * i / SIDES;
    for (const double y : {0.0, HIGH})
      m.add(vec3(std::cos(way) * radius, y - DEEP, std::sin(way) * radius), {0, 0, 1}, {float(i) / SIDES, float(y)});
  }
  for (u32 i = 0; i < SIDES; ++i) m.quad(2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2);
  return m;
}

class GlitchView {
 public:
  explicit GlitchView(Screen& s) : s(s), glitch(s, [this](const s_glitch* now) { change(now); }) {
    s.art.looks.warm(draw::Material("glitch_wall"));
    s.maps->marks.add(Maps::EVENTS, [this](MapView& map) { if (glitch && map.shows(maps::VALLEY)) mark(map); });
    s.guide->goals.add(Guide::EVENTS, [this](Guide::Goals& goals) {
      if (glitch) goals.push_back({.id = "glitch", .name = "Zona glitch", .at = dvec2(glitch->at.x, glitch->at.z), .arrived = glitch->radius / 2});
    });
    s.fight->mobs.sheens.add(Mobs::GLITCH, [this](const Mob& m) { return inside(m) ? std::optional(MAGENTA.faded(0.45)) : std::nullopt; });
    s.steps[Screen::AFTER_CAMERA].add([this](double dt) { if (this->s.scenery && this->s.scenery->light) step(dt); });
  }

 private:
  struct Worn { draw::Piece visor, spine; };

  void mark(MapView& map) const {
    const dvec2 at(glitch->at.x, glitch->at.z);
    const Color pulses = MAGENTA.faded(0.6 + 0.4 * std::sin(5 * s.main.clock));
    if (!map.big() && !map.sees(at)) return map.beacon(at, "●", 12, pulses);
    const double r = glitch->radius;
    const dvec2 ends[] = {{r, 0}, {-r, 0}, {0, r}, {0, -r}};
    const bool whole = std::all_of(std::begin(ends), std::end(ends), [&](const dvec2& end) { return map.sees(at + end); });
    if (whole) map.ui.canvas.disc(map.at(at), r * map.look().scale, MAGENTA.faded(0.12));
    map.circle(at, r, pulses, 2);
    map.label(at, "GLITCH", 11, MAGENTA);
  }
  bool inside(const Mob& m) const {
    const auto shape = m.kind->look.shape;
    if (!glitch || !m.last.alive || shape == Kind::GLITCH_CORE || shape == Kind::PLAYER_GHOST) return false;
    return level_distance(m.at, glitch->at) <= glitch->radius;
  }

  void change(const s_glitch* now) {
    if (!now || vec3(zone) == vec3(now->at.x, now->at.z, now->radius)) return;
    zone = vec4(now->at.x, now->at.z, now->radius, 0);
    wall = s.scene.add(s.art.shape(wall_of(now->radius), draw::Material("glitch_wall")), {}, now->at);
  }

  void step(double dt) {
    there = clamp(there + (glitch ? dt : -dt) / FADES, 0, 1);
    s.art.looks.share("glitch_zone", {zone.x, zone.y, zone.z, there});  // its ground falls into squares
    if (s.scenery->woods) s.scenery->woods->glitch_trees(glitch ? zone : vec4(0));
    Lights& now = s.scenery->light->now;
    if (there <= 0) {
      wall = {};
      zone = vec4(0);
      worn.clear();
      now.glitch = 0;
      return;
    }
    wall.set({"size", vec4(380, HIGH, there, 0)});
    const double far = length(dvec2(s.view.camera.at.x - zone.x, s.view.camera.at.z - zone.y));
    now.glitch = clamp(1 - (far - 0.6 * zone.z) / 50, 0, 1) * there * 0.7;
    if (far < zone.z + 10 && !s.ui.light()) drift(dt);
    dress_in -= dt;
    if (dress_in <= 0) dress();
  }

  /// Pixels that rise round the player.
  void drift(double dt) {
    Vfx& fx = s.fight->vfx;
    const vec3 eye = s.view.camera.at;
    for (int i = 0; i < BITS; ++i) {
      vec3& bit = bits[size_t(i)];
      bit.y += float((0.4 + 0.3 * std::sin(i)) * dt);
      if (bit.y > 7 || bit == vec3(0)) {
        const double x = fx.random.real(-14, 14), z = fx.random.real(-14, 14);
        bit = {float(x), bit == vec3(0) ? float(fx.random.real(0, 7)) : 0.f, float(z)};
      }
      if (modulo(s.main.clock * (1.5 + 0.07 * i) + 0.31 * i, 1) <= 0.25) continue;
      const vec3 at = fx.ground(eye * vec3(1, 0, 1) + vec3(bit.x, eye.y, bit.z));
      pixels::show(fx, at + vec3(0, bit.y, 0), 0.12 * (0.5 + 0.8 * modulo(0.37 * i, 1)) * there, i);
    }
  }

  /// The city's implants grow on whoever walks there.
  void dress() {
    dress_in = 0.4;
    const draw::ModelPtr visor = s.art.soon("assets/fx/glitch_visor.glb"), spine = s.art.soon("assets/fx/glitch_spine.glb");
    if (!visor || !spine) return;
    std::erase_if(worn, [&](const auto& row) {
      const Mob* m = s.fight->mobs.find(row.first);
      return !m || !m->shown() || !inside(*m) || !row.second.visor;
    });
    s.fight->mobs.each([&](const Mob& seen) {
      Mob& m = *s.fight->mobs.find(seen.number);
      if (!inside(m) || worn.contains(m.number) || !m.figure()) return;
      worn[m.number] = implants(m, visor, spine);
    });
  }
  static Worn implants(Mob& m, const draw::ModelPtr& visor, const draw::ModelPtr& spine) {
    draw::Figure& body = *m.figure();
    const bool man = m.kind->look.shape == Kind::HUMAN;
    const auto hang = [&](const char* bone, const draw::ModelPtr& what, const vec3& off, const quat& turn, double scale) {
      const int number = body.model->skeleton.bone(bone);
      if (number < 0) return draw::Piece();
      draw::Piece piece(body.on_bone(number));
      const mat4& rest = body.model->skeleton.places[size_t(number)];
      draw::Thing thing = piece.add(what);
      thing.place(glm::inverse(rest) * glm::translate(mat4(1), vec3(rest[3]) + off) * glm::mat4_cast(turn) * glm::scale(mat4(1), vec3(float(scale))));
      thing.wear(draw::Material("neon_rock", {{"one", vec4(1, 0.04f, 0.6f, 3)}, {"two", vec4(0.02f, 0.84f, 1, 3)}}));
      thing.shadow(draw::Shadow::NONE);
      return piece;
    };
    const quat back = glm::angleAxis(float(PI), vec3(0, 1, 0)), along = glm::angleAxis(float(PI / 2), vec3(1, 0, 0));
    // In the figure's own axes: a beast's model is two metres high.
    if (man) return {hang("head", visor, {0, 0.06f, 0.14f}, {1, 0, 0, 0}, 0.26), hang("chest", spine, {0, 0, -0.18f}, back, 0.5)};
    return {hang("head", visor, {0, 0.12f, 0.16f}, {1, 0, 0, 0}, 0.5), hang("chest", spine, {0, 0.32f, -0.15f}, along, 1)};
  }

  Screen& s;
  vec4 zone{0};                          // its middle, x and z, and radius; also while it fades
  double there = 0, dress_in = 0;
  draw::Piece wall;
  std::array<vec3, BITS> bits{};         // from the eye, sideways; over the ground
  std::map<i64, Worn> worn;              // by monsters' numbers
  Known<s_glitch> glitch;
};
}  // namespace

void add_glitch(Screen& s) { s.features.make<GlitchView>(s); }
