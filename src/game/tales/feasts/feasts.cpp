#include "game/tales/feasts/feasts.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/wounds/wounds.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/land/places/cemetery/plot.h"
#include "game/people/player/dancing.h"
#include "game/things/bag/report.h"
#include "game/things/items/drops.h"
#include "game/things/items/price.h"
#include "game/things/loot/loot.h"
#include "game/things/rewards/gifts.h"
#include "game/things/wardrobe/cosmetics.h"
#include "game/things/wardrobe/premium.h"

using feasts::Offer;

namespace {
constexpr double DANCE = 8, THROW = 0.7, CATCH = 1.6, CROWD = 40;            // seconds; metres
constexpr double EMBERS_R = 0.9, CLEAR = 0.2;                    // metres: how wide they lie, how high one clears them
constexpr i64 BETWEEN_WAVES = 40, BOAR_BACK = 180, CROSS_EVERY = 120, SHARED = 15, JUMPS = 10;  // seconds
constexpr i64 RAIN = 600, GOOD_YEAR = 1800, WORMWOOD = 300;      // seconds that they last
constexpr i64 STACKED = 12;                                      // logs, as the fire begins
constexpr size_t MOST = 8;
constexpr i64 KNOWS = 3;                                         // deeds, after which he knows what things are for
constexpr double BOAR_SEES = 50;
constexpr std::string_view THROWS = "throw";
constexpr double KREDS = 1.1, RAIN_FINDS = 0.3, WREATH_FINDS = 0.25;
bool in_village(const Player& p) { return level_distance(p.position(), dvec2(0)) < FENCE_R; }
/// At the fence: it hunts nobody inside.
void turn_back(Monster& m) {
  const Player* foe = m.target;
  if (!m.alive() || !foe || !in_village(*foe)) return;
  m.target = nullptr;
  m.state = Monster::State::HOME;
  m.reset_heal = true;
}
struct Leap {                                // over the embers
  bool on = false, burnt = false;
  dvec2 from{0};                             // from their middle, where he came
  double counted = -100;                     // when the last one did, on the hub's clock
};
}  // namespace

Feasts::Feasts(Main& m) : main(m), folk(m.args), posted(m, [this] { return told(); }) {
  main.calls.on<c_feast>([this](Peer from, const c_feast&) { if (Player* p = main.player(from); p && on) act(*p); });
  main.fights->worth.add(Fights::FEAST, [this](Player&, const vec3&, i64&, i64& kreds) {
    if (feast_on(folk.now())) kreds = nearest(double(kreds) * KREDS);
  });
  main.characters->begins.add(Characters::LAST, [this](Player& p) {
    if (const auto now = feast_on(folk.now()); now && !p.is_bot()) main.tell(p, phrase("%s  %s", now->feast.icon, now->feast.about));
  });
  main.services.need<Loot>().finds.add(Loot::EXTRA, [this](const Monster& fallen, Player& by, Loot::Materials& won) {
    const double chance = on && rains_until > main.clock ? RAIN_FINDS : is_lucky(by, "sanziene") ? WREATH_FINDS : 0;  // luck goes with him into other lands
    if (main.chance.real() >= chance) return;
    for (const auto& [key, n] : items::drop_farm(fallen.kind->key, fallen.rank, main.chance)) won[key] += n;
  });
  main.fights->hurt.add(Fights::FEAST, [this](Player& p, Fighter* by) {
    const Monster* m = by ? by->monster() : nullptr;
    p.wounds->halved |= m && m->kind->key == std::string_view("ro_iele") && is_lucky(p, "rusalii");
  });
  main.fights->before_blow.add(Fights::FEAST, [this](Player& by, Monster& whom, i64) {
    if (!on || whom.kind->key != std::string_view("fe_boar") || whom.contributors.begin() != whom.contributors.end()) return;
    whom.level = by.level;  // whoever strikes it first has a boar of his own size
    whom.boost({"call", {boars_life()}});
  });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(6, [this] { if (troop) for (Monster* m : troop->all()) turn_back(*m); });
  rounds.steps.add([this](double) { if (on && on->feast.key == std::string_view("sumedru")) for (Player& p : main.players) leap(p); });
  if (main.services.need<Spine>().owns(main.world.ground.on_ground({0, 0, 0}))) rounds.every(60, [this] { second(); });
}

