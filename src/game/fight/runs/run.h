// Server: one run after another of a closed place: who takes part, its stages, and every way in which it ends. The crypt, the tower, an
// expedition's copy and a raid's plot each have one Run for the program's whole life.
//
//   Run run{main, {.inside = [this](const Player& p) { return in_cave(p); }, .empty = 5, .rests = 40, .ended = [this](Run::End how) { shut_gates(); }}};
//   if (run.ready() && somebody_in_the_hall()) run.begin(run.inside(), stages(*this));
//
//   Task<> Crypt::stages(Crypt& of) {                       // waits, and ends with the run
//     for (const Wave& w : WAVES) {
//       of.call(w);
//       while (of.run.troop.up()) co_await after(0.2);
//     }
//     of.pay();                                             // the run stays until everybody has left, or somebody ends it
//   }
#pragma once
#include "game/fight/monster/troop.h"
#include "game/hub/main.h"

class Run {
 public:
  enum class End : u8 { LEFT, FELL, TIME, WON, STOPPED };  // nobody is inside; only fallen are; its time is over; the rest says who ends it
  struct Rules {
    std::function<bool(const Player&)> inside;
    bool open = true;                           // whoever comes in later takes part
    bool fallen_count = false;                  // as being there
    double empty = 5, rests = 0;                // seconds without anybody until it ends, and from then until the next may begin
    std::function<void(Player&)> joined{};      // he came later
    std::function<void(End)> ended{};           // once, whatever ended it: its waits are over, its monsters sleep
    std::function<void()> rested{};
    Troop::Rules troop{};
  };
  Run(Main& main, Rules rules);

  bool ready() const { return !on && main.clock >= rests_until; }
  void begin(const std::vector<Player*>& party, Task<> stages);
  /// These alone take part from now on, and level and size are theirs: for a run in which a party gathers before its first stage.
  void settle(const std::vector<Player*>& party);
  void end(End how) { if (on) ends = how; }     // with the next tick: also for its own stages to say
  void lasts(double seconds) { until = main.clock + seconds; }  // from now on; also anew for each stage

  bool on = false;
  i64 level = 1, size = 0;                      // of those who began it, or were settled on: the highest, how many
  double began = 0;                             // on the hub's clock, like all times here
  double seconds() const { return main.clock - began; }
  double rest_left() const { return std::max(0.0, rests_until - main.clock); }

  struct Member { std::string key, label, klass; };  // key: as Realm knows him
  std::vector<Member> party;                    // in the order in which they came; nobody's once `ended` was told
  bool takes_part(const Player& p) const;
  void add(Player& p);                          // where not whoever comes in takes part
  void remove(std::string_view key) { std::erase_if(party, [&](const Member& m) { return m.key == key; }); }
  /// Those who stand in it now, members or not; of the fallen only when asked.
  std::vector<Player*> inside(bool fallen = true) const;
  std::vector<Player*> members(bool fallen = true) const;  // of these, who takes part
  Player* nearest(const vec3& at) const;        // of those who stand in it alive; null: none does
  void tell(const std::string& text) const;     // all members who play here, wherever they stand

  Main& main;
  Troop troop;
  Tasks tasks;                                  // whatever waits in it

 private:
  void step(double dt);
  void watch();
  const Rules rules;
  std::optional<End> ends;
  double until = INFINITY, empty_since = -1, rests_until = 0;
  bool resting = false;
};
