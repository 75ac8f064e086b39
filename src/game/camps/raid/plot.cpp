#include "game/camps/raid/plot.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/camps/herd/gear.h"
#include "game/fight/monster/detour.h"
#include "game/fight/runs/ways.h"
#include "game/people/player/player.h"

namespace {
const Switch SWITCH{"--gatefast", "each gate of a fortress is to fall within 20 seconds"};
constexpr double PASS = 0.1;               // seconds from one look at it to the next
constexpr int TOLD_EVERY = 10, LED_EVERY = 8, LOGGED_EVERY = 50;  // passes

const char* word_for(Run::End how) {
  switch (how) {
    case Run::End::WON: return "heart";
    case Run::End::TIME: return "time";
    case Run::End::FELL: return "fell";
    default: return "left";
  }
}
}  // namespace

RaidPlot::RaidPlot(Main& m, int slot, Over over)
    : slot(slot),
      run(m, {
          .inside = [this](const Player& p) { return &p == raider.get() && holds(p); },
          .open = false,
          .empty = 0,
          .ended = [this](Run::End how) {
            if (!settled) finish(how == Run::End::WON, word_for(how));
            raider = nullptr;
          },
      }),
      main(m),
      over(std::move(over)),
      logged(m.args.has("--shotlog")) {}

bool RaidPlot::holds(const Player& p) const { return raid::slot_at(dvec3(p.position())) == slot; }
Troop::Rules RaidPlot::rules(std::string camp) const {
  return {.may_strike = [this](const Player& p, const Monster&) { return is_his(p); }, .pays = false, .lies = 2 * target.seconds(), .camp = std::move(camp)};
}

void RaidPlot::begin(Player& by, RaidTarget whom) {
  raider = by;
  target = std::move(whom);
  broken.clear();
  fights.clear();
  settled = false;
  run.begin({&by}, fight(*this));
  lay();
  ways::bring(by, place(raid::ENTRY.x, raid::ENTRY.y), 2);
  tell(true);
  if (logged) {
    say("RAID start slot %d %s -> %s (%s) lv %d mobs %d paid %s proof %s fort %s",
        slot, by.label, target.owner, target.key, target.level, target.monsters(),
        target.pays ? "true" : "false", target.proof ? "true" : "false", target.fort ? "true" : "false");
  }
}

// ---- the camp

Monster* RaidPlot::wake(Troop& troop, const Guard& g, const Camp& record, const vec3& at) {
  Caught worn = g.who;
  for (const auto& [slot, id] : g.who.worn) worn.left[slot] = record.left(g, slot);
  const Duty duty = worn.duty();
  const double stars = worn.star_factor();
  Monster* m = troop.wake(worn.kind, {.at = at, .level = worn.level, .life = {duty == Duty::NONE ? 1 : duties::HP_K, stars}, .blows = stars, .duty = duty});
  if (m) beast_gear::Worn(worn).put_on(*m);
  return m;
}

void RaidPlot::lay() {
  constexpr double UP = 0.15;
  clear();
  const CampTarget& camp = target.camps[broken.size()];
  until = main.clock + (target.fort && main.args.has("--gatefast") ? 20 : target.seconds());
  walls = Built::raise(main.world.solids, camps::walls(camp.layout, raid::origin(slot)));
  guards.emplace(main, rules(phrase("raid%d", slot)));
  heart_alone.emplace(main, rules(""));
  for (const Guard& g : camp.mobs) {
    Monster* m = wake(*guards, g, target.record, place(g.x, g.z, UP));
    defenders.push_back({m, m ? m->position() : vec3(0)});
    if (m && logged) say("RAID mob %s lv %d hp %d dmg_k %.2f def %d crit %d", m->kind->key, m->level, m->max_hp, m->dmg_k, m->gear_def, m->gear_crit);
  }
  if (const i64 bearer = raid::bearer(camp.mobs); bearer >= 0)
    for (Defender& d : defenders) if (d.body && &d != &defenders[size_t(bearer)]) d.body->protector = defenders[size_t(bearer)].body;
  heart = heart_alone->wake("hot_heart", {.at = place(raid::HEART.x, raid::HEART.y, UP), .level = camp.level});
  for (const Piece& p : camp.layout) if (p.what == "c") snares.push_back({place(p.x, p.z)});
  if (target.game || !target.pays) return;
  std::vector<Ref<Monster>> all;
  for (const Defender& d : defenders) if (d.body) all.push_back(d.body);
  all.push_back(heart);
  record.emplace(*raider, std::move(all), raid::origin(slot), main.clock);
}
void RaidPlot::clear() {
  for (const Solid wall : std::exchange(walls, {})) main.world.solids.remove(wall);
  defenders.clear();
  snares.clear();
  heart = nullptr;
  guards.reset();
  heart_alone.reset();
  record.reset();
}

// ---- the fight

