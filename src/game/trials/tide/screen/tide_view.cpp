#include "game/trials/tide/screen/tide_view.h"
#include "engine/base/contains.h"
#include "engine/base/random.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/known.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/trials/screen/draped.h"
#include "engine/sound/made.h"
#include "game/trials/tide/tide.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"

namespace {
constexpr double HUMS = 4;               // seconds, each as the last one sinks
constexpr Color VIOLET{0.85, 0.25, 1}, CYAN{0.2, 0.95, 1}, GREEN{0.5, 1, 0.6};

class TideView {
 public:
  explicit TideView(Screen& s) : s(s), tide(s, [this](const s_tide* now) { change(now); }) {
    for (const char* look : {"rift", "rift_floor"}) s.art.looks.warm(draw::Material(look));
    hum = made_sound(s.sound, HUMS, [](double t) {
      const double fifth = 0.30 * std::sin(TAU * 98 * t) + 0.22 * std::sin(TAU * 147.4 * t) + 0.08 * std::sin(TAU * 294 * t);
      const double swells = std::sin(PI * t / HUMS), beats = 0.8 + 0.2 * std::sin(TAU * 3 * t);
      return fifth * swells * beats;
    });
    s.maps->marks.add(Maps::EVENTS, [this](MapView& map) { mark(map); });
    s.maps->lines.add(Maps::TIDE, [this] { return line(); });
    s.guide->goals.add(Guide::EVENTS, [this](Guide::Goals& goals) { lead(goals); });
    const auto touched = [this](const Mob& m) { return tide && contains(tide->touched, m.number); };
    s.fight->mobs.sheens.add(Mobs::TIDE, [touched](const Mob& m) { return touched(m) ? std::optional(VIOLET.faded(0.5)) : std::nullopt; });
    s.fight->mobs.neon.add(touched);
    s.steps[Screen::AFTER_CAMERA].add([this](double dt) { if (this->s.scenery && this->s.scenery->light) step(this->s.scenery->light->now, dt); });
  }

 private:
  struct Rift { draw::Piece root; draw::Thing cubes; };

  void mark(MapView& map) const {
    if (!tide || !map.shows(maps::VALLEY)) return;
    const Color color = VIOLET.toward(CYAN, 0.5 + 0.5 * std::sin(4 * s.main.clock));
    for (const s_tide::Rift& r : tide->rifts) map.beacon({r.at.x, r.at.z}, "⟋", 16, color);
  }
  void lead(Guide::Goals& goals) const {
    if (!tide || tide->rifts.empty()) return;
    const auto nearer = [this](const s_tide::Rift& a, const s_tide::Rift& b) {
      return level_distance(a.at, s.drawn_at) < level_distance(b.at, s.drawn_at);
    };
    const vec3 at = std::min_element(tide->rifts.begin(), tide->rifts.end(), nearer)->at;
    goals.push_back({.id = "rift", .name = "Cea mai apropiată ruptură", .at = dvec2(at.x, at.z)});
  }
  Maps::Line line() const {
    const i64 level = tide ? nearest(tide->level * 100) : 0;
    if (std::abs(level) < 5) return {};
    return level > 0 ? Maps::Line{phrase("Marea neon: +%d%%", level), VIOLET} : Maps::Line{phrase("Neonul se retrage: %d%%", level), GREEN};
  }

  void change(const s_tide* now) {
    if (!now) return rifts.clear();
    std::erase_if(rifts, [now](const auto& shown) {
      return std::none_of(now->rifts.begin(), now->rifts.end(), [&](const s_tide::Rift& r) { return r.index == shown.first; });
    });
    for (const s_tide::Rift& r : now->rifts) if (!rifts.contains(r.index)) rifts[r.index] = open(r.at);
  }
  Rift open(const vec3& at) const {
    Rift r{s.scene.add(at), {}};
    const auto pane = s.art.once("rift", [](draw::Art& a) { return a.shape(draw::quad({2.4f, 9}), draw::Material("rift")); });
    for (const double turn : {0.0, PI / 2}) r.root.add(pane, {}, vec3(0, 4.6f, 0)).turn(turn);
    r.root.add(s.art.shape(draped(s.main.world.ground, at, 14), draw::Material("rift_floor")));
    r.root.lamp(vec3(0, 3.5f, 0), Vfx::linear(VIOLET) * 12, 16);
    if (s.ui.light()) return r;
    r.cubes = r.root.add(s.art.once("rift cube", [](draw::Art& a) { return a.shape(draw::box(), draw::Material("plain unlit shadowless")); }));
    std::vector<draw::Copy> all;
    Random random(18);
    for (int i = 0; i < 18; ++i) {
      const double a = TAU * i / 18, far = random.real(2, 4.5), up = random.real(0.8, 7.5), side = random.real(0.12, 0.3);
      all.emplace_back(vec3(std::cos(a) * far, up, std::sin(a) * far), side,
                       glm::angleAxis(float(random.real(0, TAU)), normal(vec3(1, float(i), 2))), Vfx::linear(i % 2 ? CYAN : VIOLET) * 2.2);
    }
    r.cubes.copies(all);
    return r;
  }

  void step(Lights& now, double dt) {
    const vec3& eye = s.view.camera.at;
    double neon = tide ? clamp(tide->level, 0, 1) * 0.3 : 0;
    if (tide) for (const s_tide::Rift& r : tide->rifts) neon = std::max(neon, clamp(1 - (level_distance(eye, r.at) - 15) / 60, 0, 1) * 0.75);
    now.neon += clamp(neon - now.neon, -0.5 * dt, 0.5 * dt);
    hums_in -= dt;
    for (auto& [index, rift] : rifts) {
      rift.cubes.turn(0.6 * s.main.clock);
      if (hums_in <= 0) s.sound.play_at(rift.root.at(), hum, {.db = -4, .close = 5, .reach = 32});
    }
    if (hums_in <= 0) hums_in = HUMS / 2;
  }

  Screen& s;
  Clip hum;
  double hums_in = 0;                    // seconds
  std::map<i64, Rift> rifts;             // by their indexes
  Known<s_tide> tide;
};
}  // namespace

void add_tide(Screen& s) { s.features.make<TideView>(s); }
