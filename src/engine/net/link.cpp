#include "engine/net/link.h"
#include <enet/enet.h>
#include <malloc.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>
#include <zstd.h>
#include <algorithm>
#include <array>
#include <cstring>
#include <span>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/tasks.h"

namespace {
constexpr int PAUSE = 2, SERVER_PAUSE = 4;  // milliseconds in which datagrams gather: one system call then takes many of them
constexpr int IDLE = 20;                    // and the longest wait when none come
constexpr int LIMIT = 32, SHORTEST = 4000, WHILE_LINKING = 8000, ONCE_LINKED = 9000;  // until a silent peer is given up
constexpr u32 ANSWERS = 2000;    // milliseconds without one, after which none may come any more
constexpr double LEAST_WINDOW = 8 << 10, MOST_WINDOW = ENET_PROTOCOL_MAXIMUM_WINDOW_SIZE;  // bytes
constexpr double GOODBYE = 0.5;  // seconds
constexpr int PACKET = Tunnel::LARGEST;
// A server says long things (a whole market), a screen doesn't: nobody shall fill a server's memory.
constexpr size_t FROM_SCREEN = 1 << 20, FROM_SERVER = 16 << 20;
constexpr u32 FLAGS[] = {  // by Mode: each has a channel of its own
    ENET_PACKET_FLAG_RELIABLE, ENET_PACKET_FLAG_UNSEQUENCED | ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT,
    ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT, ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT};
constexpr size_t CHANNELS = std::size(FLAGS);

/// ENet's parts of a packet, one after the other; their size, or 0 if they are too long.
size_t gather(const ENetBuffer* parts, size_t count, u8 (&to)[ENET_PROTOCOL_MAXIMUM_MTU]) {
  size_t size = 0;
  for (size_t i = 0; i < count; size += parts[i++].dataLength) {
    if (size + parts[i].dataLength > sizeof to) return 0;
    std::memcpy(to + size, parts[i].data, parts[i].dataLength);
  }
  return size;
}

/// What a server says is pressed once, however many hear it. Before it stands whether it is. Screens say short things, and
/// nobody shall make a server unpack: a few bytes may become many.
class Press {
 public:
  Press() = default;
  Press(const Press&) = delete;
  ~Press() { ZSTD_freeCCtx(press); ZSTD_freeDCtx(release); }

  std::span<const u8> pack(const void* data, size_t size) {
    room.resize(1 + std::max(size, ZSTD_compressBound(size)));
    const size_t n = size < SHORT ? size : ZSTD_compressCCtx(press, &room[1], room.size() - 1, data, size, 1);
    const bool pays = n < size;
    room[0] = pays;
    if (!pays) std::memcpy(&room[1], data, size);
    return {room.data(), 1 + (pays ? n : size)};
  }
  /// Nothing if it is broken.
  std::span<const u8> unpack(const u8* from, size_t size) {
    if (size < 2) return {};
    if (!from[0]) return {from + 1, size - 1};
    const u64 whole = ZSTD_getFrameContentSize(from + 1, size - 1);
    if (whole > FROM_SERVER) return {};  // as are the two numbers that tell of a fault
    room.resize(whole);
    const size_t n = ZSTD_decompressDCtx(release, room.data(), room.size(), from + 1, size - 1);
    return n == whole ? std::span<const u8>(room) : std::span<const u8>();
  }

 private:
  static constexpr size_t SHORT = 200;  // what is shorter gains next to nothing
  ZSTD_CCtx* press = ZSTD_createCCtx();
  ZSTD_DCtx* release = ZSTD_createDCtx();
  Bytes room;
};

/// One packet goes to many; the last who lets go frees it.
struct Release { void operator()(ENetPacket* p) const { if (--p->referenceCount == 0) enet_packet_destroy(p); } };
using Packet = std::unique_ptr<ENetPacket, Release>;

// ENet knows its socket only by number; this finds the tunnel again.
std::array<std::atomic<Tunnel*>, 1 << 16> by_socket;
}  // namespace

