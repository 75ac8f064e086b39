#include "game/operator/admin/sanctions.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/record.h"

namespace {
constexpr i64 MINUTE = 60, HOUR = 3600, DAY = 86400;
constexpr double PAUSE = 10;  // seconds until the disk is asked again to take what it refused

i64 left(i64 until) { return until < 0 ? until : std::max<i64>(0, until - unix_seconds()); }
i64 up(i64 seconds, i64 unit) { return (seconds + unit - 1) / unit; }
std::string span(i64 seconds) {
  return seconds < HOUR ? phrase("%d min", up(seconds, MINUTE)) : seconds < 2 * DAY ? phrase("%d h", up(seconds, HOUR)) : phrase("%d zile", up(seconds, DAY));
}
std::string reason(const std::string& why) { return why.empty() ? "" : " Motiv: " + why; }
}  // namespace

Sanctions::Sanctions(Store& files) : files(files) {
  for (const auto& [file, good] : {std::pair(&sanctions_file, read_sanctions()), {&admins_file, read_admins()}})
    if (!good && trouble.empty()) trouble = (files.folder() / file->name).string() + " can't be read: mend it or put back a backup";
}

std::string Sanctions::banned_why(const std::string& who) const {
  const auto s = sanctions.find(who);
  const i64 time = s == sanctions.end() ? 0 : left(s->second.ban);
  if (!time) return {};
  const std::string how_long = time < 0 ? "pentru totdeauna" : "încă " + span(time), why = reason(s->second.why);
  const bool address = who.find_first_of(".:") != who.npos;
  return address ? phrase("De la adresa ta nu se poate intra %s.%s", how_long, why) : phrase("Contul acesta e oprit %s.%s", how_long, why);
}
std::string Sanctions::muted_why(const std::string& who) const {
  const auto s = sanctions.find(who);
  const i64 time = s == sanctions.end() ? 0 : left(s->second.mute);
  return time ? phrase("Chatul tău e oprit %s.%s", time < 0 ? "definitiv" : phrase("încă %d min", up(time, MINUTE)), reason(s->second.why)) : "";
}

std::vector<std::string> Sanctions::addresses_of(const std::string& account) const {
  std::vector<std::string> all;
  for (const auto& [who, s] : sanctions) if (s.of == account && left(s.ban)) all.push_back(who);
  return all;
}

// ---- reading

std::filesystem::file_time_type Sanctions::changed_at(const Watched& file) const {
  std::error_code e;
  const auto at = std::filesystem::last_write_time(files.folder() / file.name, e);
  return e ? std::filesystem::file_time_type() : at;
}
/// Says so when it has been damaged since it was last read. At the start nothing was read before: the server ends, and says why.
bool Sanctions::read(Watched& file, const std::function<bool(const Value&)>& take) {
  const auto before = std::exchange(file.read_at, changed_at(file));
  const Content c = files.read(file.name);
  const std::optional<Value> v = c ? from_json(c.text) : std::nullopt;
  const bool good = c.state == Content::MISSING ? take(Value()) : v && take(*v);
  if (!good && before && before != file.read_at) say_error("%s can't be read: what it said before holds until it is mended", file.name);
  return good;
}
bool Sanctions::read_sanctions() {
  return read(sanctions_file, [this](const Value& v) {
    std::map<std::string, Sanction> all;
    if (!v.none() && !from_value(v, all, 1'000'000)) return false;
    more = Unknown(v, to_value(all));
    for (const auto& [who, s] : unwritten) all[who] = s;
    sanctions = std::move(all);
    return true;
  });
}
bool Sanctions::read_admins() {
  return read(admins_file, [this](const Value& v) {
    std::vector<std::string> names;
    if (!v.none() && !from_value(v, names)) return false;
    admins.clear();
    for (const std::string& name : names) admins.insert(lower(name));
    return true;
  });
}
bool Sanctions::look() {
  const bool bans = changed_at(sanctions_file) != sanctions_file.read_at, names = changed_at(admins_file) != admins_file.read_at;
  if (bans) read_sanctions();
  if (names) read_admins();
  if (!unwritten.empty() && seconds_now() >= try_at) tasks.run(write_again());
  return bans || names;
}

// ---- changing

Task<std::shared_ptr<FolderLock>> Sanctions::lock() {
  for (;;) {
    auto held = std::make_shared<FolderLock>(files.folder() / "sanctions.lock");
    if (!held->taken()) co_return held;
    co_await next_step();
  }
}
Task<bool> Sanctions::write(bool names_admins, std::string text) {
  Watched& file = names_admins ? admins_file : sanctions_file;
  const bool good = co_await files.write(file.name, std::move(text));
  if (good) file.read_at = changed_at(file);
  co_return good;
}

Task<bool> Sanctions::change(std::string who, std::function<void(Sanction&)> how) {
  how(sanctions[who]);  // here it holds at once: another program may keep the file for long
  const auto mine = co_await turns.turn();
  const auto held = co_await lock();
  const bool known = read_sanctions();
  Sanction& s = sanctions[who];
  how(s);
  unwritten[who] = s;
  if (!s.ban && !s.mute && s.by.empty()) {  // nothing was lifted
    sanctions.erase(who);
    unwritten.erase(who);
  }
  try_at = seconds_now() + PAUSE;
  if (!known || !held->held()) co_return false;
  Value now = to_value(sanctions);
  more.put_back(now);
  const bool written = co_await write(false, to_json(now, true));
  if (written) unwritten.clear();
  co_return written;
}
Task<> Sanctions::write_again() {
  try_at = INFINITY;
  const std::string who = unwritten.begin()->first;
  co_await change(who, [](Sanction&) {});
}

Task<std::string> Sanctions::set_admin(std::string account, bool on, std::string by) {
  const auto mine = co_await turns.turn();
  const auto held = co_await lock();
  const bool known = read_admins();
  const std::string key = lower(account);
  if (admins.count(key) == size_t(on)) co_return "";
  if (!on && key == lower(by)) co_return "Nu îți poți lua singur drepturile de admin.";
  if (!on && admins.size() == 1) co_return "Trebuie să rămână cel puțin un admin.";
  std::vector<std::string> names(admins.begin(), admins.end());
  std::erase(names, key);
  if (on) names.push_back(key);
  constexpr const char* NOT_WRITTEN = "Serverul nu a putut scrie lista de admini.";
  if (!known || !held->held()) co_return NOT_WRITTEN;
  const bool written = co_await write(true, to_json(to_value(names), true));
  if (!written) co_return NOT_WRITTEN;
  admins = {names.begin(), names.end()};
  co_return "";
}
