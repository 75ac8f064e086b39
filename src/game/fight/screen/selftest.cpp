#include "game/fight/screen/selftest.h"
#include "engine/base/log.h"
#include "game/fight/fights.h"
#include "game/fight/screen/fencer.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/skills/messages.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/hub/snapshots/messages.h"
#include "game/people/player/player.h"

namespace {
const Switch CAST{"--castat=0@12;3@15", "skills by their slot from 0, each at its second"};
const Switch SWITCHES[] = {
    {"--hunt=wolf", "he strikes the nearest of that kind until it falls; also any, wanted (with a price on its head), sealed"},
    {"--scheme=furtuna --combo", "he fights by that move of several keys; by clicks in time"},
    {"--block --block=parry --counter", "behind his shield; that only as a blow lands, and no strikes; he answers blows by skill 6"},
    {"--kite --perch --hold=x,z", "he runs round his foe; strikes from where he stands; stays about that place"},
    {"--skills --skills=0,2 --skill=1", "from second 19 on he uses skills in turn, these, or one (--skillgap=2.2 seconds)"},
    {"--reel=1", "a trailer of that skill and all moves of his class (--reelat=8 seconds; --reelsch=furtuna,salt: these moves)"},
    {"--floodtest", "from second 20 on he asks more of the server than hands can"},
};

std::vector<std::string> list(const std::string& text) {
  std::vector<std::string> all;
  for (const std::string_view part : split(std::string_view(text), ',')) if (!part.empty()) all.emplace_back(part);
  return all;
}
void press_skill(Screen& s, i64 slot) { s.test->hands.tap("sk" + std::to_string(slot + 1)); }

// ---- whom he fights

class Hunter {
 public:
  Hunter(Screen& s, std::string prey) : s(s), prey(prey == "any" ? "" : std::move(prey)) {
    if (const auto spot = s.main.args.reals("--hold="); spot.size() == 2) post = dvec2(spot[0], spot[1]);
    s.test->drivers.add(SelfTest::HUNT, [this] { return hunt(); });
  }

 private:
  bool hunt() {
    constexpr double SIGHT = 200, ROUND_POST = 13, AT_POST = 2;  // metres
    const dvec2 here(s.drawn_at.x, s.drawn_at.z);
    const vec3 about = post ? s.main.world.ground.on_ground({post->x, 0, post->y}) : s.drawn_at;
    const Mob* m = s.fight->mobs.nearest(about, post ? ROUND_POST : SIGHT, prey);
    if (m) s.fight->fencer->fight(m->at);
    else if (post && distance(here, *post) > AT_POST) s.test->hands.go(sidestep.way(here, *post, s.main.clock));
    return true;
  }

  Screen& s;
  const std::string prey;
  std::optional<dvec2> post;
  Sidestep sidestep;
};

// ---- skills

/// One after another, in a rhythm.
class SkillRound {
 public:
  explicit SkillRound(Screen& s) : gap(s.main.args.real("--skillgap=", 2.2)), s(s) {
    for (const double slot : s.main.args.reals("--skills=")) order.push_back(whole(slot));
    if (const i64 only = s.main.args.whole("--skill=", -1); only >= 0) order = {only};
    if (order.empty()) order = {0, 1, 2, 3};
  }
  void frame() {
    ++frames;
    if (s.main.clock < next) return;
    next = s.main.clock + gap;
    const i64 slot = order[size_t(fired++) % order.size()];
    say("SKILLFIRE %d frame %d clock %.2f", slot, frames, s.main.clock);
    press_skill(s, slot);
  }
  void wait(double seconds) { next = s.main.clock + seconds; }

  std::vector<i64> order;
  double gap, next = 19;

 private:
  Screen& s;
  i64 fired = 0, frames = 0;
};

/// Directs him for a film: one skill again and again, others in between, and all moves of several keys that his class has.
class Trailer {
 public:
  Trailer(Screen& s, SkillRound& skills) : s(s), skills(skills), from(s.main.args.real("--reelat=", 0)) {
    skills.gap = 1.7;
    for (const std::string& key : list(s.main.args.text("--reelsch="))) if (const Scheme* scheme = find_scheme(key)) moves.push_back(scheme);
  }
  void frame() {
    const bool near = s.fight->mobs.nearest(s.drawn_at, s.main.args.has("--duelfoe") && !s.fight->fencer->shoots() ? 4 : 9) || !foes().empty();
    if (s.main.clock < from || !near) {
      skills.wait(s.main.clock < from ? 0.6 : 0.4);
      s.fight->fencer->scheme = nullptr;
      return;
    }
    if (!begun) begin();
    if (s.fight->fencer->pressing()) skills.next = std::max(skills.next, s.main.clock + 0.1);
    if (s.main.clock >= change_at) change();
  }