// ENet, from the system's package, calls these three through the dynamic linker, which takes the program's own first.
/// Its own time is the day's: each link would end when somebody sets that. Time goes on while the machine sleeps, or an old link would
/// be noticed late.
extern "C" enet_uint32 enet_time_get() {
  timespec t{};
  ::clock_gettime(CLOCK_BOOTTIME, &t);
  return enet_uint32(t.tv_sec * 1000 + t.tv_nsec / 1'000'000);
}
extern "C" int enet_socket_send(ENetSocket s, const ENetAddress* to, const ENetBuffer* parts, size_t many) {
  Tunnel* t = s < 0 ? nullptr : by_socket[size_t(s)].load();
  if (!t || !to) return -1;
  u8 all[ENET_PROTOCOL_MAXIMUM_MTU];
  const size_t size = gather(parts, many, all);
  if (size) t->send(to->host, all, size);
  return int(size);  // a negative answer would stop ENet's work for all peers
}
extern "C" int enet_socket_receive(ENetSocket s, ENetAddress* from, ENetBuffer* parts, size_t) {
  Tunnel* t = s < 0 ? nullptr : by_socket[size_t(s)].load();
  if (!t || !from) return -1;
  from->port = 1;
  return t->receive(from->host, parts->data, parts->dataLength);
}

// ---- what the thread works with

struct Link::Host {
  Link& link;
  std::unique_ptr<Tunnel> tunnel;
  Press press;
  ENetHost* enet = nullptr;
  const int bell = ::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
  const bool serving;
  std::string server;  // a screen's
  int port = 0;
  Later<std::optional<Tunnel::Address>> found;
  u32 session = 0;  // a screen's only one
  std::unordered_map<Peer, ENetPeer*> peers;
  struct Line : Thinned {
    double window = LEAST_WINDOW, told = 1;
    bool asks = false;
  };
  std::vector<Line> lines;  // by their places in `all()`
  double tended = 0;
  std::atomic<size_t> sessions = 0;

  Host(Link& l, bool serving) : link(l), serving(serving) {}
  ~Host() {
    if (enet) {
      by_socket[size_t(tunnel->socket())] = nullptr;
      enet->socket = ENET_SOCKET_NULL;  // the tunnel closes it
      enet_host_destroy(enet);
    }
    ::close(bell);
  }

  bool start(size_t seats) {
    if (size_t(tunnel->socket()) < by_socket.size()) enet = enet_host_create(nullptr, seats, CHANNELS, 0, 0);
    if (!enet) return false;
    // ENet's own socket speaks IPv4 only, and nothing plain shall leave it.
    enet_socket_destroy(enet->socket);
    enet->socket = tunnel->socket();
    by_socket[size_t(tunnel->socket())] = tunnel.get();
    enet->mtu = PACKET;
    enet->duplicatePeers = 1;  // to ENet a session is an address: one player each
    enet->maximumPacketSize = serving ? FROM_SCREEN : FROM_SERVER;
    enet->maximumWaitingData = enet->maximumPacketSize * 2;
    lines.resize(seats);
    for (ENetPeer& p : all()) fit(p, WHILE_LINKING);  // now: a screen's connect names these values
    return true;
  }

  /// Keeps our limits, whatever the other end proposed.
  static void fit(ENetPeer& p, int longest) {
    p.mtu = std::min<u32>(p.mtu, PACKET);
    // ENet drops unreliable packets by itself when answers come unevenly, as they do from a game's turns.
    p.packetThrottleDeceleration = 0;
    enet_peer_timeout(&p, LIMIT, SHORTEST, u32(longest));
  }
  std::string address(const ENetPeer& p) const { const auto* a = tunnel->address_of(p.address.host); return a ? a->text() : "?"; }
  static Peer number(const ENetPeer& p) { return Peer(reinterpret_cast<intptr_t>(p.data)); }

