#include "game/camps/camp/camp.h"
#include "game/camps/herd/gear.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"

Owned Owned::by(const Player& p) {
  return {Realm::key(p), p.label, p.is_bot() ? "" : p.main.about(p.id).address, p.level, p.pockets.find<Herd>() ? *p.pockets.find<Herd>() : Herd()};
}

namespace camps {
i64 cost(const Caught& c) { return nearest(double(c.level) * (1 + 0.5 * double(c.strong)) * (1 + 0.2 * double(c.stars - 1))) + (c.awake() ? 8 : 0); }
i64 spent(const std::vector<Guard>& mobs) {
  i64 all = 0;
  for (const Guard& g : mobs) all += cost(g.who);
  return all;
}
i64 pay(i64 level, i64 power) { return nearest(700.0 * double(level) * clamp(double(power) / double(budget(level)), 0.5, 2.0)); }

std::vector<Guard> guards(const std::vector<Piece>& layout, const Herd& herd) {
  std::vector<Guard> all;
  for (const Piece& piece : layout)
    if (const Caught* c = piece.what == "m" ? herd.find(piece.id) : nullptr) {
      all.push_back({*c, piece.x, piece.z});
      all.back().who.role = c->working();
    }
  return all;
}
std::set<i64> busy(const std::vector<Piece>& layout) {
  std::set<i64> all;
  for (const Piece& piece : layout) if (piece.what == "m") all.insert(piece.id);
  return all;
}

Clean clean(const std::vector<Piece>& raw, const Herd& herd, i64 level) {
  constexpr double INNER = 18, CLEAR = 3;
  constexpr dvec2 HEART{0, 14}, ENTRY{0, -18.5};
  const std::map<std::string_view, i64> most{{"m", 14}, {"w", 16}, {"c", 4}, {"d", 12}};
  std::map<std::string_view, i64> count;
  std::set<i64> placed;
  i64 used = 0;
  Clean out;
  const auto snapped = [](double v) { return std::floor(2 * clamp(v, -INNER, INNER) + 0.5) / 2; };
  for (Piece p : raw) {
    const auto kind = most.find(p.what);
    if (kind == most.end()) continue;
    p.x = snapped(p.x);
    p.z = snapped(p.z);
    const dvec2 at(p.x, p.z);
    if (glm::distance(at, HEART) < CLEAR + (p.what == "w") || glm::distance(at, ENTRY) < CLEAR) {
      out.why = "Lângă Inimă și la intrare trebuie să rămână loc liber.";
      continue;
    }
    if (count[kind->first] >= kind->second) {
      out.why = phrase("Ai pus prea multe de un fel (cel mult %d).", kind->second);
      continue;
    }
    if (p.what == "m") {
      const Caught* c = herd.find(p.id);
      if (!c || placed.contains(p.id)) continue;
      if (used + cost(*c) > budget(level)) {
        out.why = phrase("Nu mai ajunge puterea taberei (%d / %d).", used, budget(level));
        continue;
      }
      used += cost(*c);
      placed.insert(p.id);
    }
    ++count[kind->first];
    out.layout.push_back(p);
  }
  return out;
}

bool hand_over(const Camp& from, Herd& to, i64 level, std::string& grown) {
  bool changed = false;
  for (Caught& c : to.all) {
    const std::string id = std::to_string(c.id);
    if (const auto xp = from.xp.find(id); xp != from.xp.end() && xp->second > c.taught) {
      if (c.grow(xp->second - c.taught, level) > 0) grown += phrase("%s%s (nv. %d)", grown.empty() ? "" : ", ", c.name(), c.level);
      c.taught = xp->second;
      changed = true;
    }
    const auto wear = from.wear.find(id);
    if (wear == from.wear.end()) continue;
    for (const auto& [slot, all] : wear->second) {
      i64& had = c.scratched[slot];
      if (all <= had) continue;
      if (c.worn.contains(slot)) c.left[slot] = std::max<i64>(0, beast_gear::left(c, slot) - (all - had));
      had = all;
      changed = true;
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
i64 Camp::take_vault(i64 had) { return paid = std::max(paid, had) + std::exchange(vault, 0) + std::exchange(held, 0); }

void Camp::refresh(const Owned& by, i64 now) {
  owner = by.label;
  key = by.key;
  if (!by.address.empty()) ip = by.address;
  const auto clean = camps::clean(layout, by.herd, by.level).layout;
  if (camps::busy(clean).size() < camps::busy(layout).size()) layout = clean;
  mobs = camps::guards(layout, by.herd);
  power = camps::spent(mobs);
  i64 levels = 0;
  for (const Guard& g : mobs) {
    power += beast_gear::power(g.who);
    levels += g.who.level;
  }
  level = mobs.empty() ? 1 : nearest(double(levels) / double(mobs.size()));
  published &= std::ssize(mobs) >= LEAST;
  count_tribute(now);
}

std::string Camp::set(const Owned& by, const std::vector<Piece>& wish, i64 now) {
  const camps::Clean clean = camps::clean(wish, by.herd, by.level);
  const bool changed = clean.layout != layout;
  layout = clean.layout;
  published &= !changed;
  refresh(by, now);
  if (!clean.why.empty()) return clean.why;
  if (std::ssize(mobs) < LEAST) return phrase("Tabăra a fost salvată. Mai pune monștri: cel puțin %d.", LEAST);
  return changed ? "Tabăra a fost salvată. Încearc-o tu ca s-o publici." : "";
}
