// Models from binary glTF files: shapes by name, a skeleton, clips.
#pragma once
#include "engine/draw/tiers.h"

namespace draw {

struct Pose {  // one bone against its parent
  quat turn{1, 0, 0, 0};
  vec3 at{0};
  mat4 whole() const { mat4 m = glm::mat4_cast(turn); m[3] = vec4(at, 1); return m; }
};

/// Kept as whole poses at even times: finding the moment is one division, no search for keys.
struct Clip {
  static constexpr double RATE = 30;
  double seconds = 0;
  std::vector<Pose> poses;  // one after the other, each with every bone
};

struct Skeleton {
  std::vector<std::string> names;
  std::vector<int> parents;  // a parent stands before its children
  std::vector<Pose> rest;
  std::vector<mat4> places;  // at rest, in the model
  std::unordered_map<std::string, Clip> clips;
  int bone(std::string_view name) const;  // -1 when there is none
};

/// How the shapes of a file hang on bones: which, by name, and the way from the model into each one's own space.
struct Skin {
  std::vector<std::string> bones;
  std::vector<mat4> unbind;
};

struct Model {
  struct Part {
    std::string name;
    ShapePtr shape;
    mat4 at{1};
    bool skinned = false;
  };
  std::string name;  // its file
  bool missing = false;  // a stand-in
  std::vector<Part> parts;
  Skeleton skeleton;
  Skin skin;
  ShapePtr shape(std::string_view part = {}) const;  // by name, or the first; none when there is no such
  Box box() const;
};

/// What a file holds, before anything of it goes to the chip. Made on any thread.
struct LoadedModel {
  struct Surface { std::string name; int material; Mesh mesh; };
  struct Level { double error; std::vector<Surface> surfaces; };
  struct Shade { double error; Mesh mesh; };
  struct Part { std::string name; mat4 at{1}; bool skinned = false; std::vector<Level> levels; std::vector<Shade> shades; };
  struct Material {
    std::string name;
    std::string color, matter, normal, corners, light;  // pictures, as the program's files name them
    int color_kind = COLOUR | REPEATS, matter_kind = REPEATS;
    vec4 tint{1};
    vec3 glow{0};
    double rough = 1, metal = 1, cut = 0.5;
    enum { SOLID, CUT, BLENDED } alpha = SOLID;
    bool two_sided = false, unlit = false;
  };
  std::vector<Part> parts;
  std::vector<Material> materials;
  Skeleton skeleton;
  Skin skin;
  std::string error;  // why it can't be used
  /// A part's surfaces that can be made simpler. nullptr for leaves, which are cards already, and for panes.
  std::vector<const Mesh*> solid(const Part& part) const;
};
/// With simpler forms for afar and for shadows: shipped ones where they fit, else made now.
LoadedModel read_model(std::string_view bytes, const std::string& name, const SimplerForms& forms = {});

}  // namespace draw
