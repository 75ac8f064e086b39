#include "game/hub/help.h"
#include <algorithm>
#include "engine/base/log.h"
#include "engine/base/switches.h"

namespace {
constexpr const char* PARTS[] = {"ulmaro --server: a server. docs/operators.md tells more.", "A server of several programs:",
                                 "ulmaro: a player's program, which can play by itself for trials.", "Trials of its rooms:", "Trials of a server, or of both:"};
size_t part_of(const Switch& s) {
  const auto in = [&](std::string_view folder) { return s.source.find(folder) != s.source.npos; };
  return in("/hub/server.") ? 0 : in("/hub/regions/") ? 1 : in("/hub/screen/") ? 2 : in("/screen/") ? 3 : 4;
}
}  // namespace

void print_help() {
  std::vector<Switch> all = Switch::all();
  const auto place = [](const Switch& s) { return std::pair(part_of(s), s.source); };
  std::stable_sort(all.begin(), all.end(), [&](const Switch& a, const Switch& b) { return place(a) < place(b); });
  for (size_t i = 0; i < all.size(); ++i) {
    if (!i || part_of(all[i]) != part_of(all[i - 1])) say(PARTS[part_of(all[i])]);
    say("  %-38s %s", all[i].form, all[i].does);
  }
}
