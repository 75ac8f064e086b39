#include "game/trials/tower/screen/tower_view.h"
#include <numbers>
#include "engine/base/text.h"
#include "game/fight/effects/screen/stage.h"
#include "game/fight/screen/fight_view.h"
#include "game/land/places/tower/keep.h"
#include "game/land/scenery/screen/forms.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"

namespace {
constexpr Color RELIC{1, 0.35, 0.5}, LIFT{1, 0.4, 0.5};

draw::ShapePtr cut_gem(draw::Art& art) {
  const draw::Material glows("plain unlit shadowless", {{"tint", RELIC * 2}});
  return art.shape(forms::turned({{0.01f, -0.32f}, {0.22f, 0}, {0.01f, 0.32f}}, 5), glows, "relic");
}

Task<> lifted(Stage& on, Ref<DrawnBody> who, double seconds) {
  for (double t = 0; who && t < seconds;) {
    on.fx.lights.column(who->at, 1.2, 9, LIFT * std::min(1.0, 2 * (seconds - t)));
    const double dt = co_await next_step();
    t += dt;
  }
}

/// The fires on its pillars, iron far below, and from floor 16 on a drum on the roof, louder with each floor.
std::vector<PlaceVoice> heard_in_tower(const TowerShape& shape, int floor) {
  constexpr double RISE = TowerShape::FLOOR_HEIGHT, FIRE = 5.15;
  constexpr int FLOORS = TowerShape::FLOORS;
  const double y = floor * RISE;
  std::vector<PlaceVoice> all;
  if (floor >= 16) all.push_back({"assets/tower/drum_0.ogg", vec3(shape.world(0, FLOORS * RISE + 1, 0)), 0, {.close = 9, .reach = 70}});
  if (floor == FLOORS) return all;
  all.push_back({"assets/tower/iron_0.ogg", vec3(shape.world(0, y - 16, 0)), 26, {.close = 12, .reach = 50}, 8});
  for (const double x : {-FIRE, FIRE})
    for (const double z : {-FIRE, FIRE})
      all.push_back({"assets/tower/fire_0.ogg", vec3(shape.world(x, y + 3.5, z)), 0, {.db = -3, .close = 3, .reach = 16}});
  return all;
}
}  // namespace

TowerView::TowerView(Screen& s) : screen(s), gem(cut_gem(s.art)), voices(s.sound), known(s, [this](const s_tower* now) { show(now); }) {
  const TowerShape& shape = s.main.world.ground.tower;
  s.hud->banners.add([this] { return banner(); });
  s.steps[Screen::AFTER_BODIES].add([this](double) { turn_relics(); });
  s.steps[Screen::AFTER_CAMERA].add([this](double dt) { let_hear(dt); });
  s.interaction.at_places.add(Interaction::LIFT, [&s, &shape](const Player& me) {
    if (!Tower::on_lift(shape, me.position())) return false;
    s.main.calls.send(SERVER, c_item{"lift"});
    return true;
  });
  s.hud->words.add(Hud::TOWER, [&s, &shape](const Player& me) {
    const dvec3 at(me.position());
    const int floor = shape.inside(at) ? shape.floor_of(at) : TowerShape::FLOORS;
    const char* lift = Tower::on_lift(shape, me.position()) ? "G - Liftul turnului" : "Liftul turnului";
    if (floor == 0) s.hud->say({vec3(shape.world(0, 2.4, 0)), lift, LIFT, 14, 18});
    if (floor == TowerShape::FLOORS || !s.main.world.is_open("tower", size_t(floor))) return;
    const dvec2 foot = TowerRamp::of(floor).from;
    s.hud->say({vec3(shape.world(foot.x, floor * TowerShape::FLOOR_HEIGHT + 2.4, foot.y)), phrase("Rampa spre etajul %d", floor + 1), UI::GOLD, 14, 26});
  });
  s.fight->effects.on<Lifted>([this](const Lifted& l) {
    const Player* p = screen.main.player(Peer(l.who));
    if (p) screen.fight->vfx.run(lifted(*screen.fight->stage, *screen.bodies.of(p), l.seconds + 0.5));
  });
  s.maps->plans.add([this](const Rect& box) { return plan(box); });
  Tower::wall_in(s.main);
  add_tower_trials(s, known);
}

