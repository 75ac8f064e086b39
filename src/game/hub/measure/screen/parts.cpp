// The world's parts, each known by the source that put its things into the scene: how much they hold, how busy they are, and what
// the game is like without some of them.
#include <set>
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/draw/standing.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/measure/screen/census.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr size_t ROWS = 25;

/// Who draws characters and monsters: --kill=all3d leaves them.
std::set<std::string> makers_of_bodies(Screen& screen) {
  std::vector<draw::Thing> bodies;
  screen.bodies.each([&](DrawnBody& b) { bodies.push_back(b.thing()); });
  screen.fight->mobs.each([&](const Mob& m) { bodies.push_back(m.shape->thing()); });
  std::set<std::string> makers;
  // The root is compared, not the thing itself, so pieces that hang on a body count as well. A
  // maker found here is spared with everything that it made, not just its bodies.
  for (const draw::Standing& s : screen.scene.standing())
    if (contains(bodies, s.root)) makers.insert(s.maker);
  return makers;
}
}  // namespace

void tell_parts(Screen& screen) {
  Map counts;
  for (const auto& [maker, made] : screen.scene.made()) counts.add(maker, made.things);
  say("TOPKIDS %s", to_json(counts));
}

void kill_parts(Screen& screen) {
  const std::string given = screen.main.args.text("--kill=");
  const std::vector<std::string_view> names = split(given, ',');
  // This holds only if it is the whole value. Within a list, all3d is a name like the others.
  const bool all = given == "all3d";
  const std::set<std::string> spared = all ? makers_of_bodies(screen) : std::set<std::string>();
  const auto dies = [&](std::string_view maker) {
    return all ? !spared.contains(std::string(maker)) : std::any_of(names.begin(), names.end(), [&](std::string_view n) { return belongs(maker, n); });
  };
  // With all3d the turns below go by this set and not by dies(), which would also stop each source
  // that has turns but nothing in the scene. With given names dies() decides, so a named source
  // loses its turns even if it made nothing.
  std::set<std::string> killed;
  for (const auto& [maker, group] : groups_of(screen.scene, [](const draw::Standing& s) { return s.maker; }))
    if (dies(maker)) {
      leave_out(group, draw::LeftOut::ALL);
      killed.insert(maker);
    }
  for (auto& turn : screen.steps)
    turn.leave_out([&](int, const char* source) { const std::string maker = draw::maker_name(source); return all ? killed.contains(maker) : dies(maker); });
}

void tell_census(Screen& screen) {
  std::map<std::string, i64> stepped;  // by physics
  // Only what hangs on the own body counts as moved by physics. While there is no such body, phys
  // is 0 in all rows.
  if (DrawnBody* me = screen.bodies.of(screen.player))
    for (const draw::Standing& s : screen.scene.standing()) stepped[s.maker] += s.root == me->thing();
  std::vector<std::pair<i64, std::string>> rows;
  for (const auto& [maker, made] : screen.scene.made()) {
    const i64 physics = stepped[maker], turns = made.moved + physics + made.posed;
    // The turns are negated so that plain sorting puts the busiest first: -12 comes before -3.
    // Equal ones go by their text.
    rows.emplace_back(-turns, phrase("CENSUS %-42s n=%d proc=%d phys=%d anim=%d", maker, made.things, made.moved, physics, made.posed));
  }
  std::sort(rows.begin(), rows.end());
  // There may be fewer makers than ROWS, so the smaller number ends it.
  for (size_t i = 0; i < std::min(ROWS, rows.size()); ++i) say("%s", rows[i].second);
}
