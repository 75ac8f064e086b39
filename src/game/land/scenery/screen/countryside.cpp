#include "game/land/scenery/screen/countryside.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/model.h"
#include "game/land/ground/world.h"
#include "game/land/passage/road.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/marches.h"
#include "game/land/scenery/screen/place.h"
#include "game/land/scenery/screen/sea.h"
#include "game/land/scenery/screen/woods.h"

using namespace draw;
using marches::DEEP_FOREST;

Countryside::Countryside(Work& work, Scene& scene, const World& world, Woods& woods)
    : scene(scene), places(std::make_shared<std::optional<marches::Places>>()), all(scene.add()), late(scene.art, all, false, 270) {
  const Ground& ground = world.ground;
  work.then([this, &scene, &ground] { places->emplace(ground.marches, scene.art.files); });
  for (const Marches::Fort& f : Marches::FORTS)
    work.then([this, &f, &ground] {
      const dvec2 p = f.at + Marches::CENTER;
      const std::string file = phrase("assets/marches/%s", f.model);
      Art& art = this->scene.art;
      keep(this->scene.add(art.levels({{art.model(file + ".glb")->shape(), 150}, {art.model(file + "_far.glb")->shape(), 1e9}}, f.model)), 1e9);
      pieces.back().piece.place(vec3(ground.on_ground(vec3(float(p.x), 0, float(p.y)), 0)));
    });
  work.then([=, this, &ground] { put_up(ground, **places); });
  work.then([=, this] { wall_up(**places); });
  work.then([=, this, &work, &woods] {
    const std::vector<Built> trees = (*places)->trees();
    woods.plant_marches(work, trees);
    std::vector<Built> others;  // crags and willows
    for (const Built& b : trees) if (b.form == std::string_view("ex_crag") || b.form == std::string_view("mi_salcie")) others.push_back(b);
    for (Piece& p : forms::show_built(this->scene, others, [this](std::string_view name) { return form(name); })) keep(std::move(p), 270);
  });
  work.then([=, this, &ground] { sow(ground, **places); });
  work.then([=, this, &ground] { furnish_shore(ground.marches, (*places)->book); });
  work.then([this, &ground] { let_mist_rise(ground.marches); });
}

void Countryside::keep(Piece piece, double until) {
  piece.hang_on(all);
  piece.set({"open", 1});
  pieces.push_back({std::move(piece), until});
}

ShapePtr Countryside::form(std::string_view name) const {
  const char* folder = name.starts_with("mi_") ? "mioritic" : name.starts_with("v_") ? "village" : "marches";
  return scene.art.model(phrase("assets/%s/%s.glb", folder, name))->shape();
}

void Countryside::put_up(const Ground& ground, const marches::Places& places) {
  std::vector<Built> tall, low;
  const auto sort = [&](const std::vector<Built>& rows) {
    for (const Built& b : rows) {
      const std::string_view form = b.form;
      if (form.starts_with("mi_") || form.starts_with("ex_") || form.starts_with("v_"))
        if (!form.starts_with("ex_castle")) (b.size.y * b.scale > 7 || form == "mi_stejar" ? tall : low).push_back(b);
    }
  };
  sort(places.rows);
  sort(marches::along_the_passage(ground, places.book));
  sort(marches::landings(ground.marches, places.book));
  const dvec2 gate = dvec2(-310, 298) + Marches::CENTER;
  low.push_back({"mi_poarta", {gate.x, ground.height_at(gate.x, gate.y), gate.y}, 0, dvec3(1), Built::NONE, 0.85});
  for (const auto& [rows, until] : {std::pair(&tall, 380.0), {&low, 230.0}})
    for (Piece& p : forms::show_built(scene, *rows, [this](std::string_view name) { return form(name); })) keep(std::move(p), until);
  fence = scene.add(form("mi_gard"));
  fence.place(placed({passage::GATE.x, ground.height_at(passage::GATE.x, passage::GATE.z), passage::GATE.z}, PI / 2, 1));
}

