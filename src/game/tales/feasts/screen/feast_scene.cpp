#include "game/tales/feasts/screen/feast_scene.h"
#include "engine/base/contains.h"
#include "engine/draw/model.h"
#include "engine/draw/particles.h"
#include "game/fight/effects/screen/matter.h"
#include "game/fight/screen/fight_view.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/place.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/people/titles/titles.h"
#include "game/people/villagers/roster.h"
#include "game/people/villagers/screen/villagers.h"
#include "game/tales/cemetery/screen/cemetery_view.h"

using namespace feasts;

namespace {
constexpr double SEEN = 160, FLIES = 1.8;            // metres; seconds of the cross's way
constexpr double CLIMBS = 1, GLOWS = 0.8, STAYS = 3600;  // seconds: a rocket, its light; a mărțișor on somebody
constexpr double DARK = 0.72, FIREWORKS = 0.95, CLOUDS = 0.35;
constexpr double SMOKE = 46;                         // metres: how high it stands over the great fire
constexpr double RIDGE = 3.55;                       // of the well's roof, in metres
constexpr i64 TALL_FIRE = 10, TALE = 30;             // logs; seconds from one tale to the next

/// Where garlic hangs over each of the doors, and a wreath stays on its roof, as the house looks; and how steep that is, in degrees.
struct Front { const char* house; vec3 door, roof; float steep, aside = 0; };
constexpr Front FRONTS[std::size(DOORS)] = {
    {"v_inn", {0, 1.98f, 3.5f}, {-0.6f, 6.08f, 2.2f}, 42},
    {"v_house_b", {-1.75f, 2.95f, 3.42f}, {0.9f, 4.64f, 1.6f}, 41},
    {"v_store", {2.3f, 2.34f, 2.98f}, {-1.8f, 4.86f, 1.2f}, 0, 36},
    {"v_smithy", {0, 2.55f, 4.4f}, {0.8f, 4.59f, 2}, 32},
    {"v_house_a", {0, 3.05f, 3.32f}, {-2.2f, 4.76f, 1.6f}, 45},
};
constexpr dvec2 STRAW{-9.4, -4.2};                   // beside the way of whoever crosses the square
struct Standing { std::string_view feast; const char* thing; dvec2 at; double turn = 0, size = 1; };
constexpr Standing STANDING[] = {
    {"andrei", "garlic", BASKET, 0, 1.25},
    {"martisor", "threads", BASKET, 0, 1.25},
    {"paste", "eggs", BASKET, 0, 1.25},
    {"rusalii", "standard", MEADOW},
    {"sumedru", "pile", PILE, 0.5, 1.1},
    {"sumedru", "embers", EMBERS},
    {"ignat", "embers", STRAW},
};
/// What hangs about the square at each of its feasts: garlands along eaves and rails, from one end to the other as the piece of the village
/// looks, and a bunch on each lantern. All of it is higher than heads, or leans on what is solid.
struct Eave { const char* on; vec3 from, to; int pieces; };
constexpr Eave EAVES[] = {
    {"v_well", {-1.7f, 2.24f, 1.30f}, {1.7f, 2.24f, 1.30f}, 3},
    {"v_well", {1.7f, 2.24f, -1.30f}, {-1.7f, 2.24f, -1.30f}, 3},
    {"v_well", {1.78f, 2.24f, 1.2f}, {1.78f, 2.24f, -1.2f}, 2},
    {"v_well", {-1.78f, 2.24f, -1.2f}, {-1.78f, 2.24f, 1.2f}, 2},
    {"v_inn", {-3.9f, 3.55f, 3.62f}, {3.9f, 3.55f, 3.62f}, 4},
    {"v_stall_a", {-2.2f, 2.42f, 1.06f}, {2.2f, 2.42f, 1.06f}, 3},
};
constexpr double SPAN = 1.08, GARLIC = 1.24;         // metres: of a garland as it was made, and of the garlic's
constexpr double POST = 0.16;                        // metres from a lantern's middle to its bunch
struct Custom { std::string_view feast; const char *thing, *on; vec3 at; double turn = 0, size = 1; };  // turn: degrees
constexpr Custom CUSTOMS[] = {
    {"andrei", "candle", "v_well", {0.80f, 0.86f, 0.30f}, 0, 2.2},
    {"andrei", "candle", "v_well", {-0.35f, 0.86f, 0.78f}, 0, 2.6},
    {"andrei", "candle", "v_well", {-0.72f, 0.86f, -0.45f}, 0, 2},
    {"andrei", "candle", "v_well", {0.25f, 0.86f, -0.80f}, 0, 2.4},
    {"dragobete", "birds", "v_well", {0, 3.80f, 0}, 0, 2.1},
    {"dragobete", "birds", "v_stall_a", {0.5f, 2.72f, 0}, 0, 1.9},
    {"rusalii", "standard", "v_statue", {1.3f, 0.2f, -1.3f}, -60, 1.25},
    {"paste", "blessed", "", {-1.5f, 0, 9.9f}, 20},
    {"paste", "blessed", "", {-2.3f, 0, 10.6f}, 80, 0.95},
    {"paste", "blessed", "", {-0.8f, 0, 10.9f}, 150, 0.9},
    {"paste", "blessed", "", {0.4f, 0, 11.2f}, 240, 1.05},
    {"paste", "blessed", "", {-1.7f, 0, 11.7f}, 310, 0.9},
};
constexpr Color ROCKETS[] = {{1, 0.3, 0.25}, {1, 0.8, 0.3}, {0.35, 1, 0.5}, {0.4, 0.6, 1}, {1, 0.45, 0.9}, {1, 1, 0.9}};

/// A tail climbs, and opens into a ball of sparks; the square has its colour for a moment, so that one looks up.
Task<> rocket(Vfx& fx, vec3 from, vec3 to, Color color) {
  const Color light = Vfx::linear(color);
  for (double t = 0; t < CLIMBS;) {
    const vec3 at = from + (to - from) * float(1 - std::pow(1 - t / CLIMBS, 2));
    fx.lights.glow(at, 0.9, Color(1, 0.7, 0.35) * 3);
    fx.lights.ribbon(std::array{at, at - normal(to - from) * 3.f}, 0.16, Color(1, 0.55, 0.2) * 2);
    const double dt = co_await next_step();
    t += dt;
  }
  fx.flash(to, 16, color, 0.6, 14);
  for (const double speed : {11.0, 6.0})
    fx.scene.let_out({.material = fx.spark, .count = fx.light ? 45 : 110, .life = 2.3, .vary = 0.35,
                      .spread = 180, .speed = {0.85 * speed, speed}, .pull = {0, -1.8f, 0}, .slowing = {3.5, 4.5},
                      .size = {0.7, 1.2}, .sizes = {1, 1, 0.7, 0.2},
                      .color = light * 3.2, .colors = {{1, 1, 1, 1}, {1, 1, 1, 1}, {1, 0.8, 0.6, 0.7}, {1, 0.5, 0.3, 0}}}, to);
  const vec3 square = fx.ground(vec3(0)) + vec3(0, 9, 0);
  for (double t = 0; t < GLOWS;) {
    fx.lights.lamp(square + normal(to - square) * 6.f, light * (26 * (1 - t / GLOWS)), 34);
    const double dt = co_await next_step();
    t += dt;
  }
}

bool has_done(const Titled* mine, std::string_view what) {
  return mine && contains(mine->done, what);
}
size_t nearest_door(const vec3& to) {
  const auto far = [&](const dvec2& door) { return length(door - dvec2(to.x, to.z)); };
  return size_t(std::min_element(std::begin(DOORS), std::end(DOORS), [&](const dvec2& a, const dvec2& b) { return far(a) < far(b); }) - std::begin(DOORS));
}

/// Cut from the river's ice, as tall as a man.
draw::ShapePtr ice_cross(draw::Art& art) {
  draw::Mesh m = forms::block({0.34f, 2.3f, 0.26f}, 0.05);
  m.join(forms::block({1.35f, 0.34f, 0.26f}, 0.05), forms::at({0, 1.45f, 0}));
  m.join(forms::block({0.95f, 0.35f, 0.8f}, 0.08));
  return art.shape(m, draw::Material("ice", {{"tint", Color(0.10, 0.36, 0.80, 0.86)}}), "ice cross");
}
}  // namespace