 private:
  std::vector<Player*> foes() const {
    std::vector<Player*> all;
    s.main.fights->enemies(*s.player, all);
    return all;
  }
  void begin() {
    begun = true;
    const i64 star = s.main.args.whole("--reel=");
    skills.order.clear();
    for (i64 other = 0; other < 4; ++other) if (other != star) skills.order.insert(skills.order.end(), {star, other});
    skills.wait(0.8);
    if (moves.empty()) moves = class_schemes(s.player->klass);
  }
  void change() {
    const bool shieldless = s.player->klass == "razboinic" && !s.player->bag.equip.contains("shield");
    const auto fits = [&](const Scheme* m) { return !shieldless || !std::string_view(m->keys).starts_with("Shift"); };
    for (size_t tried = 0; tried < moves.size(); ++tried) {
      const Scheme* m = moves[next++ % moves.size()];
      if (!fits(m)) continue;
      s.fight->fencer->scheme = m;
      change_at = s.main.clock + (std::string_view(m->keys).starts_with("click") ? 3.2 : 2.4);
      return;
    }
  }

  Screen& s;
  SkillRound& skills;
  const double from;
  std::vector<const Scheme*> moves;
  size_t next = 0;
  double change_at = 0;
  bool begun = false;
};

/// A warrior's answer to the blow that comes.
void counter(Screen& s, double& again_at) {
  constexpr i64 ANSWER = 5;
  const Mob* m = s.fight->mobs.nearest(s.drawn_at, 3.5);
  if (!m || s.main.clock < again_at || s.fight->skills.waits(ANSWER) > 0 || blow_lands(*m) < 0) return;
  again_at = s.main.clock + 1;
  press_skill(s, ANSWER);
  say("AUTOTEST counter raised at t=%.1f against %s", s.main.clock, m->row().key);
}

/// More than any hand can press: the server's rate guard has to bear it.
void flood(Screen& s) {
  for (const i64 slot : {0, 1, 2, 3, 0}) s.main.calls.send(SERVER, c_skill{slot});
  s.clicks += 3;
  s.main.calls.send(SERVER, c_input{0, 0, true, false, false, s.clicks});
}
}  // namespace

void add_fight_trials(Screen& s) {
  const Arguments& args = s.main.args;
  const auto given = [&](std::string_view name) { return !args.text(name).empty(); };
  const auto each_frame = [&s](auto act) { s.steps[Screen::BEFORE_BODIES].add(Screen::TRIALS, [&s, act](double) mutable { if (s.player) act(); }); };
  const std::string prey = args.text("--hunt=");
  bool fights = given("--hold=") || given("--scheme=") || given("--block=") || given("--reel=");
  for (const char* style : {"--combo", "--block", "--kite", "--perch"}) fights |= args.has(style);
  fights &= !args.has("--duelfoe") && !given("--pvpbot=");  // then players are his foes
  if (prey != "wanted" && prey != "sealed" && (fights || !prey.empty())) s.features.make<Hunter>(s, prey);
  if (args.has("--skills") || given("--skills=") || given("--skill=") || given("--reel=")) {
    SkillRound& skills = s.features.make<SkillRound>(s);
    if (given("--reel=")) each_frame([&trailer = s.features.make<Trailer>(s, skills)] { trailer.frame(); });
    each_frame([&skills] { skills.frame(); });
  }
  s.test->carry_out(CAST, 0, [&s](const std::string& slot) {
    say("CASTAT t=%.1f slot %s at (%.0f, %.0f, %.0f)", s.main.clock, slot, s.drawn_at.x, s.drawn_at.y, s.drawn_at.z);
    press_skill(s, whole(to_real(slot)));
  });
  if (args.has("--counter")) each_frame([&s, again_at = 0.0]() mutable { counter(s, again_at); });
  if (args.has("--floodtest")) each_frame([&s] { if (s.main.clock >= 20) flood(s); });
}
