// Records are plain structs with one list of their fields:
//
//   struct Cards {
//     i64 device = 0; std::vector<i64> held; std::string note;
//     static void fields(auto& r, auto&& f) { f("dev", r.device, 0, 1); f("cards", r.held, 20, 0, 99); f("note", r.note, 200); }
//   };
//
// The list serves files (by name), messages (by place) and tests, and holds each field's limits:
//   a number           lowest, highest
//   text, bytes        the greatest length (4096 when not said)
//   a list or a map    the greatest length (4096 when not said), then the limits of what is in it
// A field without limits takes what its type takes.
#pragma once
#include <algorithm>
#include <array>
#include <limits>
#include <map>
#include <optional>
#include "engine/base/pack.h"
#include "engine/base/text.h"

template <class T> concept Record = requires(T& t) { T::fields(t, [](auto&&...) {}); };

namespace record {
template <class T, class... Others> constexpr bool is_one_of = (std::is_same_v<T, Others> || ...);
template <class T> constexpr bool is_number = std::is_arithmetic_v<T> || std::is_enum_v<T>;
template <class T> constexpr bool is_list = false;
template <class T, class A> constexpr bool is_list<std::vector<T, A>> = !is_one_of<std::vector<T, A>, Bytes, Wholes, List>;
template <class T> constexpr bool is_array = false;
template <class T, size_t N> constexpr bool is_array<std::array<T, N>> = true;
template <class T> constexpr bool is_map = false;
template <class K, class T> constexpr bool is_map<std::map<K, T>> = true;
template <class T> constexpr bool is_optional = false;
template <class T> constexpr bool is_optional<std::optional<T>> = true;

constexpr size_t USUAL_MOST = 4096;
constexpr size_t most_of() { return USUAL_MOST; }
constexpr size_t most_of(auto most, auto...) { return size_t(most); }

/// Calls f with the limits of what is in a list, its own left out.
template <class F> constexpr auto inner(F f) { return f(); }
template <class F> constexpr auto inner(F f, auto, auto... rest) { return f(rest...); }

/// The limits of a number, never wider than what T holds.
template <class T> struct Range {
  using Number = std::conditional_t<std::is_floating_point_v<T>, double, i64>;
  static constexpr Number LOWEST = Number(std::numeric_limits<T>::lowest());
  static constexpr Number HIGHEST = std::is_same_v<T, u64> ? Number(INT64_MAX) : Number(std::numeric_limits<T>::max());
  Number low = LOWEST, high = HIGHEST;

  constexpr Range() = default;
  constexpr Range(auto low, auto high) : low(std::clamp(number(low), LOWEST, HIGHEST)), high(std::clamp(number(high), LOWEST, HIGHEST)) {}
  constexpr T bring(Number x) const { return T(std::clamp(x, low, high)); }
  static constexpr Number number(auto x) {
    if constexpr (std::is_floating_point_v<decltype(x)> && std::is_same_v<Number, i64>) return whole(x);
    else return Number(x);
  }
};
template <class T> using RangeOf = Range<typename std::conditional_t<std::is_enum_v<T>, std::underlying_type<T>, std::type_identity<T>>::type>;
/// A map's key; none when the type doesn't hold that number.
template <class T> std::optional<T> whole_key(const std::string& text) {
  const i64 n = to_whole(text);
  const T key = Range<T>().bring(n);
  return i64(key) == n ? std::optional(key) : std::nullopt;
}
/// Whether a record has a field of that name.
template <class T> bool has_field(std::string_view wanted) {
  T any{};
  bool found = false;
  T::fields(any, [&](const char* name, auto&&...) { found |= wanted == name; });
  return found;
}
/// Whether something is left of a row of which a part can't be read: a guild with a damaged date is still a guild.
template <class T> bool holds_more(const Value& row) {
  if constexpr (Record<T> || is_map<T>) return row.as<Map>();
  else if constexpr (is_list<T> || is_array<T>) return row.as<List>();
  else if constexpr (requires { typename T::Holds; }) return holds_more<typename T::Holds>(row);  // see shared.h
  else return false;
}
}  // namespace record

// ---- by name, for files

