// The game's texts are Romanian where they are written; here they become what a player reads, at the moment they are shown: in his
// language (lang/en.json), for his hands (lang/fingers.json: in place of texts that name keys or a mouse), with numbers easy to read.
#pragma once
#include <optional>
#include "engine/base/arguments.h"
#include "engine/files/program.h"
#include "engine/files/settings.h"
#include "game/ui/lang/screen/phrases.h"

class Lang {
 public:
  Lang(const ProgramFiles& files, SettingsFile& settings, const Arguments& arguments);

  /// Reads the table and the choice anew: --lang=, the player's settings, or the system's language.
  void setup();
  /// "en", or anything else for Romanian. `keep` writes the choice into the settings.
  void choose(std::string_view locale, bool keep = false);
  void load(const Map& table) { english.load(table); cache.clear(); }
  void load_fingers();
  /// Sums of kreds and experience come plain, the server's too; here they get their signs between thousands.
  std::string t(std::string_view text);
  std::string grouped(i64 number) const { return grouped(std::to_string(number)); }  // "2.000.000", in English "2,000,000"
  bool on = false;  // English is chosen

 private:
  std::string grouped(std::string digits) const;
  std::string sums(std::string text) const;

  const ProgramFiles& files;
  SettingsFile& settings;
  const Arguments& arguments;
  Phrases english;
  std::optional<Phrases> fingers;
  Texts cache;
};
