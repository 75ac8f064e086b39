#include "engine/files/program.h"
#include <fcntl.h>
#include <unistd.h>
#include <cstdlib>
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
bool read_at(int file, void* to, u64 size, u64 at) {
  for (char* out = static_cast<char*>(to); size;) {
    const ssize_t n = ::pread(file, out, size, off_t(at));
    if (n < 0 && errno == EINTR) continue;
    if (n <= 0) return false;
    out += n, at += u64(n), size -= u64(n);
  }
  return true;
}
}  // namespace

ProgramFiles::ProgramFiles(fs::path folder) : root(std::move(folder)) {
  if (!root.empty()) return;
  if (const char* at = std::getenv(AT)) {
    root = at, given_out = true;
    return;
  }
  std::error_code e;
  const fs::path program = fs::read_symlink("/proc/self/exe", e).parent_path();
  for (fs::path at = program; !at.empty(); at = at.parent_path()) {
    if (fs::is_directory(at / "assets", e) || fs::exists(at / "version.json", e)) {
      root = at, given_out = at == program;
      return;
    }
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
  const Entry& e = p->second;
  Content c{Content::GOOD, std::string(e.size, '\0')};
  return read_at(*e.pack, c.text.data(), e.size, e.at) ? c : Content{Content::UNREADABLE};
}
Value ProgramFiles::read_json(const std::string& name) const {
  const Content c = read(name);
  if (c.state == Content::MISSING) return {};
  auto v = c ? from_json(c.text) : std::nullopt;
  if (!v) say_error("%s can't be read", name);
  return v.value_or(Value());
}

bool ProgramFiles::mount(const fs::path& path) {
  auto fail = [&] { say_error("%s is no whole content pack", path.string()); return false; };
  const std::shared_ptr<const int> pack(new int(::open(path.c_str(), O_RDONLY | O_CLOEXEC)), [](const int* f) { if (*f >= 0) ::close(*f); delete f; });
  std::error_code e;
  const u64 size = fs::file_size(path, e);
  struct { char mark[8]; u64 index, length; } head;
  if (e || *pack < 0 || !read_at(*pack, &head, HEAD, 0) || std::memcmp(head.mark, MARK, 8)) return fail();
  if (head.index < HEAD || head.index > size || head.length > size - head.index || head.length > LONGEST_INDEX) return fail();
  Bytes raw(head.length);
  if (!read_at(*pack, raw.data(), raw.size(), head.index)) return fail();
  Unpacker u(raw.data(), raw.size(), 3'000'000);
  Value files;
  if (!u.take(files) || !files.as<Map>()) return fail();
  std::unordered_map<std::string, Entry> found;
  for (auto& [name, place] : files.map()) {
    const List& l = place.list();
    if (l.size() != 2 || !is_inner(name)) return fail();
    const u64 at = u64(l[0].whole(-1)), length = u64(l[1].whole(-1));
    if (at < HEAD || at > head.index || length > head.index - at) return fail();
    found[name] = {pack, at, length};
  }
  for (auto& [name, entry] : found) packed[name] = entry;
  return true;
}

bool write_pack(const fs::path& pack, const std::vector<std::pair<std::string, fs::path>>& files) {
  const fs::path fresh = pack.string() + ".new";
  std::ofstream out(fresh, std::ios::binary);
  u64 head[2] = {HEAD, 0};
  const auto put_head = [&] { out.write(MARK, 8).write(reinterpret_cast<const char*>(head), 16); };
  put_head();
  Map index;
  for (auto& [name, path] : files) {
    std::ifstream in(path, std::ios::binary);
    std::error_code e;
    const u64 size = fs::file_size(path, e);
    if (!e && size) out << in.rdbuf();
    if (e || !in || u64(out.tellp()) != head[0] + size) { say_error("%s can't be read", path.string()); return false; }
    index.add(name, List{i64(head[0]), i64(size)});
    head[0] += size;
  }
  Packer p;
  p.put(Value(std::move(index)));
  head[1] = p.bytes.size();
  out.write(reinterpret_cast<const char*>(p.bytes.data()), std::streamsize(p.bytes.size())).seekp(0);
  put_head();
  out.close();
  std::error_code e;
  if (out) fs::rename(fresh, pack, e);
  return out && !e;
}
