// What features make of a character's numbers: his companion, a meal, his genes. They join; who reckons knows none of them. On both
// roles, since his own screen foresees how fast he goes and shows his life.
//
//   main.services.need<Numbers>().factor(Number::LIFE, Numbers::MEAL, [](const Player& p) { return has_eaten(p) ? 1.15 : 1; });
//   p.max_hp = whole(scaled(p, Number::LIFE, life));
//
// Whoever changes what LIFE hangs on says p.recount().
#pragma once
#include <functional>
#include <vector>
#include "engine/base/joined.h"

class Player;

enum class Number : u8 {
  LIFE,      // his greatest
  HARM,      // of skills, shots and missiles; a plain blow has none of these factors
  CRITICAL,  // chance, per cent
  CHIEFS,    // more harm to chiefs, per cent
  TAKEN,     // harm that reaches him, after a ward has had its share
  SPEED,     // on foot; a share is added to that of gear and mount
  PAUSES,    // of skills
  ENERGY,    // regained; a share is added to that of marks and gear
  XP, KREDS, // that he is paid
  COUNT
};

class Numbers {
 public:
  /// One factor after another, and one share after another: results are cut to whole numbers, so their order counts.
  enum Order { COMPANION, MEAL, SAGA, WEAPON, GENES, LAST };
  using Of = std::function<double(const Player&)>;
  void factor(Number n, Order order, Of of) { factors[size_t(n)].add(order, std::move(of)); }  // 1.1: a tenth more
  void share(Number n, Order order, Of of) { shares[size_t(n)].add(order, std::move(of)); }    // is added

 private:
  friend double scaled(const Player& p, Number n, double value);
  friend double raised(const Player& p, Number n, double value);
  std::array<Joined<Of>, size_t(Number::COUNT)> factors, shares;
};

double scaled(const Player& p, Number n, double value);  // by all factors
double raised(const Player& p, Number n, double value);  // by all shares
