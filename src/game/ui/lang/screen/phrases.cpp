#include "game/ui/lang/screen/phrases.h"
#include <fstream>
#include "engine/base/text.h"

namespace {
constexpr std::string_view SEPS[] = {"\n", "   ·   ", "  ·  ", " · ", " - ", "; ", ", ", "   ", "  ", ": "};
constexpr int DEEPEST = 4, MOST_STEPS = 20000;
constexpr char MARK = '\2';

bool digit(char c) { return c >= '0' && c <= '9'; }
bool ascii_letter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool romanian_letter(char32_t c) {
  for (const char32_t r : U"ăâîșțĂÂÎȘȚ") if (r && c == r) return true;
  return false;
}
bool has_romanian(std::string_view s) {
  while (!s.empty()) {
    if (u8(s[0]) < 0x80) s.remove_prefix(1);
    else if (romanian_letter(take_character(s))) return true;
  }
  return false;
}
bool has_letter(std::string_view s) { return std::any_of(s.begin(), s.end(), ascii_letter) || has_romanian(s); }

std::vector<std::string_view> numbers(std::string_view s) {
  std::vector<std::string_view> out;
  for (size_t i = 0; i < s.size(); ++i) {
    if (!digit(s[i])) continue;
    const size_t from = i;
    while (i < s.size() && digit(s[i])) ++i;
    out.push_back(s.substr(from, i - from));
  }
  return out;
}
std::string filled(std::string_view shape, const std::vector<std::string_view>& with) {
  std::string out;
  size_t next = 0;
  for (const char c : shape) if (c != MARK) out += c; else out += with[next++];
  return out;
}

/// One bit for each pair of neighbouring letters, so that most patterns are passed over at a glance.
u64 signs_of(std::string_view s) {
  u64 bits = 0;
  for (size_t i = 1; i < s.size(); ++i) bits |= u64(1) << ((u8(s[i - 1]) * 31u + u8(s[i])) * 2654435769u >> 26);
  return bits;
}

/// A text cut at its places (%s, %d, %.1f ...; in English also %n); "%%" is a percent sign.
struct Cut { std::vector<std::string> pieces{""}; std::string kinds{}; };
Cut cut_places(std::string_view s) {
  Cut out;
  for (size_t i = 0; i < s.size(); ++i) {
    if (s[i] == '%') {
      if (i + 1 < s.size() && s[i + 1] == '%') { out.pieces.back() += '%'; ++i; continue; }
      size_t end = i + 1;
      while (end < s.size() && std::string_view("-+0#").find(s[end]) != std::string_view::npos) ++end;
      while (end < s.size() && digit(s[end])) ++end;
      if (end + 1 < s.size() && s[end] == '.' && digit(s[end + 1])) for (++end; end < s.size() && digit(s[end]);) ++end;
      if (end < s.size() && std::string_view("sdifn").find(s[end]) != std::string_view::npos) {
        out.kinds += s[end];
        out.pieces.emplace_back();
        i = end;
        continue;
      }
    }
    out.pieces.back() += s[i];
  }
  return out;
}

/// Fits a text to pieces with places between them; the whole text has to match.
struct Matcher {
  const std::vector<std::string>& pieces;
  const std::string& kinds;
  bool greedy, across = false;  // across: a place after the first words may hold several parts, "Sabie · +3"
  std::vector<std::string_view> found{};
  int steps = 0;

