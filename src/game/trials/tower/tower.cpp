#include "game/trials/tower/tower.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/words.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/fight/runs/ways.h"
#include "game/hub/rounds.h"
#include "game/land/places/tower/keep.h"
#include "game/people/player/deeds.h"
#include "game/people/player/progression.h"
#include "game/people/player/simulation.h"
#include "game/things/items/drops.h"
#include "game/things/items/price.h"
#include "game/things/items/stats.h"
#include "game/things/loot/lying.h"
#include "game/things/requests/requests.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/names.h"

struct Tower::Floor {
  enum Task : u8 { CLEAR, FIND, WAVES, CHIEF, TOTEMS, GUARDS } task;
  std::array<const char*, 7> mobs;  // those without a name are none
  i64 number = 0;                   // of relics, seconds or totems
  i64 count() const { return std::count_if(mobs.begin(), mobs.end(), [](const char* m) { return m; }); }
};
namespace {
const Switch SWITCH{"--towerbest=10", "the floor of the tower that who comes in has reached (--crypthp=0.2: so much life, there and in the crypt)"};
constexpr const char *DEMON = "t_demon", *MAGE = "t_warlock", *GUARD = "t_guard", *TOTEM = "t_totem";
constexpr double REINFORCED_FIRST = 6, CHECK = 0.1;  // seconds
constexpr double STAYS_OPEN = Lying::LASTS;          // after the victory
constexpr double LEFT = 30;                          // without anybody, until a floor may be given up
constexpr double ROOM = 9;                           // metres from the middle; along the walls run the ramps
constexpr double LIFT_REACH = 2.4, LIFT_SPEED = 14;
constexpr const char* TASKS[] = {"clear", "find", "waves", "boss", "totems", "guards"};  // as the wire calls them

struct Astray { double since = -1; };  // of a monster: when it was first seen off its floor

std::string placed(const TowerShape& tower, const Monster& m) {
  const dvec3 at = tower.local(dvec3(m.position()));
  return phrase("%.1f, %.1f, %.1f", at.x, at.y, at.z);
}
}  // namespace

const Tower::Floor Tower::FLOORS[] = {
    {Floor::CLEAR,  {DEMON, DEMON, DEMON, DEMON}},
    {Floor::FIND,   {DEMON, DEMON}, 4},
    {Floor::CLEAR,  {DEMON, DEMON, MAGE, MAGE}},
    {Floor::WAVES,  {DEMON, MAGE}, 30},
    {Floor::CHIEF,  {"t_chief"}},
    {Floor::TOTEMS, {DEMON, MAGE}, 3},
    {Floor::GUARDS, {GUARD, GUARD, GUARD, MAGE}},
    {Floor::FIND,   {DEMON, DEMON, MAGE}, 5},
    {Floor::CLEAR,  {DEMON, DEMON, DEMON, GUARD, MAGE, MAGE}},
    {Floor::CHIEF,  {"t_archlock"}},
    {Floor::WAVES,  {DEMON, MAGE, GUARD}, 40},
    {Floor::TOTEMS, {DEMON, MAGE, GUARD}, 4},
    {Floor::CLEAR,  {GUARD, GUARD, DEMON, DEMON, MAGE, MAGE}},
    {Floor::FIND,   {DEMON, MAGE, MAGE}, 6},
    {Floor::CHIEF,  {"t_chief", "t_archlock"}},
    {Floor::GUARDS, {GUARD, GUARD, GUARD, GUARD, MAGE}},
    {Floor::WAVES,  {DEMON, GUARD, MAGE}, 45},
    {Floor::TOTEMS, {GUARD, MAGE, DEMON}, 5},
    {Floor::CLEAR,  {GUARD, GUARD, GUARD, MAGE, MAGE, MAGE, DEMON}},
    {Floor::CHIEF,  {"t_lord"}},
};

