#include "game/door/screen/saved_accounts.h"
#include "engine/base/clock.h"
#include "engine/base/text.h"

static constexpr const char* FILE_NAME = "saved_accounts.cfg";
static bool same(std::string_view a, std::string_view b) { return lower(a) == lower(b); }

std::vector<SavedAccounts::Saved> SavedAccounts::list() const {
  std::vector<Saved> all;
  for (const auto& [section, keys] : SettingsFile(files, FILE_NAME).sections) {
    Saved s{keys["name"].text(), keys["token"].text(), keys["last"].real()};
    if (section.starts_with("acc_") && !s.name.empty() && s.token.size() == 64) all.push_back(std::move(s));
  }
  std::stable_sort(all.begin(), all.end(), [](const Saved& a, const Saved& b) { return a.last > b.last; });
  return all;
}

void SavedAccounts::write(const std::vector<Saved>& all, const std::string& automatic) {
  SettingsFile file(files, FILE_NAME);
  file.sections.clear();
  for (size_t i = 0; i < std::min(all.size(), MAX); ++i) {
    const std::string section = "acc_" + std::to_string(i);
    file.set(section, "name", all[i].name);
    file.set(section, "token", all[i].token);
    file.set(section, "last", all[i].last);
  }
  file.set("auto", "name", automatic);
  file.save();
}

void SavedAccounts::put(const std::string& name, const std::string& token) {
  std::vector<Saved> all = list();
  std::erase_if(all, [&](const Saved& s) { return same(s.name, name); });
  all.insert(all.begin(), {name, token, double(unix_seconds())});
  write(all, name);
}
void SavedAccounts::touch(const std::string& name) {
  std::vector<Saved> all = list();
  std::stable_partition(all.begin(), all.end(), [&](Saved& s) { return same(s.name, name) && (s.last = double(unix_seconds()), true); });
  write(all, name);
}
void SavedAccounts::remove(const std::string& name) {
  std::vector<Saved> all = list();
  std::erase_if(all, [&](const Saved& s) { return same(s.name, name); });
  const std::string automatic = auto_name();
  write(all, same(automatic, name) ? "" : automatic);
}
std::string SavedAccounts::token_of(std::string_view name) const {
  for (const Saved& s : list()) if (same(s.name, name)) return s.token;
  return {};
}
std::string SavedAccounts::auto_name() const {
  const std::string name = SettingsFile(files, FILE_NAME).get("auto", "name").text();
  return token_of(name).empty() ? std::string() : name;
}
void SavedAccounts::set_auto(const std::string& name) { write(list(), name); }
