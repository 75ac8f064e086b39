#include "game/people/goals/goals.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/record.h"
#include "engine/base/switches.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/blows.h"
#include "game/fight/effects/show.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/companions/companions.h"
#include "game/people/player/deeds.h"
#include "game/people/player/numbers.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/materials.h"
#include "game/things/items/price.h"
#include "game/things/loot/lying.h"
#include "game/things/requests/requests.h"

// clang-format off
const std::array<Goal, 17> GOALS{{
    {"k50",        "Primul sânge",           "doboară 50 de monștri",                            "kill",     50,  5000,   {}, "fox"},
    {"k500",       "Vânător de neam",        "doboară 500 de monștri",                           "kill",     500, 60000,  {{"piatra", 2}}},
    {"boss3",      "Doborâtor de căpetenii", "doboară 3 căpetenii",                              "boss",     3,   20000,  {}, "wolf"},
    {"monkey40",   "Îmblânzitorul junglei",  "doboară 40 de maimuțe mutante",                    "monkey",   40,  0,      {{"sange", 5}}, "slime"},
    {"tower5",     "Cinci etaje",            "urcă până la etajul 5 al Turnului",                "tower",    5,   30000,  {{"cristal", 2}}},
    {"tower20",    "Vârful Turnului",        "termină toate cele 20 de etaje ale Turnului",      "tower",    20,  300000, {}, "imp"},
    {"outpost",    "Steagul ghildei",        "ghilda ta cucerește un avanpost cu tine acolo",    "outpost",  1,   50000},
    {"cyber",      "Dincolo de tunel",       "ajungi în Cybercity",                              "cyber",    1,   25000,  {}, "drone", "hover"},
    {"wolf60",     "Prietenul lupilor",      "doboară 60 de lupi",                               "wolf",     60,  0,      {}, "", "mwolf"},
    {"lvl25",      "Cavaler",                "ajungi la nivelul 25",                             "level",    25,  0,      {}, "", "mbear"},
    {"sold5",      "Negustor",               "vinde 5 lucruri pe piață",                         "sold",     5,   10000},
    {"plus9",      "Fierar desăvârșit",      "adu un lucru la +9",                               "plus9",    1,   0,      {{"cristal", 3}}},
    {"cyber60",    "Scurtcircuit",           "doboară 60 de mașini și rebeli în Cybercity",      "cybermob", 60,  40000,  {{"cip", 6}}},
    {"nexus",      "Deconectat",             "oprește-l pe NEXUS-9, mintea orașului",            "nexus",    1,   60000,  {{"cip", 8}, {"cristal", 2}}},
    {"contract10", "Mercenar digital",       "îndeplinește 10 contracte pentru Brokerul Zero",   "contract", 10,  50000,  {{"cip", 10}}},
    {"bounty3",    "Fără scăpare",           "doboară 3 ținte căutate (♚ pe hartă)",             "bounty",   3,   40000,  {{"cristal", 2}}},
    {"lvl30",      "Veteran",                "ajungi la nivelul 30",                             "level",    30,  50000,  {{"piatra", 1}}},
}};
// clang-format on

