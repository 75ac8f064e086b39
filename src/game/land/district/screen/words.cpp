#include "game/land/district/screen/words.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/scenery/screen/forms.h"

using namespace draw;

namespace {
constexpr std::u32string_view OTHERS = U"ăâîșțĂÂÎȘȚ·█…";  // on the sheet, after the plain ones
constexpr double HIGH = 2 * Words::STEP;                  // a letter's pane, as part of the size: half as wide

/// Its place on the sheet; -1: a blank.
int place_of(char32_t letter) {
  if (letter == ' ') return -1;
  if (letter > ' ' && letter < 127) return int(letter - ' ');
  const size_t found = OTHERS.find(letter);
  return found == OTHERS.npos ? '?' - ' ' : 95 + int(found);
}
}  // namespace

void Words::add(std::string_view text, const Line& line) {
  const double unit = line.size * HIGH, phase = line.way == FLOATS ? std::max(0.01, line.phase) : line.way == TURNS ? -1 : 0;
  const vec3 along(float(std::cos(line.facing)), 0, float(-std::sin(line.facing))), out = facing_of(line.facing);
  const int layers = line.deep > 0 ? 7 : 1;
  double off = -0.5 * (double(length(text)) - 1);
  for (; !text.empty(); ++off) {
    const int letter = place_of(take_character(text));
    if (letter < 0) continue;
    const vec3 middle = phase != 0 ? line.at : line.at + along * (off * 0.5 * unit);
    for (int i = 0; i < layers; ++i) {  // the foremost last: it covers the others
      const double back = layers > 1 ? line.deep * (1 - double(i) / (layers - 1)) : 0;
      const vec4 own(float(letter), float(phase != 0 ? off : 0), i == layers - 1 ? 1 : 0, float(phase));
      letters.push_back(Copy(forms::at(middle - out * back, line.facing, vec3(float(unit))), line.light, own));
    }
  }
}

ShapePtr Words::pane(Art& art) {
  return art.once("a letter", [](Art& a) {
    Mesh m = quad({0.5f, 1});
    for (const float side : {-8.f, 8.f}) m.add({side, 0, 0});  // as far as a word that turns takes it
    return a.shape(m);
  });
}
Material Words::look(Art& art, const char* words) {
  return Material(std::string("letters ") + words, {{"sheet", art.picture("assets/district77/letters.png", 0)}});
}
