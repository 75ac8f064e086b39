// What stands in the data folder before all begin, and whether it is all there, once, when they have ended.
#pragma once
#include "engine/base/clock.h"
#include "engine/files/store.h"
#include "game/camps/camp/camp.h"
#include "game/company/guilds/council.h"
#include "game/fight/monster/spawns.h"
#include "game/land/district/place.h"
#include "game/land/lands/lands.h"
#include "game/land/passage/road.h"
#include "game/people/goals/goals.h"
#include "game/people/guilds/guilds.h"
#include "game/people/player/character_file.h"
#include "game/things/items/stats.h"
#include "folk.h"

namespace soak {
// write_books puts the first four into the files and Count takes them off again, so what remains
// is what play has changed. BANK leaves one over when two or three share it.
constexpr i64 KREDS = 2'000'000, IRON = 1000, POTIONS = 10, BANK = 1'000'003, GIFT = 7;
constexpr i64 LEVEL = 39;                        // of all but the hunters: too low for a fortress
// Things are numbered i * 100 + k + 1, so player 3 has 301 to 308. Neither count may pass 100, or
// the numbers would run into the next player's.
constexpr int HERE = 8, THROWS = 4;              // things that each has at the start, and others that he hands on

/// Of ten players four hunt, two walk over borders, four live in the village; of these one stands at the smith's and one at the Hotarnic's.
inline bool hunts(int i) { return i % 10 < 4; }
inline bool walks(int i) { return i % 10 == 4 || i % 10 == 5; }
inline bool meets_monsters(int i) { return hunts(i) || walks(i); }  // they pay him, or a monkey robs him: nobody counts his kreds
inline bool lives_in_village(int i) { return i % 10 > 5; }
inline bool founds(int i) { return i % 10 == 9; }  // has no guild at the start
inline Villager::Place place_of(int i) { return i % 10 == 6 ? Villager::AT_THE_SMITH : i % 10 == 7 ? Villager::AT_THE_HOTARNIC : Villager::IN_THE_SQUARE; }

/// Straight ways over the borders of two lands.
struct Crossing { dvec2 at, along; };
// The tens take turns at three borders, so both walkers of a ten start at the same point: 4 and 5
// at the tunnel, 14 and 15 at the gorge, 24 and 25 on the road.
inline Crossing crossing(int i) {
  const auto between = [](dvec2 a, dvec2 b, double t) { return Crossing{mix(a, b, t), normalize(b - a)}; };
  const dvec2 road[] = {{passage::POINTS[4].x, passage::POINTS[4].z}, {passage::POINTS[5].x, passage::POINTS[5].z}};
  const Crossing all[] = {between(Lands::TUNNEL_A, Lands::TUNNEL_B, 0.5), between(Lands::GORGE_A, Lands::GORGE_B, 0.5), between(road[0], road[1], 0.1)};
  return all[size_t(i / 10) % std::size(all)];
}
/// Where monsters of a land live that a strong hunter isn't afraid of: each land has as many hunters.
inline dvec2 hunting_ground(int i) {
  // The first test that fits decides, so their order matters. The number is compared with i % 5,
  // so places that come out as 5 are never chosen.
  const auto land = [](dvec2 p) {
    if (district::contains(p.x, p.y)) return 0;
    if (length(p - Lands::JUNGLE) < Lands::JUNGLE_R) return 1;
    if (length(p - Lands::CYBER) < 0.8 * Lands::CYBER_R) return 2;
    return length(p) < 220 ? 3 : p.x > 500 ? 4 : 5;
  };
  std::vector<dvec2> all;
  for (const SpawnRow& row : SPAWNS) if (land(row.at) == i % 5 && row.count >= 4 && row.level <= 60) all.push_back(row.at);
  // Each of the five lands needs at least one row that passes the filter, or the remainder would
  // be taken by zero.
  return all[size_t(i) % all.size()];
}

inline Herd herd() {
  Herd h;
  // The numbers must have no gap: 1 to GUARDS stand in the camp's layout, and a Villager sends out
  // the rest one after another up to LAST_SCOUT.
  for (i64 id = 1; id <= Villager::LAST_SCOUT; ++id) h.all.push_back(id <= Villager::GUARDS ? Caught{.id = id, .kind = "wolf", .level = 30} : Caught{.id = id, .kind = "slime"});
  return h;
}
inline Map character(int i) {
  // Hunters are renumbered without gaps so that the lands fill evenly: player 12 becomes 1 * 4 + 2
  // = 6 and goes to land 6 % 5 = 1. Villagers stand on a grid of 7 by 8: player 68 at x = 2 + 5, z
  // = 6 + 1.
  dvec2 at = hunts(i) ? hunting_ground(i / 10 * 4 + i % 10) : walks(i) ? crossing(i).at : dvec2(2 + i % 7, 6 + i / 7 % 8);
  if (lives_in_village(i) && place_of(i) == Villager::AT_THE_SMITH) at = {-11.5, 8};
  if (lives_in_village(i) && place_of(i) == Villager::AT_THE_HOTARNIC) at = {-16.5, 3};
  List bag, goals;
  for (int k = 0; k < HERE; ++k) bag.push_back(things::made(things::TRADED, i * 100 + k + 1));
  // The same n as above is no clash, as made adds sort * MANY: player 16 has 1601 to trade and
  // 1000001601 to throw.
  if (lives_in_village(i)) for (int k = 0; k < THROWS; ++k) bag.push_back(things::made(things::THROWN, i * 100 + k + 1));
  for (const Goal& g : GOALS) goals.push_back(g.key);  // or they would pay him in the middle of it
  Map all{{"class", "razboinic"}, {"level", hunts(i) ? 99 : LEVEL}, {"yang", KREDS}, {"x", at.x}, {"z", at.y}, {"world_layout", WORLD_LAYOUT}, {"inv", bag}, {"goals_done", goals},
          {"mats", Map{{"fier", IRON}}}, {"pots", Map{{"hp", POTIONS}, {"en", POTIONS}}}};
  if (hunts(i)) all.add("equip", Map{{"weapon", "w_dragon+9"}});
  if (lives_in_village(i)) all.add("ocol", herd().written()), all.add("flags", Map{{"hot_start", true}, {"ocol_n", Villager::LAST_SCOUT}});
  return all;
}

/// Guilds of up to three with kreds in their banks, a published camp for each villager, and for everybody the second day's gift: potions.
inline i64 write_books(const std::filesystem::path& data, int players) {
  Guilds::Table guilds;
  Map daily;
  std::filesystem::create_directories(data / "camps");
  // With yesterday as the last day, today's gift is still open; read_characters expects it as four
  // potions.
  const std::string yesterday = date_text(romanian_date(unix_seconds() - 86400)).substr(0, 10);
  for (int i = 0; i < players; ++i) {
    const std::string name = Folk::name_of(i), key = name + "#0";
    daily.add(name, Map{{"last", yesterday}, {"streak", 1}, {"total", 1}});
    if (!lives_in_village(i)) continue;
    const Owned by{key, name, "10.0.0.1", LEVEL, herd()};
    Camp camp;
    Layout layout;
    for (i64 id = 1; id <= Villager::GUARDS; ++id) layout.push_back({.what = "m", .id = id, .x = double(3 * id - 8)});
    camp.set(by, layout, unix_seconds());
    camp.publish(false);
    write_whole(data / "camps" / (name + "_0.json"), to_json(to_value(camp)));
    if (founds(i)) continue;
    // Numbers start at 1 because a Villager takes guild 0 for none. Players 26, 27 and 28 all come
    // to guild 3, whose bank is set each time, not added to.
    Guild& g = guilds.guilds[i / 10 + 1];
    g.name = phrase("Casa %d", i / 10), g.tag = phrase("%d", 1000 + i / 10), g.bank = BANK;
    // The right side is evaluated before members[key] makes the entry, so the first to come, whose
    // number ends in 6, still sees an empty map and becomes the leader.
    g.members[key] = {name, "razboinic", g.members.empty() ? Council::LEADER : Council::MEMBER, LEVEL};
  }
  // Lies above every number used: 40 players have guilds 1 to 4, and next is 6. Count needs this
  // value as first_guild, since it takes the growth of next for the number of guilds founded.
  guilds.next = players / 10 + 2;
  write_whole(data / "guilds.json", to_json(to_value(guilds)));
  write_whole(data / "rewards.json", to_json(Map{{"daily", daily}}));
  return guilds.next;
}

/// What the files tell at the end.
class Count {
 public:
  // The order matters: characters and market fill where_is, kreds and bands for the later steps,
  // and count_things takes the presents' kreds off before count_kreds draws the balance. The
  // ledger is read without its lock, so the players must have stopped. Both data and ledger must
  // outlive this object.
  Count(const std::filesystem::path& data, const std::vector<std::unique_ptr<Folk>>& all, Ledger& ledger, i64 first_guild, i64 sent) : data(data), ledger(ledger) {
    wrong = ledger.wrong;
    read_characters(all);
    read_market();
    count_things(all, sent);
    count_kreds(first_guild);
    count_camps();
    count_groups();
  }
  std::vector<std::string> wrong, good;

