#include "game/tales/tutorial/screen/pupil.h"
#include <set>
#include "engine/base/log.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/captain/captain.h"
#include "game/tales/prologue/prologue.h"
#include "game/tales/tutorial/screen/tutorial.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr double READS = 1.5, TALKS = 3, SEES = 30, ARM = 2.2, LEADS = 2, LISTENS = 14;  // seconds; metres
constexpr const char* TOMA = "Fierarul Toma";

class Pupil {
 public:
  explicit Pupil(Screen& s) : s(s) {
    s.steps[Screen::BEFORE_BODIES].add(90, [this](double dt) { if (this->s.player) live(dt); });
  }

 private:
  void live(double dt);
  void learn(const Lesson& lesson);
  void work();               // for the captain
  bool fight();              // the nearest of them; false: none is in sight
  void strike();
  void follow();             // the arrows
  void steer(dvec2 way);
  void hold(const char* action) { wanted.insert(s.keys.code(action)); }
  void tap(const char* action, double pause);
  void spend();
  void choose_rune();
  void tell(int step, const char* words);

  Screen& s;
  std::set<Key> wanted, held;
  double waits = 0, on_card = 0, rewarded = 0;
  const Lesson* card = nullptr;
  int beat = 0, asked = 0, told = -1;
};

void Pupil::live(double dt) {
  wanted.clear();
  waits -= dt;
  const Tutorial& tutorial = *s.features.find<Tutorial>();
  const Lesson* lesson = tutorial.now();
  on_card = lesson == card ? on_card + dt : 0;
  card = lesson;
  if (!s.windows->is_open("mission")) asked = 0;
  if (s.windows->is_open("mission")) {
    if (waits <= 0) {  // he accepts, and leaves what is still there for another day
      const Key answer = asked++ ? KEY_ESCAPE : KEY_ENTER;
      s.window.put_key(answer, true), s.window.put_key(answer, false);
      waits = READS;
    }
  } else if (lesson && on_card > READS) learn(*lesson);
  else if (!lesson && s.main.clock > 10) work();
  for (const Key k : wanted) if (!held.contains(k)) s.window.put_key(k, true);
  for (const Key k : held) if (!wanted.contains(k)) s.window.put_key(k, false);
  held = wanted;
}

void Pupil::learn(const Lesson& lesson) {
  switch (lesson.deed) {
    case Lesson::WALK: return hold("up");
    case Lesson::LOOK: return hold("cam_l");
    case Lesson::TARGET: return follow();
    case Lesson::SHIELD: return hold("shield");
    case Lesson::SKILL: return tap("sk1", 1);
    case Lesson::BAG: return tap("bag", 2);
    case Lesson::MAP:
      if (s.windows->is_open("bag")) return tap("bag", 1);
      return tap("map", 3);
    case Lesson::CAPTAIN:
      if (s.windows->is_open("map")) return tap("map", 1);
      return work();
    default: fight();
  }
}

/// Two clicks and a third with a direction: most moves of several keys begin so.
void Pupil::strike() {
  if (waits > 0) return;
  tap("attack", 0.42);
  ++beat;
}

bool Pupil::fight() {
  const Mob* m = s.fight->mobs.nearest(s.drawn_at, SEES, CAPTAIN_TASKS[0].kind);
  if (!m) return false;
  const dvec2 way(m->at.x - s.drawn_at.x, m->at.z - s.drawn_at.z);
  if (length(way) > ARM) steer(way);
  else {
    if (card && card->deed == Lesson::COMBO && (beat % 3 == 2 || (beat % 3 == 0 && waits > 0))) hold("up");
    strike();
  }
  return true;
}

void Pupil::follow() {
  const std::vector<dvec2>& way = s.guide->way();
  const dvec2 here(s.drawn_at.x, s.drawn_at.z);
  if (way.size() > 1) steer(ahead_on(way, here, LEADS) - here);
}

void Pupil::steer(dvec2 way) {
  if (length(way) < 0.05) return;
  const double off = std::remainder(std::atan2(-way.x, -way.y) - s.rig.yaw, TAU);
  if (std::abs(off) > 0.12) hold(off > 0 ? "cam_l" : "cam_r");
  if (std::abs(off) < 0.6) hold("up");
}

void Pupil::tap(const char* action, double pause) {
  if (waits > 0) return;
  hold(action);
  waits = pause;
}

/// What he was paid: at the smith's. Then the first story, once the captain has told it.
void Pupil::spend() {
  tell(4, "rewarded: to Toma");
  const dvec2 here(s.drawn_at.x, s.drawn_at.z), toma = person("smith").at;
  rewarded += s.ui.step_time;
  if (rewarded < LISTENS) return;
  if (told < 5) {
    if (length(toma - here) < 2.5) return s.guide->lead_back(), tell(5, "at the anvil");
    if (s.guide->leads_to() != TOMA) s.guide->lead({.name = TOMA, .at = toma});
    return follow();
  }
  const i64 stage = prologue::stage(*s.player);
  if (stage == Prologue::DONE || stage == Prologue::NOT_BEGUN) return choose_rune();
  if (s.guide->follows() != "prologue") s.guide->follow("prologue");
  if (stage == Prologue::FRAGMENTS && fight()) return;
  const std::optional<dvec2> to = s.guide->destination();
  if (to && length(*to - here) < 0.8) tap("talk", TALKS);
  else follow();
}

void Pupil::choose_rune() {
  if (!s.windows->is_open("spark") || waits > 0) return;
  tell(6, "a rune for his weapon");
  const std::optional<Rect> first = s.ui.find("Scânteie aurie - +1 daună la o lovitură normală, cel mult o dată la 3 s.");
  if (!first) return;
  for (const bool down : {true, false}) s.window.put({.kind = Event::BUTTON, .down = down, .button = LEFT_BUTTON, .at = first->middle()});
  waits = TALKS;
}

void Pupil::tell(int step, const char* words) {
  if (step <= told) return;
  told = step;
  const Player& me = *s.player;
  const CaptainWork& work = s.player->pockets.of<CaptainWork>();
  const auto iron = me.bag.mats.find("fier");
  say("FH t=%.1f step %d: %s (level %d, kills %d, quest %d %d/%s, fier %d, kreds %d)", s.main.clock, step, words, me.level, me.kills, work.task, work.kills,
      captain::accepted(me) ? "true" : "false", iron == me.bag.mats.end() ? 0 : iron->second, me.yang);
}

void Pupil::work() {
  const Player& me = *s.player;
  const CaptainWork& work = s.player->pockets.of<CaptainWork>();
  if (work.task > 0) return spend();
  const bool accepted = captain::accepted(me), to_him = !accepted || work.done();
  if (!accepted) tell(1, "to Radu");
  else tell(work.done() ? 3 : 2, work.done() ? "6 / 6: back to Radu" : "task accepted");
  if (!to_him && fight()) return;
  const dvec2 radu = person("captain").at;
  if (to_him && length(radu - dvec2(s.drawn_at.x, s.drawn_at.z)) < 3) return tap("talk", TALKS);
  if (s.guide->follows() != "captain") s.guide->follow("captain");
  follow();
}
}  // namespace

void add_pupil(Screen& s) {
  if (s.main.args.has("--firsthour")) s.features.make<Pupil>(s);
}
