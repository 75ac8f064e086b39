// How a monster's life ends and how it returns.
#include "engine/base/log.h"
#include "game/fight/credit/gains.h"
#include "game/fight/duties/acts.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/rare.h"
#include "game/fight/monster/theft.h"
#include "game/fight/skills/skills.h"
#include "game/people/player/perks.h"
#include "game/people/player/progress.h"
#include "game/people/player/progression.h"

namespace {
constexpr double RETURN[] = {18, 45, 300};  // seconds, by rank
constexpr Color MONEY{1, 0.85, 0.3};

/// The virus leaps to the two nearest about it.
void spread_virus(Monster& m) {
  std::vector<Monster*> near;
  m.main.monsters_near(m.position(), 8, [&](Monster& o) { if (&o != &m && o.alive()) near.push_back(&o); });
  const auto nearer = [&](const Monster* a, const Monster* b) { return distance(a->position(), m.position()) < distance(b->position(), m.position()); };
  std::stable_sort(near.begin(), near.end(), nearer);
  near.resize(std::min<size_t>(near.size(), 2));
  const Conditions::Row row = m.conditions[Condition::INFECTED];
  const i64 layers = m.virus.full_spread ? m.virus.layers : (m.virus.layers + 1) / 2;
  VirusSpread told{m.position(), {}};
  for (Monster* o : near) {
    o->add_virus(layers, whole(row.power), row.from);
    told.to.push_back(o->position());
  }
  if (!near.empty()) show(m.main, told);
  m.virus.layers = 0;
  m.conditions[Condition::INFECTED] = {};
  show(m.main, VirusShown{m.number, 0, m.position()});
}

/// What hackers left on it acts a last time.
void end_hacks(Monster& m) {
  if (m.backdoor >= 0) {
    if (Fighter* by = m.conditions[Condition::CHARMED].from) by->player()->skills->reward_exploit();
    m.shut_backdoor();
  }
  m.conditions.end(Condition::CHARMED);
  if (m.conditions.on(Condition::EXPOSED)) {
    if (Fighter* by = m.conditions[Condition::EXPOSED].from) by->player()->skills->reward_exploit();
    m.conditions.end(Condition::EXPOSED);
    show(m.main, Exploited{m.number, 0, m.position()});
  }
  if (m.virus.layers > 0) spread_virus(m);
}

void pay(Monster& m, Player& killer) {
  const i64 xp = progression::mob_xp(m.level, m.kind->xp);
  i64 kreds = m.kind->kreds(m.level, m.main.chance.whole(30, 70));
  if (m.rank == Kind::CHIEF && has_perk(killer, "vanator")) kreds *= 2;
  const i64 had = killer.kreds;
  share_gain(killer, xp, kreds, m.level, m.position());
  const i64 got = killer.kreds - had;  // others of his group had their share
  progress::killed(killer, *m.kind);
  for (Player* p : witnesses(m, killer)) if (p != &killer) progress::killed(*p, *m.kind);
  if (got > 0) show(killer, FloatText{m.position() + vec3(0, 1.6f, 0), phrase("+%d kreds", got), MONEY, "reward"});
}

/// A thief that is caught gives back what it took, and now and then twice as much.
void give_back(Monster& m) {
  if (m.theft.carry == 0) return;
  if (Player* robbed = m.theft.from) {
    const bool doubles = ThiefPaid::doubles(*robbed);
    const i64 gives = (doubles ? 2 : 1) * m.theft.carry;
    if (doubles) robbed->pockets.of<ThiefPaid>().at = unix_seconds();
    robbed->kreds += gives;
    m.main.tell(*robbed, doubles ? phrase("Ai prins maimuța hoață: îți recuperezi %d kreds (dublu)!", gives)
                                 : phrase("Ai prins maimuța hoață: îți recuperezi %d kreds.", gives));
    show(*robbed, FloatText{m.position() + vec3(0, 2, 0), phrase("+%d kreds înapoi!", gives), MONEY, "reward"});
  }
  m.theft = {};
}

void pass_mark_on(Monster& m) {
  const Conditions::Row mark = m.conditions[Condition::MARKED];
  m.conditions.end(Condition::MARKED);
  if (mark.left <= 0) return;
  Monster* nearest = nullptr;
  double least = 10;
  m.main.monsters_near(m.position(), least, [&](Monster& o) {
    const double d = distance(o.position(), m.position());
    if (&o == &m || d >= least || !o.alive()) return;
    nearest = &o;
    least = d;
  });
  if (nearest) nearest->mark(mark.left, mark.power);
}

Task<> come_later(Ref<Monster> who, double seconds) {
  const i64 life = who->lives;
  co_await after(seconds);
  if (!who || who->lives != life || who->state != Monster::State::DEAD) co_return;  // it rose, or its owner took it
  who->come_back();
  rare::woke(*who);
}
}  // namespace

