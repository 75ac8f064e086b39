// The files of one folder that a program keeps: a server's data, a player's settings.
#pragma once
#include <cerrno>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include "engine/base/tasks.h"
#include "engine/base/value.h"

/// What a file held. One that can't be read is not an empty one.
struct Content {
  enum State { GOOD, MISSING, UNREADABLE } state = MISSING;
  std::string text{};
  explicit operator bool() const { return state == GOOD; }
};
Content read_file(const std::filesystem::path& path);
/// Writes a neighbour, flushes it to the disk and renames it over the old file: whenever the power fails, one of the two is there.
bool write_whole(const std::filesystem::path& path, std::string_view text);

/// A text that whoever needs it first puts together: mostly the thread that writes it, so that no tick does. Copies share it.
class LateText {
 public:
  LateText(std::function<std::string()> make) : one(std::make_shared<One>()) { one->make = std::move(make); }
  const std::string& operator*() const;

 private:
  struct One {
    std::mutex lock{};
    std::function<std::string()> make{};  // none: it is there
    std::string text{};
  };
  std::shared_ptr<One> one;
};

/// Writes are done by a thread of its own, in the order asked, so that no tick waits for a disk; reads see what is still on its
/// way. Without threads they are done at once. Names are relative to the folder; folders in them are made when needed.
class Store {
 public:
  explicit Store(std::filesystem::path folder);
  ~Store();  // writes everything down first
  const std::filesystem::path& folder() const { return root; }

  /// True once the file is in place on the disk: `if (!co_await files.write(...)) ...`. Who doesn't await it still finds a
  /// failure in the log.
  Later<bool> write(std::string name, std::string text);
  /// The same for what may not be lost: when the disk refuses it, it stays the newest text, which all reads see, and is tried
  /// again every few seconds. While the disk has more to do than it can, only the newest of a second's texts is written.
  Later<bool> keep(std::string name, std::string text);
  /// Several files that change together or not at all, whenever the program ends. Nothing that is asked of them later passes by: while
  /// the disk refuses one it refuses all of them, and they are tried again. Answered once they are there.
  using Files = std::map<std::string, std::string>;  // texts by names
  using LateFiles = std::map<std::string, LateText>;
  Later<bool> write_together(Files files);
  Later<bool> write_together(LateFiles files);
  /// For the one program that changes files together, before anybody reads them: carries out what a stop cut short. False: its journal
  /// can't be read, and whoever goes on loses a part of that change.
  bool finish_together();
  bool stuck() const { return stands; }  // such files wait for the disk: it is no time to change more
  Later<bool> move(std::string from, std::string to);
  Later<bool> remove(std::string name);
  Later<bool> append(std::string name, std::string line);  // for logs: no flush, no neighbour

  /// Whether the disk has all that was asked of this file, or gave it up; at once, in any tick.
  bool written(const std::string& name) const;
  Content read(const std::string& name) const;
  bool exists(const std::string& name) const;
  std::vector<std::string> list(const std::string& folder) const;  // names of the files in it, sorted

  /// A JSON file; nothing when it is missing. One that can't be read is set aside under a dated name and logged, and `damaged`
  /// becomes true: nobody writes an empty book over it.
  std::optional<Value> read_json(const std::string& name, bool* damaged = nullptr);
  Later<bool> write_json(std::string name, const Value& value) { return write(std::move(name), to_json(value, true)); }

  /// Until everything was tried: for the end of a program, and for tests. How many files the disk still refuses.
  size_t wait();
  std::atomic<bool> full = false;  // for tests: the disk takes nothing

 private:
  struct Job {
    enum Kind { WRITE, KEEP, MOVE, REMOVE, APPEND, TOGETHER } kind;
    std::string name, text;  // MOVE: the new name
    Later<bool> done{};
    bool again = false;  // it failed before
    std::vector<Later<bool>> older{};  // who waits for texts that this one replaces
    LateFiles files{};   // TOGETHER
    bool waits = false;  // for such files
    bool writes() const { return kind == WRITE || kind == KEEP; }
    const LateText* together(const std::string& file) const;  // what it writes there beside its journal; null: nothing
  };
  Later<bool> put(Job job);
  Content read(const std::string& name, size_t jobs_before) const;
  bool carry_out(const Job& job) const;
  bool carry_out_together(LateFiles files);
  bool insist(const std::string& name, const std::string& text);  // until the disk takes it; false: the program ends
  void work();
  // With the lock held.
  bool on_its_way(const std::string& name) const;
  bool hand_on();  // the first job to a newer one of the same file
  void serve_others(std::unique_lock<std::mutex>& hold);  // than the first job
  void settle(const Job& job, bool good);
  void try_again();

  std::filesystem::path root;
  mutable std::mutex lock;
  std::condition_variable news, idle;
  std::deque<Job> jobs;
  std::map<std::string, std::string> refused;  // by name: texts to keep that the disk didn't take
  std::chrono::steady_clock::time_point next_try{};
  std::map<std::string, std::chrono::steady_clock::time_point> lately;  // by name: kept within the last second
  bool ending = false;
  std::atomic<bool> stands = false;  // files that change together can't go on
  std::thread writer;
};

/// A file held by one program at a time; free again as soon as that ends, however it ends.
class FolderLock {
 public:
  enum How : u8 { AT_ONCE, WAITS };  // WAITS: until it is free; never in a tick
  explicit FolderLock(const std::filesystem::path& file, How how = AT_ONCE);
  FolderLock(const FolderLock&) = delete;
  ~FolderLock();
  bool held() const { return file >= 0; }
  bool taken() const { return error == EWOULDBLOCK; }  // by another program
  std::string why() const;  // the system's reason when it isn't held

 private:
  int file, error = 0;
};
