#include "game/hub/regions/hops.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/fight/fights.h"
#include "game/hub/commands/commands.h"
#include "game/hub/main.h"
#include "game/hub/regions/messages.h"
#include "game/hub/regions/resume.h"
#include "game/hub/regions/spine.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"

namespace {
constexpr double SWITCH_PAUSE = 20, NO_FIGHT = 8, PATIENCE_EVERY = 10;  // seconds
constexpr const char* IN_FIGHT = "Nu poți schimba canalul în luptă (așteaptă câteva clipe).";
}  // namespace

Hops::Hops(Main& m) : main(m), spine(m.services.need<Spine>()) {
  const auto ask = [this](Player& p, std::string_view rest) {
    const i64 now = regions::chan_of(spine.own), count = spine.channels[regions::land_of(spine.own)];
    return switch_channel(p, is_whole(rest) ? to_whole(rest) : now % count + 1);
  };
  m.characters->entered.add(Characters::HELLO, [this](Player& p) { main.calls.send(p.id, s_chan{spine.split() ? regions::chan_of(spine.own) : 0}); });
  m.characters->begins.add([this](Player& p) { spread(p); });
  m.services.need<Commands>().add({.words = {"ch", "canal"}, .form = "[N]", .does = "te mută pe alt canal al ținutului", .begins = true, .answer = ask});
}

// ---- who goes

void Hops::check() {
  if (!spine.split() || main.services.need<Realm>().ends) return;  // who goes over while all programs end comes back to none
  for (Player& p : main.players) {
    if (p.is_bot() || p.dead || main.fights->duels.first(p)) continue;  // a duel over a border is fought to its end
    Border& border = p.pockets.of<Border>();
    if (main.clock < border.stays_until) continue;
    const std::string region = spine.region_of(p.position());
    std::string dest = regions::prog(region, border.want_chan ? border.want_chan : regions::chan_of(spine.own));
    if (dest != spine.own && !spine.end->up(dest) && spine.end->up(region)) dest = region;
    if (dest != spine.own && !border.want_chan) dest = with_room(dest);
    if (dest == spine.own) {
      if (regions::land_of(spine.own) == region) border.here_at = p.position();
      border.want_chan = 0;
    } else if (spine.end->up(dest)) {
      send_over(p, dest);
    } else if (main.clock - border.told_at > PATIENCE_EVERY) {
      border.told_at = main.clock;
      main.tell(p, phrase("%s se pregătește: mai așteaptă câteva clipe.", regions::name_of(dest)));
    }
  }
}

/// Or another channel of that land, when it is full.
std::string Hops::with_room(const std::string& program) const {
  if (spine.end->has_room(program)) return program;
  const std::string region = regions::land_of(program);
  for (i64 c = 1; c <= spine.channels[region]; ++c)
    if (const std::string other = regions::prog(region, c); spine.end->up(other) && spine.end->has_room(other)) return other;
  return program;
}

std::string Hops::switch_channel(Player& p, i64 channel) {
  const std::string region = regions::land_of(spine.own), dest = regions::prog(region, channel);
  const i64 count = spine.channels[region];
  const vec3 at = p.position();
  const Ground& ground = main.world.ground;
  double& switched_at = p.pockets.of<Border>().switched_at;
  const double now = double(unix_seconds());
  if (!spine.split()) return "Serverul acesta are un singur canal.";
  if (channel < 1 || channel > count) return phrase("Aici sunt canalele CH1-CH%d (scrie /ch 1 ... /ch %d, sau apasă F9 pentru următorul).", count, count);
  if (dest == spine.own) return phrase("Ești deja pe CH%d.", channel);
  if (p.dead || main.clock - p.hurt_at < NO_FIGHT || main.fights->duels.first(p)) return IN_FIGHT;
  switch (closed_at(ground, at).kind) {
    case Closed::EXPEDITION: return "Ieși din expediție înainte să schimbi canalul.";
    case Closed::RAID: return "Termină atacul asupra taberei înainte să schimbi canalul.";
    case Closed::CRYPT:
    case Closed::TOWER: return "Din criptă sau din turn nu se poate schimba canalul: ieși întâi.";
    case Closed::NONE: break;
  }
  const double pause = switched_at + SWITCH_PAUSE - now;  // longer than it can be when the machine's clock was set back
  if (pause > 0 && pause <= SWITCH_PAUSE) return phrase("Mai așteaptă %d secunde până schimbi iar canalul.", whole(std::ceil(pause)));
  if (!spine.end->up(dest)) return phrase("%s nu e pornit acum. Mai încearcă peste un minut.", regions::name_of(dest));
  if (!spine.end->has_room(dest)) return phrase("%s e plin. Alege alt canal sau mai încearcă peste un minut.", regions::name_of(dest));
  switched_at = now;
  say("SERVER t=%.0f %s changes channel to CH%d", main.clock, p.label, channel);
  send_over(p, dest);
  return {};
}