  void wait() {
    pollfd both[] = {{bell, POLLIN, 0}, {tunnel->socket(), POLLIN, 0}};
    ::poll(both, 1, serving ? SERVER_PAUSE : PAUSE);
    if (!both[0].revents) ::poll(both, 2, serving || !peers.empty() ? IDLE : PAUSE);
    u64 unused;
    [[maybe_unused]] const auto n = ::read(bell, &unused, sizeof unused);
  }

  Packet packet(Mode mode, const void* data, size_t size) {
    const std::span<const u8> all = serving ? press.pack(data, size) : std::span(static_cast<const u8*>(data), size);
    ENetPacket* p = enet_packet_create(all.data(), all.size(), FLAGS[mode]);
    if (!p) throw std::bad_alloc();
    ++p->referenceCount;
    return Packet(p);
  }
  void send(ENetPeer& to, Mode mode, ENetPacket& what) {
    const size_t most = std::exchange(enet->maximumPacketSize, serving ? FROM_SERVER : FROM_SCREEN);  // ENet has one limit for both ways
    const bool taken = enet_peer_send(&to, mode, &what) == 0;
    enet->maximumPacketSize = most;
    if (!taken && mode == RELIABLE && to.state == ENET_PEER_STATE_CONNECTED) say_error("a message of %d bytes doesn't go over the link", what.dataLength);
  }

  void carry_out(const Batch::Row& order, ENetPacket* said) {
    const auto at = peers.find(order.peer);
    if (at == peers.end()) {
      if (!serving && order.what != SEND) leave();  // it was still being made
      return;
    }
    ENetPeer& p = *at->second;
    if (order.what == SEND) { send(p, order.mode, *said); return; }
    peers.erase(order.peer);
    order.what == CLOSE ? enet_peer_disconnect_later(&p, 0) : cut(p);
  }
  void cut(ENetPeer& p) {
    const u32 id = p.address.host;
    enet_peer_disconnect_now(&p, 0);
    tunnel->end(id);
  }

  // -- a screen's way in

  void look_for_server() {
    if (session || !found.here()) return;
    const auto address = found.take();
    session = address ? tunnel->reach(*address) : ~0u;
    if (!address) { tunnel->why = "no such host"; leave(); }
  }
  /// ENet begins only once the session is up: earlier, its first packet would be lost, and repeated half a second later.
  void connect() {
    if (serving || enet->peers->state != ENET_PEER_STATE_DISCONNECTED || !tunnel->up(session)) return;
    const ENetAddress to{session, 1};
    enet_host_connect(enet, &to, CHANNELS, 0);
    fit(*enet->peers, WHILE_LINKING);
  }
  void leave() {
    if (link.ending.exchange(true)) return;
    link.stranger = tunnel->stranger;
    if (!tunnel->why.empty()) say("LINK %s:%d: %s", server, port, tunnel->why);
    link.tell(LEFT, SERVER);
  }

  // -- events

  void came(ENetPeer& p) {
    fit(p, ONCE_LINKED);
    lines[p.incomingPeerID] = {};
    if (!serving) return;  // until the server has told our number
    const Peer peer = new_peer();
    p.data = reinterpret_cast<void*>(intptr_t(peer));
    peers[peer] = &p;
    const u32 said = u32(peer);
    send(p, RELIABLE, *packet(RELIABLE, &said, sizeof said));
    link.tell_came(peer, address(p));
  }
  void said(ENetPeer& p, Mode mode, const ENetPacket& packet) {
    const std::span<const u8> words = serving ? std::span<const u8>(packet.data, packet.dataLength) : press.unpack(packet.data, packet.dataLength);
    if (words.empty()) return;
    if (const Peer peer = number(p); peers.count(peer)) {
      if (link.tell_said(peer, mode, words.data(), words.size())) return;
      left(p);
      cut(p);
      return;
    }
    u32 own = 0;
    if (serving || p.data || mode != RELIABLE || words.size() != sizeof own) return;
    std::memcpy(&own, words.data(), sizeof own);
    p.data = reinterpret_cast<void*>(intptr_t(SERVER));
    peers[SERVER] = &p;
    link.tell_came(SERVER, address(p), own);
  }
  void left(ENetPeer& p) {
    const Peer peer = number(p);
    p.data = nullptr;
    if (!serving) { leave(); return; }
    if (peers.erase(peer)) link.tell(LEFT, peer);
  }

