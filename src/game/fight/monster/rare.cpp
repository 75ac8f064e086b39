#include "game/fight/monster/rare.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/things/smith/forge.h"

namespace {
const Switch SWITCH{"--rarewait=5", "seconds until a rare beast rises"};
struct Row {
  const char* kind;
  double least, most;  // seconds of sleep
  const char* news;
};
constexpr Row ROWS[] = {{"d77_zeroday", 1800, 3600, "Zero-Day s-a trezit în Districtul 77!"}};
constexpr double REFERENCE = 1583, RANGE = 30;  // power of the fighter for whom it is made; metres

struct Grown {  // in its pockets
  double factor = 1, next = 0;
};
const Row* row_of(const Monster& m) {
  for (const Row& r : ROWS) if (std::string_view(m.kind->key) == r.kind) return &r;
  return nullptr;
}
/// How much of a foe he is; what he wears in a higher form counts more than its numbers.
double power(const Player& p) {
  constexpr double ALL_FIRST_FORMS = 0.5;
  i64 forms = 0;
  for (auto& [slot, id] : p.bag.equip) if (slot != "shield") forms += forge::form_of(id);
  return (38 + 4 * double(p.level) + double(p.gear.atk_bonus) + p.growth.harm()) * (1 + ALL_FIRST_FORMS * double(forms) / 5);
}
}  // namespace

namespace rare {
std::optional<double> wait(const Monster& m) {
  const Row* row = row_of(m);
  if (!row) return {};
  const double asked = m.main.args.real("--rarewait=", -1);
  return asked >= 0 ? asked : m.main.chance.real(row->least, row->most);
}

void sleep_first(Monster& m) {
  if (!row_of(m)) return;
  m.state = Monster::State::DEAD;
  m.solid(false);
  m.return_later();
}

void woke(Monster& m) {
  const Row* row = row_of(m);
  if (!row) return;
  m.unboost("crowd", Monster::Life::FULL);
  m.pockets.of<Grown>() = {};
  m.main.announce(row->news);
  say("SERVER t=%.1f rare boss %s awake", m.main.clock, m.kind->key);
}

void grow(Monster& m, double dt) {
  if (m.state == Monster::State::DEAD || !row_of(m)) return;
  Grown& g = m.pockets.of<Grown>();
  g.next -= dt;
  if (g.next > 0) return;
  g.next = 2;
  double sum = 0;
  m.main.players_near(m.position(), RANGE, [&](const Player& p) { if (!p.dead && distance(p.position(), m.position()) < RANGE) sum += power(p) / REFERENCE; });
  const double factor = std::max(1.0, std::pow(sum, 0.85));
  if (factor <= g.factor + 0.01) return;
  g.factor = factor;
  m.boost({"crowd", {factor}, std::min(3.0, std::sqrt(factor))}, Monster::Life::IN_STEP);
}
}  // namespace rare
