#include "game/trials/glitch/glitch.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/fights.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/land/ground/zones.h"
#include "game/land/places/closed.h"
#include "game/things/items/price.h"
#include "game/trials/effects.h"
#include "game/trials/open_ground.h"
#include "game/trials/tide/tide.h"

namespace {
const Switch SWITCH{"--glitch=Pajiștea_lupilor",
                    "that ground breaks at once; --glitchtest: where he stands, after 25 s (--glitchheal: its cores fall by themselves)"};
constexpr double RADIUS = 42, LIFE = 900, LONGEST = 1500, LONGER = 8;  // metres, seconds
constexpr double PULSE_EVERY = 6, PULSE_REACH = 7, HEARD = 40;
constexpr i64 CORES = 3, HEALED = 25;
constexpr Color CYAN{0.15, 0.92, 1};
}  // namespace

Glitch::Glitch(Main& m)
    : main(m),
      next(m.clock + m.chance.real(1200, 2400)),
      cores(m, {.fell = [this](Monster& core, Fighter*) { core_fell(core); }}),
      posted(m, [this] { return told(); }) {
  main.fights->monster_fell.add([this](Monster& m, Player* by) { fell(m, by); });
  main.fights->credit.struck.add([this](Monster& foe, Player& who, i64) {
    if (!on() || who.is_bot()) return;
    const bool is_core = contains(cores.all(), &foe);
    if (is_core) strikers[foe.number].insert(Realm::key(who));
  });
  main.services.need<Rounds>().every(60, [this] { step(); });
  std::string wanted = m.args.text("--glitch=");
  std::replace(wanted.begin(), wanted.end(), '_', ' ');
  for (const Zone& z : ZONES) if (wanted == z.name) start(z.name, vec3(z.centre.x, 0, z.centre.y), z.level);
  m.services.need<Rounds>().owns(tasks);
  if (m.args.has("--glitchtest")) tasks.run(try_start(*this));
  if (m.args.has("--glitchheal")) m.services.need<Rounds>().every(180, [this] { if (on() && main.clock >= began + 12) fell_a_core(); });
}
Task<> Glitch::try_start(Glitch& of) {
  co_await after(25);
  while (!of.start_before_somebody()) co_await after(0.5);
}
bool Glitch::start_before_somebody() {
  for (const Player& p : main.players) {
    if (p.is_bot() || on()) continue;
    start("Pajiștea lupilor", p.position() + facing_of(p.motion.facing) * 10.f, std::max<i64>(1, p.level - 2));
  }
  return on();
}
void Glitch::fell_a_core() {
  Player* last = nullptr;
  for (Player& p : main.players) if (!p.is_bot()) last = &p;
  const auto core = std::find_if(cores.all().begin(), cores.all().end(), [](const Monster* m) { return m->alive(); });
  if (last && core != cores.all().end()) (*core)->fall(*last);
}
bool Glitch::inside(const vec3& place, double beyond) const { return length(dvec2(place.x - at.x, place.z - at.z)) <= RADIUS + beyond; }

void Glitch::start(const std::string& ground, const vec3& centre, i64 of_level) {
  const vec3 place = main.world.ground.on_ground(centre, 0);
  if (on() || !main.services.need<Spine>().owns(place)) return;
  name = ground;
  at = place;
  level = of_level;
  felled = 0;
  healers.clear();
  strikers.clear();
  began = main.clock;
  until = began + LIFE;
  pulse_at = began + PULSE_EVERY;
  const double first = main.chance.real(0, TAU);
  for (i64 k = 0; k < CORES; ++k) {
    const auto spot = [&](double turned, double far) {
      const double a = first + turned + TAU * double(k) / CORES;
      return main.world.ground.on_ground(at + vec3(std::cos(a), 0, std::sin(a)) * float(far * RADIUS), 0);
    };
    vec3 place = spot(0, 0.45);
    const auto outdoors = [&] { return !closed_at(main.world.ground, dvec3(place)) && open_ground(main.world, place, 2.5); };
    for (int tries = 0; tries < 60 && !outdoors(); ++tries) place = spot(main.chance.real(-0.8, 0.8), main.chance.real(0.25, 0.75));
    cores.wake("glitch_core", {.at = place, .level = level});
  }
  main.announce(phrase("GLITCH: codul Cybercity a infectat %s! Distrugeți cele trei Noduri corupte - sau profitați cât ține.", name));
  posted.tell();
  if (main.args.has("--shotlog")) say("SERVER t=%.1f glitch starts in %s at %.0f %.0f (level %d, nodes %d)", main.clock, name, at.x, at.z, level, cores.up());
}

