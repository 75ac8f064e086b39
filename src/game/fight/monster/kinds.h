// The sorts of monsters: one row each, the same on servers and screens. Every monster of a kind reads the same row.
#pragma once
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include "game/fight/monster/moves.h"

class Random;

struct Kind {
  enum Rank { ORDINARY, STRONG, CHIEF };
  enum Style : u8 {
    MELEE,    // closes in and strikes
    CHARGER,  // the same, and rushes at a foe some metres away
    RANGED,   // keeps its range and throws
    CASTER,   // keeps its range and casts
    BOSS,     // slams the ground about it, otherwise fights close
    NONE      // never moves, never strikes
  };
  enum Spell : u8 { FIRE, FROST, POISON, EMP };
  enum Missile : u8 { KNIFE, ROCK, LASER, BONE, CD };

  struct Attack {
    Move move;
    double factor = 1;  // of its damage()
  };
  /// Its blows, one after another and then from the first again. THROW sends its missile, CAST lays its spell.
  class Attacks {
   public:
    constexpr Attacks(std::initializer_list<Attack> all) { for (const Attack& a : all) list[count++] = a; }
    constexpr const Attack& operator[](i64 turn) const { return list[turn % count]; }
    constexpr const Attack* begin() const { return list; }
    constexpr const Attack* end() const { return list + count; }
    constexpr int size() const { return count; }

   private:
    Attack list[3]{};
    int count = 0;
  };
  /// What it shows while it stands, strolls and runs.
  struct Gait { Move idle = Move::IDLE, walk = Move::WALK, run = Move::RUN; };

  enum Shape : u8 {
    HUMAN,   // the hero's bones in an outfit
    QUAD,    // a beast on four legs
    SUBNET,  // a model of the expeditions, the subnet or the camps
    D77,     // a program of District 77
    D77_ZERO, SLIME, PLAYER_GHOST, GLITCH_CORE, METEOR, TOTEM, DRONE, TURRET  // drawn by the game itself
  };
  /// How it is drawn. Its shape and scale are also those of its body.
  struct Look {
    Shape shape;
    const char* model = "";     // outfit or model; empty for an outfit: m_ and the kind's key
    double scale = 1;
    const char* folder = "subnet";  // of a SUBNET model, in assets/
    const char* fallback = "";  // the outfit while its own isn't made
    const char* weapon = "";
    Color color{};              // of a slime
    Color tint{};               // over all but a human's head
    std::optional<Color> veil{};    // see-through and glowing all over
    std::optional<Color> accent{};  // District 77's light along its edges
    double floats = 0;          // metres over its body's feet: it hovers
    double height = 1.8, ring = 0.9, hover = 0.35;  // a program's, metres: tall, radius of its light on the ground, over it
    bool legs = false;          // a program that walks
    bool obsidian = false;      // of black glass
    double glow = 1.6, rim = 0.45;  // of black glass
    double label_height = 0;    // of its name, metres over its feet; 0: by its size
  };

  const char *key, *name;
  const char* elements;      // one or two letters, the main one first; see fight/elements
  double hp, dmg;            // factors of max_hp() and damage()
  double speed;              // running, in units of a player's run; 0: it never moves
  double sight;              // metres from which it notices somebody
  int rank;                  // ORDINARY, STRONG, CHIEF
  double xp;                 // weight of the experience that it pays
  Style ai;
  Attacks attacks;
  Look look;
  bool social = false;       // calls its like when it is roused
  double range = 10;         // metres that RANGED, CASTER and caster_boss keep
  Spell spell = FIRE;
  Missile proj = KNIFE;
  const char* minion = "";   // the kind of a chief's three followers
  bool caster_boss = false;  // a BOSS that keeps its range and casts
  bool charges = false;      // rushes as a CHARGER does
  bool machine = false;
  double alarm = 0;          // metres from which machines come when it is roused
  double guard = 1;          // share of a blow that passes while its guard is up; 1: it has none
  double guard_back = 8;     // seconds until a broken guard is up again
  double own_reach = 0;      // metres; 0: by its size
  bool poison = false;       // its close blows poison
  bool thief = false;        // takes kreds and runs
  bool world = false;        // the Titan
  Gait gait{};

  /// Its key begins so: "d77_", "ro_" and the like tell where it belongs.
  constexpr bool in(std::string_view start) const { return std::string_view(key).starts_with(start); }
  i64 max_hp(i64 level, double test = 1) const;  // `test`: what --mobhp= makes of every life
  i64 damage(i64 level, double draw) const;      // of a plain blow; `draw` from 0.85 to 1.15
  i64 damage(i64 level, Random& chance) const;
  i64 kreds(i64 level, i64 roll) const;          // that its death pays; `roll` from 30 to 70
  std::string model() const;                     // the name of its outfit or model
  double size() const;                           // 1: as tall as a man, or a wolf
  double reach() const;                          // of its close blows, metres
  /// The row of an elite of this kind. Its life and blows grow by ELITE_HP and ELITE_DMG, too.
  Kind elite() const;
  static constexpr double ELITE_HP = 2.6, ELITE_DMG = 1.35;
};
/// All, in the order in which they are shown.
extern const std::span<const Kind> KINDS;

/// The row of a key; null for what is none.
const Kind* find_kind(std::string_view key);
/// The same, but an unknown key is a wolf's.
const Kind& kind_of(std::string_view key);
/// For players; of an unknown key the key itself.
std::string kind_name(std::string_view key);

/// When an attack lands and when it is over, seconds from its start. `length`: of its clip, seconds.
struct AttackTimes { double lands, ends; };
AttackTimes attack_times(const Kind& kind, Move move, double length, double rate = 1);