Tower::Tower(Main& m)
    : main(m),
      run(m, {.inside = [this](const Player& p) { return main.world.ground.tower.inside(dvec3(p.position())); }, .fallen_count = true, .empty = 12,
              .ended = [this](Run::End how) {
                if (how == Run::End::LEFT) say("SERVER t=%.0f tower: nobody left in it (at floor %d)", main.clock, floor ? floor : next);
                floor = 0;
                relics.clear();
                for (size_t veil = 1; veil < TowerShape::FLOORS; ++veil) main.world.open("tower", veil, false);
              }}),
      state(m, [this] { return told(); }) {
  main.services.need<Rounds>().every(10, [this] {
    if (run.ready() && !run.inside().empty()) start();
    state.tell_if_new();
  });
  wall_in(main);
  main.services.need<Requests>().on("lift", [this](Player& p, i64) { return lift(p); });
  main.characters->tried.add(Characters::LAST, [this](Player& p) {
    if (const i64 best = main.args.whole("--towerbest="); best > 0) p.pockets.of<TowerBest>().floor = std::min(best, TowerBest::TOP);
  });
}
void Tower::start() {
  floor = 0, next = 1;
  token.clear();
  run.begin(run.inside(), climb(*this));
}

Task<> Tower::climb(Tower& of) {
  while (of.next <= TowerShape::FLOORS) {
    while (!of.reached()) co_await after(CHECK);
    of.begin();
    for (double was = of.main.clock; of.floor && !of.fought(of.main.clock - was);) {
      was = of.main.clock;
      co_await after(CHECK);
    }
    if (of.floor) of.finish();
  }
  for (const Player* p : of.run.inside()) of.main.tell(*p, "Într-un minut și jumătate turnul te lasă la poartă. Până atunci, uită-te la vale.");
  co_await after(STAYS_OPEN);
  for (Player* p : of.run.inside()) {
    ways::bring_out(*p);
    of.main.tell(*p, "Turnul se închide în urma ta. Cine vrea, o ia de la capăt.");
  }
  of.run.end(Run::End::WON);
}

const Tower::Floor& Tower::task() const { return FLOORS[floor - 1]; }

void Tower::begin() {
  floor = next;
  level = highest();
  lasts = 0;
  more_at = REINFORCED_FIRST;
  held_at = main.clock;
  relics.clear();
  stood.clear();
  const std::vector<Player*> all = run.inside();
  if (floor == 1) {
    token = atlas::token();
    for (Player* p : all) atlas::start(*p, "tower", token);
  }
  const Floor& f = task();
  for (i64 i = 0; f.task == Floor::FIND && i < f.number; ++i) relics.push_back(spot(TAU * double(i) / double(f.number) + 0.4 * double(floor), 7.4, 0.9));
  for (i64 i = 0; f.task == Floor::TOTEMS && i < f.number; ++i) stand(TOTEM, spot(TAU * double(i) / double(f.number) + 0.7, 6.5, 0.1));
  call();
  say("SERVER t=%.0f tower: floor %d begins (%s) at level %d", main.clock, floor, TASKS[f.task], level);
  for (const Player* p : all) main.tell(*p, phrase("Etajul %d: %s", floor, goal()));
}

bool Tower::fought(double dt) {
  const Floor& f = task();
  const bool somebody = held();
  if (somebody) held_at = main.clock;
  if (f.task != Floor::WAVES || somebody) lasts += dt;
  for (const Player* p : run.inside()) if (faces(*p)) stood.insert(Realm::key(*p));
  find_relics();
  bring_back();
  const bool reinforced = f.task == Floor::WAVES ? lasts < double(f.number) : f.task == Floor::TOTEMS && up(true) > 0;
  if (reinforced && lasts >= more_at && up(false) < 2 * f.count()) {
    more_at = lasts + (f.task == Floor::WAVES ? 8 : 10);
    call();
  }
  switch (f.task) {
    case Floor::FIND: return relics.empty();
    case Floor::WAVES: return lasts >= double(f.number);
    case Floor::TOTEMS: return up(true) == 0;
    default: return up(false) == 0;
  }
}

