#include "game/trials/calendar/calendar.h"
#include "engine/base/clock.h"
#include "engine/files/folder.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"

namespace fs = std::filesystem;
static constexpr const char* FOLDER = "calendar";
static constexpr auto FRESH = std::chrono::seconds(60);
static double unix_now() { return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count(); }

Calendar::Calendar(Main& m) : main(m), program(m.services.need<Spine>().own), land(m.services.need<Spine>().split() ? regions::name_of(program) : "Vale") {
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(300, [this] { write(); });
  main.calls.on<c_cal>([this](Peer from, const c_cal&) { tasks.run(answer(*this, from)); });
}

void Calendar::add(const CalendarSign& sign, bool live, double at, double end, std::string place) {
  const auto unix = [&](double clock) { return std::round(unix_now() + clock - main.clock); };
  own.push_back({sign.kind, sign.icon, sign.name, sign.color, live, unix(live ? std::min(at, main.clock) : std::max(at, main.clock)),
                 end > at ? unix(end) : 0, std::move(place), land});
}

/// While nothing changes the file only stays fresh.
void Calendar::write() {
  own.clear();
  tells(*this);
  const std::string file = phrase("%s/%s.json", FOLDER, program);
  std::string text = to_json(to_value(own));
  std::error_code e;
  if (text == written) fs::last_write_time(main.data.folder() / file, fs::file_time_type::clock::now(), e);
  if (text != written || e) main.data.keep(file, written = std::move(text));
}

std::vector<CalendarEntry> Calendar::read(const fs::path& folder) {
  std::vector<CalendarEntry> all;
  std::error_code e;
  for (const fs::path& file : paths_in(folder / FOLDER)) {
    const auto written = fs::last_write_time(file, e);
    if (e || file.extension() != ".json" || fs::file_time_type::clock::now() - written >= FRESH) continue;
    const Content c = read_file(file);
    std::vector<CalendarEntry> some;
    if (const auto list = c ? from_json(c.text) : std::nullopt; list && from_value(*list, some)) all.insert(all.end(), some.begin(), some.end());
  }
  return all;
}

Task<> Calendar::answer(Calendar& of, Peer who) {
  const fs::path folder = of.main.data.folder();
  const std::vector<CalendarEntry> all = co_await of.main.workers.run([folder] { return read(folder); });
  of.main.calls.send(who, s_cal{all, unix_now()});
}
