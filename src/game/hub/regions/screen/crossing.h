// The player's program keeps its place in the world while the server behind it changes: it holds a ticket, shows the world as it
// was, and links again until it is back where it stood.
#pragma once
#include <string>
#include "engine/base/tasks.h"

class Screen;

class Crossing {
 public:
  explicit Crossing(Screen& screen);

  /// Before the first link: with a ticket kept from the last run he comes back in by himself.
  void begin();
  /// The next server program has shown the own figure, or the characters to choose from.
  void arrived();
  /// The ticket was refused: what remains is the door.
  void refused();
  void step(double dt) { tasks.step(dt); }

 private:
  /// A restart of the server that this program waits out.
  struct Kept {
    std::string token, address;
    i64 port = 0, until = 0;  // Unix seconds
    bool renewed = false;     // the program has begun anew for it once
    static void fields(auto& r, auto&& f) { f("token", r.token, 24); f("address", r.address, 255); f("port", r.port, 1, 65535); f("until", r.until); f("renewed", r.renewed); }
  };
  bool lost();                // the link broke, or could not be made; true: it goes on from here
  void keep() const;
  void forget_ticket();
  void hold_still();
  void draw() const;
  Task<> renew();

  Screen& screen;
  Kept kept;                  // no token: none
  bool waits = false;         // for the server to be back
  std::string note;

 public:
  Tasks tasks;
};