FeastScene::FeastScene(Screen& s, const Known<s_feast>& feast)
    : s(s),
      feast(feast),
      folk(s.main.args),
      sounds(s.sound),
      people(s, sounds),
      moments(s, sounds, [this](const vec3& door) {
        const size_t i = nearest_door(door);
        return vec3(house_of(i).value_or(mat4(1)) * vec4(FRONTS[i].roof, 1));
      }) {
  s.fight->effects.on<FeastDeed>([this](const FeastDeed& d) { see_tied(d); });
  s.steps[Screen::AFTER_BODIES].add(Screen::MOVERS, [this](double dt) { if (this->s.scenery && this->s.scenery->light) step(dt); });
}

bool FeastScene::fireworks() const { return feast->id == "anulnou" && folk.local().hour == 0 && folk.local().minute < 5; }

void FeastScene::darken() const {
  s.least_night = !feast ? 0 : fireworks() ? FIREWORKS : is_dark(folk.now()) ? DARK : feast->rain > 0 ? CLOUDS : 0;
  s.scenery->light->least_lit = feast && feast->id == "colinde";
}

void FeastScene::let_out(const draw::Spray& spray, const vec3& at) { streams.emplace_back(s.fight->vfx.let_out(spray, at)); }

void FeastScene::step(double dt) {
  constexpr struct { std::string_view id; void (FeastScene::*moves)(double dt); } OWN[] = {
      {"andrei", &FeastScene::andrei},
      {"ignat", &FeastScene::ignat},
      {"colinde", &FeastScene::colinde},
      {"anulnou", &FeastScene::anulnou},
      {"boboteaza", &FeastScene::boboteaza},
      {"dragobete", &FeastScene::flowers},
      {"martisor", &FeastScene::martisor},
      {"paste", &FeastScene::paste},
      {"paparuda", &FeastScene::paparuda},
      {"sanziene", &FeastScene::flowers},
      {"sumedru", &FeastScene::sumedru},
  };
  darken();
  const bool here = feast && length(dvec2(s.drawn_at.x, s.drawn_at.z)) < SEEN;
  people.step(here ? feast->id : "", here ? feast->at : vec3(0), dt);
  if (const std::string now = here ? feast->id : ""; now != shown) {
    shown = now, stands.clear(), due = 0, thrown = -100;
    things = {}, moves = {}, rain = {};
    streams.clear(), stars.clear();
    for (auto& [whose, tied] : threads) tied.thread.remove();
    threads.clear();
  }
  if (!here || !s.art.soon("assets/village/feasts.glb") || !s.art.soon("assets/village/customs.glb")) return;
  set_out();
  shine();
  due -= dt;
  for (const auto& own : OWN) if (own.id == shown) (this->*own.moves)(dt);
}