void Feasts::second() {
  const auto now = feast_on(folk.now());
  if (on && (!now || now->start != on->start)) end();  // it is over, or a later one has begun
  if (!on && now) begin(*now);
  if (!on) return;
  ++seconds;
  beasts();
  if (logs && seconds % 60 == 0) --logs;
  posted.tell_if_new();
}

void Feasts::begin(const FeastTime& t) {
  on.emplace(t);
  seconds = t.feast.key == std::string_view("ignat") ? BOAR_BACK : 0;
  wet = doors = 0;
  rains_until = -1;
  there = false;
  cross_taken = -SHARED;
  logs = t.feast.key == std::string_view("sumedru") ? STACKED : 0;
  troop = std::make_unique<Troop>(main, Troop::Rules{.fell = [this](Monster& m, Fighter* by) {
    const Player* killer = by ? by->player() : nullptr;
    const std::vector<Player*> near = killer ? witnesses(m, *killer) : std::vector<Player*>();
    for (Player& p : main.players) {  // it runs about: whoever struck it needn't stand beside it as it falls
      const bool struck = !p.dead && m.contributors.of(p) && distance(p.position(), m.position()) < CROWD;
      if (struck || contains(near, &p)) deed(p);
    }
    if (m.kind->key == std::string_view("fe_boar")) there = false, seconds = 0;
  }, .most = MOST});
  say("SERVER t=%.0f feast %s begins", main.clock, t.feast.key);
  if (folk.now() - t.start < 60 && for_all()) main.announce(t.feast.begins);  // else the server began anew in its middle
  posted.tell();
}
void Feasts::end() {
  if (for_all()) main.announce(on->feast.ends);
  say("SERVER t=%.0f feast %s ends", main.clock, on->feast.key);
  troop.reset();
  on.reset();
  posted.tell();
}
/// Each channel has its own feast, and one of them tells everybody.
bool Feasts::for_all() const { return main.services.need<Spine>().owns_for_all(main.world.ground.on_ground({0, 0, 0})); }
bool Feasts::is_lucky(const Player& p, std::string_view feast) const {
  const Titled* t = p.pockets.find<Titled>();
  return t && t->id == feast && t->lucky > folk.now();
}
bool Feasts::dances(const Player& p) const {
  const Dancing* d = p.pockets.find<Dancing>();
  return d && main.clock < d->until && d->clip != THROWS;
}
/// A share of its kind's, by how many are about.
double Feasts::boars_life() const {
  double k = 0.3;
  for (const Player& p : main.players) if (!p.is_bot() && level_distance(p.position(), feasts::BOAR) < BOAR_SEES) k += 0.3;
  return k;
}

s_feast Feasts::told() const {
  if (!on) return {};
  s_feast m{
      .id = on->feast.key,
      .seconds = double(on->end - folk.now()),
      .there = there,
      .wet = wet,
      .logs = logs,
      .doors = doors,
      .rain = std::max(0.0, rains_until - main.clock),
  };
  dvec2 at = m.id == "boboteaza" ? feasts::WATER : feasts::BOAR;
  if (m.id == "ignat") m.there = there || seconds >= BOAR_BACK;  // it waits for somebody
  if (m.id == "anulnou") m.there = true, at = feasts::GOAT[folk.local().minute % 5];
  m.at = main.world.ground.on_ground({at.x, 0, at.y});
  if (m.id == "paparuda") {
    m.need = 10;
    for (const Player& p : main.players) if (!p.is_bot() && level_distance(p.position(), dvec2(0)) < CROWD) m.need += 5;
  }
  return m;
}

