// Which key does what. Whoever reacts to a player's action asks for it by name; keys and touch buttons feed the same actions.
#pragma once
#include <span>
#include <unordered_map>
#include <unordered_set>
#include "engine/files/settings.h"
#include "engine/window/window.h"

class Keys {
 public:
  struct Action { const char *key, *label; Key start; };
  static const std::span<const Action> ACTIONS;  // in the order in which the settings show them

  Keys(const Window& window, SettingsFile& settings);

  void load_keys();  // the defaults, and over them what the player keeps
  void save_keys();
  Key code(std::string_view action) const;      // for who waits for it; KEY_NONE for what is no action
  bool down(std::string_view action) const;     // held on the keyboard, or by a finger
  std::string name_of(std::string_view action) const;
  std::string_view label(std::string_view action) const;
  /// Somebody has waited for its key: of features that aren't there nobody does, and no player is told of theirs.
  bool works(std::string_view action) const;
  std::string_view who_has(Key code, std::string_view but = {}) const;
  void reset();
  /// Gives an action the pressed key; who had it takes the old one. Tells what to show the player. Escape changes nothing.
  std::string bind(std::string_view action, Key pressed);

  vec2 stick{0};                                // of the touch controls: x to the right, y downward
  std::unordered_map<std::string, bool> held;   // by a finger

 private:
  const Window& window;
  SettingsFile& settings;
  std::unordered_map<std::string_view, Key> map;
  mutable std::unordered_set<std::string_view> awaited;
};
