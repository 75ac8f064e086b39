// Expeditions: as many at once as there are copies, each for those alone who opened it, and whole however somebody gets out.
#include <gtest/gtest.h>
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/people/player/character_file.h"
#include "game/people/player/party.h"
#include "game/things/items/catalogue.h"
#include "game/trials/expeditions/expeditions.h"
#include "game/trials/expeditions/spoils.h"
#include "support/valley.h"

namespace {
using Ask = ExpeditionAsk;
Task<> sign_up(Accounts& accounts, std::string name) { co_await accounts.create(name, "parola12", name + "@sat.ro", 1); }

struct Land : Valley {
  Expeditions* all = main.services.find<Expeditions>();
  Player& come(int expedition, i64 level = 80) {
    Player& p = comes(phrase("erou%d", main.players.size()).c_str());
    p.level = level;
    p.recount();
    p.put(vec3(EXPEDITIONS[expedition].entry + dvec3(0, 0.2, 1)));
    return p;
  }
  std::vector<Player*> group(int expedition, i64 number, int size = 5) {
    std::vector<Player*> all;
    Party party{.number = number};
    for (int i = 0; i < size; ++i) party.members.push_back(Realm::key(*all.emplace_back(&come(expedition))));
    for (Player* p : all) p->pockets.of<Party>() = party;
    return all;
  }
  /// Begins the room's fight and fells all that wake there.
  void clear(ExpeditionCopy& copy, Player& by, int room) {
    by.put(vec3(subnet::console(copy.slot, room) + dvec3(0, 0.2, 2)));
    EXPECT_EQ(all->ask(by, Ask::BEGIN), "Sector activat. Urmărește avertizările de pe podea.");
    run(0.3);
    EXPECT_EQ(copy.run.troop.up(), i64(copy.venture.waves[room].size()));
    fell(copy, by);
  }
  void fell(ExpeditionCopy& copy, Player& by) {
    for (Monster* m : std::vector(copy.run.troop.all())) if (m->alive()) m->fall(by);
    run(0.3);
  }
};
}  // namespace

TEST(Expeditions, AreAllPlayedAtOnce) {
  Land land;
  std::vector<std::vector<Player*>> groups;
  for (int slot = 0; slot < subnet::COPIES; ++slot) {
    groups.push_back(land.group(slot / subnet::SLOTS, slot + 1));
    ASSERT_EQ(land.all->ask(*groups.back()[0], Ask::GROUP), "Expediție: apasă G la consola de pornire când sunteți pregătiți.");
    for (size_t i = 1; i < 5; ++i) ASSERT_EQ(land.all->ask(*groups.back()[i], Ask::JOIN), "Te-ai alăturat expediției.");
  }
  EXPECT_EQ(land.all->ask(land.come(2), Ask::ALONE), "Toate expedițiile sunt ocupate. Încearcă din nou în câteva minute.");
  for (int room = 0; room < 3; ++room) {
    for (auto& g : groups) {
      ExpeditionCopy& copy = *land.all->of(*g[0]);
      for (Player* p : g) p->put(vec3(subnet::console(copy.slot, room) + dvec3(0, 0.2, 2)));
      EXPECT_EQ(land.all->ask(*g[0], Ask::BEGIN), "Sector activat. Urmărește avertizările de pe podea.");
    }
    const auto from = std::chrono::steady_clock::now();
    land.run(4);
    const double took = std::chrono::duration<double>(std::chrono::steady_clock::now() - from).count();
    printf("room %d: %.2f ms a tick, %zu bodies\n", room, took / 240 * 1000, land.main.monsters.size());
    Monster* other = land.all->of(*groups[1][0])->run.troop.all().front();
    EXPECT_TRUE(other->refuses(groups[0][0]));
    EXPECT_FALSE(other->refuses(groups[1][4]));
    for (auto& g : groups) {
      ExpeditionCopy& copy = *land.all->of(*g[0]);
      EXPECT_EQ(std::tuple(copy.run.size, copy.run.troop.up()), std::tuple(5, i64(copy.venture.waves[room].size())));
      for (Monster* m : copy.run.troop.all()) {
        EXPECT_TRUE(copy.holds(m->position())) << m->kind->key;
        EXPECT_TRUE(!m->target || copy.run.takes_part(*m->target->player()));
      }
      for (Monster* m : std::vector(copy.run.troop.all())) if (m->alive()) m->fall(*g[0]);
    }
    land.run(0.3);
    for (auto& g : groups) for (int i = 0; i < 2; ++i) EXPECT_EQ(land.main.world.is_open("expedition", subnet::gate(land.all->of(*g[0])->slot, i)), room >= i && (room > i || room < 2));
  }
  for (auto& g : groups) for (Player* p : g) EXPECT_FALSE(p->pockets.of<Spoils>().item.empty());
}

