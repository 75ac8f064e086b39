// Forms of which places are built. Their uv are metres, as `masonry` wants them; their foot's middle is the origin.
#pragma once
#include <map>
#include "engine/draw/scene.h"
#include "game/land/places/built.h"
#include "game/land/scenery/screen/land.h"

namespace forms {
using draw::Mesh;

/// A colour as one reads it off a screen, as light.
Color light(u32 rgb, double strength = 1);
mat4 at(vec3 place, double facing = 0, vec3 size = vec3(1));
inline mat4 about(vec3 axis, double angle) { return glm::mat4_cast(glm::angleAxis(float(angle), axis)); }

/// A box whose edges are taken off, about the origin. `corner` adds each point of a face, with the side to which that looks, and its axis.
Mesh chamfered(vec3 size, double cut, const std::function<void(Mesh&, vec3 at, vec3 out, int axis)>& corner);
/// One that catches the light with them: 44 triangles. `foot`: how open its lower corners are.
Mesh block(vec3 size, double cut = 0.05, Color color = {}, double foot = 1);
/// What a lathe turns from points (radius, height), from the foot up. `flat`: each side for itself, as hewn.
Mesh turned(const std::vector<vec2>& line, int sides, Color color = {}, bool flat = true, double turn = 0);
/// It lies, so high, and is seen from above.
inline Mesh flat_ring(float inner, float outer, float high, int sides) { return turned({{outer, high}, {inner, high}}, sides, {}, false); }
/// Along points; `radius` tells each one's, or one for all.
Mesh tube(const std::vector<vec3>& path, const std::vector<double>& radius, int sides, Color color = {});

/// What is made of several materials: one mesh, and so one call, for each.
struct Heap {
  std::map<std::string, Mesh> meshes;
  void add(const std::string& material, const Mesh& m, const mat4& where = mat4(1), Color tint = {}) { meshes[material].join(m, where, tint); }
  draw::ShapePtr shape(draw::Art& art, const std::map<std::string, draw::Material>& materials, std::string name = {}) const;
};

/// Shows rows that are solid: each form as often as it stands there, one call for those of a square with this side.
Pieces show_built(draw::Scene& scene, std::span<const Built> rows, const std::function<draw::ShapePtr(std::string_view form)>& form,
                  double side = 200, const char* maker = __builtin_FILE());
}  // namespace forms
