// The switches of the command line.
#pragma once
#include "engine/base/text.h"

/// The numbers between the commas of a text.
std::vector<double> reals(std::string_view text);

/// A flag is a whole argument ("--server"); a value follows its switch ("--port=7777"). The last one counts.
class Arguments {
 public:
  Arguments() = default;
  Arguments(int count, char** all) : all(all + 1, all + std::max(1, count)), program(count ? all[0] : "") {}
  Arguments(std::initializer_list<std::string> all) : all(all) {}

  bool has(std::string_view flag) const;
  // `name` ends in "=".
  std::string text(std::string_view name, std::string otherwise = {}) const;
  i64 whole(std::string_view name, i64 otherwise = 0) const;    // text that is no number gives 0
  double real(std::string_view name, double otherwise = 0) const;
  std::vector<double> reals(std::string_view name) const;       // between commas: "--campose=1,2.5"

  std::vector<std::string> all;
  std::string program;

 private:
  std::optional<std::string_view> find(std::string_view name) const;
};
