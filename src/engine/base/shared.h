// A value that copies share until one of them changes: a book of thousands of rows is copied in a tick whenever it is written.
//
//   std::map<std::string, Shared<std::vector<std::string>>> friends;
//   friends["ana"].change([](auto& list) { list.push_back("ion"); });
//   for (const std::string& name : *friends["ana"]) ...
#pragma once
#include <memory>
#include "engine/base/record.h"

template <class T> class Shared {
 public:
  using Holds = T;
  const T& operator*() const { return *one; }
  const T* operator->() const { return one.get(); }
  void change(auto&& how) {
    T next = *one;
    how(next);
    one = std::make_shared<const T>(std::move(next));
  }
  friend Value to_value(const Shared& s) { return to_value(*s); }
  friend bool from_value(const Value& v, Shared& s, auto... limits) {
    bool good = false;
    s.change([&](T& now) { good = from_value(v, now, limits...); });
    return good;
  }

 private:
  static std::shared_ptr<const T> fresh() {  // one for all that are empty
    static const auto EMPTY = std::make_shared<const T>();
    return EMPTY;
  }
  std::shared_ptr<const T> one = fresh();
};
