// What is engraved on a weapon: a rune of the Valley or the Marches and a chip of Cybercity. Together they form a hybrid, which
// transforms one skill. They are the last part of its identifier: "~fopx2", with "--" for none and "-" for no skill yet.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

namespace runes {
constexpr std::string_view FIRE = "fo", ICE = "gh", STORM = "fu", BLOOD = "sa", MOON = "lu", SUN = "so", SPARK = "sc";
constexpr std::string_view PIXEL = "px", GLITCH = "gl", LASER = "la", VIRUS = "vi";  // chips

struct Engraving {
  const char *key, *name, *short_name;
  Color color;
  const char* material;  // empty for the two starter runes
  const char* plain;     // what it does to plain blows
  bool chip() const { return material[0] == 'c'; }
  bool starter() const { return !*material; }
};
const Engraving* find(std::string_view key);  // null when there is none

struct Engraved {
  std::string_view rune, chip;  // keys, or empty
  i64 skill = -1;               // the one that a hybrid transforms; -1: none picked
};
Engraved of(std::string_view id);
std::string make(std::string_view id, std::string_view rune, std::string_view chip, i64 skill);  // the thing with exactly these
/// The name of what a rune and a chip form; empty when they form nothing.
std::string_view hybrid_name(std::string_view rune, std::string_view chip);
inline bool is_hybrid(const Engraved& on) { return !hybrid_name(on.rune, on.chip).empty(); }
/// One sentence of what they do to the skill that their hybrid transforms; empty when they form none.
std::string does(std::string_view rune, std::string_view chip);
std::vector<std::string> described(std::string_view id);  // for a thing's description

// For snapshots: a weapon's engravings as one number of 11 bits, and the part of an identifier that it stands for.
u16 pack(std::string_view id);
std::string unpack(u16 number);
}  // namespace runes
