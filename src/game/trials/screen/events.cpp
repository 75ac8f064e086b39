#include "game/trials/screen/events.h"
#include "game/hub/screen/known.h"
#include "game/people/player/player.h"
#include "game/trials/glitch/screen/glitch_view.h"
#include "game/trials/meteors/screen/meteor_view.h"
#include "game/trials/outposts/outposts.h"
#include "game/trials/screen/pixels.h"
#include "game/trials/tide/screen/tide_view.h"
#include "game/trials/titan/screen/titan_view.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
constexpr Color FREE{0.9, 0.9, 0.86};

class FortsView {
 public:
  explicit FortsView(Screen& s) : s(s), outposts(s) {
    s.maps->marks.add(Maps::EVENTS, [this](MapView& map) { if (map.shows(maps::VALLEY)) mark(map); });
    s.guide->goals.add(Guide::EVENTS, [this](Guide::Goals& goals) { lead(goals); });
    s.tracker->tell.add(Tracker::FORT, [this](Tracker::Lines& lines) { if (this->s.player) tell_fort(lines); });
  }

 private:
  void mark(MapView& map) const {
    for (size_t i = 0; i < std::size(outposts::SITES); ++i) {
      const s_outposts::View* fort = view(i);
      if (map.sees(outposts::SITES[i].at)) map.sign(map.at(outposts::SITES[i].at), "⚑", map.size(16, 12), fort && fort->guild ? fort->color : FREE, 5);
    }
  }
  void lead(Guide::Goals& goals) const {
    for (size_t i = 0; i < std::size(outposts::SITES); ++i)
      if (const s_outposts::View* f = view(i); f && f->contested) goals.push_back({.id = "fort" + std::to_string(i), .name = phrase("%s - DISPUTAT", outposts::SITES[i].name), .at = outposts::SITES[i].at, .arrived = outposts::RING});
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

  Screen& s;
  Known<s_outposts> outposts;
};
}  // namespace

void add_events(Screen& s) {
  s.features.make<FortsView>(s);
  add_glitch(s);
  add_meteors(s);
  add_tide(s);
  add_titan(s);
  draw_event_effects(s);
}
