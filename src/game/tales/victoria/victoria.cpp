#include "game/tales/victoria/victoria.h"
#include "engine/base/contains.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/report.h"
#include "game/things/requests/requests.h"

namespace {
constexpr double CALM = 4, VIGIL = 6;  // seconds
constexpr const char* FULFILLED = "Legământ împlinit. Întoarce-te la oricare dintre statuile Victoriei.";

struct Peace {  // while he is in the world
  double fought_at = -100;    // on the hub's clock
  double healed = 0;          // part of a point of life
  double vigil_since = -1;    // below 0: he keeps none
};
Peace& peace(Player& p) { return p.pockets.of<Peace>(); }
Covenant& of(Player& p) { return p.pockets.of<Covenant>(); }
void touch(Player& p) {
  peace(p).fought_at = p.main.clock;
  peace(p).healed = 0;
}

bool fights(const Player& p) {
  return p.melee->attacking || p.skills->under_way >= 0 || !p.skills->in_flight.empty() || p.in.attack || p.in.block ||
         p.conditions.on(Condition::POISONED) || p.conditions.on(Condition::STUNNED);
}
bool peaceful(Player& p) {
  return !p.dead && !p.downed && p.wounds->since_hurt >= CALM && p.main.clock - peace(p).fought_at >= CALM && p.stagger <= 0 && !fights(p);
}

void heal(Player& p, double dt) {
  if (p.dead) return;
  if (fights(p)) touch(p);  // her signs ask for peace of whoever has no Wisdom yet, too
  const Covenant* c = p.pockets.find<Covenant>();
  if (!c || c->rank == 0) return;
  Peace& calm = peace(p);
  if (!peaceful(p) || p.hp >= p.max_hp) {
    calm.healed = 0;
    return;
  }
  calm.healed += double(p.max_hp) * victoria::rate(c->rank) * dt;
  const i64 points = whole(calm.healed);
  calm.healed -= double(points);
  p.hp = std::min(p.max_hp, p.hp + points);
}

void sync(Player& p) {
  p.main.characters->save(p);
  tell_bag(p);
}
void tell_vigil(Player& p) {
  const double since = peace(p).vigil_since;
  if (!p.is_bot()) p.main.calls.send(p.id, s_vigil{since < 0 ? 0 : std::max(0.0, VIGIL - (p.main.clock - since))});
}

std::string accept(Player& p, i64) {
  Covenant& c = of(p);
  if (c.accepted || !victoria::near(p, Requests::REACH)) return {};
  if (const i64 level = victoria::quest(c.index).level; p.level < level) return phrase("Următorul legământ se deschide la nivelul %d.", level);
  c.accepted = true;
  c.done = 0;
  c.seen.clear();
  peace(p).vigil_since = -1;
  sync(p);
  return "Victoria: legământ acceptat. Apasă N pentru traseu.";
}

bool at_sign(const Player& p, bool high = false) {
  const dvec2 sign = victoria::position(p);
  const vec3 at = p.position();
  return distance(dvec2(at.x, at.z), sign) <= victoria::AT_SIGN && (high || std::abs(at.y - p.main.world.ground.height_at(sign.x, sign.y)) <= 4);
}

std::string inspect(Player& p, i64) {
  Covenant& c = of(p);
  if (!c.accepted || c.ready() || !at_sign(p)) return {};
  if (!peaceful(p)) return "Semnul răspunde după 4 secunde în afara luptei.";
  const victoria::Quest& q = victoria::quest(c.index);
  if (q.mode == victoria::Quest::VIGIL) {
    if (peace(p).vigil_since < 0) peace(p).vigil_since = p.main.clock;
    tell_vigil(p);
    return "Veghea a început. Rămâi lângă semn 6 secunde, în afara luptei.";
  }
  if (q.mode == victoria::Quest::MEMORIES && c.seen.size() < q.kinds.size()) return "Mai sunt amintiri de eliberat. Apasă N pentru traseu.";
  c.done = q.mode == victoria::Quest::SIGNS ? c.done + 1 : Covenant::SIGNS;
  sync(p);
  return c.ready() ? FULFILLED : "Semnul s-a aprins. Urmează următorul traseu cu N.";
}

void keep_vigil(Player& p) {
  double& since = peace(p).vigil_since;
  if (since < 0) return;
  if (!of(p).accepted || !peaceful(p) || !at_sign(p, true)) {
    since = -1;
    p.main.tell(p, "Veghea s-a întrerupt. Revino la semn și apasă G.");
  } else if (p.main.clock - since >= VIGIL) {
    since = -1;
    of(p).done = Covenant::SIGNS;
    sync(p);
    p.main.tell(p, FULFILLED);
  }
  tell_vigil(p);
}

void free_memory(Player& p, const Kind& kind) {
  Covenant& c = of(p);
  const victoria::Quest& q = victoria::quest(c.index);
  if (!c.accepted || c.ready() || q.mode != victoria::Quest::MEMORIES) return;
  const bool wanted = std::any_of(q.kinds.begin(), q.kinds.end(), [&](const char* k) { return std::string_view(k) == kind.key; });
  if (!wanted || contains(c.seen, kind.key)) return;
  c.seen.push_back(kind.key);
  sync(p);
}

std::string claim(Player& p, i64) {
  Covenant& c = of(p);
  if (!c.ready() || !victoria::near(p, Requests::REACH)) return {};
  c = {.index = c.index + 1, .bank = c.bank + Covenant::REWARD, .rank = c.rank};
  sync(p);
  show_over(p, 2.6, phrase("+%d Înțelepciune", Covenant::REWARD), Color(1, 0.83, 0.4));
  return phrase("Victoria: ai păstrat legământul. Primești %d Înțelepciune.", Covenant::REWARD);
}

std::string spend(Player& p, i64 n) {
  if (n != 1 && n != 5) return {};
  Covenant& c = of(p);
  const i64 had = c.rank;
  while (n-- > 0 && c.rank < Covenant::MAX_RANK && c.bank >= victoria::cost(c.rank)) c.bank -= victoria::cost(c.rank++);
  if (c.rank == had) return "Nu ai suficientă Înțelepciune sau atributul este la maxim.";
  sync(p);
  return phrase("Înțelepciune: %d / %d.", c.rank, Covenant::MAX_RANK);
}
}  // namespace

