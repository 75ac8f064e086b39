// A body in motion: a skeleton, its clips, and what it wears and holds.
#pragma once
#include "engine/draw/model.h"
#include "engine/draw/scene.h"

namespace draw {

class Figure {
 public:
  /// Stands in the scene with the model's skeleton and clips, and with all its shapes, or with none yet.
  Figure(Scene& scene, ModelPtr model, bool with_shapes = true, const char* maker = __builtin_FILE());  // by `make_unique`: __FILE__
  Figure(const Figure&) = delete;
  ~Figure();

  Piece thing;  // place, turn, show, fade, overlay it like any other

  /// Shapes of any file whose bones have the same names move with this skeleton.
  Thing wear(const ModelPtr& outfit, std::string_view part = {});
  /// A place that follows a bone, for what hangs on it; without such a bone it follows the figure.
  Thing on_bone(std::string_view bone) { return on_bone(model->skeleton.bone(bone)); }
  Thing on_bone(int bone);
  /// The same for a thing whose place was measured on the figure at rest (a sword in his hand).
  Thing held(std::string_view bone, const ShapePtr& shape, const mat4& at_rest);

  // Clips.
  bool has(const std::string& clip) const { return model->skeleton.clips.contains(clip); }
  double length(const std::string& clip) const;  // seconds, 0 when there is none
  /// Turns into the clip over `blend` seconds. One that already plays goes on, unless `restart`.
  void play(const std::string& clip, double blend = 0.12, bool loop = true, bool restart = false);
  const std::string& playing() const { return name; }
  bool ended() const { return !now.loop && now.clip && now.at >= now.clip->seconds; }
  double position() const { return now.at; }
  void seek(double seconds) { now.at = seconds; }
  double rate = 1;  // 0 holds it still
  std::function<void(Figure&)> after_clip;  // changes bones once the clip has set them

  /// Time goes on and the bones are placed. Whoever leaves it out for some frames sees them as they stood last.
  void advance(double dt);
  /// Bones in the figure's own space, as they stand now.
  const mat4& bone(int number) const { return places[size_t(number)]; }
  const mat4& bone(std::string_view name) const;
  void set_bone(int number, const mat4& place);  // in `after_clip`: with all that hangs on it
  vec3 at(std::string_view bone) const { return vec3(thing.whole() * bone_or_root(bone)[3]); }  // in the world

  const ModelPtr model;

 private:
  friend class Image;
  struct Playing { const Clip* clip = nullptr; double at = 0, rate = 1; bool loop = true; };
  struct Worn { const Skin* skin = nullptr; std::vector<int> bones; ModelPtr kept; int cells = 0; };  // cells: its lasting place in the table
  struct Held { int bone; Thing place; bool shared = false; };  // shared: by all that `held` hangs there
  const mat4& bone_or_root(std::string_view name) const;
  static void step(Playing& p, double dt);
  void write(const Worn& w, int cells) const;

  Table& table;
  std::string name;
  Playing now, before;
  double mixed = 1, blend = 0.12;
  std::vector<mat4> places;
  std::vector<Worn> worn;  // by skin: those that hang on their bones alike share them
  std::vector<Held> holders;
  double skipped = 0;
};

/// What a figure looks like, in one material and without a life of its own: an after-image, a twin of light.
class Image {
 public:
  /// The look of `worn` declares `each vec4 light`.
  Image(Scene& scene, Material worn, const char* maker = __builtin_FILE()) : thing(scene.add(vec3(0), maker)), worn(std::move(worn)) { thing.alive(); }
  Image(const Image&) = delete;
  ~Image();

  /// Takes on all that is solid on a figure, as another one of the same skeleton stands; the same one for an after-image. It keeps
  /// that until it is told again. What it took last time costs nothing anew.
  void take(const Figure& of, const Figure& pose);
  void light(Color c);

  Piece thing;  // place it like the figure's
  const Material worn;
  const Model* took = nullptr;  // whom it looks like: others of the same model change little of it

 private:
  void take(const Figure& of, const Figure& pose, Thing from, const mat4& to_root, const mat4& moved);
  struct Bones { int first = 0, cells = 0; };
  std::vector<Thing> parts;
  std::vector<Bones> bones;  // for each of the figure's skins
  size_t taken = 0;
};

}  // namespace draw
