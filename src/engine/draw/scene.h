// What stands in a drawn world.
#pragma once
#include <array>
#include <span>
#include "engine/draw/air.h"
#include "engine/draw/art.h"

namespace draw {

class Scene;
class Emitter;
struct Spray;
struct Model;
struct Standing;
struct Spraying;
struct Made;

enum class Shadow : u8 { CASTS, NONE, ONLY };  // ONLY: a stand-in that is seen by the sun alone
enum class LeftOut : u8 { NOTHING, SHADOW, ALL };

/// One of many equal shapes.
struct Copy {
  vec4 x{1, 0, 0, 0}, y{0, 1, 0, 0}, z{0, 0, 1, 0};  // rows of its placement
  vec4 color{1}, own{0};                             // `own`: what the look declares as `each`
  Copy() = default;
  explicit Copy(const mat4& m, Color c = {}, vec4 own = vec4(0)) : color(c), own(own) { place(m); }
  Copy(vec3 at, double size, quat turn = {1, 0, 0, 0}, Color c = {}, vec4 own = vec4(0));
  void place(const mat4& m) {
    x = {m[0].x, m[1].x, m[2].x, m[3].x}, y = {m[0].y, m[1].y, m[2].y, m[3].y}, z = {m[0].z, m[1].z, m[2].z, m[3].z};
  }
  vec3 at() const { return {x.w, y.w, z.w}; }
};
/// A point of a strip. With no `side` it turns to the eye.
struct StripPoint { vec3 at; double half = 0.1; Color color; vec3 side{0}; };

/// Names a thing in a scene. When it is gone, this is empty, and using it does nothing. A thing without a shape is a place for
/// others: they move, hide, fade and end with it.
class Thing {
 public:
  explicit operator bool() const;
  bool operator==(const Thing&) const = default;

  // All against what it hangs on.
  void place(vec3 at);
  void place(const mat4& whole);
  void turn(quat way);
  void turn(double facing);  // about its vertical: 0 looks along +z
  void scale(vec3 size);
  void scale(double size) { scale(vec3(float(size))); }
  void show(bool on);
  void fade(double gone);  // 0 to 1; what is solid fades pixel by pixel

  vec3 at() const;  // in the world
  mat4 whole() const;
  vec3 size() const;  // as set
  Box box() const;  // of its shape and of all that hangs on it, in the world
  bool shown() const;  // with all that it hangs on

  // One without a shape hands these on to what hangs on it.
  void tint(Color c);
  /// A value that its look declares: its own if declared as `each`, else of a material that it then wears alone.
  void set(const Setting& s);
  /// In place of its own materials, also for solid things that hang on it; {} ends that. `surface`: only that one.
  void wear(const Material& m, int surface = -1);
  /// Drawn once more over what is solid on it and below, the lowest layer first; {} ends that.
  void overlay(int layer, const Material& m);
  /// Metres from the eye between which it shows, and over which it fades. Each of its copies has a distance of its own.
  void range(double from, double until, double soft = 0);
  void whole_until(double metres);  // from the eye: so near its simpler forms are never taken
  void shadow(Shadow s);
  void keep_shut();  // before whom the eye follows, too: for walls that it stays within
  void shape(const ShapePtr& s);
  ShapePtr shape() const;
  void bones(int first_cell);  // where its skeleton lies in the table

  Thing add(const ShapePtr& shape, const Material& m = {}, vec3 at = vec3(0));  // hangs on this one
  Thing add(vec3 at = vec3(0)) { return add(ShapePtr(), {}, at); }
  Thing add(const ModelPtr& still, vec3 at = vec3(0));  // everything in the file
  Thing lamp(vec3 at, Color light, double reach);
  void light(Color light, double reach);  // of a lamp
  void copies(const std::vector<Copy>& all);  // its shape is drawn so many times; places against its own
  void copies_of(Thing other);                // the same ones in another shape, in the same room; it stands and is tinted as the other
  size_t copies() const;                      // how many there are
  void copies_shown(size_t count);            // only the first ones
  void strip(std::span<const StripPoint> points);  // this frame's points, for a shape made of `ribbon`
  void strips(std::span<const StripPoint> points, std::span<const int> lengths);  // several: their points one after another
  void lent(int first_cell, size_t count, vec3 middle, double reach);  // copies of this frame alone, written into the table
  void hang_on(Thing other);
  void alive();  // it and all that hangs on it belong to a living figure
  void posed();  // whose bones were set anew in this frame
  /// For those who measure, whatever the game shows and hides meanwhile. ALL: with what hangs on it; SHADOW: its own.
  void leave_out(LeftOut what);
  void remove();
  // For those who measure.
  Thing on() const;           // what it hangs on
  std::string maker() const;  // who put it into the scene
  Scene* scene() const { return bool(*this) ? home : nullptr; }

