// The crypt's cave as something solid: floors, walls, pillars and the gates that its runs open and shut.
#pragma once
#include <array>
#include "engine/physics/solids.h"

class Ground;
class ProgramFiles;

/// Behind the first hall, behind the second, and the veil across the tunnel's end, which alone begins open.
using CryptGates = std::array<Solid, 3>;

CryptGates build_crypt(Solids& solids, const Ground& ground, const ProgramFiles& files);
/// The mountain over the cave, where the land is cut open for it.
std::vector<dvec3> crypt_lid(const Ground& ground);
