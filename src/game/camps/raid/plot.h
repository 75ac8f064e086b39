// Server: one of the far plots on which camps are raided, and its run. The camp is laid out there with walls and snares, its monsters
// are monsters as everywhere, with their duties and gear; whoever breaks its Heart in time has won. A fortress is three such camps.
#pragma once
#include "game/camps/raid/messages.h"
#include "game/camps/raid/recorder.h"
#include "game/camps/raid/settlement.h"
#include "game/fight/runs/run.h"
#include "game/land/places/raid/plots.h"

class RaidPlot {
 public:
  struct Ended {
    bool won = false;
    std::string why;                       // "heart" "time" "fell" "left" "gone"
    std::vector<bool> broken;              // its camps, as far as he came
    std::vector<Replay> fights;            // those that were recorded
  };
  /// Told once of each raid, while its raider still stands where it ended; he is null when he can't be paid any more. Gives the kreds
  /// that he gets for it.
  using Over = std::function<i64(Player*, const RaidTarget&, Ended)>;
  RaidPlot(Main& main, int slot, Over over);

  void begin(Player& by, RaidTarget whom);
  bool is_his(const Player& p) const { return run.on && raider == &p; }
  void give_up() { run.end(Run::End::STOPPED); }
  void left_world();                       // he is about to: it is settled while he is still here
  const RaidTarget& against() const { return target; }

  /// A guard of a camp as it fights, with what its things have suffered by the record. Null when no more fit in.
  static Monster* wake(Troop& troop, const Guard& g, const Camp& record, const vec3& at);

  const int slot;
  Run run;
  Tasks& tasks = run.tasks;

 private:
  struct Defender { Ref<Monster> body; vec3 was{0}; };
  struct Snare { vec3 at; double ready = 0; };
  static Task<> fight(RaidPlot& of);
  void lay();                              // the next of its camps
  void clear();
  void camp_over(bool broken, const char* why);
  void finish(bool won, const char* why);
  void lead_round();                       // monsters that stand behind a wall
  void spring();
  void tell(bool layout) const;
  void say_all() const;                    // for --shotlog
  std::string where(const Fighter& f) const;
  bool holds(const Player& p) const;
  Troop::Rules rules(std::string camp) const;
  vec3 place(double x, double z, double y = 0) const { return vec3(raid::origin(slot) + dvec3(x, y, z)); }
  i64 standing() const { return std::count_if(defenders.begin(), defenders.end(), [](const Defender& d) { return d.body && d.body->alive(); }); }

  Main& main;
  const Over over;
  const bool logged;
  Ref<Player> raider;
  RaidTarget target;
  std::vector<bool> broken;                // of its camps, those that are over
  std::vector<Replay> fights;
  bool settled = true;
  double until = 0;                        // on the hub's clock, like all times here

  // the camp that stands there now
  std::vector<Solid> walls;
  std::optional<Troop> guards, heart_alone;  // the Heart is in no camp: nobody heals or raises it
  std::vector<Defender> defenders;
  Ref<Monster> heart;
  std::vector<Snare> snares;
  std::optional<RaidRecorder> record;
};