void TowerView::show(const s_tower* now) {
  for (size_t veil = 0; veil < TowerShape::FLOORS; ++veil) {
    const bool told = now && veil < now->open.size();
    screen.main.world.open("tower", veil, told ? now->open[veil] : veil == 0);
  }
  relics.clear();
  if (!now) return;
  for (const vec3& at : now->relics) {
    relics.emplace_back(screen.scene.add(gem));
    relics.back().place(at);
    relics.emplace_back(screen.scene.lamp(at, RELIC * 8, 5));
  }
}

void TowerView::turn_relics() {
  if (relics.empty()) return;
  const double t = screen.main.clock;
  for (size_t i = 0; i < relics.size(); i += 2) {  // after each stands its light
    const double up = 0.05 * std::sin(3 * t + double(i));
    relics[i].place(forms::at(known->relics[i / 2] + vec3(0, up, 0), 2 * t));
  }
}

void TowerView::let_hear(double dt) {
  const TowerShape& shape = screen.main.world.ground.tower;
  const dvec3 at(screen.drawn_at);
  if (!screen.player || !shape.inside(at)) return;
  if (const int floor = shape.floor_of(at); std::exchange(heard_on, floor) != floor) voices.all = heard_in_tower(shape, floor);
  voices.step(dt);
}

/// His floor from above, north up as on every map: the ramps, who is there, and what he looks for.
Maps::Plan TowerView::plan(const Rect& box) const {
  const TowerShape& shape = screen.main.world.ground.tower;
  const dvec3 me(screen.drawn_at);
  if (!shape.inside(me)) return {};
  const int floor = shape.floor_of(me);
  const double scale = (std::min(box.w, box.h) - 12) / (2 * std::numbers::sqrt2 * TowerShape::HALF);  // its corners fit, however it stands
  const auto of = [&](const vec3& at) { return box.middle() + vec2(float(at.x - TowerShape::CENTER.x), float(at.z - TowerShape::CENTER.z)) * float(scale); };
  const auto at = [&](dvec2 place) { return of(vec3(shape.world(place.x, 0, place.y))); };
  Canvas& canvas = screen.ui.canvas;
  constexpr double HALF = TowerShape::HALF;
  const vec2 hall[] = {at({-HALF, -HALF}), at({HALF, -HALF}), at({HALF, HALF}), at({-HALF, HALF})};
  canvas.polygon(hall, {0.13, 0.1, 0.13, 0.92});
  for (int i = 0; i < 4; ++i) canvas.line(hall[i], hall[(i + 1) % 4], 1.5, RELIC.faded(0.6));
  const auto ramp = [&](int of_floor, Color color) {
    const TowerRamp r = TowerRamp::of(of_floor);
    canvas.line(at(r.from), at(r.to), 7, color);
  };
  if (floor > 0) ramp(floor - 1, {0.3, 0.27, 0.32});
  if (floor < TowerShape::FLOORS) ramp(floor, screen.main.world.is_open("tower", size_t(floor)) ? UI::GOLD : UI::GOLD_DIM.faded(0.5));
  const auto here = [&](const vec3& p) { return shape.inside(dvec3(p)) && shape.floor_of(dvec3(p)) == floor; };
  const auto sought = [&](const vec3& p) { canvas.fill({of(p).x - 4, of(p).y - 4, 8, 8}, RELIC); };
  screen.fight->mobs.each([&](const Mob& m) { if (m.is_alive() && m.row().key == std::string_view("t_totem") && here(m.at)) sought(m.at); });
  if (known) for (const vec3& relic : known->relics) if (here(relic)) sought(relic);
  draw_bodies(screen, here, of);
  return {.name = Tower::NAME};
}

std::optional<Banner> TowerView::banner() const {
  const TowerShape& shape = screen.main.world.ground.tower;
  if (!known || !screen.player) return {};
  const dvec3 at(screen.player->position());
  if (!shape.inside(at)) return {};
  if (!known->runs) return Banner{Tower::NAME, "Urcă rampa: etajul 1 te așteaptă"};
  std::string goal = known->goal;
  if (known->holds_out()) goal = phrase("rezistă: %d s", whole(std::max(0.0, known->until - (known->stands ? 0 : known.age()))));
  if (known->floor) goal = phrase("Etajul %d: %s", known->floor, goal);
  return Banner{phrase("%s  ·  etajul %d", Tower::NAME, shape.floor_of(at)), goal};
}
