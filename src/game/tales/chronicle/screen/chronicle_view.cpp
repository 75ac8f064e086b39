#include "game/tales/chronicle/screen/chronicle_view.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/chronicle/chronicle.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
constexpr Color GREEN{0.75, 0.95, 0.8};
constexpr double SEEN = 100;  // metres
constexpr const char *IDS[] = {"chronicle:ro", "chronicle:cy"}, *NAMES[] = {"Cronicile Nouă Hotare", "Cronicile Cybercity"};

class ChronicleView {
 public:
  explicit ChronicleView(Screen& s);

 private:
  void ask(const char* word) const { screen.main.calls.send(SERVER, c_item{word, 0}); }
  void lead(const Player& me, Guide::Goals& goals) const;
  /// The stone or the place that he is to find here, while it is near enough to be seen.
  std::optional<chronicle::Now> place(const Player& me) const;
  Screen& screen;
  double turned = 0;
};

ChronicleView::ChronicleView(Screen& s) : screen(s) {
  s.tracker->tell.add(Tracker::CHRONICLE, [&s](Tracker::Lines& lines) {
    if (std::string words = s.player ? chronicle::line(*s.player) : ""; !words.empty()) lines.push_back({"✦", std::move(words), GREEN});
  });
  s.notices.overtaken.add([&s](std::string_view line) {  // he has the next task already
    if (!s.player || !line.starts_with("Cronică împlinită")) return false;
    const auto has_next = [&](chronicle::Land land) {
      const Track* track = chronicle::track(*s.player, land);
      return track && track->accepted && line.ends_with(phrase("%s.", chronicle::issuer(land)->name));
    };
    return has_next(Chronicle::RO) || has_next(Chronicle::CY);
  });
  s.guide->goals.add(Guide::CHRONICLE, [this](Guide::Goals& goals) { if (screen.player) lead(*screen.player, goals); });
  s.interaction.greeting.add([this](const Person& who) {
    if (std::string_view(who.id).starts_with("n_") && !who.is("chronicle")) ask("chronicle_talk");
  });
  s.interaction.with("chronicle", [this](const Person&) { ask("chronicle_talk"); });
  s.interaction.at_places.add(Interaction::CHRONICLE, [this](const Player& me) {
    const auto due = place(me);
    if (!due || due->task.kind != Chapter::BEACON || level_distance(me.position(), due->task.at) >= chronicle::AT_STONE) return false;
    ask("chronicle_inspect");
    return true;
  });
  s.steps[Screen::AFTER_BODIES].add(Screen::SIGNS, [this](double dt) {
    turned += 0.4 * dt;
    const auto due = screen.player ? place(*screen.player) : std::nullopt;
    if (!due) return;
    Radiance& lights = screen.fight->vfx.lights;
    const vec3 at = screen.main.world.ground.on_ground({due->task.at.x, 0, due->task.at.y}, 0.05);
    lights.sign(Sign::CIRCLE, lights.lay(at, 2.2), Vfx::linear(GREEN) * 1.4, 1, turned, 2);
  });
  s.hud->words.add(Hud::TASKS, [this](const Player& me) {
    const auto due = place(me);
    if (!due) return;
    const vec3 at = screen.main.world.ground.on_ground({due->task.at.x, 0, due->task.at.y}, 1.8);
    const bool there = level_distance(me.position(), due->task.at) < chronicle::AT_STONE;
    screen.hud->say({.at = at, .text = there && due->task.kind == Chapter::BEACON ? "G - Reface semnul" : "Urma cronicii", .color = GREEN});
  });
}

std::optional<chronicle::Now> ChronicleView::place(const Player& me) const {
  const chronicle::Land land = chronicle::where(me);
  const Track* track = chronicle::track(me, land);
  if (!track || !track->accepted) return {};
  auto due = chronicle::now(me, land);
  const bool sign = due && (due->task.kind == Chapter::VISIT || due->task.kind == Chapter::BEACON);
  return sign && level_distance(me.position(), due->task.at) < SEEN ? due : std::nullopt;
}

void ChronicleView::lead(const Player& me, Guide::Goals& goals) const {
  for (const chronicle::Land land : {Chronicle::CY, Chronicle::RO}) {
    const Person* issuer = chronicle::issuer(land);
    const auto due = chronicle::now(me, land);
    const bool active = due && chronicle::track(me, land)->accepted;
    Guide::Goal goal{.id = IDS[land], .state = active ? Guide::UNDER_WAY : Guide::OFFERED, .giver = issuer->name,
                     .where = land == Chronicle::CY ? "Cybercity · piața centrală" : "Nouă Hotare · Poiana Sânzienelor"};
    goal.about = due ? due->text + "\n" + chronicle::reward_line(me, land) : "Vorbește cu NPC-ul pentru prima misiune.";
    if (!due && land == Chronicle::CY) goal.about += "\nCampanie cu experiență de la nivelul 25; continuă apoi în Nouă Hotare de la 40.";
    if (!due) {
      if (me.level < chronicle::FROM[land]) continue;
      goal.name = NAMES[land];
      goal.at = issuer->at;
    } else if (!active) {
      goal.name = phrase("Misiune disponibilă: %s", due->title);
      goal.at = issuer->at;
    } else {
      goal.name = due->title;
      goal.at = due->task.at;
      if (due->task.kind == Chapter::KILL) goal.kind = due->task.who;
    }
    goals.push_back(std::move(goal));
  }
}
}  // namespace

void add_chronicle(Screen& screen) { screen.features.make<ChronicleView>(screen); }
