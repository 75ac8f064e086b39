#include "game/hub/guard/guard.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/net/household.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

namespace {
constexpr i64 NOTE_AT = 40, KICK_AT = 400;  // refusals within a minute
constexpr double CLICKS_S = 15;
constexpr double LONGEST = 10;  // seconds for which a line may stand still, or this program, before a link ends
constexpr i64 NONSENSE = 1'000'000;
}  // namespace

bool RateGuard::allow(Peer peer, const Wire& wire) {
  if (peer <= SERVER) return true;
  const double now = seconds_now();
  const std::string_view key = wire.budget ? wire.budget : wire.name;
  Known& k = known[peer];
  auto at = std::find_if(k.buckets.begin(), k.buckets.end(), [&](const Bucket& b) { return b.of == key; });
  if (at == k.buckets.end()) at = k.buckets.insert(at, {key, wire.rate.burst, now});
  Bucket& b = *at;
  const double passed = now - b.at;
  b.held = wire.mode == INPUT ? std::max(std::min(passed, LONGEST), b.held - passed) : 0;
  b.tokens = std::min(wire.rate.burst + b.held * wire.rate.per_second, b.tokens + passed * wire.rate.per_second);
  b.at = now;
  if (b.tokens >= 1) { --b.tokens; return true; }
  refuse(peer, k, key, now);
  return false;
}

void RateGuard::refuse(Peer peer, Known& k, std::string_view key, double now) {
  if (!k.refused || now - k.refused_since > 60) { k.refused = 0; k.refused_since = now; }
  ++k.refused;
  if (k.refused == NOTE_AT) note(peer, phrase("floods the server (%s): %d requests dropped within a minute", key, NOTE_AT));
  if (k.refused == 2 * KICK_AT) main.drop(peer, true);  // he goes on before he is out: nobody listens to him any more
  if (k.refused != KICK_AT) return;
  note(peer, phrase("put out: %d requests dropped within a minute (%s)", KICK_AT, key));
  main.door->show_out(peer, "Conexiunea ta trimite prea multe cereri; te-am deconectat.");
}

i64 RateGuard::clicks(Player& p, i64 reported) {
  Clicks& c = p.pockets.of<Clicks>();
  const double now = seconds_now();
  const i64 fresh = c.last < 0 ? 0 : reported - c.last;
  if (c.last >= 0 && (fresh < 0 || fresh > NONSENSE)) { c.last = reported; return c.believed; }
  if (c.last >= 0) c.credit = std::min(1.5 * CLICKS_S, c.credit + (now - c.at) * CLICKS_S);
  const i64 taken = std::min(fresh, whole(c.credit));
  c.credit -= double(taken);
  c.at = now;
  c.last = reported;
  c.believed += taken;
  c.over += fresh - taken;
  if (c.over >= 60 && !c.noted) {
    c.noted = true;
    note(p.id, phrase("clicks faster than a hand can (%d clicks over %.0f a second not counted)", c.over, CLICKS_S));
  }
  return c.believed;
}

void RateGuard::note(Peer peer, std::string_view what) {
  const std::string account = main.door->account_of(peer);
  if (!main.door->tells("cheats:" + (account.empty() ? household(main.about(peer).address) : account))) return;  // who is put out may come again
  const Player* p = main.player(peer);
  const std::string who = p ? phrase("%s (%s)", p->label, p->account) : phrase("peer %d", peer);
  const std::string line = local_now() + " " + who + " " + std::string(what);
  say("SERVER CHEAT? " + line);
  main.data.append("cheat.log", line);
}
