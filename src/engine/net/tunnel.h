// Datagrams between programs, each of them inside DTLS 1.2: what ENet speaks through. One thread uses a Tunnel.
#pragma once
#include <array>
#include <atomic>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>
#include "engine/net/identity.h"
#include "engine/base/numbers.h"

class Tunnel {
 public:
  /// The greatest datagram that a session carries: with DTLS, UDP and IPv6 around it 1000 bytes. Some networks lose what is longer.
  static constexpr int LARGEST = 1000 - 48 - 37;

  struct Address {  // a sockaddr_in or sockaddr_in6, the rest zero
    alignas(8) u8 raw[32]{};
    bool operator==(const Address&) const = default;
    std::string text() const;
  };
  struct Counts {
    std::atomic<u64> in = 0, out = 0, bytes_out = 0, calls = 0;  // datagrams, bytes, system calls
    std::atomic<u64> foreign = 0;  // from nobody we know, or no DTLS at all
    std::atomic<u64> refused = 0;  // forged, damaged or replayed, from a known address
    std::atomic<u64> asked = 0;    // hellos answered with a cookie, nothing kept
    std::atomic<u64> full = 0;     // hellos with a good cookie that found no room
    std::atomic<u64> unsent = 0;   // datagrams that the system didn't take
  };

  /// Hears at one address of this machine ("::" is all of them) and port; any port for 0. When it can't, `error` tells the
  /// system's number for it.
  Tunnel(const std::string& address, int port, int& error);
  ~Tunnel();

  /// From now on a server with this identity, for so many sessions at most; false when the identity is of no use.
  bool serve(const Identity& identity, size_t most_sessions);
  /// From now on a client that trusts exactly this certificate, whomever it names; without one, those whom the system trusts and
  /// who are called `host`. False when the text holds no certificate.
  bool trust(const std::string& certificate, const std::string& host);
  /// A numeric address or a name, asked of the system, which may take its time.
  static std::optional<Address> find(const std::string& host, int port);
  /// Begins a session with a server.
  u32 reach(const Address& server);

  /// The next datagram, its size, and whose it is; 0 when there is none now. Damaged ones, strangers and handshakes are dealt with.
  int receive(u32& from, void* to, size_t room);
  void send(u32 session, const void* data, size_t size);
  void flush();
  void end(u32 session);

  /// A session that nobody needs ends after some seconds; this one is needed now.
  void keep(u32 session);
  /// Several times a second: repeats lost handshake datagrams, ends what nobody finished or needs.
  void tend();

  bool up(u32 session) const;
  const Address* address_of(u32 session) const;
  size_t sessions() const { return by_id.size(); }
  int socket() const;
  int port() const;
  std::vector<u32> ended;  // sessions that have ended, until somebody empties it
  std::string why;         // the last handshake that failed
  bool stranger = false;   // because the server showed a certificate that isn't trusted
  Counts count;

 private:
  struct Wire;
  struct Session;
  struct Hash { size_t operator()(const Address& a) const; };
  using Book = std::unordered_map<Address, Session*, Hash>;
  static Session* find(const Book& b, const Address& a) { auto i = b.find(a); return i == b.end() ? nullptr : i->second; }
  Session& open(const Address& to);
  Session* sort(const Address& from, const u8* data, int size);
  void greet(const Address& from, const u8* data, int size);
  bool make_room();
  bool shake(Session& s);

  std::unique_ptr<Wire> wire;
  ssl_ctx_st* tls = nullptr;
  x509_st* only = nullptr;  // the certificate that a client trusts
  std::string server_name;
  bool serving = false;
  size_t most = 1;
  std::array<u8, 32> secret{};  // makes a server's cookies
  std::unordered_map<u32, std::unique_ptr<Session>> by_id;
  Book live, shaking;  // an address may have one of each
  Session* reading = nullptr;
  u32 next_id = 1;
  int turn = 0;  // datagrams read since `tend`
};
