#include "game/people/mutations/screen/grafts.h"
#include "engine/base/text.h"
#include "engine/draw/art.h"
#include "engine/draw/particles.h"
#include "game/people/player/screen/clothes.h"
#include "game/people/player/screen/finish.h"

namespace {
using glm::radians, glm::rotate, glm::scale, glm::translate;
constexpr vec3 X{1, 0, 0}, Y{0, 1, 0}, Z{0, 0, 1};
constexpr vec3 HELMET_AT{0, 1.725f, 0.012f}, RIGHT_EYE{-0.0312f, 1.6605f, 0.079f};
enum Family { NEON, JUNGLE, DEMONIC, CYBER };
enum Place { CAP, BODY, BACK };

constexpr Color BOUGHT[] = {{}, {1, 0.8, 0.3}, {0.55, 0.9, 1}, {0.95, 0.12, 0.18}};
constexpr Color EYES[] = {{0.08, 0.72, 1}, {}, {1, 0.3, 0.03}, {1, 0.05, 0.02}};
constexpr double MARKED = 45;                  // metres within which one sees marks on skin
constexpr float GROWN[] = {0, 0.55f, 0.8f, 1};  // from the back, by stage

vec4 bought(int color) { return color ? vec4(BOUGHT[color].as_light()) : vec4(0); }
std::string file(const char* model) { return phrase("assets/mutations/%s.glb", model); }
const char* on_head(const Mutations::Graft& g) {
  constexpr const char* GROWS[] = {nullptr, "mut_moss", "mut_horn", "mut_implant"};
  return g && g.stage > 1 ? GROWS[g.family] : nullptr;
}
const char* on_back(const Mutations::Graft& g) {
  constexpr const char* GROWS[] = {"mut_feathers", "mut_fronds", "mut_wing", "mut_leg"};
  return g ? GROWS[g.family] : nullptr;
}

draw::Material marks(draw::Art& art, const Mutations::Graft& graft, Grafts::Where on, int color, bool flickers) {
  if (!graft) return {};
  return art.alike("mutated", {
      {"how", vec4(float(graft.family), float(graft.stage), float(on), flickers)},
      {"bought", bought(color)},
      {"aside", on == Grafts::HELMET ? HELMET_AT : vec3(0)},
  });
}
draw::Material feathers(draw::Art& art, int color, bool flickers) {
  return art.alike("light_feather", {{"bought", bought(color)}, {"flicker", flickers ? 1.0 : 0.0}});
}
/// What things that grow wear. `through`: how much of the sun; `sway`: as the look has it.
draw::Material grown(draw::Art& art, int family, int color, double through = 0, vec3 sway = {0, 1, 1}) {
  const PeoplePictures from(art);
  return art.alike("grown", {{"bought", bought(color)}, {"shine", family == CYBER ? vec3(1, 0.12f, 0.25f) : vec3(1)}, {"through", through}, {"sway", sway},
                             {"color", from.color}, {"matter_map", from.matter}, {"light", from.light}});
}
}  // namespace

void Grafts::expect(draw::Art& art) { art.looks.warm(marks(art, {NEON, 1}, HEAD, 0, false), true); }

bool Grafts::here(draw::Art& art, const Mutations& m) {
  bool all = true;
  for (const char* model : {on_head(m.at[CAP]), on_back(m.at[BACK])}) if (model) all &= bool(art.soon(file(model)));
  return all;
}

draw::Thing Grafts::hold(draw::Figure& figure, const char* bone) {
  holders.push_back(figure.held(bone, {}, mat4(1)));
  return holders.back();
}

void Grafts::add(draw::Thing holder, const char* model, const draw::Material& worn, Growth growth) {
  growth.thing = holder.add(holder.scene()->art.model(file(model)));
  growth.thing.wear(worn);
  growth.thing.place(growth.rest);
  growths.push_back(std::move(growth));
}

void Grafts::grow(draw::Figure& figure, const Body& now) {
  if (now == body) return;
  body = now;
  for (draw::Thing& t : holders) t.remove();
  holders.clear();
  growths.clear();
  back = shoulder = spores = {};
  flickers = false;
  next_flicker = time + random.real(3, 8);
  if (body.mutations.at[CAP]) grow_head(figure);
  if (body.mutations.at[BACK]) grow_back(figure);
}

void Grafts::mark(draw::Thing thing, Where on) {
  std::erase_if(marked, [](const auto& m) { return !m.first; });
  marked.emplace_back(thing, on);
  lay_marks();
}

