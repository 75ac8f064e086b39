// Immediate drawing in two dimensions. Whatever is drawn becomes one mark of 80 bytes in one list; one shader draws them all, in
// order, in one call. Only another large picture begins a new call. Lengths are pixels, y grows downward.
#pragma once
#include <functional>
#include <span>
#include "engine/canvas/letters.h"
#include "engine/window/pixels.h"

constexpr Color CLEAR{0, 0, 0, 0}, WHITE{1, 1, 1, 1}, SAME{0, 0, 0, -1};  // SAME: the colour named before it
constexpr Color black(double alpha) { return {0, 0, 0, alpha}; }
constexpr Color white(double alpha) { return {1, 1, 1, alpha}; }

struct Rect {
  float x = 0, y = 0, w = 0, h = 0;
  constexpr Rect() = default;
  constexpr Rect(double x, double y, double w, double h) : x(float(x)), y(float(y)), w(float(w)), h(float(h)) {}
  constexpr float right() const { return x + w; }
  constexpr float bottom() const { return y + h; }
  vec2 middle() const { return {x + w / 2, y + h / 2}; }
  constexpr Rect in(double across, double down) const { return {x + across, y + down, w - 2 * across, h - 2 * down}; }
  constexpr Rect in(double by) const { return in(by, by); }  // below 0: grown
  constexpr Rect moved(double dx, double dy) const { return {x + dx, y + dy, w, h}; }
  constexpr bool holds(vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
  constexpr bool operator==(const Rect&) const = default;
};
Rect common(const Rect& a, const Rect& b);  // what both cover
bool overlap(const Rect& a, const Rect& b);  // whether there is any: touching edges don't count

struct Box {
  Color fill = CLEAR, lower = SAME;  // lower: the fill's colour at the bottom
  Color edge = CLEAR, edge_lower = SAME;
  double line = 0, radius = 0;       // the edge's width, inside the rectangle; a radius above half the height gives a pill
  double shadow = 0, drop = 3;       // how far the soft shadow reaches, and how far it lies lower
  Color shade = black(0.5);
  double halo = 0;                   // how far light reaches out from its edge
  Color shine = CLEAR;               // the halo's colour
  double part = 0;                   // 0: all of it; else the slice that ends at the top, clockwise
};

enum Align : u8 { LEFT, CENTRE, RIGHT };

struct Pen {
  Face face = BODY;
  double size = 14;
  Color color{0.94, 0.9, 0.82}, lower = SAME;
  double shadow = 0.75;  // of the shadow right below; 0: none
  double rim = 0;        // pixels of soft dark round the letters, for texts over the world
  Color rim_color{0.02, 0.02, 0.03, 0.9};
  Align align = LEFT;
  double width = -1;     // the width to align in; below 0: none
  double spacing = 0;    // pixels between the letters, for small capitals
};

/// A picture that the canvas can draw: small ones share a sheet, a large one has a texture of its own. A part of negative height
/// shows it upside down, as a drawn view needs it.
struct Picture {
  u32 texture = 0;
  Rect part;  // in its pixels
  Picture cut(const Rect& r) const { return {texture, {part.x + r.x, part.y + r.y, r.w, r.h}}; }
  explicit operator bool() const { return texture; }
};
struct Tint {
  Color color = WHITE;
  double radius = 0, grey = 0;  // round corners; how much of its colour is lost
  double turn = 0;              // radians, clockwise
};
class Canvas {
 public:
  explicit Canvas(Letters& letters);
  Canvas(const Canvas&) = delete;
  ~Canvas();

  /// From here on marks gather. `scale`: pixels of the picture for one unit, on dense screens.
  void begin(vec2 pixels, double scale = 1);
  /// Draws them over what the current target holds. `upward`: into a texture whose first row is its top.
  void end(bool upward = false);
  vec2 size() const { return pixels / scale; }  // in the units that hold now

