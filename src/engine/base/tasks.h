// Functions that wait. They belong to an owner, go on only when he steps them, and end with him.
//
//   Task<> Vfx::flash(vec3 at) { Piece disc = ...; for (double t = 0; t < 0.2; t += co_await next_step()) ...; }
//   vfx.tasks.run(flash(at));
//
// They take values and Refs, never references; only the first argument, the owner with his `tasks`, may be one.
// A wait is a statement of its own: `co_await after(2);` or `double dt = co_await next_step();`.
#pragma once
#include <atomic>
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class Tasks;
template <class T> struct Promise;

template <class T = void> class [[nodiscard]] Task {
 public:
  using promise_type = Promise<T>;
  using Frame = std::coroutine_handle<Promise<T>>;
  explicit Task(Frame f) : frame(f) {}
  Task(Task&& o) noexcept : frame(std::exchange(o.frame, {})) {}
  ~Task() { if (frame) frame.destroy(); }

  bool await_ready() const { return false; }
  template <class P> bool await_suspend(std::coroutine_handle<P> caller);
  T await_resume();

 private:
  friend class Tasks;
  Frame frame;
};

/// The waits of one owner: his last member, stepped by him.
class Tasks {
 public:
  Tasks() = default;
  Tasks(const Tasks&) = delete;
  ~Tasks() { clear(); }

  void run(Task<> task);  // at once, up to its first wait
  void step(double dt);   // lets go on what is due, in the order in which it fell due
  void clear();           // ends all; what they held is let go
  size_t size() const { return roots.size() - ended.size(); }
  double dt() const { return length; }

  void sleep(std::coroutine_handle<> frame, double seconds);
  void sleep(std::coroutine_handle<> frame, std::shared_ptr<std::atomic<bool>> until);
  void end(std::coroutine_handle<> root) { ended.push_back(root); }

 private:
  struct Sleeper {
    double due;
    std::coroutine_handle<> frame;
    std::shared_ptr<std::atomic<bool>> until;
  };
  void resume(std::coroutine_handle<> frame);

  std::vector<std::coroutine_handle<>> roots, ended;
  std::vector<Sleeper> sleepers, woken;
  double time = 0, length = 0;
  double now = 0;  // when the one that runs fell due: a row of waits doesn't drift
  int running = 0;
  bool clearing = false;
};

std::string reason_of(const std::exception_ptr& error);  // what it says of itself

/// Out of line, or the browser's compiler makes a tail call of it, which not every browser knows.
[[gnu::noinline]] void wake(std::coroutine_handle<> frame);

/// Room for waiting functions: that of one which has ended serves the next, so that thousands of short ones take no memory.
struct Frames {
  static void* take(std::size_t bytes);
  static void give(void* frame, std::size_t bytes);
};

struct PromiseBase {
  static void* operator new(std::size_t bytes) { return Frames::take(bytes); }
  static void operator delete(void* frame, std::size_t bytes) { Frames::give(frame, bytes); }
  Tasks* owner = nullptr;
  std::coroutine_handle<> caller;  // who awaits it and sleeps meanwhile
  bool root = false;
  std::exception_ptr error;

  struct Back {
    bool await_ready() noexcept { return false; }
    template <class P> void await_suspend(std::coroutine_handle<P> f) noexcept {
      PromiseBase& p = f.promise();
      if (p.caller) wake(p.caller);
      else if (p.root) p.finished(f);
    }
    void await_resume() noexcept {}
  };
  std::suspend_always initial_suspend() noexcept { return {}; }
  Back final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }
  void finished(std::coroutine_handle<> self) noexcept;  // logs what it threw: only this task ends by it
};
template <class T> struct Promise : PromiseBase {
  std::optional<T> result;
  Task<T> get_return_object() { return Task<T>(Task<T>::Frame::from_promise(*this)); }
  void return_value(T x) { result = std::move(x); }
};
template <> struct Promise<void> : PromiseBase {
  Task<> get_return_object() { return Task<>(Task<>::Frame::from_promise(*this)); }
  void return_void() {}
};
template <class T> template <class P> bool Task<T>::await_suspend(std::coroutine_handle<P> caller) {
  frame.promise().owner = caller.promise().owner;
  wake(frame);
  if (frame.done()) return false;
  frame.promise().caller = caller;
  return true;
}
template <class T> T Task<T>::await_resume() {
  if (frame.promise().error) std::rethrow_exception(frame.promise().error);
  if constexpr (!std::is_void_v<T>) return std::move(*frame.promise().result);
}

/// Some time of the owner's clock; gives the length of the step that woke it.
struct after {
  double seconds;
  Tasks* owner = nullptr;
  explicit after(double seconds) : seconds(seconds) {}
  bool await_ready() const { return false; }
  template <class P> void await_suspend(std::coroutine_handle<P> f) { owner = f.promise().owner; owner->sleep(f, seconds); }
  double await_resume() const { return owner->dt(); }
};
inline after next_step() { return after(0); }

/// An answer that comes later: from a worker, the web, a person. Given once, from any thread; awaited or asked by one.
template <class T> class Later {
 public:
  void give(T x) const { box->value = std::move(x); box->here = true; }
  void fail(std::exception_ptr error) const { box->error = std::move(error); box->here = true; }  // thrown at who takes it
  bool here() const { return box->here; }
  T take() {
    if (box->error) std::rethrow_exception(box->error);
    return std::move(*box->value);
  }
  bool await_ready() const { return here(); }
  template <class P> void await_suspend(std::coroutine_handle<P> f) { f.promise().owner->sleep(f, std::shared_ptr<std::atomic<bool>>(box, &box->here)); }
  T await_resume() { return take(); }

 private:
  struct Box {
    std::atomic<bool> here = false;
    std::optional<T> value;
    std::exception_ptr error;
  };
  std::shared_ptr<Box> box = std::make_shared<Box>();
};

template <class A> constexpr bool KEEPS = std::is_same_v<A, const char*> ||
    !(std::is_reference_v<A> || std::is_pointer_v<A> || std::is_same_v<A, std::string_view>);
template <class A> constexpr bool OWNER = requires(std::remove_cvref_t<A>& owner) { owner.tasks; };
template <class T, class First, class... A> struct std::coroutine_traits<Task<T>, First, A...> {
  static_assert((KEEPS<First> || OWNER<First>) && (KEEPS<A> && ...), "a function that waits takes values and Refs, and captures nothing");
  using promise_type = Promise<T>;
};
