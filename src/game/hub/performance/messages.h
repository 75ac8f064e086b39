// How a screen keeps up, for the server's log.
#pragma once
#include "engine/net/calls.h"

struct c_perf {
  std::string device;
  i64 fps = 0;
  double process = 0, physics = 0;             // milliseconds of the last frame, and of its physics
  i64 draws = 0, triangles = 0, things = 0, width = 0, height = 0;
  double scale = 1;
  i64 quality = -1;
  double gpu = -1, render = 0;                 // milliseconds; below 0: the chip doesn't tell
  std::string parts;
  static constexpr Wire wire{"c_perf", TO_SERVER, UNRELIABLE, rate(0.3, 3)};
  static void fields(auto& m, auto&& f) {
    f("device", m.device, 400);
    f("fps", m.fps, 0, 10'000);
    f("proc", m.process, 0, 1e5);
    f("phys", m.physics, 0, 1e5);
    f("draws", m.draws);
    f("prims", m.triangles);
    f("objects", m.things);
    f("w", m.width, 0, 100'000);
    f("h", m.height, 0, 100'000);
    f("scale", m.scale, 0, 4);
    f("q", m.quality, -1, 2);
    f("gpu", m.gpu, -1, 1e5);
    f("rcpu", m.render, 0, 1e5);
    f("parts", m.parts, 1500);
  }
};
struct c_hitch {
  std::string device;
  std::vector<std::string> lines;
  static constexpr Wire wire{"c_hitch", TO_SERVER, UNRELIABLE, rate(0.3, 3)};
  static void fields(auto& m, auto&& f) { f("device", m.device, 200); f("lines", m.lines, 12, 700); }
};
class Main;
void hear_performance(Main& main);             // server
