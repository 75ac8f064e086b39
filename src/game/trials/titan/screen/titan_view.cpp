#include "game/trials/titan/screen/titan_view.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/effects/screen/stage.h"
#include "game/fight/monster/clips.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/known.h"
#include "engine/sound/made.h"
#include "game/trials/titan/titan.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
constexpr Color STONE{0.95, 0.6, 0.35}, EARTH{0.46, 0.42, 0.36, 0.6}, BLOW{1, 0.45, 0.2};
constexpr double FELT = 100;            // metres from his feet
constexpr double BEYOND = 0.8;          // metres that a blow reaches farther than he begins one

double noise_at(double t) { return 2 * modulo(std::sin(std::floor(t) * 12.9898) * 43758.5453, 1) - 1; }

class TitanView {
 public:
  explicit TitanView(Screen& s) : s(s), here(s) {
    step_of_stone = made_sound(s.sound, 1.1, [](double t) {  // a thud that sinks, and stones that settle after it
      const double sinks = TAU * (34 * t + 7 * (1 - std::exp(-6 * t))), gravel = noise_at(t * 9000) * std::exp(-7 * t);
      return std::tanh(2.2 * std::sin(sinks) * std::exp(-4.5 * t)) * 0.8 + 0.25 * gravel;
    });
    s.tracker->tell.add(Tracker::TITAN, [this](Tracker::Lines& lines) { if (here) lines.push_back(line()); });
    s.maps->marks.add(Maps::EVENTS, [this](MapView& map) {
      if (here && map.shows(maps::VALLEY)) map.beacon({here->at.x, here->at.z}, "☠", 18, {1, 0.35, 0.3});
    });
    s.guide->goals.add(Guide::TITAN, [this](Guide::Goals& goals) {
      if (here) goals.push_back({.id = "titan", .name = "Titanul", .at = dvec2(here->at.x, here->at.z), .arrived = 12});
    });
    s.quit_window->reasons.add(QuitWindow::TITAN, [this]() -> std::optional<QuitWindow::Reason> {
      if (!here) return {};
      return QuitWindow::Reason{.text = "Titanul e treaz chiar acum.", .color = UI::RED};
    });
    s.steps[Screen::AFTER_BODIES].add([this](double) {
      this->s.fight->mobs.each([this](const Mob& m) { if (m.row().world) follow(m); });
    });
  }

 private:
  Tracker::Line line() const {
    const i64 life = whole(here->life * 100), away = whole(level_distance(here->at, s.drawn_at));
    const int left = std::max(0, int(here->seconds - here.age()));
    const char* elsewhere = s.maps->channel > 1 ? "  - pe CH1 (F9)" : "";
    return {"☠", phrase("TITANUL - %d%% viață, %d m  (%d:%02d)%s", life, away, left / 60, left % 60, elsewhere), STONE, here->life};
  }
  void follow(const Mob& m) {
    if (was_alive && !m.last.alive) stomp(m, m.at, 1.6);
    was_alive = m.last.alive;
    const draw::Figure* body = m.shape->figure();
    if (!body || !m.last.alive) return;
    const double length = body->length(body->playing());
    const int half = m.last.anim == "walk" && length > 0 ? int(2 * body->position() / length) % 2 : -1;  // a foot meets the ground as each begins
    if (half >= 0 && half != foot && foot >= 0) stomp(m, body->at(half ? "toe_L" : "toe_R"), 1);
    foot = half;
    if (m.last.seq != seq) warn(m);
    seq = m.last.seq;
  }
  void stomp(const Mob& m, const vec3& at, double k) const {
    const Stage& on = *s.fight->stage;
    const vec3 floor = on.fx.ground(at);
    const double near = clamp(1 - distance(s.drawn_at, floor) / FELT, 0, 1);
    if (near <= 0) return;
    if (s.player) s.rig.shake = std::max(s.rig.shake, k * (0.05 + 0.3 * near * near));
    s.sound.play_at(floor, step_of_stone, {.db = 4 * k, .pitch = 1.15 - 0.15 * k, .close = 18, .reach = FELT});
    on.fx.let_out({.material = on.fx.puff, .count = int(26 * k), .life = 2.2, .vary = 0.4, .over = 0.08,
                   .from = draw::Spray::RING, .extent = {0.6f, 1.6f, 0.2f}, .way = {1, 0.3f, 0}, .spread = 180, .flat = 0.8,
                   .speed = {2, 5 * k}, .pull = {0, 0.5f, 0}, .slowing = {2, 4},
                   .size = {0.8, 1.7 * k}, .sizes = {0.5, 1.8, 2.6},
                   .color = EARTH, .colors = {{}, {1, 1, 1, 0.7}, {1, 1, 1, 0}}, .angle = {0, 360}},
                  floor + vec3(0, 0.4f, 0));
    on.fx.ring(floor, 1.6 * m.size * k, EARTH * 0.5, 0.5);
  }
  /// Whoever stands in it as it fills is struck.
  void warn(const Mob& m) const {
    for (const Kind::Attack& a : m.row().attacks) {
      if (m.last.anim != name_of(a.move)) continue;
      const AttackTimes times = attack_times(m.row(), a.move, clip_length(m.row(), a.move), std::max(0.1, m.last.rate));
      s.fight->vfx.warn(m.at, m.row().reach() + BEYOND, BLOW, times.lands);
      return;
    }
  }

  Screen& s;
  Known<s_titan> here;
  Clip step_of_stone;
  bool was_alive = false;
  int foot = -1;                        // that met the ground last
  i64 seq = 0;                          // of his moves
};
}  // namespace

void add_titan(Screen& s) { s.features.make<TitanView>(s); }
