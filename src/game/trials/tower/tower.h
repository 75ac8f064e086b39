// The demon tower: one climb for everybody inside. Each floor sets a task, opens the veil on its ramp and pays; a lift brings back up
// whoever has been there before.
#pragma once
#include <set>
#include "game/fight/effects/show.h"
#include "game/fight/runs/run.h"
#include "game/hub/posted.h"
#include "game/people/player/reached.h"

struct s_tower {
  std::vector<bool> open;    // its veils
  bool runs = false;
  i64 floor = 0, next = 0;   // under way, 0 between floors; the one that begins next
  std::string goal, kind;
  std::vector<vec3> relics;  // still to be found
  double until = 0;          // seconds left to hold out
  bool stands = false;       // that clock: nobody is up there
  static constexpr Wire wire{"s_tower", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("open", m.open, 20);
    f("run", m.runs);
    f("floor", m.floor, 0, 20);
    f("next", m.next, 0, 21);
    f("goal", m.goal, 200);
    f("relics", m.relics, 12);
    f("kind", m.kind, 16);
    f("until", m.until, 0, 3600);
    f("stands", m.stands);
  }
  bool holds_out() const { return floor > 0 && kind == "waves"; }
  s_tower steady() const {
    s_tower same = *this;
    if (holds_out()) same.until = 0, same.goal.clear();
    return same;
  }
};

struct Lifted {  // the tower's lift carries him up
  double who = 0, seconds = 0;
  static constexpr Fx fx{"lift"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("seconds", m.seconds, 0, 60); }
};

/// Server: only on the program that owns the Valley.
class Tower {
 public:
  static constexpr const char* NAME = "Turnul Demonilor";
  static constexpr i64 LIFT_STOPS[] = {6, 11, 16};
  /// Whether he stands on the lift's circle in the hall; screens ask it, too.
  static bool on_lift(const TowerShape& shape, const vec3& at);

  /// Both roles: nobody sees or strikes through its walls.
  static void wall_in(Main& main);

  explicit Tower(Main& main);
  Main& main;
  Run run;
  Tasks& tasks = run.tasks;
  i64 floor = 0, next = 1;   // under way, 0 between floors; the one that begins next
  std::vector<vec3> relics;  // still to be found
  std::string goal() const;  // for people
  std::string lift(Player& p);

 private:
  struct Floor;
  static const Floor FLOORS[];
  static Task<> climb(Tower& of);
  static Task<> ride(Player& p, double from, i64 floor);
  const Floor& task() const;
  void start();
  void begin();                    // the next floor
  bool fought(double dt);          // its task is done
  void finish();
  bool reached() const;            // somebody stands in its room
  bool held() const;               // somebody is up there
  bool faces(const Player& p) const;  // its monsters: also on the ramp, down which they come
  i64 up(bool totems) const;       // how many live
  vec3 spot(double angle, double far, double up) const;
  vec3 post(i64 i, i64 n) const;   // of its monsters
  void call();                     // its monsters, or more of them
  void stand(const char* kind, const vec3& at);
  i64 highest() const;             // level of those inside now
  void find_relics();
  void bring_back();               // who has left the floor
  std::vector<Player*> climbers() const;  // who stood on this floor while its task ran, also who has fallen there
  void pay(Player& p) const;
  void praise() const;
  s_tower told() const;

  i64 level = 1;                   // with which the floor began
  double lasts = 0, more_at = 0;   // seconds of its task, and of these when more monsters come
  std::set<std::string> stood;     // on this floor since it began, as Realm knows them
  double held_at = 0;              // when somebody was last up there, on the hub's clock
  double listed_at = 0;            // in the log of a trial
  std::string token;               // of the atlas
  Posted<s_tower> state;
};
