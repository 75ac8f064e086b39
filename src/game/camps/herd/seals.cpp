#include "game/camps/herd/seals.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/camps/herd/effects.h"
#include "game/camps/herd/herds.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/things/items/price.h"
#include "game/things/requests/requests.h"

namespace {
const Switch SWITCH{"--hotarcatch=1", "each monster with a seal is caught"};
}  // namespace

Seals::Seals(Main& main) : main(main) {
  main.services.need<Requests>().on("seal", [this](Player& p, i64 n) { return lay(p, n); });
  main.fights->monster_fell.add([this](Monster& m, Player* by) { fell(m, by, this->main.chance.real()); });
}

std::string Seals::lay(Player& p, i64 number) {
  if (p.level < Herd::LEVEL) return phrase("Pecețile de hotar se folosesc de la nivelul %d.", Herd::LEVEL);
  if (number < 0 || number >= std::ssize(main.monsters)) return {};
  const Monster& m = main.monsters[size_t(number)];
  if (!m.alive()) return {};
  if (m.rank >= Kind::CHIEF) return "Căpeteniile nu se pot prinde.";
  if (const std::string why = herd::unsealable(*m.kind); !why.empty()) return why;
  if (m.owner || m.chief) return "Pe acesta nu se poate pune pecete.";
  if (distance(m.position(), p.position()) > REACH) return "Ești prea departe ca să pui pecetea.";
  if (p.pockets.of<Herd>().full()) return phrase("Ocolul tău e plin (%d). Eliberează un monstru întâi.", Herd::MOST);
  if (p.bag.held("pecete") < 1) return "Nu ai nicio Pecete de hotar. O găsești la negustor.";
  const auto holds = [&](i64 on_which, const Seal& s) {
    const Monster& sealed = main.monsters[size_t(on_which)];
    return s.whose && s.until > main.clock && sealed.alive() && sealed.lives == s.life;
  };
  const auto there = on.find(number);
  if (there != on.end() && holds(number, there->second)) return there->second.whose.get() == &p ? "" : "Monstrul are deja o pecete.";
  for (const auto& [other, seal] : on)
    if (seal.whose.get() == &p && holds(other, seal)) return phrase("Ai deja o pecete pusă (%s).", main.monsters[size_t(other)].title());
  const Price price{.kreds = herd::seal_cost(m.level), .mats = {{"pecete", 1}}};
  if (!price.take(p)) return phrase("Pecetea pe %s (nv. %d) cere %d kreds.", m.title(), m.level, price.kreds);
  on[number] = {p, m.lives, main.clock + HOLDS};
  main.characters->save(p);
  show(p, SealLaid{number, m.lives, HOLDS});
  return phrase("Pecete pusă pe %s: ai %d de secunde să-l dobori.", m.title(), whole(HOLDS));
}

void Seals::fell(Monster& m, const Player* by, double draw) {
  constexpr double CHANCE[] = {0.10, 0.06};  // by rank
  const auto sealed = on.extract(m.number);
  if (!sealed) return;
  const Seal& seal = sealed.mapped();
  if (seal.life + 1 != m.lives || !seal.whose || main.clock > seal.until) return;
  Player& p = *seal.whose;
  const Contributors::Share* share = m.contributors.of(p);
  if (by != &p && (!share || double(share->damage) < SHARE * double(m.max_hp)))
    return main.tell(p, phrase("Pecetea s-a rupt: %s a căzut de altă mână.", m.title()));
  if (p.pockets.of<Herd>().full()) return main.tell(p, phrase("Ocolul tău e plin: %s n-a avut unde să meargă.", m.title()));
  if (draw >= main.args.real("--hotarcatch=", CHANCE[m.rank])) {
    show(p, SealBroken{m.number, false, m.position()});
    return main.tell(p, phrase("Pecetea s-a rupt: %s a scăpat.", m.title()));
  }
  const char* role = m.duty == Duty::NONE ? "" : duties::row(m.duty).key;
  main.services.need<Herds>().add(p, {.kind = m.kind->key, .level = m.level, .role = role, .strong = m.rank});
  show(p, SealBroken{m.number, true, m.position(), m.kind->key, m.level});
  main.tell(p, phrase("Ai prins: %s (nv. %d)! E acum în Ocolul tău.", m.title(), m.level));
  main.characters->save(p);
  if (main.args.has("--shotlog")) {
    const std::vector<Caught>& all = p.pockets.of<Herd>().all;
    say("HOTAR caught %s lv %d duty %s by %s (%d in ocol)", m.kind->key, m.level, all.back().role, p.label, all.size());
  }
}
