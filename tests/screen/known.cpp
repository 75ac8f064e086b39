// What the server posts for everybody: who comes late is told, and nobody keeps what another program's land was about.
#include <gtest/gtest.h>
#include "game/hub/posted.h"
#include "game/hub/screen/known.h"
#include "support/home.h"

struct s_trial {
  i64 left = 0;
  bool over() const { return left == 0; }
  static constexpr Wire wire{"s_trial", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("left", m.left); }
};

TEST(Known, IsToldToWhoComesLateAndForgotten) {
  Home home({"--login=Ana:parola1", "--register"});
  i64 left = 3;
  int heard = 0;
  Posted<s_trial> posted(home.server, [&] { return s_trial{left}; });
  Known<s_trial> known(*home.screen, [&](const s_trial*) { ++heard; });
  ASSERT_TRUE(home.in_world());
  ASSERT_TRUE(home.until([&] { return bool(known); })) << "who comes in is told";
  EXPECT_EQ(known->left, 3);
  posted.tell();
  posted.tell_if_new();
  home.frame(3);
  EXPECT_EQ(heard, 2);
  left = 2;
  posted.tell_if_new();
  home.frame(3);
  EXPECT_EQ(known->left, 2);
  left = 0;
  posted.tell();
  home.frame(3);
  EXPECT_FALSE(known) << "it is over";
  left = 1;
  posted.tell();
  home.frame(3);
  EXPECT_TRUE(known);
  home.screen->forgets();
  EXPECT_FALSE(known);

  PostedOwn<s_trial> own(home.server, [&](const Player& p) { return s_trial{p.level}; });
  own.tell(*home.server.player(home.screen->main.me()));
  home.frame(3);
  EXPECT_EQ(known->left, 1) << "his own";
}
