#include "game/camps/targets/game_camps.h"
#include <algorithm>
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/fight/monster/figures.h"
#include "game/fight/monster/spawns.h"

namespace {
constexpr const char* NAMES[] = {"Tabăra Hotarului", "Straja de la Răscruce", "Cetățuia de Lut"};
constexpr const char* LOST_NAMES[] = {"Ocolul Rătăcit", "Stâna Pustie"};
constexpr const char* CYBER_NAMES[] = {"Popasul Neon", "Releul Uitat", "Depozitul 9", "Blocul Stins"};
constexpr const char* FORTRESS_NAMES[] = {"Cetatea Hotarului", "Cetatea de Lut", "Cetatea Pustie", "Cetatea Neon"};
constexpr dvec2 SPOTS[] = {{-7, -4}, {7, -4}, {-3, 3}, {4, 3}, {-9, 7}, {9, 7}, {0, 8}, {-5, 10}, {5, 10}, {0, -1}, {-11, 1}, {11, 1}};
struct Wall { double x, z; i64 turn; };
const std::vector<Wall> WALLS[] = {
    {{-6, -9, 0}, {6, -9, 0}, {-12, 2, 1}, {12, 2, 1}},
    {{-8, 5, 0}, {8, 5, 0}, {-4, -6, 0}, {4, -6, 0}, {-14, -2, 1}, {14, -2, 1}},
    {{-10, -8, 1}, {10, -8, 1}, {-6, 9, 0}, {6, 9, 0}, {0, 0, 0}}};
constexpr i64 DECOR[][6] = {{0, 2, 0, 6, 3, 4}, {1, 5, 1, 5, 3, 5}};  // folk, cyber

i64 within(i64 x, i64 low, i64 high) { return std::clamp(x, low, high); }
template <size_t N> const char* name_at(const char* const (&names)[N], i64 n) { return names[size_t(modulo(n, i64(N)))]; }
u64 seed_of(std::string_view text) {
  u32 s = 2166136261u;
  for (const char c : text) s = (s ^ u8(c)) * 16777619u;
  return s;
}
/// The numbers of "g:28:0"; none when there are others than so many.
std::vector<i64> numbers_of(std::string_view key, std::string_view start, size_t count) {
  const auto parts = split(key, ':');
  std::vector<i64> all;
  if (parts.size() != count + 1 || parts[0] != start) return all;
  for (size_t i = 1; i < parts.size(); ++i) if (is_whole(parts[i])) all.push_back(to_whole(parts[i]));
  return all.size() == count ? all : std::vector<i64>();
}
}  // namespace

CampTarget CampTarget::of(Camp c) {
  CampTarget t{.key = c.key, .owner = c.owner, .level = c.level, .power = c.power, .layout = c.layout, .mobs = c.mobs};
  t.camp = std::move(c);
  return t;
}
FortressTarget FortressTarget::of(Camp c) {
  const Fortress none, &f = c.fort ? *c.fort : none;
  FortressTarget t{.key = c.key, .owner = c.owner, .level = f.level, .power = f.power};
  for (size_t i = 0; i < Fortress::GATES; ++i) {
    t.gates[i] = {
        .key = c.key,
        .owner = c.owner,
        .level = camps::level_of(f.mobs[i]),
        .power = camps::power(f.mobs[i]),
        .layout = f.gates[i],
        .mobs = f.mobs[i],
    };
  }
  t.camp = std::move(c);
  return t;
}

GameCamps::GameCamps(const FigureList& figures) {
  for (const SpawnRow& row : SPAWNS) {
    const Kind* k = find_kind(row.kind);
    if (!k || !herd::unsealable(*k).empty() || !figures.has(*k)) continue;
    rows.push_back({k->key, row.level, k->in("c_") || k->in("ex_c_") || k->in("d77_")});
  }
}

std::vector<std::string> GameCamps::kinds_near(i64 level, bool cyber) const {
  constexpr i64 GAP = 6;
  constexpr size_t FEWEST = 4;
  std::map<std::string, i64> gaps;
  for (const Near& row : rows) {
    if (row.cyber != cyber) continue;
    const i64 gap = std::abs(row.level - level);
    const auto [at, fresh] = gaps.try_emplace(row.kind, gap);
    if (!fresh) at->second = std::min(at->second, gap);
  }
  std::vector<std::pair<i64, std::string>> nearest;
  for (auto& [kind, gap] : gaps) nearest.emplace_back(gap, kind);
  std::sort(nearest.begin(), nearest.end());
  std::vector<std::string> all;
  for (auto& [gap, kind] : nearest) if (gap <= GAP || all.size() < FEWEST) all.push_back(kind);
  if (all.empty()) all = {"wolf", "bandit", "zombie"};
  std::sort(all.begin(), all.end());
  return all;
}

