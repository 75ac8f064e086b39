// Lines between the programs of one machine: TCP on loopback, looked at when asked and never waited for. Messages arrive whole
// and in order, whatever their mode. Both ends prove that they know the same secret, without saying it.
#pragma once
#include <memory>
#include <string>
#include "engine/net/peers.h"

class Lines final : public Peers {
 public:
  static constexpr size_t LONGEST = 64 << 20;  // bytes in one message

  /// Null, and the system's number in `error`, when the port can't be had; any port for 0.
  static std::unique_ptr<Lines> serve(int port, std::string secret, int& error);
  /// Begins to reach a program that serves: CAME or LEFT will tell.
  static std::unique_ptr<Lines> join(int port, std::string secret);
  ~Lines() override;  // what can go out at once still does

  bool next(Event& event) override;
  void send(Peer to, Mode mode, const Bytes& data) override;
  void flush() override;
  void drop(Peer peer, bool at_once = false) override;
  About about(Peer peer) const override;
  Peer me() const override { return own; }
  int port() const;

 private:
  struct Line;
  Lines(int socket, std::string secret);
  std::string proof(const Line& line, bool ours) const;
  void look();
  void add(int socket);
  void put(Line& line, const void* data, size_t size);
  bool read(Line& line);
  bool write(Line& line);
  bool take(Line& line);

  int socket;  // hears who calls; -1 at the other end
  std::string secret;
  Peer own;
  std::vector<std::unique_ptr<Line>> lines;
  std::vector<Event> events;
  size_t next_event = 0;
};
