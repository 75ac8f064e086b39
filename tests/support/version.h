// What clients of one's own say at a server's door: the version of these files, as a player's program does. Once tools/publish has
// written one down, nobody comes in without it.
#pragma once
#include "engine/files/program.h"

inline const i64 OWN_VERSION = ProgramFiles().read_json("version.json")["code"].whole();
