#include "game/operator/backups/backups.h"
#include <fcntl.h>
#include <unistd.h>
#include <cerrno>
#include <cstring>
#include <map>
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/files/folder.h"
#include "engine/files/together.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/hub/rounds.h"
#include "game/operator/bots/bots.h"

namespace fs = std::filesystem;

namespace {
constexpr double HOUR = 3600, EVERY = 6 * HOUR;
constexpr i64 DAY = 86400, COMPLETE = 2 * DAY, DAILY = 9 * DAY;
constexpr size_t MOST = 80, DATES = 7;  // copies; days that keep one however long ago they are
constexpr const char* UNFINISHED = ".part";

/// "2027-03-05-18" as seconds; none for another name.
std::optional<i64> time_of(std::string_view name) {
  constexpr std::string_view FORM = "0000-00-00-00";
  if (name.size() != FORM.size()) return {};
  for (size_t i = 0; i < name.size(); ++i) if (FORM[i] == '-' ? name[i] != '-' : name[i] < '0' || name[i] > '9') return {};
  const auto number = [&](size_t from, size_t count) { return int(to_whole(name.substr(from, count))); };
  const Date d{number(0, 4), number(5, 2), number(8, 2), number(11, 2), 0, 0, 0};
  const Date back = utc_date(unix_of(d));
  return back.month == d.month && back.day == d.day && back.hour == d.hour ? std::optional(unix_of(d)) : std::nullopt;
}
std::string name_of(const Date& d) { return phrase("%04d-%02d-%02d-%02d", d.year, d.month, d.day, d.hour); }

/// Whoever has a copy can't pass himself off as this server, its website or one of its programs. An order to stop isn't brought back.
bool stays_out(const std::string& name) {
  for (const char* secret : {".key", "bridge.json", "ctf.json"}) if (name.find(secret) != name.npos) return true;  // an editor's own copy too
  return name.ends_with(".log") || name.ends_with(".new") || name == "stop" || name == "restart";
}
/// False when the disk didn't take all of it after all.
bool write_through(const fs::path& folder) {
  const int f = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  const bool good = f >= 0 && ::syncfs(f) == 0;
  if (f >= 0) ::close(f);
  return good;
}
std::vector<std::string> folders_in(const fs::path& folder) {
  std::vector<std::string> all;
  std::error_code e;
  for (const fs::path& path : paths_in(folder)) if (fs::is_directory(fs::symlink_status(path, e))) all.push_back(path.filename());
  return all;
}
/// By their names. Some disks pass over a file that is replaced while its folder is read, and so over who plays: it looks until all are known.
std::map<std::string, fs::directory_entry> entries_in(const fs::path& folder, std::error_code& e) {
  std::map<std::string, fs::directory_entry> all;
  size_t known = 0;
  do {
    known = all.size();
    fs::directory_iterator i(folder, e);
    for (const fs::directory_iterator end; !e && i != end; i.increment(e)) all.emplace(i->path().filename(), *i);
  } while (!e && all.size() > known);
  return all;
}
/// With no change over several files half in it.
i64 copy_whole(const fs::path& data, const fs::path& to, std::string& why, const fs::path& earlier) {
  for (int tries = 50; tries > 0; --tries) {
    const FolderLock whole(data / TOGETHER_LOCK);
    if (whole.held()) return backups::copy(data, to, why, earlier);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }
  why = "the disk has a sale or the like to write, and doesn't take it";
  return -1;
}
/// As in an earlier copy, with which it shares its place on the disk then: of thousands of characters few have played since.
bool link_unchanged(const fs::path& earlier, const fs::path& to, fs::file_time_type time, uintmax_t size) {
  std::error_code e;
  if (fs::last_write_time(earlier, e) != time || fs::file_size(earlier, e) != size) return false;
  fs::create_hard_link(earlier, to, e);
  return !e;
}
}  // namespace

std::vector<std::string> backups::staying(std::vector<std::string> names, const std::string& now) {
  std::sort(names.rbegin(), names.rend());
  std::vector<std::string> all;
  std::set<std::string> dates;
  for (const std::string& name : names) {
    const auto taken = time_of(name);
    if (!taken || all.size() == MOST) continue;
    const i64 age = time_of(now).value_or(0) - *taken;
    const bool newest = dates.insert(name.substr(0, 10)).second;
    if (age < COMPLETE || (newest && (age < DAILY || dates.size() <= DATES))) all.push_back(name);
  }
  return all;
}

