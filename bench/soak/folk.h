// Those who play while programs fall: each does by real messages what can be lost or doubled, and remembers what he was promised.
#pragma once
#include <atomic>
#include <deque>
#include <mutex>
#include <set>
#include "engine/base/random.h"
#include "game/camps/messages.h"
#include "game/company/chat/messages.h"
#include "game/company/groups/messages.h"
#include "game/company/guilds/messages.h"
#include "game/fight/skills/messages.h"
#include "game/hub/messages.h"
#include "game/things/bag/report.h"
#include "game/things/counters/smith.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"
#include "game/things/market/messages.h"
#include "game/things/requests/requests.h"
#include "../someone.h"

namespace soak {

/// A thing that there is once: its bonus is its number.
namespace things {
constexpr const char* KIND = "w_broad";
enum Sort { TRADED, THROWN, SENT };  // at the market alone; from hand to hand over the ground; by the operator
constexpr i64 MANY = 1'000'000'000;
inline std::string made(Sort sort, i64 n) { return phrase("%s#h%d", KIND, sort * MANY + n); }
inline i64 number(std::string_view id) {  // 0: it is none of them
  const Bonuses all = items::base(id) == KIND ? items::bonuses(id) : Bonuses();
  return all.empty() ? 0 : all[0].second;
}
inline Sort sort(i64 number) { return Sort(number / MANY); }
}  // namespace things

enum Deed {
  PUT_UP, BOUGHT, TOOK_BACK, COLLECTED, REFINED, THREW, PICKED_UP, SENT_BANDS, TOOK_TRIBUTE, SHARED_BANKS,
  FOUNDED, JOINED, CHANGED_CHANNEL, WENT_OVER, FELL, LOGGED_IN, DEEDS
};
constexpr const char* DEEDS_NAMES[DEEDS] = {
    "put up", "bought", "taken back", "earnings collected", "refined", "thrown away", "picked up", "bands sent", "tributes taken", "banks shared out",
    "guilds founded", "groups joined", "channels changed", "gone over", "fallen with their program", "logged in",
};
constexpr i64 PRICE = 9975;          // of all that is sold: the village keeps 998 of it

struct Ledger {
  Entrance door;
  int players = 0;
  i64 channels = 1;                  // of the Valley
  std::atomic<double> ends = 0;      // when nobody begins anything any more
  std::atomic<bool> leave = false;
  std::atomic<int> in = 0;
  std::atomic<i64> deeds[DEEDS] = {};
  std::atomic<i64> unsure_sales = 0; // asked for, and the program fell before it answered
  std::mutex lock;
  std::set<i64> thrown;
  std::vector<std::string> wrong;    // what somebody was promised and didn't find
  std::vector<std::pair<int, double>> killed;  // the programs' ports, and when
  bool was_killed(int port, double from, double until) {
    const std::lock_guard hold(lock);
    return std::any_of(killed.begin(), killed.end(), [&](const auto& k) { return k.first == port && k.second > from && k.second < until; });
  }
};

class Folk {
 public:
  Folk(Ledger& ledger, int number) : ledger(ledger), number(number), screen(ledger.door, name_of(number)), chance(fresh_seed()) {
    screen.came = [this](double seconds) {
      count(seconds ? WENT_OVER : LOGGED_IN);
      came();
    };
    screen.fell = [this] { count(FELL), fell(); };
  }
  virtual ~Folk() = default;
  static std::string name_of(int number) { return "om" + std::to_string(number); }
  static int number_of(const std::string& name) { return int(to_whole(name.substr(2))); }

  void turn(double now) {
    screen.turn(now);
    ledger.in += screen.in - std::exchange(counted, screen.in);
    if (!screen.in) return;
    if (now >= says_at) {  // a server holds to what it last heard for some seconds
      says_at = now + 1;
      screen.calls.send(SERVER, wish(now));
    }
    if (now < acts_at || now > ledger.ends) return;
    acts_at = now + chance.real(1, 2) * pause();
    act(now);
  }
  /// Whether it still waits for an answer.
  virtual bool waits() const { return false; }

  Ledger& ledger;
  const int number;
  std::map<i64, bool> mine;          // things that he was promised to have, or not to have any more; what isn't sure is in neither

