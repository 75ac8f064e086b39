// Server: the road of every character through the game, for those who run it: when he comes and goes, rises, falls, and when he does a
// big thing for the first time. One line of JSON for each moment, in the data folder's stats/. Nobody's name stands there.
//
//   journey(p, "saga", {{"s", 3}});
//   journey_first(p, "mount");        // once for each character
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/shared.h"
#include "engine/base/tasks.h"
#include "engine/base/value.h"

class Main;
class Player;

/// `own`: what only this moment has; the keys that every line has stay as they are.
void journey(const Player& p, std::string_view event, Map own = {});
void journey_first(const Player& p, std::string_view thing, Map own = {});

/// What this program's files in a shared data folder are called: "main", "jungla1".
std::string program_name(const Main& main);

class Journey {
 public:
  explicit Journey(Main& main);
  void note(const Player& p, std::string_view event, const Map& own);
  void first(const Player& p, std::string_view thing, const Map& own);
  /// "vale@-1,1": the land, and the square of 32 m there.
  std::string place(const Player& p) const;
  /// What stands for a character in all files of one data folder.
  static std::string hidden_id(std::string_view salt, std::string_view account, i64 slot);

  Tasks tasks;

 private:
  struct Line { std::string file, text; };
  bool counts(const Player& p) const;
  void flush();
  Task<> append(std::string file, std::vector<Line> lines);
  Task<> write_firsts();

  Main& main;
  const std::string program, firsts_file;  // program: in file names
  std::string salt;
  std::vector<Line> lines;    // that aren't written yet
  std::map<std::string, Shared<std::vector<std::string>>> firsts;  // by hidden id
  bool firsts_changed = false, writes_firsts = false, ended = false;
  double flushed_at = 0;      // on the hub's clock
};
