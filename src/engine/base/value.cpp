#include "engine/base/value.h"
#include <charconv>
#include <nlohmann/json.hpp>
#include <unordered_map>
#include "engine/base/text.h"

Value::Value() noexcept = default;
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;
Value::Value(bool x) : v(x) {}
Value::Value(int x) : v(i64(x)) {}
Value::Value(i64 x) : v(x) {}
Value::Value(u32 x) : v(i64(x)) {}
Value::Value(double x) : v(x) {}
Value::Value(const char* x) : v(std::string(x)) {}
Value::Value(std::string_view x) : v(std::string(x)) {}
Value::Value(std::string x) : v(std::move(x)) {}
Value::Value(vec2 x) : v(x) {}
Value::Value(vec3 x) : v(x) {}
Value::Value(Color x) : v(x) {}
Value::Value(Bytes x) : v(std::move(x)) {}
Value::Value(Wholes x) : v(std::move(x)) {}
Value::Value(List x) : v(std::move(x)) {}
Value::Value(Map x) : v(std::move(x)) {}
bool Value::operator==(const Value& o) const { return v == o.v; }

Map::Map() = default;
Map::Map(std::initializer_list<Row> r) : rows(r) {}
Map::Map(const Map&) = default;
Map::Map(Map&&) noexcept = default;
Map& Map::operator=(const Map&) = default;
Map& Map::operator=(Map&&) noexcept = default;
Map::~Map() = default;

const Value* Map::find(std::string_view key) const {
  for (const Row& r : rows) if (r.key == key) return &r.value;
  return nullptr;
}
Value* Map::find(std::string_view key) { return const_cast<Value*>(std::as_const(*this).find(key)); }
Value& Map::operator[](std::string_view key) {
  if (Value* v = find(key)) return *v;
  return add(std::string(key), {});
}
static const Value NONE;
const Value& Map::operator[](std::string_view key) const {
  const Value* v = find(key);
  return v ? *v : NONE;
}
Value& Map::add(std::string key, Value value) { return rows.emplace_back(Row{std::move(key), std::move(value)}).value; }
Value Map::take(std::string_view key) {
  Value* v = find(key);
  if (!v) return {};
  Value out = std::move(*v);
  erase(key);
  return out;
}
bool Map::erase(std::string_view key) { return std::erase_if(rows, [&](const Row& r) { return r.key == key; }); }
void Map::clear() { rows.clear(); }
void Map::reserve(size_t n) { rows.reserve(n); }
size_t Map::size() const { return rows.size(); }
Map::Row* Map::begin() { return rows.data(); }
Map::Row* Map::end() { return rows.data() + rows.size(); }
const Map::Row* Map::begin() const { return rows.data(); }
const Map::Row* Map::end() const { return rows.data() + rows.size(); }
bool Map::operator==(const Map& o) const { return rows == o.rows; }

i64 Value::whole(i64 otherwise) const {
  if (auto* i = as<i64>()) return *i;
  if (auto* d = as<double>()) return ::whole(*d);
  if (auto* b = as<bool>()) return *b;
  return otherwise;
}
double Value::real(double otherwise) const {
  if (auto* d = as<double>()) return *d;
  if (auto* i = as<i64>()) return double(*i);
  return otherwise;
}
bool Value::flag(bool otherwise) const {
  if (auto* b = as<bool>()) return *b;
  if (as<i64>() || as<double>()) return real() != 0;
  return otherwise;
}
const std::string& Value::text() const {
  static const std::string EMPTY;
  auto* s = as<std::string>();
  return s ? *s : EMPTY;
}
const List& Value::list() const {
  static const List EMPTY;
  auto* l = as<List>();
  return l ? *l : EMPTY;
}
const Map& Value::map() const {
  static const Map EMPTY;
  auto* m = as<Map>();
  return m ? *m : EMPTY;
}

namespace {
constexpr size_t DEEPEST = 64;

struct JsonWriter {
  std::string out;
  bool indented;

