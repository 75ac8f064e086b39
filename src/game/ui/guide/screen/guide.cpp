#include "game/ui/guide/screen/guide.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "game/fight/monster/spawns.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/land/passage/road.h"
#include "game/land/places/closed.h"
#include "game/land/ways/ways.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/items/materials.h"
#include "game/things/screen/things_view.h"
#include "game/things/smith/forge.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr double LOOKS = 0.25, CHOOSES = 1, SEARCHES = 1.5;  // seconds from one to the next
constexpr double WANDERS = 10, STRAYS = 9;      // metres: a goal may move, or he leave the way, before another one is sought
constexpr double BEFORE_SOMEBODY = 2.3, HOMES = 48;
constexpr double SLICE = 0.0003;                // seconds of a frame, where there are no threads

/// Nobody is walked over: the way to somebody ends before him.
dvec2 before_somebody(dvec2 place, dvec2 from) {
  for (const Person& p : PEOPLE) {
    if (length(p.at - place) > 0.1) continue;
    const double far = length(from - p.at);
    return p.at + (far > 0.1 ? (from - p.at) / far : dvec2(0, 1)) * BEFORE_SOMEBODY;
  }
  return place;
}

std::shared_ptr<WayFinder> finder_of(const World& world) {
  WalkedLand land = walked_land(world);
  for (const Person& p : PEOPLE) land.obstacles.add_round(p.at, 0.6);
  return std::make_shared<WayFinder>(std::move(land));
}
}  // namespace

Guide::Guide(Screen& s) : screen(s), arrows(s.scene, s.main.world), finder(finder_of(s.main.world)) {
  s.windows->add({.name = "guide", .action = "guide", .title = "Alege traseul", .size = {560, 520}, .draw = [this](Room& room) { draw(room); }, .fills = true});
  s.steps[Screen::AFTER_BODIES].add(Screen::SIGNS, [this](double dt) { step(dt); });
  s.forgets.add([this] { forget_way(); });
  s.things->bag.ways.add([this](std::string_view material) { return lead_to_material(material); });
}
Guide::~Guide() = default;

// ---- what he follows

void Guide::follow(std::string_view id) {
  aside.reset();
  chosen = id;
  forget_way();
  look();
}

void Guide::lead(Goal to) {
  aside = std::move(to);
  forget_way();
  look();
}
void Guide::lead_to_first(std::string_view kind) {
  const Kind* k = find_kind(kind);
  if (!k || aside) return;
  const SpawnRow* tamest = nullptr;
  for (const SpawnRow& row : SPAWNS) if (row.kind == kind && (!tamest || row.level < tamest->level)) tamest = &row;
  lead({.name = phrase("Primul monstru: %s", k->name), .kind = k->key, .at = tamest ? std::optional(tamest->at) : std::nullopt});
}
void Guide::lead_back() {
  if (!aside) return;
  aside.reset();
  forget_way();
  look();
}

bool Guide::lead_to_material(std::string_view key) {
  if (!screen.player) return false;
  const Goal* best = nullptr;
  std::vector<Goal> ways;
  double least = INFINITY;
  for (const std::string_view kind : forge::sources(key))
    if (const Kind* k = find_kind(kind)) ways.push_back({.name = phrase("%s · %s", items::material_name(key), k->name), .kind = k->key});
  for (const Goal& g : ways) {
    const auto at = nearest_of(g);
    const double far = at ? length(*at - on_map(screen.drawn_at)) : INFINITY;
    if (far < least) least = far, best = &g;
  }
  if (best) lead(*best);
  return best;
}

void Guide::look() {
  look_in = LOOKS;
  std::optional<Goal> now = aside;
  if (!now && !chosen.empty()) {
    Goals all;
    goals(all);
    for (Goal& g : all) if (g.id == chosen) now = std::move(g);
    if (!now) {  // it is over; a newcomer goes on with what he has promised
      constexpr i64 NEWCOMER = 10;
      const auto next = std::find_if(all.begin(), all.end(), [](const Goal& g) { return g.state == UNDER_WAY || g.state == TO_HAND_IN; });
      chosen = next != all.end() && screen.player && screen.player->level < NEWCOMER ? next->id : "";
    }
  }
  if (now.has_value() != goal.has_value() || (now && now->name != goal->name)) forget_way();
  goal = std::move(now);
}

void Guide::forget_way() {
  ++order;
  found.clear();
  sought.reset();
  choose_in = search_in = 0;
}

// ---- where that is

