// Walls and floors of old masters' stone, as crypt, tower and expeditions have them.
#pragma once
#include "engine/draw/art.h"

/// `stone`: metres along and up of each, how rough it is. `look` may add words: "masonry shadowless".
inline draw::Material masonry(draw::Art& art, Color tint, vec4 stone, const char* look = "masonry") {
  return draw::Material(look, {{"rock", art.picture("assets/world/textures/rock_face_03_diff.jpg")}, {"tint", tint}, {"stone", stone}});
}