void Glitch::step() {
  if (!on()) {
    if (main.clock < next || main.players.empty()) return;
    const Zone& z = ZONES[1 + main.chance.whole(0, i64(std::size(ZONES)) - 2)];  // the first is the village's
    return start(z.name, vec3(z.centre.x, 0, z.centre.y), z.level + 2);
  }
  infect();
  if (main.clock >= pulse_at) pulse();
  if (!cores.up()) end(true);
  else if (main.clock >= until) end(false);
}
void Glitch::infect() {
  for (Monster& m : main.monsters) {
    if (!m.alive() || m.owner || m.boosted("glitch") || !inside(m.position())) continue;
    m.boost({"glitch", {1.5}, 1.3}, Monster::Life::IN_STEP);
    infected.push_back(&m);
  }
}
void Glitch::pulse() {
  pulse_at += PULSE_EVERY;
  for (Monster* core : cores.all()) {
    if (!core->alive()) continue;
    show(main, GlitchPulse{core->position(), PULSE_REACH});
    for (Player& p : main.players)
      if (p.alive() && distance(p.position(), core->position()) <= PULSE_REACH) p.take_damage(whole(double(core->damage()) * 1.4), core);
  }
}

void Glitch::core_fell(Monster& core) {
  healers.merge(strikers[core.number]);
  show(main, CoreDown{core.position()});
  if (const i64 left = cores.up())
    for (const Player& p : main.players)
      if (inside(p.position(), HEARD))
        main.tell(p, left == 1 ? "Nod corupt distrus! Mai e unul." : phrase("Nod corupt distrus! Mai sunt %d.", left));
  posted.tell();
}
void Glitch::fell(Monster& m, Player* by) {
  if (!on() || !by || by->is_bot() || !m.boosted("glitch")) return;
  ++felled;
  until = std::min(until + LONGER, began + LONGEST);
  Reward found{.purse = 30 * level};
  if (main.chance.real() < 0.45) found.mats = {{"cip", 1}};
  found.give(*by);
  const std::string chip = found.mats.empty() ? "" : " · " + items::listed(found.mats);
  show(*by, FloatText{m.position() + vec3(0, 2, 0), phrase("+%d kreds%s", found.purse, chip), CYAN, "reward"});
  posted.tell();
}

void Glitch::end(bool healed) {
  i64 paid = 0;
  if (healed) {
    const Reward thanks{.purse = 200 * level, .mats = {{"cip", 3}, {"cristal", 1}}};
    for (Player& p : main.players) {
      if (!healers.contains(Realm::key(p))) continue;
      thanks.give(p);
      main.characters->save(p);
      main.mention(p, phrase("Ai vindecat %s: +%d kreds, %s.", name, thanks.purse, items::listed(thanks.mats)));
      ++paid;
    }
    main.services.need<Tide>().push_back(HEALED);
    main.announce(phrase("%s a fost vindecată de glitch!", name));
    show(main, GlitchHealed{at, RADIUS});
  } else {
    main.announce(phrase("Glitch-ul din %s s-a stins singur.", name));
  }
  if (main.args.has("--shotlog")) say("SERVER t=%.1f glitch %s in %s (%d paid, %d beasts farmed)", main.clock, healed ? "healed" : "fades", name, paid, felled);
  for (Monster* m : infected) m->unboost("glitch");
  infected.clear();
  cores.rest();
  name.clear();
  next = main.clock + main.chance.real(3600, 6000);
  posted.tell();
}

s_glitch Glitch::told() const {
  if (!on()) return {};
  s_glitch now{.name = name, .at = at, .radius = RADIUS, .left = std::max(0.0, until - main.clock)};
  for (const Monster* core : cores.all()) if (core->alive()) now.cores.push_back(core->number);
  return now;
}
