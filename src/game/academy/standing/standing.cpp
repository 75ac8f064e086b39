#include "game/academy/standing/standing.h"
#include "engine/base/contains.h"
#include "engine/base/text.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"

namespace academy {
constexpr const char* GUEST = "Oaspete al Academiei";
constexpr Rank RANKS[] = {{0, "Ucenic", 0, 300},         {1, "Operator", 300, 800}, {2, "Analist", 800, 1500},
                          {3, "Specialist", 1500, 3000}, {4, "Expert", 3000, 6000}, {5, "Zero-Day", 6000, -1}};

int branch_of(std::string_view category) {
  const std::string wanted = lower(category);
  for (int i = 0; i < BRANCH_COUNT; ++i)
    for (const std::string_view one : split(BRANCHES[i].categories, ' ')) if (one == wanted) return i;
  return -1;
}
Rank rank_of(i64 points, i64 solved) {
  if (solved <= 0) return {.next = RANKS[0].next};
  Rank rank = RANKS[0];
  for (const Rank& r : RANKS) if (points >= r.from) rank = r;
  return rank;
}
std::string label_of(const Standing& s, i64 now) {
  const std::string rank = rank_of(s).name;
  return rank.empty() || s.guest_until <= now ? rank : rank + "|" + GUEST;
}
}  // namespace academy

Standings::Standings(Main& m) : main(m), files(m, "ctf") {
  main.services.need<Rounds>().owns(tasks);
  main.characters->entered.add(Characters::FIRST, [this](Player& p) { if (!p.account.empty()) tasks.run(take_in({&p})); });
}

const Standing& Standings::of(const Player& p) const {
  static const Standing none;
  const Here* here = p.pockets.find<Here>();
  return here ? here->now : none;
}
void Standings::learn(Player& p, const Standing& now, i64 turn) {
  Here& here = p.pockets.of<Here>();
  if (turn < here.turn) return;
  here = {now, turn};
  known(p);
}
Task<> Standings::take_in(Ref<Player> who) {
  const std::optional<Standing> s = co_await files.read(who->account);
  if (who) learn(*who, s.value_or(Standing()), 0);
}
Task<bool> Standings::change(std::string account, std::function<void(Standing&)> how) {
  struct Changed { Standing now; std::vector<std::string> news; i64 turn; };
  const std::optional<Changed> changed = co_await files.change(account, [how = std::move(how), earns = earns, turns = turns](Standing& s) {
    how(s);
    Changed c{.turn = ++*turns};
    if (earns) c.news = earns(s);
    std::erase_if(c.news, [&](const std::string& node) { return contains(s.nodes, node); });
    s.nodes.insert(s.nodes.end(), c.news.begin(), c.news.end());
    c.now = s;
    return c;
  });
  if (!changed) co_return false;
  for (Player& p : main.players) {
    if (p.account != account) continue;
    for (const std::string& node : changed->news) earned(p, node);
    learn(p, changed->now, changed->turn);
  }
  co_return true;
}