/// It counts as dead before anything else happens: what bursts at its death can't kill it again.
void Monster::die(Fighter* by) {
  if (!alive()) return;
  Player* killer = by ? by->player() : nullptr;
  state = State::DEAD;
  ++lives;
  motion.body.velocity = dvec3(0);
  pending.clear();
  target = nullptr;
  end_hacks(*this);
  if (duty != Duty::NONE) duties::died(*this, by);
  play_anew(Move::DEATH);
  solid(false);
  if (owner && !owner->pays()) {
    owner->fell(*this, by);
    return;
  }
  if (killer) pay(*this, *killer);
  if (rank == Kind::CHIEF) main.announce(phrase("%s a fost doborât%s!", kind->name, killer ? " de " + killer->label : ""));
  main.fights->monster_fell(*this, killer);
  give_back(*this);
  pass_mark_on(*this);
  if (owner) owner->fell(*this, by);
  if (!chief && !owner) return_later();
}
void Monster::fall(Player& by) {
  if (!alive() || refuses(&by)) return;
  contributors.hit(by, hp, main.clock);
  main.fights->credit.struck(*this, by, hp);
  hp = 0;
  die(&by);
}
void Monster::return_later() { main.tasks.run(come_later(*this, rare::wait(*this).value_or(RETURN[rank]))); }

void Monster::come_back() {
  put(home);
  solid(true);
  hp = max_hp;
  contributors.clear();
  state = State::WANDER;
  target = nullptr;
  summoned = {};
  enraged = false;
  wait = 1;
  play_anew(kind->gait.idle);
}

void Monster::forget_life() {
  boosts.clear();
  conditions = {};
  virus = {};
  backdoor = -1;
  guard = {.up = kind->guard < 1};
  theft = {};
  pending.clear();
  attack = nullptr;
  protector = nullptr;
  chief = nullptr;
  minions.clear();
  patrol.clear();
  tasks.clear();
  knock = dvec3(0);
  stagger = poison_clock = lost_t = atk_cd = back_run = back_cd = 0;
  special_cd = 4;
  reset_heal = wanted = pressure_armour = false;
  gear_def = gear_crit = 0;
}

void Monster::rise(const vec3& at) {
  if (alive()) return;
  come_back();
  put(at);
  solid(true);
  ++lives;
  state = State::CHASE;
}

void Monster::call_followers() {
  if (minions.empty()) return;
  show_over(*this, 2.6 * size, "Veniți la mine!", Color(1, 0.45, 0.35));
  for (size_t i = 0; i < minions.size(); ++i) {
    Monster* m = minions[i];
    if (!m || m->alive()) continue;
    const double angle = TAU * double(i) / double(minions.size()) + main.chance.real();
    m->rise(position());
    drag(*m, position() + vec3(3 * std::cos(angle), 0, 3 * std::sin(angle)));  // a rock holds it up
    m->home = home;
    m->target = target;
    show(main, Summoned{m->position()});
  }
}

bool Monster::offline() const { return kind->machine && main.fights->blackout && !owner && std::string_view(kind->key) != "c_nexus" && state != State::DEAD; }
double Monster::dark_k() const { return main.fights->blackout && std::string_view(kind->key) == "c_glitch" ? 1.5 : 1; }
