// Server: slows down the guessing of passwords, by household and by account.
#pragma once
#include <string>
#include <unordered_map>
#include <vector>
#include "engine/base/numbers.h"

class LoginGuard {
 public:
  /// `local_counts`: failures from this machine count, too.
  explicit LoginGuard(bool local_counts = false) : local_counts(local_counts) {}
  /// Why a login or a sign-up is held back now; empty when it isn't.
  std::string held_back(const std::string& household, const std::string& account, bool create);
  /// Others' attempts are being looked at, and could use up what is left: ask again once they have ended.
  bool must_wait(const std::string& household, const std::string& account, bool create);
  /// Whether the log is told why a login from there failed, or of what else one can repeat: each time until a login is held back, but in
  /// the long run once a minute, or a few strangers would fill the disk.
  bool tells(const std::string& whose, double now);

  /// One login or sign-up while it is looked at. It counts from its beginning, or a hundred in one moment would all be tried, and
  /// is taken back at its end unless it failed.
  class Attempt {
   public:
    Attempt(LoginGuard& guard, const std::string& household, const std::string& account, bool create);
    Attempt(const Attempt&) = delete;
    ~Attempt();
    void stays() { counts = true; }  // a wrong password, or an account that was made

   private:
    LoginGuard& guard;
    const std::vector<std::string> keys;
    bool counts = false;
  };

 private:
  struct Counter {
    i64 failures = 0, under_way = 0;
    double since = 0;
  };
  bool ignores(const std::string& key) const;
  Counter* counter(const std::string& key);
  void count(const std::string& key);  // a failure
  i64 minutes_left(const std::string& key, i64 limit);
  std::unordered_map<std::string, Counter> counters;
  std::unordered_map<std::string, double> told;  // until when its lines count, by household or by what they are about
  bool local_counts;
};
