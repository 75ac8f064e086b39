// For trials: somebody who has never seen the game plays his first hour, from the first slime to the anvil and to his first rune. He
// does what the cards ask, goes where the arrows lead, and has nothing but keys and buttons. Where he gets no further he says why.
#pragma once
#include <string>
#include <string_view>
#include "game/hub/screen/sidestep.h"

class Screen;
class TrialHands;
struct Lesson;

class Pupil {
 public:
  explicit Pupil(Screen& screen);

  enum Step { FIRST_SLIMES, TO_RADU, ACCEPTED, BACK_TO_RADU, TO_TOMA, ANVIL, IRON, RUNE };
  Step step = FIRST_SLIMES;  // how far he has come
  std::string stopped;       // where, what he wanted there and what the server said last; empty as long as he gets on

 private:
  void live();
  void learn(const Lesson& lesson);
  void hunt();
  void work();               // for the captain, and what he was paid for it
  void strike_iron();
  void follow_story();
  void answer_offer();
  void talk_to(std::string_view id);
  bool fight();              // the nearest slime; false: he sees none
  void tap(std::string_view action, double pause);
  void press(std::string_view button, double pause);
  void reach(Step next);
  void lose_patience();

  Screen& s;
  TrialHands& hands;
  Sidestep sidestep;
  std::string wants;
  const Lesson* card = nullptr;
  double card_at = 0, moved_on = 0, busy_until = 0;  // on the hub's clock
  int offers = 0;            // answered, one after another
};

void add_pupil(Screen& screen);  // --firsthour
