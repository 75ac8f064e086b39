#include "engine/canvas/canvas.h"
#include <GLES3/gl3.h>
#include <cstddef>
#include "engine/base/log.h"
#include "engine/base/text.h"

namespace {
enum Kind : u32 { BOX, SOFT, CORNERS, ARC, TRIANGLE, LETTER, PICTURE, PATH };
constexpr float FREE_END = 9;  // of a path's piece; else the slope of the joint

const char* VERTEX = R"(#version 300 es
layout(location = 0) in vec4 place;
layout(location = 1) in vec4 form;
layout(location = 2) in uvec4 color;
layout(location = 3) in vec4 cut;
layout(location = 4) in vec4 clip;
layout(location = 5) in vec2 turn;
layout(location = 6) in uint kind;
layout(location = 7) in float light;
uniform vec2 screen;
uniform float upward;
flat out vec4 shape, c0, c1, c2, c3, bounds;
flat out vec3 side;        // half the size, and the light
flat out vec2 way;
flat out uint what;
out vec2 at, spot, cell;   // from the middle; on the screen; in the picture

vec4 open(uint c) { return vec4(c & 255u, (c >> 8) & 255u, (c >> 16) & 255u, c >> 24) / 255.0; }

void main() {
  vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0, half_size = place.zw * 0.5;
  float grow = kind == 5u ? 0.0 : 1.0 + (kind == 1u || kind == 3u ? abs(form.w) : kind == 7u ? 3.5 * form.x : 0.0);
  vec2 low = vec2(0);
  if (kind == 5u) low = vec2(0, form.y > 0.0 ? 2 : 0);  // a letter's shadow reaches two pixels further down
  at = corner * (half_size + grow) + (corner.y > 0.0 ? low : vec2(0));
  vec4 part = kind == 6u ? vec4(uintBitsToFloat(color.yzw), form.w) : cut;  // of a picture: parts of a pixel count
  cell = mix(part.xy, part.zw, at / max(half_size, vec2(0.01)) * 0.5 + 0.5);
  spot = place.xy + half_size + (kind != 4u ? vec2(at.x * turn.x - at.y * turn.y, at.x * turn.y + at.y * turn.x) : at);
  shape = form, way = turn, side = vec3(half_size, light), what = kind, bounds = clip;
  c0 = open(color.x), c1 = open(color.y), c2 = open(color.z), c3 = open(color.w);
  gl_Position = vec4((spot / screen * 2.0 - 1.0) * vec2(1, upward), 0, 1);
})";

const char* PIXEL = R"(#version 300 es
precision highp float;
precision highp int;
uniform sampler2D letters, pictures;
flat in vec4 shape, c0, c1, c2, c3, bounds;
flat in vec3 side;
flat in vec2 way;
flat in uint what;
in vec2 at, spot, cell;
out vec4 result;

vec4 full(vec4 c) { return vec4(c.rgb * c.a, c.a); }  // colours are blended with their alpha multiplied in

float rounded(vec2 p, vec2 half_size, float radius) {
  vec2 q = abs(p) - half_size + radius;
  return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}
/// How far a point lies outside an edge of a triangle.
float beyond(vec2 p, vec2 a, vec2 b, float turning) { vec2 e = b - a; return dot(p - a, vec2(e.y, -e.x)) * turning / max(length(e), 1e-4); }
float across(vec2 a, vec2 b) { return a.x * b.y - a.y * b.x; }

