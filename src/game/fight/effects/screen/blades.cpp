#include "game/fight/effects/screen/blades.h"
#include "engine/base/contains.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/hands.h"
#include "game/people/player/screen/seen.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/stats.h"

namespace {
constexpr double LIFE = 0.22;         // seconds that a place of the blade stays in its streak
constexpr double IMAGE_EVERY = 0.085, SHARE = 0.45;  // seconds; many lie on each other, and he himself must stay to be seen
constexpr double AIR = 0.1;           // seconds from the beginning of a swing's sound to its loudest

struct Strike { const char* move; Color color; std::array<double, 4> cuts; };  // cuts: seconds of its clip at which the blade is at its fastest
constexpr Strike STRIKES[] = {
    {"slash", {0.35, 0.6, 1}, {0.36}}, {"backslash", {0.35, 0.6, 1}, {0.29}}, {"thrust", {0.35, 0.6, 1}, {0.34}},
    {"a_jab", {0.6, 0.45, 1}, {0.19}}, {"a_hook", {0.6, 0.45, 1}, {0.24}}, {"a_cross", {0.6, 0.45, 1}, {0.31}}, {"a_slide", {0.6, 0.45, 1}, {0.31}},
    {"sk_heavy", {0.3, 0.55, 1}, {1.09}}, {"sk_flurry", {0.25, 0.75, 1}, {0.33, 0.69, 0.96, 1.31}}, {"sk_dash", {0.4, 0.75, 1}, {0.4}}, {"sk_call", {0.4, 0.75, 1}, {0.42}},
    {"sw_combo", {0.3, 0.65, 1}, {0.22, 0.74, 1.21, 1.49}}, {"sw_spin", {0.3, 0.65, 1}, {0.23, 0.44}}, {"sw_back", {0.3, 0.65, 1}, {0.32}}, {"sw_leap", {0.3, 0.55, 1}, {0.16}},
};
constexpr const char* WITHOUT_IMAGES[] = {"h_roll", "m_blink", "a_step", "a_behind", "hk_rollback"};  // they have a look of their own

/// The blade between two of its places, swung about the shoulder: a quarter of a turn from one frame to the next is a curve.
vec3 swung(vec3 a, vec3 from, vec3 b, vec3 to, float t) {
  const vec3 d = a - from, e = b - to;
  const float la = std::max(length(d), 0.001f), lb = std::max(length(e), 0.001f), turn = glm::dot(d / la, e / lb);
  vec3 way = glm::mix(d / la, e / lb, t);
  if (turn > -0.98f && turn < 0.9999f) {
    const float angle = std::acos(turn);
    way = (d / la * std::sin((1 - t) * angle) + e / lb * std::sin(t * angle)) / std::sin(angle);
  }
  return glm::mix(from, to, t) + normal(way) * glm::mix(la, lb, t);
}
}  // namespace

std::optional<Blades::Edge> Blades::edge(DrawnBody& who) const {
  draw::Figure* f = who.figure();
  const int hand = f ? f->model->skeleton.bone("hand_R") : -1;
  if (hand < 0 || !who.who || !who.who->player()) return {};
  double base = 0.12, tip = 1.03;
  const auto& worn = who.who->player()->pockets.of<Reported>().equip;
  if (const auto w = worn.find("weapon"); w != worn.end())
    if (const ItemRow* item = items::row(w->second)) {
      const std::string file = "assets/items/" + (item->model.empty() ? item->id : item->model) + ".glb";
      if (const draw::ModelPtr model = on.fx.scene.art.files.exists(file) ? on.fx.scene.art.soon(file) : nullptr) {
        double top = 0.4;
        for (const draw::Model::Part& p : model->parts) top = std::max(top, double(p.shape->box.placed(p.at).high.y));
        base = 0.12 * top, tip = 1.12 * top;
      }
    }
  const mat4 grip = f->thing.whole() * f->bone(hand) * glm::inverse(f->model->skeleton.places[size_t(hand)]) * Hands::BLADE;
  return Edge{vec3(grip * vec4(0, base, 0, 1)), vec3(grip * vec4(0, tip, 0, 1))};
}

Blades::Streak& Blades::streak(DrawnBody& of) {
  for (const auto& s : all) if (s->of == &of) return *s;
  return *all.emplace_back(std::make_unique<Streak>(Streak{.of = &of}));
}

void Blades::step(double dt) {
  std::erase_if(all, [](const auto& s) { return !s->of; });
  on.screen.bodies.each([&](DrawnBody& who) {
    Player* p = who.who->player();
    if (!p || !who.figure() || !who.figure()->thing.shown()) return;
    const std::string& move = p->pockets.of<Reported>().anim;
    Streak& s = streak(who);
    if (!move.starts_with("swim")) {
      leave_images(s, who, move, dt);
      strike(s, who, move, dt);
    }
    std::erase_if(s.samples, [&](const Sample& old) { return old.time < on.fx.clock - LIFE; });
    draw(s);
  });
}

