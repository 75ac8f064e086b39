// Playing together, as one sees it: writing in the chat, another player under the pointer, an invitation.
#include <gtest/gtest.h>
#include "game/company/chat/messages.h"
#include "game/company/groups/messages.h"
#include "game/company/screen/company_view.h"
#include "game/company/tables/tables.h"
#include "game/door/characters/characters.h"
#include "game/land/places/inn/tables.h"
#include "game/ui/hud/screen/hud.h"
#include "support/home.h"

namespace {
/// Another player beside the one at the window.
struct Neighbour {
  Home& home;
  std::unique_ptr<Direct> peers;
  Calls calls{TO_SCREEN};
  std::vector<std::string> heard;

  Neighbour(Home& h, vec3 beside) : home(h), peers(h.peers->link()) {
    calls.through(peers.get());
    calls.on<s_chat>([this](Peer, const s_chat& m) { heard.push_back(m.text); });
    calls.on<s_whisper>([this](Peer, const s_whisper& m) { heard.push_back((m.out ? "to " : "from ") + m.who + ": " + m.text); });
    calls.on<s_group_invite>([this](Peer, const s_group_invite& m) { heard.push_back("invited by " + m.from); });
    h.frame(1);
    auto made = std::make_unique<Player>(h.server, Role::SERVER, peers->me());
    made->label = made->account = "Ion";
    Player& p = h.server.players.join(std::move(made));
    p.put(h.server.world.ground.on_ground((*h.server.players.begin()).position() + beside));
    h.server.characters->entered(p);
    h.frame(30);
  }
  std::vector<std::string> news() {
    home.frame(4);
    for (Peers::Event e; peers->next(e);) if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
    return std::exchange(heard, {});
  }
  template <Message M> void ask(const M& m) {
    home.frame(60);
    calls.send(SERVER, m);
    calls.flush();
    home.frame(6);
  }
};
using Lines = std::vector<std::string>;
}  // namespace

TEST(Company, LettersOfTheChatMoveNobody) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  Neighbour ion(p, {3, 0, 0});
  const dvec3 before = p.screen->player->motion.body.position;
  p.key(KEY_ENTER);
  p.window->put_key(Key('W'), true);
  p.write("wasd");
  p.frame(40);
  p.window->put_key(Key('W'), false);
  EXPECT_LT(length(p.screen->player->motion.body.position - before), 0.1);
  p.key(KEY_ENTER);
  EXPECT_EQ(ion.news(), Lines{"wasd"});
  p.window->put_key(Key('W'), true);
  p.frame(40);
  p.window->put_key(Key('W'), false);
  EXPECT_GT(length(p.screen->player->motion.body.position - before), 0.5) << "afterwards the keys are the game's again";

  ion.ask(c_chat{"/w ana ești aici?"});
  for (const char* line : {"/r da", "/ignora Ion"}) {
    p.frame(60);
    p.key(KEY_ENTER);
    p.write(line);
    p.key(KEY_ENTER);
  }
  EXPECT_EQ(ion.news(), (Lines{"to Ana: ești aici?", "from Ana: da"}));
  const ChatBox& chat = p.screen->company->chat;
  for (const char* who : {"Ion", "ION", "[STR] Ion", "Ion · caută grup"}) EXPECT_TRUE(chat.ignores(who)) << who;
  EXPECT_FALSE(chat.ignores("Ionel"));
  ion.ask(c_group{"invite", "Ana"});
  EXPECT_FALSE(p.ui->find("Acceptă")) << "nor is he heard by other roads";
  p.screen->main.data.wait();
  Store disk(p.folder.path);
  EXPECT_EQ(SettingsFile(disk, "settings.cfg").get("ignore", "names"), Value(List{"ion"})) << "also after a restart";
}