void main() {
  if (spot.x < bounds.x || spot.y < bounds.y || spot.x > bounds.z || spot.y > bounds.w) discard;
  vec4 c;
  float down = clamp(at.y / side.y * 0.5 + 0.5, 0.0, 1.0);
  if (what == 5u) {  // a letter, with its shadow one and a half pixels lower
    vec2 texel = 1.0 / vec2(textureSize(letters, 0));
    vec4 ink = mix(c0, c1, down);
    float cover = texture(letters, cell * texel).r;
    cover = pow(cover, mix(1.1, 0.82, dot(ink.rgb, vec3(0.3, 0.6, 0.1))));  // light letters on dark look too thin otherwise
    c = full(ink) * cover;
    if (shape.y > 0.0) c += vec4(0, 0, 0, texture(letters, (cell - vec2(0, 1.5)) * texel).r * shape.y * ink.a) * (1.0 - c.a);
  } else if (what == 0u) {  // a box with an edge
    float d = rounded(at, side.xy, shape.x);
    c = mix(full(mix(c0, c1, down)), full(mix(c2, c3, down)), shape.y > 0.0 ? clamp(d + shape.y + 0.5, 0.0, 1.0) : 0.0) * clamp(0.5 - d, 0.0, 1.0);
    if (shape.z > 0.0) {  // only a slice: from 1 - z of a turn on to the top
      float angle = fract(atan(at.x, -at.y) / 6.2831853);
      c *= clamp((angle - 1.0 + shape.z) * 6.2831853 * length(at) + 0.5, 0.0, 1.0);
    }
  } else if (what == 1u) {  // a soft box: shadows and lights
    float d = rounded(at, side.xy, shape.x), k = clamp(0.5 - d / (2.0 * shape.w), 0.0, 1.0);
    c = full(c0) * k * k * (3.0 - 2.0 * k);
    if (shape.y > 0.0) c *= 2.0 * clamp(d + 1.5, 0.0, 1.0);  // a halo: only outside
  } else if (what == 2u) {  // a colour for each corner
    float right = clamp(at.x / side.x * 0.5 + 0.5, 0.0, 1.0);
    vec2 over = clamp(0.5 - abs(at) + side.xy, 0.0, 1.0);
    c = mix(mix(full(c0), full(c1), right), mix(full(c3), full(c2), right), down) * over.x * over.y;
  } else if (what == 3u) {  // part of a ring
    float far = length(at), angle = atan(at.y, at.x) - shape.y - shape.z * 0.5;
    angle -= 6.2831853 * floor(angle / 6.2831853 + 0.5);
    float d = abs(far - side.x + shape.x * 0.5) - shape.x * 0.5;
    if (shape.z < 6.28) d = max(d, (abs(angle) - shape.z * 0.5) * far);
    float k = shape.w > 0.0 ? clamp(0.5 - d / (2.0 * shape.w), 0.0, 1.0) : clamp(0.5 - d, 0.0, 1.0);
    c = mix(full(c0), full(c1), clamp(angle / shape.z + 0.5, 0.0, 1.0)) * (shape.w > 0.0 ? k * k : k);
  } else if (what == 4u) {  // a triangle; c3 says which of its edges are the figure's own
    vec2 p = at + side.xy, a = shape.xy, b = shape.zw, e = way;
    float all = across(b - a, e - a), turning = sign(all);
    if (abs(all) < 0.01) discard;  // no area
    vec3 w = clamp(vec3(across(b - p, e - p), across(e - p, a - p), across(a - p, b - p)) / all, 0.0, 1.0);
    vec3 d = vec3(beyond(p, a, b, turning), beyond(p, b, e, turning), beyond(p, e, a, turning));
    vec3 smooth_edge = clamp(0.5 - d, 0.0, 1.0), hard = vec3(lessThanEqual(d, vec3(0)));
    vec3 cover = mix(hard, smooth_edge, c3.xyz);
    c = (full(c0) * w.x + full(c1) * w.y + full(c2) * w.z) / max(w.x + w.y + w.z, 1e-4) * cover.x * cover.y * cover.z;
  } else if (what == 7u) {  // a piece of a path: its joints are cut where the next piece begins
    float first = shape.y == 9.0 ? clamp(0.5 + at.x + side.x, 0.0, 1.0) : float(at.x + side.x >= at.y * shape.y);
    float last = shape.z == 9.0 ? clamp(0.5 - at.x + side.x, 0.0, 1.0) : float(at.x - side.x < -at.y * shape.z);
    c = full(c0) * clamp(0.5 - abs(at.y) + side.y, 0.0, 1.0) * first * last;
  } else {  // a picture
    vec2 texel = 1.0 / vec2(textureSize(pictures, 0));
    c = texture(pictures, cell * texel);
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.6, 0.1))), shape.y) * c0.rgb * c0.a;
    c.a *= c0.a;
    c *= clamp(0.5 - rounded(at, side.xy, shape.x), 0.0, 1.0);
  }
  // A hair of noise keeps dark slopes free of steps.
  float noise = fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5453) - 0.5;
  if (what < 4u) c.rgb = max(c.rgb + noise / 255.0 * min(c.a * 4.0, 1.0), 0.0);
  result = vec4(c.rgb, c.a * (1.0 - side.z));
})";

