#include "engine/files/program.h"
#include <cstring>
#include <fstream>
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/pack.h"
#include "engine/page/page.h"

// A pack: "ULMPACK1", the index's place and length (8 bytes each), the files' bytes, the index: a map from name to [place, length].

namespace fs = std::filesystem;
namespace {
constexpr char MARK[8] = {'U', 'L', 'M', 'P', 'A', 'C', 'K', '1'};
constexpr u64 HEAD = 24, LONGEST_INDEX = 64 << 20;

bool is_inner(const std::string& name) {  // a name that can't lead out of the folder
  const fs::path p(name);
  return !name.empty() && p.is_relative() && p == p.lexically_normal() && *p.begin() != "..";
}
}  // namespace

ProgramFiles::ProgramFiles(fs::path folder) : root(std::move(folder)) {
  if (!root.empty()) return;
  std::error_code e;
  for (fs::path at = fs::read_symlink("/proc/self/exe", e).parent_path(); !at.empty(); at = at.parent_path()) {
    if (fs::is_directory(at / "assets", e)) { root = at; return; }
    if (at == at.root_path()) break;
  }
  root = fs::current_path(e);
}

bool ProgramFiles::here(const std::string& name) const {
  std::error_code e;
  return packed.count(name) || (is_inner(name) && fs::is_regular_file(root / name, e));
}
bool ProgramFiles::exists(const std::string& name) const {
  if constexpr (IN_BROWSER) if (page::offers(name)) return true;
  return here(name);
}
Later<bool> ProgramFiles::bring(const std::string& name) const {
  if constexpr (IN_BROWSER) if (!here(name)) return page::bring(name);
  Later<bool> at_once;
  at_once.give(here(name));
  return at_once;
}
void ProgramFiles::let_go(const std::string& name) const {
  std::error_code e;
  if constexpr (IN_BROWSER) fs::remove(root / name, e);
}
Content ProgramFiles::read(const std::string& name) const {
  const auto p = packed.find(name);
  if (p == packed.end()) return is_inner(name) ? read_file(root / name) : Content{};
  std::ifstream in(p->second.pack, std::ios::binary);
  in.seekg(std::streamoff(p->second.at));
  Content c{Content::GOOD, std::string(p->second.size, '\0')};
  if (!in.read(c.text.data(), std::streamsize(c.text.size()))) return {Content::UNREADABLE};
  return c;
}
Value ProgramFiles::read_json(const std::string& name) const {
  const Content c = read(name);
  if (c.state == Content::MISSING) return {};
  auto v = c ? from_json(c.text) : std::nullopt;
  if (!v) say_error("%s can't be read", name);
  return v.value_or(Value());
}

bool ProgramFiles::mount(const fs::path& pack) {
  auto fail = [&] { say_error("%s is no whole content pack", pack.string()); return false; };
  std::error_code e;
  const u64 size = fs::file_size(pack, e);
  std::ifstream in(pack, std::ios::binary);
  char mark[8];
  u64 index[2];
  if (e || !in.read(mark, 8) || std::memcmp(mark, MARK, 8) || !in.read(reinterpret_cast<char*>(index), 16)) return fail();
  if (index[0] < HEAD || index[0] > size || index[1] > size - index[0] || index[1] > LONGEST_INDEX) return fail();
  Bytes raw(index[1]);
  in.seekg(std::streamoff(index[0]));
  if (!in.read(reinterpret_cast<char*>(raw.data()), std::streamsize(raw.size()))) return fail();
  Unpacker u(raw.data(), raw.size(), 3'000'000);
  Value files;
  if (!u.take(files) || !files.as<Map>()) return fail();
  std::unordered_map<std::string, Entry> found;
  for (auto& [name, place] : files.map()) {
    const List& l = place.list();
    if (l.size() != 2 || !is_inner(name)) return fail();
    const u64 at = u64(l[0].whole(-1)), length = u64(l[1].whole(-1));
    if (at < HEAD || at > index[0] || length > index[0] - at) return fail();
    found[name] = {pack, at, length};
  }
  for (auto& [name, entry] : found) packed[name] = entry;
  return true;
}

bool write_pack(const fs::path& pack, const std::vector<std::pair<std::string, fs::path>>& files) {
  std::string body;
  Map index;
  for (auto& [name, path] : files) {
    const Content c = read_file(path);
    if (!c) { say_error("%s can't be read", path.string()); return false; }
    index.add(name, List{i64(HEAD + body.size()), i64(c.text.size())});
    body += c.text;
  }
  Packer p;
  p.put(Value(std::move(index)));
  const u64 place[2] = {HEAD + body.size(), p.bytes.size()};
  std::string all(MARK, 8);
  all.append(reinterpret_cast<const char*>(place), 16);
  all += body;
  all.append(reinterpret_cast<const char*>(p.bytes.data()), p.bytes.size());
  return write_whole(pack, all);
}
