#include "game/tales/feasts/screen/feast_view.h"
#include "engine/base/switches.h"
#include "game/land/year/folk.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
const Switch SWITCH{"--feastplay", "he keeps the village's feast, led by the arrows"};
constexpr Color BOAR{1, 0.55, 0.25}, CROSS{1, 0.85, 0.4}, OFFERED{1, 0.95, 0.7};
const Feast* feast_of(std::string_view id) {
  for (const Feast& f : FEASTS) if (f.key == id) return &f;
  return nullptr;
}
}  // namespace

FeastView::FeastView(Screen& s) : screen(s), feast(s), scene(s, feast) {
  s.steps[Screen::AFTER_BODIES].add(Screen::FEAST, [this](double) {
    if (!feast || !screen.player) return here.reset();
    if (screen.main.clock < looked + 0.2) return;
    looked = screen.main.clock;
    deeds = feasts::kept_of(*screen.player, feast->id, Folk(screen.main.args)).n;
    const auto dances = [this](const Player& p) {
      DrawnBody* body = screen.bodies.of(&p);
      return body && FeastPeople::dances(*body);
    };
    here = dances(*screen.player) ? std::nullopt : feasts::offer(screen.main, *feast, *screen.player, dances);
    next = feasts::leads_to(screen.main, *feast, *screen.player);
  });
  s.hud->words.add(Hud::ABOUT, [this](const Player&) {
    if (feast && here && !here->person)
      screen.hud->say({.at = here->at, .text = phrase("G - %s", here->text), .color = OFFERED, .key = true});
  });
  s.hud->customs.add([this](const Person& p) { return feast && here && here->person == &p ? here->text : nullptr; });
  s.interaction.at_places.add(Interaction::FEAST, [this](const Player&) {
    if (!feast || !here) return false;
    screen.main.calls.send(SERVER, c_feast{});
    looked = -1;
    return true;
  });
  s.tracker->tell.add(Tracker::WANTED, [this](Tracker::Lines& lines) {
    const Feast* f = feast ? feast_of(feast->id) : nullptr;
    if (!f || !screen.player) return;
    const feasts::Goals goals = feasts::goals(feast->id);
    lines.push_back({f->icon, phrase("%s: %d din %d", f->name, deeds, deeds < goals.keepsake || !goals.title ? goals.keepsake : goals.title), f->color});
    if (feast->need && feast->rain <= 0) lines.push_back({"💧", phrase("Ploaia: %d din %d", feast->wet, feast->need), f->color});
  });
  s.maps->marks.add(Maps::EVENTS, [this](MapView& map) {
    if (!feast || !feast->there) return;
    if (feast->id == "ignat") map.beacon({feast->at.x, feast->at.z}, "✸", std::floor(17 * (1 + 0.15 * std::sin(4 * screen.main.clock))), BOAR);
    if (feast->id == "boboteaza") map.beacon({feast->at.x, feast->at.z}, "✚", 16, CROSS);
  });
  s.guide->goals.add(Guide::WANTED, [this](Guide::Goals& goals) {
    const Feast* f = feast ? feast_of(feast->id) : nullptr;
    if (f && next) goals.push_back({.id = "feast", .name = f->name, .at = next, .state = f->about});
  });
  if (s.main.args.has("--feastplay")) keep_by_itself();
}
