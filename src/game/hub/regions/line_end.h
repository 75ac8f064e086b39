// One end of the lines between the programs of a divided world.
#pragma once
#include "engine/base/contains.h"
#include "engine/base/tasks.h"
#include "engine/net/lines.h"
#include "game/hub/regions/link.h"

class Main;

class LineEnd : public OtherPrograms {
 public:
  LineEnd(Main& main, Way hears) : main(main), calls(hears) {}
  virtual void step(double dt) = 0;
  virtual bool up(const std::string& program) const = 0;  // it can take players
  bool has_room(const std::string& program) const { return !contains(full, program); }
  virtual void ending() = 0;                              // this program is; if it is the main one, so are the others

  // ---- somebody goes over to another program
  /// From now on he is on his way: he leaves this world, but not the game.
  virtual void sets_out(const Fellow& who) = 0;
  /// He is written down, and whoever has his ticket may take him.
  virtual void let_go(const Ticket& ticket) = 0;
  virtual void gave_up(const Fellow& who) = 0;            // he left the game instead
  /// What a screen came with: it is good once, and the main program decides. None when it isn't, after some seconds.
  virtual Task<std::optional<Ticket>> claim(std::string token) = 0;

  Tasks tasks;

 protected:
  void hear();                                            // all that has come
  virtual void came(Peer) {}
  virtual void left(Peer) {}
  /// Something for one screen here, or for all of them.
  bool to_screen(const r_to& m) const;                    // false when he isn't here
  void to_screens(const r_all& m) const;

  Main& main;
  std::vector<std::string> full;                          // programs, as the main one counts
  std::unique_ptr<Lines> lines;
  Calls calls;
};
