// The game's website, where players find help, what they can buy, and the game itself.
#pragma once
#include "engine/base/arguments.h"
#include "engine/files/program.h"

/// For who plays on this server; empty: nobody has named one.
std::string site_of(const Arguments& args, const ProgramFiles& files, std::string_view server);
