#include "engine/draw/shape.h"
#include <algorithm>

namespace draw {

u32 pack_normal(const vec3& n) {
  u32 packed = 0;
  for (int i = 0; i < 3; ++i) packed |= (u32(std::lround(std::clamp(n[i], -1.f, 1.f) * 511)) & 1023) << (10 * i);
  return packed;
}
vec3 open_normal(u32 packed) {
  vec3 n;
  for (int i = 0; i < 3; ++i) n[i] = float(std::int32_t(packed << (22 - 10 * i)) >> 22) / 511;
  return n;
}

Box Box::placed(const mat4& m) const {
  Box b;
  if (!empty())
    for (int i = 0; i < 8; ++i) b.add(vec3(m * vec4(i & 1 ? high.x : low.x, i & 2 ? high.y : low.y, i & 4 ? high.z : low.z, 1)));
  return b;
}

static u8 byte(double v) { return u8(std::clamp(v, 0.0, 1.0) * 255 + 0.5); }

u32 Mesh::add(vec3 place, vec3 normal, vec2 uv, Color color, double corner) {
  Corner c;
  c.place = place;
  c.normal = pack_normal(normal);
  c.uv = uv;
  c.color[0] = byte(std::sqrt(std::max(0.f, color.r)));
  c.color[1] = byte(std::sqrt(std::max(0.f, color.g)));
  c.color[2] = byte(std::sqrt(std::max(0.f, color.b)));
  c.color[3] = byte(corner);
  corners.push_back(c);
  return u32(corners.size()) - 1;
}

void Mesh::join(const Mesh& other, const mat4& at, Color tint) {
  const u32 base = u32(corners.size());
  const mat3 turn = glm::transpose(glm::inverse(mat3(at)));
  const double k[] = {std::sqrt(tint.r), std::sqrt(tint.g), std::sqrt(tint.b)};
  skinned |= other.skinned;
  for (Corner c : other.corners) {
    c.place = vec3(at * vec4(c.place, 1));
    c.normal = pack_normal(normal(turn * open_normal(c.normal)));
    for (int i = 0; i < 3; ++i) c.color[i] = u8(std::min(255.0, c.color[i] * k[i] + 0.5));
    corners.push_back(c);
  }
  const bool mirrored = glm::determinant(mat3(at)) < 0;  // faces would turn inside out
  for (size_t i = 0; i + 2 < other.triangles.size(); i += 3) {
    const u32* t = &other.triangles[i];
    triangle(base + t[0], base + t[mirrored ? 2 : 1], base + t[mirrored ? 1 : 2]);
  }
}

void Mesh::find_normals() {
  std::vector<vec3> sums(corners.size(), vec3(0));
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const vec3 a = corners[triangles[i]].place, n = glm::cross(corners[triangles[i + 1]].place - a, corners[triangles[i + 2]].place - a);
    for (size_t k = 0; k < 3; ++k) sums[triangles[i + k]] += n;
  }
  for (size_t i = 0; i < corners.size(); ++i) corners[i].normal = pack_normal(normal(sums[i]));
}

Box Mesh::box() const {
  Box b;
  for (const Corner& c : corners) b.add(c.place);
  return b;
}

Mesh box(vec3 size) {
  Mesh m;
  for (int side = 0; side < 6; ++side) {
    vec3 n(0), u(0), v(0);
    const int axis = side / 2, sign = side % 2 ? 1 : -1;
    n[axis] = float(sign);
    u[axis == 0 ? 2 : 0] = float(axis == 1 ? 1 : axis == 0 ? -sign : sign);
    v = glm::cross(n, u);
    const u32 first = u32(m.corners.size());
    for (int i = 0; i < 4; ++i) {
      const vec2 at(i == 1 || i == 2 ? 1 : 0, i > 1 ? 1 : 0);
      m.add((n + u * (at.x * 2 - 1) + v * (at.y * 2 - 1)) * size * 0.5f, n, {at.x, 1 - at.y});
    }
    m.quad(first, first + 1, first + 2, first + 3);
  }
  return m;
}

/// A net of `across` × `along` squares; `place` fills in each corner from its uv.
template <class F> static Mesh net(int across, int along, F place) {
  Mesh m;
  for (int j = 0; j <= along; ++j)
    for (int i = 0; i <= across; ++i) place(m, vec2(float(i) / float(across), float(j) / float(along)));
  for (int j = 0; j < along; ++j)
    for (int i = 0; i < across; ++i) {
      const u32 a = u32(j * (across + 1) + i), b = a + u32(across) + 1;
      m.quad(a, b, b + 1, a + 1);
    }
  return m;
}

