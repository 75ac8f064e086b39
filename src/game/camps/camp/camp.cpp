#include "game/camps/camp/camp.h"
#include "game/camps/herd/gear.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"
#include "game/things/owed.h"

Owned Owned::by(const Player& p) {
  return {Realm::key(p), p.label, p.is_bot() ? "" : p.main.about(p.id).address, p.level, p.pockets.find<Herd>() ? *p.pockets.find<Herd>() : Herd()};
}

namespace camps {
i64 cost(const Caught& c) { return nearest(double(c.level) * (1 + 0.5 * double(c.strong)) * (1 + 0.2 * double(c.stars - 1))) + (c.role.empty() ? 0 : 8); }
i64 spent(const std::vector<Guard>& mobs) {
  i64 all = 0;
  for (const Guard& g : mobs) all += cost(g.who);
  return all;
}
i64 power(const std::vector<Guard>& mobs) {
  i64 all = spent(mobs);
  for (const Guard& g : mobs) all += beast_gear::Worn(g.who).power();
  return all;
}
i64 level_of(const std::vector<Guard>& mobs) {
  i64 all = 0;
  for (const Guard& g : mobs) all += g.who.level;
  return mobs.empty() ? 1 : nearest(double(all) / double(mobs.size()));
}
i64 pay(i64 level, i64 power) { return nearest(700.0 * double(level) * clamp(double(power) / double(budget(level)), 0.5, 2.0)); }

std::vector<Guard> guards(const Layout& layout, const Herd& herd) {
  std::vector<Guard> all;
  for (const Piece& piece : layout)
    if (const Caught* c = piece.what == "m" ? herd.find(piece.id) : nullptr) all.push_back({c->fighting(), piece.x, piece.z});
  return all;
}
std::set<i64> busy(const Layout& layout) {
  std::set<i64> all;
  for (const Piece& piece : layout) if (piece.what == "m") all.insert(piece.id);
  return all;
}
std::set<i64> busy(const Camp& camp) {
  std::set<i64> all = busy(camp.layout);
  if (camp.fort) for (const Layout& gate : camp.fort->gates) all.merge(busy(gate));
  return all;
}

i64 most(std::string_view what) { return what == "m" ? 14 : what == "w" ? 16 : what == "c" ? 4 : what == "d" ? 12 : 0; }
dvec2 on_grid(dvec2 at) {
  constexpr double INNER = 18;
  return glm::floor(2.0 * glm::clamp(at, -INNER, INNER) + 0.5) / 2.0;
}
bool free(std::string_view what, dvec2 at) {
  return glm::distance(at, raid::HEART) >= (what == "w" ? WALL_CLEAR : CLEAR) && glm::distance(at, raid::ENTRY) >= CLEAR;
}
std::vector<Built> walls(const Layout& layout, dvec3 origin) {
  std::vector<Built> all;
  for (const Piece& p : layout) if (p.what == "w") all.push_back(raid::wall(origin, {p.x, p.z}, p.turn, p.style == 1));
  return all;
}

Clean clean(const Layout& raw, const Herd& herd, i64 level) {
  std::map<std::string, i64> count;
  std::set<i64> placed;
  i64 used = 0;
  Clean out;
  for (Piece p : raw) {
    if (!most(p.what) || !std::isfinite(p.x) || !std::isfinite(p.z)) continue;
    const dvec2 at = on_grid({p.x, p.z});
    p.x = at.x, p.z = at.y;
    if (!free(p.what, at)) {
      out.why = "Lângă Inimă și la intrare trebuie să rămână loc liber.";
      continue;
    }
    if (count[p.what] >= most(p.what)) {
      out.why = phrase("Ai pus prea multe de un fel (cel mult %d).", most(p.what));
      continue;
    }
    if (p.what == "m") {
      const Caught* c = herd.find(p.id);
      if (!herd.owns(p.id) || placed.contains(p.id)) continue;
      const i64 price = c ? cost(c->fighting()) : 0;
      if (used + price > budget(level)) {
        out.why = phrase("Nu mai ajunge puterea taberei (%d / %d).", used, budget(level));
        continue;
      }
      used += price;
      placed.insert(p.id);
    }
    ++count[p.what];
    out.layout.push_back(p);
  }
  return out;
}

bool hand_over(const Camp& from, Herd& to, i64 level, std::string& grown) {
  bool changed = false;
  for (Caught& c : to.all) {
    const std::string id = std::to_string(c.id);
    const auto xp = from.xp.find(id);
    if (const i64 points = xp == from.xp.end() ? 0 : Owed{xp->second, c.taught}.take()) {
      if (c.grow(points, level) > 0) grown += phrase("%s%s (nv. %d)", grown.empty() ? "" : ", ", c.name(), c.level);
      changed = true;
    }
    const auto wear = from.wear.find(id);
    if (wear == from.wear.end()) continue;
    for (const auto& [slot, all] : wear->second) {
      const i64 points = Owed{all, c.scratched[slot]}.take();
      if (points && c.worn.contains(slot)) c.left[slot] = std::max<i64>(0, beast_gear::left(c, slot) - points);
      changed |= points > 0;
    }
  }
  return changed;
}
}  // namespace camps

