// The dynamic value of files and messages. It stays at the borders: inside, code uses records.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>
#include "engine/base/numbers.h"

class Value;
using List = std::vector<Value>;
using Bytes = std::vector<u8>;
using Wholes = std::vector<std::int32_t>;

/// Keeps the order in which keys came. A whole number serves as a key by its digits.
class Map {
 public:
  struct Row;  // `for (auto& [key, value] : map)`
  Map();
  Map(std::initializer_list<Row> rows);
  Map(const Map&);
  Map(Map&&) noexcept;
  Map& operator=(const Map&);
  Map& operator=(Map&&) noexcept;
  ~Map();

  const Value* find(std::string_view key) const;
  Value* find(std::string_view key);
  Value& operator[](std::string_view key);  // made when absent
  const Value& operator[](std::string_view key) const;  // none when absent
  Value& operator[](i64 key) { return (*this)[std::to_string(key)]; }
  /// Puts a row at the end without looking whether the key is there: for writing what has each key once.
  Value& add(std::string key, Value value);
  Value take(std::string_view key);  // out of the map; none when absent
  bool erase(std::string_view key);
  void clear();
  void reserve(size_t n);
  size_t size() const;
  bool empty() const { return size() == 0; }
  Row* begin();
  Row* end();
  const Row* begin() const;
  const Row* end() const;
  bool operator==(const Map&) const;

 private:
  std::vector<Row> rows;
};

class Value {
 public:
  using Any = std::variant<std::monostate, bool, i64, double, std::string, vec2, vec3, Color, Bytes, Wholes, List, Map>;
  Any v;

  // All of these stand in value.cpp: the variant's copies and ends are dear to compile, and nearly every source has values.
  Value() noexcept;
  Value(const Value&);
  Value(Value&&) noexcept;
  Value& operator=(const Value&);
  Value& operator=(Value&&) noexcept;
  ~Value();
  Value(bool x);
  Value(int x);
  Value(i64 x);
  Value(u32 x);
  Value(double x);
  Value(const char* x);
  Value(std::string_view x);
  Value(std::string x);
  Value(vec2 x);
  Value(vec3 x);
  Value(Color x);
  Value(Bytes x);
  Value(Wholes x);
  Value(List x);
  Value(Map x);
  template <class T> Value(T*) = delete;  // a pointer would become a flag

  bool operator==(const Value&) const;
  bool none() const { return v.index() == 0; }
  explicit operator bool() const { return !none(); }
  template <class T> const T* as() const { return std::get_if<T>(&v); }
  template <class T> T* as() { return std::get_if<T>(&v); }

  // Lenient readers: what isn't of the kind gives the default. Numbers and flags stand in for each other.
  i64 whole(i64 otherwise = 0) const;
  double real(double otherwise = 0) const;
  bool flag(bool otherwise = false) const;
  const std::string& text() const;  // empty when it is none
  const List& list() const;
  const Map& map() const;
  const Value& operator[](std::string_view key) const { return map()[key]; }
};
struct Map::Row {
  std::string key;
  Value value;
  bool operator==(const Row&) const = default;
};

/// One text for one value. A whole number comes back whole; points and colours become lists, bytes Base64 text.
/// `depth`: how deep it will lie in a longer text that is indented.
std::string to_json(const Value& value, bool indented = false, size_t depth = 0);
/// Nothing when the text is no JSON, is deeper than 64 lists or maps, or holds text that is no UTF-8.
std::optional<Value> from_json(std::string_view text);
