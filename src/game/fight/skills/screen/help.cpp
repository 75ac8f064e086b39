#include "game/fight/skills/screen/help.h"
#include "engine/base/text.h"

namespace {
constexpr std::pair<const char*, double SkillRow::*> PLACES[] = {
    {"mult", &SkillRow::mult}, {"speed", &SkillRow::speed}, {"burst", &SkillRow::burst}, {"radius", &SkillRow::radius}, {"seconds", &SkillRow::seconds}, {"hold", &SkillRow::hold},
    {"dist", &SkillRow::dist}, {"part", &SkillRow::part}, {"delay", &SkillRow::delay}, {"reach", &SkillRow::reach}, {"aim", &SkillRow::aim}};
}

std::string help_of(const UI& ui, const SkillRow& skill) {
  std::string line = ui.t(skill.tip);
  for (auto [name, value] : PLACES) {
    const double x = skill.*value;
    std::string number = x == std::floor(x) ? phrase("%d", whole(x)) : phrase("%.1f", x);
    if (!ui.L.on) number = replaced(number, ".", ",");
    line = replaced(replaced(line, phrase("{%s}", name), number), phrase("{%s%%}", name), phrase("%d%%", nearest(100 * x)));
  }
  return line;
}
