// What the game says comes in time, once, or not at all.
#include <gtest/gtest.h>
#include "engine/files/folder.h"
#include "game/door/messages.h"
#include "game/fight/monster/monster.h"
#include "game/fight/screen/fray.h"
#include "game/hub/messages.h"
#include "game/people/player/player.h"
#include "game/tales/chronicle/chronicle.h"
#include "game/things/bag/report.h"
#include "game/trials/expeditions/spoils.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

TEST(Notices, LeaveOutWhatIsReadAlreadyOrTooOld) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  Notices& notices = home.screen->notices;
  home.until([&] { return home.screen->main.clock > 5 && notices.now().empty(); }, 30);  // the welcome
  home.server.announce("Un meteorit s-a stins.");
  home.frame(10);
  EXPECT_EQ(notices.now(), "") << "he takes his first steps";
  const Player& there = *home.server.players.begin();
  notices.knows("Cercetează semnul.");
  home.server.tell(there, "Cercetează semnul.");
  home.frame(10);
  EXPECT_EQ(notices.now(), "") << "the offer has said so";

  const auto hears = [&](const s_note& note) { home.server.calls.send(there.id, note), home.frame(10); };
  hears({"Năvală: încă 2 s.", true});
  hears({"Etajul 20 curățat!"});
  hears({"Năvală: încă 1 s.", true});
  EXPECT_EQ(notices.now(), "Etajul 20 curățat!") << "whoever still strikes reads what he has won";
  home.until([&] { return notices.now().empty(); }, 20);
  hears({"Cufărul Străjerului: 7500 kreds"});
  hears({"Atlasul expedițiilor: progres salvat."});
  EXPECT_TRUE(home.until([&] { return notices.now().starts_with("Cufărul"); }, 20)) << "it was there for a moment only";
  home.until([&] { return notices.now().empty(); }, 20);

  notices.show("Nu ai destulă energie.");
  notices.add("Un meteorit cade din cer!");
  for (int i = 0; i < 30; ++i) home.frame(60), notices.show("Nu ai destulă energie.");
  std::string seen;
  home.until([&] { return seen += notices.now(), notices.now().empty(); }, 20);
  EXPECT_EQ(seen.find("meteorit"), seen.npos) << "half a minute later it isn't news";

  notices.show("Fulger: încă 2 s.");
  home.frame(90);
  EXPECT_NE(notices.now(), "");
  home.frame(60);
  EXPECT_EQ(notices.now(), "") << "it is ready";

  notices.frame(false, true, 0.1);
  notices.add("Titanul coboară!");
  for (int i = 0; i < 40; ++i) notices.frame(false, true, 1);
  EXPECT_EQ(notices.now(), "") << "he fights an expedition's chief";
  notices.frame(false, false, 0.1);
  EXPECT_EQ(notices.now(), "Titanul coboară!");
}

TEST(Notices, AreLeftOutOnceTheyAreNoLongerSo) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  Notices& notices = home.screen->notices;
  Player& ana = *home.server.players.begin();
  home.until([&] { return home.screen->main.clock > 5 && notices.now().empty(); }, 30);
  const std::string next = "Cronică împlinită: Orașul. Următoarea misiune te așteaptă la Brokerul Zero.";
  const auto reads = [&](bool took, bool accepted) {  // what waited while he read something else
    ana.pockets.of<Spoils>() = Spoils{.item = "w_broad"};
    ana.pockets.of<Chronicle>().tracks[Chronicle::CY] = Track{.accepted = false};
    tell_bag(ana);
    home.server.tell(ana, "Etajul 20 curățat!");
    home.server.mention(ana, Spoils::KEPT);
    home.server.mention(ana, next);
    home.frame(30);
    if (took) ana.pockets.of<Spoils>() = {};
    ana.pockets.of<Chronicle>().tracks[Chronicle::CY]->accepted = accepted;
    tell_bag(ana);
    std::string seen;
    home.until([&] { return seen += notices.now(), notices.now().empty(); }, 40);
    return std::pair(seen.find(Spoils::KEPT) != seen.npos, seen.find(next) != seen.npos);
  };
  EXPECT_EQ(reads(false, false), std::pair(true, true));
  EXPECT_EQ(reads(true, false), std::pair(false, true)) << "the chest is empty";
  EXPECT_EQ(reads(false, true), std::pair(true, false)) << "he is on his way";
}

