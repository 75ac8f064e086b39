// Plain lines to standard output.
#pragma once
#include <functional>
#include <string_view>
#include "engine/base/text.h"

/// One line of the log, from any thread. Text that came from outside goes through clean() first.
void say(std::string_view line);
/// The same for what went wrong: a line that begins with "ERROR ".
void say_error(std::string_view line);
template <class A, class... B> void say(Pattern<std::type_identity_t<A>, std::type_identity_t<B>...> pattern, const A& a, const B&... b) {
  say(phrase<A, B...>(pattern, a, b...));
}
template <class A, class... B> void say_error(Pattern<std::type_identity_t<A>, std::type_identity_t<B>...> pattern, const A& a, const B&... b) {
  say_error(phrase<A, B...>(pattern, a, b...));
}

/// Hears every line as long as it lives; may be called from any thread, and must not log itself.
class LogListener {
 public:
  using Hear = std::function<void(std::string_view line, bool error)>;
  explicit LogListener(Hear hear);
  LogListener(const LogListener&) = delete;
  ~LogListener();

 private:
  Hear hear;
  friend void write_line(std::string_view, bool);
};
