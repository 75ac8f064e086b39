#include "game/camps/targets/targets.h"
#include <algorithm>
#include "game/fight/monster/figures.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"

namespace {
constexpr i64 BELOW = 10, ABOVE = 5;  // levels from the attacker's
constexpr size_t SHOWN = 3;
bool near(i64 level, i64 his) { return level >= his - BELOW && level <= his + ABOVE; }
}  // namespace

bool Targets::offered(const Attacker& who, const std::string& key, const std::string& ip, i64 level, i64 shield, i64 now) {
  return level && near(level, who.level) && shield <= now && key != who.key && (who.address.empty() || ip != who.address);
}

Targets::Attacker Targets::Attacker::by(const Player& p) {
  const bool any = p.is_bot() || p.main.args.has("--hotarnoip");
  return {Realm::key(p), any ? "" : p.main.about(p.id).address, p.level};
}
Targets::Targets(Main& main, const Cabinet<Camp>& camps) : game(FigureList(main.files)), tasks(main.tasks), main(main), files(camps) {}

Task<std::shared_ptr<const Targets::Index>> Targets::index(Targets& of) {
  constexpr double AGE = 60, AT_ONCE = 0.03;  // seconds: until it is renewed; that a worker reads, since others need it, too
  struct Renewal {
    Index rows;
    std::vector<size_t> changed;  // those that are still to be read
  };
  if (of.main.clock - of.known_at < AGE) co_return of.known;
  const auto mine = co_await of.renewing.turn();
  if (of.main.clock - of.known_at < AGE) co_return of.known;
  const auto now = co_await of.main.workers.run([folder = of.files.folder, before = of.known] {
    const auto renewal = std::make_shared<Renewal>();
    std::vector<std::string> paths;
    for (const auto& file : folder.files()) paths.push_back(file.string());
    std::sort(paths.begin(), paths.end());
    auto old = before->begin();
    for (auto& path : paths) {
      while (old != before->end() && old->file < path) ++old;
      const u64 stamp = CabinetFolder::stamp(path);
      const bool same = old != before->end() && old->file == path && old->stamp == stamp;
      if (!same) renewal->changed.push_back(renewal->rows.size());
      renewal->rows.push_back(same ? *old : Row{std::move(path), stamp});
    }
    return renewal;
  });
  while (!now->changed.empty()) {
    co_await of.main.workers.run([folder = of.files.folder, now] {
      for (const double began = seconds_now(); !now->changed.empty() && seconds_now() - began < AT_ONCE; now->changed.pop_back()) {
        Row& row = now->rows[now->changed.back()];
        Camp camp;
        const auto file = folder.open(row.file);
        if (!file || !from_value(Value(*file), camp)) continue;
        row.key = camp.key;
        row.ip = camp.ip;
        row.level = camp.published && std::ssize(camp.mobs) >= Camp::LEAST ? camp.level : 0;
        row.shield = camp.shield;
        if (camp.fort && camp.fort->published) row.fortress = camp.fort->level, row.fortress_shield = camp.fort->shield;
      }
      return true;
    });
  }
  of.main.workers.run([old = std::exchange(of.known, std::shared_ptr<const Index>(now, &now->rows))] { return true; });  // letting go of it takes a while, too
  of.known_at = of.main.clock;
  co_return of.known;
}

