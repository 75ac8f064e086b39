#include "engine/base/crumbs.h"
#include <fcntl.h>
#include <unistd.h>
#include <csignal>
#include <mutex>
#include "engine/base/clock.h"
#include "engine/base/machine.h"
#include "engine/base/text.h"
#include "engine/page/page.h"
#ifdef __GLIBC__
#include <execinfo.h>
#endif

namespace fs = std::filesystem;

namespace {
constexpr size_t BEGINNING = 12'000, NEWEST = 12'000;  // bytes that are kept of a long run

// They are the program's, like its log.
std::mutex lock;
fs::path flag;             // is there while it runs
int file = -1;
bool running = false;
std::string beginning, newest;

void write_at(size_t place, std::string_view text) {
  while (!text.empty()) {
    const ssize_t n = ::pwrite(file, text.data(), text.size(), off_t(place));
    if (n <= 0) return;
    text.remove_prefix(size_t(n));
    place += size_t(n);
  }
}
void keep(std::string line) {
  std::string& to = newest.empty() && beginning.size() + line.size() <= BEGINNING ? beginning : newest;
  const size_t place = beginning.size() + newest.size();
  to += line;
  const bool crowded = newest.size() > NEWEST;
  if (crowded) newest.erase(0, newest.find('\n', newest.size() / 2) + 1);
  if constexpr (IN_BROWSER) return page::keep_stages(beginning + newest);
  if (!crowded) return write_at(place, line);
  write_at(beginning.size(), newest);
  if (::ftruncate(file, off_t(beginning.size() + newest.size()))) return;
}
void set_flag() {
  if (const int f = ::open(flag.c_str(), O_CREAT | O_TRUNC | O_WRONLY | O_CLOEXEC, 0600); f >= 0) {
    const std::string now = replaced(local_now(), " ", "T");
    if (::write(f, now.data(), now.size()) < 0) {}
    ::close(f);
  }
}

#ifdef __GLIBC__
/// The last stage of all: which functions it was in. `addr2line -Cfe ulmaro 0x...` reads what has no name.
void fall(int signal) {
  char words[] = "ERROR fell by signal 00\n";
  words[21] = char('0' + signal / 10);
  words[22] = char('0' + signal % 10);
  const size_t from = running ? 6 : 0;  // among a player's stages it is one more
  ::lseek(file, 0, SEEK_END);
  if (::write(file, words + from, sizeof words - 1 - from) < 0) {}
  void* calls[40];
  ::backtrace_symbols_fd(calls, ::backtrace(calls, 40), file);
  ::raise(signal);  // its own way from here on
}
/// Whoever logs out of his computer, or stops the program by hand, hasn't seen it fall.
void dismiss(int signal) {
  if (running) ::unlink(flag.c_str());
  ::raise(signal);
}
void hear_falls() {
  static char stack[1 << 16];  // the usual one may be what ran out
  const stack_t other{.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
  ::sigaltstack(&other, nullptr);
  void* first[1];
  ::backtrace(first, 1);  // loads what it needs while that can be done
  struct sigaction act {};
  act.sa_handler = fall;
  act.sa_flags = SA_ONSTACK | SA_RESETHAND | SA_NODEFER;
  for (const int signal : {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL}) ::sigaction(signal, &act, nullptr);
}
void hear_dismissals() {
  struct sigaction act {};
  act.sa_handler = dismiss;
  act.sa_flags = SA_RESETHAND | SA_NODEFER;
  for (const int signal : {SIGTERM, SIGINT, SIGHUP}) {
    struct sigaction before {};
    ::sigaction(signal, &act, &before);
    if (before.sa_handler == SIG_IGN) ::sigaction(signal, &before, nullptr);  // started with nohup
  }
}
#else
void hear_falls() {}
void hear_dismissals() {}
#endif
}  // namespace

void crumb(std::string_view stage) {
  const std::lock_guard hold(lock);
  if (running) keep(phrase("%.1f %s\n", seconds_now(), stage));
}

std::optional<std::string> begin_run(const fs::path& folder) {
  const std::lock_guard hold(lock);
  std::optional<std::string> before;
  running = true;
  beginning.clear();
  newest.clear();
  if constexpr (IN_BROWSER) return page::begin_run();
  std::error_code e;
  fs::create_directories(folder, e);
  flag = folder / "running.flag";
  const bool fell = fs::exists(flag, e);
  file = ::open((folder / "crumbs.txt").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  if (fell) {
    before.emplace();
    char part[4096];
    for (ssize_t n; (n = ::read(file, part, sizeof part)) > 0;) before->append(part, size_t(n));
  }
  if (::ftruncate(file, 0)) {}
  set_flag();
  hear_falls();
  hear_dismissals();
  return before;
}

void log_falls() {
  file = STDERR_FILENO;  // where the words of an error go that nobody caught
  ::dup2(STDOUT_FILENO, file);
  hear_falls();
}

void end_run() {
  const std::lock_guard hold(lock);
  if (!std::exchange(running, false)) return;
  if constexpr (IN_BROWSER) return page::end_run();
  std::error_code e;
  fs::remove(flag, e);
}
