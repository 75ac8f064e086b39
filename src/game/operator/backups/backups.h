// Server, on the leading program: copies of the whole data folder, each in a dated folder beside it. The last two days stay complete, and
// of the days before the newest copy of each: to go back, put one where the data folder was. Logs and keys are in none.
#pragma once
#include <filesystem>
#include <set>
#include <string>
#include <vector>
#include "engine/base/tasks.h"
#include "engine/base/workers.h"

class Main;

namespace backups {
/// Which of these folders stay at this moment ("2027-03-05-18"), the newest first.
std::vector<std::string> staying(std::vector<std::string> names, const std::string& now);
/// How many files; -1 when one could not be copied, and `why` says which. Links to folders count only in the outermost. What hasn't
/// changed since an earlier copy takes no more room: both are the same file.
i64 copy(const std::filesystem::path& from, const std::filesystem::path& to, std::string& why, const std::filesystem::path& earlier = {}, bool inner = false);
}  // namespace backups

class Backups {
 public:
  explicit Backups(Main& main);
  /// One each so many hours from now on.
  Task<> run();
  /// All that the game knows now; false when it could not be kept. There is one in an hour at most.
  Task<bool> take();
  const std::filesystem::path folder;

 private:
  struct Taken {
    i64 files = 0;
    size_t kept = 0;
    std::string why{};
  };
  static Taken copy_all(const std::filesystem::path& data, const std::filesystem::path& folder, const std::string& name);

  Main& main;
  Workers worker{1};  // a copy may take long, and nobody's login waits for it

 public:
  Tasks tasks;
};
