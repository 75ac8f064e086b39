#include "game/operator/bots/bots.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/profile.h"
#include "engine/base/switches.h"
#include "game/hub/main.h"
#include "game/hub/regions/spine.h"
#include "game/land/district/place.h"
#include "game/land/ground/zones.h"
#include "game/operator/bots/brain.h"
#include "game/people/player/player.h"

namespace {
const Switch SWITCHES[] = {
    {"--bots=12 --loadbots=100", "characters that it plays itself; any number, spread over the hunting grounds (--idlebots=5: the last five only stand)"},
    {"--test-wound=60", "its bots are badly hurt at that second"},
};

constexpr const char* FILE_NAME = "bots.json";
constexpr const char* NAMES[] = {"Vlad22", "Mirela", "xDarius", "Sorin07", "Andra_", "Ionut", "Bogdan99", "Teo", "Raluca", "Cristi_PvP", "Dana", "Marius"};

/// In the Valley its hunting grounds; a program of another land has its middle and its edge. District 77's middle is a square without
/// monsters: there they hunt in a quarter.
std::vector<Spot> grounds(const Main& main) {
  const auto on_ground = [&](dvec2 at) { return main.world.ground.on_ground({float(at.x), 0, float(at.y)}); };
  const std::string region = regions::land_of(main.services.need<Spine>().own), name = regions::land_name(region);
  constexpr int QUARTER = 3;
  const struct { const char* region; dvec2 middle; i64 level; } OTHERS[] = {
      {"jungla", Lands::JUNGLE, 27},
      {"cyber", Lands::CYBER, 30},
      {"basm", Marches::CENTER, 70},
      {"terminal", district::CENTER + district::sector_middle(QUARTER), district::SECTORS[QUARTER].level}};
  for (const auto& land : OTHERS)
    if (region == land.region) return {{name, on_ground(land.middle), land.level}, {name + " (margine)", on_ground(land.middle + dvec2(30, 25)), land.level}};
  std::vector<Spot> all;
  for (const Zone& z : ZONES) all.push_back({z.name, on_ground(z.centre), z.level});
  return all;
}

}  // namespace

Bots::Bots(Main& main) : spots(grounds(main)), main(main), wounds_at(main.args.real("--test-wound=", INFINITY)) {
  const i64 load = main.args.whole("--loadbots="), asked = main.args.whole("--bots=");
  const int count = int(load > 0 ? load : std::clamp<i64>(asked, 0, i64(std::size(NAMES))));
  if (!count) return;
  const auto book = main.data.read_json(FILE_NAME);  // one that can't be read is set aside
  if (book) saved = book->map();
  const bool known = !saved.empty();
  std::string names;
  for (int i = 0; i < count; ++i) {
    make(i, count);
    if (size_t(i) < std::size(NAMES)) names += (i ? ", " : "") + std::string(NAMES[i]);
  }
  say("SERVER %d bots: %s%s", count, names, known ? std::string(" (what they learned and earned was read back)") : std::string());
}
Bots::~Bots() = default;

void Bots::make(int i, int count) {
  Random& chance = main.chance;
  Player& p = main.players.join(std::make_unique<Player>(main, Role::SERVER, -(i + 1)));
  p.label = size_t(i) < std::size(NAMES) ? NAMES[i] : phrase("Bot%d", i);
  p.bag.equip["weapon"] = find_class(p.klass)->start_weapon;
  p.put({float(-3 + 2 * (i % 4)), 0.05f, float(7 + 1.5 * (i / 4))});
  if (main.args.whole("--loadbots=") > 0) {
    const Spot& ground = spots[size_t(i) % spots.size()];
    p.level = ground.level + 2;
    const double dx = chance.real(-20, 20), dz = chance.real(-20, 20);
    p.put(main.world.ground.on_ground(ground.at + vec3(dx, 0, dz), 0.3));
  }
  const Value was = saved[p.label];
  if (was.as<Map>()) {
    p.level = std::clamp<i64>(was["level"].whole(1), 1, 1000);
    p.xp = std::max<i64>(0, was["xp"].whole());
    p.kreds = std::max<i64>(0, was["yang"].whole());
    p.kills = std::max<i64>(0, was["kills"].whole());
  }
  p.recount();
  p.hp = p.max_hp;
  if (i >= count - main.args.whole("--idlebots=")) {
    const double x = chance.real(-14, 14), z = chance.real(-6, 18);
    p.put(main.world.ground.on_ground({x, 0, z}, 0.3));
    return;
  }
  brains.push_back(std::make_unique<Brain>(*this, p, was));
}

void Bots::think(double dt) {
  const Timed timed("botai");
  if (main.clock >= wounds_at) {
    wounds_at = INFINITY;
    for (auto& b : brains) if (b->body().alive()) b->body().hp = b->body().max_hp / 5;
  }
  for (auto& b : brains) b->think(dt);
}

void Bots::save() {
  if (brains.empty() || !main.args.text("--region=").empty()) return;  // the main program's stand in that file
  for (auto& b : brains) saved[b->body().label] = b->data();
  main.data.write_json(FILE_NAME, saved);
}

size_t Bots::heading_for(int spot, const Brain& but) const {
  return size_t(std::count_if(brains.begin(), brains.end(), [&](auto& b) { return b.get() != &but && b->heads_for(spot); }));
}

void Bots::note(const std::string& name, const char* kind, const std::string& text) {
  const std::string line = phrase("%s\t%s\t%s\t%s", local_now(), name, std::string(kind), text);
  say("BOT " + line);
  main.data.append("bot_decisions.log", line);
}