// ---- who comes by himself

void Feasts::wake_for_all(const char* kind, const vec3& at) {
  for (Player& p : main.players) {
    if (p.is_bot() || p.dead || in_village(p) || distance(p.position(), at) >= CROWD || troop->up() >= i64(MOST)) continue;
    troop->wake(kind, {
        .at = at + vec3(main.chance.real(-2, 2), 0, main.chance.real(-2, 2)),
        .level = p.level,
        .hunts = &p,
        .appears = true,
    });
  }
}
void Feasts::beasts() {
  const std::string_view id = on->feast.key;
  const auto at = [&](const dvec2& place) { return main.world.ground.on_ground({place.x, 0, place.y}); };
  if (id == "andrei" && feasts::is_dark(folk.now()) && seconds % BETWEEN_WAVES == 0) wake_for_all("ro_strigoi", at(cemetery::GATE));
  if (id == "rusalii" && seconds % 60 == 0) wake_for_all("ro_iele", at(feasts::MEADOW + dvec2(12, 4)));
  if (id == "ignat" && !there && seconds > BOAR_BACK) {
    const Player* nearest = nullptr;
    double sees = BOAR_SEES;
    for (const Player& p : main.players) {
      const double far = level_distance(p.position(), feasts::BOAR);
      if (!p.is_bot() && far < sees) nearest = &p, sees = far;
    }
    if (nearest) there = troop->wake("fe_boar", {.at = at(feasts::BOAR), .level = nearest->level, .life = {boars_life()}, .appears = true});
    else seconds = BOAR_BACK;
  }
  if (id == "boboteaza") give_cross();
}
void Feasts::give_cross() {
  if (!there && seconds % CROSS_EVERY == 5) {
    there = true;
    had_cross.clear();
  }
  if (!there && seconds > cross_taken + SHARED) return;  // who swims with him has it, too
  for (Player& p : main.players) {
    if (p.is_bot() || p.dead || level_distance(p.position(), feasts::WATER) >= CATCH) continue;
    if (contains(had_cross, p.id)) continue;
    if (there) {
      cross_taken = seconds;
      main.announce(phrase("%s a scos crucea din apă!", p.label));
    }
    there = false;
    had_cross.push_back(p.id);
    deed(p);
  }
}

// ---- what one does

Titled& Feasts::his(Player& p) {
  Titled& t = p.pockets.of<Titled>();
  const i64 year = feasts::year_of(*on);
  if (t.id != on->feast.key || t.year != year) t = {.title = t.title, .id = on->feast.key, .year = year};
  if (t.day != folk.day()) {
    t.day = folk.day(), t.done.clear();
    if (t.id == "colinde") t.row = 0;  // the title is for all houses, not for the same ones again
  }
  return t;
}

/// The oldest are forgotten: a night of flowers is long.
static void note(Titled& t, const std::string& key) {
  constexpr size_t MOST_NOTED = 50;
  t.done.push_back(key);
  if (t.done.size() > MOST_NOTED) t.done.erase(t.done.begin());
}

/// What he may do with what he has just taken.
static const char* use_of(std::string_view feast) {
  constexpr std::pair<std::string_view, const char*> USES[] = {
      {"andrei", "Ai usturoi: unge ușile din sat."},
      {"martisor", "Ai zece mărțișoare: leagă-le oamenilor din sat."},
      {"paste", "Ai un ou roșu: ciocnește cu cine întâlnești."},
      {"paparuda", "Găleata e plină: ud-o pe Paparuda."},
      {"sumedru", "Ai un lemn: pune-l pe foc."},
      {"sanziene", "Ai flori de o cununiță: arunc-o pe o casă."},
  };
  for (const auto& [key, text] : USES) if (key == feast) return text;
  return "";
}

