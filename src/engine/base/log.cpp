#include "engine/base/log.h"
#include <cstdio>
#include <mutex>

namespace {
// The log is the program's, not the world's: standard output exists once.
std::mutex lock;
std::vector<LogListener*> listeners;
}  // namespace

void write_line(std::string_view line, bool error) {
  std::lock_guard hold(lock);
  std::fwrite(line.data(), 1, line.size(), stdout);
  std::fputc('\n', stdout);
  std::fflush(stdout);
  for (LogListener* l : listeners) l->hear(line, error);
}
void say(std::string_view line) { write_line(line, false); }
void say_error(std::string_view line) { write_line("ERROR " + std::string(line), true); }

LogListener::LogListener(Hear h) : hear(std::move(h)) {
  std::lock_guard hold(lock);
  listeners.push_back(this);
}
LogListener::~LogListener() {
  std::lock_guard hold(lock);
  std::erase(listeners, this);
}
