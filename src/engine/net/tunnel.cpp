#include "engine/net/tunnel.h"
#include <netdb.h>
#include <netinet/in.h>
#include <openssl/err.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>
#include <algorithm>
#include <cerrno>
#include <cstring>
#include <utility>
#include "engine/base/clock.h"

namespace {
constexpr int DATAGRAM = Tunnel::LARGEST + 37;  // with DTLS around it
constexpr int MOST_HEARD = 1280 - 48;  // older programs send as much
constexpr int MOST_IN_A_TURN = 8192;  // datagrams read: a flood must not hold up those who play
constexpr double ALONE = 8;           // seconds for a handshake; then, until somebody needs the session
constexpr double HASTE = 0.5;         // seconds for a handshake when others find no room: a real one takes a few hundredths
constexpr u8 CHANGE = 20, ALERT = 21, HANDSHAKE = 22, DATA = 23;  // kinds of DTLS records
constexpr int RECORD = 13, MESSAGE = 12;                          // bytes of a record's head and of a handshake message's

const sockaddr* plain(const Tunnel::Address& a) { return reinterpret_cast<const sockaddr*>(a.raw); }
}  // namespace

size_t Tunnel::Hash::operator()(const Address& a) const {
  return std::hash<std::string_view>{}({reinterpret_cast<const char*>(a.raw), sizeof a.raw});
}
std::string Tunnel::Address::text() const {
  char name[NI_MAXHOST] = "?";
  getnameinfo(plain(*this), sizeof raw, name, sizeof name, nullptr, 0, NI_NUMERICHOST);
  return std::strncmp(name, "::ffff:", 7) ? name : name + 7;
}

// ---- the socket: many datagrams to a system call

struct Tunnel::Wire {
  static constexpr int MANY = 64, ROOM = 1500;
  struct Batch {
    mmsghdr head[MANY]{};
    iovec part[MANY];
    Address address[MANY];
    u8 data[MANY][ROOM];
    Batch() {
      for (int i = 0; i < MANY; ++i) {
        part[i] = {data[i], ROOM};
        head[i].msg_hdr = {address[i].raw, sizeof address[i].raw, &part[i], 1, nullptr, 0, 0};
      }
    }
  };
  Counts& count;
  int fd = -1, got = 0, next = 0, queued = 0;
  bool drained = false;
  Batch in, out;

  explicit Wire(Counts& c) : count(c) {}
  ~Wire() { if (fd >= 0) ::close(fd); }

  bool open(const Address& at) {
    fd = ::socket(plain(at)->sa_family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const int no = 0, buffer = 4 << 20;  // for a busy turn; capped by net.core.rmem_max and wmem_max
    ::setsockopt(fd, IPPROTO_IPV6, IPV6_V6ONLY, &no, sizeof no);
    ::setsockopt(fd, SOL_SOCKET, SO_RCVBUF, &buffer, sizeof buffer);
    ::setsockopt(fd, SOL_SOCKET, SO_SNDBUF, &buffer, sizeof buffer);
    return fd >= 0 && !::bind(fd, plain(at), sizeof at.raw);
  }

  /// The place in `in` of the next datagram, -1 when there is none now.
  int read() {
    if (next == got) {
      // A batch that wasn't full has emptied the socket: asking again at once is a call for nothing.
      if (std::exchange(drained, false)) return -1;
      next = 0;
      got = std::max(0, ::recvmmsg(fd, in.head, MANY, MSG_DONTWAIT, nullptr));
      ++count.calls;
      if (!got) return -1;
      drained = got < MANY;
    }
    ++count.in;
    return next++;
  }

  void write(const Address& to, const u8* data, int size) {
    if (size > ROOM) { ++count.unsent; return; }
    std::memcpy(out.data[queued], data, size_t(size));
    out.part[queued].iov_len = size_t(size);
    out.address[queued] = to;
    if (++queued == MANY) flush();
  }

  void flush() {
    for (int sent = 0; sent < queued;) {
      const int n = ::sendmmsg(fd, &out.head[sent], unsigned(queued - sent), MSG_DONTWAIT);
      ++count.calls;
      // The first can't go (no room, no route): lost, as on any road. ENet repeats what must arrive.
      if (n <= 0) { ++count.unsent; ++sent; continue; }
      for (int i = sent; i < sent + n; ++i) count.bytes_out += out.part[i].iov_len;
      count.out += u64(n);
      sent += n;
    }
    queued = 0;
  }
};

// ---- a session: one DTLS connection. OpenSSL reads the datagram at hand and writes into the batch

struct Tunnel::Session {
  Wire& wire;
  const u32 id;
  const Address to;
  SSL* const ssl;
  bool up = false;
  double since = seconds_now();  // begun, finished, or last needed
  std::array<u8, 32> random{};   // of the hello that began it
  const u8* data = nullptr;
  int size = 0;

