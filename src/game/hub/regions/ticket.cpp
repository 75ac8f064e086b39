#include "game/hub/regions/ticket.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "game/door/door.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

constexpr size_t TOKEN = 12;  // bytes

Carried Carried::of(const Player& p) {
  const Border* border = p.pockets.find<Border>();
  Carried c{
      p.energy,
      p.pot_cd,
      p.main.clock - p.hurt_at,
      border ? border->switched_at : 0,
      p.dead ? p.max_hp : p.hp,
      {p.skills->pause.begin(), p.skills->pause.end()},
      {},
      p.mount,
  };
  for (size_t i = 0; i < size_t(Condition::COUNT) && !p.dead; ++i) {
    const Conditions::Row& row = p.conditions[Condition(i)];
    c.conditions.push_back({row.left, row.power});
  }
  if (border) c.travel_ago = p.main.clock - border->travelled_at;
  return c;
}
void Carried::put_on(Player& p) const {
  p.energy = energy;
  p.pot_cd = pot_cd;
  p.hurt_at = p.main.clock - hurt_ago;
  p.hp = std::clamp<i64>(hp, 1, p.max_hp);
  std::copy_n(cds.begin(), std::min(cds.size(), p.skills->pause.size()), p.skills->pause.begin());
  p.mount = mount;
  Border& border = p.pockets.of<Border>();
  border.switched_at = ch_t;
  border.travelled_at = p.main.clock - travel_ago;
  if (conditions.size() != size_t(Condition::COUNT)) return;  // another version's
  for (size_t i = 0; i < conditions.size(); ++i) if (conditions[i].size() == 2) p.conditions.put(Condition(i), conditions[i][0], conditions[i][1]);
}

Ticket Ticket::of(const Player& p, std::string kind, std::string dest) {
  return {
      .token = secret_hex(TOKEN),
      .kind = std::move(kind),
      .dest = std::move(dest),
      .acc = p.account,
      .auth_revision = p.main.door->revision(p.id),
      .label = p.label,
      .klass = p.klass,
      .slot = p.slot,
      .level = p.level,
      .pos = p.dead ? p.main.world.ground.on_ground({2, 0, 4}, 0.3) : p.position(),
      .t = unix_seconds(),
      .extra = Carried::of(p),
  };
}
