#include "game/people/player/screen/seen.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"
#include "game/people/player/mounts.h"
#include "game/people/player/player.h"
#include "game/things/runes/runes.h"

void apply_state(Player& p, const PlayerRecord& r, double now) {
  Reported& known = p.pockets.of<Reported>();
  const vec3 was_at = known.arrived >= 0 ? known.last.position : r.position;
  if (p.role == Role::PUPPET) known.glide.heard(now, was_at, r.position);
  known.last = r;
  known.arrived = now;

  p.hp = r.hp, p.max_hp = r.max_hp, p.level = r.level;
  p.xp = r.xp, p.kreds = r.kreds, p.kills = r.kills;
  p.dead = r.state & PlayerRecord::DEAD;
  p.energy = double(r.energy);
  p.label = r.name;
  p.race = r.race;
  if (p.klass != r.klass) p.set_class(r.klass);
  p.set_sub(name_in(SUBCLASSES, r.subclass));
  p.mount = name_in(MOUNTS, r.mount);
  known.hidden.clear();
  for (size_t i = 0; i < SLOTS.size(); ++i) if (r.hidden >> i & 1) known.hidden.push_back(SLOTS[i]);
  known.equip.clear();
  for (size_t i = 0; i < SLOTS.size(); ++i) {
    const ItemRow* item = items::row(r.items[i]);
    if (!item) continue;
    known.equip[SLOTS[i]] = items::make_id(item->id, r.refinement >> 4 * i & 15, r.evolution >> 2 * i & 3);
    if (SLOTS[i] == std::string_view("weapon")) known.equip[SLOTS[i]] += runes::unpack(r.runes);
  }
}

void puppet(Player& p, const vec3& goal, double dt) {
  Reported& r = p.pockets.of<Reported>();
  const vec3 at = p.position();
  p.put(glm::length(goal - at) > 6 ? goal : at + (goal - at) * (1 - std::exp(-25 * dt)));
  p.motion.facing = r.last.facing;
  r.anim = r.last.anim, r.rate = r.last.rate, r.seq = r.last.seq;
}
