// A settings file: sections in brackets, a key and a value on each line. Values are JSON, so they read back as written.
#pragma once
#include "engine/files/store.h"

class SettingsFile {
 public:
  /// Reads the file. An unreadable one is set aside and the settings begin anew.
  SettingsFile(Store& files, std::string name);

  const Value& get(std::string_view section, std::string_view key) const { return sections[section][key]; }
  bool has(std::string_view section, std::string_view key) const { return sections[section].map().find(key); }
  void set(std::string_view section, std::string_view key, Value value);
  void erase(std::string_view section, std::string_view key);
  /// Writes the whole file; what it doesn't know stays in it.
  Later<bool> save();

  Map sections;

 private:
  Store& files;
  std::string name;
};
