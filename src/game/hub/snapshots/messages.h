// The two streams of the game: what a player wants, and how the world around him looks.
#pragma once
#include "engine/net/calls.h"

struct c_input {
  static constexpr i64 MOST_CLICKS = 1'000'000'000'000;
  double dx = 0, dz = 0;  // the direction he wants to go, on the ground
  bool attack = false, jump = false, block = false;
  i64 clicks = 0;         // of attack, since his body was made
  static constexpr Wire wire{"c_input", TO_SERVER, INPUT, rate(130, 90)};
  static void fields(auto& m, auto&& f) {
    f("dx", m.dx); f("dz", m.dz);
    f("attack", m.attack); f("jump", m.jump); f("block", m.block);
    f("clicks", m.clicks, 0, MOST_CLICKS);
  }
};
struct s_snap {  // a report: records end to end
  Bytes bytes;
  static constexpr Wire wire{"s_snap", TO_SCREEN, SNAPSHOT};
  static void fields(auto& m, auto&& f) { f("bytes", m.bytes, 65536); }
};
struct s_snapz {  // the same, compressed
  Bytes z;
  i64 size = 0;  // unpacked
  static constexpr Wire wire{"s_snapz", TO_SCREEN, SNAPSHOT};
  static void fields(auto& m, auto&& f) { f("z", m.z, 65536); f("size", m.size, 1, 65536); }
};
