#pragma once
#include "engine/base/arguments.h"

/// A player's program, from its start to its end. The exit code.
int run_screen(const Arguments& args);
