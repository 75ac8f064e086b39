// What a screen shows of memory cards: what the player is told of his, and the ways to Root's devices.
#pragma once
#include "game/academy/cards/messages.h"
#include "game/hub/screen/known.h"

class CardsView {
 public:
  explicit CardsView(Screen& screen);
  bool has_pocket() const { return own && own->pocket; }
  size_t held() const { return own ? own->tiers.size() : 0; }
  void open_decryptor();                 // or he is told who has one
  Known<s_cards> own;

 private:
  void tell(const Player& me) const;     // in the world
  void bookmarks();                      // beside his bag
  Screen& screen;
};
