#include "game/tales/captain/captain.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/journey/journey.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/missions/missions.h"
#include "game/tales/prologue/prologue.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/items/stats.h"
#include "game/things/requests/requests.h"

namespace {
struct EarlyKills {  // made before he took the task: they count once he has
  i64 task = -1, kills = 0;
};
struct NextOffer {  // comes by itself, some seconds after he was paid
  bool due = false;
};

constexpr const char* WELL_DONE = "Căpitanul Radu: Ai făcut tot ce ți-am cerut. Ținutul îți e dator.";

std::string accept(Player& p) {
  CaptainWork& work = p.pockets.of<CaptainWork>();
  const CaptainTask* task = work.now();
  p.pockets.of<NextOffer>().due = false;
  if (!task || captain::accepted(p)) return {};
  const std::string body = phrase("%s\nRecompensă: %d exp și %d kreds.", task->text, task_xp(work.task), task->kreds);
  if (!p.main.services.need<Missions>().confirm(p, phrase("captain:%d", work.task), "Sarcina Căpitanului Radu", body)) return {};
  p.pockets.of<CaptainAccepted>().yes = true;
  const EarlyKills early = std::exchange(p.pockets.of<EarlyKills>(), {});
  if (early.task != work.task || early.kills <= 0) return phrase("Misiune acceptată: %s", task->text);
  work.kills = std::min<i64>(task->count, early.kills);
  if (work.done()) return phrase("Misiune acceptată: %s\nAi doborât deja %d: e gata, mai vorbește o dată cu Căpitanul Radu.", task->text, work.kills);
  return phrase("Misiune acceptată: %s\nSe socotesc și cele %d doborâte deja: %d / %d.", task->text, work.kills, work.kills, task->count);
}

bool may_hear_next(const Ref<Player>& p) {
  if (!p || p->dead || !p->pockets.of<NextOffer>().due) return false;
  const Person* who = person_near(p->position());
  return who && who->is("quest");
}

/// First he sees what he has won and that he has risen. The first story comes before his next task, which waits until that is answered.
Task<> offer_next(Ref<Player> p) {
  constexpr double MOMENT = 10;  // seconds
  p->pockets.of<NextOffer>().due = true;
  co_await after(MOMENT);
  if (!may_hear_next(p)) co_return;
  prologue::begin(*p);
  const Missions& missions = p->main.services.need<Missions>();
  if (missions.waits(*p, "prologue")) {
    while (p && missions.waits(*p, "prologue")) co_await after(1);
    co_await after(MOMENT);
  }
  if (may_hear_next(p)) accept(*p);
}

/// Each of them is a whole sentence, or it can't be translated.
std::string praise(i64 xp, i64 kreds, const std::string& things, const CaptainTask* next) {
  if (next && things.empty()) return phrase("Căpitanul Radu: Bravo! (+%d exp, +%d kreds)  Următoarea: %s", xp, kreds, next->text);
  if (next) return phrase("Căpitanul Radu: Bravo! (+%d exp, +%d kreds, %s)  Următoarea: %s", xp, kreds, things, next->text);
  if (things.empty()) return phrase("Căpitanul Radu: Bravo! (+%d exp, +%d kreds)", xp, kreds);
  return phrase("Căpitanul Radu: Bravo! (+%d exp, +%d kreds, %s)", xp, kreds, things);
}

std::string pay(Player& p) {
  CaptainWork& work = p.pockets.of<CaptainWork>();
  const CaptainTask& task = *work.now();
  const std::string gift = task_gift(work.task, p.klass);
  if (!gift.empty() && !p.bag.give(gift)) return "Fă-ți loc în inventar: am ceva pentru tine.";
  const i64 xp = task_xp(work.task), kreds = task.kreds;
  Reward reward{.xp = xp, .kreds = kreds};
  for (const auto& m : task.mats) if (m.count) reward.mats.emplace_back(m.key, m.count);
  reward.give(p);
  work = {work.task + 1, 0, true};
  p.pockets.of<CaptainAccepted>().yes = false;
  const std::string mats = items::listed(reward.mats), things = gift.empty() ? mats : items::get_item(gift).name + (mats.empty() ? "" : ", " + mats);
  const char* hint = work.task == 1 ? "\nFierarul Toma e la câțiva pași de fântână: cu fierul primit îți întărești coiful la +1, sigur." : "";
  journey(p, "quest", {{"i", work.task}});
  p.tasks.run(offer_next(p));
  p.main.characters->save(p);
  return praise(xp, kreds, things, work.now()) + hint;
}

std::string talk(Player& p, i64) {
  const CaptainWork& work = p.pockets.of<CaptainWork>();
  const CaptainTask* task = work.now();
  if (!task) return WELL_DONE;
  if (!captain::accepted(p)) return accept(p);
  return work.done() ? pay(p) : phrase("Căpitanul Radu: %s (%d / %d)", task->text, work.kills, task->count);
}

void count(Player& p, const Kind& kind) {
  CaptainWork& work = p.pockets.of<CaptainWork>();
  const CaptainTask* task = work.now();
  if (!task || p.is_bot() || std::string_view(task->kind) != kind.key) return;
  if (!captain::accepted(p)) {
    EarlyKills& early = p.pockets.of<EarlyKills>();
    if (early.task != work.task) early = {work.task, 0};
    early.kills = std::min<i64>(task->count, early.kills + 1);
    return;
  }
  if (work.done()) return;
  ++work.kills;
  show(p, FloatText{p.position() + vec3(0, 2.6f, 0), phrase("%s %d / %d", kind.name, work.kills, task->count), Color(1, 0.85, 0.3)});
  if (work.done()) p.main.mention(p, "Sarcină împlinită! Întoarce-te la Căpitanul Radu.");
  tell_bag(p);
}
}  // namespace

CaptainWork CaptainWork::clean(const Value& from) {
  const List& two = from.list();
  if (two.size() != 2) return {};
  return {std::clamp<i64>(two[0].whole(), 0, i64(CAPTAIN_TASKS.size())), std::max<i64>(0, two[1].whole()), true};
}

bool captain::accepted(const Player& p) {
  const CaptainAccepted* accepted = p.pockets.find<CaptainAccepted>();
  const CaptainWork* work = p.pockets.find<CaptainWork>();
  return accepted ? accepted->yes : work && work->known;
}

bool captain::owes(const Player& p) {
  const CaptainWork* work = p.pockets.find<CaptainWork>();
  return work && work->done() && accepted(p);
}

void captain::serve(Main& main) {
  main.services.need<Requests>().on("quest", talk, {{"quest"}});
  main.services.need<Missions>().on("captain", accept);
  main.fights->counted.add(count);
  main.characters->entered.add([](Player& p) {  // his screen shows the first one as well
    p.pockets.of<CaptainAccepted>().yes = captain::accepted(p);
    p.pockets.of<CaptainWork>().known = true;
  });
}
