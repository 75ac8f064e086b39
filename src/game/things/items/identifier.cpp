#include "game/things/items/identifier.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "engine/base/text.h"

namespace items {
const std::array<BonusKind, 15> BONUS{{
    {'h', "Viață", "+", "", 20, 9},
    {'a', "Daune", "+", "%", 3, 0.35},
    {'c', "Lovitură critică", "", "% șansă", 2, 0.18},
    {'d', "Apărare", "+", "", 2, 0.6},
    {'s', "Viteză de mers", "+", "%", 2, 0.15},
    {'e', "Energie", "+", "%/s", 5, 0.5},
    {'b', "Daune contra căpeteniilor", "+", "%", 4, 0.45},
    {'N', "Puternic contra Întunericului", "+", "%"},
    {'P', "Puternic contra Pământului", "+", "%"},
    {'A', "Puternic contra Apei", "+", "%"},
    {'V', "Puternic contra Văzduhului", "+", "%"},
    {'O', "Puternic contra Oțelului", "+", "%"},
    {'M', "Puternic contra Mutanților", "+", "%"},
    {'L', "Puternic contra Plasmei", "+", "%"},
    {'C', "Puternic contra Codului", "+", "%"},
}};

namespace {
constexpr char SLOT_MARK = 'X';
constexpr std::string_view FIFTH = "X1";

bool against_element(char kind) { return EL_KEYS.find(kind) != EL_KEYS.npos; }
std::string_view before(std::string_view text, char mark) { return text.substr(0, text.find(mark)); }
std::string_view after(std::string_view text, char mark) {
  const size_t at = text.find(mark);
  return at == text.npos ? std::string_view() : text.substr(at + 1);
}

/// Its digits, whatever stands between them; a minus counts before the first. Too many give the greatest number there is.
i64 digits(std::string_view text) {
  i64 n = 0;
  bool negative = false, begun = false;
  for (const char c : text) {
    if (c == '-' && !begun) negative = true;
    if (c < '0' || c > '9') continue;
    begun = true;
    if (__builtin_mul_overflow(n, 10, &n) || __builtin_add_overflow(n, c - '0', &n)) return negative ? -INT64_MAX : INT64_MAX;
  }
  return negative ? -n : n;
}
std::string_view head(std::string_view id) { return before(before(id, '~'), '#'); }
std::vector<std::string_view> bonus_pieces(std::string_view id) { return split(after(before(id, '~'), '#'), '.'); }
std::string fifth_place(const Bonuses& bonuses) { return bonuses.empty() ? "#X1" : ".X1"; }
}  // namespace

const BonusKind* bonus_kind(char letter) {
  const auto found = std::find_if(BONUS.begin(), BONUS.end(), [&](const BonusKind& k) { return k.letter == letter; });
  return found == BONUS.end() ? nullptr : &*found;
}

std::string_view base(std::string_view id) { return id.substr(0, id.find_first_of("+*#~")); }
i64 plus(std::string_view id) { return digits(before(after(head(id), '+'), '*')); }
i64 step(std::string_view id) { return std::clamp<i64>(plus(id), 0, STEP_MAX); }
i64 evo(std::string_view id) { return std::clamp<i64>(digits(after(head(id), '*')), 0, EVO_MAX); }
Bonuses bonuses(std::string_view id) {
  Bonuses all;
  for (const std::string_view piece : bonus_pieces(id)) {
    if (piece.size() < 2 || piece[0] == SLOT_MARK || u8(piece[0]) > 127) continue;
    const auto same = std::find_if(all.begin(), all.end(), [&](auto& b) { return b.first == piece[0]; });
    const i64 value = digits(piece.substr(1));
    if (same == all.end()) all.emplace_back(piece[0], value);
    else same->second = value;
  }
  return all;
}
bool has_slot5(std::string_view id) {
  const auto pieces = bonus_pieces(id);
  return contains(pieces, FIFTH);
}
std::string_view runes_part(std::string_view id) { return id.substr(std::min(id.find('~'), id.size())); }

std::string make_id(std::string_view base, i64 plus, i64 evo, std::string_view bonus_part, std::string_view rune_part) {
  std::string id(base);
  if (plus > 0) id += "+" + std::to_string(plus);
  if (evo > 0) id += "*" + std::to_string(evo);
  return id.append(bonus_part).append(rune_part);
}
std::string bonus_str(const Bonuses& bonuses) {
  std::string text;
  for (auto& [kind, value] : bonuses) text += (text.empty() ? "#" : ".") + std::string(1, kind) + std::to_string(value);
  return text;
}
std::string bonus_keep(std::string_view id) {
  const Bonuses all = bonuses(id);
  return bonus_str(all) + (has_slot5(id) ? fifth_place(all) : "");
}
std::string with_bonuses(std::string_view id, const Bonuses& bonuses, bool open5) {
  const bool fifth = open5 || has_slot5(id);
  return std::string(head(id)) + bonus_str(bonuses) + (fifth ? fifth_place(bonuses) : "") + std::string(runes_part(id));
}

i64 bonus_at(char kind, i64 level, double t) {
  const BonusKind* k = bonus_kind(kind);
  if (!k) return 1;
  const i64 value = nearest((k->size + k->growth * double(level)) * t);
  return against_element(kind) ? std::max<i64>(1, value) : value;
}
std::pair<i64, i64> bonus_range(char kind, i64 level) { return {bonus_at(kind, level, 0.5), bonus_at(kind, level, 1)}; }
i64 roll_bonus(char kind, i64 level, double draw) {
  return bonus_at(kind, level, 0.5 + 0.5 * draw * draw * (against_element(kind) ? draw : 1));
}
std::string bonus_text(char kind, i64 value) {
  const BonusKind* k = bonus_kind(kind);
  return k ? std::string(k->name) + " " + k->before + std::to_string(value) + k->after : std::string(1, kind) + " " + std::to_string(value);
}
}  // namespace items
