#include "engine/base/tasks.h"
#include <algorithm>
#include <new>
#include "engine/base/log.h"

void wake(std::coroutine_handle<> frame) { frame.resume(); }

#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
#define WATCHED 1
#elif defined(__has_feature)
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
#define WATCHED 1
#endif
#endif

#ifdef WATCHED  // a sanitizer sees who uses an ended one only if its room isn't used again
void* Frames::take(size_t bytes) { return ::operator new(bytes); }
void Frames::give(void* frame, size_t) { ::operator delete(frame); }
#else
namespace {
constexpr size_t GRAIN = 64, SIZES = 256, KEPT = 1024;
struct Free { Free* next; };
thread_local struct { Free* first; size_t count; } free_frames[SIZES];
}  // namespace

void* Frames::take(size_t bytes) {
  const size_t size = (bytes + GRAIN - 1) / GRAIN;
  if (size >= SIZES) return ::operator new(bytes);
  auto& those = free_frames[size];
  if (!those.first) return ::operator new(size * GRAIN);
  --those.count;
  return std::exchange(those.first, those.first->next);
}
void Frames::give(void* frame, size_t bytes) {
  const size_t size = (bytes + GRAIN - 1) / GRAIN;
  if (size >= SIZES || free_frames[size].count >= KEPT) return ::operator delete(frame);
  free_frames[size].first = new (frame) Free{free_frames[size].first};
  ++free_frames[size].count;
}
#endif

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
  while (!ended.empty()) {
    const auto root = ended.back();
    ended.pop_back();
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
  const auto sooner = [](const Sleeper& a, const Sleeper& b) { return a.due < b.due; };
  // Nearly all stand in order; a stable_sort would take memory.
  for (auto it = woken.begin(); it != woken.end(); ++it) std::rotate(std::upper_bound(woken.begin(), it, *it, sooner), it, it + 1);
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
