#include "engine/base/pack.h"
#include <bit>
#include <cstring>
#include "engine/base/text.h"

static_assert(std::endian::native == std::endian::little, "numbers are written as they lie in memory");

namespace {
enum Kind : u8 { NONE, FALSE, TRUE, WHOLE, REAL4, REAL8, TEXT, VEC2, VEC3, COLOR, BYTES, WHOLES, LIST, MAP };
constexpr int DEEPEST = 32;
constexpr size_t LONGEST_KEY = 200;
}  // namespace

void Packer::raw(const void* from, size_t size) {
  const u8* b = static_cast<const u8*>(from);
  bytes.insert(bytes.end(), b, b + size);
}
void Packer::count(u64 n) {
  for (; n >= 128; n >>= 7) bytes.push_back(u8(n | 128));
  bytes.push_back(u8(n));
}
void Packer::put(i64 x) {
  if (x >= 0 && x < 128) { bytes.push_back(u8(128 + x)); return; }
  bytes.push_back(WHOLE);
  count(u64(x) << 1 ^ u64(x >> 63));  // small negative numbers stay short, too
}
void Packer::put(double x) {
  const float f = float(x);
  if (double(f) == x) { bytes.push_back(REAL4); raw(&f, 4); }
  else { bytes.push_back(REAL8); raw(&x, 8); }
}
void Packer::put(std::string_view x) { bytes.push_back(TEXT); count(x.size()); raw(x.data(), x.size()); }
void Packer::put(const vec2& x) { bytes.push_back(VEC2); raw(&x, sizeof x); }
void Packer::put(const vec3& x) { bytes.push_back(VEC3); raw(&x, sizeof x); }
void Packer::put(const Color& x) { bytes.push_back(COLOR); raw(&x, sizeof x); }
void Packer::put(const Bytes& x) { bytes.push_back(BYTES); count(x.size()); raw(x.data(), x.size()); }
void Packer::put(const Wholes& x) { bytes.push_back(WHOLES); count(x.size()); raw(x.data(), x.size() * 4); }
void Packer::open_list(size_t n) { bytes.push_back(LIST); count(n); }
void Packer::open_map(size_t n) { bytes.push_back(MAP); count(n); }
void Packer::put_key(std::string_view key) { count(key.size()); raw(key.data(), key.size()); }
void Packer::put(const Value& v) {
  std::visit([&]<class T>(const T& x) {
    if constexpr (std::is_same_v<T, std::monostate>) bytes.push_back(NONE);
    else if constexpr (std::is_same_v<T, std::string>) put(std::string_view(x));
    else if constexpr (std::is_same_v<T, List>) {
      open_list(x.size());
      for (const Value& e : x) put(e);
    } else if constexpr (std::is_same_v<T, Map>) {
      open_map(x.size());
      for (auto& [key, e] : x) { put_key(key); put(e); }
    } else put(x);
  }, v.v);
}

