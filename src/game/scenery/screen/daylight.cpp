#include "game/scenery/screen/daylight.h"

using namespace draw;

Daylight::Daylight(Scene& scene, const World& world) : scene(scene), sky("sky", {{"painted", scene.art.picture("assets/world/clouds.png", REPEATS)}}) {
  for (const VillagePiece& v : world.village.pieces)
    if (v.model == std::string_view("v_lantern")) lamps.push_back(scene.lamp(vec3(v.foot) + vec3(0, 1.55f, 0), {}, 9));
  hour(10);
}

void Daylight::hour(double hour) {
  struct Moment { double hour; Air air; double lamps; };
  static const Moment DAY[] = {{0, night(), 1}, {4.5, night(), 1}, {7, morning(), 0.15}, {9, morning(), 0}, {12, noon(), 0}, {16, noon(), 0}, {19, evening(), 0.6}, {20, evening(), 0.8}, {22, night(), 1}, {24, night(), 1}};
  hour = modulo(hour, 24);
  size_t i = 0;
  while (DAY[i + 1].hour < hour) ++i;
  const Moment &a = DAY[i], &b = DAY[i + 1];
  const double t = smoothstep(a.hour, b.hour, hour), lit = mix(a.lamps, b.lamps, t);
  scene.air = a.air.toward(b.air, t);
  scene.air.sky = sky, scene.air.mist_foot = WATER_Y;
  scene.art.looks.share("hour", vec4(float(lit)));
  for (Piece& l : lamps) l.light(Color(1.0, 0.55, 0.2) * (4.5 * lit), 11), l.show(lit > 0.05);
}
