// All that the program prints, kept in the player's data folder: when a run fell, the report of the next start reads it.
#pragma once
#include <cstdio>
#include <filesystem>
#include <memory>
#include "engine/base/log.h"

class EngineLog {
 public:
  static constexpr int MAX_LINES = 4000;  // of a run; errors are written after that, too

  /// Begins engine.txt; the one of the previous run becomes engine_prev.txt. `adapter`: what draws the picture.
  EngineLog(const std::filesystem::path& folder, const std::string& adapter);

 private:
  void write(std::string_view line, bool error);

  struct Close { void operator()(std::FILE* f) const { std::fclose(f); } };
  std::unique_ptr<std::FILE, Close> file;  // none when it can't be written
  int lines = 0;
  LogListener listener;
};