 private:
  // A file that gives no text counts as an empty Map without complaint; text that doesn't parse is
  // noted as wrong and then read as empty too.
  Value book(const std::string& file) {
    const Content c = read_file(data / file);
    const auto json = c ? from_json(c.text) : std::nullopt;
    if (!json && c.text.size()) wrong.push_back(file + " can't be read");
    return json.value_or(Value(Map()));
  }
  void found(const std::string& id, const std::string& where) {
    const i64 thing = things::number(id);
    if (!thing) return;
    if (const auto before = where_is.find(thing); before != where_is.end()) wrong.push_back(phrase("%s is twice: with %s and with %s", id, before->second, where));
    where_is[thing] = where;
    // Villagers refine only what is at step 0, so a traded thing at +1 stands for one payment of
    // kreds and one piece of iron.
    better += things::sort(thing) == things::TRADED && items::plus(id) == 1 ? 1 : 0;
    if (items::plus(id) > 0) raised.insert(thing);
  }
  void read_characters(const std::vector<std::unique_ptr<Folk>>& all) {
    i64 days = 0;
    for (const auto& f : all) {
      const std::string name = Folk::name_of(f->number);
      const Map c = book("characters/" + name + ".json").map();
      if (c["level"].whole() < LEVEL) wrong.push_back(name + " has lost himself");
      for (const Value& id : c["inv"].list()) found(id.text(), name);
      const i64 gifts = c["pots"]["hp"].whole() - POTIONS, due = c["given"]["day"].text().empty() ? 0 : 4;
      days += due > 0;
      if (gifts != due && !hunts(f->number)) wrong.push_back(phrase("%s has %d potions of the day's gift, not %d", name, gifts, due));
      if (meets_monsters(f->number)) continue;
      kreds += c["yang"].whole() - KREDS;
      // A set guild_paid adds the founding price back. guild_shares comes off because count_kreds
      // adds the guilds' shares in full: with 500 there and 300 here, 200 are still on their way
      // to him.
      kreds += (c["flags"]["guild_paid"].none() ? 0 : Council::KREDS) - c["flags"]["guild_shares"].whole();
      tribute += c["flags"]["camp_paid"].whole();
      iron += IRON - c["mats"]["fier"].whole();
      // Bands whose report is still due are left out: 9 sent and 2 due make 7 that the camps must
      // know of.
      bands += c["camp_reports"]["sent"].whole() - std::ssize(c["camp_reports"]["due"].list());
      if (const i64 n = c["given"]["n"].whole()) given[name] = n;
    }
    good.push_back(phrase("gifts of the day: %d, each once", days));
  }
  void read_market() {
    const Value market = book("market.json");
    for (const Value& l : market["listings"].list()) found(l["item"].text(), "the market");
    // Earnings not yet collected are still the village's; without them such a sale would look like
    // a loss of the whole price.
    for (const auto& [account, earned] : market["earned"].map()) kreds += earned.whole();
  }

