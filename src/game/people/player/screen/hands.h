// How things are held: where they sit on the figure at rest, their axes in his.
#pragma once
#include "engine/base/numbers.h"

namespace Hands {
constexpr vec3 GRIP{-0.29f, 0.875f, -0.008f};  // the right fist
inline mat4 placed(vec3 x, vec3 y, vec3 z, vec3 at) { return {vec4(x, 0), vec4(y, 0), vec4(z, 0), vec4(at, 1)}; }
inline const mat4 BLADE = placed({1, 0, 0}, {0, -0.342f, 0.9397f}, {0, -0.9397f, -0.342f}, GRIP);
}  // namespace Hands