  void box(const Rect& r, const Box& look);
  void fill(const Rect& r, Color color) { fade(r, color, color, color, color); }
  void fade(const Rect& r, Color top_left, Color top_right, Color bottom_right, Color bottom_left);
  void fade(const Rect& r, Color top, Color bottom) { fade(r, top, top, bottom, bottom); }
  void glow(vec2 middle, double radius, Color color);  // a soft round light
  void disc(vec2 middle, double radius, Color color) { box({middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, {.fill = color, .radius = radius}); }
  void line(vec2 from, vec2 to, double width, Color start, Color end = SAME, double soft = 0);
  /// A line through many points, its corners joined.
  void path(std::span<const vec2> points, double width, Color color, bool closed = false);
  /// Part of a ring: angles in radians, 0 to the right, growing clockwise. `soft` blurs its edge.
  void arc(vec2 middle, double radius, double width, double from, double span, Color start, Color end = SAME, double soft = 0);
  /// Any outline that doesn't cross itself; one colour, or one for each point.
  void polygon(std::span<const vec2> points, std::span<const Color> colors);
  void polygon(std::span<const vec2> points, Color color) { polygon(points, {&color, 1}); }
  void picture(const Picture& p, const Rect& r, const Tint& tint = {});
  void tile(const Picture& p, const Rect& r, Color tint = WHITE, double scale = 1);  // repeats from the upper left

  /// One line, by its baseline; returns where it ends.
  double text(vec2 baseline, std::string_view text, const Pen& pen);
  double width(std::string_view text, const Pen& pen);
  /// What fits in a width, with "…" where something was left out.
  std::string shortened(std::string_view text, const Pen& pen, double width);
  /// Several lines no wider than `pen.width`, `step` from baseline to baseline; returns their height. At most `most` lines are
  /// shown, the last one shortened.
  double lines(vec2 baseline, std::string_view text, const Pen& pen, double step, int most = 1000);
  double lines_height(std::string_view text, const Pen& pen, double step, int most = 1000);
  /// Calls `each(line, place)` for the lines into which a text falls.
  void wrap(std::string_view text, const Pen& pen, const std::function<void(std::string_view line)>& each);

  /// What was set before holds again when the variable that holds it ends.
  struct Held {
    Canvas& canvas;
    Rect clip;
    vec2 origin;
    double scale, alpha;
    float light;
    ~Held() { canvas.clip = clip, canvas.origin = origin, canvas.scale = scale, canvas.alpha = alpha, canvas.light = light; }
  };
  [[nodiscard]] Held held() { return {*this, clip, origin, scale, alpha, light}; }
  [[nodiscard]] Held within(const Rect& r);                 // nothing is drawn outside
  [[nodiscard]] Held scaled(vec2 origin, double scale);     // from here on units are larger, letters stay sharp
  [[nodiscard]] Held moved(vec2 origin) { return scaled(origin, 1); }
  [[nodiscard]] Held faded(double alpha);                   // all that follows is as clear as this
  [[nodiscard]] Held lit();                                 // what follows adds its light instead of covering
  Rect on_screen(const Rect& r) const;                      // in pixels of the picture, whole ones: straight edges stay sharp
  double unit() const { return scale; }                     // pixels of the picture for one unit
  vec2 from_screen(vec2 p) const { return (p - origin) / scale; }
  const Rect& clipped() const { return clip; }              // in pixels of the picture

  struct Mark {
    float place[4], form[4];
    u32 color[4];
    u16 cut[4];
    std::int16_t clip[4];
    float turn[2];
    u32 kind;
    float light;  // 1: adds its light instead of covering
  };
  /// What was drawn since `first` (a `count()`), kept to be drawn again as it is: for parts that change seldom and use no large
  /// picture.
  struct Kept {
    std::vector<Mark> marks{};
    int age = -1;
  };
  size_t count() const { return marks.size(); }
  void keep(Kept& kept, size_t first) const {
    kept.marks.assign(marks.begin() + long(first), marks.end());
    kept.age = letters.age;
  }
  bool again(const Kept& kept);  // false when it must be drawn anew

  /// A small picture goes to the common sheet, a large one gets a texture of its own.
  Picture add(const Pixels& pixels);
  /// From the program's files, read at its first use. One that can't be read is logged once and drawn as an empty frame.
  Picture load(const ProgramFiles& files, const std::string& name);
  void forget(const Picture& large);
  int calls = 0;        // draw calls of the last frame
  bool silent = false;  // nothing is drawn: for measuring what a function would draw
  bool dry = false;     // leaves out the drawing itself, for tests and to measure the rest

  Letters& letters;

 private:
  static constexpr int SHEET = 2048, SMALL = 256;
  Mark& mark(u32 kind, const Rect& place);
  u32 ink(const Color& c) const;
  vec2 placed(vec2 p) const { return origin + p * scale; }
  void write(vec2 at, std::string_view text, const Pen& pen, double rim, const Color& color, const Color& lower, double shadow);

  std::vector<Mark> marks;
  Mark nothing{};  // written in silence
  struct Run { size_t first; u32 picture; };
  std::vector<Run> runs;  // marks that one picture serves
  vec2 pixels{0}, origin{0};
  Rect clip;
  double scale = 1, alpha = 1;
  float light = 0;
  u32 program = 0, buffer = 0, array = 0, sheet = 0;
  int screen_at = 0, upward_at = 0;           // the shader's settings
  int next_x = 4, next_y = 4, row = 0;        // next free place on the sheet
  bool sheet_changed = false;
  std::unordered_map<std::string, Picture> loaded;
};

/// A picture that is drawn by a canvas: for a thing in the world, or a part that is faded as a whole.
class DrawnPicture {
 public:
  DrawnPicture(int width, int height);
  DrawnPicture(const DrawnPicture&) = delete;
  ~DrawnPicture();
  /// Draws it anew, on clear ground.
  void draw(Canvas& canvas, const std::function<void()>& what);
  const Picture& picture() const { return drawn; }

 private:
  Picture drawn;
  u32 target = 0;
};
