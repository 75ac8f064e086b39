#include "game/hub/snapshots/record.h"
#include <algorithm>
#include <cstring>
#include "engine/base/text.h"
#include "game/fight/monster/moves.h"
#include "game/people/player/classes.h"

namespace {
// An animation's code is its place.
constexpr const char* PLAYER_ANIMS[] = {
    "idle", "run", "guard", "slash", "backslash", "thrust", "hit", "death", "jump", "fall", "land", "swim", "swim_idle", "dive",
    "rise", "sk_heavy", "sk_spin", "sk_leap", "sk_shout", "shout", "sk_flurry", "sk_dash", "sk_call", "sk_block", "block",
    "sh_bash", "sh_charge", "sh_guard", "sw_combo", "sw_leap", "sw_spin", "sw_back", "sh_walk", "sh_back", "sh_side_r",
    "sh_side_l", "a_jab", "a_hook", "a_cross", "a_slide", "a_leap", "a_crouch", "a_sneak", "h_shot", "h_volley", "h_trap",
    "h_roll", "m_cast", "m_enter", "m_hold", "m_exit", "m_nova", "p_drink", "p_bless", "throw", "sk_execute", "sk_bastion",
    "m_storm", "m_phoenix", "p_sanctum", "p_hammer", "p_chains", "h_charge", "hk_phone", "hk_laptop", "hk_intercept", "ride",
    "hk_flood", "hk_rollback", "p_heal", "p_cross", "p_beam", "p_last", "h_summon", "h_pack", "h_mark", "a_step", "a_whirl",
    "a_coat", "a_behind", "a_clones", "a_vial", "a_burst", "m_fire", "m_blink", "m_freeze", "m_wall", "ev_guard", "ev_rift",
    "ev_wheel", "se_scythe", "se_harvest", "se_pact", "to_war", "to_bind", "to_life", "sit", "dance", "dance_bear",
    "dance_goat", "idle_stick"};

constexpr double Q_POS = 48, WIDE = 675, RATE = 40;
const vec3 MARCHES{864, 0, -288};  // places inside them count from their middle
constexpr double MARCHES_HALF = 544;

enum Kind : u8 { OWN = 1, PLAYER = 3, MOB = 4, PLAYER_MARCHES = 5, MOB_MARCHES = 6, PLAYER_WIDE = 7, MOB_WIDE = 8, LONG_COSMETICS = 16, WIDE_ITEMS = 32 };

bool in_marches(const vec3& p) { return std::abs(p.x - MARCHES.x) <= MARCHES_HALF && std::abs(p.z - MARCHES.z) <= MARCHES_HALF; }
/// 0 near the Valley, 2 in the Marches, 4 beyond what the short form of a place reaches.
int land_of(const vec3& p) { return in_marches(p) ? 2 : std::abs(p.x) > WIDE || std::abs(p.y) > WIDE || std::abs(p.z) > WIDE ? 4 : 0; }

template <class List> int place_in(const List& list, std::string_view name) {
  const auto at = std::find_if(std::begin(list), std::end(list), [&](auto& x) { return name == x; });
  return at == std::end(list) ? 0 : int(at - std::begin(list));
}

/// Puts numbers into bytes. Reader has the same functions, so that one list of fields serves both.
struct Writer {
  std::vector<u8>& out;
  template <class T> void raw(T x) {
    const size_t at = out.size();
    out.resize(at + sizeof x);
    std::memcpy(&out[at], &x, sizeof x);
  }
  template <class T, class X> void as(const X& x) { raw(T(x)); }
  void text(const std::string& s) {
    raw(u32(s.size()));
    out.insert(out.end(), s.begin(), s.end());
  }
  void place(const vec3& p, double facing, const vec3& origin) {
    for (int i = 0; i < 3; ++i) raw(std::int16_t(std::clamp<i64>(nearest((double(p[i]) - origin[i]) * Q_POS), INT16_MIN, INT16_MAX)));
    raw(u8(nearest(modulo(facing, TAU) * 256 / TAU) & 255));
  }
  void full_place(const vec3& p, double facing) { for (const float x : {p.x, p.y, p.z, float(facing)}) raw(x); }
  void rate(double x) { raw(u8(std::clamp<i64>(nearest(x * RATE), 0, 255))); }
  template <class List> void code(const List& list, const std::string& name) { raw(u8(place_in(list, name))); }
};
struct Reader {
  const u8 *at, *end;
  bool good = true;
  template <class T> T raw() {
    T x{};
    if (size_t(end - at) < sizeof x) { good = false; at = end; return x; }
    std::memcpy(&x, at, sizeof x);
    at += sizeof x;
    return x;
  }
  template <class T, class X> void as(X& x) { x = X(raw<T>()); }
  void text(std::string& s) {
    const u32 size = raw<u32>();
    if (size > size_t(end - at)) { good = false; at = end; return; }
    s.assign(reinterpret_cast<const char*>(at), size);
    at += size;
  }
  void place(vec3& p, double& facing, const vec3& origin) {
    for (int i = 0; i < 3; ++i) p[i] = float(raw<std::int16_t>() / Q_POS + origin[i]);
    facing = raw<u8>() * TAU / 256;
  }
  void full_place(vec3& p, double& facing) {
    for (int i = 0; i < 3; ++i) p[i] = raw<float>();
    facing = raw<float>();
    if (!std::isfinite(p.x + p.y + p.z) || !std::isfinite(facing)) good = false;
  }
  void rate(double& x) { x = raw<u8>() / RATE; }
  template <class List> void code(const List& list, std::string& name) { name = list[std::min<size_t>(raw<u8>(), std::size(list) - 1)]; }
};

std::vector<const char*> keys(const auto& rows) {
  std::vector<const char*> all;
  for (auto& r : rows) all.push_back(r.key);
  return all;
}
const std::vector<const char*> RACE_KEYS = keys(RACES), CLASS_KEYS = keys(CLASSES);

template <class IO, class Record> void place_fields(IO& io, Record& r, int land) {
  if (land == 4) io.full_place(r.position, r.facing);
  else io.place(r.position, r.facing, land == 2 ? MARCHES : vec3(0));
}
template <class IO, class Record> void player_fields(IO& io, Record& r, int kind) {
  io.template as<std::int32_t>(r.id);
  place_fields(io, r, r.own ? 4 : (kind & 15) - PLAYER);
  io.code(PLAYER_ANIMS, r.anim);
  if (r.own) io.template as<float>(r.rate);
  else io.rate(r.rate);
  for (auto* x : {&r.seq, &r.hp, &r.max_hp, &r.level}) io.template as<u16>(*x);
  if (r.own) for (auto* x : {&r.xp, &r.kreds, &r.kills}) io.template as<u32>(*x);
  io.template as<u8>(r.state);
  io.template as<u8>(r.energy);
  for (auto& x : r.items) io.template as<u16>(x);
  io.text(r.name);
  io.code(RACE_KEYS, r.race);
  io.template as<u8>(r.hidden);
  io.template as<u16>(r.combo);
  io.code(CLASS_KEYS, r.klass);
  io.template as<u8>(r.skills);
  io.template as<u16>(r.evolution);
  for (auto* x : {&r.subclass, &r.pet, &r.mount}) io.template as<u8>(*x);
  for (auto& x : r.mutations) io.template as<u8>(x);
  io.template as<u16>(r.runes);
  if (kind & LONG_COSMETICS) io.template as<u32>(r.cosmetics);
  else io.template as<u16>(r.cosmetics);
  io.template as<u32>(r.refinement);
  io.template as<u16>(r.wear);
}
template <class IO, class Record> void mob_fields(IO& io, Record& r, u8& flags, int kind) {
  io.template as<u16>(r.number);
  place_fields(io, r, kind - MOB);
  io.code(MOVES, r.anim);
  io.rate(r.rate);
  io.template as<u16>(r.seq);
  io.template as<u32>(r.hp);
  io.template as<u8>(flags);
  io.template as<u16>(r.lives);
  io.template as<u8>(r.marks);
  io.template as<u8>(r.level);
  io.template as<u32>(r.max_hp);
}
}  // namespace