  bool from(std::string_view s, size_t i) {  // s: what follows the piece i
    if (i == kinds.size()) return s.empty();
    const std::string& next = pieces[i + 1];
    const auto goes_on = [&](size_t end) {
      if (++steps > MOST_STEPS || !s.substr(end).starts_with(next)) return false;
      if (i + 1 == kinds.size() && end + next.size() != s.size()) return false;
      found.push_back(s.substr(0, end));
      if (from(s.substr(end + next.size()), i + 1)) return true;
      found.pop_back();
      return false;
    };
    if (kinds[i] != 's') {
      size_t first = s.starts_with('-') ? 1 : 0, end = first;
      while (end < s.size() && digit(s[end])) ++end;
      if (end == first) return false;
      if (end + 1 < s.size() && (s[end] == '.' || s[end] == ',') && digit(s[end + 1])) {
        size_t last = end + 1;
        while (last < s.size() && digit(s[last])) ++last;
        for (; last > end + 1; --last) if (goes_on(last)) return true;
      }
      for (; end > first; --end) if (goes_on(end)) return true;
      return false;
    }
    const size_t stop = std::min(std::min(s.find('\n'), across && (i > 0 || !pieces[0].empty()) ? s.npos : s.find("·")), s.size());
    const auto letter_begins = [&](size_t at) { return at == s.size() || (u8(s[at]) & 0xC0) != 0x80; };
    if (greedy) {
      for (size_t end = stop; end > 0; --end) if (letter_begins(end) && goes_on(end)) return true;
      return false;
    }
    for (size_t end = 1; end <= stop; ++end) {
      if (!next.empty()) {
        end = s.find(next, end);
        if (end == s.npos || end > stop) return false;
      }
      if (letter_begins(end) && goes_on(end)) return true;
    }
    return false;
  }
  bool match(std::string_view s) { return s.starts_with(pieces[0]) && s.ends_with(pieces.back()) && from(s.substr(pieces[0].size()), 0); }
};

bool looks_romanian(std::string_view s) {
  if (has_romanian(s)) return true;
  int capitals = 0, small = 0;
  bool word_before = false, three = false, words = false;
  for (const char c : s) {
    capitals = c >= 'A' && c <= 'Z' ? capitals + 1 : 0;
    three |= capitals == 3;
    if (c >= 'a' && c <= 'z') { words |= ++small == 2 && word_before; continue; }
    word_before = c == ' ' && small >= 2;
    small = 0;
  }
  return words || (three && upper(s) == s);
}
}  // namespace

void Phrases::load(const Map& table) {
  exact.clear();
  patterns.clear();
  shapes.clear();
  for (const auto& [ro, value] : table) {
    const std::string& en = value.text();
    if (en.empty()) continue;
    if (ro.find('%') == ro.npos || ro == "%") { exact[ro] = en; continue; }
    Cut cut = cut_places(ro);
    if (cut.kinds.empty()) { exact[cut.pieces[0]] = replaced(en, "%%", "%"); continue; }
    Entry e{std::move(cut.pieces), std::move(cut.kinds), en};
    for (const std::string& piece : e.pieces) {
      if (length(piece) > length(e.key)) e.key = piece;
      e.generic |= has_letter(piece);
    }
    e.generic = !e.generic;
    e.encloses = has_letter(e.pieces[0].empty() ? e.pieces[1] : e.pieces[0]) && e.pieces.back().ends_with('.');
    e.key = trim(e.key);
    e.weight = i64(length(ro)) - 2 * i64(e.kinds.size());
    e.signs = signs_of(e.key);
    patterns.push_back(std::move(e));
  }
  std::stable_sort(patterns.begin(), patterns.end(), [](const Entry& a, const Entry& b) { return a.weight > b.weight; });
}

std::string Phrases::shape(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    if (!digit(text[i])) { out += text[i]; continue; }
    out += MARK;
    while (i + 1 < text.size() && digit(text[i + 1])) ++i;
  }
  return out;
}

std::string Phrases::turned(std::string_view s) {
  const std::vector<std::string_view> digits = numbers(s);
  const std::string form = digits.empty() ? "" : shape(s);
  if (!digits.empty())
    if (const auto known = shapes.find(form); known != shapes.end() && size_t(std::count(known->second.begin(), known->second.end(), MARK)) == digits.size())
      return filled(known->second, digits);
  std::string result = turn(s, 0);
  if (result != s && result.starts_with("the ") && lower(cut(s, 1)) != cut(s, 1)) result.replace(0, 4, "The ");
  if (!missing.empty() && result != s && has_romanian(result)) note(s, result);
  if (!digits.empty() && numbers(result) == digits) shapes[form] = shape(result);
  return result;
}

