#include "game/things/wardrobe/screen/looking_glass.h"
#include "game/hub/screen/screen.h"
#include "game/people/companions/screen/companions.h"
#include "game/people/player/player.h"
#include "game/things/wardrobe/cosmetics.h"

namespace {
constexpr double PACE = 3.2;                 // metres a second at which the ground runs under him
constexpr double AWAY = 5.5;                 // metres from which one looks at first
/// From where one sees it best: its turn about him, and how far above.
vec2 side_of(const Cosmetic* c) {
  if (!c) return {0.35f, 0.16f};
  if (c->kind == "trail") return {float(PI - 0.6), 0.42f};
  if (c->kind == "sigil") return {0.35f, 0.5f};
  return {c->id.starts_with("back_") || c->id == "fe_anulnou_2027" ? float(PI - 0.5) : 0.35f, 0.16f};
}
/// Metres to each side of him that the glass must hold.
double width_of(u32 cosmetics, const Cosmetic* tried) {
  if (tried && tried->kind == "coat") return 1.6;
  if (cosmetics::number(cosmetics, "sigil")) return 1.25;
  return cosmetics::number(cosmetics, "relic") || (tried && tried->kind == "pet") ? 1.05 : 0.85;
}
}  // namespace

LookingGlass::LookingGlass(Screen& s) : screen(s), room(s.art) {
  room.turns_by_hand = true;
  room.scene.air = draw::noon();
  room.scene.air.fog_thick = 0;
  room.scene.air.sky = {};
  room.middle = {0, 1.02f, 0};
  room.far = AWAY, room.nearest = 2.2, room.farthest = 7, room.turn = side_of(nullptr).x, room.tilt = side_of(nullptr).y;
}

void LookingGlass::show(const Rect& r, u32 cosmetics, const Cosmetic* tried) {
  room.angle = float(std::max(26.0, glm::degrees(2 * std::atan(width_of(cosmetics, tried) * r.h / r.w / AWAY))));  // he fills a wide one, too
  const double dt = screen.ui.step_time;
  if (std::exchange(turned_to, tried) != tried) room.turn = side_of(tried).x, room.tilt = side_of(tried).y;
  if (!self) if (const draw::ModelPtr warrior = screen.art.soon("assets/warrior.glb")) self = std::make_unique<PlayerFigure>(room.scene, warrior);
  const bool runs = tried && tried->kind == "trail";
  if (self) {
    BodyLook look = look_of(*screen.player);
    look.cosmetics = cosmetics;
    if (tried && tried->kind == "mutc" && look.mutations == Mutations()) look.mutations.at = {{{0, 3}, {0, 3}, {0, 3}}};  // to see their colour
    if (self->wants(look)) self->dress(look), room.changed();
    self->show(true);
    self->treads = runs ? PACE : 0;
    self->pose(vec3(0), 0, runs ? "run" : "idle", 1, runs, dt);
  }
  if (tried && (tried->kind == "pet" || tried->kind == "coat")) stand_beside(*tried);
  else beast.reset(), beast_of.clear();
  if (beast) beast->advance(dt);
  room.show(screen.ui, r);
}

void LookingGlass::stand_beside(const Cosmetic& tried) {
  if (beast && beast_of == tried.id) return;
  const bool pet = tried.kind == "pet";
  const draw::ModelPtr model = screen.art.soon(pet ? "assets/monsters/fox.glb" : "assets/wolf.glb");
  if (!model) return;
  beast = std::make_unique<draw::Figure>(room.scene, model, true);
  beast_of = tried.id;
  beast->thing.scale(pet ? 0.24 : 0.8);
  beast->thing.place(pet ? vec3(0.75f, 0, 0.45f) : vec3(0.95f, 0, -0.25f));
  beast->thing.turn(pet ? -0.4 : 0.3);
  pet ? beast->thing.wear(pet_light(tried.number)) : beast->thing.overlay(1, mount_coat(tried.number));
  beast->play("idle", 0);
  room.changed();
}