const Titled* FeastScene::today() const {
  const Titled* mine = s.player ? s.player->pockets.find<Titled>() : nullptr;
  return mine && mine->id == shown && mine->day == folk.day() ? mine : nullptr;
}

std::optional<mat4> FeastScene::house_of(size_t door) const {
  for (const VillagePiece& v : s.main.world.village.pieces)
    if (v.model == std::string_view(FRONTS[door].house)) return placed(v.foot, v.yaw, 1);
  return {};
}

/// Where snowdrops stand the snow has stepped aside: earth, the first green, and wet snow round them.
static draw::Mesh thawed(const Ground& ground, const std::vector<vec3>& places) {
  constexpr u32 SIDES = 20;
  constexpr struct { double far; Color color; } RINGS[] = {
      {0.22, {0.070, 0.055, 0.028}},
      {0.48, {0.085, 0.105, 0.040}},
      {0.62, {0.24, 0.25, 0.22}},
      {0.85, {0.47, 0.47, 0.48}},
  };
  draw::Mesh m;
  for (const vec3& p : places) {
    const u32 first = m.add(ground.on_ground(dvec3(p), 0.04), {}, {}, RINGS[0].color) + 1;
    for (const auto& ring : RINGS)
      for (u32 i = 0; i < SIDES; ++i) {
        const double a = TAU * i / SIDES, far = ring.far * (1 + 0.22 * std::sin(3 * a + double(p.x)) + 0.12 * std::sin(7 * a + double(p.z)));
        m.add(ground.on_ground({p.x + far * std::sin(a), 0, p.z + far * std::cos(a)}, 0.035 - 0.03 * ring.far), {}, {}, ring.color);
      }
    for (u32 i = 0; i < SIDES; ++i) {
      const u32 next = (i + 1) % SIDES;
      m.triangle(first - 1, first + i, first + next);
      for (u32 ring = 1; ring < std::size(RINGS); ++ring) {
        const u32 outer = first + ring * SIDES, inner = outer - SIDES;
        m.quad(inner + i, outer + i, outer + next, inner + next);
      }
    }
  }
  m.find_normals();
  return m;
}

