// The window: a picture to draw into, and what a person does with keys, mouse and fingers. The only room that knows its library.
#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>
#include "engine/base/numbers.h"

/// A key as the keyboard's layout names it. A letter, a digit or a sign is its character, letters as capitals: Key('W'). On layouts
/// without Latin letters it is the one that stands in its place on others.
enum Key : int {
  KEY_NONE = 0, KEY_BACKSPACE = 8, KEY_TAB = 9, KEY_ENTER = 13, KEY_ESCAPE = 27, KEY_SPACE = 32,
  KEY_F1 = 0x110001, KEY_F2, KEY_F3, KEY_F4, KEY_F5, KEY_F6, KEY_F7, KEY_F8, KEY_F9, KEY_F10, KEY_F11, KEY_F12,
  KEY_LEFT, KEY_RIGHT, KEY_UP, KEY_DOWN, KEY_HOME, KEY_END, KEY_PAGE_UP, KEY_PAGE_DOWN, KEY_INSERT, KEY_DELETE,
  KEY_SHIFT, KEY_CTRL, KEY_ALT, KEY_SUPER, KEY_CAPS_LOCK, KEY_MENU, KEY_PAUSE, KEY_PRINT, KEY_BACK,  // BACK: a phone's
  KEY_PAD_ENTER, KEY_PAD_PLUS, KEY_PAD_MINUS, KEY_PAD_TIMES, KEY_PAD_DIVIDE, KEY_PAD_POINT,
  KEY_PAD_0, KEY_PAD_1, KEY_PAD_2, KEY_PAD_3, KEY_PAD_4, KEY_PAD_5, KEY_PAD_6, KEY_PAD_7, KEY_PAD_8, KEY_PAD_9,
};
std::string key_name(Key key);  // for players: "W", "F4", "Space"

enum Button : u8 { LEFT_BUTTON = 1, MIDDLE_BUTTON, RIGHT_BUTTON, BACK_BUTTON, FORWARD_BUTTON };

/// Something that happened. Places and distances are pixels of the window's picture, from its upper left corner, y downward.
struct Event {
  enum Kind : u8 {
    KEY,      // key, down, repeat
    TEXT,     // text: what was typed
    WRITING,  // text: letters still being composed, to be shown at the caret
    MOVE,     // at, by: the pointer moved
    BUTTON,   // at, button, down, clicks
    WHEEL,    // at, by: notches, y away from the person
    FINGER,   // at, by, finger, and down or lifted; a finger that only moves is `down` with `repeat`
    PINCH,    // at, by.x: two fingers or a trackpad spread by this factor
    SIZE, FOCUS,  // the window's size changed; `down` while the window has the person's attention
    CLOSE,    // the window's close button: a wish, not an end
  };
  Kind kind = KEY;
  bool down = false, repeat = false;
  bool from_finger = false;  // a pointer event that repeats what a finger did
  Button button = LEFT_BUTTON;
  u8 clicks = 1, finger = 0;
  Key key = KEY_NONE;
  vec2 at{0}, by{0};
  std::string text;
};

enum class Pointer { ARROW, HAND, TEXT, MOVE, WAIT, NONE };

struct WindowSettings {
  std::string title;
  int width = 1280, height = 720;
  bool full = false, sync = true;  // the whole screen; frames wait for the screen
  bool hidden = false;
};

/// One window with an OpenGL ES 3.0 context, current on the thread that opened it. With SDL_VIDEODRIVER=offscreen it needs no
/// display: then it draws in software, and nothing happens in it but what `put` brings.
class Window {
 public:
  /// Nothing, and a line in the log, when there is no picture to be had.
  static std::unique_ptr<Window> open(const WindowSettings& settings);
  Window(const Window&) = delete;
  ~Window();

  /// The next event, or none for now. `held`, `pointer` and the others tell how things stand after it.
  std::optional<Event> next();
  /// A made-up event. It takes the same road as a real one.
  void put(Event e) { waiting.push_back(std::move(e)); }
  void put_key(Key key, bool down);
  /// The first finger that comes down is also the pointer. Whoever takes it for something else, as it comes, leaves that to the next.
  void no_pointer(u8 finger) { if (pointing == finger) pointing = -1; }
  void put_text(std::string_view text);  // each character as a key pressed, its letter and the key released

  bool held(Key key) const;
  bool held(Button button) const { return buttons >> button & 1; }
  vec2 pointer() const { return pointer_at; }
  bool focused() const { return focus; }
  bool has_touch() const;  // a touch screen, or a mouse that stands in for one

  vec2 size() const;       // of the picture, in pixels
  double density() const;  // pixels for one of the system's units: 2 on a dense screen
  bool shown() const;      // false while it is minimised or hidden

  void show_picture();     // hands the drawn frame to the screen
  void title(const std::string& text);
  void resize(int width, int height);
  void full(bool on);
  bool full() const;
  bool may_be_full() const;
  void sync(bool on);
  void icon(int width, int height, const u8* rgba);
  void pointer(Pointer looks);
  void warp(vec2 to);        // puts the pointer there
  void capture(bool on);     // the pointer vanishes and only its movement counts: for turning a camera
  void write_at(vec2 at, vec2 size);  // text is entered there: composed letters appear and a phone shows its keyboard
  void stop_writing();
  /// A text line is shown there. Browsers have one of their own over it: true when a phone's keyboard or a password manager wrote in
  /// that. `kind` is what the manager knows it by ("username", "current-password").
  bool written(std::string_view kind, vec2 at, vec2 size, std::string& text, size_t& caret, size_t& from, bool focused);
  bool writing() const { return entry; }
  std::string clipboard() const;
  void clipboard(const std::string& text);

  static void open_page(const std::string& address);  // in the person's browser

  bool mouse_is_finger = false;  // the mouse acts as a finger, for trying a phone's controls

 private:
  struct System;
  explicit Window(std::unique_ptr<System> system);
  void take_from_system();
  void follow(const Event& e);

  std::unique_ptr<System> system;
  std::deque<Event> waiting;
  std::vector<Key> keys;  // held down
  u32 buttons = 0;
  int pointing = -1;      // the finger that is the pointer
  u32 lies_since = 0;     // and hasn't moved from there; 0: it has
  vec2 lies_at{0};
  bool mouse_down = false;
  vec2 pointer_at{0};
  bool focus = true, entry = false;
};
