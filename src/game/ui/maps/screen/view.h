// A piece of a map as it is being drawn, and the ways to mark something on it. Whoever marks hands in points of the world, (x, z) in
// metres; both the world map and the minimap draw them, each in its own size and with no word over another.
#pragma once
#include "game/ui/maps/sheets.h"
#include "game/ui/screen/ui.h"

class MapView {
 public:
  explicit MapView(UI& ui) : ui(ui) {}

  struct Look {
    const maps::Sheet* sheet;
    dvec2 centre;          // of the world, shown at
    vec2 middle;           // this place of the screen
    double scale;          // units a metre
    Rect frame{};          // the world map's; without one the view is a disc of
    double radius = 0;
  };
  /// Nothing is marked yet.
  void begin(const Look& look);
  void draw_sheet(const Picture& picture) const;

  const Look& look() const { return now; }
  bool shows(const maps::Sheet& sheet) const { return now.sheet == &sheet; }
  bool big() const { return now.radius == 0; }           // the world map: room for all names
  double size(double big_one, double small) const { return big() ? big_one : small; }
  vec2 at(dvec2 place) const { return now.middle + vec2((place - now.centre) * now.scale); }
  dvec2 world(vec2 at) const { return now.centre + dvec2(at - now.middle) / now.scale; }
  bool sees(vec2 at) const;
  bool sees(dvec2 place) const { return sees(at(place)); }
  /// Where the minimap's rim lies in the direction of a point beyond it; the world map has none.
  std::optional<vec2> rim(vec2 at) const;

  // ---- marks
  /// A word on a dark plate, near a point of the view; left out when there is no free place. `by`: how far from there it belongs.
  void label(dvec2 place, std::string_view text, double size, Color color, vec2 by = vec2(0));
  void sign(vec2 at, std::string_view sign, double size, Color color, double down) const;  // `down`: its baseline below the point
  /// A sign that waits on the rim while its place is beyond it.
  void beacon(dvec2 place, std::string_view text, double size, Color color) const;
  void square(vec2 at, double side, Color fill, Color edge = CLEAR) const;
  void line(std::span<const dvec2> way, Color color, double width) const;          // only where both ends are seen
  void circle(dvec2 middle, double metres, Color color, double width) const;
  void pin(vec2 tip, Color color, double size = 1) const;
  void take(const Rect& r) { taken.push_back(r); }       // no word is written there from now on

  UI& ui;

 private:
  bool free(const Rect& r) const;
  /// What was written before is neither translated nor measured again, and keeps its place beside its point.
  struct Word { std::string text{}, shown{}; double size = 0, unit = 0, width = 0; bool english = false; vec2 aside{0}; };
  Word& word(std::string_view text, double size);

  Look now{};
  std::vector<Rect> taken;
  std::vector<Word> words;
};
