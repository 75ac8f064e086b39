// The card of a monster that the player asked about by a right click: who it is, how dangerous, and what it may leave.
#pragma once
#include "engine/base/joined.h"
#include "game/fight/skills/screen/picked.h"
#include "game/things/loot/odds.h"
#include "game/ui/screen/ui.h"

class Screen;

class MonsterCard {
 public:
  MonsterCard(Screen& screen, Mobs& mobs, const PickedFoe& picked);
  /// At its foot: what one can do with that monster. Each takes from the room what it needs; a button may stand there.
  Joined<std::function<void(Room&, const Mob&)>> foot;
  /// What the player knows of it more than others: a line in place of its level.
  Joined<std::function<std::string(const Mob&)>> known;
  void shut() { show(nullptr); }
  bool asked() const { return number >= 0; }

 private:
  void hear(const Event& e);
  void show(const Mob* m);         // null: puts it away
  const Mob* now() const;          // the one that it is about, while that is in sight
  void step(double dt);
  void draw(Room& below);
  void write(Room& room, const Mob& m);
  void write_elements(const Rect& r, std::string_view letters, i64 level);
  void draw_things(const Rect& r);
  void write_materials(Room& room);
  void add_trials();

  Screen& screen;
  Mobs& mobs;
  const PickedFoe& picked;
  i64 number = -1;
  double since = 0, clear = 0;     // seconds since it was asked for; how clearly it is seen, 0 to 1
  LootOdds odds;
  vec2 pressed_at{0};              // by the right button
  double pressed = -1;
};