 protected:
  friend class Scene;
  friend class Image;
  template <class F> void below(F f);  // each thing that hangs on it
  Scene* home = nullptr;
  u32 number = 0, life = 0;
};

/// Holds a thing: when it ends, the thing is gone with all that hangs on it.
class Piece : public Thing {
 public:
  Piece() = default;
  explicit Piece(Thing t) : Thing(t) {}
  Piece(Piece&& o) noexcept : Thing(o) { o.home = nullptr; }
  Piece& operator=(Piece&& o) noexcept { std::swap<Thing>(*this, o); return *this; }
  ~Piece() { remove(); }
};

struct Quality;
/// What one camera or one step of the sun's shadows can see.
struct Sight {
  vec4 planes[6];
  mat4 to_clip{1};  // from places seen from the eye
  bool shadow;
  float texel;      // metres, in the sun's picture: what is smaller than a few is left out, simpler forms may stray by one
  float rim;        // metres, within its edges, where looks may turn to the next step instead
  int ends = 0;
  vec4 end[6];      // sides of the picture past which a thing's shadow never falls into it
  explicit Sight(const mat4& to_clip, bool shadow = false, double texel = 0);
  void shades_only(const Sight& picture, vec3 to_sun);
};
enum class Gaps : u8 { NONE, FADING, OPENING, KINDS };  // which pixels of a thing are left out
struct Draw { int part; u32 first, count; Gaps gaps; };
struct Seen { std::vector<Draw> solid, clear; };

class Scene {
 public:
  explicit Scene(Art& art);
  ~Scene();
  Scene(const Scene&) = delete;

  // `maker`: the source that asks. Those who measure tell by it whose a thing is.
  [[nodiscard]] Piece add(const ShapePtr& shape, const Material& m = {}, vec3 at = vec3(0), const char* maker = __builtin_FILE());
  [[nodiscard]] Piece add(vec3 at = vec3(0), const char* maker = __builtin_FILE()) { return add(ShapePtr(), {}, at, maker); }
  [[nodiscard]] Piece add(const ModelPtr& still, vec3 at = vec3(0), const char* maker = __builtin_FILE());
  [[nodiscard]] Piece lamp(vec3 at, Color light, double reach, const char* maker = __builtin_FILE());
  /// Lets out particles from a place. A burst removes itself when its last one is gone; a stream ends with the thing.
  Thing let_out(const Spray& spray, vec3 at, Thing on = {}, const char* maker = __builtin_FILE());
  void stop(Thing stream);  // lets out no more, and ends with its last particle

  void step(double dt);  // time goes on for looks and particles
  /// For weak machines: from now on a thing without a range of its own ends `until(its longest side)` metres away; each is asked
  /// for once. What belongs to a living figure shows its simpler forms sooner instead. Copies and words stay as they are.
  void end_by_size(std::function<double(double size)> until);

  Art& art;
  Air air;
  double time = 0;
  vec3 watched{0};  // where the main eye is: streams of particles far from it hold still
  /// Whom the eye must always see: what is solid and stands between them opens. His middle, and half his height; 0: nobody.
  vec3 followed{0};
  float followed_size = 0;
  /// What lies in such a box opens in one measure, whoever drew it: a house with its chimney, its signs and its snow.
  struct Whole {
    mat4 cube{1};    // places a cube whose sides are 2 m long
    float open = 0;  // 0 to 1
    float reach() const { return std::sqrt(glm::dot(cube[0], cube[0]) + glm::dot(cube[1], cube[1]) + glm::dot(cube[2], cube[2])); }
  };
  static constexpr size_t WHOLES = 8;  // the first ones count
  std::vector<Whole> wholes;
  i64 things() const { return used; }
  // For those who measure: standing.h.
  std::vector<Standing> standing();              // all that has a shape
  std::map<std::string, Made> made() const;      // by makers
  std::vector<Spraying> sprays() const;
  std::vector<std::function<void(Thing)>> hear;  // of each new thing