  /// Peers whose session has ended.
  void bury() {
    for (const u32 id : std::exchange(tunnel->ended, {})) {
      for (ENetPeer& p : all()) {
        if (p.state == ENET_PEER_STATE_DISCONNECTED || p.address.host != id) continue;
        left(p);
        enet_peer_reset(&p);
      }
      if (!serving) leave();
    }
  }
  /// ENet waits twice as long before each repetition, and ends the link over one message that was lost five times, though all others
  /// are answered. As long as something is, what isn't goes out again after about the time that answers take now.
  static void repeat_in_time(ENetPeer& p) {
    const u32 now = enet_time_get(), usual = p.roundTripTime + 4 * p.roundTripTimeVariance;
    if (now - p.lastReceiveTime > ANSWERS) return;
    int soonest = LIMIT * ONCE_LINKED;
    for (ENetListIterator i = enet_list_begin(&p.sentReliableCommands); i != enet_list_end(&p.sentReliableCommands); i = enet_list_next(i)) {
      ENetOutgoingCommand& sent = *reinterpret_cast<ENetOutgoingCommand*>(i);
      sent.roundTripTimeout = std::clamp(sent.roundTripTimeout, usual, 2 * usual);
      soonest = std::min(soonest, int(sent.sentTime + sent.roundTripTimeout - now));
    }
    p.nextTimeout = now + u32(soonest);
    const u32 patience = std::clamp<u32>(3 * usual, SHORTEST, 2 * ONCE_LINKED);  // a message may be late without the line being dead
    enet_peer_timeout(&p, LIMIT, patience, std::max<u32>(patience, ONCE_LINKED));
  }
  /// How much may be on its way that must arrive: twice as much after each answer's time, as long as it is needed and the line isn't full.
  void widen(ENetPeer& p, double passed) {
    Line& line = lines[p.incomingPeerID];
    const double round_trip = p.roundTripTime / 1000.0, step = std::min(1.0, passed / std::max(0.001, round_trip));
    line.look(round_trip + p.roundTripTimeVariance / 1000.0, passed);  // the mean alone rises late
    if (line.full) line.window *= 1 - step / 2;
    else if (2 * p.reliableDataInTransit > line.window) line.window *= 1 + step;
    line.window = std::clamp(line.window, LEAST_WINDOW, MOST_WINDOW);
    p.windowSize = u32(line.window);
    if (std::exchange(line.asks, !line.asks)) enet_peer_ping(&p);  // ENet asks only who owes no answer: it hears late that a line fills
  }
  void tend() {
    const double now = seconds_now(), passed = now - tended;
    if (passed < 0.05) return;
    tended = now;
    for (ENetPeer& p : all()) {
      if (p.state == ENET_PEER_STATE_DISCONNECTED) continue;
      tunnel->keep(p.address.host);
      if (p.state != ENET_PEER_STATE_CONNECTED) continue;
      repeat_in_time(p);
      widen(p, passed);
    }
    for (auto& [peer, p] : peers) {
      Line& line = lines[p->incomingPeerID];
      link.tell(ROUND_TRIP, peer, p->roundTripTime / 1000.0);
      if (std::exchange(line.told, line.share) != line.share) link.tell(SHARE, peer, line.share);
    }
    tunnel->tend();
  }

