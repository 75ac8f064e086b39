#include "game/trials/meteors/meteors.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/credit/gains.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/land/places/closed.h"
#include "game/people/player/progression.h"
#include "game/things/items/price.h"
#include "game/trials/names.h"
#include "game/trials/open_ground.h"
#include "game/trials/wild.h"
#include "game/ui/maps/sheets.h"

namespace {
const Switch SWITCH{"--meteor=20 --meteorat=x,z", "when one comes, in seconds, and where"};
constexpr CalendarSign SIGN{"meteor", "☄", "Meteorit", {1, 0.6, 0.35}};
using meteors::SORTS, meteors::FALLS, meteors::BURNS;
constexpr double FIRST = 30, AGAIN = 60, PAUSE[] = {300, 480};              // seconds
constexpr double BLAST = 7, NEAR = 90, PAID_WITHIN = 30, VILLAGE = VILLAGE_R + 25, SPARED = VILLAGE_R + 30;  // metres
constexpr double CALLS_AT[] = {0.8, 0.55, 0.3};                             // of the stone's life
constexpr int BEASTS = 3, TRIES = 12;
constexpr double ENOUGH = 0.02, LATELY = 90, HELPED = 20;                   // of a life; seconds
constexpr i64 FRAGMENTS = 5, XP = 500, KREDS = 300;                         // the last two for each of its levels
constexpr double STONE = 1.05;                                              // metres: its radius
constexpr Color VIOLET{0.85, 0.35, 1};

/// Somebody whom a stone may seek.
bool outside(const Player& p) { return !p.is_bot() && p.alive() && !copy_at(dvec3(p.position())); }
}  // namespace

// ---- who had a part

bool MeteorCredit::add(const std::string& who, double part, Way way, double now) {
  if (part <= 0) return false;
  Row& row = rows[who];
  const bool had = row.score >= ENOUGH;
  row.score += part;
  row.at = now;
  row.fights |= way == FIGHTS;
  return !had && row.score >= ENOUGH;
}
bool MeteorCredit::fights(const std::string& who, double now) const {
  const auto row = rows.find(who);
  return row != rows.end() && row->second.fights && now - row->second.at <= HELPED;
}
bool MeteorCredit::earned(const std::string& who, double now) const {
  const auto row = rows.find(who);
  return row != rows.end() && row->second.score >= ENOUGH && now - row->second.at <= LATELY;
}

Meteors::Meteors(Main& m)
    : main(m),
      realm(m.services.need<Realm>()),
      troop(m, {.fell = [this](Monster&, Fighter*) { posted.tell(); }, .lies = 6}),
      posted(m, [this] { return told(); }) {
  Credit& done = main.fights->credit;
  done.struck.add([this](Monster& foe, Player& who, i64 damage) { credit(foe, who, double(damage) / double(std::max<i64>(1, foe.max_hp))); });
  done.withstood.add([this](Fighter& foe, Player& who, i64 damage) {
    if (const Monster* m = foe.monster()) credit(*m, who, damage ? 0.5 * double(damage) / double(std::max<i64>(1, who.max_hp)) : ENOUGH);
  });
  done.healed.add([this](Player& healer, Player& whom, i64 life) {
    if (!whom.alive() || !groups::allied(healer, whom) || !credits.fights(Realm::key(whom), main.clock)) return;
    if (distance(whom.position(), now.at) > PAID_WITHIN) return;
    earn(healer, 0.5 * double(life) / double(std::max<i64>(1, whom.max_hp)), MeteorCredit::HELPS);
  });
  main.characters->entered.add(Characters::HELLO, [this](Player& p) {
    if (now.over()) return;
    const std::string place = maps::zone_name(main.world.ground, now.at);
    main.tell(p, stone ? phrase("Un meteorit neon %s stă lângă %s (nivel %d). Îl vezi pe hartă (B).", SORTS[now.sort].name, place, now.level)
                       : phrase("Un meteorit neon %s cade lângă %s (nivel %d). Îl vezi pe hartă (B).", SORTS[now.sort].name, place, now.level));
  });
  main.services.need<Calendar>().tells.add(Calendar::METEORS, [this](Calendar& c) {
    if (now.over()) c.add(SIGN, false, rest.until, rest.until + BURNS, "");
    else c.add(SIGN, true, main.clock, stone ? until : until + BURNS, maps::zone_name(main.world.ground, now.at));
  });
  main.services.need<Rounds>().owns(tasks);
  tasks.run(showers(*this));
}

void Meteors::credit(const Monster& foe, const Player& who, double part) {
  if (stone && contains(troop.all(), &foe)) earn(who, part, MeteorCredit::FIGHTS);
}
void Meteors::earn(const Player& who, double part, MeteorCredit::Way way) {
  if (!stone || who.is_bot() || !who.alive() || distance(who.position(), now.at) > PAID_WITHIN) return;
  if (credits.add(Realm::key(who), part, way, main.clock))
    main.tell(who, "Contribuție la meteorit înregistrată. Rămâi în luptă și în apropiere pentru recompensa finală: 5 fragmente și materiale.");
}

