// The window of all that one owns: what he wears, his bag on four pages, his materials, and the counter of whoever serves him.
// It keeps nothing of its own: every gesture asks the server, and what he owns is what the server last said.
#pragma once
#include <functional>
#include <map>
#include <string>
#include "engine/base/joined.h"
#include "game/things/items/screen/item_cell.h"
#include "game/things/requests/requests.h"
#include "game/ui/windows/screen/windows.h"

class BagWindow {
 public:
  explicit BagWindow(Screen& screen);

  /// What somebody's service adds while the player stands by him; all of it may be left out. By the role that he gives.
  struct Counter {
    double side = 0, foot = 0;               // how much wider (on the left; a narrow screen has it above) and higher the window is
    std::function<void(const Rect&)> draw_side{}, draw_foot{};
    std::function<void(i64 place)> put{};    // a click lays the thing there, in place of wearing it
    std::function<void(i64 place)> second{}; // the second button, in place of dropping it
    std::string title = "%s", help{};        // title: with the person's name
    std::function<void(std::string_view id)> tell{};  // says in the foot what is special about a thing here
    std::function<std::string(std::string_view id)> more{};  // lines for its card
    Color edge = UI::GOLD;                   // of his side
  };
  std::map<std::string_view, Counter> counters;
  /// A window beside it that takes a second click on a thing: true, and it isn't dropped.
  Joined<std::function<bool(i64 place)>> second_clicks;
  /// Opens it at the counter of who gives this service; with none it is his bag alone.
  void serve(std::string_view role);
  std::string_view serving() const { return mode; }

  /// What is seen at a place (of requests): a gesture shows at once, until the server has answered.
  const std::string& at(i64 place) const;
  /// Where a thing lies now, worn ones first; -1: nowhere.
  i64 find(std::string_view id) const;
  /// The place of a thing that was let go in the world, near one of these points; -1: none.
  i64 let_go_at(std::initializer_list<vec3> points) const;
  i64 let_go_on(const Rect& r) const;        // there, in the window that is being drawn or in the world
  void guess(i64 place, std::string id);
  void told() { guesses.clear(), asked_at = -9; }  // the server has answered
  void ask(std::string what, i64 n);         // sends c_item
  /// For its answer. Until then a second click would pay for something that nobody has seen yet.
  bool waits() const;
  bool unheard() const;                      // see Connection
  bool refuses(i64 place);                   // what lies there is locked: says so
  void drop(i64 place);                      // after a second click when it is dear
  size_t marks() const { return marked.size(); }  // how many things are to go when he clears it out
  /// What a finger can do with the thing on which it rested, at the foot of its card.
  void offer(const Rect& foot);

  /// What the foot tells of the thing under the pointer. For this frame.
  struct Told {
    std::string name{}, text{}, more{};
    Color color = UI::TEXT, text_color = UI::TEXT, more_color = UI::MUTED.toward(WHITE, 0.1);
  };
  void tell(Told about) { pointed = std::move(about); }
  /// The same for a thing, with its card; `price` in place of what a merchant pays.
  void tell_thing(std::string_view id, std::string_view price = {}, bool own = false);

  bool protects = true;                      // refining may use up a protection
  enum Ways { OPENS = -1 };                  // what opens something comes before what leads over the land
  Joined<std::function<bool(std::string_view material)>> ways;  // lead to where a material is found; true: the window may close

 private:
  void draw(const Rect& all);
  void draw_head(const Rect& beam);
  void draw_own_head(double right);          // of his own part; it moves with it when a counter stands above
  void draw_worn();
  void draw_pack();
  void draw_cell(const Rect& r, i64 place);
  void draw_marks(const Rect& r, i64 place);
  void draw_materials();
  void draw_pages();
  void draw_stats(double y);
  void draw_told(double y);
  std::string upgrades() const;
  void draw_clearing(const Rect& bar);

  void click(i64 place, const Touch& t, const Rect& r);
  void choose(i64 place);                    // Move mode
  void wear(i64 place);
  void take_off(i64 slot);
  void move(i64 from, i64 to);
  void lay(const Windows::Thing& thing, i64 place);  // it was dropped there
  void toggle_lock(i64 place);
  void hold(i64 place);
  void start_clearing();
  void stop_clearing();
  void mark(i64 place);
  void clear_marked();
  void stand_at(std::string_view role);      // another counter, or none
  void follow_person();                      // whoever serves him must stay near
  const Counter* counter() const;
  vec2 begins() const;                       // his own part, beside or under the counter's
  Rect worn_rect(i64 slot) const;
  Rect pack_rect(i64 place) const;
  double width() const;
  double pack() const;                       // where the bag's cells begin
  double lower() const;                      // by so much all stands, when it is tall
  std::string used() const;                  // places of the bag, and how many there are

  Screen& screen;
  Windows::Pane& pane;
  std::string_view mode;                     // whose counter it is
  std::string title;
  bool under = false;                        // the counter's side stands above
  bool tall = false;                         // what is worn stands above the bag: for a phone held upright
  i64 page = 0, material_page = 0;
  bool materials = false;
  bool moving = false;                       // Move mode: the first click chooses, the second tells where to
  i64 chosen = -1;
  std::string chosen_id;
  i64 armed = -1;                            // a second click on this place drops what is dear
  double armed_at = -9;
  bool clearing = false;
  std::map<i64, std::string> marked;         // what is to go, as it was seen
  double clear_armed_at = -9;
  double pressed_for = 0;                    // seconds, as far as it was seen: a long press locks; a finger's shows the card, which stays
  i64 held = -1;                             // the place of that card's thing
  std::string held_id;
  i64 page_under = -1;                       // what is held over its button turns to it
  double page_since = 0;
  std::map<i64, std::string> guesses;
  double guessed_at = 0, asked_at = -9;
  i64 worn_from = -1;
  double worn_at = -9;
  Told pointed;
};
