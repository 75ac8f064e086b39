#include "game/land/scenery/screen/woods.h"
#include <set>
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/district/place.h"
#include "game/land/jungle/jungle.h"
#include "game/land/scenery/screen/marches.h"
#include "game/land/scenery/screen/mountains.h"

using namespace draw;

static constexpr double SQUARE = 40;  // metres of land whose trees are drawn and remade together
static constexpr double SIZE = 0.78;  // of a model in the Valley

Woods::Woods(Work& work, Scene& scene, const World& world) : scene(scene), world(world), undergrowth(work, scene, world) {
  for (const Kind kind : {FIR_A, FIR_B, BEECH, BIRCH, LARCH}) fetch(kind);
  season_trees(0, 0, 0, 0);
  const auto random = std::make_shared<Random>(31), dice = std::make_shared<Random>(4711);
  work.then([this, random] {
    for (Tree t : this->world.wilds.trees) {
      t.foot.y -= lowered(this->world.ground, t.foot.x, t.foot.z);
      plant(t, t.shade < 0.5 ? FIR_A : FIR_B, *random);
    }
  });
  for (int part = 0; part < 20; ++part) work.then([this, random, dice] { clothe_mountains(*random, *dice, 5'500); });
  work.then([this, &work] {
    for (auto& [square, stand] : stands)
      work.then([this, &stand = stand] {
        show(stand);
        if (!stand.shades.empty()) (void)stand.shades.back().at();  // so the scene places them now, and not thousands at once for the next picture
      });
  });
}

void Woods::fetch(Kind kind) {
  constexpr const char* NAMES[KINDS] = {"world/fir_a", "world/fir_b", "world/beech", "world/birch", "world/larch",
                                        "jungle/jg_tree_a", "jungle/jg_palm", "marches/ex_oak", "marches/ex_pine"};
  const std::string file = phrase("assets/%s", NAMES[kind]);
  const ModelPtr model = scene.art.model(file + ".glb");
  forms[kind] = {model->shape("near"), model->shape("middle"), model->shape("far")};
  if (kind == OAK || kind == PINE) forms[kind].near = model->shape(), forms[kind].middle = scene.art.model(file + "_far.glb")->shape();
  for (const auto& [form, base] : {std::pair(forms[kind].near, Color(0.78, 0.86, 0.72)), {forms[kind].far, Color(0.62, 0.7, 0.58)}})
    for (const Shape::Part& part : form->levels[0].parts)
      if (scene.art.looks.knows(scene.art.looks.wear(part.material), "through")) seasonal.push_back({part.material, base, kind});  // not the bark
}

/// No two trees are alike: each has its own girth, height, lean and colour; some are nearly dead.
void Woods::plant(const Tree& t, Kind kind, Random& random, double copper) {
  const double wide = random.real(0.84, 1.2), tall = random.real(0.86, 1.16), lean = 0.16 * std::pow(random.real(), 4), way = random.real(0, TAU);
  const double light = random.real(0.72, 1.12), warm = random.real(-0.1, 0.1), ill = random.real(), dry = ill > 0.97 ? random.real(0.4, 1) : 0;
  const double size = t.size * SIZE, snow = std::max(0.9 * world.ground.region(FROST, t.foot.x, t.foot.z), smoothstep(60, 95, t.foot.y));
  mat4 m = placed(t.foot - dvec3(0, 0.15, 0), t.turn, size * wide);
  m[1] = vec4(vec3(std::sin(lean) * std::cos(way), std::cos(lean), std::sin(lean) * std::sin(way)) * (size * tall), 0);
  const Color hue = kind == LARCH                  ? Color(1.7, 1.75, 0.95)
                    : kind == BIRCH || kind == OAK ? Color(1.15, 1.2, 0.95).toward({2.1, 0.95, 0.4}, copper)
                                                   : Color();
  const Color color(hue.r * light * (1 + warm), hue.g * light, hue.b * light * (1 - warm));
  const vec4 own(float(t.turn), float(dry), float(snow), kind >= BEECH && kind != PINE);
  stands[{cell(t.foot.x, SQUARE), cell(t.foot.z, SQUARE)}].trees[kind].push_back(Copy(m, color, own));
}

void Woods::plant_jungle(Work& work) {
  work.then([this] { fetch(CANOPY); });
  work.then([this] { fetch(PALM); });
  work.then([this, &work] {
    season_trees(season.x, season.y, season.z, season.w);
    Random random(32);
    std::set<Square> changed;
    for (const Built& b : jungle::pieces(world.ground)) {
      const double light = random.real(0.8, 1.15), warm = random.real(-0.08, 0.08);
      if (b.body != Built::ROUND) continue;
      const Square square(cell(b.foot.x, SQUARE), cell(b.foot.z, SQUARE));
      const Kind kind = b.form == std::string_view("jg_palm") ? PALM : CANOPY;
      const Color leaves(light * (1 + warm), light, light * (1 - warm));
      stands[square].trees[kind].push_back(Copy(placed(b.foot - dvec3(0, 0.1, 0), b.turn, b.scale), leaves, vec4(float(b.turn), 0, 0, 0)));
      changed.insert(square);
    }
    for (const Square& square : changed) work.then([this, square] { show(stands[square]); });
  });
}

void Woods::plant_marches(Work& work, const std::vector<Built>& trees) {
  work.then([this] { fetch(OAK); });
  work.then([this] { fetch(PINE); });
  work.then([this, &work, trees] {
    season_trees(season.x, season.y, season.z, season.w);
    Random random(33);
    std::set<Square> changed;
    for (const Built& b : trees) {
      const bool oak = b.form == std::string_view("ex_oak");
      if (!oak && b.form != std::string_view("ex_pine")) continue;
      const dvec2 p = dvec2(b.foot.x, b.foot.z) - Marches::CENTER;
      plant({b.foot, b.scale / SIZE, b.turn, 0}, oak ? OAK : PINE, random, oak ? marches::soil(p, b.foot.y).copper : 0);
      changed.insert({cell(b.foot.x, SQUARE), cell(b.foot.z, SQUARE)});
    }
    for (const Square& square : changed) work.then([this, square] { show(stands[square]); });
  });
}

/// Woods that nobody reaches: beeches and birches in groups on the lower slopes, larches high up, firs between.
void Woods::clothe_mountains(Random& random, Random& dice, int tries) {
  const Ground& g = world.ground;
  for (; tries > 0; --tries) {
    const double turn = dice.real(0, TAU), r = dice.real(206, 430);
    const double size = dice.real(0.8, 1.7), yaw = dice.real(0, TAU);
    const double shade = dice.real(), thick = dice.real();
    const double x = r * std::cos(turn), z = r * std::sin(turn);
    const auto height = [&](double x, double z) { return seen_height(x, z, g.land_at(x, z)); };
    const double h = height(x, z);
    if (h < 12 || h > 82) continue;
    const double rise = std::max(std::abs(height(x + 2, z) - h), std::abs(height(x, z + 2) - h)) / 2;
    if ((rise < 1.25 && r < EDGE + 2) || g.lands.open_ground(x, z)) continue;  // people get there
    if (rise > 1.5 || Lands::cyber(x, z) > 0 || Lands::near_pass(x, z, 14) || Ground::road_distance(x, z) < 14) continue;
    if (Marches::contains(x, z) || x < district::CUT_X) continue;
    const double patch = g.fine_noise(0.6 * x, 0.6 * z), group = g.fine_noise(0.45 * x + 300, 0.45 * z);
    if (thick > 0.25 + 0.9 * patch + 0.5 * (1.5 - rise) - 0.3 * smoothstep(60, 82, h)) continue;
    const bool leafy = g.region(FROST, x, z) < 0.1 && group + 0.35 * (shade - 0.5) > 0.12 + 0.9 * smoothstep(34, 58, h);
    const bool high = group + 0.3 * (shade - 0.5) < -0.3 + 0.25 * smoothstep(40, 66, h);
    const Kind kind = leafy ? (g.fine_noise(1.3 * x, 1.3 * z + 90) > 0.12 ? BIRCH : BEECH) : high ? LARCH : shade < 0.5 ? FIR_A : FIR_B;
    plant({{x, h - 0.4 * rise, z}, size, yaw, shade}, kind, random);
  }
}

void Woods::show(Stand& stand) {
  for (auto* list : {&stand.near, &stand.middle, &stand.shades, &stand.far, &stand.blocks}) list->clear();
  std::vector<Copy> shades;  // one picture throws the shadows of all that are far: the sun sees it from its own side
  const ShapePtr shade = forms[FIR_A].far;
  for (int kind = 0; kind < KINDS; ++kind) {
    if (stand.trees[kind].empty()) continue;
    std::vector<Copy> usual, caught;
    for (const Copy& c : stand.trees[kind]) (kind <= FIR_B && std::hypot(c.at().x - circle.x, c.at().z - circle.y) < circle.z ? caught : usual).push_back(c);
    const auto add = [&](std::vector<Piece>& to, const ShapePtr& shape, const std::vector<Copy>& copies, const Material& worn = {}) {
      if (copies.empty() || !shape) return;
      to.push_back(scene.add(shape, worn));
      to.back().copies(copies);
    };
    const auto& [near, middle, far] = forms[kind];
    add(stand.near, near, usual);
    if (!usual.empty())
      for (const auto& [list, shape] : {std::pair(&stand.middle, middle ? middle : near), {&stand.far, far}}) {
        list->push_back(scene.add(shape));
        list->back().copies_of(stand.near.back());
      }
    const float taller = far->box.size().y / shade->box.size().y;
    for (Copy c : usual) {
      c.x.y *= taller, c.y.y *= taller, c.z.y *= taller;
      shades.push_back(c);
    }
    if (caught.empty()) continue;
    if (!blocks) blocks = Material("glitch_voxel", {{"cell", 0.45}});
    add(stand.blocks, glitched[kind]->shape("glitch_fir"), caught, blocks);
  }
  if (!shades.empty()) {
    stand.shades.push_back(scene.add(shade));
    stand.shades.back().copies(shades);
  }
  set_ranges(stand);
}

/// Each form stands there already while the nearer one fades.
void Woods::set_ranges(Stand& stand) const {
  constexpr double SOFT = 10, FINE = 30;
  const bool coarse = levels && near_end > FINE + SOFT;
  for (Piece& p : stand.near) p.range(0, coarse ? FINE : near_end, coarse ? 5 : SOFT);
  for (Piece& p : stand.middle) {
    p.range(FINE - 5, near_end, SOFT);
    p.shadow(Shadow::NONE);
    p.show(coarse);
  }
  for (Piece& p : stand.far) {
    p.range(near_end - SOFT, 1e9, SOFT);
    p.shadow(Shadow::NONE);
  }
  for (Piece& p : stand.shades) {
    p.range(coarse ? FINE - 5 : near_end - SOFT, 1e9);
    p.shadow(Shadow::ONLY);
  }
  for (Piece& p : stand.blocks) p.range(0, 260);
}

void Woods::set(const Preset& p) {
  near_end = p.near_trees, levels = p.fir_levels;
  for (auto& [square, stand] : stands) set_ranges(stand);
  undergrowth.set(p);
}

void Woods::glitch_trees(vec4 now) {
  if (now == circle) return;
  for (const int kind : {FIR_A, FIR_B}) glitched[kind] = scene.art.soon(kind == FIR_A ? "assets/fx/glitch_fir_a.glb" : "assets/fx/glitch_fir_b.glb");
  if (!glitched[FIR_A] || !glitched[FIR_B]) return;
  const vec4 before = std::exchange(circle, now);
  for (auto& [square, stand] : stands) {
    const vec2 middle((double(square.first) + 0.5) * SQUARE, (double(square.second) + 0.5) * SQUARE);
    const auto touches = [&](const vec4& c) { return c.z > 0 && distance(middle, vec2(c)) <= c.z + 30; };
    if (touches(before) || touches(now)) show(stand);
  }
}

Color Woods::season_color(const Color& base, double snow, double autumn, double spring, double summer) {
  const auto times = [&](double r, double g, double b) { return Color(r * base.r, g * base.g, b * base.b, base.a); };
  return Color(base).toward(times(0.95, 0.86, 0.7), autumn).toward(times(0.9, 1.1, 0.85), spring)
      .toward(times(1.05, 1, 0.82), summer).toward({0.92, 0.95, 1.0}, 0.55 * snow);
}
void Woods::season_trees(double snow, double autumn, double spring, double summer) {
  season = vec4(snow, autumn, spring, summer);
  undergrowth.snow(snow > 0.5);
  const auto marches = [&](const Color& base, bool oak) {  // their trees turn in colours of their own
    const Color own = oak ? Color(1, 0.62, 0.36) : Color(0.95, 0.9, 0.8);
    const Color c = Color().toward(own, autumn).toward({0.88, 1, 0.85}, spring).toward({1, 0.95, 0.78}, summer).toward({0.92, 0.95, 1}, snow);
    return Color(base.r * c.r, base.g * c.g, base.b * c.b);
  };
  for (const auto& [material, base, kind] : seasonal) {
    material.set({"tint", kind >= OAK ? marches(base, kind == OAK) : season_color(base, snow, autumn, spring, summer)});
  }
}