std::string Phrases::turn(std::string_view s, int depth) {
  const std::string same(s);
  if (!has_letter(s)) return same;
  if (const auto known = exact.find(s); known != exact.end()) return known->second;
  if (length(s) > 1 && upper(s) == s) {
    const std::string small = lower(s), first = cut(s, 1);
    for (const std::string& way : {small, first + small.substr(std::min(small.size(), lower(first).size()))})
      if (const auto known = exact.find(way); known != exact.end()) return upper(known->second);
  }
  const bool marked = s.front() == '\1' || s.back() == '\1';  // which stands round a key's name, and is no blank
  if (const std::string_view st = trim(s); !marked && st.size() != s.size() && !st.empty())
    if (const std::string turned = turn(st, depth); turned != st) {
      const size_t before = size_t(st.data() - s.data());
      return std::string(s.substr(0, before)) + turned + std::string(s.substr(before + st.size()));
    }
  if (depth < DEEPEST) {
    const u64 signs = signs_of(s);
    const auto may_fit = [&](const Entry& e) { return !(e.signs & ~signs) && s.find(e.key) != s.npos; };
    for (const Entry& e : patterns)
      if (!e.generic && may_fit(e))
        if (std::string result = by_pattern(e, s, false, depth); result != s) return result;
    if (s.find("·") != s.npos)
      for (const Entry& e : patterns)
        if (e.encloses && may_fit(e))
          if (std::string result = by_pattern(e, s, false, depth, true); result != s) return result;
    for (const std::string_view sep : SEPS) {
      if (s.find(sep) == s.npos) continue;
      std::string joined;
      bool changed = false;
      for (std::string_view rest = s;;) {
        const size_t end = rest.find(sep);
        const std::string_view piece = rest.substr(0, end);
        const std::string turned = turn(piece, depth + 1);
        changed |= turned != piece;
        joined += turned;
        if (end == rest.npos) break;
        joined += sep;
        rest.remove_prefix(end + sep.size());
      }
      if (changed) return joined;
    }
    for (const Entry& e : patterns)
      if (e.generic && may_fit(e))
        for (const bool greedy : {false, true})
          if (std::string result = by_pattern(e, s, greedy, depth); result != s) return result;
  }
  if (depth == 0 && !missing.empty() && looks_romanian(s)) note(s);
  return same;
}

/// "near The Northern Ridge": within a sentence a name begins small.
static std::string within(std::string_view before, std::string name) {
  const size_t n = before.size();
  if (n > 1 && before[n - 1] == ' ' && before[n - 2] >= 'a' && before[n - 2] <= 'z' && name.starts_with("The ")) name[0] = 't';
  return name;
}

/// The text in English by one pattern; unchanged when it doesn't fit.
std::string Phrases::by_pattern(const Entry& e, std::string_view s, bool greedy, int depth, bool across) {
  Matcher m{e.pieces, e.kinds, greedy, across};
  if (!m.match(s)) return std::string(s);
  const Cut english = cut_places(e.english);
  std::string out = english.pieces[0];
  for (size_t i = 0; i < english.kinds.size(); ++i) {
    if (i < m.found.size()) out += e.kinds[i] == 's' && english.kinds[i] != 'n' ? within(out, turn(m.found[i], depth + 1)) : std::string(m.found[i]);
    out += english.pieces[i + 1];
  }
  return out;
}

/// For completing the table: texts without an entry, and those that were translated in part.
void Phrases::note(std::string_view text, std::string_view result) {
  if (!noted.insert(std::string(text)).second) return;
  std::string line(text);
  if (!result.empty()) (line += "   =>   ") += result;
  std::ofstream(missing, std::ios::app) << replaced(line, "\n", "\\n") << '\n';
}
