// Pictures in memory, and as files.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

/// Four bytes a pixel: red, green, blue, alpha; the upper row first.
struct Pixels {
  int width = 0, height = 0;
  std::vector<u8> rgba;
  u8* at(int x, int y) { return &rgba[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
};

/// PNG or JPEG; nothing when the bytes are no such picture.
std::optional<Pixels> read_picture(std::string_view bytes);
std::string write_png(const Pixels& pixels);
std::string write_jpeg(const Pixels& pixels, int quality = 85);
Pixels halved(const Pixels& pixels);
/// What the window's picture, or the target drawn into at the moment, shows now; `clear`: with its alpha.
Pixels drawn_pixels(int width, int height, bool clear = false);
