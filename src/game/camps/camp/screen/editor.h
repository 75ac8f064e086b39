// The window "camp", in which somebody lays out his camp, or a gate of his fortress. It shows what the server will take: a piece can't be
// put or drawn to where none may stand, and whom the camp's power no longer holds is red.
#pragma once
#include "game/camps/camp/screen/camp_stage.h"
#include "game/camps/messages.h"
#include "game/hub/screen/known.h"
#include "game/ui/windows/screen/windows.h"

class CampEditor {
 public:
  CampEditor(Screen& screen, const Known<s_hotar>& camp);
  /// In place of the Hotarnic's window, to which he comes back. -1: the camp itself.
  void open(i64 of_gate = -1);

 private:
  void take_news();                     // what the server keeps, unless he has changed something since
  void draw(Room& room);
  void draw_plot(const Rect& r, bool with_changes);
  void hear(const Touch& t);
  void draw_marks(const Touch& t, const Rect& r);
  void draw_side(Room& room, bool with_changes);
  void draw_herd(Room& room);
  void draw_buildings(Room& room);
  void draw_changes(Room room);         // what can be done with the one that is picked
  void tag(vec2 at, std::string_view words, Color color);
  void choose(const Piece& p);
  void put(dvec2 at);
  void save();
  i64 piece_at(vec2 at) const;          // -1: none
  i64 count(std::string_view what) const;
  i64 spent() const;
  i64 budget() const;
  const Herd& herd() const;

  Screen& screen;
  UI& ui;
  const Known<s_hotar>& camp;
  CampStage stage;
  Windows::Pane& pane;
  Clip wood, light;                     // heard when something is put there
  std::string title;
  i64 gate = -1, news = 0;
  Layout layout;
  std::set<i64> elsewhere;              // monsters that stand at other gates
  std::optional<Piece> tool;            // what the next press puts there
  i64 picked = -1;
  int page = 0;
  bool changed = false, grabbed = false, returns = false;
  vec2 pressed_at{0};
  double dragged = 0, saved_at = -9, laid_at = 0;  // how far the pointer went since it pressed; by `ui.seconds`
};
