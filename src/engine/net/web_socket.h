// The road for browsers: WebSocket, plain or inside TLS. Who comes by it is a peer like any other.
#pragma once
#include <optional>
#include <thread>
#include "engine/net/identity.h"
#include "engine/net/road.h"

class WebSocket final : public Road {
 public:
  struct Server {
    int port = 0;
    /// With one it speaks TLS, to everybody. Without, it is plain and hears only this machine, where a proxy that speaks TLS
    /// passes each player's address in the request: /...?ip=<address>
    Identity identity{};
    size_t peers = 250;
  };
  struct Screen {
    std::string host;
    int port = 0;
    bool secure = false;  // then the system's authorities must vouch for the host
    std::string path = "/";
  };
  /// Null, and the system's number in `error`, when it can't begin.
  static std::unique_ptr<WebSocket> serve(const Server& with, int& error);
  /// Begins to look for a server: CAME or LEFT will tell.
  static std::unique_ptr<Peers> join(const Screen& with, int& error);
  /// Says goodbye. What was sent goes out first, if that takes no longer than half a second.
  ~WebSocket() override;

  int port() const;
  /// Whoever comes from now on sees this identity; those who are here stay. False, and all as it was, when it is of no use.
  bool show(const Identity& renewed);

 private:
  struct Host;
  class Line;
  explicit WebSocket(const std::string& joins);
  void wake() override;

  std::unique_ptr<Host> host;
  std::thread thread;
};
