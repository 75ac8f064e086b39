#include "game/things/wardrobe/screen/looks.h"
#include <algorithm>
#include <map>
#include "engine/base/text.h"
#include "engine/draw/art.h"
#include "engine/draw/particles.h"
#include "engine/files/program.h"
#include "game/people/player/screen/clothes.h"
#include "game/things/wardrobe/cosmetics.h"

namespace {
using glm::rotate, glm::translate;
constexpr int ORDER = draw::Material::LIGHTS;
constexpr double SHOWN = 80, RISES = 26;   // metres from the eye within which light on the ground and motes are seen
constexpr int BRIGHT = 6, ALL = 16;        // so many in sight shine wholly; from there on weaker, and beyond these no relic and no seal

/// Where each hangs on the figure at rest; turned about the upright after it was tilted about his side.
struct Ornament { const char *model, *bone; vec3 at; double size = 1, turned = 0, tilted = 0; int breast = -1; };  // breast: where on it, in Clothes
constexpr Ornament ORNAMENTS[] = {
    {},
    {"ex_back_sun", "chest", {0, 1.35f, -0.34f}},
    {"ex_back_circuit", "chest", {0, 1.35f, -0.34f}},
    {"fe_garlic", "pelvis", {0.24f, 0.52f, 0.02f}, 0.9, 0.5},
    {"fe_tusk", "pelvis", {0.27f, 0.5f, 0.06f}, 1.35, PI / 2, 0.5},
    {"fe_capra", "chest", {0, 1.08f, -0.24f}, 0.95, PI},
    {"fe_cross", "chest", {0, 1.15f, 0.2f}, 0.7, 0, 0, 0},
    {"sp_snowdrop", "chest", {0.12f, 1.3f, 0.2f}, 0.75, 0, 0.3, 1},
    {"sp_martisor", "chest", {-0.12f, 1.33f, 0.21f}, 1, 0, 0, 2},
    {"sp_egg", "pelvis", {-0.24f, 0.66f, 0.12f}, 2.2, 0, 0.3},
    {"sp_leafwreath", "head", {0, 1.74f, 0}, 1, 0, 0.12},
    {"sp_pelin", "pelvis", {-0.27f, 0.6f, 0.06f}, 1.1, 0, 0.25},
    {"sp_flowerwreath", "head", {0, 1.74f, 0}, 1, 0, 0.12},
    {"su_brand", "pelvis", {0.27f, 0.6f, 0}, 0.95, 0.35, 1.25},
};
constexpr const char* RELICS[] = {nullptr, "co97_sun", "co97_moon", "co97_wolf", "co97_egg", "co97_horn", "co97_lantern", "co97_book",
                                  "co97_compass", "co97_key", "co97_core", "co97_prism", "co97_hourglass", "fe_star"};

/// What an aura's grains are when they are young, and how fast they rise.
struct Aura { Color young; double rise; enum { MOTES, SMOKE, CELLS, PETALS } grains; };
constexpr Aura AURAS[] = {
    {},
    {{1, 0.85, 0.35}, 1.6, Aura::MOTES},
    {{1, 1, 1}, 0.5, Aura::MOTES},
    {{0.25, 0.95, 1}, 1, Aura::CELLS},
    {{0.12, 0.05, 0.2}, 0.7, Aura::SMOKE},
    {{1, 1, 0.8}, 0.35, Aura::PETALS},
    {{0.85, 1, 1}, 0.25, Aura::MOTES},
    {{0.7, 0.4, 1}, 0.5, Aura::CELLS},
};
constexpr int SHADOW = 4, NEON = 3;

/// The number of what is worn of a kind; 0 also for what isn't known here.
int known(u32 bits, std::string_view kind) {
  const Cosmetic* c = cosmetics::worn(bits, kind);
  return c ? c->number : 0;
}
int ornament_of(u32 bits) { return known(bits, "ornament"); }
int relic_of(u32 bits) { return known(bits, "relic"); }
Color aura_color(int n) { return cosmetics::find("aura", n)->color; }
std::string ornament_file(int n) { return n ? phrase("assets/items/%s.glb", ORNAMENTS[n].model) : ""; }
std::string relic_file(int n) { return n ? phrase("assets/cosmetics/%s.glb", RELICS[n]) : ""; }

/// A square of light; all that wear the same look are drawn together.
draw::ShapePtr square(draw::Art& art, const std::string& look) {
  return art.once(look + " on the ground", [&](draw::Art& a) { return a.shape(draw::plane(), draw::Material(look, {}, ORDER)); });
}

/// What grains of light wear: the same for all, so that they are drawn together.
const draw::Material& grain(draw::Art& art, const std::string& look) {
  return art.once(look + " grains", [&](draw::Art& a) { return a.shape(draw::quad(), draw::Material(look, {}, ORDER)); })->levels[0].surfaces[0].material;
}

/// How many of those who shine are nearer to the eye than one of them.
int nearer(const draw::Scene& scene, double far) {
  struct Crowd { double time = -1; std::vector<double> now, before; };
  static std::map<const draw::Scene*, Crowd> crowds;
  Crowd& c = crowds[&scene];
  if (std::exchange(c.time, scene.time) != scene.time) {
    std::swap(c.now, c.before);
    std::sort(c.before.begin(), c.before.end());
    c.now.clear();
  }
  c.now.push_back(far);
  return int(std::lower_bound(c.before.begin(), c.before.end(), far - 0.5) - c.before.begin());
}
}  // namespace

