// Looks into a scene and keeps what it sees: the window's picture, a portrait in a window, a shot for a file.
#pragma once
#include "engine/draw/scene.h"

namespace draw {

struct Camera {
  vec3 at{0, 1.6f, -5}, to{0, 1.4f, 0}, up{0, 1, 0};
  double angle = 55;             // of the picture's height, in degrees
  double near = 0.1, far = 8000;
  double shift = 0, rise = 0;    // moves the picture sideways and up, in halves of its width and height
  double width = 0;              // of what is seen, in metres: parallel rays instead of an angle

  vec3 ahead() const { return normal(to - at); }
  vec3 right() const { return normal(glm::cross(ahead(), up)); }
  vec3 top() const { return glm::cross(right(), ahead()); }
  mat4 to_clip(double aspect) const;  // from places seen from the eye
};

/// What may be shed when a machine is slow.
struct Quality {
  double share = 1;        // of width and height, for the 3D picture
  int samples = 4;         // for smooth edges; with 1 they are smoothed afterwards
  int shadow_steps = 4, shadow_size = 2048;
  bool soft_shadows = true, glow = true;
  double error = 1;        // pixels by which a simpler form may stray from the whole one (1080 rows, 70 degrees)
  double shadow_reach = 280;  // metres
  // Seen in the picture itself; each can be shed alone.
  bool hollows = false;  // less sky reaches corners, eaves, and the ground under things
  bool bounce = false;   // lit things light what stands beside them
  bool mirrors = false;  // wet, polished and still things mirror what the picture shows
  bool beams = false;    // sunlight is seen in the mist, and what cuts into it
  // What costs no looks and is always spared; without it one sees that this is true.
  bool joined = true;         // equal things are drawn in one call
  bool light_shadows = true;  // simpler forms throw the shadows
  bool levels = true;         // simpler forms stand afar
};

class View {
 public:
  View(Art& art, int width, int height, const Quality& quality = {}, bool clear_ground = false);
  ~View();
  View(const View&) = delete;

  Camera camera;
  void draw(Scene& scene);
  void prepare(Scene& scene);  // has all built that `draw` would need, also by the chip's driver
  void show() const;          // on the window
  u32 picture() const { return screen.picture; }  // the lower row first; with a clear ground, alpha is multiplied in
  Pixels pixels() const;
  void resize(int width, int height);
  void set(const Quality& quality);
  const Quality& quality() const { return wish; }
  i64 memory() const;  // bytes of its own pictures on the chip
  vec2 size() const { return {width, height}; }

  // Between the world and the picture's pixels, from its upper left corner.
  std::optional<vec2> project(vec3 at) const;  // none when it lies behind the eye
  vec3 way(vec2 pixel) const;                  // where a pixel looks, from the eye
  bool behind(vec3 at) const { return glm::dot(at - camera.at, camera.ahead()) <= 0; }

  struct {
    i64 draws = 0, triangles = 0, things = 0, shadow_triangles = 0;
    double pick = 0, send = 0, draw = 0;  // milliseconds of this thread
  } spent;                                // on the last frame

 private:
  struct World;
  struct Target { u32 frame = 0, picture = 0; int width = 0, height = 0; };
  Target target(int w, int h, u32 format) const;
  static void drop(Target& t);
  void make();
  void unmake();
  void set_air(World& world, const Scene& scene) const;
  void set_steps(World& world);
  void set_lamps(World& world, Scene& scene);
  void look_through(size_t sight) const;
  void cover(u32 program, const Target& to, u32 picture, u32 second = 0) const;
  void join_samples(u32 what) const;
  void see_into() const;
  void finish(const Scene& scene);

  Art& art;
  Quality wish;
  int width, height, inner_width = 0, inner_height = 0, samples = 0;
  bool clear_ground;
  std::vector<Sight> sights;  // the camera, then the sun's steps
  std::array<Seen, 5> seen;
  std::vector<u8> lamp_names;
  std::vector<std::pair<float, Scene::Lamp>> lamp_order;
  u32 shadows = 0, shadow_frames[4] = {}, bright_frame = 0, bright_buffers[2] = {}, lamp_grid = 0, world_block = 0, view_block = 0, empty = 0;
  Target bright, toned, screen, fan;  // fan: rays of sunlight
  u32 depths = 0;                     // of what is solid in `bright`
  Target rough, corners, mists;       // half as large: as drawn, and smoothed
  Material hollows, beams, calm, laid;  // looks that cover the picture
  mat4 last_to_clip{1};  // of the last frame, and where its eye was
  vec3 last_at{0};
  std::vector<Target> glow;
};

}  // namespace draw
