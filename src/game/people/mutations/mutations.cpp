#include "game/people/mutations/mutations.h"
#include <algorithm>
#include <bit>
#include <cmath>
#include "engine/base/log.h"
#include "game/door/door.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/numbers.h"
#include "game/people/player/player.h"
#include "game/things/items/price.h"
#include "game/things/loot/loot.h"
#include "game/things/requests/requests.h"

namespace mutations {
const Family FAMILIES[4] = {
    {"neon", "Neon", "g_neon", "fiarele atinse de neon din rupturi și meteoriții", {0.4, 0.95, 1.0}, -0.03, 0, 0, -0.05, 0.10, 0},
    {"jungla", "Junglă", "g_jungla", "maimuțele mutante din junglă", {0.55, 0.85, 0.4}, 0.06, -0.03, 0, 0, 0, 0.004},
    {"demonic", "Demonic", "g_demonic", "fiarele din Turn", {1.0, 0.5, 0.15}, 0, 0.05, 0.04, 0, 0, 0},
    {"cyber", "Cyber", "g_cyber", "mașinile și rebelii din Cybercity", {1.0, 0.25, 0.25}, 0, 0, -0.04, 0, -0.08, 0}};
const Place PLACES[Mutations::PLACES] = {{"cap", "Cap", "cap", 1, {3, 6, 10}}, {"corp", "Corp", "corp", 0.6, {4, 8, 12}}, {"spate", "Spate", "spate", 0.6, {5, 10, 15}}};
}  // namespace mutations

namespace {
constexpr double UNHURT = 6;  // seconds after which flesh closes by itself
struct Healing { double part = 0; };  // of a point of life

int family_named(std::string_view key) {
  for (int i = 0; i < std::ssize(mutations::FAMILIES); ++i) if (key == mutations::FAMILIES[i].key) return i;
  return -1;
}
double sum_of(const Player& p, double mutations::Family::*number) { return mutations::sum(mutations::of(p), number); }

void heal(Player& p, double seconds) {
  const double share = sum_of(p, &mutations::Family::heal);
  double& part = p.pockets.of<Healing>().part;
  if (share <= 0 || !p.alive() || p.hp >= p.max_hp || p.main.clock - p.hurt_at <= UNHURT) return void(part = 0);
  part += double(p.max_hp) * share * seconds;
  const i64 points = whole(part);
  part -= double(points);
  p.hp = std::min(p.max_hp, p.hp + points);
}

void find(const Monster& fallen, Player&, Loot::Materials& won) {
  const bool in_tower = fallen.main.world.ground.tower.inside(dvec3(fallen.position()));
  const mutations::Odds o = mutations::odds(fallen.kind->key, fallen.rank, fallen.boosted("rift"), in_tower);
  if (o.gene && fallen.main.chance.real() < o.chance) won[o.gene] += o.count;
}

/// What was asked of her, and what he bears since.
Requests::Answer at_vera(const char* word, std::string (*act)(Player&, i64)) {
  return [=](Player& p, i64 n) {
    const Value before = mutations::of(p).written();
    std::string answer = act(p, n);
    const Value now = mutations::of(p).written();
    if (now != before || p.main.door->tells("vera:" + p.account)) say("SERVER t=%.0f %s at Vera: %s -> %s", p.main.clock, p.label, word, to_json(now));
    return answer;
  };
}
}  // namespace

Mutations Mutations::clean(const Value& v) {
  Mutations m;
  for (int i = 0; i < PLACES; ++i) {
    const List& graft = v[mutations::PLACES[i].key].list();
    if (graft.size() < 2) continue;
    if (const int family = family_named(graft[0].text()); family >= 0) m.at[size_t(i)] = {family, std::clamp<i64>(graft[1].whole(), 1, STAGES)};
  }
  return m;
}
bool Mutations::knows(const Map::Row& entry) {  // an entry is a place and what is grafted there
  const List& graft = entry.value.list();
  const auto is_here = [&](const mutations::Place& p) { return entry.key == p.key; };
  return std::any_of(std::begin(mutations::PLACES), std::end(mutations::PLACES), is_here) && (graft.empty() || family_named(graft[0].text()) >= 0);
}
Value Mutations::written() const {
  Map all;
  for (size_t i = 0; i < at.size(); ++i) if (at[i]) all.add(mutations::PLACES[i].key, List{mutations::FAMILIES[at[i].family].key, at[i].stage});
  return all;
}
int Mutations::families() const {
  int seen = 0;
  for (const Graft& g : at) if (g) seen |= 1 << g.family;
  return std::popcount(unsigned(seen));
}
std::array<u8, Mutations::PLACES> Mutations::packed() const {
  std::array<u8, PLACES> bytes{};
  for (size_t i = 0; i < at.size(); ++i) if (at[i]) bytes[i] = u8((at[i].family + 1) * 4 + at[i].stage);
  return bytes;
}
Mutations Mutations::unpacked(std::span<const u8> bytes) {
  Mutations m;
  for (size_t i = 0; i < std::min<size_t>(bytes.size(), PLACES); ++i) {
    const int family = bytes[i] / 4 - 1, stage = bytes[i] % 4;
    if (family >= 0 && family < std::ssize(mutations::FAMILIES) && stage) m.at[i] = {family, stage};
  }
  return m;
}