/// The expeditions' gates and the rock beside them, drawn out to what is solid there.
void Countryside::wall_up(const marches::Places& places) {
  for (const Built& b : places.rows) {
    const std::string_view name = b.form;
    if (!name.starts_with("sg_") && !name.starts_with("ie_") && !name.starts_with("so_")) continue;
    const ShapePtr shape = scene.art.model(phrase("assets/expeditions/%s.glb", name))->shape();
    const vec3 drawn = vec3(b.size) / shape->box.size(), middle = (shape->box.low + shape->box.high) * 0.5f;
    Piece piece = scene.add(shape);
    piece.place(forms::at(vec3(b.foot) - vec3(middle.x, shape->box.low.y, middle.z) * drawn, 0, drawn));
    keep(std::move(piece), 500);
  }
}

void Countryside::sow(const Ground& ground, const marches::Places& places) {
  Random random(941110);
  std::vector<dvec2> spots;
  const auto around = [&](dvec2 middle, int count, double radius) {
    for (int i = 0; i < count; ++i) {
      const double way = random.real(0, TAU), far = radius * std::sqrt(random.real());
      spots.push_back(middle + dvec2(std::cos(way), std::sin(way)) * far);
    }
  };
  for (size_t i = 0; i + 1 < std::size(Marches::ROADS); ++i) {  // along the roads
    const dvec2 a = Marches::ROADS[i], b = Marches::ROADS[i + 1], way = normalize(b - a), side(-way.y, way.x);
    const int count = int(length(b - a) / 2.2);
    for (int j = 0; j < count; ++j)
      for (const double sign : {-1.0, 1.0}) {
        if (random.real() < 0.25) continue;
        for (i64 n = random.whole(1, 3); n > 0; --n) {
          const double aside = random.real(5.6, 14), along = random.real(-3, 3);
          spots.push_back(mix(a, b, double(j) / count) + side * (sign * aside) + way * along);
        }
      }
  }
  for (int i = 0; i < 180; ++i) {
    const double x = random.real(-475, 340), z = random.real(-450, 450);
    around({x, z}, 52, 17);
  }
  for (int i = 0; i < 80; ++i) {
    const double way = random.real(0, TAU), far = 190 * std::sqrt(random.real());
    around(DEEP_FOREST + dvec2(std::cos(way), std::sin(way)) * far, 44, 12);
  }
  for (size_t i = places.first_landmark; i < places.rows.size(); ++i)
    around(dvec2(places.rows[i].foot.x, places.rows[i].foot.z) - Marches::CENTER, 28, 12);
  const size_t beside_passage = spots.size();
  for (size_t i = 0; i + 1 < std::size(passage::POINTS); ++i) {
    const dvec2 a(passage::POINTS[i].x, passage::POINTS[i].z), b(passage::POINTS[i + 1].x, passage::POINTS[i + 1].z);
    const dvec2 way = normalize(b - a), side(-way.y, way.x);
    const int count = int(length(b - a) / 2.6);
    for (int j = 0; j < count; ++j)
      for (const double sign : {-1.0, 1.0}) {
        const double here = random.real(), aside = random.real(6.5, 15), along = random.real(-1.2, 1.2);
        const dvec2 p = mix(a, b, double(j) / count) + side * (sign * aside) + way * along;
        if (here >= 0.22 && p.x > 280) spots.push_back(p - Marches::CENTER);
      }
  }

  enum Plant { FLOWERS, FERN, REED, PLANTS };
  constexpr const char* NAMES[] = {"mi_flori", "mi_feriga", "mi_stuf"};
  std::vector<Copy> grown[PLANTS];
  for (size_t i = 0; i < spots.size(); ++i) {
    const dvec2 p = spots[i];
    const dvec2 at = p + Marches::CENTER;
    const double y = ground.land_at(at.x, at.y);
    const bool dry = y > WATER_Y + 0.4;
    if (y < WATER_Y - 0.7 || (dry && marches::sand(at, y) > 0.4)) continue;
    if (y > 78 || Marches::road_distance(p) < 4.8 || places.blocked(p, 0.35) || length(p - Marches::VILLAGE) < 29) continue;
    const Plant plant = !dry ? REED : length(p - DEEP_FOREST) < 205 || (i >= beside_passage && random.real() < 0.18) ? FERN : FLOWERS;
    if (plant == FLOWERS && y > 55 && random.real() > 0.15) continue;
    const double size = plant == FLOWERS ? random.real(0.35, 0.78) : random.real(0.65, 1.25);
    const double turn = random.real(0, TAU);
    const double shade = random.real(0.86, 1.08), blue = random.real(0.88, 1.02);
    grown[plant].push_back(Copy(placed({at.x, y - 0.05, at.y}, turn, size), Color(shade, shade, blue * shade), vec4(float(turn), 0, 0, 0.3f)));
  }
  size_t batches = 0;
  for (int plant = 0; plant < PLANTS; ++plant) {
    const ShapePtr shape = scene.art.levels({{form(NAMES[plant]), 25}, {form(NAMES[plant] + std::string("_low")), 1e9}}, NAMES[plant]);
    for (Piece& p : by_square(scene, shape, grown[plant], 64)) {
      p.shadow(Shadow::NONE);
      p.hang_on(all);
      meadows.push_back({std::move(p), plant == FLOWERS ? 100.0 : 145.0});
      ++batches;
    }
  }
  say("MIORITIC meadow clumps %d in %d batches", grown[0].size() + grown[1].size() + grown[2].size(), batches);
}

