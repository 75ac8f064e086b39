// Every piece of equipment there is. The order of the rows is part of the wire format: an item's number is its place, from 1 on.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

struct ItemRow {
  std::string id, name;
  int slot = 0;  // place in SLOTS
  int level = 1, rare = 0;
  int atk = 0, def = 0, hp = 0;
  std::string model{};  // in the hand or on the head; empty: drawn by its set, or the body's own
  std::string klass{}, style{};
  int taser = 0;
  std::string set{}, source{}, variant_of{}, equip_class{}, gear_set{}, icon{};
};

namespace items {
constexpr Color RARITY[] = {{0.8, 0.8, 0.78}, {0.45, 0.85, 0.45}, {0.45, 0.65, 1.0}, {0.85, 0.5, 1.0}};  // of names and edges
const std::vector<ItemRow>& list();
/// The catalogue's number of an item; 0 for what it doesn't know.
int num(std::string_view id);
const ItemRow* row(int number);             // null for 0 and what is no number
const ItemRow* row(std::string_view id);    // of an identifier with all its marks
i64 level(std::string_view id);              // 1 for what it doesn't know
inline bool known(std::string_view id) { return num(id) != 0; }
/// Whether a class may wear it.
bool fits(const ItemRow& item, std::string_view klass);
/// How much it does for who wears it, to choose the best of a kind.
inline i64 strength(const ItemRow& item) { return item.atk + 2 * item.def + item.hp / 10; }
}  // namespace items