  Session(Wire& w, SSL_CTX* tls, u32 id, const Address& to) : wire(w), id(id), to(to), ssl(SSL_new(tls)) {
    static BIO_METHOD* const method = [] {
      BIO_METHOD* m = BIO_meth_new(BIO_get_new_index() | BIO_TYPE_SOURCE_SINK, "tunnel");
      BIO_meth_set_read(m, [](BIO* b, char* place, int room) {
        auto& s = *static_cast<Session*>(BIO_get_data(b));
        BIO_clear_retry_flags(b);
        if (!s.size) { BIO_set_retry_read(b); return -1; }
        const int n = std::min(room, std::exchange(s.size, 0));
        std::memcpy(place, s.data, size_t(n));
        return n;
      });
      BIO_meth_set_write(m, [](BIO* b, const char* what, int length) {
        auto& s = *static_cast<Session*>(BIO_get_data(b));
        s.wire.write(s.to, reinterpret_cast<const u8*>(what), length);
        return length;
      });
      BIO_meth_set_ctrl(m, [](BIO*, int what, long, void*) -> long { return what == BIO_CTRL_FLUSH; });
      return m;
    }();
    BIO* b = BIO_new(method);
    BIO_set_data(b, this);
    BIO_set_init(b, 1);
    SSL_set_bio(ssl, b, b);
    SSL_set_mtu(ssl, DATAGRAM);
    // A lost handshake datagram is repeated after a quarter of a second, not after OpenSSL's whole one.
    DTLS_set_timer_cb(ssl, [](SSL*, unsigned last) { return last ? std::min(last * 2, 1'000'000u) : 250'000u; });
  }
  ~Session() { SSL_free(ssl); }
  Session(const Session&) = delete;
};

// ---- beginning and end

static SSL_CTX* new_tls(const SSL_METHOD* side) {
  SSL_CTX* c = SSL_CTX_new(side);
  SSL_CTX_set_min_proto_version(c, DTLS1_2_VERSION);
  SSL_CTX_set_cipher_list(c, "ECDHE+AESGCM:ECDHE+CHACHA20:!AES256");
  SSL_CTX_set1_groups_list(c, "X25519:P-256");  // left alone, OpenSSL chose a curve five times as dear
  SSL_CTX_set_options(c, SSL_OP_NO_QUERY_MTU | SSL_OP_NO_RENEGOTIATION | SSL_OP_NO_TICKET);
  SSL_CTX_set_session_cache_mode(c, SSL_SESS_CACHE_OFF);
  return c;
}

static std::optional<Tunnel::Address> look_up(const std::string& host, int port, int flags) {
  addrinfo want{}, *found = nullptr;
  want.ai_socktype = SOCK_DGRAM;
  want.ai_flags = AI_NUMERICSERV | flags;
  if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &want, &found) || !found) return {};
  Tunnel::Address a;
  std::memcpy(a.raw, found->ai_addr, std::min<size_t>(found->ai_addrlen, sizeof a.raw));
  freeaddrinfo(found);
  return a;
}
std::optional<Tunnel::Address> Tunnel::find(const std::string& host, int port) { return look_up(host, port, AI_ADDRCONFIG); }

Tunnel::Tunnel(const std::string& address, int port, int& error) : wire(std::make_unique<Wire>(count)) {
  const auto at = look_up(address, port, AI_NUMERICHOST);
  error = at ? 0 : EINVAL;
  if (!at || wire->open(*at)) return;
  error = errno;
  // A machine without IPv6 hears at its IPv4 addresses.
  if (address != "::" || (error != EAFNOSUPPORT && error != EADDRNOTAVAIL)) return;
  wire = std::make_unique<Wire>(count);
  error = wire->open(*look_up("0.0.0.0", port, AI_NUMERICHOST)) ? 0 : errno;
}

bool Tunnel::serve(const Identity& identity, size_t most_sessions) {
  serving = true;
  most = most_sessions;
  tls = new_tls(DTLS_server_method());
  // `greet` has looked at the cookie before OpenSSL sees the hello.
  SSL_CTX_set_cookie_verify_cb(tls, [](SSL*, const unsigned char*, unsigned) { return 1; });
  return show_identity(tls, identity) && RAND_bytes(secret.data(), int(secret.size())) == 1;
}

bool Tunnel::trust(const std::string& certificate, const std::string& host) {
  tls = new_tls(DTLS_client_method());
  SSL_CTX_set_verify(tls, SSL_VERIFY_PEER, nullptr);
  if (certificate.empty()) {
    server_name = host;
    return SSL_CTX_set_default_verify_paths(tls) == 1;
  }
  only = read_certificate(certificate);
  if (!only) return false;
  // Exactly this certificate, whoever signed another, and whatever a player's clock says of its dates. That the server holds
  // the key to it is proved by the handshake.
  SSL_CTX_set_cert_verify_callback(tls, [](X509_STORE_CTX* c, void* one) {
    const X509* shown = X509_STORE_CTX_get0_cert(c);
    const bool same = shown && !X509_cmp(shown, static_cast<X509*>(one));
    X509_STORE_CTX_set_error(c, same ? X509_V_OK : X509_V_ERR_CERT_UNTRUSTED);
    return int(same);
  }, only);
  return true;
}

Tunnel::~Tunnel() {
  while (!by_id.empty()) end(by_id.begin()->first);
  wire->flush();
  X509_free(only);
  SSL_CTX_free(tls);
}

int Tunnel::socket() const { return wire->fd; }
int Tunnel::port() const {
  sockaddr_in6 own{};  // the port stands at the same place in both kinds
  socklen_t length = sizeof own;
  getsockname(wire->fd, reinterpret_cast<sockaddr*>(&own), &length);
  return ntohs(own.sin6_port);
}
bool Tunnel::up(u32 id) const { const auto at = by_id.find(id); return at != by_id.end() && at->second->up; }
const Tunnel::Address* Tunnel::address_of(u32 id) const { const auto at = by_id.find(id); return at == by_id.end() ? nullptr : &at->second->to; }
void Tunnel::keep(u32 id) { if (const auto at = by_id.find(id); at != by_id.end()) at->second->since = seconds_now(); }

// ---- sessions

Tunnel::Session& Tunnel::open(const Address& to) {
  const u32 id = next_id++;
  Session& s = *(by_id[id] = std::make_unique<Session>(*wire, tls, id, to));
  shaking[to] = &s;
  serving ? SSL_set_accept_state(s.ssl) : SSL_set_connect_state(s.ssl);
  return s;
}

u32 Tunnel::reach(const Address& server) {
  Address to = server;
  sockaddr_in6 own{};
  socklen_t length = sizeof own;
  getsockname(wire->fd, reinterpret_cast<sockaddr*>(&own), &length);
  if (own.sin6_family == AF_INET6 && plain(server)->sa_family == AF_INET) {  // a socket of IPv6 writes an IPv4 address in its own form
    sockaddr_in old;
    std::memcpy(&old, server.raw, sizeof old);
    own = {AF_INET6, old.sin_port, 0, {}, 0};
    own.sin6_addr.s6_addr[10] = own.sin6_addr.s6_addr[11] = 0xff;
    std::memcpy(&own.sin6_addr.s6_addr[12], &old.sin_addr, 4);
    to = {};
    std::memcpy(to.raw, &own, sizeof own);
  }
  Session& s = open(to);
  const u32 id = s.id;
  if (!server_name.empty() && X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(s.ssl), server_name.c_str()) != 1) {
    SSL_set1_host(s.ssl, server_name.c_str());
    SSL_set_tlsext_host_name(s.ssl, server_name.c_str());
  }
  shake(s);
  wire->flush();
  return id;
}