u32 pack(const Color& c) {
  const auto part = [](float v) { return u32(std::clamp(v, 0.f, 1.f) * 255 + 0.5f); };
  return part(c.r) | part(c.g) << 8 | part(c.b) << 16 | part(c.a) << 24;
}
const Color& after(const Color& first, const Color& second) { return second.a < 0 ? first : second; }

u32 compile(const char* vertex, const char* pixel) {
  const u32 program = glCreateProgram();
  for (const auto& [kind, text] : {std::pair{GL_VERTEX_SHADER, vertex}, {GL_FRAGMENT_SHADER, pixel}}) {
    const u32 shader = glCreateShader(u32(kind));
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    char log[2000] = "";
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (!fine) {
      glGetShaderInfoLog(shader, sizeof log, nullptr, log);
      say_error("the canvas's shader: %s", log);
    }
    glAttachShader(program, shader);
    glDeleteShader(shader);
  }
  glLinkProgram(program);
  return program;
}
float cross(vec2 a, vec2 b) { return a.x * b.y - a.y * b.x; }
}  // namespace

Rect common(const Rect& a, const Rect& b) {
  const float left = std::max(a.x, b.x), top = std::max(a.y, b.y);
  return {left, top, std::max(0.f, std::min(a.right(), b.right()) - left), std::max(0.f, std::min(a.bottom(), b.bottom()) - top)};
}
bool overlap(const Rect& a, const Rect& b) {
  const Rect both = common(a, b);
  return both.w > 0 && both.h > 0;
}

Canvas::Canvas(Letters& letters) : letters(letters) {
  program = compile(VERTEX, PIXEL);
  glUseProgram(program);
  glUniform1i(glGetUniformLocation(program, "letters"), 0);
  glUniform1i(glGetUniformLocation(program, "pictures"), 1);
  screen_at = glGetUniformLocation(program, "screen");
  upward_at = glGetUniformLocation(program, "upward");
  glGenBuffers(1, &buffer);
  glGenVertexArrays(1, &array);
  glBindVertexArray(array);
  for (u32 i = 0; i < 8; ++i) {
    glEnableVertexAttribArray(i);
    glVertexAttribDivisor(i, 1);
  }
  glBindVertexArray(0);
  glGenTextures(1, &sheet);
  glBindTexture(GL_TEXTURE_2D, sheet);
  glTexStorage2D(GL_TEXTURE_2D, 4, GL_RGBA8, SHEET, SHEET);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}
Canvas::~Canvas() {
  for (auto& [name, picture] : loaded) forget(picture);
  glDeleteTextures(1, &sheet);
  glDeleteBuffers(1, &buffer);
  glDeleteVertexArrays(1, &array);
  glDeleteProgram(program);
}

void Canvas::begin(vec2 size, double zoom) {
  pixels = size;
  marks.clear();
  runs.assign(1, {0, sheet});
  clip = {0, 0, size.x, size.y};
  origin = vec2(0);
  scale = zoom;
  alpha = 1;
  light = 0;
}

void Canvas::end(bool upward) {
  letters.send();
  glActiveTexture(GL_TEXTURE1);
  if (sheet_changed) {
    glBindTexture(GL_TEXTURE_2D, sheet);
    glGenerateMipmap(GL_TEXTURE_2D);
    sheet_changed = false;
  }
  glUseProgram(program);
  glUniform2f(screen_at, pixels.x, pixels.y);
  glUniform1f(upward_at, upward ? 1 : -1);
  glViewport(0, 0, int(pixels.x), int(pixels.y));
  glEnable(GL_BLEND);
  glBlendEquation(GL_FUNC_ADD);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glColorMask(true, true, true, true);
  for (const u32 off : {GL_DEPTH_TEST, GL_CULL_FACE, GL_SCISSOR_TEST, GL_STENCIL_TEST}) glDisable(off);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, letters.atlas);
  glActiveTexture(GL_TEXTURE1);
  glBindVertexArray(array);
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(marks.size() * sizeof(Mark)), marks.data(), GL_STREAM_DRAW);
  calls = 0;
  for (size_t i = 0; i < runs.size(); ++i) {
    const size_t first = runs[i].first, last = i + 1 < runs.size() ? runs[i + 1].first : marks.size();
    if (first == last) continue;
    const auto from = [&](size_t member) { return reinterpret_cast<const void*>(first * sizeof(Mark) + member); };
    constexpr GLsizei STEP = sizeof(Mark);
    glVertexAttribPointer(0, 4, GL_FLOAT, false, STEP, from(offsetof(Mark, place)));
    glVertexAttribPointer(1, 4, GL_FLOAT, false, STEP, from(offsetof(Mark, form)));
    glVertexAttribIPointer(2, 4, GL_UNSIGNED_INT, STEP, from(offsetof(Mark, color)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_SHORT, false, STEP, from(offsetof(Mark, cut)));
    glVertexAttribPointer(4, 4, GL_SHORT, false, STEP, from(offsetof(Mark, clip)));
    glVertexAttribPointer(5, 2, GL_FLOAT, false, STEP, from(offsetof(Mark, turn)));
    glVertexAttribIPointer(6, 1, GL_UNSIGNED_INT, STEP, from(offsetof(Mark, kind)));
    glVertexAttribPointer(7, 1, GL_FLOAT, false, STEP, from(offsetof(Mark, light)));
    glBindTexture(GL_TEXTURE_2D, runs[i].picture);
    if (!dry) glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, GLsizei(last - first));
    ++calls;
  }
  glBindVertexArray(0);
}

