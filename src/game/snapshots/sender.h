// Server: which bodies each screen hears of, and how often.
#pragma once
#include <unordered_map>
#include "game/hub/grid.h"
#include "game/snapshots/record.h"
#include "engine/net/peers.h"

class Main;
class Player;
struct ZSTD_CCtx_s;

class Snapshots {
 public:
  explicit Snapshots(Main& main);
  ~Snapshots();

  /// One pass over all linked screens. Near bodies are told in each pass, far ones in every fourth, unchanged ones once a second.
  void send();
  void forget(Peer peer) { sent.erase(peer); }

  // Since the last status line: bytes of reports built and sent, and who was linked at the last pass.
  i64 net_bytes = 0, net_z = 0, net_peers = 0;

 private:
  struct Body {           // one that can be seen in this pass
    vec3 position;
    size_t number;        // its place in the tables of what was sent
    const Player* player;
    u32 at = 0, size = 0; // its record, once it is built
    u64 sum = 0;
  };
  struct Sent {
    u64 sum = 0;          // of the record that the screen has
    double when = -100;
  };
  void build(Body& b);
  void tell(Peer peer);
  void post(Peer peer);

  Main& main;
  Grid<u32> grid;                              // numbers of `bodies`
  std::vector<Body> bodies;
  Bytes records, report;                       // reused from pass to pass
  std::unordered_map<Peer, std::vector<Sent>> sent;
  std::unordered_map<Peer, size_t> numbers;    // of the players' bodies, as long as they are here
  std::vector<size_t> free_numbers;
  ZSTD_CCtx_s* squeezer;
  bool full, far = false, crowd = false;
};

PlayerRecord record_of(const Player& p, bool own);
