// A divided world as an operator starts it: real programs, with their data and logs in a folder of their own.
#pragma once
#include <csignal>
#include <fstream>
#include <thread>
#include "engine/base/programs.h"
#include "engine/base/text.h"
#include "engine/files/store.h"
#include "game/hub/regions/programs.h"

class Divided {
 public:
  /// Nothing runs yet: whoever wants people or books there writes them into `data` first.
  Divided(std::filesystem::path program, regions::Channels channels, i64 port, std::vector<std::string> more = {})
      : channels(channels), port(port), program(std::move(program)), more(std::move(more)) {
    char name[] = "/tmp/ulmaro-divided-XXXXXX";
    folder = mkdtemp(name);
    data = folder / "data";
    std::filesystem::create_directories(data);
  }
  /// The main program, which starts the others.
  void start() {
    std::vector<std::string> all{"--server", "--regions", phrase("--port=%d", port), "--data=" + data.string(), "--chans=" + channels.text()};
    all.insert(all.end(), more.begin(), more.end());
    main_number = start_program(program, all, log_of(regions::MAIN));
  }
  void wait_until_all_listen() const {
    for (const std::string& p : programs) while (last_line(p, "SERVER listening").empty()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }
  /// In order: everybody is written down.
  void stop() const {
    write_whole(data / "stop", "");
    for (const std::string& p : programs) while (FolderLock(data / regions::lock_file(p)).taken()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }

  std::filesystem::path log_of(const std::string& p) const { return folder / phrase("server_%s_%d.log", p, port + regions::offset_of(p)); }
  /// The last line of a program's log that has these words.
  std::string last_line(const std::string& p, std::string_view words) const {
    std::ifstream in(log_of(p));
    std::string found;
    for (std::string line; std::getline(in, line);) if (line.find(words) != line.npos) found = line;
    return found;
  }
  /// By the system's numbers of those that run now.
  std::map<std::string, i64> running() const {
    still_runs(main_number);  // the system forgets it once we have asked
    std::map<std::string, i64> all;
    std::error_code e;
    for (const auto& entry : std::filesystem::directory_iterator("/proc", e)) {
      const std::string number = entry.path().filename();
      if (!is_whole(number)) continue;
      std::ifstream in(entry.path() / "cmdline");
      std::string own, region = regions::MAIN;
      for (std::string word; std::getline(in, word, '\0');) {
        if (word.starts_with("--data=")) own = word.substr(7);
        if (word.starts_with("--region=")) region = word.substr(9);
      }
      if (own == data.string()) all[region] = to_whole(number);
    }
    return all;
  }

  const regions::Channels channels;
  const std::vector<std::string> programs = channels.programs();
  const i64 port;
  std::filesystem::path folder, data;

 private:
  const std::filesystem::path program;
  const std::vector<std::string> more;
  i64 main_number = 0;
};
