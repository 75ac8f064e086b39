// Pictures in blocks of 4 × 4 texels, which chips read as they are: an eighth of the room, a quarter with alpha.
#pragma once
#include "engine/window/pixels.h"

enum class Blocks : u8 { NONE, S3TC, ETC2 };  // computers know the first kind, phones the second
Blocks known_blocks();                        // by this browser's chip

/// Fills the bound texture, smaller versions too. False for sizes that aren't whole blocks.
/// `light`: they are averaged as light, not as numbers, and the chip opens colours when it reads them.
bool send_in_blocks(const Pixels& from, bool light, Blocks kind);
