// The Academy's terminal against recorded answers of the server, and a card read in Root's device.
#include <gtest/gtest.h>
#include "game/academy/cards/cards.h"
#include "game/academy/link/screen/terminal.h"
#include "game/people/player/player.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

namespace {
struct Desk {  // the server's end writes down what it is asked, and when
  Direct server;
  std::unique_ptr<Direct> line = server.link();
  Calls screen{TO_SCREEN}, answers{TO_SERVER};
  AcademyTerminal terminal{screen};
  std::vector<std::pair<double, std::string>> asked;
  std::vector<std::string> opened;

  Desk() {
    screen.through(line.get());
    answers.through(&server);
    answers.on<c_ctf>([this](Peer, const c_ctf& m) { asked.push_back({terminal.clock, m.what + " " + m.arg}); });
    terminal.opens = [this](const std::string& url) { opened.push_back(url); };
  }
  template <Message M> void says(const M& m) {
    answers.send(line->me(), m);
    answers.flush();
    for (Peers::Event e; line->next(e);) if (e.kind == Peers::Event::SAID) screen.take(e.peer, e.data);
  }
  void run(double seconds) {
    for (const double end = terminal.clock + seconds; terminal.clock < end;) {
      terminal.step(1 / 60.0);
      screen.flush();
      for (Peers::Event e; server.next(e);) if (e.kind == Peers::Event::SAID) answers.take(e.peer, e.data);
    }
  }
};
const std::vector<Challenge> LISTED{{.slug = "c", .name = "C", .category = "web", .tier = 2, .points = 90},   {.slug = "~1", .name = "X", .category = "web", .tier = 1, .locked = "signal"},
                                    {.slug = "a", .name = "A", .category = "Crypto", .tier = 1, .points = 50}, {.slug = "b", .name = "B", .category = "web", .tier = 1, .points = 50, .solved = true}};
}  // namespace

TEST(AcademyTerminal, ShowsWhatCanBeDoneFirstAndSendsNoFlagToWhatIsLocked) {
  Desk d;
  d.terminal.open(AcademyTerminal::AT_TERMINAL, 1);
  d.run(0.1);
  EXPECT_EQ(d.asked.at(0).second, "open 1");
  d.says(s_ctf_catalog{.challenges = LISTED, .spot = "c"});
  std::string order;
  for (const Challenge* c : d.terminal.rows()) order += c->slug + " ";
  EXPECT_EQ(order, "c b ~1 ");  // the week's first, what is locked last
  EXPECT_EQ(d.terminal.slug, "c");
  d.terminal.pick("~1");
  d.terminal.flag = "V77UL{x}";
  d.terminal.send_flag();
  d.run(5);
  EXPECT_EQ(d.asked.size(), 1);
  d.terminal.pick("b");
  d.terminal.send_flag();
  d.run(0.1);
  EXPECT_EQ(d.asked.at(1).second, "solve b|V77UL{x}");
  d.terminal.send_flag();
  d.run(3);
  EXPECT_EQ(d.asked.size(), 2) << "pressed twice, asked once";
  d.says(s_ctf_solve{.challenge = "b", .code = "proba_noua"});
  EXPECT_EQ(d.terminal.said.text, "Ceva n-a mers (proba_noua).");
  d.says(s_ctf_solve{.challenge = "b", .correct = true, .points = 50, .first_blood = true});
  EXPECT_EQ(d.terminal.said.text, "✓ Corect! +50 puncte\nEști primul care a rezolvat-o!");
  EXPECT_EQ(d.terminal.flag, "");
}

TEST(AcademyTerminal, AsksForSeveralTargetsInTurn) {
  Desk d;
  d.terminal.open(AcademyTerminal::AT_TERMINAL, 0);
  d.run(0.1);
  d.says(s_ctf_catalog{.challenges = LISTED});
  for (const char* slug : {"a", "c"}) {
    d.terminal.pick(slug);
    d.terminal.start(slug == std::string("c") ? "open" : "");
    d.says(s_ctf_start{slug, "starting"});
  }
  d.run(20);
  int of_a = 0;
  for (size_t i = 1; i < d.asked.size(); ++i) {
    EXPECT_GT(d.asked[i].first - d.asked[i - 1].first, 1.59);  // the server drops what comes sooner
    of_a += d.asked[i].second == "start a";
  }
  EXPECT_NEAR(of_a, double(d.asked.size() - 1) / 2, 1);
  d.says(s_ctf_start{"c", "running", "http://127.0.0.1/p?ticket=1"});
  EXPECT_EQ(d.opened, std::vector<std::string>{"http://127.0.0.1/p?ticket=1"});
  EXPECT_EQ(d.terminal.target()->host, "");  // who sees a ticket could use it up
  d.terminal.pick("a");
  d.run(120);  // it never runs
  EXPECT_EQ(d.terminal.target()->status, AcademyTerminal::Target::OFF);
  EXPECT_EQ(d.terminal.said.text, "Ținta nu a pornit. Încearcă din nou peste un minut.");
}

TEST(Decryptor, ReadsACardForWhoStandsOnTheSeal) {
  Home h({"--login=Ana:parola1", "--register"}, 1024, 720, {"--server", "--nomobs", "--testlevel=45", "--testpos=-756,16.5,-370", "--cardsgive=1"});
  ASSERT_TRUE(h.in_world());
  Cards& his = (*h.server.players.begin()).pockets.of<Cards>();
  const cards::Puzzle puzzle = cards::puzzle(his.held.at(0).tier, his.held[0].seed);
  h.frame(60);
  h.screen->interaction.use();
  ASSERT_TRUE(h.until([&] { return h.screen->windows->is_open("decryptor"); }));
  h.frame(30);
  const vec2 middle = vec2(h.ui->size()) * float(h.ui->zoom) / 2.0f;
  for (float y = 1.9f; y > 1.2f && !h.ui->find("Scoate cartela"); y -= 0.05f) h.press(vec2(middle.x, middle.y * y)), h.frame(1);
  ASSERT_TRUE(h.sees("Scoate cartela"));
  h.write("nu");
  ASSERT_TRUE(h.press("Trimite"));
  h.frame(150);
  EXPECT_EQ(his.held.size(), 1);
  h.key(Key('A'), KEY_CTRL);
  h.write(puzzle.answer);
  h.key(KEY_ENTER);
  EXPECT_TRUE(h.until([&] { return his.held.empty(); }));
  EXPECT_EQ(his.done, 1);
  h.key(KEY_ESCAPE);
  EXPECT_FALSE(h.screen->windows->is_open("decryptor"));
}
