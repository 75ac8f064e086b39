#include "engine/base/exact.h"
#include "engine/base/numbers.h"

// Each takes its argument to a small range and sums a short series there, with + - * / and square roots alone.
namespace exact {
namespace {
constexpr double LN2_HIGH = 0x1.62e42feep-1, LN2_LOW = 0x1.a39ef35793c76p-33;

/// a[0] + a[1] x + a[2] x² ...
template <int N> double series(const double (&a)[N], double x) {
  double sum = a[N - 1];
  for (int i = N - 2; i >= 0; --i) sum = sum * x + a[i];
  return sum;
}
double power_of_2(i64 n) { return std::ldexp(1.0, int(n)); }

/// Sine or cosine: x is brought to -π/4..π/4 by quarter turns.
double wave(double x, i64 quarters) {
  constexpr double A = 0x1.921fb544p0, B = 0x1.0b4611a6p-34, C = 0x1.3198a2e037073p-69;  // π/2 in three parts
  static constexpr double SIN[] = {1, -1. / 6, 1. / 120, -1. / 5040, 1. / 362880, -1. / 39916800, 1. / 6227020800, -1. / 1307674368000, 1. / 355687428096000};
  static constexpr double COS[] = {1, -1. / 2, 1. / 24, -1. / 720, 1. / 40320, -1. / 3628800, 1. / 479001600, -1. / 87178291200, 1. / 20922789888000,
                                   -1. / 6402373705728000};
  const double n = std::floor(x * (2 / PI) + 0.5), r = ((x - n * A) - n * B) - n * C;
  quarters += i64(n);
  const double value = quarters & 1 ? series(COS, r * r) : r * series(SIN, r * r);
  return quarters & 2 ? -value : value;
}

/// For x of 0 and above.
double atan(double x) {
  if (x > 1) return PI / 2 - atan(1 / x);
  static constexpr double ATAN[] = {1, -1. / 3, 1. / 5, -1. / 7, 1. / 9, -1. / 11, 1. / 13, -1. / 15, 1. / 17, -1. / 19, 1. / 21, -1. / 23};
  for (int i = 0; i < 2; ++i) x = x / (1 + std::sqrt(1 + x * x));  // half the angle
  return 4 * x * series(ATAN, x * x);
}
}  // namespace

double sin(double x) { return std::isfinite(x) ? wave(x, 0) : NAN; }
double cos(double x) { return std::isfinite(x) ? wave(x, 1) : NAN; }

double atan2(double y, double x) {
  if (x == 0 && y == 0) return std::signbit(x) ? std::copysign(PI, y) : y;
  const double angle = atan(std::abs(y) / std::abs(x));
  return std::copysign(std::signbit(x) ? PI - angle : angle, y);
}

double exp(double x) {
  if (!(x > -708)) return x == x ? 0 : x;
  if (x > 709) return INFINITY;
  static constexpr double EXP[] = {1, 1, 1. / 2, 1. / 6, 1. / 24, 1. / 120, 1. / 720, 1. / 5040, 1. / 40320, 1. / 362880, 1. / 3628800, 1. / 39916800,
                                   1. / 479001600, 1. / 6227020800};
  const double n = std::floor(x / (LN2_HIGH + LN2_LOW) + 0.5);
  return series(EXP, (x - n * LN2_HIGH) - n * LN2_LOW) * power_of_2(i64(n));
}

double log(double x) {
  if (!(x > 0)) return x == 0 ? -INFINITY : NAN;
  if (!std::isfinite(x)) return x;
  int n;
  double m = std::frexp(x, &n);
  if (m < 0.70710678118654752) { m *= 2; --n; }
  static constexpr double LOG[] = {2, 2. / 3, 2. / 5, 2. / 7, 2. / 9, 2. / 11, 2. / 13, 2. / 15, 2. / 17, 2. / 19, 2. / 21, 2. / 23};
  const double f = (m - 1) / (m + 1);
  return f * series(LOG, f * f) + n * LN2_LOW + n * LN2_HIGH;
}

double pow(double x, double y) {
  if (y == std::floor(y) && std::abs(y) <= 64) {
    double result = 1;
    for (int n = int(std::abs(y)); n; n /= 2, x *= x)
      if (n % 2) result *= x;
    return y < 0 ? 1 / result : result;
  }
  return x == 0 ? (y > 0 ? 0 : INFINITY) : exp(y * log(x));
}
}  // namespace exact
