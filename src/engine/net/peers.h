// Those with whom a program is linked, whatever road they came by.
#pragma once
#include "engine/base/value.h"

using Peer = i64;  // never used again for another
constexpr Peer NOBODY = 0, SERVER = 1;

enum Mode : u8 {
  RELIABLE,    // all of them in one common order
  UNRELIABLE,
  INPUT,       // unreliable: an older one after a newer one is dropped. Each of the two has a channel of its own,
  SNAPSHOT     // so that nothing lost elsewhere holds them back
};

class Peers {
 public:
  struct Event {
    enum Kind { CAME, SAID, LEFT } kind;  // on a screen LEFT also means: the link could not be made
    Peer peer = NOBODY;
    Bytes data{};
    Mode mode = RELIABLE;  // in which it was said
  };
  struct About {
    std::string address = "?";  // as a number; "?" for who isn't linked
    double round_trip = 0.05;   // seconds; a browser's isn't measured
    bool browser = false;
  };
  virtual ~Peers() = default;

  /// What has come in; false when there is nothing more now. Ask until then, at least once a turn.
  virtual bool next(Event& event) = 0;
  /// To a peer who just left: nothing happens.
  virtual void send(Peer to, Mode mode, const Bytes& data) = 0;
  /// Sends on what was given so far: at the end of a turn, or in the middle of a long one.
  virtual void flush() = 0;
  /// Ends the link with a peer, after all that was sent to him or at once. LEFT follows, and nothing more is heard of him.
  virtual void drop(Peer peer, bool at_once = false) = 0;
  virtual About about(Peer peer) const = 0;
  /// Whether a turn's words that needn't arrive may be said to him, all of them. Who is on a full line has room in some turns only.
  virtual bool has_room(Peer) { return true; }
  /// A screen's: somebody answered, but with a certificate that it doesn't trust.
  virtual bool met_stranger() const { return false; }
  /// This program's own number: SERVER, or the one that a server gave when the link was made.
  virtual Peer me() const = 0;
};

/// A number for a newcomer: positive, 31 bits, in no order that could be guessed; no number comes twice.
Peer new_peer();
