// Whether a list holds something:  if (contains(keys, "wolf")) ...
#pragma once
#include <algorithm>
#include <iterator>

constexpr bool contains(const auto& all, const auto& one) { return std::find(std::begin(all), std::end(all), one) != std::end(all); }
