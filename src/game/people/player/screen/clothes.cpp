#include "game/people/player/screen/clothes.h"
#include <map>
#include <sstream>
#include "engine/files/program.h"

const Clothes& Clothes::of(const ProgramFiles& files, const std::string& outfit) {
  static const auto all = [&] {
    std::map<std::string, Clothes> read;
    std::istringstream lines(files.read("assets/clothes.txt").text);
    for (std::string name; lines >> name;) {
      Clothes& c = read[name];
      lines >> c.back.z >> c.shoulder.x >> c.shoulder.y >> c.shoulder.z;
      for (float& z : c.breast) lines >> z;
    }
    return read;
  }();
  static const Clothes bare;
  const auto found = all.find(outfit);
  return found == all.end() ? bare : found->second;
}
