#include "game/trials/tower/tower.h"
#include "game/fight/effects/blows.h"
#include "game/door/characters/characters.h"
#include "game/hub/rounds.h"
#include "game/people/player/deeds.h"
#include "game/people/player/progression.h"
#include "game/things/items/drops.h"
#include "game/things/items/price.h"
#include "game/things/loot/lying.h"

struct Tower::Floor {
  enum Task : u8 { CLEAR, FIND, WAVES, CHIEF, TOTEMS, GUARDS } task;
  std::array<const char*, 7> mobs;  // those without a name are none
  i64 number = 0;                   // of relics, seconds or totems
  i64 count() const { return std::count_if(mobs.begin(), mobs.end(), [](const char* m) { return m; }); }
};
namespace {
constexpr const char *DEMON = "t_demon", *MAGE = "t_warlock", *GUARD = "t_guard", *TOTEM = "t_totem";
constexpr double REINFORCED_FIRST = 6;  // seconds
constexpr double ROOM = 9;              // metres from the middle; along the walls run the ramps
}  // namespace
// clang-format off
const Tower::Floor Tower::FLOORS[] = {
    {Floor::CLEAR,  {DEMON, DEMON, DEMON, DEMON}},              {Floor::FIND,   {DEMON, DEMON}, 4},                       {Floor::CLEAR,  {DEMON, DEMON, MAGE, MAGE}},
    {Floor::WAVES,  {DEMON, MAGE}, 30},                         {Floor::CHIEF,  {"t_chief"}},                             {Floor::TOTEMS, {DEMON, MAGE}, 3},
    {Floor::GUARDS, {GUARD, GUARD, GUARD, MAGE}},               {Floor::FIND,   {DEMON, DEMON, MAGE}, 5},                 {Floor::CLEAR,  {DEMON, DEMON, DEMON, GUARD, MAGE, MAGE}},
    {Floor::CHIEF,  {"t_archlock"}},                            {Floor::WAVES,  {DEMON, MAGE, GUARD}, 40},                {Floor::TOTEMS, {DEMON, MAGE, GUARD}, 4},
    {Floor::CLEAR,  {GUARD, GUARD, DEMON, DEMON, MAGE, MAGE}},  {Floor::FIND,   {DEMON, MAGE, MAGE}, 6},                  {Floor::CHIEF,  {"t_chief", "t_archlock"}},
    {Floor::GUARDS, {GUARD, GUARD, GUARD, GUARD, MAGE}},        {Floor::WAVES,  {DEMON, GUARD, MAGE}, 45},                {Floor::TOTEMS, {GUARD, MAGE, DEMON}, 5},
    {Floor::CLEAR,  {GUARD, GUARD, GUARD, MAGE, MAGE, MAGE, DEMON}}, {Floor::CHIEF, {"t_lord"}},
};
// clang-format on

Tower::Tower(Main& m)
    : main(m),
      run(m, {.inside = [this](const Player& p) { return main.world.ground.tower.inside(dvec3(p.position())); }, .fallen_count = true, .empty = 12,
              .ended = [this](Run::End) { for (size_t veil = 1; veil < TowerShape::FLOORS; ++veil) main.world.open("tower", veil, false); }}) {
  main.services.find<Rounds>()->every(10, [this] {
    if (const auto all = run.inside(); run.ready() && !all.empty()) run.begin(all, climb(*this));
  });
}

Task<> Tower::climb(Tower& of) {
  Main& main = of.main;
  Run& run = of.run;
  for (of.floor = 1; of.floor <= TowerShape::FLOORS; ++of.floor) {
    of.goal = phrase("Urcă la etajul %d", of.floor);
    while (!of.reached()) co_await after(0.1);
    const Floor& f = FLOORS[of.floor - 1];
    of.call(f);
    const double until = main.clock + double(f.number);
    double more_at = main.clock + REINFORCED_FIRST;
    for (;;) {
      const auto& all = run.troop.all();
      const i64 totems = std::count_if(all.begin(), all.end(), [](const Monster* m) { return m->alive() && std::string_view(m->kind->key) == TOTEM; }), others = run.troop.up() - totems;
      if (f.task == Floor::FIND) of.goal = phrase("găsește relicvele: %d din %d", f.number - std::ssize(of.relics), f.number);
      else if (f.task == Floor::WAVES) of.goal = phrase("rezistă: %d s", whole(std::max(0.0, until - main.clock)));
      else if (f.task == Floor::TOTEMS) of.goal = phrase("distruge totemurile (%d rămase)", totems);
      else if (f.task == Floor::CHIEF) of.goal = "învinge căpetenia etajului";
      else if (f.task == Floor::GUARDS) of.goal = phrase("străjeri cu gardă: sparge-le garda cu un final sau un combo (%d rămași)", others);
      else of.goal = phrase("curăță sala (%d rămași)", others);
      const bool done = f.task == Floor::FIND ? of.relics.empty() : f.task == Floor::WAVES ? main.clock >= until : f.task == Floor::TOTEMS ? !totems : !others;
      if (done) break;
      if ((f.task == Floor::WAVES || f.task == Floor::TOTEMS) && main.clock >= more_at && others < 2 * f.count()) {
        more_at = main.clock + (f.task == Floor::WAVES ? 8 : 10);
        of.call({f.task, f.mobs});
      }
      co_await after(0.1);
      of.find_relics();
      of.bring_back();
    }
    run.troop.rest();
    if (of.floor < TowerShape::FLOORS) main.world.open("tower", size_t(of.floor));
    of.pay(f);
  }
  of.goal = "Turnul e cucerit!";
}

