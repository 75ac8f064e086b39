#include "game/company/duels/duels.h"
#include "engine/base/log.h"
#include "game/company/factions/rules.h"
#include "game/company/tables/tables.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/credit/gains.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/melee/melee.h"
#include "game/fight/runs/ways.h"
#include "game/fight/wounds/wounds.h"
#include "game/hub/commands/commands.h"
#include "game/hub/rounds.h"
#include "game/people/guilds/guilds.h"
#include "game/people/player/simulation.h"

namespace {
constexpr double ASKED = 30, COUNT = 3, DUEL = 300, ARENA = 180;  // seconds
constexpr double CALLS = 30, FLED = 40, SIGHT = 60;               // metres
constexpr double BEYOND_FENCE = 2, MARCHES_FENCE = 32;
constexpr size_t TOP = 10;
constexpr Color GOLD{1, 0.85, 0.35}, RED{1, 0.35, 0.3};
constexpr const char* HOW = "Așa: /arena (1 la 1), /arena 3 (3 la 3), /arena iesi, /arena top";

bool in_village(const vec3& at) {
  const dvec2 here(at.x, at.z);
  if (std::hypot(here.x, here.y) < FENCE_R + BEYOND_FENCE) return true;
  return length(here - Marches::CENTER - Marches::VILLAGE) < MARCHES_FENCE + BEYOND_FENCE;
}
bool in_one_group(const Player& a, const Player& b) { return groups::of(a) && groups::of(a) == groups::of(b); }

/// How it would end for somebody by now: his share of life.
double share(const Player& p) { return p.alive() ? double(p.hp) / double(std::max<i64>(1, p.max_hp)) : 0; }

std::string result_for(int won, const std::string& others) {
  return won > 0 ? phrase("Ai învins: %s.", others) : won < 0 ? phrase("Ai pierdut în fața lui %s.", others) : phrase("Egalitate cu %s.", others);
}

struct Foes {  // in the open, as they were a moment ago: everybody there asks in each tick, and a blow asks anew
  std::vector<Ref<Player>> all;
  double until = -1;
};
struct ToldSides { s_pvp_sides last; };
}  // namespace

Duels::Duels(Main& main)
    : main(main), realm(main.services.need<Realm>()), guilds(main.services.need<Guilds>()),
      ranks(main, "arena.json"), best(ranks, [this] { return first_ranks(); }),
      row(main, {
          .free = [this](const Player& p) { return free(p); },
          .taken = [this] { return std::any_of(fights.begin(), fights.end(), [](const Fight& f) { return f.arena; }); },
          .begins = [this](const ArenaRow::Sides& sides) { enter_ring(sides); },
      }) {
  Fights& f = *main.fights;
  f.hostile.add([this](const Player& a, const Player& b) { return hostile(a, b); });
  f.enemies.add([this](const Player& p, std::vector<Player*>& all) { enemies(p, all); });
  f.mates.add([this](const Player& a, const Player& b) { return same_side(a, b); });
  f.beaten.add([this](Player& whom, Player& by) { return beat(whom, by); });
  f.duels.add([this](const Player& p) { return fight_of(p) != nullptr; });
  f.hurt.add([this](Player& p, Fighter* by) { if (One* one = part_of(p); one && !by_other_side(p, by)) one->hurt_at = p.hurt_at; });
  f.player_fell.add(Fights::DUEL, [this](Player& p, Fighter* by) { fell(p, by); });  // before a war that it decides is over

  main.calls.on<c_pvp>([this](Peer from, const c_pvp& m) {
    Player* p = this->main.player(from);
    const std::string says = p ? answer(*p, m.yes) : "";
    if (!says.empty()) this->main.tell(*p, says);
  });
  Commands& commands = main.services.need<Commands>();
  commands.add({.words = {"duel"}, .form = "NUME", .does = "provoci pe cineva la duel", .silenced = Command::MAY,
                .answer = [this](Player& p, std::string_view rest) { return challenge(p, rest); }});
  commands.add({.words = {"accept"}, .does = "primești duelul", .silenced = Command::MAY,
                .answer = [this](Player& p, std::string_view) { return answer(p, true); }});
  commands.add({.words = {"refuz"}, .does = "refuzi duelul", .silenced = Command::MAY,
                .answer = [this](Player& p, std::string_view) { return answer(p, false); }});
  commands.add({.words = {"arena"}, .form = "3, iesi, top", .does = "te înscrii în arenă, 1 la 1 sau 3 la 3", .silenced = Command::MAY,
                .answer = [this](Player& p, std::string_view rest) { return arena_word(p, rest); }});

  realm.on("arena", [this](const Fellow& who, const std::string& what, const std::string& arg) { board(who, what, arg); });
  main.accounts->forgotten.add([this](const std::string& key) { if (!ranks.closed() && ranks.now.erase(key)) ranks.changed(); });
  main.gone.add(Main::UNSAVED, [this](Peer peer) { if (Player* p = this->main.player(peer)) leave(*p); });  // before he is written down
  Rounds& rounds = main.services.need<Rounds>();
  rounds.every(6, [this] { watch(); });
  rounds.every(30, [this] { for (Player& p : this->main.players) tell_sides(p); });
}

