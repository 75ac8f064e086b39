#include "game/hub/snapshots/sender.h"
#include <zstd.h>
#include <cstring>
#include "engine/base/switches.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"
#include "game/things/wardrobe/cosmetics.h"
#include "game/people/companions/companions.h"
#include "game/people/mutations/mutations.h"
#include "game/people/player/mounts.h"
#include "game/people/player/player.h"
#include "game/people/player/simulation.h"
#include "game/hub/snapshots/messages.h"
#include "game/things/runes/runes.h"

namespace {
const Switch SWITCH{"--fullsnap", "reports leave nothing out"};
constexpr double SNAP_CELL = 50, SNAP_R = 150, NEAR_R = 70, KEEP_S = 1;
constexpr double SQUARE = 4;          // metres: who stands in one goes into one report
constexpr i64 REACH = 3, FAR_EVERY = 4;
constexpr i64 SQUEEZE_FROM = 400;     // bytes of a report
constexpr size_t SHARED = 6;          // records, from which on a report of their own pays
constexpr int CROWD = 60;             // people, above whom nothing is compressed
constexpr size_t NEAREST = 48;        // bodies that a screen is told of in each pass, however great the crowd is
constexpr size_t ALL = 70'000;        // bodies told in one pass to all screens together: what the link's thread carries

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
/// Cells follow one another, in each first those who changed, and there those who stand together.
u64 square_of(const vec3& at, bool changed) {
  const auto part = [](double x) { return u64(cell(x, SNAP_CELL) + (1 << 19)) & 0xFFFFF; };
  const auto within = [](double x) { return u64((x - double(cell(x, SNAP_CELL)) * SNAP_CELL) / SQUARE) & 15; };
  return part(at.x) << 36 | part(at.z) << 16 | u64(!changed) << 8 | within(at.x) << 4 | within(at.z);
}
}  // namespace

PlayerRecord record_of(const Player& p) {
  PlayerRecord r;
  r.id = p.id;
  r.position = p.position();
  r.facing = p.motion.facing;
  r.anim = p.current;
  r.rate = p.anim_rate;
  r.seq = p.anim_seq;
  r.hp = p.hp, r.max_hp = p.max_hp, r.level = p.level;
  r.xp = p.xp, r.kreds = p.kreds, r.kills = p.kills;
  const Conditions& on = p.conditions;
  const auto bits = [](std::initializer_list<bool> set) {
    int all = 0, bit = 0;
    for (const bool b : set) all |= b << bit++;
    return u8(all);
  };
  const bool strikes = p.melee->attacking || p.skills->under_way >= 0;
  const bool held = on.on(Condition::STUNNED) || on.on(Condition::ROOTED) || p.downed || length(p.knock) > 0.5 || Aboard::is(p);
  r.state = bits({p.dead, strikes, on.on(Condition::WAR_CRY), on.on(Condition::CHILLED), on.on(Condition::POISONED), held});
  r.skills = bits({on.on(Condition::HIDDEN), on.on(Condition::WARDED), on.on(Condition::VENOM), on.on(Condition::BASTION), on.on(Condition::FRENZY)});
  r.combo = std::min<i64>(p.melee->combo, 65535);
  r.energy = whole(p.energy);
  r.name = p.label, r.race = p.race, r.klass = p.klass;
  for (size_t i = 0; i < SLOTS.size(); ++i) {
    const auto worn = p.bag.equip.find(SLOTS[i]);
    if (worn == p.bag.equip.end()) continue;
    r.items[i] = u16(items::num(worn->second));
    r.refinement |= u32(clamp(items::plus(worn->second), 0, 15)) << 4 * i;
    r.evolution |= u16(items::evo(worn->second) << 2 * i);
    const auto left = p.bag.dura.find(SLOTS[i]);
    const i64 whole = left == p.bag.dura.end() ? DURA_MAX : left->second;
    const int wear = whole >= 70 ? 0 : whole >= 40 ? 1 : whole >= 15 ? 2 : 3;
    r.wear |= u16(wear << 2 * i);
  }
  r.subclass = u8(number_in(SUBCLASSES, p.growth.subclass));
  r.mount = u8(number_in(MOUNTS, p.mount));
  if (const Pet* pet = p.pockets.find<Pet>()) r.pet = u8(number_in(PETS, pet->key));
  if (const CosmeticBits* worn = p.pockets.find<CosmeticBits>()) r.cosmetics = worn->all;
  r.mutations = mutations::of(p).packed();
  if (const auto weapon = p.bag.equip.find("weapon"); weapon != p.bag.equip.end()) r.runes = runes::pack(weapon->second);
  for (const std::string& slot : p.bag.hidden) r.hidden |= u8(1 << slot_number(slot));
  return r;
}

