// How a body travels: a record of whole numbers, the same fields for writing and reading. The layout is the wire's.
#pragma once
#include <array>
#include <string>
#include <vector>
#include "engine/base/value.h"

/// A character as screens are told of him.
struct PlayerRecord {
  bool own = false;  // for his own screen: exact, and with what only he may know
  i64 id = 0;
  vec3 position{0};
  double facing = 0;
  std::string anim = "idle";
  double rate = 1;
  i64 seq = 0, hp = 0, max_hp = 0, level = 0, xp = 0, kreds = 0, kills = 0;
  u8 state = 0;  // bits: see below
  i64 energy = 0;
  std::array<u16, 6> items{};  // catalogue numbers in the order of the slots
  std::string name, race, klass;
  u8 hidden = 0;               // a bit for each slot that isn't shown
  i64 combo = 0;
  u8 skills = 0;               // bits: see below
  u16 evolution = 0;           // two bits a slot
  u8 subclass = 0, pet = 0, mount = 0;  // numbers from 1 on; 0 none
  std::array<u8, 3> mutations{};
  u16 runes = 960;
  u32 cosmetics = 0, refinement = 0;  // refinement: four bits a slot
  u16 wear = 0;                // two bits a slot

  enum State : u8 { DEAD = 1, ATTACKING = 2, BUFFED = 4, CHILLED = 8, POISONED = 16, HELD = 32 };
  enum Skill : u8 { STEALTHY = 1, WARDED = 2, VENOMOUS = 4, FORTIFIED = 8, FRENZIED = 16 };
};

struct MobRecord {
  i64 number = 0;
  vec3 position{0};
  double facing = 0;
  std::string anim = "idle";
  double rate = 1;
  i64 seq = 0, hp = 0, max_hp = 0, lives = 0, level = 0;
  bool alive = false, enraged = false;
  u8 marks = 0;
};

constexpr size_t PACKET_MAX = 1150;  // the longest report

void write(std::vector<u8>& to, const PlayerRecord& r);
void write(std::vector<u8>& to, const MobRecord& r);

/// Reads a report and hands on each record; one of an unknown kind or cut off ends it, what came before stays.
struct Heard {
  std::vector<PlayerRecord> players;
  std::vector<MobRecord> mobs;
};
Heard read_report(const u8* data, size_t size);
