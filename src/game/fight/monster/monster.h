// A monster's body on the server. Its sources by topic: monster.cpp (made, put to sleep, when it is stepped), mind.cpp (what it
// wants), attacks.cpp (how it strikes), wounds.cpp (what it suffers), death.cpp (how it ends and returns).
#pragma once
#include <memory>
#include <vector>
#include "game/fight/credit/credit.h"
#include "game/fight/duties/duties.h"
#include "game/fight/fighter.h"
#include "game/fight/monster/kinds.h"

struct MobEntry;
struct Spawn;

/// Content that keeps monsters of its own, mostly a Troop: the tower, a raid, a feast. One without an owner belongs to the open
/// world and comes back by itself.
class Owner {
 public:
  virtual ~Owner() = default;
  virtual bool may_strike(const Player&, const Monster&) const { return true; }
  virtual bool holds(const Player& foe, const Monster&) const { return false; }  // it hunts him however far it is from home
  virtual bool pays() const { return true; }  // experience, kreds, drops; without them nobody else hears of its death either
  virtual void fell(Monster&, Fighter* by) {}
};

class Monster final : public Fighter {
 public:
  Monster(Main& main, const Spawn& spawn, i64 number);
  ~Monster() override;

  enum class State : u8 {
    WANDER,  // at peace near its home
    CHASE,   // has a foe, or seeks one that hid
    ATTACK,  // plays a move; the blow lands at its moment
    CHARGE,
    DAZED,   // helpless for `t` seconds
    HOME,    // gave up
    DEAD,
    DORMANT  // under the ground until its owner wakes it
  };

  // ---- who it is
  const i64 number;            // its place in the hub's list, on every program
  const Kind* kind;            // its row, or `own`
  std::unique_ptr<Kind> own;   // a changed copy: an elite's, one with a duty
  int rank = 0;                // Kind::Rank
  double size = 1;             // 1: as large as a man, or a wolf
  std::string elements;
  Owner* owner = nullptr;
  bool elite = false;
  i64 lives = 0;               // deaths and revivals: tells one life of this body from the next
  Map tags;                    // what its owner tells screens of it beside its kind
  bool blocks = false;         // walkers run into it
  bool pressure_armour = false;  // a run's: a third of each blow passes
  i64 gear_def = 0, gear_crit = 0;  // of a camp's beast: taken from each blow; chance of a harder one, per cent
  Contributors contributors;   // of this life

  // ---- how strong it is: as its kind at its level, and what each boost makes of that, in the order in which they came
  struct Boost {
    const char* name;          // "elite", "bounty": whose it is
    std::vector<double> life{};  // factors of its greatest life
    double blows = 1;          // factor of them
  };
  enum class Life : u8 { CUT, IN_STEP, FULL };  // of what it has: no more than the greatest; the same part of it; all of it
  void boost(Boost by, Life then = Life::FULL);  // in place of the one with this name
  void unboost(std::string_view name, Life then = Life::CUT);
  bool boosted(std::string_view name) const;
  double dmg_k = 1;            // what they make of its blows

  // ---- what it does
  State state = State::WANDER;
  vec3 home{0}, goal{0};
  double wait = 0;             // until its next stroll
  double t = 0;                // into the move, charge or daze
  bool struck = false;         // this move's blow was given
  Ref<Player> target;
  double lost_t = 0;           // how long it still searches a foe that hid
  vec3 lost_at{0};
  bool reset_heal = false;     // on its way home, healing, since it was drawn off
  double atk_cd = 0, special_cd = 4, back_run = 0, back_cd = 0;
  i64 atk_i = 0;               // its next blow's turn
  const Kind::Attack* attack = nullptr;  // under way; null: the slam
  double attack_rate = 1;
  dvec3 charge_dir{0};
  bool enraged = false;
  std::vector<vec3> patrol;
  vec3 patrol_off{0};
  size_t patrol_i = 0;

  /// A missile, or a spell on the ground, that lands where its foe stood.
  struct Pending {
    enum What : u8 { KNIFE, ROCK, LASER, BONE, CD, FIRE, FROST, POISON, EMP, SLAM, CURSE };
    double left;               // seconds
    vec3 at;
    double radius;
    i64 damage;
    What what;
    bool missile() const { return what <= CD; }
  };
  std::vector<Pending> pending;

