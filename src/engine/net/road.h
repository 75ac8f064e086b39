// The program's side of links that live on a thread of their own: no handshake or lost packet is in the way of a turn, and no
// long turn in the way of a link.
#pragma once
#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>
#include <unordered_map>
#include "engine/net/peers.h"

/// A thin line is full when answers take longer than the quickest did: more would only make all that follows later still.
class Thinned {
 public:
  bool full = false;
  double share = 1;  // of what needn't arrive that it takes: soon less while it is full, then slowly more again
  void look(double round_trip, double passed) {
    least = std::min(least + passed * DRIFT, round_trip);
    full = round_trip > least + LATE;
    share = full ? std::max(LEAST, share * (1 - passed)) : std::min(1.0, share + passed * GROWS);
  }

 private:
  static constexpr double LATE = 0.35;    // seconds
  static constexpr double DRIFT = 0.01;   // who travels may come to a slower road
  static constexpr double LEAST = 0.15;   // of 60 inputs a second so many that no tap falls between two
  static constexpr double GROWS = 0.1;    // in a second
  double least = INFINITY;
};

class Road : public Peers {
 public:
  bool next(Event& event) final;
  void send(Peer to, Mode mode, const Bytes& data) final;
  void flush() final;
  void drop(Peer peer, bool at_once = false) final;
  About about(Peer peer) const final;
  bool has_room(Peer peer) final;
  Peer me() const final { return own; }

 protected:
  enum What : u8 { SEND, CLOSE, CUT, CAME, SAID, LEFT, ROUND_TRIP, SHARE };  // CLOSE: after all that was sent
  /// What goes between the two threads. Its memory is used again: what one thread takes and the other gives back costs dearly.
  struct Batch {
    struct Row {
      What what;
      Mode mode;
      Peer peer;
      size_t size = 0;
      double number = 0;  // ROUND_TRIP: seconds; CAME: the own one
      bool again = false;  // SEND: what the row before says, too; it has no bytes of its own
    };
    std::vector<Row> rows;
    Bytes bytes;  // of all rows, one after the other

    void add(const Row& row, const void* data = nullptr);
    void add(Batch& other);  // which is empty afterwards
    void clear();
    void each(auto f) const {
      const u8 *at = bytes.data(), *next = at;
      for (const Row& r : rows) {
        if (!r.again) { at = next; next += r.size; }
        f(r, at);
      }
    }
  };
  /// Of a server when `joins` is empty; else of a screen that tries to reach that host.
  Road(const std::string& joins, bool browsers);

  // For the thread.
  void tell(What what, Peer peer, double number = 0) { news.filling.add({what, RELIABLE, peer, 0, number}); }
  /// False when so much of him waits unread that he is to be put out.
  [[nodiscard]] bool tell_said(Peer peer, Mode mode, const void* data, size_t size);
  void tell_came(Peer peer, const std::string& address, Peer me = SERVER) {
    news.filling.add({CAME, RELIABLE, peer, address.size(), double(me)}, address.data());
  }
  /// Hands over what was told, and takes what is to be done.
  const Batch& exchange();
  /// A program that hasn't looked for long hangs: its links fall silent, as they would without a thread.
  bool alive() const;

 private:
  struct Linked {
    About about;
    double share = 1, owed = 0;  // of what needn't arrive
    bool dropped = false;
  };
  /// One direction between the two threads: one fills, the other takes. What waits belongs to both, under the lock.
  struct Way { Batch filling, waiting, taken; };
  virtual void wake() = 0;  // there are orders
  void thin_out();

  const bool browsers, serves;
  std::unordered_map<Peer, Linked> linked;
  Way news;    // from the thread
  Way orders;  // to it
  std::mutex lock;
  std::unordered_map<Peer, size_t> unread;  // the thread's: bytes that the program hasn't taken, give or take a turn's
  i64 waits_since = 0;  // microseconds(), of the oldest order that the thread hasn't taken
  size_t next_row = 0, next_byte = 0;  // of the news taken
  Peer own = SERVER;
  std::atomic<i64> looked;
};
