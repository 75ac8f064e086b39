#include "game/company/duels/screen/duel_view.h"
#include "game/company/screen/company_view.h"
#include "game/land/places/arena.h"
#include "game/land/places/war_zone.h"
#include "game/land/scenery/screen/forms.h"
#include "game/people/player/player.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
constexpr Color RIFT{1, 0.4, 0.45};

/// Posts 1.7 m high, their heads carved, with ribbons of their side's colour: the west is red, the east blue.
class ArenaRing {
 public:
  explicit ArenaRing(Screen& s) {
    const draw::Material wood("plain", {{"tint", forms::light(0x6b4a2e)}, {"matter", vec4(0.85f, 0, 0.5f, 0)}});
    const draw::Material cloth("plain", {{"matter", vec4(0.9f, 0, 0.5f, 0)}});
    forms::Heap heap;
    for (const Built& post : arena::posts(s.main.world.ground)) {
      const mat4 at = forms::at(vec3(post.foot), post.turn);
      const Color side = post.foot.x < arena::CENTRE.x ? forms::light(0xb3352c) : forms::light(0x2f62a8);
      heap.add("wood", forms::block({0.24f, 1.35f, 0.24f}, 0.03), at);
      heap.add("wood", forms::turned({{0.10f, 1.35f}, {0.10f, 1.42f}, {0.17f, 1.50f}, {0.17f, 1.58f}, {0.02f, 1.80f}}, 6), at);
      heap.add("cloth", forms::block({0.28f, 0.16f, 0.28f}, 0.02), at * forms::at({0, 1.08f, 0}), side);
      heap.add("cloth", forms::block({0.10f, 0.42f, 0.03f}, 0.01), at * forms::at({0.05f, 0.68f, -0.15f}), side);
    }
    piece = s.scene.add(heap.shape(s.art, {{"wood", wood}, {"cloth", cloth}}, "arena"));
    piece.range(0, 220, 20);
  }

 private:
  draw::Piece piece;
};

class Wars {
 public:
  explicit Wars(Screen& s) : s(s) {
    s.tracker->tell.add(Tracker::RIFT, [this](Tracker::Lines& lines) {
      if (const Player* me = this->s.player; me && war_zone::holds(dvec3(me->position())))
        lines.push_back({"⚔", me->level >= war_zone::LEVEL ? "Falia - PvP liber" : phrase("Falia - sub nivelul %d nu poți fi atacat", war_zone::LEVEL), RIFT});
    });
    s.tracker->tell.add(Tracker::WAR, [this](Tracker::Lines& lines) {
      const s_guild* guild = this->s.company->guild.own();
      const double age = this->s.company->guild.age();
      if (guild && !guild->war.tag.empty() && guild->war.seconds > age) lines.push_back({"⚔", guild->war.line(age), RIFT});
    });
  }

 private:
  Screen& s;
};
}  // namespace

void add_wars(Screen& s) {
  s.features.make<ArenaRing>(s);
  s.features.make<Wars>(s);
}
