// The player's program keeps its place in the world while the server behind it changes, for another program of the land or for its
// own next run: it holds a ticket, shows the world as it was, and links again until it is where it belongs.
#pragma once
#include <algorithm>
#include <string>
#include "engine/base/tasks.h"
#include "game/hub/screen/notices.h"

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
  /// The server refused whoever is on his way; true: he will come in by his saved account.
  bool goes_on(const std::string& why);
  void step(double dt) { tasks.step(std::min(dt, 1.0)); }  // in a long turn nobody could have answered

 private:
  /// A restart of the server that this program waits out.
  struct Kept {
    std::string token, address;
    i64 port = 0, until = 0;  // Unix seconds
    bool renewed = false;     // the program has begun anew for it once
    static void fields(auto& r, auto&& f) {
      f("token", r.token, 24); f("address", r.address, 255); f("port", r.port, 1, 65535);
      f("until", r.until); f("renewed", r.renewed);
    }
  };
  void go_over(int port);     // to another program of the land
  Task<> watch(i64 attempt);
  bool lost();                // the link broke, or could not be made; true: it goes on from here
  bool go_back();             // to the main program, which takes whoever finds no other
  bool come_back();           // as the same character, by the saved account
  void keep() const;
  void forget_ticket();
  void hold_still();
  void draw();
  Task<> renew();

  Screen& screen;
  Kept kept;                  // no token: none
  bool waits = false;         // for the server to be back
  std::string came_by;        // the ticket that opened the program of a region: with it he finds back when that falls
  i64 back_until = 0;         // Unix seconds: so long he tries to log in again
  double left_at = 0;         // seconds_now() when the way over began
  std::string note;           // stands on the screen until it is empty
  Notices::Band band{.letters = 20};

 public:
  Tasks tasks;
};
