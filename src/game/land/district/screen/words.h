// Words of light in the world: each letter is a copy, and so all of them are one call.
#pragma once
#include <string_view>
#include "engine/draw/scene.h"

struct Words {
  enum Way { STANDS, TURNS, FLOATS };   // it keeps its facing; turns to the eye; floats, too
  struct Line {
    vec3 at;                            // its middle
    double size;                        // metres, as fonts are measured
    Color light;                        // above 1 it glows
    double facing = 0;
    Way way = STANDS;
    double phase = 0;                   // of its floating
    double deep = 0;                    // metres by which the letters stand out
  };
  static constexpr double STEP = 0.602;  // from letter to letter, as part of the size
  std::vector<draw::Copy> letters{};
  void add(std::string_view text, const Line& line);

  static draw::ShapePtr pane(draw::Art& art);
  /// `words`: "added" for light alone, "blended" for letters that hide what is behind them.
  static draw::Material look(draw::Art& art, const char* words);
};