void Tower::finish() {
  for (Player* p : climbers()) {
    const auto victories = [p] { return p->pockets.of<Atlas>().of("tower").clears; };
    const i64 before = victories();
    atlas::step(*p, "tower", token, floor);
    if (floor == TowerShape::FLOORS && victories() == before) main.mention(*p, "Jurnalul aventurierului numără doar urcările de la primul etaj.");
  }
  run.troop.rest();
  if (floor < TowerShape::FLOORS) main.world.open("tower", size_t(floor));
  for (Player* p : climbers()) pay(*p);
  say("SERVER t=%.0f tower: floor %d done", main.clock, floor);
  if (task().task == Floor::CHIEF) praise();
  next = floor + 1;
  floor = 0;
}

std::string Tower::goal() const {
  if (!floor) return next > TowerShape::FLOORS ? "Turnul e cucerit!" : phrase("Urcă la etajul %d", next);
  const Floor& f = task();
  switch (f.task) {
    case Floor::FIND: return phrase("găsește relicvele: %d din %d", f.number - std::ssize(relics), f.number);
    case Floor::WAVES: return phrase("rezistă: %d s", whole(std::max(0.0, double(f.number) - lasts)));
    case Floor::TOTEMS: return phrase("distruge totemurile (%d rămase)", up(true));
    case Floor::CHIEF: return "învinge căpetenia etajului";
    case Floor::GUARDS: return phrase("străjeri cu gardă: sparge-le garda cu un final sau un combo (%d rămași)", up(false));
    default: return phrase("curăță sala (%d rămași)", up(false));
  }
}

i64 Tower::up(bool totems) const {
  const auto& all = run.troop.all();
  return std::count_if(all.begin(), all.end(), [totems](const Monster* m) { return m->alive() && (std::string_view(m->kind->key) == TOTEM) == totems; });
}
bool Tower::reached() const {
  const TowerShape& tower = main.world.ground.tower;
  const std::vector<Player*> up = run.inside(false);
  return std::any_of(up.begin(), up.end(), [&](const Player* p) {
    const dvec3 at = tower.local(dvec3(p->position()));
    return p->motion.body.on_floor && tower.floor_of(dvec3(p->position())) == next && std::abs(at.x) < ROOM && std::abs(at.z) < ROOM;
  });
}
bool Tower::held() const {
  const std::vector<Player*> up = run.inside(false);
  return std::any_of(up.begin(), up.end(), [this](const Player* p) { return main.world.ground.tower.floor_of(dvec3(p->position())) == floor; });
}
bool Tower::faces(const Player& p) const {
  constexpr double UP = 1, HALF_WIDTH = 1.5;  // metres; up: from the floor below
  const TowerShape& tower = main.world.ground.tower;
  const i64 on = tower.floor_of(dvec3(p.position()));
  if (on != floor - 1) return on == floor;
  const dvec3 at = tower.local(dvec3(p.position()));
  const TowerRamp ramp = TowerRamp::of(int(on));
  const double aside = dot(dvec2(at.x, at.z) - ramp.from, ramp.inward);
  return at.y > double(on) * TowerShape::FLOOR_HEIGHT + UP && std::abs(aside) < HALF_WIDTH;
}

vec3 Tower::spot(double angle, double far, double up) const {
  return vec3(main.world.ground.tower.world(far * std::cos(angle), double(floor) * TowerShape::FLOOR_HEIGHT + up, far * std::sin(angle)));
}
vec3 Tower::post(i64 i, i64 n) const { return spot(TAU * double(i) / double(std::max<i64>(1, n)) + double(floor), i % 2 ? 7 : 5.5, 0.2); }
void Tower::call() { for (i64 i = 0, n = task().count(); i < n; ++i) stand(task().mobs[size_t(i)], post(i, n)); }
void Tower::stand(const char* kind, const vec3& at) {
  const double f = double(floor), n = double(std::max<size_t>(1, run.inside().size()));
  run.troop.wake(kind, {
      .at = at,
      .level = highest() + floor / 4,
      .life = {1 + 0.05 * f, 1 + 0.5 * (n - 1), main.args.real("--crypthp=", 1)},
      .blows = 0.65 + 0.012 * f,
      .hunts = kind == TOTEM ? nullptr : run.nearest(at),
      .appears = true,
  });
}
i64 Tower::highest() const {
  i64 level = 1;
  for (const Player* p : run.inside()) level = std::max(level, p->level);
  return level;
}

