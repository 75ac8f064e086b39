#include "game/company/factions/factions.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/net/household.h"
#include "game/company/chat/filter.h"
#include "game/company/chat/messages.h"
#include "game/company/duels/duels.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/fights.h"
#include "game/hub/commands/commands.h"
#include "game/hub/rounds.h"
#include "game/land/year/folk.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"

namespace {
constexpr double AGAIN = 600;                 // seconds until the same one brings glory again
constexpr i64 BELOW = 15;                     // levels: whoever is so far below brings none
constexpr double STRAYS = 10;                 // metres round the Rift in which a streak goes on
constexpr i64 STREAKS[] = {3, 5, 10, 15, 20, 30};
constexpr const char* NONE = "Nu ești în nicio facțiune (F4).";

struct Streak { i64 now = 0; };               // foes felled in a row
}  // namespace

Factions::Factions(Main& main, Duels& duels)
    : main(main), realm(main.services.need<Realm>()), book(main, "factions.json"), members(main, "faction_members.json"),
      tags(main, [](const Player& p) {
        const std::string key = faction_of(p);
        return key.empty() ? std::nullopt : std::optional(s_fac_tags::Row{.faction = key});
      }) {
  book.share("factions", [] {});
  realm.on("fac", [this](const Fellow& who, const std::string& what, const std::string& arg) { keep(who, what, arg); });
  main.calls.on<c_fac>([this](Peer from, const c_fac& m) {
    Player* p = this->main.player(from);
    if (!p) return;
    if (m.what == "join") if (std::string why = join(*p, m.arg); !why.empty()) this->main.tell(*p, why);
    this->main.calls.send(from, told(*p));
  });
  Commands& commands = main.services.need<Commands>();
  commands.add({.words = {"f"}, .form = "mesaj", .does = "vorbești cu facțiunea ta", .silenced = Command::SPEAKS,
                .answer = [this](Player& p, std::string_view rest) { return speak(p, rest); }});
  commands.add({.words = {"factiune", "facțiune"}, .does = "vezi facțiunile", .silenced = Command::MAY,
                .answer = [this](Player& p, std::string_view rest) -> std::string {
                  if (!rest.empty()) return join(p, lower(rest));
                  open(p);
                  return {};
                }});
  duels.brings.add([this](Player& killer, const Player& fallen) { return fell(killer, fallen); });
  main.fights->player_fell.add([](Player& p, Fighter*) { p.pockets.of<Streak>().now = 0; });
  main.fights->worth.add(Fights::FACTIONS, [this](Player& killer, const vec3& at, i64& xp, i64& kreds) {
    xp = nearest(double(xp) * factions::xp_factor(killer.level, dvec3(killer.position()), won(killer)));
    kreds = nearest(double(kreds) * factions::kreds_factor(killer.level, dvec3(at)));
  });
  main.fights->rose.add([this](Player& p) {
    if (p.level != factions::LEVEL || p.is_bot() || !faction_of(p).empty()) return;
    this->main.mention(p, phrase("Nivelul %d: poți alege o facțiune (F4).", factions::LEVEL));
    open(p);
  });
  main.characters->entered.add(Characters::LAST, [this](Player& p) { tell_main(p); });
  main.accounts->forgotten.add([this](const std::string& who) { belongs(who, ""); });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.every(3600, [this] { for (const Player& p : this->main.players) tell_main(p); });  // it may have begun anew
  rounds.every(60, [this] { forget_streaks(); });
  rounds.every(600, [this] { turn_week(); });
  if (!book.closed() && !members.closed()) {  // one of the two may be older than the other
    book.now.n.clear();
    for (const auto& [who, key] : members.now) ++book.now.n[key];
  }
  turn_week();
}

// ---- members

std::string Factions::join(Player& p, const std::string& key) {
  const FactionRow* to = find_faction(key);
  if (!to) return {};
  Faction& own = p.pockets.of<Faction>();
  const i64 now = unix_seconds();
  const factions::Answer a = factions::join({
      .level = p.level,
      .faction = own.key,
      .seconds = now - own.since,
      .kreds = p.kreds,
      .glory = own.glory,
      .members = book.now.n,
      .to = key,
  });
  if (!a.refused.empty()) return a.refused;
  if (a.pays && !Price{.kreds = a.pays}.take(p)) return {};
  const std::string left = std::exchange(own.key, key);
  own.since = now;
  own.glory = a.glory;
  if (a.gift) Reward{.purse = a.gift}.give(p);
  main.characters->save(p);
  tell_bag(p);
  tell_main(p);
  tags.tell_if_new();
  main.calls.send(p.id, told(p));
  say("SERVER t=%.0f %s joined %s%s", main.clock, p.label, key, left.empty() ? "" : ", and left " + left);
  return a.gift ? phrase("Ai intrat în %s: +%d kreds, fiindcă e mai mică.", to->name, a.gift) : phrase("Ai intrat în %s.", to->name);
}