void FeastScene::set_out() {
  const Titled* mine = today();
  const bool blooms = shown == "dragobete" || shown == "sanziene", tall = feast->logs >= TALL_FIRE;
  const i64 seed = flower_seed(shown, folk.now());
  const std::string now = phrase("%d %d %d %d", feast->doors, tall, mine && blooms ? mine->done.size() : 0, blooms ? seed : 0);
  if (now == stands) return;
  stands = now;
  const auto set = [&](const dvec2& at, double turn, double size) { return placed(dvec3(ground(at)), turn, size); };
  std::map<std::string, std::vector<draw::Copy>> all;
  for (const Standing& t : STANDING) if (t.feast == shown) all[t.thing].emplace_back(set(t.at, t.turn, t.size));
  if (shown == "sumedru") all[tall ? "stack" : "embers"].emplace_back(set(MEADOW, 0, 1.2));
  for (size_t i = 0; i < std::size(FRONTS); ++i) {
    if (!(feast->doors >> i & 1)) continue;
    const Front& f = FRONTS[i];
    const mat4 house = house_of(i).value_or(mat4(1));
    const mat4 lies = glm::mat4_cast(glm::angleAxis(float(f.steep * PI / 180), vec3(1, 0, 0)) *
                                     glm::angleAxis(float(f.aside * PI / 180), vec3(0, 0, 1)));
    if (shown == "andrei") all["garland"].emplace_back(house * placed(f.door, 0, 1.45));
    else all["wreath"].emplace_back(house * placed(f.roof, 0, 2.2) * lies);
  }
  if (blooms) {
    const auto& places = feasts::flowers(s.main.world, seed);
    for (size_t i = 0; i < places.size(); ++i)
      if (!has_done(mine, flower_key(seed, i))) all[shown == "dragobete" ? "snowdrops" : "sanziene"].emplace_back(placed(places[i], double(i), 1.7));
  }
  hang(all);
  const draw::ModelPtr model = s.art.model("assets/village/feasts.glb"), hung = s.art.model("assets/village/customs.glb");
  things = s.scene.add();
  if (shown == "dragobete") things.add(s.art.shape(thawed(s.main.world.ground, feasts::flowers(s.main.world, seed)), draw::Material("plain")));
  for (const auto& [name, copies] : all) {
    const draw::ShapePtr shape = model->shape(name);
    draw::Thing t = things.add(shape ? shape : hung->shape(name));
    if (!shape) t.shadow(draw::Shadow::NONE);  // under eaves, where there is shade already
    t.copies(copies);
    t.range(0, 130, 8);
  }
}

/// Wreaths of bedstraw shine on the lanterns, and by the well somebody sits up with the garlic.
void FeastScene::shine() const {
  if (!is_dark(folk.now())) return;
  Radiance& lights = s.fight->vfx.lights;
  if (shown == "andrei") {
    const double flickers = 4.5 + 0.3 * std::sin(9 * s.main.clock) + 0.2 * std::sin(23 * s.main.clock);
    lights.lamp(ground(WELL, 1.5), Color(1, 0.55, 0.2) * flickers, 7);
  }
  if (shown != "sanziene") return;
  for (const VillagePiece& v : s.main.world.village.pieces) {
    if (v.model != std::string_view("v_lantern")) continue;
    const vec3 at = vec3(v.foot) + vec3(0, 1.05f, 0) - normal(vec3(v.foot) * vec3(1, 0, 1)) * 0.3f;
    lights.glow(at, 1.7, Color(1, 0.72, 0.2) * (0.55 + 0.15 * std::sin(1.6 * s.main.clock + v.foot.x)), 0.4);
  }
  lights.lamp(ground(WELL, 2), Color(1, 0.72, 0.25) * 6, 8);
}