Task<> RaidPlot::fight(RaidPlot& of) {
  for (i64 pass = 1;; ++pass) {
    co_await after(PASS);
    if (!of.raider || !of.raider->alive() || !of.holds(*of.raider)) continue;  // the run ends by itself
    if (!of.heart || !of.heart->alive()) of.camp_over(true, "heart");
    else if (of.main.clock > of.until) of.camp_over(false, "time");
    else {
      if (pass % LED_EVERY == 0) of.lead_round();
      of.spring();
      if (of.record) of.record->look(of.raider, of.main.clock);
      if (pass % TOLD_EVERY == 0) of.tell(false);
      if (of.logged && pass % LOGGED_EVERY == 0) of.say_all();
    }
  }
}

void RaidPlot::camp_over(bool won, const char* why) {
  if (record) {
    Replay& r = fights.emplace_back(record->end(raider, main.clock));
    record.reset();
    r.won = won;
    r.why = why;
    r.who = r.title = r.units[0].name;
    r.level = target.level;
    r.layout = target.camps[broken.size()].layout;
    r.gate = target.fort ? std::ssize(broken) + 1 : 0;
  }
  broken.push_back(won);
  if (target.fort && logged) {
    say("RAID gate %d %s (broken %d lost %d)", broken.size(), won ? "broken" : "held",
        std::count(broken.begin(), broken.end(), true), std::count(broken.begin(), broken.end(), false));
  }
  if (settled) return;
  if (const auto decided = target.decided(broken)) return run.end(*decided ? Run::End::WON : Run::End::TIME);
  lay();
  ways::bring(*raider, place(raid::ENTRY.x, raid::ENTRY.y), 2);
  tell(true);
  main.tell(*raider, won ? phrase("Ai spart poarta %d. Urmează poarta %d.", broken.size(), broken.size() + 1)
                         : phrase("Poarta %d a rezistat. Urmează poarta %d.", broken.size(), broken.size() + 1));
}

void RaidPlot::left_world() {
  if (!settled) finish(false, "gone");
  run.end(Run::End::LEFT);
}

void RaidPlot::finish(bool won, const char* why) {
  settled = true;
  if (!target.decided(broken)) camp_over(false, why);
  clear();
  Player* p = raider;
  const i64 paid = over(p, target, {won, why, broken, std::exchange(fights, {})});
  if (logged) say("RAID end slot %d won %s why %s pay %d at %s", slot, won ? "true" : "false", why, paid, p ? where(*p) : "");
  if (p && p->alive() && holds(*p) && why != std::string_view("gone")) ways::bring_out(*p);
}

void RaidPlot::lead_round() {
  constexpr double MOVED = 0.35, BEYOND = 1;  // metres
  for (Defender& d : defenders) {
    Monster* m = d.body;
    if (!m || !m->alive()) continue;
    const vec3 at = m->position(), was = std::exchange(d.was, at);
    if (m->state == Monster::State::WANDER && m->wait <= 0 && level_distance(at, was) < MOVED) m->goal = at;  // it strolls elsewhere
    if (m->state != Monster::State::CHASE || !m->target) continue;
    Detour& detour = m->pockets.of<Detour>();
    const double reach = m->kind->range > 0 ? m->kind->range : 2.5;
    if (level_distance(at, m->target->position()) > reach + BEYOND && level_distance(at, was) < MOVED && main.clock > detour.until) detour.begin(main.clock);
  }
}

void RaidPlot::spring() {
  constexpr double RADIUS = 1.15, HOLDS = 1.4, AGAIN = 6, SHARE = 0.08;  // metres; seconds; of his life
  for (size_t i = 0; i < snares.size() && raider && raider->alive(); ++i) {
    Snare& s = snares[i];
    if (main.clock < s.ready || level_distance(raider->position(), s.at) > RADIUS) continue;
    s.ready = main.clock + AGAIN;
    raider->conditions.lengthen(Condition::ROOTED, HOLDS);
    show(*raider, CampSnareSprung{slot, i64(i), s.at});
    if (record) record->snare(main.clock);
    raider->take_damage(whole(SHARE * double(raider->max_hp)), nullptr);
  }
}

// ---- what is told

void RaidPlot::tell(bool layout) const {
  if (!raider || raider->is_bot()) return;
  s_raid now{
      .slot = slot,
      .left = std::max(0.0, until - main.clock),
      .owner = target.owner,
      .title = target.title(),
      .level = target.level,
      .proof = target.proof,
      .fort = target.fort,
      .heart = heart ? heart->number : -1,
      .alive = standing(),
      .gate = std::ssize(broken),
      .results = broken,
  };
  if (layout) now.layout = target.camps[broken.size()].layout;
  main.calls.send(raider->id, now);
}

std::string RaidPlot::where(const Fighter& f) const {
  const dvec3 at = dvec3(f.position()) - raid::origin(slot);
  return phrase("(%d, %d)", nearest(at.x), nearest(at.z));
}
void RaidPlot::say_all() const {
  std::string all;
  for (const Defender& d : defenders) {
    const Monster* m = d.body;
    if (m) all += phrase(" %s%s:%d:%d", m->kind->key, where(*m), int(m->state), m->alive() ? m->hp : 0);
  }
  say("RAID tick slot %d him %s heart %d/%d mobs%s", slot, where(*raider), heart->hp, heart->max_hp, all);
}
