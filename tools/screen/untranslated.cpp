// Lists the game's texts that lang/en.json doesn't know, each with the file that holds it. `=>` shows one that is translated in part.
#include <cstring>
#include <filesystem>
#include "engine/base/log.h"
#include "game/ui/lang/screen/lang.h"

/// The texts in a C++ source; neighbours without anything between them are one text.
static std::vector<std::string> literals(std::string_view code) {
  std::vector<std::string> out;
  size_t statement = 0, last_end = std::string_view::npos;
  for (size_t i = 0; i < code.size(); ++i) {
    const std::string_view rest = code.substr(i);
    if (rest.starts_with("//")) { i += std::min(rest.find('\n'), rest.size()) - 1; continue; }
    if (rest.starts_with("/*")) { i += std::min(rest.find("*/"), rest.size() - 2) + 1; continue; }
    if (rest.starts_with("#include")) { i += std::min(rest.find('\n'), rest.size()) - 1; continue; }
    if (rest.starts_with("R\"(")) { i += std::min(rest.find(")\""), rest.size() - 2) + 1; continue; }
    if (rest[0] == '\'' && rest.size() > 2) { i += rest[1] == '\\' ? 3 : 2; continue; }
    if (rest[0] == ';' || rest[0] == '{' || rest[0] == '}') statement = i;
    if (rest[0] != '"') continue;
    std::string text;
    size_t end = i + 1;
    for (; end < code.size() && code[end] != '"'; ++end) {
      if (code[end] != '\\') text += code[end];
      else text += code[++end] == 'n' ? '\n' : code[end];
    }
    const std::string_view before = code.substr(statement, i - statement);
    const bool joined = last_end != std::string_view::npos && trim(code.substr(last_end, i - last_end)).empty();
    const bool log = before.find("say_error(") != before.npos || (before.find("say(") != before.npos && upper(text.substr(0, text.find(' '))) == text.substr(0, text.find(' ')));
    if (joined && !out.empty()) out.back() += text;
    else if (!log) out.push_back(text);
    i = end, last_end = end + 1;
  }
  return out;
}

int main() {
  const ProgramFiles files;
  Store store(std::filesystem::temp_directory_path() / "ulmaro-untranslated");
  SettingsFile settings(store, "settings.cfg");
  const std::string missing = (store.folder() / "missing.txt").string();
  std::filesystem::remove(missing);
  const Arguments arguments{"--lang=en", "--langmiss=" + missing};
  Lang L(files, settings, arguments);
  L.setup();
  size_t known = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(files.folder() / "src/game")) {
    if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
    for (const std::string& text : literals(read_file(entry.path()).text)) {
      if (text.find(' ') == text.npos && text.find_first_of("_{") != text.npos) continue;  // a name within the program
      std::string filled;  // as a player would see it
      for (size_t i = 0; i < text.size(); ++i) {
        const size_t end = text[i] == '%' ? text.find_first_not_of("+-.0123456789", i + 1) : text.npos;
        if (end == text.npos || !std::strchr("sdifx%", text[end])) { filled += text[i]; continue; }
        filled += text[end] == '%' ? "%" : text[end] == 's' ? "Ana" : "7";
        i = end;
      }
      L.t(filled);
      const std::string all = read_file(missing).text;
      if (all.size() > known) say("%s: %s", std::filesystem::relative(entry.path(), files.folder() / "src/game").string(), trim(std::string_view(all).substr(known)));
      known = all.size();
    }
  }
  std::filesystem::remove(missing);
}
