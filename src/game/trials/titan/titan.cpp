#include "game/trials/titan/titan.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/fights.h"
#include "game/hub/rounds.h"
#include "game/people/player/deeds.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/drops.h"
#include "game/things/items/price.h"
#include "game/trials/calendar/calendar.h"
#include "game/trials/names.h"
#include "game/ui/maps/sheets.h"

namespace {
const Switch SWITCH{"--titan=20 --titanhp=0.2", "when it comes, in seconds; with so much life"};
constexpr dvec2 ROUND[] = {  // by no fort
    {-40, -120}, {-22, -100}, {-30, -60}, {10, -25}, {55, 25}, {95, 75}, {60, 110}, {0, 80}, {-40, 20}, {-50, -60}, {-60, -98}};
constexpr int HOUR = 21, LAST_HOUR = 23;              // from and until which he may come
constexpr double STAYS = 1800, TELLS_EVERY = 2;       // seconds
constexpr double ARRIVED = 6, LEASH = 42, PAID_WITHIN = 45;  // metres
constexpr i64 LEVEL = 32, FOLLOWERS_LEVEL = 28, FOLLOWERS = 3;
constexpr size_t WITH_A_THING = 3, NAMED = 5;
constexpr CalendarSign SIGN{"titan", "☠", "Titanul", {1, 0.42, 0.35}};

std::string day_of(const Date& d) { return date_text(d).substr(0, 10); }
}  // namespace

Titan::Titan(Main& m)
    : main(m), realm(m.services.need<Realm>()), test_at(m.args.real("--titan=", -1)),
      troop(m, {.holds = [this](const Player&, const Monster& one) { return level_distance(one.position(), met) <= LEASH; }, .lies = 9}),
      posted(m, [this] { return told(); }) {
  main.fights->credit.struck.add([this](Monster& whom, Player& who, i64 damage) {
    if (&whom == titan && !who.is_bot()) dealt[Realm::key(who)] += damage;
  });
  main.services.need<Calendar>().tells.add(Calendar::TITAN, [this](Calendar& c) {
    if (titan) return c.add(SIGN, true, until - STAYS, until, maps::zone_name(main.world.ground, titan->position()));
    const double next = test_at >= 0 ? test_at : main.clock + double(until_evening(local_date(unix_seconds()), last_day));
    c.add(SIGN, false, next, next + STAYS, "Creasta de nord");
  });
  main.services.need<Rounds>().owns(tasks);
  tasks.run(visits(*this));
}

bool Titan::evening(const Date& now, std::string_view last_day) { return now.hour >= HOUR && now.hour < LAST_HOUR && day_of(now) != last_day; }
i64 Titan::until_evening(const Date& now, std::string_view last_day) {
  if (evening(now, last_day)) return 0;
  const i64 today = 3600 * (HOUR - now.hour) - 60 * now.minute - now.second;
  return today > 0 && day_of(now) != last_day ? today : today + 86400;
}
bool Titan::due() const {
  const bool now = test_at >= 0 ? main.clock > test_at : evening(local_date(unix_seconds()), last_day);
  return now && !realm.everyone().empty();
}

Task<> Titan::visits(Titan& of) {
  for (;;) {
    while (!of.due()) co_await after(0.5);
    of.come();
    for (double tells_at = 0; of.titan->alive() && of.main.clock < of.until; co_await next_step()) {
      of.walk();
      if (of.main.clock < tells_at) continue;
      tells_at = of.main.clock + TELLS_EVERY;
      of.posted.tell_all_lands();
    }
    if (of.titan->alive()) of.main.announce("Titanul s-a întors în munți. Mâine seară vine din nou.");
    else of.pay();
    of.titan = nullptr;
    of.troop.rest();
    of.posted.tell_all_lands();
  }
}

