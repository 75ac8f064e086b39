// The smith's anvil: a thing is laid there, and he raises it by a step, with the player's clicks on the hammer's beats; at +9 it
// evolves, or takes its next form in a ritual. While he works the window is the whole screen.
#pragma once
#include "game/things/counters/smith.h"
#include "game/things/smith/screen/anvil_scene.h"
#include "game/things/smith/screen/hammer_game.h"
#include "game/things/smith/screen/smithy.h"
#include "game/ui/screen/ui.h"

class BagWindow;

class AnvilWindow {
 public:
  AnvilWindow(Screen& screen, BagWindow& bag);

  void put(i64 place);                      // what the player has there (of requests) is laid on the anvil
  void begin();                             // asks for the rhythm game
  bool at_work() const { return state >= GAME; }  // nothing else hears the player
  const std::string& thing() const { return id; }  // on the anvil; empty: none
  bool shows_result() const { return state == RESULT; }
  std::function<void()> plays;              // a trial's fingers: called in each frame of a game
  HammerGame rhythm;
  double now() const;                       // milliseconds since the smith began

 private:
  enum State { PLACE, ASKED, GAME, RITUAL, WAIT, RESULT };

  bool hear(const Event& e);
  void hear(const s_anvil& m);
  void start(const Map& told, State as);
  void end(const Map& told);
  void report(const List& offsets);
  void close();                             // back beside the bag
  void follow();                            // a thing that was moved
  void drop_in_world(const Person& who);
  void frame(double dt);
  void work();
  void clear();
  const Person* smith() const;

  // anvil_panel.cpp: beside the bag
  void draw_panel(const Rect& all);
  void draw_slot(const Rect& r);
  void draw_help(Room& room);
  void draw_step(Room& room);
  void draw_chance(const Rect& r, i64 chance);
  void draw_evolution(Room& room);
  void draw_form(Room& room);
  void keep_near(Room& room, double buttons);
  bool main_button(Room& room, std::string_view words, bool can);

  // anvil_views.cpp: the whole screen
  void draw_view();
  void draw_game(vec2 all);
  void draw_ring(vec2 at);
  void draw_boxes(const Rect& r);
  void draw_ritual(vec2 all);
  void draw_result(vec2 all);

  Screen& screen;
  BagWindow& bag;
  Smithy smithy;
  AnvilScene scene;
  State state = PLACE;
  i64 place = -1;                           // of the thing, as requests name it; -1: none
  std::string id;
  double cramped = 0;                       // by how much its slot is smaller, so that the buttons have room
  struct { i64 sid = -1, chance = 0, form = 0; } session;  // form: that a ritual seeks; 0: a game
  double since = 0;                         // when the state began, on the hub's clock
  double began = 0;                         // the game or ritual
  double deaf_until = 0;                    // on the hub's clock, to presses
  Hammering blows;
  Map result;
  std::unique_ptr<Canvas::Held> covers;     // the HUD, in this frame
};
