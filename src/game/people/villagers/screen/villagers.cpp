#include "game/people/villagers/screen/villagers.h"
#include "engine/base/random.h"
#include "engine/draw/particles.h"
#include "engine/files/program.h"
#include "game/land/ground/world.h"
#include "game/people/player/screen/figure.h"

namespace {
std::string outfit(const std::string& look) { return "assets/outfits/set_" + look + ".glb"; }
/// How somebody waits who isn't at work.
struct Stance { std::string_view clip, people; };
constexpr Stance STANCES[] = {{"idle_folded", "captain vera broker n_gerila"}, {"idle_belt", "merchant kira n_valva n_ochila"}, {"idle_stick", "crypt root n_solomonar"},
                              {"idle_behind", "hotarnic aurel n_blajin"}, {"idle_basket", "ilinca n_sanziana"}};
std::string stance_of(const Person& p) {
  for (const Stance& s : STANCES) for (const std::string_view id : split(s.people, ' ')) if (id == p.id) return std::string(s.clip);
  return "idle";
}
quat turned(double facing) { return glm::angleAxis(float(facing), vec3(0, 1, 0)); }
}  // namespace

Villagers::Villagers(draw::Scene& scene, const World& world) : scene(scene), world(world) {
  for (const Person& p : PEOPLE) {
    if (p.is("victoria")) continue;
    figures.push_back({&p});
    set_up_workplace(p);
  }
}

void Villagers::set_up_workplace(const Person& p) {
  const Workplace w = workplace(p, world);
  auto put = [&](const char* model, dvec3 at, double turn, double scale) {
    const std::string file = std::string("assets/village/") + model + ".glb";
    if (!scene.art.files.exists(file)) return;
    props.push_back(scene.add(scene.art.model(file), at));
    props.back().turn(turned(turn));
    props.back().scale(scale);
  };
  if (w.anvil) put("v_anvil", w.prop, w.prop_turn, ANVIL_SCALE);
  if (!w.table) return;
  put("v_table", w.prop, w.prop_turn, 1);
  put("v_shed", w.shed, w.shed_turn, SHED_SCALE);
  props.back().set({"open", 1});
}

vec3 Villagers::iron(const Person& smith, const World& world, double along) {
  const Workplace w = workplace(smith, world);
  return vec3(w.prop) + vec3(0, float(0.79 * ANVIL_SCALE + 0.02), 0) + turned(w.prop_turn) * vec3(float(along), 0, 0);
}

vec3 Villagers::at_anvil(const Person& smith, const World& world, const vec3& place) {
  const Workplace w = workplace(smith, world);
  return glm::inverse(turned(w.prop_turn)) * (place - vec3(w.prop)) / float(ANVIL_SCALE);
}

/// Grandfather Root's, from before the pixel fell, beside his beard. False until it has been read.
static bool hang_badge(draw::Figure& body, draw::Art& art) {
  constexpr const char* FILE = "assets/district77/v77_badge.png";
  if (!art.files.here(FILE)) return false;
  const mat4 at_rest = glm::rotate(glm::translate(mat4(1), {0.12f, 1.30f, 0.155f}), float(-8 * PI / 180), vec3(1, 0, 0));
  const draw::Material metal("plain cut", {
      {"color", art.picture(FILE, draw::COLOUR)},
      {"tint", Color(0.64, 0.64, 0.64)},
      {"matter", vec4(0.55f, 0, 0.5f, 0)},
  });
  body.held("chest", art.shape(draw::quad({0.074f, 0.097f}), metal), at_rest);
  return true;
}

/// False until what he holds has been read.
bool Villagers::begin_work(Figure& f) {
  f.body->after_clip = [&f](draw::Figure& body) { if (f.work) f.work->pose(body, f.held_back); };
  if (f.who->is("d77_root")) return hang_badge(*f.body, scene.art);
  if (f.who->is("enchant")) f.work = std::make_unique<Enchantress>();
  if (!f.who->is("smith")) return true;
  const draw::ModelPtr hammer = scene.art.soon("assets/village/v_hammer.glb"), tongs = scene.art.soon("assets/village/v_tongs.glb");
  if (!hammer || !tongs) return false;
  f.work = std::make_unique<Smith>(*f.body, hammer, tongs, iron(*f.who, world), iron(*f.who, world, 0.3));
  return true;
}