Mesh plane(vec2 size, int across, int along) {
  return net(across, along, [&](Mesh& m, vec2 uv) { m.add({(uv.x - 0.5f) * size.x, 0, (uv.y - 0.5f) * size.y}, {0, 1, 0}, uv); });
}
Mesh quad(vec2 size) {
  return net(1, 1, [&](Mesh& m, vec2 uv) { m.add({(uv.x - 0.5f) * size.x, (0.5f - uv.y) * size.y, 0}, {0, 0, 1}, uv); });
}
Mesh ribbon(int steps) {
  return net(steps, 1, [&](Mesh& m, vec2 uv) { m.add(vec3(uv - 0.5f, 0), {0, 0, 1}, uv); });
}

Mesh sphere(double radius, double height, int segments, int rings) {
  const vec3 size(radius, height / 2, radius);
  return net(segments, rings, [&](Mesh& m, vec2 uv) {
    const double a = uv.x * TAU, b = uv.y * PI;
    const vec3 n(std::sin(a) * std::sin(b), std::cos(b), std::cos(a) * std::sin(b));
    m.add(n * size, normal(n / size), uv);
  });
}

Mesh cone(double top, double bottom, double height, int sides, bool closed) {
  const double slope = (bottom - top) / height;
  Mesh m = net(sides, 1, [&](Mesh& m, vec2 uv) {
    const double a = uv.x * TAU, r = uv.y < 0.5f ? top : bottom;
    m.add({r * std::sin(a), (0.5 - uv.y) * height, r * std::cos(a)}, normal(vec3(std::sin(a), slope, std::cos(a))), uv);
  });
  for (const double end : {0.5, -0.5}) {
    const double r = end > 0 ? top : bottom;
    if (!closed || r <= 0) continue;
    const vec3 n(0, end * 2, 0);
    const u32 middle = m.add({0, end * height, 0}, n, vec2(0.5f));
    for (int i = 0; i <= sides; ++i) {
      const double a = TAU * i / sides;
      m.add({r * std::sin(a), end * height, r * std::cos(a)}, n, {0.5 + 0.5 * std::sin(a), 0.5 - 0.5 * std::cos(a)});
      if (i) end > 0 ? m.triangle(middle, middle + u32(i), middle + u32(i) + 1) : m.triangle(middle, middle + u32(i) + 1, middle + u32(i));
    }
  }
  return m;
}

Mesh torus(double inner, double outer, int rings, int sides) {
  const double tube = (outer - inner) / 2, middle = inner + tube;
  return net(rings, sides, [&](Mesh& m, vec2 uv) {
    const double a = uv.x * TAU, b = -uv.y * TAU;
    const vec3 out(std::sin(a), 0, std::cos(a)), n = out * std::cos(b) + vec3(0, std::sin(b), 0);
    m.add(out * middle + n * tube, n, uv);
  });
}

Mesh prism(vec3 size) {
  const vec3 h = size * 0.5f, p[] = {{-h.x, -h.y, h.z}, {h.x, -h.y, h.z}, {0, h.y, h.z}, {-h.x, -h.y, -h.z}, {h.x, -h.y, -h.z}, {0, h.y, -h.z}};
  Mesh m;
  const auto face = [&](std::initializer_list<int> around) {
    const int* a = around.begin();
    const vec3 n = normal(glm::cross(p[a[1]] - p[a[0]], p[a[2]] - p[a[0]]));
    const u32 first = u32(m.corners.size());
    constexpr vec2 AT[] = {{0, 1}, {1, 1}, {1, 0}, {0, 0}};
    for (size_t i = 0; i < around.size(); ++i) m.add(p[a[i]], n, AT[i]);
    for (u32 i = 2; i < around.size(); ++i) m.triangle(first, first + i - 1, first + i);
  };
  face({0, 1, 2});
  face({4, 3, 5});
  face({3, 4, 1, 0});
  face({1, 4, 5, 2});
  face({3, 0, 2, 5});
  return m;
}

float growth(const mat4& m) { return std::max({glm::length(vec3(m[0])), glm::length(vec3(m[1])), glm::length(vec3(m[2])), 1e-6f}); }

i64 Shape::triangles(size_t level) const {
  i64 sum = 0;
  if (level < levels.size()) for (const Surface& s : levels[level].surfaces) sum += s.count / 3;
  return sum;
}

}  // namespace draw
