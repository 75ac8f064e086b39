// Every message that the server answers, with nonsense in it, from screens in every state between the door and the world: no
// crash, bounded memory, a player among them notices nothing, and the next one can still come in.   server [seconds]
#include <cstdio>
#include <thread>
#include "../support/direct.h"
#include "../support/folder.h"
#include "engine/base/clock.h"
#include "game/door/messages.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"
#include "../support/version.h"
#include "game/things/rewards/gifts.h"

extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace {
/// Everybody comes from an address of his own, or the login's own guard would soon hold them all back.
struct Scattered : Direct {
  About about(Peer peer) const override { const About a = Direct::about(peer); return a.address == "?" ? a : About{std::to_string(peer), 0}; }
};

constexpr std::string_view SELDOM[] = {"c_leave", "c_back", "c_terms", "c_consent", "c_remember"};

struct Nonsense {
  Random r{fresh_seed()};
  std::string text() {
    static const char* const WORDS[] = {"", "weapon", "armour", "razboinic", "mag", "om", "orc", "accept", "ana", "0", "-1", "potion", "w_staff", "/parola a b", "%s%n", "../../x", "ș\u0301"};
    return r.whole(0, 9) ? WORDS[r.whole(0, std::ssize(WORDS) - 1)] : std::string(size_t(r.whole(0, 5000)), char(r.whole(1, 126)));
  }
  Value value(int depth = 0) {
    switch (r.whole(0, depth > 3 ? 6 : 9)) {
      case 0: return r.whole(0, 1) == 1;
      case 1: return i64(u64(r.draw()) << r.whole(0, 32)) - r.whole(0, 1 << 30);
      case 2: return r.whole(-2, 20);
      case 3: return r.real(-1, 1) * std::pow(10, r.real(-3, 30));
      case 4: return r.real(-2, 2);
      case 5: return text();
      case 6: return r.whole(0, 1) ? Value(vec2(float(r.real(-9, 9)), 1e30f)) : Value(vec3(float(r.real(-9e3, 9e3)), 0, 3));
      case 7: {
        Map m;
        for (i64 n = r.whole(0, 5); n; --n) m[text()] = value(depth + 1);
        return m;
      }
      default: {
        List l;
        for (i64 n = r.whole(0, 5); n; --n) l.push_back(value(depth + 1));
        return l;
      }
    }
  }
  /// Fields for a message, grown from some that were taken before: so it soon finds what each message wants to hear.
  List fields(const std::vector<List>& taken) {
    List l = taken.empty() || !r.whole(0, 9) ? List() : taken[size_t(r.whole(0, std::ssize(taken) - 1))];
    if (l.empty() || !r.whole(0, 2)) l.push_back(value());
    else l[size_t(r.whole(0, std::ssize(l) - 1))] = value();
    return l;
  }
  Bytes record(const List& fields) {
    Packer p;
    p.put(Value(fields));
    if (!r.whole(0, 19)) p.bytes[size_t(r.whole(0, std::ssize(p.bytes) - 1))] = u8(r.draw());
    if (!r.whole(0, 39)) p.bytes.resize(size_t(r.whole(0, std::ssize(p.bytes))));
    return std::move(p.bytes);
  }
};

struct Screen {
  std::unique_ptr<Direct> peers;
  Calls calls{TO_SCREEN};
  bool linked = true, in = false;
  std::string told;

  Screen(Direct& server, const std::string& name) : peers(server.link()) {
    calls.through(peers.get());
    calls.on<s_login>([this](Peer, const s_login& m) { in = m.ok; });
    calls.on<s_note>([this](Peer, const s_note& m) { told += m.text; });
    calls.send(SERVER, c_consent{TERMS_VERSION});
    calls.send(SERVER, c_race{"orc"});
    calls.send(SERVER, c_class{"mag"});
    calls.send(SERVER, c_login{name, "parola1", true, OWN_VERSION, name + "@sat.ro"});
  }
  void turn() {
    calls.flush();
    for (Peers::Event e; peers->next(e);) {
      if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      if (e.kind == Peers::Event::LEFT) linked = in = false;
    }
  }
};

int failed(const char* what) { return std::fprintf(stderr, "%s\n", what), 1; }
}  // namespace

