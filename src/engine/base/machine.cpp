#include "engine/base/machine.h"
#include <sys/utsname.h>
#include <unistd.h>
#include <fstream>

long long memory_in_use() {
  long long all = 0, here = 0;
  std::ifstream("/proc/self/statm") >> all >> here;
  return here * sysconf(_SC_PAGESIZE);
}

Machine this_machine() {
  utsname u{};
  uname(&u);
  std::string model;
  std::getline(std::ifstream("/sys/class/dmi/id/product_name"), model);
  return {u.sysname, u.release, model.empty() ? "?" : model};
}
