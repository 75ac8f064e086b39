// The three maps: which piece of the world each picture covers, to the metre. Points are (x, z); north is up and nothing turns.
#pragma once
#include <filesystem>
#include <string>
#include "game/land/district/place.h"
#include "game/land/marches/land.h"

class Ground;

namespace maps {
struct Sheet {
  const char* file;  // assets/ui/<file>.jpg, or .png
  const char* title;
  dvec2 low, high;   // corners in the north-west and the south-east
  double grain;      // metres a pixel
  constexpr dvec2 size() const { return high - low; }
  constexpr dvec2 middle() const { return (low + high) * 0.5; }
  /// Where a point lies on the picture: 0 to 1, from its upper left corner.
  constexpr dvec2 part(dvec2 at) const { return (at - low) / size(); }
};
inline constexpr Sheet VALLEY{"worldmap", "Valea, Jungla și Cybercity", {-360, -600}, {318, 470}, 0.5};
inline constexpr Sheet MARCHES{"marches", "Ținutul Nouă Hotare", Marches::CENTER - Marches::HALF, Marches::CENTER + Marches::HALF, 1};
inline constexpr Sheet DISTRICT{"district77", district::NAME, district::CENTER - district::HALF, district::CENTER + district::HALF, 0.5};

/// The sheet on which one sees a place: the Valley's, unless it lies in another land.
inline const Sheet& sheet_of(double x, double z) { return district::contains(x, z) ? DISTRICT : Marches::contains(x, z) ? MARCHES : VALLEY; }

/// What people call the place where somebody stands, and from which level on it suits him.
std::string place_name(const Ground& ground, const dvec3& at);
/// Its name alone, as news tell it.
std::string zone_name(const Ground& ground, const dvec3& at);

/// Builds the world and paints all three from it, as PNG files. False, with a line in the log, when one can't be written.
bool paint(const std::filesystem::path& folder);
}  // namespace maps