void Blades::leave_images(Streak& s, DrawnBody& who, const std::string& move, double dt) {
  const Player& p = *who.who->player();
  const int step = on.step_of(who);
  const bool dash = move == "sk_dash";
  if (!move.starts_with("sk_") && (step < 2 || move == "idle" || move == "run")) return;
  if (contains(WITHOUT_IMAGES, move) || (dash && p.klass == "razboinic")) return;
  if (p.klass == "asasin" || (s.image_in -= dt) > 0) return;
  s.image_in = IMAGE_EVERY * (1 - 0.15 * step);
  const double life = (dash ? 0.32 : 0.26) + 0.05 * step, strength = ((dash ? 1 : 0.45) + 0.12 * step) * SHARE;
  on.fx.after_image(*who.figure(), 1 + 0.02 * step, life, strength, on.color_at(who.at, Stage::step_color(step)));
}

void Blades::strike(Streak& s, DrawnBody& who, const std::string& move, double dt) {
  const auto blow = std::find_if(std::begin(STRIKES), std::end(STRIKES), [&](const Strike& k) { return move == k.move; });
  const auto now = blow == std::end(STRIKES) ? std::nullopt : edge(who);
  if (!now) {
    if (s.sparks) on.fx.scene.stop(s.sparks);
    s.sparks = {};
    return;
  }
  const double clip = who.figure()->position(), before = std::exchange(s.clip, clip), ahead = AIR * who.who->player()->pockets.of<Reported>().rate;
  for (const double cut : blow->cuts)
    if (cut && clip >= cut - ahead && (before < cut - ahead || before > clip)) on.sound(now->tip, "swing", -4, move.starts_with("a_") ? 1.2 : 1);
  const double speed = s.samples.empty() ? 0 : distance(s.samples.back().blade.tip, now->tip) / std::max(dt, 0.001);
  s.samples.push_back({*now, on.fx.clock, who.at + vec3(0, 1.35f, 0)});

  const int step = on.step_of(who);
  const bool skill = move.starts_with("sk_");
  const auto& worn = who.who->player()->pockets.of<Reported>().equip;
  const auto weapon = worn.find("weapon");
  const i64 stage = weapon == worn.end() ? 0 : items::evo(weapon->second);
  const SkillMark& mark = on.mark(who);
  s.color = blow->color;
  if (skill && mark.rune_until > on.fx.clock) s.color = mark.rune * (1.3 + 0.2 * step);
  else if (skill && step > 0) s.color = Stage::step_color(step) * (1 + 0.3 * step);
  else if (stage > 0) s.color = blow->color.toward(items::EVO_COL[std::clamp<i64>(stage, 0, 3)], 0.6) * (1 + 0.25 * double(stage));

  if (speed > 6 && !s.sparks) {
    s.sparks = draw::Piece(on.fx.let_out({.material = on.fx.streak, .count = 90, .life = 0.45, .vary = 0.3, .stream = true,
                                          .from = draw::Spray::BALL, .extent = vec3(0.12f), .spread = 180,
                                          .speed = {0.6, 2.6}, .pull = {0, -2.5f, 0}, .slowing = {2, 4},
                                          .size = {0.015, 0.028}, .sizes = {1, 0},
                                          .color = Vfx::linear(s.color.toward({}, 0.5)) * 2.4, .stretch = 4}, now->tip));
  }
  s.sparks.place(now->tip);
  s.sparks.show(true);
}

void Blades::draw(const Streak& s) {
  double way = 0;
  for (size_t i = 1; i < s.samples.size(); ++i) way += distance(s.samples[i - 1].blade.tip, s.samples[i].blade.tip);
  if (way < 0.35) return;  // a blade that hardly moved
  std::array<draw::StripPoint, Radiance::MOST_POINTS> sheet;
  size_t count = 0;
  const double apart = std::max(0.06, way / double(Radiance::MOST_POINTS - 1 - s.samples.size()));
  const Color light = Vfx::linear(s.color) * 1.3;
  const auto add = [&](vec3 base, vec3 tip, double time) {
    if (count == sheet.size()) return;
    const double age = clamp((on.fx.clock - time) / LIFE, 0, 1);
    base = glm::mix(base, tip, float(0.3 * age));  // the old end narrows towards the way of the point
    sheet[count++] = {(base + tip) * 0.5f, length(tip - base) / 2, light.faded(1 - age), tip - base};
  };
  for (size_t i = 0; i < s.samples.size(); ++i) {
    const Sample& b = s.samples[i];
    if (i) {
      const Sample& a = s.samples[i - 1];
      const int between = std::min(12, int(distance(a.blade.tip, b.blade.tip) / apart));
      for (int k = 1; k < between; ++k) {
        const float t = float(k) / float(between);
        add(swung(a.blade.base, a.pivot, b.blade.base, b.pivot, t), swung(a.blade.tip, a.pivot, b.blade.tip, b.pivot, t), mix(a.time, b.time, t));
      }
    }
    add(b.blade.base, b.blade.tip, b.time);
  }
  on.fx.lights.blade({sheet.data(), count});
}