void Camp::count_tribute(i64 now) {
  const i64 last = std::exchange(t, now);
  if (!published) return;
  const i64 full = camps::tribute_full(level, power);
  vault = std::min(full, vault + whole(double(full) * clamp(double(now - (last ? last : now)) / (12 * 3600), 0, 1)));
}
i64 Camp::open_level(bool fortress) const {
  if (fortress) return fort && fort->published ? fort->level : 0;
  return published && std::ssize(mobs) >= LEAST ? level : 0;
}
bool Camp::publish(bool fortress) {
  const auto defended = [](const std::vector<Guard>& all) { return std::ssize(all) >= LEAST; };
  if (fortress) return fort && (fort->published = std::all_of(fort->mobs.begin(), fort->mobs.end(), defended));
  return published = defended(mobs);
}
i64 Camp::take_vault(i64 had) {
  Owed::raise(paid, had);
  return paid += std::exchange(vault, 0) + std::exchange(held, 0);
}

namespace {
/// What he has no room for any more leaves the layout; else it stays as it is. True: one that is still his did.
bool fit(Layout& layout, const Owned& by) {
  Layout clean = camps::clean(layout, by.herd, by.level).layout;
  const std::set<i64> before = camps::busy(layout), left = camps::busy(clean);
  if (left.size() >= before.size()) return false;
  layout = std::move(clean);
  return std::any_of(before.begin(), before.end(), [&](i64 id) { return by.herd.find(id) && !left.contains(id); });
}
/// Books by monsters hold only his, and know at least what these have had: the file may be older than he is.
template <class Book, class Raise> void keep_book(Book& book, const Herd& herd, Raise raise) {
  std::erase_if(book, [&](const auto& row) { return !herd.owns(to_whole(row.first)); });
  for (const Caught& c : herd.all) raise(c, std::to_string(c.id));
}
template <class Entry> std::vector<Entry> put_first(std::vector<Entry>& log, Entry now) {
  constexpr size_t KEPT = 10;
  log.insert(log.begin(), std::move(now));
  std::vector<Entry> gone;
  while (log.size() > KEPT) gone.push_back(std::move(log.back())), log.pop_back();
  return gone;
}
}  // namespace

bool Camp::refresh(const Owned& by, i64 now) {
  owner = by.label;
  key = by.key;
  if (!by.address.empty()) ip = by.address;
  keep_book(xp, by.herd, [&](const Caught& c, const std::string& id) { if (c.taught) Owed::raise(xp[id], c.taught); });
  keep_book(wear, by.herd, [&](const Caught& c, const std::string& id) { for (auto& [slot, had] : c.scratched) Owed::raise(wear[id][slot], had); });
  bool outgrown = fit(layout, by);
  if (fort) for (Layout& gate : fort->gates) outgrown |= fit(gate, by);
  weigh(by);
  count_tribute(now);
  return outgrown;
}
void Camp::weigh(const Owned& by) {
  mobs = camps::guards(layout, by.herd);
  power = camps::power(mobs);
  level = camps::level_of(mobs);
  published &= std::ssize(mobs) >= LEAST;
  if (!fort && by.level >= Fortress::LEVEL) fort.emplace();
  if (!fort) return;
  i64 levels = 0;
  fort->power = 0;
  fort->open = by.level >= Fortress::LEVEL && published;
  for (size_t i = 0; i < Fortress::GATES; ++i) {
    const auto& guards = fort->mobs[i] = camps::guards(fort->gates[i], by.herd);
    levels += camps::level_of(guards);
    fort->power += camps::power(guards);
    fort->published &= std::ssize(guards) >= LEAST;
  }
  fort->level = nearest(double(levels) / double(Fortress::GATES));
}