/// He leaves this world before anything waits: at any moment his things are in one place.
void Hops::send_over(Player& p, const std::string& dest, const std::string& kind) {
  Ticket ticket = Ticket::of(p, kind, dest);
  ticket.record = character_snapshot(p);
  const Border& border = p.pockets.of<Border>();
  ticket.back = border.here_at.value_or(p.position());
  say("SERVER t=%.0f %s goes over to %s (%s) at (%.1f, %.1f, %.1f)", main.clock, p.label, dest, kind, ticket.pos.x, ticket.pos.y, ticket.pos.z);
  const Peer peer = p.id;
  spine.end->sets_out(main.services.need<Realm>().fellow(p));
  const Later<bool> written = main.characters->save(p).value_or(Later<bool>());
  main.characters->take_out(p);
  tasks.run(go(peer, std::move(ticket), written));
}
/// A write that is still on its way could land on what the next program writes.
Task<> Hops::go(Peer peer, Ticket ticket, Later<bool> written) {
  const bool kept = co_await written;
  if (main.about(peer).address == "?") {
    gave_up(ticket);
  } else if (kept) {
    spine.end->let_go(ticket);
    main.door->let_go(peer);
    main.calls.send(peer, s_region{spine.port_of(ticket.dest), ticket.token});
  } else {
    const std::string dest = regions::name_of(ticket.dest);
    const bool in = co_await main.door->come_in(peer, std::move(ticket));
    Player* p = in ? main.player(peer) : nullptr;
    if (!p) co_return;
    p->pockets.of<Border>().stays_until = main.clock + 60;
    main.tell(*p, phrase("Nu te putem trece acum pe %s: serverul nu a putut scrie personajul. Mai încearcă peste un minut.", dest));
  }
}

// ---- who comes

Task<std::optional<Ticket>> Hops::claim(std::string token) {
  if (!spine.end) co_return main.services.need<Resume>().take(token, spine.own);
  co_return co_await spine.end->claim(token);
}
static bool went_astray(const Ticket& t, const Spine& here) { return t.kind == "walk" && t.dest != here.own; }
Ticket Hops::placed(Ticket t) const {
  const std::string region = regions::land_of(spine.own);
  if (!went_astray(t, spine) || regions::land_of(t.dest) == region) return t;
  const Ground& ground = main.world.ground;
  const bool back_is_here = regions::region_of(ground, t.back) == region;
  t.pos = back_is_here ? t.back : ground.on_ground({2, 0, 4}, 0.3);
  return t;
}
void Hops::explain(const Ticket& t, Peer peer) const {
  const Player* p = main.player(peer);
  if (!p || !went_astray(t, spine)) return;
  const std::string wanted = regions::name_of(t.dest), here = regions::name_of(spine.own);
  main.tell(*p, phrase("%s nu răspunde acum: ai rămas pe %s. Mai încearcă peste un minut.", wanted, here));
}
void Hops::spread(Player& p) { if (spine.leader) p.pockets.of<Border>().want_chan = spine.leader->pick_channel(spine.region_of(p.position())); }
void Hops::gave_up(const Ticket& t) { if (spine.end) spine.end->gave_up(fellow_of(t)); }
