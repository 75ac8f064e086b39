// Mounts and pets by their numbers on the wire: place + 1, 0 for none.
#pragma once
#include <algorithm>
#include <iterator>
#include <string_view>

constexpr const char* MOUNTS[] = {"mwolf", "mbear", "hover", "mwolf_w", "mwolf_s", "mbear_g"};
constexpr const char* PETS[] = {"fox", "wolf", "slime", "drone", "imp"};
constexpr const char* SUBCLASSES[] = {"secerator", "totemist", "evocator", "hacker"};

/// A number of such a list, and back; beyond it is none.
template <class List> int number_in(const List& list, std::string_view key) {
  const auto at = std::find(std::begin(list), std::end(list), key);
  return at == std::end(list) ? 0 : int(at - std::begin(list)) + 1;
}
template <class List> std::string_view name_in(const List& list, int number) { return number > 0 && size_t(number) <= std::size(list) ? list[number - 1] : ""; }
