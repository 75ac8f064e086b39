#include "game/hub/server.h"
#include "engine/base/log.h"
#include "engine/base/loop.h"
#include "engine/net/link.h"
#include "engine/net/mixed.h"
#include "engine/net/web_socket.h"
#include "game/door/accounts/accounts.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/hub/operator.h"

namespace {
constexpr int PORT = 7777, MAX_PLAYERS = Door::PLACES;

/// The server's key and certificate. Every screen trusts the certificate that it was given, so an old one is never thrown away.
Identity identity(const std::filesystem::path& data, const Operator& op) {
  if (const Identity old = read_identity(data, "server")) return old;
  const Identity fresh = new_identity(data, "server", {op.name, "Dravik", "RO", "20260101000000", "20460101000000"});
  say("SERVER made itself a key: %s", std::filesystem::absolute(data / "server.key").string());
  return fresh;
}
/// Browsers come in by a door of their own: the same port number, but TCP.
std::unique_ptr<Peers> with_browsers(std::unique_ptr<Peers> link, const std::filesystem::path& data, int port) {
  const Identity web = read_identity(data, "web");
  int error = 0;
  auto door = WebSocket::serve({.port = port, .identity = web, .peers = MAX_PLAYERS}, error);
  if (!door) {
    say("SERVER no browser door on TCP %d (error %d) - ENet only", port, error);
    return link;
  }
  say("SERVER browser door on TCP %d (%s)", port, web ? "wss, encrypted" : "plain WebSocket, for a proxy on this machine");
  return std::make_unique<MixedPeers>(std::move(link), std::move(door));
}
}  // namespace

int run_server(const Arguments& args) {
  const ProgramFiles files;
  const std::filesystem::path data = args.text("--data=", (files.folder() / "server_data").string());
  const FolderLock lock(data / "server.lock");
  if (!lock.held()) {
    say("SERVER another server keeps %s", std::filesystem::absolute(data).string());
    return 1;
  }
  Main main(args, data);
  if (!main.build()) return 0;  // a tool that needed only the ground

  Link::Failure failure;
  const int port = int(args.whole("--port=", PORT));
  std::unique_ptr<Peers> link = Link::serve({.port = port, .identity = [&] { return identity(data, read_operator(files)); }, .peers = MAX_PLAYERS}, failure);
  if (failure.what == Link::Failure::PORT) say("SERVER cannot listen on port %d (error %d) - is another one running?", port, failure.error);
  if (failure.what == Link::Failure::ENCRYPTION) say("SERVER cannot encrypt (error %d) - not starting, passwords would travel in the clear", failure.error);
  if (!link) return 1;
  if (args.has("--web")) link = with_browsers(std::move(link), data, port);
  if (const std::string why = main.serve(std::move(link)); !why.empty()) {
    say_error(why);
    return 2;
  }
  say("SERVER listening on UDP port %d (encrypted), %d accounts, physics: %s%s", port, main.accounts->size(), "ulmaro", "");

  catch_end_requests();
  Loop loop;
  loop.rate = args.has("--phys30") ? 30 : 60;
  loop.sleeps = true;
  loop.deliver = [&] {
    main.deliver();
    if (end_requested()) main.stop();
    if (main.stopped()) loop.stop();
  };
  loop.step = [&](double dt) { main.step(dt); };
  loop.frame = [&](double dt) { main.frame(dt); };
  loop.run();
  say("SERVER stopped, everybody is written down");
  return 0;
}