void Feasts::act(Player& p) {
  Titled& t = his(p);  // first: what he holds of last year's feast is no good
  const auto o = feasts::offer(main, told(), p, [this](const Player& other) { return dances(other); });
  if (!o) return;
  Player* other = o->peer ? main.player(o->peer) : nullptr;
  const auto once = [&] { note(t, o->whom); };
  const auto adorn = [&] { doors |= 1 << (o->whom.back() - '0'); };
  bool stays = false;
  switch (o->what) {
    case Offer::TAKE:
      t.hand = t.id == "martisor" ? 10 : t.id == "andrei" ? 5 : 1;
      t.row = 0;
      break;
    case Offer::FILL: t.hand = 5; break;
    case Offer::LOG: t.hand = 1; break;
    case Offer::RUB:
      adorn();
      --t.hand;
      once();
      deed(p);
      break;
    case Offer::TIE:
      --t.hand;
      once();
      deed(p);
      if (other) main.tell(*other, phrase("%s ți-a legat un mărțișor.", p.label));
      break;
    case Offer::PICK:
      ++t.hand;
      once();
      if (t.id == "dragobete") deed(p);
      break;
    case Offer::GIVE:
      --t.hand;
      deed(p);
      if (!other) break;
      deed(*other);
      main.tell(*other, phrase("%s ți-a dăruit un ghiocel.", p.label));
      break;
    case Offer::POUR:
      --t.hand;
      ++wet;
      deed(p);
      if (wet < told().need || rains_until >= main.clock) break;
      wet = 0;
      rains_until = main.clock + RAIN;
      main.services.need<Realm>().tell_here("Plouă! Paparuda și-a făcut treaba.");
      break;
    case Offer::KNOCK:
      if (!other) once();
      knock(p, other);
      break;
    case Offer::FEED:
      t.hand = 0;
      ++logs;
      deed(p);
      break;
    case Offer::WREATH:
      stays = main.chance.real() < 0.5;
      if (stays) {
        adorn();
        t.lucky = folk.now() + GOOD_YEAR;
        t.hand -= 3;
        ++t.row;
        deed(p);
        main.tell(p, "Cununița a rămas pe acoperiș!");
      } else {
        t.row = -1;
        main.tell(p, "Cununița a căzut. Încă o dată.");
      }
      if (t.row >= 3) title(p);
      break;
    case Offer::SING: case Offer::PLAY: case Offer::DANCE:
      if (!dances(p)) tasks.run(dance(*this, Ref<Player>(p), *o));
  }
  const bool fetches = o->what == Offer::TAKE || o->what == Offer::FILL || o->what == Offer::LOG;
  if (!fetches && !dances(p)) {
    show(main, FeastDeed{p.position(), o->at, o->what, stays});
    p.face(o->at);
    p.pockets.of<Dancing>() = {main.clock + THROW, THROWS.data()};
  }
  const bool took = fetches || (o->what == Offer::PICK && t.id == "sanziene" && t.hand == 3);
  if (took && t.n < KNOWS) main.tell(p, use_of(t.id));
  else if (took) show_over(p, 2.4, phrase("%s %d", on->feast.icon, t.hand), on->feast.color);
  tell_bag(p);
}

