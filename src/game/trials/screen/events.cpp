#include "game/trials/screen/events.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/known.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/people/player/player.h"
#include "game/trials/glitch/glitch.h"
#include "game/trials/outposts/outposts.h"
#include "game/trials/tide/tide.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
constexpr Color VIOLET{0.85, 0.25, 1}, CYAN{0.2, 0.95, 1}, MAGENTA{1, 0.2, 0.8}, GREEN{0.5, 1, 0.6}, FREE{0.9, 0.9, 0.86};
dvec2 on_map(const vec3& at) { return {at.x, at.z}; }
double metres(const vec3& a, const vec3& b) { return length(dvec2(a.x - b.x, a.z - b.z)); }

class EventsView {
 public:
  explicit EventsView(Screen& s) : s(s), tide(s), glitch(s), outposts(s) {
    s.maps->marks.add(Maps::EVENTS, [this](MapView& map) { if (map.shows(maps::VALLEY)) mark(map); });
    s.guide->goals.add(Guide::EVENTS, [this](Guide::Goals& goals) { lead(goals); });
    s.maps->lines.add(0, [this] { return tide_line(); });
    s.tracker->tell.add(Tracker::FORT, [this](Tracker::Lines& lines) { if (this->s.player) tell_fort(lines); });
    s.fight->mobs.sheens.add(0, [this](const Mob& m) { return sheen(m); });
    s.steps[Screen::AFTER_CAMERA].add(0, [this](double dt) { if (this->s.scenery && this->s.scenery->light) tint(this->s.scenery->light->now, dt); });
  }

 private:
  void mark(MapView& map) const {
    if (tide) for (const s_tide::Rift& r : tide->rifts) map.beacon(on_map(r.at), "⟋", 16, VIOLET.toward(CYAN, 0.5 + 0.5 * std::sin(3 * s.main.clock)));
    if (glitch) {
      map.circle(on_map(glitch->at), glitch->radius, MAGENTA.faded(0.6 + 0.4 * std::sin(5 * s.main.clock)), 2);
      map.label(on_map(glitch->at), "GLITCH", 11, MAGENTA);
    }
    for (size_t i = 0; i < std::size(outposts::SITES); ++i) {
      const s_outposts::View* fort = view(i);
      if (map.sees(outposts::SITES[i].at)) map.sign(map.at(outposts::SITES[i].at), "⚑", map.size(16, 12), fort && fort->guild ? fort->color : FREE, 5);
    }
  }
  void lead(Guide::Goals& goals) const {
    const s_tide::Rift* rift = nullptr;
    if (tide) for (const s_tide::Rift& r : tide->rifts) if (!rift || metres(r.at, s.drawn_at) < metres(rift->at, s.drawn_at)) rift = &r;
    if (rift) goals.push_back({.id = "rift", .name = "Cea mai apropiată ruptură", .at = on_map(rift->at)});
    if (glitch) goals.push_back({.id = "glitch", .name = "Zona glitch", .at = on_map(glitch->at), .arrived = glitch->radius / 2});
    for (size_t i = 0; i < std::size(outposts::SITES); ++i)
      if (const s_outposts::View* f = view(i); f && f->contested) goals.push_back({.id = "fort" + std::to_string(i), .name = phrase("%s - DISPUTAT", outposts::SITES[i].name), .at = outposts::SITES[i].at, .arrived = outposts::RING});
  }
  Maps::Line tide_line() const {
    const i64 level = tide ? nearest(tide->level * 100) : 0;
    if (std::abs(level) < 5) return {};
    return level > 0 ? Maps::Line{phrase("Marea neon: +%d%%", level), VIOLET} : Maps::Line{phrase("Neonul se retrage: %d%%", level), GREEN};
  }
  const s_outposts::View* view(size_t i) const { return outposts && i < outposts->forts.size() ? &outposts->forts[i] : nullptr; }
  void tell_fort(Tracker::Lines& lines) const {
    const vec3 here = s.player->position();
    for (size_t i = 0; i < std::size(outposts::SITES); ++i) {
      const s_outposts::View* f = view(i);
      if (!f || length(dvec2(here.x, here.z) - outposts::SITES[i].at) > outposts::RING + 14) continue;
      std::string text = f->guild ? phrase("%s - [%s]", outposts::SITES[i].name, f->tag) : phrase("%s - liber", outposts::SITES[i].name);
      const double shield = f->shield - outposts.age();
      if (f->contested) text = phrase("%s - DISPUTAT", text);
      else if (f->progress > 0) text = phrase("%s - [%s] cucerește %d%%", text, f->by, whole(f->progress * 100));
      else if (shield > 0) text = phrase("%s - protejat %d min", text, whole(shield / 60) + 1);
      if (s.maps->channel > 1) text = phrase("%s - se cucerește pe CH1 (F9)", text);
      lines.push_back({"⚑", text, f->guild ? f->color : FREE});
      return;
    }
  }
  std::optional<Color> sheen(const Mob& m) const {
    if (glitch && metres(m.at, glitch->at) <= glitch->radius && m.kind->speed > 0) return MAGENTA.faded(0.3);
    return tide && std::find(tide->touched.begin(), tide->touched.end(), m.number) != tide->touched.end() ? std::optional(VIOLET.faded(0.3)) : std::nullopt;
  }
  void tint(Lights& now, double dt) const {
    const vec3& eye = s.view.camera.at;
    double neon = tide ? clamp(tide->level, 0, 1) * 0.3 : 0;
    if (tide) for (const s_tide::Rift& r : tide->rifts) neon = std::max(neon, clamp(1 - (metres(eye, r.at) - 15) / 60, 0, 1) * 0.75);
    const double code = glitch ? clamp(1 - (metres(eye, glitch->at) - 0.6 * glitch->radius) / 50, 0, 1) * 0.7 : 0;
    s.art.looks.share("glitch_zone", glitch ? vec4(glitch->at.x, glitch->at.z, glitch->radius, 1) : vec4(0));  // its ground falls into squares
    now.neon += clamp(neon - now.neon, -0.5 * dt, 0.5 * dt);
    now.glitch += clamp(code - now.glitch, -0.28 * dt, 0.28 * dt);
  }

  Screen& s;
  Known<s_tide> tide;
  Known<s_glitch> glitch;
  Known<s_outposts> outposts;
};
}  // namespace

void add_events(Screen& s) { s.features.make<EventsView>(s); }
