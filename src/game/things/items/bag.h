// What a character carries and wears. Items are identifiers of the catalogue, an empty text is an empty place.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>
#include "engine/base/numbers.h"

constexpr std::array<const char*, 6> SLOTS{"weapon", "shield", "helmet", "armour", "gloves", "boots"};  // wire order
constexpr const char* SLOT_NAMES[] = {"Armă", "Scut", "Coif", "Armură", "Mănuși", "Bocanci"};
constexpr size_t INV_SIZE = 96, INV_PAGE_SIZE = 24;
constexpr i64 DURA_MAX = 100;

struct Bag {
  std::vector<std::string> inv = std::vector<std::string>(INV_SIZE);
  std::map<std::string, std::string> equip;  // by slot
  std::vector<std::string> hidden;           // worn slots that are not shown
  std::map<std::string, i64> dura;           // by slot; one that isn't in it is whole
  std::map<std::string, i64> pots{{"en", 2}, {"hp", 3}};
  std::map<std::string, i64> mats{{"carte", 0}, {"piatra", 0}, {"esenta", 0}, {"fier", 0}, {"colt", 0}, {"lemn", 0},
                                  {"mal", 0}, {"os", 0}, {"gheata", 0}, {"cristal", 0}, {"sange", 0}, {"cd", 0}};

  i64 held(std::string_view material) const;  // how many of it
  const std::string& worn(const std::string& slot) const;  // empty: nothing
  /// Into the first empty place. False, and nothing happens, when there is none or the catalogue doesn't know the thing.
  bool give(std::string_view id);
};

int slot_number(std::string_view slot);  // -1 when there is none
