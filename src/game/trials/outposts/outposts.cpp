#include "game/trials/outposts/outposts.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/hub/regions/spine.h"
#include "game/hub/regions/ticket.h"
#include "game/hub/rounds.h"
#include "game/land/places/closed.h"
#include "game/land/places/outposts/towers.h"
#include "game/people/guilds/guilds.h"
#include "game/people/player/deeds.h"

namespace {
constexpr double STEP = 0.25, SHIELD = 1800, GO_HOME = 20, REMIND = 15, ALARMS = 60;  // seconds
constexpr double DUE_REACH = 110, DUE = 0.05, MORE_XP = 1.1;             // metres
constexpr double HURT = 10, TRAVEL_REST = 120;                           // seconds
struct Guards { const char* kinds[2]; i64 level; };
constexpr Guards GUARDS[] = {{{"wolf", "boar"}, 7}, {{"bandit", "thrower"}, 11}, {{"zombie", "ghoul"}, 19}, {{"skeleton", "skarcher"}, 25},
                             {{"wolf_white", "pbear"}, 32}, {{"monkey", "monkey_spit"}, 27}, {{"c_punk", "c_android"}, 32}};
static_assert(std::size(GUARDS) == std::size(outposts::SITES));

/// The forts' file is a list. Until 2027 it stood within a record.
const char* book_of(Main& main, bool leading) {
  constexpr const char* FILE_NAME = "outposts.json";
  const Content c = leading ? main.data.read(FILE_NAME) : Content();
  const auto stored = c ? from_json(c.text) : std::nullopt;
  if (stored && (*stored)["forts"].as<List>()) main.data.keep(FILE_NAME, to_json((*stored)["forts"], true));
  return FILE_NAME;
}
}  // namespace

Fort::Event Fort::step(const std::map<i64, i64>& ring, bool guards_up, double dt, i64 now) {
  shield = std::min(shield, now + i64(SHIELD));  // the machine's clock may have been ahead
  const i64 holders = guild ? i64(ring.count(guild)) : 0, attackers = i64(ring.size()) - holders;
  contested = attackers > 1 || (holders && attackers);
  if (contested) return Event::NOTHING;
  if (!attackers) {
    progress = std::max(0.0, progress - 2 * dt);
    if (progress <= 0) by = 0;
    return Event::NOTHING;
  }
  const auto [who, heads] = *ring.begin();
  if (shield > now) return Event::SHIELDED;
  const bool begins = by != who;
  if (begins) {
    by = who;
    progress = 0;
    if (!guild) return Event::GUARDS;
  }
  if (!guild && guards_up) return Event::NOTHING;
  progress += dt * (1 + 0.25 * double(heads - 1));
  if (progress < takes()) return begins ? Event::ALARM : Event::NOTHING;
  *this = {.guild = who, .shield = now + i64(SHIELD)};
  return Event::TAKEN;
}

Outposts::Outposts(Main& m)
    : main(m), realm(m.services.need<Realm>()), guilds(m.services.need<Guilds>()), book(m, book_of(m, realm.leading())) {
  for (size_t i = 0; i < places.size(); ++i) {
    const dvec2 at = outposts::SITES[i].at;
    places[i] = main.world.ground.on_ground({at.x, 0, at.y}, 0);
    if (main.services.need<Spine>().owns_for_all(places[i])) own[i].guards = std::make_unique<Troop>(main);
  }
  book.share("forts", [this] { copied(); });
  realm.on("forts", [this](const Fellow&, const std::string& i, const std::string& text) {
    Fort now;
    const auto value = from_json(text);
    const size_t n = size_t(to_whole(i));
    if (n >= forts.size() || !value || !from_value(*value, now)) return;
    Fort& fort = book.now[n];
    const bool written = fort.guild != now.guild || fort.shield != now.shield;
    forts[n] = fort = now;
    written ? book.changed() : book.copy();
  });
  if (realm.leading()) copied();
  if (!guilds.book.closed()) free_ended();
  guilds.heard.add([this] { free_ended(); });
  guilds.forts.add([this] {
    std::vector<i64> holders;
    for (const Fort& f : forts) holders.push_back(f.guild);
    return holders;
  });
  guilds.travel.add([this](Player& p, i64 i) { return travel(p, i); });
  main.fights->worth.add(Fights::OUTPOSTS, [this](Player& killer, const vec3& at, i64& xp, i64& kreds) { worth(killer, at, xp, kreds); });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.every(i64(60 * STEP), [this] { for (size_t i = 0; i < forts.size(); ++i) if (runs(i)) step(i); });
  rounds.every(30, [this] { report(); });
}

