// Memory cards: what the programs of District 77 carry. Each holds a small puzzle, which is made anew from its tier and its seed whenever
// somebody reads or answers it. Seeds and answers never leave the server.
//
//   const cards::Puzzle puzzle = cards::puzzle(card.tier, card.seed);
//   if (cards::opens(puzzle, typed)) ...
#pragma once
#include <span>
#include <string>
#include <vector>
#include "engine/base/record.h"

class Player;
struct Reward;

/// Server, in his pockets.
struct Cards {
  struct Card { i64 tier = 0, seed = 0; };
  static constexpr size_t MOST = 20;
  bool device = false;             // Root's, which reads them
  std::vector<Card> held{};        // the oldest first
  i64 done = 0;
  bool pocket = false;             // Root's pocket terminal, for the Academy
  static Cards clean(const Value& from);
  static bool knows(const Map::Row& entry);
  Value written() const;
};

namespace cards {
struct Tier { const char* name; Color color; };
inline constexpr Tier TIERS[] = {{"verde", {0.45, 1, 0.6}}, {"albastră", {0.45, 0.8, 1}}, {"violet", {0.8, 0.55, 1}}};
constexpr const char *MATERIAL = "cartela", *KEY = "cheie_crypto";  // a key buys a hint
constexpr dvec2 SEAL{-760, -370};  // where they can be read
constexpr double SEAL_R = 9;
bool at_seal(dvec2 at);
/// Where the seal lies from here: whole metres, and degrees clockwise from north.
struct Way { i64 metres = 0; double bearing = 0; };
Way way_to_seal(dvec2 from);

/// Dice that always fall alike; a trial throws its own.
struct Dice {
  virtual ~Dice() = default;
  virtual i64 one_of(i64 count) = 0;           // 0 to count - 1
  virtual i64 whole(i64 a, i64 b) = 0;         // both ends included
  virtual double real() = 0;                   // 0 to 1
};
/// The words that answer puzzles. Players keep cards for years: neither these lists nor their order ever change.
struct Vocabulary { std::span<const char* const> words, users; };
extern const Vocabulary VOCABULARY;

struct Puzzle { std::string kind, text, answer; };
Puzzle puzzle(i64 tier, i64 seed, std::string_view forced = {});       // `forced`: a kind of this tier, for trials
Puzzle puzzle(i64 tier, Dice& dice, const Vocabulary& from, std::string_view forced = {});
std::string encoded(std::string_view kind, const std::string& answer, Dice& dice);  // not for logs
bool opens(const Puzzle& puzzle, std::string_view typed);

/// What a kill by this rank leaves: a tier, or -1. `draw` lies in [0, 1), `tier_draw` in 0 to 99.
int drop(std::string_view kind, int rank, size_t held, double draw, i64 tier_draw);
Reward pay(i64 tier, i64 level, bool efficient, bool more_exploits);
std::string paid(const Reward& reward);

/// His materials show how many cards he has, and his screen is told: after each change of them.
void mirror(Player& p);
}  // namespace cards