void Finery::expect(draw::Art& art) { for (const char* look : {"aura", "collection"}) art.looks.warm(draw::Material(look, {}, ORDER)); }

bool Finery::here(draw::Art& art, u32 cosmetics) {
  bool all = true;
  for (const std::string& file : {ornament_file(ornament_of(cosmetics)), relic_file(relic_of(cosmetics))})
    if (!file.empty() && art.files.exists(file)) all &= bool(art.soon(file));
  return all;
}

bool Finery::on_back(u32 cosmetics) { return ORNAMENTS[ornament_of(cosmetics)].at.z < -0.1f; }

void Finery::wear(draw::Figure& figure, u32 cosmetics, const std::string& clothes) {
  if (const int n = ornament_of(cosmetics); n != ornament || clothes != on) wear_ornament(figure, n, clothes);
  if (const int n = known(cosmetics, "aura"); n != aura) wear_aura(figure, n);
  if (const u32 shown = cosmetics >> 16 & 0x3ff; shown != collection) wear_collection(figure, shown);
}

void Finery::wear_ornament(draw::Figure& figure, int n, const std::string& clothes) {
  draw::Art& art = figure.thing.scene()->art;
  worn.remove();
  ornament = n;
  on = clothes;
  if (!n || !art.files.exists(ornament_file(n))) return;
  const Ornament& o = ORNAMENTS[n];
  // They lie on what is bulkier than a shirt.
  const float thick = o.breast < 0 ? 0 : std::max(0.f, Clothes::of(art.files, on).breast[size_t(o.breast)] - 0.185f);
  const mat4 turned = rotate(rotate(translate(mat4(1), o.at + vec3(0, 0, thick)), float(o.turned), vec3(0, 1, 0)), float(o.tilted), vec3(1, 0, 0));
  worn = figure.held(o.bone, {}, glm::scale(turned, vec3(float(o.size))));
  worn.add(art.model(ornament_file(n)));
}

void Finery::wear_aura(draw::Figure& figure, int n) {
  rise(false);
  halo.remove();
  aura = n;
  if (!n) return;
  halo = figure.thing.add();
  ring = halo.add(square(figure.thing.scene()->art, "aura"));
  ring.shadow(draw::Shadow::NONE);
  ring.scale(2.6);
  ring.set({"kind", double(n)});
  ring.tint(aura_color(n).as_light() * (n == SHADOW ? 1.5 : 1.15));
}

void Finery::wear_collection(draw::Figure& figure, u32 shown) {
  draw::Scene& scene = *figure.thing.scene();
  relic.remove();
  seal.remove();
  prints = {};
  steps = {};
  trod.reset();
  next = 0;
  collection = shown;
  const u32 bits = shown << 16;
  if (const int n = relic_of(bits); n && scene.art.files.exists(relic_file(n))) {
    relic = figure.thing.add(scene.art.model(relic_file(n)));
    relic.shadow(draw::Shadow::NONE);
    relic.range(0, 70, 10);
  }
  if (const Cosmetic* c = cosmetics::worn(bits, "sigil")) {
    seal = figure.thing.add(square(scene.art, "collection"));
    seal.shadow(draw::Shadow::NONE);
    seal.set({"design", double(c->number)});
    seal.tint(c->color.as_light());
  }
  if (const Cosmetic* c = cosmetics::worn(bits, "trail")) {
    print_kind = c->number, print_color = c->color.as_light();
    prints = scene.add(square(scene.art, "collection"));
    prints.shadow(draw::Shadow::NONE);
  }
}

