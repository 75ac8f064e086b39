#include "game/camps/herd/care.h"
#include "game/people/player/flags.h"
#include "game/people/player/player.h"
#include "game/things/items/price.h"

static Herd& herd_of(Player& p) { return p.pockets.of<Herd>(); }

namespace care {
Said release(Player& p, i64 id) {
  Caught* c = herd_of(p).find(id);
  if (!c) return {};
  if (const std::string why = beast_gear::take_all(p, *c); !why.empty()) return {why};
  const std::string name = c->name();
  std::erase_if(herd_of(p).all, [&](const Caught& one) { return one.id == id; });
  return {phrase("Ai eliberat %s.", name), true};
}
Said put(Player& p, i64 n) {
  Caught* c = herd_of(p).find(n / 1000);
  return c && n >= 0 ? beast_gear::put(p, *c, n % 1000) : Said();
}
Said take(Player& p, i64 n) {
  Caught* c = herd_of(p).find(n / 10);
  return c && n >= 0 ? beast_gear::take(p, *c, n % 10) : Said();
}

Said set_duty(Player& p, i64 n) {
  const i64 id = n / 10, duty = n % 10;
  Caught* c = herd_of(p).find(id);
  if (!c || duty < 0 || duty >= std::ssize(DUTIES)) return {};
  const std::string title(duties::title(Duty(duty), kind_of(c->kind)));
  if (c->duty() == Duty(duty)) return {phrase("%s e deja %s.", c->name(), title)};
  if (!Price{.mats = {{"sul_rol", 1}}}.take(p)) return {"Nu ai niciun Sul de rol. Îl găsești la Hotarnic."};
  c->role = DUTIES[duty].key;
  if (c->awake()) return {phrase("%s e acum %s.", c->name(), title), true};
  return {phrase("%s e acum %s. Rolul se trezește la %d stele.", c->name(), title, c->wakes()), true};
}

Said merge(Player& p, i64 id, const std::set<i64>& busy) {
  Herd& herd = herd_of(p);
  Caught* one = herd.find(id);
  if (!one) return {};
  if (one->stars >= Herd::STARS) return {phrase("%s are deja %d stele, cât se poate.", one->name(), Herd::STARS)};
  const std::vector<i64> gone = herd.fodder(*one, busy);
  if (gone.empty()) return {"Îți trebuie încă doi de același fel, care nu sunt în tabără și nu poartă nimic."};
  const bool slept = !one->awake();
  ++one->stars;
  for (const i64 other : gone) one->level = std::max(one->level, herd.find(other)->level);
  one->points = std::min(one->points, herd::need(one->level));
  std::string text = phrase("%s are acum %d stele (nv. %d).", one->name(), one->stars, one->level);
  if (slept && one->awake()) {
    const auto role = duties::title(one->duty(), kind_of(one->kind));
    text = phrase("%s are acum %d stele (nv. %d). Rolul de %s s-a trezit.", one->name(), one->stars, one->level, role);
  }
  std::erase_if(herd.all, [&](const Caught& c) { return c.id == gone[0] || c.id == gone[1]; });
  return {text, true};
}

Said buy_scroll(Player& p) {
  if (!Price{.kreds = herd::SCROLL}.take(p)) return {phrase("Un Sul de rol costă %d kreds.", herd::SCROLL)};
  items::put(p, {{"sul_rol", 1}});
  return {"Ai cumpărat un Sul de rol.", true};
}

std::vector<i64> first_ones(const Player& p) {
  const Flags* flags = p.pockets.find<Flags>();
  const Herd* herd = p.pockets.find<Herd>();
  std::vector<i64> all;
  if (!flags || !herd) return all;
  for (const Value& id : flags->all["hot_start_ids"].list()) if (herd->find(id.whole())) all.push_back(id.whole());
  return all;
}
Layout first_camp(const std::vector<i64>& monsters) {
  Layout all{
      {"w", 0, -8, -8}, {"w", 0, 8, -8}, {"w", 0, -12, 2, 1}, {"w", 0, 12, 2, 1}, {"w", 0, -5, 8.5}, {"w", 0, 5, 8.5},
      {"c", 0, -2.5, -12}, {"c", 0, 2.5, -12},
      {"d", 0, -16, -14}, {"d", 0, 16, -14}, {"d", 0, -7, 12.5, 0, 0, 2}, {"d", 0, 7, 12.5, 0, 0, 2}, {"d", 0, -16, 15, 0, 0, 6}, {"d", 0, 16, 15, 0, 0, 6},
  };
  constexpr dvec2 SPOTS[] = {{-4, -4}, {4, -4}, {-8.5, -1.5}, {8.5, -1.5}, {0, -0.5}, {-6, 4}, {6, 4}, {0, 5}, {-3, 10.5}, {3, 10.5}};
  for (size_t i = 0; i < std::min(monsters.size(), std::size(SPOTS)); ++i) all.push_back({"m", monsters[i], SPOTS[i].x, SPOTS[i].y});
  return all;
}
Layout first_gate(const std::vector<i64>& monsters, size_t gate) {
  Layout all{{"w", 0, -7, 2, 1}, {"w", 0, 7, 2, 1}, {"c", 0, 0, -10}, {"d", 0, -16, -14}, {"d", 0, 16, -14}};
  constexpr dvec2 SPOTS[] = {{-5, -3}, {5, -3}, {-3, 7}, {3, 7}};
  for (size_t i = 0; i < std::size(SPOTS); ++i) all.push_back({"m", monsters[4 * gate + i], SPOTS[i].x, SPOTS[i].y});
  return all;
}
}  // namespace care
