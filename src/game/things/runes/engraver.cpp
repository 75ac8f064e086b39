#include "game/things/runes/engraver.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/door/door.h"
#include "game/fight/hybrids/hybrids.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/items/price.h"
#include "game/things/items/stats.h"
#include "game/things/loot/loot.h"
#include "game/things/requests/requests.h"
#include "game/things/runes/runes.h"
#include "game/things/smith/memory.h"

namespace {
constexpr double NEAR_CRYPT = 90, OLD_GROUND = 2.5;  // metres; how much oftener old runes fall there
constexpr std::string_view NIGHT_FOLK[] = {"ro_moroi", "ro_strigoi", "ro_iele", "ro_varcolac", "ro_strigoi_voievod", "ro_murgila", "ro_miezila"};

std::string& weapon(Player& p) { return p.bag.equip["weapon"]; }
i64 level_of(const Player& p) { return items::level(p.bag.worn("weapon")); }

const char* comes_from(const runes::Engraving& sign) {
  if (sign.chip()) return "Cipurile cad în Cybercity, din rupturile neon și din meteoriți.";
  if (engraver::is_far(sign.key)) return "Runele Lunii și Soarelui cad din monștrii Ținutului Nouă Hotare, mai des din căpetenii.";
  return "Runele vechi cad în Criptă, în Turn și din fiarele de peste nivelul 20.";
}

void rewrite(Player& p, std::string_view rune, std::string_view chip, i64 skill) {
  const std::string before = weapon(p), after = runes::make(before, rune, chip, skill);
  weapon(p) = after;
  forge::carry_memory(p, before, after);
  p.recount();
}

/// By which of them he stands.
std::string role_near(const Player& p) {
  const Person* who = person_near(p.position(), Requests::REACH);
  return who ? who->role : "";
}

void find(const Monster& fallen, Player&, Loot::Materials& won) {
  Random& chance = fallen.main.chance;
  const bool old = engraver::old_ground(fallen.main.world.ground, fallen.position());
  const engraver::Odds o = engraver::odds(fallen.kind->key, fallen.level, fallen.rank, old, fallen.boosted("rift"));
  const double rune = chance.real(), chip = chance.real(), march = chance.real();
  if (rune < o.rune) ++won[runes::find(engraver::SIGNS[chance.whole(0, 3)])->material];
  if (chip < o.chip) ++won[runes::find(engraver::SIGNS[chance.whole(4, 7)])->material];
  if (march < o.march) ++won[o.far];
}
}  // namespace

bool engraver::is_far(std::string_view sign) { return sign == runes::MOON || sign == runes::SUN; }
bool engraver::old_ground(const Ground& ground, const vec3& at) {
  return ground.tower.inside(dvec3(at)) || distance(dvec2(at.x, at.z), dvec2(CryptShape::ORIGIN.x, CryptShape::ORIGIN.z)) <= NEAR_CRYPT;
}

double engraver::discount(const Player& p, std::string_view role) {
  return (role == "runes" && has_perk(p, "runa")) || (role == "netrunner" && has_perk(p, "neon")) ? 0.8 : 1;
}
i64 engraver::engrave_cost(const Player& p, std::string_view role) { return whole(double(600 + 70 * level_of(p)) * discount(p, role)); }
i64 engraver::pick_cost(const Player& p, std::string_view role) { return whole(double(2500 + 120 * level_of(p)) * discount(p, role)); }

