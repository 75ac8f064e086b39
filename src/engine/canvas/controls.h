// Controls. A window is a function that says, each frame, what it shows, and hears at once what the person did with it:
//
//   ui.line(room.top(36), name, {.hint = "3-16: litere, cifre, _", .most = 16});
//   if (ui.button(room.top(42), "Intră în joc", {.style = &Theme::main})) enter();
//
// An event goes first to those who listen early, then to the control under the pointer or the one that has the keyboard, then to
// the game; each of them may end it.
#pragma once
#include "engine/base/joined.h"
#include "engine/canvas/theme.h"
#include "engine/files/program.h"
#include "engine/window/window.h"

using Id = u64;  // of a control: the same from frame to frame

/// What is left of a rectangle while pieces are cut off it: makes rows, columns and forms.
struct Room : Rect {
  double gap = 8;  // after each piece
  Room(const Rect& r, double gap = 8) : Rect(r), gap(gap) {}
  Rect top(double height) { const Rect r(x, y, w, height); return skip(height + gap), r; }
  Rect bottom(double height) { h -= float(height + gap); return {x, y + h + gap, w, height}; }
  Rect left(double width) {
    const Rect r(x, y, width, h);
    x += float(width + gap);
    w -= float(width + gap);
    return r;
  }
  Rect right(double width) { w -= float(width + gap); return {x + w + gap, y, width, h}; }
  void skip(double height) {
    y += float(height);
    h -= float(height);
  }
  using Rect::bottom, Rect::right;
};
/// The place of one cell in rows of so many, each `height` high.
Rect cell(const Rect& r, int columns, double height, int number, double gap = 8);

/// What the person does with an area.
struct Touch {
  bool over = false, down = false;        // the pointer is on it; the first button holds it
  bool unsure = false;                    // a finger holds it, and may still want to scroll
  bool pressed = false, released = false; // the first button went down on it, and up again wherever that was
  bool clicked = false, second = false;   // up again on it; the same with the second button
  bool turns = false;                     // the second button holds it
  int clicks = 0;                         // 2: twice in a row
  vec2 at{0}, by{0}, turned{0};           // the pointer, in the units of now; how far it went while it held the area, and with the second button
  double wheel = 0, spread = 1;           // notches, upward above 0; two fingers
  bool from_finger = false;
};
enum Takes : u8 {
  STOPS = 0,    // what happens on it ends there
  PASSES = 1,   // goes on to what lies behind
  FOCUS = 2,    // the keyboard can come to it
  WRITES = 4,   // letters go to it
  HOLDS = 8,    // a finger's drag stays with it and doesn't move the scroll area around it
  SIDEWAYS = 16,  // the same when it goes sideways, or had rested there
};

enum State : u8 { REST, OVER, DOWN, OFF };

struct ButtonOptions {
  Style Theme::*style = &Theme::button;
  bool off = false;          // can't be pressed
  bool raw = false;          // its words are never translated
  bool down = false;         // looks pressed: the chosen one of a group
  std::string_view tip{};
  Align align = CENTRE;
  std::string_view name{};   // by which it is known, where it has no words of its own
};
struct LineOptions {
  std::string_view hint{};   // shown while it is empty
  int most = 160;            // characters
  bool hidden = false;       // a password
  std::string_view kind{};   // for browsers' password managers: "username", "email", "current-password", "new-password"
  bool off = false;
  double right = 0;          // kept free at its end, for a button on it
  bool digits = false;       // takes nothing else
  Style Theme::*style = &Theme::line;
};
struct Tab {
  std::string_view words;
  std::string more{};        // behind them, fainter: a count
  Color mark = CLEAR;        // a line under it
};
struct Written {
  bool changed = false, entered = false, escaped = false;
};

class Controls {
 public:
  Controls(Window& window, const ProgramFiles& files, const Letters::Faces& faces, const Theme& theme);

  // ---- one frame

  /// Takes what happened in the window, in order, up to an answer that a control has to hear first; the rest waits for the next
  /// frame. What nobody wanted is for the game.
  void listen(const std::function<void(const Event&)>& game);
  bool take(const Event& e);  // the same for one event, where somebody else reads the window; true: it ended here
  /// Draws all layers over what the window shows.
  void frame(double dt);
  Joined<std::function<void()>> layers;                       // by number, the highest on top
  Joined<std::function<bool(const Event&)>> early;      // hear every event first, the lowest number before all; true ends it
  /// A key that is wanted before any control, or `last`, when none took it; as long as this is asked in every frame. True when it
  /// was pressed.
  bool key(Key key, bool last = false);

  // ---- controls

