// What one owns by the number: materials, tokens, runes, fish, genes. A character holds them in Bag::mats by their keys.
#pragma once
#include <array>
#include <string_view>
#include "engine/base/numbers.h"

struct MaterialRow {
  std::string_view key;
  const char* name;
  Color color;
};
struct PotionRow {
  std::string_view key;
  const char* name;
  double gives;  // "hp": part of his greatest life; "en": points of energy
  i64 price;     // kreds
};

namespace items {
extern const std::array<MaterialRow, 56> MATS;  // in the order in which the bag lists them
const MaterialRow* material(std::string_view key);        // null when there is none
std::string_view material_name(std::string_view key);  // the key itself when there is none
inline bool known_material(std::string_view key) { return material(key) != nullptr; }

/// For refining and engraving, in the order in which the bag names them.
constexpr std::string_view UPGRADE_MATS[] = {
    "forge_fragment", "forge_guard", "fier", "colt", "lemn", "mal", "os", "gheata", "cristal", "sange",
    "cip", "roua", "otel_neon", "argint_viu", "sector_defect", "cheie_crypto", "exploit_pack"};
/// What a kind of monster leaves because of its land; empty for most.
std::string_view land_material(std::string_view kind);

constexpr PotionRow POTIONS[] = {{"hp", "Poțiune de viață", 0.35, 25}, {"en", "Poțiune de energie", 45, 20}};
}  // namespace items