void Grafts::lay_marks() {
  for (auto& [thing, on] : marked) {
    draw::Scene* scene = thing.scene();
    if (!scene) continue;
    const Mutations::Graft& graft = body.mutations.at[on == ARM ? BODY : CAP];
    thing.overlay(1, far ? draw::Material() : marks(scene->art, graft, on, body.color, flickers));
  }
}

void Grafts::grow_head(draw::Figure& figure) {
  draw::Art& art = figure.thing.scene()->art;
  const auto [family, stage] = body.mutations.at[CAP];
  const float size = stage > 2 ? 1 : 0.8f;
  if (family != JUNGLE) {  // seen from afar: a small star in each eye
    draw::Thing holder = hold(figure, "head");
    const Color c = body.color ? BOUGHT[body.color] : EYES[family];
    const auto make = [](draw::Art& a) { return a.shape(draw::quad(), draw::Material("spark", {}, draw::Material::LIGHTS)); };
    for (const float side : {-1.f, 1.f}) {
      if (family == CYBER && side > 0) continue;
      const vec3 eye(-side * RIGHT_EYE.x, RIGHT_EYE.y, RIGHT_EYE.z + 0.012f);
      draw::Thing star = holder.add(art.once("a star in an eye", make), {}, eye);
      star.scale(0.035 + 0.008 * double(stage));
      star.tint(c * 0.9);
    }
  }
  if (!on_head(body.mutations.at[CAP])) return;
  const draw::Material worn = grown(art, family, body.color);
  if (family == DEMONIC) {
    const draw::Thing holder = hold(figure, "head");
    for (const float side : {1.f, -1.f}) {
      const mat4 at = rotate(rotate(translate(mat4(1), {0.050f * side, 1.728f, 0.055f}), radians(-20 * side), Z), radians(-42.f), X);
      add(holder, "mut_horn", worn, {.rest = scale(at, vec3(side, 1, 1) * (size * (body.helmet ? 1.75f : 1)))});
    }
  } else if (family == JUNGLE) {
    const vec3 top = Clothes::of(art.files, body.clothes).shoulder;
    const mat4 lies = rotate(translate(mat4(1), top + vec3(0.01f, 0, 0.02f)), 0.35f, Z);
    add(shoulder = hold(figure, "chest"), "mut_moss", worn, {.rest = scale(lies, vec3(size * 1.05f))});
  } else {
    add(hold(figure, "head"), "mut_implant", worn, {.rest = translate(mat4(1), RIGHT_EYE)});
  }
}

void Grafts::grow_back(draw::Figure& figure) {
  draw::Art& art = figure.thing.scene()->art;
  const auto [family, stage] = body.mutations.at[BACK];
  const float size = GROWN[stage];
  const vec3 root = Clothes::of(art.files, body.clothes).back - vec3(0, 0, 0.015f);
  back = hold(figure, "chest");
  if (family == JUNGLE) {
    add(back, "mut_fronds", grown(art, family, body.color, 0.5, {0.05f, 1.3f, 1}),
        {.rest = scale(translate(mat4(1), root), vec3(size)), .axis = X, .way = Y, .amount = 0.03f, .speed = 1.3f});
    return;
  }
  for (const float side : {1.f, -1.f}) {
    const vec3 mirrored(side, 1, 1);
    if (family == NEON) {
      const mat4 at = rotate(translate(mat4(1), root + vec3(0.07f * side, 0.02f, -0.02f)), radians(28 * side), Y);
      add(back, "mut_feathers", feathers(art, body.color, false),
          {.rest = scale(at, mirrored * size), .axis = Y, .way = {0.7f * side, 0.6f, -0.3f}, .amount = 0.16f * side, .speed = 2});
    } else if (family == DEMONIC) {
      const mat4 at = rotate(rotate(translate(mat4(1), root + vec3(0.06f * side, 0.03f, -0.01f)), radians(38 * side), Y), radians(12 * side), Z);
      add(back, "mut_wing", grown(art, family, body.color, 0.7, {0.03f, 2.3f, 1}),
          {.rest = scale(at, mirrored * size), .axis = Y, .way = {0.8f * side, 0.3f, -0.4f}, .amount = 0.22f * side, .speed = 1.5f});
    } else {
      for (int j = 0; j < 2; ++j) {
        const vec3 up = normal(j ? vec3(0.82f * side, 0.18f, -0.55f) : vec3(0.5f * side, 0.78f, -0.42f));
        const vec3 to = j ? vec3(0.45f * side, -0.8f, -0.3f) : vec3(0.7f * side, -0.55f, -0.35f);
        const vec3 tip = normal(to - up * glm::dot(to, up)), from = root + vec3(0.07f * side, j ? -0.14f : 0.05f, 0.03f);
        const mat4 at{vec4(glm::cross(up, tip), 0), vec4(up, 0), vec4(tip, 0), vec4(from, 1)};
        add(back, "mut_leg", grown(art, family, body.color),
            {.rest = scale(at, vec3(0.8f * size)), .axis = -Z, .way = up, .amount = 0.1f, .speed = 1.7f + 0.3f * float(j), .phase = 2 * side + float(j)});
      }
    }
  }
}

