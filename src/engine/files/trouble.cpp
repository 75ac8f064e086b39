#include "engine/files/trouble.h"
#include <mutex>
#include <set>
#include "engine/base/log.h"

bool is_news(const std::string& what, bool good) {
  static std::mutex lock;
  static std::set<std::string> wrong;
  std::lock_guard hold(lock);
  return good ? wrong.erase(what) > 0 : wrong.insert(what).second;
}
void tell_written(const std::filesystem::path& file, bool good) {
  if (!is_news(file.string(), good)) return;
  if (good) say("%s is written down after all", file.string());
  else say_error("%s could not be written", file.string());
}
