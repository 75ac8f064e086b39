#include "game/tales/tutorial/screen/pupil.h"
#include "engine/base/log.h"
#include "game/fight/screen/fencer.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/captain/captain.h"
#include "game/tales/prologue/prologue.h"
#include "game/tales/tutorial/screen/tutorial.h"
#include "game/things/screen/things_view.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--firsthour", "a newcomer plays his first hour by keys and buttons, as far as the anvil and his first rune"};
constexpr const char* STEPS[] = {"", "3 slimes before his task: to Radu", "task accepted", "6 / 6: back to Radu", "rewarded: to Toma", "at the anvil", "the iron is struck", "a rune for his weapon"};
constexpr i64 WARMS_UP = 3;                    // slimes before he asks for work
constexpr double READS = 1.5, TALKS = 3;       // seconds
constexpr double PATIENCE = 100;               // seconds on one card or step
constexpr double SEES = 30, TALKS_FROM = 2.8;  // metres
constexpr dvec3 EYES{0, 1.6, 0};
constexpr const char* SLIME = "slime";

/// The move of several keys that his class is taught first.
const Scheme* first_move(std::string_view klass) {
  for (const Scheme* move : class_schemes(klass))
    for (const char* keys : {"click, click, W", "S ("}) if (std::string_view(move->keys).starts_with(keys)) return move;
  return nullptr;
}
}  // namespace

Pupil::Pupil(Screen& screen) : s(screen), hands(s.test->hands) {
  s.fight->fencer->in_time = true;
  s.test->drivers.add(SelfTest::LIFE, [this] { return live(), true; });
}

void Pupil::live() {
  const Lesson* lesson = s.features.need<Tutorial>().now();
  if (lesson != std::exchange(card, lesson) || moved_on == 0) card_at = moved_on = s.main.clock;
  const bool asked = s.windows->is_open("mission");
  if (!asked) offers = 0;
  if (asked) answer_offer();
  else if (s.main.clock > card_at + (card ? READS : 2 * READS)) card ? learn(*card) : work();
  lose_patience();
}

void Pupil::learn(const Lesson& lesson) {
  wants = phrase("what the card \"%s\" asks", lesson.id);
  s.fight->fencer->scheme = lesson.deed == Lesson::COMBO ? first_move(s.player->klass) : nullptr;
  switch (lesson.deed) {
    case Lesson::WALK: return hands.hold("up");
    case Lesson::LOOK: return hands.hold("cam_l");
    case Lesson::TARGET: return hands.follow_arrows();
    case Lesson::SHIELD: return hands.hold("shield");
    case Lesson::SKILL: return tap("sk1", 1);
    case Lesson::BAG: return tap("bag", 2);
    case Lesson::MAP: return tap(s.windows->is_open("bag") ? "bag" : "map", 2);
    case Lesson::CAPTAIN: return s.windows->is_open("map") ? tap("map", 1) : work();
    default: hunt();
  }
}

/// Who fell wakes in the village: the arrows lead him out again.
void Pupil::hunt() {
  if (fight()) return;
  s.guide->lead_to_first(SLIME);
  hands.follow_arrows();
}

void Pupil::work() {
  const Player& me = *s.player;
  const CaptainWork& work = s.player->pockets.of<CaptainWork>();
  if (work.task > 0) {
    reach(TO_TOMA);
    return step < IRON ? strike_iron() : follow_story();
  }
  if (!captain::accepted(me) && me.kills < WARMS_UP && fight()) return;
  reach(!captain::accepted(me) ? TO_RADU : work.done() ? BACK_TO_RADU : ACCEPTED);
  if (step != ACCEPTED) return talk_to("captain");
  if (!fight()) hands.follow("captain");
}

/// What Radu gave him is laid on the anvil, and he strikes when the hammer does.
void Pupil::strike_iron() {
  AnvilWindow& anvil = s.things->anvil;
  if (anvil.at_work()) {
    wants = "to strike with the hammer";
    const size_t next = anvil.rhythm.next();
    const bool struck = anvil.shows_result() && s.main.clock > busy_until + READS;
    const bool due = next < anvil::STRIKES && anvil.now() >= double(anvil.rhythm.beats[next]);
    if (struck) reach(IRON);
    if (!struck && !due) return;
    busy_until = s.main.clock;
    return TrialHands::click(s.window, s.window.size() / 2.f);
  }
  if (s.things->bag.serving() != "smith") return talk_to("smith");
  reach(ANVIL);
  const i64 gift = s.things->bag.find(task_gift(0, s.player->klass));
  press(anvil.thing().empty() ? phrase("place %d", gift) : "Bate fierul", READS);
}

