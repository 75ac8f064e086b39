#include "game/camps/bands/bands.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/words.h"
#include "game/camps/bands/battle.h"
#include "game/door/characters/characters.h"
#include "game/hub/realm/realm.h"
#include "game/hub/rounds.h"
#include "game/people/player/flags.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/requests/requests.h"

namespace {
const Switch SWITCH{"--bandfast --hotarnoip", "bands march six seconds; also against camps of one's own house"};
void write_book(Player& p, const std::vector<Band>& book) { p.pockets.of<Flags>().all["bands"] = to_value(book); }
}  // namespace

std::vector<Band> bands::book(const Player& p) {
  std::vector<Band> all;
  if (const Flags* flags = p.pockets.find<Flags>()) from_value(flags->all["bands"], all, 100);
  return all;
}

bands::Refusal bands::refuses(const Player& p, const std::vector<i64>& ids, i64 now) {
  const Herd none, &herd = p.pockets.find<Herd>() ? *p.pockets.find<Herd>() : none;
  if (p.level < Herd::LEVEL) return {true};
  if (ids.empty() || std::ssize(ids) > Band::MOST) return {false, phrase("O ceată are între 1 și %d monștri.", Band::MOST)};
  for (auto id = ids.begin(); id != ids.end(); ++id) {
    const Caught* c = herd.find(*id);
    if (!c || std::find(ids.begin(), id, *id) != id) return {true};
    if (c->rests > now) return {false, phrase("%s încă se odihnește.", c->name())};
  }
  return {};
}
i64 bands::pay(const CampTarget& camp, bool won) {
  return won ? whole(double(camps::pay(camp.level, camp.power)) * Band::PAY * (camp.game ? camps::GAME_PAY : 1)) : 0;
}

std::vector<i64> bands::sent(Player& p, Band band) {
  constexpr size_t KEPT = 10;
  for (const i64 id : band.band) if (Caught* c = p.pockets.of<Herd>().find(id)) c->rests = band.end + Band::REST;
  std::vector<Band> all = book(p);
  p.pockets.of<Flags>().all["band_n"] = band.id;
  all.insert(all.begin(), std::move(band));
  std::vector<i64> gone;
  for (; all.size() > KEPT; all.pop_back()) gone.push_back(all.back().id);
  write_book(p, all);
  return gone;
}

std::vector<i64> bands::visit(Camp& camp, const Visit& v) {
  camp.earned(camp.mobs, v.won ? Camp::BROKE : Camp::HELD);
  std::vector<i64> gone = camp.note(CampAttack{.who = v.who, .broke = v.won, .t = v.arrives, .band = true});
  const auto last = camp.band_from.find(v.key);
  const bool same_house = !v.any_address && !v.address.empty() && v.address == camp.ip;
  if (v.won || same_house || (last != camp.band_from.end() && std::abs(v.now - last->second) < Camp::REPEAT)) return gone;
  camp.held += whole(double(camps::pay(camp.level, camp.power)) * Band::PAY);
  camp.band_from[v.key] = v.now;
  std::erase_if(camp.band_from, [&](const auto& row) { return std::abs(v.now - row.second) >= Camp::REPEAT; });
  return gone;
}

care::Said bands::claim(Player& p, i64 id, i64 now) {
  std::vector<Band> all = book(p);
  const auto band = std::find_if(all.begin(), all.end(), [&](const Band& b) { return b.id == id; });
  if (band == all.end()) return {};
  if (now < band->end) return {"Ceata încă e pe drum."};
  if (std::exchange(band->taken, true)) return {};
  write_book(p, all);
  std::vector<std::string> grown;
  for (Caught& c : p.pockets.of<Herd>().all) {
    if (!contains(band->band, c.id)) continue;
    if (c.grow(band->won ? Camp::WON : Camp::LOST, p.level) > 0) grown.push_back(phrase("%s (nv. %d)", c.name(), c.level));
  }
  const bool pays = band->won && band->pay > 0;
  if (pays) Reward{.kreds = band->pay}.give(p);
  const std::string more = joined(grown);
  if (pays) {
    if (grown.empty()) return {phrase("Ceata ta a spart %s: +%d kreds.", band->title, band->pay), true};
    return {phrase("Ceata ta a spart %s: +%d kreds. Au crescut: %s.", band->title, band->pay, more), true};
  }
  if (grown.empty()) return {phrase("Ceata ta n-a putut sparge %s.", band->title), true};
  return {phrase("Ceata ta n-a putut sparge %s. Au crescut: %s.", band->title, more), true};
}

