#include "engine/base/workers.h"
#include <algorithm>
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/page/page.h"

Workers::Workers(int count) {
  if (THREADS) for (int i = 0; i < count; ++i) threads.emplace_back([this] { work(); });
}
Workers::~Workers() {
  { std::lock_guard hold(lock); ending = true; }
  news.notify_all();
  for (std::thread& t : threads) t.join();
}
std::exception_ptr Workers::log_failure() {
  say_error("a job on another thread failed: %s", reason_of(std::current_exception()));
  return std::current_exception();
}
void Workers::put(std::function<void()> job) {
  { std::lock_guard hold(lock); jobs.push_back(std::move(job)); }
  news.notify_one();
  if constexpr (!THREADS) page::soon([this] { help(); });
}
std::function<void()> Workers::next() {
  auto job = std::move(jobs.front());
  jobs.pop_front();
  return job;
}
bool Workers::help() {
  std::unique_lock hold(lock);
  if (jobs.empty()) return false;
  const auto job = next();
  hold.unlock();
  job();
  return true;
}
void Workers::work() {
  std::unique_lock hold(lock);
  for (;;) {
    news.wait(hold, [this] { return ending || !jobs.empty(); });
    if (ending) return;
    auto job = next();
    hold.unlock();
    job();
    job = nullptr;
    hold.lock();
  }
}

void in_parallel(i64 count, const std::function<void(i64)>& f) {
  if (!THREADS) {
    for (i64 i = 0; i < count; ++i) f(i);
    return;
  }
  std::atomic<i64> next = 0;
  auto work = [&] { for (i64 i; (i = next++) < count;) f(i); };
  std::vector<std::thread> others(std::max(1u, std::thread::hardware_concurrency()) - 1);
  for (std::thread& t : others) t = std::thread(work);
  work();
  for (std::thread& t : others) t.join();
}