  void turn() {
    if (!serving) { look_for_server(); connect(); }
    for (ENetEvent e; enet_host_service(enet, &e, 0) > 0;) {
      switch (e.type) {
        case ENET_EVENT_TYPE_CONNECT: came(*e.peer); break;
        case ENET_EVENT_TYPE_RECEIVE: said(*e.peer, Mode(e.channelID), *e.packet); enet_packet_destroy(e.packet); break;
        case ENET_EVENT_TYPE_DISCONNECT: left(*e.peer); tunnel->end(e.peer->address.host); break;
        case ENET_EVENT_TYPE_NONE: break;
      }
    }
    tend();
    bury();
    tunnel->flush();
    sessions = tunnel->sessions();
  }
  void carry_out(const Batch& orders) {
    if (orders.rows.empty()) return;
    Packet said;
    orders.each([&](auto& order, const u8* data) {
      if (order.what == SEND && !order.again) said = packet(order.mode, data, order.size);
      carry_out(order, said.get());
    });
    enet_host_flush(enet);
    tunnel->flush();
  }

  /// Takes leave of all, after what was sent to them.
  void part() {
    for (ENetPeer& p : all()) {
      if (p.state == ENET_PEER_STATE_CONNECTED) enet_peer_disconnect_later(&p, 0);
      else if (p.state < ENET_PEER_STATE_CONNECTED) enet_peer_reset(&p);
    }
  }
  bool parting() const { return std::ranges::any_of(all(), [](const ENetPeer& p) { return p.state != ENET_PEER_STATE_DISCONNECTED; }); }
  std::span<ENetPeer> all() const { return {enet->peers, enet->peerCount}; }
};

// ---- beginning and end

Link::Link(const std::string& joins) : Road(joins, false), host(std::make_unique<Host>(*this, joins.empty())) {}

std::unique_ptr<Link> Link::serve(const Server& with, Failure& failure) {
  std::unique_ptr<Link> l(new Link(""));
  Host& h = *l->host;
  h.tunnel = std::make_unique<Tunnel>(with.address, with.port, failure.error);
  failure.what = failure.error ? Failure::PORT : Failure::NONE;
  if (failure.error) return nullptr;
  // Twice the players: room for those who just left and those who come back.
  if (!h.tunnel->serve(with.identity(), with.peers * 2) || !h.start(with.peers)) { failure = {Failure::ENCRYPTION, EINVAL}; return nullptr; }
  l->start();
  return l;
}

std::unique_ptr<Link> Link::join(const Screen& with, Failure& failure) {
  std::unique_ptr<Link> l(new Link(with.host));
  Host& h = *l->host;
  h.tunnel = std::make_unique<Tunnel>("::", 0, failure.error);
  failure.what = failure.error ? Failure::PORT : Failure::NONE;
  if (failure.error) return nullptr;
  if (!h.tunnel->trust(with.certificate, with.host) || !h.start(1)) { failure = {Failure::ENCRYPTION, EINVAL}; return nullptr; }
  h.server = with.host;
  h.port = with.port;
  if (with.by_hand) {
    h.found.give(Tunnel::find(with.host, with.port));
    return l;
  }
  // The system's answer may take long, and nobody waits for it: neither this program nor its end.
  std::thread([found = h.found, host = with.host, port = with.port] { found.give(Tunnel::find(host, port)); }).detach();
  l->start();
  return l;
}

void Link::start() {
#ifdef __GLIBC__
  // What a turn frees, the next one needs: given back to the system in between, it costs more than the link itself.
  ::mallopt(M_TRIM_THRESHOLD, 64 << 20);
  ::mallopt(M_MMAP_THRESHOLD, 32 << 20);
#endif
  thread = std::thread([this] { work(); });
}
void Link::wake() {
  const u64 one = 1;
  [[maybe_unused]] const auto n = ::write(host->bell, &one, sizeof one);
}

void Link::turn() {
  if (alive()) host->turn();
  host->carry_out(exchange());
}
void Link::work() {
  Host& h = *host;
  while (!ending) {
    h.wait();
    turn();
  }
  h.part();
  for (const double until = seconds_now() + GOODBYE; h.parting() && seconds_now() < until; h.wait()) h.turn();
  exchange();
}

Link::~Link() {
  flush();
  ending = true;
  if (!thread.joinable()) return;
  wake();
  thread.join();
}

int Link::port() const { return host->tunnel->port(); }
const Tunnel::Counts& Link::counts() const { return host->tunnel->count; }
size_t Link::sessions() const { return host->sessions; }