Task<std::vector<Camp>> Targets::some(Targets& of, Attacker who, bool fortresses) {
  static constexpr size_t TRIED = 30;  // files that are opened for a list
  auto all = co_await index(of);
  const i64 now = of.now();
  const std::vector<std::string> keys = co_await of.main.workers.run([all = std::move(all), who, now, fortresses, chance = Random(fresh_seed())]() mutable {
    std::vector<const Row*> pool;
    for (const Row& r : *all) if (offered(who, r.key, r.ip, fortresses ? r.fortress : r.level, fortresses ? r.fortress_shield : r.shield, now)) pool.push_back(&r);
    std::vector<std::string> keys;
    for (size_t i = 0; i < std::min(pool.size(), size_t(TRIED)); ++i) {
      std::swap(pool[i], pool[size_t(chance.whole(i64(i), std::ssize(pool) - 1))]);
      keys.push_back(pool[i]->key);
    }
    return keys;
  });
  std::vector<Camp> found;
  for (size_t i = 0; i < keys.size() && found.size() < SHOWN; ++i) {
    std::optional<Camp> c = co_await of.files.read(keys[i]);
    if (!c || (fortresses && !c->fort)) continue;
    const i64 level = !fortresses ? c->published && std::ssize(c->mobs) >= Camp::LEAST ? c->level : 0 : c->fort->published ? c->fort->level : 0;
    if (offered(who, c->key, c->ip, level, fortresses ? c->fort->shield : c->shield, now)) found.push_back(std::move(*c));
  }
  co_return found;
}

Task<std::vector<CampChoice>> Targets::camps(Targets& of, Attacker who) {
  const std::vector<Camp> found = co_await some(of, who, false);
  std::vector<CampChoice> all;
  const auto add = [&](const std::string& key, const std::string& owner, i64 level, const std::vector<Guard>& mobs, i64 pay, bool game) {
    all.push_back({key, owner, level, std::ssize(mobs), ::camps::elements_of(mobs), ::camps::kinds_of(mobs), pay, game});
  };
  for (const Camp& c : found) add(c.key, c.owner, c.level, c.mobs, ::camps::pay(c.level, c.power), false);
  for (const auto& [level, variant] : GameCamps::fillers(who.level, found.size())) {
    const CampTarget c = of.game.camp(level, variant);
    add(c.key, c.owner, c.level, c.mobs, whole(double(::camps::pay(c.level, c.power)) * ::camps::GAME_PAY), true);
  }
  co_return all;
}
Task<std::vector<FortressChoice>> Targets::fortresses(Targets& of, Attacker who) {
  const std::vector<Camp> found = co_await some(of, who, true);
  std::vector<FortressChoice> all;
  for (const Camp& c : found) all.push_back({c.key, c.owner, c.fort->level, ::camps::fortress_pay(c.fort->level, c.fort->power), false});
  for (const i64 level : GameCamps::fortress_fillers(who.level, found.size())) {
    const FortressTarget f = of.game.fortress(level);
    all.push_back({f.key, f.owner, f.level, whole(double(::camps::fortress_pay(f.level, f.power)) * ::camps::GAME_PAY), true});
  }
  co_return all;
}

Task<std::optional<CampTarget>> Targets::camp(Targets& of, std::string key) {
  if (key.starts_with("g:")) co_return of.game.camp(key);
  std::optional<Camp> c = co_await of.files.read(key);
  if (!c || !c->published) co_return std::nullopt;
  c->count_tribute(of.now());
  CampTarget t{.key = c->key, .owner = c->owner, .level = c->level, .power = c->power, .layout = c->layout, .mobs = c->mobs};
  t.camp = std::move(*c);
  co_return t;
}
Task<std::optional<FortressTarget>> Targets::fortress(Targets& of, std::string key) {
  if (key.starts_with("fg:")) co_return of.game.fortress(key);
  std::optional<Camp> c = co_await of.files.read(key);
  if (!c || !c->fort || !c->fort->published) co_return std::nullopt;
  const Fortress& f = *c->fort;
  FortressTarget t{.key = c->key, .owner = c->owner, .level = f.level, .power = f.power};
  for (size_t i = 0; i < Fortress::GATES; ++i) t.gates[i] = {.key = c->key, .owner = c->owner, .level = ::camps::level_of(f.mobs[i]), .power = ::camps::power(f.mobs[i]), .layout = f.gates[i], .mobs = f.mobs[i]};
  t.camp = std::move(*c);
  co_return t;
}
