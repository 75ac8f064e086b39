// Server: the list of the monsters as it is sent, written once for all who come in while they are the same.
#pragma once
#include "engine/net/peers.h"

class Main;

class MobsTold {
 public:
  explicit MobsTold(Main& main) : main(main) {}
  void tell(Peer to);

 private:
  Main& main;
  std::vector<Bytes> parts;
  u64 of = 0;  // the sum of what they tell
};
