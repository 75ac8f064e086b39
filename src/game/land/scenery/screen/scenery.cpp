#include "game/land/scenery/screen/scenery.h"
#include "engine/base/profile.h"
#include "engine/base/machine.h"
#include "engine/files/program.h"
#include "game/land/passage/road.h"
#include "game/land/scenery/screen/fields.h"

using namespace draw;

/// What the Valley's models wear, and how much room they take: before the first of them is read.
static void dress(Art& art) {
  art.worn = {{"*_twig", "leaf"}, {"*_leaf", "leaf"}, {"*_far", "leaf upright"}, {"hung_*", "hung"}, {"night_*", "lamp"}, {"hewn*", "hewn"}, {"soft_lights", "neon"}};
  if (!IN_BROWSER) return art.expect(1'800'000, 2'400'000);
  art.expect(1'250'000, 1'200'000);
}
Scenery::Scenery(Scene& scene, const World& world) : art(scene.art) {
  Work work;
  plan(work, work, scene, world);
  work.finish();
}
Scenery::Scenery(Work& ground, Work& rest, Scene& scene, const World& world) : art(scene.art) { plan(ground, rest, scene, world); }

void Scenery::plan(Work& ground, Work& work, Scene& scene, const World& world) {
  dress(scene.art);
  if constexpr (IN_BROWSER) {
    constexpr int CELLS = 550'000;  // of the table: while it grows it is there twice
    scene.art.table.give(scene.art.table.keep(CELLS), CELLS);
  }
  lay_ground(ground, scene, world, pieces, outback);
  Work& east = IN_BROWSER ? far_marches.work : work;  // there its ground waits, too
  lay_marches(east, scene, world, marches);
  work.then([&] { woods.emplace(work, scene, world); });
  work.then([&] { shore.emplace(work, scene, world); });
  work.then([&] { grass.emplace(scene, world); });
  work.then([&] {
    light.emplace(scene, world);
    light->rooms.add(Daylight::OPEN, [this](const vec3& at) { return district::has_own_sky(at.x, at.z) ? &district_air : nullptr; });
  });
  work.then([&] { dressing.emplace(scene, world); });
  work.then([&] { halls.emplace(scene, world); });
  work.then([&] { lay_water(work, scene, world, pieces); });
  for (const auto& make : {place_rocks, place_village, build_bridge, till_fields, place_crypt_door})
    work.then([&, make] {
      for (Piece& p : make(scene, world)) {
        p.set({"open", 1});
        pieces.push_back(std::move(p));
      }
    });
  work.then([&] { houses.emplace(scene, world); });
  Work& outer = IN_BROWSER ? outskirts : work;
  outer.then([&] { camps.emplace(outer, scene, world); });
  outer.then([&] { for (Piece& p : place_tunnel(scene, world)) pieces.push_back(std::move(p)); });
  east.then([&] { flood_marches(east, marches, world); });
  far_city.work.then([&] { city.emplace(far_city.work, scene, world.ground); });
  far_city.work.then([&] { for (Piece& p : District::dead_pixel(scene, world.ground)) pieces.push_back(std::move(p)); });
  far_district.work.then([&] { district.emplace(far_district.work, scene); });
  far_marches.work.then([&] { countryside.emplace(far_marches.work, scene, world, *woods); });
  far_marches.work.then([&] {
    countryside->set(preset);
    countryside->bar_road(barred);
    grass->keep_off(countryside->built());
  });
  for (const char* thing : CryptHalls::MODELS) far_crypt.work.then([&, thing] { scene.art.model(thing); });
  far_crypt.work.then([&] { crypt.emplace(scene, world, *light); });
  far_jungle.work.then([&] { woods->plant_jungle(far_jungle.work); });
  far_jungle.work.then([&] { for (Piece& p : grow_giants(scene, world.ground.giants)) pieces.push_back(std::move(p)); });
  far_jungle.work.then([&] { for (Piece& p : grow_jungle(scene, world)) pieces.push_back(std::move(p)); });
  work.then([&] { set(Preset::of(1)); });
}

void Scenery::set(const Preset& p) {
  preset = p;
  woods->set(p);
  shore->set(p);
  grass->set(p);
  dressing->set(p);
  light->fog = p.fog;
  if (countryside) countryside->set(p);
}

void Scenery::bar_road(bool on) {
  if (std::exchange(barred, on) != on && countryside) countryside->bar_road(on);
}

/// What nobody misses as he comes into the Valley is fetched while he looks round.
bool Scenery::outskirts_here() const {
  bool here = true;
  for (const char* model : {"camp", "tunnel", "tunnel_valley", "tunnel_city"}) here &= bool(art.soon(std::string("assets/world/") + model + ".glb"));
  return here;
}

void Scenery::build(Distant& part, bool waited_for, double dt) {
  if (!part.fetched) part.fetched = art.files.bring(part.bundle);
  if (part.fetched->here()) part.work.step(waited_for ? std::max(30.0, 500 * dt) : 4);
}

/// Who is already there waits for it, as somebody who begins to play in the Marches.
void Scenery::come_near(dvec2 at, double dt) {
  const bool in_marches = all_near || Marches::contains(at.x, at.y);
  const bool by_their_road = passage::near(at.x, at.y, 60) || distance(at, dvec2(passage::GATE.x, passage::GATE.z)) < 95;  // mountains stand before all of it
  if (in_marches || by_their_road) build(far_marches, in_marches, dt);
  if (const double away = metres(distance(at, Lands::JUNGLE)); away < 300) build(far_jungle, away <= 210, dt);
  if (const double away = metres(distance(at, Lands::CYBER)); away < 320) build(far_city, away <= 230, dt);
  if (const double away = metres(length(max(abs(at - district::CENTER) - district::HALF, dvec2(0)))); away < 170) build(far_district, away <= 80, dt);
  if (const double away = distance(at, dvec2(CryptShape::ORIGIN.x, CryptShape::ORIGIN.z)); away < 200) build(far_crypt, away <= 100, dt);
}

void Scenery::step(vec3 eye, double dt) {
  const Timed timed("scenery");
  const dvec2 at(eye.x, eye.z);
  come_near(at, dt);
  const bool near = metres(length(max(abs(at - Marches::CENTER) - Marches::HALF, dvec2(0)))) < 250;
  marches.show(near);
  if (countryside) countryside->show(near);
  if (crypt) crypt->step(eye);
  if (city) {
    city->step(eye, dt, city_power);
    light->now.blackout = city->darkness();
  }
  outback.show(eye.x > district::CUT_X + 94 || !district::in_band(eye.z));  // from the notch on: there nobody sees them go
  if (district) {
    district->translate = translate;
    district->step(eye, dt);
  }
  grass->step(eye);
  dressing->step();
  const bool before = halls->shut_in();
  halls->step(eye);
  if (halls->shut_in() != before) for (Piece& p : pieces) p.show(before);
  if (IN_BROWSER && (camps || outskirts_here())) outskirts.step(4);
  if (camps) camps->step();
}