int main(int count, char** args) {
  const double seconds = count > 1 ? std::atof(args[1]) : 4;
  if (!std::freopen("/dev/null", "w", stdout)) return 1;  // the server has much to say here
  Folder folder;
  Arguments arguments{"--server"};
  Main server(arguments, folder.path);
  server.build();
  auto* peers = new Scattered;
  if (const std::string why = server.serve(std::unique_ptr<Peers>(peers)); !why.empty()) return failed(why.c_str());
  server.calls.admit = nullptr;  // the rate guard would end it soon
  const auto turn = [&] { server.deliver(); server.step(1 / 60.0); server.frame(1 / 60.0); };
  const auto comes_in = [&](Screen& s) {
    for (const double late = seconds_now() + 60; !s.in && s.linked && seconds_now() < late;) { s.turn(); turn(); }
    return s.in;
  };

  Screen ana(*peers, "Ana");
  if (!comes_in(ana)) return failed("nobody can come in");
  Player* her = server.player(ana.peers->me());
  const auto has_gift = [&] { return !her->pockets.of<GiftsGiven>().day.empty(); };
  for (i64 i = 0; i < 120 || !has_gift(); ++i) turn();  // until she stands, and has the day's gift, for which a disk is awaited
  ana.turn();
  ana.told.clear();
  const auto looks = [&] { Map m = character_snapshot(*her); m.erase("saved"); return m; };
  const Map before = looks();

  Nonsense nonsense;
  const std::vector<Wire> known = server.calls.known();
  std::map<std::string_view, std::vector<List>> taken;
  bool refused = false;
  server.calls.refused = [&](Peer, const char*, const char*) { refused = true; };
  std::vector<std::unique_ptr<Screen>> liars(6);
  i64 said = 0, heard = 0, names = 0;
  size_t memory = 0, most = 0;
  for (const double end = seconds_now() + seconds; seconds_now() < end;) {
    for (size_t i = 0; i < liars.size(); ++i) {
      auto& liar = liars[i];
      if (!liar || !liar->linked || !nonsense.r.whole(0, 3000)) liar = std::make_unique<Screen>(*peers, "liar" + std::to_string(++names));
      liar->turn();
      if (i && !liar->in) continue;  // but for the first, they come in before they begin
      const Wire& wire = known[size_t(nonsense.r.whole(0, std::ssize(known) - 1))];
      const std::string_view name = wire.name;
      // These lead out of the world, or have the disk written: the rate guard would let few of them through, too.
      if (std::ranges::count(SELDOM, name) && nonsense.r.whole(0, 99)) continue;
      std::vector<List>& seeds = taken[name];
      const List fields = nonsense.fields(seeds);
      refused = false;
      liar->calls.pass_on(SERVER, wire, nonsense.record(fields));
      liar->calls.flush();
      server.deliver();
      ++said;
      heard += !refused;
      if (!refused && seeds.size() < 200) seeds.push_back(fields);
    }
    turn();
    ana.turn();
    if (!__sanitizer_get_current_allocated_bytes) continue;
    const size_t now = __sanitizer_get_current_allocated_bytes();
    if (!memory) memory = now;
    most = std::max(most, now);
  }

  if (!ana.linked || server.player(ana.peers->me()) != her) return failed("another player was put out");
  if (!ana.told.empty()) return failed(("another player was told: " + ana.told).c_str());
  if (looks() != before) return failed("another player's character changed");
  if (most > memory + (64 << 20)) return failed("the server grew by more than 64 MB");
  Screen next(*peers, "next");
  if (!comes_in(next)) return failed("afterwards nobody can come in");
  std::fprintf(stderr, "%lld messages of %zu kinds by %lld screens, %lld of them could be read; memory grew by %zu kB\n", static_cast<long long>(said), known.size(),
               static_cast<long long>(names), static_cast<long long>(heard), (most - memory) / 1024);
}
