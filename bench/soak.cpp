// Whether a divided world loses or doubles anything, and how its memory grows: real programs with real players, and some program is
// killed again and again, the main one too.   bench_soak [players [minutes [channels, as --chans= takes them [seconds between kills]]]]
// Half the time programs fall; then they are left alone, so that one sees how their memory goes on. Each minute has a line; at the end
// stands what was counted, and GOOD or what is WRONG. The folder with all files and logs stays only when something is.
#include <sys/resource.h>
#include <unistd.h>
#include <cstdio>
#include "divided.h"
#include "engine/base/loop.h"
#include "people.h"
#include "soak/books.h"

namespace {
using namespace soak;
constexpr int THREADS = 4;
constexpr i64 PORT = 22000;
constexpr int AT_THE_DOOR = 60;      // as many log in at once
constexpr double CALM = 20;          // seconds at the end in which nobody begins anything
constexpr const char* PASSWORD = "parola1";

std::unique_ptr<Folk> somebody(Ledger& ledger, int i) {
  std::unique_ptr<Folk> f;
  if (hunts(i)) f = std::make_unique<Hunter>(ledger, i);
  else if (walks(i)) f = std::make_unique<Walker>(ledger, i, crossing(i).along);
  else f = std::make_unique<Villager>(ledger, i, place_of(i), founds(i));
  for (int k = 0; k < HERE; ++k) f->mine[things::TRADED * things::MANY + i * 100 + k + 1] = true;
  return f;
}
void play(Ledger& ledger, std::vector<std::unique_ptr<Folk>>& all, int first) {
  for (int next = first; !ledger.leave; std::this_thread::sleep_for(std::chrono::milliseconds(20))) {
    if (next < ledger.players && next < ledger.in + AT_THE_DOOR) all[size_t(next)] = somebody(ledger, next), next += THREADS;
    for (int i = first; i < next; i += THREADS) all[size_t(i)]->turn(seconds_now());
  }
}

/// What is to be read at the terminal. What the players' links log goes into a file.
class Report {
 public:
  explicit Report(const std::filesystem::path& log) : out(::fdopen(::dup(STDOUT_FILENO), "w")) { std::freopen(log.c_str(), "w", stdout); }
  void line(std::string_view text) const {
    std::fprintf(out, "%.*s\n", int(text.size()), text.data());
    std::fflush(out);
  }

 private:
  std::FILE* out;
};

/// Of each program, since it last began.
class Memory {
 public:
  void look(const std::map<std::string, i64>& running) {
    double work = 0;
    for (const auto& [program, number] : running) {
      Life& life = lives[program];
      if (life.number != number) life = {number};
      const double all = worked(number);
      work += all - std::exchange(life.work, all);
      std::ifstream in(phrase("/proc/%d/status", number));
      for (std::string line; std::getline(in, line);)
        if (line.starts_with("RssAnon:"))
          life.megabytes.push_back(to_real(trim(std::string_view(line).substr(8, line.find(" kB") - 8))) / 1024);
    }
    const double own = worked(::getpid());
    cores = {work / 60, (own - std::exchange(own_work, own)) / 60};
  }
  std::string now() const {
    std::string all = phrase(" cores: %.1f, of the players %.1f; MB:", cores[0], cores[1]);
    for (const auto& [program, life] : lives) if (!life.megabytes.empty()) all += phrase(" %s %.0f", program, life.megabytes.back());
    return all;
  }
  /// Megabytes an hour, by the straight line through all minutes but the first ones, in which it fills.
  std::string trend() const {
    constexpr size_t FILLS = 5, ENOUGH = 5;
    std::string all;
    for (const auto& [program, life] : lives) {
      if (life.megabytes.size() < FILLS + ENOUGH) continue;
      const double n = double(life.megabytes.size() - FILLS), middle = (n - 1) / 2;
      double above = 0, below = 0;
      for (size_t i = 0; i < size_t(n); ++i) above += (double(i) - middle) * life.megabytes[FILLS + i], below += (double(i) - middle) * (double(i) - middle);
      all += phrase(" %s %+.1f", program, 60 * above / below);
    }
    return all.empty() ? " too short to tell" : all;
  }

 private:
  struct Life {
    i64 number = 0;
    std::vector<double> megabytes{};  // minute by minute
    double work = 0;                  // seconds of all its threads
  };
  static double worked(i64 number) {
    std::ifstream in(phrase("/proc/%d/stat", number));
    std::string all;
    std::getline(in, all);
    const auto fields = split(std::string_view(all).substr(all.find(')') + 1), ' ');
    return fields.size() < 14 ? 0 : double(to_whole(fields[12]) + to_whole(fields[13])) / double(::sysconf(_SC_CLK_TCK));
  }
  std::array<double, 2> cores{};      // of the programs, of the players: in the last minute
  double own_work = 0;
  std::map<std::string, Life> lives;
};

/// Ticks that came more than 45 ms after the last one, as the programs' logs tell: on a machine that has enough cores there are few.
std::string late_ticks(const Divided& land) {
  i64 all = 0, worst = 0;
  for (const std::string& p : land.programs) {
    std::ifstream in(land.log_of(p));
    for (std::string line; std::getline(in, line);) {
      constexpr std::string_view COUNT = " late_ticks=", WORST = " worst=";
      const size_t count = line.find(COUNT), longest = line.find(WORST, count);
      if (count == line.npos || longest == line.npos) continue;
      all += std::atoi(line.c_str() + count + COUNT.size());
      worst = std::max<i64>(worst, std::atoi(line.c_str() + longest + WORST.size()));
    }
  }
  return phrase("late ticks: %d, the worst after %d ms", all, worst);
}

/// Kreds and a thing for somebody, as an operator or a website sends them.
void send_present(const std::filesystem::path& data, i64 n, int to) {
  const std::filesystem::path folder = data / "admin_requests";
  std::filesystem::create_directories(folder);
  write_whole(folder / phrase("%d.json", n), to_json(Map{{"account", Folk::name_of(to)}, {"kreds", GIFT}, {"items", List{things::made(things::SENT, n)}}}));
}
}  // namespace