TEST(Expeditions, AreFoughtAnewWhenAllFallAndPayOnce) {
  Land land;
  Player& ana = land.come(0, 40);
  land.main.accounts->tasks.run(sign_up(*land.main.accounts, ana.account));
  while (!land.main.accounts->exists(ana.account)) land.run(0.1);
  land.all->ask(ana, Ask::ALONE);
  ExpeditionCopy& copy = *land.all->of(ana);
  land.run(3.2);
  ana.put(vec3(subnet::console(copy.slot, 0) + dvec3(0, 0.2, 2)));
  land.all->ask(ana, Ask::BEGIN);
  land.run(0.3);
  ana.take_damage(10'000'000, nullptr);
  land.run(1);
  EXPECT_EQ(std::pair(copy.run.troop.up(), copy.run.on), std::pair(i64(0), true)) << "the room is lost, not the run";
  land.run(4);
  EXPECT_FALSE(ana.dead);
  EXPECT_TRUE(copy.holds(ana.position())) << "he rises where he fell";
  for (int room = 0; room < 3; ++room) land.clear(copy, ana, room);

  // The server falls now: what it has written brings him back, and what he won.
  land.main.data.wait();
  Value file = *from_json(read_file(land.folder.path / ("characters/" + ana.account + ".json")).text);
  Player& back = land.come(0);
  read_character(back, std::move(*file.as<Map>()));
  ASSERT_TRUE(back.pockets.of<Spoils>());
  EXPECT_EQ(back.pockets.of<Spoils>().item, ana.pockets.of<Spoils>().item);
  std::fill(back.bag.inv.begin(), back.bag.inv.end(), "w_iron");
  EXPECT_EQ(land.all->ask(back, Ask::TAKE), "Eliberează un loc în inventar. Recompensa rămâne păstrată.");
  back.bag.inv[7].clear();
  const i64 had = back.yang, chips = back.bag.held("cip"), kills = back.kills;
  land.all->ask(back, Ask::TAKE);
  EXPECT_EQ(std::tuple(back.yang - had, back.bag.held("cip") - chips, back.kills), std::tuple(4500, 12, kills));
  EXPECT_TRUE(items::known(back.bag.inv[7]));
  EXPECT_EQ(land.all->ask(back, Ask::TAKE), "Nu ai o recompensă de ridicat.");
}

TEST(Expeditions, LetEverybodyOut) {
  const struct { const char* how; std::function<void(Land&, Player&)> goes; bool stands_there = true; } ways[] = {
      {"he asks", [](Land& l, Player& p) { l.all->ask(p, Ask::LEAVE); }},
      {"/sat", [](Land& l, Player& p) { EXPECT_FALSE(l.main.fights->goes_home.first(p).empty()); }},
      {"its time is over", [](Land& l, Player& p) { l.all->of(p)->run.lasts(0.1); }},
      {"he leaves the game", [](Land& l, Player& p) { l.all->of(p)->run.lasts(0.1); l.main.characters->take_out(p); }, false},
  };
  for (const auto& way : ways) {
    Land land;
    Player& ana = land.come(4);
    land.all->ask(ana, Ask::ALONE);
    ExpeditionCopy& copy = *land.all->of(ana);
    land.run(0.5);
    ana.put(vec3(subnet::console(copy.slot, 0) + dvec3(0, 0.2, 2)));
    land.all->ask(ana, Ask::BEGIN);
    land.run(0.5);
    way.goes(land, ana);
    land.run(0.5);
    EXPECT_TRUE(copy.run.ready()) << way.how;
    EXPECT_EQ(copy.run.troop.up(), 0) << way.how;
    if (!way.stands_there) continue;
    EXPECT_FALSE(land.all->of(ana)) << way.how;
    EXPECT_EQ(subnet::entrance(dvec3(ana.position())), 4) << way.how;
  }
}

TEST(Expeditions, LeaveRoomForAllWhoFightThere) {
  Land land;
  const auto free = [&](const dvec3& at, const std::string& who) {  // he gets from there to the room's middle
    Body body{.position = at + dvec3(0, 0.05, 0), .meets = WORLD};
    const dvec3 middle(at.x, at.y, subnet::origin(subnet::footprint(at.x, at.z)).z);
    for (double t = 0; t < 4; t += 1 / 60.0) {
      const dvec3 way = middle - body.position;
      body.velocity = dvec3(way.x, 0, way.z) / std::max(0.3, std::hypot(way.x, way.z)) * 5.0 + dvec3(0, body.velocity.y - 0.3, 0);
      land.main.world.solids.slide(body, 1 / 60.0);
    }
    EXPECT_LT(distance(body.position, middle), 1) << who;
  };
  for (int slot = 0; slot < subnet::COPIES; slot += subnet::SLOTS) {
    const Expedition& e = subnet::of(slot);
    const std::string name = e.id;
    free(subnet::way_out(slot), name + ", its way out");
    free(subnet::chest(slot) - dvec3(2, 0, 0), name + ", before the chest");
    for (int room = 0; room < 3; ++room) {
      free(subnet::in_room(slot, room, -12, 0), name + ", who comes in");
      free(subnet::in_room(slot, room, -14, -3), name + ", who rises");
      free(subnet::console(slot, room) + dvec3(0, 0, 1.8), name + ", at the console");
      free(subnet::device(slot, room) - dvec3(0, 0, 1.8), name + ", at the device");
      for (const Venture::Foe& f : Venture::of(slot / subnet::SLOTS).waves[room]) free(subnet::in_room(slot, room, f.x, f.z), name + ", " + f.kind);
    }
  }
}
