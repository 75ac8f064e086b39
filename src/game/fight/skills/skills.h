// A character's skills: nine slots, of which one at a time is under way, and what they leave in the world. Each class has a source
// of its own; skills.cpp begins them, runs the one under way and what stays behind.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>
#include "game/fight/skills/missiles.h"
#include "game/fight/skills/shots.h"

class Monster;
struct SkillRow;

/// A place on the ground that strikes whoever stands in it and helps his own, twice a second. A rift only pulls, and bursts at its end.
struct GroundZone {
  enum Kind : u8 { RAIN, SANCTUARY, BLIZZARD, FIREWALL, WAR, BIND, LIFE, ORBIT, RIFT } kind;
  vec3 at;
  dvec3 axis{0};         // along a wall
  double radius, reach;  // of foes, of allies; 0: none. Half a wall's length
  double part;           // of life that allies regain in a second; by which a war totem makes them strike harder
  double left, next;     // seconds
  i64 harm;
  int tier;
};
struct VenomCloud {
  vec3 at;
  double radius, left, next;
  i64 harm;
  int tier;
};
struct Trap {
  vec3 at;
  double left;
  i64 harm;
  double hold;
  int tier;
  hybrids::Carried carried;
};

class Skills {
 public:
  explicit Skills(Player& me) : shots(me), me(me) {}
  Shots shots;
  const SkillRow* row(int slot) const;  // null for a slot without a skill
  double full_pause(int slot) const;    // seconds until it may be used again

  // ---- server
  /// Why not; empty when it began, or can't now for reasons he sees himself.
  std::string use(int slot);
  void step(double dt);           // the one under way, in place of all else that he does
  void tick(double dt);           // what of his is on its way, and states of his class
  void reward_exploit();          // a monster died that his backdoor held, or that he exposed
  void call_wolf(double seconds, double power);
  void call_guardian(double seconds, double power);
  /// What he healed or his ward stopped is light, for a protector: his next holy strike lets it go.
  void gather_light(i64 amount);
  i64 spend_light(Fighter& on);
  void lose_light();

  int under_way = -1;             // the slot; -1: none
  i64 uses = 0;                   // of all skills: tells one from the next
  std::array<double, 9> pause{};  // seconds until each may be used again
  std::vector<InFlight> in_flight;
  std::vector<GroundZone> zones;
  std::vector<VenomCloud> clouds;
  std::vector<Trap> traps;

 private:
  friend struct Cast;
  std::string refusal(int slot, Fighter* foe) const;
  void run_zones(double dt);
  void run_clouds(double dt);
  void run_traps(double dt);
  void run_companions(double dt);
  std::optional<vec3> strikes_beside(Condition who, double& next, double every, double dt);
  void tell_light();

  Player& me;
  // of the skill under way
  double t = 0;
  int done = 0;                   // moments that have passed
  vec3 to{0};                     // where it carries him
  Ref<Fighter> aim;
  bool was_hidden = false;
  std::vector<Ref<Fighter>> met;  // whom it has swept along, or cut
  double way = 0;                 // of a beam, radians

  double wolf_bite = 0, guardian_blow = 0;  // seconds until the next
  i64 light = 0;
  int light_told = 0;
};

/// One step of the skill under way, for those that know what it does.
struct Cast {
  Player& me;
  Skills& skills;
  const SkillRow& row;
  int slot, tier;
  double power, dt, t;
  bool first, now;                // its first step; the one on which its moment falls
  Fighter* foe;                   // within 18 m

  /// True on the one step that reaches this moment.
  bool at(double moment) const { return t - dt < moment && moment <= t; }
  int& done() const { return skills.done; }
  vec3& to() const { return skills.to; }
  Ref<Fighter>& aim() const { return skills.aim; }
  bool& was_hidden() const { return skills.was_hidden; }
  std::vector<Ref<Fighter>>& met() const { return skills.met; }
  double& way() const { return skills.way; }
  void restart() const { skills.t = 0; }

  /// Toward where it carries him, between two moments, at most so many metres a second.
  void carry(double from, double until, double top) const;
  vec3 ahead(double metres, double up = 0) const;
  vec3 forward() const;
  Fighter* picked(double reach) const;  // his picked foe when within reach, else the nearest
  Fighter* kept() const;                // whom it was aimed at when it began; if he is gone, whoever is there now
  std::vector<Ref<Fighter>> foes(double reach) const;  // living ones, by distance in space, nearest first
  std::vector<Player*> allies(double reach) const;     // himself, too
  void throw_bolt() const;                             // at his foe; it bursts
  void lay(GroundZone::Kind kind, const vec3& at, double radius, double seconds, double first) const;
  /// What he drew from foes comes back to him: a share of it, at most so much of his life.
  void drink(i64 dealt, double part, double most) const;
};

/// True when the skill is over. Each class's kinds are in its own source.
bool warrior_skill(const Cast& c);
void hunter_skill(const Cast& c);
void mage_skill(const Cast& c);
void protector_skill(const Cast& c);
void assassin_skill(const Cast& c);
void hacker_skill(const Cast& c);
void reaper_skill(const Cast& c);
void totem_skill(const Cast& c);
void summoner_skill(const Cast& c);
void intruder_skill(const Cast& c);

/// Living foes about a place, nearest first: named before any of them is struck.
std::vector<Ref<Fighter>> foes_about(Player& me, const vec3& at, double radius);
std::vector<vec3> places(const std::vector<Ref<Fighter>>& all);
/// A line in the log of a server that was started with --shotlog.
void shot_log(const Player& p, const std::string& what);
/// Whether somebody can be dragged from his place: no chief, and nothing that never walks.
bool can_drag(Player& by, Fighter& foe);
/// Pulled, thrown or carried over the ground toward a place: he slides, and stops at what stands in his way.
void drag(Fighter& foe, const vec3& to);
/// Where one stands there: on the ground, or on the floor of a tower.
vec3 floor_at(const Main& main, const vec3& place, double up = 0);
/// Whom a beam of his would bind now; null for nobody.
Player* beam_ally(Player& me, double reach);
/// How far along the ground line from a to b somebody stands, 0 to 1; below 0: beside it.
double along_line(const vec3& who, const vec3& a, const vec3& b, double width);
