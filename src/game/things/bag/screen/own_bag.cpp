#include "game/things/bag/screen/own_bag.h"
#include "game/fight/skills/subclasses.h"
#include "game/hub/screen/screen.h"
#include "game/things/bag/report.h"

static void take(Player& p, s_inv report) {
  p.bag.inv = std::move(report.inv);
  p.bag.inv.resize(INV_SIZE);
  p.bag.equip = std::move(report.equip);
  Map& more = report.more;
  from_value(more["pots"], p.bag.pots);
  from_value(more["mats"], p.bag.mats);
  from_value(more["dura"], p.bag.dura);
  from_value(more["sk"], p.growth.sk_lv, 1, Growth::SKILL_MAX);
  for (const growth::Mark& m : growth::MARKS) from_value(more["st"][m.key], p.growth.*m.value, 0, Growth::MARK_MAX);
  p.set_path(more["path"].text());
  p.set_sub(more["sub"].text());
  p.slot = more["slot"].whole();
  p.pockets.of<KnowsHackers>().yes = more["hacker"].flag();
  p.main.kept.load(more, p.pockets);
  const i64 hp = p.hp, max_hp = p.max_hp;  // these the server tells more often
  p.recount();
  p.hp = hp, p.max_hp = max_hp;
}

void hear_own_bag(Screen& screen, std::function<void()> taken) {
  const auto due = std::make_shared<std::optional<s_inv>>();  // often it comes before the body
  screen.main.calls.on<s_inv>([due](Peer, s_inv m) {
    if (*due) for (Map::Row& row : (*due)->more) if (!m.more.find(row.key)) m.more.add(row.key, std::move(row.value));
    *due = std::move(m);
  });
  screen.forgets.add([due] { due->reset(); });
  screen.steps[Screen::BEFORE_BODIES].add(Screen::FIRST, [due, taken, &screen](double) {
    if (!*due || !screen.player || screen.connection.on_the_way()) return;
    take(*screen.player, *std::exchange(*due, {}));
    taken();
  });
}
