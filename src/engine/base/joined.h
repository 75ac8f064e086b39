// A list that other features join: the one who offers it knows none of them.
#pragma once
#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

/// Kept in the order of their numbers; equal numbers in the order in which they joined.
template <class T> class Joined {
 public:
  struct Row {
    int order;
    T what;
  };

  void add(int order, T what) {
    auto at = std::upper_bound(rows.begin(), rows.end(), order, [](int o, const Row& r) { return o < r.order; });
    rows.insert(at, Row{order, std::move(what)});
  }
  /// Calls each of them.
  template <class... A> void operator()(A&&... a) const { for (const Row& r : rows) r.what(a...); }
  /// The first answer that isn't empty.
  template <class... A> auto first(A&&... a) const -> decltype(std::declval<const T&>()(a...)) {
    for (const Row& r : rows) if (auto answer = r.what(a...)) return answer;
    return {};
  }

  auto begin() const { return rows.begin(); }
  auto end() const { return rows.end(); }
  size_t size() const { return rows.size(); }

 private:
  std::vector<Row> rows;
};
