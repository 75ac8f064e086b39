// How worn things show their care: dirt or polish by refinement and wear, light by evolution and forms.
#pragma once
#include <string_view>
#include "engine/draw/scene.h"

struct BodyLook;

/// What all that people and beasts wear is painted from.
struct PeoplePictures {
  explicit PeoplePictures(draw::Art& art);
  draw::PicturePtr color, matter, light;
};

namespace finish {
/// Its programs are made before anybody is seen.
void expect(draw::Art& art);
/// What to lay over a thing that is worn in a slot; none for one that looks as it was made.
draw::Material of(draw::Art& art, const BodyLook& look, std::string_view slot, std::string_view id);
/// Grains of light that rise from a weapon evolved twice or more, of which `box` is the size. They end with it.
draw::Thing motes(draw::Thing weapon, const draw::Box& box, const BodyLook& look, std::string_view id);
/// A weapon's rune and chip, burning along its blade; none without them.
draw::Material signs(draw::Art& art, const draw::Box& box, std::string_view id);
/// What a hybrid gives off, or a beginner's rune: sparks, and with a hybrid a faint light.
std::vector<draw::Thing> sparks(draw::Thing weapon, const draw::Box& box, std::string_view id);
}  // namespace finish
