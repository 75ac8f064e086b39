// Server: which bodies each screen hears of, and how often.
#pragma once
#include <unordered_map>
#include "game/hub/grid.h"
#include "game/hub/snapshots/record.h"
#include "game/land/places/closed.h"
#include "engine/net/peers.h"

class Fighter;
class Main;
class Player;
struct ZSTD_CCtx_s;

class Snapshots {
 public:
  explicit Snapshots(Main& main);
  ~Snapshots();

  /// One pass over all linked screens. Near bodies are told in each pass, far ones in every fourth, unchanged ones once a second.
  /// Of a great crowd each screen hears the nearest and its player's foes in each pass, the others in turn. What is said first
  /// matters most: a link that is late leaves out the rest. Who is on a full line is passed over so often that he hears in time.
  void send();
  void forget(Peer peer) { sent.erase(peer); }

  // Since the last status line: bytes of reports built and sent, and who was linked at the last pass.
  i64 net_bytes = 0, net_z = 0, net_peers = 0;

 private:
  struct Body {            // one that can be seen in this pass
    vec3 position;
    u32 number;            // its place in the tables of what was sent
    i64 key;               // a character's id, or MONSTERS_FROM and a monster's number
    u32 at, size;          // its record
    u64 sum;
    bool changed;          // since the pass before
    Closed copy;           // that it stands in, of an expedition or a raid: nobody outside sees it
    i64 foe;               // the key of whom it fights with
    u64 square;            // by it they are sorted: the cell, whether it changed, and a small square in the cell
  };
  /// Bodies of one cell whose records make one report. Most screens around need all of them or none: that report is made once.
  struct Group {
    u32 begin, end;        // bodies
    std::vector<Peer> to, later;  // who needs all, and for whom it is less urgent
  };
  /// Bodies of one group that a screen is to be told of.
  struct Due {
    u32 group, begin, end;  // of `needed`
    double away, waited;    // of the nearest, squared metres; of who has waited longest, seconds
    bool foe;               // one of them fights with him
  };
  struct Sent {
    u64 sum = 0;           // of the record that the screen has
    double when = -100;
  };
  struct Known {           // a body, as long as it is here
    u32 number;
    u64 sum = 0;
    i64 pass = 0;
    u32 own_at = 0, own_end = 0;  // the record for his own screen
  };
  static constexpr i64 MONSTERS_FROM = i64(1) << 40;
  static i64 key_of(Fighter* f);
  void look();
  Known& put(i64 key, const vec3& position, const auto& record, Fighter* foe);
  void group();
  void tell(Peer peer);
  void choose();
  void add(const std::vector<Peer>& to, Bytes& report, const Body& b);
  void post(const std::vector<Peer>& to, Bytes& report);

  Main& main;
  std::vector<Body> bodies;                  // these are reused from pass to pass
  std::vector<Group> groups;
  Grid<u32> grid;                            // numbers of `groups`
  std::vector<u32> needed;                   // of one screen: numbers of `bodies`
  std::vector<Due> due;                      // of one screen, the most urgent first
  size_t urgent = 0;                         // so many of them are
  struct Later { Peer to; u32 body; };
  std::vector<Later> later;                  // goes out once all have heard what is urgent
  size_t most = 0;                           // bodies that one screen is told of in this pass
  Bytes records;
  struct Told {                              // one screen
    std::vector<Sent> had;
    i64 passes;                              // begins with its number: the far bodies aren't told to all at once
  };
  std::unordered_map<Peer, Told> sent;
  std::unordered_map<i64, Known> known;      // by the body's key
  std::vector<u32> free_numbers;
  ZSTD_CCtx_s* squeezer;
  i64 pass = 0;
  bool full, crowd = false;
};

/// How a character looks to others; for his own screen set `own`.
PlayerRecord record_of(const Player& p);