void FeastScene::hang(std::map<std::string, std::vector<draw::Copy>>& all) const {
  const draw::ModelPtr hung = s.art.model("assets/village/customs.glb");
  const std::string swag = shown == "andrei" ? "garland" : phrase("swag_%s", shown), bunch = phrase("bunch_%s", shown);
  const bool festooned = shown == "andrei" || hung->shape(swag), tied = bool(hung->shape(bunch));
  for (const VillagePiece& v : s.main.world.village.pieces) {
    const std::string_view model = v.model;
    const mat4 piece = placed(v.foot, v.yaw, 1);
    for (const Eave& e : EAVES) {
      if (!festooned || model != e.on) continue;
      const vec3 step = (e.to - e.from) / float(e.pieces);
      const double turn = std::atan2(-step.z, step.x), size = length(step) / (shown == "andrei" ? GARLIC : SPAN);
      for (int i = 0; i < e.pieces; ++i) all[swag].emplace_back(piece * placed(dvec3(e.from + step * (float(i) + 0.5f)), turn, size));
    }
    for (const Custom& c : CUSTOMS)
      if (c.feast == shown && model == c.on) all[c.thing].emplace_back(piece * placed(dvec3(c.at), c.turn * PI / 180, c.size));
    if (model != "v_lantern" || !tied) continue;
    const double turn = std::atan2(-v.foot.x, -v.foot.z);  // towards the square
    all[bunch].emplace_back(placed(v.foot + dvec3(POST * std::sin(turn), 1.34, POST * std::cos(turn)), turn, 1.7));
  }
  for (const Custom& c : CUSTOMS) {
    if (c.feast != shown || *c.on) continue;
    const dvec3 at(ground({c.at.x, c.at.z}, c.at.y));
    all[c.thing].emplace_back(placed(at, c.turn * PI / 180, c.size));
  }
}

// ---- winter

/// Green mist creeps from the graves, and dogs bark at it.
void FeastScene::andrei(double dt) {
  if (!is_dark(folk.now())) return streams.clear();
  const vec3 at = ground(cemetery::GATE, 0.5);
  if (streams.empty()) {
    let_out({.material = s.fight->vfx.puff, .count = 46, .life = 7, .vary = 0.3, .stream = true, .settled = true,
             .from = draw::Spray::BOX, .extent = {6, 0.3f, 5}, .way = {0.4f, 0.1f, 0.6f}, .spread = 40, .speed = {0.2, 0.6}, .swirl = 0.2,
             .size = {2, 3.4}, .sizes = {0.6, 1, 1.3},
             .color = {0.14, 0.75, 0.28, 0.30}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 0}},
             .angle = {0, 360}, .spin = {-8, 8}}, at);
    let_out({.material = s.fight->vfx.spark, .count = 26, .life = 4, .vary = 0.4, .stream = true, .settled = true,
             .from = draw::Spray::BOX, .extent = {6, 0.2f, 5}, .spread = 20, .speed = {0.3, 0.8}, .swirl = 0.5,
             .size = {0.05, 0.1}, .color = {0.4, 2.6, 0.8}, .colors = {{1, 1, 1, 0}, {}, {1, 1, 1, 0}}}, at);
  }
  s.fight->vfx.lights.lamp(at + vec3(0, 1.2f, 0), Color(0.15, 1, 0.3) * (3 + 0.5 * std::sin(2 * s.main.clock)), 12);
  Random& r = s.main.chance;
  if (now_and_then(dt, 9)) sounds.play("bark", ground({r.real(-20, 20), r.real(-20, 20)}), {.pitch = r.real(0.75, 1.3), .reach = 70});
}

/// Straw burns at the square's border, as in every yard on this day, and its smoke stands over the roofs; the boar steams in the cold.
void FeastScene::ignat(double dt) {
  const vec3 straw = ground(STRAW, 0.08);
  if (streams.empty()) kindle(straw + vec3(0, 0.3f, 0), {0.72, 0.71, 0.70, 0.5}, 1.2);
  burn(straw, 9, 1.0);
  s.fight->mobs.each([&](const Mob& m) {
    if (!m.is_alive() || m.kind->key != std::string_view("fe_boar") || !now_and_then(dt, 1.6)) return;
    const vec3 ahead = facing_of(m.facing);
    s.fight->vfx.dust(m.at + ahead * 1.7f + vec3(0, 0.9f, 0), 9, 0.8, {0.9, 0.95, 1, 0.4}, 1.3);
    s.fight->vfx.dust(m.at + ahead * 0.6f, 10, 1.1, {0.93, 0.96, 1, 0.7}, 0.9);
    sounds.play("snort", m.at, {.pitch = s.main.chance.real(0.6, 0.8), .reach = 45});
  });
}