TEST(Company, APlayerUnderThePointerIsAskedNotStruck) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  p.frame(60);
  const vec3 ahead(p.screen->view.camera.ahead());
  Neighbour ion(p, normalize(vec3(ahead.x, 0, ahead.z)) * 3.0f + vec3(1.5f * ahead.z, 0, -1.5f * ahead.x));
  Player* seen = p.screen->main.player(ion.peers->me());
  ASSERT_TRUE(seen);
  const auto chest = p.screen->view.project(p.screen->bodies.of(seen)->at + vec3(0, 1.1f, 0));
  ASSERT_TRUE(chest);
  const i64 clicks = p.screen->clicks;
  p.move(*chest);
  p.button(*chest, true);
  p.frame(10);
  EXPECT_FALSE(p.screen->wish.attack) << "with the button held, too";
  p.button(*chest, false);
  p.frame(2);
  EXPECT_EQ(p.screen->clicks, clicks);
  ASSERT_TRUE(p.press("Grupă"));
  EXPECT_EQ(ion.news(), Lines{"invited by Ana"});
  ASSERT_TRUE(p.press("Mesaj"));
  p.write("vii?");
  p.key(KEY_ENTER);
  EXPECT_EQ(ion.news(), Lines{"from Ana: vii?"});
  ion.ask(c_group{"accept"});
  EXPECT_TRUE(p.screen->company->group.has(ion.peers->me()));
  p.key(KEY_ESCAPE);
  EXPECT_FALSE(p.ui->find("Mesaj"));

  ion.ask(c_group{"leave"});
  ion.ask(c_group{"invite", "Ana"});
  p.server.calls.admit = [](Peer, const Wire& wire, size_t) { return wire.name != std::string_view("c_group"); };
  ASSERT_TRUE(p.press("Acceptă"));
  p.frame(10);
  p.server.calls.admit = nullptr;
  EXPECT_FALSE(p.screen->company->group.has(ion.peers->me()));
  p.server.calls.send(p.screen->player->id, s_group{});  // as whoever comes over from another program is told
  p.frame(10);
  EXPECT_TRUE(p.screen->company->group.has(ion.peers->me())) << "his yes was heard by neither";
}

TEST(Company, TheLongestLineIsReadOnAPhone) {
  Home p({"--login=Ana:parola1", "--register", "--phone", "--touch"}, 390, 844);
  ASSERT_TRUE(p.in_world());
  Neighbour ion(p, vec3(3, 0, 0));
  const auto free = [&] {
    const auto held = p.screen->hud->scaled();
    return p.screen->hud->free(p.screen->hud->places().chat);
  };
  EXPECT_TRUE(free());
  std::string all;
  while (all.size() < 160) all += "hai la lupi ";
  ion.ask(c_chat{all.substr(0, 160)});
  EXPECT_FALSE(free());
}

TEST(Company, AnInvitationLeavesTheWayOutOfAPhonesWindowFree) {
  Home p({"--login=Ana:parola1", "--register", "--phone", "--touch"}, 844, 390);
  ASSERT_TRUE(p.in_world());
  Neighbour ion(p, vec3(3, 0, 0));
  ion.ask(c_group{"invite", "Ana"});
  for (const auto& [window, out] : {std::pair("map", "✕"), {"graph", "close"}}) {
    p.screen->windows->open(window);
    p.frame(4);
    p.press(p.ui->find(out).value_or(Rect()).middle());
    EXPECT_FALSE(p.screen->windows->is_open(window)) << window;
    EXPECT_TRUE(p.ui->find("Acceptă")) << "he is still asked";
  }
}

TEST(Company, AGameAtTheInnIsPlayedToItsEndWithTheWindowsButtons) {
  for (const char* game : {"table", "remi"}) {
    SCOPED_TRACE(game);
    Home h({"--login=Ana:parola12", "--register", phrase("--tg=%s", game)});
    ASSERT_TRUE(h.in_world());
    (*h.server.players.begin()).put(h.server.world.ground.on_ground({float(inn::TABLES[0].x), 0, float(inn::TABLES[0].y) + 2}, 0.1));
    bool ends = false;
    h.server.services.need<Tables>().finished.add([&](const Tables::Result& r) { ends = r.game == game; });
    for (double t = 0; t < 3000 && !ends; t += 0.1) {
      h.server.deliver(), h.server.step(0.1), h.server.frame(0.1);
      h.screen->deliver(), h.screen->step(0.1), h.screen->frame(0.1, 0);
    }
    EXPECT_TRUE(ends);
    EXPECT_TRUE(h.sees("Ridică-te")) << "who is too slow, or finds no button, is sent away";
  }
}
