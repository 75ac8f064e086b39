#include "game/hub/screen/connection.h"
#include "engine/base/contains.h"
#include "engine/base/crumbs.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/switches.h"
#include "engine/net/link.h"
#include "engine/net/slow.h"
#include "engine/net/web_socket.h"
#include "engine/page/page.h"
#include "game/door/accounts/accounts.h"
#include "game/door/update_routes.h"
#include "game/hub/main.h"
#include "game/hub/regions/messages.h"

namespace {
const Switch SWITCHES[] = {
    {"--connect=host,host --port=7777", "the servers that he looks for in turn, in place of those of servers.json"},
    {"--oldafter=20", "from that second on he plays with a version that is too old"},
    {"--ws --wss", "he comes by the browsers' door; encrypted"},
    {"--fakelag= --fakejitter=", "milliseconds by which the line is worse"},
};

constexpr double NET_BEAT = 0.035;  // seconds: the server's own
constexpr double PAUSE = 2.5;       // before the next attempt
constexpr double SILENCE = 7;       // after which a browser's link is dead: by itself it notices only after minutes
/// It opens the door as a login: nothing in hand, or a saved account's.
bool is_login(const std::string& ticket) { return ticket.empty() || ticket.starts_with(Accounts::TOKEN_MARK); }
}  // namespace

Connection::Connection(Main& main) : main(main) {
  port = int(main.args.whole("--port=", port));
  const std::string given = main.args.text("--connect=");
  for (const std::string_view host : split(given, ',')) if (!host.empty()) addresses.emplace_back(host);
  if constexpr (IN_BROWSER) if (addresses.empty()) addresses.push_back(page::about().host);
  if (addresses.empty()) {
    const FirstServer first = first_server(main.args, main.data.folder(), main.files);
    const Operator op = read_operator(main.files);
    home = op.host;
    if (first.port) port = int(first.port);
    addresses = {first.host};
    if (!contains(addresses, home)) addresses.push_back(home);
    for (const std::string& f : op.fallbacks) if (!contains(addresses, f)) addresses.push_back(f);
  }
  address = addresses[0];
  main_port = port;
  main.calls.admit = [this](Peer, const Wire&, size_t) {
    silent = 0;
    return true;
  };
  main.came.add([this](Peer) { came(); });
  main.gone.add([this](Peer) { left(); });
}

void Connection::begin() { open(); }
bool Connection::returns() const { return on_the_way() && is_login(ticket); }

void Connection::step(double dt) {
  silent += std::min(dt, 1.0);  // a long turn is our own silence
  if (IN_BROWSER && silent > SILENCE && (!up || asked || !main.players.empty())) main.drop(SERVER);
  tasks.step(dt);
}

void Connection::open() {
  ++attempt;
  up = false;
  silent = 0;
  Link::Failure failure;
  std::unique_ptr<Peers> made;
  if constexpr (IN_BROWSER) {  // a page that came over TLS links to its own web server, which carries on to the game's
    const page::About at = page::about();
    const WebSocket::Screen direct{.host = address, .port = port}, through{.host = at.door, .secure = true, .path = phrase("/ws/%d", port)};
    made = WebSocket::join(at.secure ? through : direct, failure.error);
  } else if (main.args.has("--ws")) {
    made = WebSocket::join({.host = address, .port = port, .secure = main.args.has("--wss")}, failure.error);
  } else {
    const Content pinned = main.files.read("server.crt");
    made = Link::join({.host = address, .port = port, .certificate = pinned.text}, failure);
    if (pinned) say("SCREEN link: pinned certificate");
  }
  if (!made) {
    status = failure.what == Link::Failure::ENCRYPTION ? phrase("Nu pot cripta legătura (eroare %d).", failure.error)
                                                       : phrase("Nu pot porni legătura (eroare %d).", failure.error);
    trouble = status;
    if (failure.what == Link::Failure::ENCRYPTION && main.files.exists("server.crt"))
      trouble = "Fișierul server.crt e stricat. Cere-l din nou celui care ține serverul.";
    return;
  }
  status = phrase("Mă conectez la %s...", address);
  const SlowPeers::Line slow{main.args.real("--fakelag=") / 1000, main.args.real("--fakejitter=") / 1000};
  if (slow.lag > 0 || slow.jitter > 0) made = std::make_unique<SlowPeers>(std::move(made), slow);
  main.link(std::move(made));
}

void Connection::came() {
  crumb("linked");
  up = true;
  silent = 0;
  trouble.clear();
  status = phrase("Legat la %s.", address);
  say("SCREEN connected to %s as %d", address, main.me());
  // It may have moved since the game was installed, or on from where it had moved: the next start asks there for updates, too.
  if (main.files.released() && address == home && first_server(main.args, main.data.folder(), ProgramFiles()).host != home)
    main.data.write("server.txt", home + "\r\n");
  if (!is_login(ticket)) main.calls.send(SERVER, c_region{ticket, my_version()});
  else if (asked) say_hello();
}
void Connection::ask_in(c_login login, std::string race, std::string klass) {
  asked = {std::move(login), std::move(race), std::move(klass)};
  silent = 0;
  if (up && is_login(ticket)) say_hello();
}
void Connection::say_hello() {
  if (asked->login.create) {
    main.calls.send(SERVER, c_consent{TERMS_VERSION});
    main.calls.send(SERVER, c_race{asked->race});
    main.calls.send(SERVER, c_class{asked->klass});
  }
  main.calls.send(SERVER, asked->login);
}

/// `--oldafter=`, for trials: from that second on the program is one version too old.
i64 Connection::my_version() const {
  const bool old = !main.args.text("--oldafter=").empty() && main.clock > main.args.real("--oldafter=");
  return main.files.read_json("version.json")["code"].whole() - old;
}

void Connection::close(std::string why) {
  closed_for = std::move(why);
  main.drop(SERVER);
}

void Connection::left() {
  const bool found = up;
  up = false;
  if (closed_for.empty() && detour && detour()) return;
  port = main_port;
  const std::string tried = address;
  if (!found && addresses.size() > 1) {
    const auto at = std::find(addresses.begin(), addresses.end(), address);
    address = at == addresses.end() || at + 1 == addresses.end() ? addresses[0] : at[1];
    say("SCREEN not found at %s: next %s", tried, address);
  }
  if (found) status = "Legătura cu serverul s-a rupt. Mai încerc...";
  else if (main.met_stranger()) status = not_trusted(tried);
  else status = phrase("Nu găsesc serverul la %s. Mai încerc...", tried);
  trouble = status;
  if (!closed_for.empty()) {
    status = std::exchange(closed_for, {});
    trouble.clear();
  }
  say("SCREEN " + status);
  if (lost) lost();
  open_after(PAUSE);
}
/// The server is there, but its certificate isn't the one that this program knows.
std::string Connection::not_trusted(const std::string& host) const {
  if (!main.files.exists("server.crt"))
    return phrase("Serverul de la %s răspunde, dar lipsește fișierul server.crt. Cere-l celui care ține serverul și pune-l lângă program.", host);
  if (main.files.released())  // its updates bring the file
    return phrase("Serverul de la %s nu mai e cel pe care îl știe jocul. Spune-i celui care îl ține să publice jocul din nou.", host);
  return phrase("Serverul de la %s nu e cel din fișierul server.crt. Cere fișierul nou celui care ține serverul și pune-l lângă program.", host);
}
Task<> Connection::again(double seconds) {
  const i64 then = attempt;
  co_await after(seconds);
  if (attempt == then) open();
}

double Connection::lag() const { return std::min(1.0, main.about(SERVER).round_trip) + NET_BEAT; }
