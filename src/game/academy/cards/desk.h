// Server: memory cards are found, read with Root's device on the seal in District 77, and paid for.
#pragma once
#include "game/academy/cards/cards.h"
#include "game/academy/cards/messages.h"

class Main;
class Monster;

class CardDesk {
 public:
  explicit CardDesk(Main& main);
  /// Root's speech when he hands it over; empty when he has it already.
  static std::string give_device(Player& p);

 private:
  struct Waits { double until = -1; size_t line = 0; };  // in his pockets: after a wrong answer; Root's next line
  void drop(const Monster& fallen, Player& by);
  std::string root(Player& p);                           // a word with him
  std::string act(Player& p);                            // the key "talk" on the seal
  void hear(Player& p, const c_card& m);
  void answer(Player& p, const c_card& m);
  void hint(Player& p, const c_card& m);
  void give_pocket(Player& p);                           // the Academy's terminal to carry, once he is experienced enough
  cards::Puzzle puzzle(const Cards::Card& card) const;
  void tried(Player& p) const;                           // switches for trials

  Main& main;
};
