// The games before the inn: what may be played, and whether the house plays well enough to be worth sitting down with.
#include <gtest/gtest.h>
#include "engine/base/random.h"
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <fstream>
#include "engine/base/text.h"
#include "engine/files/together.h"
#include "game/company/tables/games.h"
#include "game/company/tables/tournament.h"
#include "support/direct.h"
#include "support/folder.h"

namespace {
TableBoard board(std::initializer_list<std::pair<int, int>> mine, std::initializer_list<std::pair<int, int>> his) {
  TableBoard b;
  for (const auto& [at, n] : mine) b.mine[size_t(at)] = u8(n);
  for (const auto& [at, n] : his) b.his[size_t(at)] = u8(n);
  return b;
}
remi::Tiles tiles(std::string_view text) {
  remi::Tiles all;
  for (const std::string_view name : split(text, ' ')) if (const auto t = remi::tile(name)) all.push_back(*t);
  return all;
}
}  // namespace

TEST(Tables, OnlyWhatTheDiceAllow) {
  using Steps = std::vector<TableStep>;
  const struct { TableBoard b; Dice dice; Steps steps; } CASES[] = {
      {TableBoard::first(), {3, 1}, {{24, 3}, {24, 1}, {13, 3}, {8, 3}, {8, 1}, {6, 3}, {6, 1}}},
      {board({{0, 7}, {6, 5}, {13, 2}, {25, 1}}, {{12, 2}, {19, 2}, {20, 1}, {25, 10}}), {6, 5}, {{25, 5}}},
      {board({{0, 11}, {8, 2}, {25, 2}}, {{20, 2}, {25, 13}}), {5, 4}, {{25, 4}}},
      {board({{0, 13}, {3, 1}, {22, 1}}, {{1, 2}, {15, 2}, {25, 11}}), {5, 2}, {{22, 5}}},  // either, not both: the higher
      {board({{0, 12}, {3, 2}, {6, 1}}, {{24, 2}, {25, 13}}), {5, 4}, {{6, 5}, {6, 4}}},
      {board({{0, 13}, {2, 1}, {5, 1}}, {{24, 2}, {25, 13}}), dice_of(3, 3), {{5, 3}}},
      {board({{0, 11}, {1, 3}, {25, 1}}, {{24, 1}, {25, 14}}), {6, 1}, {{25, 6}, {25, 1}}}};
  for (const auto& c : CASES) EXPECT_EQ(steps_now(c.b, c.dice), c.steps) << c.dice[0] << c.dice[1];
  const TableBoard hit = after_step(CASES[6].b, {25, 1});
  EXPECT_EQ(hit.his[0], 1);
  EXPECT_EQ(hit.turned().mine[TableBoard::BAR], 1);
  EXPECT_EQ(hit.turned().turned(), hit);
  EXPECT_FALSE(board({{0, 15}}, {{25, 1}, {0, 14}}).mart());
  EXPECT_TRUE(board({{0, 15}}, {{3, 15}}).mart());
}

TEST(Tables, TheHouseBeatsChance) {
  Random r(7);
  int wins = 0;
  for (int game = 0; game < 20; ++game) {
    TableBoard b = TableBoard::first();
    for (int turn = game % 2;; ++turn) {
      const int first = int(r.whole(1, 6)), second = int(r.whole(1, 6));
      Dice dice = dice_of(first, second);
      if (turn % 2) for (const TableStep& s : house_plays(b, dice)) b = after_step(b, s);
      else for (auto steps = steps_now(b, dice); !steps.empty(); steps = steps_now(b, dice)) {
        const TableStep s = steps[size_t(r.whole(0, std::ssize(steps) - 1))];
        dice.erase(std::find(dice.begin(), dice.end(), s.die));
        b = after_step(b, s);
      }
      int pieces = 0;
      for (const u8 n : b.mine) pieces += n;
      ASSERT_EQ(pieces, TableBoard::PIECES);
      if (b.won()) {
        wins += turn % 2;
        break;
      }
      b = b.turned();
    }
  }
  EXPECT_GE(wins, 19);
}

TEST(Tables, WhatLiesWellAtRemi) {
  const struct { const char* tiles; int points; bool run; } FORMATIONS[] = {{"R12 R13 R1", 30, true}, {"R1 R2 R3", 15, true}, {"R5 G5 R5", 0, false}, {"J G9 A9", 15, false}, {"R4 J J", 0, false}, {"J R2 R3", 15, true},
      {"R13 R1 R2", 0, false}, {"J R1 R2", 0, false}, {"R1 G1 A1 N1", 100, false}, {"R3 R5 R4", 0, false}, {"N12 N13 J", 30, true}, {"R5 G5", 0, false}};
  for (const auto& f : FORMATIONS) {
    const auto found = remi::formation(tiles(f.tiles));
    EXPECT_EQ(found ? found->points : 0, f.points) << f.tiles;
    if (found) EXPECT_EQ(found->run, f.run) << f.tiles;
  }
  const struct { bool opened; const char* hand; std::vector<const char*> laid; const char* why; } LAID[] = {
      {false, "R10 G10 A10 N2 N3 R7", {"R10 G10 A10"}, "Prima etalare are nevoie de 45 de puncte; acestea fac 30."}, {true, "R2 R3 R4 N9", {"R2 R3 R4"}, ""},
      {false, "R11 R12 R13 R1 A5 A6 A7", {"R11 R12 R13 R1", "A5 A6 A7"}, "Păstrează o piesă, ca s-o arunci."}, {true, "R2 R3 N9 N8", {"R2 R3 R4"}, "Piesele acestea nu fac o formație."}};
  for (const auto& l : LAID) {
    std::vector<remi::Tiles> laid;
    for (const char* f : l.laid) laid.push_back(tiles(f));
    EXPECT_EQ(remi::lay_new(tiles(l.hand), laid, l.opened), l.why) << l.hand;
  }
  EXPECT_EQ(remi::arranged(tiles("R13 J R1")), tiles("J R13 R1"));
  EXPECT_EQ(remi::arranged(tiles("R7 R5 J")), tiles("R5 J R7"));
  EXPECT_FALSE(remi::arranged(tiles("R7 R5 N6")));
  const auto freed = remi::add(tiles("R4 J R6"), tiles("R5"), false);
  EXPECT_TRUE(freed && freed->joker_freed && freed->formation == tiles("R4 R5 R6"));
  EXPECT_FALSE(remi::add(tiles("R4 J R6"), tiles("R8"), false));
  EXPECT_TRUE(remi::add(tiles("R4 R5 R6"), tiles("R2 R3"), true));
  EXPECT_EQ(remi::all().size(), 106u);

  const remi::Tiles hand = tiles("R10 G10 A10 R11 R12 N3 N4 J G2 A8");
  int points = 0;
  for (const remi::Tiles& f : remi::best_formations(hand)) points += remi::formation(f)->points;
  EXPECT_EQ(points, 60);  // three tens, and 11, 12 with the joker beside them
  EXPECT_NE(remi::to_throw(tiles("J R4 R5 N9")), remi::JOKER);
  EXPECT_EQ(remi::name(remi::to_throw(tiles("J R4 R5 N9"))), "N9");
}

