// What items there are.
#pragma once
#include <string_view>

namespace items {
/// The catalogue's number of an item: its wire code, 0 for what it doesn't know.
int num(std::string_view id);
bool known(std::string_view id);
bool known_material(std::string_view key);
}  // namespace items