  bool button(const Rect& r, std::string_view words, const ButtonOptions& options = {});
  bool toggle(const Rect& r, std::string_view words, bool& on, ButtonOptions options = {});  // a button that stays down
  bool check(const Rect& r, std::string_view words, bool& on, const ButtonOptions& options = {});
  bool choice(const Rect& r, int& chosen, std::span<const std::string_view> among, const ButtonOptions& options = {});
  bool slider(const Rect& r, double& value, double low, double high, double step = 0, bool off = false);
  /// A button for what can't be undone: it then says `again`, and only a second press within four seconds counts.
  bool sure(const Rect& r, std::string_view words, std::string_view again, ButtonOptions options = {});
  /// The same for anything that can be pressed: true at the second press. One thing at a time waits for it.
  bool twice(std::string_view name, bool pressed);
  bool armed(std::string_view name) const { return waiting == mixed(scope, name) && seconds - waits_since < 4; }
  bool hasty() const;  // this press is the second half of a double click, which means one thing
  /// False for a moment after a second press: what stands in its place now isn't meant by one too many.
  bool calm() const { return seconds - waits_since > 1; }
  Written line(const Rect& r, std::string& text, const LineOptions& options = {});
  /// Draws what is higher than `r`; a wheel, a finger, its bar and the keyboard's way through its controls move it.
  void scroll(const Rect& r, std::string_view name, const std::function<void(Room&)>& what);
  void scroll_to(std::string_view name, double place);

  // ---- lists
  /// One of several pages, in a row or two; where that is too narrow, a list to choose from. True when another one was chosen.
  bool tabs(Room& room, int& chosen, std::span<const Tab> all);
  bool tabs(Room& room, int& chosen, std::initializer_list<Tab> all) { return tabs(room, chosen, std::span(all.begin(), all.size())); }
  /// As many rows as fit, `high` each; the wheel, a finger that goes up or down, and arrows at its foot turn to the next ones.
  void pages(const Rect& r, std::string_view name, i64& page, i64 count, double high, const std::function<void(const Rect&, i64 number)>& row);
  /// Cards of one height, as many side by side as there is room for.
  void cards(Room& room, i64 count, double narrowest, double high, const std::function<void(const Rect&, i64 number)>& card);

  void text(vec2 baseline, std::string_view text, const Pen& pen) { canvas.text(baseline, t(text), pen); }
  /// Wrapped in the width of a room, of which it takes what it needs.
  void paragraph(Room& room, std::string_view text, const Pen& pen, double step = 0);
  /// The same with [b], [color=#rrggbb] and [url=name]; gives the name of a link that was pressed.
  std::string rich(Room& room, std::string_view text, const Pen& pen, double step = 0, bool raw = false);

  /// Draws something pressable in a given state, without making it one.
  void look(const Style& style, const Rect& r, State state, bool focus, std::string_view words, Align align = CENTRE, bool raw = false);

  /// Any other thing that reacts to the pointer. Who draws a window takes its whole area first, so that nothing falls through.
  Touch area(const Rect& r, std::string_view name, u8 takes = STOPS);
  /// Covers all that was drawn before: neither pointer nor keyboard reach it.
  void veil(Color color);
  void tip(std::string_view words);  // for what was drawn just before
  /// The same with a card of one's own.
  void tip(vec2 size, std::function<void(const Rect&)> draw);

  // ---- names and places

  /// Controls are known by their words, text lines by the text they change. In a list give each row a scope of its own.
  struct Scope { Controls& controls; Id before; ~Scope() { controls.scope = before; } };
  [[nodiscard]] Scope in(std::string_view name) { const Id before = scope; scope = mixed(scope, name); return {*this, before}; }
  [[nodiscard]] Scope in(i64 number) { return in(std::to_string(number)); }
  struct Worn { Controls& controls; const Theme* before; ~Worn() { controls.theme = before; } };
  [[nodiscard]] Worn wearing(const Theme& other) { const Theme* before = theme; theme = &other; return {*this, before}; }
  /// The height that a function would take of a room so wide; nothing is drawn and no control hears anything.
  double height_of(double width, const std::function<void(Room&)>& what);
  vec2 size() const { return canvas.size(); }

  void focus(std::string_view words) {
    focus_on(0);
    wanted_focus = words;
  }  // a control that is drawn next
  void focus_line(const std::string& line) { focus_on(of(line)); }
  void no_focus() { focus_on(0); }
  bool focused(const std::string& line) const { return focus_id == of(line); }
  bool writing() const { return focus_writes; }          // letters are for a text line, not for the game
  bool on_window(vec2 pixel) const;                      // something lies there that stops the pointer
  /// Where a control stands, in pixels of the window: what a test presses.
  std::optional<Rect> find(std::string_view words) const { return find_name(mixed(0, words)); }
  std::optional<Rect> find_line(const std::string& line) const { return find_name(of(line)); }

  /// What every caption passes through.
  std::function<std::string(std::string_view)> translate;
  std::string t(std::string_view words) const { return translate ? translate(words) : std::string(words); }

