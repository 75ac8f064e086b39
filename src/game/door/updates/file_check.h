// Packs are large: one that was found to be right is known again by its size and time, and isn't read at each start.
#pragma once
#include "engine/base/workers.h"
#include "engine/files/store.h"

class FileCheck {
 public:
  /// `packs`: the player's folder of packs. `full`: what earlier runs have found doesn't count.
  FileCheck(std::filesystem::path packs, bool full) : table_file(packs / "verified.json"), full(full) {}
  void remember(const std::filesystem::path& file, const std::string& sha);     // it was read, and is that
  bool known(const std::filesystem::path& file, const std::string& sha);        // without reading it
  /// Its digest, in hexadecimal; empty when it can't be read.
  static std::string sha_of(const std::filesystem::path& file);
  /// Reads it when it must, here and now.
  bool is_sha(const std::filesystem::path& file, const std::string& sha);

 private:
  Map& table();
  const std::filesystem::path table_file;
  const bool full;
  std::optional<Map> read;  // path, then stamp and digest
};
