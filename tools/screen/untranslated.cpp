// Lists the game's texts without English, each with the file that holds it, and fails when there are any. `=>` shows one that is
// translated in part. What no player reads stands in untranslated.txt beside this source: a text, or a whole file, in each line.
#include <cstring>
#include <filesystem>
#include <set>
#include "engine/base/log.h"
#include "game/ui/lang/screen/lang.h"

namespace {
using Words = std::set<std::string, std::less<>>;
constexpr bool BOTH[] = {true, false};

/// The texts in a C++ source; neighbours without anything between them are one text. `others`: what its author wrote besides.
std::vector<std::string> literals(std::string_view code, std::string& others) {
  std::vector<std::string> out;
  size_t statement = 0, last_end = std::string_view::npos;
  bool after_switch = false, help = false;  // what `--help` tells of it follows, in one piece or several: no player reads either
  for (size_t i = 0; i < code.size(); ++i) {
    const std::string_view rest = code.substr(i);
    if (rest.starts_with("//")) {
      const size_t end = std::min(rest.find('\n'), rest.size());
      others += std::string(rest.substr(0, end)) + "\n";
      i += end - 1;
      continue;
    }
    if (rest.starts_with("/*")) { i += std::min(rest.find("*/"), rest.size() - 2) + 1; continue; }
    if (rest.starts_with("#include")) { i += std::min(rest.find('\n'), rest.size()) - 1; continue; }
    if (rest.starts_with("R\"(")) { i += std::min(rest.find(")\""), rest.size() - 2) + 1; continue; }
    if (rest[0] == '\'' && rest.size() > 2) { i += rest[1] == '\\' ? 3 : 2; continue; }
    if (rest[0] == ';' || rest[0] == '{' || rest[0] == '}') statement = i;
    if (rest[0] != '"') { others += rest[0]; continue; }
    std::string text;
    size_t end = i + 1;
    for (; end < code.size() && code[end] != '"'; ++end) {
      if (code[end] != '\\') text += code[end];
      else text += code[++end] == 'n' ? '\n' : code[end];
    }
    const std::string_view before = code.substr(statement, i - statement);
    const std::string_view between = last_end == std::string_view::npos ? ";" : trim(code.substr(last_end, i - last_end));
    const bool joined = between.empty();
    help = joined ? help : between == "," && after_switch;
    const bool log = before.find("say_error(") != before.npos || (before.find("say(") != before.npos && upper(text.substr(0, text.find(' '))) == text.substr(0, text.find(' ')));
    if (help) {}
    else if (joined && !out.empty()) out.back() += text;
    else if (!log && !text.starts_with("--")) out.push_back(text);
    i = end, last_end = end + 1, after_switch = text.starts_with("--");
  }
  return out;
}

void add_words(Words& to, std::string_view text) {
  std::string word;
  for (const char c : lower(text) + " ") {
    if (std::isalpha(u8(c)) || u8(c) >= 0x80) { word += c; continue; }
    if (length(word) > 1) to.insert(word);
    word.clear();
  }
}

/// A text with each place of phrase() filled. What follows a word at once is an ending or a sentence that may be missing.
std::string filled(std::string_view text, std::string_view name = "Ana", std::string_view number = "7", bool endings = false) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    const size_t end = text[i] == '%' ? text.find_first_not_of("+-.0123456789", i + 1) : text.npos;
    if (end == text.npos || !std::strchr("sndifx%", text[end])) { out += text[i]; continue; }
    const bool ending = !endings && i && !std::strchr(" ([+/", text[i - 1]);
    if (text[end] == '%') out += '%';
    else if (text[end] != 's' && text[end] != 'n') out += number;
    else if (!ending) out += name;
    i = end;
  }
  return out;
}
/// The same for comparing texts whatever stands in their places.
std::string marked(std::string_view text, bool endings = true) { return filled(text, "\1", "\1", endings); }
std::string_view middle(std::string_view text) {
  const size_t from = text.find_first_not_of("\1 ·"), to = text.find_last_not_of("\1 ·");
  return from == text.npos ? "" : text.substr(from, to + 1 - from);
}
}  // namespace

int main() {
  const ProgramFiles files;
  Store store(std::filesystem::temp_directory_path() / phrase("ulmaro-untranslated-%d", ::getpid()));
  SettingsFile settings(store, "settings.cfg");
  const Arguments arguments{"--lang=en"};
  Lang L(files, settings, arguments);
  L.setup();

  const Value table = files.read_json("lang/en.json");
  std::string all_known = "\n";
  Words romanian, english;
  for (const auto& [ro, en] : table.map()) {
    all_known += marked(ro) + "\n";
    add_words(romanian, ro);
    add_words(english, en.text());
  }
  const auto foreign = [](const std::string& word) { return std::any_of(word.begin(), word.end(), [](char c) { return u8(c) >= 0x80; }); };
  std::vector<std::pair<std::string, std::string>> texts;  // file, text
  Words known_to_authors = english;                        // comments and names are English
  constexpr std::string_view GAME = "game/";
  const std::filesystem::path source = files.folder() / "src";
  for (const auto& entry : std::filesystem::recursive_directory_iterator(source)) {
    const std::string file = std::filesystem::relative(entry.path(), source).string();
    if (!file.ends_with(".cpp") && !file.ends_with(".h")) continue;
    std::string others;
    for (std::string& text : literals(read_file(entry.path()).text, others)) if (file.starts_with(GAME)) texts.emplace_back(file.substr(GAME.size()), std::move(text));
    add_words(known_to_authors, others);
  }
  const auto is_romanian = [&](std::string_view text) {
    Words words;
    add_words(words, text);
    const bool for_people = text.find(' ') != text.npos || (text.size() > 2 && std::isupper(u8(text[0])) && std::islower(u8(text[1])));  // no key of the program's own
    return std::any_of(words.begin(), words.end(), [&](const std::string& w) {
      return foreign(w) || (for_people && ((romanian.count(w) && !english.count(w)) || (w.size() > 2 && !known_to_authors.count(w))));
    });
  };
  const auto is_english = [&](std::string_view text) {  // names such as Joimărița keep their letters
    Words words;
    add_words(words, text);
    return std::none_of(words.begin(), words.end(), [&](const std::string& w) { return foreign(w) && !english.count(w); });
  };
  const auto is_known = [&](std::string_view text) {
    return std::any_of(std::begin(BOTH), std::end(BOTH), [&](bool endings) { return all_known.find(middle(marked(text, endings))) != all_known.npos; });
  };
  Words not_shown;
  const std::string exceptions = read_file(files.folder() / "tools/screen/untranslated.txt").text;
  for (const std::string_view line : split(exceptions, '\n')) not_shown.emplace(line);

  int lacking = 0;
  for (const auto& [file, text] : texts) {
    if (not_shown.count(file) || (text.find(' ') == text.npos && text.find_first_of("_{") != text.npos)) continue;  // a name within the program
    if (not_shown.count(replaced(text, "\n", "\\n")) || !is_romanian(text) || is_known(text)) continue;
    const std::string shown = filled(text), turned = L.t(shown);  // as a player would see it
    if (turned != shown && is_english(turned)) continue;
    say("%s: %s%s", file, shown, turned == shown ? "" : "   =>   " + turned);
    ++lacking;
  }
  std::filesystem::remove_all(store.folder());
  if (lacking) say("%d texts lack English: add each to lang/en.json as it stands in the source, or to tools/screen/untranslated.txt when no player reads it", lacking);
  return lacking != 0;
}
