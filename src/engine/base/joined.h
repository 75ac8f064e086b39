// A list that other features join: the one who offers it knows none of them.
#pragma once
#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

/// In the order in which they joined. Where somebody must come before or after others, whoever offers the list names its places in
/// an enum, and they join with one of these; none is 0. Who joins while they are being called waits until that is over.
template <class T> class Joined {
 public:
  void add(int order, T what, const char* by = __builtin_FILE()) {
    if (calls) waiting.push_back({order, std::move(what), by});
    else put({order, std::move(what), by});
  }
  void add(T what, const char* by = __builtin_FILE()) { add(0, std::move(what), by); }
  /// Calls each of them.
  template <class... A> void operator()(A&&... a) const { each([&](const T& what) { what(a...); }); }
  /// The first answer that isn't empty.
  template <class... A> auto first(A&&... a) const -> decltype(std::declval<const T&>()(a...)) {
    const Call call(*this);
    for (const Row& r : rows) if (!r.left_out) if (auto answer = r.what(a...); says(answer)) return answer;
    return {};
  }
  void each(auto f) const {
    const Call call(*this);
    for (const Row& r : rows) if (!r.left_out) f(r.what);
  }
  /// For trials: those whom `which` picks, by their number and the source that joined them, are passed over from now on.
  void leave_out(auto which) {
    for (Row& r : rows) r.left_out |= which(r.order, r.by);
  }
  size_t size() const { return rows.size() + waiting.size(); }

 private:
  struct Row {
    int order;
    T what;
    const char* by;
    bool left_out = false;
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
