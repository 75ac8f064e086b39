#include "engine/window/blocks.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#define STB_DXT_IMPLEMENTATION
#define STB_DXT_STATIC
#include <stb_dxt.h>

/// Colours are averaged as light, not as bytes.
static Pixels smaller(const Pixels& from, bool light) {
  static const auto LIGHT = [] {
    std::array<u16, 256> a{};
    for (size_t i = 0; i < a.size(); ++i) a[i] = u16(std::lround(16383 * std::pow(double(i) / 255, 2.2)));
    return a;
  }();
  static const auto BYTE = [] {
    std::array<u8, 4096> a{};
    for (size_t i = 0; i < a.size(); ++i) a[i] = u8(std::lround(255 * std::pow((double(i) + 0.5) / 4096, 1 / 2.2)));
    return a;
  }();
  Pixels to{std::max(1, from.width / 2), std::max(1, from.height / 2), {}};
  to.rgba.resize(size_t(to.width) * size_t(to.height) * 4);
  const size_t right = from.width > 1 ? 4 : 0, down = from.height > 1 ? size_t(from.width) * 4 : 0;
  u8* out = to.rgba.data();
  for (int y = 0; y < to.height; ++y) {
    const u8* in = &from.rgba[size_t(y) * 2 * down];
    for (int x = 0; x < to.width; ++x, in += 8, out += 4)
      for (size_t c = 0; c < 4; ++c) {
        const u8 a = in[c], b = in[c + right], d = in[c + down], e = in[c + right + down];
        out[c] = light && c < 3 ? BYTE[size_t(LIGHT[a] + LIGHT[b] + LIGHT[d] + LIGHT[e]) >> 4] : u8((a + b + d + e + 2) / 4);
      }
  }
  return to;
}

// ---- ETC2: two halves, each with a colour of its own that its texels make lighter or darker

struct Half {
  int table = 0, error = 1 << 30;
  u32 steps = 0;
};

/// `texels` are numbers of the block's texels, counted down each column.
static Half half_of(const u8* block, const std::array<int, 8>& texels, const int (&color)[3]) {
  static constexpr int TABLES[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};
  int off[8];
  for (size_t i = 0; i < 8; ++i) {
    const u8* p = block + (texels[i] % 4 * 4 + texels[i] / 4) * 4;
    off[i] = (p[0] - color[0] + p[1] - color[1] + p[2] - color[2]) / 3;
  }
  Half best;
  for (int t = 0; t < 8; ++t) {
    int error = 0;
    u32 steps = 0;
    for (size_t i = 0; i < 8; ++i) {
      const int size = std::abs(off[i]), large = 2 * size > TABLES[t][0] + TABLES[t][1], rest = size - TABLES[t][large];
      error += rest * rest;
      steps |= (u32(large) | u32(off[i] < 0) << 16) << texels[i];
    }
    if (error < best.error) best = {t, error, steps};
  }
  return best;
}

static void put(std::string& to, u64 bits) {
  for (int i = 56; i >= 0; i -= 8) to += char(bits >> i);
}

static void press_colour(std::string& to, const u8* block) {
  static constexpr std::array<int, 8> HALVES[2][2] = {{{0, 1, 2, 3, 4, 5, 6, 7}, {8, 9, 10, 11, 12, 13, 14, 15}},
                                                      {{0, 1, 4, 5, 8, 9, 12, 13}, {2, 3, 6, 7, 10, 11, 14, 15}}};
  u64 best = 0;
  int least = 1 << 30;
  for (u32 flip = 0; flip < 2; ++flip) {
    int mean[2][3] = {}, fine[2][3];
    for (int h = 0; h < 2; ++h)
      for (int c = 0; c < 3; ++c) {
        for (const int t : HALVES[flip][h]) mean[h][c] += block[(t % 4 * 4 + t / 4) * 4 + c];
        fine[h][c] = (mean[h][c] * 31 + 1020) / 2040;
      }
    bool near = true;  // then the second is told by its distance from the first, both more finely
    for (int c = 0; c < 3; ++c) near &= fine[1][c] - fine[0][c] >= -4 && fine[1][c] - fine[0][c] <= 3;
    u64 bits = u64(near) << 33 | u64(flip) << 32;
    int colors[2][3];
    for (int c = 0; c < 3; ++c) {
      const int at = 56 - 8 * c;
      if (near) {
        bits |= u64(fine[0][c] << 3 | ((fine[1][c] - fine[0][c]) & 7)) << at;
        for (int h = 0; h < 2; ++h) colors[h][c] = fine[h][c] << 3 | fine[h][c] >> 2;
      } else
        for (int h = 0; h < 2; ++h) {
          const int rough = (mean[h][c] * 15 + 1020) / 2040;
          bits |= u64(rough) << (h ? at : at + 4);
          colors[h][c] = rough * 17;
        }
    }
    const Half a = half_of(block, HALVES[flip][0], colors[0]), b = half_of(block, HALVES[flip][1], colors[1]);
    if (a.error + b.error >= least) continue;
    least = a.error + b.error;
    best = bits | u64(a.table) << 37 | u64(b.table) << 34 | a.steps | b.steps;
  }
  put(to, best);
}