// ---- who may strike whom

const Duels::Fight* Duels::fight_of(const Player& p) const {
  for (const Fight& f : fights) if (side_of(f, p) >= 0) return &f;
  return nullptr;
}
int Duels::side_of(const Fight& f, const Player& p) {
  for (const One& one : f.all) if (one.who == &p) return one.side;
  return -1;
}

Duels::One* Duels::part_of(const Player& p) {
  for (Fight& f : fights) for (One& one : f.all) if (one.who == &p) return &one;
  return nullptr;
}
bool Duels::by_other_side(const Player& p, const Fighter* by) const {
  const Fight* f = by && by->player() ? fight_of(p) : nullptr;
  return f && side_of(*f, *by->player()) == 1 - side_of(*f, p);
}

/// In a duel one is a foe of the other, and of all who may strike him anyway; in the arena of nobody outside it.
bool Duels::hostile(const Player& a, const Player& b) const {
  if (&a == &b || !a.alive() || !b.alive() || in_one_group(a, b)) return false;
  const bool in_rift = war_zone::holds(dvec3(a.position())) && war_zone::holds(dvec3(b.position()));
  if (!in_rift && fights.empty() && guilds.book.now.wars.empty()) return false;
  if (closed_at(main.world.ground, dvec3(a.position())) || closed_at(main.world.ground, dvec3(b.position()))) return false;
  const Fight *f = fight_of(a), *his = fight_of(b);
  if (f && f == his) return main.clock >= f->begins && side_of(*f, a) != side_of(*f, b);
  if ((f && f->arena) || (his && his->arena)) return false;
  if (a.level < war_zone::LEVEL || b.level < war_zone::LEVEL) return false;
  const i64 guild = guilds.of(a), other = guilds.of(b);
  if (guilds.at_war(guild, other) && !in_village(a.position()) && !in_village(b.position())) return true;
  if (!in_rift || (guild && guild == other)) return false;
  return faction_of(a).empty() || faction_of(a) != faction_of(b);
}
bool Duels::same_side(const Player& a, const Player& b) const {
  const Fight* f = fight_of(a);
  return f && side_of(*f, a) == side_of(*f, b);
}

bool Duels::in_open(const Player& p) const {
  return p.level >= war_zone::LEVEL && (war_zone::holds(dvec3(p.position())) || (!guilds.book.now.wars.empty() && guilds.war_of(guilds.of(p))));
}
void Duels::enemies(const Player& p, std::vector<Player*>& all) const {
  const Fight* f = fights.empty() ? nullptr : fight_of(p);
  if (f) for (const One& one : f->all) if (one.who && hostile(p, *one.who)) all.push_back(one.who);
  if (in_open(p) && !(f && f->arena)) {
    Foes& foes = const_cast<Player&>(p).pockets.of<Foes>();
    if (main.clock >= foes.until) {
      foes.all.clear();
      main.players_near(p.position(), SIGHT, [&](Player& other) { if (hostile(p, other) && !(f && side_of(*f, other) >= 0)) foes.all.push_back(other); });
      foes.until = main.clock + 0.2 + 0.01 * double(modulo(p.id, 20));  // not all of them in one tick
    }
    for (const Ref<Player>& foe : foes.all) if (foe && foe->alive()) all.push_back(foe);
  }
}

