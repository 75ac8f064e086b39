#include "game/things/runes/runes.h"
#include <algorithm>
#include "engine/base/text.h"
#include "game/things/items/identifier.h"

namespace runes {
namespace {
// clang-format off
constexpr Engraving ENGRAVINGS[] = {
    {"fo", "Runa Focului", "Foc", {1.0, 0.42, 0.1}, "rn_fo", "loviturile aprind uneori ținta (arsură)"},
    {"gh", "Runa Gheții", "Gheață", {0.5, 0.86, 1.0}, "rn_gh", "loviturile o încetinesc uneori"},
    {"fu", "Runa Furtunii", "Furtună", {1.0, 0.9, 0.4}, "rn_fu", "uneori un fulger sare la un dușman de alături"},
    {"sa", "Runa Sângelui", "Sânge", {0.92, 0.06, 0.16}, "rn_sa", "fiecare lovitură îți dă înapoi puțină viață"},
    {"px", "Cipul Pixel", "Pixel", {1.0, 0.22, 0.85}, "cp_px", "uneori lovitura se sparge în pixeli care-i lovesc și pe cei de lângă"},
    {"gl", "Cipul Glitch", "Glitch", {0.15, 1.0, 0.92}, "cp_gl", "uneori lovitura se repetă, ca un ecou"},
    {"la", "Cipul Laser", "Laser", {0.55, 1.0, 0.18}, "cp_la", "uneori lovitura străpunge și-l atinge pe cel din spatele țintei"},
    {"vi", "Cipul Virus", "Virus", {0.62, 0.25, 1.0}, "cp_vi", "uneori ținta e infectată, iar boala sare la un vecin"},
    {"lu", "Runa Lunii", "Lună", {0.65, 0.55, 1.0}, "rn_lu", "uneori țintuiește ținta pentru 1,2 s; cel mult o dată la 3 s"},
    {"so", "Runa Soarelui", "Soare", {1.0, 0.78, 0.35}, "rn_so", "uneori marchează ținta: primește cu 8% mai multe daune timp de 3 s"},
    {"sc", "Runa Scânteii", "Scânteie", {1.0, 0.73, 0.22}, "", "+1 daună la o lovitură normală contra monștrilor, cel mult o dată la 3 s; nu formează hibrizi"},
    {"li", "Runa Licărului", "Licăr", {0.25, 0.95, 0.88}, "", "+1 viață la o lovitură normală contra monștrilor, cel mult o dată la 3 s; nu formează hibrizi"},
};
constexpr std::string_view CHIPS[] = {"px", "gl", "la", "vi"};                                  // wire order
constexpr std::string_view WIRE_RUNES[] = {"fo", "gh", "fu", "sa", "sc", "li", "lu", "so"};
struct Hybrids { std::string_view rune; const char* with[4]; };  // by the chips' order
constexpr Hybrids HYBRIDS[] = {
    {"lu", {"Stele căzătoare", "Ecoul Lunii", "Secera nopții", "Vis rătăcitor"}},
    {"so", {"Semințe de lumină", "Răsărit dublu", "Raza Sânzienelor", "Lumina călătoare"}},
    {"fo", {"Ploaie de pixeli", "Flacără coruptă", "Lancea solară", "Ciuma de jar"}},
    {"gh", {"Grindină de cristal", "Îngheț corupt", "Raza polară", "Ger contagios"}},
    {"fu", {"Furtună de biți", "Fulger fantomă", "Arc de plasmă", "Supratensiune"}},
    {"sa", {"Sânge digital", "Ecou sângeriu", "Lama de sânge", "Molima"}},
};
// clang-format on
/// What a hybrid adds to its skill, by its rune and by its chip.
constexpr std::pair<std::string_view, const char*> DOES[] = {
    {"lu", "țintuiește scurt, cel mult o dată la 3 s"}, {"so", "marchează ținta pentru daune suplimentare"}, {"fo", "arde"}, {"gh", "încetinește și uneori îngheață"},
    {"fu", "amețește, cu fulgere"}, {"sa", "îți dă viață din daune"}, {"px", "după lovitură, o ploaie de cuburi cade peste zonă"},
    {"gl", "skill-ul se repetă după o clipă, ca o copie coruptă"}, {"la", "raze care străpung tot ce e în linie"}, {"vi", "ținta e infectată, iar boala sare din dușman în dușman"}};
constexpr i64 NO_SKILL = 15;  // in a packed number

/// Its place from 1 on; 0 when it isn't there.
size_t place(const auto& keys, std::string_view key) {
  const auto at = std::find(std::begin(keys), std::end(keys), key);
  return at == std::end(keys) ? 0 : size_t(at - std::begin(keys)) + 1;
}
std::string_view at_place(const auto& keys, size_t place) { return place >= 1 && place <= std::size(keys) ? keys[place - 1] : std::string_view(); }
std::string part(std::string_view rune, std::string_view chip, i64 skill) {
  if (rune.empty() && chip.empty()) return {};
  const auto key = [](std::string_view k) { return k.empty() ? std::string("--") : std::string(k); };
  return "~" + key(rune) + key(chip) + (skill >= 0 && skill <= 9 ? std::to_string(skill) : "-");
}
}  // namespace

const Engraving* find(std::string_view key) {
  const auto found = std::find_if(std::begin(ENGRAVINGS), std::end(ENGRAVINGS), [&](const Engraving& e) { return e.key == key; });
  return found == std::end(ENGRAVINGS) ? nullptr : found;
}

Engraved of(std::string_view id) {
  const std::string_view part = items::runes_part(id);
  if (part.size() < 6) return {};
  return {at_place(WIRE_RUNES, place(WIRE_RUNES, part.substr(1, 2))), at_place(CHIPS, place(CHIPS, part.substr(3, 2))),
          part[5] >= '0' && part[5] <= '9' ? part[5] - '0' : -1};
}
std::string make(std::string_view id, std::string_view rune, std::string_view chip, i64 skill) {
  return std::string(id.substr(0, id.find('~'))) + part(rune, chip, skill);
}
std::string_view hybrid_name(std::string_view rune, std::string_view chip) {
  const size_t c = place(CHIPS, chip);
  for (const Hybrids& h : HYBRIDS) if (c && h.rune == rune) return h.with[c - 1];
  return {};
}
std::string does(std::string_view rune, std::string_view chip) {
  if (hybrid_name(rune, chip).empty()) return {};
  const auto of = [](std::string_view sign) { return std::find_if(std::begin(DOES), std::end(DOES), [&](auto& row) { return row.first == sign; })->second; };
  return phrase("Skill-ul ales %s; %s.", of(rune), of(chip));
}
std::vector<std::string> described(std::string_view id) {
  const Engraved on = of(id);
  const Engraving *rune = find(on.rune), *chip = find(on.chip);
  if (const std::string_view hybrid = hybrid_name(on.rune, on.chip); !hybrid.empty())
    return {phrase("%s (%s + %s)", hybrid, rune->short_name, chip->short_name)};
  std::vector<std::string> lines;
  for (const Engraving* e : {rune, chip}) if (e) lines.push_back(e->name);
  if (rune && rune->starter()) lines.push_back(rune->plain);
  return lines;
}

u16 pack(std::string_view id) {
  const Engraved on = of(id);
  const size_t r = place(WIRE_RUNES, on.rune), c = place(CHIPS, on.chip), skill = size_t(on.skill < 0 ? NO_SKILL : on.skill);
  return u16((r & 7) | c << 3 | skill << 6 | (r >> 3) << 10);
}
std::string unpack(u16 number) {
  const i64 skill = (number >> 6) & 15;
  return part(at_place(WIRE_RUNES, size_t((number & 7) | ((number >> 10) & 1) << 3)), at_place(CHIPS, size_t((number >> 3) & 7)), skill);
}
}  // namespace runes