void Grafts::near(bool on) {
  if (!on || spores || !back || body.mutations.at[BACK].family != JUNGLE) {
    if (!on) spores.remove();
    return;
  }
  const float size = GROWN[body.mutations.at[BACK].stage];
  const Color c = body.color ? BOUGHT[body.color] : Color(0.5, 1, 0.1);
  const vec3 at = Clothes::of(back.scene()->art.files, body.clothes).back + vec3(0, 0.25f * size, -0.05f);
  spores = back.scene()->let_out({
      .material = back.scene()->art.alike("spark", {}),
      .count = 26,
      .life = 3.2,
      .stream = true,
      .settled = true,
      .from = draw::Spray::BALL,
      .extent = {0.3f * size, 0, 0},
      .spread = 40,
      .speed = {0.05, 0.14},
      .pull = {0, 0.04f, 0},
      .size = {0.036, 0.07},
      .sizes = {0, 1, 0.9, 0.85, 0.8, 0},
      .color = c * 0.8,
  }, at, back);
}

/// Mixed blood can't hold its shape: now and then the picture of him breaks for a moment.
void Grafts::flicker(double dt) {
  time += dt;
  if (!body.mutations.unstable()) return;
  if (time > next_flicker + 0.3) next_flicker = time + random.real(3, 8);
  const bool now = time > next_flicker;
  if (std::exchange(flickers, now) == now) return;
  lay_marks();
  if (back && body.mutations.at[BACK].family == NEON) for (Growth& g : growths) if (g.amount != 0) g.thing.wear(feathers(back.scene()->art, body.color, now));
}

void Grafts::step(const draw::Figure& figure, double dt) {
  flicker(dt);
  const double away = distance(figure.thing.at(), figure.thing.scene()->watched);
  if (!marked.empty() && (away > (far ? MARKED : MARKED * 1.1)) != far) far = !far, lay_marks();
  if (growths.empty() || dt <= 0) return;
  // They lag behind like what is heavy and springs: back when he runs, up when he falls, and on when he stops.
  const vec3 at = figure.thing.at(), eye = figure.thing.scene()->watched;
  const vec3 speed = glm::inverse(mat3(figure.thing.whole())) * ((at - was) / float(dt));
  was = at;
  const float step = float(std::min(dt, 0.03));
  if (length(speed) < 25) {
    bending += (-speed - bend) * (150 * step) - bending * std::min(1.f, 9 * step);
    bend += bending * step;
  }
  if (length(bend) > 8) bend *= 8 / length(bend);
  // Before his own eye they would stand in the way.
  const draw::Scene& scene = *figure.thing.scene();
  const bool own = scene.followed_size > 0 && distance(scene.followed, at + vec3(0, 0.9f, 0)) < 0.8f;
  const bool in_sight = !own || distance(eye, at + vec3(0, 1.4f, 0)) > 2;
  for (Growth& g : growths) {
    if (g.amount == 0 && !flickers && !std::exchange(g.shaken, false)) continue;
    const vec3 root(g.rest[3]), pull = glm::cross(g.way, bend) * 0.055f;
    const float angle = length(pull);
    mat4 at_root = translate(mat4(1), root);
    if (g.amount != 0) {
      if (angle > 0.002f) at_root = rotate(at_root, std::min(angle, 0.6f), pull / angle);
      at_root = rotate(at_root, g.amount * float(std::sin(time * g.speed + g.phase)), g.axis);
    }
    const auto shake = [&] { return float(random.real(-0.02, 0.02)); };
    if (flickers) at_root = translate(at_root, {shake(), shake(), shake()}), g.shaken = true;
    g.thing.place(translate(at_root, -root) * g.rest);
  }
  back.show(in_sight);
  shoulder.show(in_sight);
}
