// The accounts that may enter from this device without a password, each with a ticket that the server issued for it.
#pragma once
#include "engine/files/settings.h"

class SavedAccounts {
 public:
  struct Saved { std::string name, token; double last = 0; };
  static constexpr size_t MAX = 5;

  explicit SavedAccounts(Store& files) : files(files) {}  // every call reads the file anew

  std::vector<Saved> list() const;                      // the last used first
  void put(const std::string& name, const std::string& token);  // it becomes the first, and the one that enters by itself
  void touch(const std::string& name);                  // it was used: the same
  void remove(const std::string& name);
  std::string token_of(std::string_view name) const;    // empty when it isn't stored
  std::string auto_name() const;                        // who enters by himself at the start; empty for nobody
  void set_auto(const std::string& name);

 private:
  void write(const std::vector<Saved>& all, const std::string& automatic);
  Store& files;
};
