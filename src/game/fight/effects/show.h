// Moments that the server tells and screens draw: a blow that lands, a number over a head. Each is a struct with its fields, shown
// with one call:
//
//   show(main, Sparks{at, true});        to every screen of this program; out of a closed copy only to those in it
//   show(player, Shake{0.22});           to his alone; nothing for a bot
//
// It travels as its kind and its fields in their order. Whoever draws it joins the screen's effects: `effects.on<Sparks>(...)`.
#pragma once
#include "game/hub/main.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"

/// `what`: the first of its values, for kinds that share one name.
struct Fx {
  const char* kind;
  const char* what = nullptr;
};
template <class T> concept Effect = Record<T> && requires { T::fx.kind; };

struct s_fx {
  std::string kind;
  List a;
  static constexpr Wire wire{"s_fx", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("kind", m.kind, 24); f("a", m.a, 64); }
};

template <Effect E> void show(Main& main, std::span<const Peer> to, const E& effect) {
  if (to.empty()) return;
  main.calls.send(to, s_fx::wire, [&](Packer& out) {
    size_t fields = E::fx.what ? 1 : 0;
    E::fields(effect, [&](auto&&...) { ++fields; });
    out.open_list(2);
    out.put(std::string_view(E::fx.kind));
    out.open_list(fields);
    if (E::fx.what) out.put(std::string_view(E::fx.what));
    E::fields(effect, [&](const char*, const auto& field, auto...) { pack(out, field); });
  });
}
std::vector<Peer> screens_in(const Main& main, const Closed& copy);
template <Effect E> void show(Main& main, const E& effect) {
  Closed copy;
  if constexpr (requires { { (effect.at) } -> std::same_as<const vec3&>; }) copy = copy_at(dvec3(effect.at));
  else if constexpr (requires { { (effect.from) } -> std::same_as<const vec3&>; }) copy = copy_at(dvec3(effect.from));
  if (copy) show(main, screens_in(main, copy), effect);
  else show(main, main.linked_peers(), effect);
}
template <Effect E> void show(const Player& to, const E& effect) { if (!to.is_bot()) show(to.main, {&to.id, 1}, effect); }

// ---- what every feature uses

struct FloatText {  // over a place; "reward" in the channel of money and prizes
  vec3 at{0};
  std::string text;
  Color color{};
  std::string channel{};
  static constexpr Fx fx{"text"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("text", m.text, 200); f("color", m.color); f("channel", m.channel, 16); }
};
/// Words over somebody, so many metres from his feet, for all to see.
void show_over(const Fighter& who, double metres, std::string text, Color color);

struct Sparks {
  vec3 at{0};
  bool heavy = false;
  static constexpr Fx fx{"sparks"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("heavy", m.heavy); }
};
struct PlaySound {
  std::string name;
  static constexpr Fx fx{"sound"};
  static void fields(auto& m, auto&& f) { f("name", m.name, 24); }
};
struct Shake {  // of the camera
  double amount = 0;
  static constexpr Fx fx{"shake"};
  static void fields(auto& m, auto&& f) { f("amount", m.amount, 0, 10); }
};
struct HitStop {  // the own figure holds still for a moment
  double seconds = 0;
  static constexpr Fx fx{"stop"};
  static void fields(auto& m, auto&& f) { f("seconds", m.seconds, 0, 2); }
};
struct Ring {  // spreads over the ground
  vec3 at{0};
  double size = 1;
  Color color{};
  double life = 0.5;  // seconds
  static constexpr Fx fx{"ring"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("size", m.size, 0, 100); f("color", m.color); f("life", m.life, 0, 60); }
};
