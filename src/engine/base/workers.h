// Small jobs on other threads. They compute on copies and hand back a result.
#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include "engine/base/numbers.h"
#include "engine/base/tasks.h"

/// `auto hash = co_await workers.run([password] { return slow_hash(password); });`
/// What a job throws is logged, and thrown again at who awaits it.
/// Where there are no threads, the jobs are done one by one between the program's turns.
class Workers {
 public:
  explicit Workers(int threads = 2);
  ~Workers();  // waits for jobs that run, drops those not begun

  template <class F> auto run(F job) -> Later<std::invoke_result_t<F>> {
    Later<std::invoke_result_t<F>> answer;
    put([answer, job = std::move(job)]() mutable {
      try { answer.give(job()); }
      catch (...) { answer.fail(log_failure()); }
    });
    return answer;
  }
  /// Does the next job here, for who can't go on without it; false when none waits.
  bool help();

 private:
  static std::exception_ptr log_failure();  // of what is being caught
  void put(std::function<void()> job);
  void work();
  std::function<void()> next();  // with the lock held
  std::mutex lock;
  std::condition_variable news;
  std::deque<std::function<void()>> jobs;
  bool ending = false;
  std::vector<std::thread> threads;
};

/// Calls f(i) for 0 to count - 1 on all cores and returns when all are done. For pure functions at start-up.
void in_parallel(i64 count, const std::function<void(i64)>& f);
