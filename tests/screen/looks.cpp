// What is bought and grafted shows on a figure, and nothing of it stays once it is gone.
#include <gtest/gtest.h>
#include <thread>
#include "engine/draw/view.h"
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "game/people/player/screen/figure.h"

namespace {
struct Looks : testing::Test {
  std::unique_ptr<Window> window = (setenv("SDL_VIDEODRIVER", "offscreen", 1), Window::open({"test", 64, 64}));
  const ProgramFiles files;
  draw::Art art{files};
  draw::Scene scene{art};
  PlayerFigure figure{scene, art.model("assets/warrior.glb")};
};
}  // namespace

TEST_F(Looks, AreAskedForAtOnce) {
  BodyLook look{"om", "razboinic"};
  look.equip = {{"weapon", "w_iron"}, {"shield", "s_iron"}, {"helmet", "h_iron"}, {"armour", "a_plate"}};
  look.cosmetics = 1u << 14 | 1u << 16;
  look.mutations.at = {{{0, 3}, {0, 3}, {0, 3}}};
  figure.dress(look);
  for (; art.busy(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) art.step(50);
  figure.dress(look);
  EXPECT_FALSE(figure.wants(look)) << "on a thin line each further round would keep him unseen for long";
}

TEST_F(Looks, ShowAndLeaveNothingBehind) {
  /// Things in the scene once he wears this and has walked a while in it.
  const auto wearing = [&](const BodyLook& look) {
    for (int i = 0; i < 20'000 && figure.wants(look); ++i) {
      art.begin_frame();
      art.step(50);
      figure.dress(look);
      if (art.busy()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_FALSE(figure.wants(look));
    for (int i = 0; i < 60; ++i) {
      art.begin_frame();
      figure.pose(vec3(0, 0, float(i) * 0.1f), 0, "run", 1, 0, 0.05);
      scene.step(0.05);
    }
    return scene.things();
  };
  const BodyLook plain{"om", "razboinic"};
  const auto shows = [&](const char* what, int number, auto put_on) {
    BodyLook look = plain;
    put_on(look);
    wearing(look);
    const i64 before = wearing(plain);  // with what the scene keeps for the next who shine
    EXPECT_GT(wearing(look), before) << what << " " << number;
    EXPECT_EQ(wearing(plain), before) << what << " " << number;
  };
  struct { const char* name; int first, count; } kinds[] = {{"aura", 9, 7}, {"ornament", 14, 3}, {"relic", 16, 13}, {"trail", 20, 6}, {"sigil", 23, 6}, {"late ornament", 26, 10}};
  for (const auto& kind : kinds) for (int n = 1; n <= kind.count; ++n) shows(kind.name, n, [&](BodyLook& l) { l.cosmetics = u32(n) << kind.first; });
  for (int family = 0; family < 4; ++family) shows("grafts", family, [&](BodyLook& l) { for (int i = 0; i < 3; ++i) l.mutations.at[size_t(i)] = {i ? family : 3 - family, 3}; });

  const i64 before = wearing(plain);
  BodyLook unknown = plain;  // from a newer server
  unknown.cosmetics = 14u << 26 | 15u << 16 | 7u << 20 | 7u << 23;
  EXPECT_EQ(wearing(unknown), before);
}
