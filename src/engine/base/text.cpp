#include "engine/base/text.h"
#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>

namespace {
constexpr char32_t DAMAGED = 0xFFFD;
bool is_blank(char c) { return u8(c) <= ' '; }
bool is_digit(char c) { return c >= '0' && c <= '9'; }

/// Bytes up to the character number `count`, or all.
size_t bytes_of(std::string_view text, size_t count) {
  std::string_view rest = text;
  while (count-- && !rest.empty()) take_character(rest);
  return text.size() - rest.size();
}

// Letters whose capital lies a fixed way off, in runs; a step of 2: capitals and small ones take turns.
struct Run { char32_t first, last; int off, step; };
constexpr Run CAPITALS[] = {{'A', 'Z', 32, 1},         {0xC0, 0xD6, 32, 1},   {0xD8, 0xDE, 32, 1},   {0x100, 0x12E, 1, 2},
                            {0x132, 0x136, 1, 2},      {0x139, 0x147, 1, 2},  {0x14A, 0x176, 1, 2},  {0x179, 0x17D, 1, 2},
                            {0x1CD, 0x1DB, 1, 2},      {0x1F8, 0x21E, 1, 2},  {0x391, 0x3A1, 32, 1}, {0x3A3, 0x3AB, 32, 1},
                            {0x400, 0x40F, 80, 1},     {0x410, 0x42F, 32, 1}, {0x460, 0x480, 1, 2},  {0x1E00, 0x1E94, 1, 2},
                            {0x1EA0, 0x1EFE, 1, 2}};
char32_t lower(char32_t c) {
  for (const Run& r : CAPITALS) if (c >= r.first && c <= r.last) return (c - r.first) % r.step ? c : c + r.off;
  return c == 0x178 ? 0xFF : c;
}
char32_t upper(char32_t c) {
  if (c == 0xFF) return 0x178;
  if (c == 0x131) return 'I';  // the Turkish ı
  for (const Run& r : CAPITALS) {
    const char32_t big = c - r.off;
    if (big >= r.first && big <= r.last && (big - r.first) % r.step == 0) return big;
  }
  return c;
}
template <class F> std::string each(std::string_view text, F f) {
  std::string out;
  out.reserve(text.size());
  while (!text.empty()) add_character(out, f(take_character(text)));
  return out;
}
}  // namespace

char32_t take_character(std::string_view& text) {
  const u8 first = u8(text[0]);
  const int more = first < 0x80 ? 0 : first >= 0xC2 && first < 0xE0 ? 1 : (first & 0xF0) == 0xE0 ? 2 : first >= 0xF0 && first < 0xF5 ? 3 : -1;
  char32_t c = more <= 0 ? first : first & (0x3F >> more);
  bool good = more >= 0 && text.size() > size_t(more);
  for (int i = 1; good && i <= more; ++i) {
    good = (u8(text[size_t(i)]) & 0xC0) == 0x80;
    c = c << 6 | (u8(text[size_t(i)]) & 0x3F);
  }
  if (good) good = !(more == 2 && c < 0x800) && !(more == 3 && c < 0x10000) && c <= 0x10FFFF && !(c >= 0xD800 && c < 0xE000);
  text.remove_prefix(good ? size_t(more) + 1 : 1);
  return good ? c : DAMAGED;
}
void add_character(std::string& to, char32_t c) {
  if (c < 0x80) { to += char(c); return; }
  if (c < 0x800) to += char(0xC0 | c >> 6);
  else {
    if (c < 0x10000) to += char(0xE0 | c >> 12);
    else {
      to += char(0xF0 | c >> 18);
      to += char(0x80 | (c >> 12 & 0x3F));
    }
    to += char(0x80 | (c >> 6 & 0x3F));
  }
  to += char(0x80 | (c & 0x3F));
}

size_t length(std::string_view text) {
  size_t n = 0;
  for (; !text.empty(); ++n) take_character(text);
  return n;
}
std::string cut(std::string_view text, size_t most) { return std::string(text.substr(0, bytes_of(text, most))); }
std::string part(std::string_view text, size_t from, size_t count) { return cut(text.substr(bytes_of(text, from)), count); }
std::string reversed(std::string_view text) {
  std::string out;
  while (!text.empty()) {
    const std::string_view before = text;
    take_character(text);
    out.insert(0, before.substr(0, before.size() - text.size()));
  }
  return out;
}
std::string lower(std::string_view text) { return each(text, [](char32_t c) { return lower(c); }); }
std::string upper(std::string_view text) { return each(text, [](char32_t c) { return upper(c); }); }
std::string_view trim(std::string_view text) {
  while (!text.empty() && is_blank(text.front())) text.remove_prefix(1);
  while (!text.empty() && is_blank(text.back())) text.remove_suffix(1);
  return text;
}
std::vector<std::string_view> split(std::string_view text, char at) {
  std::vector<std::string_view> out;
  for (;;) {
    const size_t end = text.find(at);
    out.push_back(text.substr(0, end));
    if (end == text.npos) return out;
    text.remove_prefix(end + 1);
  }
}
std::string replaced(std::string_view text, std::string_view what, std::string_view by) {
  std::string out;
  for (size_t at; !what.empty() && (at = text.find(what)) != text.npos; text.remove_prefix(at + what.size())) (out += text.substr(0, at)) += by;
  return out += text;
}
bool is_utf8(std::string_view text) {
  while (!text.empty()) {
    const size_t left = text.size();
    if (take_character(text) == DAMAGED && left - text.size() == 1) return false;
  }
  return true;
}
/// Seen as nothing at all: a line of them would show a name with nothing behind it.
static bool is_unseen(char32_t c) {
  static constexpr struct { char32_t first, last; } UNSEEN[] = {
      {0xAD, 0xAD}, {0x34F, 0x34F}, {0x61C, 0x61C}, {0x115F, 0x1160}, {0x17B4, 0x17B5}, {0x180B, 0x180F}, {0x200B, 0x200F},
      {0x2060, 0x2065}, {0x2800, 0x2800}, {0x3164, 0x3164}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xE0000, 0xE0FFF},
  };
  return std::any_of(std::begin(UNSEEN), std::end(UNSEEN), [c](const auto& some) { return c >= some.first && c <= some.last; });
}
std::string clean(std::string_view text) {
  std::string seen;
  for (std::string_view rest = text; !rest.empty();) {
    const char* at = rest.data();
    if (!is_unseen(take_character(rest))) seen.append(at, rest.data());
  }
  // besides the control characters, the marks that turn the direction of writing: they forge names
  return each(seen, [](char32_t c) {
    const bool controls = c < 32 || (c >= 127 && c < 160) || c == 0x2028 || c == 0x2029 || (c >= 0x202A && c <= 0x202E) || (c >= 0x2066 && c <= 0x2069);
    return controls ? U' ' : c;
  });
}

