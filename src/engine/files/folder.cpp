#include "engine/files/folder.h"
#include <algorithm>

namespace fs = std::filesystem;

std::vector<fs::path> paths_in(const fs::path& folder) {
  std::vector<fs::path> all;
  std::error_code e;
  for (fs::directory_iterator i(folder, e), end; !e && i != end; i.increment(e)) all.push_back(i->path());
  std::sort(all.begin(), all.end(), [](const fs::path& a, const fs::path& b) { return a.native() < b.native(); });  // paths themselves compare slowly
  return all;
}