/// A paper star waits before each house; where one has sung it hangs still.
void FeastScene::colinde(double) {
  const draw::ModelPtr star = s.art.soon("assets/cosmetics/fe_star.glb");
  if (!star) return;
  const Titled* mine = today();
  for (size_t i = 0; i < std::size(HOUSES); ++i) {
    if (i == stars.size()) stars.push_back(s.scene.add(star));
    const double t = s.main.clock + 1.7 * double(i);
    const bool sung = has_done(mine, HOUSES[i]);
    const vec3 at = ground(person(HOUSES[i]).at, 3.3 + (sung ? 0 : 0.12 * std::sin(1.4 * t)));
    stars[i].place(at);
    stars[i].scale(2.4);
    stars[i].turn(sung ? 0 : 0.5 * std::sin(0.6 * t));
    if (sung) continue;
    s.fight->vfx.lights.glow(at, 2.4, Color(1, 0.62, 0.2) * 0.55, 0.5);
    s.fight->vfx.lights.lamp(at, Color(1, 0.6, 0.22) * 4, 7);
  }
}

void FeastScene::anulnou(double) {
  const Date now = folk.local();
  std::erase_if(bangs, [&](const auto& b) {
    if (s.main.clock < b.first) return false;
    sounds.play("bang", b.second, {.db = 4, .pitch = s.main.chance.real(0.8, 1.15), .reach = 160});
    return true;
  });
  const bool one = is_dark(folk.now()) && now.minute == 0 && now.second < 5;
  if (due > 0 || !(fireworks() || one)) return;
  Random& r = s.main.chance;
  due = fireworks() ? r.real(0.15, 0.6) : 6;
  const double angle = r.real(0, TAU), far = r.real(42, 75);  // behind the houses, so that whoever stands on the square sees them over the roofs
  const vec3 from = ground(dvec2(std::cos(angle), std::sin(angle)) * far, 1);
  const vec3 to = from + vec3(r.real(-5, 5), r.real(15, 27), r.real(-5, 5));
  s.fight->vfx.run(rocket(s.fight->vfx, from, to, ROCKETS[size_t(r.whole(0, i64(std::size(ROCKETS)) - 1))]));
  bangs.emplace_back(s.main.clock + CLIMBS, to);
}

/// The wooden cross flies from the shore, where one of ice stands, and floats until somebody has it.
void FeastScene::boboteaza(double) {
  if (streams.empty()) {
    streams.push_back(s.scene.add(s.art.once("ice cross", ice_cross), {}, ground(SHORE)));
    streams.back().turn(-PI / 2);
    streams.push_back(s.scene.add(s.art.once("ice cross", ice_cross), {}, ground(WELL, RIDGE)));  // and a smaller one over the well
    streams.back().turn(20 * PI / 180);
    streams.back().scale(0.62);
  }
  const double now = s.main.clock;
  const vec3 blessed = ground(WELL, RIDGE + 0.9);
  s.fight->vfx.lights.glow(blessed, 2.6, Color(0.35, 0.65, 1) * (0.5 + 0.12 * std::sin(1.3 * now)), 0.7);
  s.fight->vfx.lights.lamp(blessed, Color(0.3, 0.6, 1) * 5, 9);
  if (!feast->there) {
    if (moves) sounds.play("bell", ground(SHORE, 2), {.reach = 90});
    moves = {};
    return;
  }
  if (!moves) {
    moves = s.scene.add(s.art.model("assets/village/feasts.glb")->shape("river_cross"));
    moves.scale(2.2);
    thrown = now;
    people.throws();
  }
  const double t = std::min(1.0, (now - thrown) / FLIES);
  const vec3 shore = ground(SHORE, 1.6), water(WATER.x, WATER_Y + 0.05 + 0.05 * std::sin(1.7 * now), WATER.y);
  const vec3 at = glm::mix(shore, water, float(t)) + vec3(0, 5 * t * (1 - t), 0);
  moves.place(at);
  moves.turn(glm::angleAxis(float(t < 1 ? 9 * t : 0.08 * std::sin(1.3 * now)), vec3(1, 0, 0)) * glm::angleAxis(float(modulo(0.3 * now, TAU)), vec3(0, 1, 0)));
  s.fight->vfx.lights.glow(at + vec3(0, 0.4f, 0), 2.2, Color(1, 0.75, 0.3) * 0.7, 0.8);
  s.fight->vfx.lights.lamp(at + vec3(0, 1, 0), Color(1, 0.75, 0.35) * 4, 7);
}

