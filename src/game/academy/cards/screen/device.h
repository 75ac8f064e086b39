// Root's decrypting device on its desk, and the player's cards before it: a small world of its own, seen live.
#pragma once
#include <deque>
#include "engine/base/random.h"
#include "game/academy/cards/screen/display.h"
#include "game/ui/diorama/screen/diorama.h"

class Device {
 public:
  explicit Device(UI& ui, draw::Art& art);
  static constexpr size_t MOST = 8;           // cards on the desk at once

  void lay_out(const std::vector<i64>& tiers);
  size_t count() const { return cards.size(); }
  i64 tier(size_t card) const { return cards[card].tier; }
  /// The card under the pointer, the topmost first; -1: none.
  int under(vec2 at) const;
  vec2 over(size_t card) const;               // a place over it, for its name

  // ---- where the cards are; each said anew in every frame
  void rest(size_t card, bool hovered, double clock);
  void fly(size_t card, double way);          // 0: at home, 1: before the slot, 2: inside
  void hide(size_t card) { cards[card].slab.show(false); }
  void show(size_t card) { cards[card].slab.show(true); }

  /// `near`: how far the eye has come to the display, 0 to 1. `shaken`: how hard it just refused.
  Touch draw(const Rect& r, double near, double shaken, Color light, double power, double clock, const std::function<void(Canvas&)>& write, bool moves);

 private:
  struct Pose { vec3 at{0}; quat turn{1, 0, 0, 0}; };
  struct Card { i64 tier; draw::Piece slab; Pose home; double lift = 0; };
  static Pose between(const Pose& a, const Pose& b, double way);
  void build_desk();
  void build_device();
  void pose(Card& card, const Pose& to) const;

  UI& ui;
  Diorama desk;
  Canvas writer;
  DrawnPicture written;
  draw::Material display, lamp_glass;
  std::deque<draw::Piece> pieces;
  draw::Piece flame, signal;                  // the lamp over the desk; the device's own light
  draw::ShapePtr faces[3];                    // of cards, by their tiers
  std::vector<Card> cards;
  double spread = 0.2;
};