/// A blow that would have killed: in a fight nobody dies by it.
bool Duels::beat(Player& whom, Player& by) {
  const Fight* f = fight_of(whom);
  if (!f || side_of(*f, by) < 0) return false;
  whom.wounds->rivals[by.id] += whom.hp - 1;
  whom.downed = true;
  whom.hp = 1;
  whom.melee->stop();
  show_over(whom, 2.4, "Învins!", RED);
  return true;
}

void Duels::fell(Player& fallen, Fighter* by) {
  Player* killer = by ? by->player() : nullptr;
  if (!killer || killer == &fallen) return;
  std::string all;
  if (guilds.at_war(guilds.of(*killer), guilds.of(fallen))) all = "războiul ghildei: +1";
  brings.each([&](const auto& one) { if (const std::string more = one(*killer, fallen); !more.empty()) all += (all.empty() ? "" : ", ") + more; });
  main.tell(*killer, all.empty() ? phrase("L-ai doborât pe %s.", fallen.label) : phrase("L-ai doborât pe %s (%s).", fallen.label, all));
  main.tell(fallen, phrase("Te-a doborât %s. Te întorci în sat.", killer->label));
}

/// In the count of a fight the sides are told already.
s_pvp_sides Duels::sides(const Player& p) const {
  s_pvp_sides m;
  if (const Fight* f = fight_of(p)) {
    const int own = side_of(*f, p);
    for (const One& one : f->all) if (one.who && one.who != &p) (one.side == own ? m.mates : m.foes).push_back(one.who->id);
  }
  std::vector<Player*> all;
  enemies(p, all);
  for (const Player* foe : all) m.foes.push_back(foe->id);
  std::sort(m.foes.begin(), m.foes.end());
  m.foes.erase(std::unique(m.foes.begin(), m.foes.end()), m.foes.end());
  return m;
}
void Duels::tell_sides(Player& p) const {
  if (p.is_bot()) return;
  const s_pvp_sides now = sides(p);
  s_pvp_sides& told = p.pockets.of<ToldSides>().last;
  if (told == now) return;
  told = now;
  main.calls.send(p.id, now);
}

// ---- duels

bool Duels::free(const Player& p) const {
  return p.alive() && !fight_of(p) && !Aboard::is(p) && busy(p).empty() && !closed_at(main.world.ground, dvec3(p.position()));
}
std::string Duels::busy(const Player& p) const {
  return main.services.need<Tables>().plays(p) ? "Termină întâi jocul de la han." : ways::fights(p) ? "Ești în luptă. Așteaptă puțin." : "";
}

std::string Duels::challenge(Player& p, std::string_view name) {
  if (name.empty()) return "Așa: /duel NUME";
  Player* whom = nullptr;
  for (Player& other : main.players) if (!other.is_bot() && &other != &p && lower(other.label) == lower(name)) whom = &other;
  if (!whom || distance(whom->position(), p.position()) > CALLS) return phrase("%s nu e aproape de tine.", cut(name, 40));
  if (p.alive() && !fight_of(p) && !busy(p).empty()) return busy(p);
  if (!free(p)) return "Acum nu poți cere un duel.";
  if (!free(*whom)) return phrase("%s nu poate lupta acum.", whom->label);
  if (in_one_group(p, *whom)) return phrase("%s e în grupul tău.", whom->label);
  std::erase_if(asked, [&](const Challenge& c) { return !c.by || !c.whom || c.until < main.clock; });
  const bool waits = std::any_of(asked.begin(), asked.end(), [&](const Challenge& c) { return c.by == &p && c.whom == whom; });
  if (waits) return phrase("%s n-a răspuns încă.", whom->label);
  asked.push_back({p, *whom, main.clock + ASKED});
  main.calls.send(whom->id, s_pvp_ask{p.label});
  return phrase("L-ai provocat pe %s la duel.", whom->label);
}

std::string Duels::answer(Player& p, bool yes) {
  const auto c = std::find_if(asked.rbegin(), asked.rend(), [&](const Challenge& c) { return c.whom == &p && c.by && c.until >= main.clock; });
  if (c == asked.rend()) return "Nu te-a provocat nimeni la duel.";
  Player& by = *c->by;
  asked.erase(std::next(c).base());
  main.calls.send(p.id, s_pvp_ask{});
  if (!yes) {
    main.tell(by, phrase("%s nu vrea duelul.", p.label));
    return {};
  }
  if (!free(p) || !free(by) || distance(p.position(), by.position()) > CALLS) return phrase("%s nu mai poate lupta acum.", by.label);
  if (in_one_group(p, by)) return phrase("%s e în grupul tău.", by.label);  // since he was asked: neither could strike
  Fight f{.at = (p.position() + by.position()) * 0.5f, .until = main.clock + COUNT + DUEL};
  f.all = {{.who = by, .side = 0}, {.who = p, .side = 1}};
  begin(std::move(f));
  return {};
}

