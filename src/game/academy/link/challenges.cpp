#include "game/academy/link/challenges.h"
#include "engine/base/clock.h"
#include "game/academy/link/platform.h"

namespace academy {
namespace {
constexpr size_t MOST_LISTED = 200;
i64 tier_of(const Value& challenge) { return std::clamp<i64>(challenge["tier"].whole(1), 0, 5); }
bool is_code(std::string_view part, size_t least, size_t most) {
  const auto fits = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); };
  return part.size() >= least && part.size() <= most && std::all_of(part.begin(), part.end(), fits);
}
/// "2026-01-01T00:00:00": its clock time is read as UTC, wherever it was written.
i64 read_date(std::string_view text) {
  int n[6] = {};
  constexpr std::string_view FORM = "dddd-dd-ddTdd:dd:dd";
  if (text.size() != FORM.size()) return 0;
  for (size_t i = 0, part = 0; i < FORM.size(); ++i) {
    const char c = text[i];
    if (FORM[i] == 'd' ? c < '0' || c > '9' : FORM[i] == 'T' ? c != 'T' && c != ' ' : c != FORM[i]) return 0;
    if (FORM[i] == 'd') n[part] = n[part] * 10 + (c - '0');
    else ++part;
  }
  return unix_of({n[0], n[1], n[2], n[3], n[4], n[5], 0});
}
}  // namespace

std::vector<Challenge> trimmed(const Value& listed, const Platform& platform) {
  std::vector<Challenge> all;
  for (const Value& one : listed.list()) {
    if (!one.as<Map>()) continue;
    if (all.size() == MOST_LISTED) break;
    Challenge& c = all.emplace_back();
    from_value(one, c);
    c.locked.clear();
    if (c.url && !platform.url_ok(one["url"].text())) c.url.reset();
  }
  return all;
}

void mask(std::vector<Challenge>& all, i64 signal) {
  int number = 0;
  for (Challenge& c : all) {
    if (c.tier <= signal && !c.game_verified) continue;
    c = {
        .slug = phrase("~%d", ++number),
        .name = c.name,
        .category = c.category,
        .tier = c.tier,
        .solved = c.solved,
        .locked = c.game_verified ? "world" : "signal",
    };
  }
}

Reach reach_of(const Value& listed) {
  Reach reach;
  for (const Value& c : listed.list())
    if (c.as<Map>()) reach[cut(c["slug"].text(), 80)] = c["game_verified"].flag() ? IN_WORLD : tier_of(c);
  return reach;
}

Standing rebuilt(Standing s, const Value& answer, i64 now) {
  const std::map<std::string, Standing::Solve> before = std::move(s.detail);
  s.solved.clear();
  s.detail.clear();
  s.totals = {};
  for (const Value& c : answer["challenges"].list()) {
    const std::string slug = cut(c["slug"].text(), 80), category = cut(c["category"].text(), 24);
    if (const int branch = branch_of(category); branch >= 0) ++s.totals[branch];
    if (slug.empty() || !c["solved"].flag()) continue;
    i64 at = when(c["solved_at"]);
    if (const auto old = before.find(slug); !at) at = old != before.end() ? old->second.at : s.version ? now : 0;
    s.solved.push_back(slug);
    Standing::Solve& solve = s.detail[slug] = {category, tier_of(c), std::max<i64>(0, c["points"].whole()), {}, at};
    if (const Value& solvers = c["solves"]; !solvers.none()) solve.solvers = std::max<i64>(0, solvers.whole());
  }
  const Value& profile = answer["profile"];
  if (profile.as<Map>()) s.points = std::max<i64>(0, profile["points"].whole());  // without one he keeps what he had
  s.claimed = profile["claimed"].flag();
  s.display_name = cut(profile["display_name"].text(), 80);
  s.version = 1;
  return s;
}

i64 when(const Value& at) {
  constexpr double MILLISECONDS = 100'000'000'000;  // more than this many seconds lie far in the future
  if (at.as<i64>() || at.as<double>()) return std::max<i64>(0, whole(at.real() > MILLISECONDS ? at.real() / 1000 : at.real()));
  std::string text(trim(at.text()));
  if (text.empty()) return 0;
  if (text.find_first_not_of("0123456789.") == text.npos) return when(to_real(text));
  std::erase(text, 'Z');
  return std::max<i64>(0, read_date(cut(text.substr(0, text.find('+')), 19)));
}

bool is_flag(std::string_view flag) {
  constexpr std::string_view BEGINS = "V77UL{";
  if (!flag.starts_with(BEGINS) || !flag.ends_with("}")) return false;
  const std::string_view inside = flag.substr(BEGINS.size(), flag.size() - BEGINS.size() - 1);
  return !inside.empty() && length(inside) <= 140 && inside.find_first_of("{} \t\r\n\v\f") == inside.npos;
}
std::string link_code(std::string_view typed) {
  const std::string code = cut(upper(trim(typed)), 20);
  const auto parts = split(code, '-');
  return parts.size() == 3 && is_code(parts[0], 2, 6) && is_code(parts[1], 4, 4) && is_code(parts[2], 4, 4) ? code : "";
}
std::optional<Try> read_try(std::string_view sent) {
  const size_t bar = sent.find('|');
  if (bar == sent.npos) return {};
  return Try{cut(trim(sent.substr(0, bar)), 80), cut(trim(sent.substr(bar + 1)), 160)};
}
}  // namespace academy
