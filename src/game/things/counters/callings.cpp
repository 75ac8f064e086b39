#include "game/things/counters/callings.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"
#include "game/fight/skills/subclasses.h"
#include "game/people/player/mounts.h"
#include "game/things/bag/moves.h"
#include "game/things/items/price.h"
#include "game/things/requests/requests.h"

namespace {
constexpr double TERMINAL_REACH = 20;  // metres from the middle of Cybercity's square
constexpr int FIRST_OF_PATH = 4, FIRST_OF_SUB = 6;  // skills
constexpr i64 OTHER_PATH = 2, NO_SUBCLASS = 99;     // what screens ask for beside a place in the lists

bool knows_hackers(const Player& p) { return p.main.accounts->unlocked(p.account, "hacker"); }
/// Skills from here up to there are learnt anew; the one under way ends with them.
void forget_skills(Player& p, int from, int to) {
  int& now = p.skills->under_way;
  if (now >= from && now < to) now = -1;
  for (int i = from; i < to; ++i) {
    p.growth.sk_lv[size_t(i)] = 1;
    p.skills->pause[size_t(i)] = 0;
  }
}
void celebrate(Player& p, std::string text, const Color& color) {
  show_over(p, 2.5, std::move(text), color);
  show(p.main, Evolved{p.position(), 2});
}

std::string change_path(Player& p) {
  if (p.growth.path.empty()) return {};
  if (!Requests::is_near(p, {{"smith"}})) return "Fierarul Toma te poate trece pe celălalt drum (du-te la el).";
  if (const Price price{.kreds = 1000 * p.level}; !price.take(p)) return price.too_dear();
  const auto& paths = find_class(p.klass)->paths;
  const auto& other = paths[p.growth.path == paths[0].key ? 1 : 0];
  p.set_path(other.key);
  forget_skills(p, FIRST_OF_PATH, FIRST_OF_SUB);
  return phrase("Fierarul te-a trecut pe drumul %s (skill-urile 5 și 6 o iau de la nivelul 1).", other.name);
}

std::string path(Player& p, i64 n) {
  if (n == OTHER_PATH) return change_path(p);
  if (n != 0 && n != 1) return {};
  const auto& paths = find_class(p.klass)->paths;
  for (auto& mine : paths)
    if (p.growth.path == mine.key) return phrase("Ți-ai ales deja drumul: %s. Fierarul Toma te poate trece pe celălalt.", mine.name);
  if (p.level < PATH_LEVEL) return phrase("Drumurile se deschid la nivelul %d.", PATH_LEVEL);
  const auto& chosen = paths[n];
  p.set_path(chosen.key);
  say("SERVER %s takes the path %s", p.label, chosen.key);
  celebrate(p, phrase("Drumul: %s!", chosen.name), {0.55, 0.85, 1});
  return phrase("Ai ales %s. Skill-urile 5 și 6 sunt ale tale (tastele 5 și 6; poțiunile sunt acum pe 7 și 8).", chosen.name);
}

std::string leave_subclass(Player& p) {
  if (p.growth.subclass.empty()) return {};
  if (!Requests::is_near(p, {{"smith"}})) return "Fierarul Toma te poate elibera de subclasă (du-te la el).";
  if (const Price price{.kreds = 2000 * p.level}; !price.take(p)) return price.too_dear();
  p.set_sub("");
  forget_skills(p, FIRST_OF_SUB, Growth::SLOTS);
  return "Fierarul te-a eliberat de subclasă: o poți alege din nou (U).";
}

std::string subclass(Player& p, i64 n) {
  if (n == NO_SUBCLASS) return leave_subclass(p);
  if (n < 0 || n >= i64(SUBS.size())) return {};
  if (const SubclassRow* mine = find_subclass(p.growth.subclass)) return phrase("Ai deja subclasa %s. Fierarul Toma te poate elibera de ea.", mine->name);
  if (p.level < SUB_LEVEL) return phrase("Subclasele se deschid la nivelul %d.", SUB_LEVEL);
  if (p.growth.path.empty()) return "Alege-ți mai întâi drumul (fereastra skill-urilor, J).";
  const SubclassRow& chosen = SUBS[size_t(n)];
  if (chosen.locked && !knows_hackers(p))
    return phrase("Hackerul se deblochează pentru tot contul când ajungi în Cybercity (de la nivelul %d).", Lands::CYBER_LEVEL);
  p.set_sub(chosen.key);
  say("SERVER t=%.0f %s took the subclass %s", p.main.clock, p.label, chosen.key);
  celebrate(p, phrase("Subclasa: %s!", chosen.name), {0.75, 0.6, 1});
  return phrase("Ești %s. Skill-urile noi sunt pe R, T și Y.", chosen.name);
}

std::string become_hacker(Player& p, i64) {
  if (p.klass == "hacker") return "Ești deja Hacker.";
  if (!knows_hackers(p)) return phrase("Terminalul nu te recunoaște: ajunge întâi în Cybercity (de la nivelul %d).", Lands::CYBER_LEVEL);
  const dvec2 here{p.position().x, p.position().z};
  if (length(here - Lands::CYBER) > TERMINAL_REACH) return "Schimbarea clasei se face la Terminalul din piața Cybercity.";
  const std::string old = bag::at(p, bag::WORN);
  if (!old.empty() && !p.bag.give(old)) return "Fă loc în inventar pentru arma veche.";
  p.set_path("");
  p.set_sub("");
  p.set_class("hacker");
  forget_skills(p, 0, Growth::SLOTS);
  p.bag.mats["cd"] += 40;
  bag::put(p, bag::WORN, find_class("hacker")->start_weapon);
  say("SERVER %s becomes a hacker", p.label);
  p.main.announce(phrase("%s a devenit Hacker!", p.label));
  show(p.main, Intercepted{p.position(), {p.position()}, 1.5, 3});
  return "Ești Hacker acum: aruncă CD-uri (ai 40), fără ele lovește cu mănușile-taser. Skill-urile o iau de la 1; drumurile Glitch și Botnet (J).";
}
}  // namespace

void callings::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  requests.on("path", path);
  requests.on("subclass", subclass);
  requests.on("become_hacker", become_hacker);
}
