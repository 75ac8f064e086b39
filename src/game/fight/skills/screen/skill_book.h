// The windows in which a character's skills grow: the book with those of his class and path, and the one of his subclass.
#pragma once
#include "game/fight/skills/screen/skill_bar.h"
#include "game/ui/windows/screen/windows.h"

struct SubclassRow;

class SkillBook {
 public:
  SkillBook(Screen& screen, SkillBar& bar);

 private:
  static constexpr double SKILL = 58;  // the height of one; where it is narrow, it tells as much in one line more
  static double height(const Rect& room) { return room.w < 460 ? SKILL + 15 : SKILL; }
  Windows::Pane& add(const char* name, const char* action, const char* other, void (SkillBook::*what)(Room&));
  void draw(Room& room);
  void draw_paths(Room& room);    // to choose from
  void draw_path(Room& room);     // the chosen one
  void draw_subclass(Room& room);
  void draw_crafts(Room& room);   // the same for subclasses
  void draw_craft(Room& room, const SubclassRow& mine);
  /// One skill: what it is now, and what raises it.
  void draw_skill(const Rect& r, int slot, const std::string& title, bool levels);
  void draw_points(Room& room);
  bool draw_card(const Rect& r, const char* name, Color color, bool open, bool armed);
  void ask(const char* what, i64 n);
  bool at_smith() const;

  Screen& screen;
  SkillBar& bar;
  Windows::Pane *book = nullptr, *craft = nullptr;
  std::array<std::string, 2> titles;
};
