// Server: fights that somebody may watch later, a file for each: "autobattles/ana_0_12.json". Who is deleted leaves none.
#pragma once
#include "engine/base/tasks.h"
#include "game/camps/bands/replay.h"

class Main;

class ReplayFiles {
 public:
  ReplayFiles(Main& main, std::string folder);
  void keep(const std::string& key, i64 n, std::string text) const;  // text: `to_json(replay.written())`, which a worker had better do
  void drop(const std::string& key, i64 n) const;                    // from any thread
  Later<std::optional<Replay>> read(const std::string& key, i64 n) const;

 private:
  std::string name(const std::string& key, i64 n) const;
  Main& main;
  const std::string folder;
};