static MobRecord record_of(const Monster& m) {
  return {m.number, m.position(), m.motion.facing, m.current, m.anim_rate, m.anim_seq, m.hp, m.max_hp, m.lives, m.level, m.alive(), m.enraged, m.marks()};
}
/// Who sleeps and has never lived is nobody's business.
static bool is_told(const Monster& m) { return !m.far && (m.state != Monster::State::DORMANT || m.lives > 0); }

Snapshots::Snapshots(Main& main) : main(main), grid(SNAP_CELL), squeezer(ZSTD_createCCtx()), full(main.args.has("--fullsnap")) {}
Snapshots::~Snapshots() { ZSTD_freeCCtx(squeezer); }

void Snapshots::send() {
  ++pass;
  crowd = main.people() > CROWD;
  look();
  group();
  most = std::max(NEAREST, ALL / std::max<size_t>(1, main.linked_peers().size()));
  for (const Peer peer : main.linked_peers()) if (main.has_room(peer)) tell(peer);

  Bytes report;
  const auto tell_groups = [&](auto whom) {
    for (const Group& g : groups) {
      const std::vector<Peer>& to = g.*whom;
      if (to.empty()) continue;
      for (u32 i = g.begin; i < g.end; ++i) add(to, report, bodies[i]);
      post(to, report);
    }
  };
  tell_groups(&Group::to);
  for (size_t i = 0; i < later.size(); ++i) {
    const std::vector<Peer> to{later[i].to};
    add(to, report, bodies[later[i].body]);
    if (i + 1 == later.size() || later[i + 1].to != later[i].to) post(to, report);
  }
  later.clear();
  tell_groups(&Group::later);
  net_peers = i64(main.linked_peers().size());
}

i64 Snapshots::key_of(Fighter* f) {
  if (!f) return NOBODY;
  const Monster* m = f->monster();
  return m ? MONSTERS_FROM + m->number : f->player()->id;
}

/// Writes down how everybody looks now.
void Snapshots::look() {
  bodies.clear();
  records.clear();
  for (const Player& p : main.players) {
    PlayerRecord record = record_of(p);
    Known& k = put(p.id, p.position(), record, p.target.get());
    if (p.is_bot()) continue;
    record.own = true;
    k.own_at = u32(records.size());
    write(records, record);
    k.own_end = u32(records.size());
  }
  for (const Monster& m : main.monsters) if (is_told(m)) put(MONSTERS_FROM + m.number, m.position(), record_of(m), m.target.get());
  std::erase_if(known, [&](const auto& k) {
    if (k.second.pass == pass) return false;
    free_numbers.push_back(k.second.number);
    return true;
  });
}

/// Writes down one body. Its place in the tables stays while it is here.
Snapshots::Known& Snapshots::put(i64 key, const vec3& position, const auto& record, Fighter* foe) {
  const auto [k, fresh] = known.try_emplace(key);
  Known& was = k->second;
  if (fresh && free_numbers.empty()) {
    was.number = u32(known.size() - 1);
  } else if (fresh) {
    was.number = free_numbers.back();
    free_numbers.pop_back();
  }
  const u32 at = u32(records.size());
  write(records, record);
  const u32 size = u32(records.size()) - at;
  const u64 sum = sum_of(&records[at], size);
  const bool changed = sum != was.sum;
  bodies.push_back({position, was.number, key, at, size, sum, changed, copy_at(dvec3(position)), key_of(foe), square_of(position, changed)});
  was.sum = sum;
  was.pass = pass;
  return was;
}

/// Puts together who stands in one cell: those who changed, and those who didn't.
void Snapshots::group() {
  std::stable_sort(bodies.begin(), bodies.end(), [](const Body& a, const Body& b) { return a.square < b.square; });
  groups.clear();
  grid.clear();
  size_t size = 0;
  for (u32 i = 0; i < bodies.size(); ++i) {
    if (!i || bodies[i].square >> 8 != bodies[i - 1].square >> 8 || size + bodies[i].size > PACKET_MAX) {
      grid.add(bodies[i].position, u32(groups.size()));
      groups.push_back({i, i, {}, {}});
      size = 0;
    }
    ++groups.back().end;
    size += bodies[i].size;
  }
  grid.finish();
}

