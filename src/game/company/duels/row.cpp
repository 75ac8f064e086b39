#include "game/company/duels/row.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/company/groups/groups.h"
#include "game/door/characters/characters.h"
#include "game/fight/runs/ways.h"
#include "game/hub/main.h"
#include "game/hub/regions/ticket.h"
#include "game/hub/rounds.h"

namespace {
constexpr double COMING = 20;  // seconds
constexpr const char* BUSY = "Arena e gata și te așteaptă: începe când nu mai lupți.";
constexpr const char* ONE_SIDE = "Cei dintr-un grup luptă în arenă de aceeași parte: mai e nevoie de cineva din afara lui.";
vec3 middle(const Ground& ground) { return ground.on_ground({float(arena::CENTRE.x), 0, float(arena::CENTRE.y)}); }
}  // namespace

ArenaRow::ArenaRow(Main& main, Ring ring) : main(main), realm(main.services.need<Realm>()), ring(std::move(ring)) {
  realm.share("ring", [this] { return to_value(table); }, [this](const Value& copy) {
    table = {};
    from_value(copy, table);
    send_over();
  });
  realm.on("ring", [this](const Fellow& who, const std::string& what, const std::string& size) {
    if (std::string says = answer(who, what, to_whole(size)); !says.empty()) realm.tell(who.key, says);
  });
  realm.left.add([this](const Fellow& who) { forget(who.key); });
  main.characters->entered.add(Characters::LAST, [this](Player& p) {
    const std::vector<std::string>& called = table.called;
    CalledFrom* from = p.pockets.find<CalledFrom>();
    if (from && !realm.leading()) *from = {};  // he is back
    else if (!contains(called, Realm::key(p))) send_back(p);  // the ring's program fell meanwhile
  });
  main.services.need<Rounds>().every(30, [this] { step(); });
}

void ArenaRow::sign_up(const Player& p, i64 size) { realm.ask("ring", p, "wait", std::to_string(size)); }
void ArenaRow::sign_off(const Player& p) { realm.ask("ring", p, "out", ""); }

void ArenaRow::step() {
  for (const One& one : std::vector(table.waiting))
    if (const Player* p = realm.here(one.key); p && ring.free(*p) != one.free) realm.ask("ring", *p, one.free ? "busy" : "free", "");
  if (!realm.leading()) return;
  if (!table.called.empty()) gather();
  else if (!ring.taken()) call();
}

void ArenaRow::send_over() {
  for (const std::string& key : table.called) {
    Player* p = realm.here(key);
    if (!p || !ring.free(*p)) continue;
    CalledFrom& from = p->pockets.of<CalledFrom>();
    if (from.at) continue;  // he goes already
    from = {p->position(), realm.others->channel()};
    main.tell(*p, "E rândul tău în arenă.");
    ways::bring(*p, middle(main.world.ground));
    p->pockets.of<Border>().want_chan = 1;
  }
}
bool ArenaRow::send_back(Player& p) {
  CalledFrom* called = p.pockets.find<CalledFrom>();
  if (!called || !called->at) return false;
  const CalledFrom from = std::exchange(*called, {});
  ways::bring(p, *from.at);
  p.pockets.of<Border>().want_chan = from.channel;
  return true;
}

// ---- on the leading program

ArenaRow::One* ArenaRow::find(std::string_view key) {
  const auto one = std::find_if(table.waiting.begin(), table.waiting.end(), [&](const One& o) { return o.key == key; });
  return one == table.waiting.end() ? nullptr : &*one;
}
i64 ArenaRow::of_size(i64 size) const { return std::count_if(table.waiting.begin(), table.waiting.end(), [&](const One& o) { return o.size == size; }); }
bool ArenaRow::can_meet(i64 size) const {
  std::vector<i64> groups;
  for (const One& o : table.waiting) if (o.size == size) groups.push_back(main.services.need<Groups>().of(o.key));
  return arena::pair_up(groups, size_t(size)).has_value();
}
void ArenaRow::changed() { realm.changed("ring"); }

std::string ArenaRow::answer(const Fellow& who, const std::string& what, i64 size) {
  One* one = find(who.key);
  if (what == "out") {
    forget(who.key);
    return one ? "Ai ieșit din rândul arenei." : "Nu ești înscris în arenă.";
  }
  if (what == "free" || what == "busy") {
    if (one) one->free = what == "free", changed();
    return one && !one->free && can_meet(one->size) && !ring.taken() ? BUSY : "";
  }
  if (one) one->size = size;
  else table.waiting.push_back({who.key, size});
  changed();
  const i64 all = of_size(size);
  const bool can = can_meet(size), none_else = all >= 2 * size && !can;
  realm.tell(who.key, phrase("Te-ai înscris în arenă, %d la %d. Așteaptă %d din %d. Renunți cu /arena iesi.", size, size, std::min(all, 2 * size), 2 * size));
  const bool waits_for_them = can && !ring.taken();  // for those who are busy
  for (const One& o : table.waiting) {
    if (o.size != size) continue;
    if (none_else) realm.tell(o.key, ONE_SIDE);
    else if (waits_for_them && !o.free) realm.tell(o.key, BUSY);
  }
  return "";
}
void ArenaRow::forget(const std::string& key) {
  if (!std::erase_if(table.waiting, [&](const One& one) { return one.key == key; })) return;
  if (contains(table.called, key)) until = 0;  // the others needn't wait for him
  changed();
}

void ArenaRow::call() {
  std::vector<i64> sizes;
  for (const One& one : table.waiting) if (!contains(sizes, one.size)) sizes.push_back(one.size);
  for (const i64 size : sizes) {
    std::vector<std::string> ready;
    std::vector<i64> groups;
    for (const One& one : table.waiting) {
      if (one.size != size || !one.free) continue;
      ready.push_back(one.key);
      groups.push_back(main.services.need<Groups>().of(one.key));
    }
    const auto found = arena::pair_up(groups, size_t(size));
    if (!found) continue;
    for (const size_t side : {0, 1}) {
      sides[side].clear();
      for (const size_t i : (*found)[side]) sides[side].push_back(ready[i]), table.called.push_back(ready[i]);
    }
    until = main.clock + COMING;
    changed();
    return gather();
  }
}
/// They fight as soon as all of them are here. Who doesn't come has lost his place in the row.
void ArenaRow::gather() {
  Sides here;
  bool all = true;
  for (const size_t side : {0, 1})
    for (const std::string& key : sides[side]) {
      Player* p = realm.here(key);
      all &= p && find(key) && ring.free(*p);
      if (p) here[side].push_back(p);
    }
  if (!all && main.clock < until) return;
  for (const std::string& key : std::exchange(table.called, {})) {
    if (!all && realm.here(key)) continue;
    if (!all && find(key)) realm.tell(key, "N-ai ajuns la timp în arenă: ți-ai pierdut rândul.");
    std::erase_if(table.waiting, [&](const One& one) { return one.key == key; });
  }
  changed();
  if (all) {
    for (const auto& side : here) for (Player* p : side) main.tell(*p, "E rândul tău în arenă.");
    return ring.begins(here);
  }
  for (const auto& side : here) for (Player* p : side) send_back(*p);
}