void Titan::come() {
  test_at = -1;
  last_day = day_of(local_date(unix_seconds()));
  const i64 people = std::ssize(realm.everyone());
  const auto place = [this](dvec2 at) { return main.world.ground.on_ground({at.x, 0, at.y}, 0.1); };
  titan = troop.wake("w_titan", {.at = place(ROUND[0]), .level = LEVEL, .life = {1 + 0.7 * double(people - 1), main.args.real("--titanhp=", 1)}});
  for (i64 i = 0; i < FOLLOWERS; ++i) troop.wake("golem", {.at = titan->home, .level = FOLLOWERS_LEVEL, .chief = titan});
  dealt.clear();
  leg = 1;
  until = main.clock + STAYS;
  say("SERVER t=%.0f the Titan comes (hp %d, %d people)", main.clock, titan->max_hp, people);
  main.announce(phrase("☠ Pământul se cutremură: TITANUL coboară de pe Creasta de nord%s! Toți la luptă - %d minute. (pe hartă: ☠)",
                       realm.others ? " în Vale CH1" : "", int(STAYS / 60)));
}

/// His round goes on whenever nobody holds his attention. He keeps his wounds: a fight that moved too far from where it began, or whose
/// people fell, goes on as it stood.
void Titan::walk() {
  if (titan->target) return;
  titan->reset_heal = false;
  const auto place = [this] { return main.world.ground.on_ground({ROUND[leg].x, 0, ROUND[leg].y}, 0); };
  met = titan->position();
  if (level_distance(met, place()) < ARRIVED) leg = (leg + 1) % std::size(ROUND);
  titan->home = place();
  if (titan->state == Monster::State::WANDER) titan->state = Monster::State::HOME;
}

void Titan::pay() {
  double all = 0;
  std::vector<std::pair<i64, std::string>> order;
  for (const auto& [who, damage] : dealt) {
    all += double(damage);
    order.emplace_back(-damage, who);
  }
  std::sort(order.begin(), order.end());
  std::vector<Player*> paid;
  for (Player& p : main.players) {
    if (p.is_bot()) continue;
    const auto mine = dealt.find(Realm::key(p));
    const double share = mine == dealt.end() ? 0 : double(mine->second) / std::max(1.0, all);
    if (share <= 0 && distance(p.position(), titan->position()) > PAID_WITHIN) continue;
    Reward reward{
        .xp = whole(double(p.level) * 2500 * (0.4 + share)),
        .kreds = whole(15000 + 250000 * share),
        .mats = {{"piatra", 2}, {"cristal", 2}, {"esenta", 5}, {"harta", 1}},
    };
    const size_t place = size_t(std::find_if(order.begin(), order.end(), [&](const auto& row) { return row.second == Realm::key(p); }) - order.begin());
    if (place < std::min(order.size(), WITH_A_THING))
      if (const std::string thing = items::drop_for(p.level + 6, Kind::CHIEF, p.klass, main.chance); !thing.empty()) reward.things = {thing};
    if (!reward.fits(p)) reward.things.clear();
    reward.give(p);
    const std::string more = reward.things.empty() ? "" : phrase(", și pentru locul %d: %s", place + 1, items::row(reward.things[0])->name);
    main.mention(p, phrase("Titanul a căzut! Partea ta: %d%%. +%d exp, +%d kreds, pietre, cristale, esențe, o hartă a comorii%s.",
                           nearest(share * 100), reward.xp, reward.kreds, more));
    deed(p, "titan");
    main.characters->save(p);
    paid.push_back(&p);
  }
  say("SERVER t=%.0f the Titan fell; paid: %s", main.clock, names_of(paid));
  paid.resize(std::min(paid.size(), NAMED));
  main.announce(phrase("TITANUL A CĂZUT! Mulțumită lui %s.", paid.empty() ? "cuiva" : names_of(paid)));
}

s_titan Titan::told() const {
  const Monster* t = titan;
  if (!t) return {};
  return {t->position(), clamp(double(t->hp) / double(t->max_hp), 0, 1), clamp(until - main.clock, 0, STAYS)};
}
