#include "engine/base/services.h"
#include <cstdlib>
#include "engine/base/log.h"

void Services::lacks(std::string_view asked) {
  const std::string_view type = asked.substr(asked.rfind("T = ") + 4);
  say_error("%s is needed before it is made, or isn't made in this program: the order stands in hub/start.cpp and in each room's list", type.substr(0, type.find_first_of(";]")));
  std::abort();
}
