#include "game/things/screen/things_view.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/things/bag/screen/own_bag.h"
#include "game/things/counters/screen/smith_side.h"
#include "game/things/effects.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/stats.h"
#include "game/things/market/screen/market_window.h"
#include "game/things/requests/requests.h"
#include "game/ui/hud/screen/hud.h"

namespace {
constexpr float ICON_AT = 0.55f, RING_AT = 0.06f;  // metres over the ground
constexpr double PIXEL = 0.0075;                   // metres

/// What a key asks of the server.
constexpr struct {
  const char *action, *what;
  i64 n;
} ASKED[] = {{"take", "take", 0}, {"mount", "mount", 0}, {"pot1", "potion", 0}, {"pot2", "potion", 1}};
}  // namespace

ThingsView::ThingsView(Screen& s) : bag(s), merchant(s, bag), charms(s, bag), anvil(s, bag), daily(s), screen(s) {
  add_smith_side(s, bag);
  s.ui.layers.add(UI::WINDOWS, [this, &s] {
    const Rect foot = looks.draw_card(s.ui);
    bag.offer(foot);
    if (MarketWindow* market = s.features.find<MarketWindow>()) market->offer(foot);
  });
  hear_own_bag(s, [this] { bag.told(); });
  s.main.calls.on<s_drop>([this](Peer, const s_drop& m) { show(m); });
  s.fight->effects.on<Gathered>([&s](const Gathered& g) {
    constexpr Color BLUE{0.4, 0.7, 1};
    const DrawnBody* who = s.bodies.of(s.main.player(g.who));
    if (!who) return;
    s.fight->vfx.beam(g.at + vec3(0, 0.3f, 0), who->at + vec3(0, 1, 0), BLUE, 0.12, 0.35);
    s.fight->vfx.flash(g.at, 0.7, BLUE, 0.2, 0.5);
  });
  s.interaction.alone.add(Interaction::ACTS, [&s](const Player&) {  // the server knows whether there is something to do
    s.main.calls.send(SERVER, c_item{"act", 0});
    return true;
  });
  s.hud->words.add(Hud::ABOUT, [this](const Player& me) { name_lying(me); });
  s.wants.add(Screen::DEEDS, [&s](const Event& e) {
    if (!s.player || e.kind != Event::KEY || !e.down || e.repeat) return false;
    for (const auto& a : ASKED)
      if (e.key == s.keys.code(a.action)) {
        s.main.calls.send(SERVER, c_item{a.what, a.n});
        return true;
      }
    return false;
  });
}

void ThingsView::show(const s_drop& m) {
  lying.erase(m.id);
  const ItemRow* item = items::row(int(m.item));
  if (!item) return;
  const draw::ShapePtr& ring = screen.art.once("ring of a thing", [](draw::Art& art) { return art.shape(draw::torus(0.34, 0.42, 32, 8)); });
  const draw::Material color("plain unlit shadowless", {{"tint", Vfx::linear(items::RARITY[item->rare])}});
  const std::string icon = item_icon(screen.main.files, item->id);
  lying[m.id] = {{}, draw::Piece(screen.scene.add(ring, color, m.at + vec3(0, RING_AT, 0))), m.at, item, icon};
  if (!icon.empty()) lying[m.id].here = screen.main.files.bring(icon);
}

void ThingsView::name_lying(const Player& me) {
  for (auto& [number, thing] : lying) {
    if (!thing.icon && thing.here.here()) thing.icon = icon_of(thing.file, thing.at);
    const bool near = distance(thing.at, me.position()) < Lying::REACH;
    const std::string name = screen.ui.t(thing.item->name);
    screen.hud->say({
        .at = thing.at + vec3(0, 1, 0),
        .text = near && !screen.ui.fingers() ? name + "   [Z]" : name,
        .color = items::RARITY[thing.item->rare],
        .reach = 30,
        .weight = near ? 250 : 120,
    });
  }
}

draw::Piece ThingsView::icon_of(const std::string& file, vec3 at) const {
  const draw::PicturePtr picture = screen.art.picture(file, draw::COLOUR);
  const draw::Material look("plain blended unlit facing shadowless", {{"color", picture}});
  draw::Piece icon(screen.scene.add(screen.art.quad(), look, at + vec3(0, ICON_AT, 0)));
  icon.scale(vec3(float(picture->width * PIXEL), float(picture->height * PIXEL), 1));
  return icon;
}
