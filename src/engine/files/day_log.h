// The log on disk, for those who run a program for months.
#pragma once
#include <filesystem>
#include <fstream>
#include <optional>
#include "engine/base/log.h"

/// Writes every line of the log into a folder, a file for each day, and deletes the files of earlier days in time: no line is
/// kept for longer than `days`. What goes to standard error, such as a fallen program's last words, goes there instead.
class DayLog {
 public:
  DayLog(std::filesystem::path folder, int days);
  DayLog(const DayLog&) = delete;
  ~DayLog();
  bool good() const { return file.good(); }

 private:
  void begin(std::string day);
  void delete_old() const;

  const std::filesystem::path folder;
  const int days, errors;  // errors: standard error as it was
  std::string today;  // 2026-12-31
  std::ofstream file;
  std::optional<LogListener> listener;
};
