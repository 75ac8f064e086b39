// The canvas's pictures: read from files, gathered on one sheet.
#include <GLES3/gl3.h>
#include <algorithm>
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/canvas/canvas.h"
#include "engine/files/program.h"
#include "engine/window/blocks.h"

/// Whole blocks, also for its next smaller versions: to the right and below its last pixels go on.
static Pixels in_whole_blocks(const std::vector<u8>& rgba, int width, int height) {
  Pixels to{(width + 31) / 32 * 32, (height + 31) / 32 * 32, {}};
  to.rgba.reserve(size_t(to.width) * size_t(to.height) * 4);
  for (int y = 0; y < to.height; ++y) {
    const auto row = rgba.begin() + std::min(y, height - 1) * width * 4, end = row + width * 4;
    to.rgba.insert(to.rgba.end(), row, end);
    for (int x = width; x < to.width; ++x) to.rgba.insert(to.rgba.end(), end - 4, end);
  }
  return to;
}

Picture Canvas::add(const Pixels& from) {
  const int w = from.width, h = from.height;
  if (w <= 0 || h <= 0 || from.rgba.size() < size_t(w) * size_t(h) * 4) return {};
  size_t alpha = 3;  // the first that lets something through
  while (alpha < from.rgba.size() && from.rgba[alpha] == 255) alpha += 4;
  std::vector<u8> multiplied;  // alpha multiplied in: clear pixels don't bleed when a picture shrinks
  if (alpha < from.rgba.size()) multiplied = from.rgba;
  for (size_t i = 0; i < multiplied.size(); i += 4)
    for (size_t k = 0; k < 3; ++k) multiplied[i + k] = u8(multiplied[i + k] * multiplied[i + 3] / 255);
  const std::vector<u8>& rgba = multiplied.empty() ? from.rgba : multiplied;
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  glActiveTexture(GL_TEXTURE1);
  if (w <= SMALL && h <= SMALL) {
    if (next_x + w + 8 > SHEET) next_x = 4, next_y += row + 8, row = 0;
    if (next_y + h + 8 <= SHEET) {
      glBindTexture(GL_TEXTURE_2D, sheet);
      glTexSubImage2D(GL_TEXTURE_2D, 0, next_x, next_y, w, h, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
      const Picture made{sheet, {double(next_x), double(next_y), double(w), double(h)}};
      next_x += w + 8;
      row = std::max(row, h);
      sheet_changed = true;
      return made;
    }
  }
  Picture made{0, {0, 0, double(w), double(h)}};
  glGenTextures(1, &made.texture);
  glBindTexture(GL_TEXTURE_2D, made.texture);
  const bool map = IN_BROWSER && w * h > 1 << 20;
  if (!map || !send_in_blocks(in_whole_blocks(rgba, w, h), false, known_blocks())) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, w, h, 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  for (const u32 side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  return made;
}

void Canvas::forget(const Picture& large) {
  if (large.texture && large.texture != sheet) glDeleteTextures(1, &large.texture);
}

/// In a browser a picture may still be on its way from the site.
static bool arrived(const ProgramFiles& files, const std::string& name) {
  static std::unordered_map<std::string, Later<bool>> coming;
  const auto [at, fresh] = coming.try_emplace(name);
  if (fresh) at->second = files.bring(name);
  return at->second.here();
}

Picture Canvas::load(const ProgramFiles& files, const std::string& name) {
  if (IN_BROWSER && !loaded.contains(name) && !arrived(files, name)) return {};
  auto [at, fresh] = loaded.try_emplace(name);
  if (!fresh) return at->second;
  if (const auto pixels = read_picture(files.read(name).text)) return at->second = add(*pixels);
  say_error("the picture %s can't be used", name);
  Pixels empty{32, 32, std::vector<u8>(32 * 32 * 4)};
  for (int i = 0; i < 32 * 32; ++i)
    if (i % 32 < 2 || i % 32 > 29 || i / 32 < 2 || i / 32 > 29) std::fill_n(&empty.rgba[size_t(i) * 4], 4, u8(128));
  return at->second = add(empty);
}
