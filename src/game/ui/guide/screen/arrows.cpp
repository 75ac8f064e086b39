#include "game/ui/guide/screen/arrows.h"
#include "game/land/ground/world.h"

namespace {
constexpr double FIRST = 1.6, SPACING = 2.4, LAST = 2, PACE = 1.6;  // metres; pulses a second
constexpr double OVER_GROUND = 0.14, OVER_WATER = 0.08, SIZE = 0.62;

draw::Mesh chevron(float wider = 0) {
  draw::Mesh m;
  const float side = 0.55f + wider, slant = 0.45f * wider;
  for (const vec2& p : {vec2(0, 0.55f + 1.5f * wider), vec2(side, slant - 0.05f), vec2(side, -0.35f - 2 * slant),
                        vec2(0, 0.2f - 1.5f * wider), vec2(-side, -0.35f - 2 * slant), vec2(-side, slant - 0.05f)})
    m.add({p.x, 0, p.y}, {0, 1, 0}, {p.x, p.y});
  m.quad(0, 1, 2, 3);
  m.quad(0, 3, 4, 5);
  return m;
}
}  // namespace

OnWay nearest_on(std::span<const dvec2> way, dvec2 from) {
  OnWay best;
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const dvec2 leg = way[i + 1] - way[i];
    const double t = dot(leg, leg) > 0 ? clamp(dot(from - way[i], leg) / dot(leg, leg), 0, 1) : 0;
    const dvec2 at = way[i] + leg * t;
    if (const double far = length(from - at); far < best.distance) best = {far, i, at};
  }
  return best;
}

dvec2 ahead_on(std::span<const dvec2> way, dvec2 from, double left) {
  OnWay at = nearest_on(way, from);
  for (; at.leg + 2 < way.size() && length(way[at.leg + 1] - at.at) < left; at.at = way[++at.leg]) left -= length(way[at.leg + 1] - at.at);
  const dvec2 leg = way[at.leg + 1] - at.at;
  return length(leg) > left ? at.at + leg * (left / length(leg)) : way[at.leg + 1];
}

Arrows::Arrows(draw::Scene& scene, const World& world)
    : world(world), batch(scene, scene.art.shape(chevron(), draw::Material("plain added covers unlit two_sided shadowless", {}, draw::Material::LIGHTS))),
      rims(scene, scene.art.shape(chevron(0.15f), draw::Material("plain blended unlit two_sided shadowless", {}, draw::Material::LIGHTS - 1))) {}

double Arrows::floor(dvec2 at) const { return Village::deck(at.x, at.y).value_or(world.ground.height_at(at.x, at.y)); }

void Arrows::lay(dvec2 at, dvec2 ahead, Color light, Color rim) {
  const double y = floor(at) + OVER_GROUND, rise = clamp(floor(at + ahead) + OVER_GROUND - y, -0.8, 0.8);
  const vec3 forward = normal(vec3(ahead.x, rise, ahead.y)), right = normal(cross(vec3(0, 1, 0), forward)), up = cross(forward, right);
  const mat4 place(vec4(right, 0), vec4(up, 0), vec4(forward, 0), vec4(at.x, std::max(y, WATER_Y + OVER_WATER), at.y, 1));
  batch.add(draw::Copy(place, light), SIZE);
  if (rim.a > 0.05) rims.add(draw::Copy(place, rim), SIZE);
}

void Arrows::draw_all() {
  batch.show();
  rims.show();
}

void Arrows::show(std::span<const dvec2> way, dvec2 from, double time, double night) {
  const OnWay start = nearest_on(way, from);
  dvec2 at = start.at;
  double next = FIRST;
  size_t n = 0;
  for (size_t leg = start.leg; leg + 1 < way.size() && n < MOST; ++leg) {
    const double left = length(way[leg + 1] - at);
    const dvec2 ahead = left > 0 ? (way[leg + 1] - at) / left : dvec2(0, 1);
    double gone = 0;
    for (; gone + next <= left && n < MOST; ++n) {
      gone += next;
      next = SPACING;
      const double k = double(n) / MOST, flow = modulo(time * PACE, 1.0), wave = 0.5 + 0.5 * std::cos(TAU * (3 * k - flow));
      const double there = 1 - smoothstep(0.6, 1, k), a = (0.35 + 0.65 * wave) * there;
      lay(at + ahead * gone, ahead, Color(0.35, 0.7, 1) * (a * mix(1.3, 0.4, night)), Color(0.01, 0.05, 0.16, 0.8 * there * (1 - night)));
      if (length(way.back() - (at + ahead * gone)) < LAST) return draw_all();
    }
    next -= left - gone;
    at = way[leg + 1];
  }
  draw_all();
}
