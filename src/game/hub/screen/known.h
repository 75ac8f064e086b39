// What the server posts (hub/posted.h), on a screen: nothing before it was told, and nothing once another program stands behind the
// screen. A message with `bool over() const` may say that there is nothing any more.
//
//   Known<s_bounty> wanted{screen};
//   if (wanted) map.beacon(wanted->at, "★", 16, GOLD);
//   Known<s_crypt> crypt{screen, [this](const s_crypt* now) { show(now); }};   // hears of each change; null: nothing is known
#pragma once
#include "game/hub/screen/screen.h"

template <Message M> class Known {
 public:
  explicit Known(Screen& screen, std::function<void(const M*)> changed = {}) : screen(screen), changed(std::move(changed)) {
    screen.main.calls.on<M>([this](Peer, const M& m) { take(m); });
    screen.forgets.add([this] { take({}); });
  }
  Known(const Known&) = delete;
  explicit operator bool() const { return last.has_value(); }
  const M* operator->() const { return &*last; }
  const M& operator*() const { return *last; }
  double age() const { return screen.main.clock - at; }  // seconds since it was told
  i64 told() const { return times; }                     // how often: another number means news

 private:
  void take(std::optional<M> m) {
    if constexpr (requires { m->over(); }) if (m && m->over()) m.reset();
    const bool had = last.has_value();
    last = std::move(m);
    at = screen.main.clock;
    ++times;
    if (changed && (had || last)) changed(last ? &*last : nullptr);
  }
  Screen& screen;
  const std::function<void(const M*)> changed;
  std::optional<M> last;
  double at = 0;
  i64 times = 0;
};
