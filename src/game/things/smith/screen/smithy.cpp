#include "game/things/smith/screen/smithy.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/screen/villagers.h"

namespace {
constexpr struct { const char* kind; i64 variants; } SOUNDS[] = {{"anvil", 3}, {"quench", 1}, {"fail", 1}, {"charm", 1}, {"charm_keep", 1}};

Task<> flare(Vfx& fx, vec3 at, double strength) {
  constexpr double LIFE = 0.18;
  for (double t = 0; t < LIFE;) {
    fx.lights.lamp(at + vec3(0, 0.2f, 0), Color(1, 0.6, 0.25) * (1.5 * strength * (1 - t / LIFE)), 3);
    const double dt = co_await next_step();
    t += dt;
  }
}
}  // namespace

const Person* Smithy::person(std::string_view id) {
  const auto found = std::find_if(PEOPLE.begin(), PEOPLE.end(), [&](const Person& p) { return p.id == id && p.is("smith"); });
  return found == PEOPLE.end() ? nullptr : &*found;
}

vec3 Smithy::anvil(const Person& smith) const { return Villagers::iron(smith, screen.main.world, 0); }

bool Smithy::hammer(Hammering& work) const {
  const double now = screen.main.clock;
  for (; work.swung < work.beats.size() && now >= work.beats[work.swung] - Smith::HIT; ++work.swung)
    if (Smith* smith = screen.villagers->at_work<Smith>(work.smith->id)) smith->swing(now - work.beats[work.swung] + Smith::HIT);
  if (work.struck == work.beats.size() || now < work.beats[work.struck]) return false;
  ++work.struck;
  const vec3 at = anvil(*work.smith);
  sparks(at, work.sparks);
  sound("anvil", at);
  return true;
}

void Smithy::sparks(vec3 at, double strength) const {
  Vfx& fx = screen.fight->vfx;
  fx.let_out({
      .material = fx.streak,
      .count = int(110 * strength),
      .life = 0.7,
      .vary = 0.5,
      .over = 0.05,
      .spread = 75,
      .speed = {1.6, 4.2 * strength},
      .pull = {0, -9, 0},
      .slowing = {0.4, 1.2},
      .size = {0.008, 0.02},
      .sizes = {1, 0.25},
      .colors = {{3, 1.7, 0.5}, {2.6, 0.8, 0.08}, {1.6, 0.3, 0.02}, {0.9, 0.12, 0.01, 0}},
      .stretch = 4,
  }, at);
  fx.run(flare(fx, at, strength));
}

void Smithy::sound(std::string_view kind, vec3 at) const {
  Random& random = screen.fight->vfx.random;
  for (const auto& s : SOUNDS) {
    if (s.kind != kind) continue;
    const i64 variant = random.whole(0, s.variants - 1);
    const double pitch = random.real(0.95, 1.05);
    screen.sound.play_at(at, screen.sound.load(phrase("assets/sfx/forge/%s_%d.ogg", kind, variant)), {.pitch = pitch});
  }
}
