// The standard headers and GLM, which nearly every source uses: the build includes it everywhere.
#pragma once
#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>
#include "engine/base/numbers.h"
