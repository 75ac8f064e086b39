// What the key "talk" does where the player stands. Features add themselves; the first rule that acts ends it.
//
//   screen.interaction.at_places.add(30, [this](const Player& me) { return near_table(me) && open(); });
//   screen.interaction.with("smith", [this](const Person&) { screen.windows->open("bag"); });
#pragma once
#include <functional>
#include <set>
#include <string_view>
#include <unordered_map>
#include "engine/base/joined.h"

class Player;
class Screen;
struct Person;

class Interaction {
 public:
  using Rule = std::function<bool(const Player& me)>;  // true: it acted

  explicit Interaction(Screen& screen);

  /// Places that matter more than whoever stands near: 10 cemetery, 20 feasts, 30 game tables, 40 covenant, 50 expeditions,
  /// 60 the Marches' gate, 70 District 77's gate, 80 its terminals, 90 hologram, 100 chronicle, 110 prologue, 120 the tower's lift,
  /// 130 Cybercity's terminal.
  struct Places : Joined<Rule> {
    void add(int order, Rule rule);
    bool has(int order) const { return there.contains(order); }  // something waits for the player there
    std::set<int> there;
  } at_places;
  /// What there is to do where nobody is near enough to talk: 10 camp fires, 20 fishing and other acts.
  Joined<Rule> alone;
  /// Before any word with somebody of the village.
  Joined<std::function<void(const Person&)>> greeting;
  /// How one talks with those who give this service.
  void with(std::string_view role, std::function<void(const Person&)> talk) { talks[role] = std::move(talk); }
  bool knows(std::string_view role) const { return talks.contains(role); }

  /// Does what the key does: for touch controls and trials, too.
  void use();

 private:
  Screen& screen;
  std::unordered_map<std::string_view, std::function<void(const Person&)>> talks;
};
