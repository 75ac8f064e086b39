// A raid on its raider's screen: the camp stands round him, a bar tells of time, Heart and guards, and a card how it ended.
#pragma once
#include "game/camps/camp/screen/camp_art.h"
#include "game/camps/raid/messages.h"
#include "game/ui/maps/screen/maps.h"

struct Mob;

class RaidView {
 public:
  explicit RaidView(Screen& screen);
  const s_raid* now() const { return raid ? &*raid : nullptr; }  // null: he is in none
  const Mob* heart() const;
  std::string title() const;

 private:
  void hear(const s_raid& m);
  void stand(const Layout& layout);
  void clear();
  void draw_bar(Room& room);
  void draw_gates(const Rect& r) const;
  void draw_end();
  Rect end_card() const;
  Maps::Plan plan(const Rect& box) const;
  double left() const;                 // seconds

  Screen& screen;
  UI& ui;
  std::optional<s_raid> raid;          // with the layout that was told last
  double heard_at = 0, dark = 0;       // dark: how much of the world is hidden while another comes in
  std::optional<CampArt> art;
  std::vector<Solid> walls;
  const draw::Air air = CampArt::air();
  std::optional<s_raid> end;           // how the last one went, as long as it is shown
  double ended_at = 0;
};

/// For trials: with --raidauto he fights his way to each Heart; --raidauto=10 also asks the Hotarnic for that raid.
void add_raid_trials(Screen& screen, const RaidView& raid);
