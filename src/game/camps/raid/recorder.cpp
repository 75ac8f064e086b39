#include "game/camps/raid/recorder.h"
#include "game/fight/monster/monster.h"
#include "game/people/player/player.h"

RaidRecorder::RaidRecorder(const Player& raider, std::vector<Ref<Monster>> all, const dvec3& middle, double now)
    : camp(std::move(all)), middle(middle), began(now), next(now) {
  told.kind = "raid";
  told.units.push_back({.level = raider.level, .raider = true, .name = raider.label, .klass = raider.klass});
  for (const Ref<Monster>& m : camp) {
    told.units.push_back({
        .kind = m->kind->key,
        .level = m->level,
        .side = 1,
        .duty = m->duty == Duty::NONE ? "" : duties::row(m->duty).key,
        .heart = &m == &camp.back(),
    });
  }
}

void RaidRecorder::look(const Player* raider, double now) {
  constexpr double EVERY = 0.5;  // seconds
  if (now < next) return;
  next = std::max(next + EVERY, now);
  take(raider, now);
}
void RaidRecorder::snare(double now) { tell(Replay::tenth(now - began), "trap", -1, 0, 0); }

void RaidRecorder::take(const Player* raider, double now) {
  Replay::Moment moment;
  std::vector<i64> life;
  const auto stands = [&](const Fighter* f, i64 hp) {
    life.push_back(hp);
    if (!f) return moment.push_back({0, 0, 0});
    const dvec3 at = dvec3(f->position()) - middle;
    moment.push_back({Replay::tenth(at.x), Replay::tenth(at.z), clamp(std::round(100.0 * double(hp) / double(std::max<i64>(1, f->max_hp))), 0, 100)});
  };
  stands(raider, raider ? raider->hp : 0);
  for (const Ref<Monster>& m : camp) stands(m.get(), m && m->alive() ? m->hp : 0);
  told.frames.push_back(std::move(moment));
  if (life.size() == last.size()) compare(life, Replay::tenth(now - began));
  last = std::move(life);
}

void RaidRecorder::compare(const std::vector<i64>& life, double t) {
  constexpr double REACH = 12;  // metres: who stands further away didn't strike him
  for (size_t i = 1; i < life.size(); ++i) {
    const i64 lost = last[i] - life[i];
    if (lost > 0) tell(t, "hit", 0, i64(i), lost);
    if (lost > 0 && life[i] == 0) tell(t, "die", 0, i64(i), 0);
    if (lost < 0) tell(t, last[i] ? "heal" : "rise", -1, i64(i), -lost);
  }
  if (life[0] >= last[0]) return;
  const Replay::Moment& now = told.frames.back();
  i64 nearest = -1;
  double least = REACH;
  for (size_t i = 1; i + 1 < life.size(); ++i) {  // the Heart strikes nobody
    const double away = std::hypot(now[i][0] - now[0][0], now[i][1] - now[0][1]);
    if ((life[i] || last[i]) && away < least) nearest = i64(i), least = away;
  }
  if (nearest >= 0) tell(t, "hit", nearest, 0, last[0] - life[0]);
}

Replay RaidRecorder::end(const Player* raider, double now) {
  take(raider, now);
  told.ended = Replay::tenth(now - began);
  told.frame = pace(now - began, told.frames.size());
  return std::move(told);
}