const Covenant& victoria::covenant(const Player& p) {
  static const Covenant none;
  const Covenant* c = p.pockets.find<Covenant>();
  return c ? *c : none;
}
dvec2 victoria::position(const Player& p) {
  const Covenant& c = covenant(p);
  const Quest& q = quest(c.index);
  return q.sites[q.mode == Quest::SIGNS ? std::min<i64>(c.done, 2) : 0];
}
std::string victoria::description(const Quest& q) {
  if (q.mode == Quest::SIGNS) return "Aprinde cele trei semne ale legământului. Urmează traseul cu N și apasă G lângă fiecare semn, în afara luptei.";
  if (q.mode == Quest::VIGIL) return "Veghează semnul timp de 6 secunde, fără luptă. Apasă G lângă el pentru a începe; plecarea sau lupta întrerupe veghea.";
  return phrase("Eliberează amintirile purtate de %s și %s, apoi adu-le la semnul legământului și apasă G.",
                find_kind(q.kinds.front())->name, find_kind(q.kinds.back())->name);
}
i64 victoria::cost(i64 rank) { return 1 + std::clamp<i64>(rank, 0, Covenant::MAX_RANK) / 10; }
double victoria::rate(i64 rank) { return rank <= 0 ? 0 : rank >= Covenant::MAX_RANK ? 0.005 : 0.0002 + 0.0048 * double(rank) / 100; }
bool victoria::near(const Player& p, double more) {
  const Person* who = p.dead ? nullptr : person_near(p.position(), more);
  return who && who->is("victoria");
}

void victoria::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  requests.on("victoria_accept", accept);
  requests.on("victoria_inspect", inspect);
  requests.on("victoria_claim", claim);
  requests.on("wisdom", spend);
  main.fights->counted.add(free_memory);
  main.fights->attacked.add(touch);
  main.characters->entered.add(Characters::RESTS, touch);
  Rounds& rounds = main.services.need<Rounds>();
  rounds.steps.add(Rounds::HEALS, [&main](double dt) { for (Player& p : main.players) heal(p, dt); });
  rounds.every(15, [&main] {  // who is hunted has no peace
    for (Monster& m : main.monsters) if (m.target && m.state >= Monster::State::CHASE && m.state <= Monster::State::DAZED) touch(*m.target);
  });
  rounds.every(60, [&main] { for (Player& p : main.players) keep_vigil(p); });
}