  Letters letters;
  Canvas canvas;
  Window& window;
  const ProgramFiles& files;
  const Theme* theme;
  double zoom = 1;     // pixels for one unit
  bool for_fingers = false;      // lists have higher rows
  bool keyboard_covers = false;  // a phone's keyboard stands over the lower part of the picture: what one writes in comes up
  double seconds = 0, step_time = 0;  // since the start; of this frame

 private:
  struct Area {
    Id id = 0, name = 0, scroll = 0;
    Rect place{};
    u8 takes = 0;
  };
  struct Scrolled { double at = 0, speed = 0, height = 0, room = 0; bool seen = false; };
  struct Menu { Id owner = 0; Rect place{}; double scale = 1; std::vector<std::string> rows{}; int over = 0, picked = -1; const Theme* theme = nullptr; };
  struct Wish { Id id; Key key; bool last; };
  struct Heard { Id id; Event event; bool shift, ctrl; };  // with what was held when it happened

  static Id mixed(Id scope, std::string_view name);
  static Id of(const std::string& line) { return Id(reinterpret_cast<std::uintptr_t>(&line)) * 0x9E3779B97F4A7C15; }
  std::optional<Rect> find_name(Id name) const;
  Id next_id(std::string_view name);
  Touch touch(Id id, Id name, const Rect& r, u8 takes);
  bool pressed_by_key(Id id) const;  // Enter or Space while the keyboard is on it
  const Area* top() const;           // what the pointer is on, if it stops there
  bool shows_focus(Id id) const { return focus_id == id && by_keyboard; }
  State state_of(const Touch& touch, bool off) const { return off ? OFF : touch.down && touch.over ? DOWN : touch.over ? OVER : REST; }

  bool take_pointer(const Event& e);
  bool take_key(const Event& e);
  bool grant(const Event& e, bool last);  // a wished key
  void look_under(vec2 pixel);
  vec2 meant(vec2 pixel) const;      // by a finger that just missed a small control
  void scroll_or_hold(vec2 to);      // what a finger's drag is
  void hear(Id id, const Event& e) {
    const bool ctrl = window.held(KEY_CTRL) || window.held(KEY_SUPER);
    heard.push_back({id, e, window.held(KEY_SHIFT), ctrl && !window.held(KEY_ALT)});  // both: AltGr as Windows tells of it, for Ă and @
  }
  void focus_on(Id id, bool keyboard = false);
  void next_focus(int way);
  void draw_menu();
  void draw_tip();
  void edit(std::string& text, const LineOptions& options, const Heard& heard, const std::function<size_t(double)>& at, Written& written);

  std::vector<Area> areas, drawn;      // of the last frame, of this one
  std::vector<Wish> wishes, wished;    // keys
  std::vector<Heard> heard;            // for the controls of this frame
  std::vector<Id> over, held, turning; // under the pointer; held by its first button, by its second
  std::unordered_map<Id, int> met;     // how often a name was met in this frame
  std::unordered_map<Id, Scrolled> scrolled;
  size_t veiled = 0, veil_drawn = 0;   // areas before it are covered
  Id scope = 0, in_scroll = 0, last = 0;
  Rect last_place{};
  std::string wanted_focus;
  Id focus_id = 0;
  bool focus_writes = false, by_keyboard = false, focus_moved = false, focus_fresh = false;
  std::vector<Key> pressed_here;           // held keys that went down since the keyboard came to where it is
  bool stale = false;                      // what comes now is repeated by a key that was held before that
  Id waiting = 0;                          // for its second press
  double waits_since = -9;
  bool answer_due = false, measuring = false;
  std::optional<Event> postponed;
  u32 world_buttons = 0, own_fingers = 0;  // went down outside the controls; fingers that went down on them
  Id dragged = 0;                          // the scroll area that a finger moves
  vec2 pressed_at{0}, last_at{0};
  double pressed_since = 0, risen = 0;     // risen: so far all stands higher, above a phone's keyboard
  bool finger_holds = false, settled = false;  // the drag is no scrolling
  bool pointer_here = true;                // false once the finger that was the pointer is lifted
  Menu menu;
  vec2 menu_at{0};  // where the pointer was: a menu's row follows it only when it moves

  struct Caret {
    size_t at = 0, from = 0;
    double shift = 0, since = 0;
    bool fresh = true;
    std::string composed{}, before{};  // before: what stood there until the last step, for Ctrl+Z
    Key changed_by = KEY_ESCAPE;       // KEY_NONE: letters
  } caret;  // of the line that has the keyboard

  Id tip_for = 0;
  double tip_since = 0;
  vec2 tip_size{0};
  std::function<void(const Rect&)> tip_draw;
  Rect tip_place{};
  Pointer looks = Pointer::ARROW;
};