// ---- the arena

std::string Duels::arena_word(Player& p, std::string_view word) {
  const std::string w = lower(word);
  if (w == "top") {
    realm.ask("arena", p, "top", "");
    return {};
  }
  if (w == "iesi" || w == "ieși" || w == "leave") return row.sign_off(p), "";
  if (!w.empty() && w != "1" && w != "3") return HOW;
  if (p.alive() && !fight_of(p) && !busy(p).empty()) return busy(p);
  if (!free(p)) return "Acum nu poți intra în arenă.";
  row.sign_up(p, w == "3" ? 3 : 1);
  return {};
}
void Duels::enter_ring(const ArenaRow::Sides& sides) {
  Fight f{.arena = true, .at = main.world.ground.on_ground({float(arena::CENTRE.x), 0, float(arena::CENTRE.y)}), .until = main.clock + COUNT + ARENA};
  for (const int side : {0, 1}) for (Player* p : sides[size_t(side)]) f.all.push_back({.who = *p, .side = side});
  begin(std::move(f));
}

void Duels::rate(const Fight& f, const One& one, double result) {
  if (!f.arena || !one.who || realm.ends) return;
  std::array<double, 2> sum{}, count{};
  for (const One& other : f.all) sum[size_t(other.side)] += double(other.rating), ++count[size_t(other.side)];
  const size_t own = size_t(one.side);
  arena::Record& r = one.who->pockets.of<arena::Record>();
  const i64 was = r.rating;
  r.rating = arena::rated(r.rating, sum[own] / count[own], sum[1 - own] / count[1 - own], result);
  r.won += result == 1;
  r.lost += result == 0;
  main.tell(*one.who, phrase("Arena: %d puncte (%s%d).", r.rating, r.rating >= was ? "+" : "", r.rating - was));
  realm.ask("arena", *one.who, "rank", phrase("%d %d %d", r.rating, r.won, r.lost));
}

std::string Duels::first_ranks() const {
  std::vector<const Ranked*> rows;
  for (const auto& [key, row] : ranks.now) rows.push_back(&row);
  const size_t shown = std::min(TOP, rows.size());
  std::partial_sort(rows.begin(), rows.begin() + i64(shown), rows.end(), [](const Ranked* a, const Ranked* b) {
    return std::tuple(b->rating, b->won, a->name) < std::tuple(a->rating, a->won, b->name);
  });
  std::string all;
  for (size_t i = 0; i < shown; ++i) all += phrase("%s%d. %s %d", i ? " · " : "", i + 1, rows[i]->name, rows[i]->rating);
  return all.empty() ? "Nimeni n-a luptat încă în arenă." : phrase("Arena: %s", all);
}

/// On the leading program, which keeps the board.
void Duels::board(const Fellow& who, const std::string& what, const std::string& arg) {
  if (what == "rank" && !ranks.closed() && !who.key.empty()) {
    const auto n = split(std::string_view(arg), ' ');
    if (n.size() != 3) return;
    ranks.now[who.key] = {{to_whole(n[0]), to_whole(n[1]), to_whole(n[2])}, who.label};
    ranks.changed();
  }
  if (what == "top") realm.tell(who.key, best());
}

// ---- fights

void Duels::begin(Fight f) {
  f.begins = main.clock + COUNT;
  int row[2]{};
  for (One& one : f.all) {
    Player& p = *one.who;
    one.id = p.id;
    one.name = p.label;
    p.wounds->rivals.clear();
    one.hp = p.hp;
    one.hurt_at = p.hurt_at;
    one.from = p.position();
    one.rating = p.pockets.of<arena::Record>().rating;
    p.shelter_until = -1;
    if (!f.arena) continue;
    const double across = (one.side ? 0.5 : -0.5) * arena::APART, along = 2.0 * ((++row[one.side] % 3) - 1);
    ways::bring(p, main.world.ground.on_ground(f.at + vec3(float(across), 0, float(along))), COUNT);
    p.face(f.at + vec3(0, 0, float(along)));
    p.conditions.lengthen(Condition::ROOTED, COUNT);
    p.hp = p.max_hp;
  }
  say("SERVER t=%.0f %s of %d begins: %s against %s", main.clock, f.arena ? "arena" : "duel", f.all.size(), f.all.front().name, f.all.back().name);
  fights.push_back(std::move(f));
  for (const One& one : fights.back().all) tell_sides(*one.who);
}