CampTarget GameCamps::camp(i64 level, i64 variant) const {
  Random chance(seed_of(phrase("hotar:%d:%d", level, variant)));
  return camp(level, variant, [&] { return chance.real(); });
}
CampTarget GameCamps::camp(i64 level, i64 variant, const std::function<double()>& draw) const {
  const bool cyber = variant == 1;
  const auto one_of = [&](i64 count) { return std::min(count - 1, whole(draw() * double(count))); };
  const auto about = [&](double middle, double far) { return middle + far * (2 * draw() - 1); };
  CampTarget c{.key = phrase("g:%d:%d", level, variant), .game = true};
  const i64 which = level + variant;
  c.owner = cyber ? name_at(CYBER_NAMES, which) : variant == 2 ? name_at(LOST_NAMES, which) : name_at(NAMES, which);
  const std::vector<std::string> kinds = kinds_near(level, cyber);
  const auto duties = duties::unlocked(level);
  const i64 count = within(5 + level / 15, 5, 10), on_duty = std::min<i64>(std::ssize(duties), 1 + level / 30);
  for (i64 i = 0; i < count; ++i) {
    Guard g{.who = {.id = i + 1, .kind = kinds[size_t(one_of(std::ssize(kinds)))]}};
    if (i < on_duty) g.who.role = duties[size_t(one_of(std::ssize(duties)))].key;
    g.x = about(SPOTS[i].x, 1);
    g.z = about(SPOTS[i].y, 1);
    g.who.level = within(level - 2 + one_of(4), 1, 99);
    c.layout.push_back({.what = "m", .id = g.who.id, .x = g.x, .z = g.z});
    c.mobs.push_back(std::move(g));
  }
  for (const Wall& w : WALLS[modulo(variant, 3)]) c.layout.push_back({.what = "w", .x = w.x, .z = w.z, .turn = w.turn, .style = cyber});
  for (i64 i = 0; i < within(level / 30, 0, 3); ++i) {
    const double x = about(0, 8), z = about(-8, 4);
    c.layout.push_back({.what = "c", .x = x, .z = z});
  }
  for (i64 i = 0; i < 6; ++i) {
    const double x = i % 2 ? 16 : -16, z = -14 + 13 * double(i / 2);
    c.layout.push_back({.what = "d", .x = x, .z = z, .turn = one_of(4), .sort = DECOR[cyber][i]});
  }
  c.level = camps::level_of(c.mobs);
  c.power = camps::power(c.mobs);
  return c;
}

FortressTarget GameCamps::fortress(i64 level) const {
  FortressTarget f{.key = phrase("fg:%d", level), .owner = name_at(FORTRESS_NAMES, level), .game = true, .level = level};
  for (i64 v = 0; v < i64(Fortress::GATES); ++v) {
    f.gates[size_t(v)] = camp(within(level - 2 + 2 * v, 1, 99), v);
    f.power += f.gates[size_t(v)].power;
  }
  return f;
}

std::optional<CampTarget> GameCamps::camp(std::string_view key) const {
  const std::vector<i64> n = numbers_of(key, "g", 2);
  return n.empty() ? std::nullopt : std::optional(camp(n[0], n[1]));
}
std::optional<FortressTarget> GameCamps::fortress(std::string_view key) const {
  const std::vector<i64> n = numbers_of(key, "fg", 1);
  return n.empty() ? std::nullopt : std::optional(fortress(n[0]));
}

std::vector<std::pair<i64, i64>> GameCamps::fillers(i64 level, size_t found) {
  std::vector<std::pair<i64, i64>> all;
  for (i64 g = 0; found + all.size() < 3; ++g) all.emplace_back(within(within(level, 25, 99) - 2 + 3 * g - (g == 2 ? 3 : 0), 20, 99), g);
  return all;
}
std::vector<i64> GameCamps::fortress_fillers(i64 level, size_t found) {
  std::vector<i64> all;
  for (i64 g = 0; found + all.size() < 3; ++g) all.push_back(within(level - 3 + 3 * g, 35, 99));
  return all;
}

std::vector<std::string> camps::kinds_of(const std::vector<Guard>& mobs) {
  std::map<std::string, i64> highest;
  for (const Guard& g : mobs) highest[g.who.kind] = std::max(highest[g.who.kind], g.who.level);
  std::vector<std::pair<i64, std::string>> all;
  for (auto& [kind, level] : highest) all.emplace_back(-level, kind);
  std::sort(all.begin(), all.end());
  std::vector<std::string> kinds;
  for (auto& [level, kind] : all) if (kinds.size() < 6) kinds.push_back(kind);
  return kinds;
}
std::string camps::elements_of(const std::vector<Guard>& mobs) {
  std::string all;
  for (const Guard& g : mobs)
    for (const char e : std::string_view(kind_of(g.who.kind).elements)) if (all.find(e) == std::string::npos) all += e;
  return all;
}