template <class T> Value to_value(const T& x) {
  using namespace record;
  if constexpr (std::is_same_v<T, Value>) return x;
  else if constexpr (Record<T>) {
    Map m;
    T::fields(x, [&](const char* name, const auto& field, auto...) { if (Value v = to_value(field); !v.none()) m.add(name, std::move(v)); });
    return m;
  } else if constexpr (std::is_same_v<T, bool>) return x;
  else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) return i64(x);
  else if constexpr (std::is_floating_point_v<T>) return double(x);
  else if constexpr (is_optional<T>) return x ? to_value(*x) : Value();
  else if constexpr (is_list<T> || is_array<T>) {
    List l;
    l.reserve(x.size());
    for (const auto& e : x) l.push_back(to_value(e));
    return l;
  } else if constexpr (is_map<T>) {
    Map m;
    for (auto& [key, e] : x) {
      if constexpr (std::is_integral_v<std::remove_cvref_t<decltype(key)>>) m.add(std::to_string(key), to_value(e));
      else m.add(key, to_value(e));
    }
    return m;
  } else return Value(x);
}

/// Reads leniently: what is missing or of another kind leaves the field as it was, numbers are brought within their limits,
/// what is too long is cut, and a row keeps what can be read of it. False when something was there that could not be read.
template <class T> bool from_value(const Value& v, T& x, auto... limits) {
  using namespace record;
  if constexpr (std::is_same_v<T, Value>) { x = v; return true; }
  else if constexpr (Record<T>) {
    const Map* m = v.as<Map>();
    if (!m) return false;
    bool good = true;
    T::fields(x, [&](const char* name, auto& field, auto... l) { if (const Value* f = m->find(name); f && !from_value(*f, field, l...)) good = false; });
    return good;
  } else if constexpr (std::is_same_v<T, bool>) { x = v.flag(x); return v.as<bool>() || v.as<i64>() || v.as<double>(); }
  else if constexpr (std::is_floating_point_v<T>) {
    if (!v.as<double>() && !v.as<i64>()) return false;
    x = Range<T>(limits...).bring(v.real());
    return true;
  } else if constexpr (is_number<T>) {
    if (!v.as<double>() && !v.as<i64>() && !v.as<bool>()) return false;
    x = T(RangeOf<T>(limits...).bring(v.whole()));
    return true;
  } else if constexpr (std::is_same_v<T, std::string>) {
    const auto* t = v.as<std::string>();
    if (t) x = t->size() > most_of(limits...) ? cut(*t, most_of(limits...)) : *t;
    return t;
  } else if constexpr (is_optional<T>) {
    if (v.none()) { x.reset(); return true; }
    typename T::value_type one{};
    const bool good = from_value(v, one, limits...);
    if (good || holds_more<typename T::value_type>(v)) x = std::move(one);
    return good;
  } else if constexpr (is_array<T>) {
    const List* l = v.as<List>();
    if (!l) return false;
    bool good = true;
    for (size_t i = 0; i < std::min(x.size(), l->size()); ++i) good &= from_value((*l)[i], x[i], limits...);
    return good;
  } else if constexpr (is_list<T>) {
    const List* l = v.as<List>();
    if (!l) return false;
    bool good = l->size() <= most_of(limits...);
    x.clear();
    x.reserve(std::min(l->size(), most_of(limits...)));
    for (const Value& e : *l) {
      if (x.size() == most_of(limits...)) break;
      typename T::value_type one{};
      const bool whole = inner([&](auto... in) { return from_value(e, one, in...); }, limits...);
      if (whole || holds_more<typename T::value_type>(e)) x.push_back(std::move(one));
      good &= whole;
    }
    return good;
  } else if constexpr (is_map<T>) {
    const Map* m = v.as<Map>();
    if (!m) return false;
    bool good = m->size() <= most_of(limits...);
    x.clear();
    for (const Map::Row& row : *m) {
      if (x.size() == most_of(limits...)) break;
      typename T::mapped_type one{};
      const bool whole = inner([&](auto... in) { return from_value(row.value, one, in...); }, limits...);
      good &= whole;
      if (!whole && !holds_more<typename T::mapped_type>(row.value)) continue;
      if constexpr (!std::is_integral_v<typename T::key_type>) x[row.key] = std::move(one);
      else if (const auto key = whole_key<typename T::key_type>(row.key)) x[*key] = std::move(one);
      else good = false;
    }
    return good;
  } else if constexpr (is_one_of<T, vec3, vec2, Color>) {  // in JSON they are lists
    if (auto* t = v.as<T>()) { x = *t; return true; }
    const List& l = v.list();
    constexpr size_t N = sizeof(T) / sizeof(float);
    if (l.size() != N) return false;
    float* to = reinterpret_cast<float*>(&x);
    for (size_t i = 0; i < N; ++i) to[i] = float(l[i].real());
    return true;
  } else if constexpr (std::is_same_v<T, Bytes>) {
    if (auto* t = v.as<Bytes>()) { x = *t; return true; }
    auto b = from_base64(v.text());
    if (b && v.as<std::string>()) x = std::move(*b);
    return b && v.as<std::string>();
  } else if constexpr (std::is_same_v<T, Wholes>) {
    if (auto* t = v.as<Wholes>()) { x = *t; return true; }
    if (!v.as<List>()) return false;
    x.clear();
    for (const Value& e : v.list()) x.push_back(Range<std::int32_t>().bring(e.whole()));
    return true;
  } else {
    auto* t = v.as<T>();
    if (t) x = *t;
    return t;
  }
}

