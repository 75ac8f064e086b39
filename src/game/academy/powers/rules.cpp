#include "game/academy/powers/rules.h"
#include "engine/base/contains.h"
#include <algorithm>

namespace {
constexpr double REPORTED = 12;   // seconds before his death
constexpr size_t REPORT_ROWS = 4;
constexpr double HURT = 5;        // seconds without a blow

constexpr struct { const char *move, *word; } MOVE_WORDS[] = {
    {"bite", "mușcături"}, {"slash", "tăieturi"}, {"backslash", "tăieturi"}, {"thrust", "împunsături"}, {"punch", "pumni"},
    {"punch2", "pumni"}, {"charge", "șarje"}, {"claw", "gheare"}, {"spit", "scuipături"}, {"cast", "vrăji"},
    {"shoot", "săgeți"}, {"smash", "izbituri"}, {"stomp", "călcături"}, {"breath", "suflări"},
};
const char* word_of(std::string_view move) {
  for (const auto& [of, word] : MOVE_WORDS) if (move == of) return word;
  return "lovituri";
}
bool is_number(std::string_view text) {  // as screens write them: "-123.4"
  if (text.starts_with('-')) text.remove_prefix(1);
  const bool has_digits = text.find_first_of("0123456789") != text.npos;
  return has_digits && text.find_first_not_of("0123456789.") == text.npos && std::count(text.begin(), text.end(), '.') <= 1;
}
}  // namespace

std::string powers::choose(std::vector<std::string>& eq, std::string_view what, const std::string& power, const graph::Levels& levels, bool at_terminal) {
  if (!graph::power(power)) return {};
  if (!at_terminal) return "Puterile se schimbă doar lângă un terminal al Academiei, în piața Districtului 77.";
  if (what == "uneq") {
    std::erase(eq, power);
    return {};
  }
  if (!graph::unlocked(levels.lv, power)) return "Puterea nu e deblocată încă.";
  if (contains(eq, power)) return {};
  std::vector<std::string> now = graph::active(levels.lv, eq, levels.slots);
  if (std::ssize(now) >= levels.slots) return phrase("Toate cele %d sloturi sunt ocupate: scoate întâi o putere.", levels.slots);
  now.push_back(power);
  eq = std::move(now);
  return {};
}
std::vector<std::string> powers::working(const PowerChoice& choice, const graph::Levels& levels, i64 level) {
  return level < LEVEL ? std::vector<std::string>() : graph::active(levels.lv, choice.eq, levels.slots);
}
std::string powers::no_jump(i64 now, i64 last, bool in_district, bool dead, double since_hurt) {
  if (!in_district) return "Saltul de rețea merge doar în Districtul 77.";
  if (const i64 left = last + JUMP_EVERY - now; left > 0) return phrase("Saltul de rețea se reîncarcă: încă %d:%02d.", left / 60, left % 60);
  return dead || since_hurt < HURT ? "Nu poți sări în luptă." : "";
}
std::optional<vec2> powers::pin_at(std::string_view text) {
  const auto parts = split(text, ',');
  if (parts.size() != 2 || !is_number(parts[0]) || !is_number(parts[1])) return {};
  return vec2(to_real(parts[0]), to_real(parts[1]));
}

s_power_report powers::report(const std::deque<Wounds::Taken>& log, double now) {
  struct Foe { s_power_report::Row row; std::vector<std::pair<const char*, int>> words; };
  std::vector<Foe> foes;
  s_power_report r;
  for (const Wounds::Taken& blow : log) {
    if (blow.by.empty() || now - blow.at > REPORTED) continue;
    auto foe = std::find_if(foes.begin(), foes.end(), [&](const Foe& f) { return f.row.by == blow.by; });
    if (foe == foes.end()) foe = foes.insert(foe, {.row = {.by = blow.by}});
    ++foe->row.blows;
    foe->row.damage += blow.damage;
    r.total += blow.damage;
    const std::string_view word = word_of(blow.move);
    auto known = std::find_if(foe->words.begin(), foe->words.end(), [&](const auto& w) { return std::string_view(w.first) == word; });
    if (known == foe->words.end()) known = foe->words.insert(known, {word.data(), 0});
    ++known->second;
  }
  for (Foe& f : foes) {
    f.row.word = std::max_element(f.words.begin(), f.words.end(), [](const auto& a, const auto& b) { return a.second < b.second; })->first;
    r.rows.push_back(std::move(f.row));
  }
  std::stable_sort(r.rows.begin(), r.rows.end(), [](const auto& a, const auto& b) { return a.damage > b.damage; });
  r.rows.resize(std::min(r.rows.size(), REPORT_ROWS));
  return r;
}
