#include "engine/base/profile.h"
#include <algorithm>
#include <utility>
#include "engine/base/clock.h"

namespace {
std::vector<Profile::Row> rows;  // the program's, as its log is
}  // namespace

bool Profile::on = false;
void Profile::add(std::string_view name, i64 spent) {
  if (!on) return;
  const auto row = std::find_if(rows.begin(), rows.end(), [&](const Row& r) { return r.name == name; });
  if (row == rows.end()) rows.push_back({std::string(name), spent});
  else row->spent += spent;
}
std::vector<Profile::Row> Profile::take() { return std::exchange(rows, {}); }

Timed::Timed(const char* name) : name(name), since(Profile::on ? microseconds() : 0) {}
Timed::~Timed() { if (since) Profile::add(name, microseconds() - since); }
