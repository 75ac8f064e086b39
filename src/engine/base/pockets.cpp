#include "engine/base/pockets.h"
#include "engine/base/unknown.h"

size_t Pockets::next() { static size_t n = 0; return n++; }

namespace { struct UnknownFields { std::map<std::string, Unknown> records; }; }  // by their keys in the file

void Keepers::load(Map& file, Pockets& pockets) const {
  for (const Row& r : rows) {
    Value v = file.take(r.key);
    if (v.none()) continue;
    if (!r.read(pockets, v)) file[r.key + "?"] = std::move(v);
    else if (Unknown more = r.whole ? Unknown(v, r.write(pockets)) : Unknown(); !more.empty()) pockets.of<UnknownFields>().records[r.key] = std::move(more);
  }
}
void Keepers::save(const Pockets& pockets, Map& file, Audience least) const {
  const UnknownFields* unknown = least == Audience::FILE ? pockets.find<UnknownFields>() : nullptr;
  Pockets unused;
  for (const Row& r : rows) {
    if (r.audience < least) continue;
    Value v = r.write(pockets);
    if (v.none() && least == Audience::FILE) {  // a file has all its keys from the beginning: other programs read it, too
      r.read(unused, {});
      v = r.write(unused);
    }
    if (v.none()) continue;
    if (unknown) if (const auto more = unknown->records.find(r.key); more != unknown->records.end()) more->second.put_back(v);
    file[r.key] = std::move(v);
  }
}
