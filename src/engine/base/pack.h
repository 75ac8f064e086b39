// The binary form of values: for messages, for lines between programs, and to know how large something is.
// A first byte of 128 or more is the number 0 to 127 itself; else it names the kind of what follows.
#pragma once
#include "engine/base/value.h"

class Packer {
 public:
  Bytes bytes;

  void put(const Value& v);
  void put(bool x) { bytes.push_back(x ? 2 : 1); }
  void put(i64 x);
  void put(double x);
  void put(std::string_view x);
  void put(const vec2& x);
  void put(const vec3& x);
  void put(const Color& x);
  void put(const Bytes& x);
  void put(const Wholes& x);
  void open_list(size_t count);  // as many values follow
  void open_map(size_t count);   // as many times a key by put_key() and a value
  void put_key(std::string_view key);

 private:
  void count(u64 n);
  void raw(const void* from, size_t size);
};

/// Reads strictly: what is cut off, of another kind than asked, too deep or too much makes it `bad`, and it stays so.
class Unpacker {
 public:
  static constexpr size_t MANY = 1'000'000;  // values: for files, and for what comes from programs that one trusts
  explicit Unpacker(const u8* from, size_t size, size_t most_values = MANY) : at(from), end(from + size), values_left(most_values) {}
  explicit Unpacker(const Bytes& b) : Unpacker(b.data(), b.size()) {}

  bool take(Value& x);
  bool take(bool& x);
  bool take(i64& x);
  bool take(double& x);  // finite; a whole number will do
  bool take(std::string& x, size_t most);  // characters that are UTF-8
  bool take(vec2& x);
  bool take(vec3& x);
  bool take(Color& x);
  bool take(Bytes& x, size_t most);
  bool take(Wholes& x, size_t most);
  bool open_list(size_t& count);
  bool open_map(size_t& count);
  bool take_key(std::string& key);
  bool skip(int depth = 0);  // one value of any kind
  bool bad() const { return failed; }
  bool done() const { return at == end; }
  size_t left() const { return size_t(end - at); }

 private:
  bool fail() { failed = true; at = end; return false; }
  bool another();
  bool kind(u8 wanted);
  bool count(u64& n);
  bool raw(void* to, size_t size);
  bool reals(float* to, int n);
  bool value(Value& x, int depth);

  const u8 *at, *end;
  size_t values_left;
  bool failed = false;
};