  void line(size_t depth) {
    if (!indented) return;
    out += '\n';
    out.append(depth, ' ');
  }
  void write(const std::string& s) {
    static constexpr char HEX[] = "0123456789abcdef";
    out += '"';
    for (const char c : s) switch (c) {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\r': out += "\\r"; break;
        case '\t': out += "\\t"; break;
        default:
          if (u8(c) < 32) ((out += "\\u00") += HEX[u8(c) >> 4]) += HEX[c & 15];
          else out += c;
      }
    out += '"';
  }
  void write(double d) {
    if (!std::isfinite(d)) { out += "null"; return; }
    char b[40];
#ifdef __EMSCRIPTEN__  // its library has no to_chars for reals
    int n = 0;
    for (int digits = 15; digits <= 17; ++digits) if (n = std::snprintf(b, sizeof b, "%.*g", digits, d); std::strtod(b, nullptr) == d) break;
    std::string_view s(b, size_t(n));
#else
    std::string_view s(b, size_t(std::to_chars(b, b + sizeof b, d).ptr - b));
#endif
    out += s;
    if (s.find_first_of(".e") == s.npos) out += ".0";
  }
  template <class Rows, class One> void all(const Rows& rows, char open, char close, size_t depth, One one) {
    out += open;
    bool first = true;
    for (const auto& r : rows) {
      if (!first) out += ',';
      first = false;
      line(depth + 1);
      one(r);
    }
    if (!first) line(depth);
    out += close;
  }
  void write(const Value& value, size_t depth) {
    auto reals = [&](std::initializer_list<float> l) { all(l, '[', ']', depth, [&](float x) { write(double(x)); }); };
    std::visit([&]<class T>(const T& x) {
      if constexpr (std::is_same_v<T, std::monostate>) out += "null";
      else if constexpr (std::is_same_v<T, bool>) out += x ? "true" : "false";
      else if constexpr (std::is_same_v<T, i64>) out += std::to_string(x);
      else if constexpr (std::is_same_v<T, double> || std::is_same_v<T, std::string>) write(x);
      else if constexpr (std::is_same_v<T, vec2>) reals({x.x, x.y});
      else if constexpr (std::is_same_v<T, vec3>) reals({x.x, x.y, x.z});
      else if constexpr (std::is_same_v<T, Color>) reals({x.r, x.g, x.b, x.a});
      else if constexpr (std::is_same_v<T, Bytes>) write(base64(x));
      else if constexpr (std::is_same_v<T, Wholes>) all(x, '[', ']', depth, [&](auto n) { out += std::to_string(n); });
      else if constexpr (std::is_same_v<T, List>) all(x, '[', ']', depth, [&](const Value& e) { write(e, depth + 1); });
      else all(x, '{', '}', depth, [&](const Map::Row& r) {
        write(r.key);
        out += indented ? ": " : ":";
        write(r.value, depth + 1);
      });
    }, value.v);
  }
};

/// Builds a Value from the events of the JSON reader, whose own objects would sort their keys.
struct JsonReader {
  struct Open {
    Value* value;
    std::unordered_map<std::string, size_t> places;  // of a map's keys, once it is long
  };
  Value root;
  std::vector<Open> open;
  std::string next_key;

  Value* put(Value v) {
    if (open.empty()) return &(root = std::move(v));
    if (auto* l = open.back().value->as<List>()) return &l->emplace_back(std::move(v));
    Map& m = *open.back().value->as<Map>();
    auto& places = open.back().places;
    if (m.size() < 16) return &(m[next_key] = std::move(v));
    if (places.empty()) for (auto& [key, old] : m) places.emplace(key, places.size());
    auto [at, fresh] = places.emplace(next_key, m.size());
    return fresh ? &m.add(std::move(next_key), std::move(v)) : &(m.begin()[at->second].value = std::move(v));
  }
  bool begin(Value v) {
    if (open.size() >= DEEPEST) return false;
    Value* at = put(std::move(v));
    open.push_back({at, {}});
    return true;
  }
  bool end() { open.pop_back(); return true; }

  bool null() { put({}); return true; }
  bool boolean(bool x) { put(x); return true; }
  bool number_integer(i64 x) { put(x); return true; }
  bool number_unsigned(u64 x) { put(x > u64(INT64_MAX) ? Value(double(x)) : Value(i64(x))); return true; }
  bool number_float(double x, const std::string&) { put(x); return true; }
  bool string(std::string& x) { put(std::move(x)); return true; }
  bool binary(Bytes&) { return false; }
  bool start_object(size_t) { return begin(Map()); }
  bool key(std::string& x) { next_key = std::move(x); return true; }
  bool end_object() { return end(); }
  bool start_array(size_t) { return begin(List()); }
  bool end_array() { return end(); }
  bool parse_error(size_t, const std::string&, const nlohmann::json::exception&) { return false; }
};
}  // namespace

std::string to_json(const Value& value, bool indented, size_t depth) {
  JsonWriter w{{}, indented};
  w.write(value, depth);
  return std::move(w.out);
}

std::optional<Value> from_json(std::string_view text) {
  JsonReader r;
  if (!nlohmann::json::sax_parse(text.begin(), text.end(), &r)) return {};
  return std::move(r.root);
}