// ---- shapes

Canvas::Mark& Canvas::mark(u32 kind, const Rect& r) {
  if (silent) return nothing;
  return marks.emplace_back(Mark{{r.x, r.y, r.w, r.h}, {}, {}, {},
                                 {std::int16_t(clip.x), std::int16_t(clip.y), std::int16_t(clip.right()), std::int16_t(clip.bottom())}, {1, 0}, kind, light});
}
u32 Canvas::ink(const Color& c) const { return pack(alpha == 1 ? c : c.faded(alpha)); }

Rect Canvas::on_screen(const Rect& r) const {
  const vec2 low = glm::round(placed({r.x, r.y})), high = glm::round(placed({r.right(), r.bottom()}));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Canvas::box(const Rect& r, const Box& b) {
  const Rect s = on_screen(r);
  const float radius = std::min(float(b.radius * scale), std::min(s.w, s.h) / 2);
  if (b.shadow > 0) {
    Mark& m = mark(SOFT, s.moved(0, b.drop * scale));
    m.form[0] = radius;
    m.form[3] = float(b.shadow * scale);
    m.color[0] = ink(b.shade);
  }
  if (b.halo > 0) {
    Mark& m = mark(SOFT, s);
    m.form[0] = radius;
    m.form[1] = 1;
    m.form[3] = float(b.halo * scale);
    m.light = 1;
    m.color[0] = ink(b.shine);
  }
  if (b.fill.a <= 0 && after(b.fill, b.lower).a <= 0 && (b.line <= 0 || b.edge.a <= 0)) return;
  // A clear inside takes the edge's colour, so that the soft pixels between them don't turn dark.
  const Color fill = b.fill.a > 0 ? b.fill : b.edge.faded(0);
  Mark& m = mark(BOX, s);
  m.form[0] = radius;
  m.form[1] = b.line > 0 ? std::max(1.f, std::round(float(b.line * scale))) : 0;
  m.form[2] = float(b.part);
  m.color[0] = ink(fill);
  m.color[1] = ink(after(fill, b.lower));
  m.color[2] = ink(b.edge);
  m.color[3] = ink(after(b.edge, b.edge_lower));
}

void Canvas::fade(const Rect& r, Color a, Color b, Color c, Color d) {
  if (r.w < 0) return fade({r.right(), r.y, -r.w, r.h}, b, a, d, c);
  Mark& m = mark(CORNERS, on_screen(r));
  m.color[0] = ink(a);
  m.color[1] = ink(b);
  m.color[2] = ink(c);
  m.color[3] = ink(d);
}

void Canvas::glow(vec2 middle, double radius, Color color) {
  const vec2 p = placed(middle);
  Mark& m = mark(SOFT, {p.x - 0.5, p.y - 0.5, 1, 1});
  m.form[0] = 0.5f;
  m.form[3] = float(radius * scale);
  m.color[0] = ink({color.r, color.g, color.b, std::min(1.f, color.a * 2)});
}

void Canvas::line(vec2 from, vec2 to, double width, Color start, Color end, double soft) {
  from = placed(from);
  to = placed(to);
  width *= scale;
  const vec2 way = to - from, middle = (from + to) * 0.5f;
  const float length = std::max(glm::length(way), 0.01f);
  Mark& m = mark(soft > 0 ? SOFT : CORNERS, {middle.x - length / 2, middle.y - width / 2, length, width});
  m.form[0] = float(width / 2);
  m.form[3] = float(soft * scale);
  m.color[0] = m.color[3] = ink(start);
  m.color[1] = m.color[2] = ink(after(start, end));
  m.turn[0] = way.x / length, m.turn[1] = way.y / length;
}

void Canvas::path(std::span<const vec2> points, double width, Color color, bool closed) {
  const size_t count = points.size(), pieces = closed ? count : count - 1;
  if (count < 2) return;
  const auto way = [&](size_t i) { return normal(points[(i + 1) % count] - points[i % count]); };
  const auto joint = [&](size_t before, size_t next) {  // the slope of the line on which two pieces meet
    const vec2 a = way(before), b = way(next);
    return std::clamp(cross(a, b) / std::max(1 + glm::dot(a, b), 0.01f), -3.5f, 3.5f);
  };
  for (size_t i = 0; i < pieces; ++i) {
    const vec2 from = placed(points[i]), to = placed(points[(i + 1) % count]), middle = (from + to) * 0.5f, along = way(i);
    const double length = glm::length(to - from), wide = width * scale;
    Mark& m = mark(PATH, {middle.x - length / 2, middle.y - wide / 2, length, wide});
    m.form[0] = float(wide / 2);
    m.form[1] = i > 0 || closed ? joint(i + count - 1, i) : FREE_END;
    m.form[2] = i + 1 < pieces || closed ? joint(i, i + 1) : FREE_END;
    m.color[0] = ink(color);
    m.turn[0] = along.x, m.turn[1] = along.y;
  }
}

void Canvas::arc(vec2 middle, double radius, double width, double from, double span, Color start, Color end, double soft) {
  const vec2 p = placed(middle);
  const double reach = (radius + width / 2) * scale;
  Mark& m = mark(ARC, {p.x - reach, p.y - reach, 2 * reach, 2 * reach});
  m.form[0] = float(width * scale);
  m.form[1] = float(from);
  m.form[2] = float(span);
  m.form[3] = float(soft * scale);
  m.color[0] = ink(start);
  m.color[1] = ink(after(start, end));
}

void Canvas::polygon(std::span<const vec2> points, std::span<const Color> colors) {
  if (points.size() < 3) return;
  // Ears are cut off one by one; only the outline's own edges are smoothed.
  static thread_local std::vector<size_t> left;
  left.resize(points.size());
  double area = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    left[i] = i;
    area += cross(points[i], points[(i + 1) % points.size()]);
  }
  const auto neighbours = [&](size_t a, size_t b) { return (a + 1) % points.size() == b || (b + 1) % points.size() == a; };
  size_t tried = 0;
  for (size_t i = 0; left.size() >= 3 && tried < left.size();) {
    const size_t n = left.size(), ia = left[i % n], ib = left[(i + 1) % n], ic = left[(i + 2) % n];
    const vec2 a = points[ia], b = points[ib], c = points[ic];
    const auto turning = [&](vec2 p, vec2 q, vec2 r) { return cross(q - p, r - p) * (area < 0 ? -1 : 1); };
    bool ear = turning(a, b, c) >= 0;
    for (size_t k = 0; ear && k < n && n > 3; ++k) {
      const vec2 p = points[left[k]];
      ear = left[k] == ia || left[k] == ib || left[k] == ic || !(turning(a, b, p) > 0 && turning(b, c, p) > 0 && turning(c, a, p) > 0);
    }
    if (!ear) { ++i, ++tried; continue; }
    const vec2 pa = placed(a), pb = placed(b), pc = placed(c), low = glm::min(pa, glm::min(pb, pc)), high = glm::max(pa, glm::max(pb, pc));
    Mark& m = mark(TRIANGLE, {low.x, low.y, high.x - low.x, high.y - low.y});
    m.form[0] = pa.x - low.x, m.form[1] = pa.y - low.y, m.form[2] = pb.x - low.x, m.form[3] = pb.y - low.y;
    m.turn[0] = pc.x - low.x, m.turn[1] = pc.y - low.y;
    const auto color = [&](size_t at) { return ink(colors[colors.size() == points.size() ? at : 0]); };
    m.color[0] = color(ia);
    m.color[1] = color(ib);
    m.color[2] = color(ic);
    m.color[3] = (neighbours(ia, ib) ? 0xffu : 0) | (neighbours(ib, ic) ? 0xff00u : 0) | (neighbours(ic, ia) ? 0xff0000u : 0);
    left.erase(left.begin() + long((i + 1) % n));
    tried = 0, i = i % n;
  }
}