/// Signs that turn on the ground, and grains of light that rise from them.
void Villagers::draw_sigil(Figure& f) {
  if (!f.who->sigil) return;
  const Color light = f.who->sigil->as_light();
  const draw::ShapePtr& plane = scene.art.once("sigil", [](draw::Art& art) { return art.shape(draw::plane(vec2(1))); });
  const vec3 at = f.body->thing.at();
  f.under.emplace_back(scene.add(plane, scene.art.alike("runes", {{"tint", light * 1.1}}), at + vec3(0, 0.07f, 0)));
  f.under.back().scale(3);
  f.under.emplace_back(scene.let_out({
      .material = draw::Material("spark"),
      .count = 14,
      .life = 2.2,
      .stream = true,
      .settled = true,
      .from = draw::Spray::RING,
      .extent = {0.8f, 1.2f, 0.05f},
      .spread = 8,
      .speed = {0.25, 0.6},
      .size = 0.06,
      .sizes = {0, 1, 0.75, 0.5, 0.25, 0},
      .color = light * 2.2,
  }, at + vec3(0, 0.1f, 0)));
}

/// False until his clothes have been read.
bool Villagers::dress(Figure& f) {
  if (!warrior && !(warrior = scene.art.soon("assets/warrior.glb"))) return false;
  const bool own = scene.art.files.exists(outfit(f.who->look));
  const draw::ModelPtr clothes = scene.art.soon(outfit(own ? f.who->look : "red")), red = scene.art.soon(outfit("red"));
  const std::string his = std::string("assets/outfits/own_") + f.who->id + ".glb";
  const bool adds = scene.art.files.exists(his);
  const draw::ModelPtr additions = adds ? scene.art.soon(his) : nullptr;
  if (!clothes || !red || (adds && !additions)) return false;
  f.body = std::make_unique<draw::Figure>(scene, warrior, false, __FILE__);
  if (!wear_outfit(*f.body, clothes, additions)) wear_piece(*f.body, red, "p_head");
  const dvec2 at = f.who->at;
  f.body->thing.place(vec3(at.x, world.ground.land_at(at.x, at.y), at.y));
  f.body->thing.turn(turned(f.who->face * PI / 180));
  f.body->play(stance_of(*f.who), 0);
  f.body->seek(Random(u64(f.who - PEOPLE.data())).real(0, 2));  // not all of them breathe at once
  f.body->advance(0.01);
  draw_sigil(f);
  return true;
}

void Villagers::frame(const draw::View& view, double dt) {
  ++frames;
  next_look -= dt;
  seconds += dt;
  const bool look = next_look <= 0;
  if (look) next_look = 0.33;
  const vec3 eye = view.camera.at;
  for (size_t i = 0; i < figures.size(); ++i) {
    Figure& f = figures[i];
    const vec3 at{float(f.who->at.x), eye.y, float(f.who->at.y)};
    const double far = level_distance(at, eye);
    if (!f.body) {
      if (far > 160 || !dress(f)) continue;  // the others are a long way off
    }
    if (look) {
      const auto pixel = view.project(f.body->thing.at() + vec3(0, 1, 0));
      const double margin = view.size().x * 0.15;
      const bool seen = far < (f.work ? 12 : 4) || (pixel && pixel->x > -margin && pixel->x < view.size().x + margin);
      f.every = !seen ? 0 : far < 25 ? 1 : far < 50 ? 2 : 4;
    }
    if (!f.works) f.works = begin_work(f);
    if (!f.under.empty()) f.under[0].turn(0.25 * seconds);
    f.held_back = std::min(f.held_back + dt, 30.0);
    if (!f.every || (frames + i64(i)) % f.every) continue;
    f.body->advance(f.held_back);
    f.held_back = 0;
  }
}
