#include "game/people/villagers/screen/work.h"

namespace {
// Ways in the figure's own axes: x to its left, z ahead. Lengths in metres, times in seconds, angles in radians.
constexpr double RAISE = 0.6, HOLD = 0.13, FADE = 0.3;
constexpr vec3 UP_ARM{-0.62f, 0.48f, -0.3f}, UP_FORE{-0.08f, 0.92f, -0.38f}, HIT_ARM{-0.12f, -0.2f, 0.97f}, HIT_FORE{-0.02f, -0.8f, 0.6f};
constexpr vec3 UP_HANDLE{-0.12f, 0.78f, -0.62f}, REST_HANDLE{-0.1f, -0.75f, 0.65f};
constexpr double LEAN = 0.22, BOW = 0.14;
constexpr double HAMMER = 1.35, HAMMER_FIST = 0.045, HAMMER_GRIP = -0.075, HAMMER_FACE = 0.055;  // its size; where the fist and its face are
constexpr struct { const char* bone; vec3 way; } STANCE[] = {
    {"thigh_L", {0.12f, -0.95f, 0.27f}}, {"shin_L", {0.04f, -0.99f, -0.1f}}, {"thigh_R", {-0.14f, -0.97f, -0.12f}}, {"shin_R", {-0.03f, -0.99f, -0.13f}},
    {"upperarm_L", {0.16f, -0.78f, 0.6f}}, {"forearm_L", {-0.22f, -0.3f, 0.93f}}};

/// From one way to another, as a share of the angle between them.
vec3 towards(vec3 from, vec3 to, double share) {
  from = normal(from), to = normal(to);
  const vec3 about = glm::cross(from, to);
  if (length(about) < 1e-5f) return to;
  return glm::angleAxis(float(std::acos(clamp(glm::dot(from, to), -1, 1)) * share), normal(about)) * from;
}
void turn_about(draw::Figure& f, const char* bone, const quat& turn) {
  const int number = f.model->skeleton.bone(bone);
  if (number < 0) return;
  mat4 at = f.bone(number);
  const vec4 stays = at[3];
  at = glm::mat4_cast(turn) * at;
  at[3] = stays;
  f.set_bone(number, at);
}
/// Bones grow along their own y.
void point(draw::Figure& f, const char* bone, vec3 way, double weight = 1) {
  const int number = f.model->skeleton.bone(bone);
  if (number < 0) return;
  const vec3 now = normal(vec3(f.bone(number)[1])), to = towards(now, way, weight), about = glm::cross(now, to);
  if (length(about) < 1e-5f) return;
  turn_about(f, bone, glm::angleAxis(float(std::acos(clamp(glm::dot(now, to), -1, 1))), normal(about)));
}
vec3 fist(draw::Figure& f, const char* hand, double along) {
  const mat4& at = f.bone(hand);
  return vec3(at[3]) + normal(vec3(at[1])) * float(along);
}
mat4 frame(vec3 x, vec3 y, vec3 z, vec3 at, double size) { return {vec4(x * float(size), 0), vec4(y * float(size), 0), vec4(z * float(size), 0), vec4(at, 1)}; }
}  // namespace

Smith::Smith(draw::Figure& f, const draw::ModelPtr& with, const draw::ModelPtr& other, vec3 iron, vec3 end)
    : iron(glm::inverse(f.thing.whole()) * vec4(iron, 1)), end(glm::inverse(f.thing.whole()) * vec4(end, 1)) {
  if (with) hammer = f.thing.add(with);
  if (other) tongs = f.thing.add(other);
}

