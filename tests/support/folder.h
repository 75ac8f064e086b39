#pragma once
#include <cstdlib>
#include <filesystem>

/// A folder for one test, gone after it.
struct Folder {
  std::filesystem::path path;
  Folder() {
    std::string name = (std::filesystem::temp_directory_path() / "ulmaro-XXXXXX").string();
    path = mkdtemp(name.data());
  }
  ~Folder() {
    std::error_code e;
    std::filesystem::remove_all(path, e);
    std::filesystem::remove_all(path.string() + "_backups", e);  // a whole server's
  }
};
