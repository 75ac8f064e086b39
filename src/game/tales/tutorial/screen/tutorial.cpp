#include "game/tales/tutorial/screen/tutorial.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/door/screen/entry.h"
#include "game/fight/effects/blows.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/screen/fray.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/tales/captain/captain.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--tutorial", "the first steps for any character"};
constexpr const char *DONE = "tutorial", *UNDER_WAY = "tutorial_progress", *SEEN = "tips";  // sections of the settings
constexpr i64 SEASONED = 3;  // above this level he knows what holds already

bool is_new(const Player& p) { return p.level <= 1 && p.kills == 0; }
bool is_due(const Tip& tip, const Screen& s) { return s.player->level >= tip.level && (!tip.due || tip.due(s)); }
bool knows(const Value& seen, const Tip& tip) {
  return std::any_of(seen.list().begin(), seen.list().end(), [&](const Value& id) { return id.text() == tip.id; });
}
}  // namespace

bool fights_from_afar(const Player& p) {
  const ClassRow* klass = find_class(p.klass);
  if (!klass || !klass->shot.anim) return false;
  const auto cds = p.bag.mats.find("cd");
  return p.klass != "hacker" || (cds != p.bag.mats.end() && cds->second > 0);
}

Tutorial::Tutorial(Screen& s) : screen(s), automatic(s.main.args.has("--autotest")) {
  s.steps[Screen::AFTER_CAMERA].add(Screen::LESSONS, [this](double dt) { step(dt); });
  s.fight->effects.on<SchemeBegun>([this](const SchemeBegun&) { combined = true; });
  s.notices.deaf.add([this] { return now() || (waits > 0 && screen.player && is_new(*screen.player)); });
  s.ui.layers.add(UI::UNDER, [this] { if (screen.player) keep_place(); });
  s.ui.layers.add(UI::BETWEEN, [this] { if (screen.player) draw(); });
}

void Tutorial::step(double dt) {
  const Player* me = screen.player;
  if (std::string now = me ? phrase("%s@%d", lower(me->label), me->slot) : ""; now != who) change(std::move(now));
  if (!me) return;
  if (waits > 0) {
    if ((waits -= dt) <= 0) begin();
    return;
  }
  praise = std::max(0.0, praise - dt);
  if (!now()) return advise(dt);
  seconds += dt;
  if (screen.wish.shield) shielded += dt;
  done |= passed();
  if (done && seconds > READ) go(at + 1);
}

void Tutorial::change(std::string now) {
  if (at != NONE) left_at[who] = at;
  if (!who.empty()) screen.guide->lead_back();
  at = NONE;
  shut_tip();
  waits = SETTLES;
  who = std::move(now);
}

// ---- the first steps

void Tutorial::begin() {
  SettingsFile& kept = screen.settings;
  const Player& me = *screen.player;
  if (std::exchange(screen.entry->made, false)) {  // whoever had his place before him is forgotten
    for (const char* section : {DONE, UNDER_WAY, SEEN}) kept.erase(section, who);
    left_at.erase(who);
  }
  if (me.level > SEASONED && !kept.has(SEEN, who)) {
    List known;
    for (const Tip& t : TIPS) if (is_due(t, screen)) known.emplace_back(t.id);
    kept.set(SEEN, who, std::move(known));
    kept.save();
  }
  const bool done = kept.get(DONE, who).flag();
  const std::string stopped = kept.get(UNDER_WAY, who).text();
  const auto left = left_at.extract(who);
  const bool goes_on = !done && (left || !stopped.empty());
  if (!goes_on && !screen.main.args.has("--tutorial") && (done || !is_new(me))) return;

  far = fights_from_afar(me);
  lessons = lessons_of(me.klass, far);
  felled = me.kills;
  stands = {};
  if (!goes_on) {
    screen.notices.show("");
    return go(0);
  }
  const auto same = std::find_if(lessons.begin(), lessons.end(), [&](const Lesson* l) { return l->id == stopped; });
  go(same != lessons.end() ? size_t(same - lessons.begin()) : left ? std::min(left.mapped(), lessons.size() - 1) : 0);
}

