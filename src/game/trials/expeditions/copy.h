// Server: one of the closed places in which expeditions are played, and its run. Each of the three rooms has a fight, which somebody
// begins at its console; when all have fallen it may be begun anew.
#pragma once
#include "game/fight/runs/run.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/trials/expeditions/messages.h"
#include "game/trials/expeditions/ventures.h"

class ExpeditionCopy {
 public:
  using Tell = std::function<void(const Player&)>;
  /// `tell`: his screen shows another state than it should.
  ExpeditionCopy(Main& main, int slot, Tell tell);
  const int slot, expedition = slot / subnet::SLOTS;
  const Venture& venture = Venture::of(expedition);

  void open(Player& by, std::vector<std::string> others);
  /// He takes part in its run, or may yet come in.
  bool expects(const Player& p) const { return run.on && names(p); }
  bool holds(const vec3& at) const { return subnet::footprint(at.x, at.z) == slot && std::abs(at.y - subnet::FLOOR) < 15; }
  s_expedition told(const Player& to) const;
  vec3 rises_at() const { return vec3(subnet::in_room(slot, room, -14, -3)) + vec3(0, 0.15f, 0); }

  // Each gives a line for him.
  std::string join(Player& p);
  std::string begin(Player& by);
  std::string use_device(Player& by);
  void leave(Player& p);

  Run run;
  Tasks& tasks = run.tasks;

 private:
  struct Hazard {
    dvec3 at;
    double radius, strikes_at;  // on the hub's clock
    bool strip = false;         // across the room, 4 m wide, in place of a circle
    bool hits(const vec3& p) const;
  };
  static Task<> rooms(ExpeditionCopy& of);
  static Task<bool> fight(ExpeditionCopy& of);  // false: it was lost
  void wake();
  void threaten();              // ten times a second, while they fight
  void lay(const Player& under);
  void heal();
  void pay();
  void show_gates();
  bool names(const Player& p) const;
  void tell_all() const;
  bool in_room(const vec3& at) const;
  dvec3 place(double x, double z) const { return subnet::in_room(slot, room, x, z); }

  Main& main;
  const Tell tell;
  std::vector<std::string> called;  // for whom it was opened and who haven't come in
  int room = 0;
  bool begun = false, fights = false, done = false, device = false;
  std::vector<Hazard> hazards;
  double next_hazard = 0, next_pulse = 0;
};
