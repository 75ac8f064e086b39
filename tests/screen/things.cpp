// What lies on the ground is seen, and a key takes it.
#include <gtest/gtest.h>
#include "game/people/player/screen/seen.h"
#include "game/things/loot/lying.h"
#include "support/home.h"

TEST(Things, LieOnTheGroundUntilTaken) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  Player& there = *p.server.players.begin();
  const auto count = [&] { return std::count(there.bag.inv.begin(), there.bag.inv.end(), "w_great"); };
  const i64 before = count();
  const vec3 at = there.position() + vec3(0.8f, 0, 0.8f);
  p.server.services.need<Lying>().lay("w_great", at);
  p.frame(10);
  p.key(Key('Z'));
  ASSERT_TRUE(p.until([&] { return count() == before + 1; }));
  EXPECT_TRUE(p.server.services.need<Lying>().all().empty());

  there.bag.equip["weapon"] = "w_great+7*2";
  EXPECT_TRUE(p.until([&] { return p.screen->player->pockets.of<Reported>().equip["weapon"] == "w_great+7*2"; })) << "what was made of it is seen";
}
