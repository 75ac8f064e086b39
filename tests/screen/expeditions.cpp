// Somebody goes into an expedition as players do: by the key "talk" and the window at its entrance.
#include <gtest/gtest.h>
#include "game/trials/expeditions/expeditions.h"
#include "support/home.h"

TEST(ExpeditionView, LeadsInAndOpensTheGates) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  Player& ana = *home.server.player(home.screen->main.me());
  ana.level = 60;
  const auto stand = [&](const dvec3& at) {
    ana.put(vec3(at + dvec3(0, 0.2, 0)));
    EXPECT_TRUE(home.until([&] { return distance(home.screen->player->position(), ana.position()) < 1; }, 5));
  };
  stand(EXPEDITIONS[0].entry + dvec3(0, 0, 2));
  home.screen->interaction.use(), home.frame(2);
  ASSERT_TRUE(home.sees("Intră solo"));
  home.press("Intră solo");
  Expeditions& all = *home.server.services.find<Expeditions>();
  ASSERT_TRUE(home.until([&] { return all.of(ana) != nullptr; }, 5));
  ExpeditionCopy& copy = *all.of(ana);
  const auto open = [&](int gate) { return home.screen->main.world.is_open("expedition", subnet::gate(copy.slot, gate)); };
  home.frame(10);
  EXPECT_FALSE(open(0));
  stand(subnet::console(copy.slot, 0) + dvec3(0, 0, 2));
  home.screen->interaction.use(), home.frame(2);
  ASSERT_TRUE(home.until([&] { return copy.run.troop.up() > 0; }, 5));
  for (Monster* m : std::vector(copy.run.troop.all())) m->fall(ana);
  EXPECT_TRUE(home.until([&] { return open(0); }, 5));
  EXPECT_FALSE(open(1));
  stand(subnet::way_out(copy.slot));
  ana.hurt_at = -100;
  home.screen->interaction.use(), home.frame(2);
  ASSERT_TRUE(home.sees("Revino la intrare"));
  home.press("Revino la intrare");
  EXPECT_TRUE(home.until([&] { return subnet::entrance(dvec3(home.screen->player->position())) == 0; }, 5));
  EXPECT_TRUE(copy.run.ready());
}
