// For trials: a player's hands at keyboard and mouse. All they do takes the road of real events, so that a key that fails is noticed.
#pragma once
#include <optional>
#include <set>
#include <string>
#include "engine/base/tasks.h"
#include "engine/window/window.h"

class Screen;

class TrialHands {
 public:
  explicit TrialHands(Screen& screen) : screen(screen) {}

  void tap(std::string_view action);            // the key of "sk1" or "talk", pressed and let go
  void hold(std::string_view action);           // until the next frame: who wants it longer says so again
  void drink();                                 // of his flasks, when he has little life left
  /// With the keys that lead there, however the camera stands.
  void go(dvec2 way);
  /// Along the arrows to this goal of the guide, the camera behind him. First he chooses it in the list.
  void follow(std::string_view goal);
  void follow_arrows();                         // wherever they lead
  static void tap(Window& window, Key key);
  static void point(Window& window, vec2 pixel);
  static void click(Window& window, vec2 pixel, Button which = LEFT_BUTTON);
  /// A control, by its words or name. Gives where that was; nothing: there is none.
  std::optional<vec2> press(std::string_view control, Button which = LEFT_BUTTON);
  /// The same, once the log has what he owns.
  void buy(std::string_view control);
  static std::string told(std::optional<vec2> pixel);  // "(640, 360)"

  // For drivers that wait.
  static Task<> playing(Screen& screen, double since);            // until somebody plays and the clock has come so far
  static Task<> open(Screen& screen, std::string window);         // over all others; it is there then

  void frame();                                 // after all who hold something have said so

 private:
  Screen& screen;
  Key key(std::string_view action);
  void choose(std::string_view goal);
  double drinks_at = 0;
  std::set<Key> wanted, held;
  std::set<std::string, std::less<>> missed;    // actions without a key
  double chooses_at = 0;
};
