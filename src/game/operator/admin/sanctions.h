// Who may not play or speak for a time, and who looks after the others: two files that all programs of a world share. Whoever
// changes one holds a lock, reads it anew, changes and writes it, so that nobody's change is lost; what can't be read is never
// written over.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include "engine/base/tasks.h"
#include "engine/base/text.h"
#include "engine/base/turns.h"
#include "engine/base/unknown.h"
#include "engine/files/store.h"

/// Ends are Unix seconds; -1: for good, 0: none.
struct Sanction {
  static constexpr i64 LATEST = 1'000'000'000'000;
  i64 ban = 0, mute = 0;
  std::string why, by;
  std::string of{};  // an address that was banned by somebody's name: his account's key
  static void fields(auto& r, auto&& f) {
    f("ban", r.ban, -1, LATEST); f("mute", r.mute, -1, LATEST); f("why", r.why); f("by", r.by);
    if (!std::is_const_v<std::remove_reference_t<decltype(r)>> || !r.of.empty()) f("of", r.of, 40);  // most have none
  }
};

class Sanctions {
 public:
  explicit Sanctions(Store& files);
  /// Why the server must not begin: a file is there, but it can't be read.
  const std::string& damaged() const { return trouble; }

  // `who`: an account's key, or an address.
  std::string banned_why(const std::string& who) const;  // what he is told; empty: he may come in
  std::string muted_why(const std::string& who) const;
  std::vector<std::string> addresses_of(const std::string& account) const;  // that were banned with him
  bool is_admin(std::string_view account) const { return admins.count(lower(account)); }
  bool has_admins() const { return !admins.empty(); }

  /// False when it could not be written: then it holds on this program, which tries again until it is.
  Task<bool> change(std::string who, std::function<void(Sanction&)> how);
  /// Empty when done, or else why not. `by`: an account's key.
  Task<std::string> set_admin(std::string account, bool on, std::string by);
  /// Reads again what somebody else has changed; true when it did.
  bool look();

 private:
  struct Watched {
    const char* name;
    std::optional<std::filesystem::file_time_type> read_at{};
  };
  Task<std::shared_ptr<FolderLock>> lock();  // held, unless the folder can't be written
  std::filesystem::file_time_type changed_at(const Watched& file) const;
  bool read_sanctions();                     // false when it can't be read: all stays as it was
  bool read_admins();
  bool read(Watched& file, const std::function<bool(const Value&)>& take);
  Task<bool> write(bool names_admins, std::string text);
  Task<> write_again();

  Store& files;
  Watched sanctions_file{"sanctions.json"}, admins_file{"admins.json"};
  std::map<std::string, Sanction> sanctions, unwritten;  // those too that the disk refused
  Unknown more;                                          // in their file
  double try_at = 0;                                     // seconds_now() when it is asked again
  std::set<std::string> admins;
  std::string trouble;
  Turns turns;

 public:
  Tasks tasks;
};