TEST(Notices, AreReadWholeOnceTheWindowOverThemIsGone) {
  Home home({"--login=Ana:parola1", "--register"}, 640, 360);
  ASSERT_TRUE(home.in_world());
  Notices& notices = home.screen->notices;
  home.until([&] { return home.screen->main.clock > 5 && notices.now().empty(); }, 30);
  std::string words;
  for (int i = 1; i <= 30; ++i) words += phrase("Primești lucrul al %d-lea. ", i);
  Windows& windows = *home.screen->windows;
  windows.open("bag");
  home.frame(5);
  notices.show(words);
  home.frame(5);
  EXPECT_LT(notices.now().size(), words.size()) << "there is no room for all of it";
  windows.shut("bag");
  home.frame(5);
  EXPECT_EQ(notices.now(), words);
  home.frame(4 * 60);
  windows.open("bag");
  home.frame(5);
  EXPECT_EQ(notices.now(), "") << "he has read it";
}

TEST(Notices, TellWhereANewInstalledProgramIs) {
  setenv("ULMARO_VERSION", "7", 1);  // an update plays, started by an installed program that bears no mark
  Home home({"--login=Ana:parola1", "--register"});
  const auto told = [&] {
    EXPECT_TRUE(home.in_world());
    std::string says;
    home.until([&] { return says = home.screen->notices.now(), says.starts_with("Ai o versiune veche"); }, 14);
    home.screen->main.calls.send(SERVER, c_back{});
    home.until([&] { return !home.screen->player; });
    return says;
  };
  EXPECT_FALSE(told().starts_with("Ai o versiune veche")) << "no website, no way there";
  write_whole(home.folder.path / "site.txt", "https://joc.example/\n");
  write_pack(home.folder.path / "code.pack", {{"site.txt", home.folder.path / "site.txt"}});
  home.screen->main.files.mount(home.folder.path / "code.pack");
  setenv("ULMARO_INSTALLED", "1", 1);
  EXPECT_FALSE(told().starts_with("Ai o versiune veche"));
  unsetenv("ULMARO_INSTALLED");
  EXPECT_EQ(told(), "Ai o versiune veche a programului de pornire. Descarcă instalatorul nou de pe https://joc.example/descarca (păstrează jocul descărcat).");
  EXPECT_FALSE(told().starts_with("Ai o versiune veche")) << "once a login";
  unsetenv("ULMARO_VERSION");
}

TEST(Notices, WaitUntilHisFightIsOver) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  Notices& notices = home.screen->notices;
  ASSERT_TRUE(home.until([&] { return home.press("Sari peste"); })) << "a newcomer hears no news";
  Player& ana = *home.server.players.begin();
  ana.max_hp = ana.hp = 1'000'000;
  Monster* chief = nullptr;
  for (Monster& m : home.server.monsters) if (!chief && m.alive() && m.rank == Kind::CHIEF) chief = &m;
  ASSERT_TRUE(chief);
  const vec3 feet = home.server.world.ground.on_ground(chief->position() + vec3(0, 0, 4), 0.1);
  for (Main* m : {&home.server, &home.screen->main}) for (Player& he : m->players) he.put(feet);
  const Fray& fray = home.screen->features.need<Fray>();
  ASSERT_TRUE(home.until([&] { return fray.takes_his_eyes() && notices.now().empty(); }));

  const std::vector<std::string> waits{"Ai un pachet.", "Un meteorit cade.", "Ion e acum Hacker.", "Dana a urcat în turn."};
  home.server.mention(ana, waits[0]);
  for (size_t i = 1; i < waits.size(); ++i) home.server.announce(waits[i]);
  home.server.tell(ana, "Fugi din cerc!");
  std::vector<std::string> seen;
  const auto read = [&] {
    const std::string now(notices.now());
    if (!now.empty() && (seen.empty() || seen.back() != now)) seen.push_back(now);
    return false;
  };
  home.until(read, 40);
  EXPECT_TRUE(fray.takes_his_eyes());
  EXPECT_EQ(seen, std::vector<std::string>{"Fugi din cerc!"});

  chief->fall(ana);
  seen.clear();
  home.until([&] { return read() || (seen.size() > waits.size() && notices.now().empty()); }, 60);
  std::erase_if(seen, [](const std::string& line) { return line.starts_with("Crucea ta"); });  // where he was robbed meanwhile
  ASSERT_GE(seen.size(), waits.size());
  seen.resize(waits.size());
  EXPECT_EQ(seen, waits) << "none is lost, however many there were and however long it took";

  home.until([&] { return notices.now().empty(); }, 60);
  notices.mention("Nivel 12!");
  notices.frame(false, true, 0.1);
  EXPECT_EQ(notices.now(), "") << "a fight begins";
  notices.frame(false, false, 0.1);
  EXPECT_EQ(notices.now(), "Nivel 12!");
}
