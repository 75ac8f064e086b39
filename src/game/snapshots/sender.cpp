#include "game/snapshots/sender.h"
#include <zstd.h>
#include <cstring>
#include "game/hub/main.h"
#include "game/items/catalogue.h"
#include "game/player/mounts.h"
#include "game/player/player.h"
#include "game/snapshots/messages.h"

namespace {
constexpr double SNAP_CELL = 50, SNAP_R = 150, NEAR_R = 70, KEEP_S = 1;
constexpr i64 REACH = 3, FAR_EVERY = 4;
constexpr size_t SQUEEZE_FROM = 400;  // bytes of a report
constexpr int CROWD = 60;             // people, above whom nothing is compressed

u64 sum_of(const u8* data, size_t size) {  // two records with one sum would have to meet within a second on one body
  u64 s = 0x9E3779B97F4A7C15ull ^ size;
  for (; size >= 8; size -= 8, data += 8) {
    u64 x;
    std::memcpy(&x, data, 8);
    s = (s ^ x) * 0xD6E8FEB86659FD93ull;
    s ^= s >> 32;
  }
  u64 x = 0;
  std::memcpy(&x, data, size);
  s = (s ^ x) * 0xD6E8FEB86659FD93ull;
  return s ^ s >> 32;
}
}  // namespace

PlayerRecord record_of(const Player& p, bool own) {
  PlayerRecord r;
  r.own = own;
  r.id = p.id;
  r.position = p.position();
  r.facing = p.motion.facing;
  r.anim = p.current;
  r.rate = p.anim_rate;
  r.seq = p.anim_seq;
  r.hp = p.hp, r.max_hp = p.max_hp, r.level = p.level;
  r.xp = p.xp, r.yang = p.yang, r.kills = p.kills;
  r.state = p.dead ? PlayerRecord::DEAD : 0;
  r.energy = whole(p.energy);
  r.name = p.label, r.race = p.race, r.klass = p.klass;
  for (size_t i = 0; i < SLOTS.size(); ++i) {
    const auto worn = p.bag.equip.find(SLOTS[i]);
    if (worn == p.bag.equip.end()) continue;
    r.items[i] = u16(items::num(worn->second));
    const auto left = p.bag.dura.find(SLOTS[i]);
    const i64 whole = left == p.bag.dura.end() ? DURA_MAX : left->second;
    r.wear |= u16((whole >= 70 ? 0 : whole >= 40 ? 1 : whole >= 15 ? 2 : 3) << 2 * i);
  }
  r.subclass = u8(number_in(SUBCLASSES, p.growth.subclass));
  r.mount = u8(number_in(MOUNTS, p.mount));
  for (const std::string& slot : p.bag.hidden) r.hidden |= u8(1 << slot_number(slot));
  return r;
}

Snapshots::Snapshots(Main& main) : main(main), grid(SNAP_CELL), squeezer(ZSTD_createCCtx()), full(main.args.has("--fullsnap")) {}
Snapshots::~Snapshots() { ZSTD_freeCCtx(squeezer); }

void Snapshots::send() {
  const std::vector<Peer>& screens = main.linked_peers();
  far = full || main.tick / 2 % FAR_EVERY == 0;
  crowd = main.people() > CROWD;

  bodies.clear();
  records.clear();
  grid.clear();
  std::unordered_map<Peer, size_t> still;
  for (const Player& p : main.players) {
    auto known = numbers.extract(p.id);
    if (known.empty()) {
      const size_t number = free_numbers.empty() ? numbers.size() + still.size() : free_numbers.back();
      if (!free_numbers.empty()) free_numbers.pop_back();
      still[p.id] = number;
    } else still.insert(std::move(known));
    grid.add(p.position(), u32(bodies.size()));
    bodies.push_back({p.position(), still[p.id], &p});
  }
  for (auto& [id, number] : numbers) free_numbers.push_back(number);  // those who are gone
  numbers = std::move(still);
  grid.finish();

  for (const Peer peer : screens) tell(peer);
  net_peers = i64(screens.size());
}

void Snapshots::build(Body& b) {
  b.at = u32(records.size());
  write(records, record_of(*b.player, false));
  b.size = u32(records.size() - b.at);
  b.sum = sum_of(&records[b.at], b.size);
}

void Snapshots::tell(Peer peer) {
  const Player* me = main.player(peer);
  const vec3 centre = me ? me->position() : vec3(0);
  std::vector<Sent>& had = sent[peer];
  report.clear();
  if (me) write(report, record_of(*me, true));
  grid.around(centre, REACH, [&](u32 number) {
    Body& b = bodies[number];
    if (b.player == me) return;
    if (me) {
      const double x = double(b.position.x) - centre.x, z = double(b.position.z) - centre.z, d2 = x * x + z * z;
      if (d2 > SNAP_R * SNAP_R || (!far && d2 > NEAR_R * NEAR_R)) return;
    }
    if (!b.size) build(b);
    if (b.number >= had.size()) had.resize(b.number + 64);
    Sent& last = had[b.number];
    if (!full && last.sum == b.sum && main.clock - last.when < KEEP_S) return;
    last = {b.sum, main.clock};
    if (report.size() + b.size > PACKET_MAX) post(peer);
    report.insert(report.end(), &records[b.at], &records[b.at] + b.size);
  });
  if (!report.empty()) post(peer);
}

void Snapshots::post(Peer peer) {
  net_bytes += i64(report.size());
  if (report.size() < SQUEEZE_FROM || crowd) {
    main.calls.send(peer, s_snap{report});
    net_z += i64(report.size());
  } else {
    Bytes z(ZSTD_compressBound(report.size()));
    z.resize(ZSTD_compressCCtx(squeezer, z.data(), z.size(), report.data(), report.size(), 1));
    net_z += i64(z.size());
    main.calls.send(peer, s_snapz{std::move(z), i64(report.size())});
  }
  report.clear();
}
