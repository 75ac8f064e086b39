#include "game/camps/bands/replay_files.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/main.h"
#include "game/hub/realm/cabinet.h"

ReplayFiles::ReplayFiles(Main& main, std::string folder) : main(main), folder(std::move(folder)) {
  main.accounts->forgotten.add([this](const std::string& key) {
    this->main.workers.run([&data = this->main.data, folder = this->folder, his = CabinetFolder::name_of(key) + "_"] {
      for (const std::string& file : data.list(folder)) {
        if (!file.starts_with(his)) continue;
        const std::string number = file.substr(his.size(), file.size() - his.size() - 5);
        if (is_whole(number)) data.remove(folder + "/" + file);
      }
      return true;
    });
  });
}
std::string ReplayFiles::name(const std::string& key, i64 n) const { return phrase("%s/%s_%d.json", folder, CabinetFolder::name_of(key), n); }
void ReplayFiles::keep(const std::string& key, i64 n, std::string text) const { main.data.write(name(key, n), std::move(text)); }
void ReplayFiles::drop(const std::string& key, i64 n) const { main.data.remove(name(key, n)); }
Later<std::optional<Replay>> ReplayFiles::read(const std::string& key, i64 n) const {
  return main.workers.run([&data = main.data, name = name(key, n), n]() -> std::optional<Replay> {
    const Content c = data.read(name);
    const auto value = c ? from_json(c.text) : std::nullopt;
    if (!value || !value->as<Map>()) return {};
    Replay replay = Replay::clean(*value);
    replay.id = n;
    return replay;
  });
}
