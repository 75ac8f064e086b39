#include "game/operator/site/mirror.h"
#include <fstream>
#include "engine/base/log.h"
#include "engine/files/folder.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/hub/rounds.h"

namespace fs = std::filesystem;

namespace {
constexpr double FIRST = 3, EVERY = 30, SOON = 1, TELL_EVERY = 60;  // seconds
constexpr const char* BOOKS[] = {"accounts", "admins", "sanctions", "guilds", "crypt", "premium", "unlocks"};
constexpr const char* LOGS[] = {"reports", "chat_filter", "admin", "cheat"};
constexpr const char* FOLDERS[] = {"characters", "calendar", "chatlog"};

std::vector<std::string> names_in(const fs::path& folder) {
  std::vector<std::string> all;
  std::error_code e;
  for (const fs::path& path : paths_in(folder)) if (fs::is_regular_file(path, e)) all.push_back(path.filename());
  return all;
}
std::vector<Mirror::File> files_of(const fs::path& data, const fs::path& program) {
  std::vector<Mirror::File> all;
  const auto add = [&](std::string path, const fs::path& at) {
    std::error_code e;
    const i64 time = fs::last_write_time(at, e).time_since_epoch().count();
    const i64 size = e ? 0 : i64(fs::file_size(at, e));
    if (!e) all.push_back({std::move(path), at, {time, size}});
  };
  const auto add_own = [&](const std::string& name) { add("server_data/" + name, data / name); };
  for (const char* book : BOOKS) add_own(book + std::string(".json"));
  for (const char* log : LOGS) add_own(log + std::string(".log"));
  for (const std::string folder : FOLDERS)
    for (const std::string& name : names_in(data / folder)) if (name.ends_with(".json") || name.ends_with(".log")) add_own(folder + "/" + name);
  for (const char* name : {"version.json", "lang/en.json"}) add(name, program / name);
  for (const std::string& name : names_in(program / "legal")) add("legal/" + name, program / "legal" / name);
  return all;
}
std::optional<Bytes> read_part(const fs::path& file, i64 from, i64 bytes) {
  std::ifstream f(file, std::ios::binary);
  f.seekg(from);
  Bytes part(size_t(bytes), 0);
  f.read(reinterpret_cast<char*>(part.data()), bytes);
  return f ? std::optional(std::move(part)) : std::nullopt;
}
}  // namespace

Mirror::Mirror(Main& main, SiteLink& link) : main(main), link(link) {
  main.services.need<Rounds>().owns(tasks);
  if (main.services.need<Realm>().leading()) tasks.run(watch());
}

Mirror::Parcel Mirror::choose(const std::vector<File>& files, const Sent& sent) {
  Parcel parcel;
  i64 left = MOST;
  for (size_t i = 0; i < files.size(); ++i) {
    const File& f = files[i];
    const auto before = sent.find(f.path);
    if (before != sent.end() && before->second == f.state) continue;
    const bool grows = before != sent.end() && f.path.ends_with(".log") && f.state.size >= before->second.size;
    const i64 from = grows ? before->second.size : 0, bytes = grows ? std::min(left, f.state.size - from) : f.state.size;
    if (bytes > left) continue;
    parcel.parts.push_back({i, from, bytes});
    left -= bytes;
    if (left <= 0) { parcel.more = true; break; }
  }
  return parcel;
}

Mirror::Packed Mirror::pack(const fs::path& data, const fs::path& program, const Sent& sent) {
  const std::vector<File> files = files_of(data, program);
  const Parcel parcel = choose(files, sent);
  Packed packed{.more = parcel.more};
  for (const Part& part : parcel.parts) {
    const File& f = files[part.file];
    const auto bytes = read_part(f.at, part.from, part.bytes);
    if (!bytes) continue;  // it has shrunk or gone meanwhile
    Map entry{{"b64", base64(*bytes)}};
    if (part.from) entry.add("from", part.from);
    packed.files.add(f.path, std::move(entry));
    packed.states[f.path] = {f.state.time, part.from + part.bytes};
  }
  for (const std::string& name : names_in(data / "characters")) if (name.ends_with(".json")) packed.characters.push_back(name);
  return packed;
}

Task<> Mirror::watch() {
  co_await after(FIRST);
  for (;;) {
    const double began = main.clock;
    bool more = false;
    if (link.net()) more = co_await push();
    co_await after(more ? SOON : std::max(0.0, EVERY - (main.clock - began)));
  }
}
Task<bool> Mirror::push() {
  Packed packed = co_await main.workers.run([data = main.data.folder(), program = main.files.folder(), sent = sent] { return pack(data, program, sent); });
  const i64 people = std::ssize(main.services.need<Realm>().everyone());
  const size_t count = packed.files.size();
  const SiteLink::Reply reply = co_await link.ask("/bridge/push", {{"files", std::move(packed.files)}, {"chars", std::move(packed.characters)},
                                                                   {"status", Map{{"people", people}, {"version", main.door->published_version()}}}});
  if (!reply.good) {
    if (main.clock - told_at < TELL_EVERY) co_return false;
    told_at = main.clock;
    say("BRIDGE push to the site failed: %s", reply.why);
    co_return false;
  }
  for (const auto& [path, state] : packed.states) sent[path] = state;
  for (const Value& path : reply.answer["resend"].list()) sent.erase(path.text());
  if (count) say("BRIDGE pushed %d files", count);
  co_return packed.more;
}
