#include "engine/files/store.h"
#include "engine/files/together.h"
#include "engine/files/trouble.h"
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <set>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/record.h"
#include "engine/page/page.h"

namespace fs = std::filesystem;
constexpr std::chrono::seconds PAUSE{5};  // until the disk is asked again to take what it refused
constexpr const char* JOURNAL = "together.json";  // what changes together right now

Content read_file(const fs::path& path) {
  const int f = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (f < 0) return {errno == ENOENT || errno == ENOTDIR ? Content::MISSING : Content::UNREADABLE};
  Content c{Content::GOOD};
  char part[1 << 16];
  for (ssize_t n; (n = ::read(f, part, sizeof part)) != 0;) {
    if (n < 0 && errno == EINTR) continue;
    if (n < 0) { c = {Content::UNREADABLE}; break; }
    c.text.append(part, size_t(n));
  }
  ::close(f);
  return c;
}

static bool write_all(int f, std::string_view text) {
  while (!text.empty()) {
    const ssize_t n = ::write(f, text.data(), text.size());
    if (n < 0 && errno == EINTR) continue;
    if (n <= 0) return false;
    text.remove_prefix(size_t(n));
  }
  return true;
}
static void flush_folder(const fs::path& folder) {
  const int f = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (f < 0) return;
  ::fsync(f);
  ::close(f);
}
bool write_whole(const fs::path& path, std::string_view text) {
  std::error_code e;
  fs::create_directories(path.parent_path(), e);
  const fs::path fresh = path.string() + ".new";
  const int f = ::open(fresh.c_str(), O_CREAT | O_TRUNC | O_WRONLY | O_CLOEXEC | O_NOFOLLOW, 0600);  // data of players: only their keeper reads it
  if (f < 0) return false;
  bool good = write_all(f, text) && ::fsync(f) == 0;
  good = ::close(f) == 0 && good;
  if (good) fs::rename(fresh, path, e);
  if (!good || e) { fs::remove(fresh, e); return false; }
  flush_folder(path.parent_path());
  return true;
}

const std::string& LateText::operator*() const {
  std::lock_guard hold(one->lock);
  if (one->make) one->text = std::exchange(one->make, nullptr)();
  return one->text;
}

Store::Store(fs::path folder) : root(std::move(folder)) {
  std::error_code e;
  fs::create_directories(root, e);
  if (THREADS) writer = std::thread([this] { work(); });
}
Store::~Store() {
  wait();
  { std::lock_guard hold(lock); ending = true; }
  news.notify_one();
  if (THREADS) writer.join();
}
size_t Store::wait() {
  std::unique_lock hold(lock);
  const auto none = [this] { return jobs.empty() || stands; };
  idle.wait(hold, none);
  if (stands) {
    stands = false;
    next_try = {};
    news.notify_one();
  } else if (THREADS) try_again();
  idle.wait(hold, none);
  return refused.size() + (stands ? jobs.size() : 0);
}
void Store::try_again() {
  for (const auto& [name, text] : refused) {
    const auto is_of = [&name = name](const Job& j) { return j.name == name || j.together(name); };
    if (std::none_of(jobs.begin(), jobs.end(), is_of)) jobs.push_back({Job::KEEP, name, text, {}, true});
  }
  news.notify_one();
}