i64 to_whole(std::string_view text) {
  text = trim(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  i64 x = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), x);
  return error == std::errc::result_out_of_range ? (text[0] == '-' ? INT64_MIN : INT64_MAX) : x;
}
double to_real(std::string_view text) {
  text = trim(text);
  if (text.empty() || !(is_digit(text[0]) || text[0] == '-' || text[0] == '+' || text[0] == '.')) return 0;
  const double x = std::strtod(std::string(text.substr(0, 64)).c_str(), nullptr);
  return std::isfinite(x) ? x : 0;
}
bool is_whole(std::string_view text) {
  if (text.starts_with('-') || text.starts_with('+')) text.remove_prefix(1);
  return !text.empty() && std::all_of(text.begin(), text.end(), is_digit);
}
bool is_hex(std::string_view text) {
  return !text.empty() && std::all_of(text.begin(), text.end(), [](char c) { return is_digit(c) || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F'); });
}

std::string hex(const void* bytes, size_t count) {
  std::string out;
  for (size_t i = 0; i < count; ++i) {
    const u8 b = static_cast<const u8*>(bytes)[i];
    (out += "0123456789abcdef"[b >> 4]) += "0123456789abcdef"[b & 15];
  }
  return out;
}
static constexpr std::string_view LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
std::string base64(const std::vector<u8>& bytes) {
  std::string out;
  for (size_t i = 0; i < bytes.size(); i += 3) {
    const size_t n = std::min<size_t>(3, bytes.size() - i);
    u32 three = 0;
    for (size_t k = 0; k < 3; ++k) three = three << 8 | (k < n ? bytes[i + k] : 0);
    for (size_t k = 0; k < 4; ++k) out += k <= n ? LETTERS[three >> (18 - 6 * k) & 63] : '=';
  }
  return out;
}
std::optional<std::vector<u8>> from_base64(std::string_view text) {
  if (text.size() % 4) return {};
  for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1);
  std::vector<u8> out;
  u32 bits = 0, have = 0;
  for (const char c : text) {
    const size_t six = LETTERS.find(c);
    if (six == LETTERS.npos) return {};
    bits = bits << 6 | u32(six);
    if ((have += 6) >= 8) out.push_back(u8(bits >> (have -= 8)));
  }
  return out;
}

bool matches(std::string_view text, std::string_view pattern) {
  std::string_view text_after{}, star{};
  bool any = false;
  while (!text.empty()) {
    if (pattern.starts_with('*')) {
      pattern.remove_prefix(1);
      star = pattern, text_after = text, any = true;
      continue;
    }
    std::string_view t = text, p = pattern;
    if (!p.empty() && (p[0] == '?' || t[0] == p[0])) {
      if (p[0] == '?') take_character(t); else t.remove_prefix(1);
      p.remove_prefix(1);
      text = t, pattern = p;
      continue;
    }
    if (!any) return false;
    take_character(text_after);
    text = text_after, pattern = star;
  }
  while (pattern.starts_with('*')) pattern.remove_prefix(1);
  return pattern.empty();
}

std::string fill_places(std::string_view pattern, const Filler* with, size_t count) {
  std::string out;
  size_t used = 0;
  for (size_t i = 0; i < pattern.size(); ++i) {
    if (pattern[i] != '%') { out += pattern[i]; continue; }
    if (i + 1 < pattern.size() && pattern[i + 1] == '%') { out += '%'; ++i; continue; }
    const size_t end = pattern.find_first_of("sdfx", i);
    if (end == pattern.npos || end - i > 12 || used >= count) { out += '%'; continue; }
    const std::string how(pattern.substr(i + 1, end - i - 1));
    const Filler& f = with[used++];
    i = end;
    if (pattern[end] == 's') {
      const i64 width = to_whole(how);
      const size_t have = length(f.text), blanks = size_t(std::abs(width)) > have ? size_t(std::abs(width)) - have : 0;
      if (width > 0) out.append(blanks, ' ');
      out += f.text;
      if (width < 0) out.append(blanks, ' ');
      continue;
    }
    char b[400];
    const int n = pattern[end] == 'f' ? std::snprintf(b, sizeof b, ("%" + how + "f").c_str(), f.real)
                                      : std::snprintf(b, sizeof b, ("%" + how + "ll" + pattern[end]).c_str(), static_cast<long long>(f.whole));
    out.append(b, size_t(std::clamp(n, 0, int(sizeof b) - 1)));
  }
  return out;
}
