// District 77's programs: they hover, lean into a blow, flicker when hit and fall apart into light. The Zero-Day is a split pillar
// with an eye.
#include "engine/base/random.h"
#include "engine/draw/particles.h"
#include "game/fight/monster/screen/figure.h"
#include "game/land/district/place.h"

namespace {
using draw::Material;

Color light(const Color& c, double k) { return c.as_light() * k; }
/// A Warden wears his quarter's colour.
Color accent_of(const MobArt::Who& who) {
  const Value* quarter = who.tags ? who.tags->find("d77s") : nullptr;
  if (!quarter) return who.kind.look.accent.value_or(Color(0.92, 0.95, 1));
  return district::SECTORS[std::clamp<i64>(quarter->whole(), 0, std::ssize(district::SECTORS) - 1)].color;
}

class Program : public MobFigure {
 public:
  Program(MobArt& art, const MobArt::Who& who, const draw::ModelPtr& model)
      : art(art), look(who.kind.look), zero(look.shape == Kind::D77_ZERO), tall(look.height), accent(accent_of(who)),
        number(who.number), random(u64(who.number)), root(art.scene.add()) {
    root.alive();
    body = root.add();
    if (zero) split_pillar();
    else stand_up(model);
    ring = root.add(program_ring(art, zero), {}, vec3(0, 0.04f, 0));
    ring.tint(light(accent, zero || who.kind.rank >= Kind::CHIEF ? 1.3 : 2.4));
    root.scale(look.scale);
  }

  draw::Thing thing() override { return root; }

  void pose(const MobPose& p, double dt) override {
    if (dt <= 0) return;
    if (!p.alive) return fall_apart(dt);
    if (fallen > 0) {
      fallen = 0;
      ring.show(true);
    }
    clock += dt;
    const bool goes = p.move == "walk" || p.move == "run";
    if (p.seq != seq && strikes(p.move)) lunge = 1;
    if (p.seq != seq && p.move == "hit") hit = 0.25;
    seq = p.seq;
    lunge = std::max(0.0, lunge - 3.2 * dt);
    hit = std::max(0.0, hit - dt);

    const double l = std::sin(PI * lunge), stride = clock * (p.move == "run" ? 6.5 : 4.2);
    const double bob = look.legs ? std::fabs(std::sin(stride)) * (goes ? 0.06 : 0) : std::sin(clock * (goes ? 3.4 : 1.6)) * (goes ? 0.08 : 0.12);
    vec3 at(0, float((look.legs ? 0 : look.hover + 0.35) + bob + 0.15 * l), float(-l * (zero ? 0.3 : 0.9)));
    if (hit > 0 && modulo(clock, 0.06) < 0.03) at += vec3(float(random.real(-0.18, 0.18)), float(random.real(-0.05, 0.05)), 0);
    pitch = nearer(pitch, (goes ? 0.22 : 0) + 0.35 * l, 8 * dt);
    const double yaw = goes ? 0 : 0.06 * std::sin(0.7 * clock), roll = std::sin(1.1 * clock + double(number)) * (goes ? 0.07 : 0.04);
    body.place(at);
    body.turn(glm::angleAxis(float(yaw), vec3(0, 1, 0)) * glm::angleAxis(float(pitch), vec3(1, 0, 0)) * glm::angleAxis(float(roll), vec3(0, 0, 1)));
    body.scale(1 + l * (zero ? 0.04 : 0.12));
    if (zero) breathe(l, dt);
    stepped = nearer(stepped, std::sin(stride) * (goes ? 0.55 : 0) + 0.35 * l, 12 * dt);
    for (const int side : {-1, 1}) if (legs[side > 0]) legs[side > 0].turn(glm::angleAxis(float(side * stepped), vec3(1, 0, 0)));
    ring_turn += (goes ? 2 : 0.6) * dt;
    ring.turn(ring_turn);
    lay_ring(1 + 0.08 * std::sin(3 * clock) + 0.4 * l);
  }

 private:
  static bool strikes(std::string_view move) {
    for (const char* m : {"bite", "slash", "backslash", "thrust", "punch", "punch2",
                          "throw", "cast", "sk_heavy", "sw_spin", "lunge", "z_attack"})
      if (move == m) return true;
    return false;

  }
  void lay_ring(double k) { ring.scale(vec3(float(look.ring * k), 0.04f, float(look.ring * k))); }

  /// The model, as tall as its kind and over its middle.
  void stand_up(const draw::ModelPtr& model) {
    const ProgramForm form = model ? ProgramForm() : program_form(art, look.model);
    draw::Box box = model ? model->box() : form.body->box;
    if (form.light) box.add(form.light->box);
    if (form.leg) box.low.y = 0;
    const float k = float(tall / std::max(0.01f, box.size().y));
    const Material glass("plain", {{"tint", Color(0.012, 0.013, 0.018)}, {"matter", vec4(0.12f, 0.2f, 0.5f, 0)}});
    const Material edge("rim", {{"tint", light(accent, look.obsidian ? look.rim * 2 : 0.9)}, {"lines", look.obsidian ? 0.0 : 0.35}});
    draw::Thing in = model ? body.add(model) : body.add();
    if (model) {
      if (look.obsidian) in.wear(glass);
      in.overlay(2, edge);
    } else {
      in.add(form.body, glass).overlay(2, edge);
      in.add(form.light).tint(light(accent, 2.2));
      if (form.leg) for (const int side : {-1, 1}) {
        legs[side > 0] = in.add(form.leg, glass, vec3(0.27f * float(side), 0.93f, 0));
        legs[side > 0].overlay(2, edge);
      }
    }
    in.place(glm::translate(mat4(1), vec3(-box.middle().x, -box.low.y, -box.middle().z) * k) * glm::scale(mat4(1), vec3(k)));
  }

