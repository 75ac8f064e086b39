#include "engine/base/pockets.h"
#include "engine/base/unknown.h"

size_t Pockets::next() { static size_t n = 0; return n++; }

namespace {
/// What a newer program has written into a record.
struct Newer {
  Unknown more{};
  Value file{}, read{};  // of a form of its own: as it came, and what was understood of it
  void put_back(Value& written) const {
    if (!file.none() && written == read) written = file;
    else more.put_back(written);
  }
};
struct FromNewer { std::map<std::string, Newer> records; };  // by their keys in the file
constexpr int ROWS = 2;  // levels of a form of its own: what lies deeper it may have moved elsewhere
}  // namespace

void Keepers::load(Map& file, Pockets& pockets) const {
  if (FromNewer* before = pockets.find<FromNewer>()) before->records.clear();
  for (const Row& r : rows) {
    Value v = file.take(r.key);
    if (v.none()) continue;
    if (!r.read(pockets, v)) {
      file[r.key + "?"] = std::move(v);
      continue;
    }
    Value read = r.write(pockets);
    if (read == v) continue;
    Newer newer{Unknown(v, read, r.knows ? ROWS : 64)};
    if (r.knows) newer.more.drop(r.knows), newer.file = std::move(v), newer.read = std::move(read);
    if (r.knows || !newer.more.empty()) pockets.of<FromNewer>().records[r.key] = std::move(newer);
  }
}
void Keepers::save(const Pockets& pockets, Map& file, Audience least) const {
  const FromNewer* newer = least == Audience::FILE ? pockets.find<FromNewer>() : nullptr;
  Pockets unused;
  for (const Row& r : rows) {
    if (r.audience < least) continue;
    Value v = r.write(pockets);
    if (newer) if (const auto its = newer->records.find(r.key); its != newer->records.end()) its->second.put_back(v);
    if (v.none() && least == Audience::FILE) {  // a file has all its keys from the beginning: other programs read it, too
      r.read(unused, {});
      v = r.write(unused);
    }
    if (!v.none()) file[r.key] = std::move(v);
  }
}
