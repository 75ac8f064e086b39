#include "game/trials/tide/tide.h"
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/hub/commands/commands.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/land/ground/zones.h"
#include "game/people/player/perks.h"
#include "game/things/items/materials.h"
#include "game/things/items/price.h"
#include "game/trials/calendar/calendar.h"
#include "game/trials/names.h"
#include "game/trials/wild.h"

namespace {
const Switch SWITCH{"--tide=-50 --sealkills=3", "how the tide stands, from -100 to 100; so many kills close a rift"};
constexpr const char* GROUNDS[] = {"Ruinele de apus", "Munții înghețați", "Tabăra tâlharilor", "Pajiștea lupilor", "Pajiștile satului"};  // in this order
constexpr double OPEN_AT = 0.1, SLACK = 0.02;
constexpr double LEVEL_SHARE = 0.25;                                    // the city's, at which the tide is level
constexpr double HALF_SWING = 300;                                      // kills for half of its swing
constexpr double REACH = 34, SEALED = 900, EMPTY = 60, SHARE = 25;      // metres, seconds, seconds, metres
constexpr size_t BEASTS = 8;
constexpr i64 SEAL_KILLS = 12, SEAL_PUSH = 25;
constexpr CalendarSign SIGN{"rift", "⟋", "Ruptură", {0.85, 0.45, 1}};

dvec2 ground(size_t i) {
  const auto named = [i](const Zone& z) { return std::string_view(z.name) == GROUNDS[i]; };
  return std::find_if(std::begin(ZONES), std::end(ZONES), named)->centre;
}
}  // namespace

double TideTable::level() const {
  if (held) return clamp(*held, -1, 1);
  const double all = city + land;
  if (all <= 0) return 0;
  const double over = city / all - LEVEL_SHARE;
  return clamp(over / (over < 0 ? LEVEL_SHARE : 1 - LEVEL_SHARE), -1, 1) * all / (all + HALF_SWING);
}
i64 TideTable::rifts(double slack) const {
  const double over = level() + slack - OPEN_AT;
  return over <= 1e-9 ? 0 : std::min<i64>(std::size(GROUNDS), i64(std::ceil(over / (1 - OPEN_AT) * 5)));
}
std::string TideTable::add(i64 city_kills, i64 land_kills, bool minute) {
  const bool was = high || level() > OPEN_AT;
  const double kept = minute ? std::pow(0.5, 1 / (3 * 24 * 60.0)) : 1;
  city = city * kept + double(city_kills);
  land = land * kept + double(land_kills);
  high = level() > (was ? OPEN_AT - SLACK : OPEN_AT);
  if (!was && high) return "Marea neon crește: Cybercity se revarsă peste Vale. Primele rifturi se deschid spre Ruinele de apus.";
  return was && !high ? "Marea neon se retrage: Valea e iar a ei." : "";
}

Tide::Tide(Main& m)
    : main(m), realm(m.services.need<Realm>()), book(m, "tide.json"), seal_kills(std::max<i64>(1, m.args.whole("--sealkills=", SEAL_KILLS))) {
  if (realm.leading() && !m.args.text("--tide=").empty()) book.now.held = double(clamp(m.args.whole("--tide=", 0), -100, 100)) / 100;
  book.share("tide", [] {});
  realm.on("tide", [this](const Fellow&, const std::string& c, const std::string& n) {
    if (const std::string news = book.now.add(to_whole(c), to_whole(n), false); !news.empty()) main.announce(news);
    book.changed();
  });
  main.fights->monster_fell.add([this](Monster& m, Player* by) { fell(m, by); });
  main.services.need<Calendar>().tells.add(Calendar::TIDE, [this](Calendar& c) {
    for (size_t i = 0; i < rifts.size(); ++i) if (!rifts[i].beasts.empty()) c.add(SIGN, true, main.clock, 0, GROUNDS[i]);
  });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.every(3600, [this] { report(); });
  rounds.every(300, [this] { check(); });
  main.services.need<Commands>().add({
      .words = {"maree"},
      .form = "",
      .does = "cât de sus e marea neon",
      .answer = [this](Player& p, std::string_view arg) { return command(p, arg); },
  });
}

void Tide::report() {
  if (realm.leading()) {
    if (const std::string news = book.now.add(city, land, true); !news.empty()) main.announce(news);
    book.changed();
  } else if (city + land > 0) {
    realm.report("tide", std::to_string(city), std::to_string(land));
  }
  city = land = 0;
}