// ---- a stone's way

Task<> Meteors::showers(Meteors& of) {
  Main& main = of.main;
  const std::string test = main.args.text("--meteor=");
  co_await of.rest(main, test.empty() ? FIRST : to_real(test));
  for (;; co_await of.rest(main, main.chance.real(PAUSE[0], PAUSE[1]))) {
    while (!of.choose()) co_await of.rest(main, AGAIN);
    s_meteor& now = of.now;
    const auto place = [&] { return maps::zone_name(main.world.ground, now.at); };
    of.until = main.clock + FALLS;
    of.posted.tell();
    of.realm.tell_here(phrase("Un meteorit neon %s cade din cer lângă %s%s! Fiarele lui vin de nivel %d. Îl vezi pe hartă.",
                              SORTS[now.sort].name, place(), of.realm.tag(), now.level));
    say("SERVER t=%.0f meteor %d (%s) falls near %s at (%d, %d), lvl %d", main.clock, now.number, SORTS[now.sort].name, place(), now.at.x, now.at.z, now.level);
    co_await after(FALLS);

    of.until = main.clock + BURNS;
    of.credits.clear();
    of.stone = of.strike();
    of.posted.tell();
    for (size_t called = 0; of.stone->alive() && main.clock < of.until;) {
      const double left = double(of.stone->hp) / double(std::max<i64>(1, of.stone->max_hp));
      for (; called < std::size(CALLS_AT) && left <= CALLS_AT[called]; ++called) of.call_beasts(called + 1);
      co_await after(0.25);
    }
    if (of.stone->alive()) {
      of.realm.tell_here(phrase("Meteoritul neon s-a stins nespart%s.", of.realm.tag()));
      say("SERVER t=%.0f meteor %d burned out unbroken", main.clock, now.number);
    } else of.pay();
    of.stone = nullptr;
    of.troop.rest();
    now = {};
    of.posted.tell();
  }
}

bool Meteors::choose() {
  const Spine& spine = main.services.need<Spine>();
  std::vector<std::pair<vec3, i64>> people, beasts;  // where, of which level
  for (const Player& p : main.players) if (outside(p)) people.emplace_back(p.position(), p.level);
  if (people.empty())
    for (const Monster& m : main.monsters) if (is_wild(m) && spine.owns(m.home)) beasts.emplace_back(m.home, m.level);
  const auto& all = people.empty() ? beasts : people;
  if (all.empty()) return false;
  const auto& [about, level] = all[size_t(main.chance.whole(0, std::ssize(all) - 1))];
  std::optional<vec3> at;
  if (const auto place = main.args.reals("--meteorat="); !place.empty()) at = main.world.ground.on_ground({float(place[0]), 0, float(place.back())}, 0);
  else if (people.empty() || (length(dvec2(about.x, about.z)) >= SPARED && !closed_at(main.world.ground, dvec3(about)))) at = site(about);
  if (!at) return false;
  now = {
      .number = ++fallen,
      .at = *at,
      .level = std::clamp<i64>(land_level(*at, level) + main.chance.whole(5, 8), 1, 70),
      .sort = main.chance.whole(0, 3),
  };
  return true;
}

std::optional<vec3> Meteors::site(const vec3& about) const {
  for (int i = 0; i < TRIES; ++i) {
    const double a = main.chance.real(0, TAU), far = main.chance.real(28, 55);
    const vec3 at = main.world.ground.on_ground(about + vec3(std::cos(a), 0, std::sin(a)) * float(far), 0);
    if (std::abs(at.y - about.y) <= 6 && outdoors(at) && main.services.need<Spine>().owns(at)) return at;
  }
  return {};
}
bool Meteors::outdoors(const vec3& at) const {
  const Ground& ground = main.world.ground;
  return length(dvec2(at.x, at.z)) >= VILLAGE && !closed_at(ground, dvec3(at)) && !ground.crypt.near(at.x, at.z, BLAST) && open_ground(main.world, at, 3);
}
i64 Meteors::land_level(const vec3& at, i64 otherwise) const {
  const Monster* nearest = nullptr;
  for (const Monster& m : main.monsters)
    if (!m.owner && m.rank < Kind::CHIEF && (!nearest || level_distance(m.home, at) < level_distance(nearest->home, at))) nearest = &m;
  return std::clamp<i64>(nearest && level_distance(nearest->home, at) <= NEAR ? nearest->level : otherwise, 1, 60);
}

