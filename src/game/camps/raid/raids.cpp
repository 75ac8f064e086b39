#include "game/camps/raid/raids.h"
#include "game/camps/bands/bands.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/fight/runs/ways.h"
#include "game/hub/realm/realm.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/people/player/flags.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"

namespace {
/// What the numbers of "hotar" ask for, as far as it is a raid.
struct Ask {
  bool fort, proof;
  size_t choice = 0;  // of his list
  static std::optional<Ask> of(i64 n) {
    if (n == 20 || n == 40) return Ask{n == 40, true};
    if ((n >= 10 && n < 20) || (n >= 50 && n < 60)) return Ask{n >= 50, false, size_t(n % 10)};
    return {};
  }
};

Map& book_of(Player& p) {  // when he last broke whose camp
  Value& book = p.pockets.of<Flags>().all["raided"];
  if (!book.as<Map>()) book = Map();
  return *book.as<Map>();
}

/// Why he may not begin one now; empty: he may.
std::string refuses(const Player& p, bool fort) {
  constexpr double CALM = 6;  // seconds since the last blow
  if (fort && p.level < Fortress::LEVEL) return phrase("Cetățile se atacă de la nivelul %d.", Fortress::LEVEL);
  if (p.level < Herd::LEVEL) return phrase("Taberele se atacă de la nivelul %d.", Herd::LEVEL);
  if (copy_at(dvec3(p.position()))) return "Ești deja într-o luptă de felul acesta.";
  if (p.main.fights->duels.first(p)) return "Termină întâi duelul.";
  if (ways::fights(p, CALM)) return "Ești în luptă. Așteaptă puțin.";
  return {};
}

std::string greeting(const RaidTarget& t) {
  const i64 minutes = i64(t.seconds()) / 60;
  if (t.fort && t.proof)
    return phrase("Încercarea cetății tale: sparge %d Inimi din %d, câte %d minute la fiecare poartă.", t.need(), Fortress::GATES, minutes);
  if (t.fort) return phrase("Sparge %d Inimi din %d, câte %d minute la fiecare poartă!", t.need(), Fortress::GATES, minutes);
  return t.proof ? phrase("Încercarea taberei tale: sparge-i Inima în %d minute.", minutes) : phrase("Sparge Inima taberei în %d minute!", minutes);
}

struct AwaitsPay { std::optional<s_raid> end; };  // in his pockets: he has won, and the camp's file doesn't know it yet
}  // namespace

Raids::Raids(Main& m) : main(m), herds(m.services.need<Herds>()), files(m.services.need<Bands>().raids) {
  main.services.need<Rounds>().owns(tasks);
  if (main.services.need<Spine>().owns(vec3(raid::origin(0)))) {
    const auto ended = [this](Player* p, const RaidTarget& t, RaidPlot::Ended how) { return over(p, t, std::move(how)); };
    for (int slot = 0; slot < raid::SLOTS; ++slot) plots.emplace_back(main, slot, ended);
  }
  Requests& requests = main.services.need<Requests>();
  requests.on("hotar", [this](Player& p, i64 n) { return ask(p, n); }, Herds::beside(-10));
  requests.on("raid_replay", [this](Player& p, i64 n) { return tasks.run(watch(*this, p, n)), ""; }, Herds::beside());
  requests.on("raid_leave", [this](Player& p, i64) { if (RaidPlot* plot = of(p)) plot->give_up(); return ""; });
  herds.reports.on("raid", {.write = [recorded = recorded, files = files](Camp& c, const Report& r) { return write(c, r, *recorded, files); },
                            .done = [this](Player& p, const Report& r, i64 loot) {
                              RaidReport raid;
                              from_value(Value(r.what), raid);
                              recorded->take(raid.fights);  // of a camp that is gone
                              if (!raid.won) return;
                              const CampAttack fell{.who = raid.who, .broke = true, .loot = loot};
                              main.services.need<Realm>().mention(r.to, raid.fort ? FortressAttack{.who = raid.who, .broke = true}.said() : fell.said());
                              pay(p, raid, loot, std::exchange(p.pockets.of<AwaitsPay>().end, {}).value_or(s_raid()));
                            }});
  main.characters->leaving.add([this](Player& p) { if (RaidPlot* plot = of(p)) plot->left_world(); });
  main.fights->goes_home.add([this](Player& p) -> std::string {
    RaidPlot* plot = of(p);
    if (!plot) return {};
    plot->give_up();
    return raid::lost(plot->against(), "left");
  });
  main.fights->rises_at.add([this](const Player& p) -> std::optional<vec3> {
    const Closed in = copy_at(dvec3(p.position()));
    if (in.kind != Closed::RAID) return {};
    const dvec2 out = way_out(main.world.ground, in);
    return main.world.ground.on_ground({float(out.x), 0, float(out.y)});
  });
}

