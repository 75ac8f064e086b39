#include "engine/base/tasks.h"
#include <algorithm>
#include "engine/base/log.h"

void wake(std::coroutine_handle<> frame) { frame.resume(); }

void Tasks::run(Task<> task) {
  auto f = std::exchange(task.frame, {});
  f.promise().owner = this;
  f.promise().root = true;
  roots.push_back(f);
  if (!running) now = time;
  resume(f);
}

void Tasks::resume(std::coroutine_handle<> f) {
  ++running;
  f.resume();
  if (--running) return;
  if (clearing) { clear(); return; }
  for (auto root : std::exchange(ended, {})) {
    std::erase(roots, root);
    root.destroy();
  }
}

void Tasks::sleep(std::coroutine_handle<> f, double seconds) { sleepers.push_back({seconds > 0 ? now + seconds : time + 1e-9, f, {}}); }
void Tasks::sleep(std::coroutine_handle<> f, std::shared_ptr<std::atomic<bool>> until) { sleepers.push_back({0, f, std::move(until)}); }

void Tasks::step(double dt) {
  time += dt;
  length = dt;
  if (sleepers.empty()) return;
  std::erase_if(sleepers, [&](Sleeper& s) {
    const bool due = s.until ? s.until->load() : s.due <= time;
    if (due) {
      if (s.until) s.due = time;
      woken.push_back(std::move(s));
    }
    return due;
  });
  std::stable_sort(woken.begin(), woken.end(), [](const Sleeper& a, const Sleeper& b) { return a.due < b.due; });
  for (size_t i = 0; i < woken.size(); ++i) {  // clear() may empty it meanwhile
    now = woken[i].due;
    resume(woken[i].frame);
  }
  woken.clear();
}

void Tasks::clear() {
  sleepers.clear();
  woken.clear();
  clearing = running;
  if (clearing) return;  // one of them asks: they go when it next waits
  ended.clear();
  for (auto all = std::exchange(roots, {}); auto f : all) f.destroy();
}

std::string reason_of(const std::exception_ptr& error) {
  try { std::rethrow_exception(error); }
  catch (const std::exception& e) { return e.what(); }
  catch (...) { return "?"; }
}
void PromiseBase::finished(std::coroutine_handle<> self) noexcept {
  if (error) say_error("a waiting function ended: %s", reason_of(error));
  owner->end(self);
}