void Outposts::copied() {
  for (size_t i = 0; i < forts.size(); ++i) {
    const Fort& known = own[i].reported = book.now[i];
    if (!runs(i)) forts[i] = own[i].guards ? Fort{.guild = known.guild, .shield = known.shield} : known;
  }
  ready = true;
}
void Outposts::free_ended() {
  for (size_t i = 0; i < forts.size(); ++i) if (runs(i) && forts[i].guild && !guilds.find(forts[i].guild)) forts[i] = {};
}

void Outposts::step(size_t i) {
  Fort& fort = forts[i];
  Own& o = own[i];
  std::map<i64, i64> ring;
  std::vector<Player*> attackers;
  for (Player& p : main.players) {
    const dvec3 off = dvec3(p.position()) - dvec3(places[i]);
    if (!p.alive() || length(dvec2(off.x, off.z)) >= outposts::RING || std::abs(off.y) >= 6) continue;
    const i64 guild = guilds.of(p);
    if (!guild) continue;
    ++ring[guild];
    if (guild != fort.guild) attackers.push_back(&p);
  }
  const i64 from = fort.guild, now = unix_seconds();
  const Fort::Event event = fort.step(ring, o.guards->up() > 0, STEP, now);
  if (!fort.contested) o.alone = attackers.empty() ? o.alone + STEP : 0;
  if (o.alone > GO_HOME) o.guards->rest();
  const char* name = outposts::SITES[i].name;
  switch (event) {
    case Fort::Event::NOTHING: break;
    case Fort::Event::SHIELDED:
      if (main.clock - o.told_at <= REMIND) break;
      o.told_at = main.clock;
      for (const Player* p : attackers) main.tell(*p, phrase("%s e protejat încă %d minute de la ultima cucerire.", name, (fort.shield - now) / 60 + 1));
      break;
    case Fort::Event::ALARM:
      if (main.clock - o.alarmed_at < ALARMS) break;
      o.alarmed_at = main.clock;
      guilds.tell(fort.guild, phrase("⚔ %s e atacat de [%s]! Mergi să-l aperi (L).", name, guilds.find(fort.by)->tag));
      say("SERVER t=%.0f outpost %d attacked by guild %s", main.clock, i, guilds.find(fort.by)->name);
      break;
    case Fort::Event::GUARDS: wake_guards(i, attackers); break;
    case Fort::Event::TAKEN: taken(i, from); break;
  }
}
/// As many as they are, and three; those who still stand count.
void Outposts::wake_guards(size_t i, const std::vector<Player*>& against) {
  Troop& guards = *own[i].guards;
  const i64 wanted = 3 + i64(against.size());
  for (i64 k = guards.up(); k < wanted; ++k) {
    const double a = TAU * double(k) / double(wanted);
    const dvec2 fort = outposts::SITES[i].at;
    dvec2 off = dvec2(std::cos(a), std::sin(a)) * 7.0;
    if (!outposts::level(main.world.ground, fort, fort + off)) off = -off;  // a rock stands there
    const vec3 at = main.world.ground.on_ground({fort.x + off.x, 0, fort.y + off.y}, 0.1);
    guards.wake(GUARDS[i].kinds[k % 2], {
        .at = at,
        .level = GUARDS[i].level,
        .life = {1.4},
        .hunts = against[size_t(k) % against.size()],
        .blocks = true,
        .appears = true,
    });
  }
  for (const Player* p : against) main.tell(*p, "Apărătorii avanpostului ies la luptă! Doboară-i, apoi ține cercul.");
}
void Outposts::taken(size_t i, i64 from) {
  const Fort& fort = forts[i];
  const Guild &winner = *guilds.find(fort.guild), *loser = guilds.find(from);
  own[i].guards->rest();
  say("SERVER t=%.0f outpost %d (%s) taken by %s", main.clock, i, outposts::SITES[i].name, winner.name);
  main.announce(phrase("Ghilda %s [%s] a cucerit %s%s!", winner.name, winner.tag, outposts::SITES[i].name, loser ? phrase(" de la [%s]", loser->tag) : ""));
  for (Player& p : main.players) if (guilds.of(p) == fort.guild) deed(p, "outpost");
  report();
}
void Outposts::report() {
  for (size_t i = 0; i < forts.size(); ++i) {
    if (!runs(i) || forts[i] == own[i].reported) continue;
    own[i].reported = forts[i];
    realm.report("forts", std::to_string(i), to_json(to_value(forts[i])));
  }
  posted.tell_if_new();
}