Later<bool> Store::put(Job job) {
  Later<bool> done = job.done;
  { std::lock_guard hold(lock); jobs.push_back(std::move(job)); }
  if (THREADS) news.notify_one();
  else work();
  return done;
}
Later<bool> Store::write(std::string name, std::string text) { return put({Job::WRITE, std::move(name), std::move(text)}); }
Later<bool> Store::keep(std::string name, std::string text) { return put({Job::KEEP, std::move(name), std::move(text)}); }
Later<bool> Store::write_together(Files files) {
  LateFiles late;
  for (auto& [name, text] : files) late.emplace(name, [text = std::move(text)] { return text; });
  return write_together(std::move(late));
}
Later<bool> Store::write_together(LateFiles files) {
  Job job{Job::TOGETHER, JOURNAL, {}};
  job.files = std::move(files);
  return put(std::move(job));
}
bool Store::finish_together() {
  constexpr size_t MOST = 1000, LONGEST = 1 << 28;
  const Content c = read_file(root / JOURNAL);
  if (c.state == Content::MISSING) return true;
  const auto journal = c ? from_json(c.text) : std::nullopt;
  Files files;
  if (!journal || !from_value(*journal, files, MOST, LONGEST) || files.empty()) return false;
  say("%s: a change over %d files that a stop cut short is carried out", JOURNAL, files.size());
  write_together(std::move(files));
  return true;
}
const LateText* Store::Job::together(const std::string& file) const {
  const auto found = files.find(file);
  return found == files.end() ? nullptr : &found->second;
}
Later<bool> Store::move(std::string from, std::string to) { return put({Job::MOVE, std::move(from), std::move(to)}); }
Later<bool> Store::remove(std::string name) { return put({Job::REMOVE, std::move(name), {}}); }
Later<bool> Store::append(std::string name, std::string line) { return put({Job::APPEND, std::move(name), std::move(line) + "\n"}); }

bool Store::insist(const std::string& name, const std::string& text) {
  while (full || !write_whole(root / name, text)) {
    tell_written(root / name, false);
    std::unique_lock hold(lock);
    try_again();
    for (next_try = std::chrono::steady_clock::now() + PAUSE; std::chrono::steady_clock::now() < next_try; news.wait_until(hold, next_try)) {
      serve_others(hold);
      stands = true;
      idle.notify_all();
      if (!THREADS || ending) return false;
    }
  }
  tell_written(root / name, true);
  return true;
}
static std::string in_one(const Store::LateFiles& files) {
  Map all;
  for (auto& [name, text] : files) all.add(name, *text);
  return to_json(all);
}
bool Store::carry_out_together(LateFiles files) {
  const auto own = std::find_if(files.begin(), files.end(), [](const auto& f) { return f.first.ends_with(TOGETHER_JOURNAL); });
  const std::string journal = own == files.end() ? JOURNAL : own->first, whole_change = own == files.end() ? in_one(files) : *own->second;
  if (own != files.end()) files.erase(own);
  const auto reached = [](const std::string& stage) { if (transaction_checkpoint) transaction_checkpoint(stage); };
  {
    std::lock_guard hold(lock);
    for (auto& [name, text] : files) refused.erase(name);  // this is newer
  }
  const FolderLock whole(root / TOGETHER_LOCK, FolderLock::WAITS);
  if (!insist(journal, whole_change)) return false;
  reached("journal");
  for (auto& [name, text] : files) {
    if (!insist(name, *text)) return false;
    reached(name);
  }
  std::error_code e;
  fs::remove(root / journal, e);
  flush_folder(root);
  reached("complete");
  return true;
}
/// While the first job waits for the disk: what touches no file that changes together goes on. For the rest it is as with a full disk:
/// who asked hears no, and of what is to be kept the newest text waits on.
void Store::serve_others(std::unique_lock<std::mutex>& hold) {
  const auto place = [&](size_t i) { return jobs.begin() + std::ptrdiff_t(i); };
  for (size_t i = 1; i < jobs.size();) {
    Job& job = jobs[i];
    if (job.waits) { ++i; continue; }
    const auto touches = [&](const Job& j) { return j.together(job.name) || (job.kind == Job::MOVE && j.together(job.text)); };
    job.waits = job.kind == Job::TOGETHER || std::any_of(jobs.begin(), place(i), touches);
    if (job.waits && (job.kind == Job::TOGETHER || job.kind == Job::REMOVE)) continue;
    bool good = false;
    if (job.waits) tell_written(root / job.name, false);
    else {
      hold.unlock();
      good = carry_out(job);
      hold.lock();
      settle(job, good);
    }
    job.done.give(good);
    for (const Later<bool>& done : std::exchange(job.older, {})) done.give(good);
    job.done = {};
    job.again = true;
    const auto older = std::find_if(place(1), place(i), [&](const Job& j) { return j.waits && j.kind == Job::KEEP && j.name == job.name; });
    if (!job.waits || job.kind != Job::KEEP) jobs.erase(place(i));
    else if (older != place(i)) jobs.erase(older);
  }
}