void Tide::fell(Monster& m, Player* by) {
  if (!by || by->is_bot() || m.owner) return;
  const vec3 at = m.position();
  ++(Lands::cyber(at.x, at.z) > 0.3 ? city : land);
  if (!m.boosted("rift")) return;
  const auto touches = [&m](const Rift& r) { return contains(r.beasts, &m); };
  const auto r = std::find_if(rifts.begin(), rifts.end(), touches);
  std::vector<Player*> paid;
  for (Player& p : main.players) {
    if (p.dead || p.is_bot() || (&p != by && distance(p.position(), at) > SHARE)) continue;
    paid.push_back(&p);
    Reward found{.mats = {{"cip", 1}}};
    if (main.chance.real() < 0.2) found.mats.push_back({"cristal", 1});
    found.give(p);
    main.tell(p, phrase("Neon spart: %s.", items::listed(found.mats)));
  }
  if (--r->left <= 0) seal(size_t(r - rifts.begin()), paid);
  posted.tell_if_new();
}

void Tide::check() {
  for (size_t i = 0; i < rifts.size(); ++i) {
    Rift& r = rifts[i];
    const bool wanted = i64(i) < book.now.rifts();
    if (wanted && r.beasts.empty() && main.clock >= r.shut_until) open(i);
    if (r.beasts.empty() || i64(i) < book.now.rifts(SLACK)) continue;
    close(r);
    realm.tell_here(phrase("Neonul se retrage din %s%s: riftul se stinge.", GROUNDS[i], realm.tag()));
  }
  posted.tell_if_new();
}

void Tide::open(size_t i) {
  Rift& r = rifts[i];
  r.at = main.world.ground.on_ground({ground(i).x, 0, ground(i).y}, 0);
  if (!main.services.need<Spine>().owns(r.at)) return;
  for (Monster& m : main.monsters)
    if (m.alive() && is_wild(m) && !m.wanted && !m.boosted("rift") && level_distance(m.home, r.at) <= REACH) r.beasts.push_back(&m);
  if (r.beasts.empty()) {
    r.shut_until = main.clock + EMPTY;
    return;
  }
  const auto nearer = [&r](const Monster* a, const Monster* b) { return level_distance(a->home, r.at) < level_distance(b->home, r.at); };
  std::stable_sort(r.beasts.begin(), r.beasts.end(), nearer);
  r.beasts.resize(std::min(r.beasts.size(), BEASTS));
  for (Monster* m : r.beasts) m->boost({"rift", {1.6}, 1.3}, Monster::Life::IN_STEP);
  r.left = seal_kills;
  realm.tell_here(phrase("Un rift neon s-a deschis în %s%s! Fiarele din jur sunt atinse de neon: mai tari, dar pline de microcipuri.",
                         GROUNDS[i], realm.tag()));
  if (main.args.has("--shotlog")) say("SERVER t=%.0f rift %d opens at %s (%d beasts)", main.clock, i, GROUNDS[i], r.beasts.size());
}
void Tide::close(Rift& r) {
  for (Monster* m : r.beasts) m->unboost("rift");
  r.beasts.clear();
}
void Tide::seal(size_t i, const std::vector<Player*>& by) {
  close(rifts[i]);
  rifts[i].shut_until = main.clock + SEALED;
  push_back(SEAL_PUSH);
  const std::string names = names_of(by);
  main.announce(phrase("%s a închis riftul neon din %s%s! Marea neon dă înapoi.", names.empty() ? "Cineva" : names, GROUNDS[i], realm.tag()));
  for (Player* p : by) {
    const i64 level = p->level;
    main.mention(*p, phrase("Rift închis: +%d exp, +%d kreds.", level * 300, level * 200));
    ++p->kills;
    Reward{.xp = level * 300, .kreds = level * 200}.give(*p);
    main.characters->save(*p);
  }
  if (main.args.has("--shotlog")) say("SERVER t=%.0f rift %d sealed by %s", main.clock, i, names);
}

std::string Tide::command(Player& p, std::string_view arg) {
  const auto level = [this] { return i64(nearest(book.now.level() * 100)); };
  const std::string stands = phrase("Marea neon: %+d%%. Rifturi în Vale: %d.", level(), book.now.rifts());
  if (arg.empty()) return stands;
  if (!has_perk(p, "admin")) return "Doar adminii pot fixa marea neon.";
  if (!realm.leading()) return "Marea neon se fixează doar din Vale, CH1.";
  if (arg == "off") book.now.held.reset();
  else if (is_whole(arg)) book.now.held = double(clamp(to_whole(arg), -100, 100)) / 100;
  else return stands;
  book.changed();
  const std::string done = phrase("%s set the tide: %s", p.account, arg);
  say("SERVER t=%.0f ADMIN %s", main.clock, done);
  main.data.append("admin.log", local_now() + " " + done);
  return phrase("Marea neon: %+d%%%s.", level(), book.now.held ? " (fixată de admin)" : "");
}

s_tide Tide::told() const {
  s_tide m{nearest(book.now.level() * 100) / 100.0, {}, {}};
  for (size_t i = 0; i < rifts.size(); ++i) {
    if (rifts[i].beasts.empty()) continue;
    m.rifts.push_back({i64(i), rifts[i].at, rifts[i].left});
    for (const Monster* beast : rifts[i].beasts) m.touched.push_back(beast->number);
  }
  return m;
}
