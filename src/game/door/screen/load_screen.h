// What a player sees while the program prepares itself: what it does, how far it is, and a word about the game.
#pragma once
#include "game/door/screen/front_style.h"

class LoadScreen {
 public:
  explicit LoadScreen(UI& ui);
  void say(const std::string& what, const std::string& detail = {}) { line = what, sub = detail; }
  /// Bytes done, and in all; below 0 nobody knows how many.
  void progress(double done, double total);
  void draw();

  /// After a failure: two buttons in place of the bar, to try again or to close the game. Null takes them away.
  void offer(std::function<void(bool retry)> chosen);

  std::function<void(Room&)> actions;  // draws buttons in a row 44 high, while there are any
  bool bar = true;                     // whether the bar and its figures are shown

 private:
  std::string meter() const;
  UI& ui;
  FrontStyle style;
  FrontBackdrop backdrop;
  std::string line, sub;
  double from, done = -1, total = 0, speed = 0;
  double sample_bytes = -1, sample_at = 0;
  i64 first_tip;                       // most loads are too short for a second one
};

/// The same for the models that are fetched before the world is built.
class ModelUpdateScreen : public LoadScreen {
 public:
  explicit ModelUpdateScreen(UI& ui);
  std::function<void(bool retry)> choice;  // pressed after a failure
  void working();
  void progress(double done, double total);
  void failed();
};
