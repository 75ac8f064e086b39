#pragma once
#include "engine/base/arguments.h"

/// A dedicated server, from its start to its end. The program's exit code.
int run_server(const Arguments& args);
