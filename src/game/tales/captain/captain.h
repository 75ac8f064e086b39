// How far somebody has come with the tasks of the village's captain. Server and his own screen.
#pragma once
#include "engine/base/value.h"
#include "game/tales/captain/tasks.h"

class Main;
class Player;

struct CaptainWork {  // [task, kills] in his file
  i64 task = 0, kills = 0;
  bool known = false;  // it came from a file or the server
  static CaptainWork clean(const Value& from);
  Value written() const { return List{task, kills}; }

  const CaptainTask* now() const { return task >= 0 && task < i64(CAPTAIN_TASKS.size()) ? &CAPTAIN_TASKS[size_t(task)] : nullptr; }
  bool done() const { return now() && kills >= now()->count; }
};
struct CaptainAccepted {
  bool yes = false;
  static CaptainAccepted clean(const Value& from) { return {from.flag()}; }
  Value written() const { return yes; }
};

namespace captain {
/// Whether he has taken the task that is due. Files from before tasks were offered don't say: then he has.
bool accepted(const Player& p);
/// Whether he pays when he is next spoken to: nothing else is to be read then.
bool owes(const Player& p);
void serve(Main& main);  // server
}  // namespace captain