Smith::Arm Smith::arm() const {
  if (since < 0) return {HIT_ARM, HIT_FORE, 0, 0};
  if (since < RAISE) {  // fast at first, slower at the top
    const double s = 1 - std::pow(1 - since / RAISE, 1 / 0.45);
    return {towards(HIT_ARM, UP_ARM, s), towards(HIT_FORE, UP_FORE, s), 0.25 * (1 - s), std::min(1.0, weight + 0.2)};
  }
  if (since < HIT) {
    const double s = std::pow((since - RAISE) / (HIT - RAISE), 2.2);
    return {towards(UP_ARM, HIT_ARM, s), towards(UP_FORE, HIT_FORE, s), s, 1};
  }
  const double left = 1 - clamp((since - HIT - HOLD) / FADE, 0, 1);
  return {HIT_ARM, HIT_FORE, left, left};
}

void Smith::pose(draw::Figure& f, double dt) {
  if (held >= 0) since = held;
  else if (since >= 0) since += dt;
  turn_about(f, "chest", glm::angleAxis(float(BOW), vec3(1, 0, 0)));
  for (const auto& s : STANCE) point(f, s.bone, s.way);
  const Arm a = arm();
  weight = a.weight;
  if (weight > 0.001) {
    turn_about(f, "chest", glm::angleAxis(float(LEAN * a.lean * weight), vec3(1, 0, 0)));
    point(f, "upperarm_R", a.upper, weight);
    point(f, "forearm_R", a.fore, weight);
  }
  place_hammer(f);
  place_tongs(f);
}

void Smith::place_hammer(draw::Figure& f) {
  if (!hammer) return;
  const vec3 hand = fist(f, "hand_R", HAMMER_FIST), side(1, 0, 0);
  vec3 blow = normal(iron - hand);
  for (int i = 0; i < 3; ++i) blow = normal(iron - normal(glm::cross(side, blow)) * float(HAMMER_FACE * HAMMER) - hand);  // its face lands there, not its axis
  vec3 handle = normal(REST_HANDLE);
  if (since >= 0 && since < RAISE) handle = towards(weight > 0.5 ? blow : REST_HANDLE, UP_HANDLE, 1 - std::pow(1 - since / RAISE, 1 / 0.45));
  else if (since >= 0 && since < HIT) handle = towards(UP_HANDLE, blow, std::pow((since - RAISE) / (HIT - RAISE), 2.2));
  else if (since >= 0) handle = towards(blow, REST_HANDLE, clamp((since - HIT - HOLD) / FADE, 0, 1));
  const vec3 x = normal(glm::cross(side, handle));
  hammer.place(frame(x, handle, glm::cross(x, handle), hand - handle * float(HAMMER_GRIP * HAMMER), HAMMER));
}

void Smith::place_tongs(draw::Figure& f) {
  if (!tongs) return;
  const vec3 hand = fist(f, "hand_L", 0.075), way = end - hand;
  if (length(way) < 0.05f) return;
  const double size = clamp(length(way) / 0.5, 0.75, 1.5);
  const vec3 y = normal(way), x = normal(glm::cross(y, vec3(0, 1, 0)));
  tongs.place(frame(x, y, glm::cross(x, y), hand - y * float(0.03 * size), size));
}

void Enchantress::pose(draw::Figure& f, double dt) {
  constexpr double BLESSES = 2.3, OPENS = 0.25, CLOSES = 0.5;
  double clasps = 1;
  if (since >= 0) {
    if (since == 0) f.play("p_bless", 0.2, false, true);
    const bool over = since < BLESSES && since + dt >= BLESSES;
    since += dt;
    if (over) f.play("idle", 0.4);
    clasps = since < BLESSES ? std::max(0.0, 1 - since / OPENS) : std::min(1.0, (since - BLESSES) / CLOSES);
    if (since > BLESSES + CLOSES) since = -1;
  }
  if (clasps < 0.001) return;
  for (const float side : {1.f, -1.f}) {
    point(f, side > 0 ? "upperarm_L" : "upperarm_R", {0.1f * side, -0.98f, 0.14f}, clasps);
    point(f, side > 0 ? "forearm_L" : "forearm_R", {-0.72f * side, -0.3f, 0.63f}, clasps);
  }
}
