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
  Work& east = IN_BROWSER ? afar : work;
  lay_marches(east, scene, world, marches);
  work.then([&] { woods.emplace(work, scene, world); });
  work.then([&] { shore.emplace(work, scene, world); });
  work.then([&] { grass.emplace(scene, world); });
  work.then([&] {
    light.emplace(scene, world);
    light->rooms.add(50, [this](const vec3& at) { return district::has_own_sky(at.x, at.z) ? &district_air : nullptr; });
  });
  work.then([&] { dressing.emplace(scene, world); });
  work.then([&] { halls.emplace(scene, world); });
  work.then([&] { lay_water(work, scene, world, pieces); });
  for (const auto& make : {place_rocks, place_village, build_bridge, till_fields, place_crypt_door})
    work.then([&, make] { for (Piece& p : make(scene, world)) pieces.push_back(std::move(p)); });
  Work& outside = IN_BROWSER ? farther : work;
  outside.then([&] { camps.emplace(outside, scene, world); });
  outside.then([&] { for (Piece& p : place_tunnel(scene, world)) pieces.push_back(std::move(p)); });
  east.then([&] { flood_marches(east, marches, world); });
  city_work.then([&] { city.emplace(city_work, scene, world.ground); });
  city_work.then([&] { for (Piece& p : District::dead_pixel(scene, world.ground)) pieces.push_back(std::move(p)); });
  district_work.then([&] { district.emplace(district_work, scene); });
  afar.then([&] { countryside.emplace(afar, scene, world, *woods); });
  afar.then([&] {
    countryside->set(preset);
    countryside->bar_road(barred);
  });
  for (const char* thing : CryptHalls::MODELS) cave.then([&, thing] { scene.art.model(thing); });
  cave.then([&] { crypt.emplace(scene, world, *light); });
  jungle.then([&] { woods->plant_jungle(jungle); });
  jungle.then([&] { for (Piece& p : grow_giants(scene, world.ground.giants)) pieces.push_back(std::move(p)); });
  jungle.then([&] { for (Piece& p : grow_jungle(scene, world)) pieces.push_back(std::move(p)); });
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
bool Scenery::farther_here() const {
  bool here = true;
  for (const char* model : {"camp", "tunnel", "tunnel_valley", "tunnel_city"}) here &= bool(art.soon(std::string("assets/world/") + model + ".glb"));
  return here;
}

void Scenery::step(vec3 eye, double dt) {
  const Timed timed("scenery");
  const dvec2 at(eye.x, eye.z);
  const auto metres = [this](double to) { return all_near ? 0 : to; };
  const bool there = all_near || Marches::contains(at.x, at.y);
  if (there || passage::near(at.x, at.y, 60) || distance(at, dvec2(passage::GATE.x, passage::GATE.z)) < 95) {  // mountains stand before all of it
    if (!marches_come) marches_come = art.files.bring("marches.tar");
    if (marches_come->here()) afar.step(there ? std::max(30.0, 500 * dt) : 4);  // who begins to play there waits for them
  }
  const bool near = metres(length(max(abs(at - Marches::CENTER) - Marches::HALF, dvec2(0)))) < 250;
  marches.show(near);
  if (countryside) countryside->show(near);
  if (const double away = metres(distance(at, Lands::JUNGLE)); away < 300) {
    if (!jungle_comes) jungle_comes = art.files.bring("jungle.tar");
    if (jungle_comes->here()) jungle.step(away > 210 ? 3 : std::max(30.0, 500 * dt));
  }
  if (const double away = metres(distance(at, Lands::CYBER)); away < 320) {
    if (!city_comes) city_comes = art.files.bring("city.tar");
    if (city_comes->here()) city_work.step(away > 230 ? 3 : std::max(30.0, 500 * dt));
  }
  if (const double away = metres(length(max(abs(at - district::CENTER) - district::HALF, dvec2(0)))); away < 170) {
    if (!district_comes) district_comes = art.files.bring("district.tar");
    if (district_comes->here()) district_work.step(away > 80 ? 3 : std::max(30.0, 500 * dt));
  }
  if (const double away = distance(at, dvec2(CryptShape::ORIGIN.x, CryptShape::ORIGIN.z)); away < 200) {
    if (!crypt_comes) crypt_comes = art.files.bring("crypt.tar");
    if (crypt_comes->here()) cave.step(away > 100 ? 3 : std::max(30.0, 500 * dt));
  }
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
  if (IN_BROWSER && (camps || farther_here())) farther.step(4);
  if (camps) camps->step();
}
