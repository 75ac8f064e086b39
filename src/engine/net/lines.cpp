#include "engine/net/lines.h"
#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>
#include <cerrno>
#include <cstring>
#include "engine/base/clock.h"
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

namespace {
constexpr size_t NONCE = 16, PROOF = 32;     // bytes: each end says a random number, then what only the secret makes of both
constexpr double PATIENCE = 5;               // seconds until a caller must have proved himself
constexpr size_t MOST_WAITING = 4 * Lines::LONGEST;  // bytes for a program that doesn't take them

sockaddr_in loopback(int port) { return {AF_INET, htons(u16(port)), {htonl(INADDR_LOOPBACK)}, {}}; }
int new_socket() { return ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0); }
}  // namespace

struct Lines::Line {
  int socket;
  std::string nonce = from_hex(secret_hex(NONCE)), other_nonce{};
  Bytes in{}, out{};
  size_t sent = 0;
  double since = seconds_now();
  Peer peer = NOBODY;  // once it has come
  bool proved = false, closing = false;
  ~Line() { ::close(socket); }
};

Lines::Lines(int s, std::string secret) : socket(s), secret(std::move(secret)), own(s < 0 ? NOBODY : SERVER) {}

std::unique_ptr<Lines> Lines::serve(int port, std::string secret, int& error) {
  std::unique_ptr<Lines> l(new Lines(new_socket(), std::move(secret)));
  const int yes = 1;
  ::setsockopt(l->socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  const sockaddr_in at = loopback(port);
  const bool good = !::bind(l->socket, reinterpret_cast<const sockaddr*>(&at), sizeof at) && !::listen(l->socket, 64);
  error = good ? 0 : errno;
  return good ? std::move(l) : nullptr;
}
std::unique_ptr<Lines> Lines::join(int port, std::string secret) {
  std::unique_ptr<Lines> l(new Lines(-1, std::move(secret)));
  const int s = new_socket();
  const sockaddr_in to = loopback(port);
  ::connect(s, reinterpret_cast<const sockaddr*>(&to), sizeof to);  // whether it succeeds shows when it is read
  l->add(s);
  return l;
}
Lines::~Lines() {
  flush();
  if (socket >= 0) ::close(socket);
}

void Lines::add(int s) {
  const int yes = 1;
  ::setsockopt(s, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  Line& line = *lines.emplace_back(new Line{s});
  line.out.assign(line.nonce.begin(), line.nonce.end());
}
/// What one end says to prove itself to the other: nobody can say it back as his own.
std::string Lines::proof(const Line& line, bool ours) const {
  const bool from_server = ours == (own == SERVER);
  return hmac_sha256(secret, (from_server ? "S" : "C") + (ours ? line.other_nonce + line.nonce : line.nonce + line.other_nonce));
}
void Lines::put(Line& line, const void* data, size_t size) {
  const u32 length = u32(size);
  const size_t at = line.out.size();
  line.out.resize(at + sizeof length + size);
  std::memcpy(&line.out[at], &length, sizeof length);
  if (size) std::memcpy(&line.out[at + sizeof length], data, size);
}

void Lines::look() {
  if (socket >= 0) for (int s; (s = ::accept4(socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;) add(s);
  std::erase_if(lines, [this](std::unique_ptr<Line>& line) {
    const bool late = !line->peer && seconds_now() - line->since > PATIENCE;
    if (!late && write(*line) && read(*line)) return false;
    // A screen's end hears of an attempt that failed; a server's only of who had come.
    if (!line->closing && (line->peer || own != SERVER)) events.push_back({Event::LEFT, line->peer ? line->peer : SERVER});
    return true;
  });
}

bool Lines::write(Line& line) {
  while (line.sent < line.out.size()) {
    const ssize_t n = ::send(line.socket, &line.out[line.sent], line.out.size() - line.sent, MSG_NOSIGNAL);
    if (n < 0) return (errno == EAGAIN || errno == EINTR) && line.out.size() < MOST_WAITING;
    line.sent += size_t(n);
  }
  line.out.clear();
  line.sent = 0;
  return !line.closing;
}
bool Lines::read(Line& line) {
  u8 part[1 << 16];
  for (;;) {
    const ssize_t n = ::recv(line.socket, part, sizeof part, 0);
    if (n < 0 && errno == EINTR) continue;
    if (n < 0 && errno == EAGAIN) return true;
    if (n <= 0) return false;
    line.in.insert(line.in.end(), part, part + n);
    if (!take(line)) return false;
  }
}
/// Takes what has come whole; false when it isn't what one of ours would say.
bool Lines::take(Line& line) {
  size_t at = 0;
  const auto has = [&](size_t n) { return line.in.size() - at >= n; };
  const auto part = [&](size_t n) { at += n; return std::string(&line.in[at - n], &line.in[at - n] + n); };
  if (line.other_nonce.empty() && has(NONCE)) {
    line.other_nonce = part(NONCE);
    const std::string ours = proof(line, true);
    line.out.insert(line.out.end(), ours.begin(), ours.end());
  }
  if (!line.proved && !line.other_nonce.empty() && has(PROOF)) {
    if (!same_secret(part(PROOF), proof(line, false))) return false;
    line.proved = true;
    if (own == SERVER) {
      line.peer = new_peer();
      put(line, &line.peer, sizeof line.peer);
      events.push_back({Event::CAME, line.peer});
    }
  }
  for (u32 length; line.proved && has(sizeof length); at += sizeof length + length) {
    std::memcpy(&length, &line.in[at], sizeof length);
    if (length > LONGEST) { say_error("a message of %d bytes came between two programs: the line is cut", length); return false; }
    if (!has(sizeof length + length)) break;
    const u8* data = line.in.data() + at + sizeof length;
    if (line.peer) { if (!line.closing) events.push_back({Event::SAID, line.peer, Bytes(data, data + length)}); }
    else if (length == sizeof own) {  // the number that we are given
      std::memcpy(&own, data, sizeof own);
      line.peer = SERVER;
      events.push_back({Event::CAME, SERVER});
    }
  }
  line.in.erase(line.in.begin(), line.in.begin() + ptrdiff_t(at));
  return true;
}

bool Lines::next(Event& event) {
  if (next_event == events.size()) {
    events.clear();
    next_event = 0;
    look();
    if (events.empty()) return false;
  }
  event = std::move(events[next_event++]);
  return true;
}
void Lines::send(Peer to, Mode, const Bytes& data) {
  if (data.size() > LONGEST) { say_error("a message of %d bytes doesn't go from program to program", data.size()); return; }
  for (auto& line : lines) if (line->peer == to && !line->closing) put(*line, data.data(), data.size());
}
void Lines::flush() {
  for (auto& line : lines) write(*line);  // one that is lost shows when it is read
}
void Lines::drop(Peer peer, bool at_once) {
  for (auto& line : lines) {
    if (line->closing || (line->peer ? line->peer : SERVER) != peer) continue;
    line->closing = true;
    if (at_once) {
      line->out.clear();
      line->sent = 0;
    }
    events.push_back({Event::LEFT, peer});
  }
}
Peers::About Lines::about(Peer peer) const {
  for (auto& line : lines) if (line->peer == peer && !line->closing) return {"127.0.0.1", 0};
  return {};
}
int Lines::port() const {
  sockaddr_in at{};
  socklen_t length = sizeof at;
  ::getsockname(socket, reinterpret_cast<sockaddr*>(&at), &length);
  return ntohs(at.sin_port);
}
