#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"
#include "game/ui/maps/screen/maps.h"

namespace {
constexpr double SCALE = 1.85;  // units a metre; the entrance is up

Maps::Plan draw_crypt(Screen& screen, const Rect& box) {
  const World& world = screen.main.world;
  const CryptShape& crypt = world.ground.crypt;
  const auto inside = [&](const vec3& at) { return closed_at(world.ground, dvec3(at)).kind == Closed::CRYPT; };
  if (!inside(screen.drawn_at)) return {};
  UI& ui = screen.ui;
  const auto place = [&](double along, double across) { return vec2(float(box.x + 10 + (along + 13) * SCALE), float(box.y + 96 + across * SCALE)); };
  const auto of = [&](const vec3& at) { const dvec3 local = crypt.local(at); return place(local.x, local.z); };
  ui.glass(box, UI::BLUE, 0.5);
  for (const CryptShape::Floor& f : CryptShape::FLOORS) {
    const vec2 low = place(f.x0, f.z0), high = place(f.x1, f.z1);
    ui.canvas.fill({low.x, low.y, high.x - low.x, high.y - low.y}, {0.18, 0.2, 0.26, 0.95});
  }
  const Color bars(0.4, 0.7, 1);
  constexpr double DOOR = CryptShape::DOOR;
  for (size_t i = 0; i < 2; ++i) {
    const double along = CryptShape::HALLS[i].centre + CryptShape::HALLS[i].half_length;
    if (!world.is_open("crypt", i)) ui.canvas.line(place(along, -DOOR), place(along, DOOR), 2.5, bars);
  }
  if (!world.is_open("crypt", 2)) ui.canvas.line(place(-DOOR, -CryptShape::HALLS[0].half_width), place(DOOR, -CryptShape::HALLS[0].half_width), 2.5, bars);

  draw_bodies(screen, inside, of);
  return {.name = "Cripta Străjerului"};
}
}  // namespace

void draw_bodies(Screen& screen, const std::function<bool(const vec3&)>& inside, const std::function<vec2(const vec3&)>& of) {
  Canvas& canvas = screen.ui.canvas;
  screen.fight->mobs.each([&](const Mob& m) {
    if (!m.is_alive() || !inside(m.at)) return;
    const bool chief = m.row().rank == Kind::CHIEF;
    canvas.disc(of(m.at), chief ? 3.5 : 2, chief ? Color(1, 0.4, 0.35) : Color(0.9, 0.55, 0.45));
  });
  for (const Player& p : screen.main.players)
    if (&p != &*screen.player && inside(p.position())) canvas.disc(of(p.position()), 2.5, {0.6, 0.85, 1});

  const vec2 own = of(screen.drawn_at), ahead = normal(of(screen.drawn_at + facing_of(screen.player->motion.facing)) - own), side(-ahead.y, ahead.x);
  const vec2 arrow[] = {own + ahead * 6, own - ahead * 3.2 + side * 2.4, own - ahead * 3.2 - side * 2.4};
  canvas.polygon(arrow, WHITE);
}

void add_crypt_plan(Screen& screen, Maps& maps) {
  maps.plans.add([&](const Rect& box) { return draw_crypt(screen, box); });
}