  void count_things(const std::vector<std::unique_ptr<Folk>>& all, i64 sent) {
    i64 lost = 0, there = 0, promises = 0;
    for (const auto& f : all)
      for (int k = 0; k < HERE; ++k) {
        const i64 thing = things::TRADED * things::MANY + f->number * 100 + k + 1;
        if (!where_is.contains(thing)) wrong.push_back(phrase("%s of %s is lost", things::made(things::TRADED, thing), Folk::name_of(f->number)));
        else ++there;
      }
    for (const auto& f : all)
      for (int k = 0; k < THROWS && lives_in_village(f->number); ++k) {
        const i64 n = f->number * 100 + k + 1, thing = things::THROWN * things::MANY + n;
        // where_is is asked first, because thrown keeps a number even after somebody has picked
        // the thing up.
        if (where_is.contains(thing)) ++there;
        else if (ledger.thrown.contains(thing)) ++lost;
        else wrong.push_back(phrase("%s of %s is lost, and nobody threw it away", things::made(things::THROWN, n), Folk::name_of(f->number)));
      }
    for (const auto& f : all) {
      for (const auto& [thing, has] : f->mine) {
        ++promises;
        // What no file holds was dealt with above. A promise that he has it needs him as the
        // holder; a promise that it is gone is kept by the market and by a buyer alike.
        if (where_is.contains(thing) && (where_is[thing] == Folk::name_of(f->number)) != has)
          wrong.push_back(phrase("%s was told that he %s %d; it is with %s", Folk::name_of(f->number), has ? "has" : "has put up", thing, where_is[thing]));
      }
      if (const auto* v = dynamic_cast<const Villager*>(f.get()))
        for (const i64 thing : v->refined)
          if (++promises; !raised.contains(thing))
            wrong.push_back(phrase("%s was shown %d as refined, and it isn't", Folk::name_of(f->number), thing));
    }
    count_sent(sent);
    good.push_back(phrase("things: %d, each once; %d that were thrown away lay on the ground when it ended; %d promises kept", there, lost, promises));
  }
  /// What the operator sent: it is given once it is called done. Where a program fell with it in hand he is told to look, so we do.
  void count_sent(i64 sent) {
    i64 done = 0, waits = 0, in_hand = 0, full = 0;
    for (i64 n = 1; n <= sent; ++n) {
      const std::string file = phrase("%d.json", n);
      const auto holder = where_is.find(things::SENT * things::MANY + n);
      const bool has = holder != where_is.end();
      const auto is_in = [&](const char* folder) { return std::filesystem::exists(data / "admin_requests" / folder / file); };
      const Value told = book(phrase("admin_requests/done/%s", file));
      const bool no_room = !told["skipped"].list().empty();  // in his bag; the kreds he has
      full += no_room;
      // The present brought these kreds in from outside, so they come off again. If the bag was
      // full, the account in the done file tells who got them.
      if ((has || no_room) && !meets_monsters(Folk::number_of(has ? holder->second : told["account"].text()))) kreds -= GIFT;
      if (is_in("done")) {
        ++done;
        if (!has && !no_room) wrong.push_back(phrase("present %d is called done, and nobody has it", n));
      } else if (is_in("claimed")) ++in_hand;
      else if (is_in("")) {
        ++waits;
        if (has) wrong.push_back(phrase("present %d still waits, and somebody has it", n));
      } else wrong.push_back(phrase("present %d is gone", n));
    }
    good.push_back(phrase("presents: %d given (%d to full bags: the operator was told), %d wait, "
                          "%d were in a falling program's hand and are named in its log", done, full, waits, in_hand));
  }

