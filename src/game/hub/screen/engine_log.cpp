#include "game/hub/screen/engine_log.h"
#include "engine/base/clock.h"
#include "engine/base/machine.h"

static std::FILE* begin(const std::filesystem::path& folder, const std::string& adapter) {
  std::error_code ignored;
  std::filesystem::create_directories(folder, ignored);
  std::filesystem::rename(folder / "engine.txt", folder / "engine_prev.txt", ignored);
  std::FILE* f = std::fopen((folder / "engine.txt").c_str(), "we");
  if (!f) return nullptr;
  const Machine m = this_machine();
  std::fputs(phrase("%s | %s %s | %s | %s\n", local_now(), m.system, m.version, m.model, adapter).c_str(), f);
  std::fflush(f);
  return f;
}

EngineLog::EngineLog(const std::filesystem::path& folder, const std::string& adapter)
    : file(begin(folder, adapter)), listener([this](std::string_view line, bool error) { write(line, error); }) {}

/// The log calls it for one line at a time. Each is handed to the system at once, so that a fall loses none.
void EngineLog::write(std::string_view line, bool error) {
  if (!file || (!error && lines >= MAX_LINES)) return;
  ++lines;
  std::fputs(phrase("%.2f %s%s\n", seconds_now(), error ? "E " : "", trim(line)).c_str(), file.get());
  std::fflush(file.get());
}
