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
    drawn[key(E::fx.kind, E::fx.what ? E::fx.what : "")].add([draw](const List& values) {
      E e;
      read(values, E::fx.what ? 1 : 0, e);
      draw(e);
    });
  }

  /// As if the server had told it: for trials.
  template <Effect E> void play(const E& e) const {
    s_fx report{E::fx.kind, {}};
    if (E::fx.what) report.a.emplace_back(E::fx.what);
    E::fields(e, [&](const char*, const auto& field, auto...) {
      Packer sent;
      pack(sent, field);
      Unpacker(sent.bytes).take(report.a.emplace_back());
    });
    hear(report);
  }

 private:
  /// By place, as a message tells them, and so what is in them; missing last ones keep their start values.
  template <Record T> static void read(const List& values, size_t at, T& to) {
    T::fields(to, [&](const char*, auto& field, auto... limits) {
      if (at < values.size()) read_field(values[at], field, limits...);
      ++at;
    });
  }
  template <class T> static void read_field(const Value& v, T& to, auto... limits) {
    if constexpr (requires { requires Record<typename T::value_type>; }) {
      for (const Value& one : v.list()) if (to.size() < record::most_of(limits...)) read(one.list(), 0, to.emplace_back());
    } else from_value(v, to, limits...);
  }

  static std::string key(const std::string& kind, const std::string& what) { return what.empty() ? kind : kind + " " + what; }
  void hear(const s_fx& report) const;
  std::map<std::string, Joined<std::function<void(const List&)>>> drawn;
};
