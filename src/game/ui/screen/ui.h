// The game's look: its colours, what windows and the HUD are painted with, and the theme of all controls. Everything is drawn at
// once, in the order in which it is asked for; docs/interface.md shows how a window is written.
#pragma once
#include "engine/base/arguments.h"
#include "engine/canvas/controls.h"
#include "game/ui/lang/screen/lang.h"

class UI : public Controls {
 public:
  static constexpr Color GOLD{0.93, 0.76, 0.42}, GOLD_DIM{0.52, 0.4, 0.22}, GOLD_DEEP{0.36, 0.26, 0.12}, INK{0.035, 0.03, 0.026};
  static constexpr Color TOP{0.115, 0.095, 0.075, 0.95}, BOTTOM{0.045, 0.04, 0.034, 0.96}, TEXT{0.94, 0.9, 0.82}, MUTED{0.64, 0.6, 0.52};
  static constexpr Color BLUE{0.56, 0.78, 1}, GREEN{0.55, 0.92, 0.55}, RED{0.92, 0.32, 0.26};
  static constexpr Color NEON{0.302, 0.878, 1}, NEON_TEXT{0.80, 0.90, 0.97}, NEON_MUTED{0.46, 0.56, 0.66};  // of the neon world's windows
  static constexpr const char* NAME = "Ulmaro by Vostrel";
  // Sizes of texts. Distances: inside a group 8, between groups 16, a window's margin 16, between cells 3.
  static constexpr double TINY = 10, SMALL = 12, NORMAL = 14, HEAD = 19, GREAT = 30;

  /// For `layers`, the last on top. BETWEEN: finds its room on the HUD. WORDS: of the world, keep off it. ASKING: must be answered first.
  /// UNDER: what the whole HUD goes by.
  enum Layer { UNDER = -1, HUD, BETWEEN, WORDS, WINDOWS, ASKING, DOOR, LOADING };
  /// For `early`, after those who name no place. NEW_KEY: the settings wait for one. QUESTION: it holds all other keys.
  enum Early { NEW_KEY = 1, QUESTION };

  UI(Window& window, const ProgramFiles& files, SettingsFile& settings, const Arguments& arguments);

  /// Makes one unit as large as the window's size and the screen's density ask: a large window shows larger letters.
  void fit();
  /// The whole screen, or a window; kept in the settings.
  void full_screen(bool on);

  void read_letters() { letters.read(files, faces()); }  // again, once more fonts have come
  /// Draws the letters of all windows once, so that none of them stutters when it opens. The milliseconds it took.
  double prewarm_fonts();
  bool phone() const { return on_phone; }  // a phone's way of playing and laying out
  bool fingers() const { return for_fingers; }  // one plays with them: texts tell what they do, not keys
  bool upright() const { return size().x < size().y; }
  bool lying() const { return fingers() && !upright(); }  // a phone
  bool light() const { return drawn_light; }  // a phone or a browser: draws less

  // ---- what windows are made of
  /// Lacquered wood with inlaid gold; with a title under a carved beam 38 high. What is pressed on it ends there.
  void panel(const Rect& r, Color accent = GOLD, std::string_view title = {}, std::string_view subtitle = {});
  /// A window of the neon world: black glass, thin lines of light, the weave drawn in light.
  void neon_panel(const Rect& r, Color accent, std::string_view title = {}, double free = 0);  // free: kept at the title's end
  void divider(vec2 left, double width, Color accent = GOLD);
  void row(const Rect& r, Color edge = GOLD_DIM, bool lit = false);   // a line: a skill, a goal, a setting
  void slot(const Rect& r, Color edge = GOLD_DIM, bool lit = false);  // a set stone, for one thing
  void boxed(const Rect& r, Color fill, Color edge, double edge_width = 1);
  void weave(const Rect& r, double alpha = 0.85);                     // a woven hem, 18 high
  void neon_weave(const Rect& r, Color accent);

  // ---- over the world
  void glass(const Rect& r, Color accent = GOLD, double a = 0.3);
  void shade_right(const Rect& r, double a = 0.42);  // readable ground without edges; to the left when the width is below 0
  void vignette(vec2 screen, double strength = 0.6);

  // ---- pieces
  void gradient(const Rect& r, Color top, Color bottom) { canvas.fade(r, top, bottom); }
  void diamond(vec2 middle, double s, Color color);
  void bar(const Rect& r, double fraction, Color fill, std::string_view label = {}, double label_size = 12, int segments = 0);
  void pie(const Rect& r, double fraction, Color color = {0, 0, 0, 0.62});  // the part of a wait that is left
  double key_cap(vec2 at, std::string_view key, double size = 11);          // returns its width
  void logo(vec2 middle, double size = 64);

  // ---- texts, by the left end of their baseline; `text` and `heading` are translated, `text_raw` never is
  using Controls::text;
  void text(vec2 at, std::string_view s, double size, Color color = TEXT, Align align = LEFT, double width = -1) {
    text_raw(at, t(s), size, color, align, width);
  }
  void text_raw(vec2 at, std::string_view s, double size, Color color = TEXT, Align align = LEFT, double width = -1);
  void heading(vec2 at, std::string_view s, double size, Color color = GOLD, Align align = LEFT, double width = -1);
  /// The size in which a title fits, not below `least`; translated already.
  double fitting(std::string_view s, double width, double size, double least) const;

  Lang L;
  Picture sign;  // the game's, without its ground: made by the first screen that shows it

 private:
  static Letters::Faces faces();
  void seams(const Rect& r, double in, double s, Color color);  // diamonds in the corners

  SettingsFile& settings;
  Picture oak, rope, woven, woven_light;
  bool on_phone, drawn_light;
};

extern const Theme VALLEY;  // the controls of windows and the HUD
const Theme& neon_theme(Color accent);  // those of the neon world: `const auto worn = ui.wearing(neon_theme(UI::NEON));`
