// What effects that last share with later reports: until when, and what has changed meanwhile.
#pragma once
#include <map>
#include <memory>

struct Until { double until = 0; };  // on the effects' clock

/// By the number of who bears it. The effect holds its record; when that ends, it is gone here too. `T` has an `until`, too.
template <class T = Until> class Lasting {
 public:
  /// Whatever he bore of this kind ends.
  std::shared_ptr<T> begin(i64 who, T is) {
    end(who);
    const auto made = std::make_shared<T>(std::move(is));
    all[who] = made;
    return made;
  }
  /// Null as well for one that was ended and only fades.
  std::shared_ptr<T> find(i64 who) const {
    const auto found = all.find(who);
    const auto now = found == all.end() ? nullptr : found->second.lock();
    return now && now->until >= 0 ? now : nullptr;
  }
  void end(i64 who) { if (const auto now = find(who)) now->until = -1; }

 private:
  std::map<i64, std::weak_ptr<T>> all;
};
