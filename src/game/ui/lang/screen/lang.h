// The game's texts are Romanian where they are written; here they become English at the moment they are shown.
//
// lang/en.json maps Romanian texts to English ones, with places as in fill(): "Nivel %d" matches "Nivel 12". A text that isn't
// there whole is taken apart at its places and separators and translated piece by piece. Where the English has %n for a %s, a name
// or somebody's own words stand, and stay as they are: "%s a intrat în grup." is "%n joined the group."
#pragma once
#include <unordered_set>
#include "engine/base/arguments.h"
#include "engine/files/program.h"
#include "engine/files/settings.h"

class Lang {
 public:
  Lang(const ProgramFiles& files, SettingsFile& settings, const Arguments& arguments);

  /// Reads the table and the choice anew: --lang=, the player's settings, or the system's language.
  void setup();
  /// "en", or anything else for Romanian. `keep` writes the choice into the settings.
  void choose(std::string_view locale, bool keep = false);
  std::string t(std::string_view text);
  bool on = false;  // English is chosen

  void load(const Map& table);
  static std::string shape(std::string_view text);  // each row of digits as one marker

 private:
  struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view s) const { return std::hash<std::string_view>()(s); }
  };
  using Texts = std::unordered_map<std::string, std::string, Hash, std::equal_to<>>;
  struct Entry {
    std::vector<std::string> pieces{};  // the text before, between and after the places
    std::string kinds{}, english{}, key{};  // key: the longest piece
    i64 weight = 0;
    bool generic = false;               // no letter outside its places
    bool encloses = false;              // a whole sentence, whatever its places hold
    u64 signs = 0;                      // of `key`: pairs of letters that the text must have, too
  };
  std::string turn(std::string_view s, int depth);
  std::string by_pattern(const Entry& e, std::string_view s, bool greedy, int depth, bool across = false);
  void note(std::string_view text, std::string_view result = {});

  const ProgramFiles& files;
  SettingsFile& settings;
  const Arguments& arguments;
  Texts exact, cache, shapes;
  std::vector<Entry> patterns;
  std::string miss_file;
  std::unordered_set<std::string> noted;
};