  /// All kreds of those who live in the village: what they have more than at the start must have come from somewhere, and what they
  /// have less gone to where it is said to go.
  void count_kreds(i64 first_guild) {
    const Value guilds = book("guilds.json"), rewards = book("rewards.json");
    i64 banks = 0, began = first_guild - 1;
    for (const auto& [id, g] : guilds["guilds"].map()) banks += g["bank"].whole();
    for (const auto& [key, all] : guilds["shares"].map()) if (!meets_monsters(Folk::number_of(key.substr(0, key.find('#'))))) kreds += all.whole();
    // One bank for each ten that has a player ending in 6, the first in its guild: 27 players make
    // three banks, 26 only two.
    for (int i = 0; i < ledger.players; i += 10) kreds -= ledger.players - i > 6 ? BANK : 0;
    // Adds rewards not yet paid out: those with no slot or one below 0, and those whose n is above
    // the last gift noted for the character. The others are in his kreds already and would count
    // twice.
    for (const auto& [account, all] : rewards["pending"].map())
      for (const Value& w : all.list()) if (w["slot"].whole(-1) < 0 || w["n"].whole() > given[account]) kreds += w["r"]["kreds"].whole();
    const i64 founded = guilds["next"].whole() - 1 - began, cost = items::refine_cost(things::made(things::TRADED, 1));
    // The division rounds down, 9975 * 900 / 1000 = 8977, so the village keeps 998, not 997.
    constexpr i64 CUT = PRICE - PRICE * 900 / 1000;
    // Once refining, founding and tribute are set off, only the village's share of sales may be
    // gone: 9980 kreds are ten sales. A buyer whose program fell can't tell whether he bought, so
    // with ten told and two unsure, ten to twelve whole shares are right.
    const i64 gone = -(kreds + banks - tribute + better * cost + founded * Council::KREDS), sold = gone / CUT, told = ledger.deeds[BOUGHT], unsure = ledger.unsure_sales;
    const std::string sum = phrase("%d things refined, %d guilds founded, %d kreds of tribute, %d sales (%d told, %d unsure)", better, founded, tribute, sold, told, unsure);
    if (gone % CUT || sold < told || sold > told + unsure)
      wrong.push_back(phrase("kreds: %d are gone that the village's share of %d to %d sales doesn't explain: %d too many; %s",
                             gone, told, told + unsure, gone - told * CUT, sum));
    else
      good.push_back("kreds: right to the last one; " + sum);
    if (iron != better) wrong.push_back(phrase("%d pieces of iron are used up, and %d things refined", iron, better));
  }
  /// A camp's monsters earn two points for each band that they hold off.
  void count_camps() {
    i64 points = 0;
    for (const auto& file : std::filesystem::directory_iterator(data / "camps"))
      if (file.path().extension() == ".json")
        points += book("camps/" + file.path().filename().string())["xp"]["1"].whole();
    // Takes every finished band as held off, which rests on the herd: wolves of level 30 on guard,
    // slimes sent out.
    if (points != Camp::HELD * bands) wrong.push_back(phrase("%d bands went against camps, and these know of %d points", bands, points));
    else good.push_back(phrase("camps: %d bands, each counted once", bands));
  }
  void count_groups() {
    // seen starts anew for each file, so a player may be in a group and in a guild, but not in two
    // of a kind.
    for (const char* file : {"groups.json", "guilds.json"}) {
      std::set<std::string> seen;
      const Value all = book(file);
      const auto add = [&](const std::string& key) { if (!seen.insert(key).second) wrong.push_back(phrase("%s is twice in %s", key, file)); };
      for (const auto& [id, group] : all["groups"].map()) for (const Value& key : group["members"].list()) add(key.text());
      for (const auto& [id, guild] : all["guilds"].map()) for (const auto& [key, member] : guild["members"].map()) add(key);
    }
  }

  const std::filesystem::path& data;
  Ledger& ledger;
  std::map<i64, std::string> where_is;           // things
  std::set<i64> raised;                          // those that are refined
  std::map<std::string, i64> given;              // the last gift of each
  i64 kreds = 0, tribute = 0, iron = 0, better = 0, bands = 0;
};
}  // namespace soak
