#include "game/fight/monster/list.h"
#include <utility>

constexpr size_t PART_BYTES = 900;

std::vector<s_mobs> in_parts(const std::vector<MobEntry>& all) {
  std::vector<s_mobs> parts{{{}, 0, i64(all.size())}};
  size_t bytes = 0;
  for (const MobEntry& e : all) {
    Packer p;
    pack(p, e);
    if (!parts.back().list.empty() && bytes + p.bytes.size() > PART_BYTES) {
      parts.push_back({{}, parts.back().offset + i64(parts.back().list.size()), i64(all.size())});
      bytes = 0;
    }
    parts.back().list.push_back(e);
    bytes += p.bytes.size();
  }
  return parts;
}

std::optional<std::vector<MobEntry>> MobsArriving::take(const s_mobs& part) {
  const i64 count = i64(part.list.size()), total = part.total < 0 ? count : part.total;
  if (part.offset + count > total) return {};
  if (part.offset == 0) so_far.clear();
  if (part.offset != i64(so_far.size())) return {};
  so_far.insert(so_far.end(), part.list.begin(), part.list.end());
  if (i64(so_far.size()) < total) return {};
  return std::exchange(so_far, {});
}
