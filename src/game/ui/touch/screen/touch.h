// Playing with fingers: a stick to walk, a wheel of skills, small buttons, a menu. Each button stands for an action of keys.h and does what
// its key does, so nothing else in the game knows of fingers. A finger on the world turns the camera; two zoom it; one that rests asks who
// is there, as a right click does.
#pragma once
#include <string>
#include <vector>
#include "engine/base/tasks.h"
#include "game/ui/screen/ui.h"

class Screen;

class TouchControls {
 public:
  explicit TouchControls(Screen& screen);
  Tasks tasks;

 private:
  struct Button {
    std::string action;
    const char* label;               // what it is called, or a sign
    vec2 at;
    double radius;
    enum Kind : u8 { SIGN, NAMED, SKILL } kind;
  };
  struct Finger {
    u8 number;
    enum Role : u8 { NONE, BUTTON, STICK, CAMERA } role;
    std::string action;              // of its button
    vec2 from, at;                   // pixels
    double since;
    bool asked = false;              // it rested, and who is there was asked
  };

  // ---- fingers
  void hear(const Event& e);
  void down(u8 number, vec2 pixel);
  void move(Finger& finger, vec2 pixel);
  void lift(const Finger& finger);
  void hold(const std::string& action, bool down);
  Task<> release(std::string action, double seconds);
  bool still(const Finger& finger) const;
  void ask_who(Finger& finger);
  void let_go();                     // of every key, finger and the stick
  void step(double dt);
  Task<> tap_the_menu();             // a trial: opens the menu and taps its first tile
  bool shown() const;
  bool steers(const Finger& finger) const { return finger.role == Finger::STICK; }
  bool holds(const std::string& action) const;

  // ---- what lies where, in HUD units
  std::vector<Button> buttons() const;
  vec2 units(vec2 pixel) const;
  Rect menu_panel() const;
  static Rect cross(const Rect& panel);  // which closes it, as does a touch beside it
  struct Tile { const char *action, *label; };
  std::vector<Tile> tiles() const;
  Rect tile(const Rect& panel, size_t number, size_t count) const;

  // ---- how it looks
  void draw();
  void draw_stick();
  void draw_button(const Button& b);
  void draw_menu();
  void badge(vec2 middle, std::string_view text, Color edge);
  const Picture& icon(const std::string& action);

  Screen& screen;
  std::vector<Finger> fingers;       // in the order in which they came
  std::unordered_map<std::string, Picture> icons;
  bool open = false;                 // the menu
};

/// Adds them where one plays with fingers.
void add_touch_controls(Screen& screen);
