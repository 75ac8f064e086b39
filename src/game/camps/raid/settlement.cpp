#include "game/camps/raid/settlement.h"
#include "engine/base/text.h"
#include "game/people/player/progression.h"

RaidTarget RaidTarget::of(CampTarget c) {
  RaidTarget t{.key = c.key, .owner = c.owner, .game = c.game, .level = c.level, .power = c.power};
  t.record = std::move(c.camp);
  t.camps.push_back(std::move(c));
  return t;
}
RaidTarget RaidTarget::of(FortressTarget f) {
  RaidTarget t{.key = f.key, .owner = f.owner, .game = f.game, .fort = true, .level = f.level, .power = f.power};
  t.record = std::move(f.camp);
  for (CampTarget& gate : f.gates) t.camps.push_back(std::move(gate));
  return t;
}
RaidTarget RaidTarget::own(Camp c, bool fort) {
  RaidTarget t = fort ? of(FortressTarget::of(std::move(c))) : of(CampTarget::of(std::move(c)));
  t.proof = true;
  t.pays = false;
  return t;
}

std::string RaidTarget::title() const { return game ? owner : fort ? phrase("cetatea lui %s", owner) : phrase("tabăra lui %s", owner); }
i64 RaidTarget::pay() const {
  return camps::paid(fort ? camps::fortress_pay(level, power) : camps::pay(level, power), game);
}
i64 RaidTarget::monsters() const {
  i64 all = 0;
  for (const CampTarget& c : camps) all += std::ssize(c.mobs);
  return all;
}
std::optional<bool> RaidTarget::decided(const std::vector<bool>& broken) const {
  const i64 all = fort ? i64(Fortress::GATES) : 1, won = std::count(broken.begin(), broken.end(), true), lost = std::ssize(broken) - won;
  if (won >= need()) return true;
  if (lost > all - need()) return false;
  return {};
}

void RaidReport::draw_prizes(double seals, double scrolls) {
  seal = seals < (fort ? 0.3 : 0.15);
  scroll = scrolls < (fort ? 0.2 : 0.1);
}
Reward RaidReport::reward(i64 loot) const {
  Reward r{.xp = progression::mob_xp(level, 1) * ((fort ? 10 : 6) + monsters), .kreds = pay + loot, .level = level};
  if (seal) r.mats.push_back({"pecete", 1});
  if (scroll) r.mats.push_back({"sul_rol", 1});
  return r;
}
std::string RaidReport::said() const {
  const char* prizes = seal && scroll ? "o Pecete de hotar și un Sul de rol" : seal ? "o Pecete de hotar" : "un Sul de rol";
  return seal || scroll ? phrase("Ai spart %s și ai primit %s.", title, prizes) : phrase("Ai spart %s.", title);
}

namespace raid {
bool pays(const Map& won, const std::string& key, i64 now, std::string_view address, std::string_view camps_address) {
  if (!address.empty() && address == camps_address) return false;
  const Value& last = won[key];
  return last.none() || std::abs(now - last.whole()) >= Camp::REPEAT;
}
void remember(Map& won, const std::string& key, i64 now) {
  won[key] = now;
  Map kept;
  for (const auto& [camp, at] : won) if (std::abs(now - at.whole()) <= Camp::REPEAT) kept[camp] = at;
  won = std::move(kept);
}

i64 suffer(Camp& c, const RaidReport& r, const std::vector<Guard>& who, i64 now) {
  constexpr double SHARE = 0.1;
  c.wear_down(who, r.won ? Camp::WEAR_BROKE : Camp::WEAR_HELD);
  c.earned(who, r.won ? Camp::BROKE : Camp::HELD);
  if (!r.won) {
    c.held += whole(SHARE * double(r.pay));
    return 0;
  }
  if (r.fort) {
    if (!c.fort) c.fort.emplace();
    c.fort->shield = now + Camp::SHIELD;
    return 0;
  }
  c.count_tribute(std::max(now, c.t));  // it may hear of a raid late
  const i64 vault = whole(SHARE * double(c.vault)), held = whole(SHARE * double(c.held));
  c.vault -= vault;
  c.held -= held;
  c.shield = now + Camp::SHIELD;
  return vault + held;
}

i64 bearer(const std::vector<Guard>& all) {
  for (i64 i = std::ssize(all); i-- > 0;) if (duties::of(all[size_t(i)].who.role) == Duty::SCUTIER) return i;
  return -1;
}

std::string lost(const RaidTarget& t, std::string_view why) {
  if (t.proof && t.fort) return phrase("Nu ai spart %d porți din %d. Ca s-o publici, trebuie s-o treci tu întâi.", t.need(), Fortress::GATES);
  if (t.proof) return "Nu ți-ai spart Inima taberei. Ca s-o publici, trebuie s-o treci tu întâi.";
  if (why == "fell") return phrase("Ai căzut în %s.", t.title());
  if (why == "left") return phrase("Ai părăsit %s.", t.title());
  if (why == "gone") return phrase("%s: atacul s-a încheiat.", t.title());
  return t.fort ? phrase("%s a rezistat: n-ai spart destule porți.", t.title()) : phrase("Timpul s-a terminat: %s a rezistat.", t.title());
}
}  // namespace raid
