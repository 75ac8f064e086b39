#include "game/academy/openday/screen/ada.h"
#include "engine/draw/particles.h"
#include "game/academy/link/screen/terminal_window.h"
#include "game/people/player/screen/figure.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double SEEN = 120, GREETS = 600;  // metres, seconds
constexpr Color PALE{0.45, 0.95, 1};
}  // namespace

Ada::Ada(Screen& s) : s(s), day(s) {
  s.features.need<AcademyWindow>().at_holo = [this](const vec3& at) { return here(at); };
  s.interaction.at_places.add(Interaction::HOLOGRAM, [this](const Player& me) { return talk(me); });
  s.hud->words.add(Hud::DISTRICT, [this](const Player& me) {
    if (figure) this->s.hud->say({figure->thing.at() + vec3(0, 2.15f, 0), here(me.position()) ? "G - vorbește cu Ada (Academia)" : "Ada", PALE});
  });
  s.steps[Screen::AFTER_BODIES].add([this](double dt) { step(dt); });
}

bool Ada::talk(const Player& me) {
  if (!here(me.position())) return false;
  if (s.main.clock - greeted >= GREETS) {
    greeted = s.main.clock;
    s.notices.show("Ada: Proba săptămânii e ușoară. Așa zice și ea.");
  }
  s.features.need<AcademyWindow>().open_away(AcademyTerminal::OPEN_DAY);
  return true;
}

void Ada::step(double dt) {
  const double away = length(openday::AT - dvec2(s.view.camera.at.x, s.view.camera.at.z));
  if (!day || !day->live || away > SEEN) return figure.reset(), light = {}, grains = {}, void();
  if (!figure && !appear()) return;
  // The lamp that draws her isn't the newest: now and then she slips aside for a blink.
  const double t = s.main.clock, blink = std::fmod(t, 7.3) < 0.09 ? 0.05 : 0;
  figure->thing.place(s.main.world.ground.on_ground({float(openday::AT.x + blink), 0, float(openday::AT.y)}, 0.06 + 0.03 * std::sin(1.3 * t)));
  figure->thing.fade(blink > 0 ? 0.5 : 0.04 + 0.04 * std::sin(9 * t));
  figure->advance(dt);
}

bool Ada::appear() {
  const draw::ModelPtr body = s.art.soon("assets/warrior.glb"), gown = s.art.soon("assets/outfits/set_ada.glb");
  if (!body || !gown) return false;
  figure = std::make_unique<draw::Figure>(s.scene, body, false, __FILE__);
  wear_outfit(*figure, gown);
  figure->thing.wear(draw::Material("ghost", {{"tint", Color(0.75, 1.5, 1.6, 0.95)}}));
  figure->thing.turn(PI);
  figure->play("idle", 0);
  const vec3 at = s.main.world.ground.on_ground({float(openday::AT.x), 0, float(openday::AT.y)}, 0.1);
  light = s.scene.lamp(at + vec3(0, 1.4f, 0), Color(0.3, 0.85, 1) * 2.2, 6);
  grains = draw::Piece(s.scene.let_out({
      .material = draw::Material("spark"),
      .count = 26,
      .life = 2.6,
      .vary = 0.4,
      .stream = true,
      .settled = true,
      .from = draw::Spray::RING,
      .extent = {0.2f, 0.5f, 0.05f},
      .spread = 6,
      .speed = {0.3, 0.8},
      .size = {0.02, 0.05},
      .sizes = {0, 1, 0.6, 0},
      .color = Color(0.4, 1.5, 2),
  }, at));
  return true;
}
