// The keys of a combination as the player presses them, the move that came of them, and every way it may still go on.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

class Chain {
 public:
  struct Keys {
    dvec2 direction{0};    // where he steers, at most 1 long
    double facing = 0;
    bool shield = false, jump = false, on_floor = true;
    bool strikes = false;  // a blow of his is under way
    bool shows = false;    // so is a move of several keys
    i64 clicks = 0;        // all of them
  };
  void step(const Keys& now, double dt);
  void begun(std::string_view scheme);                 // the server began one, by its key
  void shot(std::string_view klass, i64 in_time);      // he shoots; so many clicks before it were in time

  struct Way { std::array<std::string_view, 3> keys{}; std::string_view name; };
  struct Hint {
    std::vector<std::string_view> lit;  // pressed keys
    std::string_view done;              // the move that has just begun
    std::vector<Way> ways;
    explicit operator bool() const { return !lit.empty() || !done.empty(); }
    std::string summary() const;
  };
  Hint hint(std::string_view klass, bool has_shield) const;

 private:
  void press(std::string_view key);
  Hint warrior(bool has_shield) const;
  Hint shooter(std::string_view klass) const;
  Hint assassin() const;

  std::vector<std::string_view> pressed;
  std::string_view done;
  i64 in_time = 0, clicks = -1;
  double pressed_t = 9, shot_t = 9, done_left = 0;
  bool shield = false, jump = false;
};
