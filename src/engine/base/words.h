// Several texts as one: "Ana, Ion, Vlad".
#pragma once
#include <string>
#include <string_view>

inline std::string joined(const auto& all, std::string_view between = ", ") {
  std::string text;
  for (const std::string_view one : all) {
    if (!text.empty()) text += between;
    text += one;
  }
  return text;
}
