#include "engine/base/machine.h"
#include <sys/utsname.h>
#include <fstream>

Machine this_machine() {
  utsname u{};
  uname(&u);
  std::string model;
  std::getline(std::ifstream("/sys/class/dmi/id/product_name"), model);
  return {u.sysname, u.release, model.empty() ? "?" : model};
}