void Canvas::picture(const Picture& p, const Rect& r, const Tint& t) {
  if (!p || silent) return;
  if (runs.back().picture != p.texture) {
    if (runs.back().first == marks.size()) runs.back().picture = p.texture;
    else runs.push_back({marks.size(), p.texture});
  }
  const Rect s = on_screen(r);
  Mark& m = mark(PICTURE, s);
  const float part[4] = {p.part.x, p.part.y, p.part.right(), p.part.bottom()};
  m.form[0] = std::min(float(t.radius * scale), std::min(s.w, s.h) / 2);  // as boxes have it
  m.form[1] = float(t.grey);
  m.form[3] = part[3];
  m.color[0] = ink(t.color);
  std::copy_n(reinterpret_cast<const u32*>(part), 3, m.color + 1);
  m.turn[0] = float(std::cos(t.turn));
  m.turn[1] = float(std::sin(t.turn));
}

void Canvas::tile(const Picture& p, const Rect& r, Color tint, double zoom) {
  const double wide = p.part.w * zoom, high = p.part.h * zoom;
  if (!p || wide <= 0 || high <= 0) return;
  for (double y = 0; y < r.h - 0.01; y += high)
    for (double x = 0; x < r.w - 0.01; x += wide) {
      const double w = std::min(wide, r.w - x), h = std::min(high, r.h - y);
      picture(p.cut({0, 0, w / zoom, h / zoom}), {r.x + x, r.y + y, w, h}, {.color = tint});
    }
}

