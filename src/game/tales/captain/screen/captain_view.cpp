#include "game/tales/captain/screen/captain_view.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/captain/captain.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
constexpr Color DONE{0.6, 1, 0.5}, UNDER_WAY{1, 0.9, 0.62}, PAYS{1, 0.85, 0.2};

/// His work as the server has told it; none before.
const CaptainWork* work_of(const Player& me) {
  const CaptainWork* work = me.pockets.find<CaptainWork>();
  return work && work->known && work->now() ? work : nullptr;
}

void tell(const Player& me, Tracker::Lines& lines) {
  const CaptainWork* work = work_of(me);
  if (!work) return;
  if (!captain::accepted(me)) {
    lines.push_back({"?", "Misiune disponibilă: Căpitanul Radu", UI::MUTED.toward(WHITE, 0.45)});  // on grass, too
    return;
  }
  const CaptainTask& task = *work->now();
  lines.push_back({
      work->done() ? "✔" : "◆",
      phrase("Sarcină: %s  %d / %d", find_kind(task.kind)->name, std::min<i64>(work->kills, task.count), task.count),
      work->done() ? DONE : UNDER_WAY,
  });
  if (work->done()) lines.push_back({"", "→ Căpitanul Radu, în sat", DONE});
}

std::optional<QuitWindow::Reason> unfinished(const Player& me) {
  const CaptainWork* work = work_of(me);
  if (!work || !captain::accepted(me)) return {};
  if (work->done()) return QuitWindow::Reason{"Sarcina Căpitanului Radu e gata: răsplata te așteaptă la el.", 1, UI::GREEN};
  const i64 of = work->now()->count;
  if (of - work->kills > std::max<i64>(2, of / 3)) return {};
  const std::string text = phrase("Sarcina Căpitanului Radu: %d / %d %s.", work->kills, of, find_kind(work->now()->kind)->name);
  return QuitWindow::Reason{text, double(work->kills) / double(of), UI::GREEN};
}

void lead(const Player& me, Guide::Goals& goals) {
  const CaptainWork* work = work_of(me);
  if (!work) return;
  const Person& captain = person("captain");
  const CaptainTask& task = *work->now();
  Guide::Goal goal{.id = "captain", .name = "Căpitanul Radu", .at = captain.at, .giver = captain.name, .where = "Vale · centrul satului"};
  goal.about = phrase("%s · %d / %d", task.text, std::min<i64>(work->kills, task.count), task.count);
  if (!captain::accepted(me)) {
    goal.name = "Misiune disponibilă: Căpitanul Radu";
    goal.state = Guide::OFFERED;
  } else if (work->done()) {
    goal.state = Guide::TO_HAND_IN;
  } else {
    goal.name = phrase("Sarcină: %s", find_kind(task.kind)->name);
    goal.kind = task.kind;
    goal.at.reset();
    goal.state = Guide::UNDER_WAY;
  }
  goals.push_back(std::move(goal));
}
}  // namespace

void add_captain(Screen& s) {
  s.guide->goals.add(Guide::TASK, [&s](Guide::Goals& goals) { if (s.player) lead(*s.player, goals); });
  s.interaction.with("quest", [&s](const Person&) { s.main.calls.send(SERVER, c_item{"quest", 0}); });
  s.tracker->tell.add(Tracker::TASK, [&s](Tracker::Lines& lines) { if (s.player) tell(*s.player, lines); });
  s.quit_window->reasons.add(QuitWindow::TASK, [&s] { return unfinished(*s.player); });
  s.hud->words.add([&s](const Player& me) {
    const CaptainWork* work = work_of(me);
    if (!work || !work->done() || !captain::accepted(me)) return;
    for (const Person& p : PEOPLE)
      if (p.is("quest"))
        s.hud->say({
            .at = s.main.world.ground.on_ground({p.at.x, 0, p.at.y}, 0) + vec3(0, float(p.label_height + 0.6), 0),
            .text = "!",
            .color = PAYS,
            .size = 30,
        });
  });
}
