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
  return level && near(level, who.level) && !Camp::shield_left(shield, now) && key != who.key && (who.address.empty() || ip != who.address);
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
        row.level = camp.open_level(false);
        row.fortress = camp.open_level(true);
        row.shield = camp.shield;
        if (camp.fort) row.fortress_shield = camp.fort->shield;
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
    for (const Row& r : *all) {
      const i64 level = fortresses ? r.fortress : r.level, shield = fortresses ? r.fortress_shield : r.shield;
      if (offered(who, r.key, r.ip, level, shield, now)) pool.push_back(&r);
    }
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
    const i64 level = c ? c->open_level(fortresses) : 0;  // it may have changed since
    if (level && offered(who, c->key, c->ip, level, fortresses ? c->fort->shield : c->shield, now)) found.push_back(std::move(*c));
  }
  co_return found;
}

Task<std::vector<CampChoice>> Targets::camps(Targets& of, Attacker who) {
  std::vector<Camp> found = co_await some(of, who, false);
  std::vector<CampTarget> all;
  for (Camp& c : found) all.push_back(CampTarget::of(std::move(c)));
  for (const auto& [level, variant] : GameCamps::fillers(who.level, all.size())) all.push_back(of.game.camp(level, variant));
  std::vector<CampChoice> choices;
  for (const CampTarget& c : all) {
    const i64 pays = ::camps::paid(::camps::pay(c.level, c.power), c.game);
    choices.push_back({c.key, c.owner, c.level, std::ssize(c.mobs), ::camps::elements_of(c.mobs), ::camps::kinds_of(c.mobs), pays, c.game});
  }
  co_return choices;
}
Task<std::vector<FortressChoice>> Targets::fortresses(Targets& of, Attacker who) {
  std::vector<Camp> found = co_await some(of, who, true);
  std::vector<FortressTarget> all;
  for (Camp& c : found) all.push_back(FortressTarget::of(std::move(c)));
  for (const i64 level : GameCamps::fortress_fillers(who.level, all.size())) all.push_back(of.game.fortress(level));
  std::vector<FortressChoice> choices;
  for (const FortressTarget& f : all) {
    const i64 pays = ::camps::paid(::camps::fortress_pay(f.level, f.power), f.game);
    choices.push_back({f.key, f.owner, f.level, pays, f.game});
  }
  co_return choices;
}

Task<std::optional<CampTarget>> Targets::camp(Targets& of, std::string key) {
  if (key.starts_with("g:")) co_return of.game.camp(key);
  std::optional<Camp> c = co_await of.files.read(key);
  if (!c || !c->published) co_return std::nullopt;
  c->count_tribute(of.now());
  co_return CampTarget::of(std::move(*c));
}
Task<std::optional<FortressTarget>> Targets::fortress(Targets& of, std::string key) {
  if (key.starts_with("fg:")) co_return of.game.fortress(key);
  std::optional<Camp> c = co_await of.files.read(key);
  if (!c || !c->fort || !c->fort->published) co_return std::nullopt;
  co_return FortressTarget::of(std::move(*c));
}