void Tunnel::end(u32 id) {
  const auto at = by_id.find(id);
  if (at == by_id.end()) return;
  Session& s = *at->second;
  if (s.up) SSL_shutdown(s.ssl);
  ERR_clear_error();
  Book& book = s.up ? live : shaking;
  if (find(book, s.to) == &s) book.erase(s.to);
  if (reading == &s) reading = nullptr;
  by_id.erase(at);
  ended.push_back(id);
}

/// Goes on with a handshake; false if that ended it.
bool Tunnel::shake(Session& s) {
  if (SSL_do_handshake(s.ssl) != 1) {
    if (SSL_want_read(s.ssl)) { ERR_clear_error(); return true; }
    const char* reason = ERR_reason_error_string(ERR_peek_last_error());
    stranger = SSL_get_verify_result(s.ssl) != X509_V_OK;
    why = stranger ? "not the server's certificate" : reason ? reason : "no handshake";
    end(s.id);
    return false;
  }
  // Only now does an earlier session of this address give way: a forged hello can't end it.
  shaking.erase(s.to);
  if (Session* old = find(live, s.to)) end(old->id);
  live[s.to] = &s;
  s.up = true;
  s.since = seconds_now();
  return true;
}

/// Ends the oldest handshake if it has had its time: who only knocks keeps nobody out. Each costs a signature, so a flood of them
/// can't push out one another at once.
bool Tunnel::make_room() {
  const auto oldest = std::min_element(shaking.begin(), shaking.end(), [](const auto& a, const auto& b) { return a.second->since < b.second->since; });
  if (oldest == shaking.end() || seconds_now() - oldest->second->since < HASTE) return false;
  end(oldest->second->id);
  return true;
}

