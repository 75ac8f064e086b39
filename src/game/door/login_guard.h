// Server: slows down the guessing of passwords, by address and by account.
#pragma once
#include <string>
#include <unordered_map>
#include "engine/base/numbers.h"

class LoginGuard {
 public:
  /// `local_counts`: failures from this machine count, too.
  explicit LoginGuard(bool local_counts = false) : local_counts(local_counts) {}
  void count(const std::string& key);
  /// Why a login or a sign-up is held back now; empty when it isn't.
  std::string held_back(const std::string& address, const std::string& account, bool create);

 private:
  i64 minutes_left(const std::string& key, i64 limit);
  struct Counter { i64 failures = 0, since = 0; };
  std::unordered_map<std::string, Counter> counters;
  bool local_counts;
};
