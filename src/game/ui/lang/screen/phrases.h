// A table of texts and what is said in their place, with places as in phrase(): "Nivel %d" matches "Nivel 12".
//
// A text that isn't there whole is taken apart at its places and separators and turned piece by piece. Where the table has %n for a
// %s, a name or somebody's own words stand, and stay as they are: "%s a intrat în grup." is "%n joined the group."
#pragma once
#include <unordered_set>
#include "engine/base/value.h"

/// Texts by texts, found without making a string.
struct TextHash {
  using is_transparent = void;
  size_t operator()(std::string_view s) const { return std::hash<std::string_view>()(s); }
};
using Texts = std::unordered_map<std::string, std::string, TextHash, std::equal_to<>>;

class Phrases {
 public:
  void load(const Map& table);
  bool empty() const { return exact.empty() && patterns.empty(); }
  std::string turned(std::string_view text);
  Texts shapes;         // what was turned already, with a mark for each row of digits: other numbers are only filled in
  std::string missing;  // a file that hears of Romanian texts without an entry; none when it is empty

 private:
  struct Entry {
    std::vector<std::string> pieces{};  // the text before, between and after the places
    std::string kinds{}, english{}, key{};  // key: the longest piece
    i64 weight = 0;
    bool generic = false;               // no letter outside its places
    bool encloses = false;              // a whole sentence, whatever its places hold
    u64 signs = 0;                      // of `key`: pairs of letters that the text must have, too
  };
  static std::string shape(std::string_view text);
  std::string turn(std::string_view s, int depth);
  std::string by_pattern(const Entry& e, std::string_view s, bool greedy, int depth, bool across = false);
  void note(std::string_view text, std::string_view result = {});

  Texts exact;
  std::vector<Entry> patterns;
  std::unordered_set<std::string> noted;
};