i64 backups::copy(const fs::path& from, const fs::path& to, std::string& why, const fs::path& earlier, bool inner) {
  constexpr uintmax_t SPARE = 64 << 20;  // bytes that stay free: what players do meanwhile must find room
  constexpr std::chrono::seconds MOMENT{1};
  std::error_code e;
  fs::create_directories(to, e);
  i64 count = 0;
  for (const auto& [name, file] : entries_in(from, e)) {
    std::error_code failed;
    if (file.is_directory(failed)) {
      if (inner && file.is_symlink(failed)) continue;  // two that lead back up would fill the disk
      const i64 inside = copy(file.path(), to / name, why, earlier.empty() ? earlier : earlier / name, true);
      if (inside < 0) return -1;
      count += inside;
      continue;
    }
    if (stays_out(name) || !file.is_regular_file(failed)) continue;
    const fs::file_time_type time = fs::last_write_time(file.path(), failed);
    const uintmax_t size = failed ? 0 : fs::file_size(file.path(), failed);
    if (!failed && !earlier.empty() && link_unchanged(earlier / name, to / name, time, size)) { ++count; continue; }
    std::error_code unknown;
    if (const fs::space_info disk = fs::space(to, unknown); !unknown && disk.available < size + SPARE) {
      why = phrase("%s: the disk has too little room", to.string());
      return -1;
    }
    const bool settled = fs::file_time_type::clock::now() - time > MOMENT;  // else it may change again and have the same time
    if (!failed && fs::copy_file(file.path(), to / name, failed)) {  // never over one that is there: an earlier copy may share it
      ++count;
      fs::last_write_time(to / name, settled ? time : time - MOMENT, unknown);
    } else if (failed != std::errc::no_such_file_or_directory) {  // it may have gone meanwhile
      why = phrase("%s: %s", file.path().string(), failed.message());
      return -1;
    }
  }
  if (e) why = phrase("%s: %s", from.string(), e.message());
  return e ? -1 : count;
}

Backups::Backups(Main& m) : folder(fs::absolute(m.data.folder() / "").parent_path().string() + "_backups"), main(m) {
  main.services.need<Rounds>().owns(tasks);
}

Task<> Backups::run() {
  if (!main.services.need<Realm>().leading()) co_return;
  for (;;) {
    const bool good = co_await take();
    co_await after(good ? EVERY : HOUR);
  }
}

Task<bool> Backups::take() {
  const std::string name = name_of(local_date(unix_seconds()));
  std::error_code e;
  if (fs::exists(folder / name, e)) co_return true;
  std::vector<Later<bool>> saves = main.characters->save_all();
  main.bots->save();
  for (Later<bool>& saved : saves) co_await saved;
  const Taken t = co_await worker.run([accounts = main.accounts, data = main.data.folder(), folder = folder, name] {
    accounts->prune_deleted();
    return copy_all(data, folder, name);
  });
  if (t.why.empty()) say("SERVER t=%.0f backup: %d files to %s (%d kept)", main.clock, t.files, (folder / name).string(), t.kept);
  else say_error("SERVER t=%.0f there is NO backup of this hour, and the older ones stay: %s", main.clock, t.why);
  co_return t.why.empty();
}

Backups::Taken Backups::copy_all(const fs::path& data, const fs::path& folder, const std::string& name) {
  std::error_code e;
  Taken t;
  if (fs::create_directories(folder, e)) fs::permissions(folder, fs::perms::owner_all, e);  // as private as what it copies
  const auto remove_unfinished = [&] { for (const fs::path& one : paths_in(folder)) if (one.extension() == UNFINISHED) fs::remove_all(one, e); };
  remove_unfinished();  // a server that fell left it, and this copy needs the room
  const fs::path part = folder / (name + UNFINISHED);
  std::string newest;
  for (const std::string& one : folders_in(folder)) if (time_of(one)) newest = std::max(newest, one);
  t.files = copy_whole(data, part, t.why, newest.empty() ? fs::path() : folder / newest);
  if (t.why.empty() && !write_through(part)) t.why = phrase("%s: %s", part.string(), std::strerror(errno));
  if (t.why.empty()) {
    fs::rename(part, folder / name, e);
    if (e) t.why = phrase("%s: %s", (folder / name).string(), e.message());
  }
  if (!t.why.empty()) {
    fs::remove_all(part, e);  // a full disk has better use for it
    return t;
  }
  const std::vector<std::string> all = folders_in(folder), stay = backups::staying(all, name);
  for (const std::string& one : all) if (!contains(stay, one)) fs::rename(folder / one, folder / (one + UNFINISHED), e);  // or a fall leaves half a copy
  remove_unfinished();
  t.kept = stay.size();
  return t;
}
