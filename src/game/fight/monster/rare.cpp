#include "game/fight/monster/rare.h"
#include "engine/base/log.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/things/smith/forge.h"

namespace {
struct Row {
  const char* kind;
  double least, most;  // seconds of sleep
  const char* news;
};
constexpr Row ROWS[] = {{"d77_zeroday", 1800, 3600, "Zero-Day s-a trezit în Districtul 77!"}};
constexpr double REFERENCE = 1583, RANGE = 30;  // power of the fighter for whom it is made; metres

struct Grown {  // in its pockets
  double factor = 1, next = 0, base_dmg = 1;
  i64 base_hp = 0;  // 0: it has never grown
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
  if (Grown& g = m.pockets.of<Grown>(); g.base_hp) {
    m.max_hp = m.hp = g.base_hp;
    m.dmg_k = g.base_dmg;
    g = {};
  }
  m.main.announce(row->news);
  say("SERVER t=%.1f rare boss %s awake", m.main.clock, m.kind->key);
}

void grow(Monster& m, double dt) {
  if (m.state == Monster::State::DEAD || !row_of(m)) return;
  Grown& g = m.pockets.of<Grown>();
  g.next -= dt;
  if (g.next > 0) return;
  g.next = 2;
  if (!g.base_hp) {
    g.base_hp = m.max_hp;
    g.base_dmg = m.dmg_k;
  }
  double sum = 0;
  m.main.players_near(m.position(), RANGE, [&](const Player& p) { if (!p.dead && distance(p.position(), m.position()) < RANGE) sum += power(p) / REFERENCE; });
  const double factor = std::max(1.0, std::pow(sum, 0.85));
  if (factor <= g.factor + 0.01) return;
  const double left = double(m.hp) / double(std::max<i64>(1, m.max_hp));
  g.factor = factor;
  m.max_hp = whole(double(g.base_hp) * factor);
  m.hp = std::max<i64>(1, whole(double(m.max_hp) * left));
  m.dmg_k = g.base_dmg * std::min(3.0, std::sqrt(factor));
}
}  // namespace rare
