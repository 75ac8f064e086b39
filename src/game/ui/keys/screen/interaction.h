// What the key "talk" does where the player stands. Features add themselves; the first rule that acts ends it.
//
//   screen.interaction.at_places.add(Interaction::TABLES, [this](const Player& me) { return near_table(me) && open(); });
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

  /// Places that matter more than whoever stands near; the first of them that acts ends it.
  enum Place {
    CEMETERY = 1,
    FEAST,
    TABLES,      // of games, at the inn
    COVENANT,    // its signs
    EXPEDITION,
    MARCHES,     // their gate
    DISTRICT,    // the gate of District 77,
    ACADEMY,     // its terminals
    HOLOGRAM,    // and its guide
    CHRONICLE,   // signs on the way
    PROLOGUE,    // the sign by the well
    LIFT,        // of the tower
    CYBERCITY,   // its terminal
    ENGRAVER     // while he has the prologue's spark for him
  };
  struct Places : Joined<Rule> {
    void add(int order, Rule rule);
    bool has(int order) const { return there.contains(order); }  // something waits for the player there
    std::set<int> there;
  } at_places;
  /// What there is to do where nobody is near enough to talk.
  enum Alone { CAMP_FIRE, ACTS };  // ACTS: fishing and whatever else the server knows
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
