#include "engine/base/arguments.h"
#include <algorithm>
#include "engine/base/contains.h"

bool Arguments::has(std::string_view flag) const { return contains(all, flag); }
std::optional<std::string_view> Arguments::find(std::string_view name) const {
  for (auto a = all.rbegin(); a != all.rend(); ++a) if (a->starts_with(name)) return std::string_view(*a).substr(name.size());
  return {};
}
std::string Arguments::text(std::string_view name, std::string otherwise) const {
  const auto v = find(name);
  return v ? std::string(*v) : otherwise;
}
i64 Arguments::whole(std::string_view name, i64 otherwise) const { const auto v = find(name); return v ? to_whole(*v) : otherwise; }
double Arguments::real(std::string_view name, double otherwise) const { const auto v = find(name); return v ? to_real(*v) : otherwise; }
std::vector<double> Arguments::reals(std::string_view name) const { return ::reals(find(name).value_or("")); }

std::vector<double> reals(std::string_view text) {
  std::vector<double> all;
  if (!text.empty()) for (const std::string_view n : split(text, ',')) all.push_back(to_real(n));
  return all;
}
