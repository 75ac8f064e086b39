// Text is UTF-8. Lengths, cuts and reversals count characters, not bytes.
#pragma once
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

size_t length(std::string_view text);
std::string cut(std::string_view text, size_t most);                 // its first characters
std::string part(std::string_view text, size_t from, size_t count);  // characters from a place on
std::string reversed(std::string_view text);
std::string lower(std::string_view text);  // knows Ș Ț Ă Â Î and the other Latin, Greek and Cyrillic letters
std::string upper(std::string_view text);
std::string_view trim(std::string_view text);  // without blanks at both ends
std::vector<std::string_view> split(std::string_view text, char at);
template <class T> requires std::same_as<T, std::string> void split(T&& text, char at) = delete;  // its parts would be gone at once
std::string replaced(std::string_view text, std::string_view what, std::string_view by);
/// One character from the front of a text that isn't empty; a damaged one reads as U+FFFD.
char32_t take_character(std::string_view& text);
void add_character(std::string& to, char32_t c);
bool is_utf8(std::string_view text);
/// For what comes from outside: control characters become blanks, damaged characters U+FFFD.
std::string clean(std::string_view text);

/// Lenient: reads as far as it is a number; bad text is 0.
i64 to_whole(std::string_view text);
double to_real(std::string_view text);
bool is_whole(std::string_view text);  // digits, with a sign at most
bool is_hex(std::string_view text);    // at least one digit, nothing else

std::string hex(const void* bytes, size_t count);
inline std::string hex(std::string_view bytes) { return hex(bytes.data(), bytes.size()); }
std::string base64(const std::vector<u8>& bytes);
std::optional<std::vector<u8>> from_base64(std::string_view text);

/// Matches * (any run of characters) and ? (one character).
bool matches(std::string_view text, std::string_view pattern);

/// A text with places, checked against its arguments while compiling: %s takes a text, the others a number.
template <class... A> struct Pattern {
  const char* text;
  consteval Pattern(const char* t) : text(t) {
    const bool numbers[] = {std::is_arithmetic_v<std::remove_cvref_t<A>>..., false};
    size_t i = 0;
    for (; *t; ++t) {
      if (*t != '%' || *++t == '%') continue;
      while (*t == '+' || *t == '-' || *t == '.' || (*t >= '0' && *t <= '9')) ++t;
      if (*t != 's' && *t != 'd' && *t != 'f' && *t != 'x') throw "only %s %d %f %x are known";
      if (i >= sizeof...(A) || numbers[i] != (*t != 's')) throw "a place in the text and its argument don't match";
      ++i;
    }
    if (i != sizeof...(A)) throw "the text has fewer places than arguments";
  }
};
struct Filler {  // what phrase() puts into one place
  std::string_view text{};
  double real = 0;
  i64 whole = 0;
  Filler(std::string_view t) : text(t) {}
  Filler(const std::string& t) : text(t) {}
  Filler(const char* t) : text(t) {}
  Filler(std::floating_point auto x) : real(double(x)), whole(::whole(double(x))) {}
  Filler(std::integral auto x) : real(double(x)), whole(i64(x)) {}
};
std::string fill_places(std::string_view pattern, const Filler* with, size_t count);

/// Fills %d %s %+d %.1f %06.2f %-12s %02x %%. %d cuts a real toward zero, %.1f takes a whole number too; widths of texts
/// count characters.
template <class... A> std::string phrase(Pattern<std::type_identity_t<A>...> pattern, const A&... a) {
  const Filler with[sizeof...(A) + 1] = {Filler(a)..., Filler("")};
  return fill_places(pattern.text, with, sizeof...(A));
}
