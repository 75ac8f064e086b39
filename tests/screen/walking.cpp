// Two people walk in one world over a bad line: the own body answers at once and is never torn back, the other one moves evenly.
#include <gtest/gtest.h>
#include "engine/net/slow.h"
#include "game/door/door.h"
#include "game/door/messages.h"
#include "game/hub/main.h"
#include "game/people/player/screen/prediction.h"
#include "game/people/player/screen/seen.h"
#include "game/hub/snapshots/messages.h"
#include "support/any_day.h"
#include "support/direct.h"
#include "support/folder.h"
#include "support/version.h"

namespace {
using Line = SlowPeers::Line;

/// What a screen does without its picture.
struct Walker {
  Main main;
  Player* own = nullptr;
  Prediction prediction;
  const double& now;
  double lag;

  Walker(const std::filesystem::path& folder, Direct& server, const std::string& name, const Line& line, const double& now)
      : main(Arguments{}, folder), now(now), lag(line.lag + line.jitter / 2 + 0.035) {
    main.build();
    main.link(std::make_unique<SlowPeers>(server.link(), line, [&now] { return now; }, 7));
    main.calls.on<s_login>([](Peer, const s_login& m) { EXPECT_TRUE(m.ok) << m.why; });
    main.calls.on<s_snap>([this](Peer, const s_snap& m) {
      for (const PlayerRecord& r : read_report(m.bytes.data(), m.bytes.size()).players) {
        Player* p = main.player(r.id);
        if (!p) {
          p = &main.players.join(std::make_unique<Player>(main, r.own ? Role::LOCAL : Role::PUPPET, r.id));
          p->put(r.position);
          if (r.own) own = p;
        }
        apply_state(*p, r, this->now);
      }
    });
    main.calls.send(SERVER, c_consent{TERMS_VERSION});
    main.calls.send(SERVER, c_login{name, "parola1", true, OWN_VERSION, name + "@sat.ro"});
  }
  void step(dvec2 direction, double dt) {
    main.deliver();
    if (own) {
      main.calls.send(SERVER, c_input{direction.x, direction.y});
      prediction.step(*own, {.direction = direction}, now, lag, dt);
    }
    main.frame(dt);
  }
};
}  // namespace

class Walking : public testing::TestWithParam<std::tuple<Line, int>> {};

TEST_P(Walking, IsSmoothForBoth) {
  const auto [line, rate] = GetParam();
  Folder folders[3];
  double now = 0;
  Main server(any_day({"--server", "--fullsnap", "--nomobs"}), folders[0].path);
  server.build();
  auto* peers = new Direct;
  ASSERT_EQ(server.serve(std::unique_ptr<Peers>(peers)), "");
  server.calls.admit = nullptr;  // it counts real seconds, and here they fly
  Walker ana(folders[1].path, *peers, "Ana", line, now), ion(folders[2].path, *peers, "Ion", line, now);

  const double side = 4;  // seconds along each side of the square that Ana walks, outside the village
  double longest = 0, uneven = 0, gap = 0;
  dvec3 seen{0};
  double speed = 0;
  int looks = 0;
  double begun = 0;  // when both were in
  for (i64 tick = 0; now < begun + 22 && tick < 60 * 300; ++tick) {
    now = double(tick) / 60;
    server.deliver();
    server.step(1 / 60.0);
    server.frame(1 / 60.0);
    if (!ana.own || !ion.own) {
      std::this_thread::sleep_for(std::chrono::milliseconds(2));  // the passwords are being hashed
      begun = now;
    }
    const double since = now - begun;
    if (since > 1 && since < 1 + 1.5 / 60) for (Player& p : server.players) p.put(server.world.ground.on_ground({-40, 0, p.label == "Ana" ? 77.f : 87.f}, 0.2));
    const double angle = std::floor(since / side) * PI / 2;
    const dvec2 way = since < 3 ? dvec2(0) : dvec2(std::sin(angle), std::cos(angle));
    if (tick % (60 / rate) == 0) {
      ana.step(way, 1.0 / rate);
      ion.step(dvec2(0), 1.0 / rate);
    }
    if (since < 4) { ana.prediction.pulls = {}; continue; }

    const Player& a = *ana.own;
    const Player* there = server.player(a.id);
    gap = std::max(gap, length(there->motion.body.position - a.motion.body.position));
    Player* puppet_of_ana = ion.main.player(a.id);  // Ion's picture of her, 60 times a second
    ASSERT_TRUE(puppet_of_ana);
    const Reported& told = puppet_of_ana->pockets.of<Reported>();
    puppet(*puppet_of_ana, told.glide.at(now, told.last.position), 1 / 60.0);
    const dvec3 at = puppet_of_ana->motion.body.position;
    const double moved = std::hypot(at.x - seen.x, at.z - seen.z) * 60;
    const bool corner = modulo(since, side) < 1.2;
    if (looks++ > 10 && !corner) {
      longest = std::max(longest, moved);
      uneven = std::max(uneven, std::abs(moved - speed));
    }
    speed = moved, seen = at;
  }
  ASSERT_GT(looks, 900);
  const auto& pulls = ana.prediction.pulls;
  EXPECT_EQ(pulls.snaps, 0);
  EXPECT_EQ(pulls.backs, 0) << pulls.back_m << " m";
  EXPECT_LT(gap, Motion::SPEED * (line.lag + line.jitter + 0.1) + 0.5);  // she is ahead by the way there, not more
  // A lost report is made up for at a quicker pace: there is no telling where she went meanwhile.
  EXPECT_LT(longest, Motion::SPEED * (line.loss > 0 ? 3 : 1.35));
  if (line.loss == 0) EXPECT_LT(uneven, Motion::SPEED * 0.5);  // from one picture to the next
  std::printf("  lag %.0f ms, %d steps: gap to the server %.2f m, watched at most %.1f m/s, change between pictures %.1f m/s\n", line.lag * 1000, rate, gap, longest, uneven);
}
INSTANTIATE_TEST_SUITE_P(Lines, Walking, testing::Combine(testing::Values(Line{0, 0, 0}, Line{0.12, 0.03, 0}, Line{0.12, 0.04, 0.03}), testing::Values(60, 30)));

TEST(Glide, OthersRunEvenlyThoughReportsAreMissingOrComeInTurn) {
  struct { double loss; int each; } rows[] = {{0.03, 1}, {0, 4}, {0.1, 1}};  // of those that the server sends; each how manieth it sends
  for (const auto& row : rows) {
    constexpr double PACE = 6.6;
    Glide glide;
    Random chance(5);
    vec3 known{0};
    double was = 0, all = 0;
    for (int picture = 0; picture < 3600; ++picture) {
      const double now = picture / 60.0;
      if (picture % (2 * row.each) == 0 && chance.real() >= row.loss) {
        const vec3 at{float(PACE * now), 0, 0};
        glide.heard(now, known, at);
        known = at;
      }
      const double x = glide.at(now, known).x, pace = (x - was) * 60;
      was = x;
      if (now < 5) continue;
      EXPECT_LT(pace, 1.3 * PACE) << "he leaps at " << now;
      all += (pace - PACE) * (pace - PACE);
    }
    EXPECT_LT(std::sqrt(all / 3300), 0.8) << row.loss << " " << row.each;
  }
}
