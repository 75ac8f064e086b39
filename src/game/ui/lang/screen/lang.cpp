#include "game/ui/lang/screen/lang.h"
#include <cstdlib>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"

namespace {
const Switch SWITCH{"--lang=en --langmiss=file", "the language; what has no English is written there (--nolang: all texts as they were written, in Romanian)"};
}  // namespace

constexpr size_t MOST_CACHED = 6000;
static bool digit(char c) { return c >= '0' && c <= '9'; }
static bool letter(char c) { return std::isalpha(u8(c)) || c == '_' || u8(c) >= 0x80; }
/// A point belongs to a word only before a digit.
static bool word_goes_on(std::string_view text, size_t at) {
  if (text[at] == '.') return at + 1 < text.size() && digit(text[at + 1]);
  return digit(text[at]) || letter(text[at]);
}

/// "1.5 s" as Romanians write it. What has more points is a date or an address, and three digits after one are thousands, but not in "0.005".
static std::string with_commas(std::string text) {
  constexpr std::string_view TIMES = "×";  // before a number, but no letter
  for (size_t from = 0, end; from < text.size(); from = end + 1) {
    if (std::string_view(text).substr(from).starts_with(TIMES)) from += TIMES.size();
    for (end = from; end < text.size() && word_goes_on(text, end); ++end) {}
    const std::string_view word = std::string_view(text).substr(from, end - from);
    const size_t point = word.find('.');
    if (point == word.npos || word.find('.', point + 1) != word.npos || !std::all_of(word.begin(), word.begin() + i64(point), digit)) continue;
    const size_t decimals = std::find_if_not(word.begin() + i64(point) + 1, word.end(), digit) - word.begin() - point - 1;
    if (point && decimals && (decimals < 3 || word.starts_with("0."))) text[from + point] = ',';
  }
  return text;
}

Lang::Lang(const ProgramFiles& files, SettingsFile& settings, const Arguments& arguments) : files(files), settings(settings), arguments(arguments) {}

void Lang::setup() {
  english.load({});
  const char* system = nullptr;
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) if (!system || !*system) system = std::getenv(name);
  std::string wanted = system && std::string_view(system).starts_with("ro") ? "ro" : "en";
  if (const std::string& kept = settings.get("lang", "locale").text(); !kept.empty()) wanted = kept;
  english.missing = arguments.text("--langmiss=");
  choose(arguments.has("--nolang") ? "ro" : arguments.text("--lang=", wanted));
}

void Lang::choose(std::string_view locale, bool keep) {
  on = locale == "en";
  if (on && english.empty()) english.load(files.read_json("lang/en.json").map());
  cache.clear();
  if (!keep) return;
  settings.set("lang", "locale", on ? "en" : "ro");
  settings.save();
}

void Lang::load_fingers() {
  fingers.emplace().load(files.read_json("lang/fingers.json").map());
  cache.clear();
}

std::string Lang::t(std::string_view s) {
  if (const auto known = cache.find(s); known != cache.end()) return known->second;
  if (cache.size() > MOST_CACHED) {
    if (arguments.has("--perflog")) say("LANGCLEAR ms=%d shapes=%d", microseconds() / 1000, english.shapes.size());
    english.shapes.clear();
    if (fingers) fingers->shapes.clear();
    cache.clear();
  }
  constexpr std::string_view BY_KEY = "G - ", BY_BUTTON = "🗨 ";  // whose English is known as a whole, with the key
  std::string text = fingers && !(on && s.starts_with(BY_KEY)) ? fingers->turned(s) : std::string(s);
  if (on) text = english.turned(text);
  if (fingers && text.starts_with(BY_KEY)) text.replace(0, BY_KEY.size(), BY_BUTTON);
  return cache[std::string(s)] = sums(on ? std::move(text) : with_commas(std::move(text)));
}

std::string Lang::grouped(std::string digits) const {
  for (i64 at = i64(digits.size()) - 3; at > (digits[0] == '-'); at -= 3) digits.insert(size_t(at), 1, on ? ',' : '.');
  return digits;
}

/// Groups each number that is no part of a name, nor decimals.
std::string Lang::sums(std::string text) const {
  const auto in_word = [&](size_t at) { return at < text.size() && (digit(text[at]) || letter(text[at])); };
  const auto says = [&](std::string_view word) {
    for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1)) if (!in_word(at - 1) && !in_word(at + word.size())) return true;
    return false;
  };
  if (!says("kreds") && !says("exp") && !says("XP")) return text;
  for (size_t from = 0, end; from < text.size(); from = end + 1) {
    for (end = from; in_word(end);) ++end;
    const bool decimals = from && (text[from - 1] == '.' || text[from - 1] == ',');
    if (end < from + 4 || decimals || !std::all_of(text.begin() + i64(from), text.begin() + i64(end), digit)) continue;
    const std::string number = grouped(text.substr(from, end - from));
    text.replace(from, end - from, number);
    end = from + number.size();
  }
  return text;
}