std::string Factions::speak(Player& p, std::string_view rest) {
  const FactionRow* f = find_faction(faction_of(p));
  if (!f) return NONE;
  const std::string text = chat_filter::cleaned(p, cut(rest, 160));
  if (text.empty()) return {};
  chat_filter::note(p, f->tag, "", text);
  realm.ask("fac", p, "chat", phrase("%s|%s", f->key, text));
  return {};
}

void Factions::tell_main(const Player& p) const {
  if (const std::string key = faction_of(p); !key.empty() && !p.is_bot()) realm.ask("fac", p, "here", key + "|");
}
void Factions::open(const Player& p) const {
  main.calls.send(p.id, told(p));
  main.calls.send(p.id, s_fac_open{});
}

s_faction Factions::told(const Player& p) const {
  const Faction* own = p.pockets.find<Faction>();
  const Streak* streak = p.pockets.find<Streak>();
  const i64 now = unix_seconds();
  const auto until = [now](i64 then) { return double(std::max<i64>(0, then - now)); };
  s_faction m{.n = book.now.n, .score = book.now.score, .won = book.now.won, .week_left = until(tournament_ends(tournament_week(now)))};
  if (own && !own->key.empty()) {
    m.f = own->key;
    m.glory = own->glory;
    m.switch_in = until(own->since + factions::STAYS);
  }
  if (streak) m.streak = streak->now;
  return m;
}
bool Factions::won(const Player& p) const { return !book.now.won.empty() && faction_of(p) == book.now.won; }

// ---- the Rift

std::string Factions::fell(Player& killer, const Player& fallen) {
  if (fallen.is_bot() || !war_zone::holds(dvec3(killer.position())) || fallen.level <= killer.level - BELOW) return {};
  if (household(main.about(killer.id).address) == household(main.about(fallen.id).address)) return {};
  std::erase_if(felled, [this](const auto& f) { return main.clock - f.second > AGAIN; });
  if (!felled.emplace(std::pair(Realm::key(killer), Realm::key(fallen)), main.clock).second) return {};
  i64& streak = killer.pockets.of<Streak>().now;
  ++streak;
  if (std::find(std::begin(STREAKS), std::end(STREAKS), streak) != std::end(STREAKS))
    realm.tell_here(phrase("%s: %d la rând în Falie. Cine pune punct?", killer.label, streak));
  Faction& own = killer.pockets.of<Faction>();
  const std::string his = faction_of(fallen);
  const bool counts = !own.key.empty() && !his.empty() && own.key != his;
  if (counts) {
    ++own.glory;
    main.characters->save(killer);
    realm.report("fac", "glory", own.key + "|1");
  }
  if (!killer.is_bot()) main.calls.send(killer.id, told(killer));
  return !counts ? "" : "+1 glorie";
}
void Factions::forget_streaks() {
  for (Player& p : main.players)
    if (Streak* s = p.pockets.find<Streak>(); s && s->now && level_distance(p.position(), war_zone::CENTRE) > war_zone::REACH + STRAYS) s->now = 0;
}

// ---- on the leading program

void Factions::keep(const Fellow& who, const std::string& what, const std::string& arg) {
  const size_t bar = arg.find('|');
  if (bar == arg.npos) return;
  const std::string key = arg.substr(0, bar), rest = arg.substr(bar + 1);
  const FactionRow* f = find_faction(key);
  if (!f) return;
  if (what == "chat") {
    const s_chat line{phrase("[%s] %s", f->tag, who.label), rest};
    for (const Fellow& other : realm.everyone())
      if (const auto his = members.now.find(other.key); his != members.now.end() && his->second == key) realm.send(other.key, line);
  } else if (what == "here" && !who.key.empty()) {
    belongs(who.key, key);
  } else if (what == "glory" && who.key.empty() && !book.closed()) {
    turn_week();
    book.now.score[key] += to_whole(rest);
    book.changed();
  }
}
void Factions::belongs(const std::string& who, const std::string& key) {
  if (book.closed() || members.closed()) return;
  const auto was = members.now.find(who);
  const std::string left = was == members.now.end() ? "" : was->second;
  if (left == key) return;
  if (!left.empty()) --book.now.n[left];
  if (key.empty()) members.now.erase(was);
  else ++book.now.n[key], members.now[who] = key;
  members.changed();
  book.changed();
}

void Factions::turn_week() {
  const i64 week = tournament_week(unix_seconds());
  Table& t = book.now;
  if (book.closed() || t.week == week) return;
  const i64 runa = t.score["runa"], neon = t.score["neon"];
  const bool just_now = t.week == week - 1;
  t.won = !just_now || runa == neon ? "" : runa > neon ? "runa" : "neon";
  t.score.clear();
  t.week = week;
  book.changed();
  const FactionRow* f = find_faction(t.won);
  if (f) main.announce(phrase("%s a câștigat săptămâna în Falie, %d la %d.", f->name, std::max(runa, neon), std::min(runa, neon)));
}