/// The first fort that is held decides, in the order of their places.
void Outposts::worth(const Player& killer, const vec3& at, i64& xp, i64& kreds) {
  for (size_t i = 0; i < forts.size(); ++i) {
    if (!runs(i) || !forts[i].guild || length(dvec2(at.x - places[i].x, at.z - places[i].z)) > DUE_REACH) continue;
    if (guilds.of(killer) == forts[i].guild) {
      xp = whole(double(xp) * MORE_XP);
    } else {
      const i64 due = whole(double(kreds) * DUE);
      guilds.pay(forts[i].guild, due);
      kreds -= due;
    }
    return;
  }
}
std::string Outposts::travel(Player& p, i64 i) {
  const i64 holder = i >= 0 && i < std::ssize(forts) ? forts[size_t(i)].guild : 0;
  if (!holder || holder != guilds.of(p)) return "Ghilda ta nu ține avanpostul acesta.";
  if (!p.alive() || main.clock - p.hurt_at < HURT || main.fights->duels.first(p)) return "Nu în luptă.";
  if (closed_at(main.world.ground, p.position()).kind != Closed::NONE) return "Nu din turn sau din criptă.";
  const dvec2 at = outposts::SITES[i].at;
  if (p.level < Lands::CYBER_LEVEL && Lands::cyber(at.x, at.y) > 0.5)
    return phrase("Un câmp de forță te oprește: orașul de dincolo primește doar de la nivelul %d.", Lands::CYBER_LEVEL);
  double& last = p.pockets.of<Border>().travelled_at;
  if (const double left = TRAVEL_REST - (main.clock - last); left > 0) return phrase("Mai poți merge la un avanpost peste %d s.", whole(left + 1));
  last = main.clock;
  const dvec2 to = at + outposts::approach(main.world.ground, at) * (outposts::RING - 2);
  show(main, Summoned{p.position()});
  p.put(main.world.ground.on_ground({to.x, 0, to.y}, 0.3));
  show(main, Summoned{p.position()});
  return phrase("Ai ajuns la %s.", outposts::SITES[i].name);
}

s_outposts Outposts::told() const {
  s_outposts m;
  for (const Fort& fort : forts) {
    const Guild *holder = guilds.find(fort.guild), *by = guilds.find(fort.by);
    s_outposts::View v{
        .guild = fort.guild,
        .shield = double(std::max<i64>(0, fort.shield - unix_seconds())),
        .progress = fort.progress / fort.takes(),
        .contested = fort.contested,
    };
    if (holder) {
      v.tag = holder->tag;
      v.color = holder->color();
    }
    if (by) v.by = by->tag;
    m.forts.push_back(v);
  }
  return m;
}
