// The main story, for characters from level 25 on: thirteen steps through crypt, jungle, Cybercity and tower to the Titan, with one
// choice between Light and Shadow that lasts.
#pragma once
#include <string>
#include <string_view>
#include "engine/base/numbers.h"
#include "engine/net/calls.h"

class Main;
class Player;
struct World;

struct Saga {
  i64 step = -1, count = 0;  // step: -1 before it begins, 13 once it is over
  std::string choice;        // "lumina", "umbra", or not made yet
  static void fields(auto& r, auto&& f) { f("s", r.step, -1, 13); f("n", r.count, 0, 0); f("c", r.choice, 8); }
};

struct s_choice {  // a question with two answers, near the top of the screen
  std::string title, a, b;
  static constexpr Wire wire{"s_choice", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("title", m.title, 200); f("a", m.a, 200); f("b", m.b, 200); }
};

namespace saga {
constexpr i64 FROM = 25;  // level

/// For the HUD and whoever asks what he would leave undone; empty when there is nothing.
std::string line(const Player& p);
std::string_view asked(const Player& p);  // of him by the step at which he is; empty: by none
std::string_view title(const Player& p);  // that his choice brought

/// Where it leads him now: to the nearest monster of a kind, or to a place.
struct Target {
  std::string_view kind{}, place{};  // a person's id, "ruin", "crypt_entry", "tower"
  explicit operator bool() const { return !kind.empty() || !place.empty(); }
};
Target target(const Player& p);
dvec2 ruin_at(const World& world);  // the forgotten temple

void join(Main& main);   // both roles: what the choice gives
// Server.
std::string talk(Player& p, std::string_view who);  // with a person, by his id; empty when the story has nothing to say to him
void serve(Main& main);
}  // namespace saga
