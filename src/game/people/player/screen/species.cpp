#include "game/people/player/screen/species.h"
#include "engine/draw/particles.h"

std::vector<draw::Thing> night_mist(draw::Thing body) {
  draw::Spray low{
      .material = draw::Material("puff"),
      .count = 40,
      .life = 1.8,
      .stream = true,
      .settled = true,
      .from = draw::Spray::BOX,
      .extent = {0.3f, 0.25f, 0.22f},
      .spread = 35,
      .speed = {0.14, 0.35},
      .pull = {0, 0.1f, 0},
      .slowing = {0.2, 0.6},
      .size = {0.45, 0.63},
      .sizes = {0.5, 0.95, 1.4},
      .colors = {{0.02, 0.03, 0.07, 0}, {0.03, 0.05, 0.11, 0.4}, {0.06, 0.09, 0.2, 0.28}, {0.09, 0.14, 0.3, 0.12}, {0.1, 0.16, 0.34, 0}},
      .angle = {-180, 180},
  };
  draw::Spray high{
      .material = draw::Material("spark"),
      .count = 22,
      .life = 1.3,
      .stream = true,
      .settled = true,
      .from = draw::Spray::BOX,
      .extent = {0.24f, 0.12f, 0.12f},
      .spread = 35,
      .speed = {0.18, 0.45},
      .pull = {0, 0.14f, 0},
      .slowing = {0.2, 0.6},
      .size = {0.3, 0.42},
      .sizes = {0.5, 0.95, 1.4},
      .colors = {{0.09, 0.3, 1, 0}, {0.12, 0.38, 1, 0.17}, {0.16, 0.44, 1, 0.11}, {0.24, 0.52, 1, 0.05}, {0.3, 0.64, 1, 0}},
      .angle = {-180, 180},
  };
  return {body.scene()->let_out(low, vec3(0, 0.35f, 0), body), body.scene()->let_out(high, vec3(0, 1.35f, 0.02f), body)};
}