namespace {
const Switch SWITCH{"--goals=kills:100", "what he has reached already"};
constexpr Color GOLD{1, 0.85, 0.3}, GREEN{0.45, 1, 0.5};
constexpr i64 BREWS = 15;    // kills for an alchemist's potion
constexpr i64 GATHERS = 36;  // ticks between two things that a companion picks up
constexpr double SURE = 5;   // seconds in which a change of trade is confirmed

void pay(Player& p, const Goal& g) {
  p.pockets.of<GoalsReached>().ids.push_back(g.key);
  p.kreds += g.kreds;
  for (const auto& m : g.mats) if (m.count) p.bag.mats[m.key] += m.count;
  p.main.mention(p, phrase("Scop atins: %s! Primești %s.", g.name, goals::pays(g, "companionul %s (O)", "mount-ul %s (V)")));
  show_over(p, 2.8, phrase("Scop: %s!", g.name), GOLD);
  show(p.main, Evolved{p.position(), 1});
  shot_log(p, phrase("reached the goal %s", g.key));
}

void count(Player& p, std::string_view what, i64 best) {
  if (p.is_bot() || what == "crypt") return;  // the atlas counts these
  i64& now = p.pockets.of<Counted>().all[std::string(what)];
  if (best && best <= now) return;
  now = best ? best : now + 1;
  const size_t before = p.pockets.of<GoalsReached>().ids.size();
  for (const Goal& g : GOALS) if (what == g.count && now >= g.number && !p.pockets.of<GoalsReached>().has(g.key)) pay(p, g);
  if (p.main.characters && p.pockets.of<GoalsReached>().ids.size() > before) p.main.characters->save(p);
  if (what == "kill" && now % BREWS == 0 && has_perk(p, "alchimist")) {
    ++p.bag.pots["hp"];
    show(p, FloatText{p.position() + vec3(0, 2.4f, 0), "+1 poțiune (alchimie)", GREEN});
  }
  tell_bag(p);
}

struct Asked {  // a change of trade that waits for its second press
  std::string trade;
  double at = 0;
};
std::string take_trade(Player& p, i64 n) {
  if (n < 0 || n >= std::ssize(TRADES)) return {};
  const Trade& wanted = TRADES[n];
  std::string& now = p.pockets.of<Job>().key;
  if (now == wanted.key) return phrase("Ești deja %s.", wanted.name);
  if (!now.empty()) {
    const Price price{.kreds = TRADE_CHANGE * p.level};
    if (price.lacks(p)) return phrase("Schimbarea meseriei costă %d kreds.", price.kreds);
    Asked& asked = p.pockets.of<Asked>();
    if (asked.trade != wanted.key || p.main.clock - asked.at > SURE) {
      asked = {wanted.key, p.main.clock};
      return phrase("Schimbi meseria în %s pentru %d kreds? Apasă încă o dată pe ea (5 s) ca să confirmi.", wanted.name, price.kreds);
    }
    asked = {};
    price.take(p);
    say("SERVER %s changed job %s -> %s for %d kreds", p.label, now, wanted.key, price.kreds);
  }
  now = wanted.key;
  p.main.characters->save(p);
  return phrase("Meseria ta: %s - %s.", wanted.name, wanted.about);
}

/// --goals=kill:49,boss:3: what is reached by it counts as reached before.
void try_out(Main& main, Player& p) {
  const std::string given = main.args.text("--goals=");
  for (const std::string_view row : split(given, ',')) {
    const std::vector<std::string_view> parts = split(row, ':');
    if (parts.size() != 2) continue;
    const i64 now = p.pockets.of<Counted>().all[std::string(parts[0])] = to_whole(parts[1]);
    GoalsReached& reached = p.pockets.of<GoalsReached>();
    for (const Goal& g : GOALS) if (parts[0] == g.count && now >= g.number && !reached.has(g.key)) reached.ids.push_back(g.key);
  }
}

const PetRow* pet_of(const Player& p) {
  const Pet* pet = p.pockets.find<Pet>();
  const int n = pet ? number_in(PETS, pet->key) : 0;
  return n ? &PETS[n - 1] : nullptr;
}
}  // namespace

Counted Counted::clean(const Value& from) {
  Counted c;
  for (const auto& [key, n] : from.map()) if (key.size() <= 24 && c.all.size() < 100) c.all[key] = std::max<i64>(0, n.whole());
  return c;
}
Value Counted::written() const { return to_value(all); }
i64 Counted::of(std::string_view what) const {
  const auto at = all.find(std::string(what));
  return at == all.end() ? 0 : at->second;
}
Job Job::clean(const Value& from) { return {number_in(TRADES, from.text()) ? from.text() : std::string()}; }

std::string goals::pays(const Goal& g, const char* pet, const char* mount) {
  std::string all;
  const auto add = [&all](const std::string& words) { all += (all.empty() ? "" : ", ") + words; };
  if (g.kreds) add(phrase("%d kreds", g.kreds));
  for (const auto& m : g.mats) if (m.count) add(phrase("%d× %s", m.count, items::material_name(m.key)));
  if (*g.pet) add(replaced(pet, "%s", PETS[number_in(PETS, g.pet) - 1].name));
  if (*g.mount) add(replaced(mount, "%s", find_mount(g.mount)->name));
  return all;
}

void goals::join(Main& main) {
  main.services.need<Perks>().granted.add([](const Player& p, std::string_view perk) {
    const Job* job = p.pockets.find<Job>();
    return job && job->key == perk;
  });
  Numbers& numbers = main.services.need<Numbers>();
  const auto gives = [](double PetRow::*what) { return [what](const Player& p) { const PetRow* pet = pet_of(p); return pet ? pet->*what : 0.0; }; };
  numbers.factor(Number::KREDS, Numbers::COMPANION, [of = gives(&PetRow::kreds)](const Player& p) { return 1 + of(p); });
  numbers.factor(Number::XP, Numbers::COMPANION, [of = gives(&PetRow::xp)](const Player& p) { return 1 + of(p); });
  numbers.share(Number::CRITICAL, Numbers::COMPANION, gives(&PetRow::critical));
  numbers.share(Number::CHIEFS, Numbers::COMPANION, gives(&PetRow::chiefs));
}

void goals::serve(Main& main) {
  main.services.need<Deeds>().done.add(count);
  main.services.need<Requests>().on("job", take_trade);
  main.services.need<Rounds>().every(GATHERS, [&main] {
    for (Player& p : main.players)
      if (const PetRow* pet = p.dead ? nullptr : pet_of(p); pet && pet->reach > 0) main.services.need<Lying>().gather(p, pet->reach);
  });
  main.characters->tried.add(Characters::OWNS, [&main](Player& p) { try_out(main, p); });
}
