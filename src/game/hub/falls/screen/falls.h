// A player's program that ended without passing through its own end has fallen: killed by the system, taken down by the graphics driver,
// or by a fault of ours. Its next start tells whoever runs the server what it was doing, and after two falls in a row clears what could
// make it fall again.
#pragma once
#include <filesystem>
#include <string>
#include <vector>
#include "engine/base/arguments.h"
#include "engine/base/tasks.h"

class Screen;

class Falls {
 public:
  /// Before anything of the world is there: a fall while it is made must not keep the report of the one before.
  /// `adapter`: what draws the picture.
  Falls(const Arguments& args, std::filesystem::path folder, const std::string& adapter);
  ~Falls();

  void frame(Screen& screen, double dt);

  /// Of the log of the run that fell: what went wrong, and its last lines.
  static std::string log_part(const std::filesystem::path& log, const std::string& adapter);
  /// Counts this fall; what was cleared, from the second in a row on.
  static std::vector<std::string> repair(const std::filesystem::path& folder, i64& falls);
  /// The new host that a notice of the update service names; empty when it names none.
  static std::string moved_to(const std::string& notice, const std::string& now);

 private:
  std::string tell_of(const std::string& stages, const std::string& adapter);
  void tell_early(const std::string& text);
  void mend();
  void choose_picture(bool fell);             // on a phone
  void tell_server(Screen& screen);
  void note_second(const Screen& screen);
  static Task<> look_for_move(Screen& screen);

  const Arguments& args;
  const std::filesystem::path folder;
  std::string report;                         // for the game's server; empty: nothing to tell, or the update service has it
  Later<bool> told;                           // whether it has
  bool telling = false, phone_safe = false, quality_fell = false;
  bool in_world = false, cleared = false, held = false;
  double time = 0, next_second = 1;
  i64 frames = 0, frames_before = 0;
};
