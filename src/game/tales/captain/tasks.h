// The tasks that the village's captain gives, one after another.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

struct CaptainTask {
  const char* kind;  // of the monsters to fell
  int count;
  int level;         // that one is meant to reach by it
  const char* text;  // his order
  i64 xp, kreds;     // xp: at least, see task_xp()
  const char* item;  // for whom it suits, see task_gift()
  struct { const char* key; int count; } mats[3]{};  // materials; a count of 0 is none
};
extern const std::span<const CaptainTask> CAPTAIN_TASKS;

/// What a task pays; 0 past the last one.
i64 task_xp(i64 task);
/// The item that a class gets for it, refined when it is no better than what that class begins with; empty when there is none.
std::string task_gift(i64 task, std::string_view klass);
