// Root's decrypting device in one's hands: a card that is pressed flies into its slot, the eye comes to the display, and under that stands
// the one line to write in. The server knows the answers.
#pragma once
#include "engine/sound/sound.h"
#include "game/academy/cards/messages.h"
#include "game/academy/cards/screen/device.h"

class Screen;

class Decryptor {
 public:
  explicit Decryptor(Screen& screen);

 private:
  enum State : u8 { CLOSED, PICK, INSERT, WAIT, FAR, PUZZLE, SOLVED, EJECT };
  void open();
  void enter(State next);
  void lay_out();                              // the cards he has now
  void insert(int card);
  void eject();
  void hear(const s_card& m);
  void ask(const char* what, std::string text = {});
  void step(double dt);
  void move_cards();
  bool is_close() const { return state == WAIT || state == FAR || state == PUZZLE || state == SOLVED; }
  void show_puzzle(const s_card& m);
  void show_way(const s_card& m);

  void draw(const Rect& all);
  void words(const Rect& all);
  void controls(const Rect& all);
  void answer_line(Room& in, double button);
  void send();
  const char* subtitle() const;
  void sounds();
  Task<> trial(double opens);                  // switches for trials
  void try_out();

  Screen& screen;
  UI& ui;
  std::unique_ptr<Device> device;              // once it is opened
  CrtDisplay display;
  State state = CLOSED;
  double t = 0, clock = 0;                     // since the state began; while it is open
  double near = 0, power = 0, shaken = 0;
  int slot = -1, hovered = -1;                 // cards on the desk
  std::string answer, hint;
  double allowed = 3;                          // requests that the server would take now
  std::optional<c_card> due;                   // what waits until it does
  double asked = 0;                            // seconds since the last one went
  int tried = 9;                               // steps of --dectest that are done
  Clip whir, clunk, wrong, right;

 public:
  Tasks tasks;
};
