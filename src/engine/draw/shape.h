// Meshes: triangles in memory, and their forms on the chip.
#pragma once
#include <string>
#include "engine/draw/look.h"

namespace draw {

struct Corner {  // one vertex, 36 bytes
  vec3 place{0};
  u32 normal = 0;                     // packed by `pack_normal`
  u8 color[4] = {255, 255, 255, 255};  // square roots of linear light; alpha: corner shading, 1 open
  vec2 uv{0};
  u8 bones[4] = {}, weights[4] = {};
};
u32 pack_normal(const vec3& n);
vec3 open_normal(u32 packed);

struct Box {
  vec3 low{1e30f}, high{-1e30f};
  void add(const vec3& p) {
    low = glm::min(low, p);
    high = glm::max(high, p);
  }
  void add(const Box& b) {
    low = glm::min(low, b.low);
    high = glm::max(high, b.high);
  }
  bool empty() const { return low.x > high.x; }
  vec3 middle() const { return (low + high) * 0.5f; }
  vec3 size() const { return high - low; }
  Box placed(const mat4& m) const;
};

struct Mesh {
  std::vector<Corner> corners;
  std::vector<u32> triangles;
  bool skinned = false;

  u32 add(vec3 place, vec3 normal = {0, 1, 0}, vec2 uv = vec2(0), Color color = {}, double corner = 1);  // its number
  void triangle(u32 a, u32 b, u32 c) { triangles.insert(triangles.end(), {a, b, c}); }
  void quad(u32 a, u32 b, u32 c, u32 d) {
    triangle(a, b, c);
    triangle(a, c, d);
  }
  void join(const Mesh& other, const mat4& at = mat4(1), Color tint = {});
  void find_normals();  // smooth ones, from the triangles
  Box box() const;
};

// Generated meshes stand round their middle, y up, and carry uv from 0 to 1. Front faces are counterclockwise.
Mesh box(vec3 size = vec3(1));
Mesh plane(vec2 size = vec2(1), int across = 1, int along = 1);  // lies, seen from above
Mesh quad(vec2 size = vec2(1));                                  // stands, seen from +z
Mesh sphere(double radius = 0.5, double height = 1, int segments = 24, int rings = 12);
Mesh cone(double top, double bottom, double height, int sides = 24, bool closed = true);  // radii; equal ones give a cylinder
Mesh torus(double inner, double outer, int rings = 32, int sides = 12);
Mesh prism(vec3 size = vec3(1));
Mesh ribbon(int steps);  // uv alone: a strip's points place it
/// With as few triangles as can be, nowhere farther off than `error` metres.
Mesh simpler(const Mesh& mesh, double error);

/// How wide a pixel is a metre away, on a picture of 1080 rows that shows 70 degrees from top to bottom.
constexpr double PIXEL = 2 * 0.70020753820971 / 1080;
/// How much larger than itself a placement makes a thing, along its longest axis.
float growth(const mat4& m);

class Art;

/// Triangles on the chip, with a material.
struct Surface {
  Material material;
  u32 first = 0, count = 0;  // in the store of triangles
  u32 outline = 0;           // where the first one lies that throws the same shadow: recoloured clothes share theirs
  bool skinned = false;
};

/// What can be placed in a scene: surfaces for each level of detail. Shared; its room on the chip is free when the last holder
/// is gone.
struct Shape {
  struct Part { Mesh mesh; Material material; };
  struct Level {
    double error = 0;           // metres by which it strays from the first one: it is drawn where nobody can see that
    std::vector<Surface> surfaces;
    std::vector<Part> parts;    // as they were given, to be read and joined
  };
  struct Shade { double error; Surface surface; };
  std::string name;             // "file::mesh"
  std::vector<Level> levels;
  std::vector<Shade> shades;    // simpler forms of all its surfaces together, which throw the shadow while it wears solid looks
  Box box;
  i64 triangles(size_t level = 0) const;

  explicit Shape(Art& art) : art(art) {}
  Shape(const Shape&) = delete;
  ~Shape();
  Art& art;
  std::vector<std::shared_ptr<const Shape>> kept;  // whose triangles its levels or its shadow use
  std::vector<std::array<i64, 4>> rooms;  // first corner, corners, first triangle, triangles
};
using ShapePtr = std::shared_ptr<const Shape>;

}  // namespace draw
