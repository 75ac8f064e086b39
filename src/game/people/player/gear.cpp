#include "game/people/player/gear.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/people/player/numbers.h"
#include "game/things/bag/report.h"
#include "game/things/items/sets.h"
#include "game/things/items/stats.h"
#include "game/things/items/wear.h"

namespace {
constexpr Color PALE_GREEN{0.7, 1, 0.75};

i64 durability(const Player& p, const std::string& slot) {
  const auto left = p.bag.dura.find(slot);
  return left == p.bag.dura.end() ? DURA_MAX : left->second;
}

/// The style of a set of which he wears five pieces that fit him and aren't worn out.
std::string active_family(const Player& p) {
  for (auto& [family, pieces] : items::set_counts(p.bag.equip, p.klass, p.bag.dura)) if (pieces >= 5) return std::string(items::set_style(family));
  return {};
}

/// Only in fights with monsters.
bool ready(const Player& p, std::string_view family, const Fighter* foe) {
  return !p.dead && p.gear.family == family && p.main.clock >= p.gear.ready_at && foe && foe->monster();
}
void act(Player& p, const std::string& text, const char* element) {
  p.gear.ready_at = p.main.clock + Gear::PAUSE;
  p.gear.hits = 0;
  show_over(p, 2.5, text, PALE_GREEN);
  show(p.main, RuneSeed{element, p.position() + vec3(0, 0.75f, 0)});
}
}  // namespace

namespace gear {
void recount(Player& p) {
  Gear& g = p.gear;
  g.atk_bonus = g.def_bonus = 0;
  g.bonuses = {};
  i64 life = 0;
  for (auto& [slot, id] : p.bag.equip) {
    const ItemView item = items::get_item(id);
    const double weight = durability(p, slot) > 0 ? 1 : 0.5;
    g.atk_bonus += whole(item.atk * weight);
    g.def_bonus += whole(item.def * weight);
    life += whole(item.hp * weight);
    for (auto& [letter, value] : item.bonus) g.bonuses[size_t(letter)] += double(whole(double(value) * weight));
  }
  const SetStats set = items::set_stats(p.bag.equip, p.klass, p.bag.dura);
  g.atk_bonus += set.atk;
  g.def_bonus += set.def;
  life += set.hp;
  if (const std::string now = active_family(p); now != g.family) {
    g.family = now;
    g.hits = 0;
    g.last_hit = -100;
  }
  g.def_bonus += whole(g.bonus('d'));
  p.max_hp = whole(scaled(p, Number::LIFE, double(p.base_hp() + life + whole(g.bonus('h')))));
}

void wear(Player& p, const std::string& slot, i64 every) {
  const auto worn = p.bag.equip.find(slot);
  if (p.account.empty() || worn == p.bag.equip.end() || p.main.fights->duels.first(p) || ++p.gear.used[slot] < every) return;
  p.gear.used[slot] = 0;
  i64& left = p.bag.dura.try_emplace(slot, DURA_MAX).first->second;
  if (left <= 0) return;
  --left;
  items::note_wear(p, slot);
  tell_bag(p);
  const ItemView item = items::get_item(worn->second);
  const std::string name = item ? item.name : worn->second;
  if (left == 20) p.main.mention(p, phrase("%s e aproape tocit (20/100): repară-l la Fierarul Toma.", name));
  if (left > 0) return;
  p.main.tell(p, phrase("%s s-a tocit de tot: dă doar jumătate din putere. Fierarul Toma îl repară.", name));
  p.recount();
}

i64 incoming(Player& p, i64 damage, const Fighter* from) {
  if (2 * p.hp >= p.max_hp || !ready(p, "straja", from)) return damage;
  act(p, "Straja: lovitură atenuată", "gh");
  return std::max<i64>(1, whole(double(damage) * 0.75));
}

void wounded(Player& p, const Fighter* from) {
  if (p.hp <= 0 || 2 * p.hp >= p.max_hp || !ready(p, "legamant", from)) return;
  const i64 gives = std::max<i64>(1, whole(double(p.max_hp) * 0.05));
  p.heal(gives);
  act(p, phrase("Legământ: +%d viață", gives), "so");
}

void landed(Player& p, const Monster& foe) {
  constexpr i64 BLOWS = 6;
  constexpr double GIVES = 15;  // energy
  Gear& g = p.gear;
  if (!ready(p, "prapad", &foe) || p.main.clock - g.last_hit < 0.8) return;
  if (p.main.clock - g.last_hit > 8) g.hits = 0;
  ++g.hits;
  g.last_hit = p.main.clock;
  if (g.hits < BLOWS || p.energy > ENERGY_MAX - GIVES) return;
  p.energy += GIVES;
  act(p, "Prăpăd: +15 energie", "fo");
}
}  // namespace gear