int main(int count, char** args) {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);

  Ledger ledger;
  ledger.players = count > 1 ? std::atoi(args[1]) : 100;
  const double minutes = count > 2 ? std::atof(args[2]) : 3, between = count > 4 ? std::atof(args[4]) : 30;
  const char* channels = count > 3 ? args[3] : "vale:4,jungla:1,cyber:1,basm:1,terminal:1";
  Divided land(own_program().parent_path() / "ulmaro", regions::Channels(channels), PORT, {"--hotarnoip", "--rargs=--hotarnoip"});
  ledger.channels = land.channels[regions::MAIN];
  write_people(land.data, ledger.players, Folk::name_of, PASSWORD, character);
  const i64 first_guild = write_books(land.data, ledger.players);
  land.start();
  land.wait_until_all_listen();
  ledger.door = {PORT, read_file(land.data / "server.crt").text, PASSWORD};
  const Report report(land.folder / "players.log");
  report.line(phrase("%d programs run, in %s", land.programs.size(), land.folder.string()));

  std::vector<std::unique_ptr<Folk>> all(size_t(ledger.players));
  std::vector<std::thread> threads;
  catch_end_requests();  // then it counts what there is
  const double begin = seconds_now();
  ledger.ends = begin + 60 * minutes;
  for (int t = 0; t < THREADS; ++t) threads.emplace_back(play, std::ref(ledger), std::ref(all), t);

  Random chance(fresh_seed());
  Memory memory;
  std::map<std::string, int> kills;
  i64 sent = 0;
  double kill_at = 0, start_at = INFINITY, look_at = begin + 60;
  for (double now = begin; now < ledger.ends + CALM || (ledger.in < ledger.players && now < ledger.ends + 6 * CALM && !end_requested()); now = seconds_now()) {
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
    if (end_requested()) ledger.ends = std::min<double>(ledger.ends, now);
    if (!kill_at && ledger.in >= ledger.players * 9 / 10) kill_at = now + between;  // some are always away
    if (kill_at && now > kill_at && now < begin + 30 * minutes) {
      kill_at = now + between * chance.real(0.5, 1.5);
      const std::map<std::string, i64> running = land.running();
      if (running.empty()) continue;
      const auto main = running.find(regions::MAIN);  // it keeps what all share, and is killed more often
      const auto victim = main != running.end() && !chance.whole(0, 3) ? main : std::next(running.begin(), chance.whole(0, std::ssize(running) - 1));
      {
        const std::lock_guard hold(ledger.lock);
        ledger.killed.emplace_back(int(PORT + regions::offset_of(victim->first)), seconds_now());
      }
      ::kill(pid_t(victim->second), SIGKILL);
      ++kills[victim->first];
      if (victim->first == regions::MAIN) start_at = now + 2;  // as a service is started again
    }
    if (now > start_at) start_at = INFINITY, land.start();
    if (now < ledger.ends && ledger.in) send_present(land.data, ++sent, int(chance.whole(0, ledger.players - 1)));
    if (now < look_at) continue;
    look_at += 60;
    memory.look(land.running());
    report.line(phrase("%d min: %d in the game;%s", nearest((now - begin) / 60), int(ledger.in), memory.now()));
  }
  const int in = ledger.in;
  ledger.leave = true;
  for (std::thread& t : threads) t.join();
  land.stop();

  std::erase(all, nullptr);  // it ended before they came
  for (const auto& f : all) ledger.unsure_sales += f->waits();
  Count c(land.data, all, ledger, first_guild, sent);
  if (in < ledger.players && !end_requested()) c.wrong.push_back(phrase("%d players didn't find back", ledger.players - in));
  std::string fallen, done;
  for (const auto& [program, n] : kills) fallen += phrase(" %s %d", program, n);
  for (int d = 0; d < DEEDS; ++d) done += phrase("%s%d %s", d ? ", " : "", i64(ledger.deeds[d]), DEEDS_NAMES[d]);
  report.line("kills:" + fallen);
  report.line("done: " + done);
  for (const std::string& line : c.good) report.line(line);
  report.line(late_ticks(land));
  report.line("memory, MB an hour:" + memory.trend());
  for (size_t i = 0; i < std::min<size_t>(c.wrong.size(), 40); ++i) report.line("WRONG " + c.wrong[i]);
  if (c.wrong.empty()) std::filesystem::remove_all(land.folder);
  report.line(c.wrong.empty() ? "GOOD" : phrase("%d things are WRONG; all files are in %s", c.wrong.size(), land.folder.string()));
  return !c.wrong.empty();
}
