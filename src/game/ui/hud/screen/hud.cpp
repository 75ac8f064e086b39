#include "game/ui/hud/screen/hud.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr vec2 LEAST{600, 540};  // HUD units in which everything has its place
}

Hud::Hud(Screen& s) : screen(s), names(s) {
  const double kept = s.settings.get("screen", "hud").real(s.ui.phone() ? 1.15 : 1);
  set_size(s.main.args.real("--hudk=", kept));
  s.ui.layers.add(UI::HUD, [this] { taken.begin(screen.window.size()); });
}

double Hud::largest() const { return screen.ui.phone() ? 1.15 : 1.5; }
void Hud::set_size(double size) { chosen = clamp(size, SIZES[0], largest()); }

double Hud::scale() const {
  const vec2 most = screen.window.size() / float(screen.ui.zoom) / LEAST;
  return std::min({chosen, double(most.x), double(most.y)});
}
Canvas::Held Hud::scaled() const { return screen.ui.canvas.scaled({0, 0}, scale()); }
HudPlaces Hud::places() const { return {screen.window.size() / float(screen.ui.zoom * scale()), screen.ui.phone()}; }
Rect Hud::pixels(const Rect& r) const { return screen.ui.canvas.on_screen(r); }
