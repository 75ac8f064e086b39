#include "game/tales/feasts/screen/feast_moments.h"
#include "engine/draw/model.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr double SEEN = 60, SAILS = 0.75;  // metres; seconds from one place to the next
constexpr Color RED{1, 0.12, 0.1}, SNOW{1, 0.98, 0.95}, GARLIC{0.75, 1, 0.7}, PETALS{1, 0.9, 0.5}, EASTER{1, 0.85, 0.6};
}  // namespace

FeastMoments::FeastMoments(Screen& s, FeastSounds& sounds, std::function<vec3(const vec3&)> roof) : s(s), sounds(sounds), roof(std::move(roof)) {
  s.fight->effects.on<FeastDeed>([this](const FeastDeed& d) { if (distance(d.at, this->s.view.camera.at) < SEEN) show(d); });
  s.steps[Screen::AFTER_BODIES].add(Screen::MOVERS, [this](double dt) { tasks.step(dt); });
  s.hud->words.add(Hud::ABOUT, [this](const Player&) {
    const double now = this->s.main.clock;
    std::erase_if(greetings, [now](const Greeting& g) { return now > g.until; });
    for (const Greeting& g : greetings) if (now > g.from) this->s.hud->say({.at = g.at, .text = g.text, .color = EASTER, .size = 16, .weight = 700});
  });
}

void FeastMoments::show(const FeastDeed& d) {
  using feasts::Offer;
  Vfx& fx = s.fight->vfx;
  const vec3 hands = d.at + vec3(0, 1.4f, 0), between = glm::mix(d.at, d.to, 0.5f) + vec3(0, 1.35f, 0);
  const auto burst = [&](const vec3& at, Color color, int count, double speed) { fx.streaks(at, color, count, speed, true); };
  switch (d.what) {
    case Offer::RUB:
      burst(d.to, GARLIC, 14, 2.2);
      return sounds.play("clack", d.to, {.pitch = 0.7, .reach = 25});
    case Offer::TIE:
      burst(d.to - vec3(0, 0.6f, 0), RED, 9, 1.8);
      burst(d.to - vec3(0, 0.6f, 0), SNOW, 9, 1.8);
      return sounds.play("jingle", d.to, {.pitch = 0.8, .reach = 25});
    case Offer::PICK: case Offer::GIVE:
      burst(d.to, d.what == Offer::GIVE ? SNOW : PETALS, 10, 1.5);
      return sounds.play("jingle", d.to, {.pitch = 1.2, .reach = 20});
    case Offer::KNOCK:
      burst(between, RED, 16, 2.6);
      fx.flash(between, 0.6, {1, 0.8, 0.6}, 0.18);
      greetings.push_back({d.at + vec3(0, 2.5f, 0), "Hristos a înviat!", s.main.clock, s.main.clock + 2.4});
      greetings.push_back({d.to + vec3(0, 0.7f, 0), "Adevărat a înviat!", s.main.clock + 0.8, s.main.clock + 3.2});
      return sounds.play("clack", between, {.db = 3, .pitch = 1.7, .reach = 35});
    case Offer::POUR: return tasks.run(pour(*this, hands, d.to));
    case Offer::FEED:
      return tasks.run(sail(*this, "log", 1.1, {hands, d.to + vec3(0, 0.5f, 0)}, [this, at = d.to] {
        s.fight->vfx.embers(at + vec3(0, 0.8f, 0), 40, 1.8, {1, 0.5, 0.15});
        for (const double pitch : {0.6, 0.9, 1.3}) sounds.play("crackle", at, {.db = 4, .pitch = pitch, .reach = 35});
      }));
    case Offer::WREATH: {
      std::vector<vec3> way{hands, roof(d.to)};
      if (!d.stays) way.push_back(d.at + vec3(0, 0.1f, 0));  // it slides off again
      return tasks.run(sail(*this, "wreath", 2.2, way, [this, at = way.back(), stays = d.stays] {
        s.fight->vfx.streaks(at, PETALS, stays ? 40 : 12, stays ? 4 : 1.5, true);
        sounds.play(stays ? "jingle" : "clack", at, {.db = 4, .pitch = 0.7, .reach = 40});
      }));
    }
    default: return;
  }
}

Task<> FeastMoments::pour(FeastMoments& m, vec3 from, vec3 to) {
  constexpr float FALLS = 9, FLIES = 0.45f;  // metres a second, each second; seconds
  const Vfx& looks = m.s.fight->vfx;
  const vec3 speed = (to - vec3(0, 0.5f, 0) - from) / FLIES + vec3(0, 0.5f * FALLS * FLIES, 0);
  m.s.fight->vfx.let_out({.material = looks.drop, .count = 90, .life = FLIES + 0.15, .vary = 0.15,
                          .from = draw::Spray::BALL, .extent = vec3(0.16f), .way = normal(speed), .spread = 7,
                          .speed = {0.88 * length(speed), 1.05 * length(speed)}, .pull = {0, -FALLS, 0},
                          .size = {0.05, 0.13}, .color = {0.72, 0.88, 1, 0.85}}, from);
  co_await after(FLIES);
  m.s.fight->vfx.let_out({.material = looks.drop, .count = 70, .life = 0.7, .vary = 0.3,
                          .from = draw::Spray::BALL, .extent = vec3(0.3f), .spread = 70, .speed = {1.5, 3.6}, .pull = {0, -FALLS, 0},
                          .size = {0.04, 0.10}, .color = {0.8, 0.92, 1, 0.85}}, to - vec3(0, 0.5f, 0));
  m.s.fight->sounds.play_at(to, "splash", 2);
}

Task<> FeastMoments::sail(FeastMoments& m, std::string thing, double size, std::vector<vec3> by, std::function<void()> lands) {
  draw::Piece piece = m.s.scene.add(m.s.art.model("assets/village/feasts.glb")->shape(thing), {}, by[0]);
  piece.scale(size);
  double spins = 0;
  for (size_t leg = 1; leg < by.size(); ++leg) {
    const vec3 from = by[leg - 1], to = by[leg];
    const double high = leg == 1 ? 1.6 : 0.2;
    for (double t = 0; t < SAILS;) {
      const double k = t / SAILS;
      piece.place(glm::mix(from, to, float(k)) + vec3(0, 4 * high * k * (1 - k), 0));
      piece.turn(glm::angleAxis(float(9 * spins), vec3(0, 1, 0)) * glm::angleAxis(0.5f, vec3(1, 0, 0)));
      const double dt = co_await next_step();
      t += dt, spins += dt;
    }
  }
  lands();
}