void Finery::rise(bool on) {
  if (on != rising.empty()) return;
  for (draw::Thing& t : rising) t.remove();
  rising.clear();
  if (!on) return;
  draw::Art& art = halo.scene()->art;
  const Aura& a = AURAS[aura];
  const Color color = aura_color(aura);
  const bool smoke = a.grains == Aura::SMOKE, cells = a.grains == Aura::CELLS;
  const double strong = smoke ? 0.5 : 1;
  const auto at = [&](const Color& c, double alpha) { const Color l = c.as_light(); return Color(l.r * strong, l.g * strong, l.b * strong, alpha * strong); };
  draw::Spray motes{
      .material = smoke ? art.alike("puff", {}) : grain(art, cells ? "plain added unlit speck shadowless" : "spark"),
      .count = smoke || aura > 4 ? 18 : 26,
      .life = 1.8,
      .stream = true,
      .from = draw::Spray::RING,
      .extent = {0.35f, 0.75f, 0.1f},
      .aside = {0, 0.1f, 0},
      .spread = 12,
      .speed = {0.2, 0.6},
      .pull = {0, float(a.rise), 0},
      .size = smoke ? 0.42 : cells ? 0.045 : 0.085,
      .colors = {at(a.young, 0), at(a.young, 0.95), at(a.young.toward(color, 0.7), 0.85), at(color, 0.8), at(color, 0.4), at(color, 0)},
  };
  if (aura == NEON) motes.hue = 0.4;
  if (aura > 4) motes.spin = {-65, 65};
  if (a.grains == Aura::PETALS) motes.shape = art.once("a petal", [](draw::Art& made) { return made.shape(draw::quad({0.55f, 1.1f})); }), motes.size = 0.13;
  if (!smoke) motes.color = Color(1.8, 1.8, 1.8);
  rising.push_back(halo.scene()->let_out(motes, vec3(0), halo));
  if (aura < SHADOW) rising.push_back(halo.lamp(vec3(0, 0.56f, 0), color.as_light() * 0.5, 3));
}

void Finery::tread(const Standing& now, bool shown, double dt) {
  if (!trod) trod = now.feet;
  if (!shown || distance(now.feet, *trod) > 5) {  // he leapt, or was brought elsewhere
    for (Print& p : steps) p.left = 0;
    trod = now.feet;
  }
  if (now.treads > 0) {
    const vec3 run = facing_of(now.facing) * float(now.treads * dt);
    *trod -= run;
    for (Print& p : steps) p.at[3] -= vec4(run, 0);
  }
  since += dt;
  const vec3 gone = now.feet - *trod;
  if (shown && !now.swims && since > 0.085 && glm::dot(gone, gone) > 0.04f) {
    const float side = next % 2 ? -0.17f : 0.17f;
    const vec3 at = now.feet + now.slope * vec3(side * std::cos(now.facing), 0.045f, -side * std::sin(now.facing));
    steps[next] = {glm::scale(translate(mat4(1), at) * glm::mat4_cast(now.slope * glm::angleAxis(float(now.facing + PI), vec3(0, 1, 0))), vec3(0.65f)), 1.35f};
    next = (next + 1) % MARKS;
    trod = now.feet;
    since = 0;
  }
  bool any = false;
  std::vector<draw::Copy> all;
  for (size_t i = 0; i < MARKS; ++i) {
    Print& p = steps[i];
    any |= p.left > 0;
    p.left = std::max(0.f, p.left - float(dt));
    Color c = print_color;
    c.a = std::min(1.0, p.left / 0.8) * strength;
    all.emplace_back(p.at, c, vec4(float(print_kind), 1, float(i) * 0.37f, float(i) * 0.61f));
  }
  prints.show(any);
  if (any) prints.copies(all);
}

void Finery::step(const draw::Figure& figure, const Standing& now, double dt) {
  time += dt;
  if (!aura && !collection) return;
  const draw::Scene& scene = *figure.thing.scene();
  const double far = distance(now.feet, scene.watched);
  const int before = nearer(scene, far);
  const bool shown = !now.hides && far < SHOWN, few = before < (relic.shown() || seal.shown() ? ALL + 4 : ALL);
  const double wanted = before <= BRIGHT ? 1 : std::max(0.4, 1 - 0.06 * (before - BRIGHT));
  strength = strength < 0 ? wanted : strength + (wanted - strength) * std::min(1.0, 3 * dt);
  const mat4 to_figure = glm::inverse(figure.thing.whole()), level = translate(mat4(1), now.feet) * glm::mat4_cast(now.slope);
  if (halo) {
    halo.show(shown);
    halo.place(to_figure * translate(level, {0, 0.04f, 0}));
    ring.set({"strength", strength});
    rise(shown && far < (rising.empty() ? RISES : RISES + 4) && before < (rising.empty() ? BRIGHT + 4 : BRIGHT + 8));
  }
  if (seal) {
    seal.show(shown && few && !now.swims);
    seal.place(to_figure * glm::scale(translate(level, {0, 0.055f, 0}), vec3(2.5f)));
  }
  if (relic) {
    relic.show(shown && few);
    constexpr vec3 UP{0, 1, 0};
    const vec4 aside(0.82f, float(1.65 + now.lift + 0.07 * std::sin(1.7 * time)), 0, 0);
    const vec3 at = now.feet + vec3(rotate(mat4(1), float(now.facing), UP) * aside);
    relic.place(to_figure * rotate(translate(mat4(1), at), float(modulo(now.facing + 0.38 * time, TAU)), UP));
  }
  if (prints) tread(now, shown, dt);
}