  void split_pillar() {
    constexpr double WIDE[] = {0.17, 0.14, 0.10}, HIGH[] = {0.46, 0.33, 0.21};
    const Material slab("plain", {{"tint", Color(0.02, 0.022, 0.03)}, {"matter", vec4(0.18f, 0.4f, 0.5f, 0)}});
    const Material edge("rim", {{"tint", light(accent, 1.3)}, {"lines", 0.25}});
    const auto block = art.shape("block", [](draw::Art& a) { return a.shape(draw::box()); });
    for (const int side : {-1, 1}) {
      draw::Thing& half = halves[side > 0];
      half = body.add();
      double up = 0;
      for (int k = 0; k < 3; ++k) {
        draw::Thing t = half.add(block, slab, vec3(float(side * tall * (WIDE[k] / 2 + 0.02 + 0.012 * k)), float(up + tall * HIGH[k] / 2), 0));
        t.turn(glm::angleAxis(float(-0.05 * side * (k + 1)), vec3(0, 0, 1)));
        t.scale(vec3(float(tall * WIDE[k]), float(tall * HIGH[k]), float(tall * (0.2 - 0.03 * k))));
        t.overlay(2, edge);
        up += 0.96 * tall * HIGH[k];
      }
    }
    const auto ball = art.shape("ball", [](draw::Art& a) { return a.shape(draw::sphere(0.5, 1, 24, 16)); });
    eye = body.add(vec3(0, float(0.55 * tall), 0));
    draw::Thing white = eye.add(ball, Material("plain unlit", {{"tint", Color(4, 4, 4)}}));
    white.scale(0.12 * tall);
    draw::Thing pupil = eye.add(ball, Material("plain unlit", {{"tint", Color(0.004, 0.004, 0.006)}}), vec3(0, 0, float(0.045 * tall)));
    pupil.scale(0.052 * tall);
    eye.lamp(vec3(0, 0, float(0.2 * tall)), Color(2.8, 3, 4), 1.6 * tall);
    crown = body.add(vec3(0, float(0.55 * tall), 0));
    for (int i = 0; i < 12; ++i) {
      const double a = TAU * i / 12;
      const vec3 at(float(0.34 * tall * std::sin(a)), float(random.real(-0.3, 0.3) * tall), float(0.34 * tall * std::cos(a)));
      draw::Thing shard = crown.add(block, slab, at);
      shard.turn(glm::angleAxis(float(a), vec3(0, 1, 0)) *
                 glm::angleAxis(float(random.real(-0.5, 0.5)), vec3(1, 0, 0)) *
                 glm::angleAxis(float(random.real(-0.5, 0.5)), vec3(0, 0, 1)));
      shard.scale(vec3(float(0.035 * tall), float(random.real(0.08, 0.16) * tall), float(0.035 * tall)));
      shard.overlay(2, edge);
    }
  }

  void breathe(double l, double dt) {
    for (const int side : {-1, 1}) {
      halves[side > 0].place(vec3(float(side * tall * (0.035 + 0.01 * std::sin(1.3 * clock) + 0.07 * l)), 0, 0));
      halves[side > 0].turn(glm::angleAxis(float(-side * 0.12 * l), vec3(0, 0, 1)));
    }
    crown_turn += 0.6 * dt;
    crown.turn(crown_turn);
    crown.place(vec3(0, float(0.55 * tall + 0.3 * std::sin(0.8 * clock)), 0));
    eye.scale(1 + 0.25 * l + 0.04 * std::sin(3 * clock));
  }

  void fall_apart(double dt) {
    if (fallen <= 0) {
      const draw::ShapePtr grain = art.shape("grain", [](draw::Art& a) { return a.shape(draw::box(vec3(0.07f))); });
      art.scene.let_out({.material = Material("plain unlit blended shadowless"), .shape = grain, .count = 46, .life = 1.4, .over = 0.15,
                         .from = draw::Spray::BALL, .extent = vec3(float(0.7 * std::max(1.0, tall / 1.8))), .spread = 50,
                         .speed = {1.2, 4}, .pull = {0, 0.8f, 0}, .size = {0.6, 1.4},
                         .color = light(accent, 1.5), .colors = {{}, {1, 1, 1, 0}}}, root.at() + vec3(0, float(tall / 2), 0));
    }
    fallen += dt;
    body.scale(std::max(0.001, 1 - 2.5 * fallen));
    lay_ring(1 + 3 * fallen);
    ring.show(fallen < 0.6);
  }

  MobArt& art;
  const Kind::Look look;
  const bool zero;
  const double tall;
  const Color accent;
  const i64 number;
  Random random;
  draw::Piece root;
  draw::Thing body, ring, halves[2], legs[2], eye, crown;
  double clock = 0, lunge = 0, hit = 0, fallen = 0, pitch = 0, stepped = 0, ring_turn = 0, crown_turn = 0;
  i64 seq = -1;
};
}  // namespace

draw::ShapePtr program_ring(MobArt& art, bool great) {
  return art.shape(great ? "great ring" : "ring", [&](draw::Art& a) {
    return a.shape(draw::torus(great ? 0.93 : 0.86, 1, great ? 96 : 48, 6), Material("plain unlit shadowless"));
  });
}
std::unique_ptr<MobFigure> make_program(MobArt& art, const MobArt::Who& who, const draw::ModelPtr& model) { return std::make_unique<Program>(art, who, model); }
