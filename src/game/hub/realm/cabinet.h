// Server: a file for each of many, which every program of a divided world reads and changes. So is each character's camp, written by
// its attackers while its owner is away or plays on another program.
//
//   Cabinet<Camp> camps{main, "camps"};
//   const std::optional<Camp> camp = co_await camps.read(key);              // none: there is none, or it can't be read
//   const auto taken = co_await camps.change(key, [had](Camp& c) { return c.take_vault(had); });
//   if (!taken) ...                                                         // nothing has changed
//
// While one is being changed nobody else changes it. A worker does it: what is handed over takes values and touches nothing but the
// record. Entries that the record doesn't list stay as they are, so several features may keep their own in one file.
//
// What it owes to somebody who isn't there is a sum that only grows: `things/owed.h`. Who is deleted, character or account, leaves
// nothing here: his key may be a new one's.
#pragma once
#include "engine/base/unknown.h"
#include "engine/files/store.h"
#include "game/hub/main.h"

/// Its folder, as workers know it: they may go on for a moment when the cabinet has gone.
class CabinetFolder {
 public:
  /// What becomes of a file that can't be read: nobody changes it until somebody mends it; or, where one can begin anew, it is put aside
  /// under a dated name.
  enum Damaged : u8 { STAYS, SET_ASIDE };
  CabinetFolder(Main& main, std::string name, Damaged damaged);
  static std::string name_of(std::string_view key);                  // as files may be called: "ana_0"
  std::filesystem::path file_of(std::string_view key) const { return folder / (name_of(key) + ".json"); }
  std::vector<std::filesystem::path> files() const;
  static u64 stamp(const std::filesystem::path& file);               // another one after each change; 0: it is gone
  FolderLock alone(const std::filesystem::path& file) const;         // nobody else changes it, or few others
  std::optional<Map> open(const std::filesystem::path& file) const;  // empty: there is none; none: it can't be read, and stays as it is
  bool set_aside(const std::filesystem::path& file) const;           // it can't be read, and one begins anew
  void keep_whole(const std::filesystem::path& file) const;          // something in it couldn't be read, and would be lost
  bool write(const std::filesystem::path& file, const Map& now) const;
  void forget(std::string_view key) const;

 private:
  const Store* data;
  std::filesystem::path folder;
  Damaged damaged;
};

template <Record T> class Cabinet {
 public:
  Cabinet(Main& main, std::string name, CabinetFolder::Damaged damaged = CabinetFolder::STAYS)
      : folder(main, std::move(name), damaged), workers(main.workers) {}
  Later<std::optional<T>> read(std::string_view key) const {
    return workers.run([folder = folder, file = folder.file_of(key)] {
      const std::optional<Map> now = folder.open(file);
      std::optional<T> record;
      if (now && !now->empty()) from_value(Value(*now), record.emplace());
      return record;
    });
  }
  /// Everybody's, for a list of them: a worker is at it for a while.
  Later<std::vector<T>> all() const {
    return workers.run([folder = folder] {
      std::vector<T> records;
      for (const auto& file : folder.files()) if (const auto now = folder.open(file)) from_value(Value(*now), records.emplace_back());
      return records;
    });
  }
  /// `how` gives whatever its caller wants to know of it. A record that it leaves as it was isn't written; one that isn't there is a new
  /// one: who may not make any looks first.
  template <class F> auto change(std::string_view key, F how) const {
    return workers.run([folder = folder, file = folder.file_of(key), how = std::move(how)]() mutable {
      std::optional<std::invoke_result_t<F&, T&>> answer;
      const FolderLock held = folder.alone(file);
      if (!held.held()) return answer;
      std::optional<Map> now = folder.open(file);
      if (!now && folder.set_aside(file)) now.emplace();
      if (!now) return answer;
      T record{};
      const bool whole = now->empty() || from_value(Value(*now), record);
      const Value before = to_value(record);
      answer = how(record);
      Value after = to_value(record);
      if (after == before) return answer;
      if (!whole) folder.keep_whole(file);
      else Unknown(Value(*now), before).put_back(after);
      T::fields(record, [&](const char* name, auto&&...) { if (after[name].none()) now->erase(name); else (*now)[name] = after[name]; });
      if (!folder.write(file, *now)) answer.reset();
      return answer;
    });
  }

  const CabinetFolder folder;  // for who looks through all of them

 private:
  Workers& workers;
};
