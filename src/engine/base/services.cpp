#include "engine/base/services.h"
#include <cstdlib>
#include "engine/base/log.h"

void Services::lacks(std::string_view asked) {
  const std::string_view rest = asked.substr(asked.rfind("T = ") + 4), type = rest.substr(0, rest.find_first_of(";]"));
  say_error("%s is needed before it is made, or isn't made in this program: the order stands in hub/start.cpp and in each room's list", type);
  std::abort();
}