void write(std::vector<u8>& to, const PlayerRecord& record) {
  const int kind = (record.own ? int(OWN) : PLAYER + land_of(record.position)) + (record.cosmetics >> 16 ? LONG_COSMETICS : 0) + WIDE_ITEMS;
  to.push_back(u8(kind));
  Writer w{to};
  player_fields(w, record, kind);
}
void write(std::vector<u8>& to, const MobRecord& record) {
  const int kind = MOB + land_of(record.position);
  to.push_back(u8(kind));
  Writer w{to};
  MobRecord r = record;
  r.level = std::clamp<i64>(r.level, 0, 255);
  u8 flags = u8(r.alive | r.enraged << 1);
  mob_fields(w, r, flags, kind);
}

Heard read_report(const u8* data, size_t size) {
  Heard all;
  Reader io{data, data + size};
  while (io.at != io.end) {
    int kind = io.raw<u8>();
    const int base = kind & 15;
    if (base == OWN || base == PLAYER || base == PLAYER_MARCHES || base == PLAYER_WIDE) {
      if (!(kind & WIDE_ITEMS) || kind > 63) break;
      PlayerRecord r;
      r.own = base == OWN;
      player_fields(io, r, kind);
      if (!io.good) break;
      all.players.push_back(std::move(r));
    } else if (kind == MOB || kind == MOB_MARCHES || kind == MOB_WIDE) {
      MobRecord r;
      u8 flags = 0;
      mob_fields(io, r, flags, kind);
      if (!io.good) break;
      r.alive = flags & 1;
      r.enraged = flags & 2;
      all.mobs.push_back(std::move(r));
    } else break;
  }
  return all;
}
