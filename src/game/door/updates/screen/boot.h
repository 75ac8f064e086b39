// What a player sees while his program brings itself up to date, before the world is there.
#pragma once
#include "engine/base/loop.h"
#include "game/door/screen/load_screen.h"
#include "game/door/updates/update_step.h"
#include "game/ui/screen/ui.h"

class Boot {
 public:
  Boot(const Arguments& args, std::filesystem::path folder, Window& window);

  enum End : u8 { WORLD, NEWER, CLOSED, BROKEN };  // NEWER: a newer program waits to be started; BROKEN: it was put together wrongly
  End run();
  Updates updates;

 private:
  static Task<> begin(Boot& boot);
  static Task<> get_world(Boot& boot);   // of a build that came without
  static Task<> get_models(Boot& boot);
  static Task<bool> again(Boot& boot);   // what he chose once it has failed
  void show(std::unique_ptr<LoadScreen> next);

  Window& window;
  Store data;
  SettingsFile settings;
  UI ui;
  std::unique_ptr<LoadScreen> loading;
  std::optional<bool> choice;
  Loop loop;
  End end = CLOSED;

 public:
  Tasks tasks;
};