// ---- texts

double Canvas::width(std::string_view text, const Pen& pen) { return letters.width(pen.face, pen.size * scale, text, pen.spacing * scale) / scale; }

void Canvas::write(vec2 at, std::string_view text, const Pen& pen, double rim, const Color& color, const Color& lower, double shadow) {
  Letters::Cut& cut = letters.cut(pen.face, pen.size * scale, rim);
  const u32 upper = ink(color), under = ink(lower);
  const float end = clip.right(), places = float(Letters::places(cut.size));
  letters.walk(cut, text, float(pen.spacing * scale), [&](Letters::Letter& letter, float x) {
    x += at.x;
    if (x > end) return;
    const float whole = std::floor(x * places + 0.5f) / places, left = std::floor(whole);
    const Letters::Spot& s = letters.spot(cut, letter, int((whole - left) * 4));
    if (!s.w) return;
    Mark& m = mark(LETTER, {left + s.left, at.y - s.top, double(s.w), double(s.h)});
    m.form[1] = float(shadow);
    m.color[0] = upper, m.color[1] = under;
    m.cut[0] = s.x;
    m.cut[1] = s.y;
    m.cut[2] = u16(s.x + s.w);
    m.cut[3] = u16(s.y + s.h);
  });
}

double Canvas::text(vec2 at, std::string_view text, const Pen& pen) {
  const double wide = width(text, pen), room = std::max(pen.width, 0.0);
  if (pen.align == CENTRE) at.x += float((room - wide) / 2);
  if (pen.align == RIGHT) at.x += float(room - wide);
  const vec2 place{placed(at).x, std::round(placed(at).y)};
  const double size = pen.size * scale;
  if (place.y + size > clip.y && place.y - size * 1.2 < clip.bottom()) {
    const Color rim = pen.rim_color.faded(pen.color.a);
    if (pen.rim > 0) write(place, text, pen, pen.rim * scale, rim, rim, 0);
    write(place, text, pen, 0, pen.color, after(pen.color, pen.lower), pen.rim > 0 ? 0 : pen.shadow);
  }
  return at.x + wide;
}

