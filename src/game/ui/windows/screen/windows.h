// The game's windows: which are open, and all that they have in common. A feature adds its own once:
//
//   screen.windows->add({.name = "bag", .action = "bag", .title = "Inventar", .size = {604, 450}, .stands = RIGHT,
//                        .draw = [this](Room& room) { draw(room); }});
//
// Its key opens and closes it and is listed in the help, Escape closes all, a small screen draws it smaller, and none stays open
// when the world is left.
#pragma once
#include <climits>
#include <map>
#include "game/ui/screen/ui.h"

class Keys;
class Screen;

class Windows {
 public:
  static constexpr vec2 WHOLE{0};            // the size of one that covers the screen and draws its own frame
  struct Pane {
    std::string_view name;                   // for other windows and tests
    std::string_view action{};               // of keys.cpp; without one something else opens it
    std::string_view title{};
    vec2 size{560, 450};                     // with its frame
    Align stands = CENTRE;                   // of the screen
    Color accent = UI::GOLD;
    std::function<void(Room&)> draw{};       // into what the frame leaves free; over its pages, if it has any
    std::function<void(const Rect&)> head{};  // beside the title, on the beam; what closes it is then a small cross
    std::function<void()> opened{}, shut{};
    bool alone = false;                      // while it is open no key reaches the game
    bool first = false;                      // what the server has to say waits until it is closed
    bool fills = false;                      // on a phone it takes all the room there is, and scrolls by itself what needs it
    bool fits = false;                       // its size is that of what it shows: until then it isn't seen
    bool neon = false;                       // of the neon world: black glass and thin light, its controls, too
    std::string_view beside{};               // stands left of this one, while that is open and there is room
    std::function<bool()> stays{};           // asked in each frame: false shuts it (`serve` in service.h)
  };

  Windows(UI& ui, const Keys& keys) : ui(ui), keys(keys) {}

  /// One page of a window that several features fill, whoever is made first.
  struct Page {
    std::string_view words{};                // of its tab; without them it has none
    std::function<void(Room&)> draw;
    std::function<std::string()> more{};     // behind its words: a count
    std::function<bool()> whole{};           // while true the window shows this page alone, without tabs
  };

  Pane& add(Pane pane);                      // it may be changed later: its size follows what it shows
  void page(std::string_view window, int place, Page page) { pages[window].all[place] = std::move(page); }  // the lowest is shown first
  void turn_to(std::string_view window, int place) { pages[window].chosen = place; }
  void open(std::string_view name);          // over the others
  void shut(std::string_view name);
  void shut_all() { while (!shown.empty()) shut(shown.back()->name); }
  void ask_anew();                           // what those that are open asked for, when the server didn't hear it
  bool is_open(std::string_view name) const { return place(name).has_value(); }
  /// One that covers the world, or came by itself: it is read first.
  bool hold_notices() const { return covered || std::any_of(shown.begin(), shown.end(), [](const Pane* p) { return p->first || p->size == WHOLE; }); }
  bool holds_keys() const { return std::any_of(shown.begin(), shown.end(), [](const Pane* p) { return p->alone; }); }
  /// Where an open one stands: for who stands beside it or keeps free of it.
  std::optional<Rect> place(std::string_view name) const;
  void each_place(const std::function<void(const Rect&)>& f) const;
  /// No window stands there: what the server has to say is read above them.
  Rect over() const;
  /// The title's beam of the one on top, without what closes it: for a question that must be answered.
  std::optional<Rect> beam() const;
  /// The one that is being drawn: none stands there for what isn't in a window.
  Rect drawn() const;
  /// How high one stands that scrolls what it shows: whole, unless that would make its letters too small.
  double fitting(double high) const;
  /// All that a key opens, in the order in which they were added.
  std::vector<const Pane*> with_keys() const;
  /// A key opens one with this action: what isn't built yet has none.
  bool opens(std::string_view action) const { return std::any_of(panes.begin(), panes.end(), [&](const auto& p) { return p->action == action; }); }
  /// The size up to which one neither shrinks nor scrolls: who is as high lets only his list scroll, and keeps his buttons in sight.
  vec2 largest() const;
  /// As wide as a window would like to be, or as there is room for on a phone, where nothing is drawn smaller.
  double width(double wished) const;

  bool covered = false;                      // by a phone's menu

  bool press(const Event& e);                // true when the key was a window's
  void draw();

  // ---- things that are dragged, from any window to any other and into the world

  struct Thing { std::string_view kind; i64 place = 0; std::string id{}; };  // whoever knows its kind may take it
  /// Lets a thing be dragged by the area that shows it. True while it is on its way: a press on it is then no click.
  bool carry(const Touch& touch, const Thing& thing, std::function<void(const Rect&)> look);
  /// What hangs over a place now, and what was let go there in this frame; of the window that is being drawn, or of the world.
  const Thing* on_its_way() const { return carried && !let_go ? &*carried : nullptr; }  // wherever it hangs
  const Thing* above(const Rect& r) const { return carried && !let_go && on(r) ? &*carried : nullptr; }
  const Thing* dropped(const Rect& r) const { return carried && let_go && on(r) ? &*carried : nullptr; }

 private:
  struct Pages {
    std::map<int, Page> all;
    int chosen = INT_MIN;                    // its place
  };
  void fill_in(Pane& p, Room& room);
  double above() const;                      // what is kept free there
  vec2 size_of(const Pane& p) const { return p.fills && ui.fingers() ? largest() : p.size; }
  Rect where(const Pane& p, double& scale) const;
  double closing(const Pane& p) const { return p.head || ui.fingers() ? 44 : 136; }  // the width at a title's end that closes it
  void draw(Pane& p);
  void draw_framed(Pane& p, const Rect& all);
  void draw_scrolled(Pane& p, const Rect& all);
  const Pane* under(vec2 pixel) const;
  bool on(const Rect& r) const;              // the pointer, and no window between

  UI& ui;
  const Keys& keys;
  std::vector<std::unique_ptr<Pane>> panes;
  std::map<std::string_view, Pages> pages;   // by windows
  std::vector<Pane*> shown;                  // the last one opened on top
  const Pane *drawing = nullptr, *from = nullptr;  // from: whose thing is carried
  std::optional<Thing> carried;
  std::function<void(const Rect&)> carried_look;
  vec2 pressed_at{0};
  bool let_go = false;
};

/// --open=
void add_window_trials(Screen& screen);
