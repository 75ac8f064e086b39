#include "game/hub/realm/cabinet.h"
#include <sys/stat.h>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/folder.h"
#include "engine/files/trouble.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/rounds.h"

namespace fs = std::filesystem;

static fs::path dated(const fs::path& file) { return file.string() + "." + date_for_file(local_date(unix_seconds())); }

CabinetFolder::CabinetFolder(Main& main, std::string name, Damaged damaged) : data(&main.data), folder(main.data.folder() / name), damaged(damaged) {
  main.services.need<Rounds>().ends.add([&main] { while (main.workers.help()) {} });  // changes that no worker has begun yet
  if (!main.accounts) return;
  const auto forgets = [&main, own = *this](const std::string& key) { main.workers.run([own, key] { return own.forget(key), true; }); };
  main.accounts->forgotten.add(forgets);
  main.accounts->deleted.add(forgets);
}

std::string CabinetFolder::name_of(std::string_view key) {
  std::string name(key);
  for (char& c : name) if (std::string_view("#:/\\?*\"|%<>").find(c) != std::string_view::npos) c = '_';
  return name;
}
std::vector<fs::path> CabinetFolder::files() const {
  std::vector<fs::path> all = paths_in(folder);
  std::erase_if(all, [](const fs::path& file) { return file.extension() != ".json"; });
  return all;
}
u64 CabinetFolder::stamp(const fs::path& file) {
  struct stat s;
  if (::stat(file.c_str(), &s)) return 0;
  return (u64(s.st_ino) << 32 ^ u64(s.st_mtim.tv_sec) << 30 ^ u64(s.st_mtim.tv_nsec)) | 1;
}
std::optional<Map> CabinetFolder::open(const fs::path& file) const {
  const Content c = read_file(file);
  if (c.state == Content::MISSING) return Map();
  const auto value = c ? from_json(c.text) : std::nullopt;
  if (value && value->as<Map>()) return *value->as<Map>();
  if (!c || damaged == STAYS) say_error("SERVER %s can't be read: nobody changes it until it is mended or a backup is put back", file.string());
  return {};
}
bool CabinetFolder::set_aside(const fs::path& file) const {
  if (damaged == STAYS || !read_file(file)) return false;
  const fs::path aside = dated(file);
  std::error_code e;
  fs::rename(file, aside, e);
  say_error("SERVER %s can't be read: it is now %s, and its owner begins anew", file.string(), aside.string());
  return !e;
}
FolderLock CabinetFolder::alone(const fs::path& file) const {
  u32 sum = 0;
  for (const char c : file.filename().string()) sum = 31 * sum + u8(c);
  return FolderLock(folder / phrase(".lock%d", sum % 16), FolderLock::WAITS);
}
void CabinetFolder::keep_whole(const fs::path& file) const {
  const fs::path whole = dated(file);
  say_error("SERVER %s holds something that can't be read: it stays in %s", file.string(), whole.string());
  std::error_code e;
  fs::copy_file(file, whole, e);
}
bool CabinetFolder::write(const fs::path& file, const Map& now) const {
  const bool good = !data->full && write_whole(file, to_json(now, true));
  tell_written(file, good);
  return good;
}
void CabinetFolder::forget(std::string_view key) const {
  const fs::path file = file_of(key);
  const FolderLock held = alone(file);
  std::error_code e;
  fs::remove(file, e);
}