std::string Camp::set(const Owned& by, const Layout& wish, i64 now) {
  refresh(by, now);
  const camps::Clean clean = camps::clean(wish, by.herd, by.level);
  const bool changed = clean.layout != layout;
  layout = clean.layout;
  published &= !changed;
  weigh(by);
  if (!clean.why.empty()) return clean.why;
  if (std::ssize(mobs) < LEAST) return phrase("Tabăra a fost salvată. Mai pune monștri: cel puțin %d.", LEAST);
  return changed ? "Tabăra a fost salvată. Încearc-o tu ca s-o publici." : "";
}

std::string Camp::set_gate(const Owned& by, i64 gate, const Layout& wish, i64 now) {
  if (gate < 0 || gate >= i64(Fortress::GATES)) return {};
  refresh(by, now);
  if (!fort || !fort->open) return phrase("Cetatea se deschide la nivelul %d, după ce ți-ai publicat tabăra.", Fortress::LEVEL);
  Herd free = by.herd;  // one stands at one gate alone
  for (size_t i = 0; i < Fortress::GATES; ++i) {
    if (i64(i) == gate) continue;
    const std::set<i64> taken = camps::busy(fort->gates[i]);
    std::erase_if(free.all, [&](const Caught& c) { return taken.contains(c.id); });
  }
  camps::Clean clean = camps::clean(wish, free, by.level);
  Layout& layout = fort->gates[size_t(gate)];
  const bool changed = clean.layout != layout;
  layout = std::move(clean.layout);
  fort->published &= !changed;
  weigh(by);
  if (!clean.why.empty()) return clean.why;
  return changed ? phrase("Poarta %d a fost salvată. Încearcă-ți cetatea ca s-o publici.", gate + 1) : phrase("Poarta %d a fost salvată.", gate + 1);
}

bool Camp::gains(const Often& often, std::string_view attacker, i64 now) {
  const std::string account(attacker.substr(0, attacker.find('#')));
  std::erase_if(gained, [&](const Gain& g) { return std::abs(now - g.t) >= REPEAT; });
  i64 his = 0, all = 0;
  for (const Gain& g : gained) if (g.how == often.how) ++all, his += g.by == account;
  if (his >= often.of_one || all >= often.of_all) return false;
  gained.push_back({often.how, account, now});
  return true;
}
void Camp::wear_down(const std::vector<Guard>& all, i64 points) {
  for (const Guard& g : all)
    for (const auto& [slot, id] : g.who.worn) if (!id.empty()) wear[std::to_string(g.who.id)][slot] += points;
}
i64 Camp::left(const Guard& g, const std::string& slot) const {
  const auto book = wear.find(std::to_string(g.who.id));
  const auto all = book == wear.end() ? 0 : book->second.contains(slot) ? book->second.at(slot) : 0;
  const auto known = g.who.scratched.find(slot);
  i64 had = known == g.who.scratched.end() ? 0 : known->second;
  return std::max<i64>(0, beast_gear::left(g.who, slot) - Owed{all, had}.take());
}

std::string CampAttack::said() const {
  if (band) return broke ? phrase("Ceata lui %s ți-a spart tabăra", who) : phrase("Ceata lui %s a fost respinsă", who);
  return broke ? phrase("%s ți-a spart tabăra și a luat %s kreds", who, std::to_string(loot)) : phrase("%s a atacat și a pierdut", who);
}
std::string FortressAttack::said() const { return broke ? phrase("%s ți-a spart cetatea", who) : phrase("%s a fost respins", who); }

std::vector<i64> Camp::note(CampAttack a) {
  std::vector<i64> replays;
  for (const CampAttack& gone : put_first(log, std::move(a))) if (gone.replay > 0) replays.push_back(gone.replay);
  return replays;
}
std::vector<i64> Camp::note(FortressAttack a) {
  if (!fort) fort.emplace();
  std::vector<i64> replays;
  for (const FortressAttack& gone : put_first(fort->log, std::move(a))) replays.insert(replays.end(), gone.replays.begin(), gone.replays.end());
  return replays;
}