const Mutations& mutations::of(const Player& p) {
  static const Mutations NONE;
  const Mutations* m = p.pockets.find<Mutations>();
  return m ? *m : NONE;
}
double mutations::sum(const Mutations& m, double Family::*number) {
  const double mix = 1 - 0.01 * WEAKENED * std::max(0, m.families() - 1);
  const double helps = number == &Family::hurt || number == &Family::cd ? -1 : 1;
  double all = 0;
  for (size_t i = 0; i < m.at.size(); ++i) {
    if (!m.at[i]) continue;
    const double value = FAMILIES[m.at[i].family].*number * double(m.at[i].stage) * PLACES[i].share;
    all += value * helps > 0 ? value * mix : value;
  }
  return all;
}
std::string mutations::in_words(int family, i64 stage, int place) {
  struct Row { double Family::*number; Pattern<i64> more, less; };
  constexpr Row ROWS[] = {
      {&Family::harm, "daune +%d%%", "daune −%d%%"},
      {&Family::hp, "viață +%d%%", "viață −%d%%"},
      {&Family::cd, "pauza skill-urilor −%d%%", "pauza skill-urilor −%d%%"},
      {&Family::regen, "energie +%d%%", "energie −%d%%"},
      {&Family::hurt, "daune primite +%d%%", "daune primite −%d%%"},
  };
  std::string all;
  const auto add = [&](const std::string& one) { all += (all.empty() ? "" : ", ") + one; };
  const Family& f = FAMILIES[family];
  for (const Row& row : ROWS) {
    const double value = f.*row.number * double(stage) * PLACES[place].share;
    if (value != 0) add(phrase(value > 0 ? row.more : row.less, nearest(std::abs(value * 100))));
  }
  if (f.heal > 0) add("viața revine singură în afara luptei");
  return all;
}

std::string mutations::grow(Player& p, i64 n) {
  if (n < 0 || n / 4 >= Mutations::PLACES) return {};
  const int place = int(n / 4), family = int(n % 4);
  const Place& where = PLACES[place];
  const Family& f = FAMILIES[family];
  Mutations& m = p.pockets.of<Mutations>();
  Mutations::Graft& graft = m.at[size_t(place)];
  if (graft && graft.family != family)
    return phrase("%s: ai deja mutația %s acolo. Doctorița Vera ți-o poate scoate întâi.", where.name, FAMILIES[graft.family].name);
  if (graft.stage == Mutations::STAGES) return phrase("%s: mutația ta %s e deja la treapta %d, cea mai înaltă.", where.name, f.name, graft.stage);
  const Price price{.mats = {{f.gene, where.cost[graft.stage]}}};
  if (const Price::Lack l = price.lacks(p)) return phrase("Îți trebuie %d gene %s (ai %d). Le găsești la %s.", l.needs, f.name, l.has, f.where);
  const bool stable = !m.unstable();
  price.take(p);
  graft = {family, graft.stage + 1};
  p.recount();
  const std::string gives = in_words(family, graft.stage, place);
  if (!stable || !m.unstable()) return phrase("%s: genele %s au prins - treapta %d (%s).", where.name, f.name, graft.stage, gives);
  return phrase("%s: genele %s au prins - treapta %d (%s). Corpul tău are acum sânge amestecat: e instabil (darurile mai slabe cu %d%%).",
                where.name, f.name, graft.stage, gives, WEAKENED);
}
std::string mutations::remove(Player& p, i64 n) {
  if (n < 0 || n >= Mutations::PLACES) return {};
  Mutations::Graft& graft = p.pockets.of<Mutations>().at[size_t(n)];
  if (!graft) return phrase("%s: nu ai nicio mutație acolo.", PLACES[n].name);
  const i64 price = REMOVE_PRICE * graft.stage;
  if (!Price{.kreds = price}.take(p)) return phrase("Ca să-ți scoată mutația, Vera cere %d kreds.", price);
  const char* name = FAMILIES[graft.family].name;
  graft = {};
  p.recount();
  return phrase("Vera ți-a scos mutația %s (%s). Locul acela e din nou doar al tău.", name, PLACES[n].small);
}

mutations::Odds mutations::odds(std::string_view kind, i64 rank, bool neon, bool in_tower) {
  constexpr double USUAL[] = {0.04, 0.12, 0.6}, TOUCHED[] = {0.2, 0.35, 1};
  const i64 count = rank == 2 ? 2 : 1;
  if (neon) return {"g_neon", TOUCHED[rank], count};
  if (kind.starts_with("monkey")) return {"g_jungla", USUAL[rank], count};
  if (kind.starts_with("c_")) return {"g_cyber", USUAL[rank], count};
  if (in_tower) return {"g_demonic", USUAL[rank], count};
  return {};
}

void mutations::join(Main& main) {
  main.kept.keep<Mutations>("mutations", Audience::OWNER);
  Numbers& numbers = main.services.need<Numbers>();
  const auto factor = [&](Number number, double Family::*gene) {
    numbers.factor(number, Numbers::GENES, [gene](const Player& p) { return 1 + sum_of(p, gene); });
  };
  factor(Number::LIFE, &Family::hp);
  factor(Number::HARM, &Family::harm);
  factor(Number::TAKEN, &Family::hurt);
  factor(Number::PAUSES, &Family::cd);
  numbers.share(Number::ENERGY, Numbers::GENES, [](const Player& p) { return sum_of(p, &Family::regen); });
}
void mutations::serve(Main& main) {
  constexpr i64 TURN = 6;  // ticks
  const Requests::Near vera{.roles = {"lab"}, .elsewhere = "Doctorița Vera, în sat, se ocupă de mutații (du-te la ea)."};
  Requests& requests = main.services.need<Requests>();
  requests.on("mutate", at_vera("mutate", grow), vera);
  requests.on("mut_remove", at_vera("mut_remove", remove), vera);
  main.services.need<Loot>().finds.add(find);
  main.services.need<Rounds>().every(TURN, [&main] { for (Player& p : main.players) heal(p, TURN / 60.0); });
}
