#include "engine/net/web_socket.h"
#include <atomic>
#include <boost/asio/basic_waitable_timer.hpp>
#include <boost/asio/connect.hpp>
#include <boost/asio/ip/v6_only.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <cstring>
#include <deque>
#include <map>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/net/household.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace ws = beast::websocket;
using asio::ip::tcp;
using Error = beast::error_code;
using Seconds = std::chrono::seconds;

namespace {
constexpr Seconds LINKING{8}, SILENCE{9};
constexpr std::chrono::milliseconds GOODBYE{500}, REST{100};
constexpr size_t TO_SCREENS = 8 << 20, TO_SERVERS = 1 << 20, MOST_QUEUED = 16384;  // bytes and messages that wait for a slow line
constexpr size_t STALE = 256 << 10;  // with more than that before them, snapshots and input would come too late
constexpr double ASKS = 0.1;         // seconds between two looks at how late the line is
constexpr const char* OURS = "late?";

// Asio and Beast write code anew for each kind of socket, executor, buffer and function. Here there is one of each, or this
// file would take minutes to compile.
using Executor = asio::io_context::executor_type;
using Socket = asio::basic_stream_socket<tcp, Executor>;
using Acceptor = asio::basic_socket_acceptor<tcp, Executor>;
using Resolver = asio::ip::basic_resolver<tcp, Executor>;
using Timer = asio::basic_waitable_timer<std::chrono::steady_clock, asio::wait_traits<std::chrono::steady_clock>, Executor>;
using Done = std::function<void(Error, size_t)>;

/// A TCP connection, plain or inside TLS.
struct Transport {
  using executor_type = Executor;
  std::optional<asio::ssl::stream<Socket>> tls;
  std::optional<Socket> plain;
  u8 leaving[16 << 10];

  Transport(Socket s, asio::ssl::context* context) {
    if (context) tls.emplace(std::move(s), *context);
    else plain.emplace(std::move(s));
  }
  Socket& socket() { return tls ? tls->next_layer() : *plain; }
  executor_type get_executor() { return socket().get_executor(); }
  void close() { Error ignored; socket().close(ignored); }

  static Done done(auto&& handler) {
    return [h = std::make_shared<std::decay_t<decltype(handler)>>(std::move(handler))](Error e, size_t n) { (*h)(e, n); };
  }
  void async_read_some(const auto& buffers, auto&& handler) {
    asio::mutable_buffer first;
    for (auto i = asio::buffer_sequence_begin(buffers); i != asio::buffer_sequence_end(buffers) && !first.size(); ++i) first = *i;
    tls ? tls->async_read_some(first, done(std::move(handler))) : plain->async_read_some(first, done(std::move(handler)));
  }
  void async_write_some(const auto& buffers, auto&& handler) {  // a message's head and body leave together
    const asio::const_buffer all(leaving, asio::buffer_copy(asio::buffer(leaving), buffers));
    tls ? tls->async_write_some(all, done(std::move(handler))) : plain->async_write_some(all, done(std::move(handler)));
  }
};
void beast_close_socket(Transport& t) { t.close(); }
void async_teardown(beast::role_type, Transport& t, auto&& handler) {
  t.close();
  asio::post(t.get_executor(), [done = Transport::done(std::move(handler))] { done({}, 0); });
}

/// The address that a proxy passes in the request: hexadecimal digits, points and colons between "ip=" and "&" or the end.
std::string passed_address(std::string_view target) {
  for (size_t at = 0; (at = target.find("ip=", at)) != target.npos; at += 3) {
    if (at == 0 || (target[at - 1] != '?' && target[at - 1] != '&')) continue;
    const std::string_view value = target.substr(at + 3, target.find('&', at) - at - 3);
    if (value.size() >= 3 && value.size() <= 45 && value.find_first_not_of("0123456789abcdefABCDEF.:") == value.npos) return std::string(value);
  }
  return {};
}
}  // namespace

// ---- one WebSocket

class WebSocket::Line : public std::enable_shared_from_this<Line> {
 public:
  Line(Host& h, Socket socket);
  ~Line();
  void hear();                                                // who called us
  void reach(const tcp::resolver::results_type& places);
  void send(Mode mode, const u8* data, size_t size);
  void close();  // after all that was sent
  void cut();

  Peer peer = NOBODY;  // until he has come