  // For views.
  struct Lamp { vec3 at; Color light; double reach; };
  const std::vector<Lamp>& lamps();  // all that shine
  void begin(vec3 eye, const Quality& q);  // what is near enough to be seen at all
  void pick(const Sight& sight, Seen& out);
  void draw(const std::vector<Draw>& draws, u32 variant);
  u32 programs() const { return wished; }  // the kind of them that this view needs
  bool looks_behind(const Seen& s) const;  // whether something clear needs the picture of what is solid
  void sent();  // the visitors' list, to the chip
  struct { i64 draws = 0, triangles = 0, things = 0; } counted;
  bool soft_holes = false;  // edges of what has holes may cover a part of a pixel
  bool calm_afar = false;  // bursts of particles far from the eye hold still, too: streams always do
  bool dry = false;      // leaves out the drawing itself, to measure the rest
  bool sparing = false;  // draws one triangle of each part

 private:
  friend class Thing;
  friend class Emitter;
  friend class Image;
  struct Part;
  struct Form;
  struct Dress;
  struct Crowd;
  struct Node;
  struct Tailor;
  enum Flag : u8 { SEEN = 1, NO_SHADOW = 2, ONLY_SHADOW = 4, RANGED = 8 };

  Thing make(i64 parent, const ShapePtr& shape, const Material& m, const char* maker = nullptr);
  void drop(u32 number);
  Thing thing(i64 number);  // empty when it is below 0
  void unlink(Node& n, u32 number);
  void link(u32 number, i64 parent);
  void touch(u32 number);               // it moved
  void settle();                        // works out where all that moved now is
  void settle(u32 number, const mat4* parent, bool shown, float faded);
  void set_record(Node& n, u32 number);
  void set_end(Node& n, u32 number);
  void undress(u32 number);             // its looks changed, and those of what hangs on it
  void dress(Node& n, u32 number);
  int part_of(const Surface& s, const Material& m);
  void let_part(int part);
  void let_form(int form);
  void clear_crowd(Node& n);

  std::vector<Node> nodes;
  std::vector<u32> free_nodes, moved, undressed;
  i64 used = 0;
  u32 frames = 1;
  // One row for each node, side by side so that the compiler tests several at a time.
  std::vector<float> x, y, z, reach, until, grown;  // grown: how much larger than its shape
  std::vector<u8> flags;
  std::vector<int> forms_of;

  std::vector<Part> parts;
  std::vector<int> free_parts, rank;    // rank: parts in drawing order, so that programs and materials change seldom
  std::unordered_map<u64, int> part_numbers;
  std::vector<Form> forms;
  std::vector<int> free_forms;
  std::unordered_map<const Shape*, int> plain_forms;
  std::vector<u32> lamp_nodes;
  std::vector<Lamp> lit;
  std::vector<std::unique_ptr<Emitter>> emitters, spare_emitters;  // spare: their last grain is gone, they serve the next burst

  struct Visit { int part; u32 record, bones, count; float far; Gaps gaps; };
  struct Near {
    u32 node;
    int level;
    float far;
    u8 fade;
    bool both;    // the next level shows behind it
    bool single;  // of a crowd: not all are in range
    bool shaded;  // wholly, by a finer step of the sun's shadows
  };
  float faded_at(u32 number, float far) const;
  bool before_followed(vec3 from_eye, float reach) const;
  std::vector<Near> near;
  std::vector<float> near_x, near_y, near_z, near_reach, inside;
  std::function<double(double)> end_of;
  std::vector<Visit> visits, clear;
  std::vector<u32> count;
  std::vector<std::array<u32, 2>> visitors;  // record and bones of each drawn copy, for all views
  vec3 eye{0};
  bool joined = true, light_shadows = true;  // as the view wishes
  u32 wished = 0;                            // and how it wants all programs built
  Piece sky;
  Material sky_worn;
  const Material both_sides{"bare two_sided"};  // for shadows
  int sky_record = 0;
  void hang_sky();
};

}  // namespace draw
