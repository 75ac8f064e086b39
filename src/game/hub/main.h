// The hub: the running world of one program and the parts that belong to it. Both roles; what only screens add is in screen/.
// A part that this program doesn't have is absent. start.cpp lists the start, tick.cpp the server's tick.
#pragma once
#include "engine/base/arguments.h"
#include "engine/base/joined.h"
#include "engine/base/pockets.h"
#include "engine/base/random.h"
#include "engine/base/roster.h"
#include "engine/base/services.h"
#include "engine/base/workers.h"
#include "engine/files/program.h"
#include "engine/net/calls.h"
#include "game/land/ground/world.h"
#include "game/hub/grid.h"

class Accounts;
class Bots;
class Characters;
class Door;
struct Fights;
class Monster;
class Player;
class RateGuard;
class Snapshots;

class Main {
 public:
  /// `data`: a server's data folder, a screen's own.
  /// `files`: the program's own, with the packs that an update laid over them.
  Main(Arguments args, std::filesystem::path data, ProgramFiles files = ProgramFiles());
  ~Main();

  // ---- the program
  const Arguments args;
  const bool is_server;
  ProgramFiles files;
  Store data;
  Workers workers;

  // ---- the world
  World world;               // the land and everything solid
  Roster<Player> players;    // in the order in which they came
  Roster<Monster> monsters;  // server; a monster's place is its number on every program, so none ever leaves
  Player* player(Peer id) const;
  /// Server: those in the squares of 16 m around a place, the dead and bots, too. Who asks tests the distance himself.
  template <class F> void players_near(const vec3& at, double reach, F f) { player_grid().near(at, reach, [&](Player* p) { if (is_here(*p)) f(*p); }); }
  /// The same for monsters that neither sleep nor are dead.
  template <class F> void monsters_near(const vec3& at, double reach, F f) { monster_grid().near(at, reach, [&](Monster* m) { f(*m); }); }
  double clock = 0;        // seconds since the start, grows with the frames
  i64 tick = 0;            // physics steps served
  double day_shift = 0;    // the hour of the day runs by clock + day_shift
  double day_part() const;  // 0 to 1: how much of the game's day has gone; it begins at dawn
  double night() const;    // 0 by day, 1 in the deep of the night
  Random chance{fresh_seed()};  // for whatever need not be the same elsewhere
  const std::unique_ptr<Fights> fights;  // what features add to fights
  std::vector<struct MobEntry> mob_list() const;  // the monsters, by their numbers
  /// Builds it. False when the command line asked for no more than a part of it.
  bool build();
  /// The same, left to `work`, for a program that must not stand still meanwhile.
  void build(Work& work);

  // ---- those who are linked
  Calls calls;
  enum Order { UNSAVED = -1 };                   // for `gone`: before his character is written down
  Joined<std::function<void(Peer)>> came, gone;  // who is told of them
  /// From now on it speaks and listens through these peers.
  void link(std::unique_ptr<Peers> peers);
  void deliver();  // takes in what has come
  Peer me() const { return peers ? peers->me() : NOBODY; }
  bool met_stranger() const { return peers && peers->met_stranger(); }
  Peers::About about(Peer peer) const { return peers ? peers->about(peer) : Peers::About{}; }
  bool has_room(Peer peer) { return !peers || peers->has_room(peer); }  // see there
  void drop(Peer peer, bool at_once = false);
  void drop_after(Peer peer, double seconds);

  // ---- the server's services: start.cpp makes them, screens have none
  Services services;  // `main.services.find<Bots>()`
  Accounts* accounts = nullptr;
  RateGuard* guard = nullptr;
  Characters* characters = nullptr;
  Door* door = nullptr;
  Snapshots* snapshots = nullptr;
  Bots* bots = nullptr;
  Keepers kept;       // what features keep on a character, in his file and on his screen

  /// Begins to serve through these peers: all services, in their order. The reason when it can't.
  std::string serve(std::unique_ptr<Peers> peers);
  void step(double dt);   // one physics step: the server's tick
  void frame(double dt);  // one turn
  /// Ends the server in order: everybody is written down first.
  void stop();
  bool stopped() const { return ended; }

  // ---- words
  void tell(const Player& p, std::string text);     // a note on his screen
  void mention(const Player& p, std::string text);  // the same, which waits until his fight is over
  void announce(std::string text);                  // news on every screen of the game
  const std::vector<Peer>& linked_peers() const { return linked; }
  std::vector<Peer> everyone() const;               // the screens of all who are in the world
  int people() const;                               // characters that are no bots

  Tasks tasks;

 private:
  const Grid<Player*>& player_grid();  // made anew at its first use in a tick
  const Grid<Monster*>& monster_grid();
  static bool is_here(const Player& p);
  void end_turn();  // frees who left
  void late_tick_watch();
  void status_line();

  std::unique_ptr<Peers> peers;
  std::vector<Peer> linked;
  mutable std::unordered_map<Peer, Ref<Player>> found;  // by player(): nobody walks the list for each message
  Grid<Player*> near_players{16};
  Grid<Monster*> near_monsters{16};
  i64 near_players_of = -1, near_monsters_of = -1;  // ticks; -1: it may hold whom nobody has any more
  bool ended = false;
  i64 tick_was = 0, hitches = 0;
  double hitch_worst = 0;
};
