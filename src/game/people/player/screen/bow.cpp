#include "game/people/player/screen/bow.h"
#include "engine/draw/art.h"
#include "game/people/player/screen/hands.h"

namespace {
/// When the hand takes an arrow, pulls the string and lets go, in seconds of the clip.
constexpr struct { const char* clip; double takes, pulls, looses; } DRAWN[] = {{"h_shot", 0.16, 0.27, 0.57}, {"h_volley", 0.16, 0.29, 0.6}, {"h_charge", 0.17, 0.3, 1.18}};
constexpr vec3 FIST{-0.108f, 0.015f, 0.04f};  // in the bow: where its archer holds it
constexpr vec3 UP{0, 1, 0};

/// A metre of thread, and an arrow, both upwards from their ends.
draw::ShapePtr make_thread(draw::Art& art) {
  draw::Mesh m;
  m.join(draw::cone(0.0022, 0.0022, 1, 4, false), glm::translate(mat4(1), vec3(0, 0.5f, 0)), Color(0.7, 0.63, 0.48));
  return art.shape(std::move(m), draw::Material("plain"), "bowstring");
}
draw::ShapePtr make_arrow(draw::Art& art) {
  const auto up = [](float y) { return glm::translate(mat4(1), vec3(0, y, 0)); };
  draw::Mesh m;
  m.join(draw::cone(0.0042, 0.0042, 0.8, 6), up(0.40f), Color(0.42, 0.26, 0.13));
  m.join(draw::cone(0, 0.012, 0.055, 4), up(0.825f), Color(0.30, 0.32, 0.35));
  for (int i = 0; i < 3; ++i) {
    const mat4 at = glm::rotate(mat4(1), float(i * TAU / 3), UP) * glm::translate(mat4(1), vec3(0.019f, 0.10f, 0));
    m.join(draw::box({0.034f, 0.13f, 0.0012f}), at, i ? Color(0.62, 0.58, 0.50) : Color(0.55, 0.05, 0.04));
  }
  return art.shape(std::move(m), draw::Material("plain two_sided"), "arrow");
}
/// Turns what points up along a way, and gives it that length.
mat4 along(vec3 from, vec3 to, bool stretched) {
  const vec3 way = to - from, y = normal(way), x = normal(glm::cross(y, std::abs(y.x) < 0.9f ? vec3(1, 0, 0) : vec3(0, 0, 1)));
  return Hands::placed(x, stretched ? way : y, glm::cross(x, y), from);
}
}  // namespace

BowString::BowString(draw::Thing in_hand, const draw::ModelPtr& model) : bow(in_hand) {
  for (const auto& part : model->parts) {
    draw::Thing t = bow.add(part.shape);
    if (part.name != "string") continue;
    still = t;
    const draw::Box box = part.shape->box;
    const vec3 middle = box.middle();
    top = {middle.x, box.high.y, middle.z}, bottom = {middle.x, box.low.y, middle.z};
  }
  if (!still) return;
  draw::Art& art = bow.scene()->art;
  for (draw::Thing* t : {&upper, &lower}) *t = bow.add(art.once("bowstring", make_thread));
  arrow = bow.add(art.once("arrow", make_arrow));
}

void BowString::follow(draw::Figure& archer) {
  if (!still) return;
  const auto* drawn = std::find_if(std::begin(DRAWN), std::end(DRAWN), [&](const auto& d) { return archer.playing() == d.clip; });
  const double at = archer.position();
  const bool armed = drawn != std::end(DRAWN) && at >= drawn->takes && at < drawn->looses, pulled = armed && at >= drawn->pulls;
  still.show(!pulled);
  upper.show(pulled);
  lower.show(pulled);
  arrow.show(armed);
  if (!armed) return;
  const int hand = archer.model->skeleton.bone("hand_R");
  if (hand < 0) return;
  const vec3 fingers = archer.bone(hand) * glm::inverse(archer.model->skeleton.places[size_t(hand)]) * vec4(Hands::GRIP, 1);
  const vec3 nock = glm::inverse(bow.whole()) * archer.thing.whole() * vec4(fingers, 1);
  if (pulled) {
    upper.place(along(nock, top, true));
    lower.place(along(nock, bottom, true));
  }
  arrow.place(along(nock, FIST + vec3(0.02f, 0.02f, 0.018f), false));
}