 private:
  /// What is to be done when a wait of this line ends; until then the line stays.
  struct Then {
    std::shared_ptr<Line> line;
    std::function<void(Error)> f;
    void operator()(Error e, size_t = 0) { f(e); }
    void operator()(Error e, const tcp::endpoint&) { f(e); }
  };
  Then then(std::function<void(Error)> f) { return {shared_from_this(), std::move(f)}; }
  Transport& under() { return stream.next_layer(); }
  void hurry();
  void begin();
  void read_request();
  void shake_hands();
  void read();
  void write();
  void look();
  void goodbye() { stream.async_close(ws::close_code::normal, then([](Error) {})); }
  void failed(Error e);

  Host& host;
  ws::stream<Transport, false> stream;
  Timer late;
  beast::flat_buffer buffer;
  std::optional<http::request_parser<http::empty_body>> request;
  std::deque<Bytes> queue;
  size_t queued = 0, most = TO_SCREENS;
  bool closing = false;
  Thinned thin;
  double looked = 0, asked = 0, round_trip = 0;  // asked: seconds_now(); 0 once the answer has come
};

// ---- what the thread works with

struct WebSocket::Host {
  WebSocket& road;
  std::atomic<size_t> lines = 0;
  bool ending = false;
  asio::io_context io{1};  // what it still holds at the end counts the lines down
  std::shared_ptr<asio::ssl::context> tls;  // those who are linked keep what they need of an older one
  Acceptor acceptor{io};
  Resolver resolver{io};
  Timer end{io}, rest{io};
  Screen server;  // a screen's
  size_t most = 0;
  struct Coming { std::weak_ptr<Line> line; std::string household; };
  std::vector<Coming> coming;  // who called and hasn't come in, the oldest first; others among them until room is short
  std::map<Peer, std::shared_ptr<Line>> peers;
  std::atomic<bool> due = false;

  explicit Host(WebSocket& r) : road(r) {}

  void accept() {
    acceptor.async_accept([this](Error e, Socket socket) {
      if (e == asio::error::operation_aborted) return;
      if (e) {  // no more sockets, for instance: asking again at once would be a busy wait
        rest.expires_after(REST);
        rest.async_wait([this](Error e) { if (!e) accept(); });
        return;
      }
      if (lines < most || make_room()) {
        const auto address = socket.remote_endpoint(e).address();
        const auto line = std::make_shared<Line>(*this, std::move(socket));
        if (coming.size() > 2 * most) forget_who_came();
        if (!e) coming.push_back({line, household(address.to_string())});
        line->hear();
      }
      accept();
    });
  }
  void forget_who_came() { std::erase_if(coming, [](const Coming& c) { const auto line = c.line.lock(); return !line || line->peer; }); }
  /// A line that says nothing costs nothing, and could keep everybody else out. When all are taken, one that hasn't come in goes: the
  /// oldest of the household that has most of them.
  bool make_room() {
    forget_who_came();
    std::map<std::string, size_t> of;
    for (const Coming& c : coming) ++of[c.household];
    const auto most_of = std::max_element(of.begin(), of.end(), [](const auto& a, const auto& b) { return a.second < b.second; });
    if (most_of == of.end()) return false;
    const auto oldest = std::find_if(coming.begin(), coming.end(), [&](const Coming& c) { return c.household == most_of->first; });
    const auto line = oldest->line.lock();
    coming.erase(oldest);
    line->cut();
    return true;
  }

  void came(Line& line, const std::string& address, Peer me) {
    line.peer = server.host.empty() ? new_peer() : SERVER;
    if (server.host.empty()) {  // tell him his number
      const u32 number = u32(line.peer);
      u8 greeting[sizeof number];
      std::memcpy(greeting, &number, sizeof number);
      line.send(RELIABLE, greeting, sizeof greeting);
    }
    peers[line.peer] = line.shared_from_this();
    road.tell_came(line.peer, address, me);
    settle();
  }
  void left(Line& line) {
    if (line.peer ? !peers.erase(line.peer) : server.host.empty()) return;
    road.tell(LEFT, line.peer ? line.peer : SERVER);
    settle();
  }
  void said(Line& line, const void* data, size_t size) {
    if (!peers.count(line.peer)) return;
    if (!road.tell_said(line.peer, RELIABLE, data, size)) { left(line); line.cut(); }
    settle();
  }

  /// Soon: hands over what was heard and does what was asked.
  void settle() {
    if (!due.exchange(true)) asio::post(io, [this] { due = false; carry_out(road.exchange()); });
  }
  void carry_out(const Batch& orders) {
    orders.each([this](const Batch::Row& order, const u8* data) {
      const auto at = peers.find(order.peer);
      if (at == peers.end()) {
        if (!server.host.empty() && order.what != SEND) io.stop();  // it was still being made
        return;
      }
      const std::shared_ptr<Line> line = at->second;
      if (order.what == SEND) { line->send(order.mode, data, order.size); return; }
      peers.erase(at);
      order.what == CLOSE ? line->close() : line->cut();
    });
  }
  void part() {
    Error ignored;
    acceptor.close(ignored);
    resolver.cancel();
    carry_out(road.exchange());
    for (auto& [unused, line] : std::exchange(peers, {})) line->close();
    if (!lines) { io.stop(); return; }
    ending = true;
    end.expires_after(GOODBYE);
    end.async_wait([this](Error) { io.stop(); });
  }
  void run() { const auto work = asio::make_work_guard(io); io.run(); }
};

