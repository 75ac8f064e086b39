#include "engine/files/settings.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"

SettingsFile::SettingsFile(Store& files, std::string n) : files(files), name(std::move(n)) {
  const Content c = files.read(name);
  if (c.state == Content::MISSING) return;
  bool good = bool(c), known = true;  // known: under whose name the keys stand
  std::string section;
  for (std::string_view line : split(c.text, '\n')) {
    line = trim(line);
    if (line.empty() || line[0] == ';' || line[0] == '#') continue;
    if (line[0] == '[') {
      known = line.back() == ']' && is_utf8(line);
      section = line.substr(1, line.size() - 2);
      good &= known;
      continue;
    }
    const size_t at = line.find('=');
    auto value = at == line.npos || !known || !is_utf8(line) ? std::nullopt : from_json(trim(line.substr(at + 1)));
    if (value) set(section, trim(line.substr(0, at)), std::move(*value));
    else good = false;
  }
  if (good) return;
  const std::string aside = name + ".unreadable-" + date_for_file(local_date(unix_seconds()));
  say_error("%s can't be read whole: a copy is kept as %s", name, aside);
  if (c) files.write(aside, c.text);
  else files.move(name, aside);
}
void SettingsFile::set(std::string_view section, std::string_view key, Value value) {
  Value& s = sections[section];
  if (!s.as<Map>()) s = Map();
  (*s.as<Map>())[key] = std::move(value);
}
void SettingsFile::erase(std::string_view section, std::string_view key) {
  if (Value* s = sections.find(section)) s->as<Map>()->erase(key);
}
Later<bool> SettingsFile::save() {
  std::string text;
  for (auto& [section, keys] : sections) {
    if (!text.empty()) text += '\n';
    text += "[" + section + "]\n";
    for (auto& [key, value] : keys.map()) text += key + "=" + to_json(value) + "\n";
  }
  return files.write(name, text);
}
