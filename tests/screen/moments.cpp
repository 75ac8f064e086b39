// What the server shows reaches whoever draws it, as the same struct.
#include <gtest/gtest.h>
#include "game/fight/effects/blows.h"
#include "game/fight/effects/screen/effects.h"
#include "game/fight/skills/effects.h"
#include "support/direct.h"
#include "support/folder.h"

TEST(Moments, ArriveAsTheyWereShown) {
  Folder folders[2];
  Main server(Arguments{"--server"}, folders[0].path), screen(Arguments{}, folders[1].path);
  auto peers = std::make_unique<Direct>();
  Effects effects(screen.calls);
  std::vector<std::string> heard;
  effects.on<FloatText>([&](const FloatText& t) { heard.push_back(t.text + "|" + t.channel + "|" + std::to_string(int(t.at.y))); });
  effects.on<Missile>([&](const Missile& m) { heard.push_back(m.what + std::to_string(m.step)); });
  effects.on<VirusShown>([&](const VirusShown& v) { heard.push_back("virus" + std::to_string(v.layers)); });
  effects.on<VirusSpread>([&](const VirusSpread&) { heard.push_back("spread"); });
  effects.on<ShadowClones>([&](const ShadowClones& s) { for (const CloneAt& c : s.clones) heard.push_back("clone at " + std::to_string(int(c.at.x))); });
  effects.on<Sparks>([&](const Sparks& s) { heard.push_back(s.heavy ? "heavy" : "light"); });
  effects.on<Sparks>([&](const Sparks&) { heard.push_back("also"); });

  screen.link(peers->link());
  server.link(std::move(peers));
  server.deliver();
  show(server, FloatText{{1, 2, 3}, "+45 kreds", {}, "reward"});
  show(server, Missile{"knife", {}, {}, 0.5, 2});
  show(server, VirusShown{7, 3, {}});  // of a family: its first value says which
  show(server, ShadowClones{7, {{{4, 0, 0}, 1}, {{5, 0, 0}, 2}}, 1});
  show(server, Blocked{});             // nobody draws it
  server.calls.send(server.linked_peers(), s_fx{"sparks", {vec3(0)}});  // its last field left out
  server.calls.flush();
  screen.deliver();
  EXPECT_EQ(heard, (std::vector<std::string>{"+45 kreds|reward|2", "knife2", "virus3", "clone at 4", "clone at 5", "light", "also"}));
}