RaidPlot* Raids::of(const Player& p) {
  const auto plot = std::find_if(plots.begin(), plots.end(), [&](const RaidPlot& r) { return r.is_his(p); });
  return plot == plots.end() ? nullptr : &*plot;
}

// ---- how one begins

std::string Raids::ask(Player& p, i64 n) {
  if (!Ask::of(n)) return {};
  tasks.run(start(*this, p, n));
  return Requests::DONE;
}
Task<> Raids::start(Raids& of, Ref<Player> p, i64 n) {
  const auto mine = co_await Herds::turn(*p);
  if (p) co_await begin(of, p, n);
  if (p && !of.of(*p)) co_await Herds::show(of.herds, p);
}
Task<> Raids::begin(Raids& of, Ref<Player> p, i64 n) {
  const Ask ask = *Ask::of(n);
  if (const std::string why = refuses(*p, ask.fort); !why.empty()) co_return of.main.tell(*p, why);
  std::optional<RaidTarget> found = co_await find(of, p, n);
  if (!p || !found) co_return;
  if (const std::string why = refuses(*p, ask.fort); !why.empty()) co_return of.main.tell(*p, why);  // he may have been struck meanwhile
  if (!p->alive() || !Requests::is_near(*p, Herds::beside())) co_return;
  const auto plot = std::find_if(of.plots.begin(), of.plots.end(), [](const RaidPlot& r) { return r.run.ready(); });
  if (plot == of.plots.end()) co_return of.main.tell(*p, "Toate locurile de luptă sunt ocupate. Încearcă peste un minut.");
  const std::string words = greeting(*found);
  if (!ask.proof) {  // it is off his list
    AttackLists& lists = p->pockets.of<AttackLists>();
    const auto same = [&](const auto& choice) { return choice.key == found->key; };
    if (ask.fort) std::erase_if(lists.fortresses, same);
    else std::erase_if(lists.camps, same);
  }
  plot->begin(*p, std::move(*found));
  of.main.tell(*p, words);
}

Task<std::optional<RaidTarget>> Raids::find(Raids& of, Ref<Player> p, i64 n) {
  const Ask ask = *Ask::of(n);
  const auto no = [&](const std::string& why) { return of.main.tell(*p, why), std::nullopt; };
  if (ask.proof) {
    RaidTarget t = RaidTarget::own(co_await Herds::fresh(of.herds, p), ask.fort);
    if (!p) co_return std::nullopt;
    for (const CampTarget& c : t.camps) {
      if (std::ssize(c.mobs) >= Camp::LEAST) continue;
      co_return no(ask.fort ? phrase("Pune cel puțin %d monștri în fiecare poartă ca s-o poți încerca.", Camp::LEAST)
                            : phrase("Pune cel puțin %d monștri în tabără ca s-o poți încerca.", Camp::LEAST));
    }
    co_return t;
  }
  const AttackLists& lists = p->pockets.of<AttackLists>();
  if (ask.choice >= (ask.fort ? lists.fortresses.size() : lists.camps.size())) co_return std::nullopt;
  std::optional<RaidTarget> t;
  if (ask.fort) {
    if (auto found = co_await Targets::fortress(of.herds.targets, lists.fortresses[ask.choice].key)) t = RaidTarget::of(std::move(*found));
  } else if (auto found = co_await Targets::camp(of.herds.targets, lists.camps[ask.choice].key)) t = RaidTarget::of(std::move(*found));
  if (!p) co_return std::nullopt;
  if (!t) co_return no(ask.fort ? "Cetatea aceasta nu mai poate fi atacată. Alege alta." : "Tabăra aceasta nu mai poate fi atacată. Alege alta.");
  if (t->game) co_return t;
  const i64 now = of.herds.now();
  if (Camp::shield_left(ask.fort ? t->record.fort->shield : t->record.shield, now))
    co_return no(ask.fort ? "Cetatea e sub scut. Alege alta." : "Tabăra e sub scut. Alege alta.");
  t->pays = raid::pays(book_of(*p), t->book_key(), now, Targets::Attacker::by(*p).address, t->record.ip);
  co_return t;
}

// ---- how one ends

i64 Raids::Recorded::put(std::vector<Replay> fights) {
  const std::lock_guard hold(lock);
  if (fights.empty()) return 0;
  all[++last] = std::move(fights);
  return last;
}
std::vector<Replay> Raids::Recorded::take(i64 number) {
  const std::lock_guard hold(lock);
  const auto found = all.extract(number);
  return found ? std::move(found.mapped()) : std::vector<Replay>();
}