std::string Canvas::shortened(std::string_view text, const Pen& pen, double room) {
  if (width(text, pen) <= room + 0.01) return std::string(text);
  const double left = (room - width("…", pen)) * scale;
  double x = 0;
  size_t fits = 0;
  for (std::string_view rest = text; !rest.empty();) {
    const std::string_view before = rest;
    take_character(rest);
    x += letters.width(pen.face, pen.size * scale, before.substr(0, before.size() - rest.size()), pen.spacing * scale);
    if (x > left) break;
    fits = text.size() - rest.size();
  }
  return std::string(trim(text.substr(0, fits))) + "…";
}

void Canvas::wrap(std::string_view text, const Pen& pen, const std::function<void(std::string_view)>& each) {
  for (bool more = !text.empty(); more;) {
    const size_t end = text.find('\n');
    std::string_view line = text.substr(0, end);
    more = end != text.npos;
    text.remove_prefix(more ? end + 1 : text.size());
    do {
      const size_t fits = pen.width < 0 ? line.size() : letters.fitting(pen.face, pen.size * scale, line, pen.width * scale, pen.spacing * scale);
      std::string_view shown = line.substr(0, fits);
      while (shown.ends_with(' ')) shown.remove_suffix(1);
      each(shown);
      line.remove_prefix(fits);
    } while (!line.empty());
  }
}

double Canvas::lines(vec2 at, std::string_view text, const Pen& pen, double step, int most) {
  int count = 0;
  std::string_view held;  // the last line that may be shown: whether more follows is not known yet
  const auto write = [&](std::string_view line) {
    if (++count < most) this->text({at.x, at.y + (count - 1) * step}, line, pen);
    else if (count == most) held = line;
  };
  wrap(text, pen, std::ref(write));  // by reference it needs no memory
  if (count > most && pen.width >= 0) {
    const std::string_view rest = text.substr(size_t(held.data() - text.data()));
    this->text({at.x, at.y + (most - 1) * step}, shortened(rest.substr(0, rest.find('\n')), pen, pen.width), pen);
  } else if (count >= most) this->text({at.x, at.y + (most - 1) * step}, held, pen);
  return std::min(count, most) * step;
}
double Canvas::lines_height(std::string_view text, const Pen& pen, double step, int most) {
  int count = 0;
  wrap(text, pen, [&](std::string_view) { ++count; });
  return std::min(count, most) * step;
}

// ---- what holds for a while

Canvas::Held Canvas::within(const Rect& r) {
  const Rect before = clip;
  clip = common(clip, on_screen(r));
  return {*this, before, origin, scale, alpha, light};
}
Canvas::Held Canvas::scaled(vec2 at, double by) {
  const vec2 from = origin;
  const double before = scale;
  origin = placed(at);
  scale *= by;
  return {*this, clip, from, before, alpha, light};
}
Canvas::Held Canvas::faded(double by) {
  const double before = alpha;
  alpha *= by;
  return {*this, clip, origin, scale, before, light};
}
Canvas::Held Canvas::lit() {
  const float before = light;
  light = 1;
  return {*this, clip, origin, scale, alpha, before};
}
bool Canvas::again(const Kept& kept) {
  if (kept.age != letters.age) return false;
  marks.insert(marks.end(), kept.marks.begin(), kept.marks.end());
  return true;
}

// ---- drawn pictures

DrawnPicture::DrawnPicture(int width, int height) {
  glGenTextures(1, &drawn.texture);
  glBindTexture(GL_TEXTURE_2D, drawn.texture);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
  for (const u32 side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  drawn.part = {0, 0, double(width), double(height)};
  GLint before = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
  glGenFramebuffers(1, &target);
  glBindFramebuffer(GL_FRAMEBUFFER, target);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, drawn.texture, 0);
  glBindFramebuffer(GL_FRAMEBUFFER, u32(before));
}
DrawnPicture::~DrawnPicture() {
  glDeleteFramebuffers(1, &target);
  glDeleteTextures(1, &drawn.texture);
}
void DrawnPicture::draw(Canvas& canvas, const std::function<void()>& what) {
  GLint before = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
  glBindFramebuffer(GL_FRAMEBUFFER, target);
  glClearColor(0, 0, 0, 0);
  glDisable(GL_SCISSOR_TEST);
  glClear(GL_COLOR_BUFFER_BIT);
  canvas.begin({drawn.part.w, drawn.part.h});
  what();
  canvas.end(true);
  glBindFramebuffer(GL_FRAMEBUFFER, u32(before));
}
