// The screen's side of moments: each report of the server becomes its struct again and goes to who draws it.
//
//   effects.on<Sparks>([&](const Sparks& s) { vfx.sparks(s.at, s.heavy); });
#pragma once
#include <functional>
#include <map>
#include "engine/base/joined.h"
#include "game/fight/effects/show.h"

class Effects {
 public:
  explicit Effects(Calls& calls);

  template <Effect E> void on(std::function<void(const E&)> draw) {
    drawn[key(E::fx.kind, E::fx.what ? E::fx.what : "")].add(0, [draw](const List& values) {
      E e;
      size_t at = E::fx.what ? 1 : 0;
      E::fields(e, [&](const char*, auto& field, auto... limits) {  // missing last ones keep their start values
        if (at < values.size()) from_value(values[at], field, limits...);
        ++at;
      });
      draw(e);
    });
  }

  /// As if the server had told it: for trials.
  template <Effect E> void play(const E& e) const {
    s_fx report{E::fx.kind, {}};
    if (E::fx.what) report.a.emplace_back(E::fx.what);
    E::fields(e, [&](const char*, const auto& field, auto...) { report.a.push_back(to_value(field)); });
    hear(report);
  }

 private:
  static std::string key(const std::string& kind, const std::string& what) { return what.empty() ? kind : kind + " " + what; }
  void hear(const s_fx& report) const;
  std::map<std::string, Joined<std::function<void(const List&)>>> drawn;
};
