// Numbers, points and colours. Single numbers are doubles, points are single precision, counts are 64-bit.
#pragma once
#include <cmath>
#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

using glm::mat3, glm::mat4, glm::quat, glm::vec2, glm::vec3, glm::vec4;
using glm::dvec2, glm::dvec3, glm::dquat;  // for the ground and what collides
using i64 = std::int64_t;
using u8 = std::uint8_t;
using u16 = std::uint16_t;
using u32 = std::uint32_t;
using u64 = std::uint64_t;

constexpr double PI = 3.14159265358979323846;
constexpr double TAU = 2 * PI;

/// Parts may exceed 1: such a colour glows.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  constexpr Color() = default;
  constexpr Color(double r, double g, double b, double a = 1) : r(float(r)), g(float(g)), b(float(b)), a(float(a)) {}
  explicit constexpr Color(const vec4& v) : r(v.x), g(v.y), b(v.z), a(v.w) {}
  constexpr operator vec4() const { return {r, g, b, a}; }
  constexpr bool operator==(const Color&) const = default;
  /// Brighter or darker; the opacity stays.
  friend constexpr Color operator*(const Color& c, double k) { return {c.r * k, c.g * k, c.b * k, c.a}; }
  constexpr Color faded(double alpha) const { return {r, g, b, a * alpha}; }
  /// The light of what looks like this: tables have colours as eyes see them, materials and lamps as they add up.
  constexpr Color as_light() const { return {r * r, g * g, b * b, a}; }
  constexpr Color toward(const Color& o, double t) const {
    return {r + (o.r - r) * t, g + (o.g - g) * t, b + (o.b - b) * t, a + (o.a - a) * t};
  }
};

namespace glm {  // points are single, numbers double: let them meet
inline vec3 operator*(const vec3& v, double k) { return v * float(k); }
inline vec3 operator*(double k, const vec3& v) { return v * float(k); }
inline vec3 operator/(const vec3& v, double k) { return v / float(k); }
inline vec2 operator*(const vec2& v, double k) { return v * float(k); }
inline vec2 operator*(double k, const vec2& v) { return v * float(k); }
inline vec2 operator/(const vec2& v, double k) { return v / float(k); }
}  // namespace glm

constexpr double clamp(double x, double low, double high) { return x < low ? low : x > high ? high : x; }
constexpr double sqr(double x) { return x * x; }
constexpr double mix(double a, double b, double t) { return a + (b - a) * t; }  // not clamped; the standard has taken "lerp"
/// 0 at a, 1 at b, soft at both ends; a may be the greater one.
constexpr double smoothstep(double a, double b, double x) {
  if (a == b) return x < a ? 0 : 1;
  const double t = clamp((x - a) / (b - a), 0, 1);
  return t * t * (3 - 2 * t);
}
/// The whole part, cut toward zero. What no 64-bit number holds is brought to its ends; no number at all is 0.
constexpr i64 whole(double x) {
  if (x != x) return 0;
  return x >= 9.2233720368547748e18 ? INT64_MAX : x <= -9.2233720368547758e18 ? INT64_MIN : i64(x);
}
/// The nearest whole number; halves go away from zero.
inline i64 nearest(double x) { return whole(std::round(x)); }
/// The number of the cell in which x lies.
inline i64 cell(double x, double size = 1) { return whole(std::floor(x / size)); }
/// The rest of a division, never negative.
constexpr i64 modulo(i64 x, i64 by) { const i64 rest = x % by; return rest < 0 ? rest + by : rest; }
inline double modulo(double x, double by) { const double rest = std::fmod(x, by); return rest < 0 ? rest + by : rest; }
/// x, brought toward a goal by at most `by`.
constexpr double toward(double x, double goal, double by) { return x < goal ? (x + by < goal ? x + by : goal) : (x - by > goal ? x - by : goal); }

/// Length 1, or zero if it had none.
inline vec3 normal(const vec3& v) { const float l = std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z); return l > 0 ? v / l : vec3(0); }
inline vec2 normal(const vec2& v) { const float l = std::sqrt(v.x * v.x + v.y * v.y); return l > 0 ? v / l : vec2(0); }
/// On the ground plane.
inline dvec2 on_map(const vec3& p) { return {p.x, p.z}; }
inline double level_distance(const vec3& a, const vec3& b) { return std::hypot(double(a.x) - b.x, double(a.z) - b.z); }
inline double level_distance(const vec3& a, const dvec2& b) { return std::hypot(a.x - b.x, a.z - b.y); }
inline bool finite(const vec3& v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); }
inline bool finite(const vec2& v) { return std::isfinite(v.x) && std::isfinite(v.y); }

// Facing 0 looks along +z; y is up, right-handed.
inline vec3 facing_of(double angle) { return {float(std::sin(angle)), 0, float(std::cos(angle))}; }
inline double facing(const vec3& direction) { return std::atan2(double(direction.x), double(direction.z)); }
/// The short way from one angle to another, -π to π.
inline double turn_to(double from, double to) { return modulo(to - from + PI, TAU) - PI; }
