// What a newcomer is taught, one card after another, and the tips that come later, each when it is of use.
#pragma once
#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Keys;
class Screen;
struct ClassRow;

/// A text in which the names of keys stand between two of these: they are drawn as caps.
constexpr char KEY_SIGN = '\1';

struct Taught {
  const char* words;
  std::array<const char*, 4> keys{};  // the actions whose keys fill its places
  std::string told(const Keys& keys) const;
};

struct Lesson {
  enum Deed { WALK, LOOK, TARGET, STRIKE, CHAIN, COMBO, SHIELD, SKILL, KILL, BAG, MAP, CAPTAIN } deed;
  const char *id, *label;
  Taught taught;
  enum Arm { ANY, CLOSE, FAR } arm = ANY;
  std::string_view classes{};         // their keys; none: all learn it
};
/// In their order, for a class that fights from afar now or doesn't.
std::vector<const Lesson*> lessons_of(std::string_view klass, bool far);

struct Tip {
  const char* id;
  int level;                          // from which it is of use,
  bool (*due)(const Screen& screen);  // and when; null: from then on
  Taught taught;
};
extern const std::span<const Tip> TIPS;
bool low_life(const Screen& screen);
