// Simpler forms of models: made ahead by tools/screen/tiers.cpp and shipped beside them, or made while a model loads.
#pragma once
#include "engine/base/value.h"
#include "engine/draw/shape.h"

class ProgramFiles;

namespace draw {

/// Fewer triangles on the corners of the whole form.
struct Tier {
  double error = 0;  // metres by which it strays
  std::vector<u32> triangles;
};
using Tiers = std::vector<Tier>;  // from fine to coarse

/// For each surface of a mesh, all of them looked at together. Those that are nullptr get none.
std::vector<Tiers> thinned(const std::vector<const Mesh*>& surfaces);
/// What may throw the shadow of all surfaces in their place; corners are counted through. None for a mesh that is light already.
Tiers shadow_forms(const std::vector<const Mesh*>& surfaces);
/// The levels of a surface of `full` indices: its own as long as they are fine, then made ones that have fewer triangles.
Tiers fitted(size_t full, Tiers own, const Tiers& made);
/// A tier with only the corners that it uses, which are counted through the surfaces.
Mesh picked(const std::vector<const Mesh*>& surfaces, const std::vector<u32>& triangles);

Bytes pack_tiers(const std::vector<Tiers>& surfaces);
/// None when it is damaged or made for a mesh with other numbers of corners.
std::optional<std::vector<Tiers>> read_tiers(std::string_view file, const std::vector<size_t>& corners);

/// A folder of such files: its index.json names for each mesh ("file::mesh") its file and how many corners the mesh had.
class ShippedTiers {
 public:
  ShippedTiers() = default;
  ShippedTiers(const ProgramFiles& files, std::string folder);
  /// None when there are none, or the mesh was changed since.
  std::optional<std::vector<Tiers>> of(const std::string& mesh, const std::vector<size_t>& corners) const;

 private:
  const ProgramFiles* files = nullptr;
  std::string folder;
  Value index;
};

/// For all models, and what to leave out.
struct SimplerForms {
  ShippedTiers levels, shadows;
  bool people = true, world = true;  // levels for what hangs on bones, and for all else
  std::string alone;   // meshes that keep their whole form only, as a pattern
};

}  // namespace draw
