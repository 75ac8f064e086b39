// What effects show in one frame. Whoever shows something says so in each frame; what nobody says any more is gone. Equal shapes
// are drawn in one call, however many effects show them, and take no memory of their own.
#pragma once
#include <functional>
#include <map>
#include "engine/draw/scene.h"

struct World;

/// Equal shapes.
class Batch {
 public:
  Batch(draw::Scene& scene, const draw::ShapePtr& shape);
  void add(const draw::Copy& c, double reach) {  // how far it goes from its place, in metres
    const vec3 at = c.at();
    all.push_back(c);
    low = glm::min(low, at - vec3(float(reach)));
    high = glm::max(high, at + vec3(float(reach)));
  }
  void show();  // those of this frame, and none is left

 private:
  draw::Piece thing;
  std::vector<draw::Copy> all;
  vec3 low{1e9f}, high{-1e9f};
};

/// How the ground lies round a place: the land, or the water over it.
struct LitGround {
  static constexpr int SIDE = 9;
  vec3 at{0};
  float half = 1;  // metres from its middle to its border
  std::array<float, SIDE * SIDE + 3> heights;  // rows from north to south
};

/// Signs of light that lie on the ground.
enum class Sign : u8 {
  WAVE,     // a ring that runs outwards
  CIRCLE,   // turning letters between two lines; with more detail a star, a heart and rays
  CRACKS,   // broken ground that glows
  WARNING,  // a ring, and a disc that reaches it when something lands
  CROSS,    // four arms that run out, the first one as it is turned
  PIXELS,   // a torn grid of cells; with detail 1 the pixel chip's, with 2 a glitch's
  MOON,     // engraved: its faces round it
  SUN,      // a wheel of petals and rays
  EMBLEM,   // a class's sign; `grown` tells which one of the people's sheet
};

class Radiance {
 public:
  Radiance(draw::Scene& scene, const World& world);
  void show();  // at the end of the effects' turn

  vec3 ground(vec3 at) const;  // the land or the water under it
  LitGround lay(vec3 at, double half) const;

  // Colours are light, and may exceed 1; their alpha fades. Sizes in metres.
  void glow(vec3 at, double size, Color light, double rays = 0);  // a soft disc, turned to the eye; `rays`: a star's, 0 to 1
  void lamp(vec3 at, Color light, double reach);                  // lights what stands there
  /// `grown`: how far it has spread to the border, 0 to 1. `detail`: a circle's, 0 to 3.
  void sign(Sign sign, const LitGround& on, Color light, double grown = 1, double turned = 0, int detail = 0);
  void column(vec3 foot, double radius, double height, Color light, double seed = 0);
  void crescent(const mat4& at, double size, Color light);        // looks along its +z
  void shell(const mat4& at, double reach, Color light);          // a ball of radius 1, bright along its edges
  void shade(vec3 feet, double wide);                             // the soft dark spot under a body whose shadow no sun throws
  double dark = 0;                                                // how dark these spots are, 0 to 1
  void ribbon(std::span<const vec3> points, double width, Color light);
  void blade(std::span<const draw::StripPoint> points) { join(blades, points); }  // from edge to edge; alpha: its age

  /// Shapes of an effect's own: `make` is asked once.
  Batch& batch(const std::string& name, const std::function<draw::ShapePtr(draw::Art&)>& make);

  draw::Scene& scene;
  const World& world;
  static constexpr int MOST_POINTS = 49;  // of a ribbon

 private:
  struct Strips {
    draw::Piece thing;
    std::vector<draw::StripPoint> points;
    std::vector<int> lengths;
    void show();
  };
  static void join(Strips& to, std::span<const draw::StripPoint> points);
  struct Lamp { vec3 at; Color light; float reach; };
  struct Laid { LitGround on; Color light; vec4 how; };
  void lay_signs();

  std::map<std::string, Batch> own;
  Batch glows, signs, deep_glows, deep_signs, columns, crescents, shells, shades;
  Strips ribbons, deep_ribbons, blades;
  std::vector<draw::Piece> lamps;
  std::vector<Lamp> burning;
  std::vector<vec4> shaded;  // this frame's dark spots, and how wide they are
  std::vector<Laid> laid;
};