// ---- by place, for messages

template <class T> void pack(Packer& to, const T& x) {
  using namespace record;
  if constexpr (Record<T>) {
    size_t n = 0;
    T::fields(x, [&](auto&&...) { ++n; });
    to.open_list(n);
    T::fields(x, [&](const char*, const auto& field, auto...) { pack(to, field); });
  } else if constexpr (std::is_same_v<T, bool>) to.put(x);
  else if constexpr (std::is_floating_point_v<T>) to.put(double(x));
  else if constexpr (is_number<T>) to.put(i64(x));
  else if constexpr (is_optional<T>) {
    to.open_list(x ? 1 : 0);
    if (x) pack(to, *x);
  } else if constexpr (is_list<T> || is_array<T>) {
    to.open_list(x.size());
    for (const auto& e : x) pack(to, e);
  } else if constexpr (is_map<T>) {
    to.open_map(x.size());
    for (auto& [key, e] : x) {
      if constexpr (std::is_integral_v<std::remove_cvref_t<decltype(key)>>) to.put_key(std::to_string(key));
      else to.put_key(key);
      pack(to, e);
    }
  } else if constexpr (std::is_same_v<T, std::string>) to.put(std::string_view(x));
  else if constexpr (is_one_of<T, List, Map>) to.put(Value(x));
  else to.put(x);
}

/// Reads strictly: what is of another kind, not finite or outside its limits is refused. Missing last fields keep their start
/// values, more than are known are passed over.
template <class T> bool unpack(Unpacker& from, T& x, auto... limits) {
  using namespace record;
  if constexpr (Record<T>) {
    size_t n;
    if (!from.open_list(n)) return false;
    bool good = true;
    T::fields(x, [&](const char*, auto& field, auto... l) { if (good && n) { good = unpack(from, field, l...); --n; } });
    for (; good && n; --n) good = from.skip();
    return good;
  } else if constexpr (is_one_of<T, bool, Value, vec2, vec3, Color>) return from.take(x);
  else if constexpr (std::is_floating_point_v<T>) {
    double d;
    const Range<T> r(limits...);
    if (!from.take(d) || d < r.low || d > r.high) return false;
    x = T(d);
    return true;
  } else if constexpr (is_number<T>) {
    i64 n;
    if (!from.take(n)) return false;
    x = T(RangeOf<T>(limits...).bring(n));
    return i64(x) == n;
  } else if constexpr (is_one_of<T, std::string, Bytes, Wholes>) return from.take(x, most_of(limits...));
  else if constexpr (is_one_of<T, List, Map>) {
    Value v;
    if (!from.take(v) || !v.as<T>() || v.as<T>()->size() > most_of(limits...)) return false;
    x = std::move(*v.as<T>());
    return true;
  } else if constexpr (is_optional<T>) {
    size_t n;
    if (!from.open_list(n) || n > 1) return false;
    if (!n) { x.reset(); return true; }
    return unpack(from, x.emplace(), limits...);
  } else if constexpr (is_array<T>) {
    size_t n;
    if (!from.open_list(n) || n != x.size()) return false;
    for (auto& e : x) if (!unpack(from, e, limits...)) return false;
    return true;
  } else if constexpr (is_list<T>) {
    size_t n;
    if (!from.open_list(n) || n > most_of(limits...)) return false;
    x.clear();
    for (; n; --n) {
      typename T::value_type one{};
      if (!inner([&](auto... in) { return unpack(from, one, in...); }, limits...)) return false;
      x.push_back(std::move(one));
    }
    return true;
  } else {
    static_assert(is_map<T>, "this type can't be a field");
    size_t n;
    if (!from.open_map(n) || n > most_of(limits...)) return false;
    x.clear();
    for (; n; --n) {
      std::string key;
      typename T::mapped_type one{};
      if (!from.take_key(key) || !inner([&](auto... in) { return unpack(from, one, in...); }, limits...)) return false;
      if constexpr (!std::is_integral_v<typename T::key_type>) x[std::move(key)] = std::move(one);
      else if (const auto number = whole_key<typename T::key_type>(key)) x[*number] = std::move(one);
      else return false;
    }
    return true;
  }
}