void Tower::find_relics() {
  for (Player* p : run.inside())
    for (size_t i = relics.size(); i-- > 0;) {
      if (distance(p->position(), relics[i]) >= 1.8) continue;
      relics.erase(relics.begin() + std::ptrdiff_t(i));
      show_over(*p, 2.3, phrase("Relicva %d!", task().number - std::ssize(relics)), Color(1, 0.55, 0.6));
      show(main, Summoned{p->position()});
    }
}

/// Thrown off, drawn away or fallen through a hole: after three seconds it stands in the ring again, at once when it is far off.
void Tower::bring_back() {
  const TowerShape& tower = main.world.ground.tower;
  const std::vector<Monster*>& all = run.troop.all();
  if (main.args.has("--shotlog") && main.clock >= listed_at + 15) {
    listed_at = main.clock;
    std::vector<std::string> left;
    for (const Monster* m : all) if (m->alive()) left.push_back(phrase("%s %d (%s)", m->kind->key, m->number, placed(tower, *m)));
    say("SERVER t=%.0f tower floor %d left: %s", main.clock, floor, joined(left, "; "));
  }
  for (size_t i = 0; i < all.size(); ++i) {
    Monster& m = *all[i];
    if (!m.alive()) continue;
    const double height = double(m.position().y) - tower.floor_y(int(floor));
    double& since = m.pockets.of<Astray>().since;
    if (std::abs(height) <= 0.6 || m.kind->look.floats > 0) since = -1;
    else if (since < 0) since = main.clock;
    if (height >= -2.5 && tower.inside(dvec3(m.position())) && (since < 0 || main.clock - since <= 3)) continue;
    if (main.args.has("--shotlog"))
      say("SERVER t=%.0f tower: %s %d fell off floor %d (at %s), brought back", main.clock, m.kind->key, m.number, floor, placed(tower, m));
    since = -1;
    m.home = post(i64(i), std::ssize(all));
    m.put(m.home);
    show(main, Summoned{m.home});
  }
}

std::vector<Player*> Tower::climbers() const {
  std::vector<Player*> all;
  for (Player& p : main.players) if (stood.contains(Realm::key(p))) all.push_back(&p);
  return all;
}
void Tower::pay(Player& p) const {
  const bool chief = task().task == Floor::CHIEF;
  if (TowerBest& best = p.pockets.of<TowerBest>(); best.floor < floor) deed(p, "tower", best.floor = floor);
  Reward reward{.xp = whole(double(progression::threshold(p.level)) * (0.03 + 0.004 * double(floor))) + 1};
  std::vector<std::string> gains;
  const auto gain = [&](const std::string& material, i64 n) {
    reward.mats.emplace_back(material, n);
    gains.push_back(items::listed({{material, n}}, " "));
  };
  if (floor == TowerShape::FLOORS) for (const auto& [material, n] : atlas::extra("tower", level)) gain(material, n);
  if (chief) {
    gain("esenta", 2 + floor / 4);
    reward.purse = 200 * level + 100 * floor;
    gains.push_back(phrase("%d kreds", reward.purse));
    if (const std::string item = items::drop_for(level + 2, 2, p.klass, main.chance); !item.empty()) {
      main.services.need<Lying>().lay(item, p.position() + vec3(1, 0, 0), p.id);
      gains.push_back(items::get_item(item).name);
    }
  }
  if (const i64 crystals = (floor % 3 == 0) + (chief ? 2 + floor / 5 : 0)) gain("cristal", crystals);
  reward.give(p);
  main.characters->save(p);
  const std::string found = gains.empty() ? "" : phrase(" Primești: %s.", joined(gains));
  main.tell(p, phrase("Etajul %d curățat!%s%s", floor, found, floor < TowerShape::FLOORS ? "  Urcă pe rampă." : ""));
}