 protected:
  virtual c_input wish(double) { return {}; }
  virtual double pause() const = 0;  // seconds between two deeds, at least
  virtual void act(double now) = 0;
  virtual void came() {}
  virtual void fell() {}
  void count(Deed d) { ++ledger.deeds[d]; }
  void ask(const char* what, i64 n = 0) { screen.calls.send(SERVER, c_item{what, n}); }
  void wrong(std::string text) {
    const std::lock_guard hold(ledger.lock);
    ledger.wrong.push_back(screen.name + ": " + std::move(text));
  }

  Someone screen;
  Random chance;

 private:
  double says_at = 0, acts_at = 0;
  bool counted = false;              // among those in the game
};

/// Goes to and fro over a border of two lands.
class Walker final : public Folk {
 public:
  Walker(Ledger& l, int number, dvec2 along) : Folk(l, number), along(along) {}

 private:
  static constexpr double LEG = 8, REST = 40;  // seconds
  c_input wish(double now) override { return now < until ? c_input{along.x, along.y} : c_input{}; }
  double pause() const override { return REST; }
  void act(double now) override {
    along = -along;
    until = now + LEG;
  }
  dvec2 along;
  double until = 0;
};

/// Fights whoever comes near, and takes what falls. He gives nothing away, so he never has less than he had; a fall may cost him what came
/// in the last seconds.
class Hunter final : public Folk {
 public:
  Hunter(Ledger& l, int number) : Folk(l, number) {
    screen.calls.on<s_inv>([this](Peer, const s_inv& m) { look(m); });
  }

 private:
  static constexpr double UNSAVED = 45;  // seconds: each is written down every half minute
  c_input wish(double) override {
    angle += 1.1;
    clicks += 2;
    screen.calls.send(SERVER, c_skill{chance.whole(0, 5)});
    return {.dx = std::sin(angle), .dz = std::cos(angle), .attack = true, .clicks = clicks};
  }
  double pause() const override { return 3; }
  void act(double) override {
    if (chance.real() < 10.0 / ledger.players) return screen.go_away(chance.real(1, 10));
    ask("take");
  }
  void came() override { clicks = 0; }
  /// What he was told last may be gone when his program fell before it had written him down, be it while he left it.
  void forget_unsaved() {
    constexpr double AROUND = 10;  // seconds: what a busy machine reads this late, the link still has
    const double last = had.empty() ? 0 : had.back().first;
    if (!ledger.was_killed(told_at, last - AROUND, seconds_now())) return;
    while (!had.empty() && had.back().first > last - UNSAVED) had.pop_back();
  }
  void look(const s_inv& m) {
    forget_unsaved();
    told_at = screen.at();
    std::map<std::string, i64> all;
    for (const std::string& id : m.inv) if (!id.empty()) ++all[id];
    for (const auto& [material, n] : m.more["mats"].map()) all[material] += n.whole();
    if (!had.empty() && all != had.back().second) count(PICKED_UP);
    if (!had.empty())
      for (const auto& [what, n] : had.back().second)
        if (all[what] < n)
          wrong(phrase("had %d %s %d s ago, and now %d", n, what, seconds_now() - had.back().first, all[what]));
    had.emplace_back(seconds_now(), std::move(all));
    while (had.size() > 1 && had[1].first < seconds_now() - 2 * UNSAVED) had.pop_front();
  }
  std::deque<std::pair<double, std::map<std::string, i64>>> had;  // when, how many of each
  int told_at = 0;                   // by which program
  double angle = 0;
  i64 clicks = 0;
};

/// Lives in the village: trades, refines, hands things on, and joins whatever there is to join. One thing at a time: what he asked for is
/// answered before he asks for the next.
class Villager final : public Folk {
 public:
  enum Place { AT_THE_SMITH, AT_THE_HOTARNIC, IN_THE_SQUARE };
  Villager(Ledger& l, int number, Place place, bool founds) : Folk(l, number), place(place), founds(founds) {
    Calls& calls = screen.calls;
    calls.on<s_inv>([this](Peer, const s_inv& m) { bag = m.inv, look(); });
    calls.on<s_market>([this](Peer, const s_market& m) {
      shelf = m;
      if (m.shelf.kinds.size() == 2 && m.shelf.kinds[1] == tag) heard = true;
    });
    calls.on<s_note>([this](Peer, const s_note& m) { told(m.text); });
    calls.on<s_chan>([this](Peer, const s_chan& m) { channel = m.number; });
    calls.on<s_hotar>([this](Peer, const s_hotar& m) { camps = m.choices; });
    calls.on<s_guild>([this](Peer, const s_guild& m) { guild = m.id, leads = m.rank == 2, bank = m.bank; });
    calls.on<s_group_invite>([this](Peer, const s_group_invite& m) { screen.calls.send(SERVER, c_group{"accept", m.from}), count(JOINED); });
    calls.on<s_anvil>([this](Peer, const s_anvil& m) { hammer(m); });
    share_at = seconds_now() + chance.real(0.1, 0.9) * (l.ends - seconds_now());
  }
  bool waits() const override { return asked.what != Asked::NOTHING; }
  std::vector<i64> refined;  // things that he was shown as better ones