bool Store::carry_out(const Job& j) const {
  if (full && j.kind != Job::REMOVE) return false;
  std::error_code e;
  const fs::path path = root / j.name;
  // What the disk owes comes first. Only this thread changes `refused`.
  if (const auto owed = refused.find(j.name); owed != refused.end() && (j.kind == Job::MOVE || j.kind == Job::APPEND))
    if (!write_whole(path, owed->second)) return false;
  switch (j.kind) {
    case Job::WRITE:
    case Job::KEEP: return write_whole(path, j.text);
    case Job::MOVE:
      fs::rename(path, root / j.text, e);
      if (!e) flush_folder((root / j.text).parent_path());
      return !e;
    case Job::REMOVE: fs::remove(path, e); return !e;
    case Job::APPEND: {
      fs::create_directories(path.parent_path(), e);
      const int f = ::open(path.c_str(), O_CREAT | O_APPEND | O_WRONLY | O_CLOEXEC, 0600);
      if (f < 0) return false;
      const bool good = write_all(f, j.text);
      return ::close(f) == 0 && good;
    }
    case Job::TOGETHER: break;
  }
  return false;
}
void Store::settle(const Job& j, bool good) {
  if (!good || j.kind != Job::REMOVE) tell_written(root / j.name, good);
  if (good) {
    refused.erase(j.kind == Job::MOVE ? j.text : j.name);
    for (auto& [name, text] : j.files) refused.erase(name);
    if (j.kind == Job::MOVE) refused.erase(j.name);
  } else if (j.kind == Job::KEEP) refused[j.name] = j.text;
}
bool Store::hand_on() {
  Job& job = jobs.front();
  if (job.kind != Job::KEEP || job.again) return false;
  const auto now = std::chrono::steady_clock::now();
  std::erase_if(lately, [&](const auto& kept) { return now - kept.second >= std::chrono::seconds(1); });
  if (!lately.count(job.name)) return false;
  const auto newer = std::find_if(jobs.begin() + 1, jobs.end(), [&](const Job& j) {
    return j.name == job.name || (j.kind == Job::MOVE && j.text == job.name);
  });
  if (newer == jobs.end() || newer->kind != Job::KEEP) return false;
  newer->older.insert(newer->older.end(), job.older.begin(), job.older.end());
  newer->older.push_back(job.done);
  jobs.pop_front();
  return true;
}
void Store::work() {
  std::unique_lock hold(lock);
  for (;;) {
    const auto called = [this] { return ending || !jobs.empty(); };
    const auto now = std::chrono::steady_clock::now();
    if (jobs.empty() && !refused.empty() && now >= next_try) {
      try_again();
      next_try = now + PAUSE;
    }
    if (THREADS) refused.empty() ? news.wait(hold, called) : void(news.wait_until(hold, next_try, called));
    if (jobs.empty() && (ending || !THREADS)) return;
    if (jobs.empty() || hand_on()) continue;
    const Job& asked = jobs.front();  // others only add behind it
    hold.unlock();
    const bool good = asked.kind == Job::TOGETHER ? carry_out_together(asked.files) : carry_out(asked);
    hold.lock();
    if (stands && !good) return;  // the program ends: the next one finds the journal
    stands = false;
    const Job& job = jobs.front();
    settle(job, good);
    if (good && job.kind == Job::KEEP) lately[job.name] = std::chrono::steady_clock::now();
    job.done.give(good);
    for (const Later<bool>& done : job.older) done.give(good);
    jobs.pop_front();
    if (!jobs.empty()) continue;
    idle.notify_all();
    if constexpr (IN_BROWSER) page::keep_files();
  }
}