void Duels::watch() {
  std::vector<Fight> over;
  std::erase_if(fights, [&](Fight& f) {
    if (go_on(f)) return false;
    over.push_back(std::move(f));
    return true;
  });
  for (Fight& f : over) end(f);
}

bool Duels::go_on(Fight& f) {
  if (!f.arena && f.stands(0) && f.stands(1) && in_one_group(*f.all[0].who, *f.all[1].who)) return false;  // neither could strike any more
  const i64 left = whole(std::ceil(f.begins - main.clock));
  if (left < f.told && f.told > 0) {
    f.told = std::max<i64>(0, left);
    for (const One& one : f.all) if (one.who) show_over(*one.who, 2.4, f.told ? phrase("%d", f.told) : "Luptă!", GOLD);
  }
  for (One& one : f.all) {
    if (!one.stands()) continue;
    Player& p = *one.who;
    const vec3 way = p.position() - f.at;
    if (std::hypot(double(way.x), double(way.z)) <= (f.arena ? arena::REACH : FLED) && !closed_at(main.world.ground, dvec3(p.position()))) continue;
    one.out = true;
    if (f.arena) beat(p, p);
    else for (const One& other : f.all) if (other.who) main.tell(*other.who, phrase("%s a fugit din duel.", one.name));
  }
  return f.stands(0) && f.stands(1) && main.clock < f.until;
}

void Duels::end(Fight& f) {
  double life[2]{};
  for (const One& one : f.all) if (one.stands()) life[one.side] += share(*one.who);
  int winner = -1;  // nobody
  if (f.stands(0) != f.stands(1)) winner = f.stands(0) ? 0 : 1;
  else if (f.arena && life[0] != life[1]) winner = life[0] > life[1] ? 0 : 1;
  std::string names[2];
  for (const One& one : f.all) names[one.side] += (names[one.side].empty() ? "" : ", ") + one.name;
  say("SERVER t=%.0f %s is over: %s", main.clock, f.arena ? "arena" : "duel", winner < 0 ? "a draw" : names[winner]);
  for (const One& one : f.all) {
    if (!one.who) continue;
    main.tell(*one.who, result_for(winner < 0 ? 0 : winner == one.side ? 1 : -1, names[1 - one.side]));
    rate(f, one, winner < 0 ? 0.5 : winner == one.side ? 1 : 0);
    put_back(f, one);
    tell_sides(*one.who);
  }
}

/// Ends what his foe laid on him.
void Duels::free_of(Player& p, const Player& foe) {
  for (const Condition c : {Condition::POISONED, Condition::CHILLED, Condition::STUNNED, Condition::ROOTED})
    if (p.conditions[c].from == &foe) p.conditions.end(c);
}
/// He has again what was taken from him in it, and after the arena his place. What others did to him stays; who has died comes back as ever.
void Duels::put_back(const Fight& f, const One& one) {
  Player& p = *one.who;
  p.downed = false;
  if (p.dead) return;
  i64 taken = 0;
  for (const One& foe : f.all) {
    if (foe.who) free_of(p, *foe.who);
    taken += p.wounds->rivals[foe.id];
  }
  p.hp = std::clamp<i64>(std::min(one.hp, p.hp + taken), 1, p.max_hp);
  p.hurt_at = one.hurt_at;
  p.play_anew("idle");
  if (f.arena && !ArenaRow::send_back(p)) ways::bring(p, one.from);
}

/// Whose link ends in the middle of it has lost, and is written down as he came.
void Duels::leave(Player& p) {
  for (Fight& f : fights)
    for (One& one : f.all) {
      if (one.who != &p) continue;
      rate(f, one, 0);
      put_back(f, one);
      for (const One& other : f.all) if (other.who && other.side != one.side) free_of(*other.who, p);
      one.who = {};
    }
}
