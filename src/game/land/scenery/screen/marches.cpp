#include "game/land/scenery/screen/marches.h"
#include "engine/draw/art.h"

namespace {
/// The light about a fort or a gate. Colours change those of the hour and keep their strength.
struct Light {
  dvec2 at;
  double near, far;   // metres: all of it, nothing of it
  vec3 sun, haze;
  double thick;       // of the haze, per metre
  double dusk = 0;    // how much of an evening it always is
  double mist = 0, shafts = 0, saturation = 1;
};
// The wide ones first: a small one lies over them.
const Light LIGHTS[] = {
    {{-190, 210}, 120, 230, {1.10f, 1.00f, 0.80f}, {1.30f, 1.10f, 0.80f}, 0.0016, 0.25},                      // Câmpiile de Sânziene: gold
    {{-260, -120}, 130, 230, {0.80f, 0.92f, 0.66f}, {0.80f, 1.14f, 0.92f}, 0.0060, 0, 0.022, 1},               // Codrul Fără Somn: mist at all hours
    {{300, 210}, 130, 250, {1.08f, 1.08f, 1.08f}, {1.02f, 1.24f, 1.44f}, 0.0012, 0, 0, 0, 0.98},               // Marea de Sticlă: flat and bright
    {{90, 40}, 90, 190, {1.16f, 0.86f, 0.56f}, {1.65f, 0.95f, 0.50f}, 0.0034, 0.45},                           // Dealurile de Aramă: dust in a low sun
    {{170, -320}, 140, 260, {0.92f, 1.00f, 1.16f}, {0.80f, 1.04f, 1.36f}, 0.0012, 0, 0, 0, 0.90},              // Munții Solomonarilor: thin and blue
    {{-20, -160}, 50, 110, {1.10f, 0.62f, 0.74f}, {1.20f, 0.84f, 1.40f}, 0.0040, 0.90, 0.006},                 // Castelul Amurgului: the sun never quite sets
    {{-180, 76}, 30, 74, {0.62f, 0.40f, 0.50f}, {1.75f, 0.72f, 0.78f}, 0.0110, 0.8, 0.02, 0, 0.62},            // Cetatea Strigoilor: its colour has been drunk
    {{-350, -124}, 22, 62, {0.66f, 1.04f, 0.78f}, {0.66f, 1.30f, 1.02f}, 0.0110, 0, 0.03, 1, 1.10},            // Sanctuarul Ielelor: green, as under water
    {{100, -304}, 36, 74, {0.34f, 0.42f, 0.62f}, {0.56f, 0.78f, 1.30f}, 0.0090, 0, 0, 0, 0.80},              // Școala Solomonarilor: before a storm
};
float strength(vec3 light) { return dot(light, vec3(0.25f, 0.65f, 0.10f)); }
}  // namespace

double marches::sand(dvec2 at, double height) {
  const vec4 fine = draw::noise_at(vec2(at) * 0.09f), wide = draw::noise_at(vec2(at.y, at.x) * 0.017f);  // the same patches as in shaders/terrain.glsl
  return smoothstep(BEACH.x, BEACH.y, at.x) * smoothstep(0.5, -0.5, height - BEACH.z + 7 * (wide.y - 0.5) + 2 * (fine.z - 0.5));
}

draw::Air marches::air(const draw::Air& open, dvec2 local, double height, double snow) {
  draw::Air a = open;
  if (a.moon < 0.5f) {  // wide white ground would blind
    const vec3 softer = vec3(0.95f, 1.0f, 1.07f) * (0.78f * strength(a.sun_light));
    a.sun_light = glm::mix(a.sun_light, softer, float(snow));
  }
  for (const Light& l : LIGHTS) {
    const double here = 1 - smoothstep(l.near, l.far, length(local - l.at));
    if (here <= 0) continue;
    const float k = float(here * (1 - 0.7 * snow * (l.sun.x > l.sun.z)));  // on white ground gold would be a desert
    if (l.dusk > 0 && a.moon < 0.5f) {
      draw::Air dusk = draw::evening();
      dusk.sky = a.sky, dusk.exposure = a.exposure;
      a = a.toward(dusk, k * l.dusk * smoothstep(1.5, 4, strength(a.sun_light)));
    }
    const auto pull = [k](auto& what, auto to) { what = glm::mix(what, to, k); };
    pull(a.sun_light, a.sun_light * l.sun);
    pull(a.fog_light, l.haze * strength(a.fog_light));
    pull(a.sky_rim, glm::mix(a.sky_rim, l.haze * strength(a.sky_rim), 0.55f));
    pull(a.sky_top, glm::mix(a.sky_top, l.haze * strength(a.sky_top), 0.3f));
    pull(a.ground_light, glm::mix(a.ground_light, l.haze * strength(a.ground_light), 0.3f));
    pull(a.fog_thick, std::max(open.fog_thick, float(l.thick)));
    pull(a.shafts, std::max(a.shafts, float(l.shafts)));
    pull(a.saturation, a.saturation * float(l.saturation));
    if (l.mist > 0) pull(a.mist, float(l.mist)), pull(a.mist_foot, float(height - 2.5));
  }
  return a;
}