  struct Theft { double flee_t = 0; i64 carry = 0; Ref<Player> from; } theft;  // a thief with somebody's kreds

  // ---- what it suffers
  double poison_clock = 0;     // toward its next bite
  struct Virus { i64 layers = 0; double clock = 0; bool full_spread = false; } virus;
  double charm_speed = 1.4;
  i64 backdoor = -1;           // what it dealt to its own kind for the hacker; below 0: it has none
  struct Guard { double back_in = 0, spark_at = -1; bool up = false; } guard;
  bool wanted = false;         // a bounty is on its head

  // ---- whom it belongs to
  std::vector<Ref<Monster>> minions;
  Monster* chief = nullptr;    // whose follower it is: he calls it, it never comes back by itself
  std::array<bool, 2> summoned{};

  Duty duty = Duty::NONE;
  std::string camp;            // empty: none
  Ref<Monster> protector;      // the shield-bearer that covers it

  bool alive() const override { return state != State::DEAD && state != State::DORMANT; }
  std::string title() const override;
  Monster* monster() override { return this; }
  using Fighter::play, Fighter::play_anew;
  void play(Move move, double rate = 1) { Fighter::play(name_of(move), rate); }
  void play_anew(Move move, double rate = 1) { Fighter::play_anew(name_of(move), rate); }
  double reach() const { return kind->reach(); }
  vec3 over(double metres) const { return position() + vec3(0, float(metres * std::max(1.0, 0.8 * size)), 0); }  // for texts
  u8 marks() const;            // what screens draw on it: see Mark
  MobEntry entry() const;      // how screens are told of it

  // ---- monster.cpp
  void step(double dt);        // one physics step, or two at once while it is idle
  bool far = false;            // nobody is near enough to see it: it isn't stepped
  void sleep();
  void solid(bool on);         // whether bodies run into it

  // ---- mind.cpp
  void think(double dt);
  void go(dvec3 way, double speed, Move move, double rate);  // `way`: a unit vector on the ground
  void slide(double dt);
  void aggro(Fighter* who);    // takes him on and calls its like
  void lose(const Player& who);  // he hid: it searches where he was
  void charm(Player& by, double seconds, double factor, double speed);
  void end_charm();

  // ---- attacks.cpp
  i64 damage();                // of one plain blow now
  void lay(const vec3& at, double radius, i64 damage, Pending::What what, double delay);
  void begin_attack();
  void attacking(double dt);
  void charging(double dt, double speed);
  void land_pending(double dt);

  // ---- wounds.cpp
  void take_damage(i64 damage, Fighter* from) override;
  void afflict(Affliction what, double seconds, i64 damage = 0, Fighter* from = nullptr) override;
  void stack_poison(i64 damage, double seconds, Fighter* from) override;
  void freeze(double seconds, double factor);
  void mark(double seconds, double factor);
  void add_virus(i64 layers, i64 damage, Fighter* from);
  void double_virus();
  void chain_burst(Player& from, double factor);
  void expose(Player& from, double seconds, double factor);
  void lag(double seconds);
  void open_backdoor(Player& by, double seconds);
  void run_statuses(double dt);
  void shut_backdoor();        // its payload bursts on those about it
  bool refuses(const Player* by) const;  // he has no part in the run that it belongs to
  bool offline() const;        // a machine without power
  double dark_k() const;       // what a blackout makes of a glitch's speed and blows

  // ---- death.cpp
  void die(Fighter* by);
  void fall(Player& by);       // at once, whatever life it has left
  void rise(const vec3& at);   // there, whole and ready to fight: a herald or its chief calls
  void call_followers();
  void come_back();            // whole, at its home
  void forget_life();          // whatever its body has kept of an earlier one
  void return_later();

  /// Bits of `marks`, as they travel.
  enum Mark : u8 { CHILLED = 1, ROOTED = 2, WOUNDED = 4, GUARDED = 8, MARKED = 16, FROZEN = 32, WANTED = 64, OFFLINE = 128 };

 private:
  void reckon(Life then);
  std::vector<Boost> boosts;
};
