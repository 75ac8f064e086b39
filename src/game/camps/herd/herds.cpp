#include "game/camps/herd/herds.h"
#include "game/camps/bands/bands.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/hub/rounds.h"
#include "game/land/places/closed.h"
#include "game/people/player/flags.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/counters/smith.h"
#include "game/things/items/price.h"
#include "game/things/items/wear.h"
#include "game/things/owed.h"
#include "game/things/requests/requests.h"

namespace {
Herd& herd_of(Player& p) { return p.pockets.of<Herd>(); }
Map& flags(Player& p) { return p.pockets.of<Flags>().all; }
struct AtHotarnic { Turns turns; };  // in his pockets
}  // namespace

Herds::Herds(Main& main) : camps(main, "camps", CabinetFolder::SET_ASIDE), targets(main, camps), reports(main, camps), main(main) {
  main.services.need<Rounds>().owns(tasks);
  Requests& requests = main.services.need<Requests>();
  const auto changes = [this](auto how) {
    return [this, how](Player& p, i64 n) { return change(p, [how, n](Player& p, const Camp&) { return how(p, n); }), ""; };
  };
  requests.on("ocol_free", changes(care::release));
  requests.on("ocol_put", changes(care::put));
  requests.on("ocol_take", changes(care::take));
  requests.on("ocol_duty", changes(care::set_duty), Herds::beside());
  requests.on("ocol_merge", [this](Player& p, i64 id) {
    change(p, [id](Player& p, const Camp& camp) { return care::merge(p, id, ::camps::busy(camp)); });
    return "";
  }, Herds::beside());
  requests.on("hotar", [this](Player& p, i64 n) { return tasks.run(request(*this, p, n)), ""; }, Herds::beside());
  main.calls.on<c_camp>([this](Peer from, const c_camp& m) {
    if (Player* p = this->main.player(from); p && Requests::is_near(*p, Herds::beside())) tasks.run(set_camp(*this, *p, m));
  });
  main.characters->begins.add(Characters::LAST, [this](Player& p) { if (!p.is_bot() && !herd_of(p).all.empty()) tasks.run(catch_up(*this, p)); });
  main.services.need<Mending>().waits.add([this](Player& p) { return !herd_of(p).all.empty() && (tasks.run(mend(*this, p)), true); });
}

void Herds::add(Player& p, Caught one) {
  Value& last = flags(p)["ocol_n"];
  last = one.id = last.whole() + 1;
  herd_of(p).all.push_back(std::move(one));
  tell_bag(p);
}
Turns::Wait Herds::turn(Player& p) { return p.pockets.of<AtHotarnic>().turns.turn(); }
bool Herds::raids(const Player& p) { return copy_at(p.position()).kind == Closed::RAID; }

// ---- the camp's file and his herd

Task<Camp> Herds::fresh(Herds& of, Ref<Player> p) {
  std::optional<Camp> camp = co_await of.camps.read(Realm::key(*p));
  if (!p) co_return Camp();
  if (!camp) co_return Camp();
  std::string grown;
  const bool took = ::camps::hand_over(*camp, herd_of(*p), p->level, grown);
  if (took) {
    of.main.characters->save(*p);
    tell_bag(*p);
  }
  if (!grown.empty()) of.main.mention(*p, phrase("Apărând tabăra, au crescut: %s.", grown));
  const bool outgrown = camp->refresh(Owned::by(*p), of.now());
  if (outgrown) of.main.mention(*p, "Monștrii tăi au crescut și nu mai încap toți în puterea taberei: cei puși ultimii au ieșit din ea.");
  if (took || outgrown) co_await write(of, p);
  co_return *camp;
}
Task<> Herds::write(Herds& of, Ref<Player> p) {
  co_await of.camps.change(Realm::key(*p), [by = Owned::by(*p), now = of.now()](Camp& c) {
    if (!c.key.empty()) c.refresh(by, now);
    return true;
  });
}

Task<> Herds::catch_up(Herds& of, Ref<Player> p) {
  const auto mine = co_await turn(*p);
  if (p) co_await fresh(of, p);
}
void Herds::change(Player& p, Change how) { tasks.run(do_change(*this, p, std::move(how))); }
Task<> Herds::do_change(Herds& of, Ref<Player> p, Change how) {
  const auto mine = co_await turn(*p);
  if (!p) co_return;
  if (raids(*p)) co_return of.main.tell(*p, "Termină întâi atacul.");
  const Camp camp = co_await fresh(of, p);
  if (!p) co_return;
  const care::Said said = how(*p, camp);
  if (!said.text.empty()) of.main.tell(*p, said.text);
  if (!said.changed) co_return;
  of.main.characters->save(*p);
  tell_bag(*p);
  co_await write(of, p);
  if (p) co_await show(of, p);
}
/// The smith waits for what the herd's things suffered meanwhile.
Task<> Herds::mend(Herds& of, Ref<Player> p) {
  const auto mine = co_await turn(*p);
  if (p) co_await fresh(of, p);
  if (!p || !Requests::is_near(*p, {{"smith"}})) co_return;
  of.main.tell(*p, smith::repair(*p));
  of.main.characters->save(*p);
  tell_bag(*p);
  co_await write(of, p);
}