void Countryside::furnish_shore(const Marches& land, const marches::Book& book) {
  const std::vector<Built> landings = marches::landings(land, book);
  for (Piece& p : lay_planks(scene, landings)) keep(std::move(p), 230);
  for (const Built& b : landings) if (b.form == std::string_view("hut")) late.one("world/camp", placed(b.foot, b.turn, 1), "hut");
  for (Piece& p : grow_reeds(scene, land, landings)) {
    p.hang_on(all);
    meadows.push_back({std::move(p), 170});
  }
}

void Countryside::let_mist_rise(const Marches& land) {
  Random random(4242);
  std::vector<Copy> patches;
  for (int i = 0; i < 140; ++i) {
    const double way = random.real(0, TAU), far = 185 * std::sqrt(random.real());
    const double up = random.real(0.6, 1.6), turn = random.real(0, TAU);
    const double wide = random.real(0.8, 1.5), deep = random.real(0.8, 1.5);
    const dvec2 p = DEEP_FOREST + dvec2(std::cos(way), std::sin(way)) * far + Marches::CENTER;
    patches.push_back(Copy(forms::at({p.x, land.height(p.x, p.y) + up, p.y}, turn, {wide, 1, deep})));
  }
  mist = scene.add(scene.art.shape(plane({26, 26}), Material("mist_patch"), "mist"));
  mist.copies(patches);
  mist.hang_on(all);
  mist.range(0, 160, 20);
}

void Countryside::set(const Preset& p) {
  const bool light = p.far < Preset{}.far;
  for (Kept& k : pieces) {
    const bool wide = k.until >= 1e9;
    if (!wide) k.piece.range(0, light ? k.until / 2 : k.until, 25);
    k.piece.shadow(light && !wide ? Shadow::NONE : Shadow::CASTS);
  }
  for (Kept& m : meadows) {
    m.piece.range(0, light ? 55 : m.until, 20);
    m.piece.copies_shown(light ? m.piece.copies() / 2 : m.piece.copies());
  }
  mist.show(p.hollows);  // else it can't tell where trunks stand in it, and ends on them with an edge
}

void Countryside::bar_road(bool barred) { fence.show(barred); }