// ---- spring

/// They glint, so that one finds them in the grass; birds sing at Dragobete.
void FeastScene::flowers(double dt) {
  const bool snowdrops = shown == "dragobete";
  const Titled* mine = today();
  const i64 seed = flower_seed(shown, folk.now());
  const auto& places = feasts::flowers(s.main.world, seed);
  for (size_t i = 0; i < places.size(); ++i) {
    if (has_done(mine, flower_key(seed, i))) continue;
    const double shine = 0.55 + 0.45 * std::sin(2.1 * s.main.clock + 1.9 * double(i));
    const Color light = snowdrops ? Color(0.75, 0.9, 1) : Color(1, 0.72, 0.2);
    s.fight->vfx.lights.glow(places[i] + vec3(0, snowdrops ? 0.45f : 0.8f, 0), snowdrops ? 0.9 : 1.8, light * (0.9 * shine), 0.9);
    if (!snowdrops) s.fight->vfx.lights.lamp(places[i] + vec3(0, 1, 0), light * 2.5, 5);
  }
  if (snowdrops && now_and_then(dt, 2.5))
    sounds.play("bird", s.drawn_at + vec3(s.main.chance.real(-15, 15), 5, s.main.chance.real(-15, 15)),
                {.db = -6, .pitch = s.main.chance.real(0.8, 1.3), .reach = 40});
}

/// Somebody ties a thread on a player: all who see it see him wear it.
void FeastScene::see_tied(const FeastDeed& d) {
  if (shown != "martisor" || d.what != Offer::TIE) return;
  for (Player& p : s.main.players)
    if (const DrawnBody* b = s.bodies.of(&p); b && level_distance(b->at, d.to) < 0.7) threads["u:" + p.label].since = -1;
}

/// Red and white on the breast of everybody who wears one.
void FeastScene::martisor(double) {
  const Titled* mine = today();
  const draw::ModelPtr thread = s.art.soon("assets/items/sp_martisor.glb");
  if (!thread) return;
  if (mine) for (const std::string& whose : mine->done) threads.try_emplace(whose);
  for (auto& [whose, tied] : threads) {
    const bool over = tied.since >= 0 && s.main.clock > tied.since + STAYS;
    if (over) tied.thread.remove();
    if (over || tied.thread) continue;
    draw::Figure* figure = s.villagers->body(whose);
    for (Player& p : s.main.players) if (DrawnBody* b = s.bodies.of(&p); b && "u:" + p.label == whose) figure = b->figure();
    if (!figure) continue;
    if (tied.since < 0) tied.since = s.main.clock;
    tied.thread = figure->held("chest", {}, glm::scale(glm::translate(mat4(1), {-0.1f, 1.36f, 0.235f}), vec3(1.7f)));
    tied.thread.add(thread);
  }
}

/// At each full hour the bells ring.
void FeastScene::paste(double) {
  const Date now = folk.local();
  if (due > 0 || now.minute || now.second > 40) return;
  due = 1.9;
  sounds.play("bell", ground({0, -18}, 8), {.pitch = now.second / 2 % 2 ? 1.19 : 1, .reach = 160});
}

void FeastScene::paparuda(double) {
  if (feast->rain <= 0) {
    rain = {};
    return;
  }
  const vec3 over = s.view.camera.at + s.view.camera.ahead() * 5.f + vec3(0, 6, 0);
  if (!rain)
    rain = draw::Piece(s.scene.let_out({.material = s.fight->vfx.worn("spark along blended"), .count = s.ui.light() ? 350 : 1100,
                                        .life = 0.85, .vary = 0.2, .stream = true, .settled = true,
                                        .from = draw::Spray::BOX, .extent = {11, 1.5f, 11},
                                        .way = {0.08f, -1, 0.03f}, .spread = 1, .speed = {13, 16},
                                        .size = {0.035, 0.06}, .color = {0.85, 0.92, 1, 0.75}, .stretch = 14}, over));
  rain.place(over);
  if (due > 0) return;
  due = 2;
  sounds.play("rain", s.drawn_at + vec3(0, 2, 0));
}