// ---- at the Hotarnic's

Task<> Herds::request(Herds& of, Ref<Player> p, i64 n) {
  const auto mine = co_await turn(*p);
  if (!p) co_return;
  AttackLists& lists = p->pockets.of<AttackLists>();
  const auto anew = [&](auto& list, double at) {
    const double left = at + AttackLists::AGE - of.main.clock;
    if (left > 0) return of.main.tell(*p, phrase("O listă nouă peste %d minute.", whole(std::ceil(left / 60))));
    list.clear();
  };
  if (n == 1) co_await empty_vault(of, p);
  if (n == 2) anew(lists.camps, lists.camps_at);
  if (n == 30) {
    of.main.tell(*p, care::buy_scroll(*p).text);
    of.main.characters->save(*p);
    tell_bag(*p);
  }
  if (n == 41) anew(lists.fortresses, lists.fortresses_at);
  if (p && !raids(*p)) co_await show(of, p);
}

Task<> Herds::set_camp(Herds& of, Ref<Player> p, c_camp wish) {
  const auto mine = co_await turn(*p);
  if (!p) co_return;
  if (wish.gate < 0 && p->level < Herd::LEVEL) co_return of.main.tell(*p, phrase("Tabăra se deblochează la nivelul %d.", Herd::LEVEL));
  co_await fresh(of, p);
  if (!p) co_return;
  const auto said = co_await of.camps.change(Realm::key(*p), [by = Owned::by(*p), wish, now = of.now()](Camp& c) {
    if (wish.gate < 0) return c.set(by, wish.layout, now);
    if (c.key.empty()) return Camp().set_gate(by, wish.gate, wish.layout, now);  // a gate alone makes no camp
    return c.set_gate(by, wish.gate, wish.layout, now);
  });
  if (!p) co_return;
  const char* failed = wish.gate < 0 ? "Tabăra nu a putut fi salvată. Încearcă din nou." : "Cetatea nu a putut fi salvată. Încearcă din nou.";
  const std::string text = said ? *said : failed;
  if (!text.empty()) of.main.tell(*p, text);
  co_await show(of, p);
}

Task<> Herds::empty_vault(Herds& of, Ref<Player> p) {
  constexpr const char* PAID = "camp_paid";  // of his flags
  const i64 had = Owed::had_by(*p, PAID);
  const auto all = co_await of.camps.change(Realm::key(*p), [by = Owned::by(*p), had, now = of.now()](Camp& c) {
    if (c.key.empty()) return had;
    c.refresh(by, now);
    return c.take_vault(had);
  });
  if (!p || !all) co_return;
  const i64 due = Owed::pay(*p, PAID, *all);
  of.main.tell(*p, due ? phrase("Ai luat %d kreds din vistieria taberei.", due) : "Vistieria taberei e goală.");
}

Task<> Herds::begin(Herds& of, Ref<Player> p) {
  constexpr i64 JELLIES = 12, SEALS = 3;
  if (!flags(*p)["hot_start"].flag()) {
    const Camp camp = co_await fresh(of, p);
    if (!p) co_return;
    const i64 count = std::min<i64>(JELLIES, i64(Herd::MOST) - std::ssize(herd_of(*p).all));
    List ids;
    for (i64 i = 0; i < count; ++i) {
      of.add(*p, {.kind = i % 3 == 2 ? "slime_p" : "slime"});
      ids.push_back(herd_of(*p).all.back().id);
    }
    const bool builds = camp.layout.empty() && count >= Camp::LEAST;
    flags(*p)["hot_start"] = true;
    flags(*p)["hot_start_ids"] = std::move(ids);
    if (builds) flags(*p)["hot_start_camp"] = true;
    items::put(*p, {{"pecete", SEALS}});
    of.main.characters->save(*p);
    tell_bag(*p);
    std::string gift = phrase("Hotarnicul ți-a dat %d gelatine și %d Peceți de hotar.", count, SEALS);
    if (builds)
      gift = phrase("Hotarnicul ți-a dat %d gelatine, o tabără gata făcută cu ele și %d Peceți de hotar. Încearc-o ca s-o publici.", count, SEALS);
    of.main.tell(*p, gift);
  }
  if (!flags(*p)["hot_start_camp"].flag()) co_return;  // it stays due until the disk has it
  const auto first = care::first_camp(care::first_ones(*p));
  const auto built = co_await of.camps.change(Realm::key(*p), [by = Owned::by(*p), first, now = of.now()](Camp& c) {
    return c.layout.empty() ? c.set(by, first, now) : "";
  });
  if (p && built) flags(*p).erase("hot_start_camp");
}
Task<> Herds::first_gates(Herds& of, Ref<Player> p) {
  const std::vector<i64> monsters = care::first_ones(*p);
  const auto built = co_await of.camps.change(Realm::key(*p), [by = Owned::by(*p), monsters, now = of.now()](Camp& c) {
    c.refresh(by, now);
    const bool bare = c.fort && std::all_of(c.fort->gates.begin(), c.fort->gates.end(), [](const Layout& gate) { return gate.empty(); });
    if (!bare || monsters.size() < Fortress::GATES * size_t(Camp::LEAST)) return false;
    for (size_t i = 0; i < Fortress::GATES; ++i) c.set_gate(by, i64(i), care::first_gate(monsters, i), now);
    return true;
  });
  if (!p || !built) co_return;
  flags(*p)["hot_start_gates"] = true;
  of.main.characters->save(*p);
  if (*built) of.main.tell(*p, "Hotarnicul ți-a pus câte patru gelatine în fiecare poartă a cetății. Încearc-o ca s-o publici.");
}