/// Eight seconds, unless he moves or strikes.
Task<> Feasts::dance(Feasts& f, Ref<Player> p, Offer of) {
  const vec3 from = p->position();
  const double until = f.main.clock + DANCE, hurt = p->hurt_at;
  p->pockets.of<Dancing>() = {until, of.what == Offer::SING ? "idle_stick" : "dance"};
  bool company = false;  // whoever of them began first
  while (f.main.clock < until) {
    co_await after(std::min(0.25, until - f.main.clock));  // who runs on as it ends has danced to its end
    if (!p) co_return;
    const bool stopped = f.main.clock < until && !f.dances(*p);
    if (stopped || p->dead || !f.on || distance(p->position(), from) > 0.6 || p->hurt_at != hurt) {
      p->pockets.of<Dancing>().until = -1;
      co_return;
    }
    for (const Player& q : f.main.players) company |= &q != p && f.dances(q) && distance(q.position(), p->position()) < feasts::HEARD;
  }
  f.danced(*p, of, company);
}
void Feasts::danced(Player& p, const Offer& of, bool in_company) {
  Titled& t = his(p);
  if (of.what == Offer::SING) {
    if (contains(t.done, of.whom)) return;
    note(t, of.whom);
    t.row += in_company;
    const i64 kreds = Gift{.kreds = 50}.scaled(p.level).kreds;
    Reward{.purse = kreds}.give(p);
    show(main, FloatText{p.position() + vec3(0, 2.4f, 0), phrase("+%d kreds", kreds), {1, 0.85, 0.4}, "reward"});
    if (t.row >= i64(std::size(feasts::HOUSES))) title(p);
  } else {
    note(t, feasts::once_in(60, folk.now()));
    if (of.what == Offer::DANCE) {
      t.lucky = folk.now() + WORMWOOD;
      main.tell(p, "Joci în hora Călușarilor: pelinul te apără de iele 5 minute.");
    }
  }
  deed(p);
}

/// He comes from one side and leaves by another: in the air all the way, or singed.
void Feasts::leap(Player& p) {
  const dvec2 off = dvec2(p.position().x, p.position().z) - feasts::EMBERS;
  Leap* known = p.pockets.find<Leap>();
  if (p.dead || length(off) > EMBERS_R) {
    if (!known || !std::exchange(known->on, false)) return;
    if (p.dead || known->burnt || dot(known->from, off) > 0 || main.clock < known->counted + JUMPS) return;
    known->counted = main.clock;
    show_over(p, 2.4, "Hop!", {1, 0.8, 0.4});
    return deed(p);
  }
  Leap& l = p.pockets.of<Leap>();
  if (!std::exchange(l.on, true)) l.from = off, l.burnt = false;
  if (l.burnt || p.position().y > main.world.ground.height_at(feasts::EMBERS.x, feasts::EMBERS.y) + CLEAR) return;
  l.burnt = true;
  p.hp = std::max<i64>(1, p.hp - p.max_hp / 20);
  show_over(p, 2.4, "Peste, nu prin!", {1, 0.5, 0.25});
}

void Feasts::knock(Player& p, Player* with) {
  Titled& mine = his(p);
  if (with && !his(*with).hand) return main.tell(p, phrase("%s n-are ou.", with->label));
  const bool wins = main.chance.real() < 0.5;
  if (wins) {
    if (++mine.row >= 4) title(p);
    if (with) his(*with).hand = his(*with).row = 0;
  } else {
    mine.hand = mine.row = 0;
    if (with && ++his(*with).row >= 4) title(*with);
  }
  main.tell(p, wins ? "Oul tău a rămas întreg!" : "Oul tău s-a spart. Mai ia unul din coș.");
  if (with) main.tell(*with, wins ? "Oul tău s-a spart. Mai ia unul din coș." : "Oul tău a rămas întreg!"), deed(*with);
  deed(p);
}

void Feasts::deed(Player& p) {
  if (!on || p.is_bot()) return;
  Titled& t = his(p);
  ++t.n;
  const feasts::Goals goals = feasts::goals(t.id);
  if (t.n >= goals.keepsake) {  // once a year for an account, whoever of its characters earns it
    const std::string id = phrase("fe_%s_%d", t.id, t.year);
    const Cosmetic* thing = cosmetics::find(id);
    const std::string news = replaced(on->feast.keepsake, "%s", thing ? thing->name : "");
    main.services.need<Premium>().grant_feast(p, id, Gift{.kreds = 1000}.scaled(p.level), news);
  }
  if (goals.title && t.n == goals.title) title(p);
  tell_bag(p);
}
void Feasts::title(Player& p) { main.services.need<Titles>().give(p, on->feast.title); }

