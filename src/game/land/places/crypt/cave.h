// The crypt's cave as something solid: floors, walls, pillars and the gates that its runs open and shut.
#pragma once
#include "engine/physics/solids.h"

class Ground;
class ProgramFiles;

/// Gives its gates: behind the first hall, behind the second, and the veil across the tunnel's end, which alone begins open.
std::vector<Solid> build_crypt(Solids& solids, const Ground& ground, const ProgramFiles& files);
/// The mountain over the cave, where the land is cut open for it.
std::vector<dvec3> crypt_lid(const Ground& ground);