TEST(Tables, GamesAreFairAndEnd) {
  Random r(3);
  for (int game = 0; game < 12; ++game) {
    const size_t players = size_t(2 + game % 3);
    const auto play = game % 2 ? TableGame::remi(r, players) : TableGame::table(r);
    int actions = 0;
    for (; play->won < 0 && actions < 3000; ++actions) {
      EXPECT_EQ(play->act({.what = "move", .text = "X9", .a = 99, .b = 7}), "");  // nonsense changes nothing
      const i64 turn = play->turn;
      const std::string why = play->act(play->house());
      ASSERT_EQ(why, "") << "the house plays by the rules";
      s_tg m;
      play->tell(turn, m);
      if (!(game % 2)) continue;
      i64 tiles = m.pile + !m.last.empty();
      for (const i64 n : m.counts) tiles += n;
      for (const auto& row : m.rows) tiles += std::ssize(row);
      ASSERT_LE(tiles, 106);
      s_tg looks;
      play->tell(-1, looks);
      ASSERT_TRUE(looks.hand.empty());
    }
    EXPECT_LT(actions, 3000) << game;
  }
}

TEST(Tables, TheWeeksBestArePaid) {
  const struct { bool won, mart; i64 people, points; } GAMES[] = {{true, true, 1, 15}, {true, false, 3, 30}, {true, false, 0, 4}, {true, true, 0, 6}, {false, false, 1, 2}, {false, false, 0, 0}};
  for (const auto& g : GAMES) EXPECT_EQ(Tournament::points(g.won, g.mart, g.people), g.points);
  Tournament::Game game;
  const auto enter = [&](const char* name, i64 points, i64 wins, i64 reached) { game[name] = {.name = name, .points = points, .wins = wins, .reached = reached}; };
  enter("Ana", 29, 2, 10), enter("Dan", 40, 3, 20), enter("Eva", 40, 4, 30), enter("Ion", 40, 3, 10), enter("Vlad", 90, 1, 50);
  std::string order;
  for (const auto* e : Tournament::best(game)) order += e->name + " ";
  EXPECT_EQ(order, "Vlad Eva Ion ");
}

/// The server falls on Monday at midnight, as soon as the disk has one more part of what the week's end changes.
TEST(Tables, AWeekIsPaidOnceWhereverItsEndIsCutShort) {
  const auto monday = [](const Folder& folder) {
    Main server({"--server", "--nomobs", "--folk=2027-10-04T00:00"}, folder.path);
    server.build();
    EXPECT_EQ(server.serve(std::make_unique<Direct>()), "");
    for (int i = 0; i < 100; ++i) server.deliver(), server.step(1 / 60.0), server.frame(1 / 60.0);
    server.stop();
  };
  std::set<std::string> reached;
  for (int stage = 0; stage < 5; ++stage) {
    SCOPED_TRACE(stage);
    Folder folder;
    std::ofstream(folder.path / "tourney.json")
        << R"({"week": 3013, "table": {"Ana": {"name": "Ana", "acc": "ana", "pts": 45, "wins": 4}}, "remi": {}, "cup": {"table": "Ion", "remi": "Ion"}})";
    const pid_t program = ::fork();
    if (!program) {
      transaction_checkpoint = [&, left = stage](const std::string& part) mutable {
        std::ofstream(folder.path / "reached") << part;
        if (left-- == 0) ::kill(::getpid(), SIGKILL);
      };
      monday(folder);
      ::_exit(0);
    }
    int end = 0;
    ::waitpid(program, &end, 0);
    reached.insert(read_file(folder.path / "reached").text);
    monday(folder);
    const Value week = from_json(read_file(folder.path / "tourney.json").text).value_or(Value()), gifts = from_json(read_file(folder.path / "rewards.json").text).value_or(Value());
    EXPECT_EQ(gifts["pending"]["ana"].list().size(), 1u);
    EXPECT_EQ(gifts["pending"]["ana"].list().at(0)["r"]["kreds"].whole(), 25'000);
    EXPECT_EQ(week["cup"]["table"].text() + week["cup"]["remi"].text(), "Ana");
    EXPECT_TRUE(week["table"].map().empty());
    if (!WIFSIGNALED(end)) break;
  }
  EXPECT_EQ(reached, (std::set<std::string>{"journal", "tourney.json", "rewards.json", "complete"}));
}
