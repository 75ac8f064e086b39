// The Merry Cemetery on a screen: its crosses up the slope, and the window in which one reads them.
#pragma once
#include "game/hub/screen/screen.h"
#include "game/tales/cemetery/cemetery.h"
#include "game/ui/diorama/screen/diorama.h"

class CemeteryView {
 public:
  explicit CemeteryView(Screen& screen);
  /// A line of a cross as it stands there, in the player's language.
  static std::string text(UI& ui, const Epitaph& row, const std::string& name, std::string_view klass);

  /// The newest verse of one of those who lie there, for who tells of them; empty when nobody does.
  std::string verse(i64 which) const;

 private:
  void take(const CrossSeen& cross);
  void step();
  void build();                          // all crosses anew, one call for each kind of thing
  void light_lanterns();
  const CrossSeen* near(const vec3& at, double reach) const;
  bool read(const Player& me);
  void draw(Room& room);
  void stand();                          // the cross that is read, in the window's picture

  Screen& s;
  std::vector<CrossSeen> crosses;
  bool changed = false, open = true;
  std::string carved;                    // the player's own newest epitaph, as it is told, and when
  double carved_at = 0;
  draw::Piece all;
  std::vector<Solid> wholes;             // none opens by halves before him
  std::vector<draw::Piece> lights;

  CrossSeen shown;                       // whose cross is read
  std::vector<Epitaph> rows;
  Diorama picture;
  draw::Piece cross;
};