/// A ClientHello. A stranger gets a cookie, and a session only if he brings it back: then he hears at his address.
void Tunnel::greet(const Address& from, const u8* data, int size) {
  constexpr int COOKIE = 16, RANDOM = RECORD + MESSAGE + 2, ID = RANDOM + 32;
  const int at = size > ID ? ID + 1 + data[ID] : size;  // of the cookie's length
  const bool whole = at < size && at + data[at] < size && !std::memcmp(data + 14, data + 22, 3);
  if (!whole) { ++count.foreign; return; }

  const auto cookie = [&](u64 half_minute) {
    struct { u64 when; Address from; u8 random[32]; } about{half_minute, from, {}};
    static_assert(sizeof about == 72);  // no gaps: every byte counts
    std::memcpy(about.random, data + RANDOM, 32);
    std::array<u8, 32> c;
    HMAC(EVP_sha256(), secret.data(), int(secret.size()), reinterpret_cast<u8*>(&about), sizeof about, c.data(), nullptr);
    return c;
  };
  const u64 time = u64(seconds_now() / 30) + 1;
  const auto good = cookie(time);
  const auto brings = [&](const auto& c) { return data[at] == COOKIE && !CRYPTO_memcmp(c.data(), data + at + 1, COOKIE); };
  if (!brings(good) && (data[at] != COOKIE || !brings(cookie(time - 1)))) {
    // A HelloVerifyRequest (RFC 6347, 4.2.1). It is shorter than any hello, so nobody can use us to swamp a third.
    u8 a[RECORD + MESSAGE + 3 + COOKIE] = {HANDSHAKE, 0xFE, 0xFF, 0, 0, 0, 0, 0, 0, 0, 0, 0, MESSAGE + 3 + COOKIE,
                                           3, 0, 0, 3 + COOKIE, 0, 0, 0, 0, 0, 0, 0, 3 + COOKIE, 0xFE, 0xFF, COOKIE};
    std::memcpy(a + 5, data + 5, 6);  // the hello's own record number
    std::memcpy(a + 28, good.data(), COOKIE);
    wire->write(from, a, sizeof a);
    ++count.asked;
    return;
  }

  const auto same = [&](Session* s) { return s && !std::memcmp(s->random.data(), data + RANDOM, 32); };
  Session* begun = find(shaking, from);
  if (same(begun) || same(find(live, from))) return;  // a late copy; our own timer repeats the answer
  if (begun) end(begun->id);                          // he began anew
  if (by_id.size() >= most && !make_room()) { ++count.full; return; }
  Session& s = open(from);
  std::memcpy(s.random.data(), data + RANDOM, 32);
  s.data = data;
  s.size = size;
  static BIO_ADDR* const unused = BIO_ADDR_new();
  if (DTLSv1_listen(s.ssl, unused) == 1) shake(s);
  else end(s.id);
}