/// One of the format's sixteen tables is as good for soft edges as for hard ones.
static void press_alpha(std::string& to, const u8* block) {
  static constexpr int STEPS[8] = {-3, -5, -7, -9, 2, 4, 6, 8}, TABLE = 15;
  int low = 255, high = 0;
  for (int i = 3; i < 64; i += 4) low = std::min<int>(low, block[i]), high = std::max<int>(high, block[i]);
  const int size = std::max(1, (high - low + 16) / 17), middle = std::min(255, low + 9 * size);
  u64 bits = u64(middle) << 56 | u64(size) << 52 | u64(TABLE) << 48;
  for (int t = 0; t < 16; ++t) {
    const int wanted = block[(t % 4 * 4 + t / 4) * 4 + 3];
    int best = 0, least = 1 << 30;
    for (int i = 0; i < 8; ++i)
      if (const int off = std::abs(std::clamp(middle + STEPS[i] * size, 0, 255) - wanted); off < least) best = i, least = off;
    bits |= u64(best) << (45 - 3 * t);
  }
  put(to, bits);
}

static std::string pressed(const Pixels& from, Blocks kind, bool clear) {
  std::string to;
  to.reserve(size_t((from.width + 3) / 4) * size_t((from.height + 3) / 4) * (clear ? 16 : 8));
  u8 block[64], made[16];
  for (int y = 0; y < from.height; y += 4)
    for (int x = 0; x < from.width; x += 4) {
      for (int i = 0; i < 16; ++i)  // the last two versions are smaller than a block
        std::memcpy(block + i * 4, &from.rgba[size_t(((y + i / 4) % from.height) * from.width + (x + i % 4) % from.width) * 4],
                    4);
      if (kind == Blocks::ETC2) {
        if (clear) press_alpha(to, block);
        press_colour(to, block);
      } else {
        stb_compress_dxt_block(made, block, clear, STB_DXT_NORMAL);
        to.append(reinterpret_cast<const char*>(made), clear ? 16 : 8);
      }
    }
  return to;
}

Blocks known_blocks() {
  static const Blocks known = [] {
    const std::string all = std::string(reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS))) + " ";
    const auto has = [&](const char* name) { return all.find(name) != all.npos; };
    return has("compressed_texture_s3tc_srgb ") ? Blocks::S3TC : has("compressed_texture_etc ") ? Blocks::ETC2 : Blocks::NONE;
  }();
  return known;
}

bool send_in_blocks(const Pixels& from, bool light, Blocks kind) {
  if (kind == Blocks::NONE || from.width % 4 || from.height % 4) return false;
  bool clear = false;
  for (size_t i = 3; i < from.rgba.size() && !clear; i += 4) clear = from.rgba[i] < 255;
  static constexpr u32 FORMATS[2][2][2] = {
      {{0x83F0, 0x8C4C}, {0x83F3, 0x8C4F}},  // the extension's own numbers
      {{GL_COMPRESSED_RGB8_ETC2, GL_COMPRESSED_SRGB8_ETC2}, {GL_COMPRESSED_RGBA8_ETC2_EAC, GL_COMPRESSED_SRGB8_ALPHA8_ETC2_EAC}}};
  int level = 0;
  const auto send = [&](const Pixels& p) {
    const std::string blocks = pressed(p, kind, clear);
    glCompressedTexImage2D(GL_TEXTURE_2D, level++, FORMATS[kind == Blocks::ETC2][clear][light], p.width, p.height, 0,
                           GLsizei(blocks.size()), blocks.data());
  };
  send(from);
  const auto fits = [](int side) { return side % 4 == 0 || side <= 2; };
  for (Pixels small = smaller(from, light); fits(small.width) && fits(small.height); small = smaller(small, light)) {
    send(small);
    if (small.width * small.height == 1) break;
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, level - 1);
  return true;
}
