// Looks and materials.
//
// A look is a short shader text in shaders/. Its first lines declare what it is and what can be set on it:
//
//     look    added two_sided unlit          what it does: the words of TRAITS in look.cpp
//     value   vec4  tint = 1 0.6 0.2 1       set on each material; also `value vec4 roads[8]`
//     each    float birth                    set on each thing that wears it: four reals in all
//     shared  vec4  glitch_zone              one value for the whole program, set by name
//     picture face                           a picture; HAS_face is 1 when the material has it
//
// After them stands `void surface(inout Surface s)`, which paints, and where needed `void shape(inout Vertex v)`, which moves
// vertices. The frame around them (shaders/frame.glsl) brings bones, copies, shadows, lamps, fog; a look never repeats those.
#pragma once
#include <functional>
#include <unordered_map>
#include "engine/draw/chip.h"

class ProgramFiles;

namespace draw {

enum Trait : u32 {
  ADDED = 1, BLENDED = 2, CUT = 4, TWO_SIDED = 8, INSIDE = 16, UNLIT = 32, UNFOGGED = 64, SHADOWLESS = 128, LAST = 256,
  FACING = 512, UPRIGHT = 1024, DEEP = 2048, OVER = 4096, COVERS = 8192,
  SPECK = 1 << 14, ALONG = 1 << 15, STRIP = 1 << 16, SHAPED = 1 << 17, BEHIND = 1 << 18, WHOLE = 1 << 19,
};
/// How a look's program is built for what it draws at the moment.
enum Variant : u32 { SKINNED = 1, DEPTH = 2, FADING = 4, FINE = 8, MIRRORS = 16, OPENING = 32, VARIANTS = 64 };  // FINE: several samples a pixel; OPENING: before `Scene::followed`

/// One thing to set on a material.
struct Setting {
  std::string name;
  std::vector<vec4> values;
  PicturePtr picture;
  Setting(std::string name, double v) : name(std::move(name)), values{vec4(float(v))} {}
  Setting(std::string name, vec2 v) : name(std::move(name)), values{{v, 0, 0}} {}
  Setting(std::string name, vec3 v) : name(std::move(name)), values{{v, 0}} {}
  Setting(std::string name, vec4 v) : name(std::move(name)), values{v} {}
  Setting(std::string name, Color v) : name(std::move(name)), values{vec4(v)} {}
  Setting(std::string name, std::vector<vec4> v) : name(std::move(name)), values(std::move(v)) {}
  Setting(std::string name, PicturePtr p) : name(std::move(name)), picture(std::move(p)) {}
};

/// A look with its values. Copies are the same material: what is set on one shows on all that wear it, and they are drawn
/// together. `twin` makes another.
///
///     Material glow("spark", {{"tint", Color(1, 0.6, 0.2)}});
///     Material glass("plain blended two_sided");                  words after the look's name join what it declares
class Material {
 public:
  Material() = default;
  explicit Material(std::string look, std::vector<Setting> settings = {}, int order = 0);
  const Material& set(Setting s) const;
  Material twin() const;
  const std::string& look() const;
  int order() const;  // among clear things: the higher is drawn later, whatever its distance
  static constexpr int LIGHTS = 100;  // from this order on, equal ones are drawn in one call: for light, which may lie in any order
  explicit operator bool() const { return bool(data); }
  bool operator==(const Material& o) const = default;

 private:
  friend class Looks;
  struct Data;
  std::shared_ptr<Data> data;
};

/// All looks, the place of materials on the chip, and program-wide values.
class Looks {
 public:
  explicit Looks(const ProgramFiles& files);
  ~Looks();
  Looks(const Looks&) = delete;

  void define(const std::string& name, const std::string& text);  // a look made at run time
  void share(const std::string& name, vec4 value);                // a program-wide value
  vec4 shared(const std::string& name);
  bool shares(const std::string& name) const { return shared_names.contains(name); }

  struct Look;
  struct Worn {  // a material, ready to be drawn
    Look* look = nullptr;
    int slot = 0;
    u32 pictures = 0;
  };
  const Worn& wear(const Material& m);  // stays where it is as long as the material lives
  u32 traits(const Worn& w) const;
  /// Where a thing's own value of that name stands in its four reals: first, how many; none when it isn't its own.
  std::pair<int, int> own(const Worn& w, std::string_view name) const;
  bool knows(const Worn& w, std::string_view name) const;  // as a material's value or picture

  const std::vector<std::string>& pictures(const Worn& w) const;  // that it declares
  u32 program(const Worn& w, u32 variant);  // made when first asked for; 0: not yet
  int most_made = 1 << 30, made = 0;        // in a frame: each may take a tenth of a second; and how many it were
  /// A material whose programs are built ahead, so that its first appearance stalls no frame.
  void warm(const Material& m, bool skinned = false) { expected.push_back({m, skinned}); }
  void make_expected(u32 wished);           // a few of them, once all that is seen has its own
  int made_ahead = 0;                       // of those, and of others that can wait, in a frame
  i64 programs = 0;                         // that were made so far
  std::function<void(const std::string& vertex, const std::string& pixel)> each_program;  // for tests: hears every text
  void send();                              // changed values, to the chip
  void use(const Worn& w) const;            // binds its values and pictures

  static constexpr u32 OWN_DEPTH = CUT | SHAPED | FACING | UPRIGHT | SPECK | ALONG | STRIP;  // looks whose outline is not the bare one
  static constexpr int SHARED = 16, CELLS = 48, PICTURES = 8, FIRST_UNIT = 7;
  vec4 shared_values[SHARED] = {};
  bool bright = true;  // false: the target holds no colours above 1, so each look ends with the tone curve itself

 private:
  friend class Material;
  int shared_slot(const std::string& name);
  Look& look(const std::string& name);
  u32 begin(const Look& l, u32 variant, u32 pictures) const;  // a program
  void read(Look& look, const std::string& text, const std::string& words);
  void write(const Material::Data& m, const Setting& s);
  void forget(int slot);

  const ProgramFiles& files;
  std::string frame;
  std::unordered_map<std::string, std::unique_ptr<Look>> looks;
  std::unordered_map<std::string, std::string> texts;  // of looks made at run time
  std::unordered_map<std::string, int> shared_names;
  std::vector<Material::Data*> materials;  // by slot
  std::vector<int> free_slots;
  std::vector<vec4> blocks;  // CELLS for each slot
  int low = 1 << 30, high = -1;  // changed slots
  size_t sent = 0;
  u32 buffer = 0;
  std::unique_ptr<Texture> white;
  struct Expected { Material material; bool skinned; u32 made = ~0u; };  // made: as the view wished then
  std::vector<Expected> expected;
  const Material bare{"bare"};  // for what names no material, and for broken looks
};

}  // namespace draw
