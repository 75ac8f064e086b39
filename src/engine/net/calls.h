// Messages are structs. Each is declared once, in the folder of the feature that answers it:
//
//   struct c_card {                                   // a memory card in the decryptor
//     std::string what; i64 idx = 0; std::string text;
//     static constexpr Wire wire{"c_card", TO_SERVER, RELIABLE, rate(4, 8)};
//     static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("idx", m.idx, 0, 19); f("text", m.text, 200); }
//   };
//
//   calls.on<c_card>([this](Peer from, const c_card& m) { ... });       calls.send(SERVER, c_card{"open", 2});
#pragma once
#include <functional>
#include <span>
#include <unordered_map>
#include "engine/base/record.h"
#include "engine/net/peers.h"

enum Way : u8 { TO_SERVER, TO_SCREEN };
/// How often one peer may say something: so often a second, and so often at once.
struct Rate { double per_second = 0, burst = 0; };
constexpr Rate rate(double per_second, double burst) { return {per_second, burst}; }
struct Wire {
  const char* name;
  Way way;
  Mode mode = RELIABLE;
  Rate rate{5, 10};
  const char* budget = nullptr;  // another message with which it shares its rate
  size_t longest = SIZE_MAX;     // bytes; for one with a Value, which may hold anything
};
template <class T> concept Message = Record<T> && requires { T::wire.name; };

class Calls {
 public:
  /// Values in a message of a screen, over twice those of the longest: to read more would only cost the server's time.
  static constexpr size_t FROM_SCREENS = 5000;
  /// `hears`: the way of the messages that this program takes. `most_values`: in one of them.
  explicit Calls(Way hears, size_t most_values = Unpacker::MANY) : hears(hears), most_values(most_values) {}
  /// The peers to whom it speaks from now on; without any, what is sent goes nowhere.
  void through(Peers* p) { peers = p; }

  /// Who answers a message. One that nobody answers is dropped.
  template <Message M> void on(std::function<void(Peer, const M&)> answer) {
    add(M::wire, [answer = std::move(answer)](Peer from, Unpacker& raw) {
      M m{};
      if (!unpack(raw, m)) return false;
      answer(from, m);
      return true;
    });
  }
  template <Message M> void send(Peer to, const M& m) { send(std::span(&to, 1), m); }
  /// To many the message is written once.
  template <Message M> void send(std::span<const Peer> to, const M& m) {
    writing.bytes.resize(HEAD);
    pack(writing, m);
    post(to, M::wire);
  }
  /// A message whose record its sender writes himself.
  void send(std::span<const Peer> to, const Wire& wire, const std::function<void(Packer&)>& write) {
    writing.bytes.resize(HEAD);
    write(writing);
    post(to, wire);
  }
  /// A record that is written already.
  void pass_on(Peer to, const Wire& wire, const Bytes& record);

  /// Takes what a peer said. A message that is damaged, too long or comes from the wrong side is dropped alone.
  void take(Peer from, const Bytes& data);
  /// Sends on what the turn has gathered for each peer.
  void flush();
  void forget(Peer peer) { gathered.erase(peer); }

  /// Asked before a message is even read: may this peer say this now?
  std::function<bool(Peer from, const Wire& wire, size_t size)> admit;
  /// Hears of each message that was refused, with the reason.
  std::function<void(Peer from, const char* name, const char* why)> refused;
  std::vector<Wire> known() const;  // the messages that are answered here

 private:
  using Take = std::function<bool(Peer, Unpacker&)>;
  struct Answer {
    Wire wire;
    Take take;
  };
  static constexpr size_t HEAD = 8;  // bytes before each record
  void add(const Wire& wire, Take take);
  void post(std::span<const Peer> to, const Wire& wire);

  Packer writing;  // the message at hand

  Peers* peers = nullptr;
  Way hears;
  size_t most_values;
  std::unordered_map<u32, Answer> answers;      // by the sum of the name
  std::unordered_map<Peer, Bytes> gathered;     // reliable messages of this turn
};