std::optional<dvec2> Guide::nearest_of(const Goal& g) const {
  std::vector<const Mob*> all;
  for (i64 n = 0; const Mob* m = screen.fight->mobs.find(n); ++n)
    if (m->row().key == g.kind && (m->is_alive() || !m->entry.dormant) && !closed_at(screen.main.world.ground, dvec3(m->entry.home))) all.push_back(m);
  const auto prefer = [&](auto&& better) {
    if (std::any_of(all.begin(), all.end(), better)) std::erase_if(all, [&](const Mob* m) { return !better(m); });
  };
  if (g.at) prefer([&](const Mob* m) { return length(on_map(m->entry.home) - *g.at) < HOMES; });
  prefer([&](const Mob* m) { return m->entry.level <= screen.player->level + 2; });
  prefer([](const Mob* m) { return m->shown() && m->is_alive(); });
  const auto place = [](const Mob* m) { return m->shown() && m->is_alive() ? m->at : m->entry.home; };
  const auto nearer = [&](const Mob* a, const Mob* b) { return distance(place(a), screen.drawn_at) < distance(place(b), screen.drawn_at); };
  const auto best = std::min_element(all.begin(), all.end(), nearer);
  if (best != all.end()) return on_map(place(*best));
  // They live in another land, and another program's screens know of them: he is led to their home.
  std::optional<dvec2> home;
  for (const SpawnRow& row : SPAWNS)
    if (row.kind == g.kind && (!home || length(row.at - on_map(screen.drawn_at)) < length(*home - on_map(screen.drawn_at)))) home = row.at;
  return home;
}

std::optional<dvec2> Guide::destination() const {
  if (!goal || !screen.player) return {};
  if (!goal->kind.empty()) return nearest_of(*goal);
  return goal->at ? std::optional(before_somebody(*goal->at, on_map(screen.drawn_at))) : std::nullopt;
}

bool Guide::has_arrived() const { return goal->at && goal->kind.empty() && length(*goal->at - on_map(screen.drawn_at)) < goal->arrived; }

// ---- the way there

void Guide::step(double dt) {
  tasks.step(dt);
  if (!screen.player) return arrows.hide();
  if ((look_in -= dt) <= 0) look();
  choose_in -= dt;
  search_in -= dt;
  const Closed in = closed_at(screen.main.world.ground, dvec3(screen.drawn_at));
  if (!goal || (in && in.kind != Closed::CRYPT)) return arrows.hide();  // the way is kept for when he comes out
  if (has_arrived()) {
    if (!found.empty()) forget_way();
    return arrows.hide();
  }
  if (choose_in <= 0) set_out();
  arrows.show(found, on_map(screen.drawn_at), screen.main.clock, screen.night());
}

void Guide::set_out() {
  choose_in = CHOOSES;
  const std::optional<dvec2> goes = destination();
  if (!goes || searching || search_in > 0) return;
  const dvec2 from = on_map(screen.drawn_at);
  const bool crosses = Marches::contains(from.x, from.y) != Marches::contains(goes->x, goes->y);
  const dvec2 to = crosses ? passage::waypoint(from, *goes) : *goes;
  // A monster wanders; of places the next one may be a few steps beside the last.
  const double wanders = goal->kind.empty() ? std::min(WANDERS, 0.3 * length(to - from)) : WANDERS;
  if (sought && length(to - *sought) <= wanders && !found.empty() && nearest_on(found, from).distance <= STRAYS) return;
  sought = to;
  search_in = SEARCHES;
  searching = true;
  tasks.run(search(*this, from, to, order));
}

Task<> Guide::search(Guide& g, dvec2 from, dvec2 to, i64 order) {
  const double begun = seconds_now();
  const std::shared_ptr<WayFinder> finder = g.finder;
  co_await next_step();  // clang 14 makes no frame for a function that first waits in a branch left out
  if constexpr (THREADS) {
    Later<bool> done = g.workers.run([finder, from, to] {
      finder->begin(from, to);
      while (!finder->go_on(1000)) {}
      return true;
    });
    co_await done;
  } else {
    finder->begin(from, to);
    for (bool done = false; !done;) {
      const double until = seconds_now() + SLICE;
      while (!(done = finder->go_on(1)) && seconds_now() < until) {}
      co_await next_step();
    }
  }
  g.searching = false;
  if (g.screen.main.args.has("--autotest"))
    say("GUIDE way (%d, %d) to (%d, %d): %d points, %d ms", nearest(from.x), nearest(from.y), nearest(to.x), nearest(to.y),
        finder->way.size(), whole((seconds_now() - begun) * 1000));
  if (order != g.order || !g.goal) co_return;
  g.found = finder->way;
  if (g.found.empty()) g.screen.notices.show("Nu găsesc un drum până acolo de aici.");
}
