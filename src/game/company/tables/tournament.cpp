#include "game/company/tables/tournament.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/rounds.h"
#include "game/things/rewards/rewards.h"

namespace {
constexpr i64 ENOUGH = 30, KREDS[] = {25'000, 15'000, 8'000}, HOUSE_WINS = 10, SAME_WINS = 3;  // a week's that count
struct Kind { const char *game, *title; };
constexpr Kind KINDS[] = {{"table", "Șase-Șase"}, {"remi", "Jokerul hanului"}};
constexpr std::ptrdiff_t SHOWN = 3;  // names of each game
bool before(const Tournament::Entry* a, const Tournament::Entry* b) {  // of equal ones who was there earlier
  return std::tuple(b->points, b->wins, a->reached) < std::tuple(a->points, a->wins, b->reached);
}
}  // namespace

Tournament::Tournament(Main& main, Tables& tables) : main(main), folk(main.args), book(main, "tourney.json"), ahead(book, [this] {
  s_tg_ranks::Tour now;
  const auto fill = [](const Game& game, std::vector<s_tg_ranks::Tour::Entry>& to) {
    std::vector<const Entry*> all;
    for (const auto& [name, e] : game) if (e.points) all.push_back(&e);
    const auto last = all.begin() + std::min(std::ssize(all), SHOWN);
    std::partial_sort(all.begin(), last, all.end(), before);
    for (auto e = all.begin(); e != last; ++e) to.push_back({(*e)->name, (*e)->points});
  };
  fill(book.now.table, now.table);
  fill(book.now.remi, now.remi);
  return now;
}), cup(main, [this] { return book.now.cup; }) {
  main.services.need<Realm>().share("cup", [this] { return to_value(book.now.cup); }, [this](const Value& copy) {
    from_value(copy, book.now.cup);
    cup.tell_if_new();
  });
  tables.finished.add([this](const Tables::Result& r) { count(r); });
  tables.standings.add([this](const Fellow& who, s_tg_ranks& m) { show(who, m); });
  main.accounts->deleted.add([this](const std::string& account) { forget(account); });
  main.services.need<Rounds>().every(60, [this] { if (!book.closed()) turn(); });
}

i64 Tournament::points(bool won, bool mart, i64 people) {
  if (!won) return people ? 2 : 0;
  const i64 base = people ? 10 * people : 4;
  return mart ? base * 3 / 2 : base;
}
std::vector<const Tournament::Entry*> Tournament::best(const Game& game) {
  std::vector<const Entry*> all;
  for (const auto& [name, e] : game) if (e.points >= ENOUGH) all.push_back(&e);
  std::sort(all.begin(), all.end(), before);
  all.resize(std::min<size_t>(all.size(), std::size(KREDS)));
  return all;
}

void Tournament::count(const Tables::Result& r) {
  if (book.closed()) return;
  turn();
  Game& game = r.game == "table" ? book.now.table : book.now.remi;
  i64 people = 0;
  for (const auto& who : r.others) people += !who.account.empty();
  const auto give = [&](const Tables::Result::Who& who, bool won) {
    if (who.account.empty()) return;
    Entry& e = game[who.name];
    e.name = who.name, e.account = who.account;
    i64 brings = points(won, r.mart, won ? people : 1);
    if (won && !people && ++e.over_house > HOUSE_WINS) brings = 0;
    for (const auto& other : r.others) if (won && !other.account.empty() && ++e.over[other.account] > SAME_WINS) brings = 0;
    e.wins += won;
    if (brings) e.points += brings, e.reached = unix_seconds();
    for (const Fellow& f : main.services.need<Realm>().everyone())
      if (f.account == who.account) main.services.need<Realm>().mention(f.key, phrase("Turneul hanului: +%d puncte, ai %d.", brings, e.points));
  };
  give(r.winner, true);
  const bool by_people = !r.winner.account.empty();
  if (by_people) for (const auto& who : r.others) give(who, false);
  book.changed();
}

void Tournament::show(const Fellow& who, s_tg_ranks& m) {
  const auto his = [&](const Game& game) {
    const auto e = game.find(who.label);
    return e == game.end() ? 0 : e->second.points;
  };
  m.tour = ahead();
  m.tour.mine = {his(book.now.table), his(book.now.remi)};
  m.tour.left = double(std::max<i64>(0, tournament_ends(tournament_week(folk.now())) - folk.now()));
}
void Tournament::forget(const std::string& account) {
  if (book.closed()) return;
  for (Game* game : {&book.now.table, &book.now.remi}) {
    std::erase_if(*game, [&](const auto& e) { return e.second.account == account; });
    for (auto& [name, e] : *game) e.over.erase(account);
  }
  for (std::string* name : {&book.now.cup.table, &book.now.cup.remi}) if (Accounts::key(*name) == account) name->clear();
  book.changed();
  show_cup();
}

void Tournament::turn() {
  const i64 now = tournament_week(folk.now());
  Week& w = book.now;
  Rewards& rewards = main.services.need<Rewards>();
  if (w.week == now || !book.ready() || !rewards.can_give()) return;
  for (const Kind& k : KINDS) {
    const bool table = &k == KINDS;
    const auto first = best(table ? w.table : w.remi);
    (table ? w.cup.table : w.cup.remi) = first.empty() ? "" : first[0]->name;
    for (size_t i = 0; i < first.size(); ++i) {
      const std::string note = phrase("Turneul hanului: locul %d la %s, %d kreds.", i + 1, k.game, KREDS[i]);
      rewards.give(first[i]->account, {.kreds = KREDS[i]}, note, i ? "" : k.title, note);
      say("SERVER t=%.0f tournament %d: %s is %d. at %s", main.clock, w.week, first[i]->name, i + 1, k.game);
    }
  }
  w = {now, {}, {}, w.cup};
  rewards.given_with(book);
  show_cup();
}
void Tournament::show_cup() {
  main.services.need<Realm>().changed("cup");
  cup.tell_if_new();
}