/// The captain's first one: it begins at the well and ends with a spark on his weapon.
void Pupil::follow_story() {
  wants = "to go on with his first story";
  if (s.windows->is_open("bag")) return tap("bag", 1);
  if (s.windows->is_open("spark")) return reach(RUNE), press("Scânteie aurie - +1 daună la o lovitură normală, cel mult o dată la 3 s.", TALKS);
  const i64 stage = prologue::stage(*s.player);
  if (stage == Prologue::NOT_BEGUN) return talk_to("captain");
  if (stage == Prologue::DONE || (stage == Prologue::FRAGMENTS && fight())) return;
  const std::optional<dvec2> to = s.guide->follows() == "prologue" ? s.guide->destination() : std::nullopt;
  if (to && length(*to - on_map(s.drawn_at)) < 0.8) tap("talk", TALKS);
  else hands.follow("prologue");
}

/// He takes what is asked of him, and leaves the rest for another day.
void Pupil::answer_offer() {
  wants = "to answer an offer";
  if (s.main.clock < busy_until) return;
  press(offers++ < 2 ? "Accept" : "Amân", READS);
}

/// The captain's the arrows lead to; others he knows by the name over their heads.
void Pupil::talk_to(std::string_view id) {
  const Person& who = person(id);
  const dvec2 here = on_map(s.drawn_at);
  wants = phrase("to talk to %s", who.name);
  if (length(who.at - here) < TALKS_FROM) tap("talk", TALKS);
  else if (id == "captain") hands.follow(id);
  else hands.go(sidestep.way(here, who.at, s.main.clock));
}

bool Pupil::fight() {
  const Mob* m = s.fight->mobs.nearest(s.drawn_at, SEES, SLIME);
  if (!m || s.main.world.solids.ray(dvec3(s.drawn_at) + EYES, dvec3(m->at) + EYES, WORLD)) return false;
  wants = phrase("to fell \"%s\"", SLIME);
  s.fight->fencer->fight(m->at);
  return true;
}

void Pupil::tap(std::string_view action, double pause) {
  if (s.main.clock < busy_until) return;
  hands.tap(action);
  busy_until = s.main.clock + pause;
}
void Pupil::press(std::string_view button, double pause) {
  wants = phrase("to press \"%s\"", button);
  if (s.main.clock > busy_until && hands.press(button)) busy_until = s.main.clock + pause;
}

// ---- what he tells

void Pupil::reach(Step next) {
  const Player& me = *s.player;
  const CaptainWork& work = s.player->pockets.of<CaptainWork>();
  const auto iron = me.bag.mats.find("fier");
  while (step < next) {
    step = Step(step + 1);
    moved_on = s.main.clock;
    say("FH t=%.1f step %d: %s (level %d, kills %d, quest %d %d/%s, fier %d, kreds %d)", s.main.clock, int(step), STEPS[step], me.level, me.kills, work.task, work.kills,
        captain::accepted(me) ? "true" : "false", iron == me.bag.mats.end() ? 0 : iron->second, me.kreds);
  }
}

void Pupil::lose_patience() {
  if (s.main.clock < moved_on + PATIENCE || step == RUNE || !stopped.empty()) return;
  stopped = phrase("FH t=%.1f stopped after step %d%s%s at (%d, %d), %s: he wanted %s. The server said: \"%s\"", s.main.clock,
                   int(step), step ? ": " : "", STEPS[step], nearest(s.drawn_at.x), nearest(s.drawn_at.z),
                   card ? phrase("on the card \"%s\"", card->id) : "without a card", wants, s.notices.said());
  say_error("%s", stopped);
}

void add_pupil(Screen& screen) {
  if (screen.main.args.has("--firsthour")) screen.features.make<Pupil>(screen);
}
