#include "game/trials/bounty/bounty.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/hub/rounds.h"
#include "game/people/player/deeds.h"
#include "game/things/items/price.h"
#include "game/trials/names.h"
#include "game/trials/wild.h"
#include "game/ui/maps/sheets.h"

namespace {
const Switch SWITCH{"--eventsoon", "blackout and wanted beast come soon"};
constexpr double FIRST = 150, SOON = 20, EVERY = 720, LASTS = 420, AGAIN = 60;  // seconds
constexpr double NEAR = 260, PAID_WITHIN = 25;                                   // metres
constexpr i64 XP = 600, KREDS = 350;                                            // for each of its levels
constexpr CalendarSign SIGN{"bounty", "♚", "Țintă căutată", {1, 0.82, 0.3}};

bool suits(const Monster& m, const Player& near) {
  if (!m.alive() || !is_wild(m) || m.boosted("rift")) return false;
  return std::abs(m.level - near.level) <= 4 && level_distance(m.home, near.position()) <= NEAR;
}
}  // namespace

Bounty::Bounty(Main& main) : main(main), posted(main, [this] { return told(); }) {
  main.fights->monster_fell.add([this](Monster& m, Player* by) { if (wanted == &m) pay(m, by); });
  main.services.need<Calendar>().tells.add(Calendar::BOUNTY, [this](Calendar& c) {
    if (const Monster* m = wanted) c.add(SIGN, true, until - LASTS, until, maps::zone_name(this->main.world.ground, m->position()));
    else c.add(SIGN, false, rest.until, rest.until + LASTS, "");
  });
  main.services.need<Rounds>().owns(tasks);
  tasks.run(hunt(*this));
}

Task<> Bounty::hunt(Bounty& of) {
  Main& main = of.main;
  Realm& realm = main.services.need<Realm>();
  co_await of.rest(main, main.args.has("--eventsoon") ? SOON : FIRST);
  for (;;) {
    while (!main.people()) co_await after(0.5);
    Monster* m = of.pick();
    if (!m) {
      co_await of.rest(main, AGAIN);
      continue;
    }
    of.wanted = m;
    of.until = main.clock + LASTS;
    m->wanted = true;
    m->boost({"bounty", {4}, 1.4});
    const s_bounty told = of.told();
    if (main.args.has("--shotlog")) say("SERVER t=%.0f bounty on mob %d (%s lvl %d) in %s", main.clock, m->number, m->kind->key, m->level, told.land);
    realm.tell_here(phrase("Țintă căutată: %s (nv. %d) în %s - %d minute. O vezi pe hartă (★).", told.name, m->level, told.land, int(LASTS / 60)));
    for (int i = 0; of.wanted && of.wanted->alive() && main.clock < of.until; ++i) {
      if (i % 10 == 0) of.posted.tell();
      co_await after(0.5);
    }
    if (of.wanted && of.wanted->alive()) realm.tell_here(phrase("Ținta căutată, %s, a scăpat. Altă dată.", of.wanted->kind->name));
    of.end();
    co_await of.rest(main, EVERY);
  }
}

Monster* Bounty::pick() const {
  std::vector<Player*> people;
  for (Player& p : main.players) if (!p.is_bot()) people.push_back(&p);
  const Player& near = *people[size_t(main.chance.whole(0, std::ssize(people) - 1))];
  std::vector<Monster*> all;
  for (Monster& m : main.monsters) if (suits(m, near)) all.push_back(&m);
  return all.empty() ? nullptr : all[size_t(main.chance.whole(0, std::ssize(all) - 1))];
}

void Bounty::pay(Monster& m, const Player* by) {
  const Reward reward{.xp = m.level * XP, .kreds = m.level * KREDS, .level = m.level, .mats = {{"piatra", 1}, {"cristal", 1}}};
  std::vector<Player*> paid;
  for (Player& p : main.players) {
    if (p.dead || (&p != by && distance(p.position(), m.position()) > PAID_WITHIN)) continue;
    reward.give(p);
    deed(p, "bounty");
    main.characters->save(p);
    main.mention(p, phrase("Ținta căutată a căzut! +%d exp, +%d kreds, %s.", reward.xp, reward.kreds, items::listed(reward.mats)));
    paid.push_back(&p);
  }
  const std::string names = names_of(paid);
  if (main.args.has("--shotlog")) say("SERVER t=%.0f bounty killed by %s", main.clock, names);
  main.announce(phrase("%s a doborât ținta căutată, %s%s!", names.empty() ? "Cineva" : names, m.kind->name, main.services.need<Realm>().tag()));
  end();
}

void Bounty::end() {
  if (Monster* m = wanted) {
    m->wanted = false;
    m->unboost("bounty");
  }
  wanted = {};
  posted.tell_if_new();
}

s_bounty Bounty::told() const {
  const Monster* m = wanted;
  if (!m) return {};
  return {
      .number = m->number,
      .at = m->position(),
      .seconds = std::max(0.0, until - main.clock),
      .name = m->kind->name,
      .land = maps::zone_name(main.world.ground, m->position()),
  };
}
