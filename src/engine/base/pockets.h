// What features keep on a thing without its header knowing them: `p.pockets.of<Saga>()`.
#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>
#include "engine/base/record.h"

class Pockets {
 public:
  template <class T> T& of() {  // made at its first use
    const size_t n = number<T>();
    if (things.size() <= n) things.resize(n + 1);
    if (!things[n]) things[n] = std::make_unique<Box<T>>();
    return static_cast<Box<T>&>(*things[n]).thing;
  }
  template <class T> const T* find() const {  // null when never used
    const size_t n = number<T>();
    return n < things.size() && things[n] ? &static_cast<const Box<T>&>(*things[n]).thing : nullptr;
  }
  template <class T> T* find() { return const_cast<T*>(std::as_const(*this).find<T>()); }
  template <class T> void empty() { if (const size_t n = number<T>(); n < things.size()) things[n].reset(); }

 private:
  struct Any { virtual ~Any() = default; };
  template <class T> struct Box : Any { T thing{}; };
  static size_t next();
  template <class T> static size_t number() { static const size_t n = next(); return n; }
  std::vector<std::unique_ptr<Any>> things;
};

enum class Audience : u8 {
  FILE,   // only his file holds it
  OWNER   // his own screen is told, too
};

/// A record that stands in files in a form of its own, such as a map by names: `static T clean(const Value&)`, `written()`. What `clean`
/// leaves out stays in the file until the record changes, and beyond that where `static bool knows(const Map::Row&)` says that this
/// program doesn't know an entry.
template <class T> concept OwnForm = requires(const Value& v, const T& t) { { T::clean(v) } -> std::same_as<T>; { t.written() } -> std::same_as<Value>; };

/// Which pockets go into a file, and under which keys. What nobody claims is kept and written back as it came, also fields of a record.
class Keepers {
 public:
  template <Record T> void keep(std::string key, Audience audience = Audience::FILE) {
    rows.push_back({std::move(key), audience,
                    [](Pockets& p, const Value& v) { return from_value(v, p.of<T>()); },
                    [](const Pockets& p) { const T* t = p.find<T>(); return t ? to_value(*t) : Value(); }});
  }
  template <OwnForm T> void keep(std::string key, Audience audience = Audience::FILE) {
    rows.push_back({std::move(key), audience,
                    [](Pockets& p, const Value& v) { p.of<T>() = T::clean(v); return true; },
                    [](const Pockets& p) { const T* t = p.find<T>(); return t ? t->written() : Value(); },
                    [](const Map::Row& entry) { if constexpr (requires { T::knows(entry); }) return T::knows(entry); else return true; }});
  }
  /// Takes its keys out of the file; what could not be read whole is also kept in the file under "<key>?".
  void load(Map& file, Pockets& pockets) const;
  void save(const Pockets& pockets, Map& file, Audience least = Audience::FILE) const;

 private:
  struct Row {
    std::string key;
    Audience audience;
    std::function<bool(Pockets&, const Value&)> read;
    std::function<Value(const Pockets&)> write;
    std::function<bool(const Map::Row&)> knows{};  // only of a form of its own
  };
  std::vector<Row> rows;
};
