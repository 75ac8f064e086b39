// What lies on the graphics chip and is shared by all scenes of a window: looks, shapes, pictures, models.
#pragma once
#include "engine/base/workers.h"
#include "engine/draw/tiers.h"

namespace draw {

struct Model;
using ModelPtr = std::shared_ptr<const Model>;
struct LoadedModel;
/// Changes a file's model as it is read, on any thread: that makes another one, beside the plain one.
struct Reshape { const char* name = ""; void (*change)(LoadedModel&) = nullptr; };

/// What looks see in `noise` at a point of it.
vec4 noise_at(vec2 at);

class Art {
 public:
  explicit Art(const ProgramFiles& files);
  ~Art();
  Art(const Art&) = delete;

  /// Unless `kept`, its triangles are on the chip alone, and can't be read or joined later.
  ShapePtr shape(Mesh mesh, Material material = {}, std::string name = {}, bool kept = true);
  /// Levels from near to far; an empty last one shows nothing from there on.
  ShapePtr shape(std::vector<Shape::Level> levels, std::string name = {}, bool kept = true);
  /// One shape that shows the first of these up to its distance, then the next: metres for a thing of its own size, seen at
  /// an error of one pixel. After the last distance it is gone, with its shadow.
  ShapePtr levels(const std::vector<std::pair<ShapePtr, double>>& near_to_far, std::string name = {});
  /// A shape that a program makes itself, once for all who ask by this name.
  const ShapePtr& once(const std::string& name, const std::function<ShapePtr(Art&)>& make);
  /// Many still shapes as one, a surface for each material. Levels are joined with their like; its triangles are on the chip alone.
  struct Placed { ShapePtr shape; mat4 at{1}; Color tint; };
  ShapePtr joined(const std::vector<Placed>& all, std::string name = {});

  SimplerForms forms;  // for models; set before the first is read
  int halvings = 0;  // of large pictures as they are read, for machines with little memory
  /// A picture of the program's files. One that can't be used is logged once and shows as a checkered one.
  PicturePtr picture(const std::string& name, int kind = COLOUR | REPEATS);
  void sharpen(int samples);  // all pictures, those to come as well: `Texture::sharpen`

  /// A model, read now: for a start, a gallery, a test.
  ModelPtr model(const std::string& name);
  /// The same, read by other threads and brought to the chip bit by bit: empty until it is there. Ask again in the next frame.
  ModelPtr soon(const std::string& file, const Reshape& reshape = {});
  /// Makes room on the chip, unless somebody shows or holds it: who asks again has it read anew.
  void let_go(const std::string& file);
  /// Which look materials of model files wear, by their names ("*_twig": "leaf"); the others wear "plain". The first that fits counts.
  std::vector<std::pair<std::string, std::string>> worn;

  /// One material for all who ask for the same look with the same values, so that they are drawn together.
  const Material& alike(const std::string& look, const std::vector<Setting>& settings);

  /// Makes something that takes a while, a figure say, unless this frame has had its share of that: then false, and it's for the next.
  bool in_time(const std::function<void()>& make);

  /// seconds: since the last one. Where frames are long, more is made in each.
  void begin_frame(double seconds = 0) {
    making = 0;
    share = clamp(0.07 * seconds, 0.0012, 0.02);
    table.next_frame();
    looks.made = looks.made_ahead = 0;
  }
  void step(double milliseconds);  // goes on with what `soon` has begun
  bool busy() const { return !loading.empty(); }
  /// From now on models have their triangles on the chip alone: none is joined or reshaped any more.
  void lighten();
  size_t tiered() const { return with_levels; }  // shapes of models that have simpler forms

  /// Makes room at once for what is about to come: growing bit by bit copies everything each time.
  void expect(i64 corners, i64 triangles);

  struct Memory { i64 pictures = 0, triangles = 0, table = 0; };
  Memory memory() const;  // bytes on the chip, the views' own pictures left out
  /// What simpler forms of models add: how many meshes have some, of how many the whole one still lies in this program's memory, too, and
  /// its bytes there; on the chip the bytes of simpler triangles, of all their triangles, and of their corners.
  struct TierMemory { i64 meshes = 0, readable = 0, kept = 0, simpler = 0, triangles = 0, corners = 0; };
  TierMemory tier_memory() const;
  i64 held() const;       // models, pictures and materials that are here

  Looks looks;
  Table table;
  const ProgramFiles& files;
  const ShapePtr& quad() { return square ? square : square = shape(draw::quad(), {}, "quad"); }

  const ShapePtr& sky_shape() { return round ? round : round = shape(sphere(1, 2, 16, 8), {}, "sky"); }

  void send();  // whatever changed, to the chip
  u32 array = 0;  // the store of triangles, ready to draw; visitors' numbers are bound to it
  u32 visitors = 0;
  u32 noise = 0;
  struct { u32 down = 0, up = 0, finish = 0, smooth = 0, shafts = 0; } passes;  // programs for the finished picture
  u32 still_bones = 0;  // a skeleton at rest, for skinned shapes that nobody moves

 private:
  friend struct Shape;
  struct Loading;
  std::shared_ptr<Shape> make(std::vector<Shape::Level> levels, std::string name, bool kept = true);
  void keep(Shape& shape, const Mesh& mesh, Surface& to);
  void share_outline(const std::shared_ptr<Shape>& shape, std::vector<std::pair<const Mesh*, Surface*>> surfaces);
  void drop(const Shape& shape);
  PicturePtr to_chip(Pixels&& from, int kind) const;
  ModelPtr finish(const std::string& name, LoadedModel&& from);
  Material material_of(const LoadedModel& from, int index);

  double making = 0, share = 0;  // seconds of this frame for what is made with `in_time`, and how many there may be; the last thing may take longer
  u32 corners = 0, triangles = 0;
  Room corner_room{0}, triangle_room{0};
  i64 corner_size = 0, triangle_size = 0;  // on the chip
  std::unordered_map<std::string, std::weak_ptr<const Texture>> pictures;
  int sharp = 1;
  std::unordered_map<std::string, std::shared_ptr<const Texture>> pinned;  // stand-ins
  std::unordered_map<std::string, ModelPtr> models;
  struct Outline { std::weak_ptr<const Shape> shape; std::vector<u32> first; };
  std::unordered_map<u64, Outline> outlines;  // of models, by what their shadows follow from
  std::vector<std::weak_ptr<Shape>> readable;  // their shapes, until `lighten`
  bool light = false;
  std::unordered_map<std::string, Material> materials;  // equal ones of several files are one
  std::unordered_map<std::string, std::unique_ptr<Loading>> loading;
  std::unordered_map<std::string, Later<std::optional<Pixels>>> opening;  // pictures that some of these wait for
  size_t with_levels = 0;
  std::unique_ptr<Workers> workers;
  std::unordered_map<std::string, ShapePtr> made_once;
  ShapePtr square, round;
};

}  // namespace draw
