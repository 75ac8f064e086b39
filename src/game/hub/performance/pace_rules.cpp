#include "game/hub/performance/pace_rules.h"
#include <regex>
#include "engine/base/text.h"

namespace pace_rules {
namespace { constexpr double DOTS[] = {1, 0.85, 0.72, 0.6}, SETTLED = 20, WEIGHED = 40; }

Change judge(const Now& n) {
  if (n.clock <= SETTLED) return {};
  if (n.device != Device::COMPUTER) {
    if (n.pace < 26 && n.quality > 0) return {.quality = n.quality - 1};
    if (n.device == Device::BROWSER || n.quality > 0) return {};
    size_t step = 0;
    while (step + 1 < std::size(DOTS) && DOTS[step + 1] >= n.dots - 0.001) ++step;
    if (n.pace < 24 && step + 1 < std::size(DOTS)) return {.dots = DOTS[step + 1]};
    const bool fast = n.pace > 50 || (!n.fell_back && n.most > 0 && n.pace >= 0.95 * n.most);
    if (fast && step > 0) return {.dots = DOTS[step - 1]};
    return {};
  }
  if (n.steps_fixed) return {};
  if (n.pace < 45 && n.steps > 30) return {.steps = 30};
  const double most = n.most > 0 ? std::min(n.most, 100.0) : 100;
  if (n.steps < 60 && !n.fell_back && n.pace >= 0.95 * most && most > 45) return {.steps = 60};  // as fast as pictures may come
  return {};
}

bool is_held_back(double pace, double clock, double ratio, double best) {
  return ratio > 0 && pace < 50 && clock >= WEIGHED && (ratio > 3.5 || (ratio > 2.5 && ratio > 2 * best));
}
bool is_laptop(const std::string& processor, const std::string& adapter) {
  static const std::regex LAPTOP(R"(\d{4,5}(H|HX|HK|HS|U|P|Y|G\d)\b|Core\(TM\) Ultra \d+ \d{3}[HUV]|Ryzen AI|Laptop|Max-Q|Mobile)");
  return std::regex_search(processor + " " + adapter, LAPTOP);
}
std::string advice(int pace, bool laptop, bool windows) {
  if (laptop && windows)
    return phrase("Jocul merge cu %d cadre/s pentru că procesorul lucrează mult sub viteza lui, de obicei din cauza economisirii de energie. Pune laptopul la încărcător și alege în Windows: Setări > Sistem > Alimentare > Mod de alimentare: Cea mai bună performanță.",
                  pace);
  if (laptop)
    return phrase("Jocul merge cu %d cadre/s pentru că procesorul lucrează mult sub viteza lui, de obicei din cauza economisirii de energie. Pune laptopul la încărcător și alege profilul de energie Performanță.",
                  pace);
  if (windows)
    return phrase("Jocul merge cu %d cadre/s pentru că procesorul lucrează mult sub viteza lui. Alege în Windows: Setări > Sistem > Alimentare > Mod de alimentare: Cea mai bună performanță.",
                  pace);
  return phrase("Jocul merge cu %d cadre/s pentru că procesorul lucrează mult sub viteza lui. Alege profilul de energie Performanță.", pace);
}
}  // namespace pace_rules
