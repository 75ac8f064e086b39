// For trials: the guide's switches, and a character who walks by nothing but its arrows.
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/ui/guide/screen/guide.h"

namespace {
const Switch SWITCHES[] = {
    {"--guide --guide=x,z", "the arrows lead to the first of the guide's goals; that place is one of them, \"test\""},
    {"--guidewalk=test;captain", "he walks to these goals by nothing but the arrows"},
};

constexpr double BEGINS = 6, AHEAD = 2, THERE = 2;  // seconds of the clock; metres

Task<> turn_on(Screen& screen) {
  co_await TrialHands::playing(screen, BEGINS);
  Guide::Goals all;
  screen.guide->goals(all);
  if (!all.empty()) screen.guide->follow(all.front().id);
  say("GUIDE %s", screen.guide->leads_to());
}

class Walker {
 public:
  Walker(Screen& s, std::string_view ids) : s(s) {
    for (const std::string_view id : split(ids, ';')) goals.emplace_back(id);
    s.test->pilots.add(SelfTest::WAY, [this](Wish& wish) { return walk(wish); });
  }

 private:
  bool walk(Wish& wish) {
    if (goals.empty() || !s.player || s.main.clock < BEGINS) return false;
    Guide& guide = *s.guide;
    if (guide.follows() != goals.front()) guide.follow(goals.front());
    const dvec2 at(s.player->motion.body.position.x, s.player->motion.body.position.z);
    const std::optional<dvec2> to = guide.destination();
    if (!to || length(*to - at) < THERE) {
      say("GUIDE %s: %s, at %.1f, %.1f", goals.front(), to ? "arrived" : "it is nowhere", at.x, at.y);
      goals.erase(goals.begin());
      return true;
    }
    if (guide.way().size() < 2) return true;
    const dvec2 way = ahead_on(guide.way(), at, AHEAD) - at;
    if (length(way) > 0.05) wish.direction = way / length(way);
    return true;
  }

  Screen& s;
  std::vector<std::string> goals;
};
}  // namespace

void add_guide_trials(Screen& s) {
  const Arguments& args = s.main.args;
  const std::string place = args.text("--guide=");
  if (const size_t comma = place.find(','); comma != place.npos)
    s.guide->goals.add(Guide::HUNT, [at = dvec2(to_real(place), to_real(place.substr(comma + 1)))](Guide::Goals& goals) {
      goals.push_back({.id = "test", .name = "(test)", .at = at});
    });
  if (args.has("--guide") || !place.empty()) s.tasks.run(turn_on(s));
  if (const std::string ids = args.text("--guidewalk="); !ids.empty()) s.features.make<Walker>(s, ids);
}