void Tutorial::go(size_t to) {
  screen.guide->lead_back();
  if (at != NONE) praise = PRAISED;
  while (to < lessons.size() && has_done(lessons[to]->deed)) ++to;
  at = to;
  seconds = shielded = 0;
  combined = done = false;
  from = {screen.drawn_at, screen.rig.yaw, screen.clicks};
  if (!now()) {
    end();
    return screen.notices.show(phrase("Primii pași: gata! De aici încolo îți dăm câte un sfat când e nevoie. (%s: toate tastele, Esc: setări)", screen.keys.name_of("help")));
  }
  const Lesson& lesson = *now();
  if (automatic) say("TUTORIAL t=%.1f step %d of %d: %s", screen.main.clock, at + 1, lessons.size(), lesson.id);
  screen.settings.set(UNDER_WAY, who, lesson.id);
  screen.settings.save();
  if (lesson.deed == Lesson::TARGET) screen.guide->lead_to_first(CAPTAIN_TASKS[0].kind);
  if (lesson.deed == Lesson::CAPTAIN && screen.guide->leads_to().empty()) screen.guide->follow("captain");  // there, to his task, and back
}

bool Tutorial::plays_itself_on() const {
  switch (now()->deed) {
    case Lesson::STRIKE: case Lesson::CHAIN: return screen.wish.attack;
    case Lesson::WALK: case Lesson::TARGET: case Lesson::KILL: return false;
    default: return seconds > 3;
  }
}

/// He may bring a monster down, or take his task, before a card asks for it.
bool Tutorial::has_done(Lesson::Deed deed) const {
  const Player& me = *screen.player;
  const CaptainWork* work = me.pockets.find<CaptainWork>();
  if (deed == Lesson::CAPTAIN) return captain::accepted(me) || (work && work->task > 0);
  return deed == Lesson::KILL && me.kills > felled;
}

bool Tutorial::passed() const {
  const vec3 here = screen.drawn_at;
  const auto struck = [&](i64 times) { return screen.clicks - from.clicks >= times && screen.fight->mobs.nearest(here, far ? 16 : 4.5); };
  if (automatic && plays_itself_on()) return true;
  switch (now()->deed) {
    case Lesson::WALK: return length(dvec2(here.x - from.at.x, here.z - from.at.z)) > 6;
    case Lesson::LOOK: return std::abs(screen.rig.yaw - from.yaw) > 0.7;
    case Lesson::TARGET: {
      const Mob* picked = screen.fight->picked.now();
      return (picked && distance(picked->at, here) < (far ? 14 : 5)) || screen.fight->mobs.nearest(here, 5);
    }
    case Lesson::STRIKE: return struck(1);
    case Lesson::CHAIN: return struck(3);
    case Lesson::COMBO: return combined || seconds > 60;  // hard at first: nobody is held up by it
    case Lesson::SHIELD: return shielded > 0.6;
    case Lesson::SKILL:
      for (int slot = 0; slot < Growth::SLOTS; ++slot) if (screen.fight->skills.waits(slot) > 0) return true;
      return false;
    case Lesson::KILL: return has_done(Lesson::KILL);
    case Lesson::BAG: return screen.windows->is_open("bag");
    case Lesson::MAP: return screen.windows->is_open("map");
    case Lesson::CAPTAIN: return seconds > 120 || has_done(Lesson::CAPTAIN);
  }
  return false;
}

void Tutorial::end() {
  screen.guide->lead_back();
  at = NONE;
  screen.settings.set(DONE, who, true);
  screen.settings.erase(UNDER_WAY, who);
  screen.settings.save();
}

// ---- tips

void Tutorial::shut_tip() {
  tip = nullptr;
  looks_in = BETWEEN_TIPS;
}

void Tutorial::advise(double dt) {
  if (covered() || (tip && must_wait(*tip))) return;
  if (tip) {
    if ((tip_seconds += dt) > TIP_SHOW) shut_tip();
    return;
  }
  if ((looks_in -= dt) > 0) return;
  looks_in = LOOKS;
  List seen = screen.settings.get(SEEN, who).list();
  const auto next = std::find_if(TIPS.begin(), TIPS.end(), [&](const Tip& t) { return !knows(seen, t) && !must_wait(t) && is_due(t, screen); });
  if (next == TIPS.end()) return;
  tip = &*next;
  tip_seconds = 0;
  if (automatic) say("TUTORIAL t=%.1f tip: %s", screen.main.clock, tip->id);
  seen.emplace_back(tip->id);
  screen.settings.set(SEEN, who, std::move(seen));
  screen.settings.save();
}

bool Tutorial::covered() const { return screen.windows->hold_notices(); }
bool Tutorial::must_wait(const Tip& t) const { return t.due != low_life && screen.features.need<Fray>().lately(); }

void add_tutorial(Screen& screen) { screen.features.make<Tutorial>(screen); }
