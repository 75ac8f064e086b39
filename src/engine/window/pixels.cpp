#include "engine/window/pixels.h"
#include <GLES3/gl3.h>
#include <algorithm>
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 8192
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#pragma clang attribute push(__attribute__((no_sanitize("nonnull-attribute"))), apply_to = function)  // it copies no bytes from and to nowhere
#include <stb_image.h>
#include <stb_image_write.h>
#pragma clang attribute pop
#pragma clang diagnostic pop

static constexpr i64 MOST = 64 << 20;  // pixels: a small file can't claim a huge picture

/// Whether a JPEG file claims more codes than a table can have: the decoder would write past its end.
static bool overfull(std::string_view file) {
  const auto at = [&](size_t i) { return i < file.size() ? size_t(u8(file[i])) : 0; };
  if (at(0) != 0xff) return false;
  for (size_t mark = file.find("\xff\xc4"); mark != file.npos; mark = file.find("\xff\xc4", mark + 2))
    for (size_t table = mark + 4, end = mark + 2 + at(mark + 2) * 256 + at(mark + 3), codes; table < end; table += 17 + codes) {
      codes = 0;
      for (size_t length = 1; length <= 16; ++length) codes += at(table + length);
      if (codes > 256) return true;
    }
  return false;
}

std::optional<Pixels> read_picture(std::string_view bytes) {
  const auto* start = reinterpret_cast<const stbi_uc*>(bytes.data());
  Pixels p;
  int found = 0;
  if (overfull(bytes) || !stbi_info_from_memory(start, int(bytes.size()), &p.width, &p.height, &found) || i64(p.width) * p.height > MOST) return {};
  stbi_uc* data = stbi_load_from_memory(start, int(bytes.size()), &p.width, &p.height, &found, 4);
  if (!data) return {};
  p.rgba.assign(data, data + size_t(p.width) * size_t(p.height) * 4);
  stbi_image_free(data);
  return p;
}

static void append(void* to, void* data, int size) { static_cast<std::string*>(to)->append(static_cast<char*>(data), size_t(size)); }

std::string write_png(const Pixels& p) {
  std::string out;
  stbi_write_png_to_func(append, &out, p.width, p.height, 4, p.rgba.data(), p.width * 4);
  return out;
}
std::string write_jpeg(const Pixels& p, int quality) {
  std::string out;
  stbi_write_jpg_to_func(append, &out, p.width, p.height, 4, p.rgba.data(), quality);
  return out;
}

Pixels halved(const Pixels& p) {
  Pixels half{p.width / 2, p.height / 2, std::vector<u8>(size_t(p.width / 2) * size_t(p.height / 2) * 4)};
  const size_t row = size_t(p.width) * 4;
  for (int y = 0; y < half.height; ++y)
    for (int x = 0; x < half.width; ++x) {
      const u8* from = &p.rgba[size_t(y) * 2 * row + size_t(x) * 8];
      for (int c = 0; c < 4; ++c) half.at(x, y)[c] = u8((from[c] + from[c + 4] + from[row + size_t(c)] + from[row + size_t(c) + 4] + 2) / 4);
    }
  return half;
}

Pixels drawn_pixels(int width, int height, bool clear) {
  Pixels p{width, height, std::vector<u8>(size_t(width) * size_t(height) * 4)};
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, p.rgba.data());
  for (size_t i = 3; !clear && i < p.rgba.size(); i += 4) p.rgba[i] = 255;
  for (int y = 0; y < height / 2; ++y) std::swap_ranges(p.at(0, y), p.at(0, y) + width * 4, p.at(0, height - 1 - y));
  return p;
}