// ---- datagrams

/// Whether a sealed record is too short for its seal. Anyone can send one, and some OpenSSL 3.0 end the session over it.
static bool breaks(const SSL* ssl, const u8* data, int size) {
  const SSL_CIPHER* cipher = SSL_get_current_cipher(ssl);
  const int seal = cipher && SSL_CIPHER_get_cipher_nid(cipher) == NID_chacha20_poly1305 ? 16 : 24;
  for (int length; size > RECORD; data += length, size -= length) {
    const int inside = data[11] << 8 | data[12];
    if ((data[3] | data[4]) && inside < seal) return true;
    length = RECORD + inside;
  }
  return false;
}

/// The session that has something to read after this datagram.
Tunnel::Session* Tunnel::sort(const Address& from, const u8* data, int size) {
  const u8 kind = size > RECORD && size <= MOST_HEARD && data[1] == 0xFE ? data[0] : 0;
  if (kind < CHANGE || kind > DATA) { ++count.foreign; return nullptr; }
  const bool sealed = data[3] | data[4];
  if (serving && kind == HANDSHAKE && !sealed && data[RECORD] == 1) { greet(from, data, size); return nullptr; }
  // Data and sealed alerts are for the finished session. The rest belongs to a handshake, or repeats the end of one.
  Session* s = kind == DATA || (kind == ALERT && sealed) ? nullptr : find(shaking, from);
  if (!s) s = find(live, from);
  if (!s || breaks(s->ssl, data, size)) { ++count.foreign; return nullptr; }
  s->data = data;
  s->size = size;
  return s->up || (shake(*s) && s->up) ? s : nullptr;
}

int Tunnel::receive(u32& from, void* to, size_t room) {
  while (reading || turn < MOST_IN_A_TURN) {
    if (!reading) {
      const int i = wire->read();
      if (i < 0) return 0;
      ++turn;
      reading = sort(wire->in.address[i], wire->in.data[i], int(wire->in.head[i].msg_len));
      continue;
    }
    Session& s = *reading;
    const bool data = s.size && s.data[0] == DATA;
    const int n = SSL_read(s.ssl, to, int(room));
    if (n <= 0 || !SSL_has_pending(s.ssl)) { reading = nullptr; s.size = 0; }
    if (n > 0) { from = s.id; return n; }
    // Anyone can send a damaged datagram in a player's name: it ends nothing as long as OpenSSL wants to read on.
    if (!SSL_want_read(s.ssl)) end(s.id);
    else if (data) ++count.refused;
    ERR_clear_error();
  }
  return 0;
}

void Tunnel::send(u32 id, const void* data, size_t size) {
  const auto at = by_id.find(id);
  if (at != by_id.end() && at->second->up && SSL_write(at->second->ssl, data, int(size)) <= 0) ERR_clear_error();
}
void Tunnel::flush() { wire->flush(); turn = 0; }

void Tunnel::tend() {
  const double t = seconds_now();
  std::vector<u32> over;
  for (auto& [id, s] : by_id) {
    if (t - s->since > ALONE) over.push_back(id);
    else if (!s->up) DTLSv1_handle_timeout(s->ssl);
  }
  ERR_clear_error();
  for (const u32 id : over) {
    if (!up(id)) why = "no answer";
    end(id);
  }
}