bool Unpacker::raw(void* to, size_t size) {
  if (left() < size) return fail();
  if (size) std::memcpy(to, at, size);
  at += size;
  return true;
}
bool Unpacker::count(u64& n) {
  n = 0;
  for (int shift = 0; shift < 64; shift += 7) {
    if (at == end) return fail();
    const u8 b = *at++;
    n |= u64(b & 127) << shift;
    if (b < 128) return true;
  }
  return fail();
}
/// Each value counts, however short it is written: what is read of it takes many times its bytes.
bool Unpacker::another() {
  if (at == end || !values_left) return fail();
  --values_left;
  return true;
}
bool Unpacker::kind(u8 wanted) {
  if (!another() || *at != wanted) return fail();
  ++at;
  return true;
}
bool Unpacker::reals(float* to, int n) {
  if (!raw(to, size_t(n) * 4)) return false;
  for (int i = 0; i < n; ++i) if (!std::isfinite(to[i])) return fail();
  return true;
}
bool Unpacker::take(bool& x) {
  if (!another() || (*at != FALSE && *at != TRUE)) return fail();
  x = *at++ == TRUE;
  return true;
}
bool Unpacker::take(i64& x) {
  if (at != end && *at >= 128) {
    if (!another()) return false;
    x = *at++ - 128;
    return true;
  }
  u64 n;
  if (!kind(WHOLE) || !count(n)) return false;
  x = i64(n >> 1 ^ (~(n & 1) + 1));
  return true;
}
bool Unpacker::take(double& x) {
  if (at == end) return fail();
  if (*at >= 128 || *at == WHOLE) {
    i64 n;
    if (!take(n)) return false;
    x = double(n);
    return true;
  }
  if (*at == REAL4) {
    float f;
    if (!kind(REAL4) || !reals(&f, 1)) return false;
    x = f;
    return true;
  }
  return kind(REAL8) && raw(&x, 8) && (std::isfinite(x) || fail());
}
bool Unpacker::take(std::string& x, size_t most) {
  u64 n;
  if (!kind(TEXT) || !count(n)) return false;
  if (n > left() || n > most * 4) return fail();
  const std::string_view text(reinterpret_cast<const char*>(at), n);
  if (!is_utf8(text) || (n > most && length(text) > most)) return fail();
  x = text;
  at += n;
  return true;
}
bool Unpacker::take(vec2& x) { return kind(VEC2) && reals(&x.x, 2); }
bool Unpacker::take(vec3& x) { return kind(VEC3) && reals(&x.x, 3); }
bool Unpacker::take(Color& x) { return kind(COLOR) && reals(&x.r, 4); }
bool Unpacker::take(Bytes& x, size_t most) {
  u64 n;
  if (!kind(BYTES) || !count(n)) return false;
  if (n > left() || n > most) return fail();
  x.assign(at, at + n);
  at += n;
  return true;
}
bool Unpacker::take(Wholes& x, size_t most) {
  u64 n;
  if (!kind(WHOLES) || !count(n)) return false;
  if (n > left() / 4 || n > most) return fail();
  x.resize(n);
  return raw(x.data(), n * 4);
}
bool Unpacker::open_list(size_t& n) {
  u64 many;
  if (!kind(LIST) || !count(many)) return false;
  n = size_t(many);
  return many <= left() || fail();
}
bool Unpacker::open_map(size_t& n) {
  u64 many;
  if (!kind(MAP) || !count(many)) return false;
  n = size_t(many);
  return many <= left() / 2 || fail();
}
bool Unpacker::take_key(std::string& key) {
  u64 n;
  if (!count(n)) return false;
  if (n > left() || n > LONGEST_KEY) return fail();
  key.assign(reinterpret_cast<const char*>(at), n);
  at += n;
  return is_utf8(key) || fail();
}
bool Unpacker::take(Value& x) { return value(x, 0); }
/// Without making it: nobody shall pay for what isn't asked for.
bool Unpacker::skip(int depth) {
  if (depth > DEEPEST || !another()) return fail();
  const auto pass = [this](u64 size) { if (size > left()) return fail(); at += size; return true; };
  u64 n = 0;
  switch (const u8 what = *at++; what) {
    case NONE: case FALSE: case TRUE: return true;
    case WHOLE: return count(n);
    case REAL4: return pass(4);
    case REAL8: case VEC2: return pass(8);
    case VEC3: return pass(12);
    case COLOR: return pass(16);
    case TEXT: case BYTES: return count(n) && pass(n);
    case WHOLES: return count(n) && (n <= left() / 4 || fail()) && pass(n * 4);
    case LIST: case MAP:
      if (!count(n)) return false;
      for (; n; --n) {
        if (u64 key = 0; what == MAP && (!count(key) || !pass(key))) return false;
        if (!skip(depth + 1)) return false;
      }
      return true;
    default: return what >= 128 || fail();
  }
}

bool Unpacker::value(Value& x, int depth) {
  if (at == end || depth > DEEPEST) return fail();
  auto keep = [&](auto y, auto... most) { if (!take(y, most...)) return false; x.v = std::move(y); return true; };
  size_t n;
  switch (*at) {
    case NONE: x = {}; return kind(NONE);
    case FALSE: case TRUE: return keep(false);
    case REAL4: case REAL8: return keep(0.0);
    case TEXT: return keep(std::string(), left());
    case VEC2: return keep(vec2());
    case VEC3: return keep(vec3());
    case COLOR: return keep(Color());
    case BYTES: return keep(Bytes(), left());
    case WHOLES: return keep(Wholes(), left());
    case LIST: {
      if (!open_list(n)) return false;
      List l;
      for (size_t i = 0; i < n; ++i) if (!value(l.emplace_back(), depth + 1)) return false;
      x = std::move(l);
      return true;
    }
    case MAP: {
      if (!open_map(n)) return false;
      Map m;
      for (size_t i = 0; i < n; ++i) {
        std::string key;
        if (!take_key(key) || !value(m.add(std::move(key), {}), depth + 1)) return false;
      }
      x = std::move(m);
      return true;
    }
    default: return keep(i64(0));
  }
}
