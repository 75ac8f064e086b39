// The duties of a camp's monsters: signs under them, what a shield-bearer covers, calls for help, thrown snares.
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/log.h"
#include "game/fight/duties/duties.h"
#include "game/fight/duties/effects.h"
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/lasting.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/fight/skills/effects.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr double SEEN = 70, MET = 22, COVERS = 7.5;  // metres
const vec3 UP(0, 1, 0);
const Color& color_of(Duty d) { return duties::row(d).color; }
Duty duty_of(const Mob& m) { return duties::of(m.entry.tags["duty"].text()); }
double girth(const Mob& m) { return m.size * (m.row().look.shape == Kind::QUAD ? 0.62 : 1); }
double height(const Mob& m) { return (m.row().look.shape == Kind::HUMAN ? 1.15 : 0.55) * std::max(0.6, girth(m)); }

/// What is seen of duties all the time, and what lasts of their moments.
class Duties {
 public:
  explicit Duties(Stage& on)
      : on(on),
        fx(on.fx),
        marks(fx.lights.batch("duties", [](draw::Art& art) {
          return art.shape(draw::plane(vec2(2)), draw::Material("duty", {}, draw::Material::LIGHTS - 2));
        })) {}

  void show() {
    std::map<std::string, const Mob*> bearers;
    on.mobs.each([&](const Mob& m) {
      const Duty d = m.is_alive() && distance(m.at, fx.scene.watched) < SEEN ? duty_of(m) : Duty::NONE;
      if (d == Duty::NONE) return;
      const double hurt = 1 - double(m.last.hp) / double(std::max<i64>(1, m.last.max_hp));
      mark(m.at, clamp(1.05 * std::max(1.0, girth(m)), 1, 2.4), d, d == Duty::BLESTEMAT ? 1.6 + 11 * hurt : 1.6, m.facing);
      if (d == Duty::SCUTIER) bearers[m.entry.tags["camp_id"].text()] = &m;
      if (distance(m.at, on.screen.drawn_at) < MET) meet(m, d);
    });
    if (bearers.empty()) return;
    on.mobs.each([&](const Mob& m) {
      const std::string camp = m.entry.tags["camp_id"].text();
      const auto found = camp.empty() || !m.is_alive() ? bearers.end() : bearers.find(camp);
      if (found != bearers.end() && found->second != &m && distance(found->second->at, m.at) < COVERS) cover(m, *found->second);
    });
  }

  void mark(vec3 at, double size, Duty d, double beat, double facing = 0) {
    const vec3 z = facing_of(facing), x(z.z, 0, -z.x);
    const auto slope = [&](vec3 way) { return (fx.ground(at + way * size) - fx.ground(at - way * size)) * 0.5f; };
    const vec3 across = slope(x), along = slope(z);
    const mat4 lies(vec4(across, 0), vec4(normal(glm::cross(along, across)), 0), vec4(along, 0), vec4(fx.ground(at) + UP * 0.07f, 1));
    marks.add(draw::Copy(lies, Vfx::linear(color_of(d)) * 1.4, vec4(float(int(d)), float(modulo(beat * fx.clock, TAU)), 0, 0)), size);
  }

  std::map<i64, double> covered_at;  // by monster: when a blow on it was halved
  Lasting<> calls;

 private:
  void cover(const Mob& m, const Mob& bearer) {
    const auto hit = covered_at.find(m.number);
    const double flare = hit == covered_at.end() ? 0 : clamp(1 - (fx.clock - hit->second) / 0.35, 0, 1), h = height(m);
    const Color light = Vfx::linear(color_of(Duty::SCUTIER));
    const float wide = float(clamp(0.5 * h, 0.4, 1.3));
    fx.lights.shell(glm::translate(mat4(1), m.at + UP * h) * glm::scale(mat4(1), vec3(wide, float(0.92 * h), wide)), h, light * (0.12 + 1.4 * flare));
    std::array<vec3, 13> link;
    const vec3 from = bearer.at + UP * (1.1 * height(bearer)), to = m.at + UP * h;
    for (size_t i = 0; i < link.size(); ++i) link[i] = glm::mix(from, to, float(i) / 12) + UP * (0.18 * std::sin(PI * double(i) / 12));
    fx.lights.ribbon(link, 0.05 + 0.08 * flare, light * (0.35 + 0.15 * std::sin(7 * fx.clock) + 1.2 * flare));
  }

  /// Who comes near a duty for the first time on this computer is told what it does.
  void meet(const Mob& m, Duty d) {
    if (std::exchange(met[size_t(d)], true)) return;
    const DutyRow& row = duties::row(d);
    const bool known = on.screen.settings.get("duties", row.key).flag();
    say("SCREEN duty met: %s (%s) at (%.0f, %.0f, %.0f)%s", row.key, m.row().key, m.at.x, m.at.y, m.at.z, known ? " (known)" : "");
    if (known) return;
    on.screen.settings.set("duties", row.key, true);
    on.screen.settings.save();
    on.screen.notices.show(phrase("Monstru cu rol: %s. %s", on.screen.ui.t(std::string(duties::title(d, m.row()))), on.screen.ui.t(row.tip)));
  }
  std::array<bool, std::size(DUTIES)> met{};