// ---- one WebSocket, from its first byte to its last

WebSocket::Line::Line(Host& h, Socket socket) : host(h), stream(std::move(socket), h.tls ? &*h.tls : nullptr), late(h.io) { ++host.lines; }
WebSocket::Line::~Line() { if (--host.lines == 0 && host.ending && !host.io.stopped()) host.io.stop(); }

/// Until the WebSocket stands and minds its own times.
void WebSocket::Line::hurry() {
  late.expires_after(LINKING);
  late.async_wait([weak = weak_from_this()](Error e) { if (const auto self = weak.lock(); self && !e) self->cut(); });
}
void WebSocket::Line::begin() {
  late.cancel();
  stream.set_option(ws::stream_base::timeout{LINKING, SILENCE, true});
  stream.read_message_max(most == TO_SCREENS ? TO_SERVERS : 2 * TO_SCREENS);
  stream.binary(true);
  stream.control_callback([this](ws::frame_type kind, beast::string_view said) {
    if (kind == ws::frame_type::pong && said == OURS && asked) round_trip = seconds_now() - std::exchange(asked, 0);
  });
  Error ignored;
  under().socket().set_option(tcp::no_delay(true), ignored);
}

void WebSocket::Line::hear() {
  hurry();
  if (!under().tls) { read_request(); return; }
  under().tls->async_handshake(asio::ssl::stream_base::server, then([this](Error e) { if (!e) read_request(); }));
}
void WebSocket::Line::read_request() {
  request.emplace();
  request->header_limit(8192);
  request->body_limit(0);
  http::async_read(under(), buffer, *request, then([this](Error e) {
    if (e || !ws::is_upgrade(request->get())) return;
    auto from = under().socket().remote_endpoint(e).address();
    if (e) return;
    if (from.is_v6() && from.to_v6().is_v4_mapped()) from = asio::ip::make_address_v4(asio::ip::v4_mapped, from.to_v6());
    const auto target = request->get().target();
    const std::string passed = from.is_loopback() ? passed_address({target.data(), target.size()}) : "";
    begin();
    stream.async_accept(request->get(), then([this, address = passed.empty() ? from.to_string() : passed](Error e) {
      if (e) return;
      host.came(*this, address, SERVER);
      read();
    }));
  }));
}

void WebSocket::Line::reach(const tcp::resolver::results_type& places) {
  most = TO_SERVERS;
  hurry();
  asio::async_connect(under().socket(), places, then([this](Error e) {
    if (e) { failed(e); return; }
    if (!under().tls) { shake_hands(); return; }
    SSL_set_tlsext_host_name(under().tls->native_handle(), host.server.host.c_str());
    under().tls->set_verify_callback(asio::ssl::host_name_verification(host.server.host));
    under().tls->async_handshake(asio::ssl::stream_base::client, then([this](Error e) { e ? failed(e) : shake_hands(); }));
  }));
}
void WebSocket::Line::shake_hands() {
  begin();
  const std::string name = host.server.host + ":" + std::to_string(host.server.port);
  stream.async_handshake(name, host.server.path, then([this](Error e) { e ? failed(e) : read(); }));
}

