#include "game/hub/server.h"
#include <optional>
#include "engine/base/clock.h"
#include "engine/base/crumbs.h"
#include "engine/base/log.h"
#include "engine/base/profile.h"
#include "engine/base/switches.h"
#include "engine/files/day_log.h"
#include "engine/net/link.h"
#include "engine/net/mixed.h"
#include "engine/net/web_socket.h"
#include "game/door/accounts/accounts.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/hub/operator.h"
#include "game/hub/pace.h"
#include "game/hub/regions/programs.h"
#include "game/hub/regions/resume.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/operator/backups/backups.h"

namespace {
const Switch SWITCHES[] = {
    {"--port=7777", "the UDP port on which it listens"},
    {"--data=folder", "where it keeps all that players have: server_data"},
    {"--log=folder", "where its log goes besides, a file for each day, for 30 days"},
    {"--web", "browsers get in, too, on the TCP port of that number"},
};
constexpr int PORT = 7777, MAX_PLAYERS = Door::PLACES;
constexpr int LOG_DAYS = 30;  // as the privacy text promises: some lines name addresses
constexpr i64 PROF_EVERY = 600, RENEWED = 216'000;  // ticks; the second is an hour
enum Code { GOOD, NO_START, NO_BOOKS, NOT_WRITTEN };  // the program's exit codes

/// The server's key and certificate. Every screen trusts the certificate that it was given, so an old one is never thrown away.
Identity identity(const std::filesystem::path& data, const Operator& op) {
  bool closed = false;
  const Identity old = read_identity(data, "server", &closed);
  if (old || closed) return old;
  const bool known = std::filesystem::exists(data / "accounts.json");
  const Identity fresh = new_identity(data, "server", {op.name, "Dravik", "RO", "20260101000000", "20460101000000"});
  if (fresh) say("SERVER made itself a key: %s", std::filesystem::absolute(data / "server.key").string());
  if (fresh && known)
    say_error("no player gets in: their programs know the certificate of before. Stop this server, put server.key and server.crt back into %s and start it; "
              "or, if they are lost, copy the new server.crt beside servers.json and publish the game again",
              data.string());
  return fresh;
}
/// The certificate for browsers lasts some weeks: whoever renews it need not start the server anew.
void show_renewed(Main& main, WebSocket& door, Identity shown) {
  main.services.need<Rounds>().every(RENEWED, [&main, &door, shown]() mutable {
    const Identity now = read_identity(main.data.folder(), "web");
    if (now.key == shown.key && now.certificate == shown.certificate) return;
    const bool good = now && door.show(now);
    if (good) shown = now;
    good ? say("SERVER browsers see the renewed web.crt") : say_error("web.key and web.crt are no pair: browsers see the certificate of before");
  });
}
/// Browsers come in by a door of their own: the same port number, but TCP.
std::unique_ptr<Peers> with_browsers(std::unique_ptr<Peers> link, Main& main, int port) {
  bool closed = false;
  const Identity web = read_identity(main.data.folder(), "web", &closed);
  int error = EACCES;
  auto door = closed ? nullptr : WebSocket::serve({.port = port, .identity = web, .peers = MAX_PLAYERS}, error);
  if (!door) {
    say("SERVER no browser door on TCP %d (error %d) - ENet only", port, error);
    return link;
  }
  say("SERVER browser door on TCP %d (%s)", port, web ? "wss, encrypted" : "plain WebSocket, for a proxy on this machine");
  if (web) show_renewed(main, *door, web);
  return std::make_unique<MixedPeers>(std::move(link), std::move(door));
}

/// For `--prof`: where the time of the last ticks went.
class ProfLine {
 public:
  void print(const Loop& loop) {
    const double now = seconds_now(), passed = now - since;
    std::string parts;
    for (const Profile::Row& r : Profile::take()) parts += (parts.empty() ? "" : " ") + phrase("%s=%.2fms", r.name, double(r.spent) / 1000 / PROF_EVERY);
    const double pace = double(loop.turns() - turns) / passed;
    say("PROF real_s=%.2f phys_ms=%.2f proc_ms=%.2f fps=%d %s", passed, loop.steps_took * 1000, loop.rest_took * 1000, nearest(pace), parts);
    since = now;
    turns = loop.turns();
  }

 private:
  double since = seconds_now();
  i64 turns = 0;
};
}  // namespace

int run_server(const Arguments& args) {
  const ProgramFiles files;
  const std::filesystem::path data = args.text("--data=", (files.folder() / "server_data").string());
  const i64 port = args.whole("--port=", PORT);
  if (port < 1 || port > 65535) {
    say("SERVER --port=%s is no port: 1 to 65535", args.text("--port="));
    return NO_START;
  }
  log_falls();
  std::optional<DayLog> log;
  if (const std::string folder = args.text("--log="); !folder.empty() && !log.emplace(folder, LOG_DAYS).good()) {
    say("SERVER can't write its log into %s", folder);
    return NO_START;
  }
  const std::string program = args.text("--region=", regions::MAIN);
  const FolderLock lock(data / regions::lock_file(program));
  if (!lock.held()) {
    const std::string folder = std::filesystem::absolute(data).string();
    lock.taken() ? say("SERVER another server keeps %s", folder) : say("SERVER can't write into %s: %s", folder, lock.why());
    return NO_START;
  }
  std::error_code e;
  if (program == regions::MAIN) std::filesystem::remove(data / "stop", e);  // it was meant for one that had ended already
  Main main(args, data);
  if (!main.build()) return GOOD;  // a tool that needed only the ground

  Link::Failure failure;
  const auto own_identity = [&] { return identity(data, read_operator(files)); };
  std::unique_ptr<Peers> link = Link::serve({.port = int(port), .identity = own_identity, .peers = MAX_PLAYERS}, failure);
  if (failure.what == Link::Failure::PORT) say("SERVER cannot listen on port %d (error %d) - is another one running?", port, failure.error);
  if (failure.what == Link::Failure::ENCRYPTION) {
    say("SERVER cannot encrypt (error %d) - not starting, passwords would travel in the clear", failure.error);
    if (read_identity(data, "server")) say_error("server.key and server.crt in %s are no pair: put back those that belong together", data.string());
  }
  if (!link) return NO_START;
  if (args.has("--web")) link = with_browsers(std::move(link), main, int(port));
  if (const std::string why = main.serve(std::move(link)); !why.empty()) {
    say_error(why);
    return NO_BOOKS;
  }
  Backups& backups = main.services.make<Backups>(main);
  backups.tasks.run(backups.run());
  const Spine& spine = main.services.need<Spine>();
  const std::string region = spine.split() ? ", region " + regions::land_of(spine.own) : "";
  say("SERVER listening on UDP port %d (encrypted), %d accounts, physics: %s%s", port, main.accounts->size(), "ulmaro", region);

  catch_end_requests();
  Loop loop;
  set_pace(loop, args);
  loop.sleeps = true;
  loop.deliver = [&] {
    main.deliver();
    if (end_requested()) main.services.need<Resume>().stop();
    if (main.stopped()) loop.stop();
  };
  Profile::on = args.has("--prof");
  ProfLine prof;
  loop.step = [&](double dt) {
    {
      const Timed timed("tick");
      main.step(dt);
    }
    if (Profile::on && main.tick % PROF_EVERY == 0) prof.print(loop);
  };
  loop.frame = [&](double dt) { main.frame(dt); };
  loop.run();
  return main.data.wait() ? NOT_WRITTEN : GOOD;
}