void Tower::praise() const {
  if (floor < TowerShape::FLOORS) return main.announce(phrase("%s: etajul %d a fost cucerit.", NAME, floor));
  const std::vector<Player*> all = climbers();
  main.announce(phrase("%s %s %s! Stăpânul Demonilor a căzut.", names_of(all, " și "), all.size() > 1 ? "au cucerit" : "a cucerit", NAME));
}

// ---- the lift

void Tower::wall_in(Main& main) {
  main.fights->walls.add([&tower = main.world.ground.tower](const vec3& a, const vec3& b) { return tower.inside(dvec3(a)) != tower.inside(dvec3(b)); });
}
bool Tower::on_lift(const TowerShape& shape, const vec3& at) {
  const dvec3 p(at);
  return shape.inside(p) && shape.floor_of(p) == 0 && length(shape.local(p)) < LIFT_REACH;
}

std::string Tower::lift(Player& p) {
  const TowerShape& tower = main.world.ground.tower;
  if (!on_lift(tower, p.position()) || Aboard::is(p)) return {};
  const i64 best = p.pockets.of<TowerBest>().floor;
  i64 stop = 0;
  for (const i64 s : LIFT_STOPS) if (best >= s - 1) stop = s;
  if (!stop) return phrase("Liftul te duce la etajele 6, 11 și 16 după ce le-ai atins o dată (cel mai sus: etajul %d).", best);
  if (run.ready()) start();
  if (floor && floor < stop) {  // he would stand between two shut veils
    if (main.clock - held_at < LEFT) return phrase("Așteaptă să se termine etajul %d.", floor);
    say("SERVER t=%.0f tower: floor %d given up", main.clock, floor);
    run.troop.rest();
    relics.clear();
    floor = 0;
  }
  if (!floor && next < stop) {
    next = stop;
    for (size_t veil = 0; veil < size_t(stop); ++veil) main.world.open("tower", veil);
  }
  p.get_off();
  const double from = tower.local(dvec3(p.position())).y;
  show(main, Lifted{double(p.id), double(stop - 1) * TowerShape::FLOOR_HEIGHT / LIFT_SPEED});
  p.tasks.run(ride(p, from, stop - 1));
  return phrase("Liftul te urcă la etajul %d.", stop);
}

Task<> Tower::ride(Player& p, double from, i64 floor) {
  const TowerShape& tower = p.main.world.ground.tower;
  const double to = double(floor) * TowerShape::FLOOR_HEIGHT + 0.3, lasts = std::max(1.0, (to - from) / LIFT_SPEED);
  p.pockets.of<Aboard>().on = true;
  p.conditions.lengthen(Condition::UNTOUCHABLE, 1);
  p.play("idle");
  for (double t = 0; t < lasts;) {
    p.put(vec3(tower.world(0, mix(from, to, t / lasts), 0)));
    const double dt = co_await next_step();
    if (!tower.inside(dvec3(p.position()))) break;  // somebody took him out
    t += dt;
  }
  if (tower.inside(dvec3(p.position()))) {
    p.put(vec3(tower.world(2.9, double(floor) * TowerShape::FLOOR_HEIGHT + 0.1, 0)));
    co_await after(0.4);  // his screen has followed him there before he goes on by himself
  }
  p.pockets.of<Aboard>().on = false;
}

s_tower Tower::told() const {
  s_tower now{.runs = run.on};
  for (size_t veil = 0; veil < TowerShape::FLOORS; ++veil) now.open.push_back(main.world.is_open("tower", veil));
  if (!run.on) return now;
  now.floor = floor, now.next = next;
  now.goal = goal();
  now.relics = relics;
  if (!floor) return now;
  now.kind = TASKS[task().task];
  if (!now.holds_out()) return now;
  now.until = std::max(0.0, double(task().number) - lasts);
  now.stands = !held();
  return now;
}
