#include "game/land/scenery/screen/forms.h"
#include <glm/gtc/matrix_transform.hpp>
#include "game/land/scenery/screen/place.h"

using namespace draw;

namespace forms {

Color light(u32 rgb, double strength) {
  const auto part = [&](int shift) {
    const double c = (rgb >> shift & 255) / 255.0;
    return (c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4)) * strength;
  };
  return {part(16), part(8), part(0)};
}
mat4 at(vec3 place, double facing, vec3 size) { return glm::scale(glm::rotate(glm::translate(mat4(1), place), float(facing), vec3(0, 1, 0)), size); }

Mesh chamfered(vec3 size, double cut, const std::function<void(Mesh&, vec3 at, vec3 out, int axis)>& corner) {
  Mesh m;
  const vec3 half = size * 0.5f, in = half - vec3(float(std::min(cut, 0.3 * double(std::min({size.x, size.y, size.z})))));
  vec3 outs[24];
  for (int i = 0; i < 8; ++i)  // a corner has three points, one on each of its faces; bits: which end of x, y, z
    for (int axis = 0; axis < 3; ++axis) {
      vec3 p, &out = outs[i * 3 + axis] = vec3(0);
      for (int k = 0; k < 3; ++k) p[k] = (i >> k & 1 ? 1.f : -1.f) * (k == axis ? half[k] : in[k]);
      out[axis] = p[axis] > 0 ? 1.f : -1.f;
      corner(m, p, out, axis);
    }
  const auto face = [&](u32 a, u32 b, u32 c) {
    const vec3 p = m.corners[a].place;
    if (dot(cross(m.corners[b].place - p, m.corners[c].place - p), outs[a] + outs[b] + outs[c]) > 0) m.triangle(a, b, c);
    else m.triangle(a, c, b);
  };
  const auto quad = [&](u32 a, u32 b, u32 c, u32 d) { face(a, b, c), face(a, c, d); };
  for (u32 axis = 0; axis < 3; ++axis) {
    const u32 next = (axis + 1) % 3, last = (axis + 2) % 3, x = 1u << axis, y = 1u << next, z = 1u << last;
    for (const u32 end : {0u, x}) quad(end * 3 + axis, (end | y) * 3 + axis, (end | y | z) * 3 + axis, (end | z) * 3 + axis);
    for (const u32 edge : {0u, x, y, x | y}) quad(edge * 3 + axis, (edge | z) * 3 + axis, (edge | z) * 3 + next, edge * 3 + next);
  }
  for (u32 i = 0; i < 8; ++i) face(i * 3, i * 3 + 1, i * 3 + 2);
  return m;
}

Mesh block(vec3 size, double cut, Color color, double foot) {
  const float half = size.y * 0.5f;
  return chamfered(size, cut, [&](Mesh& m, vec3 p, vec3 out, int axis) {
    const vec2 uv = axis == 1 ? vec2(p.x, p.z) : vec2(axis == 0 ? p.z * -out.x : p.x * out.z, p.y + half);
    m.add(p + vec3(0, half, 0), out, uv, color, p.y > 0 ? 1 : foot);
  });
}

Mesh turned(const std::vector<vec2>& line, int sides, Color color, bool flat, double turn) {
  Mesh m;
  float up = 0;
  const auto way = [](double t) { return vec3(float(std::sin(t)), 0, float(std::cos(t))); };
  for (size_t k = 0; k + 1 < line.size(); ++k) {
    const vec2 a = line[k], b = line[k + 1], out = normal(vec2(b.y - a.y, a.x - b.x));
    const float tall = length(b - a);
    for (int i = 0; i < sides; ++i) {
      const double t0 = turn + TAU * i / sides, t1 = turn + TAU * (i + 1) / sides;
      const auto facing = [&](double t) {
        const vec3 w = way(flat ? (t0 + t1) / 2 : t);
        return vec3(w.x * out.x, out.y, w.z * out.x);
      };
      const auto add = [&](vec2 p, int side, float v) {
        const double t = side ? t1 : t0;
        const float u = float(TAU * (i + side) / sides) * std::max(a.x, b.x);
        return m.add(way(t) * p.x + vec3(0, p.y, 0), facing(t), {u, v}, color);
      };
      const u32 p = add(a, 0, up), q = add(a, 1, up), r = add(b, 1, up + tall), s = add(b, 0, up + tall);
      m.quad(p, q, r, s);
    }
    up += tall;
  }
  return m;
}

Mesh tube(const std::vector<vec3>& path, const std::vector<double>& radius, int sides, Color color) {
  Mesh m;
  float along = 0;
  for (size_t k = 0; k < path.size(); ++k) {
    const vec3 way = normal(path[std::min(k + 1, path.size() - 1)] - path[k ? k - 1 : 0]);
    const vec3 side = normal(cross(way, std::abs(way.y) > 0.9f ? vec3(1, 0, 0) : vec3(0, 1, 0))), up = cross(side, way);
    const double r = radius[k % radius.size()];
    if (k) along += length(path[k] - path[k - 1]);
    for (int i = 0; i <= sides; ++i) {
      const double a = TAU * i / sides;
      const vec3 out = side * float(std::cos(a)) + up * float(std::sin(a));
      m.add(path[k] + out * r, out, {float(a * r), along}, color);
    }
  }
  const u32 row = u32(sides) + 1;
  for (u32 k = 0; k + 1 < path.size(); ++k)
    for (u32 i = 0; i < u32(sides); ++i) m.quad(k * row + i, k * row + i + 1, (k + 1) * row + i + 1, (k + 1) * row + i);
  return m;
}

ShapePtr Heap::shape(Art& art, const std::map<std::string, Material>& materials, std::string name) const {
  std::vector<Art::Placed> parts;
  for (const auto& [material, mesh] : meshes) parts.push_back({art.shape(mesh, materials.at(material))});
  return art.joined(parts, std::move(name));
}

Pieces show_built(Scene& scene, std::span<const Built> rows, const std::function<ShapePtr(std::string_view form)>& form, double side, const char* maker) {
  std::map<std::string_view, std::vector<Copy>> copies;
  for (const Built& b : rows) copies[b.form].push_back(Copy(at(vec3(b.foot), b.turn, b.scale > 0 ? vec3(float(b.scale)) : vec3(b.size))));
  Pieces pieces;
  for (const auto& [name, all] : copies)
    for (Piece& p : by_square(scene, form(name), all, side, {}, maker)) pieces.push_back(std::move(p));
  return pieces;
}

}  // namespace forms