bool Store::on_its_way(const std::string& name) const {
  const auto concerns = [&](const Job& j) { return j.name == name || j.together(name) || (j.kind == Job::MOVE && j.text == name); };
  return refused.count(name) || std::any_of(jobs.begin(), jobs.end(), concerns);
}
bool Store::written(const std::string& name) const {
  std::lock_guard hold(lock);
  return !on_its_way(name);
}
Content Store::read(const std::string& name) const {
  {
    std::lock_guard hold(lock);
    if (on_its_way(name)) return read(name, jobs.size());
  }
  return read_file(root / name);  // nobody else waits for the disk meanwhile
}
Content Store::read(const std::string& name, size_t before) const {
  std::string added;
  while (before--) {
    const Job& j = jobs[before];
    if (const LateText* text = j.together(name)) return {Content::GOOD, **text + added};
    if (j.name == name && j.kind == Job::APPEND) added = j.text + added;
    else if (j.name == name) return j.writes() ? Content{Content::GOOD, j.text + added} : Content{added.empty() ? Content::MISSING : Content::GOOD, added};
    else if (j.kind == Job::MOVE && j.text == name) {
      Content c = read(j.name, before);
      c.text += added;
      return c;
    }
  }
  const auto owed = refused.find(name);
  Content c = owed != refused.end() ? Content{Content::GOOD, owed->second} : read_file(root / name);
  if (!added.empty() && c.state == Content::MISSING) c.state = Content::GOOD;
  c.text += added;
  return c;
}
bool Store::exists(const std::string& name) const {
  std::lock_guard hold(lock);
  for (auto j = jobs.rbegin(); j != jobs.rend(); ++j) {
    if ((j->kind == Job::MOVE && j->text == name) || j->together(name)) return true;
    if (j->name == name) return j->writes() || j->kind == Job::APPEND;
  }
  if (refused.count(name)) return true;
  std::error_code e;
  return fs::exists(root / name, e);
}
std::vector<std::string> Store::list(const std::string& folder) const {
  std::vector<std::pair<std::string, bool>> changes;  // on their way: whether the file is there afterwards
  const auto add = [&, in = fs::path(folder)](const std::string& name, bool there) {
    if (const fs::path path = name; path.parent_path() == in) changes.emplace_back(path.filename(), there);
  };
  {
    std::lock_guard hold(lock);
    for (const auto& [name, text] : refused) add(name, true);
    for (const Job& j : jobs) {
      add(j.name, j.writes() || j.kind == Job::APPEND);
      if (j.kind == Job::MOVE) add(j.text, true);
      for (auto& [file, text] : j.files) add(file, true);
    }
  }
  std::set<std::string> names;  // a long folder holds up nobody who writes meanwhile
  std::error_code e;
  for (fs::directory_iterator i(root / folder, e), end; !e && i != end; i.increment(e))
    if (i->is_regular_file(e) && i->path().extension() != ".new") names.insert(i->path().filename());
  for (const auto& [name, there] : changes) if (there) names.insert(name); else names.erase(name);
  return {names.begin(), names.end()};
}

std::optional<Value> Store::read_json(const std::string& name, bool* damaged) {
  const Content c = read(name);
  if (c.state == Content::MISSING) return {};
  if (c) if (auto v = from_json(c.text)) return v;
  if (damaged) *damaged = true;
  const std::string aside = name + ".unreadable-" + date_for_file(local_date(unix_seconds()));
  say_error("%s can't be read: set aside as %s", name, aside);
  move(name, aside);
  return {};
}

FolderLock::FolderLock(const fs::path& path, How how) {
  std::error_code e;
  fs::create_directories(path.parent_path(), e);
  file = ::open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  while (file >= 0) {
    if (::flock(file, how == WAITS ? LOCK_EX : LOCK_EX | LOCK_NB) == 0) return;
    if (errno != EINTR) break;
  }
  error = errno;
  if (file >= 0) ::close(file);
  file = -1;
}
std::string FolderLock::why() const { return std::strerror(error); }
FolderLock::~FolderLock() { if (file >= 0) ::close(file); }
