#pragma once

class Screen;
class RunSeen;

/// For trials: a character who plays an expedition from its entrance to its chest by himself.
void add_expedition_trials(Screen& screen, RunSeen& run);