Task<> Herds::make_lists(Herds& of, Ref<Player> p) {
  const auto who = Targets::Attacker::by(*p);
  AttackLists& lists = p->pockets.of<AttackLists>();  // his as long as he is here
  if (p->level >= Herd::LEVEL && lists.camps.empty()) {
    auto found = co_await Targets::camps(of.targets, who);
    if (!p) co_return;
    lists.camps = std::move(found);
    lists.camps_at = of.main.clock;
  }
  if (p->level >= Fortress::LEVEL && lists.fortresses.empty()) {
    auto found = co_await Targets::fortresses(of.targets, who);
    if (!p) co_return;
    lists.fortresses = std::move(found);
    lists.fortresses_at = of.main.clock;
  }
}

Task<> Herds::show(Herds& of, Ref<Player> p) {
  if (p->is_bot()) co_return;
  if (p->level >= Herd::LEVEL) co_await begin(of, p);
  if (!p) co_return;
  Camp camp = co_await fresh(of, p);
  if (!p) co_return;
  if (camp.fort && camp.fort->open && !flags(*p)["hot_start_gates"].flag()) {
    co_await first_gates(of, p);
    if (p) camp = co_await fresh(of, p);
    if (!p) co_return;
  }
  const AttackLists& lists = p->pockets.of<AttackLists>();
  const bool missing = (p->level >= Herd::LEVEL && lists.camps.empty()) || (p->level >= Fortress::LEVEL && lists.fortresses.empty());
  if (missing) {
    of.send(*p, camp);  // whoever looks through a hundred thousand camps needs a moment
    co_await make_lists(of, p);
  }
  if (p) of.send(*p, camp);
}

void Herds::send(const Player& p, const Camp& camp) const {
  const i64 t = now(), budget = ::camps::budget(p.level);
  const auto next = [&](double at) { return std::max(0.0, at + AttackLists::AGE - main.clock); };
  const AttackLists none, &lists = p.pockets.find<AttackLists>() ? *p.pockets.find<AttackLists>() : none;
  s_hotar m{.choices = lists.camps, .next = next(lists.camps_at), .bands = bands::book(p), .now = t};
  m.camp = {
      .layout = camp.layout,
      .published = camp.published,
      .vault = camp.vault,
      .held = camp.held,
      .shield = Camp::shield_left(camp.shield, t),
      .log = camp.log,
      .level = camp.level,
      .power = camp.power,
      .budget = budget,
      .spent = ::camps::spent(camp.mobs),
      .full = ::camps::tribute_full(camp.level, camp.power),
      .count = std::ssize(camp.mobs),
  };
  const Fortress bare, &fort = camp.fort ? *camp.fort : bare;
  m.fort = {
      .open = fort.open,
      .layouts = fort.gates,
      .published = fort.published,
      .shield = Camp::shield_left(fort.shield, t),
      .log = fort.log,
      .choices = lists.fortresses,
      .next = next(lists.fortresses_at),
      .budget = budget,
  };
  for (size_t i = 0; i < Fortress::GATES; ++i) {
    const std::vector<Guard>& mobs = fort.mobs[i];
    m.fort.gates[i] = {std::ssize(mobs), ::camps::power(mobs), ::camps::spent(mobs), ::camps::level_of(mobs)};
  }
  main.calls.send(p.id, m);
}
