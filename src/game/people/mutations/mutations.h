// Genes of beasts, grafted into three places of a body by the village's doctor: each family gives and takes, and blood that is mixed
// weakens every gift.
#pragma once
#include <array>
#include <span>
#include <string>
#include <string_view>
#include "engine/base/numbers.h"
#include "engine/base/value.h"

class Main;
class Monster;
class Player;

/// What is grafted, by places: the head, the body, the back.
struct Mutations {
  static constexpr int PLACES = 3;
  static constexpr i64 STAGES = 3;
  struct Graft {
    int family = -1;  // in mutations::FAMILIES; -1: none
    i64 stage = 0;    // 1 to STAGES
    explicit operator bool() const { return family >= 0; }
    bool operator==(const Graft&) const = default;
  };
  std::array<Graft, PLACES> at{};

  static Mutations clean(const Value& v);
  static bool knows(const Map::Row& entry);
  Value written() const;
  int families() const;  // different ones
  bool unstable() const { return families() > 1; }
  /// As bodies show them to everybody: a byte for each place, 0 for none.
  std::array<u8, PLACES> packed() const;
  static Mutations unpacked(std::span<const u8> bytes);
  bool operator==(const Mutations&) const = default;
};

namespace mutations {
struct Family {
  const char *key, *name, *gene, *where;
  Color color;
  double hp, harm, hurt, cd, regen, heal;  // at stage 1 in the head
};
struct Place {
  const char *key, *name, *small;  // small: within a sentence
  double share;
  i64 cost[Mutations::STAGES];     // genes for each stage
};
extern const Family FAMILIES[4];
extern const Place PLACES[Mutations::PLACES];
constexpr i64 WEAKENED = 15;           // per cent of every gift, for each family beyond the first
constexpr i64 REMOVE_PRICE = 25'000;   // kreds a stage

const Mutations& of(const Player& p);
/// What they add to one of his numbers.
double sum(const Mutations& m, double Family::*number);
std::string in_words(int family, i64 stage, int place);

// Server. The answer for him, empty when there is no such place.
std::string grow(Player& p, i64 n);  // place × 4 + family
std::string remove(Player& p, i64 place);

/// The genes that a monster may leave.
struct Odds {
  const char* gene = nullptr;  // null: none
  double chance = 0;
  i64 count = 1;
};
Odds odds(std::string_view kind, i64 rank, bool neon, bool in_tower);
void join(Main& main);   // both roles: what they give
void serve(Main& main);  // server
}  // namespace mutations
