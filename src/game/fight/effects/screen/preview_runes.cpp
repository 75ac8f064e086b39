// `--runefx=hit_gh,smash_fo,hy_fopx@8`: what weapons' runes do, one after another before the own character; whole hybrids at the spot
// that `--look=` names.
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/preview.h"
#include "game/fight/hybrids/effects.h"
#include "game/hub/screen/screen.h"
#include "game/things/runes/runes.h"

namespace {
const Switch SWITCH{"--runefx=smash_gh,rain_fo,hy_sagl@10", "what weapons' runes do, each 1.6 s; whole hybrids (hy_) at the spot of --look"};
constexpr double EVERY = 1.6;  // seconds
const vec3 UP(0, 1, 0);

/// Places before somebody, on the ground.
struct Before {
  const Vfx& fx;
  vec3 at;
  double facing;
  vec3 operator()(double forward, double left = 0) const {
    const vec3 f = facing_of(facing);
    return fx.ground(at + f * forward + vec3(f.z, 0, -f.x) * left);
  }
};

PixelRain rain(const Before& at, const std::string& e, i64 step) {
  PixelRain r{e, at(0), {}, {}, step};
  for (int i = 0; i < 9; ++i) {
    r.spots.push_back(at(2.6 * std::sqrt((i + 0.5) / 9) * std::cos(2.4 * i), 2.6 * std::sqrt((i + 0.5) / 9) * std::sin(2.4 * i)));
    r.times.push_back(0.25 + 0.1 * i);
  }
  return r;
}
LaserBeams beams(const Before& at, const std::string& e, i64 step) {
  return {e, at(0) + UP, {at(5, 5) + UP, at(5, -5) + UP, at(-5, 5) + UP, at(-5, -5) + UP}, step};
}
std::vector<vec3> foes(const Before& at) { return {at(0.9, 1.4), at(1.2, -1.3), at(-1.4, 0.2)}; }

Task<> echoes(Stage& on, GlitchEcho e, double after_seconds) {
  on.reports.play(GlitchMark{e.element, e.at, e.radius});
  co_await after(after_seconds);
  on.reports.play(e);
}
std::vector<vec3> chests(const Before& at) {
  std::vector<vec3> all = foes(at);
  for (vec3& a : all) a += UP * 0.9f;
  return all;
}

void hybrid(Stage& on, const std::string& rune, const std::string& chip, const Before& at) {
  const Effects& e = on.reports;
  const runes::Engraving* own = runes::find(rune);
  if (!own) return;
  on.fx.sigil(at(0), 2.2, own->color, 1.6, 3);
  e.play(RuneSkin{rune, "smash", at(-1.3), at.facing, 2, 1});
  if (chip == runes::PIXEL) e.play(rain(at, rune, 3));
  if (chip == runes::GLITCH) on.fx.run(echoes(on, {rune, at(0), 2.6, chests(at), 3}, 0.35));
  if (chip == runes::LASER) e.play(beams(at, rune, 3));
  if (chip != runes::VIRUS) return;
  vec3 from = at(0) + UP;
  for (const vec3 foe : foes(at)) {
    e.play(PlagueMark{rune, foe, 1.4});
    e.play(PlagueLeaps{rune, from, foe + UP * 0.9f});
    from = foe + UP * 0.9f;
  }
}

void one(Stage& on, const std::string& what, const std::string& rune, const Before& me, Peer who) {
  const Effects& e = on.reports;
  const Before at{me.fx, me(3), me.facing};
  const vec3 chest = at(0) + UP * 0.9f, beside = at(0.5, 2.5) + UP * 0.9f;
  constexpr i64 STEP = 2;
  if (what == "hit") e.play(RuneStrikes{rune, chest});
  if (what == "arc") e.play(StormLeaps{"fu", chest, beside});
  if (what == "drain") e.play(BloodDrunk{"sa", chest, who});
  if (what == "pop") e.play(PixelsPop{"px", chest, rune});
  if (what == "glitch") e.play(BlowEchoes{rune, chest});
  if (what == "beam") e.play(LaserPierces{"la", chest, at(5) + UP * 0.9f});
  if (what == "infect") e.play(VirusLeaps{"vi", chest, beside});
  if (what == "rain") e.play(rain(at, rune, STEP));
  if (what == "echo") on.fx.run(echoes(on, {rune, at(0), 2.6, chests(at), STEP}, 0.65));
  if (what == "beams") e.play(beams(at, rune, STEP));
  if (what == "virus") {
    e.play(PlagueMark{rune, at(0), 1.4});
    e.play(PlagueLeaps{rune, chest, beside});
  }
  if (what == "pxmeteor" || what == "meteor") e.play(RuneMeteor{rune, at(0), 1, STEP, what == "meteor" ? "la" : "px"});
  constexpr std::string_view SKINS[] = {"smash", "cleave", "dash", "slide", "trap"};
  if (contains(SKINS, what)) e.play(RuneSkin{rune, what, me(1.3), me.facing, STEP, 1, who});
  if (what == "bolt") e.play(Missile{"r_" + rune, me(0.5) + UP * 1.4f, me(9) + UP * 0.8f, 0.45, STEP});
}

void play(Stage& on, const std::string& kind) {
  const Arguments& args = on.screen.main.args;
  if (kind.starts_with("hy_") && kind.size() == 7) {
    const std::vector<double> spot = args.reals("--look=");
    if (spot.size() >= 2) hybrid(on, kind.substr(3, 2), kind.substr(5), {on.fx, {float(spot[0]), 0, float(spot[1])}, (spot.size() > 3 ? spot[3] : 0) + PI});
    return;
  }
  const DrawnBody* me = on.screen.player ? on.screen.bodies.of(on.screen.player) : nullptr;
  if (!me) return;
  const size_t n = kind.size();
  const bool named = n > 2 && runes::find(std::string_view(kind).substr(n - 2));
  one(on, n > 3 && kind[n - 3] == '_' ? kind.substr(0, n - 3) : kind, named ? kind.substr(n - 2) : "fo", {on.fx, me->at, on.facing(*me)}, on.screen.player->id);
}
}  // namespace

void preview_runes(EffectPreview& with) {
  Stage& on = with.on;
  const std::string wish = on.screen.main.args.text("--runefx=");
  if (wish.empty()) return;
  const size_t sign = wish.find('@');
  std::vector<std::string> kinds;
  for (const std::string_view k : split(std::string_view(wish).substr(0, sign), ',')) if (!k.empty()) kinds.emplace_back(k);
  const double begins = sign == std::string::npos ? 10 : to_real(std::string_view(wish).substr(sign + 1));
  with.length = EVERY * double(kinds.size());
  on.screen.steps[Screen::AFTER_BODIES].add(Screen::EFFECTS, [&with, kinds, begins, played = -1](double) mutable {
    const double t = with.on.screen.main.clock - begins;
    const int i = int(std::floor(t / EVERY));
    if (t < 0 || i <= played || i >= int(kinds.size())) return;
    if (played < 0) with.began = begins;
    played = i;
    say("RUNEFX %s t=%.2f", kinds[size_t(i)], with.on.screen.main.clock);
    play(with.on, kinds[size_t(i)]);
  });
}
