#include "engine/base/programs.h"
#include <fcntl.h>
#include <linux/close_range.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>
#include <cerrno>
#include "engine/base/crumbs.h"

constexpr int FIRST_OWN = 3;  // after input, output and errors: sockets and files that the next program must not hold open

/// As the system wants them: the program's name first, a null last.
static std::vector<char*> pointers(std::string& program, std::vector<std::string>& arguments) {
  std::vector<char*> all{program.data()};
  for (std::string& a : arguments) all.push_back(a.data());
  all.push_back(nullptr);
  return all;
}

std::filesystem::path own_program() {
  std::error_code e;
  std::string path = std::filesystem::read_symlink("/proc/self/exe", e);
  constexpr std::string_view REPLACED = " (deleted)";  // by a newer one, which is the one to start
  if (path.ends_with(REPLACED)) path.resize(path.size() - REPLACED.size());
  return path;
}

i64 start_program(const std::filesystem::path& program, const std::vector<std::string>& arguments, const std::filesystem::path& log) {
  std::string name = program.string();
  std::vector<std::string> copy = arguments;
  posix_spawn_file_actions_t files;
  posix_spawnattr_t how;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
  posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, log.c_str(), O_CREAT | O_APPEND | O_WRONLY, 0600);
  posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
  posix_spawn_file_actions_addclosefrom_np(&files, FIRST_OWN);
  posix_spawnattr_init(&how);
  posix_spawnattr_setflags(&how, POSIX_SPAWN_SETSID);  // who ends this program's terminal doesn't end that one
  pid_t number = 0;
  const bool good = ::posix_spawn(&number, name.c_str(), &files, &how, pointers(name, copy).data(), environ) == 0;
  posix_spawn_file_actions_destroy(&files);
  posix_spawnattr_destroy(&how);
  return good ? number : 0;
}

static volatile pid_t in_our_place = 0;
int run_program(const std::filesystem::path& program, const std::vector<std::string>& arguments, const std::vector<std::string>& more) {
  std::string name = program.string();
  std::vector<std::string> copy = arguments, lines = more;
  std::vector<char*> environment;
  for (char** line = environ; *line; ++line) environment.push_back(*line);
  for (std::string& line : lines) environment.push_back(line.data());
  environment.push_back(nullptr);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addclosefrom_np(&files, FIRST_OWN);
  pid_t number = 0;
  const bool good = ::posix_spawn(&number, name.c_str(), &files, nullptr, pointers(name, copy).data(), environment.data()) == 0;
  posix_spawn_file_actions_destroy(&files);
  if (!good) return 127;
  in_our_place = number;
  struct sigaction pass_on{}, before[3];
  pass_on.sa_handler = [](int signal) { if (signal != SIGINT) ::kill(in_our_place, signal); };  // a terminal's own reaches both
  constexpr int SIGNALS[] = {SIGTERM, SIGINT, SIGHUP};
  for (int i = 0; i < 3; ++i) ::sigaction(SIGNALS[i], &pass_on, &before[i]);
  int status = 0;
  while (::waitpid(number, &status, 0) < 0 && errno == EINTR) {}
  for (int i = 0; i < 3; ++i) ::sigaction(SIGNALS[i], &before[i], nullptr);
  return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
}

bool still_runs(i64 number) {
  if (number <= 0) return false;
  const pid_t ended = ::waitpid(pid_t(number), nullptr, WNOHANG);
  return ended == 0 || (ended < 0 && errno == ECHILD && ::kill(pid_t(number), 0) == 0);
}

void restart(const Arguments& args) {
  end_run();
  std::string name = own_program().string();
  std::vector<std::string> copy = args.all;
  ::close_range(FIRST_OWN, ~0u, CLOSE_RANGE_CLOEXEC);
  ::execv(name.c_str(), pointers(name, copy).data());
}