 private:
  struct Asked {
    enum What { NOTHING, PUT, BUY, BACK, COLLECT, REFINE } what = NOTHING;
    i64 thing = 0;
    double until = 0;
  };
  static constexpr double PATIENCE = 90;  // seconds

  /// Few do as much as many: a fall seldom hits what lasts some milliseconds.
  double pause() const override { return clamp(ledger.players / 400.0, 0.5, 4); }
  void came() override {
    camps.clear();
    scouts_asked = false;
  }
  void fell() override { give_up(); }
  /// Nobody will ever tell him what came of it.
  void give_up() {
    ledger.unsure_sales += asked.what == Asked::BUY;
    asked = {};
  }

  void act(double now) override {
    if (asked.what != Asked::NOTHING) {
      if (now > asked.until) give_up();
      return;
    }
    const i64 dice = chance.whole(0, 99);
    if (dice < 1) return screen.go_away(chance.real(1, 10));
    if (dice < 2) return screen.calls.send(SERVER, c_back{});
    if (dice < 8) return screen.calls.send(SERVER, c_group{"invite", name_of(int(chance.whole(0, ledger.players - 1)))});
    if (dice < 9) return screen.calls.send(SERVER, c_group{"leave", ""});
    if (dice < 14 && founds) return found();
    if (leads && !founds && bank > 100 && now > share_at) return count(SHARED_BANKS), screen.calls.send(SERVER, c_guild{"split", ""});
    if (dice < 50 && place == AT_THE_SMITH && refine()) return;
    if (dice < 50 && place == AT_THE_HOTARNIC) return at_the_hotarnic();
    if (dice < 30) return hand_on();
    if (channel <= 1 && (home == 1 || dice < 80)) return trade();  // the market is there; but it has no room for all of them at once
    if (channel != home || dice > 97) change_channel(channel == home ? 1 : home);
  }

  void change_channel(i64 to) {
    if (channel == 0 || channel == to) return;
    count(CHANGED_CHANNEL);
    screen.calls.send(SERVER, c_chat{phrase("/ch %d", to)});
  }
  void found() {
    if (guild) return screen.calls.send(SERVER, c_guild{"leave", ""});
    constexpr std::string_view LETTERS = "ABCDEFGHJKMNPQRSTUVWXYZ";
    std::string tag;
    for (int n = number, i = 0; i < 4; ++i, n /= int(LETTERS.size())) tag += LETTERS[size_t(n) % LETTERS.size()];
    count(FOUNDED);
    screen.calls.send(SERVER, c_guild{"create", phrase("Ghilda %s|%s", tag, tag)});
  }

  // ---- from hand to hand, over the ground

  void hand_on() {
    const i64 at = some_thing([](i64 thing, i64) { return things::sort(thing) == things::THROWN; });
    if (at < 0 || chance.whole(0, 1)) return ask("take");
    {
      const std::lock_guard hold(ledger.lock);
      ledger.thrown.insert(things::number(bag[size_t(at)]));
    }
    count(THREW);
    ask("drop", at);
  }

  // ---- at the smith's

  bool refine() {
    const i64 at = some_thing([](i64 thing, i64 step) { return things::sort(thing) == things::TRADED && step == 0; });
    if (at < 0) return false;
    asked = {Asked::REFINE, things::number(bag[size_t(at)]), seconds_now() + PATIENCE};
    ask("anvil_begin", at);
    return true;
  }
  void hammer(const s_anvil& m) {
    if (m.kind == "go") return screen.calls.send(SERVER, c_anvil{m.data["sid"].whole(), List()});
    if (m.kind != "done" || asked.what != Asked::REFINE) return;
    if (m.data["ok"].flag()) refined.push_back(asked.thing), count(REFINED);
    asked = {};
  }