  Stage& on;
  Vfx& fx;
  Batch& marks;
};

Task<> call(Stage& on, i64 monster, std::shared_ptr<Until> called, double seconds) {
  Vfx& fx = on.fx;
  constexpr double RADIUS = 2.4;
  const Color light = Vfx::linear(color_of(Duty::VESTITOR));
  for (double t = 0; t < seconds + 0.5 && fx.clock < called->until;) {
    const Mob* m = on.mobs.find(monster);
    if (!m || !m->is_alive()) co_return;
    fx.lights.sign(Sign::WARNING, fx.lights.lay(m->at, 1.04 * RADIUS), light * 1.5, std::min(1.0, t / seconds));
    fx.lights.column(fx.ground(m->at), 0.55, 7 * smoothstep(0, 0.5, t), light * (0.9 + 0.3 * std::sin(9 * t)), 0.3);
    for (int k = 0; k < 3; ++k) {  // what is called out, again and again
      const double x = modulo(1.1 * t + k / 3.0, 1.0);
      fx.lights.shell(glm::translate(mat4(1), m->at + UP * 1.3f) * glm::scale(mat4(1), vec3(float(0.4 + 2.2 * x))), 2.6, light * (0.5 * sqr(1 - x)));
    }
    fx.lights.lamp(m->at + UP * 1.5f, light * 3, 7);
    const double dt = co_await next_step();
    t += dt;
  }
}

bool same(vec3 a, vec3 b) { return distance(a, b) < 0.02; }
struct Thrown { vec3 at; bool gone = false; };
using Snares = std::vector<std::shared_ptr<Thrown>>;

Task<> snare(Stage& on, std::shared_ptr<Duties> duties, std::shared_ptr<Snares> all, std::shared_ptr<Thrown> thrown, SnareLaid s) {
  co_await after(0.8 * s.arming);
  if (!thrown->gone) on.reports.play(TrapLaid{s.at, s.life, 0});
  const double until = on.fx.clock + s.life + 1;
  for (double t = 0; !thrown->gone && on.fx.clock < until;) {
    duties->mark(s.at, 1.1 * (0.4 + 0.6 * smoothstep(0, 0.25, t)), Duty::CAPCANAR, 5);
    const double dt = co_await next_step();
    t += dt;
  }
  std::erase(*all, thrown);
}
}  // namespace

void draw_duties(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  const auto duties = std::make_shared<Duties>(on);
  on.screen.steps[Screen::AFTER_BODIES].add(Screen::EFFECTS, [&on, duties](double) { if (on.screen.player) duties->show(); });
  hear.on<Covered>([&, duties](const Covered& c) {
    const Mob* m = on.mobs.find(c.monster);
    if (!m || !m->shown()) return;
    duties->covered_at[c.monster] = fx.clock;
    fx.flash(m->at + UP * height(*m), 0.9, color_of(Duty::SCUTIER), 0.16);
  });
  hear.on<CallBegun>([&, duties](const CallBegun& c) {
    if (!on.mobs.find(c.monster)) return;
    fx.run(call(on, c.monster, duties->calls.begin(c.monster, {1e9}), std::max(0.05, c.seconds)));
  });
  hear.on<CallBroken>([&, duties](const CallBroken& c) {
    duties->calls.end(c.monster);
    if (const Mob* m = on.mobs.find(c.monster)) fx.streaks(m->at + UP * 1.4f, {0.9, 0.85, 0.7}, 14, 5);
  });
  hear.on<CallMade>([&, duties](const CallMade& c) {
    duties->calls.end(c.monster);
    const Mob* m = on.mobs.find(c.monster);
    if (!m) return;
    draw_burst(on, m->at, 4.5, "call", 1);
    fx.ring(m->at, 14, color_of(Duty::VESTITOR) * 0.7, 0.9);
  });
  const auto snares = std::make_shared<Snares>();
  hear.on<SnareLaid>([&, duties, snares](const SnareLaid& s) {
    draw_missile(on, "snare", s.from + UP * 1.2f, s.at + UP * 0.2f, 0.8 * s.arming, 0);
    const auto thrown = std::make_shared<Thrown>(Thrown{s.at});
    snares->push_back(thrown);
    fx.run(snare(on, duties, snares, thrown, s));
  });
  hear.on<SnareGone>([&, snares](const SnareGone& s) {
    for (const auto& t : *snares) if (same(t->at, s.at)) t->gone = true;
    on.reports.play(TrapGone{s.at, s.sprung, 0});
    if (s.sprung) fx.flash(s.at + UP * 0.5f, 1.4, color_of(Duty::CAPCANAR), 0.25, 2);
  });
}
