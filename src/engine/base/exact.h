// Mathematics for whatever shapes the ground or places a thing: the same bits on every machine and from every compiler.
// The standard library's own functions differ between systems in the last bit, and one bit is enough to move a tree.
#pragma once

namespace exact {
double sin(double x);  // for angles up to some thousand turns
double cos(double x);
double atan2(double y, double x);
double exp(double x);
double log(double x);
double pow(double x, double y);  // x above 0, or y a whole number
}  // namespace exact