void Snapshots::tell(Peer peer) {
  const Player* me = main.player(peer);
  const vec3 centre = me ? me->position() : vec3(0);
  Told& told = sent.try_emplace(peer, Told{{}, peer}).first->second;
  std::vector<Sent>& had = told.had;
  const bool far = full || ++told.passes % FAR_EVERY == 0;
  const double reach = far ? SNAP_R : NEAR_R;
  const Closed copy = copy_at(dvec3(centre));
  const i64 my_foe = me ? key_of(me->target.get()) : NOBODY;
  had.resize(std::max(had.size(), known.size() + free_numbers.size()));

  needed.clear();
  due.clear();
  grid.around(centre, REACH, [&](u32 number) {
    const Group& g = groups[number];
    Due d{number, u32(needed.size()), 0, reach * reach, -1, false};
    for (u32 i = g.begin; i < g.end; ++i) {
      const Body& b = bodies[i];
      if (b.key == peer || (me && b.copy != copy)) continue;
      const double x = double(b.position.x) - centre.x, z = double(b.position.z) - centre.z, away = x * x + z * z;
      if (me && away > reach * reach) continue;
      const Sent& last = had[b.number];
      const double since = main.clock - last.when;
      if (!full && last.sum == b.sum && since < KEEP_S / 2) continue;
      needed.push_back(i);  // goes along if one is due: so those who stand together are told together
      if (!full && last.sum == b.sum && since < KEEP_S) continue;
      d.away = std::min(d.away, away);
      d.waited = std::max(d.waited, since);
      d.foe |= b.foe == peer || b.key == my_foe;
    }
    d.end = u32(needed.size());
    if (d.waited >= 0) due.push_back(d);
    else needed.resize(d.begin);
  });
  choose();

  const std::vector<Peer> to{peer};
  Bytes report;
  if (me) report.assign(&records[known[peer].own_at], &records[known[peer].own_end - 1] + 1);
  for (size_t n = 0; n < due.size(); ++n) {
    const Due& d = due[n];
    Group& g = groups[d.group];
    for (u32 i = d.begin; i < d.end; ++i) had[bodies[needed[i]].number] = {bodies[needed[i]].sum, main.clock};
    if (d.end - d.begin == g.end - g.begin && d.end - d.begin >= SHARED) (n < urgent ? g.to : g.later).push_back(peer);
    else if (n < urgent) for (u32 i = d.begin; i < d.end; ++i) add(to, report, bodies[needed[i]]);
    else for (u32 i = d.begin; i < d.end; ++i) later.push_back({peer, needed[i]});
  }
  post(to, report);
}
/// In a crowd: first the foes and the nearest, then who has waited longest, as many as may be.
void Snapshots::choose() {
  urgent = due.size();
  if (full || !crowd || needed.size() <= NEAREST) return;
  std::sort(due.begin(), due.end(), [](const Due& a, const Due& b) { return std::tuple(!a.foe, a.away) < std::tuple(!b.foe, b.away); });
  size_t told = 0;
  const auto count = [&](size_t from, size_t enough) {
    while (from < due.size() && told < enough) told += due[from].end - due[from].begin, ++from;
    return from;
  };
  urgent = count(0, NEAREST);
  if (needed.size() <= most) return;
  std::sort(due.begin() + i64(urgent), due.end(), [](const Due& a, const Due& b) { return a.waited > b.waited; });
  due.resize(count(urgent, most));
}

void Snapshots::add(const std::vector<Peer>& to, Bytes& report, const Body& b) {
  if (report.size() + b.size > PACKET_MAX) post(to, report);
  report.insert(report.end(), &records[b.at], &records[b.at] + b.size);
}

/// Sends a report and begins the next one.
void Snapshots::post(const std::vector<Peer>& to, Bytes& report) {
  if (report.empty()) return;
  const i64 size = i64(report.size()), many = i64(to.size());
  net_bytes += size * many;
  if (size < SQUEEZE_FROM || crowd) {
    net_z += size * many;
    main.calls.send(to, s_snap{std::move(report)});
  } else {
    Bytes z(ZSTD_compressBound(report.size()));
    z.resize(ZSTD_compressCCtx(squeezer, z.data(), z.size(), report.data(), report.size(), 1));
    net_z += i64(z.size()) * many;
    main.calls.send(to, s_snapz{std::move(z), size});
  }
  report.clear();
}
