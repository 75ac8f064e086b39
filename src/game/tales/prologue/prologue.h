// The first short story of a new character: a sign by the well, three fragments from the meadow's jellies, and a spark that Aurel
// engraves on his weapon. The starter runes are his to have at any time afterwards, on every weapon without an engraving.
#pragma once
#include <string>
#include "engine/base/numbers.h"

class Main;
class Player;

struct Prologue {
  enum Stage : i64 { NOT_BEGUN = -1, SIGN, FRAGMENTS, BACK, DONE };
  i64 stage = NOT_BEGUN, fragments = 0;
  std::string rune;  // the one that Aurel engraved last
  static void fields(auto& r, auto&& f) { f("s", r.stage, NOT_BEGUN, DONE); f("n", r.fragments, 0, MOST); f("r", r.rune, 2); }
  static constexpr i64 MOST = 3;
};

namespace prologue {
constexpr dvec2 SIGN{-3, -3}, AUREL_APPROACH{11, -10};
constexpr const char* STARTERS[] = {"sc", "li"};
constexpr i64 FREE_FROM = 2;  // level of whom Aurel engraves for nothing

constexpr const char* ENGRAVED = "Aurel: Arma are deja o gravură. Echipează una fără rună sau cip; gravura de început este gratuită.";

i64 stage(const Player& p);
bool near_sign(const Player& p);
bool at_aurel(const Player& p);
bool engraved(const Player& p);  // the weapon in his hand

// Server.
/// The captain's offer, once his first task is done; his words when it has just been accepted.
std::string begin(Player& p);
void serve(Main& main);
}  // namespace prologue
