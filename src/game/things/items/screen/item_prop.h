// A thing as it lies in the world: on an anvil, on a table.
#pragma once
#include <string_view>
#include "engine/draw/scene.h"

class ProgramFiles;
namespace items {
/// The model of what is held or worn on the head: its form's, its own, or, while neither is made, that of the best of its like below
/// it. Empty: none.
std::string model_of(const ProgramFiles& files, std::string_view id);
std::string model_file(const std::string& model);
}  // namespace items

struct ItemProp {
  draw::Piece piece{};   // its middle is its place
  double thick = 0;      // metres, once it lies flat
};
/// Its longest side measures `size` metres; with `flat` it lies on its broadest side, along x. What has no form of its own is a
/// bar of iron. No piece until its model has been read: ask again in the next frame.
ItemProp item_prop(draw::Scene& scene, std::string_view id, double size, bool flat = false);
