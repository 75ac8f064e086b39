// What only the neon world's windows show: text that is deciphered as one looks, names through a weak signal, light in steps.
#pragma once
#include "game/ui/screen/ui.h"

namespace neon {
/// A text `since` seconds after it began: letter after letter, each with a moving sign in its place until it stands.
std::string typed(std::string_view text, double since, double clock, double a_letter = 0.012);
/// A text through a weak signal: so much of it is eaten, now and then more.
std::string eaten(std::string_view text, double rate, double clock, int seed);
/// The same text in red and cyan beside itself, now and then shaken.
void ghosts(Canvas& canvas, vec2 at, std::string_view text, const Pen& pen, double clock, int seed);
/// What a weak signal does to the place of a row: thin streaks, and now and then a black band.
void streaks(Canvas& canvas, const Rect& r, double clock, int seed);
/// The same over a whole panel: specks, and a faint band that rolls down.
void snow(Canvas& canvas, const Rect& r, double clock);
/// A caret that blinks behind a line; where it ends.
double prompt(UI& ui, vec2 at, std::string_view text, double size, Color color);
/// A faint line that runs down a window.
void scan(UI& ui, const Rect& r, Color color);
/// How much there is, in steps of light.
void steps(Canvas& canvas, const Rect& r, int lit, int all, Color color);
/// Rising bars, so many of four lit.
void signal(Canvas& canvas, vec2 low_left, int lit, Color color);
}  // namespace neon
