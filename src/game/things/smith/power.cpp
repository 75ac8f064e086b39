#include "game/things/smith/power.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/credit/gains.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/things/smith/ascend.h"

namespace ascend {
namespace {
const Switch SWITCH{"--ascdbg", "an ascended thing works at each blow"};
struct Blows {  // in his pockets
  i64 count = 0;
  bool busy = false;  // the power itself deals harm: that doesn't feed it
};
struct Busy {
  bool& flag;
  explicit Busy(Player& p) : flag(p.pockets.of<Blows>().busy) { flag = true; }
  ~Busy() { flag = false; }
};
i64 part(i64 damage, double k) { return std::max<i64>(1, whole(double(damage) * k)); }

std::vector<Ref<Monster>> others(Main& main, const Monster* but, const vec3& at, double reach) {
  std::vector<Ref<Monster>> found;
  main.monsters_near(at, reach, [&](Monster& m) { if (&m != but && m.alive() && glm::distance(m.position(), at) <= reach) found.push_back(&m); });
  return found;
}

Task<> echo(Ref<Player> who, Ref<Monster> whom, i64 damage) {
  const i64 life = whom->lives;
  const vec3 at = whom->position();
  co_await after(ECHO_AFTER);
  if (!who) co_return;
  if (!whom || whom->lives != life || !whom->alive()) {
    whom = {};
    for (const Ref<Monster>& m : others(who->main, nullptr, at, ECHO_REACH))
      if (!whom || glm::distance(m->position(), at) < glm::distance(whom->position(), at)) whom = m;
  }
  if (!whom) co_return;
  const Busy busy(*who);
  show_over(*whom, 1.8, "Ecou", FORM_COL[3]);
  whom->take_damage(damage, &*who);
}

/// Lasts at least so long and gains at least so much.
void weaken(Monster& m, Condition c, double seconds, double share) {
  m.conditions[c].power = m.conditions.on(c) ? std::max(m.conditions.power(c), share) : share;
  m.conditions.lengthen(c, seconds);
}
void heal_group(Player& p, double share) {
  const i64 group = groups::of(p);
  p.main.players_near(p.position(), LIGHT, [&](Player& other) {
    const bool his = &other == &p || (group && groups::of(other) == group && glm::distance(other.position(), p.position()) <= LIGHT);
    if (his && other.alive()) other.heal(whole(double(other.max_hp) * share));
  });
}

void on_hit(Player& p, Monster& m, i64 damage) {
  Blows& blows = p.pockets.of<Blows>();
  const Power* mine = blows.busy ? nullptr : power(p);
  if (!mine) return;
  const Deed d = deed(mine->klass, ++blows.count, damage, p.main.args.has("--ascdbg") ? 0 : p.main.chance.real());
  if (!d.around && !d.echo && !d.cut && !d.mark && !d.corrupt && !d.heal) return;

  say("SERVER ascend power %s", mine->name);
  const vec3 over = d.heal ? p.position() + vec3(0, 2.2f, 0) : m.position() + vec3(0, 1.8f, 0);
  if (!d.echo) show(p.main, FloatText{over, d.corrupt ? "Corupție" : mine->name, FORM_COL[3]});
  const Busy busy(p);
  if (d.around) {
    show(p.main, Slam{m.position(), 0});
    for (const Ref<Monster>& other : others(p.main, &m, m.position(), WAVE)) if (other) other->take_damage(d.around, &p);
  }
  if (d.mark) weaken(m, Condition::MARKED, MARK_SECONDS, d.mark);
  if (d.corrupt) weaken(m, Condition::EXPOSED, CORRUPT_SECONDS, d.corrupt);
  if (d.heal) heal_group(p, d.heal);
  if (d.echo) p.tasks.run(echo(&p, &m, d.echo));
  if (d.cut) m.take_damage(d.cut, &p);
}
}  // namespace

Deed deed(std::string_view klass, i64 blows, i64 damage, double draw) {
  if (klass == "razboinic" && blows % 8 == 0) return {.around = part(damage, 0.8)};
  if (klass == "vanator" && blows % 6 == 0) return {.mark = 0.25};
  if (klass == "ocrotitor" && blows % 10 == 0) return {.heal = 0.04};
  if (klass == "mag" && draw < 0.15) return {.echo = std::max<i64>(1, damage / 2)};
  if (klass == "asasin" && draw < 0.12) return {.cut = part(damage, 0.6)};
  if (klass == "hacker" && draw < 0.1) return {.corrupt = 0.15};
  return {};
}

void wake_powers(Main& main) { main.fights->before_blow.add(on_hit); }
}  // namespace ascend
