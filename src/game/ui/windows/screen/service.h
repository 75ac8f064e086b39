// Windows that belong to somebody of the village: the key "talk" opens them beside him, and they shut when the player walks away.
//
//   serve(screen, screen.windows->add({.name = "runes", .title = "Gravorul", .draw = ...}), {"runes", "netrunner"});
#pragma once
#include <initializer_list>
#include "game/ui/windows/screen/windows.h"

class Screen;
struct Person;

constexpr double LEAVES = 2.5;  // metres beyond talking range, at which a window shuts

void serve(Screen& screen, Windows::Pane& pane, std::initializer_list<const char*> roles, double more = LEAVES);
/// Who of these roles stands by the player: nobody when somebody else is nearer.
const Person* who_serves(const Screen& screen, std::span<const char* const> roles, double more = LEAVES);
