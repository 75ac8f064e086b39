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
  const int slot, expedition = slot / expeditions::SLOTS;
  const Venture& venture = Venture::of(expedition);

  void open(Player& by, std::vector<std::string> others);
  /// He takes part in its run, or may yet come in.
  bool expects(const Player& p) const { return run.on && names(p); }
  bool holds(const vec3& at) const { return expeditions::footprint(at.x, at.z) == slot && std::abs(at.y - expeditions::FLOOR) < 15; }
  s_expedition told(const Player& to) const;
  vec3 rises_at() const { return vec3(expeditions::in_room(slot, room, -14, -3)) + vec3(0, 0.15f, 0); }

  // Each gives a line for him.
  std::string join(Player& p);
  std::string begin(Player& by);
  std::string use_device(const Player& by);
  std::string light_seal(const Player& by, int choice);
  void leave(Player& p);
  void tell_all() const;
  /// The part of a guardian's life that comes back every four seconds.
  static double healing(Venture::Rule rule, int room, bool device, i64 drones);

  Run run;
  Tasks& tasks = run.tasks;

 private:
  struct Laid {
    Hazard hazard;
    double strikes_at;  // on the hub's clock
  };
  static Task<> rooms(ExpeditionCopy& of);
  static Task<bool> fight(ExpeditionCopy& of);  // false: it was lost
  void settle(const Player& leader);
  void wake();
  void threaten();              // ten times a second, while they fight
  void strike(const Hazard& h, const std::vector<Player*>& alive, const Arena& arena);
  void lay(const std::vector<Player*>& alive, const Arena& arena);
  void heal();
  void switch_on();
  void pay();
  void show_gates();
  bool names(const Player& p) const;
  bool leads(const Player& p) const;
  bool in_arena(const vec3& at) const { return Arena::of(slot, room).holds(dvec3(at)) && std::abs(at.y - expeditions::FLOOR) <= 6; }
  dvec3 place(double x, double z) const { return expeditions::in_room(slot, room, x, z); }

  Main& main;
  const Tell tell;
  std::vector<std::string> called;  // for whom it was opened and who haven't come in
  int room = 0, lit = 0;            // lit: the temple's seals, in their order
  bool begun = false, fights = false, done = false, device = false, other_side = false;
  i64 laid = 0, bolts = 0;
  std::string token;                // of the atlas
  std::vector<Laid> hazards;
  double next_hazard = 0, next_pulse = 0;
};
