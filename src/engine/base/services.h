// Parts of which a program has one each, found by their type, so that no header has to name them all.
#pragma once
#include <memory>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

class Services {
 public:
  Services() = default;
  Services(const Services&) = delete;
  ~Services() { clear(); }

  template <class T, class... A> T& make(A&&... args) {
    const size_t n = number<T>();
    if (found.size() <= n) found.resize(n + 1);
    auto made = std::make_shared<T>(std::forward<A>(args)...);
    found[n] = made.get();
    in_order.push_back(made);
    return *made;
  }
  /// Null where this program has none.
  template <class T> T* find() const {
    const size_t n = number<T>();
    return n < found.size() ? static_cast<T*>(found[n]) : nullptr;
  }
  /// For what must be there: without it the program ends, and its log names what was asked for before it was made.
  template <class T> T& need() const {
    if (T* t = find<T>()) return *t;
    lacks(__PRETTY_FUNCTION__);
  }
  /// Ends them, the last one made first.
  void clear() {
    while (!in_order.empty()) in_order.pop_back();
    found.clear();
  }

 private:
  [[noreturn]] static void lacks(std::string_view asked);  // "... [T = Calendar]"
  static size_t next() {
    static size_t n = 0;
    return n++;
  }
  template <class T> static size_t number() {
    static const size_t n = next();
    return n;
  }
  std::vector<void*> found;
  std::vector<std::shared_ptr<void>> in_order;
};
