#include "engine/draw/chip.h"
#include <GLES2/gl2ext.h>
#include <algorithm>
#include <cstring>
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/window/blocks.h"

namespace draw {

std::string adapter() {
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return name ? name : "?";
}
bool in_software() {
  const std::string name = adapter();
  for (const char* driver : {"llvmpipe", "softpipe", "SwiftShader"}) if (name.find(driver) != name.npos) return true;
  return false;
}

static u32 compile(u32 kind, const std::string& text) {
  const u32 shader = glCreateShader(kind);
  const char* start = text.c_str();
  glShaderSource(shader, 1, &start, nullptr);
  glCompileShader(shader);
  return shader;
}

u32 begin_program(const std::string& vertex, const std::string& pixel) {
  const u32 program = glCreateProgram();
  glAttachShader(program, compile(GL_VERTEX_SHADER, vertex));
  glAttachShader(program, compile(GL_FRAGMENT_SHADER, pixel));
  glLinkProgram(program);
  return program;
}

bool built(u32 program) {
  constexpr u32 COMPLETION_STATUS = 0x91B1;  // of KHR_parallel_shader_compile
  static const bool told = IN_BROWSER && std::strstr(reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)), "KHR_parallel_shader_compile");
  GLint done = 1;
  if (told) glGetProgramiv(program, COMPLETION_STATUS, &done);
  return done;
}

u32 end_program(const std::string& name, u32 program) {
  GLint fine = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &fine);
  char log[2000] = "";
  u32 shaders[2] = {};
  glGetAttachedShaders(program, 2, nullptr, shaders);
  for (const u32 shader : shaders) {
    GLint compiled = fine;
    if (!fine) glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (!compiled) {
      glGetShaderInfoLog(shader, sizeof log, nullptr, log);
      say_error("SHADER %s (%s): %s", name, shader == shaders[0] ? "vertex" : "pixel", log);
    }
    glDeleteShader(shader);
  }
  if (fine) return program;
  glGetProgramInfoLog(program, sizeof log, nullptr, log);
  say_error("SHADER %s doesn't link: %s", name, log);
  glDeleteProgram(program);
  return 0;
}

u32 make_program(const std::string& name, const std::string& vertex, const std::string& pixel) { return end_program(name, begin_program(vertex, pixel)); }

Texture::Texture(const Pixels& from, int kind) : width(from.width), height(from.height) {
  ++count, all_bytes += bytes();
  glGenTextures(1, &name);
  glBindTexture(GL_TEXTURE_2D, name);
  if (!(kind & PRESSED) || !send_in_blocks(from, kind & COLOUR, known_blocks())) {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glTexImage2D(GL_TEXTURE_2D, 0, kind & COLOUR ? GL_SRGB8_ALPHA8 : GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, from.rgba.data());
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, kind & CRISP ? GL_NEAREST_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, kind & CRISP ? GL_NEAREST : GL_LINEAR);
  for (const u32 side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, kind & REPEATS ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

void Texture::sharpen(int samples) const {
  static const bool known = std::strstr(reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)), "texture_filter_anisotropic");
  if (!known) return;
  glBindTexture(GL_TEXTURE_2D, name);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, samples);
}

Texture::~Texture() {
  if (borrowed) return;
  glDeleteTextures(1, &name);
  --count, all_bytes -= bytes();
}

u32 make_store(u32 kind, u32 format, int width, int height, u32 filter, int layers) {
  u32 store = 0;
  glGenTextures(1, &store);
  glBindTexture(kind, store);
  if (layers) glTexStorage3D(kind, 1, format, width, height, layers);
  else glTexStorage2D(kind, 1, format, width, height);
  for (const u32 side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(kind, side, GL_CLAMP_TO_EDGE);
  for (const u32 size : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(kind, size, GLint(filter));
  return store;
}

i64 Room::take(i64 count) {
  for (auto g = gaps.begin(); g != gaps.end(); ++g) {
    if (g->second < count) continue;
    const auto [first, free] = *g;
    gaps.erase(g);
    if (free > count) gaps[first + count] = free - count;
    return first;
  }
  return -1;
}

void Room::give(i64 first, i64 count) {
  if (count <= 0) return;
  auto next = gaps.lower_bound(first);
  if (next != gaps.end() && next->first == first + count) {
    count += next->second;
    next = gaps.erase(next);
  }
  if (next != gaps.begin())
    if (auto before = std::prev(next); before->first + before->second == first) {
      before->second += count;
      return;
    }
  gaps[first] = count;
}

Table::Table() : room(0) {}
Table::~Table() {
  if (texture) glDeleteTextures(1, &texture);
}

int Table::keep(int count) {
  i64 first = room.take(count);
  if (first < 0) {
    const i64 size = std::max<i64>(room.size * (IN_BROWSER ? 9 : 16) / 8 / ROW * ROW, 128 * ROW);  // a browser's memory is dear
    room.grow(std::max(size, (room.size + count + ROW - 1) / ROW * ROW));
    cells.reserve(size_t(LENT + room.size));
    cells.resize(size_t(LENT + room.size));
    changed.resize(cells.size() / ROW);
    first = room.take(count);
  }
  return LENT + int(first);
}

vec4* Table::change(int first, int count) {
  for (int row = first / ROW; row <= (first + count - 1) / ROW; ++row) changed[size_t(row)] = true;
  return &cells[size_t(first)];
}

int Table::lend(int count) {
  if (lent_to + count > LENT) return 0;
  if (!lent_to) lent_to = 5;  // cell 0 means nothing
  if (cells.size() < size_t(LENT)) {
    cells.resize(LENT);
    changed.resize(LENT / ROW);
  }
  const int first = lent_to;
  lent_to += count;
  return first;
}

void Table::send_rows(int first, int count) const {
  if (count > 0) glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, ROW, count, GL_RGBA, GL_FLOAT, &cells[size_t(first) * ROW]);
}

void Table::send() {
  const int now = int(cells.size()) / ROW;
  if (now > rows) {  // it grew: a new texture, and everything once more
    if (texture) glDeleteTextures(1, &texture);
    texture = make_store(GL_TEXTURE_2D, GL_RGBA32F, ROW, now, GL_NEAREST);
    rows = now;
    std::fill(changed.begin() + LENT / ROW, changed.end(), true);
    lent_sent = 0;
  }
  glBindTexture(GL_TEXTURE_2D, texture);
  if (lent_to > lent_sent) {
    send_rows(lent_sent / ROW, (lent_to + ROW - 1) / ROW - lent_sent / ROW);
    lent_sent = lent_to;
  }
  for (int row = LENT / ROW; row < rows; ++row) {
    if (!changed[size_t(row)]) continue;
    const int first = row;
    while (row < rows && changed[size_t(row)]) changed[size_t(row++)] = false;
    send_rows(first, row - first);
  }
}

void put_into(u32& buffer, u32 kind, const void* data, size_t bytes, u32 use) {
  if (!buffer) glGenBuffers(1, &buffer);
  glBindBuffer(kind, buffer);
  glBufferData(kind, GLsizeiptr(bytes), data, use);
}

}  // namespace draw
