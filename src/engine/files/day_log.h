// The log on disk, for those who run a program for months.
#pragma once
#include <filesystem>
#include <fstream>
#include <optional>
#include "engine/base/log.h"

/// Writes every line of the log into a folder, a file for each day, and deletes the files of earlier days in time: no line is
/// kept for longer than `days`.
class DayLog {
 public:
  DayLog(std::filesystem::path folder, int days);
  bool good() const { return file.good(); }

 private:
  void begin(std::string day);
  void delete_old() const;

  const std::filesystem::path folder;
  const int days;
  std::string today;  // 2026-12-31
  std::ofstream file;
  std::optional<LogListener> listener;
};
