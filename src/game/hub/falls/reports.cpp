#include "game/hub/falls/reports.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/folder.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

namespace fs = std::filesystem;

namespace {
constexpr size_t MOST = 300;
constexpr auto OLDEST = std::chrono::hours(30 * 24);

/// Makes room for one more.
void thin_out(const fs::path& folder) {
  const std::vector<fs::path> all = paths_in(folder);
  std::error_code e;
  const auto now = fs::file_time_type::clock::now();
  for (size_t i = 0; i < all.size(); ++i) {
    const bool makes_room = i == 0 && all.size() > MOST;
    if (makes_room || now - fs::last_write_time(all[i], e) > OLDEST) fs::remove(all[i], e);
  }
}
}  // namespace

FallReports::FallReports(Main& m) : main(m) {
  main.calls.on<c_crash>([this](Peer from, const c_crash& m) { store(from, m.text); });
}

void FallReports::store(Peer from, const std::string& text) {
  const Player* p = main.player(from);
  if (!p || !told.insert(from).second) return;
  const std::string name = phrase("%s-%d.txt", replaced(replaced(local_now(), " ", "T"), ":", ""), from);
  const fs::path file = main.data.folder() / "crashes" / name;
  std::string safe;  // to show in a terminal
  const std::string whole = cut(text, c_crash::LONGEST);
  for (const std::string_view line : split(whole, '\n')) safe += clean(line) + "\n";
  main.workers.run([file, safe] {
    thin_out(file.parent_path());
    return write_whole(file, safe);
  });
  say("SERVER t=%.0f CRASH report from %d %s: %s", main.clock, from, p->label, file.string());
}
