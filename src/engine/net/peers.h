// Those with whom a program is linked, whatever road they came by.
#pragma once
#include "engine/base/value.h"

using Peer = i64;  // never used again for another
constexpr Peer NOBODY = 0, SERVER = 1;

enum Mode : u8 {
  RELIABLE,    // all of them in one common order
  UNRELIABLE,
  INPUT,       // unreliable: an older one after a newer one is dropped. Each of the two has a road of its own,
  SNAPSHOT     // so that nothing lost elsewhere holds them back
};

class Peers {
 public:
  struct Event {
    enum Kind { CAME, SAID, LEFT } kind;  // on a screen LEFT also means: the link could not be made
    Peer peer = NOBODY;
    Bytes data{};
  };
  virtual ~Peers() = default;

  /// What has come in; false when there is nothing more now. Ask until then, at least once a turn.
  virtual bool next(Event& event) = 0;
  /// To a peer who just left: nothing happens.
  virtual void send(Peer to, Mode mode, const Bytes& data) = 0;
  /// Sends on what the turn has queued.
  virtual void flush() = 0;
  /// Ends the link with a peer, after all that was sent to him or at once; LEFT follows, too.
  virtual void drop(Peer peer, bool at_once = false) = 0;
};