  // ---- at the Hotarnic's

  void at_the_hotarnic() {
    if (!std::exchange(scouts_asked, true)) return ask("hotar", 0);
    const auto choice = std::find_if(camps.begin(), camps.end(), [](const CampChoice& c) { return !c.game; });
    if (chance.whole(0, 1) || choice == camps.end() || next_scout > LAST_SCOUT) return count(TOOK_TRIBUTE), ask("hotar", 1);
    count(SENT_BANDS);
    screen.calls.send(SERVER, c_band{{next_scout++}, choice - camps.begin()});
  }

  // ---- at the market

  void trade() {
    if (!shelf) return ask_market({"view"}, {});
    if (shelf->earned > 0 && !chance.whole(0, 2)) return ask_market({"collect"}, {Asked::COLLECT});
    const i64 at = some_thing([](i64 thing, i64) { return things::sort(thing) == things::TRADED; });
    if (at >= 0 && shelf->count < 110 && chance.whole(0, 1)) return ask_market({"put", at, PRICE}, {Asked::PUT, things::number(bag[size_t(at)])});
    if (shelf->rows.empty()) return ask_market({"view"}, {});
    const s_market::Row& row = shelf->rows[size_t(chance.whole(0, std::ssize(shelf->rows) - 1))];
    if (row.own && chance.whole(0, 3)) return;
    ask_market({row.own ? "cancel" : "buy", row.n}, {row.own ? Asked::BACK : Asked::BUY, things::number(row.item)});
  }
  void ask_market(c_market m, Asked what) {
    tag = 20'000 + (tag + 1) % 40'000;  // no thing has this number: the answer will bear it
    m.shelf.kinds = {items::num(things::KIND), tag};
    asked = what;
    asked.until = seconds_now() + PATIENCE;
    heard = false;
    mine.erase(asked.thing);
    screen.calls.send(SERVER, m);
  }
  /// His bag as it is after what he asked for: whoever is refused sees it there, and nothing more is said.
  void look() {
    if (!std::exchange(heard, false)) return;
    const bool has = std::any_of(bag.begin(), bag.end(), [&](const std::string& id) { return asked.thing && things::number(id) == asked.thing; });
    if (asked.what == Asked::PUT && has) mine[asked.thing] = true;
    const bool goes_on = (asked.what == Asked::PUT && !has) || ((asked.what == Asked::BUY || asked.what == Asked::BACK) && has);
    if (!goes_on && asked.what != Asked::REFINE) asked = {};
  }
  /// The market tells what the disk has.
  void told(const std::string& text) {
    constexpr struct { Asked::What what; const char* words; Deed deed; bool has; } ANSWERS[] = {
        {Asked::PUT, "Ai pus ", PUT_UP, false}, {Asked::BUY, "Ai cumpărat ", BOUGHT, true}, {Asked::BACK, "Ai retras ", TOOK_BACK, true}};
    if (text.starts_with("Ai ridicat ")) count(COLLECTED);
    for (const auto& a : ANSWERS) {
      if (a.what != asked.what || !text.starts_with(a.words)) continue;
      count(a.deed);
      mine[asked.thing] = a.has;
      asked = {};
      return;
    }
  }

  /// The place of one of those things in his bag; -1: he has none.
  i64 some_thing(bool (*wanted)(i64 thing, i64 step)) {
    std::vector<i64> all;
    for (i64 i = 0; i < std::ssize(bag); ++i) if (const i64 thing = things::number(bag[size_t(i)]); thing && wanted(thing, items::plus(bag[size_t(i)]))) all.push_back(i);
    return all.empty() ? -1 : all[size_t(chance.whole(0, std::ssize(all) - 1))];
  }

 public:
  static constexpr i64 GUARDS = 4, LAST_SCOUT = 30;  // of his herd the first stand in his camp

 private:
  const Place place;
  const bool founds;
  const i64 home = 1 + number / 10 % ledger.channels;  // his channel
  std::vector<std::string> bag;
  std::optional<s_market> shelf;
  std::vector<CampChoice> camps;
  Asked asked;
  bool heard = false, leads = false, scouts_asked = false;
  i64 tag = 0, channel = 0, guild = 0, bank = 0, next_scout = GUARDS + 1;
  double share_at = 0;
};
}  // namespace soak
