// Files that hold a secret.
#pragma once
#include <filesystem>

/// Everybody on this machine may read it.
inline bool is_open_to_all(const std::filesystem::path& path) {
  std::error_code e;
  const std::filesystem::perms rights = std::filesystem::status(path, e).permissions();
  return !e && (rights & std::filesystem::perms::others_read) != std::filesystem::perms::none;
}
