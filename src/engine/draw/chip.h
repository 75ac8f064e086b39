// The few things that drawing needs from the graphics chip (OpenGL ES 3.0).
#pragma once
#include <GLES3/gl3.h>
#include <map>
#include <memory>
#include <string>
#include <vector>
#include "engine/base/numbers.h"
#include "engine/window/pixels.h"

namespace draw {

std::string adapter();  // the graphics chip's name, as its driver gives it
bool in_software();     // there is none: the processor draws

/// A linked program, or 0 after a line in the log.
u32 make_program(const std::string& name, const std::string& vertex, const std::string& pixel);
/// The same in two steps. Browsers build it on threads of their own: whoever asks for it before it is `built` waits.
u32 begin_program(const std::string& vertex, const std::string& pixel);
bool built(u32 program);
u32 end_program(const std::string& name, u32 program);

/// How a picture is kept and read. COLOUR: its bytes are colours as people see them; else they are plain numbers.
/// CRISP: its texels stay squares, also close by. PRESSED: it takes less room where the chip can do that, and is a little less exact.
enum PictureKind : u8 { COLOUR = 1, REPEATS = 2, CRISP = 4, PRESSED = 8 };

/// A picture on the chip. Shared; gone with the last who holds it.
class Texture {
 public:
  Texture(const Pixels& from, int kind = COLOUR | REPEATS);
  Texture(u32 name, int width, int height) : name(name), width(width), height(height), borrowed(true) {}  // another's
  Texture(const Texture&) = delete;
  ~Texture();
  /// How many samples it takes at most along the eye, so that floors don't blur a few steps away. Chips that can't do it take one.
  void sharpen(int samples) const;
  u32 name = 0;
  int width = 0, height = 0;
  static inline i64 count = 0, all_bytes = 0;  // of all that aren't another's, with their smaller versions

 private:
  i64 bytes() const { return i64(width) * height * 16 / 3; }
  bool borrowed = false;
};
using PicturePtr = std::shared_ptr<const Texture>;

/// An empty picture to draw into: without smaller versions, its edges don't repeat.
u32 make_store(u32 kind, u32 format, int width, int height, u32 filter, int layers = 0);

/// Where things lie in a long row that grows: the first gap that is large enough.
class Room {
 public:
  explicit Room(i64 size) : size(size) { gaps[0] = size; }
  i64 take(i64 count);  // -1 when there is none: grow, and ask again
  void give(i64 first, i64 count);
  void grow(i64 to) {
    give(size, to - size);
    size = to;
  }
  i64 size;

 private:
  std::map<i64, i64> gaps;  // first, count
};

/// One long row of cells, four reals each, that every vertex program can read by number. It holds whatever differs between
/// things: their records, bones, particles, points of strips. What lasts is written when it changes; what lives for one frame
/// is lent anew each frame.
class Table {
 public:
  Table();
  ~Table();
  int keep(int cells);  // lasting room; its first cell
  void give(int first, int cells) { room.give(first - LENT, cells); }
  vec4* change(int first, int count);  // lasting cells to write on, sent with the next `send`. Valid until the next `keep`.
  const vec4* at(int cell) const { return &cells[size_t(cell)]; }
  int lend(int count);                 // room for this frame, 0 when there is none left
  vec4* lent(int cell) { return &cells[size_t(cell)]; }
  void next_frame() { lent_to = 0; lent_sent = 0; }
  void send();  // to the chip: only the rows that changed
  i64 size() const { return i64(rows) * ROW * i64(sizeof(vec4)); }
  u32 texture = 0;

 private:
  static constexpr int ROW = 512, LENT = 512 * ROW;  // 50,000 particles in a frame
  void send_rows(int first, int count) const;
  std::vector<vec4> cells;  // the lent ones first
  std::vector<bool> changed;
  Room room;
  int lent_to = 0, lent_sent = 0, rows = 0;
};

/// Fills a buffer anew; it is made at the first call and stays bound.
void put_into(u32& buffer, u32 kind, const void* data, size_t bytes, u32 use = GL_STREAM_DRAW);

}  // namespace draw
