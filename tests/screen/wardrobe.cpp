// The wardrobe's window: one press wears, two buy, and nothing else does.
#include <gtest/gtest.h>
#include "engine/base/clock.h"
#include "game/people/player/player.h"
#include "game/things/wardrobe/premium.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

namespace {
struct Shop {
  std::vector<std::string> sold{};
  Tasks tasks{};
};
Task<Premium::Sale> sell(Shop& shop, std::string item) {
  shop.sold.push_back(item);
  co_return Premium::Sale{Premium::Sale::DONE, {.owned = {"name_neon", item}, .on = {{"name", item}}, .at = double(unix_seconds()) + 1}};
}
Task<> gives(Main& server) { co_await server.services.need<Premium>().take("ana", {.owned = {"name_neon"}, .durod = 5}); }
}  // namespace

TEST(WardrobeWindow, OnePressWearsAndTwoBuy) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  Premium& premium = home.server.services.need<Premium>();
  Shop shop;
  premium.shop = [&](std::string, std::string item, std::string) { return sell(shop, std::move(item)); };
  home.server.tasks.run(gives(home.server));
  const Player& she = *home.server.players.begin();
  const auto shows = [&](const char* id) {
    const Cosmetic* c = cosmetics::find(id);
    return home.until([&] { return cosmetics::number(she.pockets.find<CosmeticBits>()->all, "name") == (c ? c->number : 0); }, 5);
  };
  home.key(KEY_F7);
  ASSERT_TRUE(home.sees("name_neon"));
  home.frame(30);
  home.press("name_neon");
  EXPECT_TRUE(shows("name_neon"));
  home.frame(30);
  home.press("name_gold");
  home.frame(30);
  EXPECT_TRUE(shop.sold.empty()) << "the first press only asks";
  home.press("name_gold");
  EXPECT_TRUE(shows("name_gold"));
  EXPECT_EQ(shop.sold, std::vector<std::string>{"name_gold"});
  home.frame(60);
  home.press("name_gold");
  EXPECT_TRUE(shows("")) << "what is worn comes off";
  home.press("Podoabe");
  for (int i = 0; i < 3; ++i) home.press("fe_andrei_2026"), home.frame(30);
  EXPECT_EQ(shop.sold.size(), 1u) << "nobody sells a feast's keepsake";
}