std::string engraver::engrave(Player& p, i64 n, std::string_view role) {
  if (n < 0 || n >= std::ssize(SIGNS)) return {};
  const runes::Engraving& sign = *runes::find(SIGNS[n]);
  if (weapon(p).empty()) return "Ține în mână arma pe care vrei s-o gravezi.";
  if (is_far(sign.key) && p.level < FAR_LEVEL) return "Runele hotarului cer nivelul 40.";
  const i64 needs = sign.chip() ? CHIP_STEP : RUNE_STEP, step = items::step(weapon(p));
  const Price price{engrave_cost(p, role), {{sign.material, 1}}};
  if (step < needs) return phrase("%s se poate pune doar pe o armă de la +%d (a ta e +%d).", sign.name, needs, step);
  if (p.bag.held(sign.material) < 1) return phrase("Nu ai %s. %s", sign.name, comes_from(sign));
  if (price.lacks(p)) return phrase("Gravura costă %d kreds.", price.kreds);
  const runes::Engraved on = runes::of(weapon(p));
  if (on.rune == sign.key || on.chip == sign.key) return phrase("Arma are deja %s.", sign.name);

  price.take(p);
  const runes::Engraving* rune = runes::find(on.rune);
  const bool replaces = sign.chip() ? !on.chip.empty() : !on.rune.empty();
  if (sign.chip()) rewrite(p, rune && rune->starter() ? std::string_view() : on.rune, sign.key, on.skill);
  else rewrite(p, sign.key, on.chip, on.skill);
  std::string answer = phrase("%s arde acum pe armă (%s).", sign.name, sign.plain);
  if (replaces) answer = phrase("%s a înlocuit-o pe cea veche, care s-a stins. %s", sign.name, answer);
  const runes::Engraved now = runes::of(weapon(p));
  if (!is_hybrid(now)) return answer;
  const int skill = hybrids::chosen(p);
  return answer + phrase(" Împreună: %s - transformă %s.", std::string(runes::hybrid_name(now.rune, now.chip)), skill < 0 ? "" : p.skills->row(skill)->name);
}

std::string engraver::pick(Player& p, i64 skill, std::string_view role) {
  const runes::Engraved on = runes::of(weapon(p));
  if (!is_hybrid(on)) return "Alegi skill-ul doar când arma are și o rună, și un cip.";
  const std::vector<int> slots = hybrids::open_slots(p);
  if (!contains(slots, skill)) return {};
  const std::string name(runes::hybrid_name(on.rune, on.chip));
  if (hybrids::chosen(p) == skill) return phrase("%s transformă deja %s.", name, p.skills->row(int(skill))->name);
  const i64 cost = on.skill < 0 ? 0 : pick_cost(p, role);
  if (!Price{.kreds = cost}.take(p)) return phrase("Mutarea gravurii pe alt skill costă %d kreds.", cost);
  rewrite(p, on.rune, on.chip, skill);
  return phrase("%s transformă acum %s.", name, p.skills->row(int(skill))->name);
}

engraver::Odds engraver::odds(std::string_view kind, i64 level, i64 rank, bool old_ground, bool neon) {
  constexpr double RUNE[] = {0.006, 0.04, 0.35}, CITY[] = {0.015, 0.06, 0.4}, NEON[] = {0.03, 0.08, 0.5}, MARCH[] = {0.012, 0.08, 0.65};
  Odds o;
  if (level >= 20 || old_ground) o.rune = RUNE[rank] * (old_ground ? OLD_GROUND : 1);
  if (kind.starts_with("c_") || kind.starts_with("ex_c_")) o.chip = CITY[rank];
  else if (neon) o.chip = NEON[rank];
  if (!kind.starts_with("ro_")) return o;
  o.march = MARCH[rank];
  o.far = contains(NIGHT_FOLK, kind) ? "rn_lu" : "rn_so";
  return o;
}

void engraver::serve(Main& main) {
  const auto on = [&](const char* word, std::string (*work)(Player&, i64, std::string_view)) {
    const auto answer = [word, work](Player& p, i64 n) {
      const std::string had = weapon(p);
      std::string said = work(p, n, role_near(p));
      if (weapon(p) != had || p.main.door->tells("runes:" + p.account))
        say("SERVER t=%.0f %s at the engraver: %s %d -> %s", p.main.clock, p.label, word, n, said);
      return said;
    };
    main.services.need<Requests>().on(word, answer, {
        .roles = {"runes", "netrunner"},
        .elsewhere = "Gravorul de rune din sat (sau netrunnerul din Cybercity) lucrează armele (du-te la el).",
    });
  };
  on("rune", engrave);
  on("rune_pick", pick);
  main.services.need<Loot>().finds.add(find);
}