Monster* Meteors::strike() {
  for (Player& p : main.players) {
    const double far = distance(p.position(), now.at);
    if (!p.alive() || far > BLAST) continue;
    if (far < STONE + 0.8) {  // nobody is caught in it
      const vec3 way = far > 0.1 ? normal((p.position() - now.at) * vec3(1, 0, 1) + vec3(1e-3f, 0, 0)) : vec3(1, 0, 0);
      p.put(main.world.ground.on_ground(now.at + way * float(STONE + 0.8), 0.1));
    }
    p.take_damage(whole(double(p.max_hp) * 0.12 * (1 - far / BLAST)) + 1, nullptr);
  }
  List colors;
  for (const Color& c : SORTS[now.sort].colors) colors.push_back(to_value(c));
  const List look{main.chance.whole(0, 3), colors, main.chance.whole(0, 99'999)};
  return troop.wake("meteor", {.at = now.at, .level = now.level, .looks = Map{{"meteor_look", look}}});
}

std::string Meteors::commonest_beast() const {
  std::vector<std::pair<std::string_view, int>> kinds;  // in the order in which they stand in the list
  for (const Monster& m : main.monsters) {
    if (!is_wild(m) || m.rank != Kind::ORDINARY || level_distance(m.home, now.at) > NEAR) continue;
    const auto row = std::find_if(kinds.begin(), kinds.end(), [&](const auto& k) { return k.first == m.kind->key; });
    if (row == kinds.end()) kinds.emplace_back(m.kind->key, 1);
    else ++row->second;
  }
  const auto most = std::max_element(kinds.begin(), kinds.end(), [](const auto& a, const auto& b) { return a.second < b.second; });
  return std::string(most == kinds.end() ? "wolf" : most->first);
}

void Meteors::call_beasts(size_t call) {
  const std::string kind = commonest_beast();
  Player* foe = nullptr;
  for (Player& p : main.players)
    if (outside(p) && (!foe || distance(p.position(), now.at) < distance(foe->position(), now.at))) foe = &p;
  for (int i = 0; i < BEASTS; ++i) {
    const double a = TAU * i / BEASTS + main.chance.real();
    const vec3 at = main.world.ground.on_ground(now.at + vec3(std::cos(a), 0, std::sin(a)) * 4.5f, 0.1);
    troop.wake(kind, {.at = at, .level = now.level, .life = {1.3}, .blows = 1.15, .hunts = foe, .appears = true});
  }
  show(main, FloatText{now.at + vec3(0, 3, 0), "Meteoritul cheamă fiarele!", VIOLET});
  posted.tell();
  if (main.args.has("--shotlog")) say("SERVER t=%.0f meteor wave %d: %d× %s", main.clock, call, BEASTS, kind);
}

// ---- its end

void Meteors::pay() {
  std::vector<Player*> paid;
  for (Player& p : main.players) {
    if (p.is_bot() || !p.alive() || distance(p.position(), now.at) > PAID_WITHIN || !credits.earned(Realm::key(p), main.clock)) continue;
    pay(p);
    paid.push_back(&p);
  }
  const std::string names = names_of(paid);
  realm.tell_here(phrase("%s a spart meteoritul neon%s!", names.empty() ? "Cineva" : names, realm.tag()));
  show(main, Summoned{now.at});
  say("SERVER t=%.0f meteor %d broken by %s", main.clock, now.number, names);
}
void Meteors::pay(Player& p) {
  Random& chance = main.chance;
  Reward found{
      .xp = now.level * XP,
      .kreds = now.level * KREDS,
      .level = now.level,
      .mats = {{"cip", chance.whole(2, 4)}, {"cristal", 1}, {SORTS[now.sort].leaves, 2}, {"forge_fragment", FRAGMENTS}},
  };
  if (chance.real() < 0.25) found.mats.push_back({"piatra", 1});
  found.mats.push_back({"g_neon", chance.whole(1, 2)});
  constexpr const char* CHIPS[] = {"cp_px", "cp_gl", "cp_la", "cp_vi"};
  if (chance.real() < 0.25) found.mats.push_back({CHIPS[chance.whole(0, 3)], 1});
  const i64 had = p.xp, kreds = p.kreds;
  i64 level = p.level;
  found.give(p);
  i64 gained = p.xp - had;
  for (; level < p.level; ++level) gained += progression::threshold(level);
  main.mention(p, phrase("Meteoritul s-a spart: +%d exp, +%d kreds, %s.", gained, p.kreds - kreds, items::listed(found.mats)));
  main.characters->save(p);
}

s_meteor Meteors::told() const {
  s_meteor m = now;
  if (m.over()) return m;
  m.stands = bool(stone);
  m.seconds = clamp(until - main.clock, 0, BURNS);
  for (const Monster* beast : troop.all()) if (beast != stone && beast->alive()) m.beasts.push_back(beast->number);
  return m;
}