void WebSocket::Line::read() {
  stream.async_read(buffer, then([this](Error e) {
    if (e || !host.road.alive()) { failed(e); cut(); return; }
    const auto data = buffer.cdata();
    u32 number = 0;
    if (peer) host.said(*this, data.data(), data.size());
    else if (data.size() == sizeof number) {  // the server's greeting
      std::memcpy(&number, data.data(), sizeof number);
      host.came(*this, under().socket().remote_endpoint(e).address().to_string(), number);
    }
    buffer.consume(buffer.size());
    read();
  }));
}
void WebSocket::Line::write() {
  stream.async_write(asio::buffer(queue.front()), then([this](Error e) {
    if (e) return;  // the reader hears of it, too
    queued -= queue.front().size();
    queue.pop_front();
    if (!queue.empty()) write();
    else if (closing) goodbye();
  }));
}
/// What waits in a proxy or in the system isn't ours to see. A ping that goes after all of it tells how late the line is.
void WebSocket::Line::look() {
  const double now = seconds_now(), passed = now - looked;
  if (passed < ASKS) return;
  looked = now;
  const double before = thin.share;
  if (round_trip > 0) thin.look(std::max(round_trip, asked ? now - asked : 0), passed);
  if (thin.share != before) host.road.tell(SHARE, peer, thin.share), host.settle();
  if (asked) return;
  asked = now;
  stream.async_ping(OURS, then([](Error) {}));
}
void WebSocket::Line::send(Mode mode, const u8* data, size_t size) {
  if (closing) return;
  look();
  if (mode != RELIABLE && queued > STALE) return;
  if (queue.size() >= MOST_QUEUED || queued + size > most) { cut(); return; }  // he can't keep up, and nothing may be missing
  queue.emplace_back(data, data + size);
  queued += size;
  if (queue.size() == 1) write();
}
void WebSocket::Line::close() {
  if (std::exchange(closing, true)) return;
  if (queue.empty()) goodbye();
}
void WebSocket::Line::cut() {
  closing = true;
  late.cancel();
  under().close();
}
void WebSocket::Line::failed(Error e) {
  if (!peer && e && !host.server.host.empty()) say("LINK %s:%d: %s", host.server.host, host.server.port, clean(e.message()));
  host.left(*this);
}

// ---- beginning and end

static std::shared_ptr<asio::ssl::context> tls_of(const Identity& identity) {
  const auto tls = std::make_shared<asio::ssl::context>(asio::ssl::context::tls_server);
  SSL_CTX_set_min_proto_version(tls->native_handle(), TLS1_2_VERSION);
  return show_identity(tls->native_handle(), identity) ? tls : nullptr;
}
bool WebSocket::show(const Identity& renewed) {
  const auto tls = tls_of(renewed);
  if (tls) asio::post(host->io, [this, tls] { host->tls = tls; });
  return bool(tls);
}

WebSocket::WebSocket(const std::string& joins) : Road(joins, joins.empty()), host(std::make_unique<Host>(*this)) {}

std::unique_ptr<WebSocket> WebSocket::serve(const Server& with, int& error) {
  std::unique_ptr<WebSocket> w(new WebSocket(""));
  Host& h = *w->host;
  h.most = with.peers * 2;
  if (with.identity && !(h.tls = tls_of(with.identity))) { error = EINVAL; return nullptr; }
  Error e;
  const auto listen = [&](const tcp::endpoint& at) {
    h.acceptor.close(e);
    h.acceptor.open(at.protocol(), e);
    if (!e) h.acceptor.set_option(Acceptor::reuse_address(true), e);
    if (!e && at.protocol() == tcp::v6()) h.acceptor.set_option(asio::ip::v6_only(false), e);
    if (!e) h.acceptor.bind(at, e);
    if (!e) h.acceptor.listen(asio::socket_base::max_listen_connections, e);
  };
  const u16 port = u16(with.port);
  listen(with.identity ? tcp::endpoint(tcp::v6(), port) : tcp::endpoint(asio::ip::address_v4::loopback(), port));
  if (with.identity && (e == asio::error::address_family_not_supported || e.value() == EADDRNOTAVAIL)) listen({tcp::v4(), port});  // a machine without IPv6
  error = e.value();
  if (e) return nullptr;
  h.accept();
  w->thread = std::thread([&h] { h.run(); });
  return w;
}

std::unique_ptr<Peers> WebSocket::join(const Screen& with, int& error) {
  std::unique_ptr<WebSocket> w(new WebSocket(with.host));
  Host& h = *w->host;
  h.server = with;
  Error e;
  if (with.secure) {
    h.tls = std::make_shared<asio::ssl::context>(asio::ssl::context::tls_client);
    SSL_CTX_set_min_proto_version(h.tls->native_handle(), TLS1_2_VERSION);
    h.tls->set_default_verify_paths(e);
    h.tls->set_verify_mode(asio::ssl::verify_peer);
  }
  error = e.value();
  if (e) return nullptr;
  h.resolver.async_resolve(with.host, std::to_string(with.port), [&h](Error e, const tcp::resolver::results_type& places) {
    if (!e) { std::make_shared<Line>(h, Socket(h.io))->reach(places); return; }
    h.road.tell(LEFT, SERVER);
    h.settle();
  });
  w->thread = std::thread([&h] { h.run(); });
  return w;
}

void WebSocket::wake() { host->settle(); }
int WebSocket::port() const { Error e; return host->acceptor.local_endpoint(e).port(); }

WebSocket::~WebSocket() {
  flush();
  if (!thread.joinable()) return;
  asio::post(host->io, [this] { host->part(); });
  thread.join();
}
