// The link between a server and its screens: ENet, with every datagram inside DTLS. There is no plain one.
#pragma once
#include <functional>
#include <string>
#include <thread>
#include "engine/net/identity.h"
#include "engine/net/road.h"
#include "engine/net/tunnel.h"

class Link final : public Road {
 public:
  struct Server {
    int port = 0;
    std::function<Identity()> identity;  // asked once the port is ours
    size_t peers = 250;
    std::string address = "::";          // hears there; this one means everywhere
  };
  struct Screen {
    std::string host;
    int port = 0;
    std::string certificate{};  // PEM text: the only one trusted. Without one: those of the system's authorities, for the host
    bool by_hand = false;       // for measures with hundreds of screens: no thread of its own, its maker calls turn()
  };
  struct Failure {
    enum What { NONE, PORT, ENCRYPTION } what = NONE;
    int error = 0;  // the system's number
  };

  /// Null when it can't begin.
  static std::unique_ptr<Link> serve(const Server& with, Failure& failure);
  /// Begins to look for a server: CAME or LEFT will tell.
  static std::unique_ptr<Link> join(const Screen& with, Failure& failure);
  /// Says goodbye. What was sent goes out first, if that takes no longer than half a second.
  ~Link() override;

  int port() const;
  bool met_stranger() const override { return stranger; }
  // For measures and tests.
  void turn();
  const Tunnel::Counts& counts() const;
  size_t sessions() const;  // those whose handshake goes on, too

 private:
  struct Host;
  explicit Link(const std::string& joins);
  void start();
  void work();
  void wake() override;

  std::unique_ptr<Host> host;
  std::atomic<bool> ending = false, stranger = false;
  std::thread thread;
};
