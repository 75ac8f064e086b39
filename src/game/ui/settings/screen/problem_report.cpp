#include "game/ui/settings/screen/problem_report.h"
#include "engine/base/machine.h"
#include "engine/base/text.h"
#include "game/hub/regions/programs.h"
#include "game/hub/screen/screen.h"
#include "game/ui/hud/screen/hud.h"

static bool plain(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_' || c == '.' || c == '~'; }
/// As a part of an address: all but letters, digits and four signs by their numbers.
static std::string in_address(std::string_view text) {
  std::string out;
  for (const char c : text) out += plain(c) ? std::string(1, c) : "%" + upper(hex(&c, 1));
  return out;
}

std::string problem_page(const Screen& s) {
  Map about{{"platform", this_machine().system}, {"fps", i64(s.hud->frames_a_second())}};
  const Value version = s.main.files.read_json("version.json");
  const Value& code = version["code"];
  if (version.as<Map>()) about["version"] = code.none() ? "" : code.as<std::string>() ? code.text() : to_json(code);
  if (const Player* me = s.player) {
    const vec3 at = me->position();
    const auto tenth = [](double metres) { return std::round(metres * 10) / 10; };
    about["x"] = tenth(at.x);
    about["y"] = tenth(at.y);
    about["z"] = tenth(at.z);
    about["map"] = regions::region_of(s.main.world.ground, at, regions::MAIN);
  }
  return "/ajutor/raporteaza#report=" + in_address(to_json(about));
}
