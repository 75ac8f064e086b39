#include "game/camps/herd/screen/seal_view.h"
#include "game/camps/herd/herd.h"
#include "game/fight/monster/screen/portraits.h"
#include "game/fight/effects/screen/stage.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/screen/asks.h"

namespace {
constexpr Color GOLDEN{1.0, 0.78, 0.3};

Task<> turn_ring(Stage& on, i64 monster, std::shared_ptr<double> until, double seconds) {
  for (double t = 0; *until && t < seconds;) {
    const Mob* m = on.mobs.find(monster);
    if (!m || !m->is_alive()) *until = 0;
    else on.fx.lights.sign(Sign::CIRCLE, on.fx.lights.lay(m->at, 1.1 * std::max(1.0, m->size)), Vfx::linear(GOLDEN) * 1.3, 1, 0.8 * t);
    const double dt = co_await next_step();
    t += dt;
  }
  *until = 0;
}
}

SealView::SealView(Screen& s) : screen(s) {
  s.fight->card.foot.add([this](Room& room, const Mob& m) {
    const Player& me = *screen.player;
    if (me.level < Herd::LEVEL || copy_at(dvec3(m.at)) || !herd::unsealable(m.row()).empty()) return;
    const i64 cost = herd::seal_cost(m.last.level);
    const auto seal = seals.find(m.number);
    const bool sealed = seal != seals.end() && *seal->second, has = me.bag.held("pecete") > 0;
    room.skip(4);
    const Rect r = room.top(screen.ui.fingers() ? 44 : 28);
    if (sealed) {
      const double left = std::ceil(std::max(0.0, *seal->second - screen.main.clock));
      return screen.ui.text({r.x, r.y + r.h / 2 + 5}, phrase("Pecetluit: doboară-l în %d s", whole(left)), 14, GOLDEN, CENTRE, r.w);
    }
    const std::string puts = has ? phrase("Pune pecetea · %d kreds", cost) : "Pecete de hotar: o găsești la negustor";
    if (asks(screen.ui, r, puts, has && me.kreds >= cost, {.name = "seal"})) screen.main.calls.send(SERVER, c_item{"seal", m.number});
  });
  s.fight->effects.on<SealLaid>([this](const SealLaid& l) {
    seals[l.monster] = std::make_shared<double>(screen.main.clock + l.seconds);
    screen.fight->vfx.run(turn_ring(*screen.fight->stage, l.monster, seals[l.monster], l.seconds));
  });
  s.fight->effects.on<SealBroken>([this](const SealBroken& b) {
    if (const auto seal = seals.extract(b.monster)) *seal.mapped() = 0;
    if (!b.caught) return;
    screen.fight->vfx.sigil(b.at, 1.6, GOLDEN, 1.4);
    screen.fight->card.shut();
    caught = b;
    caught_at = screen.main.clock;
  });
  s.forgets.add([this] { seals.clear(); });
  s.ui.layers.add(UI::HUD, [this] { if (screen.player) draw_caught(); });
  s.ui.layers.add(UI::BETWEEN, [this] { if (screen.player) draw_seals(); });
  add_trials();
}

/// Over the name of each monster that carries one, with the seconds for which it holds.
void SealView::draw_seals() const {
  constexpr double SEEN = 70, ABOVE = 54, WAX = 12;  // metres from the eye; units over where its name belongs; of the wax
  UI& ui = screen.ui;
  for (const auto& [number, until] : seals) {
    const Mob* m = screen.fight->mobs.find(number);
    const double left = *until - screen.main.clock;
    if (!m || !m->is_alive() || left <= 0 || distance(m->at, screen.view.camera.at) > SEEN) continue;
    const auto head = screen.view.project(m->at + vec3(0, m->label_height(), 0));
    if (!head) continue;
    const vec2 at = *head * (ui.size() / screen.view.size()) - vec2(0, ABOVE);
    const Rect place(at.x - WAX - 2, at.y - WAX - 2, 2 * WAX + 4, 2 * WAX + 4);
    if (!screen.hud->free(place)) continue;  // its card tells it, too
    ui.canvas.disc(at, WAX + 3 + 2 * (0.5 + 0.5 * std::sin(6 * screen.main.clock)), GOLDEN.faded(0.25));
    ui.canvas.disc(at, WAX, GOLDEN * 0.6);
    ui.canvas.disc(at, WAX - 1.5, GOLDEN * 0.85);
    ui.text_raw({at.x - WAX, at.y + 4.5}, std::to_string(whole(std::ceil(left))), UI::SMALL, WHITE, CENTRE, 2 * WAX);
    screen.hud->take(place);
  }
}

void SealView::draw_caught() const {
  const double age = screen.main.clock - caught_at;
  if (age > 4) return;
  UI& ui = screen.ui;
  const auto held = screen.hud->scaled();
  const auto faded = ui.canvas.faded(std::min(1.0, 5 * age) * clamp(2.5 * (4 - age), 0, 1));
  const vec2 all = ui.size();
  const Rect r((all.x - 360) / 2, 0.22 * all.y - 14 * (1 - smoothstep(0, 0.25, age)), 360, 118);
  ui.glass(r, GOLDEN, 0.75);
  ui.canvas.disc({r.x + 61, r.y + 59}, 49 * (1 + 0.06 * std::sin(6 * age)), GOLDEN.faded(0.15));
  portraits::draw(ui, ui.files, {r.x + 16, r.y + 14, 90, 90}, caught.kind, GOLDEN, {.round = true});
  ui.heading({r.x + 122, r.y + 42}, "Prins!", 24, GOLDEN);
  ui.text({r.x + 122, r.y + 66}, ui.t(kind_of(caught.kind).name) + "  ·  " + ui.t(phrase("Nv. %d", caught.level)), 14);
  ui.text({r.x + 122, r.y + 88}, "e acum în Ocolul tău", 13, UI::MUTED);
  screen.hud->take(r);
}