bool Tower::reached() const {
  const TowerShape& tower = main.world.ground.tower;
  const std::vector<Player*> up = run.inside(false);
  return std::any_of(up.begin(), up.end(), [&](const Player* p) {
    const dvec3 at = tower.local(dvec3(p->position()));
    return tower.floor_of(dvec3(p->position())) == floor && std::abs(at.x) < ROOM && std::abs(at.z) < ROOM;
  });
}

vec3 Tower::spot(double angle, double far, double up) const {
  return vec3(main.world.ground.tower.world(far * std::cos(angle), double(floor) * TowerShape::FLOOR_HEIGHT + up, far * std::sin(angle)));
}
void Tower::call(const Floor& f) {
  for (i64 i = 0; f.task == Floor::FIND && i < f.number; ++i) relics.push_back(spot(TAU * double(i) / double(f.number) + 0.4 * double(floor), 7.4, 0.9));
  for (i64 i = 0; f.task == Floor::TOTEMS && i < f.number; ++i) stand(TOTEM, spot(TAU * double(i) / double(f.number) + 0.7, 6.5, 0.1));
  for (i64 i = 0, n = f.count(); i < n; ++i) stand(f.mobs[size_t(i)], spot(TAU * double(i) / double(n) + double(floor), i % 2 ? 7 : 5.5, 0.2));
}
void Tower::stand(const char* kind, const vec3& at) {
  const std::vector<Player*> all = run.inside();
  Player* nearest = nullptr;
  for (Player* p : all) if (!p->dead && (!nearest || distance(p->position(), at) < distance(nearest->position(), at))) nearest = p;
  const double f = double(floor), n = double(std::max<size_t>(1, all.size()));
  run.troop.wake(kind, {.at = at, .level = level() + floor / 4, .life = {1 + 0.05 * f, 1 + 0.5 * (n - 1), main.args.real("--crypthp=", 1)}, .blows = 0.65 + 0.012 * f,
                        .hunts = kind == TOTEM ? nullptr : nearest, .appears = true});
}
i64 Tower::level() const {
  i64 highest = 1;
  for (const Player* p : run.inside()) highest = std::max(highest, p->level);
  return highest;
}

void Tower::find_relics() {
  for (Player* p : run.inside())
    if (std::erase_if(relics, [&](const vec3& r) { return distance(p->position(), r) < 1.8; })) show(main, Summoned{p->position()});
}
void Tower::bring_back() {
  const TowerShape& tower = main.world.ground.tower;
  for (Monster* m : run.troop.all())
    if (m->alive() && (m->position().y < tower.floor_y(int(floor)) - 2.5 || !tower.inside(dvec3(m->position())))) {
      m->put(m->home);
      show(main, Summoned{m->home});
    }
}

void Tower::pay(const Floor& f) {
  const bool chief = f.task == Floor::CHIEF;
  Reward reward{.purse = chief ? 200 * level() + 100 * floor : 0};
  if (chief) reward.mats = {{"esenta", 2 + floor / 4}};
  if (const i64 crystals = (floor % 3 == 0) + (chief ? 2 + floor / 5 : 0)) reward.mats.emplace_back("cristal", crystals);
  for (Player* p : run.inside(false)) {
    TowerBest& best = p->pockets.of<TowerBest>();
    if (best.floor < floor) deed(*p, "tower", best.floor = floor);
    reward.xp = whole(double(progression::threshold(p->level)) * (0.03 + 0.004 * double(floor))) + 1;
    reward.give(*p);
    const std::string item = chief ? items::drop_for(level() + 2, 2, p->klass, main.chance) : "";
    if (!item.empty()) main.services.find<Lying>()->lay(item, p->position() + vec3(1, 0, 0), p->id);
    main.characters->save(*p);
    main.tell(*p, phrase("Etajul %d curățat!%s%s", floor, reward.mats.empty() ? "" : phrase(" Primești: %s.", items::listed(reward.mats, " ")), floor < TowerShape::FLOORS ? "  Urcă pe rampă." : ""));
  }
}