i64 Raids::over(Player* p, const RaidTarget& t, RaidPlot::Ended how) {
  if (!p || (how.why == "gone" && main.services.need<Realm>().ends)) return 0;  // the program ends, not he
  if (t.proof && how.won) return tasks.run(publish(*this, *p, t.fort)), 0;
  s_raid end{.title = t.title(), .proof = t.proof, .fort = t.fort, .won = how.won};
  if (!how.won) end.said = raid::lost(t, how.why);
  else if (!t.pays) end.said = phrase("Ai spart %s. De data asta fără pradă: ai mai atacat-o de curând sau sunteți din aceeași casă.", t.title());
  if (!t.pays || (t.game && !how.won)) return tell_end(*p, end), 0;

  RaidReport r{
      .who = p->label,
      .title = t.title(),
      .fort = t.fort,
      .won = how.won,
      .level = t.level,
      .pay = t.pay(),
      .monsters = t.monsters(),
      .gates = how.broken,
  };
  if (how.won) r.draw_prizes(main.chance.real(), main.chance.real());
  if (t.game) return pay(*p, r, 0, end), r.pay;
  r.fights = recorded->put(std::move(how.fights));
  if (how.won) {
    raid::remember(book_of(*p), t.book_key(), herds.now());
    p->pockets.of<AwaitsPay>().end = end;
    tasks.run(be_patient(*this, *p));
  } else tell_end(*p, end);
  herds.reports.send(*p, t.key, "raid", to_value(r).map());
  return how.won ? r.pay : 0;
}

/// On a worker: the file of the camp that was raided.
i64 Raids::write(Camp& c, const Report& r, Recorded& recorded, const ReplayFiles& files) {
  RaidReport raid;
  from_value(Value(r.what), raid);
  std::vector<Guard> who = raid.fort ? std::vector<Guard>() : c.mobs;
  if (raid.fort && c.fort) for (const auto& gate : c.fort->mobs) who.insert(who.end(), gate.begin(), gate.end());
  const bool counts = raid.won || c.gains(raid.fort ? Camp::FORTRESS_RAIDS : Camp::RAIDS, r.from, r.t);
  const i64 loot = counts ? raid::suffer(c, raid, who, r.t) : 0;
  std::vector<i64> replays;
  for (const Replay& fight : recorded.take(raid.fights)) {
    replays.push_back(++c.rp_n);
    files.keep(r.to, c.rp_n, to_json(fight.written()));
  }
  const i64 first = replays.empty() ? 0 : replays[0];
  const std::vector<i64> gone = raid.fort ? c.note(FortressAttack{raid.who, raid.won, r.t, raid.gates, replays})
                                          : c.note(CampAttack{.who = raid.who, .broke = raid.won, .loot = loot, .t = r.t, .replay = first});
  for (const i64 replay : gone) files.drop(r.to, replay);
  return loot;
}

void Raids::pay(Player& p, const RaidReport& r, i64 loot, s_raid end) {
  const i64 had = p.kreds;
  r.reward(loot).give(p);
  main.characters->save(p);
  end.said = r.said();
  end.pay = p.kreds - had;
  if (!end.title.empty()) return tell_end(p, end);
  main.tell(p, end.said);  // he plays on since
}
Task<> Raids::be_patient(Raids& of, Ref<Player> p) {
  constexpr double LONG = 4;  // seconds for a disk
  co_await after(LONG);
  if (!p || !p->pockets.of<AwaitsPay>().end) co_return;
  s_raid end = *std::exchange(p->pockets.of<AwaitsPay>().end, {});
  end.said = phrase("Ai spart %s. Prada îți vine de îndată ce serverul o poate scrie.", end.title);
  of.tell_end(*p, end);
}

Task<> Raids::publish(Raids& of, Ref<Player> p, bool fort) {
  const auto mine = co_await Herds::turn(*p);
  if (!p) co_return;
  const auto done = co_await of.herds.camps.change(Realm::key(*p), [by = Owned::by(*p), fort, now = of.herds.now()](Camp& c) {
    c.refresh(by, now);
    return c.publish(fort);
  });
  if (!p) co_return;
  s_raid end{.proof = true, .fort = fort, .won = done && *done};
  if (!end.won) end.said = fort ? "Cetatea nu a putut fi salvată. Încearcă din nou." : "Tabăra nu a putut fi salvată. Încearcă din nou.";
  else if (fort) end.said = "Ți-ai trecut cetatea: e publicată. De acum o pot ataca și alții.";
  else end.said = "Ți-ai trecut tabăra: e publicată. De acum o pot ataca și alții, iar ea îți strânge tribut.";
  of.tell_end(*p, end);
}

Task<> Raids::watch(Raids& of, Ref<Player> p, i64 n) {
  const std::optional<Replay> replay = co_await of.files.read(Realm::key(*p), n);
  if (p && replay) of.main.calls.send(p->id, s_band_replay{*replay});
}
