// An account's four places: a character is chosen, made or deleted here, while he stands in the world beside the panel.
#pragma once
#include "game/door/screen/front_style.h"
#include "game/land/year/folk.h"
#include "game/people/player/screen/figure.h"

class Chooser {
 public:
  std::function<void(i64 place)> pick;
  std::function<void(i64 place, const std::string& race, const std::string& klass)> make;
  std::function<void(i64 place, const std::string& password)> remove;
  std::function<void()> leave;                       // to another account
  std::function<void(const BodyLook&)> preview;      // whom to show

  Chooser(UI& ui, const Folk& folk) : ui(ui), style(ui), folk(folk) {}
  void show_list(const std::string& account, const List& places, bool hacker);  // `hacker`: the account has unlocked that class
  void plan(std::string_view klass);                 // a new character of this class, at the first free place
  void say(const std::string& text, bool good = false) { message = text, is_good = good; }
  void busy(bool on) { waiting = on, since = ui.seconds; }
  void draw();
  Rect panel() const;                                // stands there; what is left of it shows the world
  double hero() const;                               // the middle of what is free for him beside the panel

 private:
  bool locked(size_t of_classes) const;
  bool free(size_t place) const { return place >= places.size() || places[place].map().empty(); }
  bool damaged(size_t place) const { return place < places.size() && places[place]["damaged"].flag(); }  // his file can't be read now
  void refresh();
  void enter();
  void card(const Rect& r, size_t place);
  void choices(Room& room);
  void foot(Room& room);
  void beside(double width);
  /// Of the village: its feast, and the week's tournament at the inn. In the player's language.
  struct News { const Feast& feast; std::string when, about, inn, ends; };
  News news() const;
  void news_card(const Rect& room);
  double news_width() const;
  void news_lines(Room& room);

  UI& ui;
  FrontStyle style;
  const Folk folk;
  List places;
  std::string account, message, password;
  size_t chosen = 0;
  int race = 0, klass = 0;
  bool hacker = false, waiting = false, deleting = false, is_good = false;  // is_good: the message is no fault
  double since = 0, clicked = -1;
  int scrolls = 0;                                   // frames until what can be chosen for a new character comes into view
};
