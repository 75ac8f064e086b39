// A list that other features join: the one who offers it knows none of them.
#pragma once
#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

/// Kept in the order of their numbers; equal numbers in the order in which they joined. Who joins while they are being called
/// waits until that is over.
template <class T> class Joined {
 public:
  void add(int order, T what) {
    if (calls) waiting.push_back({order, std::move(what)});
    else put({order, std::move(what)});
  }
  /// Calls each of them.
  template <class... A> void operator()(A&&... a) const { each([&](const T& what) { what(a...); }); }
  /// The first answer that isn't empty.
  template <class... A> auto first(A&&... a) const -> decltype(std::declval<const T&>()(a...)) {
    const Call call(*this);
    for (const Row& r : rows) if (auto answer = r.what(a...); says(answer)) return answer;
    return {};
  }
  void each(auto f) const {
    const Call call(*this);
    for (const Row& r : rows) f(r.what);
  }
  size_t size() const { return rows.size() + waiting.size(); }

 private:
  struct Row {
    int order;
    T what;
  };
  struct Call {
    const Joined& of;
    explicit Call(const Joined& of) : of(of) { ++of.calls; }
    ~Call() { if (--of.calls == 0) for (Row& r : std::exchange(of.waiting, {})) of.put(std::move(r)); }
  };
  static bool says(const auto& answer) {
    if constexpr (requires { answer.empty(); }) return !answer.empty();
    else return bool(answer);
  }
  void put(Row row) const {
    const auto at = std::upper_bound(rows.begin(), rows.end(), row.order, [](int order, const Row& r) { return order < r.order; });
    rows.insert(at, std::move(row));
  }

  mutable std::vector<Row> rows, waiting;
  mutable int calls = 0;  // one may cause another
};
