// The crypt's cave as something solid: floors, walls, pillars and the gates that its runs open and shut.
#pragma once
#include "game/land/places/built.h"
#include "game/land/places/crypt/shape.h"

class Ground;

/// Gives its gates: behind the first hall, behind the second, and the veil across the tunnel's end, which alone begins open.
std::vector<Solid> build_crypt(Solids& solids, const Ground& ground);
/// Its door: two jambs, the lintel on them, and a bowl of cold fire on each side of the way there.
std::vector<Built> crypt_door(const Ground& ground);
/// Four in each hall, from the floor to the vault.
std::vector<Built> crypt_columns(const Ground& ground);
/// Tombs, braziers, heaps of skulls and the throne. Their bodies reach a little into the floor, on which their forms stand.
std::vector<Built> crypt_things(const Ground& ground);
/// The mountain over the cave, where the land is cut open for it.
std::vector<dvec3> crypt_lid(const Ground& ground);
/// No rock is nearer than `round` to a place in its rooms.
bool free_in_crypt(const CryptShape& shape, const dvec3& at, double round);
