#include "engine/files/day_log.h"
#include <fcntl.h>
#include <unistd.h>
#include <vector>
#include "engine/base/clock.h"
#include "engine/files/folder.h"

namespace fs = std::filesystem;

static std::string day_of(i64 unix) { return date_text(local_date(unix)).substr(0, 10); }

DayLog::DayLog(fs::path where, int days) : folder(std::move(where)), days(days), errors(::dup(STDERR_FILENO)) {
  begin(day_of(unix_seconds()));
  listener.emplace([this](std::string_view line, bool) {
    const std::string now = local_now();
    if (!now.starts_with(today) || !file.is_open()) begin(now.substr(0, 10));
    file.clear();  // a disk that was full may have room again
    file << now.substr(11) << ' ' << line << std::endl;
  });
}

DayLog::~DayLog() {
  ::dup2(errors, STDERR_FILENO);
  ::close(errors);
}

void DayLog::begin(std::string day) {
  today = std::move(day);
  std::error_code e;
  fs::create_directories(folder, e);
  file = std::ofstream(folder / (today + ".log"), std::ios::app);
  fs::permissions(folder / (today + ".log"), fs::perms::owner_read | fs::perms::owner_write, e);
  if (const int same = ::open((folder / (today + ".log")).c_str(), O_WRONLY | O_APPEND | O_CLOEXEC); same >= 0) {
    ::dup2(same, STDERR_FILENO);
    ::close(same);
  }
  delete_old();
}
void DayLog::delete_old() const {
  const std::string oldest = day_of(unix_seconds() - (days - 1) * i64(86400));
  std::error_code e;
  for (const fs::path& file : paths_in(folder)) {
    const std::string name = file.filename().string(), day = file.stem().string();
    const bool ours = name.size() == 14 && name.ends_with(".log") && day.find_first_not_of("0123456789-") == day.npos;
    if (ours && day < oldest) fs::remove(file, e);
  }
}
