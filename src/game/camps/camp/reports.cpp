#include "game/camps/camp/reports.h"
#include "engine/base/turns.h"
#include "game/door/characters/characters.h"
#include "game/hub/realm/realm.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"

namespace {
struct Delivering { Turns turns; };  // in his pockets, not in his file
}

Reports::Reports(Main& main, const Cabinet<Camp>& camps) : main(main), camps(camps) {
  main.services.need<Rounds>().owns(tasks);
  main.characters->entered.add(Characters::LAST, [this](Player& p) {
    const ReportsDue* due = p.pockets.find<ReportsDue>();
    if (due && !due->all.empty()) tasks.run(deliver(*this, p));
  });
}

void Reports::send(Player& from, std::string to, std::string kind, Map what) {
  ReportsDue& due = from.pockets.of<ReportsDue>();
  due.all.push_back({++due.sent, now(), Realm::key(from), std::move(to), std::move(kind), std::move(what)});
  tasks.run(deliver(*this, from));
}

i64 Reports::take(Camp& c, const Report& r, const std::function<i64(Camp&, const Report&)>& write) {
  constexpr i64 KEPT = 365 * 86400;  // seconds
  if (c.key.empty()) return 0;       // it is gone
  const Receipt& last = c.reports[r.from];
  if (r.n <= last.n && r.t <= last.t) return last.gave;  // later ones have a greater number, or come from a new character of this key
  const i64 gave = write(c, r);
  std::erase_if(c.reports, [&](const auto& row) { return row.second.t < r.t - KEPT; });
  c.reports[r.from] = {r.n, r.t, gave};
  return gave;
}

Task<> Reports::deliver(Reports& of, Ref<Player> p) {
  constexpr double AGAIN = 5;  // seconds, while a disk refuses it
  const auto mine = co_await p->pockets.of<Delivering>().turns.turn();
  while (p && !p->pockets.of<ReportsDue>().all.empty()) {
    const Report r = p->pockets.of<ReportsDue>().all.front();
    const auto how = of.kinds.find(r.kind);
    std::optional<i64> got;
    if (how != of.kinds.end()) {
      if (auto saved = of.main.characters->save(*p)) {  // what isn't in his file may never have been
        const bool good = co_await *saved;
        if (!good) {
          co_await after(AGAIN);
          continue;
        }
      }
      got = co_await of.camps.change(r.to, [r, write = how->second.write](Camp& c) { return take(c, r, write); });
      if (!p) co_return;
      if (!got) {
        co_await after(AGAIN);
        continue;
      }
    }
    auto& all = p->pockets.of<ReportsDue>().all;
    all.erase(all.begin());  // before he is given anything: whoever saves him then saves both
    if (got && how->second.done) how->second.done(*p, r, *got);
    of.main.characters->save(*p);
    tell_bag(*p);
  }
}