/// Sparks and smoke over a fire, until its feast ends.
void FeastScene::kindle(const vec3& at, const Color& smoke, double thick) {
  const Vfx& fx = s.fight->vfx;
  let_out({.material = fx.spark, .count = 60, .life = 3.2, .vary = 0.5, .stream = true, .settled = true,
           .from = draw::Spray::BALL, .extent = vec3(0.7f), .spread = 16, .speed = {1.6, 3.6}, .swirl = 0.9,
           .size = {0.04, 0.09}, .sizes = {1, 0.3}, .color = Color(1, 0.42, 0.1) * 5}, at);
  let_out({.material = fx.puff, .count = 22, .life = 6, .vary = 0.3, .stream = true, .settled = true,
           .from = draw::Spray::BALL, .extent = vec3(0.5f), .spread = 8, .speed = {1, 1.7}, .pull = {0.1f, 0, 0.05f},
           .size = {0.9 * thick, 1.5 * thick}, .sizes = {0.6, 1.6, 3},
           .color = smoke, .colors = {{1, 1, 1, 0}, {}, {1.2, 1.2, 1.2, 0}}, .angle = {0, 360}, .spin = {-20, 20}}, at + vec3(0, 1.6f, 0));
}
/// A low fire that one can jump over.
void FeastScene::burn(const vec3& at, int tongues, double high) const {
  Vfx& fx = s.fight->vfx;
  const double now = s.main.clock;
  for (int i = 0; i < tongues; ++i) {
    const double a = 2.4 * i, far = 0.22 * std::sqrt(double(i));
    const vec2 size(0.14 + 0.2 * high, high * (1 + 0.28 * std::sin(6 * now + 2 * i)));
    matter::tongue(fx, at + vec3(far * std::cos(a), 0, far * std::sin(a)), size, 0.8, 0.9 * i);
  }
  fx.lights.lamp(at + vec3(0, 0.6f, 0), Color(1, 0.36, 0.1) * (5 + std::sin(9 * now)), 6);
}

// ---- autumn

/// The more logs, the higher it burns; it never goes out before its feast ends.
void FeastScene::sumedru(double dt) {
  Vfx& fx = s.fight->vfx;
  const vec3 at = ground(MEADOW, 0.1);
  const double high = 0.9 + 0.24 * double(std::min<i64>(feast->logs, 12)), now = s.main.clock;
  if (streams.empty()) {
    // Seen over the roofs from the square.
    streams.push_back(s.scene.add(s.art.quad(), draw::Material("smoke_column", {{"tint", vec4(1, 0.36f, 0.08f, 0.25f)}}), at + vec3(0, SMOKE / 2, 0)));
    streams.back().scale(vec3(0.4f, 1, 1) * float(SMOKE));
    streams.back().set({"risen", 1});
    streams.back().range(0, SEEN + 50);
    kindle(at + vec3(0, 1, 0), {0.10, 0.09, 0.085, 0.4});
  }
  for (int i = 0; i < 15; ++i) {
    const double a = 2.4 * i, far = 0.17 * std::sqrt(double(i)), tall = high * (1.05 - far) * (0.85 + 0.2 * std::sin(5 * now + 2.1 * i));
    matter::tongue(fx, at + vec3(far * std::cos(a), 0.05, far * std::sin(a)), vec2(0.42 * tall + 0.25, tall), 0.9, 1.31 * i);
  }
  const double flickers = 9 + std::sin(11 * now) + 0.7 * std::sin(17 * now);
  fx.lights.lamp(at + vec3(0, 0.6 * high + 0.8, 0), Color(1, 0.42, 0.12) * (high * flickers), 9 + 3 * high);
  burn(ground(EMBERS, 0.08), 8, 0.42);
  const bool hears = feast->logs >= TALL_FIRE && distance(at, s.drawn_at) < 14;
  if (const i64 tale = folk.now() / TALE; hears && std::exchange(told, tale) != tale)
    if (const std::string verse = s.features.need<CemeteryView>().verse(tale); !verse.empty()) s.notices.add(verse);
  if (now_and_then(dt, 0.35)) sounds.play("crackle", at, {.pitch = s.main.chance.real(0.6, 1.5), .reach = 30});
}
