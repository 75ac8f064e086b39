#include "game/things/life/treasure.h"
#include "game/fight/effects/blows.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/spawns.h"
#include "game/fight/monster/troop.h"
#include "game/hub/main.h"
#include "game/land/jungle/jungle.h"
#include "game/land/places/outposts/sites.h"
#include "game/people/player/deeds.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/drops.h"
#include "game/things/items/price.h"
#include "game/things/loot/loot.h"
#include "game/things/loot/lying.h"
#include "game/things/requests/requests.h"

namespace {
struct Mark { const char* riddle; dvec2 at; };
dvec2 flat(const dvec3& at) { return {at.x, at.z}; }

std::vector<Mark> landmarks(const World& world) {
  const Ground& g = world.ground;
  const std::vector<dvec2> temples = jungle::ruins(g);
  const dvec2 temple = temples.empty() ? dvec2(244, 304) : temples[0] + dvec2(6, 4);
  return {{"Pe malul de miazănoapte al lacului, unde apa e cea mai adâncă.", LAKE - dvec2(0, LAKE_R + 4)},
          {"În umbra turnului prăbușit din Ruinele de apus.", RUIN + dvec2(9, 6)},
          {"La picioarele demonului de piatră din stânga porții Turnului.", flat(g.tower.world(-11, 0, -23))},
          {"Lângă focurile albastre de la gura criptei.", flat(g.crypt.world(0, 0, CryptShape::MOUTH_Z - 4))},
          {"La mijlocul defileului dintre vale și junglă.", (Lands::GORGE_A + Lands::GORGE_B) * 0.5},
          {"La gura tunelului care duce în orașul de metal.", Lands::TUNNEL_A + dvec2(3, 6)},
          {"Între zidurile templului uitat din junglă.", temple},
          {"În inima Pădurii de sud, unde urlă lupii cenușii.", {14, 136}},
          {"Pe Creasta de nord, lângă focurile orcilor.", {-30, -134}},
          {"În mlaștina de răsărit, printre cei care nu mor.", {130, 60}},
          {"Sub steagul avanpostului din munți.", outposts::SITES[4].at + dvec2(-8, 6)},
          {"Lângă Terminalul din piața orașului de metal.", Lands::CYBER + dvec2(10, -8)}};
}

double away(const Player& p, const Treasure& t) { return level_distance(p.position(), dvec2(t.x, t.z)); }

/// The ordinary monsters that live nearest.
const char* kind_about(dvec2 at) {
  const SpawnRow* best = nullptr;
  for (const SpawnRow& r : SPAWNS)
    if (find_kind(r.kind)->rank == Kind::ORDINARY && (!best || distance(r.at, at) < distance(best->at, at))) best = &r;
  return best ? best->kind : "skeleton";
}

class Treasures {
 public:
  explicit Treasures(Main& main);

 private:
  std::string act(Player& p);
  std::string dig(Player& p);
  std::string open(Player& p);
  void find(const Monster& fallen, Loot::Materials& won);
  Main& main;
  Troop guards;
};

Treasures::Treasures(Main& m) : main(m), guards(m) {
  Requests& requests = m.services.need<Requests>();
  requests.on("act", [this](Player& p, i64) { return dig(p); }, {.turn = Requests::DIGGING});
  requests.on("act", [this](Player& p, i64) { return open(p); }, {.turn = Requests::CHEST});
  m.services.need<Loot>().finds.add([this](const Monster& fallen, Player&, Loot::Materials& won) { find(fallen, won); });
}

void Treasures::find(const Monster& fallen, Loot::Materials& won) {
  const double chance = treasure::chance(fallen.level, fallen.rank);
  if (chance > 0 && main.chance.real() < chance) ++won["harta"];
}

std::string Treasures::open(Player& p) {
  Treasure& held = p.pockets.of<Treasure>();
  if (held) return phrase("Comoara: %s", held.riddle);
  if (!Price{.mats = {{"harta", 1}}}.take(p)) return {};
  const auto all = landmarks(main.world);
  const Mark& mark = all[size_t(main.chance.whole(0, std::ssize(all) - 1))];
  const double way = main.chance.real(0, TAU), far = main.chance.real(0, 5);
  held = {mark.riddle, mark.at.x + far * std::cos(way), mark.at.y + far * std::sin(way)};
  return phrase("Desfaci harta: %s", held.riddle);
}

std::string Treasures::dig(Player& p) {
  const Treasure spot = p.pockets.of<Treasure>();
  if (!spot || away(p, spot) > treasure::REACH) return {};
  p.pockets.of<Treasure>() = {};
  const vec3 at = p.position();
  const char* kind = kind_about({at.x, at.z});
  Reward found{.purse = p.level * main.chance.whole(350, 650)};
  for (const auto& [material, n] : items::drop_farm(kind, Kind::STRONG, main.chance)) found.mats.emplace_back(material, 2 * n);
  found.give(p);
  std::string all = phrase("%d kreds", found.purse);
  if (!found.mats.empty()) all += ", " + items::listed(found.mats, " ");
  if (main.chance.real() < 0.35)
    if (const std::string item = items::drop_for(p.level + 4, Kind::CHIEF, p.klass, main.chance); !item.empty()) {
      main.services.need<Lying>().lay(item, at + vec3(1, 0, 0), p.id);
      all += ", ceva strălucește în groapă";
    }
  show(main, Summoned{at});
  deed(p, "treasure");
  const bool guarded = main.chance.real() < 0.35;
  for (int i = 0; guarded && i < 3; ++i) {
    const vec3 place = main.world.ground.on_ground({at.x + 5 * std::cos(i * TAU / 3), 0, at.z + 5 * std::sin(i * TAU / 3)}, 0.1);
    guards.wake(kind, {.at = place, .level = p.level, .hunts = &p, .appears = true});
  }
  return phrase("Ai dezgropat o comoară: %s.%s", all, guarded ? " Dar era păzită!" : "");
}
}  // namespace

double treasure::chance(i64 level, int rank) {
  constexpr double CHANCES[] = {0.012, 0.05, 0.6};
  return level >= 12 ? CHANCES[rank] : 0;
}
std::string treasure::hint(const Player& p) {
  const Treasure* held = p.pockets.find<Treasure>();
  if (!held || !*held) return {};
  const double d = away(p, *held);
  const char* heat = d > 45 ? "" : d > 15 ? "  - simți ceva aproape..." : d > REACH ? "  - foarte aproape!" : "  - aici! Sapă (G)";
  return phrase("🗺 %s%s", held->riddle, heat);
}
void treasure::serve(Main& main) { main.services.make<Treasures>(main); }