Bands::Bands(Main& main) : fights(main, "autobattles"), raids(main, "raidreplays"), main(main), herds(main.services.need<Herds>()) {
  main.services.need<Rounds>().owns(tasks);
  Requests& requests = main.services.need<Requests>();
  requests.on("band_claim", [this](Player& p, i64 id) {
    herds.change(p, [now = herds.now(), id](Player& p, const Camp&) { return bands::claim(p, id, now); });
    return "";
  }, Herds::beside());
  requests.on("band_replay", [this](Player& p, i64 id) { return tasks.run(watch(*this, p, id)), ""; }, Herds::beside());
  main.calls.on<c_band>([this](Peer from, const c_band& m) {
    if (Player* p = this->main.player(from); p && !p->dead && Requests::is_near(*p, Herds::beside())) tasks.run(send(*this, *p, m));
  });
  const auto visit_of = [](const Report& r) {
    bands::Visit v;
    from_value(Value(r.what), v);
    return v;
  };
  herds.reports.on("band", {.write = [visit_of, replays = raids](Camp& c, const Report& r) {
                              for (const i64 replay : bands::visit(c, visit_of(r))) replays.drop(r.to, replay);
                              return 0;
                            },
                            .done = [this, visit_of](Player&, const Report& r, i64) {
                              const bands::Visit v = visit_of(r);
                              if (v.won) this->main.services.need<Realm>().mention(r.to, CampAttack{.who = v.who, .broke = true, .band = true}.said());
                            }});
}

Task<> Bands::send(Bands& of, Ref<Player> p, c_band wish) {
  const auto mine = co_await Herds::turn(*p);
  if (!p) co_return;
  const i64 now = of.herds.now();
  const bands::Refusal why = bands::refuses(*p, wish.ids, now);
  if (!why.text.empty()) of.main.tell(*p, why.text);
  if (why) co_return;
  const std::vector<CampChoice>& choices = p->pockets.of<AttackLists>().camps;
  if (wish.choice < 0 || wish.choice >= std::ssize(choices)) co_return;
  const std::optional<CampTarget> camp = co_await Targets::camp(of.herds.targets, choices[size_t(wish.choice)].key);
  if (!p) co_return;
  if (!camp) co_return of.main.tell(*p, "Tabăra aceasta nu mai poate fi atacată. Alege alta.");

  std::vector<Caught> fighters;
  for (const i64 id : wish.ids) if (const Caught* c = p->pockets.of<Herd>().find(id)) fighters.push_back(c->fighting());
  Band band{
      .id = p->pockets.of<Flags>().all["band_n"].whole() + 1,
      .key = camp->key,
      .title = camp->game ? camp->owner : phrase("tabăra lui %s", camp->owner),
      .start = now,
      .end = now + of.march(),
      .band = wish.ids,
      .level = camp->level,
  };
  struct Fought { Replay replay; std::string text; };
  const auto fought = co_await of.main.workers.run([fighters, camp, title = band.title] {
    Random spreads(fresh_seed()), chance(fresh_seed());
    Fought f{Battle(fighters, camp->mobs, camp->layout, camp->level, [&] { return spreads.real(); }, [&] { return chance.real(); }).run()};
    f.replay.title = title;
    f.replay.level = camp->level;
    f.text = to_json(f.replay.written());
    return f;
  });
  if (!p) co_return;

  const Replay& fight = fought.replay;
  const std::string key = Realm::key(*p);
  band.won = fight.won;
  band.pay = bands::pay(*camp, fight.won);
  of.fights.keep(key, band.id, fought.text);
  for (const i64 gone : bands::sent(*p, band)) of.fights.drop(key, gone);
  if (!camp->game) {
    const bands::Visit visit{p->label, key, p->is_bot() ? "" : of.main.about(p->id).address, fight.won, of.main.args.has("--hotarnoip"), now, band.end};
    of.herds.reports.send(*p, camp->key, "band", to_value(visit).map());
  }
  of.main.characters->save(*p);
  tell_bag(*p);
  if (of.main.args.has("--shotlog")) {
    say("BAND %s -> %s won %s pay %d after %.1fs (%d frames, %d events)", p->label, band.key,
        fight.won ? "true" : "false", band.pay, fight.ended, fight.frames.size(), fight.events.size());
  }
  of.main.tell(*p, phrase("Ceata a plecat spre %s. Ajunge în %d minute.", band.title, std::max<i64>(1, of.march() / 60)));
  co_await Herds::show(of.herds, p);
}

Task<> Bands::watch(Bands& of, Ref<Player> p, i64 id) {
  const std::vector<Band> book = bands::book(*p);
  const auto band = std::find_if(book.begin(), book.end(), [&](const Band& b) { return b.id == id; });
  if (band == book.end() || of.herds.now() < band->end) co_return;
  const std::optional<Replay> replay = co_await of.fights.read(Realm::key(*p), id);
  if (p && replay) of.main.calls.send(p->id, s_band_replay{*replay});
}
