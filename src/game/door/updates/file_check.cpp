#include "game/door/updates/file_check.h"
#include <sys/stat.h>
#include "engine/base/crypto.h"
#include "engine/base/text.h"

namespace fs = std::filesystem;

static std::string stamp_of(const fs::path& file) {
  struct stat s;
  return ::stat(file.c_str(), &s) == 0 ? phrase("%d:%d", s.st_size, s.st_mtime) : "";
}
static std::string key_of(const fs::path& file) {
  std::error_code e;
  return fs::weakly_canonical(file, e).string();
}

Map& FileCheck::table() {
  if (!read) read = full ? Map() : from_json(read_file(table_file).text).value_or(Value()).map();
  return *read;
}
void FileCheck::remember(const fs::path& file, const std::string& sha) {
  const std::string stamp = stamp_of(file);
  if (stamp.empty()) return;
  table()[key_of(file)] = List{stamp, sha};
  write_whole(table_file, to_json(*read));
}
bool FileCheck::known(const fs::path& file, const std::string& sha) {
  const std::string stamp = stamp_of(file);
  return !stamp.empty() && table()[key_of(file)] == Value(List{stamp, sha});
}
std::string FileCheck::sha_of(const fs::path& file) {
  const std::string sum = sha256_of(file);
  return sum.empty() ? "" : hex(sum);
}
bool FileCheck::is_sha(const fs::path& file, const std::string& sha) {
  if (known(file, sha)) return true;
  if (sha.empty() || sha_of(file) != sha) return false;
  remember(file, sha);
  return true;
}
