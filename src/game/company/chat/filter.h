// What others may hear of a line.
#pragma once
#include <string>
#include <string_view>

class Main;
class Player;

namespace chat_filter {
/// Addresses are hidden, insults are stars, shouting is in small letters; `site`: the game's own, which stays.
struct Heard { std::string text; bool insult = false; };
Heard heard(std::string_view line, std::string_view site = {});
/// The game's own, as the operator named it; a service, read once.
struct OwnSite {
  explicit OwnSite(const Main& main);
  std::string host;
};
/// The same for who says it. Empty when it must not go out, because he repeats himself or writes too fast: he has been told.
std::string cleaned(Player& p, std::string text);
/// Kept for a week, for whoever must judge a quarrel. `tag`: of those who heard it; empty: all, or `to` alone; "caut": all, who seeks a group.
void note(const Player& p, std::string_view tag, std::string_view to, std::string_view text);
}  // namespace chat_filter
