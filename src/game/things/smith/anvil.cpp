#include "game/things/smith/anvil.h"
#include <algorithm>
#include "game/things/items/catalogue.h"

namespace anvil {
namespace {
constexpr i64 FARTHEST = 2000;                  // milliseconds; a click farther off belongs to no blow
constexpr i64 EARLY = 250, LATE = 30'000;       // milliseconds around the last blow in which an answer counts

i64 rolled(char kind, std::string_view id, Random& chance) { return items::roll_bonus(kind, items::level(id), chance.real()); }
}  // namespace

Beats schedule(const std::array<double, STRIKES - 1>& gaps) {
  Beats beats;
  double t = LEAD;
  for (size_t i = 0; i < STRIKES; ++i) {
    beats[i] = whole(t * 1000);
    if (i < gaps.size()) t += gaps[i];
  }
  return beats;
}
Beats schedule(Random& chance) {
  std::array<double, STRIKES - 1> gaps;
  for (double& gap : gaps) gap = chance.real(GAP_MIN, GAP_MAX);
  return schedule(gaps);
}
int grade(i64 offset) {
  const i64 off = std::abs(offset);
  return off <= PERFECT_MS ? 2 : off <= GOOD_MS ? 1 : 0;
}
double bonus(const Offsets& offsets) {
  double sum = 0;
  for (const i64 offset : offsets) sum += 0.5 * grade(offset);
  return std::min(sum, MAX_BONUS);
}
Offsets ok_offsets(const Value& from_screen) {
  Offsets safe;
  safe.fill(MISS);
  const List& sent = from_screen.list();
  for (size_t i = 0; i < std::min(sent.size(), STRIKES); ++i)
    if ((sent[i].as<i64>() || sent[i].as<double>()) && std::abs(sent[i].real()) < FARTHEST) safe[i] = whole(sent[i].real());
  return safe;
}
bool counts(i64 took, const Beats& beats) { return took >= beats.back() - EARLY && took <= beats.back() + LATE; }

Bonuses offer_all(std::string_view id, Random& chance) {
  std::string pool;
  for (const BonusKind& k : items::BONUS) pool += k.letter;
  Bonuses offer;
  for (size_t n = std::min(items::bonuses(id).size(), pool.size()); n; --n) {
    const size_t at = size_t(chance.whole(0, std::ssize(pool) - 1));
    offer.emplace_back(pool[at], rolled(pool[at], id, chance));
    pool.erase(at, 1);
  }
  return offer;
}
std::string offer_pool(std::string_view id, i64 row, int family) {
  const Bonuses has = items::bonuses(id);
  if (row < 0 || row >= std::ssize(has)) return {};
  std::string pool, narrow;
  const std::string_view elements = family == 1 ? items::EL_KEYS.substr(0, 4) : family == 2 ? items::EL_KEYS.substr(4) : "";
  for (const BonusKind& k : items::BONUS) {
    const auto same = std::find_if(has.begin(), has.end(), [&](auto& b) { return b.first == k.letter; });
    if (same != has.end() && same - has.begin() != row) continue;
    pool += k.letter;
    if (elements.find(k.letter) != elements.npos) narrow += k.letter;
  }
  return narrow.empty() ? pool : narrow;
}
Bonuses offer_one(std::string_view id, i64 row, int family, Random& chance) {
  const std::string pool = offer_pool(id, row, family);
  if (pool.empty()) return {};
  const char kind = pool[size_t(chance.whole(0, std::ssize(pool) - 1))];
  Bonuses offer = items::bonuses(id);
  offer[size_t(row)] = {kind, rolled(kind, id, chance)};
  return offer;
}
std::vector<std::string> said(const Bonuses& bonuses) {
  std::vector<std::string> lines;
  for (auto& [kind, value] : bonuses) lines.push_back(items::bonus_text(kind, value));
  return lines;
}
}  // namespace anvil
